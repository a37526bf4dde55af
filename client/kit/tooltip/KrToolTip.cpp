/*
 * Builds the tooltip for a type and keeps it beside the pointer. Showing looks up the content,
 * stacks title, lines and explanation from top to bottom, and then places the finished holder. The
 * texts widen _width as they are added, and the background is made from it at the end. The frame
 * trigger only acts while a tooltip is shown and may follow the pointer.
 */
#include "client/kit/tooltip/KrToolTip.h"

#include "client/kit/tooltip/ToolTipContent.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenLayers.h"
#include "client/utils/OvLogger.h"
#include "client/utils/TextUtils.h"
#include "runtime/display/Stage.h"

namespace {
constexpr double MARGIN = 11, TITLE_HEIGHT = 30, LINE_HEIGHT = 21, GAP_HEIGHT = 8;
constexpr double ICON_SIZE = 20, ICON_DISTANCE = 3, LONGEST_ROW = 280;
constexpr Colour TEXT_COLOUR = 0xFFF3D9;
constexpr double POINTER_DISTANCE = 30, LONGEST_WAY = 50;

TextFormat displayFormat(double size) {
    const std::string font(TextUtils::getTextFont_short());
    // Bold is set for "_sans" alone; other fonts are used as they are.
    return {.font = font, .size = size, .colour = TEXT_COLOUR, .bold = font == "_sans"};
}
const TextFormat EXPLANATION{.font = "Open Sans Semibold", .size = 14, .colour = TEXT_COLOUR};
}

void KrToolTip::initialize() {
    OvLogger::log("KrToolTip initialized");
    generateSingletonClassesPointers("tooltip");
}

// The order counts: place() measures the holder, so it has to be filled by then. _shownAt keeps
// where the pointer was, for the distance check in onEnterFrameTrigger.
void KrToolTip::showToolTip(std::string_view type, std::string_view text, int64_t id1, int64_t) {
    currentTooltipType = type;
    fill(toolTipOf(type, std::string(text), id1));
    addChild(mcMainHolder);
    _shownAt = pointer();
    place();
}

void KrToolTip::hideToolTip() {
    currentTooltipType.clear();
    mcMainHolder->removeFromParent();
    // Falls back to false with each hiding, so following the pointer has to be allowed anew for
    // the next tooltip.
    allowRepositionForMobile = false;
}

// Content.

void KrToolTip::fill(const ToolTipContent& content) {
    mcMainHolder->removeChildren();
    // Otherwise a narrow tooltip would keep the width of a wider one before it.
    _width = 0;
    double y = MARGIN - 2;
    const bool hasTitle = !content.title.empty();
    if (hasTitle) {
        addText(content.title, {MARGIN, 6}, displayFormat(18));
        // With a title and two lines, y goes from 36 over 57 to 78, and the background becomes 78
        // + 11 - 2 = 87 high.
        y = TITLE_HEIGHT + 6;
    }
    for (const auto& line : content.lines) {
        if (!line.isGap()) addLine(line.icons, line.text, y);
        y += line.isGap() ? GAP_HEIGHT : LINE_HEIGHT;
    }
    if (!content.explanation.empty()) y += addText(content.explanation, {MARGIN, y - 1}, EXPLANATION);

    const char* background = hasTitle ? "mcToolTipBackground_titled" : "mcToolTipBackground";
    // Made last, when width and height are known, but put at index 0 so that it lies behind the
    // texts and icons.
    mcMainHolder->addChildAt(makeClip(background, _width + MARGIN, y + MARGIN - 2), 0);
}

void KrToolTip::addLine(const std::vector<std::string>& icons, const std::string& text, double y) {
    double x = MARGIN;
    for (const std::string& name : icons) {
        const auto icon = externalAssetsM->getAsset("general", name, ICON_SIZE, ICON_SIZE);
        icon->setPosition(x, y + 1);
        mcMainHolder->addChild(icon);
        x += ICON_SIZE + ICON_DISTANCE;
    }
    // Text after one icon starts at 11 + 23 + 3 = 37, after two at 60, and without icons at the
    // margin of 11.
    addText(text, {x + (icons.empty() ? 0 : ICON_DISTANCE), y}, displayFormat(16));
}

/// Long ones take several rows. Answers how high they are.
double KrToolTip::addText(const std::string& text, Point at, const TextFormat& format) {
    const auto field = make<TextField>();
    field->setDefaultFormat(format);
    field->setAutoSize(Align::Left);
    field->setMarkup(TextUtils::brightenMarkup(text));
    // The field first grows with its text, which tells how long a single row would be; only beyond
    // 280 is it given a fixed width and wrapped.
    if (field->textWidth() > LONGEST_ROW) {
        field->setWraps(true);
        field->setWidth(LONGEST_ROW);
        TextUtils::balanceRows(*field);
    }
    field->setPosition(at);
    mcMainHolder->addChild(field);
    // Taken after wrapping and including the left offset, so that _width is the right edge of the
    // widest text so far.
    _width = std::max(_width, at.x + field->textWidth() + 2);
    return field->textHeight();
}

// Place.

Point KrToolTip::pointer() const { return screensM->screenLayers->stagePointer->pointer(); }

/// Right of and below the pointer, as far as there is room.
void KrToolTip::place() {
    const Point at = pointer();
    const double width = mcMainHolder->width(), height = mcMainHolder->height();
    double x = at.x + POINTER_DISTANCE, y = at.y + POINTER_DISTANCE;
    const bool isTooFarRight = x + width > STAGE_WIDTH, isTooLow = y + height > STAGE_HEIGHT;
    // If it is also too low, it moves to the left of the pointer, since shifting it both up and
    // left could cover the pointer. With the pointer at 700 and a width of 200 it then starts at
    // 470. Otherwise it just ends at the stage's right edge.
    if (isTooFarRight) x = isTooLow ? at.x - POINTER_DISTANCE - width : STAGE_WIDTH - width;
    if (isTooLow) y = STAGE_HEIGHT - height;
    // The limit of 0 comes last, so a tooltip larger than the stage loses its right or lower end
    // and keeps its beginning.
    mcMainHolder->setPosition(std::max(x, 0.0), std::max(y, 0.0));
}

void KrToolTip::onEnterFrameTrigger() {
    if (!allowRepositionForMobile || currentTooltipType.empty()) return;
    place();
    const Point at = pointer();
    // Counted in a straight line from where it was shown: 30 across and 40 down make exactly 50
    // and still keep it.
    if (std::hypot(at.x - _shownAt.x, at.y - _shownAt.y) > LONGEST_WAY) hideToolTip();
}
