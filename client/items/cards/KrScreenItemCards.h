#pragma once

#include "client/items/cards/CardLights.h"
#include "client/items/cards/DealtCards.h"
#include "client/items/cards/OpeningBox.h"
#include "client/screens/KrBaseScreen.h"

/// Opens an item box: it falls and opens, its cards come out, are laid out and turned over. Those of a very large box are dealt one hand
/// after the other, so that they can be read.
class KrScreenItemCards final : public KrBaseScreen {
public:
    KrScreenItemCards();
    ~KrScreenItemCards() override;
    void initialize() override;
    /// Items and what the player owns of them in the same order. The box opens by itself, or at a tap; an extra card can be had for a
    /// video.
    void refreshScreen(const std::vector<int32_t>& itemIDs, const std::vector<uint32_t>& playerItemIDs, int32_t packageID, bool tapToOpen,
                       bool extraCard);
    void newPlayerData() override;
    void onEnterFrameTrigger() override;
    void OKClicked();
    void backClicked() override;
    void finishScreen();          ///< tells whoever opened the box
    void removeScreenInstantly(); ///< tells nobody
    bool closingScreen = false;   ///< touches come too late

    // What is opened.
    std::vector<int32_t> itemIDs; ///< one for each card of this hand, 0 for one that isn't known yet
    std::vector<uint32_t> playerItemIDs;
    int32_t packageID = 0;
    bool isExtraCardPlanned = false;
    uint32_t highestRarity() const; ///< as displayed
    int32_t firstSpecialRarity = 0; ///< of the first item from epic on; 0 without any

    Node& mcSkipAnimationMouseHitArea = child("mcSkipAnimationMouseHitArea");
    Clip& mcTitle = child("mcTitle");
    Ref<KrButton> btnOK;
    void showOKButton();

    OpeningBox box{*this};
    DealtCards cards{*this};
    CardLights lights{*this};

private:
    void prepareOnce();
    void skipClicked() { box.skip(); }
    void takeItems(const std::vector<int32_t>& items, const std::vector<uint32_t>& playerItems);
    void sortByRarity();
    void takeHand();
    void clearTable();
    void tellOpener();
    void videoEnded();

    Clip& mcTutorialArrow_button = child("mcTutorialArrow_button");
    Clip& mcTutorialMarker_button = child("mcTutorialMarker_button");
    std::vector<int32_t> _laterItemIDs; // of the hands that follow
    bool _endsWithExtraCard = false;
    double _titleY = 0, _okY = 0;
};
