/*
 * Fills the library with all packs, puts a message over the locked ones and plays the unlocking of
 * a pack that is new. initialize only puts up the waiting notice; showPacks does the work a little
 * later, notes what it has shown in _shown and ends the waiting. During the animation the close
 * button is disabled, and backClicked takes that as the sign that the screen may not be left. When
 * player data arrives again, the screen stays only if _shown still holds.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/upgrade/contentPacks/KrContentPackLibrary.h"
#include "client/upgrade/contentPacks/KrContentPackResolver.h"
#include "runtime/time/Timer.h"

/// Which items each armory level brings, and what unlocks the next one. A pack that is new is unlocked here.
class KrScreenContentPackLibrary final : public KrBaseScreen {
public:
    KrScreenContentPackLibrary();
    void initialize() override;
    void startUnlockPackAnimation(uint32_t packID);
    void setOpenedAsPopup(bool isPopup) { _openedAsPopup = isPopup; } ///< over another screen, which is still there
    void backClicked() override;
    void removeMe() override;
    void newPlayerData() override;

private:
    using Packs = std::pair<std::vector<KrContentPackResolver::Rows>, uint32_t>; // what is in them, and the last that is open
    Packs packs() const {
        return {dataM->contentPackResolver->getItemsByContentPacks(), dataM->contentPackResolver->getMyHighestContentPackID()};
    }
    void showPacks();
    void itemTapped(uint32_t packID, int32_t itemID);
    void unlocked();
    void endWaiting();

    KrBasicButton& btnClose = child("btnClose");
    TextField& txtTitle = child("txtTitle");
    KrContentPackLibrary& contentPacksLibrary = child("contentPacksLibrary");
    bool _openedAsPopup = false;
    bool _isWaiting = true;
    Packs _shown;
};

namespace {
const ScreenClass<KrScreenContentPackLibrary> KR_SCREEN_CONTENT_PACK_LIBRARY;
}

KrScreenContentPackLibrary::KrScreenContentPackLibrary() {
    handler("startUnlockPackAnimation", &KrScreenContentPackLibrary::startUnlockPackAnimation);
    handler("setOpenedAsPopup", &KrScreenContentPackLibrary::setOpenedAsPopup, {true});
    handler("backClicked", &KrScreenContentPackLibrary::backClicked);
}

/// There is much to draw: the notice is seen first.
void KrScreenContentPackLibrary::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("contentPackLibrary");
    updateTextAndFormat(txtTitle, getScreenText("title"));
    btnClose.on(HIT, this, &KrScreenContentPackLibrary::backClicked);
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    after(1, this, &KrScreenContentPackLibrary::showPacks);
}

void KrScreenContentPackLibrary::showPacks() {
    constexpr uint32_t PACKS_IN_VIEW = 2;
    KrContentPackResolver& resolver = *dataM->contentPackResolver;
    // This has to come first: it also raises the account's contentPackID, so that the new pack
    // counts as unlocked in the loop below and gets no locked message.
    const int32_t newPack = resolver.getNewUnlockedContentPackIDAndReset();
    contentPacksLibrary.initialize(PACKS_IN_VIEW, resolver.getItemsByContentPacks(), {this, &KrScreenContentPackLibrary::itemTapped},
                                   newPack > 0 ? uint32_t(newPack) : resolver.getMyHighestContentPackID());
    for (uint32_t pack = 0; pack < resolver.getMaxPacks(); ++pack) {
        if (resolver.isPackUnlocked(pack)) continue;
        const auto message = makeClip("KrContentPackLibraryPackLockedMessage");
        updateTextAndFormat(message->child("txtTitle"), resolver.getLockedMessage(pack));
        contentPacksLibrary.addPackLockMessage(pack, message);
    }
    if (newPack > 0) startUnlockPackAnimation(uint32_t(newPack));
    // Taken after the new pack was collected, so that newPlayerData compares with the state the
    // player really sees.
    _shown = packs();
    endWaiting();
}

void KrScreenContentPackLibrary::endWaiting() {
    // Both showPacks and removeMe come here. The exchange lets only the first of them end the
    // notice, so a later call can't close one that belongs to something else.
    if (std::exchange(_isWaiting, false)) screensM->screenConfirmation()->endWaiting();
}

void KrScreenContentPackLibrary::itemTapped(uint32_t packID, int32_t itemID) {
    // Titles have negative IDs and a tap beside the items gives -1; neither has anything to show.
    if (itemID < 0) return;
    screensM->addScreen(SCR_CONTENT_PACK_ITEM_INFO);
    screensM->tell(SCR_CONTENT_PACK_ITEM_INFO, "showItemInfo", itemID, !dataM->contentPackResolver->isPackUnlocked(packID));
}

void KrScreenContentPackLibrary::startUnlockPackAnimation(uint32_t packID) {
    btnClose.disableMe();
    contentPacksLibrary.startUnlockPackAnimation(packID, {this, &KrScreenContentPackLibrary::unlocked});
}

void KrScreenContentPackLibrary::unlocked() {
    btnClose.enableMe();
    screensM->screenConfirmation()->displayQuestionOrNotification("contentPackUnlocked");
}

// The way out leads to where the player came from.

void KrScreenContentPackLibrary::backClicked() {
    // Also stops a back command that does not come from the button itself, so the animation can't
    // be cut short that way.
    if (!btnClose.isEnabled()) return;
    if (_openedAsPopup) return removeMe();
    KrScreenTransitionsManager& transitions = *screensM->screenTransitionsManager();
    if (transitions.cameFromWorkshop) return transitions.openWorkshopSub();
    if (transitions.cameFromSinglePlayer) return transitions.backToCampaign();
    if (transitions.cameFromMultiplayerLadder) return transitions.multiplayerLadderClicked();
    transitions.mainMenu();
}

void KrScreenContentPackLibrary::removeMe() {
    endWaiting();
    // The item popup was opened from here and would otherwise stay behind without its library.
    if (screensM->isScreenOpened(SCR_CONTENT_PACK_ITEM_INFO)) screensM->removeScreen(SCR_CONTENT_PACK_ITEM_INFO);
    KrBaseScreen::removeMe();
}

/// As a rule the link was only lost for a moment, and the player reads on.
void KrScreenContentPackLibrary::newPlayerData() {
    // While waiting, nothing has been drawn yet and showPacks will read the new data itself.
    // Later, if the highest open pack went from 2 to 3, say, the pairs differ and the screen is
    // left.
    if (_isWaiting || packs() == _shown) return; // else it will show what is true by now
    // The data may come in the middle of an unlock animation, when the button is disabled and
    // backClicked would return at once.
    btnClose.enableMe();
    backClicked();
}
