/*
 * Registers the staff's questions and notices under the names by which they are asked. Most only
 * show a text; openAdminTools also has an answer to check, which it compares with the code from
 * StaffSettings before it opens the tools.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/QuestionArea.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/staff/StaffSettings.h"

namespace {
using namespace questions;

constexpr uint32_t MOST_WRONG_CODES = 4;

/// Without a code in the settings nobody gets in.
void openAdminTools(const Question& question) {
    // A reference to the counter on the confirmation screen, so wrong tries add up over separate
    // openings of the question.
    uint32_t& wrongCodes = screens().screenConfirmation()->wrongAccessCodes;
    // After four wrong codes even the right one is ignored, and the reset below is no longer
    // reached.
    if (wrongCodes >= MOST_WRONG_CODES) return;
    const std::string code = StaffSettings::ours().adminToolsAccessCode;
    // With no code set, each answer counts as a wrong try as well.
    if (code.empty() || question.input != code) {
        wrongCodes++;
        return;
    }
    wrongCodes = 0;
    screens().openRefreshed(SCR_ADMIN_TOOLS);
}

void addStaffQuestions(Questions& ask) {
    ask("activateWeeklyReset", {.content = shows(fixed("Activate weekly reset?"), ENTER)});
    ask("openAdminTools", {.content = asksForSecret(fixed("Enter password:")), .confirmed = openAdminTools});
    ask("setResetBoostsTimeSuccess", {.content = shows(fixed("Boosts reset time updated<BR>") + Phrase(id1))});
    ask("updateBoostSuccess", {.content = shows(fixed("Boost updated"))});
    ask("admin_sendFreeBoostsFailed", {.content = shows(in(KrDataManager::COLOR_BAD, fixed("Sending free boosts failed!")))});
    ask("admin_sendFreeBoostsSuccess", {.content = shows(fixed("Sending free boosts success!"))});
    ask("admin_sendItemFailed", {.content = shows(in(KrDataManager::COLOR_BAD, fixed("Sending item failed!")))});
    ask("admin_sendItemSuccess", {.content = shows(fixed("Sending item success!"))});
    ask("admin_alertServerRestartSent", {.content = shows(fixed("Alert server restart request sent"))});
    ask("admin_forceItemsUpdateSent", {.content = shows(fixed("Force items update request sent"))});
    ask("admin_giveSpecialItems", {.content = shows(fixed("Special items sent"))});
}
// Constructing this object is what hands the questions over; nothing else here calls
// addStaffQuestions.
const QuestionArea STAFF_QUESTIONS(addStaffQuestions);
}
