#pragma once

#include "client/campaign/map/WorldMapSubject.h"

class KrMechView;
class KrWorldMapBossDialogController;

/// The next boss stands on its place, and speaks to the player once a chapter.
class WorldBosses final : public WorldMapSubject {
public:
    explicit WorldBosses(KrScreenMissionWorldMap& screen);
    ~WorldBosses() override;

    void addTauntBoss();
    void removeTauntBoss();
    void keepTauntBossOff() { _isTauntBossOff = true; } ///< as long as this map is open
    int32_t slotOfBossAt(Point at) const;               ///< -1 where it isn't seen
    void onEnterFrameTrigger();

    void createDialog();
    void showBossDialog(int32_t slot, bool force = false); ///< `force` also when it has been shown
    void showPostponedDialog();                            ///< the player's data have come
    void hideDialog();
    void removeDialog();
    void stepDialog(); ///< every tick
    void removeBossDialogMissionMarker();

private:
    Ref<KrMechView> makeBoss(const KrWorldMapLocationData& location, double sizeRatio) const;
    bool isPilotDue(int32_t highest) const;
    void rememberOnceNoticed(int32_t& lastShown, int32_t shown);
    void showBossDialogMissionMarker(const Ref<Node>& node, uint32_t chapterID);
    void pulse(bool grows);
    void bossDialogEnded() { _isMarkerLeaving = true; }

    Clip& mcBossDialogMissionMarker;
    Ref<KrMechView> _tauntBoss;
    bool _isTauntBossOff = false;
    Ref<KrWorldMapBossDialogController> _dialog;
    bool _isDialogPostponed = false;
    bool _isMarkerLeaving = false;
};
