#pragma once

#include "client/common/ManagerAccess.h"
#include "client/items/IKrItemProperty.h"

/// A figure of an item that has been transformed, with a mark when it has changed.
class KrTransformItemProperty final : public IKrItemProperty, protected ManagerAccess {
public:
    KrTransformItemProperty();
    void initNameOnly(std::string_view text) override;
    void init(std::string_view icon, std::string_view name, const Figures& figures, bool isLong = false, bool divideBy10 = false,
              bool percentages = false, bool isMessage = false) override;

private:
    TextField& txtMain = child("txtMain");
    Node& iconSizer = child("iconSizer");
    Node& mcNew = child("mcNew");
};

/// A figure before and after a transformation. One that is missing on a side leaves that side empty.
class KrTransformItemPreviewProperty final : public IKrItemProperty, protected ManagerAccess {
public:
    KrTransformItemPreviewProperty();
    void initNameOnly(std::string_view) override;
    void init(std::string_view icon, std::string_view name, const Figures& figures, bool isLong = false, bool divideBy10 = false,
              bool percentages = false, bool isMessage = false) override;

private:
    void showSide(TextField& field, const Node& iconSizer, std::string_view icon, std::string_view name, double value, double addon);

    TextField& txtOld = child("txtOld");
    TextField& txtNew = child("txtNew");
    Node& iconOldSizer = child("iconOldSizer");
    Node& iconNewSizer = child("iconNewSizer");
    Node& mcArrow = child("mcArrow");
};
