#pragma once

#include "client/upgrade/KrUpgradeBasePanel.h"

class KrItemData;
class KrPlayerItemData;

/// What the panels have in common: the target burns in the furnace, and the sources lie in the order of their choice.
class SourcesPanel : public KrUpgradeBasePanel {
public:
    SourcesPanel();

    std::vector<uint32_t> getSourcePlayerItemIDs() const final { return _sources; }
    uint32_t getNumOfSource() const final { return uint32_t(_sources.size()); }
    bool isSourceEmpty() const final { return _sources.empty(); }
    bool isItemInSource(uint32_t playerItemID) const final;
    void addToSource(uint32_t playerItemID) override;
    void removeFromSource(uint32_t playerItemID) final;
    void setTarget(uint32_t playerItemID) final;
    uint32_t targetItemPlayerItemID() const final { return _target; }
    void reset() final;
    std::optional<KrItemUpgradeData> getUpgardedData() const final;

protected:
    virtual void showTarget(const KrPlayerItemData&) {} ///< a new one, still without sources
    virtual void showSources() = 0;                     ///< whenever they have changed
    virtual bool ascends() const { return false; }
    void removeAll();
    void refresh(); ///< cost, colour and what the panel shows

    Ref<KrPlayerItemData> target() const;
    Ref<KrItemData> targetItem() const;
    int32_t sourcePower() const;
    uint32_t colorKit() const;   ///< among the sources, or 0
    uint32_t paint() const;      ///< of the last colour kit, else its own; 0 where its level decides
    Point placeOfTarget() const; ///< on the stage
    double sizeOfTarget() const { return std::max(mcTargetSizer.width(), mcTargetSizer.height()); }
    void openBoostResult();
    void confirmBoostResult();
    Ref<Container> pictureOf(uint32_t playerItemID, double width, double height, uint32_t paint = 0) const;
    void flare(); ///< the fire takes something

private:
    void targetClicked();
    void showPicture();

    TextField& txtName = child("txtName");
    Container& mcTarget = child("mcTarget");
    Node& mcTargetSizer = child("mcTargetSizer");
    Node& mcTargetHitArea = child("mcTargetHitArea");
    Node& mcFire = child("mcFire");
    Node& mcHeat = child("mcHeat");

    uint32_t _target = 0;
    std::vector<uint32_t> _sources;
};
