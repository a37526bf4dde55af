"""Six screens at 800 x 480 that set the standard for all others, and the pictures that only they need."""
from widgets import *
import field, items, worldmap, worlds


def screen(*body):
    return Picture(800, 480, *body, bleed=0)


# ---- the name of the game

# letters on a field 100 high: outline with its cuts, and the hole
LETTERS = dict(
    T=([(0, 0, 7), (66, 0, 3), (66, 27, 6), (47, 27, 0), (47, 100, 5), (19, 100, 5), (19, 27, 0), (0, 27, 7)], []),
    O=([(0, 0, 15), (62, 0, 15), (62, 100, 15), (0, 100, 15)], [(25, 26), (37, 26), (37, 74), (25, 74)]),
    R=([(0, 0, 5), (62, 0, 15), (62, 58, 9), (52, 64, 0), (65, 100, 3), (39, 100, 3), (30, 70, 0), (26, 70, 0), (26, 100, 5), (0, 100, 5)], [(26, 24), (37, 24), (37, 47), (26, 47)]),
    A=([(19, 0, 5), (49, 0, 5), (68, 100, 4), (43, 100, 4), (40, 82, 0), (28, 82, 0), (25, 100, 4), (0, 100, 4)], [(32, 30), (36, 30), (39, 60), (29, 60)]),
    N=([(0, 0, 5), (24, 0, 3), (39, 42, 0), (39, 0, 4), (63, 0, 5), (63, 100, 5), (40, 100, 3), (24, 54, 0), (24, 100, 4), (0, 100, 5)], []),
    E=([(0, 0, 5), (57, 0, 7), (52, 24, 4), (26, 24, 0), (26, 38, 0), (48, 38, 4), (48, 60, 4), (26, 60, 0), (26, 76, 0), (52, 76, 4), (57, 100, 7), (0, 100, 5)], []))
HOT_STEEL, COLD_STEEL = ("#FFF0C0", "#FFBE45", "#EC7A1E"), ("#FFFFFF", "#DAD4CC", "#948D88")


def logo():
    """Six letters stand like two wings beside the V, a blade with a face. The V's middle is at x 250."""
    rise = lambda x, y: 100 - (100 - y) * (.92 + .3 * (abs(x - 250) / 250) ** 1.4)
    shapes, holes = [], []
    for letter, x in zip("TORANE", (8, 80, 148, 281, 355, 424)):
        outline, hole = LETTERS[letter]
        shapes.append(cham([(x + a, rise(x + a, b), r) for a, b, r in outline]))
        holes.append([(x + a, rise(x + a, b)) for a, b in hole])
    blade = cham([(194, -30, 6), (227, -30, 3), (250, 66, 0), (273, -30, 3), (306, -30, 6), (263, 124, 3), (250, 148, 0), (237, 124, 3)])

    def metal(shape, tone):
        lit, dim = planes(shape, .36, .34, .12, 0)
        return inked(shape, tone[1]) + P(lit, tone[0]) + P(dim, tone[2]) + "".join(P(d(r), "#FFFFFF") for r in rim(shape, .4, 2.6, .7))
    depth = lambda color, line, y: "".join(f'<path d="{d(s)}" fill="{color}" stroke="{color}" stroke-width="{line}" stroke-linejoin="round" transform="translate(-1 {y})"/>' for s in (*shapes, blade))
    eyes = [[(250 + s * x, y) for x, y in ((3, 7), (15, -5), (12.5, 8), (5.5, 12))] for s in (-1, 1)]
    heat = lambda k: [(213, 38), (237, 124), (250, 148), (263, 124), (287, 38), (263 - k, 124 - k), (250, 148 - 2.2 * k), (237 + k, 124 - k)]
    return Picture(500, 150, depth(INK, 18, 7), depth("#A63C14", 5, 8), *(metal(s, HOT_STEEL) for s in shapes), *(inked(h, "#3A1410", 4) for h in holes if h),
                   inked([(210, -18), (290, -18), (260, 56), (250, 74), (240, 56)], "#2B1D22", 4), *(P(d(e), "#FF7A1A") + P(d(shrunk(e, .6, sum(x for x, _ in e) / 4, 5)), "#FFF6D6") for e in eyes),
                   metal(blade, COLD_STEEL), P(d(heat(9)), "#FF7A1A"), P(d(heat(4.5)), "#FFE08A"), stroke(d(blade), INK, 4.5), bleed=45)


# ---- machines

CAST = dict(  # colour, torso, legs, side weapons, top weapon, hat
    ram=("#FF2A0A", "torso1", ("leg1", "leg1"), ("cannon3", "blaster2"), ("cannon11",), None),
    knight=("#0A7DF0", "torso5", ("leg1", "leg1"), ("sword3", "hand4"), (), None),
    digger=("#FFA800", "torso7", ("leg4", "leg4"), ("axe2", "hammer2"), (), "hatPerk6"),
    hound=("#4DA32E", "torso6", ("leg4", "leg4"), ("flameThrower3", "rocketLauncher6"), (), None),
    spider=("#A03AF0", "torso8", ("legBoss2C_front", "legBoss2C_back"), ("blaster5", "laser3"), ("rocketLauncher14",), None))


class Night:
    """A part as a flat dark shape, to lay night over a machine."""

    def __init__(self, part):
        self.part, self.anchors = part, part.anchors

    def body(self, *_, **__):
        return P("".join(self.part.contour), "#1E1620")


def pieces(name, as_=lambda part: part):
    """A mech that stands on (0, 0), by what moves in it."""
    color, torso, legs, sides, tops, hat = CAST[name]
    torso, near, far, hat, *arms = (items.picture(part) if part else None for part in (torso, *legs, hat, *sides, *tops))
    drawn = items.pieces(color, as_(torso), as_(near), [as_(a) for a in arms[:len(sides)]], [as_(a) for a in arms[len(sides):]], hat and as_(hat), as_(far))
    middle = (torso.anchors["mcLeg1"][0] + torso.anchors["mcLeg2"][0]) / 2
    return {piece: f'<g transform="translate({n(-middle)} {n(-items.ground(torso, near))})">{drawing}</g>' for piece, drawing in drawn.items()}


def hero(name, x, y, scale=1, dark=0):
    """A mech whose feet stand around (x, y); a negative scale lets it look left."""
    drawing = "".join(pieces(name).values()) + (f'<g opacity="{dark}">{"".join(pieces(name, Night).values())}</g>' if dark else "")
    return f'<g transform="translate({n(x)} {n(y)}) scale({scale:.3f} {abs(scale):.3f})">{drawing}</g>'


def piece(name, part):
    """All pieces of a mech fill the same box, so that they lie together as they are."""
    drawn = pieces(name)
    picture = Picture(0, 0, drawn[part])
    left, top, right, low = Picture(0, 0, *drawn.values()).ink()
    picture.view = math.floor(left), math.floor(top), math.ceil(right), math.ceil(low)
    return picture


def chest(kind, w):
    """A closed item box."""
    pieces = [items.picture(f"grpItemBox_{kind}_bottom"), items.picture(f"mcItemBox_{kind}_lid")]
    views = [p.view() for p in pieces]
    left, top, right, low = min(v[0] for v in views), min(v[1] for v in views), max(v[0] + v[2] for v in views), max(v[1] + v[3] for v in views)
    k = w / (right - left)
    return Picture(w, (low - top) * k, f'<g transform="scale({k:.3f}) translate({n(-left)} {n(-top)})">{"".join(p.body() for p in pieces)}</g>')


def portrait(name, size=60, left=False):
    """A player's torso in a window of the player's colour."""
    color, frame = CAST[name][0], rect(0, 0, size, size, 8)
    face = fitted(items.picture(CAST[name][1]), size / 2, size / 2, size - 4, size - 4, color)
    return Picture(size, size, inked(frame, "#3A2A30", 7), beams(frame, color, (.5, 1.1, .5), lean=.4), stroke(d(frame), SAND, 2.4), mirrored(face, size) if left else face)


def field_of(world, y, scale, shift=0):
    """The far view and the field in front of it; y is where feet stand."""
    step = worlds.STEP * scale
    return worlds.far(world) + "".join(worlds.placed(shift + i * step, y, worlds.floor(world), scale=scale) for i in range(-1, int(800 / step) + 2))


# ---- login

def login():
    o = [field_of("desert", 436, 1.3, 70), field.shadow(108, 440, 250), field.shadow(704, 440, 250), hero("ram", 106, 440, 1.34), hero("knight", 704, 440, -1.34), logo().at(165, 46, .94), panel(318, 216).at(241, 222)]
    for y, name, entry in ((244, "User name", input_field(278, 34, "Ironclad", "focus")), (302, "Password", input_field(278, 34, "********"))):
        o.append(caption(262, y, name, 16, SAND, "start") + entry.at(261, y + 9))
    return screen(*o, prose(539, 306, "Forgotten?", 11, HOT, "end"), button(132, 48, "Register", "orange").at(261, 366), button(138, 48, "Log in", "green").at(401, 366),
                  prose(10, 472, "1.0.0", 11), button(44, 30, "EN", "steel").at(748, 442))


# ---- main menu

def platform(lit=True):
    """One place of the turntable, seen from the front; a mech stands on (0, 0)."""
    top = [(x * 82, y * 15) for x, y in ngon(0, 0, 1, 20)]
    tone = ("#B9A48E", "#8F7B6C", "#54464A") if lit else ("#6E5F60", "#544749", "#342A2F")
    stripes = "".join(P(d(slant(x, 17, 27, 10, 6)), HOT if lit else "#8A5A24") for x in range(-50, 39, 22))
    return Picture(0, 0, inked(extrude(top, 16), tone[2], 6), stripes, inked(top, tone[1], 3), P(d(shrunk(top, .84, 0, 0)), tone[0]), P(d(shrunk(top, .6, 0, 0)), tone[1]), bleed=90)


def blades():
    one = lambda color: f'<g transform="translate(8 44) rotate(-40) scale(.62) translate(-18 -26)">{parts.sword().body(color)}</g>'
    return one("#FF2A0A") + mirrored(one("#0A7DF0"), 92)


def chart():
    """A folded map with the way to the cross."""
    folds = "".join(icons.s([(x, 12 + y), (x + 24, 12 - y), (x + 24, 58 - y), (x, 58 + y)], IVORY, w=3.6, tilt=0, light=0, shade=.3 if y > 0 else 0) for x, y in ((0, -4), (24, 4), (48, -4)))
    return folds + stroke("M9 46L20 34M27 32L38 38M44 34L52 26", FLAME[1], 4, "butt") + stroke("M56 16L66 26M66 16L56 26", INK, 7, "butt") + stroke("M56.5 16.5L65.5 25.5M65.5 16.5L56.5 25.5", FLAME[1], 3.6, "butt")


def works():
    return icons.s([(3, 37), (3, 20), (13, 13), (13, 20), (23, 13), (23, 20), (27, 18), (28, 3), (34, 3), (37, 37)], IRON) + "".join(P(f"M{x} 27h5v5h-5Z", "#FFC94D") for x in (8, 17, 26))


def area(name, color, picture, w=188, h=92, count=0, size=30):
    """A great button: its picture stands in a lit window and breaks out of it."""
    face = h - 7
    window = rect(7, 7, w - 14, face - 14, 6)
    return Picture(w, h, key(rect(0, 0, w, face, 10), "steel", lip=7)[0], inked(window, TONES[color][2], 3), beams(window, TONES[color][1], (.3, .86, .55), lean=.2), beams(window, TONES[color][0], (.45, .72, .55), lean=.2),
                   P(d(cut(window, (w, face - size), (0, face - size))), INK, ' fill-opacity=".5"'), picture, outlined(w / 2, face - size * .66, name, size), counter(count).at(w - 16, -6) if count else "", bleed=24)


def head(*placed):
    """The bar across the top: pictures with their x."""
    shape = [(-6, -6), (806, -6), (806, 38), (792, 46), (520, 46), (512, 40), (288, 40), (280, 46), (8, 46), (-6, 38)]
    return inked(shape, PANEL[1], 6) + P("M-6 -6H806V8H-6Z", PANEL[0]) + stroke("M9 43H279L287 37H513L521 43H791", HOT, 2) + "".join(p.at(x, 20 - p.h / 2) for x, p in placed)


def quests():
    """Keeps the next goals in sight."""
    o = panel(154, 142).body + caption(14, 20, "Quests", 20, BONE, "start") + counter(1, "green").at(124, 10)
    for i, (icon, t, part) in enumerate(((icons.attack, "Win 3 battles", .67), (icons.repair, "Upgrade 5 items", .4), (icons.gold, "Claim!", 1))):
        y, done = 36 + i * 33, part == 1
        o += symbol(icon, 23, y + 13, 24) + caption(40, y + 7, t, 14, "#B9E36B" if done else SAND, "start", shadow=False) + bar(102, 12, part, "green" if done else "orange", 6).at(40, y + 14)
    return Picture(154, 142, o)


def main_menu():
    o = [worlds.menu()]
    for x, name, scale in ((158, "knight", .6), (642, "digger", -.6)):
        o += [platform(False).at(x, 346, .66), hero(name, x, 349, scale, .42)]
    o += [platform().at(400, 344), hero("ram", 396, 348, .9)]
    level = Picture(196, 36, bar(150, 18, .42, "blue", 5, upright=True).at(34, 9), outlined(112, 18.5, "42.1%", 16), badge(30, "27", "blue").at(8, 3))
    o.append(head((6, Picture(40, 40, rank(7).at(0, 0, .6), outlined(36, 32, "7", 18))), (50, level), (258, purse(150, "gold", "128,450")), (424, purse(126, "tokens", "1,260")), (566, purse(116, "fuel", "18/20")), (754, picture_button(38, icons.settings))))
    for i, (name, color, picture, count) in enumerate((("Base", "orange", symbol(works, 38, 25, 42), 0), ("Clan", "red", symbol(icons.clan, 39, 25, 42), 2), ("Raid", "steel", emote("threaten").at(17, 4, .66), 0))):
        o.append(area(name, color, picture, 76, 70, count, 20).at(10, 60 + i * 78))
    o += [panel(106, 106).at(96, 62), chest("19", 94).at(102, 66), ribbon(122, 36, "50% off", "red", "02:14:36").at(88, 138), quests().at(636, 62)]
    great = (("Arena", "red", f'<g transform="translate(48 -16)">{blades()}</g>', 0), ("Campaign", "green", f'<g transform="translate(58 -14)">{chart()}</g>', 0),
             ("Workshop", "blue", symbol(icons.settings, 116, 24, 52) + symbol(icons.repair, 79, 23, 66), 0), ("Shop", "orange", chest("2", 92).at(48, -18), 3))
    return screen(*o, *(area(name, color, picture, count=count).at(10 + i * 198, 382) for i, (name, color, picture, count) in enumerate(great)))


# ---- battle

def leap():
    return f'<g transform="rotate(38 20 20)">{icons.jump()}</g>'


def power():
    """The switch that shuts the engine down."""
    turn = arc(20, 21, 13, math.radians(-50), math.radians(230))
    return stroke(turn, INK, 9) + stroke("M20 4V19", INK, 9) + stroke(turn, FLAME[1], 4.6) + stroke("M20 4.5V18.5", IVORY[0], 4.6)


def fighter(name, title, place, hits, energy, heat, resists, enemy=False):
    """A player's panel in the upper corner: bars above, resistances and ammunition on the step below."""
    side = lambda x, w=0: 800 - x - w if enemy else x
    put = lambda picture, x, y: picture.at(side(x, picture.w), y)
    line = lambda *points: [(side(x), y) for x, y in points]
    numbers = lambda part, most, *_: f"{int(part * most):,} / {most:,}"
    o = inked(cham(line((-8, -8), (354, -8), (341, 72), (262, 72), (252, 104), (-8, 104)), 5), PANEL[1], 6) + P(d(line((-8, 72), (262, 72), (252, 104), (-8, 104))), PANEL[2]) + stroke(d(line((8, 101), (250, 101), (260, 69), (338, 69)), False), HOT, 2)
    o += put(portrait(name, 60, enemy), 8, 7) + put(Picture(30, 30, rank(place).at(0, 0, .48)), 47, 42) + caption(side(80), 14, title, 19, BONE, "end" if enemy else "start")
    o += "".join(put(Picture(15, 15, inked(rect(0, 0, 15, 15, 4), "#FFD23F" if i == 0 else "#3A2D33", 3)), 302 + i * 20, 6) for i in range(2))
    o += put(gauge(264, 20, hits[0], "green", heart, numbers(*hits), 10, hits[2], enemy), 76, 25)
    o += put(gauge(131, 16, energy[0], "blue", icons.energy, numbers(*energy), 4, 0, enemy), 76, 50) + put(gauge(131, 16, heat[0], "orange", icons.heat, numbers(*heat), 4, 0, enemy), 209, 50)
    for i, (kind, value) in enumerate(zip(SYMBOLS, resists)):
        o += put(Picture(42, 22, symbol(SIGNS[f"resist_{kind}"], 10, 11, 22), caption(23, 11.5, value, 17, BONE, "start")), 10 + i * 44, 77)
    for i, (part, color, icon, count) in enumerate(((.7, "yellow", icons.physical, "24"), (.4, "red", icons.fire, "4"))):
        o += put(Picture(50, 26, ring(13, part, color, icon).at(0, 0), caption(30, 13.5, count, 17, BONE, "start")), 146 + i * 52, 75)
    return o


def battle():
    o = [field_of("desert", 362, 1), field.shadow(212, 364, 130), field.shadow(590, 364, 150), hero("hound", 590, 365, -.84), hero("ram", 210, 365, .84)]
    o += [field.muzzle(282, 266, 20), field.shot(330, 452, 266, 6), field.explosion(508, 272, 34), outlined(508, 210, "-182", 40, "#FFD23F")]
    o += [fighter("ram", "Ironclad", 7, (.62, 2000, .09), (.82, 220), (.4, 240), (40, 12, 25)), fighter("hound", "Rust Queen", 4, (.86, 2400, .08), (.45, 180), (.7, 300), (60, 30, 0), True), turn_clock(24).at(362, 4)]
    o += [picture_button(36, icon).at(324 + i * 39, 70) for i, icon in enumerate((lens, icons.chat, icons.settings, icons.close))]
    o += [P("M0 388H800V480H0Z", PANEL[2]), stroke("M0 388H800", INK, 6), stroke("M0 391.5H800", HOT, 2)]
    back = lambda icon: lambda: mirrored(icon())
    weapon = lambda name, **marks: action("weapon", part=items.picture(name), tint="#FF2A0A", **marks)
    keys = (action("move", back(leap)), action("move", back(icons.walk)), action("move", icons.walk, state="pressed"), action("move", leap), weapon("cannon3"), weapon("blaster2", blocked=icons.energy),
            weapon("cannon11", uses=(1, 3)), action("special", icons.drone), weapon("leg1"), action("system", power))
    return screen(*o, *(k.at(6 + i * 79.5, 398) for i, k in enumerate(keys)))


# ---- campaign

def node(state="open", boss=False):
    """A place on the map: done, open or locked; bosses have larger ones with horns. Its middle is the origin."""
    tone = TONES["red" if boss and state == "open" else dict(done="green", open="orange", locked="off")[state]]
    r = 27 if boss else 21
    top = [(x, y * .8) for x, y in ngon(0, 0, r, 8, 22.5)]
    horns = "".join(icons.s([(s * r * .62, -r * .5), (s * r * 1.2, -r * 1.16), (s * r * 1.02, -r * .1)], IVORY, w=3.6) for s in (-1, 1)) if boss else ""
    return Picture(0, 0, horns, inked(extrude(top, 9), tone[3], 6), plate(top, tone, 3), P(d(shrunk(top, .66, 0, 0)), tone[2]), symbol(dict(done=tick, open=icons.attack, locked=icons.lock)[state], 0, -1, r * 1.16), bleed=40)


def stars(won):
    """One for each difficulty, the middle one a little higher."""
    return Picture(66, 26, *(star(i < won, size).at(x, y) for i, (size, x, y) in enumerate(((20, 0, 6), (24, 20, 0), (20, 44, 6)))))


def dashes(places, on=7, off=8):
    """A broken line through places."""
    o = ""
    for (x, y), (a, b) in zip(places, places[1:]):
        length = math.dist((x, y), (a, b))
        at = lambda k: f"{n(x+(a-x)*k/length)} {n(y+(b-y)*k/length)}"
        o += "".join(f"M{at(k)}L{at(min(k+on, length))}" for k in range(0, int(length), on + off))
    return o


def world_map():
    places = ((81, 249), (176, 329), (272, 252), (462, 251), (557, 327), (653, 221))
    road = d(places, False)
    o = [P("M0 0H800V480H0Z", field.DUST["ground"][0]), worldmap.plate(1), stroke(road, "#6B3524", 12), stroke(road, "#F6D09A", 7), stroke(dashes(places), "#7A3E28", 2, "butt")]
    for i, (x, y) in enumerate(places[:-1]):
        state = "done" if i < 3 else "open" if i == 3 else "locked"
        size = 1.25 if state == "open" else 1
        o += [node(state).at(x, y, size), outlined(x, y + 32 * size, str(i + 1), 20), stars((3, 2, 1)[i]).at(x - 33, y - 46) if state == "done" else ""]
    o += [pointer(44).at(462, 215, turn=-90), node("open", True).at(653, 221), field.shadow(653, 239, 150), hero("spider", 653, 239, -.5), field.shadow(748, 301, 50), chest("regular", 42).at(727, 274)]
    return screen(*o, ribbon(330, 46, "The Dry Lands", "orange").at(235, 10), picture_button(46, icons.back).at(10, 10), purse(126, "fuel", "18/20").at(664, 14),
                  speech(270, 62, ["You will never leave", "my desert!"], "right", "red").at(400, 388), portrait("spider", 84, True).at(698, 384))


# ---- shop

def card(name, tone, box_, price, money="tokens", was="", note="", band="", left="", count=0, w=210, h=332):
    """An offer: name, picture, note and price; a ribbon for what is special."""
    color, deep, _ = RANKS[tone]
    window = rect(9, 42, w - 18, h - 106, 8)
    goods = chest(box_, 172)
    o = [panel(w, h).body, caption(w / 2, 23, name, 26, room=w - 32), inked(window, deep, 4), beams(window, color, (.26, 1.2, .3), (.46, .96, .34)), field.shadow(w / 2, 218, 190), goods.at(w / 2 - 86, 222 - goods.h), outlined(w / 2, h - 82, note, 17, "#FFE07A")]
    o.append(plate(rect(9, h - 56, w - 18, 44, 7), TONES["green"], 4, shine=True))
    x = (w - width(price, 30) - (40 if money else 0) - (width(was, 20) + 12 if was else 0)) / 2
    if money:
        o.append(currency(money, 34).at(x, h - 51))
        x += 40
    o.append(caption(x, h - 33.5, price, 30, anchor="start"))
    if was:
        x += 12 + width(price, 30)
        o += [caption(x, h - 32.5, was, 20, TONES["green"][3], "start", shadow=False), stroke(f"M{n(x-3)} {n(h-32)}H{n(x+width(was,20)+3)}", INK, 2.4, "butt")]
    return Picture(w, h, *o, ribbon(w + 16, 34, band, "red", left).at(-8, 40) if band else "", badge(30, count).at(w - 22, -8) if count else "", bleed=14)


def shop():
    o = [worlds.shop(), P("M0 40H800V96H0Z", NIGHT), head((8, purse(150, "gold", "128,450")), (176, purse(130, "tokens", "1,260")), (752, picture_button(40, cross, "red")))]
    tabs = (("Boxes", lambda: chest("2", 40).at(0, 4), 0), ("Gold", icons.gold, 0), ("Tokens", icons.tokens, 0), ("Premium", icons.crown, 1), ("Mechs", icons.walk, 0))
    o += [tab(146, 38, name, i == 0, count, icon).at(14 + i * 154, 56) for i, (name, icon, count) in enumerate(tabs)]
    o += [P("M0 94H800V100H0Z", INK), stroke("M0 96H800", HOT, 2.4)]
    cards = (card("Steel box", "rare", "3", "12,000", "gold", note="3 items, 1 rare"), card("Star box", "legendary", "2", "900", was="1,200", note="1 legendary item!", band="25% off", left="02:14:36"),
             card("Doom box", "mythical", "19", "2,400", note="1 mythical item!", count=2), card("Free box", "common", "1", "Free", "", note="2 items"))
    return screen(*o, *(c.at(18 + i * 222, 120) for i, c in enumerate(cards)))


# ---- chat

MINE, FRIEND, STAFF = "#FFE9A8", "#8FE06A", "#D58BE8"
SAID = (
    ("Rust Queen", "anyone up for 2v2?", HOT), ("Boltface", "give me five minutes, my legs are in the workshop", HOT), ("Ironclad", "I am in", MINE), ("Old Piston", "that new slag cleaver is worth every token", HOT),
    ("Rust Queen", "it melts everything. even the torso that holds it", HOT), ("Whippet", "gg Boltface, that last shot...", FRIEND), ("Boltface", "exactly as planned", HOT), ("Titan", "The arena opens again in one hour.", STAFF),
    ("Marla", "how do I beat the boss in the dry lands", HOT), ("Old Piston", "stay far away and keep your heat low", HOT), ("Old Piston", "and bring rockets", HOT), ("Marla", "thanks!", HOT))
ONLINE = (("Rust Queen", 4), ("Boltface", 7), ("Old Piston", 6), ("Whippet", 9), ("Marla", 18), ("Brakk", 8), ("Sergeant Nut", 12), ("Gasket", 5), ("Tin Lizzy", 11))


def chat():
    """What people write is running text; a name's colour says who it is."""
    o = [worlds.workshop(), panel(556, 412).at(12, 58), well(24, 72, 532, 338, 6)]
    o.append(head((6, picture_button(40, icons.back)), (62, drop_down(190, 36, [(icons.chat, "English")])), (268, Picture(150, 20, caption(0, 10, "1,284 in the lobby", 18, SAND, "start"))),
                  (604, picture_button(40, icons.attack, "green")), (652, picture_button(40, icons.crown)), (700, picture_button(40, lens)), (750, picture_button(40, icons.settings))))
    for i, (name, words, color) in enumerate(SAID):
        y = 96 + i * 26.5
        o += [P(d(rect(27, y - 18, 526, 26, 0)), PANEL[1]) if color == MINE else "", prose(36, y, name, 14, color), prose(44 + prose_width(name, 14), y, words, 14)]
    o += [input_field(430, 40, "see you in the arena", "focus").at(24, 420), button(92, 42, "Send", "green").at(464, 420), tab(98, 32, "All", True).at(584, 58), tab(98, 32, "Clan").at(684, 58), panel(208, 380).at(580, 90)]
    for i, (name, place) in enumerate(ONLINE):
        y, invites = 100 + i * 40, i in (1, 5)
        o += [P(d(rect(588, y, 192, 38, 4)), TONES["orange"][2] if i == 1 else PANEL[2]), rank(place).at(592, y + 3, .5), caption(630, y + 19, name, 18, BONE, "start", 110, False), picture_badge(icons.attack, 24).at(750, y + 7) if invites else ""]
    return screen(*o)


# ---- the worlds, with a fight in each

def fight(world):
    return field_of(world, 362, .771) + field.shadow(212, 364, 100) + field.shadow(590, 364, 120) + hero("ram", 210, 364, .66) + hero("hound", 590, 364, -.66)


PICTURES = {
    "logo": (logo, {}), "platform_lit": (platform, {}), "platform_dark": (platform, dict(lit=False)),
    **family(node, {f"node_{'boss_' * boss}{s}": dict(state=s, boss=boss) for boss in (False, True) for s in ("done", "open", "locked")}),
    **family(portrait, {f"portrait_{name}": dict(name=name) for name in CAST}),
    **family(piece, {f"{name}_{part}": dict(name=name, part=part) for name in ("ram", "hound", "knight") for part in ("farArms", "farLeg", "torso", "leg", "arms")})}
SHEETS = {f"screen-{name}": lambda draw=draw: draw().svg() for name, draw in dict(login=login, menu=main_menu, battle=battle, map=world_map, shop=shop, chat=chat).items()}
SHEETS["worlds-battle"] = lambda: worlds.sheet([fight(world) for world in worlds.WORLDS])
