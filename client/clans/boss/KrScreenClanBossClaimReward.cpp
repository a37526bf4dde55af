/*
 * Presents what a clan has won in a layout that adapts to the prize, and hands control back to the
 * opener through a callback once the button is hit. The constructor registers showReward as a
 * handler, initialize wires the button and starts the rays, and showReward fills the screen and
 * keeps the callback until claimClicked runs it. Rewards are shifted from where they stand, so a
 * second showReward on the same instance would shift them again.
 */
#include "client/items/KrPlayerItemData.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/rewards/MissionReward.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/ScreenClass.h"
#include "client/utils/TextUtils.h"
#include "runtime/base/Answer.h"
#include "runtime/time/Tween.h"

/// What a clan has won, before a player of it takes it: coins, perhaps gold and a box. Whoever opens it says what the button does.
class KrScreenClanBossClaimReward final : public KrBaseScreen {
public:
    KrScreenClanBossClaimReward() { handler("showReward", &KrScreenClanBossClaimReward::showReward); }
    void initialize() override;
    void showReward(std::string_view title, uint32_t clanCoins, uint32_t gold, uint32_t boxTier, Answer<> claimed);

private:
    void claimClicked();

    TextField& txtTitle = child("txtTitle");
    Clip &mcBackground = child("mcBackground"), &mcBox = child("mcBox");
    MissionReward &mcClanCoins = child("mcClanCoins"), &mcGold = child("mcGold");
    KrBasicButton& btnClaim = child("btnClaim");
    Answer<> _claimed;
};

namespace {
using Screen = KrScreenClanBossClaimReward;
const ScreenClass<Screen> KR_SCREEN_CLAN_BOSS_CLAIM_REWARD;
constexpr double SECONDS_PER_TURN = 15, BESIDE_BOX = 55, ABOVE_GOLD = 18;
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    btnClaim.on(HIT, this, &Screen::claimClicked);
    btnClaim.setText(getSpecificText("raid_claimReward"));
    for (Clip* reward : {&mcClanCoins, &mcGold}) TextUtils::outline(reward->child("txtValues")); // before bright rays
    Node& rays = *find<Container>("mcRaysWindow")->find("mcRays");
    // 360 degrees in 15 seconds is 24 a second; linear easing keeps that speed where one turn
    // passes into the next.
    tween(rays, this).seconds(SECONDS_PER_TURN).ease(Ease::linear).to(ROTATION, 360).repeat(-1);
}

void Screen::showReward(std::string_view title, uint32_t clanCoins, uint32_t gold, uint32_t boxTier, Answer<> claimed) {
    updateTextAndFormat(txtTitle, title);
    mcBox.setVisible(boxTier > 0);
    if (boxTier > 0) {
        mcClanCoins.moveBy(BESIDE_BOX, 0);
        mcGold.moveBy(BESIDE_BOX, 0);
        mcBackground.stopAt("withBox");
        mcBox.stopAt("box" + std::to_string(boxTier));
    }
    mcClanCoins.setIconByType("clanCoins");
    mcClanCoins.setText(std::to_string(clanCoins));
    mcClanCoins.pushRightAccordingToContent();
    mcGold.setVisible(gold > 0);
    if (gold > 0) {
        mcGold.setIconByType("gold");
        mcGold.setText(TextUtils::getNumberWithComma(gold));
        mcGold.pushRightAccordingToContent();
        mcClanCoins.moveBy(0, -ABOVE_GOLD);
        // Each was pushed by its own content and may start elsewhere; the smaller x, say 140 of
        // 140 and 152, lines them up.
        const double left = std::min(mcClanCoins.x(), mcGold.x()); // one below the other
        mcClanCoins.setX(left);
        mcGold.setX(left);
    }
    _claimed = std::move(claimed);
}

/// The next reward may open this screen again.
void Screen::claimClicked() {
    // Taken out first, since the callback may lead to a new _claimed, and the call mustn't depend
    // on a screen that is already removed.
    Answer<> claimed = std::move(_claimed);
    removeMe();
    claimed();
}
