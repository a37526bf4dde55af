/*
 * Offers a video for a reward or starts it straight away, depending on the type it is opened with.
 * `refreshScreen` has to come first: it picks the row of `OFFERS` and leaves the placement in
 * `adverts`, where both the start of the video and the tracking read it. An offer then waits for
 * one of two clicks, to watch or to go back, while a video that starts at once removes the screen
 * in the same call.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/Adverts.h"
#include "client/services/Analytics.h"
#include "client/texts/TextChanges.h"

/// The one way to a video that is watched for a reward. Where the player has chosen it already, the screen starts it and is never seen.
class KrScreenWatchRewardedVideo final : public KrBaseScreen {
public:
    KrScreenWatchRewardedVideo();
    void initialize() override;
    void refreshScreen(uint32_t type, double analyticsValue);
    void newPlayerData() override {} // an offer stands on its own
    // Half a degree a call, so a full turn takes 720 of them.
    void onEnterFrameTrigger() override { mcRays.setRotation(mcRays.rotation() + 0.5); }

    void watchVideoClickedSub();
    void backClicked() override;

private:
    void showOffer();
    void track(std::string_view action);

    uint32_t _type = 0;
    double _analyticsParam = NOT_SET;
    TextField &txtTitle = child("txtTitle"), &txtDesc = child("txtDesc");
    Clip &mcGoldTop = child("mcGoldTop"), &mcGoldBottom = child("mcGoldBottom"), &mcTokensTop = child("mcTokensTop"),
         &mcTokensBottom = child("mcTokensBottom");
    Node& mcRays = child("mcRays");
    // Null until `showOffer` makes it, so a video that starts at once has no such button.
    Ref<KrButton> btnBack;
};

namespace {
const ScreenClass<KrScreenWatchRewardedVideo> KR_SCREEN_WATCH_REWARDED_VIDEO;

/// By their types in `Adverts`, from 1. The server knows the reward by the placement.
struct Offer {
    // Title and description are keys of texts, read by `showOffer` alone. They can be empty in a
    // row that starts at once.
    std::string_view placement, title, description;
    bool isGold, startsAtOnce;
    uint32_t percent = 0;
};
// The position counts: type 1 is the first row and type 7 the last. A row put in between would
// shift the types after it and ask for the wrong reward.
constexpr Offer OFFERS[]{
    {"Mission_Complete_Coins", "claimRewards", "watchToGainGold", true, false},
    {"Mission_Abort_Token", "improveYourMech", "watchToGainTokens", false, false},
    {"Rewarded_Shop_Tokens", "freeTokens", "watchToGainTokens", false, true},
    {"PVP_Double_Reward_Screen", "claimRewards", "getXMoreGoldAndXP", true, true, 50}, // won
    {"PVP_Double_Reward_Screen", "claimRewards", "getXMoreGoldAndXP", true, true, 100},
    {"Pre_Campaign_Mission_Bonus", "", "", true, true},
    {"Open_Box_Extra_Card", "", "", true, true},
};
}

KrScreenWatchRewardedVideo::KrScreenWatchRewardedVideo() {
    member("btnBack", btnBack);
    handler("refreshScreen", &KrScreenWatchRewardedVideo::refreshScreen, {NOT_SET});
    handler("watchVideoClickedSub", &KrScreenWatchRewardedVideo::watchVideoClickedSub);
    handler("backClicked", &KrScreenWatchRewardedVideo::backClicked);
}

void KrScreenWatchRewardedVideo::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("watchRewardedVideo");
}

void KrScreenWatchRewardedVideo::refreshScreen(uint32_t type, double analyticsValue) {
    // Checked before anything is stored, so a wrong type leaves the last placement untouched. With
    // seven rows, 0 and 8 both throw.
    if (type < 1 || type > std::size(OFFERS)) throw std::out_of_range("no video for " + std::to_string(type));
    const Offer& offer = OFFERS[type - 1];
    _type = type;
    _analyticsParam = analyticsValue;
    dataM->adverts->rewardedVideo_placement = offer.placement;
    if (!offer.startsAtOnce) return showOffer();
    // Runs before the removal, while type and analytics value are set for the event it tracks.
    watchVideoClickedSub();
    removeMe();
}

void KrScreenWatchRewardedVideo::showOffer() {
    const Offer& offer = OFFERS[_type - 1];
    // A second refresh keeps the button that is there.
    if (!btnBack) createButton("btnBack", "pictureE", {.colour = "red", .picture = "interface_cancel"});
    updateTextInBox(txtTitle, getScreenText(offer.title));
    updateTextInBox(txtDesc, TextChanges::replaceStringInText(getScreenText(offer.description), "%RATIO%", std::to_string(offer.percent)));
    // Takes away the pictures of the other currency: an offer of gold loses the tokens, and one of
    // tokens loses the gold.
    for (Clip* other : {offer.isGold ? &mcTokensTop : &mcGoldTop, offer.isGold ? &mcTokensBottom : &mcGoldBottom})
        other->removeFromParent();
}

void KrScreenWatchRewardedVideo::watchVideoClickedSub() {
    // Counted when the video is asked for, not when it has been seen to the end.
    track(Analytics::AD_ACTION_WATCHED);
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    dataM->adverts->showRewardedVideo(dataM->adverts->rewardedVideo_placement);
}

void KrScreenWatchRewardedVideo::backClicked() {
    // These two types interrupt a mission that is ending, so its map is told to go on with leaving
    // or aborting. For the other types, going back just closes the offer.
    if (_type == Adverts::TYPE_COMPLETE_MISSION) screensM->tell(SCR_MISSION_BASE_MAP, "exitScreen");
    if (_type == Adverts::TYPE_ABORT_MISSION) screensM->tell(SCR_MISSION_BASE_MAP, "abortingMission");
    track(Analytics::AD_ACTION_SKIPPED);
    removeMe();
}

void KrScreenWatchRewardedVideo::track(std::string_view action) {
    const std::string& placement = dataM->adverts->rewardedVideo_placement;
    dataM->analytics->trackAdvertisingEvent(Analytics::AD_TYPE_REWARDED_VIDEO, action, placement, _analyticsParam);
}
