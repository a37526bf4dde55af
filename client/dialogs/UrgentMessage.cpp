/*
 * Holds notices back until the game is in a state where they may interrupt. set adds one to the
 * line or merges it into one that waits, and step counts ticks for the first that may interrupt
 * and hands it over when its time is up. A notice that may not interrupt yet does not hold up
 * those behind it.
 */
#include "client/dialogs/UrgentMessage.h"

#include "client/game/KrDataManager.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Adverts.h"
#include "client/utils/IsOneOf.h"

namespace {
// Ordinary notices come out on their tenth free tick; short ones start at 8 and come out on the
// second.
constexpr uint32_t TICKS_TO_WAIT = 10, TICKS_SAVED_BY_SHORT_ONES = 8;
constexpr std::array<std::string_view, 2> ABOUT_MEMBERS{"newClanMember", "clanMemberLeft"}; // by their names, one in a line

/// What he is asked, told or shown already comes first: the box would cover it, or go unread with its end.
bool isOccupied() {
    constexpr std::string_view FIRST[]{SCR_CONFIRMATION, SCR_ITEM_CARDS, SCR_WELCOME_BACKGROUND, SCR_DAILY_LOGIN_STREAK_BONUS};
    const KrScreensManager& screens = *KrScreensManager::gi();
    const auto versus = screens.getScreen(SCR_VS); // the arena keeps it ready, hidden
    return (versus && versus->isVisible()) || screens.screenBlack()->isActive() || KrScreensDirector::isBusy() ||
           KrDataManager::gi()->adverts->isShowingAdvertisement() ||
           std::ranges::any_of(FIRST, [&](std::string_view screen) { return screens.isScreenOpened(screen); });
}

bool mayInterrupt(std::string_view type) {
    if (isOccupied()) return false;
    const auto isOpen = [](std::string_view screen) { return KrScreensManager::gi()->isScreenOpened(screen); };
    const bool isFighting = isOpen(SCR_BATTLE) || isOpen(SCR_MISSION_BASE_MAP); // the autopilot's next step would close it unread
    if (type == "newItemsCreated") return !isFighting && !isOpen(SCR_WORKSHOP);
    return isOpen(SCR_GLOBAL_SHOP) || !isFighting;
}
}

void UrgentMessage::set(const Question& question) {
    const bool isAboutMember = isOneOf(question.type, ABOUT_MEMBERS);
    for (Waiting& other : _waiting) {
        Question& waiting = other.question;
        if (waiting.type != question.type) continue;
        // With "Ann" waiting, news of "Bob" adds a second line to her notice and no second entry;
        // in other types only an identical text is dropped.
        if (isAboutMember && waiting.text != question.text) waiting.text += "\n" + question.text;
        if (isAboutMember || waiting.text == question.text) return;
    }
    _waiting.push_back({question, isAboutMember || question.type == "newNotification" ? TICKS_SAVED_BY_SHORT_ONES : 0});
}

std::optional<Question> UrgentMessage::step() {
    const auto next = std::ranges::find_if(_waiting, [](const Waiting& waiting) { return mayInterrupt(waiting.question.type); });
    // The ticks are kept when something comes in between, and the count goes on from there.
    if (next == _waiting.end() || ++next->ticks < TICKS_TO_WAIT) return {};
    const Question due = next->question;
    _waiting.erase(next);
    return due;
}
