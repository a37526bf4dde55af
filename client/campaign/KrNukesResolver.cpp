/*
 * Answers from the server's rules whether nukes are enabled, where one can be used and how many
 * may be held. The answers rest on rules(), which reads the setting once and keeps the outcome
 * until newPlayerData asks for a new reading. Without usable rules isEnabled is false, but
 * maxNukes throws, so ask isEnabled first.
 */
#include "client/campaign/KrNukesResolver.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/KrWorldMapLocationData.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Json.h"

KrNukesResolver::KrNukesResolver() { generateSingletonClassesPointers(); }

/// Data that can't be read, or lacks something, is none.
const std::optional<KrNukesResolver::Rules>& KrNukesResolver::rules() {
    // The flag is set before reading, so a failed reading is kept too and isn't tried and logged
    // again on each call.
    if (std::exchange(_isRead, true)) return _rules;
    // Drops the rules of an earlier login, which would otherwise stay in force when the new data
    // has none.
    _rules.reset();
    try {
        const Value data = dataM->getStructuredSetting("nukesData");
        if (data.has("maxNukes") && data.has("enabledTime") && data.has("minXPLevel"))
            _rules = {data["maxNukes"].toUint(), data["enabledTime"].toReal(0), data["minXPLevel"].toInt()};
    } catch (const JsonError& error) {
        OvLogger::log("nukesData can't be read", error.what());
    }
    return _rules;
}

bool KrNukesResolver::isEnabled() {
    const auto& rules = this->rules();
    return rules && dataM->currentTime() >= rules->enabledTime && dataM->myProfile()->level >= rules->minXPLevel;
}

bool KrNukesResolver::canActivateNukeInMission(uint32_t storyID, int32_t missionSlot, uint32_t mode) {
    if (!isEnabled()) return false;
    const auto mission = dataM->singlePlayerM->getSpecificMissionDB(storyID, missionSlot);
    // The mission must already be completed in this same mode, and dungeons are excluded.
    return mission && !mission->isDungeon() && dataM->singlePlayerM->didCompleteSlot(storyID, missionSlot, mode);
}

uint32_t KrNukesResolver::maxNukes() {
    // This call also fills _rules, which the next statement relies on.
    if (!rules()) throw std::logic_error("KrNukesResolver Data not set");
    return _rules->maxNukes;
}

void KrNukesResolver::displayNukesMaxedPopup() {
    // isEnabled has to come before maxNukes, which throws without rules. With a maximum of 5, the
    // popup stays away at 4 and appears at 5.
    if (_isTold || !isEnabled() || dataM->myProfile()->nukes < maxNukes()) return;
    _isTold = true;
    screensM->addScreen(SCR_YES_NO_POPUP, true, "KrScreenYesNoPopup9_nukesMaxed");
    screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP)
        ->displayYesNoPopup(getSpecificText("nukes_maxedTitle"),
                            TextChanges::replaceStringInText(getSpecificText("nukes_maxedDesc"), "%NUKES%", std::to_string(maxNukes())), "",
                            {}, {}, getSpecificText("general_OK"));
}
