"""The mission map: a grid of squares seen slanted from above. We see roofs, and the faces that look south."""
import random
import re
import grounds
from kit import *
from effects import RAMPS, SCARLET, blaze, boulder, child, flash, frames, inked, picture, shrunk, spikes, wall
from grounds import GROUNDS
from worlds import bar, drawn, flat, placed, points, sheet

SQUARE = 75
CONCRETE = ("#E2CFAE", "#AE967C", "#6E5A52")
HARD = ("#8A8086", "#57505A", "#332D36")
RED = ("#FF9A6E", "#D8452C", "#7E2323")
OLIVE = ("#C2C47A", "#7E8B45", "#46522F")
BLUE = ("#9CC8DE", "#4F86A6", "#2B4C66")
AMBER, FROST, LAMP, BONE = ("#FFF6D6", "#FFC94D", "#FF7A1A"), ("#EAFDFF", "#55CBFF", "#1674C9"), "#FFC94D", "#FFF3D9"


# ---- bodies
def solid(top, height, tones, line=2.6):
    """A roof and the walls under it in one outline. The sun comes from the upper right."""
    p = top if area(top) > 0 else top[::-1]
    walls = [(a, b, (b[0], b[1] + height), (a[0], a[1] + height)) for a, b in zip(p, p[1:] + p[:1]) if b[0] < a[0] - .01]
    outline = d(p) + "".join(d(w[::-1] if area(w) < 0 else w) for w in walls)
    o = f'<path d="{outline}" fill="{INK}" stroke="{INK}" stroke-width="{n(line*2)}" stroke-linejoin="round"/>'
    for w in walls:
        slope = (w[1][1] - w[0][1]) / math.dist(w[0], w[1])          # above 0: turned to the sun
        o += flat(w, tones[2 if slope < -.25 else 1]) + (flat(w, CREAM, .25) if slope > .25 else "")
    brim = [walls[0][0]] + [w[1] for w in walls]
    return o + flat(p, tones[0]) + stroke(d(brim, False), INK, 1.8) + "".join(P(d(r), HOT) for r in rim(p, .3, 2, trim=1))


def slab(x, y, w, depth, height, tones=STEEL, corner=3):
    """A box; the middle of its front foot stands on x y."""
    top = y - height
    return solid(cham([(x - w / 2, top - depth), (x + w / 2, top - depth), (x + w / 2, top), (x - w / 2, top)], corner), height, tones)


def drum(x, y, r, height, tones=STEEL, sides=10):
    """A round body; its front foot touches x y."""
    turn = [2 * math.pi * (i + .5) / sides for i in range(sides)]
    return solid([(x + r * math.cos(a), y - height + r * .62 * (math.sin(a) - 1)) for a in turn], height, tones)


def shade(w, y=30):
    """The dark that everything casts to the lower left."""
    return flat([(-w * .62, y - 8), (w * .5, y - 8), (w * .44, y + 4), (-w * .5, y + 5)], INK, .34)


# ---- fittings
def hatch(x, y, r, tones=DARK):
    lid = [(x + r * math.cos(math.pi * (i + .5) / 4), y + r * .62 * math.sin(math.pi * (i + .5) / 4)) for i in range(8)]
    return inked(lid, tones[1], 1.8) + flat(cut(shrunk(lid, .8, (x, y)), (x - r, y + r * .1), (x + r, y - r * .3)), tones[0])


def hazard(x, y, w, h, count=4):
    k = w / count
    return bar(x, y, w, h, LAMP) + "".join(flat([(x + i * k + k * .3, y), (x + i * k + k * .8, y), (x + i * k + k * .5, y + h), (x + i * k, y + h)], INK)
            for i in range(count))


def window(x, y, w, h, glass=AMBER):
    return inked([(x, y), (x + w, y), (x + w, y + h), (x, y + h)], glass[2], 1.8) + bar(x + 1, y + 1, w - 2, h * .5 - 1, glass[1])


def vents(x, y, w, h, count=3):
    return "".join(bar(x + i * w / count, y, w / count * .56, h, INK) for i in range(count))


def pipe(x0, y0, x1, y1, w):
    """A gun barrel, level or pointing south: ink, steel, its lit side, a dark mouth."""
    ux, uy = (x1 > x0) - (x1 < x0), (y1 > y0) - (y1 < y0)
    line = lambda a, b, dx=0, dy=0: f"M{n(a[0]+dx)} {n(a[1]+dy)}L{n(b[0]+dx)} {n(b[1]+dy)}"
    end, back = (x1, y1), lambda k: (x1 - ux * k, y1 - uy * k)
    lit = (1.6, 0) if uy else (0, -1.8)
    coats = ((line((x0, y0), end), INK, w + 4), (line(back(4), end), INK, w + 7), (line((x0, y0), end), STEEL[1], w),
             (line((x0, y0), end, *lit), STEEL[0], w * .36), (line(back(3), back(1)), DARK[1], w + 3))
    return "".join(stroke(dd, c, k, "butt") for dd, c, k in coats)


# ---- turrets: three sizes, three directions; mcFire marks each muzzle
def turret(size, facing):
    r, high = 14 + size * 3.6, 8 + size * 3
    y, k = 17 - high * .6, dict(L=-1, R=1, D=0)[facing]
    barrels = muzzles = ""
    for i in range(size):
        off = (i - (size - 1) / 2) * 10.5
        ends = (k * r * .5, y - 10 + off * .8, k * (r + 12 + size * 2), y - 10 + off * .8) if k else (off, y - 2, off, y + 16 + size * 2)
        barrels += pipe(*ends, 7.5)
        muzzles += "\n" + child(f"mcFire{i+1}", "", *ends[2:])
    base = shade(r * 2.3, 28) + drum(0, 31, r + 5, 6, CONCRETE) + drum(0, 24, r, high * .6, DARK)
    head = drum(0, y + 2, r * .86, high, RED) + hatch(0, y - high - r * .5, r * .46)
    return base + (barrels + head if k else head + barrels + window(-5, y - high * .62, 10, 5)) + muzzles


# ---- crates, loot, things that blow up
def crate(tones, w, h, sign):
    x, y, top = w / 2 - 4, 26, 30 - h
    marks = dict(
        cross=lambda: stroke(f"M{n(-x)} {top}L{n(x)} {y-4}M{n(x)} {top}L{n(-x)} {y-4}", tones[0], 3, "butt"), stripes=lambda: hazard(-x, y - 11, x * 2, 7, 6),
        bolt=lambda: flat([(2, top + 1), (-6, y - h * .46), (-1, y - h * .46), (-3, y - 4), (7, y - h * .58), (1, y - h * .58)], LAMP),
        plus=lambda: bar(-3, top + 2, 6, h - 12, WHITE_HOT) + bar(-8, y - h / 2 - 3, 16, 6, WHITE_HOT),
        star=lambda: placed(0, y - h / 2, flat(spikes(8, 5, turn=-math.pi / 2, low=.45, wild=0), LAMP)))
    panel = inked([(-x, top), (x, top), (x, y - 4), (-x, y - 4)], tones[2], 1.6)
    return shade(w, y) + slab(0, y, w, w * .52, h, tones) + panel + marks[sign]() + bar(-w * .12, y - h - w * .52 + 2, w * .24, w * .52 - 4, tones[1])


def barrel(x, y, tones=RED, r=11, h=20):
    return drum(x, y, r, h, tones) + bar(x - r + .6, y - h * .62, r * 2 - 1.2, h * .22, INK, .5) + hatch(x, y - h - r * .62, r * .5)


SPOTS = {1: ((0, 22),), 2: ((-12, 17), (12, 25)), 3: ((0, 7), (-15, 22), (14, 26))}


def barrels(count):
    return shade(22 + count * 9, 26) + "".join(barrel(x, y) for x, y in SPOTS[count])


def bomb():
    """It takes half the map with it."""
    return (shade(62, 30) + slab(0, 30, 58, 20, 6, DARK) + drum(0, 22, 19, 26, ("#FFD98A", "#E59A2B", "#8A4A16"), 12) + hazard(-18, 4, 36, 7, 5)
            + drum(0, -6, 10, 8, RED, 8) + hatch(0, -20, 5) + window(-5, 13, 10, 5))


def loot(count, tones, glow):
    """Cases that wait to be carried off."""
    case = lambda x, y: (slab(x, y, 24, 12, 12, tones) + inked([(x - 5, y - 13), (x + 5, y - 13), (x + 5, y - 4), (x - 5, y - 4)], RAMPS[glow][1], 1.8)
            + bar(x - 4, y - 12, 8, 3, RAMPS[glow][0]))
    return shade(30 + count * 8, 24) + "".join(case(x, y) for x, y in SPOTS[count])


def grille():
    """A floor that heats up and bursts into flame: frames 1 to 8 get hotter, 9 cools, 10 burns."""
    heat = "#2B262B #4A2424 #6E2222 #9A2A1E #C43A1C #E2551E #FF7A1A #FFC94D #9A2A1E #FFF6D6".split()
    bars = lambda c: "".join(inked([(-25, y), (25, y), (25, y + 6), (-25, y + 6)], c, 1.6) for y in (-24, -13, -2, 9, 20))
    fire = blaze([(-20, 26, -3), (-4, 44, 4), (14, 34, 6), (26, 20, 3)], RAMPS["orange"], 3, -2, 24)
    return (solid(cham(points("-34 -34 34 -34 34 30 -34 30"), 7), 4, DARK)
            + child("mcFire", frames(lambda t: bars(heat[round(t * 9)]) + (fire if t == 1 else ""), 10)))


# ---- buildings
def bunker():
    return (shade(70, 32) + slab(0, 34, 68, 36, 20, CONCRETE, 7) + vents(-26, 20, 14, 8) + window(-6, 20, 30, 6)
            + slab(-6, 6, 36, 18, 12, RED) + hatch(-6, -15, 9) + hazard(-22, -2, 32, 5, 5))


def listening_post():
    bowl = [(21 * math.cos(math.pi * i / 6), 15 * math.sin(math.pi * i / 6)) for i in range(12)]
    face = (inked(bowl, STEEL[0]) + inked(shrunk(bowl, .7), STEEL[1], 1.6) + stroke("M-14 -6L4 -17L16 4", INK, 2.4)
            + f'<circle cx="4" cy="-17" r="3.6" fill="{AMBER[2]}" stroke="{INK}" stroke-width="2.4"/>')
    return (shade(56, 32) + slab(0, 34, 52, 26, 14, CONCRETE, 6) + vents(-18, 24, 12, 6) + window(2, 24, 14, 6)
            + drum(0, 12, 9, 18, DARK, 8) + placed(2, -22, face, -18))


def silos():
    return (shade(70, 32) + drum(-17, 26, 16, 38, STEEL) + drum(18, 32, 16, 28, RED) + hatch(-17, -22, 7) + hatch(18, -6, 7)
            + hazard(3, 18, 30, 5, 5) + stroke("M-4 14H6", INK, 7) + stroke("M-4 14H6", STEEL[1], 3.4))


def watch_tower():
    posts, braces = "M-15 32L-11 -6M15 32L11 -6", "M-14 24L12 4M14 24L-12 4"
    legs = stroke(posts + braces, INK, 6.4) + stroke(posts, STEEL[1], 3) + stroke(braces, DARK[0], 2.4)
    light = f'<circle cx="0" cy="-40" r="4" fill="{AMBER[2]}" stroke="{INK}" stroke-width="2.4"/>'
    return shade(42, 32) + legs + slab(0, -2, 42, 18, 18, OLIVE, 5) + window(-14, -15, 28, 8, FROST) + slab(0, -26, 30, 10, 4, DARK) + light


def generator():
    coil = lambda x, y: drum(x, y, 11, 8, DARK, 8) + drum(x, y - 8, 8, 7, FROST, 8) + drum(x, y - 15, 11, 6, STEEL, 8)
    return shade(70, 32) + slab(0, 35, 68, 34, 12, DARK, 6) + hazard(-26, 27, 52, 5, 8) + coil(-19, 14) + coil(2, 18) + coil(22, 14)


def factory():
    door = inked("-26 16 -4 16 -4 35 -26 35", DARK[1], 2) + "".join(bar(-24, y, 18, 2, DARK[0]) for y in (19, 24, 29))
    return (shade(72, 32) + drum(22, 4, 8, 40, RED, 8) + bar(14.6, -24, 14.8, 7, CONCRETE[0]) + slab(0, 35, 70, 30, 26, CONCRETE, 4)
            + door + window(4, 18, 9, 7) + window(18, 18, 9, 7) + hatch(-16, -6, 8) + vents(4, -10, 20, 8, 4))


def dome():
    rings = (34, 34, CONCRETE), (27, 31, BLUE), (19, 25, BLUE), (10, 17, BLUE)
    return (shade(72, 33) + "".join(drum(0, y, r, 7, t, 12) for y, r, t in rings) + hatch(0, -8, 6)
            + inked("-9 34 -9 24 -5 20 5 20 9 24 9 34", DARK[1], 2.2) + bar(-6, 24, 12, 3, LAMP))


def containers():
    box_ = lambda x, y, w, h, tones: slab(x, y, w, h, h, tones) + "".join(bar(x - w / 2 + i, y - h + 3, 2, h - 5, tones[2]) for i in range(4, w - 3, 6))
    return shade(72, 32) + box_(-4, 14, 60, 18, BLUE) + box_(4, 34, 62, 18, RED) + box_(-10, 12, 40, 14, OLIVE)


def tank_trap():
    """Beams welded into a cross that no tank climbs over."""
    def girder(x0, y0, x1, y1):
        l = math.dist((x0, y0), (x1, y1)) / 4.4
        ox, oy = (y1 - y0) / l, (x0 - x1) / l
        p = [(x0 + ox, y0 + oy), (x1 + ox, y1 + oy), (x1 - ox, y1 - oy), (x0 - ox, y0 - oy)]
        return inked(p, STEEL[1], 2.8) + flat([p[0], p[1], (x1 + ox * .2, y1 + oy * .2), (x0 + ox * .2, y0 + oy * .2)], STEEL[0])
    trap = girder(-15, 0, 13, -27) + girder(16, 0, -13, -26) + girder(-1, 6, 2, -30)
    return shade(64, 28) + placed(-16, 14, trap) + placed(17, 27, trap)


def sandbags():
    bag = inked(cham(points("-10 -9 10 -9 10 0 -10 0"), 4), "#C9A36E", 2.2) + flat("-7 -8 7 -8 6 -5 -8 -5", "#EBD09A")
    rows = (14, -24, -4, 16), (5, -14, 6, 24), (-4, -4, 14), (32, -24, -3, 18), (23, -14, 8)
    return shade(72, 30) + "".join(placed(x, y, bag) for y, *row in rows for x in row)


def lamp_post():
    post = "".join(stroke(f"M{x} 20V-26", c, w, "butt") for x, c, w in ((0, INK, 8.4), (0, STEEL[1], 4), (1, STEEL[0], 1.6)))
    return shade(30, 28) + drum(0, 30, 10, 7, CONCRETE, 8) + post + slab(0, -24, 34, 8, 8, DARK) + window(-13, -31, 26, 6)


# ---- blocks: what fills a square for good
def block(tones):
    """The plain square of steel and stone that most walls inside a map are made of."""
    bolts = "".join(f'<circle cx="{x}" cy="{y}" r="2.2" fill="{INK}"/>' for x in (-30, 30) for y in (-26, 6))
    return (shade(72, 33) + slab(0, 36, 72, 44, 24, tones, 6) + inked(cham(points("-24 -24 24 -24 24 4 -24 4"), 5), tones[1], 2)
            + bolts + vents(-22, 19, 44, 9, 6))


def pillar(tones, h=40):
    return shade(58, 30) + slab(0, 33, 56, 30, 10, tones, 6) + slab(0, 22, 42, 22, h, tones, 5) + hazard(-19, 22 - h * .5, 38, 6, 5) + hatch(0, 11 - h, 9)


def rocks(tones, seed, count=3):
    g = random.Random(seed)
    spots = sorted((g.uniform(2, 26), (i - (count - 1) / 2) * 24 + g.uniform(-5, 5), g.uniform(15, 22)) for i in range(count))
    return shade(66, 28) + "".join(boulder(x, y - r * .5, r, tones, g.uniform(0, 1), 3) for y, x, r in spots)


def trees(tones):
    def tree(k):
        o = inked("-3 -6 3 -6 3 0 -3 0", "#5A3A2C", 2.4)
        for i in range(3):
            w, y, h = (18 - i * 4.5) * k, -6 - i * 11 * k, 19 * k
            o += inked([(-w, y), (-w * .1, y - h), (w * .1, y - h), (w, y), (0, y + 4)], tones[1], 2.6)
            o += (flat([(w * .1, y - h), (w * .86, y - 1), (w * .1, y + 1)], tones[0])
                    + flat([(-w * .8, y - 1), (-w * .2, y - h * .6), (-w * .2, y + 2)], tones[2]))
        return o
    return shade(60, 28) + "".join(placed(x, y, tree(k)) for x, y, k in ((-12, 10, 1), (15, 16, .84), (-4, 30, 1.06)))


def crystals(ramp):
    hot = RAMPS[ramp]

    def shard(x, y, w, h, lean):
        side = w + lean * .7
        return (inked([(x - w, y), (x - w + lean * .7, y - h * .7), (x + lean, y - h), (x + side, y - h * .66), (x + w, y), (x, y + 4)], hot[2])
                + flat([(x + lean, y - h + 3), (x + side - 2, y - h * .64), (x + w - 2, y - 1), (x + 1, y + 1)], hot[1])
                + flat([(x + lean, y - h + 5), (x + side - w * .5, y - h * .7), (x + 2, y - h * .3)], hot[0]))
    return shade(60, 28) + shard(-16, 18, 8, 34, -8) + shard(15, 20, 9, 40, 8) + shard(-1, 24, 10, 56, 1) + shard(-12, 30, 6, 18, -5)


def pipes():
    def run(y, tones):
        clamp = lambda x: inked([(x, y - 15), (x + 8, y - 15), (x + 8, y + 2), (x, y + 2)], tones[1], 2.4)
        return (inked([(-36, y - 13), (36, y - 13), (36, y), (-36, y)], tones[1], 2.8) + bar(-35, y - 12, 70, 4, tones[0])
                + bar(-35, y - 4, 70, 3, tones[2]) + clamp(-26) + clamp(16))
    return shade(72, 32) + run(2, STEEL) + run(18, RED) + run(34, STEEL)


def wreck():
    """What is left of somebody's torso."""
    stacks = "M-12 -14L-20 -30M-4 -17L-8 -34"
    rust = "0 -17 -4 -5 -15 17 -17 28 -6 8 -4 4 -8 -8 -2\n1 -20 22 -18 8 2 12 20 8 24 12 3 27 -13 27"
    return (shade(66, 30) + boulder(-22, 18, 12, DARK, .3, 3) + stroke(stacks, INK, 8) + stroke(stacks, STEEL[1], 3.6)
            + inked("-24 24 -20 -4 -6 -18 18 -20 32 -6 26 14 4 30 -14 30", "#8E6A50", 3.2)
            + drawn(rust, ("#C79A70", "#5E4438")) + flat("8 4 26 2 24 9 9 12", INK) + flat("-10 2 -2 -2 2 4 -5 9", INK, .7))


# ---- walls: every end is a tower, so walls join at corners and gates. 0 0 is the upper left corner
def tower(x, y, hard):
    lamp, t = ("#FF3A20", HARD) if hard else (LAMP, CONCRETE)
    body = drum(37, 75, 36, 34, t, 8) + drum(37, 40, 25, 8, DARK, 8) + inked(cham(points("30 3 44 3 44 13 30 13"), 3), lamp, 2.2) + vents(26, 54, 22, 9, 3)
    return placed(x, y, body + (bar(6, 46, 62, 4, lamp) if hard else ""))


def wall_across(inner, hard=False):
    """inner squares between two towers."""
    t, w, o = HARD if hard else CONCRETE, SQUARE * (inner + 2), ""
    for x in range(SQUARE, SQUARE * (inner + 1), SQUARE):
        o += (slab(x + 37, 76, 16, 26, 33, t) + (vents(x + 52, 56, 14, 8) if x // SQUARE % 2 else window(x + 52, 56, 13, 6, SCARLET if hard else AMBER))
                + (hazard(x + 2, 56, 22, 6) if hard else ""))
    return solid([(30, 26), (w - 30, 26), (w - 30, 46), (30, 46)], 28, t) + o + tower(0, 0, hard) + tower(w - SQUARE, 0, hard)


def wall_down(inner, hard=False):
    t, h = HARD if hard else CONCRETE, SQUARE * (inner + 2)
    posts = "".join(slab(37, SQUARE * (i + 1) + 50, 40, 18, 12, t) for i in range(inner))
    return solid([(24, 40), (51, 40), (51, h - 50), (24, h - 50)], 10, t) + posts + tower(0, 0, hard) + tower(0, h - SQUARE, hard)


def gate(opening):
    """Two towers and the sliding doors between them."""
    w = SQUARE * (opening + 2)
    wing = lambda x0, x1: inked([(x0, 47), (x1, 47), (x1, 73), (x0, 73)], DARK[1], 2) + hazard(x0 + 3, 56, x1 - x0 - 6, 8, int((x1 - x0) / 8))
    return (solid([(60, 34), (w - 60, 34), (w - 60, 44), (60, 44)], 28, STEEL) + wing(64, w / 2 - 1)
            + wing(w / 2 + 1, w - 64) + tower(0, 0, False) + tower(w - SQUARE, 0, False))


# ---- grounds
def floor_square(theme=None):
    """One square of the grid. Without a theme it only tints the ground, so it suits them all."""
    p, lit, dim = cham(points("-36 -36 36 -36 36 36 -36 36"), 7), "M-29 -35H29L35 -29V29", "M29 35H-29L-35 29V-29"
    if not theme:
        return flat(p, BONE, .16) + stroke(lit, BONE, 1.8, extra=' stroke-opacity=".5"') + stroke(dim, INK, 2, extra=' stroke-opacity=".34"')
    g = GROUNDS[theme]
    return (bar(-37.5, -37.5, 75, 75, g[2]) + flat(p, g[1]) + flat(cut(p, (40, -28), (-40, -20)), g[0], .5)
            + stroke(lit, g[0], 2) + flat("-20 10 -4 6 14 9 0 14", g[2], .6))


def burnt(theme, number):
    """Where something blew up: drawn large, the game shrinks it."""
    g, r, star = GROUNDS[theme], random.Random(number * 9), spikes(100, 13, number, .74, low=.68)
    stones = "".join(boulder(r.uniform(-70, 70), r.uniform(-44, 50), r.uniform(6, 13), (g[0], g[2], g[3]), r.random(), 4) for _ in range(5))
    return flat(star, INK, .4) + flat(shrunk(star, .66), INK, .45) + flat(spikes(40, 9, number + 4, .6, low=.8), g[3]) + stones


def marker(tones, count=8):
    """Four corners that close round the square that was touched."""
    corner = inked("0 0 18 0 13 7 7 7 7 13 0 18", tones[1]) + flat("0 0 18 0 13 7 7 7", tones[0])

    def draw(t):
        q = 33 + 9 * (1 - t) ** 2
        return "".join(placed(-q * math.sqrt(2) * math.cos(math.radians(a + 45)), -q * math.sqrt(2) * math.sin(math.radians(a + 45)), corner, a)
                for a in (0, 90, 180, 270))
    return frames(draw, count)


SIGNS = dict(jeep="-10 -22 -10 -29 -4 -36 5 -36 8 -29 11 -28 11 -22", tank="-11 -20 -11 -27 -5 -28 -5 -34 4 -34 4 -32 12 -32 12 -29 4 -29 11 -26 11 -20",
             mech="-9 -30 -5 -37 6 -37 10 -30 6 -26 6 -18 1 -18 1 -25 -2 -25 -2 -18 -7 -18 -7 -26", boss="-11 -36 -5 -31 0 -39 5 -31 11 -36 9 -20 -9 -20")


def enemy_mark(kind):
    """Hangs over what waits for a fight."""
    return inked("-17 -44 17 -44 17 -16 7 -10 0 0 -7 -10 -17 -16", RED[1], 3.2) + bar(-14, -41, 28, 9, RED[0]) + flat(SIGNS[kind], WHITE_HOT)


# ---- figures that walk: drawn at double size, so that ink and plates follow the rules of all machines
GLASS = dict(orange=("#FF7A1A", "#FFC94D", "#FFF6D6"), red=("#8E1F22", "#F0462A", "#FFB07A"), blue=("#1674C9", "#55CBFF", "#EAFDFF"))
VIEWS = "up", "down", "left", "right"


def figure():
    return Part(100, 100, weight=6)


def both(draw, *corners_):
    """The same piece on the left and on the right."""
    for k in (-1, 1):
        draw([(x * k, y) for x, y in corners_])


def mech_torso(view, glass, boss):
    """Shell, burning eye, jaw, a gun on each side; 0 0 is its middle."""
    t = figure()
    if view == "down":
        both(lambda p: t.tube(*p[0], *p[1], 13), (20, -34), (25, -58))
        both(t.block, (30, -18), (44, -16), (44, 4), (30, 8))
        t.block([(-34, -20), (34, -20), (28, 34), (-28, 34)], DARK)
        t.plate([(-34, -12), (-25, -42), (25, -42), (34, -12), (22, 3), (-22, 3)], 2)
        t.plate([(-22, 21), (22, 21), (14, 40), (-14, 40)], 2, shade=0)
        both(lambda p: t.plate(p, 2), (39, -28), (60, -23), (60, 0), (39, 2))
        both(lambda p: t.tube(*p[0], *p[1], 15, rimmed=False), (50, 0), (50, 22))
        both(lambda p: t.bolts(p, 6), (50, 21))
        t.layer = t.metal
        t.glow([(-26, 6), (26, 6), (21, 18), (-21, 18)], hot=GLASS[glass])
        if boss:
            both(lambda p: t.block(p, STEEL, 1), (34, -34), (20, -44), (52, -60))
    elif view == "up":
        both(lambda p: t.tube(*p[0], *p[1], 15), (50, -20), (50, -44))
        both(t.block, (30, -18), (44, -16), (44, 4), (30, 8))
        t.block([(-32, -6), (32, -6), (27, 36), (-27, 36)], DARK)
        t.plate([(-35, -8), (-25, -42), (25, -42), (35, -8), (26, 10), (-26, 10)], 2)
        both(lambda p: t.plate(p, 2), (39, -26), (60, -21), (60, 4), (39, 6))
        t.layer = t.metal
        t.slots(-19, 16, 38, 13, 5)
        both(lambda p: t.tube(*p[0], *p[1], 14), (14, -2), (17, -48))
        both(lambda p: t.bolts(p, 5), (17, -46))
    else:
        t.tube(-30, -14, -42, -52, 13)
        t.tube(-14, -24, -24, -58, 13)
        t.block([(-34, 0), (40, -14), (36, 24), (14, 38), (-22, 34)], DARK)
        t.plate([(-42, -4), (-36, -30), (-18, -42), (16, -42), (34, -30), (28, -14), (8, 8), (-36, 8)], 2)
        t.plate([(38, -29), (46, -27), (58, -8), (32, -8)], 2, shade=0)
        t.plate([(28, 13), (53, 11), (48, 27), (30, 36), (18, 28)], 2)
        t.layer = t.metal
        t.glow([(29, -3), (56, -4), (52, 7), (24, 8)], hot=GLASS[glass])
        t.tube(-4, 21, 62, 21, 14)
        t.tube(52, 21, 66, 21, 22)
        t.disc(-8, 20, 13)
    return t


def mech_leg(view):
    """0 0 is the middle of the sole."""
    t = figure()
    if view in ("up", "down"):
        t.block([(-8, -54), (8, -54), (8, -10), (-8, -10)], DARK)
        t.block([(-20, 3), (20, 3), (20, 11), (-20, 11)], DARK, 1)
        t.plate([(-14, -42), (14, -42), (12, -19), (-12, -19)], 2)
        t.plate([(-19, 4), (-12, -14), (12, -14), (19, 4)], 2, shade=.3)
    else:
        t.block([(-8, -50), (10, -54), (18, -20), (2, -8)], DARK)
        t.block([(-22, 3), (30, 3), (30, 11), (-22, 11)], DARK, 1)
        t.plate([(-8, -40), (6, -54), (26, -32), (16, -18), (2, -20)], 2)
        t.plate([(-21, 4), (-4, -13), (12, -13), (29, 3), (29, 4)], 2, shade=.3)
        t.layer = t.metal
        t.disc(0, -50, 9)
    return t


def tank_hull(view, glass, boss):
    t = figure()
    if view in ("up", "down"):
        t.block([(-36, -34), (36, -34), (36, 16), (-36, 16)], DARK)
        if view == "up":
            t.tube(0, -40, 0, -78, 15)
        if boss:
            both(lambda p: t.block(p, STEEL, 1), (24, -30), (26, -46), (48, -64))
            both(lambda p: t.tube(*p[0], *p[1], 13), (38, -26), (38, 8))
        t.plate([(-40, 2), (-36, -14), (36, -14), (40, 2), (32, 16), (-32, 16)], 2)
        t.plate([(-30, -19), (-22, -50), (22, -50), (30, -19)], 2)
        t.layer = t.metal
        if view == "down":
            t.tube(0, -26, 0, 14, 15)
            t.tube(0, 6, 0, 18, 22)
            t.glow([(-24, -32), (-11, -32), (-11, -25), (-26, -25)], hot=GLASS[glass])
        else:
            t.slots(-22, 2, 44, 9, 6)
        t.disc(10, -40, 8)
    else:
        t.block([(-50, -18), (48, -18), (44, 8), (-46, 8)], DARK)
        t.tube(20, -34, 74, -34, 13)
        t.tube(64, -34, 78, -34, 20)
        t.plate([(-56, -6), (-46, -20), (40, -20), (58, -8), (54, 2), (-52, 2)], 2)
        t.plate([(-32, -25), (-22, -50), (14, -50), (28, -38), (24, -25)], 2)
        t.layer = t.metal
        t.glow([(4, -44), (20, -42), (22, -35), (4, -35)], hot=GLASS[glass])
        t.disc(-16, -40, 8)
    return t


def track(view):
    t = figure()
    if view in ("up", "down"):
        t.block([(-12, -40), (12, -40), (13, 14), (-13, 14)], DARK)
        t.layer = t.metal
        for y in range(-34, 12, 9):
            t.line([(-11, y), (11, y)], 3)
    else:
        t.block([(-60, -14), (58, -14), (64, -4), (50, 12), (-50, 12), (-64, -2)], DARK)
        t.layer = t.metal
        for x in range(-44, 45, 22):
            t.disc(x, -1, 9, rimmed=False)
    return t


def jeep_body(view, glass, _):
    t = figure()
    if view in ("up", "down"):
        t.block([(-32, -44), (32, -44), (34, 10), (-34, 10)], DARK)
        t.plate([(-27, -30), (-21, -52), (21, -52), (27, -30)], 2)
        t.tube(0, -52, 0, -36 if view == "down" else -70, 10)
        if view == "down":
            t.plate([(-34, 2), (-30, -12), (30, -12), (34, 2), (30, 12), (-30, 12)], 2)
            t.layer = t.metal
            t.glow([(-26, -26), (26, -26), (28, -16), (-28, -16)], hot=GLASS[glass])
            t.slots(-12, 0, 24, 8, 4)
            for x in (-23, 23):
                t.add(f'<circle cx="{x}" cy="3" r="5.5" fill="{AMBER[0]}" stroke="{INK}" stroke-width="2.6"/>')
        else:
            t.plate([(-34, 8), (-31, -24), (31, -24), (34, 8), (28, 14), (-28, 14)], 2)
            t.layer = t.metal
            t.disc(0, -4, 13)
    else:
        t.block([(-48, -16), (50, -16), (46, 4), (-44, 4)], DARK)
        t.block([(-19, -42), (-9, -42), (-7, -16), (-21, -16)], DARK)
        t.tube(-14, -52, 30, -52, 9)
        t.block([(-22, -56), (-6, -56), (-6, -38), (-22, -38)], STEEL)
        t.plate([(-54, 0), (-52, -24), (-6, -24), (-6, -4), (-20, 2)], 2)
        t.plate([(0, -4), (0, -22), (40, -20), (54, -8), (52, 2), (26, 2)], 2)
        t.layer = t.metal
        t.glow([(-2, -42), (8, -42), (20, -26), (-2, -26)], hot=GLASS[glass])
    return t


def wheels(view):
    t = figure()
    if view in ("up", "down"):
        for y in (-34, 4):
            t.block([(-8, y - 12), (8, y - 12), (8, y + 10), (-8, y + 10)], DARK, 4)
    else:
        for x in (-32, 34):
            t.disc(x, 0, 15, ramp=DARK)
    return t


# body, side piece, height of the body; where left and right piece stand, seen from the front and from the side; where guns flash, likewise
KINDS = dict(mech=(mech_torso, mech_leg, -78, ((-22, 0), (22, 0)), ((14, -5), (-14, 3)), (50, 24), (68, 21)),
             tank=(tank_hull, track, -14, ((-44, 0), (44, 0)), ((0, -4), (0, 6)), (0, 20), (80, -34)),
             jeep=(jeep_body, wheels, -10, ((-38, 0), (38, 0)), ((0, -6), (0, 4)), (0, -34), (34, -52)))


def cockpit(body, seen):
    """What shines in another colour, above the torso: a frame for each."""
    bodies = [body(seen, glass, False).metal for glass in GLASS]
    lit = ["".join(now for now, *others in zip(metal, *bodies) if len(set(others)) > 1) for metal in bodies]
    return child("mcCockpit", "\n".join(f'<g id="frame{i+1}"{hidden(i)}>{drawing}</g>' for i, drawing in enumerate(lit))) if any(lit) else ""


hidden = lambda i: ' display="none"' if i else ""


def pose(kind, view, lift=(0, 0), glass="orange", color=None, boss=False, armed=False):
    """One figure in one direction: mcLeft and mcRight, lifted as it walks, mcTorso over them, and the flashes of its guns."""
    body, side, high, wide, deep, front_gun, side_gun = KINDS[kind]
    ahead, seen, k = view in ("up", "down"), "right" if view == "left" else view, -.5 if view == "left" else .5
    piece = lambda name, part, x, y, more="", hat="": child(name, f'<g transform="scale({k} .5)">{part.body(color, ids=not color)}{more}</g>{hat}', x * k, y)
    left, right = (piece(name, side(seen), x, y / 2 - up) for name, (x, y), up in zip(("mcLeft", "mcRight"), wide if ahead else deep, lift))
    hat = child("mcHat", "", 0, -20) if armed and kind == "mech" else ""
    torso = piece("mcTorso", body(seen, glass, boss), 0, high / 2 + max(lift) * .25, cockpit(body, seen) if armed else "", hat)
    drawing = left + (right + torso if ahead or kind == "mech" else torso + right)
    if armed:
        x, y = front_gun if ahead else side_gun
        y += high - (60 if view == "up" else 0)
        fire = "".join(child(f"mcFire{i}", flash("gun", 5 + i % 2 * 1.4, "orange")) for i in (1, 2, 3, 4))
        drawing += "".join(child(f"mcFire{i}", fire, (-x if ahead and i == 1 else x) * k, y / 2, dict(down=90, up=-90, left=180).get(view, 0)) for i in (1, 2))
    return drawing


FEET = 24       # below the middle of the square that a figure stands on


def walker(kind):
    """All directions of one figure. The game shows one, moves its parts and lets its guns flash; the standing ones give the resting places."""
    shadow = flat("-30 -3 26 -3 24 6 -26 7", INK, .34)
    return "\n".join(child(f"mc{state}_{view}", shadow + pose(kind, view, armed=state == "Walk"), 0, FEET) for state in ("Stand", "Walk") for view in VIEWS)


CROWD = {2: ((-10, -10), (10, 10)), 3: ((-15, -15), (0, 0), (15, 15))}


def enemy(kind, glass="orange", count=1, size=1.0, boss=False, color=None):
    """What stands on its square until somebody comes."""
    one = flat("-30 -3 26 -3 24 6 -26 7", INK, .34) + pose(kind, "down", glass=glass, boss=boss, color=color)
    if count == 1:
        return placed(0, 26, one, scale=size)
    return "".join(child(f"mcEnemy{i}", placed(0, 0, one, scale=size * .8), x, y + 26) for i, (x, y) in enumerate(CROWD[count], 1))


def avatar(kind, glass):
    """What a battle shows beside the bars of a machine: seen from the side, as large as a torso."""
    return placed(0, 0, pose(kind, "right", glass=glass), scale=2)


AVATARS = {f"missionAvatar_{kind}{i}": (avatar, kind, glass) for kind in ("jeep", "tank") for i, glass in enumerate(("orange", "red", "blue"), 1)}


# ---- every picture: the function that draws it and what it is told
SAND, MOSS, ICE = ("#F2C58A", "#C98A52", "#7E4E36"), ("#B9C76A", "#6F8A45", "#3C5632"), ("#FFFFFF", "#C3DCEA", "#7FA3BF")
BASALT, MUD, SLATE = ("#7A5450", "#4A2E32", "#2A1A20"), ("#BFA27C", "#84685F", "#4F3A48"), ("#B7B7D6", "#74769E", "#45486C")
BLOCKS = ((block, CONCRETE), (pillar, CONCRETE), (rocks, SAND, 3), (rocks, SAND, 8, 2),
          (trees, ("#A9CF6A", "#4F8B45", "#2C5A38")), (rocks, MOSS, 5), (pipes,), (rocks, ICE, 4),
          (trees, ("#FFFFFF", "#8FB5C9", "#4F7690")), (crystals, "blue"), (rocks, BASALT, 6), (crystals, "red"), (wreck,),
          (rocks, MUD, 9), (block, HARD), (pillar, SLATE, 50), (crystals, "green"))

PICTURES = dict(
    mo_crateA1=(crate, CONCRETE, 40, 28, "cross"), mo_crateA2=(crate, OLIVE, 42, 26, "stripes"), mo_crateA3=(crate, STEEL, 36, 32, "star"),
    mo_crateB1=(crate, BLUE, 46, 28, "bolt"), mo_crateB2=(crate, RED, 46, 30, "plus"),
    mo_explosiveA1=(barrels, 1), mo_explosiveA2=(barrels, 2), mo_explosiveA3=(barrels, 3), mo_explosiveA4=(bomb,), mo_damageFloorA1=(grille,),
    mo_structureA1=(bunker,), mo_structureB1=(listening_post,), mo_structureC1=(silos,), mo_structureD1=(watch_tower,),
    mo_structureE1=(generator,), mo_structureF1=(factory,),
    mo_structureG1=(dome,), mo_structureH1=(containers,), mo_structureI1=(tank_trap,), mo_structureI2=(sandbags,), mo_structureJ1=(lamp_post,),
    mo_gate1=(gate, 1), mo_gate2=(gate, 2), mo_playerMech=(walker, "mech"), mo_animatedTank=(walker, "tank"), mo_animatedJeep=(walker, "jeep"),
    map_floorSquare=(floor_square,), map_floorMarker_green=(marker, ("#B9E36B", "#6DB52C")), map_floorMarker_red=(marker, SCARLET))
PICTURES |= ({f"mo_turretA{size}{facing}": (turret, size, facing) for size in (1, 2, 3) for facing in "DLR"}
        | {f"mo_X{i}": how for i, how in enumerate(BLOCKS, 1)})
PICTURES |= {f"mo_loot{i}{mode}": (loot, i, tones, glow) for i in (1, 2, 3)
        for mode, tones, glow in (("A", OLIVE, "orange"), ("B", BLUE, "blue"), ("C", RED, "purple"))}
PICTURES |= {f"map_enemyMarker_{kind}": (enemy_mark, kind) for kind in SIGNS}
for many, count in (("", 1), ("_x2", 2), ("_x3", 3)):
    for kind_, glass_ in (("", "orange"), ("_1", "orange"), ("_2", "red"), ("_3", "blue")):
        PICTURES |= ({f"mo_{kind}{kind_}{many}": (enemy, kind, glass_, count) for kind in KINDS}
                | {f"mo_boss{kind_}{many}": (enemy, "mech", glass_, count, 1.25, True)})
    PICTURES |= {f"mo_specialBoss1{many}": (enemy, "tank", "red", count, 1.5, True)}
for i, lift_ in enumerate(((0, 0), (7, 0), (0, 0), (0, 7)), 1):
    PICTURES |= {f"mapMech_{view}{i}": (pose, "mech", view, lift_) for view in VIEWS}
for i, theme_ in enumerate(GROUNDS, 1):
    PICTURES |= ({f"Grp_missionFloor{i}": (grounds.mission, theme_), f"map_floorSquare{i}": (floor_square, theme_)}
            | {f"dirt{i}_{j}": (burnt, theme_, j) for j in (1, 2, 3)})
for kind_, hard_ in (("", False), ("2", True)):
    PICTURES |= ({f"mo_wall{kind_}Horizontal{i}": (wall_across, i, hard_) for i in range(8)}
            | {f"mo_wall{kind_}Vertical{i}": (wall_down, i, hard_) for i in range(2, 7)})


# ---- contact sheets
def mission(theme, rows, opening, things, hard=False, color="#FF2A0A"):
    """A whole map: one string per row, a name or a dot per square; opening is the first and last open column of the lowest row."""
    grid = [row.split() for row in rows]
    high, wide = len(grid), len(grid[0])
    left, top, (first, last) = -wide / 2 * SQUARE, -high / 2 * SQUARE, opening
    square = lambda r, c: (left + (c + .5) * SQUARE, top + (r + .5) * SQUARE)
    open_ = [(r, c) for r in range(high) for c in range(wide) if r < high - 1 or first <= c + 1 <= last]
    o = "".join(placed(*square(r, c), floor_square()) for r, c in open_) + placed(left - SQUARE, top - SQUARE, wall_across(wide, hard))
    o += placed(left - SQUARE, top - SQUARE, wall_down(high - 1, hard)) + placed(-left, top - SQUARE, wall_down(high - 1, hard))
    for r, c in open_:
        draw, *how = PICTURES.get("mo_" + things.get(grid[r][c], ""), (str,))
        o += placed(*square(r, c), draw(*how, color=color) if draw is enemy else draw(*how))
        if grid[r][c] == "me":
            o += placed(square(r, c)[0], square(r, c)[1] + 20, pose("mech", "up", (0, 7), color="#0A7DF0"))
    low = -top - SQUARE
    o += (placed(left - SQUARE, low, wall_across(first - 2, hard)) + placed(left + last * SQUARE, low, wall_across(wide - last - 1, hard))
            + placed(left + (first - 2) * SQUARE, low, gate(last - first + 1)))
    k = 470 / (high + 1.2) / SQUARE
    return grounds.mission(theme) + placed(400, 240 + SQUARE * k / 2, o, scale=min(1, k))


THINGS = dict(l1="loot1A", l2="loot2A", l3="loot3B", M="mech", B="boss_2", T="tank", J="jeep", X="X1", P="X9", R="X8",
              c1="crateA1", c2="crateA2", c3="crateB1", D="structureD1", A="structureA1",
              F="structureF1", E="structureE1", I="structureI1", S="structureI2", g="turretA2D", h="turretA1R", e="explosiveA3", f="damageFloorA1")
DAY = "l1 l2 M . T", "X X . . c2", "D . g . c1", "A . J me .", ". . . . ."
NIGHT = "F . B B . E", "P h . . . e", ". c3 . f f S", "I . T me l3 R", ". . . . . ."


def small_pictures():
    """One of each kind, without the variants that differ little."""
    alike = "^Grp|^dirt|animated|player|_x[23]|_1$|Horizontal[04-7]|Vertical[3-6]"
    return wall([picture(name, PICTURES) for name in PICTURES if not re.search(alike, name)], "#D99A5C")


SHEETS = {
    "basemap": small_pictures,
    "basemap-mission": lambda: sheet([mission("desert", DAY, (3, 3), THINGS), mission("snow", NIGHT, (3, 4), THINGS, True, "#FFA800")])}
