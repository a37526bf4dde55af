/*
 * Puts the picture of a reward beside its text. A type in the table brings a fixed picture and
 * "items" brings that of the first item; both end in setIcon(), which fits the picture to the
 * sizer and replaces the one before. The text has to be set before the row is pushed right, as its
 * width decides how far.
 */
#include "client/rewards/MissionReward.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"

namespace {
const ClipClass<MissionReward> MISSION_REWARD;
constexpr std::pair<std::string_view, std::string_view> ICONS[]{
    {"tokens", "localIcon_tokensCentered"},
    {"gold", "localIcon_gold"},
    {"boxes", "mcEmptyItemBox"},
    {"xp", "localIcon_xpStar"},
    {"battleCredits", "battleCreditsIcon"},
    {"arenaCoins", "localIcon_arenaCoinsCentered"},
    {"clanCoins", "localIcon_clanCoinsCentered"},
    {"nukes", "localIcon_nukes"},
};
}

MissionReward::MissionReward() { generateSingletonClassesPointers(); }

void MissionReward::setIconByType(std::string_view type, const std::vector<Ref<KrPlayerItemData>>& items) {
    const auto known = std::ranges::find(ICONS, type, &std::pair<std::string_view, std::string_view>::first);
    if (known != std::end(ICONS)) return setIcon(makeClip(known->second));
    if (type != "items" || items.empty()) return;
    const double width = mcSizer_icon.width(), height = mcSizer_icon.height();
    mcSizer_icon.setSize(width * 1.2, height * 1.2);
    // Half of the added fifth, so a square sizer grows around its middle: one of 50 becomes 60 and
    // moves 5 left and up.
    mcSizer_icon.moveBy(-std::trunc(width / 10), -std::trunc(width / 10));
    const auto picture = ItemPictures::getItemClip(*dataM->itemsDB[items.front()->itemID]);
    const auto holder = make<Container>();
    const Rect box = picture->ownBounds();
    // Brings the middle of the picture to the holder's origin, as setIcon() needs it: with bounds
    // from -10 and 40 wide, it moves by -10.
    picture->setPosition(-box.x - box.width / 2, -box.y - box.height / 2);
    holder->addChild(picture);
    setIcon(holder);
}

void MissionReward::setIcon(const Ref<Node>& icon) {
    if (_icon) _icon->removeFromParent();
    _icon = icon;
    // A picture without height counts as square, which avoids a division by zero.
    const double ratio = icon->height() > 0 ? icon->width() / icon->height() : 1;
    icon->setSize(mcSizer_icon.height() * ratio, mcSizer_icon.height());
    icon->setPosition(mcSizer_icon.x() + mcSizer_icon.width() / 2, mcSizer_icon.y() + mcSizer_icon.height() / 2);
    addChild(icon);
}

void MissionReward::setText(std::string_view text) { updateTextAndFormat(txtValues, text); }
void MissionReward::pushRightAccordingToContent() { moveBy((txtValues.width() - txtValues.textWidth()) / 2, 0); }
