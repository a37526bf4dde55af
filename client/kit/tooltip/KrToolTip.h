#pragma once

#include "client/common/KrBaseClass.h"

struct ToolTipContent;

/// The one tooltip, reached as `tooltip`. It lies above all screens, beside the pointer.
class KrToolTip final : public KrBaseClass, public Singleton<KrToolTip> {
public:
    static constexpr std::string_view TEXT_DAMAGE_ENERGY_COLOR = "0096FF", TEXT_DAMAGE_HEAT_COLOR = "FF6600";

    void initialize();

    /// Of a type that a feature has (`grep -r ToolTipType client`), such as "inventory" with an owned item; or "regularText" with a text.
    void showToolTip(std::string_view type, std::string_view text, int64_t id1 = -1, int64_t id2 = -1);
    void hideToolTip();
    void onEnterFrameTrigger();

    std::string currentTooltipType;        ///< "" while hidden
    bool allowRepositionForMobile = false; ///< follows the pointer, and hides after a way
    const Ref<Container> mcMainHolder = make<Container>();

private:
    void fill(const ToolTipContent& content);
    void addLine(const std::vector<std::string>& icons, const std::string& text, double y);
    double addText(const std::string& text, Point at, const TextFormat& format);
    Point pointer() const;
    void place();

    double _width = 0; // of the texts
    Point _shownAt;
};
