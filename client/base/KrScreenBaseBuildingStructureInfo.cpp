/*
 * Fills one pop-up that shows either a structure's present figures or what its next level changes,
 * depending on whether it is told showStructureInfo or showUpgradeInfo. Both begin with show,
 * which empties the shared _lines and _icons, then call addLine for each fact, then writeDetails,
 * which lays out what has been gathered; another order would lose lines or leave old ones. The
 * figures come from the game state's base manager at the moment of showing and are not followed
 * afterwards. The buttons change nothing themselves: each closes the pop-up and passes an
 * operation to the main base screen.
 */
#include "client/base/KrBaseBuildingManager.h"
#include "client/base/KrBaseBuildingStructureData.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrBar.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "client/utils/TimeUtils.h"

namespace {
using Rules = KrBaseBuildingDB;
// Each key is used twice: addLine looks up the text with it, and writeDetails stops the icon clip
// at the frame of the same name. A new key therefore needs both a text and a frame.
constexpr const char *MAX_STRUCTURE_LEVEL_CRITERIA_KEY = "maxStructureLevelCriteria",
                     *NUMBER_OF_GOLD_MINES_CRITERIA_KEY = "numberOfGoldMinesCriteria",
                     *NUMBER_OF_ITEM_FACTORIES_CRITERIA_KEY = "numberOfItemFactoriesCriteria",
                     *MINING_RATE_CRITERIA_KEY = "miningRateCriteria", *MINING_CAPACITY_CRITERIA_KEY = "miningCapacityCriteria",
                     *CRAFTING_TYPES_CRITERIA_KEY = "craftingTypesCriteria", *NEW_CRAFTING_TYPE_CRITERIA_KEY = "newCraftingTypeCriteria";
// The structures whose permitted number depends on the level of the headquarters, in the order in
// which their lines appear.
constexpr std::pair<uint32_t, const char*> COUNTED_STRUCTURES[]{
    {Rules::STRUCTURE_TYPE_GOLD_MINE, NUMBER_OF_GOLD_MINES_CRITERIA_KEY},
    {Rules::STRUCTURE_TYPE_ITEM_FACTORY, NUMBER_OF_ITEM_FACTORIES_CRITERIA_KEY}};
// The first is how far the details move down to leave space for a description above them; the
// upgrade view has no description and passes 0 instead.
constexpr double ROOM_FOR_DESCRIPTION = 90, BETWEEN_DETAILS = 5;
// The number of icon clips, mcDetail1 to mcDetail3. The headquarters can use them all, with one
// line for the highest level and two from COUNTED_STRUCTURES, so another counted type needs
// another clip, or its line stands without an icon.
constexpr size_t DETAILS = 3;

std::string highlighted(std::string_view value) { return coloured("FFCC00", value); }
std::string number(uint32_t value) { return highlighted(TextUtils::getNumberWithComma(value)); }
// Colours the two numbers but not the arrow: from 3 to 4 reads "3 -> 4" with 3 and 4 highlighted.
std::string change(uint32_t from, uint32_t to) { return number(from) + " -> " + number(to); }
}

/// A structure of the base: what it does, or what its next level would bring and cost.
class KrScreenBaseBuildingStructureInfo final : public KrBaseScreen {
public:
    // The strings given to handler are the names by which other screens call these methods,
    // private ones included, so renaming one means changing its callers too.
    KrScreenBaseBuildingStructureInfo() {
        handler("backClicked", &KrScreenBaseBuildingStructureInfo::backClicked);
        handler("showStructureInfo", &KrScreenBaseBuildingStructureInfo::showStructureInfo);
        handler("showUpgradeInfo", &KrScreenBaseBuildingStructureInfo::showUpgradeInfo);
        btnClose.on(HIT, this, &KrScreenBaseBuildingStructureInfo::backClicked);
        btnUpgrade.on(HIT, this, &KrScreenBaseBuildingStructureInfo::upgradeClicked);
        btnUpgradeWide.on(HIT, this, &KrScreenBaseBuildingStructureInfo::upgradeClicked);
    }
    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("baseBuilding");
        mcStore.initialize(KrBar::COLOR_YELLOW);
        txtDetails.setDefaultFormat({.leading = BETWEEN_DETAILS});
    }
    void backClicked() override { tellBase("infoClosed"); }
    // The figures shown belong to the old data, so the pop-up goes without sending the main screen
    // any operation.
    void newPlayerData() override { removeMe(); }

private:
    // Fetched through dataM at each use, so the screen keeps no pointer of its own to the manager.
    const KrBaseBuildingManager& base() const { return *dataM->baseBuildingManager; }

    // The place must have a structure on it, since the state found there is dereferenced at once.
    // The same holds for showUpgradeInfo and show.
    void showStructureInfo(uint32_t position) {
        const auto& structure = *base().state.getStructureState(position);
        show(position);
        const char* description = "";
        if (structure.type == Rules::STRUCTURE_TYPE_HQ) {
            addLine(MAX_STRUCTURE_LEVEL_CRITERIA_KEY, number(structure.level));
            for (const auto& [type, criteria] : COUNTED_STRUCTURES)
                addLine(criteria, number(base().getNumberOfStructuresAvailableAtHQLevel(structure.level, type)));
            description = "headquartersDescription";
        } else if (structure.type == Rules::STRUCTURE_TYPE_GOLD_MINE) {
            addLine(MINING_RATE_CRITERIA_KEY, number(base().db.getGoldMineMiningRate(structure.level)));
            // Gold waiting in the mine against what it can hold, for example 250 / 1,000.
            addLine(MINING_CAPACITY_CRITERIA_KEY,
                    number(base().getGoldReadyToBeCollected(position)) + " / " + number(base().db.getGoldMineCapacity(structure.level)));
            description = "goldMineDescription";
            mcStore.setVisible(true);
            // The manager gives a percentage and the bar takes a fraction: 45 becomes 0.45.
            // Dividing by 100.0 keeps the part after the point.
            mcStore.setFill(base().getGoldPercentReadyToBeCollected(position) / 100.0, false);
        } else {
            // A factory has as many crafting types as it has levels, so the level itself is the
            // figure: a factory of level 3 shows 3.
            addLine(CRAFTING_TYPES_CRITERIA_KEY, number(structure.level));
            description = "itemFactoryDescription";
        }
        writeDetails(ROOM_FOR_DESCRIPTION);
        // Time and clock belong to the upgrade view, whose texts would otherwise remain if the
        // same pop-up had shown it before.
        updateTextAndFormat(txtUpgradeTime, "");
        mcClock.setVisible(false);
        updateTextInBox(txtDescription, getScreenText(description));
    }

    // Price and time are given by the caller, while the gains are worked out here by comparing the
    // rules for the present level with those for the next.
    void showUpgradeInfo(uint32_t position, uint32_t goldCost, uint32_t upgradeSeconds) {
        constexpr uint32_t HIGHEST_SHORT_PRICE = 99'999;
        const auto& structure = *base().state.getStructureState(position);
        const uint32_t level = structure.level, next = level + 1;
        show(position, getSpecificText("hanger_fusion") + " ");
        if (structure.type == Rules::STRUCTURE_TYPE_HQ) {
            addLine(MAX_STRUCTURE_LEVEL_CRITERIA_KEY, change(level, next));
            for (const auto& [type, criteria] : COUNTED_STRUCTURES) {
                const uint32_t now = base().getNumberOfStructuresAvailableAtHQLevel(level, type);
                const uint32_t then = base().getNumberOfStructuresAvailableAtHQLevel(next, type);
                // Only a number that rises gets a line. If the next level allows 3 mines instead
                // of 2, the line says "2 -> 3"; if it stays at 2, there is no line and the
                // following one moves up.
                if (then > now) addLine(criteria, change(now, then));
            }
        } else if (structure.type == Rules::STRUCTURE_TYPE_GOLD_MINE) {
            addLine(MINING_RATE_CRITERIA_KEY, change(base().db.getGoldMineMiningRate(level), base().db.getGoldMineMiningRate(next)));
            addLine(MINING_CAPACITY_CRITERIA_KEY, change(base().db.getGoldMineCapacity(level), base().db.getGoldMineCapacity(next)));
        } else {
            // A factory's gain is a single new crafting type, so its title is shown rather than a
            // pair of numbers.
            addLine(NEW_CRAFTING_TYPE_CRITERIA_KEY, highlighted(getSpecificText(base().db.getItemFactoryLevelTitle(next))));
        }
        writeDetails(0);
        // A price of 99,999 still goes on the normal button, 100,000 on the wide one. As show has
        // hidden both, exactly one is visible afterwards, and both lead to upgradeClicked.
        KrBasicButton& button = goldCost > HIGHEST_SHORT_PRICE ? btnUpgradeWide : btnUpgrade;
        button.setVisible(true);
        button.setText(TextUtils::getNumberWithComma(goldCost));
        updateTextAndFormat(txtUpgradeTime, TextChanges::replaceStringInText(getScreenText("upgradeTime"), "%TIME%",
                                                                             TimeUtils::formatTimeLeftWithDays(int32_t(upgradeSeconds))));
        updateTextAndFormat(txtDescription, "");
    }

    /// What both views have; neither upgrade button yet.
    void show(uint32_t position, const std::string& titleBegins = "") {
        const auto& structure = *base().state.getStructureState(position);
        const std::pair<const char*, uint32_t> pictures[]{{"mcHQ", Rules::STRUCTURE_TYPE_HQ},
                                                          {"mcGoldMine", Rules::STRUCTURE_TYPE_GOLD_MINE},
                                                          {"mcItemFactory", Rules::STRUCTURE_TYPE_ITEM_FACTORY}};
        // All three pictures are visited, so the one from an earlier call is hidden again. Only
        // the matching one is set to the frame for the structure's present look.
        for (const auto& [name, type] : pictures) {
            auto& picture = dynamic_cast<Container&>(*find(name));
            picture.setVisible(type == structure.type);
            if (picture.isVisible()) picture.find<Clip>("mcStage")->stopAt(int(KrBaseBuildingStructureData(position).structureViewFrame));
        }
        btnUpgrade.setVisible(false);
        btnUpgradeWide.setVisible(false);
        mcStore.setVisible(false);
        // This is the present level in both views; the upgrade view puts its own word before the
        // name but does not raise the number.
        const std::string level =
            TextChanges::replaceStringInText(getSpecificText("selectAccount_level"), "%LEVEL%", std::to_string(structure.level));
        updateTextInBox(child("txtTitle"), titleBegins + BaseFigures::getStructureName(structure.type) + " " + level);
        // Without this, a second call on the same pop-up would add its lines below the first
        // call's.
        _lines.clear();
        _icons.clear();
    }

    void addLine(const char* criteria, const std::string& value) {
        // The break goes before every line but the first, so the text never ends in an empty row
        // that would add to its measured height.
        _lines += (_lines.empty() ? "" : "\n") + getScreenText(criteria) + ": " + value;
        _icons.push_back(criteria);
    }
    // Moves text and icons down by the same distance, so that they stay beside each other. The
    // text starts from its remembered position, not its current one, so repeated calls do not add
    // up.
    void writeDetails(double lower) {
        txtDetails.setY(_detailsY + lower);
        mcLine.setVisible(lower == 0);
        updateTextAndFormat(txtDetails, _lines);
        txtDetails.setHeight(txtDetails.textHeight() + 4); // some languages have higher rows
        mcDetails.setY(lower);
        double top = _iconsY;
        for (size_t row = 0; row < DETAILS; ++row) {
            Clip& icon = mcDetails.child("mcDetail" + std::to_string(row + 1));
            icon.setVisible(row < _icons.size());
            // Rows beyond the last detail have no entry in _icons and must not reach the lines
            // below. A mine has two details, so its third icon stays hidden.
            if (!icon.isVisible()) continue;
            icon.stopAt(_icons[row]);
            icon.setY(top);
            // Icons follow the real height of the text rows, which varies with the language. Icon
            // and row share an index, so each detail has to fit on one row.
            top += txtDetails.rowHeight(int(row));
        }
    }

    void upgradeClicked() { tellBase("upgradeClicked"); }
    void tellBase(const char* operation) {
        // Removing the screen may give up the last reference to it while this method is still
        // running; this one holds it until the end.
        const Ref<Object> keep = this;
        removeMe();
        screensM->tell(SCR_BASE_BUILDING_MAIN, operation);
    }

    KrBasicButton& btnClose = child("btnClose");
    KrBasicButton& btnUpgrade = child("btnUpgrade");
    KrBasicButton& btnUpgradeWide = child("btnUpgradeWide");
    TextField& txtDetails = child("txtDetails");
    TextField& txtUpgradeTime = child("txtUpgradeTime");
    TextField& txtDescription = child("txtDescription");
    Node& mcClock = child("mcClock");
    Node& mcLine = child("mcLine"); // above what an upgrade costs
    Clip& mcDetails = child("mcDetails");
    KrBar& mcStore = child("mcStore"); // of a mine
    // Members are initialised in the order of declaration, so this line must stay below txtDetails
    // and mcDetails.
    const double _detailsY = txtDetails.y(), _iconsY = mcDetails.find("mcDetail1")->y();
    std::string _lines;
    // These are views, not copies, so addLine must be given keys that outlive the screen, as the
    // constants above do.
    std::vector<std::string_view> _icons; // beside them
};

namespace {
const ScreenClass<KrScreenBaseBuildingStructureInfo> KR_SCREEN_BASE_BUILDING_STRUCTURE_INFO;
}
