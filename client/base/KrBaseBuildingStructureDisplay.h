#pragma once

#include "client/base/KrBaseBuildingStructureData.h"
#include "client/common/Handler.h"
#include "client/common/KrClip.h"
#include "client/kit/widgets/KrTimer.h"
#include "client/kit/widgets/TextHolder.h"

/// One place of the base: a structure, or room for one. It shows a moment and is replaced by the next; only its countdown moves. What it
/// has to say hangs in `signs`, which the screen shows above all places, so that no structure hides another's. A design may lack any part.
class KrBaseBuildingStructureDisplay : public KrClip {
public:
    KrBaseBuildingStructureDisplay();

    void initialize(const KrBaseBuildingStructureData& data, Handler<uint32_t> generalClicked, Handler<uint32_t> collectClicked);
    void refreshView(const KrBaseBuildingStructureData& data);
    uint32_t ID() const { return _position; } ///< the place
    void setSelected(bool selected);
    void removeMe(); ///< an error when it isn't shown

    Clip& signs = child("mcSigns");
    Clip* mcCollectIndicator = signs.optionalChild("mcCollectIndicator");

private:
    bool takesTaps(const Node* part) const;
    void refreshCollecting(const KrBaseBuildingStructureData& data);
    void refreshTimer(const KrBaseBuildingStructureData& data);
    void refreshLevel(uint32_t level);
    void refreshIsIdle(bool isIdle);
    void clicked();
    void collect();
    void removed();

    Node* mcGeneralHitArea = optionalChild("mcGeneralHitArea");
    Clip* mcStrcutureView = optionalChild("mcStrcutureView");
    Node* mcUnderConstruction = optionalChild("mcUnderConstruction");
    Clip* mcBase = optionalChild("mcBase");
    Node* mcCollectHitArea = signs.optionalChild("mcCollectHitArea");
    Node* mcCanUpgrade = signs.optionalChild("mcCanUpgrade");
    Node* mcCanBuild = signs.optionalChild("mcCanBuild");
    TextHolder* mcLevel = signs.optionalChild("mcLevel");
    KrTimer* mcTimer = signs.optionalChild("mcTimer");
    Clip* mcIdle = signs.optionalChild("mcIdle");

    uint32_t _position = 0;
    Handler<uint32_t> _generalClicked, _collectClicked;
};
