/*
 * Shows the Kin shop as a screen with two tabs, one for the goods and one that explains Kin. The
 * goods belong to another screen, which `showTab` opens over this one for the shop tab and closes
 * for the other. The two depend on each other: closing the goods on the shop tab removes this
 * screen, and removing this screen closes the goods. `_tab` tells which case it is, so it must be
 * right before the goods are closed. Changes of balance redraw the amounts, and the end of the day
 * lists the goods again.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/quests/KrQuestsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/KrKinManager.h"
#include "client/services/OutsideLinks.h"
#include "client/shop/KrShopManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/input/PointerEvent.h"

/// What Kin buy, and what they are. The shop shows its goods over this screen.
class KrScreenKinShop final : public KrBaseScreen {
public:
    KrScreenKinShop();
    void initialize() override;
    void newPlayerData() override;
    void showTab(const std::string& tab);
    void refreshKin();
    void backClicked() override { removeMe(); }
    void removeMe() override;

    static constexpr std::string_view TAB_SHOP = "shop", TAB_INFO = "info";

private:
    void setTexts() override;
    void showLinkArea();
    void listGoods() { KrShopManager::gi()->showClanShop("", true); }
    void shopClicked() { showTab(std::string(TAB_SHOP)); }
    void infoClicked() { showTab(std::string(TAB_INFO)); }
    void linkClicked() { dataM->outsideLinks->openURL(OutsideLinks::walletHelp); }
    void backupClicked() { dataM->kinM->backupAccount(); }
    void restoreClicked() { dataM->kinM->restoreAccount(); }
    void dayEnded();
    void newDayBegun();
    void goodsClosed();

    Clip& mcTabs = child("mcTabs");
    KrTimer& mcTimer = child("mcTimer");
    Clip& mcInfo = child("mcInfo");
    KrBasicButton& btnBackupWallet = mcInfo.child("btnBackupWallet");
    KrBasicButton& btnRestoreWallet = mcInfo.child("btnRestoreWallet");
    // Empty until the first `showTab`, so that even the first tab differs from it and gets drawn.
    std::string _tab;
};

namespace {
using Screen = KrScreenKinShop;
const ScreenClass<Screen> KR_SCREEN_KIN_SHOP;
}

Screen::KrScreenKinShop() {
    // Whoever opens or refreshes the screen passes the name of a tab.
    handler("refreshScreen", &Screen::showTab);
    handler("refreshKin", &Screen::refreshKin);
    handler("backClicked", &Screen::backClicked);
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("kin");
    languageUpdate();
    child("btnClose").operator KrBasicButton&().on(HIT, this, &Screen::backClicked);
    child("mcHitAreaShop").operator Node&().on(POINTER_CLICK, this, &Screen::shopClicked);
    child("mcHitAreaInfo").operator Node&().on(POINTER_CLICK, this, &Screen::infoClicked);
    mcInfo.child("mcHitArea").operator Node&().on(POINTER_CLICK, this, &Screen::linkClicked);
    for (KrBasicButton* button : {&btnBackupWallet, &btnRestoreWallet}) button->setVisible(KrKinManager::isBackupAndRestoreSupported());
    btnBackupWallet.on(HIT, this, &Screen::backupClicked);
    btnRestoreWallet.on(HIT, this, &Screen::restoreClicked);
    // The countdown is that of the daily quests, so the goods change days together with them.
    mcTimer.initialize([this] { return dataM->questsManager->getDailyQuestsSecLeft(); }, {this, &Screen::dayEnded});
    sub(MESSAGE_KIN_ACCOUNT_BALANCE_UPDATED, &Screen::refreshKin);
    sub(MESSAGE_SHOP_CLOSED, &Screen::goodsClosed);
}

void Screen::setTexts() {
    for (const auto& [field, text] : {std::pair("txtStoreTitle", "storeTitle"), {"txtInfoTitle", "infoTitle"}})
        updateTextAndFormat(child(field), getScreenText(text));
    for (const auto& [field, text] : {std::pair("txtWhatIsKin", "whatIsKin"), {"txtHowToEarn", "howToEarn"}, {"txtKin", "kin"}})
        updateTextAndFormat(mcInfo.child(field), getScreenText(text));
    btnBackupWallet.setText(getScreenText("backupWallet"));
    btnRestoreWallet.setText(getScreenText("restoreWallet"));
    constexpr double ROOM_OF_DESCRIPTION = 100, ROOM_OF_EARNING = 54;
    // The colour only makes the words look like a link. The click is caught by `mcHitArea`, which
    // lies over them.
    const std::string link = coloured("00CCFF", getScreenText("clickHere"));
    updateTextAndFit(mcInfo.child("txtKinDesc"),
                     getScreenText("kinDesc") + "<BR>" + TextChanges::replaceStringInText(getScreenText("moreInfo"), "%CLICKHERE%", link),
                     ROOM_OF_DESCRIPTION);
    updateTextAndFit(mcInfo.child("txtEarnDesc"), getScreenText("earnDesc"), ROOM_OF_EARNING);
    // Last, because it measures the description as it stands after fitting.
    showLinkArea();
}

/// Over the last row, wherever the language has it.
void Screen::showLinkArea() {
    TextField& text = mcInfo.child("txtKinDesc");
    Node& area = mcInfo.child("mcHitArea");
    // The last character tells where the last row is, so the text must not be empty. With the
    // field at 40 and that row at 60 within it, the area goes to 100 and takes the height of the
    // row. Its left edge and width stay, so the row can be clicked beside the words as well.
    const Rect last = text.characterBounds(text.length() - 1);
    area.setY(text.y() + last.y);
    area.setHeight(last.height);
}

void Screen::showTab(const std::string& tab) {
    // A click on the open tab does nothing; the goods are not listed a second time.
    if (tab == _tab) return;
    // Any name but "shop" leads to the explanations.
    const bool isShop = tab == TAB_SHOP;
    // Set before the goods are closed below: `goodsClosed` would still find the shop tab otherwise
    // and remove the whole screen on the way to the explanations.
    _tab = tab;
    mcTabs.stopAt(isShop ? 1 : 2);
    mcTimer.setVisible(isShop);
    mcInfo.setVisible(!isShop);
    isShop ? listGoods() : KrShopManager::gi()->close();
    refreshKin();
}

void Screen::refreshKin() {
    const std::string kin = TextUtils::getNumberWithComma(dataM->kinM->kin());
    updateTextAndFormat(child("txtMyKin"), kin);
    updateTextAndFormat(mcInfo.child("txtMyKin"), kin);
}

void Screen::newPlayerData() {
    // Returns at once, so that nothing is drawn or listed for a screen that has just gone.
    if (!dataM->kinM->isEnabled()) return removeMe(); // there is no wallet any more
    refreshKin();
    if (_tab == TAB_SHOP) listGoods();
}

// What was bought can be bought again.

void Screen::dayEnded() {
    // The waiting box covers the screen for these two seconds, and `newDayBegun` takes it away
    // before it lists the goods.
    constexpr double PAUSE = 2;
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    after(PAUSE, this, &Screen::newDayBegun);
}

void Screen::newDayBegun() {
    screensM->removeScreen(SCR_CONFIRMATION);
    if (_tab == TAB_SHOP) listGoods();
    // The countdown has run out. It is seen again when the player comes back to the shop tab from
    // the other one.
    mcTimer.setVisible(false);
}

/// By the back key, which finds them first.
void Screen::goodsClosed() {
    // On the other tab the goods are closed by `showTab` and the screen stays. It also stays if
    // the shop is open again by the time the message arrives.
    if (_tab == TAB_SHOP && !screensM->isScreenOpened(SCR_GLOBAL_SHOP)) removeMe();
}

void Screen::removeMe() {
    // The screen goes first and the goods after it, since closing them can lead through
    // `goodsClosed` back to this method.
    screensM->removeScreen(SCR_KIN_SHOP);
    KrShopManager::gi()->close();
}
