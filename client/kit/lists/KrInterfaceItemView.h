#pragma once

#include "client/common/Operations.h"

/// A view that a `KrHorizontalItemsScroller` can show. It is a clip, too.
class KrInterfaceItemView {
public:
    virtual void setData(const Argument& data) = 0;
    virtual bool isEnabled() const = 0; ///< a tap on it counts
    virtual uint32_t ID() const = 0;
    virtual double getItemWidth() const = 0;
    virtual double getItemHeight() const = 0;
    virtual void removeMe() = 0;

protected:
    ~KrInterfaceItemView() = default;
};
