/*
 * Declares one item of a horizontal row. The row hands it a group through setData and asks it for
 * its size and ID, and the private methods draw the rank, the boxes and the height of the stand.
 */
#pragma once

#include "client/common/KrBaseClass.h"
#include "client/kit/lists/KrInterfaceItemView.h"

class KrLadderSeasonEndRewardData;

/// A group of ladder ranks and the boxes that it gets at the season's end, as a stand: the better the ranks, the higher.
class KrLadderSeasonEndRewardView final : public KrBaseClass, public KrInterfaceItemView {
public:
    KrLadderSeasonEndRewardView();
    void setData(const Argument& data) override;
    bool isEnabled() const override { return true; }
    uint32_t ID() const override { return _ID; }
    // Width and height come from a sizer node, so boxes added to the holders don't by themselves
    // change the size that the list is told.
    double getItemWidth() const override { return mcSizer_fullSize.width(); }
    double getItemHeight() const override { return mcSizer_fullSize.height(); }
    // Left empty, so a call to remove the item has no effect on it.
    void removeMe() override {}

private:
    void showRank(uint32_t rank);
    void showBoxes(const KrLadderSeasonEndRewardData& group);
    void standLower(double height);

    Container& mcBackgroundImage = child("mcBackgroundImage");
    Container& mcRewardHolder = child("mcRewardHolder");
    Container& mcReflectionHolder = child("mcReflectionHolder");
    Node& mcReflectionFloor = child("mcReflectionFloor");
    Node& mcRays = child("mcRays");
    Node& mcGlow = child("mcGlow");
    Node& mcSizer_fullSize = child("mcSizer_fullSize");
    Node& mcSizer_rankIcon = child("mcSizer_rankIcon");
    TextField& txtLadderRank = child("txtLadderRank");
    uint32_t _ID = 0;
};
