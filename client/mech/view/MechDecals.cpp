/*
 * Keeps a running total of damage marks for the mech and spreads new ones at random over its items
 * as hit points fall. An item is registered with its mask after being built; its marks then
 * collect in a container off the display, are drawn through the mask, and appear as one picture on
 * the item. The total belongs to the mech, so a replaced item starts without marks while the
 * numbering goes on.
 */
#include "client/mech/view/MechDecals.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItem.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/base/Chance.h"
#include "runtime/display/PictureNode.h"

namespace {
constexpr uint32_t MOST = 50;
constexpr double SMOOTH = 1e-6; // shares of hit points aren't exact
constexpr Point MASK_AT{3, 3};  // inside the item's outline

/// Marks grow worse with their number.
struct Kind {
    uint32_t until; ///< the last one's number
    std::string_view letter;
    int variants;
};
constexpr Kind KINDS[]{{25, "A", 6}, {40, "B", 5}, {MOST, "C", 8}};
}

MechDecals::MechDecals(KrMechView& owner) : MechAnimation(owner) {}
MechDecals::~MechDecals() = default;

void MechDecals::initItemDamageDecals(std::string_view slotName, const Ref<Clip>& mask) {
    const auto item = view.holder(slotName)->item;
    const auto before = _items.find(slotName);
    if (before != _items.end()) {
        if (item && before->second.shown->parent() == item->itemGrp.get()) return; // it was kept
        _items.erase(before);
    }
    if (!item || !mask) return;
    const Marked marked{mask, make<Container>(), make<PictureNode>()};
    mask->setPosition(0, 0);
    marked.shown->setPosition(MASK_AT);
    marked.shown->setCountsInParentBounds(false);
    item->itemGrp->addChild(marked.shown);
    _items.insert_or_assign(std::string(slotName), marked);
}

void MechDecals::addDamageDecals(double HPRatio) {
    KrDataManager& data = *KrDataManager::gi();
    const bool isReplay = data.gameType == KrDataManager::GAME_TYPE_REPLAY;
    const auto& profile = data.playersProfile.at(isReplay ? KrDataManager::ONLINE_PLAYER_ID : data.player1PlayerID);
    if (!profile || (profile->getSetting("particles") == 0 && !KrTutorialManager::gi()->isTutorialActive())) return;
    // At half of the hit points this is 25. For 0.7 the product comes out slightly above 15, and
    // without SMOOTH it would round up to 16.
    const auto wanted = uint32_t(std::ceil((1 - std::clamp(HPRatio, 0.0, 1.0)) * MOST - SMOOTH));
    if (wanted <= _count) return;

    // Repeats are weights: without weapons the torso gets a mark in 4 of 7 draws, with all three
    // weapons in 4 of 10.
    std::vector<std::string_view> places{Slots::TORSO, Slots::TORSO, Slots::TORSO, Slots::TORSO, Slots::LEG_1, Slots::LEG_1, Slots::LEG_2};
    for (const std::string_view slot : {Slots::SIDE_WEAPON_1, Slots::SIDE_WEAPON_3, Slots::TOP_WEAPON_1})
        if (view.mechStructure()->getSlot(slot)) places.push_back(slot);
    std::map<std::string_view, uint32_t> shares;
    for (uint32_t i = _count; i < wanted; ++i) ++shares[places[size_t(chance(int(places.size())))]];
    for (const auto& [slot, count] : shares) {
        addDamageDecalsToSpecificItem(slot, _count, count);
        // Marks for an item that has no mask count too; otherwise the next call would hand them
        // out again.
        _count += count;
    }
}

void MechDecals::addDamageDecalsToSpecificItem(std::string_view slotName, uint32_t firstOrdinal, uint32_t count) {
    const auto found = _items.find(slotName);
    if (found == _items.end()) return;
    const Marked& item = found->second;
    for (uint32_t i = 1; i <= count; ++i) item.marks->addChild(makeMark(firstOrdinal + i, item));
    const auto picture = make<Picture>(int(std::ceil(item.mask->width())), int(std::ceil(item.mask->height())));
    const auto cut = make<Container>();
    cut->addChild(item.marks);
    cut->addChild(item.mask);
    item.marks->setMask(item.mask.get(), MaskKind::Alpha);
    picture->draw(*cut);
    // Both are taken out again because the marks outlive this drawing: the next one shows the old
    // marks along with the new.
    item.marks->setMask(nullptr);
    cut->removeChildren();
    item.shown->setPicture(picture);
}

Ref<Clip> MechDecals::makeMark(uint32_t ordinal, const Marked& item) {
    constexpr double MARGIN = 5, FIRST = 0.15; // of the item's size, where marks begin
    // Number 25 is still A, 26 is B, 41 is C, and so is everything above 50, so a kind is always
    // found.
    const Kind& kind = *std::ranges::find_if(KINDS, [=](const Kind& kind) { return ordinal <= kind.until || kind.until == MOST; });
    const auto mark = KrExternalAssetsManager::gi()->getAsset("general", "defaultDamageDecal" + std::string(kind.letter) +
                                                                             std::to_string(1 + chance(kind.variants)));
    const Rect own = mark->ownBounds();
    const auto placeAlong = [&](double size, double start, double length) {
        const double at = size * (FIRST + (1 - FIRST) * chance());
        // For a size of 100, a length of 20 and a draw of 0.9, the place is 91.5 and gets cut to
        // 75, which leaves the margin of 5.
        return std::min(at + start < MARGIN ? MARGIN : at, size - length - MARGIN);
    };
    mark->setPosition(placeAlong(item.mask->width(), own.x, own.width), placeAlong(item.mask->height(), own.y, own.height));
    mark->setRotation(30 - 60 * chance());
    mark->setScale(0.85 + 0.3 * chance());
    return mark;
}
