#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/TextHolder.h"
#include "client/screens/KrBaseScreen.h"

/// The home of a player in a clan: a strip of tabs on the upper edge. Every tab is a screen of its own, which the menu opens below the
/// strip and closes again. While it opens, what the clan has won is handed over.
class KrScreenClanMenu final : public KrBaseScreen {
public:
    static constexpr uint32_t TAB_NONE = 0, TAB_CHAT = 1, TAB_MEMBERS = 2, TAB_BOSS = 3, TAB_SHOP = 4, TAB_WAR_JOIN = 5,
                              TAB_WAR_PREPARATION = 6, TAB_WAR_BATTLE = 7;

    KrScreenClanMenu();
    void initialize() override;
    void refreshScreen() override; ///< enters the chat, and asks for the clan's data
    void newPlayerData() override;
    void onEnterFrameTrigger() override;
    void removeMe() override;
    void backClicked() override; ///< what lies over the tabs first

    // Tabs. They are there as soon as the clan's data have come.
    void setPendingTab(uint32_t tab) { _pendingTab = tab; } ///< the one to begin with
    void gotClanData();
    void selectTab(uint32_t tab);
    void selectMembersTab(); ///< also before there are any
    void openClanWarPreparation(bool refreshBadges = false);
    void showLastWar();
    void warChanged();      ///< while a tab of it is open: the next phase has another
    void refreshClanData(); ///< by way of the main menu: a phase of the war has ended

    // Who asks to join.
    void playerRequestsToJoin();
    void playerCancelledRequestToJoin(uint32_t playerID);

    // Leaving.
    void youWereKickedFromClan();
    void goToClanRankingList();
    void closeClickedSub(); ///< to the main menu

    // Rewards.
    void clanBossCoinsClaimed(); ///< the server has paid them

    // For the tabs' lists.
    void inspectPlayer(uint32_t playerID); ///< a member, or who asks to join
    /// A row's ground, by its place from 0. The selected place is -1 when there is none.
    static std::string_view getMemberRowBackground(int32_t selectedRow, bool isRequest, uint32_t playerID, int32_t row);

private:
    bool hasWars() const;
    Clip& strip() const { return _hasWarTab ? mcTabs5 : mcTabs; }
    void buildTabs();
    void showSelectedTab();
    void removeTab(uint32_t tab);
    void chatTabClicked();
    void bossTabClicked();
    void shopTabClicked();
    void warTabClicked();
    std::string_view whyNoWar() const; // a text's key; "" when there is one to see
    uint32_t currentWarTab() const;
    void showComingSoon();
    void refreshBadgesAndCounters();

    void claimRewards();
    void clanBossRewardCeremonyFinished();
    void clanWarRewardClaimed();
    void clanWarRewardCeremonyFinished();

    KrBasicButton& btnClose = child("btnClose");
    bool _hasWarTab = false; // as long as this menu is open, whatever a login switches meanwhile
    Clip &mcTabs = child("mcTabs"), &mcTabs5 = child("mcTabs5");
    TextHolder& mcClanWarAttacksCounter = child("mcClanWarAttacksCounter");
    Node& mcClanWarJoinBadge = child("mcClanWarJoinBadge");

    uint32_t _selectedTab = TAB_NONE;
    uint32_t _tabSelectedExternally = TAB_NONE, _pendingTab = TAB_NONE; // wanted before there were tabs
};
