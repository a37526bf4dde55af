#pragma once

#include "client/common/ManagerAccess.h"
#include "client/items/IKrItemProperty.h"
#include "client/kit/widgets/TextHolder.h"

/// "icon 10-15 Damage +2", in one line.
class KrDefaultItemProperty : public IKrItemProperty, protected ManagerAccess {
public:
    KrDefaultItemProperty();
    void initNameOnly(std::string_view text) override;
    void init(std::string_view icon, std::string_view name, const Figures& figures, bool isLong = false, bool divideBy10 = false,
              bool percentages = false, bool isNameOnly = false) override;

    static constexpr std::string_view WORSE = "FF6A48"; ///< the colour of a cost that rises
    static constexpr double ENDLESS = 999;              ///< the addon of a range without end
    static bool isEndless(const Figures& figures) { return figures.value == 0 && figures.addon == ENDLESS; }
    static std::string valueText(const Figures& figures, bool divideBy10 = false, bool percentages = false);
    static std::string gainText(const Figures& figures, bool divideBy10 = false, bool percentages = false); ///< "" when nothing rises

protected:
    double languageSize() const; ///< of the texts
    void showGain(const Figures& figures, bool divideBy10 = false, bool percentages = false);

    TextField& txtMain = child("txtMain");
    TextHolder* txtBonus = optionalChild("txtBonus");
    Node& iconSizer = child("iconSizer");
};
