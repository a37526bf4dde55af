"""The catalogue: every part of a mech and every item, each a family with a few numbers."""
import effects
from itemkit import *
from torsos import *
from legs import *
from weapons import *
from drones import *
from gear import *
from chests import *


# ---- whole mechs

def pieces(color, torso, leg, sides=(), tops=(), hat=None, far_leg=None):
    """What moves by itself in a mech, from back to front. Every part hangs with its own anchor on one of the torso's.
    Odd weapons are near, even ones far."""
    def hang(part, anchor, dark=0):
        if not part:
            return ""
        (x, y), (px, py) = torso.anchors[anchor], part.anchors.get("mcTorso", (0, 0))
        return f'<g transform="translate({n(x-px)} {n(y-py)})">{part.body(color, dark=dark)}</g>'
    sides, tops = [*sides, None, None, None, None], [*tops, None, None]
    return dict(
        farArms=hang(sides[1], "mcSide2", .4) + hang(sides[3], "mcSide4", .4) + hang(tops[1], "mcTop2", .4),
        farLeg=hang(far_leg or leg, "mcLeg2", .4),
        torso=torso.body(color) + hang(hat, "mcHat") + hang(tops[0], "mcTop1"),
        leg=hang(leg, "mcLeg1"),
        arms=hang(sides[0], "mcSide1") + hang(sides[2], "mcSide3"))


def mech(*parts):
    return "".join(pieces(*parts).values())


def ground(torso, leg):
    """How deep the soles stand below the torso's origin."""
    x, y, w, h = leg.view()
    return torso.anchors["mcLeg1"][1] - leg.anchors["mcTorso"][1] + y + h


# ---- the catalogue

SIDES = dict(
    cannon1=partial(parts.cannon, 96, 9, 0, 0),
    cannon2=partial(parts.cannon, 112, 11, 1, 18),
    cannon3=parts.cannon,
    cannon4=partial(parts.cannon, 136, 11, 2, 16, 2),
    cannon5=partial(side, barrel, 116, SLAB, bore=22, rings=0, muzzle=38),
    shotgun1=partial(side, pump, 86, barrels=1, bell=12),
    shotgun2=partial(side, pump, 98),
    shotgun3=partial(side, pump, 112, SLAB, barrels=3, bell=10),
    machineGun1=partial(side, gatling, 108),
    machineGun2=partial(side, gatling, 118, ROUND, tubes=4),
    machineGun3=partial(side, gatling, 130, SPUR, tubes=5, rounds=5),
    rocketLauncher1=partial(parts.rockets, 1, 24),
    rocketLauncher2=partial(parts.rockets, 2),
    rocketLauncher3=parts.rockets,
    rocketLauncher4=partial(parts.rockets, 4, 14),
    rocketLauncher5=partial(side, missile, 112),
    rocketLauncher6=partial(side, missile, 128, WEDGE, size=30),
    rocketLauncher7=partial(side, mortar, 46, BOX, tubes=1, bore=22),
    rocketLauncher8=partial(side, mortar, 50, SLAB),
    rocketLauncher9=partial(side, mortar, 62, SPUR, tubes=2, bore=22),
    grenadeLauncher1=partial(side, revolver, 90),
    grenadeLauncher2=partial(side, revolver, 100, WEDGE, drum=44, bore=20),
    grenadeLauncher3=partial(side, revolver, 112, SPUR, drum=50, bore=24),
    flameThrower1=partial(side, nozzle, 104, tanks=1),
    flameThrower2=partial(side, nozzle, 112, glow=COOL),
    flameThrower3=partial(side, nozzle, 122, WEDGE, glow=ACID),
    flameThrower4=partial(side, nozzle, 130, SPUR, tanks=3, glow=VOLT),
    laser1=partial(side, rails, 106, gap=9),
    laser2=partial(side, rails, 122, SLAB),
    laser3=partial(side, rails, 130, WEDGE, gap=15, clamps=3, glow=RED[::-1]),
    laser4=partial(side, dish, 94, ROUND),
    laser5=partial(side, dish, 106, SPUR, glow=RED[::-1]),
    blaster1=partial(parts.energy, 1, 18),
    blaster2=parts.energy,
    blaster3=partial(parts.energy, 4, 30, ACID),
    blaster4=partial(side, coil, 100, ROUND),
    blaster5=partial(side, coil, 120, SPUR, rings=5, tall=48, glow=VOLT),
    sword1=partial(blade, 96, 14, 0, ("#8F8984", "#D3CCC0")),
    sword2=partial(blade, 116, 18, 1),
    sword3=blade,
    sword4=partial(blade, 142, 0, 5, ("#1674C9", "#9BE6FF")),
    sword5=partial(side, chainsaw, 126),
    axe1=partial(side, buzz, 106, ROUND),
    axe2=partial(side, buzz, 122, SPUR, r=33),
    axe3=partial(side, axe, 118, WEDGE, edge=FIRE),
    hammer1=partial(side, hammer, 100),
    hammer2=partial(side, hammer, 114, ROUND, tall=68, wide=36, studs=2, hot=True),
    hand1=partial(side, claw, 104),
    hand2=partial(side, tentacle, 142, SPUR),
    hand3=partial(side, drill, 104),
    hand4=partial(side, drill, 122, ROUND, tall=50, turns=5),
    wand1=partial(side, wand, 122))

TOPS = dict(
    cannon11=parts.topgun,
    cannon12=partial(top, barrel, 104, bore=9, muzzle=16),
    cannon13=partial(top, barrel, 118, HOOD, bore=15, rings=0, muzzle=26),
    machineGun11=partial(top, gatling, 106, rounds=0),
    machineGun12=partial(top, gatling, 118, PRONG, tubes=4, rounds=0),
    rocketLauncher11=partial(top_pod, 1, 22),
    rocketLauncher12=partial(top_pod, 2, 15),
    rocketLauncher13=partial(top, missile, 112, size=20),
    rocketLauncher14=partial(top, mortar, 46, HOOD),
    grenadeLauncher11=partial(top, revolver, 98, HOOD, drum=34),
    laser11=partial(top, rails, 110),
    laser12=partial(top, rails, 120, PRONG, gap=14, clamps=3, glow=RED[::-1]),
    blaster11=partial(top, dish, 96, HOOD),
    blaster12=partial(top, coil, 102, PRONG))

TORSOS = dict(
    torso1=partial(known, parts.torso, [(80, 47), (112, 46), (107, 56), (74, 57)], (56, 56), (32, 105), (84, 103), (40, 77), (68, 74), (38, 8), (62, 2), (4, 56), (98, 23)),
    torso2=partial(known, parts.torso_light, icons.ngon(84, 46, 8, 8), (50, 48), (32, 86), (70, 84), (34, 73), (60, 66), (42, 18), (62, 12), (8, 54), (81, 20)),
    torso3=partial(known, parts.torso_heavy, [(107, 42), (132, 41), (128, 50), (102, 51)], (70, 62), (42, 117), (100, 115), (46, 86), (94, 80), (58, 11), (84, 4), (4, 76), (119, 22)),
    torso4=tortoise, torso5=knight, torso6=hound, torso7=cab, torso8=reactor,
    torsoPerk1=safe, torsoPerk2=shark)

LEGS = dict(
    leg1=walker, leg2=partial(walker, .7, .5), leg3=partial(walker, 1.4, 1.6), leg4=hopper, wheels1=wheels, wheels2=tracks, jet1=hover,
    legBoss2A_front=partial(colossus, (52, 60), (48, 117)), legBoss2A_back=partial(colossus, (72, 62), (84, 115)),
    legBoss2B_front=partial(talon, (84, 66), (40, 100)), legBoss2B_back=partial(talon, (92, 50), (66, 96)),
    legBoss2C_front=partial(spider, ((112, 4), (132, 146)), ((24, 14), (4, 146))), legBoss2C_back=partial(spider, ((114, 18), (146, 146)), ((18, 4), (8, 146))))

DRONES = dict(
    drone1=partial(drone, rotors, gun), drone2=partial(drone, three_rotors, bombs, EGG), drone3=partial(drone, jet, lens, DART), drone4=partial(drone, blimp, bombs),
    drone5=partial(drone, wings, sting, EGG), drone6=partial(drone, saucer, lens, EGG), drone7=partial(drone, rotors, spanner, EGG), drone8=partial(drone, jet, buzzer, DART))

SPECIALS = dict(
    shield1A=partial(shield, 42), shield2A=partial(shield, 62), shield3A=partial(shield, 62, 2, glow=VOLT), shield4A=partial(shield, 70, 1, 5, FIRE),
    teleport1=partial(teleport, 26), teleport2=partial(teleport, 30, 3, VOLT), teleport3=partial(teleport, 34, 5, ACID),
    charge1=engine, charge2=partial(engine, 2, 24), charge3=partial(engine, 2, 28, 2, COOL),
    harpoon1=partial(harpoon, 108), harpoon2=partial(harpoon, 122, 2), harpoon3=partial(harpoon, 130, 3, FIRE))

DEVICES = dict(
    HP=armour, resistancePhysical=PHYSICAL, resistanceExplosive=EXPLOSIVE, resistanceElectric=ELECTRIC,
    heat=furnace, heat10=cooler, energy=battery, energy10=dynamo, bulletsRockets_1_=ammunition)
MODULES = {f"module_{name}{rank}": partial(module, device, rank) for name, device in DEVICES.items() for rank in (1, 2, 3)}

KITS = dict(
    kit_repair1=partial(kit, toolbox), kit_repair2=partial(kit, toolbox, 2), kit_energy1=partial(kit, canister, COOL, icons.electric), kit_heat1=partial(kit, canister, ICE, frost),
    kit_bulletsRockets1=partial(kit, ammo_can), kit_color1=partial(kit, bucket), kit_power1=partial(kit, crystal), kit_transform1=partial(kit, cycle))

HATS = {f"hatPerk{i+1}": partial(hat, shape) for i, shape in enumerate((hard_hat, top_hat, horns, ranger, crown, cone))}
HATS |= dict(hatPerk3_straight=partial(hat, partial(horns, straight=True)))

CHESTS = {f"{prefix}ItemBox_{name}{ending}": partial(chest, piece, *look) for name, look in BOXES.items()
          for prefix, ending, piece in (("mc", "_lid", "lid"), ("mc", "_lidOpen", "open"), ("grp", "_bottom", "bottom"))}

KINDS = dict(torsos=TORSOS, legs=LEGS, drones=DRONES, weapons=SIDES | TOPS, gear=SPECIALS | MODULES | KITS | HATS, boxes=CHESTS)
PICTURES = {name: draw for pictures in KINDS.values() for name, draw in pictures.items()}


def picture(name):
    made = PICTURES[name]()
    return made if isinstance(made, Item) else Item(made)


def files(kind):
    """The pictures of one kind; what can be shot at has its bare shape beside it."""
    for name in KINDS[kind]:
        item = picture(name)
        yield name, item.svg()
        if "mcLeg1" in item.anchors or "mcTorso" in item.anchors:
            yield f"{name}{'_shadow' if name in LEGS else '_mask'}", item.mask()


def perks():
    """What changes a whole mech: its size, beside what others have, and its shots."""
    def pair(big, small):
        o = ""
        for x, size, color in ((0, .56, big), (76, .25, small)):
            drawn, deep = fighter(color, "torso1", "leg1", ("cannon2",))
            o += f'<g transform="translate({x} 112) scale({size}) translate(0 {n(-deep)})">{drawn}</g>'
        return sheet(o, -8, -4, 136, 124)
    yield "perk_dwarf", pair("#3A3438", GOLD_TEAM)
    yield "perk_giant", pair(GOLD_TEAM, "#3A3438")
    shots = "".join(f'<g transform="translate({x} {y})">{effects.plasma(50, 26, "white", 70)}</g>' for x, y in ((88, 16), (108, 50), (84, 84)))
    yield "perk_whiteShots", sheet(shots, 0, 0, 136, 100)


# ---- contact sheets

RED_TEAM, BLUE_TEAM, GOLD_TEAM, GREEN_TEAM = TEAMS = "#FF2A0A", "#0A7DF0", "#FFA800", "#4DA32E"


def label(x, y, name):
    return f'<text x="{n(x)}" y="{n(y)}" font-family="Open Sans" font-size="6" text-anchor="middle" fill="{INK}">{name}</text>'


def rows(names, wide):
    """Breaks a row of pictures where it is full."""
    found, room = [[]], wide
    for i, name in enumerate(names):
        item = picture(name)
        need = item.view()[2] + 14
        if need > room:
            found.append([])
            room = wide
        room -= need
        found[-1].append((name, item, TEAMS[i % 4] if item.paint else None))
    return found


def shelves(groups, wide=800):
    o, y = [], 8
    for title, names in groups.items():
        o.append(ui.text(12, y + 18, title, 20, INK, shadow=False))
        y += 26
        for row in rows(names, wide - 16):
            high, x = max(item.view()[3] for _, item, _ in row), 14
            for name, item, color in row:
                left, above, w, h = item.view()
                o.append(f'<g transform="translate({n(x-left)} {n(y+high-h-above)})">{item.body(color)}</g>' + label(x + w / 2, y + high + 8, name))
                x += w + 14
            y += high + 16
        y += 6
    return field.scene(f'<rect width="{wide}" height="{n(y)}" fill="#C9AE8C"/>' + "".join(o), wide, n(y))


def boxes(wide=800, size=.42):
    """Every box closed, then open."""
    o = []
    for i, name in enumerate(BOXES):
        lid, risen, bottom = (picture(piece).body() for piece in (f"mcItemBox_{name}_lid", f"mcItemBox_{name}_lidOpen", f"grpItemBox_{name}_bottom"))
        x, y = 54 + i % 4 * 198, 92 + i // 4 * 114
        o += [f'<g transform="translate({x+at} {y}) scale({size})">{pieces}</g>' for at, pieces in ((0, bottom + lid), (95, risen + bottom))]
        o.append(label(x + 48, y + 14, f"mcItemBox_{name}"))
    return field.scene(f'<rect width="{wide}" height="456" fill="#C9AE8C"/>' + "".join(o), wide, 456)


FIGHTERS = (  # colour, torso, legs, side weapons, top weapons, hat
    (GREEN_TEAM, "torso6", "legBoss2B", ("machineGun1", "rocketLauncher6"), (), None),
    (RED_TEAM, "torso5", "wheels1", ("sword3", "hand4"), (), None),
    (GOLD_TEAM, "torso7", "leg4", ("axe2", "hammer2"), (), "hatPerk6"),
    (BLUE_TEAM, "torso8", "legBoss2C", ("blaster5", "laser3"), ("rocketLauncher14", "cannon13"), None))


def fighter(color, torso, legs, sides=(), tops=(), hat=None):
    """A whole mech from names, and how deep its soles stand."""
    near, far = (legs + "_front", legs + "_back") if "Boss" in legs else (legs, legs)
    body, leg = picture(torso), picture(near)
    drawn = mech(color, body, leg, [picture(name) for name in sides], [picture(name) for name in tops], hat and picture(hat), picture(far))
    return drawn, ground(body, leg)


def team():
    """Four characters, and below them every torso on every kind of legs."""
    o = ['<rect width="800" height="930" fill="#EDBE7E"/>', P("M0 0H420L240 330H0Z", "#F6D195"), P("M0 288H800V334H0Z", "#B5673D"), P("M0 288H800V295H0Z", "#E39A58")]
    for x, who in zip((44, 226, 400, 596), FIGHTERS):
        drawn, deep = fighter(*who)
        o.append(field.shadow(x + 62, 312, 180) + f'<g transform="translate({x} {n(312-deep)})">{drawn}</g>')
    arms = list(SIDES)
    for row, legs in enumerate(("leg1", "leg4", "wheels1", "wheels2", "jet1", "legBoss2A", "legBoss2C")):
        for column, torso in enumerate(TORSOS):
            i = row * len(TORSOS) + column
            drawn, deep = fighter(TEAMS[i % 4], torso, legs, (arms[i * 7 % len(arms)], arms[i * 5 % len(arms)]))
            o.append(f'<g transform="translate({24+column*78} {406+row*84}) scale(.36) translate(0 {n(-deep)})">{drawn}</g>')
    return field.scene("".join(o), 800, 930)


SHEETS = {
    "items-mechs": team,
    "items-boxes": boxes,
    "items-parts": partial(shelves, {"Torsos": TORSOS, "Legs": LEGS, "Drones": DRONES}),
    "items-weapons": partial(shelves, {"Side weapons": SIDES, "Top weapons": TOPS}),
    "items-gear": partial(shelves, {"Shields, teleports, charge engines, harpoons": SPECIALS, "Modules": MODULES, "Kits": KITS, "Hats": HATS}),
}
