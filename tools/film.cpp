/*
 * Fires a weapon on a Battlefield, draws the field at regular intervals into small pictures and
 * joins them to one that is saved. The field moves on only between the pictures, so each keeps its
 * own moment until the strip is drawn at the end.
 */
#include "client/battle/KrScreenBattle.h"
#include "robots/Battlefield.h"
#include "runtime/display/Picture.h"
#include "runtime/display/PictureNode.h"

#include <iostream>

namespace {
constexpr const char* USAGE =
    R"(Fires a weapon on the battlefield and draws what happens as a strip of pictures: tools/film ANIMATION OUT.png [EVERY] [FROM]

ANIMATION is a weapon's, as client/battle/WeaponAnimations.h names it. There is a picture EVERY so many ticks (3), the first at tick FROM (0).
)";
constexpr int COLUMNS = 3, ROWS = 5, GAP = 4;
constexpr double SCALE = 1.05;
constexpr Rect SHOWN{150, 170, 500, 210}; // of the stage

void film(const std::string& animation, const std::string& file, int every, int from) {
    Battlefield field(animation);
    field.fire();
    field.step(from);
    // The cast cuts off fractions: 525 by 220 for each picture.
    const int width = int(SHOWN.width * SCALE), height = int(SHOWN.height * SCALE);
    const auto strip = make<Container>();
    // Takes 15 pictures, row by row. With the usual 3 and 0 they show the ticks 0, 3 and so on up
    // to 42.
    for (int number = 0; number < COLUMNS * ROWS; ++number, field.step(every)) {
        const auto picture = make<Picture>(width, height);
        // Moves the corner of SHOWN to the picture's origin: x = 150 becomes 150 * 1.05 - 157.5 =
        // 0.
        picture->draw(field.battle(), Matrix{SCALE, 0, 0, SCALE, -SHOWN.x * SCALE, -SHOWN.y * SCALE});
        const auto shown = make<PictureNode>(picture);
        shown->setPosition((number % COLUMNS) * (width + GAP), (number / COLUMNS) * (height + GAP));
        strip->addChild(shown);
    }
    const auto whole = make<Picture>(COLUMNS * (width + GAP), ROWS * (height + GAP));
    whole->draw(*strip);
    whole->save(file);
}
}

int main(int count, char** arguments) {
    try {
        if (count < 3) throw std::runtime_error(USAGE);
        film(arguments[1], arguments[2], count > 3 ? std::stoi(arguments[3]) : 3, count > 4 ? std::stoi(arguments[4]) : 0);
        std::_Exit(0); // the program ends here, and nothing needs tidying up
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
