#pragma once

#include "client/utils/TextOriginState.h"
#include "runtime/base/WeakMap.h"
#include "runtime/display/Clip.h"
#include "runtime/text/TextField.h"

/// Base of every visual component: a designed clip that can put texts into its fields, fitted for the language, without their layout
/// drifting.
class KrClip : public Clip {
protected:
    static constexpr double SIZE_KEEP_CURRENT = -1;

    KrClip();
    ~KrClip() override;

    /// Sets a text (markup when it holds "<" and ">") and fits it into the field's first layout. Size 0 is the language's own size.
    void updateTextAndFormat(TextField& field, std::string_view text, double size = SIZE_KEEP_CURRENT, bool resetOrigin = false,
                             bool forceHtml = false, std::string_view font = "");
    /// The same for a marked-up text that becomes smaller than designed where it is too long. Blank rows around it don't count.
    void updateTextInBox(TextField& field, std::string_view text);                   ///< in the middle of the field's first box
    double updateTextAndFit(TextField& field, std::string_view text, double height); ///< answers how high its rows are
    static void placeRows(TextField& field, double y);                               ///< puts its first row there
    void updateTextColor(TextField& field, Colour colour); ///< counts from the field's next `updateTextAndFormat` on
    const TextOriginState* getTextOriginState(const TextField& field) const;
    void updateTextAndFormatUnlocalized(TextField& field, std::string_view text);

private:
    WeakMap<TextField, TextOriginState> _origins;
};
