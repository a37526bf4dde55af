#pragma once

#include "client/kit/lists/KrTileList.h"
#include "client/screens/KrBaseScreen.h"

class HelpLesson;
class KrButton;
class KrFingerWheeling;

/// The game's guide: a list of topics, and beside it two mechs that show what the chosen one means.
class KrScreenHelp final : public KrBaseScreen {
public:
    KrScreenHelp();
    ~KrScreenHelp() override;
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override {} ///< the lesson goes on
    void onEnterFrameTrigger() override;
    void notifyRemoved() override;
    void replayClicked() { selectMovie(_helpID); }
    void wikiClicked();
    void backClicked() override;

    Clip& mcField = child("mcStage").operator Clip&().child("mcField"); ///< where the mechs stand, with its layers
    const std::unique_ptr<HelpLesson> lesson;

private:
    void createButtons();
    void setTexts() override;
    void createList();
    void helpItemClicked(int32_t tileID, int64_t topic);
    void selectMovie(int32_t topic);
    void markRow(int32_t topic, bool isSelected);

    Ref<KrButton> btnReplay, btnWiki, btnBack;
    Ref<KrTileList> helpTileList;
    Ref<KrFingerWheeling> _fingerWheeling;
    int32_t _helpID = -1; // the selected topic
};
