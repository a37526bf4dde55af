"""What stands on the campaign's world map, and icons that lie around their own middle."""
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

def page(shape, *body, tone=IVORY[0]):
    """A picture of a comic: cut to its frame, which is inked and has a pale edge."""
    inside = re.sub(' id="mc[A-Za-z]*"', "", "".join(body))
    name = f"page{zlib.crc32(str(shape).encode())}"
    return (stroke(d(shape), INK, 16) + f'<clipPath id="{name}"><path d="{d(shape)}"/></clipPath><g clip-path="url(#{name})">{inside}</g>'
            + stroke(d(shape), tone, 6) + stroke(d(shape), INK, 1.6))


def leaning(w, h, lean=26):
    return [(lean, 0), (w, 0), (w - lean, h), (0, h)]


def dark(w, h, tone, opacity):
    return P(f"M0 0H{w}V{h}H0Z", tone, f' fill-opacity="{opacity}"')


def burst(x, y, r, tones):
    return "".join(P(d(ngon(x, y, r * k, 12, 8, r * k * .62)), tone) for k, tone in ((1, tones[0]), (.74, tones[1]), (.46, tones[2])))


def awakening():
    """Something rises from the fire."""
    w, h = 680, 330
    return Picture(w, h, page(leaning(w, h), field_of("lava", 300, 1.1), burst(470, 150, 250, ("#B3371C", "#F26A1B", "#FFC65A")), hero("spider", 462, 312, -1.12, .5)), bleed=20)


def laughing():
    w, h = 380, 206
    return Picture(w, h, page(leaning(w, h, 18), beams([(0, 0), (w, 0), (w, h), (0, h)], "#A03AF0", (.3, 1.1, .4), lean=.3) , dark(w, h, "#2A0E3A", .45), hero("spider", 232, 432, -1.72)), bleed=20)


def little_planet():
    w, h = 380, 206
    stars_ = "".join(f'<circle cx="{x}" cy="{y}" r="{r}" fill="#FFF3D9"/>' for x, y, r in ((40, 30, 2), (90, 150, 1.6), (140, 60, 1.4), (330, 40, 2.2), (300, 170, 1.6), (20, 110, 1.4), (352, 120, 1.5)))
    earth = '<circle cx="190" cy="104" r="66" fill="#2E96DC"/>' + P("M140 70L176 48L206 62L196 88L166 100L142 96ZM206 100L240 92L250 116L228 150L208 138ZM150 122L176 118L184 150L166 160Z", "#6DB52C") + P("M190 38A66 66 0 0 1 190 170A92 92 0 0 0 190 38Z", INK, ' fill-opacity=".4"')
    fingers = ([(134, -46), (100, -88), (52, -84), (34, -66), (72, -62), (92, -44), (106, -18)], [(110, -26), (150, -18), (146, 20), (110, 54), (70, 64), (54, 50), (88, 36), (104, 10)])
    claw = lambda m: (f'<g transform="translate(190 104) scale({m} 1)">' + plate([(118, -52), (204, -124), (240, -84), (146, -10)], TONES["steel"], 4)
                      + "".join(plate(finger, ("#A03AF0", "#6E2FB0"), 4) for finger in fingers) + plate(ngon(126, -32, 16, 8, 22.5), TONES["steel"], 4) + "</g>")
    return Picture(w, h, page(leaning(w, h, 18), dark(w, h, "#140C24", 1), stars_, earth, stroke("M124 104A66 66 0 0 1 256 104A66 66 0 0 1 124 104", INK, 4), claw(1), claw(-1)), bleed=20)


def last_hope():
    w, h = 352, 408
    puffs = ((236, 2, 30), (150, 2, 30), (192, -2, 38), (212, 38, 30), (166, 38, 34), (188, 74, 28), (150, 80, 30), (168, 112, 25), (136, 120, 25), (156, 144, 23), (132, 160, 20), (146, 182, 18), (130, 202, 16))
    # one cloud with one rim, lit from above
    smoke = "".join(f'<circle cx="{n(x + r * shift)}" cy="{n(y - r * shift)}" r="{n(r * size + rim)}" fill="{colour}"/>'
                    for colour, size, rim, shift in ((INK, 1, 4, 0), ("#4A3C46", 1, 0, 0), ("#5C4B56", .8, 0, .2)) for x, y, r in puffs)
    return Picture(w, h, page(leaning(w, h, 18), f'<g transform="translate(-200 -30) scale(1.15)">{field_of("wasteland", 352, .9)}</g>', dark(w, h, "#2A1830", .35), smoke, hero("hound", 150, 372, .92, .55),
                              burst(262, 236, 46, ("#B3371C", "#F26A1B", "#FFE07A"))), bleed=20)


def answer():
    """The name of the game, and who answers."""
    rays_ = "".join(P(d([(0, 0), (700 * math.cos(a), 700 * math.sin(a)), (700 * math.cos(a + .13), 700 * math.sin(a + .13))]), "#FFC65A", ' fill-opacity=".5"') for a in (i * math.pi / 12 for i in range(24)))
    return Picture(0, 0, P("M-420 -260H420V260H-420Z", "#F58A1F"), f'<clipPath id="answer"><path d="M-420 -260H420V260H-420Z"/></clipPath><g clip-path="url(#answer)">{rays_}</g>', field.shadow(0, 196, 460), hero("knight", -250, 196, .95), hero("digger", 250, 196, -.95), hero("ram", 0, 212, 1.22), logo().at(-210, -193, .84), bleed=470)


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
