/*
 * Tests the manager of a player's Kin wallet against a fake wallet and a game server whose
 * requests are read back. The tests cover when the wallet is enabled, how the server takes part in
 * creating the account and approving payments, what is limited per day, how bets on battles are
 * settled, and how the account is saved to a file. The fixture prepares settings and profile;
 * start() then lets the manager take in the player data and waits until its requests are done.
 */
#include "client/services/KrKinManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrPlayerProfile.h"
#include "client/quests/KrQuestsManager.h"
#include "client/services/KrKinClient.h"
#include "runtime/device/OnlineWallet.h"
#include "runtime/store/SafeFile.h"
#include "tests/client/LinkedClient.h"

#include <fstream>
#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;

/// A network where a test says what happens.
struct Account final : WalletAccount {
    explicit Account(std::string address) : _address(std::move(address)) {}
    std::string address() const override { return _address; }
    std::string backup(const std::string&) const override { return ""; }
    void requestStatus(Answer<WalletResult> answer) override { answer({.value = isCreated}); }
    void requestBalance(Answer<WalletResult> answer) override { answer({.value = balance}); }
    // Never answers, so a purchase can complete here only through preparePayment and the approval
    // of the server.
    void pay(const Payment&, Answer<WalletResult>) override {}
    void preparePayment(const Payment& payment, Answer<WalletResult> answer) override {
        // An amount above the balance is answered with a problem instead of a value, which is how
        // the purchase for 1000 fails with 300.5 in the account.
        if (payment.amount > balance) return answer({.problemID = 7, .problem = "too little"});
        answer({.value = Value::object({{"destination", payment.destination}, {"amount", payment.amount}})});
    }
    // Static, because the manager gets its account through addAccount and the tests never hold it.
    // The constructor of the fixture sets both again, as they outlive a test.
    static inline bool isCreated = true;
    static inline double balance = 0;

private:
    const std::string _address;
};
struct Device final : Wallet {
    bool isSupported() const override { return true; }
    std::vector<Ref<WalletAccount>> accounts() const override { return {}; }
    Ref<WalletAccount> addAccount() override { return make<Account>("ours"); }
    void requestMinimumFee(Answer<WalletResult> fee) override { fee({.value = 100}); }
};

struct KrKinManagerTest : testing::Test, LinkedClient {
    KrKinManagerTest() {
        Wallet::use(make<Device>());
        Account::isCreated = true;
        Account::balance = 300.5;
        data.createProfile(KrDataManager::ONLINE_PLAYER_ID, "Ada", 20);
        data.setGameTypeAndPlayers(KrDataManager::GAME_TYPE_DEFAULT);
        // Exactly the kinMinXPLevel set below: 10 is enough, 9 is not.
        data.myProfile()->level = 10;
        set({{"kinEnabled", 1}, {"kinAndroidEnabled", 1}, {"kinSystemWalletAddress", "shop"}, {"kinChallengeWalletAddress", "bets"}});
        set({{"kinData", R"({"kinMinXPLevel":10,"challengeCost":100,"challengeWinBonus":50,"claimBonus":120,"maxChallengesPerDay":3})"}});
    }
    ~KrKinManagerTest() override { Wallet::use(nullptr); }
    void set(std::initializer_list<std::pair<std::string_view, Value>> settings) {
        for (const auto& [name, value] : settings) data.generalSettings.set(name, value);
    }
    void start() {
        wallet.newPlayerData();
        client.loop.settle();
    }

    KrDataManager& data = *KrDataManager::gi();
    KrKinManager& wallet = *data.kinM;
};
}

TEST_F(KrKinManagerTest, isThereWhereTheServerAllowsIt) {
    start();
    EXPECT_TRUE(wallet.isEnabled());
    EXPECT_EQ(wallet.kin(), 300u) << "whole ones";
    // Changes one setting, looks, puts the old value back and looks again. The second look proves
    // that this setting alone had turned the wallet off, and keeps the cases independent of each
    // other.
    const auto isOffWith = [&](std::string_view name, const Value& value) {
        const Value before = data.generalSettings[name];
        set({{name, value}});
        const bool isOff = !wallet.isEnabled() && wallet.kin() == 0;
        set({{name, before}});
        return isOff && wallet.isEnabled();
    };
    EXPECT_TRUE(isOffWith("kinEnabled", 0));
    EXPECT_TRUE(isOffWith("kinAndroidEnabled", 0));
    EXPECT_TRUE(isOffWith("kinData", ""));
    EXPECT_TRUE(isOffWith("kinData", "{broken"));
    data.myProfile()->level = 9;
    EXPECT_FALSE(wallet.isEnabled());
}

TEST_F(KrKinManagerTest, theServerCreatesTheAccountAndApprovesPayments) {
    // Has to come before start(), during which the manager learns whether the account exists. As
    // it doesn't, the server is asked to create it.
    Account::isCreated = false;
    start();
    EXPECT_THAT(requests(), ElementsAre("KRV_ONBOARD_KIN_ACCOUNT"));
    EXPECT_FALSE(wallet.isEnabled());
    Account::isCreated = true;
    wallet.onKinOnboardSuccess();
    client.loop.settle();
    EXPECT_TRUE(wallet.isEnabled());

    std::string outcome;
    // Both callbacks append to outcome, so a second call of either would show in the text.
    const auto buy = [&](uint32_t price) {
        wallet.buyUsingKin(
            7, price, [&] { outcome += "paid " + wallet.lastTransactionID(); }, [&] { outcome += "failed"; });
    };
    buy(100);
    EXPECT_THAT(requests(), ElementsAre("KRV_WHITELIST_KIN_TRANSACTION"));
    wallet.onKinWhitelistTransactionSuccess("number 1");
    wallet.onKinWhitelistTransactionSuccess("number 2"); // nobody waits for it
    EXPECT_EQ(outcome, "paid number 1");
    // Costs more than the balance, so it must end in the failure callback without an approval
    // being given.
    buy(1000);
    client.loop.settle();
    EXPECT_EQ(outcome, "paid number 1failed");
}

TEST_F(KrKinManagerTest, eachEntryIsBoughtOnceADay) {
    start();
    // The last reset is 100 seconds ago, so the purchase belongs to the day already under way.
    data.questsManager->dailyQuestsLastResetTime = data.currentTime() - 100;
    wallet.kinShopItemBought(7);
    EXPECT_FALSE(wallet.isKinShopItemAvailableForPurchase(7));
    EXPECT_TRUE(wallet.isKinShopItemAvailableForPurchase(8));
    wallet.setShopPurchasesData(Value::object()); // says nothing
    EXPECT_FALSE(wallet.isKinShopItemAvailableForPurchase(7));
    wallet.setChallengesDoneToday(2);
    // Only the clock moves; the time of the last reset stays as it was. The second round shows
    // that a purchase made after such a change of day is remembered too, and lapses in its turn.
    for (const int day : {1, 2}) { // nothing is heard of them in a game that is never closed
        constexpr double DAY = 86'400;
        data.setCurrentTime(data.currentTime() + DAY);
        EXPECT_TRUE(wallet.isKinShopItemAvailableForPurchase(7)) << day;
        EXPECT_EQ(wallet.challengesDoneToday(), 0u) << day;
        wallet.kinShopItemBought(7);
        EXPECT_FALSE(wallet.isKinShopItemAvailableForPurchase(7)) << day;
    }
}

TEST_F(KrKinManagerTest, theDailyClaimIsOpenAgainWhenADayBegins) {
    EXPECT_FALSE(wallet.canClaimKin()) << "nobody has said so";
    wallet.setCanClaimKin(false);
    EXPECT_FALSE(wallet.canClaimKin());
    // Here the reset itself moves on by a day. A refusal holds only for the day on which it was
    // given.
    data.questsManager->dailyQuestsLastResetTime += 86'400;
    EXPECT_TRUE(wallet.canClaimKin());
    start();
    wallet.claimKin();
    EXPECT_FALSE(wallet.canClaimKin());
}

TEST_F(KrKinManagerTest, aBetNeedsKinAndAnOpponentWhoBets) {
    start();
    wallet.activateBetting(true);
    EXPECT_TRUE(wallet.bettingActive());
    // The opponent doesn't bet, so this battle has no stake and must not count as a challenge,
    // even when won.
    wallet.onBattleStarted(false);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_QUEST_STATUS_UPDATE)) << "he is told";
    wallet.onBattleEnded(true);
    EXPECT_FALSE(client.screens().isScreenOpened(SCR_QUEST_STATUS_UPDATE)) << "and doesn't hear it when the battle is over";
    EXPECT_EQ(wallet.challengesDoneToday(), 0u) << "there was no bet";
    wallet.setChallengesDoneToday(2);
    // Two stakes of 100 and the bonus of 50 make 250, as two of the three challenges with a bonus
    // are done. After the third, the stakes alone remain: 200.
    EXPECT_EQ(wallet.pvpWin(), 250u);
    wallet.onBattleStarted(true);
    // What the network holds after the win: 300 less the stake of 100 plus the 250 won.
    Account::balance = 450;
    wallet.onBattleEnded(true);
    EXPECT_EQ(wallet.pvpWin(), 200u) << "only three bring more";
    // Five done of three allowed must leave 0; in an unsigned number, a plain subtraction would
    // wrap round to a huge one.
    wallet.setChallengesDoneToday(5);
    EXPECT_EQ(wallet.challengesLeftToday(), 0u);

    // After the cancelled bet the battle goes on as one without a stake, so its end must not add a
    // challenge.
    wallet.onBattleStarted(true);
    wallet.onBattleCancelled(); // the opponent has left while mechs were picked
    wallet.onBattleEnded(true);
    EXPECT_TRUE(client.screens().isScreenOpened(SCR_QUEST_STATUS_UPDATE)) << "he is told why he has won no Kin";
    EXPECT_EQ(wallet.challengesLeftToday(), 0u);
    EXPECT_EQ(wallet.challengesDoneToday(), 5u) << "the bet came back";

    // Less than the challengeCost of 100, so refreshing must turn betting off. The battle that
    // follows doesn't change the amount either: 40 stays, as the network says.
    Account::balance = 40;
    wallet.refreshKin();
    EXPECT_FALSE(wallet.bettingActive()) << "too little is left";
    wallet.onBattleStarted(true);
    wallet.onBattleEnded(false);
    EXPECT_EQ(wallet.kin(), 40u) << "the network has the last word";
    wallet.deactivateBetting();
    // With 40 left, neither way of switching betting on may work.
    wallet.toggleBettingState(true);
    EXPECT_FALSE(wallet.bettingActive());
    wallet.activateBetting(true);
    EXPECT_FALSE(wallet.bettingActive());
}

TEST_F(KrKinManagerTest, theAccountComesBackFromItsFile) {
    // The fake wallet lists no accounts and gives an empty backup, so this test uses OnlineWallet,
    // which can save, delete and restore them.
    Wallet::use(make<OnlineWallet>("http://127.0.0.1:1"));
    start();
    const auto said = [&] { return client.screens().screenConfirmation()->child("txtNotification").operator TextField&().text(); };
    const auto address = [] { return Wallet::current().accounts().at(0)->address(); };
    const std::string first = address();
    const auto file = Store::documentsFolder() / "KinWallet.json";
    wallet.setAccountPassword("");
    EXPECT_FALSE(std::filesystem::exists(file)) << "anybody could open it";
    wallet.setAccountPassword("open sesame");
    EXPECT_THAT(said(), testing::HasSubstr("Saved to"));

    // Another account takes the first one's place, so its address tells whether restoring has
    // worked. The wrong password must leave this second account as it is.
    Wallet::current().deleteAccount(0);
    Wallet::current().addAccount();
    const std::string second = address();
    wallet.validateRestoreAccountPassword("open barley");
    EXPECT_THAT(said(), testing::HasSubstr("Failed loading"));
    EXPECT_EQ(address(), second);
    wallet.validateRestoreAccountPassword("open sesame");
    EXPECT_THAT(said(), testing::HasSubstr("Loaded from"));
    // The restored account replaces the second one and isn't added beside it.
    EXPECT_EQ(Wallet::current().accounts().size(), 1u);
    EXPECT_EQ(address(), first);

    // Moves the folder away and puts a plain file under its name, so the save has nowhere to
    // write. The blocking file must be removed before the folder can get its name back; then the
    // earlier backup must be unchanged, byte for byte.
    const auto before = readFile(file);
    const auto folder = file.parent_path();
    std::filesystem::rename(folder, folder.string() + "-kept");
    std::ofstream(folder) << "in its way";
    wallet.setAccountPassword("another one");
    EXPECT_THAT(said(), testing::HasSubstr("Failed saving"));
    std::filesystem::remove(folder);
    std::filesystem::rename(folder.string() + "-kept", folder);
    EXPECT_EQ(readFile(file), before);
}
