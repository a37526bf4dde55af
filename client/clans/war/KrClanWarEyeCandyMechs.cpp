/*
 * Builds six decorative mechs from a fixed table, as three pairs of different size, and hangs each
 * in the holder for its depth. createMechs starts the builds, and a mech is placed when its build
 * calls back. The views stay listed until removeMechs takes them off.
 */
#include "client/clans/war/KrClanWarEyeCandyMechs.h"

#include "client/mech/view/KrMechView.h"
#include "client/mech/view/KrMechViewManualColors.h"

namespace {
using Mech = KrMechStructure;

struct Look {
    // The sign of x also decides the facing: a mech with a positive x is mirrored.
    double x, size;
    int32_t colorID;
    size_t holder; ///< from 0, the nearest
    std::array<uint32_t, 8> items;
};
constexpr std::array SLOTS{Mech::TORSO,         Mech::LEG,           Mech::SIDE_WEAPON_1, Mech::SIDE_WEAPON_2,
                           Mech::SIDE_WEAPON_3, Mech::SIDE_WEAPON_4, Mech::TOP_WEAPON_1,  Mech::TOP_WEAPON_2};
// clang-format off
constexpr Look MECHS[]{
    {-180, 0.4, 520, 2, {29905, 7761,  29177, 17940, 17380, 26525, 19540, 20260}},
    { 180, 0.4, 520, 2, {21590, 10640, 18060, 15580, 25253, 30431, 19420, 20710}},
    {-250, 0.5, 521, 1, {21590, 25915, 25483, 17640, 18470, 18800, 19680, 27165}},
    { 250, 0.5, 521, 1, {22790, 11590, 18330, 17940, 16480, 15880, 19540, 26735}},
    {-340, 0.6, 522, 0, {28043, 10980, 17850, 26405, 17230, 18940, 28166, 25343}},
    { 340, 0.6, 522, 0, {22340, 10980, 18240, 17230, 17850, 26145, 20500, 20120}},
};
// clang-format on
}

KrClanWarEyeCandyMechs::KrClanWarEyeCandyMechs() { generateSingletonClassesPointers(); }
KrClanWarEyeCandyMechs::~KrClanWarEyeCandyMechs() = default;

void KrClanWarEyeCandyMechs::createMechs(const Holders& holders) {
    for (const Look& look : MECHS) {
        const auto structure = make<Mech>(Mech::ITEM_TYPE_ITEM_ID);
        for (size_t i = 0; i < SLOTS.size(); ++i) structure->setSlot(SLOTS.at(i), look.items.at(i));
        const auto colours = make<KrMechViewManualColors>();
        colours->setSpecificColorForAll(look.colorID);
        const auto view = make<KrMechView>();
        view->initialize(0, "hanger", Mech::ITEM_TYPE_ITEM_ID, look.size);
        // Only the sign changes, so the mech keeps the size that initialize has given it.
        if (look.x > 0) view->setMechHorizontalScale(-view->scaleX());
        view->setManualColors(colours);
        // Listed before the build starts, so that removeMechs also reaches a view whose build
        // hasn't called back yet.
        _mechs.push_back(view);
        // The callback holds its own references to view and holder, so both still exist however
        // late it runs.
        view->buildMech(*structure, [view, x = look.x, holder = Ref(holders.at(look.holder))] {
            // The holder's scale is divided out to keep the distance on the screen: at a scale of
            // 2, -340 is set as -170.
            view->setX(x / holder->scaleX()); // however large they are
            view->resetYPos();
            holder->addChild(view);
        });
    }
}

void KrClanWarEyeCandyMechs::removeMechs() {
    for (const auto& mech : std::exchange(_mechs, {})) mech->removeMe();
}
