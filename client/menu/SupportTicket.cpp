/*
 * Writes a player's message to support as JSON, with facts about the account, device and progress
 * below the player's own words. supportTicket puts the whole together, diagnosticsForSupport
 * collects the facts, and progressOf adds those that need a loaded profile. isMailAddress and
 * defaultTicketName stand apart from this: one checks what was typed as an address, the other
 * proposes a name. supportTicket itself checks neither, so a caller that wants a valid address has
 * to ask first.
 */
#include "client/menu/SupportTicket.h"

#include "client/account/KrSessionManager.h"
#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/account/session/KrPlatformUtils.h"
#include "client/account/session/LoginServices.h"
#include "client/arena/LadderRanks.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Words.h"
#include "runtime/device/DeviceFacts.h"
#include "runtime/time/Clock.h"
#include "runtime/value/Encoding.h"
#include "runtime/value/Json.h"
#include "runtime/value/Numbers.h"

#include <ctime>

namespace {
bool isLetter(char letter) { return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z'); }
bool isDigit(char letter) { return letter >= '0' && letter <= '9'; }

/// Also those that only other alphabets have.
bool hasBlank(std::string_view text) {
    // These take several bytes in UTF-8, so they are searched for as whole strings; the plain ones
    // can be looked up byte by byte.
    constexpr std::string_view BLANKS[]{"\u00A0", "\u1680", "\u2000", "\u2001", "\u2002", "\u2003", "\u2004", "\u2005", "\u2006", "\u2007",
                                        "\u2008", "\u2009", "\u200A", "\u2028", "\u2029", "\u202F", "\u205F", "\u3000", "\uFEFF"};
    return text.find_first_of(" \t\n\v\f\r") != text.npos ||
           std::ranges::any_of(BLANKS, [text](std::string_view blank) { return text.find(blank) != text.npos; });
}

/// Pieces with something in each, parted by single ones of the letter.
std::vector<std::string_view> pieces(char parter, std::string_view text) {
    std::vector<std::string_view> all;
    while (true) {
        all.push_back(upTo(parter, text));
        // One empty piece spoils the whole: "a.b" gives two pieces, but "a..b", ".a", "a." and an
        // empty text give none. Callers read an empty list as a refusal.
        if (all.back().empty()) return {};
        if (all.back().size() == text.size()) return all;
        // The 1 skips the parter itself. It is surely there, since the piece was shorter than the
        // text.
        text.remove_prefix(all.back().size() + 1);
    }
}

bool isMailbox(std::string_view name) {
    // Between quotes nearly everything goes, even blanks and an @, but no line break. The size
    // makes sure that something stands between them.
    if (name.size() > 2 && name.starts_with('"') && name.ends_with('"')) return name.find_first_of("\r\n") == name.npos;
    return !pieces('.', name).empty() && !hasBlank(name) && name.find_first_of("<>()[]\\,;:@\"") == name.npos;
}

bool isNumberedHost(std::string_view host) {
    const auto groups = pieces('.', host);
    // all_of would accept an empty group, but pieces has refused those already, so each has one to
    // three digits.
    return groups.size() == 4 &&
           std::ranges::all_of(groups, [](std::string_view group) { return group.size() <= 3 && std::ranges::all_of(group, isDigit); });
}

bool isHost(std::string_view host) {
    // Numbers count as a host only in square brackets, which are cut off here; without them the
    // last label would have to be letters.
    if (host.starts_with('[') && host.ends_with(']')) return isNumberedHost(host.substr(1, host.size() - 2));
    const auto labels = pieces('.', host);
    // "localhost" fails for want of a second label and "a.b" for its short ending, while "a.bc"
    // passes.
    return labels.size() > 1 && labels.back().size() > 1 && std::ranges::all_of(labels.back(), isLetter) &&
           std::ranges::all_of(host, [](char letter) { return isLetter(letter) || isDigit(letter) || letter == '-' || letter == '.'; });
}

std::string firstPayment(double time) {
    // Written as a negation so that NaN, too, ends up here and not in the calendar.
    if (!(time > 0)) return "0 ";
    char text[40];
    // The time is kept in seconds, but localTime wants milliseconds.
    const std::tm local = localTime(time * 1000);
    // strftime answers how many characters it wrote, and that becomes the string's length.
    return {text, std::strftime(text, sizeof text, "%d-%m-%Y at %I:%M:%S%p ", &local)};
}

/// How much the player has paid: 0 nothing, up to 3 for more than 1000 dollars.
int spendingBand(double dollars) { return (dollars > 0) + (dollars > 100) + (dollars > 1000); }

std::string progressOf(const KrPlayerProfile& profile) {
    constexpr double SECONDS_OF_A_DAY = 86'400;
    const KrDataManager& data = *KrDataManager::gi();
    const double firstSession = profile.account->firstSessionDate;
    // Whole days only, so two and a half count as 2. Without a first session it is 0 and not the
    // days since the clock's zero.
    const double days = firstSession > 0 ? std::trunc((data.currentTime() - firstSession) / SECONDS_OF_A_DAY) : 0;
    const std::string registration = profile.account->dRegistration;
    // Two labels don't say what they carry: "Flag" is the time of the first payment, "Status" the
    // band from spendingBand.
    return "User Since:" + (registration.empty() ? "null" : registration) + "+\n" +                                       //
           "Days:" + numberText(days) + "+\n" +                                                                           //
           "Rank:" + std::to_string(data.ladderRanks->getLadderRankByProgress(uint32_t(profile.ladderProgress))) + "\n" + //
           "Level:" + std::to_string(profile.level) + " \n" +                                                             //
           "Clan Name:" + profile.clan->clanName() + " \n" +                                                              //
           "Clan Leader:" + (profile.isClanLeader() ? "true" : "false") + " \n" +                                         //
           "Flag:" + firstPayment(profile.shop->timeToFirstPayment) + "\n" +                                              //
           "Status:" + std::to_string(spendingBand(data.shopTables->estimatedDollarsSpent())) + " \n";
}

std::string joined(const std::vector<std::string>& words) {
    std::string text;
    // The comma goes before a word once there is text, so none stands at either end of "a,b".
    for (const std::string& word : words) text += (text.empty() ? "" : ",") + word;
    return text;
}

// Base64 turns the log, whatever its bytes and line breaks, into plain characters that can stand
// in the ticket's text.
std::string packed(std::string_view text) { return toBase64({reinterpret_cast<const uint8_t*>(text.data()), text.size()}); }
}

bool isMailAddress(std::string_view address) {
    // The last @ parts the two, because a quoted mailbox may hold one itself.
    const size_t at = address.rfind('@');
    return at != address.npos && isMailbox(address.substr(0, at)) && isHost(address.substr(at + 1));
}

std::string defaultTicketName() {
    const KrDataManager& data = *KrDataManager::gi();
    const std::string guest = KrLanguageManager::gi()->getText("supportTicket_guest");
    // A generated user has a name that the player never chose, so it isn't proposed.
    if (data.isGeneratedUser()) return guest;
    // What was typed in this session goes before what the device remembers from the last login;
    // the first that isn't empty wins.
    for (const std::string& typed :
         {data.loginData->sessionManager()->typedLogin.userName, data.localStores->getLocalStoreLastLoginUsername()})
        if (!typed.empty()) return typed;
    if (data.isConnectedToService(LoginServices::TORVANE)) return data.loginData->userName;
    // Without a profile there is no player name to ask for, so the guest's name has to do.
    return data.hasPlayerProfile() ? data.myProfile()->playerName : guest;
}

std::string diagnosticsForSupport() {
    const KrDataManager& data = *KrDataManager::gi();
    return "[ Data for support - do not modify ]\n" //
           "User ID:" +
           std::to_string(data.loginData->userID) + "\n" +                                          //
           "Username:" + data.loginData->userName + "\n" +                                          //
           "Platform:" + std::string(KrPlatformUtils::sourcePlatform) + " \n" +                     //
           "Device Data:" + writeJson(DeviceFacts::current().model()) + " \n" +                     //
           "Version:" + std::to_string(KrExternalAssetsManager::gi()->getVersionNumber()) + " \n" + //
           "Accounts:" + joined(data.getConnectedServices()) + " \n" +                              //
           (data.hasPlayerProfile() ? progressOf(*data.myProfile()) : "") + packed(OvLogger::getLog());
}

std::string supportTicket(std::string_view name, std::string_view email, std::string_view subject, std::string_view comment) {
    constexpr std::string_view GAP = "\n\n\n\n\n\n\n\n";
    // The gap keeps the player's words well apart from the data that follows them.
    const Value body = std::string(comment) + std::string(GAP) + diagnosticsForSupport();
    // Built as a Value and written by writeJson, so that quotes and line breaks in the player's
    // text are escaped and can't break the JSON.
    return writeJson(Value::object({{"ticket", Value::object({{"requester", Value::object({{"name", name}, {"email", email}})},
                                                              {"subject", subject},
                                                              {"comment", Value::object({{"body", body}})}})}}));
}
