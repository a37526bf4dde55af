#pragma once

#include "client/arena/inspection/InspectionTab.h"
#include "client/kit/lists/KrTileList.h"
#include "client/screens/KrBaseScreen.h"
#include "runtime/time/Loop.h"

class InspectionHeader;
class KrButton;
class KrFingerWheeling;
class RankingWalk;

/// Another player: who it is, and a tab each for mechs, replays, achievements and clan. From the ranking list, two buttons lead to the
/// neighbours there.
class KrScreenInspectPlayer final : public KrBaseScreen {
public:
    KrScreenInspectPlayer();
    ~KrScreenInspectPlayer() override;
    void initialize() override;
    /// Outside of the ranking list, the caller says what is known about the player. A tab is "mechs", "replays", "achievements" or "clan".
    void inspect(uint32_t playerID, bool outsideRankingList, std::string name, uint32_t level, uint32_t ladderProgress, uint32_t clanID,
                 std::string tab = "", bool allowReplays = true);
    void refreshScreenWithLastData(); ///< with the replays, since one of them has been watched
    void onEnterFrameTrigger() override;
    void newPlayerData() override;
    void notifyRemoved() override;
    void backClicked() override { removeMe(); }

    Clip& stage = child("mcStage"); ///< the window in the middle
    Clip& textBackground = stage.child("mcTextBackground");
    const std::unique_ptr<InspectionHeader> header; ///< name, rank, medals
    const std::unique_ptr<RankingWalk> walk;        ///< the neighbours in the ranking list

    uint32_t currentPlayerClanID = 0;
    bool isShown(std::string_view tab, uint32_t playerID) const; ///< answers may come late
    bool allowsReplays() const { return _allowViewReplays; }     ///< not over a mission or a battle, which they would end

    // For the tabs.
    void write(TextField& field, std::string_view text);     ///< as it stands, whatever a name looks like
    void writeName(TextField& field, std::string_view name); ///< smaller where it is too long
    struct ListLook {
        int32_t rows = 0;
        double rowHeight = 0;
        double extraRow = 0; ///< share of one more row that is seen
        Point offset;
        Ref<Clip> header = {};
    };
    void showList(const KrTileList::Items& rows, const ListLook& look); ///< none is hidden
    static KrTileList::Item rowOf(int64_t id, double height, std::function<Ref<Clip>()> makeRow);
    void showMessage(std::string_view text);
    void showInfo(const char* sizer, std::string_view markup); ///< beside the tab's list
    void waitForServer(bool withSandClock);
    void waitingEnded(); ///< what was asked for is shown

private:
    struct Tab {
        Ref<KrButton> button;
        std::unique_ptr<InspectionTab> content;
    };
    Tab& currentTab();
    void tabClicked(std::string_view name);
    void showTab(std::string_view name);
    void clearStage();
    void enableNavigation();
    void rowTapped(int32_t tileID, int64_t id);
    void noAnswerCame();

    void mechsClicked() { tabClicked("mechs"); }
    void replaysClicked() { tabClicked("replays"); }
    void achievementsClicked() { tabClicked("achievements"); }
    void clanClicked() { tabClicked("clan"); }
    void explain(std::string text);

    Clip& mcButtonMarker = child("mcButtonMarker");
    Clip& mcSandClock = child("mcSandClock");
    Container& mcButtonsHolder = child("mcButtonsHolder");
    Container& mcFingerWheeling = child("mcFingerWheeling");
    Node& mcSizer_tileList = child("mcSizer_tileList");
    TextField& txtNoReplays = child("txtNoReplays");

    std::array<Tab, 4> _tabs;
    Ref<KrButton> btnBack, btnUp, btnDown;
    Ref<KrTileList> generalTileList;
    Ref<KrFingerWheeling> _fingerWheeling;
    Loop::CallId _endOfWaiting = 0;
    bool _lacksAnswer = false; // the tab's content hasn't come
    bool _allowViewReplays = true;
};
