#pragma once

#include "client/kit/buttons/KrBasicSelectable.h"
#include "client/screens/KrBaseScreen.h"

class KrKinBetPanel;
class KrLadderRankDisplay;
class KrPVPWinningRewardPredicationDisplay;
class LadderFight;
class LobbyChatAlerts;
class LobbyPanels;
class LobbySeason;

/// The arena's lobby, where every battle of the ladder begins. Its buttons wait until the server has let the player in.
class KrScreenMultiPlayerLadder final : public KrBaseScreen {
public:
    KrScreenMultiPlayerLadder();
    ~KrScreenMultiPlayerLadder() override;
    void initialize() override;
    void refreshLobby(bool withChat = true);
    void onEnterFrameTrigger() override;
    void notifyRemoved() override;
    void backClicked() override { backClickedSub(); }
    void backClickedSub(bool toUpgrade = false);
    void newPlayerData() override;

    // The server has answered.
    void enterMultiplayerLobbySuccess();
    void enterChatIfDidNotEnterOnInit();
    void cancelSearchForBattleSuccess(bool closeVersusScreen = false);
    void handleSearchForBattleFailed();
    void findBattleSuccess(); ///< the way into the battle
    void gotPVPWinningRewardPredictionData();

    const std::unique_ptr<LadderFight> fight;          ///< how many mechs, what is checked, the search
    const std::unique_ptr<LobbyChatAlerts> chatAlerts; ///< who has written or invites
    const std::unique_ptr<LobbySeason> season;         ///< how long it lasts, and its end
    const std::unique_ptr<LobbyPanels> panels;         ///< everything else around the fight
    bool searchingForBattleInProgress = false;
    bool isSearching() const { return searchingForBattleInProgress; }
    void enableAllButtons();
    void disableAllButtons();
    void refreshMechsPerBattleButtons();
    void refreshSearchForBattleButton();
    void write(std::string_view field, std::string_view text, bool isMarkup = false) {
        updateTextAndFormat(child(field), text, SIZE_KEEP_CURRENT, false, isMarkup);
    }

    KrLadderRankDisplay& mcLadderRankDisplay;
    KrBasicButton& btnSearchForBattle = child("btnSearchForBattle");
    KrBasicButton& btnSearchForBattle_withMechsPerBattle = child("btnSearchForBattle_withMechsPerBattle");

private:
    void setUp();
    void setTexts() override;
    void refreshKin(); // the wallet is ready
    void reloadDataForWinningRewardPredication();
    void askForNewRewards();
    void topRanksInfoClicked();
    void kinShopClicked();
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
    KrBasicButton& btnKinShop = child("btnKinShop");
    KrKinBetPanel& mcKinBetPanel;
    Clip& mcTopRanksInfoButton = child("mcTopRanksInfoButton");
    KrPVPWinningRewardPredicationDisplay& winningRewardPredicationDisplay;
    bool _isSetUp = false;
    bool _owesEntry = false; // there was no link to the server
};
