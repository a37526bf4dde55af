"""What stands on the campaign's world map, and icons that lie around their own middle."""
import random
import re
import zlib

from screens import *
import field
import raid  # whose titans stand on the map

PURPLE = ("#D9A6FF", "#8A4BD0", "#57278C", "#34145A")
PINK = ("#FFB9D6", "#D8487E", "#8E2050", "#561032")

# by name: radius, tone of a place that can be played, horns, corners
KINDS = {"1A": (21, TONES["orange"], 0, 8), "2A": (18, TONES["blue"], 0, 6), "1B": (21, TONES["orange"], 0, 12),
         "4A": (27, TONES["red"], 1, 8), "4B": (31, PURPLE, 2, 8)}
SIGNS_OF_STATES = dict(completed=tick, available=icons.attack, tauntBoss=icons.attack, locked=icons.lock)


def place(kind, state):
    """A mission's place: its form tells what kind it is, its colour whether it is done, open or locked."""
    r, tone, horns, corners = KINDS[kind]
    tone = dict(completed=TONES["green"], locked=TONES["off"]).get(state, tone)
    top = [(x, y * .8) for x, y in ngon(0, 0, r, corners, 180 / corners)]
    pair = lambda a, b, c: "".join(icons.s([(s * r * x, r * y) for x, y in (a, b, c)], IVORY if horns == 1 else GOLD, w=3.6) for s in (-1, 1))
    spikes = (pair((.62, -.5), (1.2, -1.16), (1.02, -.1)) if horns else "") + (pair((.95, .1), (1.5, -.2), (1, .5)) if horns == 2 else "")
    float_ = inked([(x * 1.24, y * 1.24 + 9) for x, y in top], TONES["steel"][2], 5) + stroke(d([(x * 1.15, y * 1.15 + 8) for x, y in top]), BONE, 3) if kind == "1B" else ""
    return Picture(0, 0, float_, spikes, inked(extrude(top, 9), tone[3], 6), plate(top, tone, 3), P(d(shrunk(top, .66, 0, 0)), tone[2]),
                   symbol(SIGNS_OF_STATES[state], 0, -1, r * 1.16), bleed=46)


TITANS = [f"titan{who}" for who in raid.TITANS]


def titan(state, names=TITANS):
    """The clan's boss, who stands behind his place on the map. Each has a frame of his own."""
    tone, icon = dict(locked=(TONES["off"], icons.lock), available=(TONES["green"], tick), completed=(TONES["red"], icons.attack))[state]
    top = [(x, y * .8 + 14) for x, y in ngon(0, 0, 27, 8, 22.5)]
    bodies = frames({name: hero(name, 0, 12, -.5, dark=0 if state == "completed" else .7) for name in names})
    return Picture(0, 0, field.shadow(0, 16, 150), bodies,
                   inked(extrude(top, 9), tone[3], 6), plate(top, tone, 3), P(d(shrunk(top, .66, 0, 0)), tone[2]), symbol(icon, 0, 13, 31), bleed=130, states=names)


def gold_box():
    box = chest("2", 46)
    return Picture(0, 0, field.shadow(0, 17, 62), box.at(-23, 18 - box.h), bleed=40)


def centred(picture):
    return Picture(0, 0, picture.at(-picture.w / 2, -picture.h / 2), bleed=max(picture.w, picture.h) / 2 + 2)


def ticket():
    """To the clan's boss."""
    body = cham([(2, 10, 2), (38, 10, 2), (38, 17, 0), (34, 20, 0), (38, 23, 0), (38, 30, 2), (2, 30, 2), (2, 23, 0), (6, 20, 0), (2, 17, 0)])
    return Picture(40, 40, f'<g transform="rotate(-14 20 20)">{inked(body, PINK[1], 4)}{P(planes(body, .42, 0, .1)[0], PINK[0])}{symbol(icons.clan, 20, 20, 17)}</g>')


def nuke():
    """A bomb with its fins."""
    fins = icons.s([(11, 4), (29, 4), (25, 14), (15, 14)], IRON, w=4)
    body = cham([(14, 10, 3), (26, 10, 3), (31, 20, 3), (27, 33, 4), (20, 38, 2), (13, 33, 4), (9, 20, 3)])
    return Picture(40, 40, fins, inked(body, TONES["orange"][1], 4), P(planes(body, .42, 0, .1)[0], TONES["orange"][0]), symbol(icons.fire, 20, 23, 15))


# ---- the pages of the story

def cut_out(shape, *body):
    inside = re.sub(' id="mc[A-Za-z]*"', "", "".join(body))
    name = f"page{zlib.crc32(str(shape).encode())}"
    return f'<clipPath id="{name}"><path d="{d(shape)}"/></clipPath><g clip-path="url(#{name})">{inside}</g>'


def page(shape, *body, front="", tone=IVORY[0]):
    """A picture of a comic: cut to its frame, which is inked and has a pale edge. What moves in `front` isn't cut: it ends under the ink."""
    return stroke(d(shape), INK, 16) + cut_out(shape, *body) + front + (stroke(d(wider(shape, 5.5)), INK, 5.4) if front else "") + stroke(d(shape), tone, 6) + stroke(d(shape), INK, 1.6)


MOVES = 66   # frames, from when the page is complete until it goes


def moving(picture):
    """It stands still until the film plays it on."""
    picture.states = f' data-frames="{MOVES}" data-stops="1 {MOVES}"'
    return picture


def mover(name, drawing, keys, x=0, y=0):
    return f'<g id="{name}" transform="translate({n(x)} {n(y)})" data-keys="{keys}">{drawing}</g>'


def leaning(w, h, lean=26):
    return [(lean, 0), (w, 0), (w - lean, h), (0, h)]


def wider(shape, k):
    """A leaning frame, moved outwards on all sides."""
    (a, top), (b, _), (c, low), (e, _) = shape
    return [(a - k, top - k), (b + k, top - k), (c + k, low + k), (e - k, low + k)]


def dark(w, h, tone, opacity):
    return P(f"M0 0H{w}V{h}H0Z", tone, f' fill-opacity="{opacity}"')


def burst(x, y, r, tones):
    return "".join(P(d(ngon(x, y, r * k, 12, 8, r * k * .62)), tone) for k, tone in ((1, tones[0]), (.74, tones[1]), (.46, tones[2])))


def awakening():
    """Something rises from the fire."""
    w, h = 680, 330
    return Picture(w, h, page(leaning(w, h), field_of("lava", 300, 1.1), burst(470, 150, 250, ("#B3371C", "#F26A1B", "#FFC65A")), hero("spider", 462, 312, -1.12, .5)), bleed=20)


def laughing():
    """He shakes with it."""
    w, h = 380, 206
    shape = leaning(w, h, 18)
    shakes = "; ".join(f"{i} y=0; {i + 4} y=-5 out; {i + 11} y=0 in" for i in range(2, 54, 12))
    return moving(Picture(w, h, page(shape, beams([(0, 0), (w, 0), (w, h), (0, h)], "#A03AF0", (.3, 1.1, .4), lean=.3), dark(w, h, "#2A0E3A", .45),
                                     front=mover("mcMech", cut_out(wider(shape, 3), hero("spider", 226, 456, -1.72)), shakes)), bleed=20))


def planet(x, y, r):
    """Small, and lit from above."""
    at = lambda *p: [(x + a * r, y + b * r) for a, b in p]
    land = [at((-.62, -.62), (-.2, -.9), (.18, -.8), (.06, -.46), (-.16, -.36), (-.2, -.08), (-.5, -.02), (-.76, -.3)),
            at((.34, -.3), (.72, -.46), (.93, -.1), (.86, .34), (.5, .6), (.36, .3), (.14, .12)), at((-.56, .3), (-.16, .2), (.04, .46), (-.1, .84), (-.36, .76))]
    disc = lambda r_, fill: f'<circle cx="{n(x)}" cy="{n(y)}" r="{n(r_)}" fill="{fill}"/>'
    lit = moon(x, y, r, -150, 48, .3)
    shade = moon(x, y, r, 30, 228, .56)
    clouds = [at((-.5, .02), (.1, -.1), (.5, -.04), (.06, .06)), at((-.1, .62), (.44, .5), (.66, .56), (.2, .68)), at((-.1, -.64), (.3, -.7), (.62, -.6), (.24, -.56))]
    return (disc(r + 3.5, INK) + disc(r, TONES["blue"][1]) + "".join(P(d(p), TONES["green"][1]) + P(planes(p, .42, 0, .1)[0], TONES["green"][0]) for p in land)
            + P(lit, "#EAFDFF", ' fill-opacity=".34"') + P(shade, INK, ' fill-opacity=".42"') + "".join(P(d(p), IVORY[0]) for p in clouds))


def talon(side):
    """One finger of the claw; its knuckle is at (0, 0), and it points left. The upper one is side -1."""
    p = parts.Part(200, 100)
    at = lambda *q: [(a, b * side) for a, b in q]
    p.block(at((-118, 44), (-104, 74), (-140, 62), (-164, 30), (-166, 6), (-146, 30)), parts.STEEL, rimmed=side < 0)
    p.plate(at((8, 10), (-18, -8), (-64, 38), (-54, 68)), light=.4)
    p.plate(at((-72, 44), (-70, 78), (-124, 76), (-126, 46)), light=.4)
    p.layer = p.metal
    p.disc(-63, 60 * side, 12)
    return p.body("#A03AF0")


def little_planet():
    """A claw closes around it."""
    w, h = 380, 206
    x, y, r, wrist = 166, 84, 54, 268
    stars_ = "".join(P(d([(a, b - k * 2), (a + k, b), (a, b + k * 2), (a - k, b)]), "#FFF3D9") for a, b, k in ((44, 30, 2.4), (66, 118, 1.8), (84, 58, 1.6), (36, 150, 1.6), (96, 18, 1.8), (250, 24, 1.8), (330, 150, 2.4), (300, 178, 1.6), (28, 86, 1.6), (232, 160, 1.8)))
    clouds = P(f"M0 0H{w}L0 74Z", "#2C1650") + P(f"M0 {h}L{w} 96V{h}Z", "#24123F") + P(f"M60 {h}L{w} 150V{h}Z", "#321A57")
    arm = parts.Part(200, 100)
    arm.tube(wrist + 12, y, 400, 52, 44, 62, parts.DARK)
    arm.piston(wrist + 26, y + 30, 400, 92, 13)
    arm.plate([(wrist + 46, y - 46), (400, 0), (400, 58), (wrist + 52, y + 6)])
    hub = parts.Part(200, 100)
    hub.disc(wrist, y, 27)
    finger = lambda name, side: mover(name, talon(side), f"2 rotate=0; 26 rotate={5 * side} ease; 32 rotate={3 * side}; 52 rotate={7 * side} ease; 58 rotate={6 * side}", wrist, y)
    trembles = "26 x=0; " + "; ".join(f"{i} x={(i // 3 % 2 * 2 - 1) * 1.5}" for i in range(29, 60, 3)) + "; 62 x=0"
    return moving(Picture(w, h, page(leaning(w, h, 18), dark(w, h, "#180C2C", 1), clouds, stars_,
                                     front=mover("mcPlanet", planet(x, y, r), trembles) + finger("mcTalon1", -1) + finger("mcTalon2", 1) + cut_out(wider(leaning(w, h, 18), 7), arm.body("#A03AF0"), hub.body())), bleed=20))


def last_hope():
    """Smoke rises from the last one who fights: puffs that the wind takes along, until they are gone."""
    w, h, steps = 352, 408, 2
    shape, smoke = leaning(w, h, 18), effects.COOLING[4]
    way = ((92, 222, 9, 1), (97, 192, 16, 1), (111, 152, 24, 1), (133, 104, 31, 1), (174, 62, 32, 1), (228, 49, 25, .8), (276, 44, 17, .55), (312, 43, 10, .25), (334, 42, 5, 0))

    def puff(r, i):
        """Four lobes in one line of ink, never the same."""
        lobes = [ngon(r * x, r * y, r * k, 9, i * 31 + k * 90) for x, y, k in ((-.66, .2, .55), (.68, .26, .5), (.3 * (-1) ** i, -.42, .62), (0, .16, .74))]
        return "".join(inked(lobe, INK, 6) for lobe in lobes) + "".join(P(d(lobe), smoke[1]) + P(planes(lobe, .44, 0, .3)[0], smoke[0]) for lobe in lobes) + P(planes(lobes[-1], 0, .3, .3)[1], smoke[2])

    def drifting(i):
        """In one film it comes as far as the second one before it was."""
        ways = [way[min(max(i - steps + step, 0), len(way) - 1)] for step in range(steps + 1)]
        most, sway = max(size for *_, size, _ in ways), lambda size: size * .3 * math.sin(i * 2.4)
        at = lambda x, y, size, seen: f"x={n(x + sway(size))} y={n(y)} scale={size / most:.2f} alpha={seen}"
        keys = "; ".join(f"{max(1, MOVES * step // steps)} {at(*where)}" for step, where in enumerate(ways))
        return mover(f"mcSmoke{i+1}", puff(most, i), keys, *ways[0][:2])

    flares = "; ".join(f"{i} scale=1; {i + 5} scale=.3 in; {i + 8} scale=1.15 out; {i + 11} scale=1" for i in (6, 26, 46))
    shot = mover("mcShot", effects.star(52, effects.RAMPS["orange"], 11, 4), flares, 276, 238)
    return moving(Picture(w, h, page(shape, f'<g transform="translate(-200 -44) scale(1.15)">{field_of("wasteland", 352, .9)}</g>', dark(w, h, "#2A1830", .16),
                                     front="".join(map(drifting, reversed(range(len(way) + steps - 1)))) + hero("hound", 140, 358, 1.05, .16) + shot), bleed=20))


def answer():
    """The name of the game, and who answers."""
    rays_ = "".join(P(d([(0, 0), (700 * math.cos(a), 700 * math.sin(a)), (700 * math.cos(a + .13), 700 * math.sin(a + .13))]), "#FFC65A", ' fill-opacity=".5"') for a in (i * math.pi / 12 for i in range(24)))
    return Picture(0, 0, P("M-420 -260H420V260H-420Z", "#F58A1F"), f'<clipPath id="answer"><path d="M-420 -260H420V260H-420Z"/></clipPath><g clip-path="url(#answer)">{rays_}</g>', field.shadow(0, 196, 460), hero("knight", -250, 196, .95), hero("digger", 250, 196, -.95), hero("ram", 0, 212, 1.22), logo().at(-210, -193, .84), bleed=470)


# ---- what the game is about, in three panels

POSTER, CAPTION = [(34, 20), (286, 20), (252, 460), (0, 460)], 338   # a panel, and the ledge above its words, where mechs stand


def on_poster(tone, *shapes):
    """What of them lies on the panel. They are cut here: a mask would be dear in every frame."""
    for a, b in zip(POSTER, POSTER[1:] + POSTER[:1]):
        shapes = [cut(shape, b, a) for shape in shapes]
    return P("".join(d(shape) for shape in shapes if len(shape) > 2), tone)


def poster(tone, deep, mark, *marks):
    """Dark behind what moves, and bright behind the words."""
    ledge = lambda color, y, h: on_poster(color, upright(0, y, 300, h))
    return Picture(286, 480, P(d(POSTER), deep), on_poster(mark, *marks), ledge(INK, CAPTION - 4, 9), ledge("#F4E8D2", CAPTION - 1, 3), ledge(TONES[tone][1], CAPTION + 5, 200),
                   stroke(d(POSTER), INK, 14), stroke(d(POSTER), "#F4E8D2", 5), bleed=8)


def upright(x, y, w, h):
    return [(x, y), (x + w, y), (x + w, y + h), (x, y + h)]


def plan():
    """The paper that a mech is built on."""
    return poster("blue", "#123F69", "#23619A", *(upright(x, 0, 1.8, CAPTION) for x in range(13, 290, 26)), *(upright(0, y, 290, 1.8) for y in range(33, CAPTION, 26)))


def upwards():
    arrow = lambda y, side: [(143, y), (143 + side * 157, y + 104), (143 + side * 157, y + 152), (143, y + 48)][::side]
    return poster("green", "#23480F", "#356C19", *(arrow(y, side) for y in range(-70, CAPTION, 92) for side in (-1, 1)))


def shot_rays(count=18):
    """They leave a shot, and end in points."""
    at = lambda i, r, turn=0: (r * math.cos(math.tau * i / count + turn), r * math.sin(math.tau * i / count + turn))
    return Picture(0, 0, P("".join(d([(0, 0), at(i, 64, -.11), at(i, (190, 140)[i % 2] * (1, .92, 1.05)[i % 3]), at(i, 64, .11)]) for i in range(count)), "#6B3A8C"), bleed=200)


def whole(name, scale=1):
    return Picture(0, 0, hero(name, 0, 0, scale), bleed=260)


def unfinished(armed):
    """A mech that still lacks an arm, or the arm; they lie together as they are."""
    return Picture(0, 0, *(piece for name, piece in pieces("ram").items() if (name == "arms") == armed), bleed=260)


def card(w, part, rarity, tint=None):
    return Picture(w, w, tile(w, rarity, items.picture(part), tint).body, bleed=10)


def blast():
    return Picture(0, 0, burst(0, 0, 60, ("#E0442B", "#FF9A26", "#FFF3B0")), bleed=66)


def sun(colour="#FFE07A"):
    return Picture(0, 0, "".join(P(d([(0, 0), (420 * math.cos(a), 420 * math.sin(a)), (420 * math.cos(a + .2), 420 * math.sin(a + .2))]), colour, ' fill-opacity=".55"') for a in (i * math.pi / 8 for i in range(16))), bleed=430)


STORY = dict(storyAwakening=awakening, storyLaughing=laughing, storyPlanet=little_planet, storyLastHope=last_hope, storyAnswer=answer, storyBlast=blast, storyUnarmed=lambda: unfinished(False), storyArm=lambda: unfinished(True), storyRays=sun, storyRaysBlue=lambda: sun("#55CBFF"),
             storyPlan=plan, storyUpwards=upwards, storyRaysFight=shot_rays, storyStar=lambda: Picture(0, 0, effects.star(40, effects.RAMPS["orange"], 11, 4, 2.6), bleed=50),
             **{f"storyMech_{name}": (lambda name=name: whole(name)) for name in ("ram", "hound", "spider")},
             storyCard1=lambda: card(120, "torso8", "legendary", "#A03AF0"), storyCard2=lambda: card(120, "cannon3", "epic", "#FF2A0A"), storyCard3=lambda: card(120, "torso1", "mythical", "#FF2A0A"))


ICONS = dict(localIcon_tokensCentered=lambda: currency("tokens"), localIcon_gold=lambda: currency("gold"), localIcon_arenaCoinsCentered=lambda: currency("arenaCoins"), localIcon_clanCoinsCentered=lambda: currency("clanCoins"),
             battleCreditsIcon=lambda: currency("fuel"), localIcon_xpStar=lambda: Picture(40, 40, symbol(experience, 20, 20, 40)), localIcon_clanBossTicketCentered=ticket, localIcon_nukes=nuke,
             mcEmptyItemBox=lambda: chest("2", 40))
PICTURES = {
    **{name: (draw, {}) for name, draw in STORY.items()},
    **family(place, {f"worldMapMissionRegular{kind}_{state}": dict(kind=kind, state=state) for kind in KINDS for state in SIGNS_OF_STATES}),
    **family(titan, {f"worldMapClanBoss_{state}": dict(state=state) for state in ("locked", "available", "completed")}),
    "mcWorldItemBoxGold": (gold_box, {}), **{name: (lambda draw=draw: centred(draw()), {}) for name, draw in ICONS.items()}}
SHEETS = {"campaign": lambda: sheet([
    ("Places", [Picture(76, 90, place(kind, state).at(38, 50)) for kind in KINDS for state in ("completed",)], *([Picture(96, 90, place(kind, state).at(48, 50)) for kind in KINDS] for state in ("available", "tauntBoss", "locked"))),
    ("The clan's boss, and a box", [Picture(130, 130, titan(state, [name]).at(65, 80)) for name in TITANS for state in ("locked", "available", "completed")] + [Picture(70, 60, gold_box().at(35, 36))]),
    ("Icons", [Picture(44, 44, centred(draw()).at(22, 22)) for draw in ICONS.values()])])}
