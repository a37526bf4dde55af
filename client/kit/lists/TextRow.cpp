/*
 * Fills in a row design and turns it into a list cell. The write methods and the two add methods
 * first put texts and pictures into the places the design names; makeCell then hands the direct
 * text children and the collected pictures to one bitmap, and the loaded clips to the cell. Since
 * makeCell empties both picture lists, everything has to be in the row before it is called.
 */
#include "client/kit/lists/TextRow.h"

#include "client/items/KrItem.h"
#include "client/kit/lists/KrTileListItem.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/utils/ColourText.h"
#include "runtime/display/Graphics.h"
#include "runtime/text/Markup.h"

namespace {
const ClipClass<TextRow> TEXT_ROW;

/// Into the middle, as large as there is room, wherever the picture has its origin.
void putAt(Clip& picture, const Node& sizer) {
    // A zero width or height would also make the scale below a division by zero.
    if (picture.width() <= 0 || picture.height() <= 0) return; // there is nothing to be seen
    // The sizes include the present scale, so the quotient is only a factor on it. A picture of 80
    // x 80 at scale 1 in a sizer of 40 x 20 gets min(0.5, 0.25) = 0.25 and is drawn 20 x 20.
    picture.setScale(std::min(sizer.width() / picture.width(), sizer.height() / picture.height()) * picture.scaleX());
    // Measured after scaling, because the scale also shifts what is drawn relative to the origin.
    const Rect drawn = picture.bounds(picture.parent());
    picture.moveBy(sizer.x() + (sizer.width() - drawn.width) / 2 - drawn.x, sizer.y() + (sizer.height() - drawn.height) / 2 - drawn.y);
}
}

Ref<TextRow> TextRow::make(std::string_view design) {
    const Ref<Clip> clip = makeClip(design);
    // A design of another class ends in std::bad_cast here, since the cast is to a reference.
    return Ref<TextRow>(&dynamic_cast<TextRow&>(*clip));
}

void TextRow::write(std::string_view field, std::string_view text, double fontSize) { updateTextAndFormat(child(field), text, fontSize); }

void TextRow::writeName(std::string_view field, std::string_view name, std::string_view colour) {
    constexpr double SMALLEST_SIZE = 10;
    TextField& text = child(field);
    // The name is escaped before the colour goes around it, so its own characters stay text while
    // the colour still works as markup.
    const std::string plain = escapeMarkup(name), markup = colour.empty() ? plain : coloured(colour, plain);
    updateTextAndFormat(text, markup, SIZE_KEEP_CURRENT, false, true);
    const double fitting = text.sizeForOneRow(text.width(), SMALLEST_SIZE);
    // Only shrinks: a name that fits keeps its size, and so does a field whose format has no size,
    // as nothing is below 0.
    if (fitting < text.format().size.value_or(0)) updateTextAndFormat(text, markup, fitting, false, true);
}

void TextRow::addPicture(std::string_view sizer, const Ref<Clip>& picture) {
    addChild(picture);
    putAt(*picture, child(sizer));
    // A bare pointer is enough, because the row holds the picture as its child.
    _pictures.push_back(picture.get());
}

// The picture doesn't become a child of the row, which keeps it out of the bitmap; the list holds
// it until makeCell passes it on to the cell.
void TextRow::addLoaded(std::string_view sizer, const Ref<Clip>& picture) {
    putAt(*picture, child(sizer));
    _loaded.push_back(picture);
}

std::vector<TextField*> TextRow::texts() const {
    std::vector<TextField*> texts;
    for (const auto& child : children())
        if (auto* text = dynamic_cast<TextField*>(child.get())) texts.push_back(text);
    return texts;
}

// Relies on the row being the first child of the item's group; a first child of another type
// throws std::bad_cast.
TextRow& TextRow::of(const KrTileListItem& cell) { return dynamic_cast<TextRow&>(*cell.item()->itemGrp->children().front()); }

void TextRow::drawTexts(std::string_view key) {
    generateSingletonClassesPointers();
    screensM->screenBitmaps->createMultipleTextsBitmap(key, texts(), " ", *this);
}

Ref<KrTileListItem> TextRow::makeCell(int64_t id, double width, double height) {
    const auto frame = ::make<Clip>(); // what stands out of the row doesn't count
    frame->graphics().fill(0, 0).rect(0, 0, width, height);
    const auto item = ::make<KrItem>();
    item->initialize(id, width, height, frame);
    frame->addChild(this);
    item->createAssetsBitmap(texts(), std::exchange(_pictures, {}), *this, true);
    const auto cell = ::make<KrTileListItem>();
    cell->initialize(width, height, item);
    cell->itemsThatNeedsAddingAndRemoving = std::exchange(_loaded, {});
    return cell;
}
