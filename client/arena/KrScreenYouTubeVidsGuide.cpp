/*
 * Shows a short text with a way to the video channel, and a button to close. The button and the
 * screen's texts are prepared at the first refresh, and each refresh writes the texts again.
 */
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/ScreenClass.h"
#include "client/services/Analytics.h"
#include "client/services/OutsideLinks.h"

/// An invitation to the game's channel on a video service, from the arena's television.
class KrScreenYouTubeVidsGuide final : public KrBaseScreen {
public:
    KrScreenYouTubeVidsGuide() {
        member("btnBack", btnBack);
        handler("backClicked", &KrScreenYouTubeVidsGuide::backClicked);
        handler("channelClickedSub", &KrScreenYouTubeVidsGuide::channelClickedSub);
    }
    void refreshScreen() override {
        // The missing button marks the first showing, so the button is created and the growing
        // played only once.
        if (!btnBack) {
            setLanguageManagerScreenName("youTubeVidsGuide");
            createButton("btnBack", "pictureE", {.colour = "red", .picture = "interface_cancel"});
            growIntoPlace();
        }
        languageUpdate();
    }
    void setTexts() override { updateTextInBox(child("txtDescription"), getScreenText("description")); }
    void backClicked() override { removeMe(); }
    // Opens the channel outside the game and records the visit; the screen itself stays open until
    // it is closed.
    void channelClickedSub() {
        dataM->outsideLinks->openURL(OutsideLinks::videoChannel);
        dataM->analytics->trackScreenView("communityYouTube");
    }

private:
    Ref<KrButton> btnBack;
};

namespace {
const ScreenClass<KrScreenYouTubeVidsGuide> KR_SCREEN_YOUTUBE_VIDS_GUIDE;
}
