/*
 * Draws words, and for sales a large number, onto news pictures in the language of each reader.
 * keyFor() remembers the words under a key that goes into the picture's address, and withWords()
 * looks them up by that key when the picture is wanted. So keyFor() has to come first; for an
 * unknown key the picture is returned unchanged.
 */
#include "localserver/menu/NewsPictures.h"

#include "runtime/display/Container.h"
#include "runtime/display/PictureNode.h"
#include "runtime/text/TextField.h"

namespace {
constexpr Colour INK = 0x1A1317, BONE = 0xFFF3D9, GOLD = 0xFFE07A;

/// No wider than the room for it, on the row that ends at `bottom`.
Ref<TextField> write(const std::string& words, Colour colour, double size, double room, double bottom) {
    constexpr double SMALLEST = 24, OUTLINE = 7;
    const auto text = make<TextField>();
    const auto format = [colour](double size) { return TextFormat{.font = "Bebas Neue", .size = size, .colour = colour, .bold = true}; };
    text->setDefaultFormat(format(size));
    text->setAutoSize(Align::Left);
    text->setText(words);
    // The text is set first at full size, since the size that fits the room is measured from it.
    text->setFormat(format(text->sizeForOneRow(room, SMALLEST)));
    // Has to follow the final size, because the height changes with it.
    text->setY(bottom - text->height());
    text->changeEffects([](Effects& effects) { effects.filters = {Filter::glow(INK, 1, OUTLINE, OUTLINE, 10)}; });
    return text;
}
}

std::string NewsPictures::keyFor(const std::string& words, const std::string& number) {
    // The same words and number give the same key, so asking again adds no second entry.
    const std::string key = std::to_string(std::hash<std::string>()(words + number)); // clients keep what they have by its address
    _words[key] = {words, number};
    return key;
}

Value::Bytes NewsPictures::withWords(const Value::Bytes& picture, const std::string& key) const {
    const auto found = _words.find(key);
    if (found == _words.end()) return picture;
    const auto drawn = make<Picture>(picture);
    // A picture 560 wide and 280 high has a margin of 20, words about 31 high with 520 of room,
    // and a number of size 100.
    const double width = drawn->width(), height = drawn->height(), margin = width / 28;
    const auto all = make<Container>();
    const auto words = write(found->second.words, BONE, height / 9, width - 2 * margin, height - margin / 4);
    words->setX((width - words->width()) / 2);
    all->addChild(words);
    if (!found->second.number.empty()) {
        // Ends at 84 percent of the height, which leaves the row below to the words.
        const auto number = write(found->second.number, GOLD, height / 2.8, width / 3, height * 0.84);
        number->setX(margin);
        all->addChild(number);
    }
    drawn->draw(*all);
    return drawn->png();
}
