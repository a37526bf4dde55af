/*
 * Puts a pulsing light behind landed cards that are epic or better, and lets sparks and flashes
 * play on rare cards that are still face down. A light belongs to a card by index and is made
 * once, when that card has landed; step then watches the cards and puts out the light of one that
 * has been clicked. stepSparks runs the countdown to the next flash, adds sparks and clears away
 * those that have shrunk. Both lists own their clips until reset removes them.
 */
#include "client/items/cards/CardLights.h"

#include "client/items/ItemRarityResolver.h"
#include "client/items/cards/KrScreenItemCards.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "runtime/base/Chance.h"
#include "runtime/time/Tween.h"

CardLights::CardLights(KrScreenItemCards& screen)
    : ScreenSubject(screen, "itemCards"), _screen(screen), mcLightsHolder(screen.child("mcLightsHolder")),
      mcEffectsHolder(screen.child("mcEffectsHolder")) {
    // Keeps the sparks from taking clicks that are meant for the cards.
    mcEffectsHolder.setTakesInput(false);
    mcEffectsHolder.setChildrenTakeInput(false);
}
CardLights::~CardLights() = default;

void CardLights::reset() {
    // The list is emptied before its clips leave the display, so it never holds clips that are
    // already removed.
    for (const Light& light : std::exchange(_lights, {})) light.clip->removeFromParent();
    for (const auto& spark : std::exchange(_sparks, {})) spark->removeFromParent();
    setScale(1);
}

void CardLights::setScale(double scale) { mcLightsHolder.setScale(scale); }

// Behind cards that have landed.

void CardLights::createItemCardLight(size_t index) {
    const struct { double first, full; } sizes[]{{0.3, 0.6}, {0.4, 0.75}, {0.4, 0.9}};
    const KrItemCard& card = *_screen.cards.itemCards()[index];
    if (!card.isEpicOrBetter()) return;
    const auto& [first, full] = sizes[card.rarity - 2];
    const Light light{makeClip("mcItemCardLight" + std::to_string(card.rarity)), index, full};
    light.clip->setPosition(card.position());
    light.clip->setScale(first);
    mcLightsHolder.addChild(light.clip);
    _lights.push_back(light);
    // The pulsing starts when the first growth is done, as both use the same clip.
    tween(*light.clip, light.clip.get()).seconds(0.2).ease(Ease::linear).to(SCALE, full).then([this, light] { breathe(light, false); });
}

/// Its two rings swell and shrink against each other.
void CardLights::breathe(const Light& light, bool isGrowing) {
    // One call is half a cycle, and the end of the outer ring's tween starts the other half. With
    // a scaleMax of 0.6 the inner ring moves between 0.54 and 0.78, the outer one between 0.84 and
    // 0.72.
    constexpr double SECONDS = 2;
    Clip &inner = light.clip->child("mcLight1"), &outer = light.clip->child("mcLight2");
    tween(inner, light.clip.get()).seconds(SECONDS).to(SCALE, light.scaleMax * (isGrowing ? 1.3 : 0.9));
    tween(outer, light.clip.get()).seconds(SECONDS).to(SCALE, light.scaleMax * (isGrowing ? 1.2 : 1.4)).then([this, light, isGrowing] {
        breathe(light, !isGrowing);
    });
}

void CardLights::step() {
    // Cards that turn themselves count as clicked from the start, so their lights would go out at
    // once.
    if (_screen.cards.shouldAutoFlipCards()) return;
    for (Light& light : _lights) {
        if (light.isHidden || !_screen.cards.isClicked(light.card)) continue;
        // Set first, so that later ticks don't start the shrinking anew.
        light.isHidden = true;
        // Ends the pulsing, which would otherwise renew itself without end.
        stopTweensOf(light.clip.get());
        tween(*light.clip, light.clip.get()).seconds(0.3).to(SCALE, 0.05).then([clip = light.clip.get()] { clip->setVisible(false); });
    }
}

// Sparks.

void CardLights::stepSparks() {
    const auto ticksToLight = [] { return 101 + chance(50); };
    for (const auto& card : _screen.cards.itemCards()) {
        if (card->rarity < 3 || !card->isBackVisible()) continue;
        // A counter of -1 means that no countdown runs yet; the first tick starts one, so a card
        // doesn't flash the moment it appears.
        if (card->glowCounter == -1) {
            card->glowCounter = ticksToLight();
        } else if (--card->glowCounter <= 0) {
            card->activateLightEffect();
            card->glowCounter = ticksToLight();
        }
        if (chance(15) == 0) addSpark(*card);
    }
    std::erase_if(_sparks, [](const Ref<Clip>& spark) {
        // The tween heads for 0.05, so a spark passes 0.1 and is taken away shortly before the
        // tween would end.
        if (spark->scaleX() >= 0.1) return false;
        stopTweens(*spark);
        spark->removeFromParent();
        return true;
    });
}

void CardLights::addSpark(const KrItemCard& card) {
    constexpr double MARGIN_X = 40, MARGIN_Y = 30;
    constexpr uint32_t EPIC = ItemRarityResolver::RARITY_EPIC, MYTHICAL = ItemRarityResolver::RARITY_MYTHICAL;
    // The extra card's rarity is a marker and not a real one, so its sparks are the epic ones.
    const uint32_t rarity = card.rarity == KrItemCard::EXTRA_CARD ? EPIC : std::min(card.rarity, MYTHICAL); // ascended ones are rarer still
    const auto spark = externalAssetsM->getAsset("general", "Grp_itemCardSpark" + std::to_string(rarity));
    const Point place{card.x() + chance() * (card.fixedWidth() - MARGIN_X) - card.fixedWidth() / 2,
                      card.y() + chance() * (card.fixedHeight() - MARGIN_Y) - card.fixedHeight() / 2};
    // The card's position counts in its own holder, which is scaled down for two rows; the matrix
    // carries it over to the holder of the sparks.
    spark->setPosition(card.parent()->matrixTo(&mcEffectsHolder).apply(place));
    mcEffectsHolder.addChild(spark);
    _sparks.push_back(spark);
    tween(*spark, &_screen).seconds(0.6).ease(Ease::linear).to(SCALE, 0.05);
}
