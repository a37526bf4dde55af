#pragma once

#include "client/common/Handler.h"
#include "client/common/KrClip.h"
#include "runtime/time/Timer.h"

class KrMechView;

/// What a boss or the guide has to say, with who says it.
class KrWorldMapBossDialog final : public KrClip {
public:
    KrWorldMapBossDialog();
    ~KrWorldMapBossDialog() override;
    void showMech(const Ref<KrMechView>& mech, double mechXOffset = 0); ///< without one, the guide speaks
    void showDialog(std::string_view text, bool fits);                  ///< a text that doesn't fit is left as it is
    void onEnterFrameTrigger();
    void removeMe();

private:
    TextField& txtDialog = child("txtDialog");
    Container& mcMechHolder = child("mcMechHolder");
    Clip& mcBackground = child("mcBackground");
    Container& mcGuide = child("mcGuide");
    const double _textY = txtDialog.y();
    Ref<KrMechView> _mech;
};

/// Lets a dialog slide in from below, waits, and lets it go.
class KrWorldMapBossDialogController final : public Object {
public:
    static constexpr double DIALOG_OUT_Y_POS = 800;

    explicit KrWorldMapBossDialogController(Container& holder);
    /// The same chapter again only closes what is open.
    void showDialog(uint32_t chapterID, const Ref<KrMechView>& mech, std::string_view text, bool fits, double mechXOffset = 0,
                    Handler<> ended = {}, Point at = {147, 390});
    void hideDialog();
    void onEnterFrameTrigger();
    void removeMe();

private:
    void arrived();

    Container& _holder;
    Ref<KrWorldMapBossDialog> _dialog;
    int32_t _chapterID = -1; // of the last one
    Handler<> _ended;
    Loop::CallId _waiting = 0;
};
