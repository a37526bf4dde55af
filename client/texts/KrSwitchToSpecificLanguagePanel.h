#pragma once

#include "client/common/Handler.h"
#include "client/texts/KrLanguageButton.h"

/// A banner that proposes one language, in the current one and in its own. A tap anywhere accepts; the flag then flies to where the
/// language can be changed later.
class KrSwitchToSpecificLanguagePanel final : public KrClip {
public:
    /// Where the flag flies to, in the banner's coordinates.
    struct Target {
        Point place;
        double scale = 1;
    };

    KrSwitchToSpecificLanguagePanel();
    /// `arrived` is called once, when the flag is there or the banner goes; without a target at once.
    void init(uint32_t languageID, Handler<uint32_t> accepted, Handler<> arrived, std::string_view descEnglish, std::string_view descNative,
              std::optional<Target> target = {});
    void hideMe(bool animateToTarget = false);

private:
    void accept();
    void flagArrived();
    void arrive();
    void slideOut();
    void removedFromDisplay();

    KrLanguageButton& btnLang = child("btnLang");
    TextField& txtDescEng = child("txtDescEng");
    TextField& txtDescSpecificLang = child("txtDescSpecificLang");
    uint32_t _languageID = 0;
    Handler<uint32_t> _accepted;
    Handler<> _arrived;
    std::optional<Target> _target;
};
