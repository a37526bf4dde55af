#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/ScreenClass.h"
#include "runtime/device/WebView.h"
#include "runtime/display/Stage.h"

/// A web page over the game, on devices that can show one there.
class KrScreenWebView final : public KrBaseScreen {
public:
    KrScreenWebView() {
        handler("show", &KrScreenWebView::show);
        handler("backClicked", &KrScreenWebView::backClicked);
        btnClose.on(HIT, this, &KrScreenWebView::backClicked);
    }
    void show(const std::string& address) {
        constexpr double LEFT = 9, TOP = 72, WIDTH = 783;
        WebView::current().show(address, {LEFT, TOP, WIDTH, STAGE_HEIGHT - TOP});
    }
    void backClicked() override { removeMe(); }
    void notifyRemoved() override { // the page is none of its children
        WebView::current().hide();
        KrBaseScreen::notifyRemoved();
    }

private:
    KrBasicButton& btnClose = child("btnClose");
};

namespace {
const ScreenClass<KrScreenWebView> KR_SCREEN_WEB_VIEW;
}
