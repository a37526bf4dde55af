/*
 * Keeps each player's quests in the account's state and moves them along as deeds are counted.
 * countDeeds() hands the collected deeds to countQuests(), which updates the progress of each
 * quest that fits and calls complete() for one that is open and has reached its goal; the reward
 * waits for a claim by the client. A QuestBook is a view of that state, and making one first
 * brings it up to the current day and sale. Several may therefore exist at once for one account
 * and see each other's changes.
 */
#include "localserver/quests/Quests.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/Rewards.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"
#include "localserver/players/WinRewards.h"
#include "localserver/shop/Offers.h"

namespace {
constexpr int32_t DAILY = 1, ACHIEVEMENT = 2, OF_A_SALE = 3;
constexpr int32_t SALE_QUEST = -1; // the number of the only one

const Value& catalogue() {
    static const Value data = LocalServer::data("quests.json");
    return data;
}
const Value& questOf(const Value& playerQuest) { return catalogue()["quests"][playerQuest["questID"].toText()]; }

bool isReadyToClaim(const Value& playerQuest) { return playerQuest["completed"].toBool() && !playerQuest["rewarded"].toBool(); }

/// What a player has of them: the day's quests and the achievements by numbers of their own, the one of the running sale, and the progress
/// by quest. One that is finished stays until it is claimed, although its day or sale "isOver". What is done meanwhile counts for the next,
/// which then begins in its place.
class QuestBook {
public:
    // Even a book that is only read from may change the state here, so whoever makes one sees
    // today's quests. A book without a day reads as -1 and gets its first quests this way.
    explicit QuestBook(Account& account) : _book(account.state.at("questBook")), _sale(runningSale(account)) {
        if (_book["day"].toReal(-1) != worldDay()) beginDay();
        if (_book["sale"]["saleID"] != _sale["id"]) beginSale();
    }

    const Value& operator[](std::string_view part) const { return _book[part]; }
    int32_t progress(std::string_view questID) const { return _book["progress"][questID].toInt(); }
    void setProgress(std::string_view questID, int32_t progress) { _book.at("progress").set(questID, progress); }

    /// Answers its number.
    std::string add(std::string_view part, std::string_view questID, bool isCompleted) {
        // Daily quests and achievements share this counter, so a number belongs to one of them
        // only and find() can look through both. It counts upwards and so stays clear of
        // SALE_QUEST.
        const int32_t number = _book["last"].toInt() + 1;
        _book.set("last", number);
        _book.at(part).set(
            std::to_string(number),
            Value::object(
                {{"questID", Value(questID).toInt()}, {"created", worldTime()}, {"completed", isCompleted}, {"rewarded", false}}));
        return std::to_string(number);
    }
    std::string numberOf(std::string_view part, std::string_view questID) const {
        for (const auto& [number, playerQuest] : _book[part].fields())
            if (playerQuest["questID"].toText() == questID) return std::string(number);
        return "";
    }
    /// Answers the quest that has begun in its place; "" for none.
    std::string claimed(std::string_view number) {
        // The number must be in the book, as the pointer isn't checked here; claim() has done so
        // before.
        Value& playerQuest = *find(number);
        playerQuest.set("rewarded", true);
        // Achievements are never marked "isOver", so they stay in the book after the claim.
        // isOpen() needs them there to know which steps are done.
        if (!playerQuest["isOver"].toBool()) return "";
        if (number == std::to_string(SALE_QUEST)) {
            addSaleQuest();
            return _book["sale"]["questID"].toText();
        }
        // Copied before the removal, which takes away the record that `playerQuest` refers to.
        std::string questID = playerQuest["questID"].toText();
        _book.at("daily").remove(number);
        add("daily", questID, false);
        return questID;
    }
    // The pointer leads into the book itself: what is set through it is kept, and it must not be
    // used once that record is removed or replaced.
    Value* find(std::string_view number) {
        for (const std::string_view part : {"daily", "achievements"})
            if (_book[part].has(number)) return &_book.at(part).at(number);
        return number == std::to_string(SALE_QUEST) && _book["sale"].isObject() ? &_book.at("sale") : nullptr;
    }

private:
    void beginDay() {
        const Value before = _book["daily"];
        _book.set("day", worldDay());
        _book.set("daily", Value::object());
        for (const auto& [number, playerQuest] : before.fields()) {
            // Unfinished quests and those already claimed end with the day. Only an earned reward
            // is carried over, for as many days as it takes to claim it.
            if (!isReadyToClaim(playerQuest)) continue;
            _book.at("daily").set(number, playerQuest);
            _book.at("daily").at(number).set("isOver", true);
        }
        for (const auto& [id, quest] : catalogue()["quests"].fields()) {
            if (quest["type"].toInt() != DAILY) continue;
            // Progress is kept by quest, not by number, so it starts at 0 even where a finished
            // quest still holds the place. Suppose yesterday's needs 3 wins and is unclaimed: two
            // wins today are stored, and the quest that follows the claim begins at 2.
            _book.at("progress").set(id, 0);
            if (numberOf("daily", id).empty()) add("daily", id, false);
        }
    }
    void beginSale() {
        if (!_sale["questID"].isNothing()) _book.at("progress").set(_sale["questID"].toText(), 0);
        if (!isReadyToClaim(_book["sale"])) return addSaleQuest();
        // The old quest takes the id of the new sale, or the constructor would come here again
        // each time and set the new progress back to 0. Its "questID" stays, and with it the
        // reward that was earned.
        _book.at("sale").set("saleID", _sale["id"]);
        _book.at("sale").set("isOver", true);
    }
    void addSaleQuest() {
        _book.remove("sale");
        if (_sale["questID"].isNothing()) return;
        _book.set("sale", Value::object({{"playerQuestID", SALE_QUEST},
                                         {"questID", _sale["questID"]},
                                         {"saleID", _sale["id"]},
                                         {"created", worldTime()},
                                         {"completed", false},
                                         {"rewarded", false}}));
    }

    Value& _book;
    const Value _sale; // the running one
};

// For a daily or sale quest the caller must have made sure with isOpen() that it is in the book,
// since the result of find() is used unchecked. An achievement gets its entry only here, so being
// in the book means being completed.
void complete(ClientLink& client, QuestBook& book, std::string_view questID, int32_t type) {
    if (type == ACHIEVEMENT) {
        const std::string number = book.add("achievements", questID, true);
        Value item = *book.find(number);
        item.set("playerQuestID", Value(number).toInt());
        client.send("KRV_ACHIEVEMENT_QUEST_COMPLETED", Value::object({{"playerQuestItem", item}}));
        // The next step may ask for something that has been done already.
        const std::string next = catalogue()["quests"][questID]["nextQuestID"].toText();
        const Value& quest = catalogue()["quests"][next];
        // The progress of later steps is stored while they are still closed, so one completion can
        // set off several. With steps at 5 and 10 and a stored 10 for the second, finishing the
        // first completes both.
        const bool isReached = !quest.isNothing() && book.progress(next) >= quest["requiredProgress"].toInt();
        if (isReached && book.numberOf("achievements", next).empty()) complete(client, book, next, type);
        return;
    }
    const std::string number = type == OF_A_SALE ? std::to_string(SALE_QUEST) : book.numberOf("daily", questID);
    book.find(number)->set("completed", true);
    if (type == OF_A_SALE) return client.send("KRV_SALE_QUEST_COMPLETED", Value::object({{"playerQuestID", SALE_QUEST}}));
    client.send("KRV_DAILY_QUEST_COMPLETED", Value::object({{"playerQuestID", Value(number).toInt()}}));
    // The quest for completing all others must not count itself, or it would call itself again.
    // This comes last because countQuests() opens a book of its own and should find this quest
    // completed. Sale quests have returned before and don't count.
    if (questOf(*book.find(number))["subType"].text() != "completeAllDailyQuests") countQuests(client, "completeAllDailyQuests");
}

/// Of a chain, only the step that the player is at.
bool isOpen(const QuestBook& book, std::string_view questID, const Value& quest) {
    const int32_t type = quest["type"].toInt();
    if (type == DAILY) {
        const std::string number = book.numberOf("daily", questID);
        return !number.empty() && !book["daily"][number]["completed"].toBool();
    }
    if (type == OF_A_SALE) return book["sale"]["questID"].toText() == questID && !book["sale"]["completed"].toBool();
    // The first step of a chain has "0" or nothing as its previous one. Any other opens as soon as
    // the step before it is in the book, claimed or not.
    const std::string previous = quest["previousQuestID"].toText();
    return type == ACHIEVEMENT && book.numberOf("achievements", questID).empty() &&
           (previous == "0" || previous.empty() || !book.numberOf("achievements", previous).empty());
}

/// How far they are, as clients read it.
Value questsOf(Account& account) {
    const QuestBook book(account);
    const auto part = [&](std::string_view name) { return book[name].isObject() ? book[name] : Value::object(); };
    return Value::object({{"questsProgress", part("progress")},
                          {"playerDailyQuestData", part("daily")},
                          {"playerAchievementsQuestData", part("achievements")},
                          {"playerSaleQuestData", book["sale"]}});
}

/// All of them, as after a new day has begun.
void tellQuests(ClientLink& client) {
    Value message = questsOf(*client.account);
    message.set("lastResetTime", worldDay() * SECONDS_OF_A_DAY);
    message.set("pvpWinningRewardPrediction", predictWinReward(*client.account));
    client.send("KRV_QUEST_GET_DATA", message);
}

// Requests.

void sendQuests(ClientLink& client, const Value&) { tellQuests(client); }

/// With the next one, which may have been done already.
void goOn(ClientLink& client, std::string_view questID) {
    // Told first, so that the client knows the new quest and its number before a message says that
    // it is completed.
    tellQuests(client);
    QuestBook book(*client.account);
    const Value& quest = catalogue()["quests"][questID];
    if (isOpen(book, questID, quest) && book.progress(questID) >= quest["requiredProgress"].toInt())
        complete(client, book, questID, quest["type"].toInt());
}

void claim(ClientLink& client, const Value& request) {
    QuestBook book(*client.account);
    const std::string number = request["playerQuestID"].toText();
    const Value* found = book.find(number);
    if (!found || !isReadyToClaim(*found))
        return client.send("KRV_QUEST_CLAIM_REWARD", Value::object({{"status", false}, {"error", "nothing to claim"}}));
    // Kept apart from the book, because claimed() may remove or replace the record that `found`
    // points to, while its quest and "isOver" are still needed below.
    const Value playerQuest = *found;
    // Marked as rewarded before the reward is given, so a second request for the same number ends
    // at the check above.
    const std::string next = book.claimed(number);
    const Value reward = giveReward(*client.account, questOf(playerQuest)["reward"]);
    client.send("KRV_QUEST_CLAIM_REWARD",
                Value::object({{"status", true}, {"playerQuestID", request["playerQuestID"]}, {"reward", reward}}));
    if (playerQuest["isOver"].toBool()) goOn(client, next);
}

const RequestArea QUEST_REQUESTS({{"KRV_QUEST_GET_DATA", sendQuests}, {"KRV_QUEST_CLAIM_REWARD", claim}});

class Quests final : public ServerArea {
public:
    using ServerArea::ServerArea;
    /// In the harder modes, a chapter had counted for those behind it, too. None can be cleared before the step that comes first.
    void welcome(Account& account) override {
        QuestBook book(account);
        // Steps that have been completed keep their progress; only those not yet in the book go
        // back to 0.
        for (const auto& [id, quest] : catalogue()["quests"].fields())
            if (quest["only"].has("chapter") && book.progress(id) > 0 && book.numberOf("achievements", id).empty()) book.setProgress(id, 0);
    }
    void addInitialData(ClientLink& client, Value& message) override {
        message.set("questsData", catalogue()["quests"]);
        addPart(message, questsOf(*client.account));
        message.at("general").set("dailyQuestsLastResetTime", worldDay() * SECONDS_OF_A_DAY);
    }
    void answered(ClientLink& client) override { countDeeds(client); }
    void beginDay() override {
        for (const auto& link : _server.links())
            if (link->account) tellQuests(*link);
    }
};
const ServerAreaClass<Quests> QUESTS;
const InitialDataFile ACHIEVEMENTS("achievements.json");
}

void countDeeds(ClientLink& client) {
    if (!client.account) return;
    // The list is emptied before the counting, so each deed counts once, and one that is added
    // meanwhile waits for the next call.
    const Value deeds = std::exchange(client.account->deeds, Value::list());
    for (const Value& deed : deeds.items()) countQuests(client, deed["subType"].text(), deed["amount"].toInt(), deed["facts"]);
}

/// Whether these facts are what the quest counts only.
static bool isMet(const Value& only, const Value& facts) {
    for (const auto& [name, value] : only.fields())
        if (facts[name].toText() != value.toText()) return false;
    return true;
}

void countQuests(ClientLink& client, std::string_view subType, int32_t amount, const Value& facts) {
    QuestBook book(*client.account);
    const bool isSum = catalogue()["subTypes"][subType]["progress"].text() == "sum";
    for (const auto& [id, quest] : catalogue()["quests"].fields()) {
        if (quest["subType"].text() != subType) continue;
        // A deed that names no story counts in all of them. One that does counts for quests of
        // that story and for those marked "isAnyStory".
        const bool isOfItsStory = facts["storyID"].isAbsent() || facts["storyID"].toInt() == quest["storyID"].toInt();
        if (!isOfItsStory && !quest["isAnyStory"].toBool()) continue;
        if (!isMet(quest["only"], facts)) continue;
        const int32_t before = book.progress(id), required = quest["requiredProgress"].toInt();
        // Either adds up or keeps the best single result, and never goes beyond the goal. From 8
        // of 10, an amount of 5 gives 10 as a sum, but leaves 8 where the best counts.
        const int32_t progress = std::min(isSum ? before + amount : std::max(before, amount), required);
        // Unchanged progress is passed over only below the goal. A step that was full while closed
        // must get through, so that it can be completed once the one before it is done.
        if (progress == before && progress < required) continue;
        // Stored before isOpen() is asked, since closed steps and the successor of an unclaimed
        // daily quest gather progress too; the client just isn't told. It also makes the order of
        // the catalogue irrelevant: a later step is completed either by its own turn in this loop
        // or by complete() for the step before it, and isOpen() prevents a second time.
        book.setProgress(id, progress);
        if (!isOpen(book, id, quest)) continue;
        client.send("KRV_QUEST_PROGRESS_CHANGED", Value::object({{"questID", Value(id).toInt()}, {"progress", progress}}));
        if (progress == required) complete(client, book, id, quest["type"].toInt());
    }
}
