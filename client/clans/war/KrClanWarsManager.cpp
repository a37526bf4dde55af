/*
 * Holds the state of the clan war and answers questions about it. The server's raw values are
 * stored first, and createClanPlayersData turns them into lists of players and an index of their
 * attacks, from which scores, shares and recommendations are read. A battle runs from
 * userStartedBattle to userFinishedBattle or battleNotStarted, with the opponent's id kept in
 * between. The index holds copies, so it must be rebuilt after a player's attacks change.
 */
#include "client/clans/war/KrClanWarsManager.h"

#include "client/account/LoginData.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/war/KrClanWarsLocalNotificationsHelper.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/PlayerMechs.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/KrNotificationsManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/base/Words.h"
#include "runtime/text/Markup.h"

namespace {
// The number of mechs that must be ready for joining, and that createOwnEntry puts into the
// player's team.
constexpr uint32_t MECHS = 3;
// Stands for a war id that the settings lack. didIJoin rules it out before comparing, so a missing
// war never counts as joined.
constexpr int32_t NO_WAR = -1;
using War = KrClanWarsManager;

/// The tiers of prizes, the lowest first, and the box that each one is worth.
struct Prize {
    std::string_view tier;
    uint32_t boxID;
};
// The order matters, because predictReward moves one place up for a victory.
constexpr Prize PRIZES[]{{"D", 900}, {"C", 901}, {"B", 902}, {"A", 903}, {"S", 904}, {"S+", 905}};

// The value goes into marked-up text, so a name has to be escaped before it comes here.
std::string highlighted(std::string_view text, std::string_view placeholder, std::string_view value) {
    return TextChanges::replaceStringInText(text, placeholder, coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, value));
}
}

// From the server.

void War::forgetPlayer() {
    // Empty data also clears both lists of players and the index of attacks.
    setClanWarData({}, {});
    _pendingReward = nullptr;
    _battleResultMessage = {};
    currentOpponentPlayerID = 0;
    didQuitAClanThisSession = defenceTeamChanged = false;
}

void War::newPlayerData() {
    ClanWarWeek::newPlayerData();
    didQuitAClanThisSession = false; // the server has told of the new clan's war
    // setClanWarData has just stored the raw values; the players are made from them here.
    createClanPlayersData();
}

void War::setClanWarData(const Value& warData, const Value& lastWarData) {
    _clanWarData = warData;
    _lastClanWarData = lastWarData;
    // The id of the war that the player joined, which didIJoin compares with the current one.
    _playerJoinedEra = warData["joinedEra"].toInt();
    _lastClanWarInfo = {};
    // With a war, the lists stay until createClanPlayersData replaces them. Without one it returns
    // early and would leave the old players in place, so they are cleared here.
    if (!warData.isNothing()) return;
    _myClanPlayersData.clear();
    _enemyClanPlayersData.clear();
    _attacks.rebuild({}, {});
}

/// Another day comes with its settings, by a login.
void War::gotNews(const Value& message) {
    if (!message["warData"].isObject()) return;
    // News counts only for the war and day that the settings describe. Data of day 4 would
    // otherwise be read with the phase and round of day 3.
    for (const char* setting : {"currentClanWarID", "currentClanWarDayOfWeek"})
        if (message[setting].toInt() != dataM->getGeneralSetting(setting, NO_WAR).toInt()) return;
    // The last war isn't taken from the news, so the stored one is passed back in to keep it.
    setClanWarData(message["warData"], _lastClanWarData);
    didQuitAClanThisSession = false; // this is the war of the next one
    createClanPlayersData();
}

void War::setPendingReward(const Value& serverReward) {
    _pendingReward = serverReward.isNothing() ? nullptr : make<KrRewardData>(serverReward);
}

void War::createClanPlayersData() {
    // Comes before the return below, since the last war can be known while there is no current
    // one.
    readLastWar();
    if (_clanWarData.isNothing() || !isFeatureEnabled()) return;
    _myClanPlayersData = readPlayers(_clanWarData["teams"]);
    if (isWarPhase()) _enemyClanPlayersData = readPlayers(_clanWarData["enemyTeams"]);
    _attacks.rebuild(_myClanPlayersData, _enemyClanPlayersData);
}

War::Players War::readPlayers(const Value& participants) const {
    // Round 1 is at index 0. In a preparation the round is 0 and the subtraction would wrap, so an
    // absent value takes its place and yields no attacks.
    const Value& attacks = isWarPhase() ? _clanWarData["attacksData"][currentWarRound() - 1] : Value::absent();
    Players players;
    for (const Value& participant : participants.items()) {
        std::vector<ClanWarPlayerData::ItemList> mechs;
        for (const Value& team : participant["teams"].items()) {
            auto& items = mechs.emplace_back();
            // A mech is a single text with its items joined by "_": "120-3_45_0" becomes "120-3",
            // "45" and "0".
            for (const std::string_view item : partsOf(team.text(), '_')) items.emplace_back(item);
        }
        // The record holds the attacks left at 0 and the scores by defender at 1. A player without
        // a record has made no attack, and so has all of them left.
        const Value& record = attacks[participant["playerID"].toText()];
        std::vector<std::string> attackTexts;
        for (const auto& [defenderID, score] : record[1].fields()) attackTexts.push_back(std::string(defenderID) + "_" + score.toText());
        const uint32_t attacksMax = participant["maxAttacks"].toUint();
        const auto player =
            ClanWarPlayerData::create(participant["playerID"].toUint(), TextChanges::getCensoredString(participant["name"].toText()),
                                      participant["ladderProgress"].toUint(), mechs, participant["skillsArray"], attacksMax,
                                      record.isNothing() ? attacksMax : record[0].toUint(), attackTexts, participant["isFake"].toBool());
        if (!player) continue; // the log says why
        // create adds up the power, but the highest score depends on the war's rules and is filled
        // in here.
        player->teamMaxScore = getTeamMaxScore(player->mechStructures);
        players.push_back(player);
    }
    return players;
}

void War::readLastWar() {
    const Value& clan1 = _lastClanWarData["clan1Info"];
    const Value& clan2 = _lastClanWarData["clan2Info"];
    const auto profile = dataM->myProfile();
    const uint32_t clanID = profile ? profile->clan->clanID : 0;
    // When the player's clan wasn't in that war, the info stays as setClanWarData has reset it,
    // which is not available.
    if (clanID == 0 || (clan1["id"] != clanID && clan2["id"] != clanID)) return;
    // Places in scores and maxScores, where clan1 comes first.
    const size_t own = clan1["id"] == clanID ? 0 : 1, other = 1 - own;
    const Value& enemy = own == 0 ? clan2 : clan1;
    const Value &scores = _lastClanWarData["scores"], &maxScores = _lastClanWarData["maxScores"];
    const auto roundsOf = [&](size_t clan) { return std::array{scores[clan][0].toUint(), scores[clan][1].toUint()}; };
    _lastClanWarInfo = {.available = true,
                        .enemyClanName = TextChanges::getCensoredString(enemy["name"].toText()),
                        .enemyClanFlag = enemy["flag"].toText(),
                        .enemyClanLeaderName = TextChanges::getCensoredString(enemy["leaderName"].toText()),
                        .enemyClanLadderProgress = enemy["ladderProgress"].toUint(),
                        .myClanAttackScores = roundsOf(own),
                        .myClanTeamsTotalScore = maxScores[own].toUint(),
                        .enemyClanAttackScores = roundsOf(other),
                        .enemyClanTeamsTotalScore = maxScores[other].toUint()};
    // Shares decide, not points: 50 of 100 beats 60 of 200. Equal shares don't count as won.
    _lastClanWarInfo.myClanWon = _lastClanWarInfo.myFinalShare().ratio() > _lastClanWarInfo.enemyFinalShare().ratio();
}

// Taking part.

bool War::didIJoin() const {
    const int32_t war = dataM->getGeneralSetting("currentClanWarID", NO_WAR).toInt();
    return war != NO_WAR && war == _playerJoinedEra;
}

bool War::passedMinXPLevelToJoinAWar() const {
    // Where the setting is missing, level 999 is asked for.
    return dataM->myProfile()->level >= dataM->getGeneralSetting("mechBuildsMinXPLevel", "999").toInt();
}

bool War::canJoinWar() const { return passedMinXPLevelToJoinAWar() && dataM->playerMechs->areMechsReadyForBattle(MECHS); }

// The feature is checked first, because the phase comes from the war's rules and reading them
// throws when they are missing.
bool War::isWaitingForMe() const { return isFeatureEnabled() && isPreparationPhase() && !didIJoin() && passedMinXPLevelToJoinAWar(); }

void War::joinWarSuccess(const Value& warData) {
    _clanWarData = warData;
    // Has to run before the own entry is added, since it replaces the whole list.
    createClanPlayersData();
    const int32_t war = dataM->getGeneralSetting("currentClanWarID", NO_WAR).toInt();
    if (war == NO_WAR) throw std::logic_error("currentClanWarID is missing");
    // Set by hand, because this path doesn't go through setClanWarData, which would read it from
    // the message.
    _playerJoinedEra = war;
    // The new data may list the player already; without this the clan would have him twice and
    // count his team twice.
    std::erase_if(_myClanPlayersData, [this](const auto& player) { return player->playerID == dataM->loginData->userID; });
    if (const auto own = createOwnEntry()) _myClanPlayersData.push_back(own);
    // An open preparation screen is told of the change; otherwise the clan menu is asked to open
    // it.
    if (!screensM->tellIfOpened(SCR_CLAN_WAR_PREPARATION, "defenceTeamChangeUpdated"))
        screensM->tell(SCR_CLAN_MENU, "openClanWarPreparation", true);
}

/// With the mechs that the player has now.
Ref<ClanWarPlayerData> War::createOwnEntry() const {
    std::vector<ClanWarPlayerData::ItemList> mechs;
    for (uint32_t mechID = 1; mechID <= MECHS; ++mechID) {
        const auto& carried = dataM->myPlayerData()->mechStructures[mechID];
        // Every slot starts as "0", so a missing mech becomes an empty one and those after it keep
        // their numbers.
        auto& items = mechs.emplace_back(ClanWarPlayerData::arrayStructure.size(), "0");
        if (!carried) continue;
        // The conversion below changes the ids in the slots, so it is done on a copy and the
        // player's own mech keeps his.
        const auto mech = make<KrMechStructure>(carried->itemType());
        mech->initialize(carried->playerID, mechID);
        mech->copyMechStructure(*carried);
        // From here on the slots hold ids of the catalogue, which itemsDB and create both work
        // with.
        mech->convertPlayerItemIDsIntoItemIDs();
        for (size_t i = 0; i < items.size(); ++i) {
            const std::string_view slot = ClanWarPlayerData::arrayStructure.at(i);
            const auto item = dataM->itemsDB[int32_t(mech->getSlot(slot))];
            if (!item) continue;
            items[i] = std::to_string(item->itemID);
            // Written as addMech reads it: item 120 in colour 3 is "120-3", and without a colour
            // just "120".
            if (item->canBeColored() && mech->getColorID(slot) > 0) items[i] += "-" + std::to_string(mech->getColorID(slot));
        }
    }
    const auto profile = dataM->myProfile();
    // The entry starts without skills and with 0 of 0 attacks. create can still give null, hence
    // the check below.
    const auto entry = ClanWarPlayerData::create(dataM->loginData->userID, profile->playerName,
                                                 uint32_t(std::max(profile->ladderProgress, 0)), mechs, {}, 0, 0, {}, false);
    if (entry) entry->teamMaxScore = getTeamMaxScore(entry->mechStructures);
    return entry;
}

void War::playerLeftClan() {
    setClanWarData({}, {});
    // Stays set until newPlayerData or gotNews brings the next state, or the player is forgotten.
    didQuitAClanThisSession = true;
}

// Who takes part.

Ref<ClanWarPlayerData> War::getPlayerData(uint32_t playerID, std::string_view alignment) const {
    const Players& players = playersOf(alignment);
    const auto player = std::ranges::find(players, playerID, &ClanWarPlayerData::playerID);
    return player == players.end() ? nullptr : *player;
}

std::vector<Ref<KrMechStructure>> War::getTeam(uint32_t playerID, std::string_view alignment) const {
    const auto player = getPlayerData(playerID, alignment);
    return player ? player->mechStructures : std::vector<Ref<KrMechStructure>>();
}

uint32_t War::GetTotalMechsInTeam(uint32_t playerID, std::string_view alignment) const {
    // An unknown player has an empty team, so the count is 0.
    return uint32_t(std::ranges::count_if(getTeam(playerID, alignment), PlayerMechs::isMechStructureReadyForBattle));
}

// During the preparation a missing opponent is no failure, so only a war phase counts.
bool War::didMyClanFailToFindOpponent() const { return isWarPhase() && _clanWarData["enemyInfo"].isNothing(); }

Ref<KrClanData> War::enemyClanData() const {
    // Without an opponent an empty object is used, so that the caller still gets a clan and not
    // null.
    Value enemy = _clanWarData["enemyInfo"].isObject() ? _clanWarData["enemyInfo"] : Value::object();
    // The war's data calls it "id", while the clan's data is given it as "clanID".
    enemy.set("clanID", enemy["id"]);
    enemy.set("membersList", Value::list());
    const auto clan = make<KrClanData>();
    clan->SetData(enemy);
    return clan;
}

// Attacks.

Ref<ClanWarPlayerData> War::ownEntry() const {
    const auto own = getPlayerData(dataM->loginData->userID);
    // Callers must know that the player takes part. Where that is open, getPlayerData is asked
    // directly and null is handled.
    if (!own) throw std::logic_error("did not find player data");
    return own;
}
uint32_t War::attacksMax() const { return ownEntry()->attacksMax; }
uint32_t War::attacksLeft() const { return ownEntry()->attacksLeft; }

uint32_t War::attacksWaiting() const {
    // Yields 0 instead of throwing for a player who takes no part. The feature is checked before
    // the phase, which needs the rules.
    const auto own = isFeatureEnabled() && isWarPhase() && didIJoin() ? getPlayerData(dataM->loginData->userID) : nullptr;
    const auto wasAttacked = [this](const auto& enemy) { return didIFightPlayer(enemy->playerID); };
    // Attacks count as waiting while there is an enemy whom the player hasn't fought. all_of is
    // true for an empty list, so without enemies the result is 0.
    return own && !std::ranges::all_of(_enemyClanPlayersData, wasAttacked) ? own->attacksLeft : 0;
}

bool War::didIFightPlayer(uint32_t defenderPlayerID) const {
    // An attack with a score of 0 counts too, since this asks whether there is one and not how
    // good it was.
    return getBestAttackInfoAgainstPlayer(defenderPlayerID, dataM->loginData->userID).has_value();
}

bool War::canGainAgainst(uint32_t defenderPlayerID) const {
    const auto enemy = getPlayerData(defenderPlayerID, ALIGNMENT_ENEMY_CLAN);
    // Nothing can be gained once somebody has reached the most that the team yields: with a
    // maximum of 800, a best of 799 leaves room and 800 doesn't.
    return enemy && !didIFightPlayer(defenderPlayerID) && _attacks.bestScore(defenderPlayerID) < enemy->teamMaxScore;
}

void War::userStartedBattle(uint32_t defenderPlayerID) {
    const auto own = ownEntry();
    // Kept because userFinishedBattle is told the score but not whom the attack was against.
    currentOpponentPlayerID = defenderPlayerID;
    // Taken off at the start and given back by battleNotStarted if the battle doesn't come about.
    if (own->attacksLeft > 0) --own->attacksLeft;
}

// A battle may end after the player was thrown out of the clan.

void War::battleNotStarted() {
    const auto own = getPlayerData(dataM->loginData->userID);
    // The limit keeps the count from rising above attacksMax, should newer data have restored the
    // attack already.
    if (own && own->attacksLeft < own->attacksMax) ++own->attacksLeft;
}

/// News of others may have told of this attack already, while its last shots were shown.
void War::userFinishedBattle(uint32_t score) {
    const auto own = getPlayerData(dataM->loginData->userID);
    const auto isThis = [&](const ClanWarAttackData& attack) {
        return attack.defenderPlayerID == currentOpponentPlayerID && attack.score == score;
    };
    // The same attack is taken out first, so that describeAttack compares the score with earlier
    // ones. Otherwise a new best of 500 would meet itself and not count as better.
    if (own && std::erase_if(own->attacks, isThis) > 0) _attacks.rebuild(_myClanPlayersData, _enemyClanPlayersData);
    describeAttack(score);
    // Added after the description for the same reason. The rebuild below then brings it into the
    // index.
    if (own) own->addAttackData(currentOpponentPlayerID, score);
    _attacks.rebuild(_myClanPlayersData, _enemyClanPlayersData);
}

void War::describeAttack(uint32_t score) {
    const uint32_t self = dataM->loginData->userID;
    const auto ownBest = _attacks.best(currentOpponentPlayerID, self), best = _attacks.best(currentOpponentPlayerID);
    // An equal score is no new best. Where there was no attack before, any score is one, even 0.
    const bool isOwnBest = !ownBest || score > ownBest->score, isBestOfAll = !best || score > best->score;
    // best can be read here, because isBestOfAll is true whenever it is empty. A null attacker
    // makes the text below fall back on the player's own name.
    const auto attacker = isBestOfAll ? nullptr : getPlayerData(best->attackerPlayerID);
    const auto number = [](uint32_t points) { return TextUtils::getNumberWithComma(points); };
    _battleResultMessage = {highlighted(getSpecificText(isOwnBest ? "clanWar_newBestScore" : "clanWar_score"), "%SCORE%", number(score)),
                            highlighted(getSpecificText("clanWar_bestScore"), "%SCORE%", number(isBestOfAll ? score : best->score)),
                            highlighted(getSpecificText("clanWar_by"), "%NAME%",
                                        escapeMarkup(attacker ? attacker->playerName : dataM->myProfile()->playerName))};
}

std::vector<uint32_t> War::getAttackRecommendation() const {
    Players enemies = _enemyClanPlayersData;
    // false sorts before true, so enemies whom nobody has attacked come first, and the weaker ones
    // lead within each group. An untouched team of 900 comes before an attacked one of 300.
    std::ranges::stable_sort(
        enemies, {}, [this](const auto& enemy) { return std::pair(_attacks.best(enemy->playerID).has_value(), enemy->teamPowerRating); });
    std::vector<uint32_t> playerIDs;
    for (const auto& enemy : enemies) playerIDs.push_back(enemy->playerID);
    return playerIDs;
}

std::optional<ClanWarAttackData> War::getBestAttackInfoAgainstPlayer(uint32_t defenderPlayerID, uint32_t attackerPlayerID) const {
    return _attacks.best(defenderPlayerID, attackerPlayerID);
}

// Scores.

uint32_t War::getTeamMaxScore(const std::vector<Ref<KrMechStructure>>& mechs) const {
    // rules() keeps the divisor at 1 or more, so the division below can't be by zero.
    const uint32_t divisor = rules().powerRatingToScoreMultiplier, offset = dataM->getGeneralSetting("itemPROffset", 0).toUint();
    uint64_t sum = 0;
    for (const auto& mech : mechs) {
        uint64_t weighted = 0;
        for (const std::string_view slot : ClanWarPlayerData::arrayStructure)
            if (const auto item = dataM->itemsDB[int32_t(mech->getSlot(slot))])
                weighted += uint64_t(offset + item->powerRating()) * uint32_t(std::max(item->weight, 0));
        // Rounded up for each mech and not for the team: with a divisor of 10, two mechs of 11
        // give 2 + 2 = 4, where their sum would give 3.
        sum += (weighted + divisor - 1) / divisor;
    }
    return uint32_t(sum);
}

uint32_t War::getClanMaxScore(const Players& players) {
    uint32_t sum = 0;
    for (const auto& player : players) sum += player->teamMaxScore;
    return sum;
}

uint32_t War::getHighestScoreAgainstClan(const Players& defenders) const {
    uint32_t sum = 0;
    // Takes the best attack by anybody, so several attacks on one defender don't add up.
    for (const auto& defender : defenders) sum += _attacks.bestScore(defender->playerID);
    return sum;
}

ClanWarShare War::myClanShare() const {
    // The clan's success is measured on the enemy's players: the points won against them over what
    // their teams could yield.
    return {getHighestScoreAgainstClan(_enemyClanPlayersData), getClanMaxScore(_enemyClanPlayersData)};
}
ClanWarShare War::enemyClanShare() const { return {getHighestScoreAgainstClan(_myClanPlayersData), getClanMaxScore(_myClanPlayersData)}; }

uint32_t War::firstRoundScore(const Value& participants) const {
    // Read from the raw data, since the index holds just the current round. When several
    // participants attacked the same defender, the best counts: 300 and 450 make 450.
    std::map<std::string, uint32_t, std::less<>> best; // by defender
    for (const Value& participant : participants.items())
        for (const auto& [defenderID, score] : _clanWarData["attacksData"][0][participant["playerID"].toText()][1].fields()) {
            // A defender who isn't in the map yet starts at 0.
            uint32_t& known = best[std::string(defenderID)];
            known = std::max(known, score.toUint());
        }
    uint32_t sum = 0;
    for (const auto& [defenderID, score] : best) sum += score;
    return sum;
}

std::string_view War::firstRoundWinner() const {
    const ClanWarShare own{firstRoundScore(_clanWarData["teams"]), getClanMaxScore(_enemyClanPlayersData)},
        enemy{firstRoundScore(_clanWarData["enemyTeams"]), getClanMaxScore(_myClanPlayersData)};
    // My clan needs the larger share. With equal shares, or during a preparation, the answer is
    // the enemy clan.
    return isWarPhase() && own.ratio() > enemy.ratio() ? ALIGNMENT_MY_CLAN : ALIGNMENT_ENEMY_CLAN;
}

uint32_t War::myScore() const {
    const uint32_t self = dataM->loginData->userID;
    uint32_t sum = _attacks.scoreOf(self);
    // In round 2 the index no longer holds the attacks of round 1, so their scores are added from
    // the raw data.
    if (currentPhase() != WAR_PHASE_ROUND2) return sum;
    for (const auto& [defenderID, score] : _clanWarData["attacksData"][0][std::to_string(self)][1].fields()) sum += score.toUint();
    return sum;
}

// What it brings.

/// Winners have twice the coins, and the box of the next tier where there is one.
Ref<KrRewardData> War::predictReward(bool isWon) const {
    const std::string_view tier = _clanWarData["prizeTier"].text();
    const auto known = std::ranges::find(PRIZES, tier, &Prize::tier);
    // An unknown tier counts as the lowest one.
    const size_t place = known == std::end(PRIZES) ? 0 : size_t(known - std::begin(PRIZES));
    const auto reward = make<KrRewardData>();
    // isWon adds 0 or 1, and the last place is the limit: a victory in "B" gives box 903, and in
    // "S+" it stays at 905.
    reward->boxes = {PRIZES[std::min(place + isWon, std::size(PRIZES) - 1)].boxID};
    // Cut to whole coins before doubling: 25 points at a ratio of 0.5 give 12 for a defeat and 24
    // for a victory, not 25.
    reward->clanCoins = int32_t(myScore() * rules().scoreToClanCoinsRatio) * (isWon ? 2 : 1);
    return reward;
}

/// Also without coins: it isn't an item box that was opened without room.
void War::rewardCollected() {
    // Taken out before the popup is shown, so a second call has nothing left to give.
    const auto reward = std::exchange(_pendingReward, nullptr);
    if (reward)
        dataM->rewards->giveRewardPopup(reward, "", false, KrNotificationsManager::NO_NOTIFICATION_ID,
                                        reward->boxes.empty() ? 0 : int32_t(reward->boxes.front()));
}

void War::setLocalNotifications() {
    // The plan reads the war's rules, which throw when they are missing, so the feature is checked
    // here.
    if (isFeatureEnabled() && KrNotificationsManager::hasInstance())
        KrClanWarsLocalNotificationsHelper::updateLocalNotifications(*KrNotificationsManager::gi());
}
