#include "client/dialogs/UrgentMessage.h"

#include "client/game/KrDataManager.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Adverts.h"
#include "client/utils/IsOneOf.h"

namespace {
constexpr uint32_t TICKS_TO_WAIT = 10, TICKS_SAVED_BY_SHORT_ONES = 8;
constexpr std::array<std::string_view, 2> ABOUT_MEMBERS{"newClanMember", "clanMemberLeft"}; // by their names, one in a line

/// What the box asks or tells already is answered first.
bool mayInterrupt(std::string_view type) {
    if (KrScreensManager::gi()->screenBlack()->isActive()) return false; // on the way elsewhere
    if (KrScreensDirector::isBusy()) return false;                       // he is shown something, whose end may close the box
    const auto isOpen = [](std::string_view screen) { return KrScreensManager::gi()->isScreenOpened(screen); };
    const auto versus = KrScreensManager::gi()->getScreen(SCR_VS);            // the arena keeps it ready, hidden
    if (versus && versus->isVisible()) return false;                          // the battle would take the message away unread
    if (KrDataManager::gi()->adverts->isShowingAdvertisement()) return false; // so would the end of a film, which lies over all
    if (isOpen(SCR_ITEM_CARDS)) return false;                                 // a box is being opened
    if (isOpen(SCR_CONFIRMATION) || isOpen(SCR_WELCOME_BACKGROUND) || isOpen(SCR_DAILY_LOGIN_STREAK_BONUS)) return false;
    if (type == "newItemsCreated") return !isOpen(SCR_BATTLE) && !isOpen(SCR_WORKSHOP);
    return isOpen(SCR_GLOBAL_SHOP) || (!isOpen(SCR_BATTLE) && !isOpen(SCR_MISSION_BASE_MAP));
}
}

void UrgentMessage::set(const Question& question) {
    const bool isAboutMember = isOneOf(question.type, ABOUT_MEMBERS);
    for (Waiting& other : _waiting) {
        Question& waiting = other.question;
        if (waiting.type != question.type) continue;
        if (isAboutMember && waiting.text != question.text) waiting.text += "\n" + question.text;
        if (isAboutMember || waiting.text == question.text) return;
    }
    _waiting.push_back({question, isAboutMember || question.type == "newNotification" ? TICKS_SAVED_BY_SHORT_ONES : 0});
}

std::optional<Question> UrgentMessage::step() {
    const auto next = std::ranges::find_if(_waiting, [](const Waiting& waiting) { return mayInterrupt(waiting.question.type); });
    if (next == _waiting.end() || ++next->ticks < TICKS_TO_WAIT) return {};
    const Question due = next->question;
    _waiting.erase(next);
    return due;
}
