#pragma once

#include "client/common/KrClip.h"
#include "runtime/time/Timer.h"

/// A banner with a chapter's name.
class KrWorldMapChapterTitle final : public KrClip {
public:
    void setTitleText(std::string_view text) { updateTextAndFormat(txtTitle, text); }

private:
    TextField& txtTitle = child("txtTitle");
};

/// Lets the banner slide down from above the display, and back up.
class KrWorldMapChapterTitleController final : public Object {
public:
    explicit KrWorldMapChapterTitleController(Container& holder, double x = 400, double shownY = 40, double hiddenY = -100);
    void showTitle(std::string_view text, double hideDelay = 0); ///< seconds; with 0 it stays
    void hideTitle();
    void removeMe();
    bool isShown() const { return _title->y() > _hiddenY; } ///< or on its way

private:
    void slideTo(double y, void (KrWorldMapChapterTitleController::*ended)());
    void arrived();
    void gone() {}

    Container& _holder;
    Ref<KrWorldMapChapterTitle> _title = make<KrWorldMapChapterTitle>();
    double _shownY, _hiddenY;
    double _hideDelay = 0;
    Loop::CallId _hiding = 0;
};
