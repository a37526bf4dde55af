/*
 * Writes down what a player owns, once as the server keeps it and once as the client does, in the
 * same shape, so that differences can tell where the two disagree. booksOfServer gives a book for
 * each account under its user name, while booksOfClient gives the one book of the online player.
 * Both use the same small helpers for items, structures, boxes and missions. A name or a form that
 * changes on one side has to change on the other, or it shows up as a difference.
 */
#include "robots/Books.h"

#include "client/base/KrBaseBuildingManager.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/PlayerShop.h"
#include "localserver/FuelAndLevels.h"
#include "localserver/LocalServer.h"
#include "localserver/campaign/Campaign.h"
#include "localserver/clans/Clans.h"
#include "runtime/base/Words.h"
#include "runtime/value/Json.h"

namespace {
// Slots 0 to 99 are asked for; a mission beyond them would not be compared.
constexpr uint32_t STORIES[]{0, 1, 3}, MODES = 3, MOST_SLOTS = 100;

/// Of each story and mode, the missions that are done.
template<class IsDone> Value campaignBook(const IsDone& isDone) {
    // The key joins story and mode, and the value lists the slots: missions 0, 1 and 4 of story 3
    // in mode 1 become "3/1" with " 0 1 4". A story without finished missions still gets its key,
    // with an empty text.
    Value book = Value::object();
    for (const uint32_t storyID : STORIES)
        for (uint32_t mode = 0; mode < MODES; ++mode) {
            std::string slots;
            for (uint32_t slot = 0; slot < MOST_SLOTS; ++slot)
                if (isDone(storyID, slot, mode)) slots += " " + std::to_string(slot);
            book.set(std::to_string(storyID) + "/" + std::to_string(mode), slots);
        }
    return book;
}

// An item that no mech carries has mech 0. Its slot name is then left empty, so that a name kept
// by just one side doesn't count as a difference.
Value itemBook(int32_t itemID, double power, uint32_t mechID, std::string_view slotName) {
    return Value::object({{"itemID", itemID}, {"power", power}, {"mech", mechID}, {"slot", mechID > 0 ? slotName : ""}});
}

Value structureBook(uint32_t type, uint32_t level, uint32_t lastCollectTime, uint32_t items) {
    return Value::object({{"type", type}, {"level", level}, {"collected", lastCollectTime}, {"items", items}});
}

// The order of boxes doesn't matter, but their number does: 5, 2, 5 becomes " 2 5 5". It sorts its
// own copy, so the caller's list stays as it is.
std::string sorted(std::vector<int32_t> boxes) {
    std::ranges::sort(boxes);
    std::string text;
    for (const int32_t box : boxes) text += " " + std::to_string(box);
    return text;
}

Value bookOf(LocalServer& server, Account& account) {
    // Comes before anything is read, as it works on the account itself and the book has to show
    // the state after it.
    refuel(account);
    const Value &state = account.state, &profile = state["playerProfile"];
    // The server keeps two kinds of tokens and the client one number, so they are added here: 30
    // and 5 are compared as 35.
    Value book = Value::object(
        {{"tokens", profile["bonusTokens"].toInt() + profile["supporterTokens"].toInt()}, {"clan", server.area<Clans>().idOf(account.id)}});
    for (const char* name : {"gold", "XP", "level", "battleCredits", "ladderProgress"}) book.set(name, profile[name].toInt());
    for (const char* name : {"arenaCoins", "clanCoins", "nukes"}) book.set(name, state[name].toInt());
    std::vector<int32_t> boxes;
    // The server keeps the boxes as one text with commas between them.
    for (const std::string_view box : partsOf(state["freeBoosts"].text(), ',')) boxes.push_back(Value(box).toInt());
    book.set("boxes", sorted(boxes));
    for (const char* name : {"boxFragments", "skills", "base", "items"}) book.set(name, Value::object());
    // Amounts of zero are left out on both sides, so that a box with none left equals one that was
    // never there. The skills below are treated alike.
    for (const auto& [box, amount] : state["boxFragments"].fields())
        if (amount.toInt() > 0) book.at("boxFragments").set(box, amount.toInt());
    for (size_t skill = 0; skill < state["skillsData"].size(); ++skill)
        if (state["skillsData"][skill].toInt() > 0) book.at("skills").set(std::to_string(skill), state["skillsData"][skill].toInt());
    for (const auto& [place, structure] : state["baseState"].fields())
        book.at("base").set(place, structureBook(structure["type"].toUint(), structure["level"].toUint(),
                                                 structure["lastCollectTime"].toUint(), structure["itemsInQueue"].toUint()));
    // Filed by playerItemID, so the order of the inventory doesn't matter.
    for (const Value& item : state["inventory"].items())
        book.at("items").set(item["playerItemID"].toText(),
                             itemBook(item["itemID"].toInt(), item["power"].toReal(0), item["equipped"].toUint(), item["slotName"].text()));
    book.set("campaign",
             campaignBook([&](uint32_t storyID, uint32_t slot, uint32_t mode) { return isMissionDone(account, storyID, slot, mode); }));
    return book;
}
}

Value booksOfServer(LocalServer& server) {
    Value books = Value::object();
    for (const Ref<Account>& account : server.accounts().all()) books.set(account->userName, bookOf(server, *account));
    return books;
}

// Needs the profile and data of the online player to be loaded, as it reads them without asking
// whether they exist.
Value booksOfClient() {
    const KrDataManager& data = *KrDataManager::gi();
    const KrPlayerProfile& profile = *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID];
    Value book = Value::object({{"tokens", profile.tokens},
                                {"clan", profile.clan->clanID},
                                {"gold", profile.gold},
                                {"XP", profile.XP()},
                                {"level", profile.level},
                                {"battleCredits", profile.battleCredits},
                                {"ladderProgress", profile.ladderProgress},
                                {"arenaCoins", profile.arenaCoins},
                                {"clanCoins", profile.clanCoins},
                                {"nukes", profile.nukes},
                                {"boxes", sorted({profile.shop->freePackages.begin(), profile.shop->freePackages.end()})}});
    for (const char* name : {"boxFragments", "skills", "base", "items"}) book.set(name, Value::object());
    // The amount is both fetched and tested here: zero skips the box, as in bookOf.
    for (const int32_t box : data.boxFragmentsManager->getBoxesWithFragments())
        if (const uint32_t owned = data.boxFragmentsManager->getNumberOfFragmentsOwned(box))
            book.at("boxFragments").set(std::to_string(box), owned);
    for (size_t skill = 0; skill < profile.skills.size(); ++skill)
        if (profile.skills[skill] > 0) book.at("skills").set(std::to_string(skill), profile.skills[skill]);
    // Places are numbers here but field names on the server, hence the text.
    for (const auto& [place, structure] : data.baseBuildingManager->state.structures())
        book.at("base").set(std::to_string(place), structureBook(structure.type, structure.level, structure.goldMineLastCollectTime,
                                                                 structure.itemFactoryItemsInQueue));
    for (const auto& item : data.playersData[KrDataManager::ONLINE_PLAYER_ID]->items)
        book.at("items").set(std::to_string(item->playerItemID), itemBook(item->itemID, item->power, item->equipped, item->getSlotName()));
    book.set("campaign", campaignBook([&](uint32_t storyID, uint32_t slot, uint32_t mode) {
                 // The client keeps a mark for each slot. Complete and replay both count as done,
                 // since the server's side of the book just says yes or no. as_const picks the
                 // reading form of the brackets.
                 const char mark = std::as_const(profile.campaign->getMapProgress(storyID, mode))[slot];
                 return mark == KrSinglePlayerManager::MAP_PROGRESS_COMPLETE || mark == KrSinglePlayerManager::MAP_PROGRESS_REPLAY;
             }));
    return book;
}

// Gives an empty text if both are equal. Objects are compared field by field, at any depth, and
// each difference is led by the names on the way to it: gold 5 against 7 inside "ann" gives "ann:
// gold: 5 or 7".
std::string differences(const Value& books, const Value& others) {
    // As soon as one side isn't an object, the two are compared whole, by their JSON text. Lists
    // are therefore not taken apart, and their order counts.
    if (!books.isObject() || !others.isObject())
        return writeJson(books) == writeJson(others) ? "" : writeJson(books) + " or " + writeJson(others);
    std::string text;
    const auto compare = [&](std::string_view name) {
        const std::string inside = differences(books[name], others[name]);
        if (!inside.empty()) text += (text.empty() ? "" : ", ") + std::string(name) + ": " + inside;
    };
    for (const auto& [name, value] : books.fields()) compare(name);
    // Looks just for names that the first side lacks, so that no field is reported twice.
    for (const auto& [name, value] : others.fields())
        if (!books.has(name)) compare(name);
    return text;
}
