#include "client/arena/InspectionNotes.h"
#include "client/clans/KrClanData.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"

namespace {
KrScreensManager& screens() { return *KrScreensManager::gi(); }

/// The user's own clan, or that of a player who is inspected.
void gotClanData(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    const Value& clan = message["clanData"];
    const bool isMenuOpen = screens().isScreenOpened(SCR_CLAN_MENU);
    const bool isInspected =
        screens().isScreenOpened(SCR_INSPECT_PLAYER) && clan["clanID"].toUint() == data.inspectionNotes->inspectPlayer_clanID;
    if (isMenuOpen || (screens().isScreenOpened(SCR_MISSION_WORLD_MAP) && !isInspected)) {
        data.myProfile()->clan->updateClanData(clan);
        return screens().tell(SCR_CLAN_MENU, "gotClanData");
    }
    const auto record = make<KrClanData>();
    record->SetData(clan);
    data.inspectionNotes->AddInspectPlayersClanData(record);
    screens().tell(SCR_INSPECT_PLAYER, "displayClan");
}

const MessageArea CLAN_MESSAGES([](MessageHandlers& on) {
    on.answer("KRV_CLAN_GET_CLAN_DATA", gotClanData);
    on.answer("KRV_CLAN_CLAN_DOES_NOT_EXIST", {"KRV_CLAN_GET_CLAN_DATA"},
              [](const Value&) { screens().screenConfirmation()->displayQuestionOrNotification("clanDoesNotExist"); });
});
}
