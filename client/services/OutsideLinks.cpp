/*
 * Opens web pages, the support form and mail, fetches pictures from the web and runs the rating
 * prompt. Pictures are kept by address in the private State, where one WebPicture serves everyone
 * who asks for the same address. The rating prompt is set up on the first request and shown when
 * the device reports it ready; the player's answer is then written to the account and sent to the
 * server.
 */
#include "client/services/OutsideLinks.h"

#include "client/account/AccountRequests.h"
#include "client/account/PlayerAccount.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/widgets/KrAvatarImage.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/OvLogger.h"
#include "client/utils/TextUtils.h"
#include "runtime/base/Words.h"
#include "runtime/device/AppRating.h"
#include "runtime/device/Application.h"
#include "runtime/device/Browser.h"
#include "runtime/display/Picture.h"
#include "runtime/net/HttpRequest.h"

namespace {
constexpr double FLAG_WIDTH = 17, FLAG_HEIGHT = 12;

/// A picture on its way from the web, and those who wait for it.
class WebPicture final : public Object {
public:
    explicit WebPicture(const std::string& address) : _request(make<HttpRequest>(address)) {
        _request->on(HTTP_COMPLETE, this, &WebPicture::arrived);
        _request->get();
    }
    // Delivers at once if the picture has arrived, otherwise queues the requester for arrived().
    void giveTo(const Ref<KrAvatarImage>& requester) {
        if (_picture)
            requester->setAvatarImage(_picture);
        else
            _waiting.emplace_back(requester);
    }

private:
    void arrived() {
        // Stored before the waiting list is emptied, so a requester who asks during the delivery
        // is served directly. The exchange takes the list out first, so the loop runs over its own
        // copy.
        _picture = make<Picture>(_request->answer());
        for (const auto& requester : std::exchange(_waiting, {})) {
            if (requester) requester->setAvatarImage(_picture);
        }
        _request = nullptr;
    }

    Ref<HttpRequest> _request;
    Ref<Picture> _picture;
    // Weak, so that waiting for a picture doesn't keep an avatar alive after its screen has let go
    // of it; those that are gone are skipped.
    std::vector<Weak<KrAvatarImage>> _waiting;
};
}

struct OutsideLinks::State {
    // Nothing here erases an entry, so pictures stay as long as OutsideLinks does.
    std::map<std::string, Ref<WebPicture>, std::less<>> pictures; // by address
    bool isRatingSetUp = false;
};

OutsideLinks::OutsideLinks() : _state(std::make_unique<State>()) {}
// Defined here because the header only declares State, and unique_ptr needs the complete type to
// delete it.
OutsideLinks::~OutsideLinks() = default;

// Links.

/// Who has no browser here may have one elsewhere.
void OutsideLinks::openURL(std::string_view address) {
    if (Browser::current().open(std::string(address))) return;
    OvLogger::log("The link can't be opened", address);
    // The address is shown as text, so that the player can copy it out by hand.
    if (const auto box = screensM->screenConfirmation()) box->displayCustomMessage("<BR>" + TextUtils::asWritten(address));
}

// The path brings its own leading slash, so webSite must not end with one.
void OutsideLinks::openTermsOfUse() { openURL(webSite + "/tos/"); }
void OutsideLinks::goToDownloadOldClintPage() { openURL(webSite + "/android_beta"); }

void OutsideLinks::emailTorvane() {
    // Subject and body have to stay percent-encoded, as they are part of a mailto link:
    // "Hello%20Torvane%20team%2C" reads "Hello Torvane team,".
    openURL("mailto:" + languageM->getText("supportAddress") + "?subject=Video%20for%20YouTube%20channel&body=Hello%20Torvane%20team%2C");
}

void OutsideLinks::openSupportForm(std::string_view subject) {
    // The screen is added first, so that there is one to receive the subject.
    screensM->addScreen(SCR_SUPPORT_TICKET);
    screensM->tell(SCR_SUPPORT_TICKET, "setSubject", subject);
}

// Pictures from the web.

Ref<KrAvatarImage> OutsideLinks::getAvatarImage(std::string_view countryCode) {
    const auto flag = make<KrAvatarImage>();
    // imageHost has to end with a slash, as none is added here. The code is put in lower case:
    // "US" asks for "Misc/flags/us.png".
    flag->initialize(0, imageHost + "Misc/flags/" + lowerCase(countryCode) + ".png", FLAG_WIDTH, FLAG_HEIGHT);
    return flag;
}

void OutsideLinks::applyForNewAvatarImage(const Ref<KrAvatarImage>& requester, std::string_view address) {
    // The index operator creates an empty entry for a new address, and the reference lets the next
    // line fill it in place. Creating the WebPicture starts the download. The key is the exact
    // text, so two spellings of one address load twice.
    Ref<WebPicture>& picture = _state->pictures[std::string(address)];
    if (!picture) picture = make<WebPicture>(std::string(address));
    picture->giveTo(requester);
}

// The rating prompt.

void OutsideLinks::rateBox_initializeAndDisplay() {
    AppRating& rating = AppRating::current();
    if (!rating.isSupported()) return;
    // Later calls go straight to the dialog, so the listeners below are added only once. The first
    // call shows nothing itself but waits for RATING_READY.
    if (std::exchange(_state->isRatingSetUp, true)) return rateBox_showRatingDialog();
    rating.setTexts("Rate My App", "If you like this app, please rate it 5 stars!");
    rating.setAutomatic(true);
    rating.on(RATING_READY, this, &OutsideLinks::rateBox_showRatingDialog);
    rating.on(RATING_ACCEPTED, this, &OutsideLinks::ratingAccepted);
    rating.on(RATING_POSTPONED, this, &OutsideLinks::ratingPostponed);
    rating.on(RATING_DECLINED, this, &OutsideLinks::ratingDeclined);
    Application::current().on(APP_INVOKED, &rating, &AppRating::countLaunch);
    rating.setUp(storeID);
}

void OutsideLinks::rateBox_showRatingDialog() {
    AppRating& rating = AppRating::current();
    // Replaces the English texts given at set-up with those looked up for the game.
    rating.setTexts(getSpecificText("rateBox_title"), getSpecificText("rateBox_description"));
    rating.ask();
}

void OutsideLinks::ratingAccepted() {
    // The same key as the question "rateBox_usedRated" in ServiceQuestions.cpp; the text behind it
    // is spelled "rateBox_userRated".
    screensM->screenConfirmation()->displayUrgentMessage("rateBox_usedRated");
    setRateStatus("V");
}

void OutsideLinks::ratingPostponed() {
    userDeclinedRatingForThisSession = true;
    setRateStatus("D");
}

void OutsideLinks::ratingDeclined() { setRateStatus("X"); }

void OutsideLinks::setRateStatus(std::string_view status) {
    // The local copy changes at once, without waiting for the server. "V" stands for accepted, "D"
    // for postponed and "X" for declined.
    dataM->myProfile()->account->rateStatus = status;
    remoteM->socketM->account->lobby_setRateStatus(status);
}
