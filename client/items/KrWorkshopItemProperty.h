#pragma once

#include "client/common/ManagerAccess.h"
#include "client/items/IKrItemProperty.h"

/// The value above its name, beside an icon: narrow enough for two columns.
class KrWorkshopItemProperty : public IKrItemProperty, protected ManagerAccess {
public:
    KrWorkshopItemProperty();
    void initNameOnly(std::string_view text) override;
    void init(std::string_view icon, std::string_view name, const Figures& figures, bool isLong = false, bool divideBy10 = false,
              bool percentages = false, bool isNameOnly = false) override;

protected:
    double longerNames = 2; ///< names of long rows reach into the next column

private:
    void place(std::string_view icon, Point at, double size);

    TextField& txtValue = child("txtValue");
    TextField& txtName = child("txtName");
    TextField& txtMessage = child("txtMessage");
    Node& iconSizer = child("iconSizer");
};

/// The name and the value beside it, for a column of its own.
class KrWideItemProperty final : public KrWorkshopItemProperty {
public:
    KrWideItemProperty() { longerNames = 1.52; } // up to their short values
};
