/*
 * Registers the dialogs for a failed and an abandoned mission, and ties each choice to an
 * operation of the base map.
 */
#include "client/dialogs/QuestionArea.h"
#include "client/game/KrDataManager.h"

namespace {
using namespace questions;

void addMissionQuestions(Questions& ask) {
    ask("missionFailed", {.content = shows(text("confirmation_missionFailed", {{"%COLOR%", tag(KrDataManager::COLOR_BAD)}})),
                          .confirmed = tell(SCR_MISSION_BASE_MAP, "missionFailedClicked")});
    // Cancelling is reported as well, so the map learns of either choice.
    ask("abortMission", {.content = shows(text("confirmation_abortMission"), ASK),
                         .confirmed = tell(SCR_MISSION_BASE_MAP, "offerVideoOrAbort"),
                         .cancelled = tell(SCR_MISSION_BASE_MAP, "abortMissionClicked")});
}
const QuestionArea MISSION_QUESTIONS(addMissionQuestions);
}
