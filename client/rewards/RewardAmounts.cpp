/*
 * Shows one amount at a time and plays how it is taken. After start(), show() runs each tick until
 * the amount stands, unless hurry() cuts that short; then take() resets the count and collect()
 * runs each tick until it returns true. The table of currencies sets icon, crate and pace. Gold
 * goes its own way: its coins shrink or fly off, and no number is counted down. Nothing is
 * credited here.
 */
#include "client/rewards/RewardAmounts.h"

#include "client/effects/KrEffecstManager.h"
#include "client/rewards/KrScreenDisplayReward.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/TextField.h"

using Entry = KrDisplayRewardData;

/// How an amount is shown and counted down.
struct RewardAmounts::Currency {
    std::string_view type, icon;
    bool hasCrate;
    bool canBeHurried; ///< a tap ends its entrance
    int64_t step;      ///< 0: a fifteenth of the amount
    bool isGold = false;

    // In 64 bits, so that adding 14 can't overflow. The division rounds up: 300 gives steps of 20,
    // while 40 would give 3 and is raised to 5.
    int64_t stepOf(uint32_t amount) const { return step ? step : std::max<int64_t>(5, (int64_t(amount) + 14) / 15); }
    // The count ends here and not at 0: 300 in steps of 20 is over on the 14th tick, with 20 left.
    int64_t boundOf(uint32_t amount) const { return step ? 1 : stepOf(amount); }
    static const Currency all[];
};
const RewardAmounts::Currency RewardAmounts::Currency::all[]{
    {Entry::REWARD_TYPE_GOLD, "mcGold", true, true, 1, true},
    {Entry::REWARD_TYPE_PICKUP_GOLD, "mcGold", false, true, 1, true},
    {Entry::REWARD_TYPE_XP, "mcXP", true, true, 0},
    {Entry::REWARD_TYPE_TOKENS, "mcTokens", false, true, 1},
    {Entry::REWARD_TYPE_BATTLE_CREDITS, "mcBattleCredits", true, true, 1},
    {Entry::REWARD_TYPE_CLAN_COINS, "mcClanCoins", true, false, 10},
    {Entry::REWARD_TYPE_KIN, "mcKin", true, false, 2},
};

RewardAmounts::RewardAmounts(KrScreenDisplayReward& screen)
    : ScreenSubject(screen, "displayReward"), _screen(screen), mcPile(screen.child("mcPile")), mcGoldXP(screen.child("mcGoldXP")),
      mcGoldXPTextPosition(screen.child("mcGoldXPTextPosition")), mcGoldCoinsFlyingHolder(screen.child("mcGoldCoinsFlyingHolder")),
      txtAmount(mcGoldXP.child("txtAmount")), _coins(screen) {}

const RewardAmounts::Currency* RewardAmounts::find(const Entry& reward) {
    const auto found = std::ranges::find(Currency::all, reward.type, &Currency::type);
    return found == std::end(Currency::all) ? nullptr : found;
}
// Only for an entry that isAmount() accepts, since find() gives null for others.
const RewardAmounts::Currency& RewardAmounts::currency() const { return *find(_screen.entry()); }
bool RewardAmounts::isAmount(const Entry& reward) { return find(reward); }
bool RewardAmounts::hasCrate(const Entry& reward) { return isAmount(reward) && find(reward)->hasCrate; }

void RewardAmounts::start() {
    const Currency& kind = currency();
    const uint32_t amount = _screen.entry().amount;
    for (const Currency& each : Currency::all) mcGoldXP.child(each.icon).operator Node&().setVisible(false);
    mcGoldXP.child(kind.icon).operator Node&().setVisible(true);
    txtAmount.setText(TextUtils::getNumberWithComma(amount));
    mcPile.setVisible(!kind.isGold); // which has its coins
    kind.isGold ? _coins.pile(amount) : mcPile.stopAt(kind.icon);
    _growth.restart();
}

bool RewardAmounts::show() {
    const bool stands = _growth.step(mcGoldXP);
    centre();
    return stands;
}

/// What is seen of it, not the empty rest of its text field.
void RewardAmounts::centre() {
    const Node& icon = mcGoldXP.child(currency().icon);
    // The middle between the icon and the end of the text, scaled like the piece, so show() works
    // it out anew after each step of growth. With the icon at -50, the text at 0 and 110 wide, it
    // is 30, or 15 at half size.
    mcGoldXP.setX(mcGoldXPTextPosition.x() - mcGoldXP.scaleX() * (icon.x() + txtAmount.x() + txtAmount.textWidth()) / 2);
}

// The growth isn't told of this: a show() afterwards would set a scale of its own again.
bool RewardAmounts::hurry() {
    if (!currency().canBeHurried) return false;
    mcGoldXP.setVisible(true);
    mcGoldXP.setScale(1);
    centre();
    return true;
}

void RewardAmounts::take() {
    _left = _screen.entry().amount;
    _ticks = 0;
}

bool RewardAmounts::collect() {
    const Entry& reward = _screen.entry();
    const Currency& kind = currency();
    if (kind.isGold) return collectGold();
    constexpr uint32_t TICKS_BETWEEN_TOKENS = 3;
    if (reward.type == Entry::REWARD_TYPE_TOKENS && _screen.openedFrom.empty() && _ticks % TICKS_BETWEEN_TOKENS == 0) {
        const Node& icon = mcGoldXP.child("mcTokens");
        KrEffecstManager::gi()->createFlyingGoldCoinEffect(mcGoldXP.matrixTo(&mcGoldCoinsFlyingHolder).apply(icon.position()), true);
    }
    ++_ticks;
    const int64_t bound = kind.boundOf(reward.amount);
    if (_left > bound) _left -= kind.stepOf(reward.amount);
    // Returns before the text is set, so a count below zero is never seen: 25 in steps of 10 goes
    // 15, 5, -5.
    if (_left <= bound) return true;
    txtAmount.setText(std::to_string(_left));
    return false;
}

bool RewardAmounts::collectGold() {
    constexpr double SHRINKS = .2;
    if (mcGoldXP.isVisible()) mcGoldXP.setScale(mcGoldXP.scaleX() - SHRINKS);
    // Once hidden it shrinks no more, which keeps the scale from going below zero. The end of
    // collecting depends on the coins alone.
    if (mcGoldXP.scaleX() <= SHRINKS) mcGoldXP.setVisible(false);
    return _screen.openedFrom == KrScreenDisplayReward::FROM_STREAK ? _coins.shrink() : _coins.collect(mcGoldCoinsFlyingHolder);
}

void RewardAmounts::hide() {
    _coins.clear();
    mcPile.setVisible(false);
    mcGoldXP.setVisible(false);
    mcGoldXP.setScale(1);
}
