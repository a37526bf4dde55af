/*
 * Shows a rank on two small screens that share a base class for the title, the continue button and
 * the way out. Each subclass names its group of texts and receives its progress value through a
 * message of its own, which ends at the shared rankDisplayer. Continue and back both report to the
 * ladder screen and then remove the screen.
 */
#include "client/arena/LadderRanks.h"
#include "client/arena/season/KrLadderRankDisplayer.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"

/// One of the two screens that show a rank when a season has ended. The lobby hears when the player goes on.
class LadderSeasonProgressScreen : public KrBaseScreen {
protected:
    explicit LadderSeasonProgressScreen(std::string_view textGroup) : _textGroup(textGroup) {
        btnContinue.on(HIT, this, &LadderSeasonProgressScreen::continueClicked);
        handler("backClicked", &LadderSeasonProgressScreen::continueClicked);
    }
    void initialize() override {
        KrBaseScreen::initialize();
        // The group of texts has to be set before the update that follows, because getScreenText
        // is called without naming one.
        setLanguageManagerScreenName(_textGroup);
        languageUpdate();
    }
    // An override has to call this one too, as the first subclass does, or the title and the
    // button get no text.
    void setTexts() override {
        updateTextInBox(child("txtTitle"), getScreenText("title"));
        btnContinue.setText(getScreenText("continue"));
    }
    void continueClicked() {
        // name() goes along because both screens send the same message, and it tells them apart.
        screensM->tell(SCR_MULTIPLAYER_LADDER, "ladderSeasonSubScreenClosed", name());
        removeMe();
    }
    // Bound while the base is constructed, so a subclass can already pass it on in its own
    // constructor.
    KrLadderRankDisplayer& rankDisplayer = child("rankDisplayer");

private:
    // A view and not a copy, so the text must outlive the screen. Both subclasses pass string
    // literals, which do.
    const std::string_view _textGroup;
    KrBasicButton& btnContinue = child("btnContinue");
};

/// The best rank of the season that has ended.
class KrScreenLadderSeasonHighestLadderProgress final : public LadderSeasonProgressScreen {
public:
    KrScreenLadderSeasonHighestLadderProgress() : LadderSeasonProgressScreen("ladderSeasonHighestProgress") {
        // The message goes straight to the displayer; this screen needs nothing else from the
        // value.
        operation("showLastSeasonHighestLadderProgress", rankDisplayer, &KrLadderRankDisplayer::setLadderRank);
    }

private:
    void setTexts() override {
        LadderSeasonProgressScreen::setTexts();
        updateTextInBox(child("txtDesc"), getScreenText("highestRankThisSeason"));
    }
};

/// The rank that the new season begins at, and the stars that came along.
class KrScreenLadderSeasonEndNewLadderProgress final : public LadderSeasonProgressScreen {
public:
    KrScreenLadderSeasonEndNewLadderProgress() : LadderSeasonProgressScreen("ladderSeasonNewLadderProgress") {
        handler("showNewSeasonStartingLadderProgress", &KrScreenLadderSeasonEndNewLadderProgress::showNewSeasonStartingLadderProgress);
    }

private:
    void showNewSeasonStartingLadderProgress(uint32_t progress) {
        rankDisplayer.setLadderRank(progress);
        // The same number serves as the displayer's input and as an index here: progress 12 reads
        // entry 12 of the list. It must therefore be a progress and not a rank worked out from
        // one.
        const uint32_t stars = dataM->ladderRanks->totalStarsPerLadderProgressList[progress];
        // Written here and not in setTexts, because the number of stars is unknown until the
        // message arrives.
        updateTextInBox(child("txtStarsColected"),
                        TextChanges::replaceStringInText(getScreenText("starsCollected"), "%STARS%", std::to_string(stars)));
    }
};

namespace {
const ScreenClass<KrScreenLadderSeasonHighestLadderProgress> KR_SCREEN_LADDER_SEASON_HIGHEST_LADDER_PROGRESS;
const ScreenClass<KrScreenLadderSeasonEndNewLadderProgress> KR_SCREEN_LADDER_SEASON_END_NEW_LADDER_PROGRESS;
}
