#include "client/battle/KrMechBattleData.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechChargeEngine.h"
#include "client/mech/view/MechDecals.h"
#include "client/mech/view/MechEntries.h"
#include "client/mech/view/MechEquipping.h"
#include "client/mech/view/MechFinishes.h"
#include "client/mech/view/MechGlows.h"
#include "client/mech/view/MechHarpoon.h"
#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechJumps.h"
#include "client/mech/view/MechMelee.h"
#include "client/mech/view/MechShield.h"
#include "client/mech/view/MechShutdown.h"
#include "client/mech/view/MechTeases.h"
#include "client/mech/view/MechWalk.h"
#include "client/mech/view/MechWeapons.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"
#include "runtime/clips/Library.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/PictureNode.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Loop.h"
#include "runtime/value/Numbers.h"

#include <iostream>
#include <sstream>

namespace {
using View = KrMechView;
using Slots = KrMechStructure;
constexpr double GROUND = 30, MILLISECONDS_PER_TICK = 1000 / 35.;
constexpr Size CELL{230, 225};
constexpr int MOMENTS = 8, LONGEST = 200;

const std::map<std::string_view, std::function<void(View&)>> MOTIONS{
    {"breathe", [](View&) {}},
    {"walk", [](View& mech) { mech.walk->walkForward(1, true); }},
    {"walkBack", [](View& mech) { mech.walk->walkBackwards(1, true); }},
    {"limp",
     [](View& mech) {
         mech.walk->activateLimping();
         mech.walk->walkForward(1, true);
     }},
    {"wheels", [](View& mech) { mech.walk->activateWheelsAnimation(); }},
    {"bump", [](View& mech) { mech.hits->activateBumpAnimation(true); }},
    {"hit", [](View& mech) { mech.hits->activateGetHitAnimation(true, false, false); }},
    {"pushed", [](View& mech) { mech.hits->activateGetPushedAnimation(false); }},
    {"recoil", [](View& mech) { mech.weapons->addWeaponFeedback(Slots::SIDE_WEAPON, 1, 5, 0); }},
    {"barrel", [](View& mech) { mech.weapons->activateMachineGunBarrel(Slots::SIDE_WEAPON_1); }},
    {"handle", [](View& mech) { mech.weapons->activateShotgunHandle(Slots::SIDE_WEAPON_1); }},
    {"aim", [](View& mech) { mech.weapons->setWeaponFiringAngle(Slots::SIDE_WEAPON, 3, -25, 8); }},
    {"grenade", [](View& mech) { mech.weapons->activateGrenadeLauncher(Slots::TOP_WEAPON_1); }},
    {"glow",
     [](View& mech) {
         for (const std::string_view slot : {Slots::SIDE_WEAPON_1, Slots::SIDE_WEAPON_3, Slots::TOP_WEAPON_1, Slots::LEG})
             mech.glows->activateWeaponGlow(slot);
     }},
    {"tint", [](View& mech) { mech.glows->addItemStaticGlowToEntireMech("lightGreen"); }},
    {"sword", [](View& mech) { mech.melee->activateSword(3); }},
    {"rearSword", [](View& mech) { mech.melee->activateSword(2); }},
    {"wand", [](View& mech) { mech.melee->activateWand(3); }},
    {"stomp", [](View& mech) { mech.melee->activateStomp(); }},
    {"harpoon", [](View& mech) { mech.harpoon->launchHarpoon("regular", 260, 200, "left", make<KrMechBattleData>(), {}, {}); }},
    {"shield", [](View& mech) { mech.shield->activateShield_mobile("energy"); }},
    {"charge", [](View& mech) { mech.chargeEngine->activateChargeEngine({}, {}); }},
    {"crouch", [](View& mech) { mech.jumps->activateCrouchBeforeJump({}); }},
    {"fireJump",
     [](View& mech) {
         mech.jumps->activateFireJump(-60, {}, {});
         mech.jumps->allowFireJumpLanding();
     }},
    {"shutdown", [](View& mech) { mech.shutdown->activateShutdown(); }},
    {"rise", [](View& mech) { mech.shutdown->deactivateShutdown(); }},
    {"overheat", [](View& mech) { mech.shutdown->activateOverheat(10, {}); }},
    {"defeat", [](View& mech) { mech.shutdown->activateDefeated(); }},
    {"entry1", [](View& mech) { mech.entries->activateEntry1(true, {}); }},
    {"entry2", [](View& mech) { mech.entries->activateEntry2(true, {}); }},
    {"entry3", [](View& mech) { mech.entries->activateEntry3({}); }},
    {"entry4", [](View& mech) { mech.entries->activateEntry4({}); }},
    {"exit", [](View& mech) { mech.entries->activateExit1({}); }},
    {"leap", [](View& mech) { mech.finishes->activateFinish1(mech.x() + 60, {}); }},
    {"dash", [](View& mech) { mech.finishes->activateFinish7(3, mech.x() + 60, {}); }},
    {"damage", [](View& mech) { mech.decals->addDamageDecals(0); }},
    {"equip", [](View& mech) { mech.equipping->activateEquipmentAnimation(Slots::TORSO, 0, true); }},
    {"unequip", [](View& mech) { mech.equipping->activateUnequipAnimation(Slots::TORSO, 0, true); }},
};

std::function<void(View&)> findMotion(const std::string& name) {
    if (name.starts_with("tease"))
        return [number = uint32_t(std::stoi(name.substr(5)))](View& mech) { mech.teases->activateTease(number); };
    const auto found = MOTIONS.find(name);
    if (found != MOTIONS.end()) return found->second;
    std::string names;
    for (const auto& [known, motion] : MOTIONS) names += std::string(known) + " ";
    throw std::runtime_error("tools/strip MOTION[:TICK,TICK,...]... OUT.png, with " + names + "tease1 to tease12");
}

/// Two mechs of different size and build.
struct Build {
    double size;
    std::map<std::string_view, std::string_view> pictures;
};
const Build BUILDS[]{{0.7,
                      {{Slots::TORSO, "torso1"},
                       {Slots::LEG, "leg1"},
                       {Slots::SIDE_WEAPON_1, "machineGun3"},
                       {Slots::SIDE_WEAPON_2, "cannon2"},
                       {Slots::SIDE_WEAPON_3, "sword2"},
                       {Slots::TOP_WEAPON_1, "grenadeLauncher2"},
                       {Slots::CHARGE, "charge1"}}},
                     {0.9,
                      {{Slots::TORSO, "torso6"},
                       {Slots::LEG, "leg4"},
                       {Slots::SIDE_WEAPON_1, "shotgun2"},
                       {Slots::SIDE_WEAPON_2, "sword4"},
                       {Slots::SIDE_WEAPON_3, "hammer1"},
                       {Slots::SIDE_WEAPON_4, "laser2"},
                       {Slots::TOP_WEAPON_1, "rocketLauncher5"},
                       {Slots::TOP_WEAPON_2, "rocketLauncher2"}}}};

int32_t addItem(std::string_view slot, std::string_view picture) {
    RecordTable<KrItemData>& catalogue = KrDataManager::gi()->itemsDB;
    const auto item = make<KrItemData>();
    item->itemID = int32_t(catalogue.size()) + 1;
    item->type = slot.starts_with(Slots::SIDE_WEAPON) ? Slots::SIDE_WEAPON : slot.starts_with(Slots::TOP_WEAPON) ? Slots::TOP_WEAPON : slot;
    item->setGrp(picture);
    catalogue.set(item->itemID, item);
    return item->itemID;
}

/// A mech on its ground, and a picture of each moment.
class Row {
public:
    explicit Row(const Build& build) {
        constexpr uint32_t NOBODY = 100;
        Slots mech(Slots::ITEM_TYPE_ITEM_ID);
        mech.initialize(NOBODY, 0);
        for (const auto& [slot, picture] : build.pictures) mech.setSlot(slot, uint32_t(addItem(slot, picture)));
        _view->useLegsShadow = _view->useDamageDecals = true;
        _view->initialize(NOBODY, "battle", Slots::ITEM_TYPE_ITEM_ID, build.size, true);
        _view->buildMech(mech);
        _view->walk->setWalkingParameters(40, 18);
        _view->hits->setBumpParameters();
        _view->hits->setGetHitParameters(5, 5);
        _view->breathing->activateBreathing();
        _view->setX(CELL.width / 2 - 20);
        _view->resetYPos();
        _field->graphics().fill(0xC9AE8C).rect(0, -CELL.height + GROUND, CELL.width, CELL.height);
        _field->graphics().fill(0x9A7B5B).rect(0, 0, CELL.width, GROUND);
        _field->addChild(_view);
    }
    View& mech() { return *_view; }
    Ref<PictureNode> moment() const {
        const auto picture = make<Picture>(int(CELL.width), int(CELL.height));
        picture->draw(*_field, {1, 0, 0, 1, 0, CELL.height - GROUND});
        return make<PictureNode>(picture);
    }

private:
    const Ref<View> _view = make<View>();
    const Ref<Container> _field = make<Container>();
};

void tick(Row& row) {
    row.mech().onEnterFrameTrigger();
    KrEffecstManager::gi()->onEnterFrameTrigger();
    Loop::current().advance(MILLISECONDS_PER_TICK);
}

/// Evenly over what it takes.
std::vector<int> momentsOf(const std::function<void(View&)>& motion) {
    int length = 0;
    for (const Build& build : BUILDS) {
        Row row(build);
        motion(row.mech());
        int ticks = 0;
        while (ticks++ < LONGEST && !row.mech().getActiveAnimations().empty()) tick(row);
        length = std::max(length, ticks);
    }
    if (length <= 1 || length > LONGEST) length = 80;
    std::vector<int> moments;
    for (int i = 0; i < MOMENTS; ++i) moments.push_back(1 + i * (length - 1) / (MOMENTS - 1));
    return moments;
}

/// A motion, or one with its moments: "sword", "sword:1,7,13".
void draw(const std::string& wish, Container& sheet) {
    const std::string name = wish.substr(0, wish.find(':'));
    const auto motion = findMotion(name);
    std::vector<int> moments;
    std::istringstream ticks(wish.size() > name.size() ? wish.substr(name.size() + 1) : "");
    for (std::string tick; std::getline(ticks, tick, ',');) moments.push_back(std::stoi(tick));
    if (moments.empty()) moments = momentsOf(motion);
    for (const Build& build : BUILDS) {
        const double y = sheet.height();
        Row row(build);
        motion(row.mech());
        int now = 0;
        for (size_t i = 0; i < moments.size(); ++i) {
            for (; now < moments[i]; ++now) tick(row);
            const auto moment = row.moment();
            moment->setPosition(double(i) * (CELL.width + 2), y + 2);
            const auto label = make<TextField>();
            label->setDefaultFormat({"Open Sans Semibold", 12, 0});
            label->setAutoSize(Align::Left);
            label->setText(std::to_string(now) + (i == 0 ? "  " + name : ""));
            label->setPosition(moment->x() + 4, moment->y());
            sheet.addChild(moment);
            sheet.addChild(label);
        }
    }
}
}

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    try {
        if (words.size() < 2) findMotion("?");
        Loop loop(Loop::Time::Virtual);
        const Turn turn;
        const auto libraries = Library::openLoose("assets");
        seedChance(1);
        KrDataManager& data = *KrDataManager::gi();
        data.initialize();
        data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
        data.playersProfile.at(data.player1PlayerID) = make<KrPlayerProfile>();
        data.myProfile()->setSetting("particles", 3);
        KrEffecstManager::gi()->initialize();
        const auto sheet = make<Container>();
        for (size_t i = 0; i + 1 < words.size(); ++i) draw(words[i], *sheet);
        const auto picture = make<Picture>(int(sheet->width()), int(sheet->height()));
        picture->draw(*sheet);
        picture->save(words.back());
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
