#pragma once

#include "client/common/Operations.h"

// Messages of the bus, and what they carry where it isn't nothing.
// clang-format off
inline constexpr std::string_view MESSAGE_SECOND_PASSED = "SecondPassed";
inline constexpr std::string_view MESSAGE_APP_ACTIVAED = "AppActivated";
inline constexpr std::string_view MESSAGE_UNCAUGHT_ERROR = "UncaughtError";                   ///< the error's text
inline constexpr std::string_view MESSAGE_FINISHED_GET_INITIAL_DATA = "FinishedGetInitialData";
inline constexpr std::string_view MESSAGE_WEEKLY_RESET_OCCURED = "WeeklyResetOccured";

inline constexpr std::string_view MESSAGE_SCREEN_OPENED = "ScreenOpened";                     ///< {screen}
inline constexpr std::string_view MESSAGE_SCREEN_CLOSED = "ScreenClosed";                     ///< {screen}
inline constexpr std::string_view MESSAGE_BLACK_SCREEN_ACTIVE = "BlackScreenActive";
inline constexpr std::string_view MESSAGE_BLACK_SCREEN_INACTIVE = "BlackScreenInactive";
inline constexpr std::string_view MESSAGE_SCREENS_DIRECTOR_STARTED_PERFORMING_TASKS = "ScreensDirectorStartedPerformingTasks";
inline constexpr std::string_view MESSAGE_SCREENS_DIRECTOR_FINISHED_ALL_TASKS = "ScreensDirectorFinishedAllTasks";
inline constexpr std::string_view MESSAGE_MAIN_MENU_PLAYER_CLICKED_ON_MECH = "MainMenuPlayerClickedOnMech";
inline constexpr std::string_view MESSAGE_MAIN_MENU_CAROUSEL_ANIMATION_COMPLETED = "MainMenuCarouselAnimationCompleted";
inline constexpr std::string_view MESSAGE_WORKSHOP_SWITCH_TO_MECH_X = "WorkshopSwitchToMechX"; ///< {mechID}

inline constexpr std::string_view MESSAGE_MECH_EQUIPMENT_CHANGED = "MechEquipmentChanged";
inline constexpr std::string_view MESSAGE_UPGRADE_SKILL_NETWORK_REQUEST_COMPLETED = "UpgradeSkillNetworkRequestCompleted"; ///< {skillName, status, error}
inline constexpr std::string_view MESSAGE_BASE_BUILDING_STATE_MODIFIED = "BaseBuildingStateModified";

inline constexpr std::string_view MESSAGE_FREE_PACKAGES_UPDATED = "FreePackagesUpdated";      ///< std::vector<uint32_t>, box ids
inline constexpr std::string_view MESSAGE_REWARDED_VIDEO_WATCHED = "RewardVideoWatched";      ///< Ref<KrRewardData>
inline constexpr std::string_view MESSAGE_REWARDED_VIDEO_FAILED = "RewardedVideoFailed";
inline constexpr std::string_view MESSAGE_PREMIUM_PACKAGE_BOUGHT = "PremiumPackageBought";    ///< the new end, in the server's seconds
inline constexpr std::string_view MESSAGE_SHOP_CLOSED = "ShopClosed";
inline constexpr std::string_view MESSAGE_SHOP_ACTIVE_CHAIN_DISCOUNT_UPDATED = "ShopActiveChainDiscountUpdated"; ///< {gachaMachineID}
inline constexpr std::string_view VIP_ACCOUNT_UPDATED = "VIPAccountUpdated";                  ///< Ref<KrVIPAccountData>
inline constexpr std::string_view MINING_GOT_USER_DATA = "MiningGotUserData";                 ///< KrMineUserData
inline constexpr std::string_view MINING_GOT_USER_DATA_ERROR = "MiningGotUserDataError";      ///< the error
inline constexpr std::string_view MINING_WITHDRAWN_TOKENS = "MiningWithdrawnTokens";          ///< KrMineWithdrawData
inline constexpr std::string_view MINING_WITHDRAWN_TOKENS_ERROR = "MiningWithdrawnTokensError"; ///< the error

inline constexpr std::string_view MESSAGE_KIN_ACCOUNT_LOAD_SUCCESS = "KinAccountLoadSuccess";
inline constexpr std::string_view MESSAGE_KIN_ACCOUNT_LOAD_FAIL = "KinAccountLoadFail";       ///< {error}
inline constexpr std::string_view MESSAGE_KIN_ACCOUNT_BALANCE_UPDATED = "KinAccountBalanceUpdated";
inline constexpr std::string_view MESSAGE_KIN_ACCOUNT_TRANSACTION_SUCCESS = "KinAccountTransactionSuccess"; ///< {transactionID}
inline constexpr std::string_view MESSAGE_KIN_ACCOUNT_BUILD_WHITELISTABLE_TRANSACTION_SUCCESS = "KinAccountBuildWhitelistableTransactionSuccess"; ///< {whitelistableTransaction}
inline constexpr std::string_view MESSAGE_KIN_ACCOUNT_TRANSACTION_FAIL = "KinAccountTransactionFail"; ///< {error}
inline constexpr std::string_view MESSAGE_KIN_ACCOUNT_BACKUP_FLOW_FINISHED = "KinAccountBackupFlowFinished";
inline constexpr std::string_view MESSAGE_KIN_ACCOUNT_RESTORE_FLOW_FINISHED = "KinAccountRestoreFlowFinished";
inline constexpr std::string_view MESSAGE_KIN_READY_FOR_DISPLAY = "KinReadyForDisplay";
inline constexpr std::string_view MESSAGE_KIN_ACCOUNT_ONBOARDING_REQUIRED = "KinAccountOnboardingRequired"; ///< {publicAddress}
// clang-format on

/// The program-wide message bus. Messages are delivered after the publisher has returned, to the newest subscriber first.
class KrPubSub {
public:
    KrPubSub() = delete;
    using Handler = std::function<void(std::string_view message, const Argument& data)>;

    /// Answers a token to remove the subscription with. 0 is one, too.
    static int32_t sub(std::string_view message, Handler handler);
    /// The same for a method, which takes the data or nothing and is dropped when its owner goes.
    template<class Owner, class Class, class... Data>
    requires(sizeof...(Data) <= 1) static int32_t sub(std::string_view message, Owner* owner, void (Class::*method)(Data...)) {
        return sub(message, [owner = Weak<Owner>(owner), method](std::string_view, const Argument& data) {
            if (const Ref<Owner> alive = owner.get()) (alive.get()->*method)(data.as<std::decay_t<Data>>()...);
        });
    }
    static void pub(std::string_view message, const Argument& data = {});
    static bool remove(int32_t token); ///< answers whether it was there
};
