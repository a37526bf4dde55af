#pragma once

#include "client/common/KrBaseClass.h"
#include "client/items/IKrItemProperty.h"

class KrItemData;
class KrMechStructure;

/// The figures of an item, or the totals of a mech, as a grid of rows; compared with another item, the rows also show what is gained:
///
///     const auto panel = make<KrItemPropertiesPanel>();
///     panel->propertiesPerLine = 1;
///     panel->setPropetyViewCls<KrWorkshopItemProperty>(); // or a row of your own; without it, KrDefaultItemProperty
///     panel->show(*item);
class KrItemPropertiesPanel final : public KrBaseClass {
public:
    KrItemPropertiesPanel();
    ~KrItemPropertiesPanel() override;

    int32_t propertiesPerLine = 2;
    ItemPropertyClass propetyViewCls; ///< makes the rows
    template<class Row> void setPropetyViewCls() {
        propetyViewCls = [] { return make<Row>(); };
    }

    void show(const KrItemData& item) { showDifference(item, item, false); }
    void showDifference(const KrItemData& item, const KrItemData& other, bool onlyDifferences = true);
    void showMech(const KrMechStructure& mech); ///< one of the user's
    void reset();
    uint32_t propertiesCount() const { return _propertiesCounter; } ///< rows of the last item, with its message

    std::string getPropText(std::string_view key) const; ///< the name of a figure

private:
    struct PropertyToAddData;
    std::vector<PropertyToAddData> plan(const KrItemData& item, const KrItemData& other, bool onlyDifferences) const;
    void addProperty(const PropertyToAddData& property, const KrItemData& item, const KrItemData& other);
    void place(const Ref<IKrItemProperty>& row);

    struct Shown {
        int32_t itemID, otherItemID;
        bool onlyDifferences;
        bool operator==(const Shown&) const = default;
    };
    std::optional<Shown> _shown;
    uint32_t _propertiesCounter = 0;
    double propYJumpReduction = 0;
};
