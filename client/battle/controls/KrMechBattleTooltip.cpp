/*
 * Builds a plate with rows of icons and texts for one side of the field and slides it in and out
 * tick by tick. displayToolTip fetches costs if the acting player belongs to this side, otherwise
 * effects, fills the plate and sets _showCount; hideToolTip sets _hideCount. onEnterFrameTrigger
 * advances whichever of the two _isHiding selects, and place turns the result into a position.
 */
#include "client/battle/controls/KrMechBattleTooltip.h"

#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/controls/ActionPreview.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/TextUtils.h"
#include "runtime/display/Stage.h"
#include "runtime/text/TextField.h"

namespace {
const ClipClass<KrMechBattleTooltip> KR_MECH_BATTLE_TOOLTIP;

constexpr int32_t SHOW_HIDE_STATIC_FRAMES = 4, SHOW_HIDE_ANIMATION_FRAMES = 7;
constexpr int32_t HIDDEN_AFTER = SHOW_HIDE_STATIC_FRAMES + SHOW_HIDE_ANIMATION_FRAMES;
constexpr double DISTANCE_FROM_TARGET_X_POS_MAX = 170;
constexpr double PLATE_WIDTH = 161, ROW_HEIGHT = 30, PLATE_MARGINS = 12, DEEP_DOTS = 7, LEAST_PLATE_HEIGHT = 68;
constexpr int32_t MOST_USES = 5;
constexpr double POINT_OF_PLATE = 11; // the right panel's plate points to the left
}

void KrMechBattleTooltip::initialize(uint32_t side) {
    _side = side;
    generateSingletonClassesPointers();
    setTakesInput(false);
    setChildrenTakeInput(false);
    // Call initialize once only: for side 2 a second call would move the parts again. mcIcons is
    // left out because fill puts the icons where the sizers stand, and those have moved already.
    if (side == 2)
        for (const auto& part : children())
            if (part.get() != &mcBackground && part.get() != &mcIcons) part->moveBy(POINT_OF_PLATE, 0);
    clear();
    setVisible(false);
}

void KrMechBattleTooltip::displayToolTip(uint32_t playerID, std::string_view actionType, uint32_t equipmentID) {
    const auto battle = screensM->getScreen<KrScreenBattle>(SCR_BATTLE);
    if (!battle || !battle->getMechBattleData(dataM->player1PlayerID) || !battle->getMechBattleData(dataM->player2PlayerID)) return;
    const bool isActing = Fight::sideOf(playerID) == _side;
    const auto lines = isActing ? getActionCosts(battle->fight, playerID, actionType, equipmentID)
                                : getActionEffects(battle->fight, playerID, actionType, equipmentID);
    // With nothing to tell, a tooltip that is already shown stays as it is.
    if (lines.empty()) return;
    _isHiding = false;
    // A tooltip caught while sliding out turns back from where it is: at a hide count of 6 it is
    // 2/7 outside, and so it is at the show count of 11 - 6 = 5. Once it was fully hidden, it
    // starts from 0.
    _showCount = _hideCount && *_hideCount < HIDDEN_AFTER ? SHOW_HIDE_ANIMATION_FRAMES + SHOW_HIDE_STATIC_FRAMES - *_hideCount : 0;
    fill(lines, !isActing);
    setVisible(true);
    place(1 - std::min(1.0, double(_showCount) / SHOW_HIDE_ANIMATION_FRAMES));
}

void KrMechBattleTooltip::clear() {
    mcIcons.removeChildren();
    for (size_t row = 1; row <= TOTAL_ROWS; ++row) {
        TextField& text = child("txtRow" + std::to_string(row));
        text.setText("");
    }
    showUses(0, 0);
}

/// The first line stands lowest. More than there are rows aren't shown.
void KrMechBattleTooltip::fill(const std::vector<PreviewLine>& lines, bool isHarm) {
    clear();
    const size_t rows = std::min(lines.size(), TOTAL_ROWS);
    for (size_t i = 0; i < rows; ++i) {
        // Of three lines, the first goes to row 3 and the last to row 1.
        const std::string row = std::to_string(rows - i);
        const Node& place = child("mcSizer_icon" + row);
        // There is one set of marks for the whole plate, so the last line with uses decides what
        // it shows.
        if (lines[i].usesMax > 0) showUses(lines[i].uses, lines[i].usesMax);
        if (!lines[i].icon.empty()) {
            const auto icon = externalAssetsM->getAsset("general", lines[i].icon, place.width(), place.height());
            icon->setPosition(place.x(), place.y());
            mcIcons.addChild(icon);
        }
        updateTextAndFormat(child("txtRow" + row), TextUtils::brightenMarkup(lines[i].text), SIZE_KEEP_CURRENT, false, true);
    }
    // One row leaves 68 - 12 - 30 = 26, so it is moved down by 13. From two rows on nothing is
    // left, and nothing moves.
    const double room = std::max(0.0, LEAST_PLATE_HEIGHT - PLATE_MARGINS - ROW_HEIGHT * double(rows)); // a single row stands in the middle
    mcIcons.setY(room / 2);
    // Row 1 is measured from row 2, whose height doesn't change here, so that repeated calls don't
    // add up.
    find("txtRow1")->setY(find("txtRow2")->y() - ROW_HEIGHT + room / 2);
    const std::string plate = std::string("preview_") + (isHarm ? "foe" : "mine") + (_side == 1 ? "_left" : "_right");
    mcBackground.removeChildren();
    const double below = !isHarm && TextUtils::hasDeepDots() ? DEEP_DOTS : 0; // the rarity stands lowest
    mcBackground.addChild(makeClip(plate, PLATE_WIDTH, std::max(LEAST_PLATE_HEIGHT, PLATE_MARGINS + ROW_HEIGHT * double(rows) + below)));
}

void KrMechBattleTooltip::showUses(int32_t uses, int32_t usesMax) {
    for (int32_t mark = 1; mark <= MOST_USES; ++mark) {
        Clip& use = child("mcUses" + std::to_string(mark));
        use.setVisible(mark <= usesMax);
        use.stopAt(mark <= uses ? "used" : "available");
    }
}

void KrMechBattleTooltip::hideToolTip(bool immediately) {
    if (immediately) {
        setX(_side == 1 ? -DISTANCE_FROM_TARGET_X_POS_MAX : STAGE_WIDTH + DISTANCE_FROM_TARGET_X_POS_MAX);
        setVisible(false);
    } else if (_isHiding) {
        // A second call must not restart the count, or a plate halfway out would jump back to its
        // place.
        return;
    }
    _hideCount = immediately ? 0 : std::max(0, SHOW_HIDE_ANIMATION_FRAMES - _showCount);
    _isHiding = true;
}

void KrMechBattleTooltip::onEnterFrameTrigger() {
    double outside = 0;
    if (_isHiding) {
        if (!_hideCount || *_hideCount >= HIDDEN_AFTER) {
            setVisible(false);
            return clear();
        }
        // Counts 1 to 4 give 0 or less, which is cut to 0 below, so the plate rests a little
        // longer; counts 5 to 11 move it out by a seventh each.
        outside = double(++*_hideCount - SHOW_HIDE_STATIC_FRAMES) / SHOW_HIDE_ANIMATION_FRAMES;
    } else if (++_showCount < SHOW_HIDE_ANIMATION_FRAMES) {
        outside = 1 - double(_showCount) / SHOW_HIDE_ANIMATION_FRAMES;
    }
    place(std::max(0.0, outside));
}

// Side 1 leaves to the left and side 2 to the right: with a target of 90, side 1 stands at -80
// when the share is 1.
void KrMechBattleTooltip::place(double shareOutside) {
    setX(_targetX + (_side == 1 ? -1 : 1) * shareOutside * DISTANCE_FROM_TARGET_X_POS_MAX);
}
