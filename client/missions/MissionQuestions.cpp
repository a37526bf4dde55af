#include "client/campaign/PlayerCampaign.h"
#include "client/dialogs/QuestionArea.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/services/Adverts.h"

namespace {
using namespace questions;

constexpr std::string_view PLACEMENT_ABORT_MISSION = "Mission_Abort_Token";
constexpr int OFFER_ABORT_MISSION = 2; // of the screen that offers rewarded videos

/// A video can save the mission, once something has been achieved in it.
void abortMission(const Question&) {
    const bool hasProgress = screens().ask<uint32_t>(SCR_MISSION_BASE_MAP, "getEnemiesDestroyed") > 0;
    if (hasProgress && data().adverts->isRewardedVideoAvailable(PLACEMENT_ABORT_MISSION))
        screens().openRefreshed(SCR_WATCH_REWARDED_VIDEO, OFFER_ABORT_MISSION, profile().campaign->currentMissionSlot());
    else
        screens().tell(SCR_MISSION_BASE_MAP, "abortingMission");
}

void addMissionQuestions(Questions& ask) {
    ask("missionFailed", {.content = shows(text("confirmation_missionFailed", {{"%COLOR%", tag(KrDataManager::COLOR_BAD)}})),
                          .confirmed = tell(SCR_MISSION_BASE_MAP, "missionFailedClicked")});
    ask("abortMission", {.content = shows(text("confirmation_abortMission"), ASK),
                         .confirmed = abortMission,
                         .cancelled = tell(SCR_MISSION_BASE_MAP, "abortMissionClicked")});
}
const QuestionArea MISSION_QUESTIONS(addMissionQuestions);
}
