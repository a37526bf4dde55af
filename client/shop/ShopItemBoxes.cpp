#include "client/shop/ShopItemBoxes.h"

#include "client/common/Unbuilt.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Adverts.h"
#include "client/shop/ShopTables.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/display/Clip.h"

void ShopItemBoxes::showItemBoxes(std::string_view, int32_t) {
    unbuilt("KrShopManager.showItemBoxes");
    screensM->addIfNotOpened(SCR_GLOBAL_SHOP);
}
void ShopItemBoxes::showUnclaimedBoxes(std::string_view) { unbuilt("KrShopManager.showUnclaimedBoxes"); }
bool ShopItemBoxes::offerBuyingMultipleBoxes(int32_t) const { return unbuilt("KrShopManager.offerBuyingMultipleBoxes"); }
bool ShopItemBoxes::isTimedBoxFortuneBox() const {
    return _nextTimedBoxIsFortuneBox || dataM->getGeneralSetting("showFreeBoxAsFortuneBox", 0).toInt() == 1;
}
int32_t ShopItemBoxes::getNextClanRewardPackageID() const { return unbuilt("KrShopManager.getNextClanRewardPackageID"); }
std::vector<Ref<Clip>> ShopItemBoxes::getBoxGrpForVisualID(uint32_t visualID, int32_t packageID, bool withBottom) const {
    const auto isWithin = [visualID](uint32_t first, uint32_t last) { return visualID >= first && visualID <= last; };
    const bool hasOwnDesign = isWithin(1, 5) || visualID == 19 || isWithin(21, 24) || isWithin(100, 108) || isWithin(900, 905);
    std::string design = "regular", bottom = "_bottom";
    if (hasOwnDesign)
        design = std::to_string(visualID);
    else if (visualID == EASTER_EGG_BOX_VISUAL_ID)
        design = "50", bottom = "_reflection";
    else if (visualID == WORLD_MAP_ITEMS_BOX_ID)
        design = "6";

    std::vector<Ref<Clip>> result{makeClip("mcItemBox_" + design)};
    if (Clip* overlay = result[0]->optionalChild("mcOverlayEffect")) overlay->setVisible(false);
    if (withBottom) {
        result.push_back(makeClip("grpItemBox_" + design + bottom));
        result[1]->setScaleY(-1);
    }
    if (design != "regular") return result;
    constexpr std::array<std::string_view, 4> ICONS{"torsoLeg", "weapons", "specials", "modules"}; // of packages from 21 on
    const size_t icon = size_t(packageID) - 21;
    Clip& front = result[0]->child("mcBottom");
    for (Clip* holder : {&front, withBottom ? result[1].get() : nullptr})
        if (holder) holder->child("mcIcons").operator Clip&().stopAt(icon < ICONS.size() ? ICONS[icon] : "mix");
    return result;
}

bool ShopItemBoxes::showExtraCardInItemCardsScreen(int32_t packageID) const {
    return !tutorialM->isTutorialActive() && dataM->getGeneralSetting("offerItemBoxExtraCard", 0).toInt() != 0 &&
           packageID == ShopTables::REGULAR_GACHA_MACHINE_ID && dataM->adverts->isRewardedVideoAvailable("Open_Box_Extra_Card");
}
