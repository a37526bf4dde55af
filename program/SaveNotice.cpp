/*
 * Waits until the player is on a quiet screen, looking again after each pause, and then shows at
 * most one message about the saves. What the server has put aside is joined with what the store
 * has.
 */
#include "program/SaveNotice.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"
#include "runtime/store/Store.h"
#include "runtime/time/Timer.h"

namespace {
constexpr double PAUSE = 0.5;

bool isPlayerAsked() {
    const auto& screens = *KrScreensManager::gi();
    // One of these screens has to be open, with no confirmation and no black screen over it.
    const bool isQuiet = std::ranges::any_of(std::array{SCR_WELCOME_NEW_EXISITNG, SCR_WELCOME_LOGIN, SCR_MAIN_MENU},
                                             [&](std::string_view screen) { return screens.isScreenOpened(screen); });
    return isQuiet && !screens.isScreenOpened(SCR_CONFIRMATION) && !screens.screenBlack()->isActive();
}

void show(const std::string& key, const std::string& place) {
    const std::string text = KrLanguageManager::gi()->getText(key);
    KrScreensManager::gi()->screenConfirmation()->displayCustomMessage(
        TextChanges::replaceStringInText(text, "%PLACE%", TextUtils::asWritten(place)));
}
}

void tellOfSaves(const std::vector<std::filesystem::path>& putAsideByServer, Object& owner) {
    // The lambda keeps its own copy of the paths, as the caller's list may be gone by then.
    if (!isPlayerAsked()) return void(after(PAUSE, &owner, [=, &owner] { tellOfSaves(putAsideByServer, owner); }));
    std::vector<std::filesystem::path> damaged = putAsideByServer;
    damaged.insert(damaged.end(), Store::putAside().begin(), Store::putAside().end());
    // The gravest comes first: nothing lasts, then damaged files, then a full disk. One damaged
    // file is named itself; of several, the folder of the first.
    if (!Store::isLasting())
        show("saves_notKept", "");
    else if (!damaged.empty())
        show("saves_damaged", damaged.size() == 1 ? damaged.front() : damaged.front().parent_path());
    else if (!Store::hasRoom())
        show("connectionLost_diskFull", "");
}
