/*
 * Registers the clan dialogs by name and sets for each what it says and what happens when it is
 * shown, confirmed or cancelled. The small functions before the table turn a Question into the
 * words for a placeholder, for instance from the profile, the ranking list or a screen. Handlers
 * send requests through server().clans or tell a screen, and several then go on to the
 * "pleaseWait" dialog. Dialogs lead to one another by name, so renaming one means changing the
 * places that show or open it.
 */
#include "client/arena/LadderRanks.h"
#include "client/clans/ClanRequests.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/QuestionArea.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextChanges.h"
#include "runtime/base/Utf8.h"
#include "runtime/base/Words.h"
#include "runtime/text/Markup.h"

namespace {
using namespace questions;

constexpr int SHORTEST_SEARCH = 3;
constexpr size_t MOST_LINES = 7; // that can be read in a notice

// Clans and their members.
std::string ownClan(const Question&) { return escapeMarkup(profile().clan->clanName()); }

std::string newClan(const Question&) { return nameTypedIn(SCR_CLAN_CREATE); }

// The search screen is asked for the name that belongs to id1. It is escaped because it goes into
// a text with markup, where a special character in a name would be read as part of a tag.
std::string foundClan(const Question& question) {
    return escapeMarkup(screens().ask<std::string>(SCR_SEACH_FOR_CLAN, "getClanName", question.id1));
}

// id1 is the key in the ranking list; without a row for it the name is empty.
std::string rankedClan(const Question& question) {
    const auto clan = data().ladderRanks->clansRankingList[uint32_t(question.id1)];
    return clan ? escapeMarkup(clan->clanName) : "";
}

// id1 is a player id here. If no member has it, the name is empty and no null member is read.
std::string kickedMember(const Question& question) {
    const auto member = profile().clan->getClanMemberByPlayerID(uint32_t(question.id1));
    return member ? escapeMarkup(member->name) : "";
}

std::string clanCost(const Question&) { return withCommas(data().clanSettings->createClanCost); }

/// Rewards that have come while the notice had to wait are told in one sum, with the battles for all of them.
uint32_t clanGold() { return std::max(profile().clan->clan_winsRewardGold, data().clanSettings->clanWinsRewardValue); }
std::string clanReward(const Question&) { return withCommas(clanGold()); }
std::string clanWinsRequired(const Question&) {
    const ClanSettings& settings = *data().clanSettings;
    // Scales the battles to the summed gold: at 50 gold for 10 wins, 150 waiting gold gives 150 /
    // 50 = 3 rewards and so 30 wins. With nothing waiting, clanGold falls back to one reward and
    // the result is 10. The lower bound of 1 prevents a division by zero while no reward value is
    // set.
    return withCommas(settings.clanWinsWinsRequired * (clanGold() / std::max(settings.clanWinsRewardValue, 1U)));
}
// Moves the waiting gold to the player and zeroes it in one step, so a second call adds nothing.
// Afterwards clanGold gives the plain reward value, so the notice's text has to be made before
// this runs.
void takeClanReward(const Question&) { profile().gold += int32_t(std::exchange(profile().clan->clan_winsRewardGold, 0)); }

/// Says it of each, who has come or gone while the notice had to wait.
Phrase ofEachMember(std::string_view key) {
    // The key is captured as a view, so its characters must outlive the returned function; the
    // callers here pass literals.
    return [key](const Question& question) {
        // Names come from the question's own text, or from the confirmation screen if that is
        // empty, parted by line breaks.
        const std::string& names = question.text.empty() ? screens().screenConfirmation()->urgentMessageClanMemberName : question.text;
        const auto of = [&](std::string_view name) { return TextChanges::replaceStringInText(getText(key), "%NAME%", escapeMarkup(name)); };
        const auto each = partsOf(names, '\n');
        const bool areMany = each.size() > MOST_LINES; // a clan that opens lets in all who have waited
        std::string all;
        // Seven names fill seven lines. With eight, only six are written, so that the line with
        // the dots is the seventh.
        for (size_t i = 0; i < (areMany ? MOST_LINES - 1 : each.size()); ++i) all += of(each[i]);
        if (areMany) all += "<BR>...";
        return all.empty() ? of("") : all;
    };
}

/// The clan's war, in which the player can't take part any more.
std::string leavingClan(const Question&) {
    const KrClanWarsManager& wars = *data().clanWarsM;
    // In the war phase the whole clan counts as at war unless it found no opponent, whether or not
    // this player joined. Outside that phase only the player's own joining matters.
    const bool isAtWar = wars.isFeatureEnabled() && (wars.isWarPhase() ? !wars.didMyClanFailToFindOpponent() : wars.didIJoin());
    return getText(isAtWar ? "confirmation_tryToLeaveClanInWar" : "confirmation_tryToLeaveClan");
}

void searchClan(const Question& question) {
    // Counts characters and not bytes, so three letters pass in any script. A shorter text leads
    // to a notice whose confirmation opens the search again.
    if (characterCount(question.input) < SHORTEST_SEARCH) return show("clanSearchTextTooShort");
    server().clans->clan_searchClans(question.input);
    show("pleaseWait");
}

// The open screens are told right after sending, without waiting for the server's answer. The
// member list drops its selection, and the chat learns which player was kicked.
void kickMember(const Question& question) {
    const auto playerID = uint32_t(question.id1);
    server().clans->clan_kick(playerID);
    screens().tellIfOpened(SCR_CLAN_MEMBERS, "resetSelectedMemberSlot");
    screens().tellIfOpened(SCR_MULTIPLAYER_CHAT, "memberKickedFromClan", playerID);
    show("pleaseWait");
}

void addClanQuestions(Questions& ask) {
    ask("doYouWantToJoinThisClan",
        {.content = shows(text("confirmation_doYouWantToJoinThisClan", {{"%NAME%", foundClan}}), ASK),
         .confirmed = then([](auto& question) { screens().tell(SCR_SEACH_FOR_CLAN, "clanSelected", question.id1); }, "pleaseWait")});
    ask("clanRequiredRankToJoinTooHigh",
        {.content = shows(text("confirmation_youMustReachRankXToJoinClan", {{"%RANK%", in(KrDataManager::COLOR_GOLD, id1)}}))});
    ask("playerHasJoinedAClan", {.content = shows(text("confirmation_playerHasJoinedAClan", {{"%NAME%", ownClan}}))});
    ask("tryToLeaveClan",
        {.content = shows(leavingClan, ASK), .confirmed = then([](auto&) { server().clans->clan_leave(); }, "pleaseWait")});
    ask("tryToKickMember",
        {.content = shows(text("confirmation_tryToKickMember", {{"%NAME%", kickedMember}}), ASK), .confirmed = kickMember});
    ask("clanNameUnavailable",
        {.content = shows(text("confirmation_clanNameUnavailable", {{"%NAME%", newClan}})), .confirmed = tell(SCR_CLAN_CREATE, "typeOn")});
    ask("clanNameTooShort", {.confirmed = tell(SCR_CLAN_CREATE, "typeOn")});
    ask("requestSentToClan", {.content = shows(text("confirmation_requestSentToClan", {{"%NAME%", rankedClan}})),
                              .confirmed = tell(SCR_SEACH_FOR_CLAN, "backClicked")});
    ask("newClanMember", {.content = shows(ofEachMember("confirmation_newClanMember"))});
    ask("clanMemberLeft", {.content = shows(ofEachMember("confirmation_clanMemberLeft"))});
    ask("invitingPlayerToClan", {.content = shows(text("confirmation_invitingPlayerToClan"), WAIT_OR_CANCEL),
                                 .cancelled = then([](auto&) { server().clans->clan_cancelInvitation(); }, "pleaseWait")});
    ask("clanSearch", {.content = shows(text("confirmation_clanSearch"), ENTER), .confirmed = searchClan});
    ask("createOrJoinAClan",
        {.content = shows(text("confirmation_createOrJoinAClan", {{"%COLOR%", GOLD}, {"%COLOR%", GOLD}, {"%COLOR%", GOLD}}))});
    ask("clanNotEnoughGold", {.content = shows(text("confirmation_clanNotEnoughGold", {{"%COLOR%", GOLD}, {"%GOLD%", clanCost}})),
                              .confirmed = tell(SCR_SEACH_FOR_CLAN, "createClanNotEnoughGoldOKClicked")});
    // The gold is taken when the notice is shown, not when it is confirmed, so it doesn't depend
    // on the player's answer.
    ask("clanWinsRewardGold", {.content = shows(text("confirmation_clanWinsRewardGold",
                                                     {{"%BATTLES%", clanWinsRequired}, {"%COLOR%", GOLD}, {"%REWARD%", clanReward}}),
                                                OK, "gold"),
                               .shown = takeClanReward});
    ask("clanSearchTextTooShort", {.confirmed = opens("clanSearch")});
    ask("clanSearchNoResults", {.confirmed = opens("clanSearch")});
    ask("playerHasLeftClan", {.confirmed = [](auto&) { screens().screenTransitionsManager()->mainMenu(); }});
}
// Built during static initialisation. The handlers reach for the profile, the server and the
// screens only when they are called, which keeps the managers out of this early moment.
const QuestionArea CLAN_QUESTIONS(addClanQuestions);
}
