#pragma once

#include "client/common/Handler.h"
#include "client/kit/buttons/KrBasicButton.h"

#include <array>

struct KrBaseBuildingStructureData;

/// The ring of actions that opens around a place of the base. It only reports which one was tapped, by the name of its button.
class KrBaseBuildingFlowerMenu final : public KrClip {
public:
    static constexpr std::string_view BTN_INFO = "btnInfo", BTN_COLLECT_GOLD = "btnCollectGold", BTN_COLLECT_ITEMS = "btnCollectItems",
                                      BTN_BUILD = "btnBuild", BTN_BUILD_DISABLED = "btnBuildDisabled", BTN_PRODUCE = "btnProduce",
                                      BTN_PRODUCE_DISABLED = "btnProduceDisabled", BTN_UPGRADE = "btnUpgrade",
                                      BTN_UPGRADE_DISABLED = "btnUpgradeDisabled", BTN_SKIP = "btnSkip";

    KrBaseBuildingFlowerMenu();
    void init(Handler<std::string_view> clicked);
    void open(Point at, const KrBaseBuildingStructureData& data);
    void refresh(const KrBaseBuildingStructureData& data); ///< where it is, with what can be done by now
    void showSkipPrice(uint32_t tokens);                   ///< it falls every minute
    void close() { setVisible(false); }

    KrBasicButton& button(std::string_view name) const { return child(name); }
    Point getButtonOriginPos(std::string_view name) const; ///< where it was designed

private:
    static constexpr std::array ALL_BUTTONS{
        BTN_INFO,    BTN_COLLECT_GOLD,     BTN_COLLECT_ITEMS, BTN_BUILD, BTN_BUILD_DISABLED, BTN_PRODUCE, BTN_PRODUCE_DISABLED,
        BTN_UPGRADE, BTN_UPGRADE_DISABLED, BTN_SKIP};
    Point getDynamicButtonOriginPos(size_t slot) const;
    void buttonClicked(const Event& event);

    Container& mcShadow = child("mcShadow");
    std::array<Point, ALL_BUTTONS.size()> _designed;
    Handler<std::string_view> _clicked;
};
