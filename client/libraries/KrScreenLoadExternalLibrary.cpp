/*
 * Starts the download of the zip when it is initialized and shows the progress as a bar and a line
 * of bytes. The screen begins hidden and appears once a short delay has passed without completion.
 * Success leads through a second timer to the callback and the removal of the screen; a failure
 * removes it without the callback.
 */
#include "client/libraries/KrScreenLoadExternalLibrary.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/Markup.h"
#include "runtime/time/Timer.h"

namespace {
const ScreenClass<KrScreenLoadExternalLibrary> KR_SCREEN_LOAD_EXTERNAL_LIBRARY;
constexpr double SEPARATOR_SPACING = 5;
// Over after 0.35 s, a download closes the screen at 0.45 s; the reveal at 0.4 s comes earlier,
// but finds `_isComplete` set and leaves it hidden.
constexpr double SECONDS_UNSEEN = 0.4, SECONDS_TO_SEE_IT_FULL = 0.4, SECONDS_TO_CLOSE_UNSEEN = 0.1;
}

KrScreenLoadExternalLibrary::KrScreenLoadExternalLibrary() { handler("setCallback", &KrScreenLoadExternalLibrary::setCallback); }

void KrScreenLoadExternalLibrary::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("loadExternalLibrary");
    mcBar.initialize(KrBar::COLOR_BLUE);
    mcBar.addSeparateorLines(SEPARATOR_SPACING);
    mcBar.setFill(0);
    updateTextAndFormat(txtTitle, getScreenText("title"));
    // A player's name is free text, so its markup characters are escaped before it goes into the
    // description.
    const std::string name = escapeMarkup(dataM->myProfile()->playerName);
    const std::string size = dataM->getGeneralSetting("externalLibrarySwfSize", "1MB").toText();
    updateTextAndFormat(txtDesc, TextChanges::fillText(getScreenText("desc"), {{"%NICKNAME%", name}, {"%SIZE%", size}}), SIZE_KEEP_CURRENT,
                        false, true);
    txtLoadingInfo.setText("");
    setVisible(false);
    after(SECONDS_UNSEEN, this, [this] { setVisible(!_isComplete); });
    // Comes after the bar and the texts are set up, because `progressed` writes into them.
    externalAssetsM->loadExternalLibrary([this](double loaded, double total) { progressed(loaded, total); },
                                         {this, &KrScreenLoadExternalLibrary::completed});
}

void KrScreenLoadExternalLibrary::progressed(double loaded, double total) {
    // A total of 0 would be divided by; the bar stays empty instead.
    mcBar.setFill(total > 0 ? loaded / total : 0, true);
    updateTextAndFormat(txtLoadingInfo, TextUtils::getNumberWithComma(loaded) + " / " + TextUtils::getNumberWithComma(total) + " bytes");
    screensM->screenBitmaps->createTextBitmap("loadExternalLibrary_loadingInfo", txtLoadingInfo, "", *this);
}

void KrScreenLoadExternalLibrary::completed(bool isThere) {
    if (!isThere) return removeMe(); // the lost-connection screen follows
    _isComplete = true;
    after(isVisible() ? SECONDS_TO_SEE_IT_FULL : SECONDS_TO_CLOSE_UNSEEN, this, &KrScreenLoadExternalLibrary::close);
}

void KrScreenLoadExternalLibrary::close() {
    _callback();
    removeMe();
}
