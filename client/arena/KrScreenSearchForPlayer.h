#pragma once

#include "client/kit/lists/KrTileList.h"
#include "client/screens/KrBaseScreen.h"

class KeyEvent;
class KrButton;
class KrFingerWheeling;
class KeyEvent;

/// Finds other players by their name or number, over the chat. Each opening finds once.
class KrScreenSearchForPlayer final : public KrBaseScreen {
public:
    KrScreenSearchForPlayer();
    ~KrScreenSearchForPlayer() override;
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override {} ///< what is typed and who was found stay
    void searchClicked();
    void playersFound(const Value& players, const Value& clans, const Value& onlineIDs);
    void searchFailed();
    void backClicked() override;

private:
    void setUp();
    void setTexts() override;
    void keyPressed(const KeyEvent& event);
    void nameChanged();
    void playerIDChanged();
    void refreshSearchButton();
    void showInputs(bool areShown);
    Ref<KrTileListItem> makeRow(uint32_t place, bool isOnline) const;
    void playerTapped(int32_t tileID, int64_t place);

    TextField& txtInputName = child("txtInputName");
    TextField& txtInputPlayerID = child("txtInputPlayerID");
    Container& mcFingerWheeling = child("mcFingerWheeling");
    Ref<KrButton> btnBack, btnSearch;

    std::vector<Value> playersData; ///< in the order of the rows
    std::map<uint32_t, std::string> clanNames;
    Ref<KrTileList> _list;
    Ref<KrFingerWheeling> _fingerWheeling;
};
