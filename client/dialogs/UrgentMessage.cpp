#include "client/dialogs/UrgentMessage.h"

#include "client/dialogs/QuestionContent.h"
#include "client/screens/KrScreensManager.h"

namespace {
constexpr uint32_t TICKS_TO_WAIT = 10, TICKS_SAVED_BY_SHORT_ONES = 8;
constexpr std::string_view SHORT_ONES[]{"newClanMember", "clanMemberLeft", "newNotification"};

bool mayInterrupt(std::string_view type) {
    const auto isOpen = [](std::string_view screen) { return KrScreensManager::gi()->isScreenOpened(screen); };
    if (isOpen(SCR_WELCOME_BACKGROUND) || isOpen(SCR_DAILY_LOGIN_STREAK_BONUS)) return false;
    if (type == "newItemsCreated") return !isOpen(SCR_BATTLE) && !isOpen(SCR_WORKSHOP);
    return isOpen(SCR_GLOBAL_SHOP) || (!isOpen(SCR_BATTLE) && !isOpen(SCR_MISSION_BASE_MAP));
}
}

void UrgentMessage::set(const Question& question) {
    const auto overtaken = std::exchange(_waiting, question);
    if (overtaken && overtaken->type != question.type) questionShown(*overtaken); // the same one again tells of both
    _ticks = std::ranges::find(SHORT_ONES, question.type) != std::end(SHORT_ONES) ? TICKS_SAVED_BY_SHORT_ONES : 0;
}

std::optional<Question> UrgentMessage::step() {
    if (!_waiting || !mayInterrupt(_waiting->type) || ++_ticks < TICKS_TO_WAIT) return {};
    return std::exchange(_waiting, std::nullopt);
}
