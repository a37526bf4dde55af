#include "program/SaveNotice.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "runtime/store/Store.h"
#include "runtime/text/Markup.h"
#include "runtime/time/Timer.h"

namespace {
constexpr double PAUSE = 0.5;

bool isPlayerAsked() {
    const auto& screens = *KrScreensManager::gi();
    const bool isQuiet = std::ranges::any_of(std::array{SCR_WELCOME_NEW_EXISITNG, SCR_WELCOME_LOGIN, SCR_MAIN_MENU},
                                             [&](std::string_view screen) { return screens.isScreenOpened(screen); });
    return isQuiet && !screens.isScreenOpened(SCR_CONFIRMATION) && !screens.screenBlack()->isActive();
}

void show(const std::string& key, const std::string& place, Object& owner) {
    if (!isPlayerAsked()) return void(after(PAUSE, &owner, [=, &owner] { show(key, place, owner); }));
    const std::string text = KrLanguageManager::gi()->getText(key);
    KrScreensManager::gi()->screenConfirmation()->displayCustomMessage(
        TextChanges::replaceStringInText(text, "%PLACE%", escapeMarkup(place)));
}
}

void tellOfSaves(const Ref<LocalServer>& server, Object& owner) {
    std::vector<std::filesystem::path> damaged = Store::putAside();
    if (server) damaged.insert(damaged.end(), server->records().putAside().begin(), server->records().putAside().end());
    if (!Store::isLasting())
        show("saves_notKept", "", owner);
    else if (!damaged.empty())
        show("saves_damaged", damaged.size() == 1 ? damaged.front() : damaged.back().parent_path(), owner);
}
