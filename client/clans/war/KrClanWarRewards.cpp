/*
 * Shows what a war brings in either case: the children ending in 1 are for a defeat, those ending
 * in 2 for a victory.
 */
#include "client/clans/war/KrClanWarRewards.h"

namespace {
const ClipClass<KrClanWarRewards> KR_CLAN_WAR_REWARDS;
}

KrClanWarRewards::KrClanWarRewards() {
    generateSingletonClassesPointers();
    // The captions that initialize asks for by short keys belong to this screen name.
    setLanguageManagerScreenName("clanWar");
}

void KrClanWarRewards::initialize(uint32_t loseClanCoins, uint32_t winClanCoins, uint32_t loseBoxID, uint32_t winBoxID) {
    updateTextInBox(child("txtRewardTitle1"), getScreenText("defaultReward"));
    updateTextInBox(child("txtRewardTitle2"), getScreenText("winReward"));
    updateTextAndFormat(child("txtClanCoins1"), std::to_string(loseClanCoins));
    updateTextAndFormat(child("txtClanCoins2"), std::to_string(winClanCoins));
    // The box is a frame of the clip: id 900 shows "box900", so a new box needs a frame of that
    // name.
    find<Clip>("mcBoxes1")->stopAt("box" + std::to_string(loseBoxID));
    find<Clip>("mcBoxes2")->stopAt("box" + std::to_string(winBoxID));
}
