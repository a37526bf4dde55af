#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/mech/MountedItem.h"
#include "client/screens/KrBaseScreen.h"
#include "runtime/time/Loop.h"
#include "runtime/value/Value.h"

#include <optional>

/// A place where the player can be.
struct GameArea {
    std::string_view screen;
    bool isUnderCover = false; ///< the way there is hidden by the black cover
    bool hasTopBar = false;
    bool hasOrigin = false;                                                    ///< how it was entered decides where it leads back
    enum class Server { Any, SinglePlayer, MultiPlayer } server = Server::Any; ///< the one that serves it
    std::string_view key = screen;                                             ///< what `prevScreen` calls it
};

/// How the areas that several others open were entered. Whoever opens one says so before or after.
struct AreaOrigins {
    bool cameFromWorkshop = false;
    bool cameFromMultiplayerLadder = false;
    bool cameFromSinglePlayer = false;
    bool cameFromRaid = false;
    bool cameFromWorldMapClanBoss = false;
    bool cameFromClanWarPreparation = false;
    bool cameFromClanWarInspectEnemy = false;
    uint32_t clanWarInspectEnemy_playerID = 0;
    bool cameFromClan = false;
};

/// The hub between the areas of the game: it saves what the last one left, closes it and opens the next, as a rule under the black cover.
/// `immediate` is for callers that run under the cover already, or put a screen over the new area at once: it is open when the call
/// returns.
class KrScreenTransitionsManager final : public KrBaseScreen, public AreaOrigins, public HoldsPlayerData {
public:
    KrScreenTransitionsManager();

    void removeCurrentScreen(); ///< the area that the hub opened last
    void reset();               ///< forgets everything below, too
    void removeMe() override;   ///< ends what is in progress; the hub stays

    // Main areas.
    void mainMenu(bool immediate = false);
    void mainScreenSub();
    void hangerMechClicked(bool immediate = false);
    void buildMechClicked(uint32_t mechID); ///< to the workshop, and to this mech there
    void openWorkshopSub();
    void singlePlayerClicked(bool immediate = false, uint32_t storyID = 0, int32_t missionSlot = -1, uint32_t missionMode = 0,
                             bool enterMission = false);
    void backToCampaign(); ///< to the one whose map was open last
    uint32_t currentCampaign() const { return _currentCampaign; }
    void multiplayerLadderClicked(bool immediate = false);
    void multiplayerChatClicked(bool immediate = false);
    void communityClanClicked(bool immediate = false, uint32_t tab = 0);
    void raidMenuClicked(bool immediate = false);
    void clanWarBaseClicked(std::string_view alignment, uint32_t playerID = 0, bool afterBattle = false);
    void mechBuildsClicked(uint32_t mechsPerBattle = 0, bool threeReadyMechs = false); ///< a number is only for choosing that many
    void upgrade();
    void convertLegacyItems();
    void contentPackLibraryClicked();
    void arenaShopClicked();
    void baseBuildingClicked();

    // Options, profile and community.
    void extraOptions();
    void profileInfoClicked();
    void profileOptionsClicked();
    void profileHelpClicked();
    void profileAccountsClicked();
    void profileReplaysClicked(bool immediate = false);
    void communityForumClicked();
    void communityNewsClicked(bool immediate = false);
    void communityRankingListClicked(bool immediate = false, bool clans = false);
    void openProfileLogout();

    // Offers.
    void openBuyStarterPack(std::string_view source); ///< and remembers the way back
    void openBuyStarterPackSub(std::string_view source);

    // The server has answered.
    void onMechItemsSaved();
    void onMechOrderSaved();
    void onSettingsUpdateComplete();
    void newPlayerData() override;
    void keepUnheardMechs(); ///< after a lost link: the mechs and teams that the player has left, if the server may not have heard of them

    std::string prevScreen; ///< the area before this one: "communityClan", or the name of its screen
    bool refreshTopBarAfterBattle = false;

    // What areas leave to be saved on the way out.
    std::optional<std::vector<MountedItem>> mechItemsDataToSave;
    std::vector<uint32_t> mechOrderToSave; ///< the new slots of mechs 1 to 6 at places 1 to 6; empty for none
    bool haveTeamsChanged = false;         ///< here, since the last login: named, copied or chosen
    uint32_t newSlotOf(uint32_t mechID) const { return mechOrderToSave.empty() ? mechID : mechOrderToSave.at(mechID); }
    void closeGapBetweenMechs();                                 ///< unless they have been turned already
    void mechsHaveTurned(const std::vector<uint32_t>& newSlots); ///< so what waits to be saved is told anew
    void sendChanges();                                          ///< at once, for who closes the game
    bool isOnTheWay() const { return _journey.has_value(); }

private:
    struct Journey {
        GameArea area;
        std::function<void()> arrive;
        bool holdsCover;
    };
    /// Without `arrive` the area's screen is shown and refreshed.
    void goTo(const GameArea& area, bool immediate = false, std::function<void()> arrive = {});
    // The steps of a change, one after the other.
    void saveChanges();
    void goOnWhenSaved();
    void changeServer();
    bool areMechsOpen() const; // the server hasn't said yet that it has them
    void changeArea();

    GameArea _currentArea;
    uint32_t _currentCampaign = 0;
    std::optional<Journey> _journey; // in progress
    bool _isSavingItems = false, _isSavingOrder = false;
    struct UnheardMechs {
        uint32_t userID;
        std::vector<MountedItem> mechs;
        std::vector<uint32_t> order; // none if they haven't turned
        int32_t selectedTeam;        // which they are
        Value teams;                 // none if they haven't changed
        uint32_t loginsTried = 0;
    };
    void keepUntilHeard(const UnheardMechs& sent);
    std::optional<UnheardMechs> _unheardMechs;
    Loop::CallId _endOfWaiting = 0;
};
