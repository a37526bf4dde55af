#pragma once

#include "client/kit/buttons/KrBasicSelectable.h"
#include "client/screens/KrBaseScreen.h"

class LadderFight;

/// The arena's lobby, where every battle of the ladder begins. Its buttons wait until the server has let the player in.
class KrScreenMultiPlayerLadder final : public KrBaseScreen {
public:
    KrScreenMultiPlayerLadder();
    ~KrScreenMultiPlayerLadder() override;
    void initialize() override;
    void refreshLobby(bool withChat = true);
    void removeMe() override;
    void backClicked() override { backClickedSub(); }
    void backClickedSub(bool toUpgrade = false);
    void notifyClientDataReloaded() override;

    // The server has answered.
    void enterMultiplayerLobbySuccess() { enableAllButtons(); }
    void enterChatIfDidNotEnterOnInit();
    void cancelSearchForBattleSuccess(bool closeVersusScreen = false);
    void handleSearchForBattleFailed();
    void findBattleSuccess(); ///< the way into the battle

    const std::unique_ptr<LadderFight> fight; ///< how many mechs, what is checked, the search
    bool searchingForBattleInProgress = false;
    void enableAllButtons();
    void disableAllButtons();
    void refreshMechsPerBattleButtons();
    void refreshSearchForBattleButton();

    KrBasicButton& btnSearchForBattle = child("btnSearchForBattle");
    KrBasicButton& btnSearchForBattle_withMechsPerBattle = child("btnSearchForBattle_withMechsPerBattle");

private:
    void setUp();
    void chatClicked();
    void leagueClicked();
    void clanClicked();
    void shopClicked();
    void replaysClicked();
    void changeMechsOrderClicked();
    void mechBuildsClicked();
    void fightClicked();
    void oneMechClicked() { chooseMechs(1); }
    void twoMechsClicked() { chooseMechs(2); }
    void threeMechsClicked() { chooseMechs(3); }
    void chooseMechs(uint32_t mechsPerBattle);
    void enterLobby();
    std::vector<KrBasicButton*> ways(); ///< all buttons but those of the fight and its mechs

    KrBasicSelectable& btn1V1 = child("btn1V1");
    KrBasicSelectable& btn2V2 = child("btn2V2");
    KrBasicSelectable& btn3V3 = child("btn3V3");
    KrBasicButton& btnChatRoom = child("btnChatRoom");
    KrBasicButton& btnLeague = child("btnLeague");
    KrBasicButton& btnClan = child("btnClan");
    KrBasicButton& btnShop = child("btnShop");
    KrBasicButton& btnReplays = child("btnReplays");
    KrBasicButton& btnBack = child("btnBack");
    KrBasicButton& btnChangeMechsOrder = child("btnChangeMechsOrder");
    KrBasicButton& btnMechBuilds = child("btnMechBuilds");
    bool _isSetUp = false;
    bool _owesEntry = false; // there was no link to the server
};
