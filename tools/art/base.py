"""The player's base: its structures and the yard they stand in, what hangs over them, and the machines of an item factory."""
import re
import basemap
import effects
import widgets
from basemap import CONCRETE, drum, hazard, vents
from effects import boulder, child
from screens import *
from shop import closed, put, still

RED, BLUE, YELLOW, OLIVE = ("#FF9468", "#D8452C", "#8A2223"), ("#8FD0EC", "#3A86B4", "#1F4C6E"), ("#FFDC80", "#E9A02A", "#96541D"), ("#D2CF88", "#87924C", "#4A5532")
ROCK, SMOKE, GILT = ("#C79A74", "#8C6250", "#553A38"), ("#F3E4CF", "#C3AC98", "#8D7870"), ("#FFE98F", "#F6AE27", "#A65E13")
VIOLET, SLATE = ("#CC7ADB", "#8A3FA6", "#4B1F5E"), ("#8C8086", "#5A5158", "#352E35")
FIRE_GLASS, COLD_GLASS, PINK_GLASS = ("#FF7A1A", "#FFC94D", "#FFF6D6"), ("#1674C9", "#55CBFF", "#EAFDFF"), ("#9C3399", "#F08CE8", "#FFEFFF")
CAVE = "#2B1D22"


# ---- the yard's trade: walls, plates, lamps, chimneys. 0 0 or x y is the middle of a front foot

def fold(shape, tone, light=.34, dark=.34, tilt=.2):
    """A flat wall of steel, bent by its light."""
    lit, dim = planes(shape, light, dark, tilt)
    return P(d(shape), tone[1]) + P(lit, tone[0], ' fill-opacity=".55"') + P(dim, tone[2], ' fill-opacity=".8"')


def mass(x, y, w, h, tone=STEEL, deep=14, batter=0, c=7, line=5.6):
    """A block with its roof, front and two narrow sides; with a batter it stands broader than its roof."""
    top, k, r, f = y - h, c * .6, w / 2, w / 2 + batter
    roof = [(x - r, top - k), (x - r, top - deep + k), (x - r + c, top - deep), (x + r - c, top - deep), (x + r, top - deep + k), (x + r, top - k), (x + r - c, top), (x - r + c, top)]
    foot = [(x + f, y - k), (x + f - c, y), (x - f + c, y), (x - f, y - k)]
    return (inked(roof[:6] + foot, INK, line) + fold([roof[7], roof[6], foot[1], foot[2]], tone) + P(d([roof[0], roof[7], foot[2], foot[3]]), tone[2]) + P(d([roof[6], roof[5], foot[0], foot[1]]), tone[0])
            + P(d(roof), tone[0]) + P(d(shrunk(roof, .74, x, top - deep / 2)), tone[1], ' fill-opacity=".55"') + stroke(d([roof[0], *roof[:4:-1]], False), INK, 1.8) + "".join(P(d(r_), HOT) for r_ in rim(roof, .4, 2, trim=1)))


def armour(shape, tone, c=4, line=5, light=.36, dark=.36):
    """A plate bolted on the front."""
    p = cham(shape, c)
    return inked(p, INK, line) + fold(p, tone, light, dark) + "".join(P(d(r), HOT) for r in rim(p, .4, 2.2))


def glass(shape, tone=FIRE_GLASS, line=3.4):
    """Lit glass in three steps, hottest at the upper front."""
    x, y, right, low = box(shape)
    h, w = low - y, right - x
    return inked(shape, tone[0], line) + P(d(cut(shape, (right, y + h * .72), (x, y + h * .72))), tone[1]) + P(d(cut(cut(shape, (right, y + h * .46), (x, y + h * .46)), (x + w * .42, y), (x + w * .36, low))), tone[2])


def pane(x, y, w, h, tone=FIRE_GLASS):
    return glass([(x, y), (x + w, y), (x + w, y + h), (x, y + h)], tone, 2.8)


def smoke(x, y, k=1, tone=SMOKE):
    """The wind carries it to the left."""
    way = (0, 3, 4, 1), (-2, -7, 6, 1), (-13, -18, 7.5, .8), (-23, -29, 8, .55), (-32, -39, 8, 0)
    return effects.rising(f"mcSmoke{abs(round(x))}", tone, [(x + a * k, y + b * k, r * k, seen) for a, b, r, seen in way])


def stack(x, y, r, h, tone=SLATE, band=RED, smoking=True, k=1):
    top = y - h
    return (smoke(x, top - r * .5, k) if smoking else "") + drum(x, y, r, h, tone) + basemap.bar(x - r + .8, top + h * .16, 2 * r - 1.6, h * .15, band[1]) + dot(x, top - r * .62, r * .58, INK)


def gate(x, y, w, h, open_=True, tone=SLATE):
    """The way in: a frame with warning stripes, light behind it, or a shutter."""
    frame = [(x - w / 2 - 5, y), (x - w / 2 - 5, y - h), (x - w / 2 + 2, y - h - 8), (x + w / 2 - 2, y - h - 8), (x + w / 2 + 5, y - h), (x + w / 2 + 5, y)]
    o = inked(frame, tone[1], 4.4) + P(d(cut(frame, (x + w, y - h - 2), (x - w, y - h - 2))), tone[0]) + inked([(x - w / 2, y), (x - w / 2, y - h), (x + w / 2, y - h), (x + w / 2, y)], CAVE, 2.6)
    if open_:
        room = [(x - w / 2 + 1, y), (x - w / 2 + 1, y - h + 1), (x + w / 2 - 1, y - h + 1), (x + w / 2 - 1, y)]
        o += P(d([room[0], (x - w * .3, y - h * .72), (x + w * .3, y - h * .72), room[3]]), "#FF8B1F") + P(d([(x - w * .36, y), (x - w * .18, y - h * .56), (x + w * .18, y - h * .56), (x + w * .36, y)]), "#FFD552")
    else:
        o += "".join(P(d([(x - w / 2 + 1.4, v), (x + w / 2 - 1.4, v), (x + w / 2 - 1.4, v + h * .13), (x - w / 2 + 1.4, v + h * .13)]), tone[1]) for v in (y - h + 2 + h * .24 * i for i in range(4)))
    return o


def wheel(x, y, r, tone=STEEL, spokes=6, turn=10):
    """It pulls the cage up; the game turns it."""
    rods = "".join(f"M0 0L{n(a)} {n(b)}" for a, b in ngon(0, 0, r * .8, spokes, turn))
    return child("mcWheel", stroke(rods, INK, r * .2 + 3, "butt") + stroke(rods, tone[1], r * .2, "butt") + icons.ring(0, 0, r * .84, r * .2, tone) + dot(0, 0, r * .3) + dot(0, 0, r * .18, tone[0]), x, y)


def struts(lines, w=5, tone=STEEL):
    """Beams: ink, steel, a lit side."""
    dd = "".join(f"M{n(a)} {n(b)}L{n(x)} {n(y)}" for a, b, x, y in lines)
    return stroke(dd, INK, w + 4) + stroke(dd, tone[1], w) + stroke(dd, tone[0], w * .34, extra=f' transform="translate({n(w*.2)} {n(-w*.14)})"')


def good(name, x, y, w, h, color=None, turn=0, flip=False):
    """An item among the machines, around x y."""
    o = fitted(items.picture(name), 0, 0, w, h, color)
    return f'<g transform="translate({n(x)} {n(y)})' + (f" rotate({turn})" if turn else "") + (" scale(-1 1)" if flip else "") + f'">{o}</g>'


def bars(x, y, rows, k=1):
    """Gold, piled up from below; rows counts the bars of each row, lowest first."""
    o = ""
    for j, count in enumerate(rows):
        for i in range(count):
            a, b = x + (i - (count - 1) / 2) * 19 * k, y - j * 11 * k
            o += icons.s([(a - 6 * k, b - 12 * k), (a + 6 * k, b - 12 * k), (a + 10 * k, b), (a - 10 * k, b)], GOLD, 1, w=2.8)
    return o


def ground(w):
    return field.shadow(-4, 1, w * 1.06)


# ---- headquarters: a head of steel as large as a house; one drives in through its mouth

def face(crown=RED):
    """Skull, burning eyes, brow, and the mouth that is a gate."""
    side = lambda s, pts: [(s * x, y) for x, y in pts]
    skull = [(-55, -4), (-62, -54), (-46, -92), (46, -92), (62, -54), (55, -4)]
    top = [(-46, -92), (-36, -107), (36, -107), (46, -92)]
    o = inked(cham(top, 3), RED[0], 5.6) + P(d(shrunk(top, .7, 0, -99)), RED[1]) + armour(skull, RED, 6, 5.6, .3, .3)
    o += inked(cham([(-47, -52), (-43, -80), (43, -80), (47, -52), (0, -44)], 3), CAVE, 3)
    for s in (-1, 1):
        o += glass(side(s, [(9, -55), (12, -68), (41, -76), (38, -56)]))
    o += "".join(armour(side(s, [(28, -43), (60, -51), (54, -5), (32, -5)]), SLATE, 4, 4) for s in (-1, 1))
    o += "".join(vents(s * 45 - 8, -34, 18, 14, 3) for s in (-1, 1))
    o += armour([(-68, -74), (-50, -94), (-16, -86), (0, -74), (16, -86), (50, -94), (68, -74), (62, -66), (24, -72), (0, -54), (-24, -72), (-62, -66)], crown, 2, 5, .42, .3)
    mouth = cham([(-27, 0, 0), (-30, -32), (-17, -46), (17, -46), (30, -32), (27, 0, 0)], 3)
    o += inked(mouth, CAVE, 5) + P(d([(-24, 0), (-17, -29), (17, -29), (24, 0)]), "#FF8B1F") + P(d([(-17, 0), (-10, -22), (10, -22), (17, 0)]), "#FFD552")
    o += "".join(icons.s([(x - 5, -44), (x + 5, -44), (x + 2, -31), (x - 2, -31)], IVORY, w=2.6) for x in (-14, -1, 12))
    return o


def headquarters(stage=1):
    ramp = inked([(-24, -2), (24, -2), (33, 11), (-33, 11)], SLATE[1], 4) + P(d([(-13, -2), (13, -2), (17, 10), (-17, 10)]), SLATE[0]) + "".join(P(d(slant(x, -1, 10, 5, -4 if x > 0 else 3)), HOT) for x in (-26, 21))
    back = front = ""
    if stage == 1:
        back = struts([(34, -100, 34, -136)], 4) + icons.s([(35, -136), (60, -130), (35, -122)], FLAME, w=3)
        front = put(basemap.sandbags(), -62, -24) + put(mirrored(basemap.sandbags(), 0), 64, -24)
    if stage > 1:
        for s in (-1, 1):
            back += stack(s * 38, -84, 9, 44 if s > 0 else 36, smoking=s < 0 and stage == 2)
        front += "".join(mass(s * 72, 2, 40, 54, SLATE, 16, 3, 8) + hazard(s * 72 - 15, -13, 30, 7, 4) + pane(s * 72 - 9, -38, 18, 8) for s in (-1, 1))
        front += "".join(put((str if s > 0 else lambda g: mirrored(g, 0))(drum(0, -56, 15, 13, RED) + basemap.pipe(4, -66, 28, -66, 7)), s * 72, 0) for s in (-1, 1))
    if stage == 3:
        tower = mass(0, -96, 52, 36, RED, 14, 5, 7) + pane(-17, -122, 34, 11) + hazard(-18, -106, 36, 5, 6)
        dish = struts([(0, -146, 0, -160)], 6) + put(inked([(24 * x, 15 * y) for x, y in ngon(0, 0, 1, 12)], STEEL[0], 4.6) + P(d([(17 * x, 10 * y) for x, y in ngon(0, 0, 1, 12)]), STEEL[1]) + stroke("M-14 -7L5 -19L15 6", INK, 3) + dot(5, -19, 5) + dot(5, -19, 3, "#FFC94D"), -4, -170)
        horns = "".join(icons.s([(s * 54, -84), (s * 66, -88), (s * 84, -108), (s * 88, -142), (s * 72, -116), (s * 50, -100)], IVORY, 1, w=5) for s in (-1, 1))
        flag = struts([(-34, -110, -34, -164)], 3.4) + icons.s([(-36, -164), (-70, -158), (-62, -150), (-70, -140), (-36, -144)], FLAME, w=3.4)
        back = flag + back + horns + dish + tower
    return Picture(0, 0, ground((150, 196, 200)[stage - 1]), back, face(GILT if stage == 3 else RED), front, ramp, bleed=200)


# ---- gold mine: a rock with a steel mouth, and the wheel that pulls the gold up

def crag(shape, tone=ROCK):
    p = cham(shape, 3)
    return inked(p, INK, 5.6) + fold(p, tone, .4, .36, .5)


def vein(*places):
    """Gold that looks out of the rock."""
    return "".join(icons.s([(x - 5 * k, y), (x - k, y - 5 * k), (x + 5 * k, y - 2 * k), (x + 2 * k, y + 4 * k)], GOLD, w=2.2) for x, y, k in places)


def cart(x, y, load=(3, 2), k=1):
    """Its load shows how much waits."""
    tub = [(-17, -17), (17, -17), (13, -4), (-13, -4)]
    return child("mcCart", f'<g transform="scale({k})">' + bars(0, -13, load, .62) + armour(tub, SLATE, 2, 4.4) + "".join(dot(a, -2, 5) + dot(a, -2, 2.4, STEEL[0]) for a in (-8, 8)) + "</g>", x, y)


def rails(x, y, far, wide, length):
    """They run out of the mouth towards the viewer."""
    at = lambda t, s: (x + s * (far + (wide - far) * t), y + length * t)
    ties = "".join("M" + " ".join(n(v) for v in at(t, -1.35)) + "L" + " ".join(n(v) for v in at(t, 1.35)) for t in (.15, .5, .88))
    lines = "".join("M" + " ".join(n(v) for v in at(0, s)) + "L" + " ".join(n(v) for v in at(1, s)) for s in (-1, 1))
    return stroke(ties, INK, 5, "butt") + stroke(ties, "#8A5A3C", 2.6, "butt") + stroke(lines, INK, 4.6, "butt") + stroke(lines, STEEL[0], 2, "butt")


def drill(x, y, w, h):
    """A bit as thick as a mech, its tip in the rock at x y."""
    half = lambda t: w / 2 * t
    cone = [(x, y), (x - half(1), y - h), (x + half(1), y - h)]
    o = inked(cone, STEEL[1], 5) + P(d([(x, y), (x + half(.1), y - h), (x + half(1), y - h)]), STEEL[0])
    o += "".join(stroke(f"M{n(x-half(t)*1.12)} {n(y-h*t)}L{n(x+half(t)*1.12)} {n(y-h*t+5)}", INK, 3) for t in (.3, .52, .74, .95))
    return o


def mine(stage=1, load=(3, 2)):
    mouth = lambda x, y, w, h: gate(x, y, w, h, True, YELLOW) + hazard(x - w / 2 - 2, y - h - 6, w + 4, 5, 6)
    if stage == 1:
        back = struts([(-17, -44, 0, -88), (19, -44, 0, -88), (-9, -66, 10, -66)], 4.6) + wheel(0, -88, 14, YELLOW)
        hill = crag([(-52, 0), (-56, -20), (-34, -48), (-8, -56), (24, -50), (44, -30), (54, 0)]) + vein((-36, -26, 1), (38, -16, 1.2), (32, -38, .8))
        return Picture(0, 0, ground(112), back, hill, mouth(0, 0, 32, 28), rails(0, 0, 7, 9, 10), cart(0, 8, load, .84), bleed=200)
    tall = 116 if stage == 3 else 96
    tower = mass(-8, -36, 42, tall - 66, YELLOW, 12, 7, 6) + pane(-20, -tall + 42, 24, 7) + struts([(-24, 22 - tall, -8, -tall), (10, 22 - tall, -8, -tall)], 4.6) + wheel(-8, -tall, 19 if stage == 3 else 17, GILT if stage == 3 else STEEL)
    hill = crag([(-62, 0), (-64, -26), (-44, -50), (-12, -58), (16, -54), (38, -40), (50, -18), (54, 0)]) + vein((-48, -24, 1.2), (-36, -42, .9), (-52, -10, .8), (20, -42, 1))
    side = mass(46, 3, 36, 34, YELLOW, 12, 2, 6) + pane(35, -24, 22, 9) + hazard(33, -8, 26, 5, 5)
    if stage == 3:
        legs = struts([(28, 2, 34, -72), (68, 2, 62, -72)], 5, YELLOW)
        side = stack(62, -70, 7, 40, SLATE, RED, k=.8) + legs + "".join(effects.chip(48 + a, b, 3.4, a) for a, b in ((-17, -4), (17, -6), (-12, -14))) + drill(48, 4, 32, 62) + mass(48, -56, 48, 28, YELLOW, 12, 0, 7) + hazard(32, -66, 32, 6, 5) + pane(38, -79, 20, 7)
    return Picture(0, 0, ground(136), tower, hill, side, mouth(-14, 1, 38, 32), rails(-14, 1, 9, 11, 11), cart(-14, 10, load), bleed=200)


# ---- item factory

def saw(x, y, w, h, count, tone=BLUE, lit=True):
    """Roofs like the teeth of a saw; their windows look at the sun."""
    k, o = w / count, ""
    for i in range(count):
        a = x + i * k
        slope, front = [(a, y), (a + k * .62, y - h), (a + k * .62, y)], [(a + k * .62, y - h), (a + k * .94, y - h * .82), (a + k * .94, y), (a + k * .62, y)]
        o += inked([*slope[:2], *front[1:3]], tone[1], 5) + P(d(slope), tone[0]) + P(d([(a + k * .3, y), (a + k * .62, y - h * .5), (a + k * .62, y)]), tone[1]) + glass([(front[0][0] + 1, y - h + 4), (front[1][0] - 2, y - h * .8 + 3), (front[1][0] - 2, y - 2), (front[0][0] + 1, y - 2)], FIRE_GLASS if lit else ("#352E35", "#5A5158", "#8C8086"), 2)
    return o


def belt(x, y, w, goods=""):
    """What is finished rides out on it."""
    o = "".join(struts([(x + a, y, x + a, y + 9)], 3) for a in (8, w - 8))
    return o + goods + inked(rect(x, y - 4, w, 8, 4), SLATE[1], 4) + "".join(dot(x + 5 + i * (w - 10) / 3, y, 2.2, STEEL[0]) for i in range(4))


def cog(x, y, r, tone=YELLOW):
    teeth = [(q * math.cos(math.pi * i / 4 + a), q * math.sin(math.pi * i / 4 + a)) for i in range(8) for a, q in ((-.3, r * .72), (-.2, r), (.2, r), (.3, r * .72))]
    return child("mcCog", inked(teeth, tone[1], 3.4) + dot(0, 0, r * .42) + dot(0, 0, r * .24, tone[0]), x, y)


def arm(x, y, s=1, tone=YELLOW):
    """A welder on the roof."""
    o = struts([(x, y, x + s * 8, y - 24), (x + s * 8, y - 24, x + s * 32, y - 30)], 6, tone)
    return o + dot(x, y, 6.4) + dot(x, y, 3, tone[0]) + dot(x + s * 8, y - 24, 6) + dot(x + s * 8, y - 24, 2.8, STEEL[0]) + struts([(x + s * 32, y - 30, x + s * 33, y - 18)], 4)


def factory(stage=1, busy=True):
    crate = closed("regular", 24)
    out = lambda x, y: belt(x, y, 38, child("mcGoods", crate, x + 22, y - 4) if busy else "")
    if stage == 1:
        back = stack(-36, -50, 8, 38, smoking=busy)
        return Picture(0, 0, ground(116), back, mass(-4, 0, 100, 36, BLUE, 18, 1), saw(-44, -43, 88, 22, 2, BLUE, busy), gate(-22, 0, 32, 22, busy), cog(14, -19, 11), out(30, -1), bleed=200)
    back = stack(-46, -48, 8, 52, smoking=busy) + stack(-26, -50, 8, 40, smoking=False)
    upper = mass(14, -42, 66, 34, BLUE, 14, 1, 7) + pane(-8, -66, 18, 8) + pane(20, -66, 18, 8)
    if stage == 2:
        return Picture(0, 0, ground(130), back, upper, saw(-14, -83, 62, 18, 2, BLUE, busy), mass(-4, 0, 114, 40, BLUE, 18, 1), arm(-36, -50, 1), gate(-28, 0, 36, 25, busy), cog(14, -21, 13), out(34, -1), bleed=200)
    back += stack(-6, -60, 8, 66, smoking=busy)
    crane = struts([(44, -84, 44, -132), (44, -128, -2, -128), (44, -112, 28, -128)], 5, YELLOW) + struts([(8, -128, 8, -116)], 2.4) + good("cannon3", 8, -107, 46, 26, "#FF2A0A")
    return Picture(0, 0, ground(138), back, crane, upper, saw(-14, -83, 62, 18, 2, GILT, busy), mass(-4, 0, 122, 42, BLUE, 18, 1), arm(-38, -52, 1), gate(-30, 0, 40, 27, busy), cog(16, -22, 15, GILT), out(38, -1), bleed=200)


# ---- the twenty machines that a factory can run, one for each kind of goods. Their metal is the rank, their outline says what they make

def press(x, y, w, h, tone=STEEL, hot=True):
    """Two posts, a head, a ram that comes down on glowing steel."""
    posts = struts([(x - w * .4, y, x - w * .4, y - h), (x + w * .4, y, x + w * .4, y - h)], 5)
    ram = struts([(x, y - h, x, y - h * .42)], 7) + armour([(x - w * .3, y - h * .5), (x + w * .3, y - h * .5), (x + w * .24, y - h * .28), (x - w * .24, y - h * .28)], SLATE, 2, 4)
    return posts + (glass([(x - w * .24, y - 6), (x + w * .24, y - 6), (x + w * .28, y), (x - w * .28, y)]) if hot else "") + ram + mass(x, y - h * .86, w, h * .3, tone, 9, 0, 5)


def dome(x, y, r, tone, slit=True):
    shape = [(x + r * math.cos(math.radians(a)), y + r * .92 * math.sin(math.radians(a))) for a in range(180, 361, 20)]
    return inked(shape, INK, 5.4) + fold(shape, tone, .4, .3, .5) + "".join(P(d(q), HOT) for q in rim(shape, .4, 2.2)) + (pane(x - r * .5, y - r * .36, r, r * .2) if slit else "")


def plinth(w, tone=SLATE, h=12):
    return mass(0, 0, w, h, tone, 20, 2, 8) + hazard(-w * .34, -h * .5 - 2, w * .68, 5, 8)


def hall(w, h, tone, door=-.2, deep=16):
    return mass(0, 0, w, h, tone, deep, 1, 7) + gate(w * door, 0, 24, min(19, h * .6)) + pane(w * (door + .36), -h * .66, w * .24, 7)


def common():
    return stack(-38, -34, 6, 30, k=.7) + press(6, -40, 52, 46) + hall(96, 32, STEEL)


def common_rare():
    return press(-26, -44, 38, 36) + press(26, -60, 38, 42, BLUE) + mass(26, 0, 50, 50, BLUE, 16) + mass(-26, 0, 54, 34, STEEL, 16) + gate(-26, 0, 26, 18) + pane(14, -36, 24, 8) + pane(14, -20, 24, 8)


def quick():
    return good("charge1", -2, -58, 106, 52, "#4DA32E") + struts([(-8, -28, -8, -42), (26, -28, 26, -42)], 5) + hall(92, 28, STEEL)


def low_cost():
    """Leaning, patched, and it works."""
    tank = struts([(30, 0, 32, -42), (52, 0, 48, -42)], 3.6) + drum(40, -38, 15, 24, OLIVE)
    wall = [(-46, 0), (-50, -38), (-34, -52), (14, -44), (18, 0)]
    roof = [(-56, -36), (-36, -58), (22, -48), (24, -40), (-34, -49), (-52, -31)]
    patch = armour([(-8, -26), (6, -28), (8, -14), (-6, -12)], OLIVE, 1, 3)
    pipe = stroke("M-22 -52V-68L-14 -74V-84", INK, 12) + stroke("M-22 -52V-68L-14 -74V-84", SLATE[1], 7)
    return smoke(-14, -88, .8) + pipe + tank + armour(wall, ("#C9A36E", "#94704A", "#5E4433"), 2) + patch + gate(-26, 0, 20, 18) + armour(roof, STEEL, 1, 4.4)


def frame(w, h, tone=YELLOW):
    """A crane that things hang in."""
    x = w / 2
    return struts([(-x, -6, -x + 6, -h), (x, -6, x - 6, -h)], 6, tone) + struts([(-x, -h, x, -h)], 8, tone) + armour([(-9, -h - 8), (9, -h - 8), (7, -h + 8), (-7, -h + 8)], SLATE, 2, 4)


def common_bodies():
    return plinth(100) + frame(90, 84) + good("leg1", 22, -37, 30, 52, "#8E8C8A") + struts([(-14, -76, -14, -62)], 2.6) + good("torso2", -14, -48, 46, 42, "#8E8C8A")


def common_weapons():
    return hall(88, 30, STEEL) + mass(-14, -32, 40, 9, SLATE, 8, 0, 4) + good("cannon4", 8, -56, 122, 36, "#8E8C8A")


def common_specials():
    return good("drone1", 8, -76, 62, 38, "#8E8C8A") + mass(0, 0, 98, 16, STEEL, 18, 1, 8) + dome(0, -20, 35, STEEL) + gate(0, 0, 20, 13)


def super_quick():
    """A factory that has no time to stand still."""
    return struts([(34, -10, 34, -92), (34, -84, 14, -84), (34, -56, 14, -56)], 5, YELLOW) + good("charge3", -4, -58, 88, 74, "#FF2A0A", -90) + plinth(94)


def rare():
    anvil = armour([(-2, -46), (46, -46), (38, -39), (31, -38), (35, -31), (11, -31), (15, -38), (6, -40)], SLATE, 1, 4.4)
    return struts([(-30, -30, -16, -78), (-16, -78, 22, -84)], 7, BLUE) + dot(-16, -78, 7) + dot(-16, -78, 3.4, HOT) + armour([(10, -98), (36, -100), (38, -62), (12, -60)], STEEL, 3) + P(d(ngon(23, -50, 13, 7, 0, 7)), "#FFD552") + hall(98, 26, BLUE) + anvil


def rare_epic():
    """Two towers and what burns between them."""
    arch = armour([(-46, -92), (-30, -104), (30, -104), (46, -92), (46, -78), (24, -82), (-24, -82), (-46, -78)], SLATE, 2)
    return effects.blaze([(-10, 34, -3), (2, 52, 3), (12, 30, 4)], effects.RAMPS["purple"], 3, 0, -12) + mass(-36, 0, 36, 78, BLUE, 14, 3, 6) + mass(36, 0, 36, 78, VIOLET, 14, 3, 6) + arch + mass(0, 0, 40, 12, SLATE, 10, 0, 4) + pane(-46, -58, 20, 8) + pane(26, -58, 20, 8, PINK_GLASS) + gate(-36, 0, 18, 18) + gate(36, 0, 18, 18)


def whole(color, torso, leg, k, y=-14):
    """A body on its legs, as it leaves the line."""
    body, near = items.picture(torso), items.picture(leg)
    middle = (body.anchors["mcLeg1"][0] + body.anchors["mcLeg2"][0]) / 2
    return f'<g transform="translate({n(-middle*k)} {n(y-items.ground(body, near)*k)}) scale({k})">{items.mech(color, body, near, [], [], None, near)}</g>'


def rare_bodies():
    return struts([(-46, -8, -46, -104), (46, -8, 46, -104)], 8, BLUE) + armour([(-56, -112), (56, -112), (48, -96), (-48, -96)], BLUE, 3) + hazard(-26, -107, 52, 6, 7) + plinth(104) + whole("#0A7DF0", "torso1", "leg1", .44)


def rare_weapons():
    return good("cannon3", 32, -74, 80, 34, "#0A7DF0", -48) + good("cannon3", -32, -74, 80, 34, "#0A7DF0", 48, True) + drum(0, -34, 22, 26, BLUE) + hall(94, 34, BLUE)


def rare_specials():
    return good("teleport2", 0, -60, 96, 92, "#0A7DF0") + plinth(104, BLUE, 18)


def super_cheap():
    """A tent, a barrel of fire, and hope."""
    tent = [(-54, 0), (-40, -34), (-12, -66), (16, -34), (30, 0)]
    stripes = "".join(P(d(cut(cut(tent, (-12, -66), (a, 0)), (b, 0), (-12, -66))), "#E0442B") for a, b in ((-60, -40), (-26, -12), (2, 16)))
    return inked(tent, "#F4E6CB", 5.4) + stripes + P(d(cut(tent, (-12, -66), (-34, 0))), INK, ' fill-opacity=".24"') + inked([(-22, 0), (-13, -34), (-2, 0)], CAVE, 3) + struts([(-12, -66, -12, -80)], 3) + icons.s([(-11, -81), (8, -76), (-11, -70)], GREEN, w=3) + effects.blaze([(36, 24, -3), (45, 36, 2), (52, 20, 4)], effects.RAMPS["orange"], 3, 0, -24) + drum(44, 0, 14, 22, RED)


def power_kits():
    cell = lambda x, h: drum(x, -16, 13, h, SLATE) + "".join(pane(x - 7, -24 - i * 13, 14, 9, COLD_GLASS) for i in range(int((h - 6) / 13))) + drum(x, -14 - h, 7, 7, YELLOW)
    sparks = effects.bolt(-28, -78, 0, -100, effects.RAMPS["blue"], 3, 4, 4) + effects.bolt(0, -100, 28, -78, effects.RAMPS["blue"], 5, 4, 4)
    return cell(-30, 48) + cell(30, 48) + cell(0, 70) + sparks + plinth(98, GREEN, 16)


def epic():
    """A kiln that never goes out."""
    kiln = [(-44, -10), (-36, -48), (-20, -78), (20, -78), (36, -48), (44, -10)]
    return effects.blaze([(-12, 20, -3), (-1, 36, -2), (10, 26, 4)], effects.RAMPS["orange"], 3, 0, -76) + armour(kiln, VIOLET, 3) + armour([(-26, -84), (26, -84), (22, -72), (-22, -72)], SLATE, 2, 4) + stroke("M-37 -44H37", INK, 6, "butt") + stroke("M-37 -44H37", GILT[1], 3, "butt") + mass(0, 0, 104, 12, SLATE, 12, 1, 6) + glass(cham([(-17, -8, 0), (-17, -26), (-8, -34), (8, -34), (17, -26), (17, -8, 0)], 2)) + "".join(stroke(f"M{x} -8V-32", INK, 3) for x in (-8, 0, 8))


def epic_bodies():
    """A shrine for a mech."""
    shell = [(58 * math.cos(math.radians(a)), -8 + 104 * math.sin(math.radians(a))) for a in range(180, 361, 15)]
    return inked(shell, INK, 6) + fold(shell, VIOLET, .3, .2) + "".join(P(d(q), HOT) for q in rim(shell, .4, 2.4)) + inked(shrunk(shell, .76, 0, -8), "#45194A", 4) + P("M-6 -86L12 -86L36 -12H-32Z", "#F08CE8", ' fill-opacity=".5"') + plinth(122, VIOLET, 10) + whole("#FFA800", "torso5", "leg1", .4, -12)


def epic_weapons():
    """The blade cools in the stone."""
    return good("sword3", 0, -66, 124, 50, "#A03AF0", 90) + armour([(-46, 0), (-40, -28), (-16, -36), (16, -36), (40, -28), (46, 0)], VIOLET, 4) + glass([(-20, -34), (20, -34), (12, -26), (-12, -26)]) + stack(-40, -8, 8, 50, SLATE, VIOLET) + mass(-40, 0, 26, 16, SLATE, 8, 0, 4) + mass(40, 0, 26, 16, SLATE, 8, 0, 4) + gate(0, 0, 24, 14)


def epic_specials():
    claws = "".join(armour([(s * 18, -26), (s * 44, -38), (s * 50, -74), (s * 30, -104), (s * 36, -72), (s * 28, -50), (s * 12, -38)], VIOLET, 2) for s in (-1, 1))
    ball = dot(0, -70, 21) + dot(0, -70, 18, "#9C3399") + dot(2, -72, 13, "#F08CE8") + dot(5, -76, 6.5, "#FFEFFF")
    return effects.bolt(-30, -102, -10, -82, effects.RAMPS["blue"], 2, 3, 4) + effects.bolt(30, -102, 10, -82, effects.RAMPS["blue"], 6, 3, 4) + claws + ball + mass(0, -12, 56, 20, SLATE, 12, 4, 6) + plinth(104, VIOLET)


def epic_legend():
    """What every factory wants to be."""
    crown = armour([(-46, -58), (-56, -100), (-28, -80), (0, -114), (28, -80), (56, -100), (46, -58)], GILT, 2)
    gems = "".join(inked(ngon(x, y, 5, 4), c, 3) for x, y, c in ((-55, -101, "#E0442B"), (0, -115, "#F08CE8"), (55, -101, "#E0442B")))
    return "".join(effects.blaze([(x - 5, 18, -2), (x + 4, 26, 3)], effects.RAMPS["orange"], 3, 0, -78) for x in (-26, 26)) + crown + gems + mass(0, 0, 104, 54, VIOLET, 12, 3, 9) + armour([(-54, -54), (54, -54), (50, -44), (-50, -44)], GILT, 2, 4) + gate(0, 0, 34, 30, True, GILT) + pane(-42, -34, 12, 16) + pane(30, -34, 12, 16)


TYPES = (  # in the order of the levels that open them
    common, common_rare, quick, low_cost, common_bodies, common_weapons, common_specials, super_quick, rare, rare_epic,
    rare_bodies, rare_weapons, rare_specials, super_cheap, power_kits, epic, epic_bodies, epic_weapons, epic_specials, epic_legend)


def machine_of(number):
    return Picture(0, 0, ground(108), TYPES[number - 1](), bleed=130)


# ---- what stands on and over a place

def octagon(w, top, low, cx=.16, cy=.3):
    """A flat plate on the ground."""
    a, b = w * cx, (low - top) * cy
    return [(-w / 2 + a, top), (w / 2 - a, top), (w / 2, top + b), (w / 2, low - b), (w / 2 - a, low), (-w / 2 + a, low), (-w / 2, low - b), (-w / 2, top + b)]


PAVED = ("#D9B491", "#B58D70", "#8A6654", "#5E443D")


def pad(w=134, chosen=False):
    """mcBase: its two frames."""
    p = octagon(w, -34, 17)
    if chosen:
        light = P(d(octagon(w * 1.16, -150, 24, .2, .16)), "#FFE2A0", ' fill-opacity=".5"') + P(d(octagon(w * .86, -150, 10, .2, .16)), "#FFF6D6", ' fill-opacity=".45"')
        return light + inked(p, BONE, 13) + f'<path d="{d(p)}" fill="{HOT}" stroke="{BONE}" stroke-width="5" stroke-linejoin="round"/>' + P(d(shrunk(p, .93, 0, -8)), "#FFE2A0")
    stripes = "".join(P(d(slant(x, 9, 15, 6, 4)), HOT) for x in range(int(-w * .3), int(w * .3), 14))
    return P(d([(x - 2, y + 4) for x, y in p]), INK, ' fill-opacity=".3"') + inked(p, PAVED[2], 3.4) + P(d(shrunk(p, .95, 0, -10)), PAVED[1]) + P(d(cut(shrunk(p, .95, 0, -10), (w, -16), (-w, -10))), PAVED[0], ' fill-opacity=".6"') + f'<g opacity=".8">{stripes}</g>'


def stake(x, y, tone=FLAME):
    return struts([(x, y, x, y - 24)], 2.6) + icons.s([(x + 1, y - 25), (x + 13, y - 21), (x + 1, y - 16)], tone, w=2.6)


def empty():
    """A foundation that waits."""
    pit = octagon(96, -28, 5, .12)
    beams_ = "".join(struts([(x - 4, -25, x - 8, 2)], 3.6, SLATE) for x in (-24, 4, 32)) + struts([(-38, -13, 38, -13)], 3.6, SLATE)
    o = pad() + inked(pit, "#6B4A40", 3.4) + P(d(cut(pit, (60, -18), (-60, -18))), "#4A322E") + beams_ + stake(-57, -20) + stake(55, -20) + stake(-50, 8) + stake(50, 8)
    return Picture(0, 0, o, bleed=90)


def drop(w, h, tone, line=6):
    """A sign that hangs over what it speaks of; its tip is the origin."""
    p = cham([(-w / 2, -h - 9), (w / 2, -h - 9), (w / 2, -9), (8, -9, 0), (0, 0, 0), (-8, -9, 0), (-w / 2, -9)], 7)
    return inked(p, INK, line + 2) + P(d(p), tone[1]) + P(d(cut(p, (-w, -h * .52 - 9), (w, -h * .6 - 9))), tone[0]) + "".join(P(d(r), SHINE) for r in rim(p, .6, 2.2))


def plus_marker():
    """mcCanBuild"""
    plus = "M0 -42V-16M-13 -29H13"
    return Picture(0, 0, drop(40, 38, TONES["green"]), stroke(plus, INK, 11, "butt", ' transform="translate(0 1.5)"'), stroke(plus, BONE, 7, "butt"), bleed=60)


def up_marker():
    """mcCanUpgrade"""
    return Picture(0, 0, icons.s([(0, -34), (17, -15), (8, -15), (8, 0), (-8, 0), (-8, -15), (-17, -15)], GREEN, w=10), icons.s([(0, -34), (17, -15), (8, -15), (8, 0), (-8, 0), (-8, -15), (-17, -15)], GREEN, w=2.4), bleed=50)


def gold_waits(frame):
    """mcCollectIndicator of a mine: the sign fills from below; a full one shines."""
    w, h = (58, 48) if frame < 4 else (64, 52)
    share, rows_, k = ((.28, (1,), .92), (.54, (2, 1), .92), (.8, (3, 2), .84), (1, (3, 2, 1), .8))[frame - 1]
    shine = ngon(0, -9 - h / 2, 52, 12, 8, 37)
    hollow_, top = rect(-w / 2 + 5, -h - 4, w - 10, h - 10, 5), -14 - (h - 10) * share
    full = cut(hollow_, (w, top), (-w, top))
    return Picture(0, 0, inked(shine, "#FFC21F", 5) + P(d(shrunk(shine, .9, 0, -9 - h / 2)), "#FFE566") if frame == 4 else "", drop(w, h, TONES["green"]), inked(hollow_, NIGHT, 2.6), P(d(full), "#6DB52C"), P(d(cut(full, (-w, top + 5), (w, top + 5))), "#B9E36B"), bars(0, -17, rows_, k), bleed=80)


def items_wait(frame):
    """mcCollectIndicator of a factory."""
    w = (50, 50, 62, 70, 78)[frame]
    box_ = lambda x, y, k=30: put(closed("2", k), x, y)
    places = {1: [(0, -16, 36)], 2: [(-12, -19, 30), (12, -15, 30)], 3: [(-20, -18, 28), (20, -18, 28), (0, -14, 30)], 4: [(-23, -18, 28), (23, -18, 28), (0, -27, 28), (0, -13, 30)]}[frame]
    return Picture(0, 0, drop(w, 44, TONES["green"]), *(box_(*p) for p in places), badge(22, ("", "1", "2", "3", "4+")[frame], "red").at(w / 2 - 13, -64), bleed=80)


def scaffold(w=124, h=84):
    """mcUnderConstruction: it stands in front of what is being built."""
    wood = ("#F0C98A", "#C08A52", "#7C5233")
    xs = [-w / 2 + w * i / 3 for i in range(4)]
    plank = lambda x, end, y: armour([(x - 6, y - 4), (end + 6, y - 4), (end + 6, y + 1), (x - 6, y + 1)], wood, 0, 4)
    cloth = [(xs[0] + 2, -h + 4), (xs[1] - 2, -h + 4), (xs[1] - 2, -h * .52), (xs[0] + w * .18, -h * .45), (xs[0] + 2, -h * .54)]
    poles = struts([(x, 6, x, -h - 7) for x in xs], 3.6, YELLOW) + struts([(xs[2], -h * .5, xs[3], -h)], 2.6)
    weld = P(d(ngon(xs[2] + 4, -h * .3, 19, 9, 5, 7)), "#55CBFF") + P(d(ngon(xs[2] + 4, -h * .3, 11, 9, 5, 5)), "#EAFDFF")
    barrier = struts([(-20, 4, -20, 13), (20, 4, 20, 13)], 3) + armour([(-28, -6), (28, -6), (28, 6), (-28, 6)], IVORY, 1, 4.4) + "".join(P(d(slant(x, -5, 5, 7, 5)), "#E0442B") for x in (-24, -9, 6))
    return Picture(0, 0, inked(cloth, OLIVE[1], 3.4), P(d([cloth[1], cloth[2], cloth[3], (xs[0] + w * .2, -h + 4)]), OLIVE[0]), poles, plank(xs[0], xs[3], -h), plank(xs[0], xs[2], -h * .46), weld, barrier, picture_badge(icons.repair, 32).at(-16, -h - 20), bleed=120)


# ---- the yard

WALL = "#E3A56C", "#A9664A", "#7C4438", "#5A3330"


def horizon():
    """What one sees over the wall; nothing far away has ink."""
    w = worlds.WORLDS["desert"]
    far = worlds.flat("0 84 90 74 190 78 250 70 340 80 470 76 520 84 640 72 740 80 800 74 800 120 0 120", w["far"][0]) + worlds.flat("0 98 120 90 260 98 420 92 560 98 700 88 800 94 800 120 0 120", w["far"][1])
    sun = "".join(f'<circle cx="470" cy="82" r="{r}" fill="{c}" fill-opacity="{o}"/>' for r, c, o in ((58, w["halo"], .45), (40, w["halo"], .6), (26, w["sun"], 1)))
    return P("M0 0H800V120H0Z", w["sky"][2]) + P("M0 64H800V120H0Z", w["sky"][3], ' fill-opacity=".6"') + sun + far + worlds.placed(648, 62, worlds.drawn(worlds.GIANT, w["mid"]), scale=.24)


def rampart():
    """The wall that closes the yard."""
    o = P("M0 98H800V134H0Z", WALL[2]) + P("M0 98H800V104H0Z", WALL[0]) + P("M0 104H800V112H0Z", WALL[1])
    for x in (26, 166, 306, 494, 634, 774):
        o += P(d([(x - 20, 136), (x - 16, 88), (x + 16, 88), (x + 20, 136)]), WALL[2]) + P(d([(x - 16, 88), (x + 16, 88), (x + 17, 95), (x - 17, 95)]), WALL[0]) + P(d([(x + 6, 95), (x + 17, 95), (x + 20, 136), (x + 8, 136)]), WALL[1])
    return o


def yard():
    """Floor, wall, paving and what lies about; everything that never changes."""
    at = lambda x, y: (400 + (x - 400) * (.66 + .34 * (y - 132) / 348), y)
    rows_ = (132, 172, 226, 300, 392, 500)
    o = P("M0 132H800V480H0Z", "#BC7C4E")
    for j, (top, low) in enumerate(zip(rows_, rows_[1:])):
        for i, x in enumerate(range(-260, 1060, 132)):
            if (i * 5 + j * 7) % 4 == 0:
                o += P(d([at(x, top), at(x + 132, top), at(x + 132, low), at(x, low)]), ("#C58A5B", "#AD7049")[(i + j) % 2])
    joints = "".join("M" + " ".join(n(v) for v in at(x, 132)) + "L" + " ".join(n(v) for v in at(x, 500)) for x in range(-260, 1060, 132)) + "".join(f"M0 {y}H800" for y in rows_[1:-1])
    o += stroke(joints, "#94603F", 2.4, "butt") + stroke(joints, "#D9A070", 1.1, "butt", ' transform="translate(1.6 1.6)"') + P("M0 132H800V142H0Z", WALL[3], ' fill-opacity=".5"')
    road = [(368, 310), (432, 310), (474, 490), (326, 490)]
    o += P(d(road), "#7D5A50") + P(d([(410, 310), (432, 310), (474, 490), (424, 490)]), "#8E6A5C") + stroke("M368 310L326 490M432 310L474 490", "#D9B491", 3, "butt") + "".join(P(d([(397 - i, y), (403 + i, y), (404 + i, y + 14 + i * 3), (396 - i, y + 14 + i * 3)]), "#FFC94D") for i, y in enumerate((344, 374, 410, 452)))
    return horizon() + rampart() + o


def guard(name, lift, color, frames):
    """A small mech that looks at the player, and breathes."""
    breath = lambda torso: f'id="mcTorso" {torso[1]} data-keys="1 ease; {frames // 2} y={float(torso[2]) + 1.6:.1f} ease; {frames} y={torso[2]}"'
    drawing = re.sub(r'id="mcTorso" (transform="translate\(\S+ (\S+)\)")', breath, basemap.pose("mech", "down", lift, color=color))
    return P(d([(-30, -3), (26, -3), (24, 6), (-26, 7)]), INK, ' fill-opacity=".34"') + f'<g id="{name}" data-frames="{frames}">{drawing}</g>'


def litter():
    """Small things between the places."""
    things = ((324, 384, .8, basemap.barrels(3)), (478, 386, .82, basemap.crate(basemap.OLIVE, 42, 26, "stripes")), (178, 316, .8, basemap.containers()), (600, 308, .8, basemap.tank_trap()))
    things += (382, 402, .6, guard("mcGuardLeft", (0, 6), "#0A7DF0", 56)), (418, 438, .66, guard("mcGuardRight", (6, 0), "#FFA800", 64))
    return "".join(f'<g transform="translate({x} {y}) scale({k})">{o}</g>' for x, y, k, o in things)


# ---- what the ring of actions does, as it stands on its buttons

def taken(goods):
    """An arrow lifts it out."""
    return put(goods, 0, 5) + icons.s([(20, -4), (31, 7), (24.5, 7), (24.5, 18), (15.5, 18), (15.5, 7), (9, 7)], IVORY, 1, w=3.4)


def found():
    return stroke("M20 4V36M4 20H36", INK, 15, "butt") + stroke("M20 5.5V34.500M5.5 20H34.500", IVORY[0], 8, "butt")


def craft():
    """Hammer on anvil."""
    return icons.s([(2, 22), (38, 22), (31, 29), (25, 29), (28, 38), (11, 38), (14, 29), (8, 28)], IRON, 1) + stroke("M19 14L34 5", INK, 7) + stroke("M19 14L34 5", "#C08A52", 3.4) + icons.s([(7, 6), (17, 2), (23, 16), (13, 20)], COAL, 1)


def raised():
    return icons.s([(20, 2), (37, 19), (28, 19), (28, 37), (12, 37), (12, 19), (3, 19)], IVORY)


def cradle():
    """The buttons' shadow on the ground."""
    return P(d([(-104, 82), (-50, 116), (50, 116), (104, 82), (70, 70), (-70, 70)]), INK, ' fill-opacity=".4"')


# ---- windows in which a structure or a machine is shown

def showcase(w, h, color, drawing=None, scale=1, foot=26):
    """Lit, with a floor; its picture may break out above."""
    p = rect(0, 0, w, h, 9)
    floor = cut(p, (w, h - foot - 16), (0, h - foot - 16))
    return Picture(w, h, inked(p, TONES[color][3], 5), beams(p, TONES[color][1], (.28, 1.12, .5), (.46, .86, .45)), P(d(floor), INK, ' fill-opacity=".35"'), stroke(d(p), INK, 3), drawing.at(w / 2, h - foot, scale) if drawing else "", bleed=3)


TYPE_TONES = {**{i: "steel" for i in (1, 3, 4, 5, 6, 7, 14)}, **{i: "blue" for i in (2, 8, 9, 11, 12, 13, 15)}, **{i: "violet" for i in (10, 16, 17, 18, 19)}, 20: "orange"}


def type_picture(number):
    machine = machine_of(number)
    machine.body = fixed(machine.body)
    return showcase(211, 197, TYPE_TONES[number], machine, 1.42, 28)


MOVING = r"mc(Wheel|Smoke|Stone|Guard|Torso)\w*"   # the children that the base has; everything else is drawn at once


def fixed(drawing, moving="none"):
    drawing = re.sub(rf' id="(?!({moving})")\w+"', "", still(drawing))
    return drawing if moving == MOVING else re.sub(r' data-(frames|keys)="[^"]*"', "", drawing)


drawing_of = lambda function, *how: fixed(function(*how).body, MOVING)
GROUNDED = {   # placed by 0 0, the middle of their foot
    **{f"baseHQ{i}": (drawing_of, headquarters, i) for i in (1, 2, 3)}, **{f"baseGoldMine{i}": (drawing_of, mine, i) for i in (1, 2, 3)},
    **{f"baseItemFactory{i}{'' if busy else '_idle'}": (drawing_of, factory, i, busy) for busy in (True, False) for i in (1, 2, 3)},
    "basePlate": (pad,), "basePlate_selected": (pad, 134, True), "basePlateHQ": (pad, 226), "basePlateHQ_selected": (pad, 226, True),
    "basePlace": (drawing_of, empty), "baseScaffold": (drawing_of, scaffold), "baseCanBuild": (drawing_of, plus_marker), "baseCanUpgrade": (drawing_of, up_marker),
    **{f"baseGold{i}": (drawing_of, gold_waits, i) for i in (1, 2, 3, 4)}, **{f"baseItems{i}": (drawing_of, items_wait, i) for i in (1, 2, 3, 4)}, "baseRingShadow": (cradle,)}
PICTURES = {
    "baseYard": (lambda: screen(fixed(yard() + litter(), MOVING)), {}), **{f"mcItemFactoryItemType{i+1}": (type_picture, dict(number=i + 1)) for i in range(20)},
    **{f"baseWindow_{color}": (showcase, dict(w=250, h=260, color=color, foot=34)) for color in ("red", "orange", "blue")},
    **{f"baseWindowWide_{color}": (showcase, dict(w=292, h=176, color=color, foot=28)) for color in ("orange", "blue")},
    **{f"ring_{name}": (picture_of, dict(icon=icon)) for name, icon in dict(upgrade=raised, collectGold=lambda: taken(icons.gold()), collectItems=lambda: taken(put(closed("2", 40), 20, 36)), build=found, craft=craft).items()}}


def turning(svg):
    """After a sixth of a turn the wheel looks as before."""
    return svg.replace("<svg", '<svg data-frames="30"', 1).replace('id="mcWheel"', 'id="mcWheel" data-keys="30 rotate=58"') if "mcWheel" in svg else svg


def files():
    for name in GROUNDED:
        yield name, turning(effects.picture(name, GROUNDED))
    yield from widgets.files(PICTURES)
