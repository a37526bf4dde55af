"""Where bases stand: high ground in the light, and beside it the world of a battle, far below and pale."""
import random
import re
import worlds
from field import cliff
from kit import *
from worlds import WORLDS, bar, cracks, drawn, flat, placed, points

GROUNDS = {name: w["ground"] for name, w in WORLDS.items()} | dict(swamp=("#A9B06A", "#6B7A4E", "#435640", "#2A3A33"))
world = lambda theme: WORLDS.get(theme, WORLDS["forest"])
PAGE = (0, 0), (0, 480), (800, 480), (800, 0), (0, 0)


def trimmed(drawing):
    """What of flat shapes lies on the picture: a mission stretches its ground by its height, and everything drawn counts."""
    def on_page(path):
        shapes = [points(shape.replace("L", " ")) for shape in path[1][1:-1].split("ZM")]
        for a, b in zip(PAGE, PAGE[1:]):
            shapes = [cut(shape, a, b) for shape in shapes]
        return f'd="{"".join(d(shape) for shape in shapes if len(shape) > 2)}"'
    return re.sub('d="([^"]*)"', on_page, drawing)


def high_ground(outline, height, tones):
    """It ends in cliffs and casts its shade to the lower left. The outline runs down in the west and up in the east."""
    p = points(outline)
    return trimmed(flat([(x - height * .4, y + height * 1.1) for x, y in p], tones[3], .4) + cliff(p, height, tones) + flat(p, tones[1]))


def sunlight(theme):
    """Two beams that fall across the ground."""
    return trimmed("".join(flat([(x, 0), (x + w, 0), (x + w - 300, 480), (x - 300, 480)], GROUNDS[theme][0], .14) for x, w in ((560, 90), (730, 40))))


# ---- what lies about: its foot stands at 0 0, it is 100 wide or high
FIR = f"{INK}/.14 -120 18 -46 -10 4 0 50 0 40 16 -70 30\n2 -50 0 0 -150 50 0\n1 0 0 0 -150 50 0"
MESA = """
    1  -100 0 -62 -62 50 -62 100 0
    2  -100 0 -62 -62 -30 -62 -44 0
    0  -62 -62 -30 -78 42 -76 50 -62"""
STONE = """
    3/.3  -160 22 -40 -30 60 30 -60 46
    2  -90 20 -60 -40 10 -64 70 -36 92 22 20 40
    1  10 -64 70 -36 92 22 36 10 -14 -24
    0  -60 -40 10 -64 70 -36 -14 -24"""
TORCH = "1 -16 0 -11 -150 11 -150 16 0\n#FF7A1A/.8 -11 -150 -19 -188 0 -172 3 -198 11 -150"


def strewn(thing, tones, *places):
    return trimmed(drawn(thing, tones, places))


def slivers(tone, opacity, *places):
    """Ripples of sand and water: x, y, length."""
    return P("".join(d([(x, y), (x + l * .4, y - l * .05 - 1), (x + l, y), (x + l * .55, y + l * .05 + 1)]) for x, y, l in places), tone, f' fill-opacity="{opacity}"')


def clouds(y, height, x0, x1, tone):
    """Seen from above, as far as the lower edge."""
    top = [(x + a, y - height * b) for x in range(x0, x1, 96) for a, b in ((0, .1), (14, .6), (34, .7), (46, 1), (66, .8), (80, .3))]
    return trimmed(flat([(x0, 480), *top, (x1 + 96, 480)], tone))


# ---- the landmarks of the battles, between a mission's panels and buttons: what stands behind, the landmark, and what lies in front.
# Each gets the world, and two rows of tones from lit to dark: m is near, far is far away
def desert(m, far, w):
    return strewn(MESA, far, (18, 284, .3), (84, 276, .2), (140, 288, .34)), strewn(worlds.GIANT, m, (62, 304, .5)), strewn(MESA, far, (206, 446, .2))


def forest(m, far, w):
    behind, before = ((18, 300, .3), (47, 304, .26), (146, 300, .28), (176, 304, .3)), ((12, 424, .34), (43, 436, .28), (128, 470, .3), (152, 420, .28), (185, 434, .36), (219, 446, .3))
    return strewn(FIR, far, *behind), placed(84, 398, worlds.dish(m, far[0]), scale=.54), strewn(FIR, m, *before)


def sea(m, far, w):
    foam = flat("10 404 34 390 80 398 120 388 190 400 214 412 150 420 60 416", w["far"][0]) + flat("26 408 70 400 130 396 186 406 130 412 70 412", w["ground"][0], .6)
    return strewn(worlds.LIGHTHOUSE, far, (24, 314, .22)), strewn(worlds.SHIP, m, (46, 388, .54)), foam


def snow(m, far, w):
    return strewn(FIR, far, (16, 292, .24), (39, 296, .2), (150, 294, .26)), placed(104, 392, worlds.wheel(m), scale=.42), strewn(FIR, m, (16, 426, .26), (168, 424, .3), (196, 436, .24))


def lava(m, far, w):
    river = flat("105 386 129 386 134 404 168 422 152 444 180 478 146 478 122 446 134 428 104 410", "#FF7A1A") + flat("112 386 120 386 122 406 154 424 140 444 167 478 156 478 130 446 143 427 112 409", "#FFD552")
    return strewn(TORCH, far, (18, 308, .3), (36, 306, .22)), strewn(worlds.VOLCANO, m, (96, 396, .5)), river


def wasteland(m, far, w):
    slime = "#7E9C3C", "#A8C64C"
    leak = flat("36 318 45 314 50 336 46 350 54 372 48 398 38 398 42 374 34 350 40 332", slime[1])
    pool = drawn("0  0 410 30 396 90 404 150 396 196 414 160 430 90 436 30 430 0 436\n1  0 416 40 402 90 410 150 404 180 414 150 424 80 428 20 424 0 428", slime)
    return "", placed(68, 396, worlds.cooler(m, 134, 28)) + placed(160, 392, worlds.cooler(m, 88)) + leak, pool


def tower(m, far, w):
    lights = "".join(bar(x, y, 3, 2.4, HOT, .8) for i, y in enumerate(range(272, 400, 10)) for x in (92, 99, 106) if i * x % 3)
    banks = clouds(404, 26, -70, 250, mixed(*w["far"], .4)) + clouds(436, 24, -30, 250, w["far"][0]) + clouds(474, 22, -80, 250, w["cloud"][0])
    return "", strewn(worlds.SPIRE, m, (102, 424, .44)) + lights, banks


def city(m, far, w):
    g, neon = random.Random(5), ("#FFD552", "#3CE0E6", "#FF8FC0")

    def house(x, y, k, h):
        lit = ((a, b) for a in range(x + 5, x + k - 6, 8) for b in range(y - h + 10, y - 6, 8) if g.random() < .4)
        return bar(x, y - h, k, h, m[2]) + bar(x + k * .5, y - h + 6, k * .5, h - 6, m[1]) + "".join(bar(a, b, 4, 2.6, g.choice(neon)) for a, b in lit)
    rows = ((6, 316, 34, 70), (58, 316, 40, 52), (112, 320, 34, 78), (160, 318, 30, 52)), ((0, 400, 40, 84), (52, 402, 52, 110), (116, 404, 40, 70), (168, 404, 44, 92)), ((16, 460, 44, 56), (76, 470, 50, 50), (150, 466, 56, 60))
    return ["".join(house(*place) for place in row) for row in rows]


LANDMARKS = dict(desert=desert, forest=forest, sea=sea, snow=snow, lava=lava, wasteland=wasteland, tower=tower, city=city, swamp=forest)
LEVELS = "0 0 250 0", "0 268 70 258 150 272 250 262", "0 312 60 300 150 316 250 304", "0 396 44 384 100 392 164 382 250 396", "0 440 60 428 140 440 250 426"


def below(theme):
    """The world goes on, under a veil that takes its contrast."""
    w = world(theme)
    light, dark = w["far"]
    m = tuple(mixed(tone, dark, .1) for tone in w["mid"])
    behind, landmark, before = LANDMARKS[theme](m, tuple(mixed(tone, dark, .6) for tone in m), w)
    land = [flat(points(edge) + [(250, 480), (0, 480)], mixed(light, dark, k)) for edge, k in zip(LEVELS, (0, .5, 1, .3, 1))]
    ripples = slivers(light, .8, (10, 330, 40), (140, 340, 44)), slivers(light, .8, (10, 410, 50), (130, 412, 60), (60, 456, 80))
    veil = bar(0, 0, 250, 480, GROUNDS[theme][1], .3)
    return land[0] + land[1] + behind + land[2] + ripples[0] + landmark + land[3] + land[4] + ripples[1] + before + veil


# ---- a mission's ground
HIGH = "110 0 118 70 150 84 156 160 170 196 176 244 200 258 204 306 218 320 221 370 234 384 236 428 242 438 244 480 800 480 800 0"
# beside the walls of small bases, behind those of large ones, and never under a grid
BESIDE_WALLS = (264, 118, .8), (282, 130, .5), (264, 262, 1), (285, 276, .6), (272, 388, .9), (770, 96, .9), (791, 112, .6), (756, 226, 1), (784, 240, 1.1), (760, 350, .8), (784, 362, 1), (762, 446, 1.1), (787, 462, .7), (738, 462, .7)


def mission(theme):
    """Calm where the grid lies. Panels and buttons cover much of what is below."""
    g, wooded = GROUNDS[theme], theme in ("forest", "snow", "swamp")
    ground = high_ground(HIGH, 40, (*g[:3], mixed(g[2], g[3], .5))) + cracks(g, (340, 60, 60, 5), (380, 440, 80, 5), (590, 452, 60, 5))
    things = strewn(*((FIR, world(theme)["mid"]) if wooded else (STONE, g)), *((x, y, k * (.26 if wooded else .14)) for x, y, k in BESIDE_WALLS))
    return bar(0, 0, 800, 480, g[1]) + below(theme) + ground + things + sunlight(theme)
