/*
 * Shows a chapter's title with a countdown to its release date. The time left is cut off at 0, so
 * a date in the past doesn't count below zero.
 */
#include "client/campaign/widgets/KrWorldMapLockedChapterMessage.h"

#include "client/game/KrDataManager.h"

void KrWorldMapLockedChapterMessage::initialize(std::string_view title, double releaseDate, Handler<> unlocked) {
    generateSingletonClassesPointers();
    updateTextAndFormat(txtTitle, title);
    mcTimer.initialize([this, releaseDate] { return std::max(0.0, releaseDate - dataM->currentTime()); }, std::move(unlocked), 0, true);
}

void KrWorldMapLockedChapterMessage::removeMe() {
    mcTimer.removeMe();
    removeFromParent();
}
