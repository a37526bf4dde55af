#pragma once

#include "client/base/KrItemFactoryItemTypeData.h"
#include "client/common/KrClip.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/lists/KrInterfaceItemView.h"

/// A row of the item factory's list: what it can make, for how much or from which level on, or how far it is. The list has the touches,
/// and hands over where a tap was.
class KrItemFactoryItemType : public KrClip, public KrInterfaceItemView {
public:
    static constexpr uint32_t MAX_ITEMS_IN_QUEUE = 99; ///< still to be made

    KrItemFactoryItemType();
    ~KrItemFactoryItemType() override;

    void setData(const Argument& data) override; ///< a `KrItemFactoryItemTypeData`; only the first one sets what never changes
    bool isEnabled() const override { return !_data.locked; }
    uint32_t ID() const override { return _data.level; }
    double getItemWidth() const override { return mcGeneralHitArea.width(); }
    double getItemHeight() const override { return mcGeneralHitArea.height(); }
    void removeMe() override {}
    void handleMouseClick(Point global);

    KrBasicButton& btnBuild = child("btnBuild");
    KrBasicButton& btnSkip = child("btnSkip");
    KrBasicButton& btnPlus = child("btnPlus");
    KrBasicButton& btnMinus = child("btnMinus");

private:
    void setUp();
    void refreshButtons();
    void refreshTimer();
    void showHint();
    void added();
    void removed();
    void report(const Event& event);

    TextField& txtTitle = child("txtTitle");
    TextField& txtDesc = child("txtDesc");
    TextField& txtTimer = child("txtTimer");
    KrBasicButton& btnLocked = child("btnLocked");
    Container& mcGrpHolder = child("mcGrpHolder");
    Node& mcGeneralHitArea = child("mcGeneralHitArea");
    Node& mcTutorialArrow = child("mcTutorialArrow");
    Node* mcProducing = optionalChild("mcProducing");

    KrItemFactoryItemTypeData _data;
    bool _isSetUp = false;
    int32_t _secondsToken = -1;
};
