/*
 * Lets a player turn old gold into new gold and spend part of it on boxes first. setData works out
 * how many boxes the gold allows, the scroller then sets _boxes through boxesChosen, and the
 * amounts on show are derived again from goldLeft. Converting sends just the number of boxes, and
 * new player data closes the screen. Prices are kept in new gold, so amounts of old gold are
 * multiplied by _rate.
 */
#include "client/account/AccountRequests.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrScrollerNew.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/KrLanguageButton.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"
#include "runtime/time/TweenPlan.h"

/// A player's old gold becomes new gold. Some of it may go into boxes first, at a price that never comes again.
class KrScreenNewEconomyGoldConvertion final : public KrBaseScreen {
public:
    KrScreenNewEconomyGoldConvertion() {
        handler("setData", &KrScreenNewEconomyGoldConvertion::setData);
        btnBuy.on(HIT, this, &KrScreenNewEconomyGoldConvertion::convertClicked);
        btnBuyMore.on(HIT, this, &KrScreenNewEconomyGoldConvertion::hideWarning);
        btnMissOut.on(HIT, this, &KrScreenNewEconomyGoldConvertion::convert);
        btnLanguages.on(HIT, this, &KrScreenNewEconomyGoldConvertion::languagesClicked);
    }

    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("goldConversion");
        mcWarningPopup.setVisible(false);
        btnLanguages.setVisible(KrDataManager::useLanguages);
        btnLanguages.addFlagImage(dataM->itemPictures->getLanguageIcon());
        languageUpdate(true);
        animateArrows();
    }

    /// Prices of 0 would give boxes without end: then there are none to buy.
    void setData(const Value& oldGold, const Value& data) {
        _oldGold = oldGold.toUint();
        // At least 1, because the rate is a divisor below and in showValues.
        _rate = std::max(data["newGoldCost"].toUint(), 1u);
        _boxPrice = data["boxNewGoldCost"].toUint();
        _boxTokens = data["boxTokensCost"].toUint();
        _freeBoxes = data["freeBoxes"].toUint();
        _kept = data["unconvertableNewGold"].toUint();
        // Must be reset before goldLeft is called, or boxes chosen earlier would lower the new
        // maximum.
        _boxes = 0;
        const uint64_t newGold = goldLeft() / _rate;
        // At least one box has to fit beside the gold that is kept, which also stops the unsigned
        // subtraction from wrapping. With 1000 old gold, a rate of 10, a price of 20 and 15 kept,
        // 350 is needed; 100 new gold less 15 pays for 4 boxes.
        _mostBoxes = _boxPrice > 0 && _oldGold >= (uint64_t(_kept) + _boxPrice) * _rate ? uint32_t((newGold - _kept) / _boxPrice) : 0;
        // Needs _mostBoxes, which decides whether the layout without boxes is used.
        showValues(true);
        mcScroller.setVisible(_mostBoxes > 0);
        if (_mostBoxes == 0) return;
        mcScroller.setWholeNumbers(_mostBoxes);
        mcScroller.setCallback({this, &KrScreenNewEconomyGoldConvertion::boxesChosen});
        mcScroller.resetSelection();
    }

    /// The server lets the player in as he is.
    void newPlayerData() override { removeMe(); }
    void notifyRemoved() override {
        KrBaseScreen::notifyRemoved();
        if (_arrows) _arrows->pause();
        screensM->removeScreen(SCR_LANGUAGE_SELECTION);
    }

private:
    static constexpr double NO_BOXES_BUTTON = -250;

    // Old gold left after the chosen boxes: 1000 less 3 boxes at 20 and a rate of 10 is 400. It
    // cannot fall below zero, as _boxes stays within _mostBoxes. Widening the first factor makes
    // the whole product 64 bits wide.
    uint64_t goldLeft() const { return _oldGold - uint64_t(_boxes) * _boxPrice * _rate; }
    void write(std::string_view field, std::string_view text) { updateTextInBox(child(field), text); }
    void writeNumber(std::string_view field, double number) { write(field, TextUtils::getNumberWithComma(number)); }

    void setTexts() override {
        for (const auto& [field, key] : {std::pair("txtTitle", "title"), std::pair("txtDesc1", "desc1"), std::pair("txtDesc2", "desc2"),
                                         std::pair("txtOldGoldTitle", "oldGold"), std::pair("txtNewGoldTitle", "newGold"),
                                         std::pair("txtOneTimeOffer", "oneTimeOffer"), std::pair("txtBoxesTitle", "boxes")})
            write(field, getScreenText(key));
        btnBuy.setText(getScreenText("convert"));
        for (const auto& [field, key] :
             {std::pair("txtTitle", "warningTitle"), std::pair("txtDesc1", "warningDesc1"), std::pair("txtDesc2", "warningDesc2")})
            updateTextInBox(mcWarningPopup.child(field), getScreenText(key));
        btnBuyMore.setText(getScreenText("warningBuyMore"));
        btnMissOut.setText(getScreenText("warningMissOut"));
    }

    // The layout part holds what stays the same while the scroller moves, so boxesChosen leaves it
    // out.
    void showValues(bool withLayout) {
        if (withLayout) {
            writeNumber("txtBoxTokensCost", _boxTokens);
            writeNumber("txtBoxGoldCost", double(_boxPrice) * _rate);
            if (_mostBoxes == 0) showNoBoxes();
        }
        writeNumber("txtCurrentGold", double(goldLeft()));
        // Whole division drops the rest: 1005 old gold at a rate of 10 shows 100.
        writeNumber("txtNewGold", double(goldLeft() / _rate));
        writeNumber("txtNewBoxes", double(_boxes) + _freeBoxes);
    }

    void showNoBoxes() {
        // The visible icons tell that the button has not moved yet; without this check each change
        // of language would shift it again.
        if (mcIcons.isVisible()) btnBuy.moveBy(NO_BOXES_BUTTON, 0);
        mcIcons.setVisible(false);
        write("txtBoxTokensCost", "");
        write("txtBoxGoldCost", "");
        write("txtOneTimeOffer", getScreenText("oneTimerOffer_noBoxes"));
        write("txtDesc2", TextChanges::replaceStringInText(getScreenText("desc2_noBoxes"), "%BOXES%", std::to_string(_freeBoxes)));
    }

    void boxesChosen(double boxes) {
        // Negative values become 0 and fractions are cut, so 3.9 means 3 boxes.
        _boxes = std::min(uint32_t(std::max(boxes, 0.)), _mostBoxes);
        showValues(false);
    }

    // The warning appears when more boxes could be bought; with none on offer, 0 is not less than
    // 0 and the conversion starts at once.
    void convertClicked() { _boxes < _mostBoxes ? mcWarningPopup.setVisible(true) : convert(); }
    void hideWarning() { mcWarningPopup.setVisible(false); }
    void convert() {
        remoteM->socketM->account->convertGoldToNewEconomy(_boxes);
        screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    }

    // The arrows fade one after another. Each fade lasts a second and the pauses add up, so they
    // start at 0, 1.2 and 2.6 seconds; after the last ends at 3.6, the round repeats with a delay
    // of 0.5.
    void animateArrows() {
        _arrows = make<TweenPlan>(this);
        double at = 0;
        for (const auto& [name, pause] : {std::pair("mcArrow1", 0.), std::pair("mcArrow2", 0.2), std::pair("mcArrow3", 0.4)}) {
            Node& arrow = child(name);
            arrow.setAlpha(at == 0 ? 1 : 0);
            at += pause;
            _arrows->add(at, tween(arrow, this).seconds(1).from(ALPHA, 1).to(ALPHA, 0));
            at += 1;
        }
        _arrows->repeat(-1, 0.5);
        _arrows->play();
    }

    void languagesClicked() {
        // A second press on the button closes the list again.
        if (screensM->isScreenOpened(SCR_LANGUAGE_SELECTION)) return screensM->removeScreen(SCR_LANGUAGE_SELECTION);
        screensM->addScreen(SCR_LANGUAGE_SELECTION);
        screensM->getScreen(SCR_LANGUAGE_SELECTION)->setPosition(btnLanguages.x() - 6, btnLanguages.y() + btnLanguages.height() + 4);
        screensM->tell(SCR_LANGUAGE_SELECTION, "refreshScreen", Handler<>(this, &KrScreenNewEconomyGoldConvertion::languageChosen));
    }
    void languageChosen() {
        btnLanguages.addFlagImage(dataM->itemPictures->getLanguageIcon());
        languageUpdate(true);
        // Has to follow languageUpdate: without boxes, showNoBoxes replaces some of the texts that
        // setTexts writes.
        showValues(true);
    }

    // Must stay declared before the buttons, since members are initialised in this order and two
    // of the buttons are looked up inside the popup.
    Clip &mcWarningPopup = child("mcWarningPopup"), &mcIcons = child("mcIcons");
    KrBasicButton &btnBuy = child("btnBuy"), &btnBuyMore = mcWarningPopup.child("btnBuyMore"),
                  &btnMissOut = mcWarningPopup.child("btnMissOut");
    KrScrollerNew& mcScroller = child("mcScroller");
    KrLanguageButton& btnLanguages = child("btnLanguages");
    Ref<TweenPlan> _arrows;
    uint32_t _oldGold = 0, _rate = 1, _boxPrice = 0, _boxTokens = 0, _freeBoxes = 0, _kept = 0; // prices are in new gold
    uint32_t _mostBoxes = 0, _boxes = 0;
};

namespace {
const ScreenClass<KrScreenNewEconomyGoldConvertion> KR_SCREEN_NEW_ECONOMY_GOLD_CONVERTION;
}
