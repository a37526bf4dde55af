/*
 * Binds the calls of the versus screen to string names, so that code which knows only a name can
 * reach them without this class's type. The constructor does all the binding: first the cancel
 * button as a member, then one handler for each public operation, with fallback values for
 * arguments that a caller may leave out. Each bound method hands its own qualified name to
 * unbuilt() and touches no state of the screen.
 */
#include "client/battle/controls/KrScreenVS.h"

#include "client/common/Unbuilt.h"
#include "client/kit/buttons/KrButton.h"
#include "client/rewards/KrRewardData.h"
#include "client/upgrade/KrLevelUpData.h"

KrScreenVS::KrScreenVS() {
    member("btnCancel", btnCancel);
    // The name "initialize" leads to initializeFor, so a caller by name passes the flag itself,
    // while the C++ override initialize() passes true.
    handler("initialize", &KrScreenVS::initializeFor);
    // Default arguments of C++ are not part of a member function's type and are lost through the
    // pointer. The trailing list repeats them, so it has to change together with the header.
    handler("activateScreen", &KrScreenVS::activateScreen, {Argument()});
    handler("addSearchForBattleFunction", &KrScreenVS::addSearchForBattleFunction);
    handler("addStartPVEBattleFunction", &KrScreenVS::addStartPVEBattleFunction);
    handler("triggerSearchForBattleCall", &KrScreenVS::triggerSearchForBattleCall, {false});
    handler("cancelClicked", &KrScreenVS::cancelClicked);
    handler("cancelSearchForBattleSuccess", &KrScreenVS::cancelSearchForBattleSuccess);
    // Two fallbacks for the two trailing flags, delayed and arena3v3Preview. The opponent's mech
    // has none in the header either.
    handler("battleStarted", &KrScreenVS::battleStarted, {false, false});
    handler("addInstantMultipleMechs", &KrScreenVS::addInstantMultipleMechs);
    handler("notifyBattleFinishedBeforeStart", &KrScreenVS::notifyBattleFinishedBeforeStart, {Argument()});
    handler("notifyBattleResultsCeremonyFinished", &KrScreenVS::notifyBattleResultsCeremonyFinished);
    handler("startPickMechFlow", &KrScreenVS::startPickMechFlow);
    handler("notifyMechSelectionConfirmed", &KrScreenVS::notifyMechSelectionConfirmed);
}
// Defined here and not in the header, where KrButton is only forward declared; at this point its
// full type is known for the release of btnCancel.
KrScreenVS::~KrScreenVS() = default;

void KrScreenVS::initializeFor(bool) { unbuilt("KrScreenVS.initializeFor"); }
void KrScreenVS::activateScreen(Answer<>) { unbuilt("KrScreenVS.activateScreen"); }
void KrScreenVS::addSearchForBattleFunction(Handler<uint32_t, std::string>, uint32_t) { unbuilt("KrScreenVS.addSearchForBattleFunction"); }
void KrScreenVS::addStartPVEBattleFunction(Answer<>) { unbuilt("KrScreenVS.addStartPVEBattleFunction"); }
void KrScreenVS::triggerSearchForBattleCall(bool) { unbuilt("KrScreenVS.triggerSearchForBattleCall"); }
void KrScreenVS::cancelClicked() { unbuilt("KrScreenVS.cancelClicked"); }
void KrScreenVS::cancelSearchForBattleSuccess() { unbuilt("KrScreenVS.cancelSearchForBattleSuccess"); }
void KrScreenVS::battleStarted(const Ref<KrMechStructure>&, bool, bool) { unbuilt("KrScreenVS.battleStarted"); }
void KrScreenVS::addInstantMultipleMechs() { unbuilt("KrScreenVS.addInstantMultipleMechs"); }
void KrScreenVS::notifyBattleFinishedBeforeStart(int32_t, const Ref<KrLevelUpData>&, int32_t, int32_t, int32_t, int32_t,
                                                 const Ref<KrRewardData>&) {
    unbuilt("KrScreenVS.notifyBattleFinishedBeforeStart");
}
void KrScreenVS::notifyBattleResultsCeremonyFinished() { unbuilt("KrScreenVS.notifyBattleResultsCeremonyFinished"); }
void KrScreenVS::startPickMechFlow(const std::vector<Ref<KrMechStructure>>&) { unbuilt("KrScreenVS.startPickMechFlow"); }
void KrScreenVS::notifyMechSelectionConfirmed() { unbuilt("KrScreenVS.notifyMechSelectionConfirmed"); }
