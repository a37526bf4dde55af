/*
 * Registers the base's notices under the keys by which they are shown; the last puts id1, given by
 * whoever shows it, in place of %LEVEL%.
 */
#include "client/dialogs/QuestionArea.h"

namespace {
using namespace questions;

void addBaseQuestions(Questions& ask) {
    ask("baseBuilding_anotherUpgradeInProgress", {.content = shows(text("baseBuilding_anotherUpgradeInProgress"))});
    ask("baseBuilding_hqLevelTooLow", {.content = shows(text("baseBuilding_hqLevelTooLow"))});
    ask("baseBuilding_cannotBuildAnotherStructure",
        {.content = shows(text("baseBuilding_cannotBuildAnotherStructure", {{"%LEVEL%", id1}}))});
}
const QuestionArea BASE_QUESTIONS(addBaseQuestions);
}
