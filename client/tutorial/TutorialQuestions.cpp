/*
 * Registers the question asked before the tutorial is skipped; confirming it tells the skip screen
 * "skipTutorialAccepted".
 */
#include "client/dialogs/QuestionArea.h"

namespace {
using namespace questions;

void addTutorialQuestions(Questions& ask) {
    ask("skipTutorial",
        {.content = shows(text("confirmation_skipTutorial"), ASK), .confirmed = tell(SCR_SKIP_TUTORIAL, "skipTutorialAccepted")});
}
const QuestionArea TUTORIAL_QUESTIONS(addTutorialQuestions);
}
