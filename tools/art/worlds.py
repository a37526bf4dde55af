"""Eight battle worlds, and the rooms behind the screens."""
import random
import re
from kit import *
from field import DUST, gradient, stone

STAGE = 800, 480
LEFT, RIGHT = -80, 880     # a far background reaches beyond both sides of the stage, so it may drift
STEP = 200                 # one step of the field
DEPTH = 420                # how deep a floor reaches: enough for the widest view. Clips that scale floors name their height, too

WORLDS = dict(
    desert=DUST,
    forest=dict(
        sky=("#123B35", "#2F7A56", "#9CC77A", "#F4F2B4"), sun="#FFFFEA", halo="#F4F7B4",
        cloud=("#EAF4C0", "#A9CF86", "#5E9C68"), far=("#BDD48C", "#98BF7C"), mid=("#7FAA62", "#548653", "#33614A"),
        near=("#2F5F3F", "#1D4034", "#142C28"), ground=("#C3CC70", "#86A04C", "#4F6E3C", "#2B4431")),
    sea=dict(
        sky=("#16242F", "#3B5766", "#8AA3A3", "#E2DFC0"), sun="#FFFBE0", halo="#E9E6C4",
        cloud=("#C9CFC2", "#64808A", "#33495A"), far=("#9DB4B0", "#7C989B"), mid=("#5E7F88", "#3F5C6A", "#293D4D"),
        ground=("#C9BC98", "#8F8C80", "#5D6265", "#343D47")),
    snow=dict(
        sky=("#5C8DB5", "#9CC4DA", "#DCEBEE", "#FFEBDD"), sun="#FFFFFF", halo="#FFF8F0",
        cloud=("#FFFFFF", "#E3EEF2", "#B4CFE0"), far=("#D6E5EC", "#BAD2DF"), mid=("#A6C3D6", "#83A6C2", "#5F83A5"),
        ground=("#FFFFFF", "#DCEAF2", "#A3C3D8", "#6F95B5")),
    lava=dict(
        sky=("#1A0F18", "#4A1820", "#B33A1E", "#FF9A3C"), sun="#FFE2A0", halo="#FF9A3C",
        cloud=("#FF8A3A", "#6E2426", "#32151D"), far=("#D9602C", "#A83A20"), mid=("#7A2A24", "#4F1B1F", "#2E1119"),
        ground=("#8A5248", "#553338", "#352129", "#1F141B")),
    wasteland=dict(
        sky=("#8A7A1E", "#C9AE2E", "#EBD864", "#FBF3B8"), sun="#FFFFE0", halo="#FFF7B0",
        cloud=("#FFF6C0", "#D9C04A", "#A58C26"), far=("#D6BF6A", "#B69C62"), mid=("#957768", "#6B4F5C", "#4A3549"),
        ground=("#BFA27C", "#8A6D62", "#5C4452", "#3A2A3B")),
    tower=dict(
        sky=("#0B1030", "#1E2A63", "#4657A6", "#A9A6E0"), sun="#F4F1FF", halo="#B9B8F0",
        cloud=("#DAD3FF", "#8C8AD9", "#4C55A8"), far=("#8C8AD9", "#6B6EC2"), mid=("#5660AC", "#3B4488", "#262C60"),
        ground=("#B7B7D6", "#7476A0", "#494C70", "#292C49")),
    city=dict(
        sky=("#2A0F3E", "#7A1F6E", "#E0457E", "#FFB890"), sun="#FFF3CC", halo="#FFB08A",
        cloud=("#FFC2A0", "#E0558A", "#8C2A78"), far=("#D9689A", "#B64F90"), mid=("#8C3A86", "#61286F", "#3B1853"),
        ground=("#BE7AA6", "#7A4C88", "#4C2F64", "#2C1C45")))


# ---- how a picture is put together
def points(text):
    """"0 292 44 292" as a list of corners."""
    v = [float(a) for a in text.split()]
    return list(zip(v[::2], v[1::2]))


def flat(shape, tone, opacity=1):
    p = points(shape) if isinstance(shape, str) else shape
    return P(d(p), tone, f' fill-opacity="{opacity:.2g}"' if opacity < 1 else "") if len(p) > 2 else ""


def drawn(table, tones=(), places=((0, 0, 1),)):
    """One flat shape per line: its tone, then its corners. The tone is a place in tones or a colour; 1/.5 is half as strong.
    In several places (x, y, scale) all copies of a shape are one, which is painted soonest: none may hide another."""
    out = ""
    for line in table.strip().splitlines():
        tone, corners = line.split(None, 1)
        tone, _, opacity = tone.partition("/")
        copies = "".join(d([(x + a * k, y + b * k) for a, b in points(corners)]) for x, y, k in places)
        out += P(copies, tones[int(tone)] if tone.isdigit() else tone, f' fill-opacity="{float(opacity):.2g}"' if opacity else "")
    return out


def placed(x, y, text, turn=0, scale=1):
    t = f"translate({n(x)} {n(y)})" + (f" rotate({n(turn)})" if turn else "") + (f" scale({scale:.3g})" if scale != 1 else "")
    return f'<g transform="{t}">{text}</g>'


def svg(body, x, y, w, h):
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{n(x)} {n(y)} {n(w)} {n(h)}" width="{n(w)}" height="{n(h)}">\n{body}\n</svg>\n'


# ---- light and weather
def lamp(w, x=396, y=244, r=72):
    """The round light between the fighters; every world has its own."""
    rings = (r + 78, w["halo"], .28), (r + 36, w["halo"], .5), (r, w["sun"], 1)
    return "".join(f'<circle cx="{x}" cy="{y}" r="{q}" fill="{c}" fill-opacity="{o}"/>' for q, c, o in rings)


def clouds(tones, *places, lean=.16):
    """Torn by one wind: a thin tip, a broad tail, two breaks; lit from below. Tip x, tip y, length, height; length < 0 points the tip left."""
    out = ""
    for x, y, length, height in places:
        at = lambda *f: [(x - length * a, y - length * a * lean - height * b) for a, b in zip(f[::2], f[1::2])]
        out += flat(at(0, 0, .16, .2, .2, .14, .42, .62, .47, .5, .66, 1, .84, .84, 1.06, .1), tones[1])
        out += flat(at(.2, .14, .42, .62, .47, .5, .66, 1, .84, .84, 1.06, .1, .9, .3, .72, .5, .68, .4, .5, .3, .46, .36), tones[2])
        out += flat(at(0, 0, .24, .12, .29, .05, .62, .16, .66, .08, 1.06, .1, .6, -.07), tones[0])
    return f'<g id="mcClouds">{out}</g>'


def streaks(count, area_, length, lean, width, seed):
    """Rain and driven snow: slivers that one wind leans."""
    g, (x0, y0, x1, y1) = random.Random(seed), area_
    fall = ((g.uniform(x0, x1), g.uniform(y0, y1), length * g.uniform(.5, 1.2)) for _ in range(count))
    return [[(x, y), (x + width, y + width * .3), (x - l * lean, y + l)] for x, y, l in fall]


def flakes(count, area_, size, seed, stretch=1.6):
    """Snow, ash, sparks, leaves: small cut lozenges."""
    g, (x0, y0, x1, y1) = random.Random(seed), area_
    drift = ((g.uniform(x0, x1), g.uniform(y0, y1), size * g.uniform(.6, 1.5)) for _ in range(count))
    return [[(x - s * stretch, y + s * .5), (x, y - s), (x + s * stretch, y - s * .4), (x + s * .2, y + s)] for x, y, s in drift]


AIR = LEFT, 0, RIGHT, 352         # from the upper edge down to the ground
# What falls or flies in a world, its tone and how strong that is; which way it goes, in how many seconds, and how far it sways.
# A way is as long as the part of the air that was strewn.
WEATHER = dict(
    forest=[(flakes(30, (100, 0, 700, 350), 3, 4), WORLDS["forest"]["cloud"][0], .8, (-40, 350), 12, 14)],
    sea=[(streaks(64, (-80, -40, 900, 320), 60, .42, 1.6, 2), WORLDS["sea"]["sun"], .34, (-151.2, 360), .7, 0)],
    snow=[(flakes(110, (-80, 0, 880, 350), 2.6, 6, 1.2), WORLDS["snow"]["ground"][0], 1, (-420, 350), 6, 12),
          (streaks(26, (-80, 0, 880, 350), 26, 1.2, 2, 3), WORLDS["snow"]["ground"][0], .7, (-420, 350), 2.2, 0)],
    lava=[(flakes(44, (-80, 20, 880, 340), 2.4, 9, 1), "#FFD552", 1, (-60, -320), 6, 10),
          (flakes(30, (-80, 20, 880, 340), 3, 11, 1), "#FF7A1A", 1, (-60, -320), 8, -10)],
    wasteland=[(flakes(28, (300, 110, 860, 320), 3, 5, 2.2), WORLDS["wasteland"]["mid"][1], .7, (-560, 40), 5, 8)])


def drifting(name, things, look, way, seconds, sway):
    """They go their way again and again. Each has its like one way ahead and one behind, so nobody sees where it begins anew."""
    (dx, dy), frames = way, round(seconds * 30)
    beside = (-1, 0, 1) if abs(dy) > abs(dx) / 2 else (0,)         # what falls aslant comes in from the sides, too
    alike = ([(x + i * dx + j * (RIGHT - LEFT), y + i * dy) for x, y in thing] for thing in things for i in range(-2, 2) for j in beside)
    meets = lambda a, step, low, high: min(a, a + step) < high + 60 and max(a, a + step) > low - 60     # nothing is longer than that
    seen = [thing for thing in alike if meets(thing[0][0], dx, AIR[0], AIR[2]) and meets(thing[0][1], dy, AIR[1], AIR[3])]
    at = lambda f: f"{f + 1} x={n(dx * f / frames + sway * math.sin(math.tau * f / frames))} y={n(dy * f / frames)}"
    keys = "; ".join(map(at, [*range(10, frames - 9, 10), frames - 1] if sway else [frames - 1]))
    return f'<g id="{name}" data-frames="{frames}"><g data-keys="{keys}">{P("".join(map(d, seen)), *look)}</g></g>'


def weather(name, drifts):
    """In front of everything far. When it drifts, small things are far away and take longer."""
    still = moving = ""
    for i, (things, tone, opacity, way, seconds, sway) in enumerate(WEATHER.get(name, [])):
        look = tone, f' fill-opacity="{opacity}"'
        still += P("".join(map(d, things)), *look)
        things, half = sorted(things, key=lambda thing: thing[2][0] - thing[0][0]), len(things) // 2
        moving += drifting(f"mcFar{i+1}", things[:half], look, way, seconds * 1.5, -sway) + drifting(f"mcNear{i+1}", things[half:], look, way, seconds, sway)
    x, y, right, low = AIR
    if drifts and moving:
        return f'<clipPath id="air">{bar(x, y, right - x, low - y, INK)}</clipPath><g id="mcWeather" clip-path="url(#air)">{moving}</g>'
    return still and f'<g id="mcWeather">{still}</g>'


# ---- landmarks: one story per world. Tones run from lit to dark; the foot stands at 0 0 unless said otherwise
GIANT = """
    1    16 70 34 52 -40 -66 -58 -56
    0    16 70 24 62 -50 -61 -58 -56
    2    -66 -50 -34 -70 -48 -94 -80 -74
    1    -66 -50 -56 -56 -70 -80 -80 -74
    2    4 50 30 16 68 8 110 16 176 46 204 92 230 190 -14 190 -8 96
    1    -4 88 12 44 44 14 118 18 142 40 132 66 84 112 10 116
    0    -4 88 12 44 44 14 118 18 142 40 104 44 96 34 52 32 36 62
    1    148 46 170 52 196 92 130 88
    0    148 46 170 52 180 68 142 62
    #1A1317/.55  126 96 194 100 188 114 116 112
    1    114 122 190 124 184 160 152 186 96 170
    0    114 122 190 124 186 138 108 136"""
LIGHTHOUSE = """
    2    -74 0 -50 -34 -20 -44 26 -42 50 -20 84 0
    1    -20 -44 26 -42 50 -20 30 -22 0 -34
    1    -24 -40 -14 -214 14 -214 24 -40
    0    0 -40 0 -214 14 -214 24 -40
    2    -21 -92 21 -92 23 -62 -22 -62
    2    -17 -156 17 -156 19 -126 -19 -126
    2    -24 -214 24 -214 20 -224 -20 -224
    #FFFBE0  -12 -224 12 -224 12 -246 -12 -246
    2    -18 -246 18 -246 6 -262 -6 -262"""
SHIP = """
    1    -20 40 16 -64 250 -166 206 -40 168 40
    #93504A  -20 40 -4 -6 196 -16 168 40
    0    16 -64 250 -166 242 -144 10 -46
    2/.5 250 -166 206 -40 168 40 146 40 188 -48 222 -154
    #1A1317/.55  196 -116 210 -122 204 -102 192 -98
    2    30 -70 22 -112 74 -134 84 -94
    0    30 -70 22 -112 40 -120 48 -78
    2    128 -114 110 -176 114 -177 133 -115
    2    150 -122 123 -152 58 -124 58 -120 122 -147 146 -120"""
VOLCANO = """
    1    -240 0 -140 -84 -68 -150 -18 -218 6 -242 102 -242 136 -196 180 -126 240 -60 240 0
    0    -240 0 -140 -84 -68 -150 -18 -218 6 -242 28 -226 0 -166 -40 -106 -80 0
    #FF7A1A  8 -242 24 -249 84 -249 100 -242 82 -237 60 -238 36 -234
    #FF7A1A  38 -240 66 -238 58 -178 82 -140 52 -90 72 -46 60 0 8 0 30 -46 12 -94 40 -138 28 -186
    #FFD552  48 -238 58 -237 48 -178 68 -140 40 -90 56 -46 42 0 24 0 42 -46 24 -94 52 -138 40 -184"""
SPIRE = """
    1    -54 0 -36 -364 36 -364 54 0
    0    -54 0 -36 -364 -18 -364 -28 0
    2    24 0 20 -364 36 -364 54 0
    2    -92 -300 92 -300 74 -286 -74 -286
    0    -92 -300 92 -300 92 -296 -92 -296
    2    -70 -210 70 -210 56 -196 -56 -196
    0    -70 -210 70 -210 70 -206 -70 -206
    2    -118 -124 118 -124 94 -110 -94 -110
    0    -118 -124 118 -124 118 -120 -118 -120"""


def crane(m):
    rungs = "".join(f"M{n(i*1.4)} {-i*20}L{n(26-i*1.4)} {-i*20-18}" for i in range(7))
    jib = "M-40 -134L132 -164M13 -140L19 -178L124 -162M19 -178L-36 -134"
    weights = "2 -50 -138 -26 -142 -24 -118 -48 -116\n2 108 -98 124 -98 121 -82 111 -82"
    beams = ("M0 0L9 -140M26 0L17 -140", 5), (rungs, 2.4), (jib, 3.4), ("M116 -160V-98", 2)
    return "".join(stroke(dd, m[1], w, "butt") for dd, w in beams) + drawn(weights, m)


def dish(m, pale):
    """An ear for the stars that the wood has taken back."""
    oval = lambda rx, ry, x=0, y=0: [(x + rx * math.cos(math.pi * i / 9), y + ry * math.sin(math.pi * i / 9)) for i in range(18)]
    inner = oval(118, 38, 3, 3)
    bowl = (flat("-128 0 -108 40 -62 78 0 92 62 78 108 40 128 0", m[2]) + flat(oval(128, 46), pale)
            + flat(inner, m[0]) + flat(cut(inner, (30, -60), (-16, 60)), m[1])
            + stroke("M-98 18L-10 -108L92 22M-10 -108L-4 4", m[2], 4.4, "butt") + flat("-24 -124 6 -124 4 -98 -20 -98", m[2]))
    vines = (-104, -144, 84), (-88, -112, 106), (-68, -96, 62), (56, -66, 50)
    moss = """
        1    -126 -150 -96 -160 -50 -132 -20 -104 -40 -100 -66 -116 -92 -122
        3    -126 -150 -96 -160 -50 -132 -34 -116 -70 -134 -100 -146"""
    return (drawn("2 -46 0 -22 -104 20 -104 50 0\n1 -46 0 -22 -104 -4 -104 -14 0", m) + placed(0, -150, bowl, 27)
            + "".join(flat([(x, y), (x + 8, y + 3), (x + 3, y + l)], m[2]) for x, y, l in vines) + drawn(moss, m + (pale,)))


def wheel(m, r=240):
    """A station that fell out of the sky and stuck in the ice; 0 0 is its hub."""
    at = lambda q, a: (q * math.cos(math.radians(a)), q * math.sin(math.radians(a)))

    def arc_(a0, a1, corners):
        turn = [a0 + (a1 - a0) * i / corners for i in range(corners + 1)]
        band = lambda outer, inner, tone: flat([at(r * outer, a) for a in turn] + [at(r * inner, a) for a in turn[::-1]], tone)
        return band(1, .875, m[1]) + band(1, .958, m[0]) + band(.892, .871, m[2])
    spokes = "".join("M0 0L" + " ".join(n(v) for v in at(r * .89, a)) for a in (-160, -112, -64))
    hub = [(x * r / 240, y * r / 240) for x, y in points("-26 -22 0 -34 26 -22 26 20 -26 20")]
    return stroke(spokes, m[0], r * .03, "butt") + arc_(-196, -58, 12) + placed(r * .06, r * .03, arc_(-46, -24, 3), 9) + arc_(-14, 8, 3) + flat(hub, m[1])


def cooler(m, h, bite=0):
    """A cooling tower, with a bitten rim if bite is given."""
    wall = lambda f: h * .4 * (.62 + .38 * ((f - .72) / .72) ** 2)          # narrowest at 72 % of the height
    left = [(-wall(i / 6), -h * i / 6) for i in range(7)]
    right = [(-x, y) for x, y in left[::-1]]
    top = left[-1][0]
    rim = [(top * .4, bite * .2 - h), (top * .1, bite - h), (-top * .3, bite * .7 - h), (-top * .5, bite * .1 - h)] if bite else []
    body = left + rim + right
    inside = [(x * .94, y + 10 + bite * .14) for x, y in [left[-1]] + rim + [right[0]]]
    return (flat(body, m[0]) + flat(cut(body, (-h * .04, 1), (-h * .04, -h - 1)), m[1]) + flat([left[-1]] + rim + [right[0]] + inside[::-1], m[2])
            + flat([(-h * .4, 0), (h * .4, 0), (h * .385, -10), (-h * .385, -10)], m[2]))


def twister(x, y, tones):
    """Every turn is wider and higher than the one below. All grow until each is as large as the next but one was, so it seems to turn. A lid hides where they end."""
    wider, higher, apex = 1.36, 1.22, 66
    turns = [(10 * wider ** i, -apex * higher ** i, i % 2) for i in range(-2, 11)]
    edge = [(-k * (.96 + odd * .14), h) for k, h, odd in turns] + [(k * (1.08 - odd * .14), h * 1.03) for k, h, odd in turns[::-1]]
    folds = lambda odd: "".join(d([(-k * .97, h), (k * .5, h * 1.13), (k * .9, h * 1.05), (0, h * .92)]) for k, h, o in turns if o == odd)
    keys = "; ".join(f"{f + 1} scaleX={wider ** (f / 20):.3f} scaleY={higher ** (f / 20):.3f}" for f in (10, 20, 30, 39))
    whirl = flat(edge, tones[0]) + P(folds(0), tones[1]) + P(folds(1), tones[2])
    lid = "1  -126 -257 6 -222 130 -257 118 -272\n2  -114 -257 66 -294 114 -270 6 -231\n1  -54 8 -30 -12 -8 -4 14 -16 40 -6 62 8"
    return (f'<clipPath id="funnel">{bar(-130, -257, 260, 259, INK)}</clipPath><g id="mcTwister" transform="translate({n(x)} {n(y)})" clip-path="url(#funnel)" data-frames="40">'
            f'<g transform="translate(0 {apex})" data-keys="{keys}">{whirl}</g></g>{placed(x, y, drawn(lid, tones))}')


def still(drawing):
    """Without its movements."""
    return re.sub(r' (id="mc(Twister|Stream)"|data-(keys|frames)="[^"]*")', "", drawing)


def stream(m):
    """Clots flow down the volcano: those of each bend go half its length, to where the next ones began. Crater and rocks hide what is beyond."""
    way, o = points("52 -250 44 -182 60 -139 32 -92 49 -46 33 0"), ""
    for (x, y), (x1, y1) in zip(way, way[1:]):
        dx, dy = (x1 - x) / 2, (y1 - y) / 2
        both = lambda *clots: "".join(d([(a + x + dx * i, b + y + dy * i) for a, b in points(clot)]) for i in (0, 1) for clot in clots)
        hot, crust = both("-3 -12 4 -7 3 10 -2 3"), both("9 -6 23 -8 22 4 12 3", "-9 4 -22 4 -22 15 -12 12")
        o += f'<g data-keys="40 x={n(dx * .975)} y={n(dy * .975)}">{P(hot, "#FFF6D6")}{P(crust, "#D9501C")}</g>'
    rocks = """
        1  28 -238 38 -238 28 -186 40 -138 12 -94 30 -46 14 -15 -14 -15 0 -46 -10 -94 10 -138 9 -186 28 -226
        1  66 -238 80 -238 80 -178 110 -140 80 -90 100 -46 93 -15 64 -15 72 -46 52 -90 82 -140 58 -178
        #FF7A1A  8 -242 24 -249 84 -249 100 -242 82 -237 60 -238 36 -234"""
    return (f'<clipPath id="crater">{bar(0, -236, 90, 221, INK)}</clipPath><g id="mcStream" transform="translate(640 346)" clip-path="url(#crater)" data-frames="40">{o}</g>'
            + placed(640, 346, drawn(rocks, m)))


# ---- scenes: everything between the sky and the ground
def desert(w):
    hills = """
        0    -80 292 -20 292 0 270 104 262 128 284 236 284 252 306 560 308 590 284 644 284 662 250 752 250 770 276 880 270 880 372 -80 372
        1/.6 0 270 104 262 128 284 90 280 60 274 20 280
        1/.6 662 250 752 250 770 276 738 268 700 270 672 292 650 270
        2    -80 326 70 318 130 326 210 322 300 334 470 336 540 326 880 322 880 372 -80 372"""
    return (lamp(w) + clouds(w["cloud"], (360, 150, 520, 96), (196, 176, 330, 38), (610, 62, 250, 34), (640, 128, -330, 66), (700, 214, -240, 28))
            + drawn(hills, w["far"] + w["mid"]) + placed(92, 338, crane(w["mid"])) + placed(590, 196, drawn(GIANT, w["mid"]), scale=.86)
            + flat("540 350 580 334 640 340 700 330 770 340 830 350", w["mid"][0]))


def crowns(y, height, step, tone, seed):
    """A wood far away: one ragged edge, tree by tree."""
    g, x, top = random.Random(seed), LEFT, [(LEFT, 380)]
    while x < RIGHT:
        w, h = step * g.uniform(.7, 1.4), height * g.uniform(.5, 1)
        top += [(x + w * a, y - h * b) for a, b in ((0, .62), (.2, .94), (.48, 1), (.72, .88), (.96, .5))]
        x += w
    return flat(top + [(x, 380)], tone)


def forest(w):
    mist = w["cloud"][0]
    frame = """
        1    0 0 52 0 48 210 60 300 94 352 -30 352 -4 290
        0    34 0 52 0 48 210 60 300 94 352 50 344 32 290
        1    753 0 810 0 806 210 819 300 856 352 720 352 749 290
        0    753 0 777 0 773 290 757 344 720 352 749 290
        1    109 40 116 40 113 150
        1    221 40 228 40 225 90
        1    703 40 710 40 707 120
        1    717 40 724 40 721 170
        1    -80 0 880 0 880 70 820 96 760 60 700 84 640 44 560 62 500 26 420 40 350 22 290 52 230 34 170 76 110 58 50 104 -10 80 -80 110
        2    -80 0 880 0 880 34 800 52 740 26 660 44 590 14 500 30 420 8 330 18 260 8 180 40 100 22 20 60 -80 50"""
    return (lamp(w) + crowns(296, 64, 74, w["far"][0], 3) + flat("-80 268 120 256 330 270 520 258 880 272 880 300 500 288 200 296 -80 290", mist, .5)
            + placed(626, 342, dish(w["mid"], w["cloud"][1])) + crowns(336, 46, 56, w["far"][1], 8)
            + flat("-80 322 200 312 460 324 880 314 880 340 -80 340", mist, .55) + drawn(frame, w["near"]))


def sea(w):
    g = random.Random(5)

    def waves(y, height, length, tone):
        crests = ([(x, y), (x + length * .5, y - height * g.uniform(.6, 1.2)), (x + length * 1.1, y)] for x in range(LEFT - 40, RIGHT, length))
        return "".join(flat(c, tone) for c in crests) + flat([(LEFT, y), (RIGHT, y), (RIGHT, 372), (LEFT, 372)], tone)
    beams = flat("94 92 880 -30 880 120", w["halo"], .42) + flat("94 92 -80 70 -80 110", w["halo"], .42)
    return (lamp(w) + clouds(w["cloud"], (330, 124, 500, 60), (560, 70, 420, 60), (600, 150, -360, 60), (470, 108, -520, 96)) + beams
            + waves(298, 7, 60, w["far"][0]) + waves(316, 8, 74, w["far"][1])
            + placed(94, 336, drawn(LIGHTHOUSE, w["mid"])) + placed(546, 322, drawn(SHIP, w["mid"]))
            + waves(336, 10, 96, w["mid"][0]))


def snow(w):
    peaks = """
        1    -80 300 20 208 70 238 130 180 230 300
        0    130 180 230 300 180 300 136 250 150 226 120 212
        0    20 208 70 238 40 262 50 300 10 300 24 250
        1    560 300 660 214 710 246 790 170 880 250 880 300
        0    790 170 880 250 880 300 800 300 780 240"""
    drifts = """
        4    -80 306 60 296 190 310 330 300 480 312 620 298 760 310 880 300 880 372 -80 372
        3    -80 330 120 318 300 332 500 320 700 332 880 322 880 372 -80 372
        0    -80 300 -20 270 30 284 64 330 -80 348
        1    -20 270 30 284 64 330 20 322 0 290
        0    880 280 800 262 760 296 730 336 880 350
        1    800 262 760 296 730 336 780 326 790 290"""
    return (lamp(w, r=58) + clouds(w["cloud"], (300, 110, 420, 50), (640, 60, 360, 40), (560, 130, -420, 54)) + drawn(peaks, w["far"])
            + placed(470, 330, wheel(w["mid"])) + drawn(drifts, w["mid"] + w["ground"]))


def lava(w):
    plume = """
        1    640 130 600 92 548 84 520 44 440 30 410 -20 880 -20 880 250 780 170 742 120
        2    600 92 548 84 520 44 440 30 410 -20 880 -20 880 96 800 70 730 76 690 52 640 60
        #B33A1E  656 108 632 84 648 66 690 62 716 78 746 82 734 108"""
    stack = """
        2    -16 0 -11 -150 11 -150 16 0
        1    2 0 2 -150 11 -150 16 0
        #FF7A1A  -11 -150 -19 -188 0 -172 3 -198 11 -150"""
    stacks = "".join(placed(x, 340, drawn(stack, w["mid"]), scale=k) for x, k in ((70, 1), (122, .76), (22, .64)))
    return (lamp(w) + clouds(w["cloud"], (330, 130, 460, 70), (190, 190, 300, 34)) + drawn(plume, w["cloud"])
            + flat("-80 300 60 276 180 296 300 286 460 300 620 290 880 300 880 372 -80 372", w["far"][0]) + placed(640, 346, drawn(VOLCANO, w["mid"]))
            + stacks + flat("-80 300 0 286 150 300 190 346 -80 346", w["mid"][2]) + flat("-80 330 120 322 300 334 480 328 880 336 880 372 -80 372", w["far"][1])
            + stream(w["mid"]))


def wasteland(w):
    f, m = w["far"], w["mid"]
    leak = "40 204 60 196 74 236 66 250 80 290 70 334 56 334 64 292 50 250 58 236"
    return (lamp(w) + clouds(w["cloud"], (340, 140, 500, 60), (840, 46, 460, 70), (200, 190, 320, 30))
            + flat("-80 300 80 290 240 304 420 298 600 306 880 292 880 372 -80 372", f[0])
            + placed(96, 334, cooler(m, 216, 44)) + placed(232, 336, cooler(m, 140)) + flat(leak, "#A8E63C", .9)
            + flat("-80 326 120 316 300 332 520 326 700 334 880 322 880 372 -80 372", f[1]) + twister(686, 326, (f[1], m[0], w["cloud"][1])))


def tower(w):
    g = random.Random(7)
    dot = lambda x, y, r, tone, o=1: f'<circle cx="{x}" cy="{y}" r="{r}" fill="{tone}" fill-opacity="{o}"/>'
    stars = "".join(dot(g.randint(LEFT, RIGHT), g.randint(0, 220), g.choice((.8, 1, 1.6)), w["sun"]) for _ in range(90))
    craters = "".join(dot(*c, w["halo"], .55) for c in ((350, 150, 20), (420, 186, 12), (330, 226, 14), (392, 250, 24), (452, 140, 9)))
    meteors = "".join(flat([(x, y), (x + l, y - l * .42), (x + 3, y + 4)], w["sun"]) for x, y, l in ((120, 120, 90), (230, 60, 54), (770, 170, 70)))
    windows = "".join(flat([(x, y), (x + 6, y), (x + 6, y + 4), (x, y + 4)], HOT) for y in range(16, 300, 22) for x in (618, 634, 650) if g.random() < .6)
    heap = (0, 0), (.12, .5), (.3, .62), (.42, 1), (.62, .9), (.74, .42), (.92, .36)
    bank = lambda y, h, l, tone: flat([(LEFT, 380)] + [(x + a * l, y - h * b) for x in range(LEFT - l, RIGHT + l, l) for a, b in heap] + [(RIGHT, 380)], tone)
    return (stars + lamp(w, y=200, r=104) + craters + meteors + placed(640, 360, drawn(SPIRE, w["mid"])) + windows
            + bank(300, 26, 130, w["far"][1]) + bank(322, 22, 170, w["far"][0]) + bank(342, 18, 110, w["cloud"][0]))


def city(w):
    f, m, neon = w["far"], w["mid"], ("#FFD552", "#3CE0E6", "#FF8FC0")
    g = random.Random(12)

    def skyline(y, low, high, wide, tone):
        x, top = LEFT, [(LEFT, 380)]
        while x < RIGHT:
            k, h = wide * g.uniform(.6, 1.3), g.uniform(low, high)
            h *= .5 if 300 < x + k / 2 < 500 else 1                # low where the fighters meet
            top += [(x, y - h), (x + k * .4, y - h), (x + k * .4, y - h - 8 * g.random()), (x + k, y - h - 4)]
            x += k
        return flat(top + [(x, 380)], tone)

    def windows(x, y, wide, high, tones):
        lit = ((a, b) for a in range(x, x + wide, 10) for b in range(y, y + high, 9) if g.random() < .45)
        return "".join(flat([(a, b), (a + 5, b), (a + 5, b + 3), (a, b + 3)], g.choice(tones)) for a, b in lit)

    def house(x, k, h):
        half = x + k * .5
        return (flat([(x, 344), (x, 344 - h), (half, 344 - h), (half, 330 - h), (x + k, 330 - h), (x + k, 344)], m[2])
                + flat([(half + k * .05, 344), (half + k * .05, 330 - h), (x + k, 330 - h), (x + k, 344)], m[1])
                + windows(x + 6, 350 - h, k - 12, h - 20, neon))
    leaning = (drawn("2 -46 10 -46 -290 -20 -316 -8 -300 12 -330 30 -306 46 -310 46 10\n0 8 10 8 -324 12 -330 30 -306 46 -310 46 10", m)
            + windows(-38, -270, 40, 250, (neon[0], m[0], m[0], m[0])))
    searchlights = flat("90 344 150 -10 226 -10 100 344", w["halo"], .26) + flat("700 344 560 -10 640 -10 712 344", w["halo"], .26)
    return (lamp(w) + searchlights + clouds(w["cloud"], (330, 96, 420, 44), (720, 60, 300, 34))
            + skyline(330, 60, 130, 44, f[0]) + skyline(340, 40, 110, 56, f[1])
            + placed(660, 350, leaning, -19) + "".join(house(*h) for h in ((-60, 80, 200), (36, 60, 250), (110, 74, 150), (500, 66, 190), (760, 90, 230)))
            + flat("-80 336 880 336 880 372 -80 372", m[0]))


SCENES = dict(desert=desert, forest=forest, sea=sea, snow=snow, lava=lava, wasteland=wasteland, tower=tower, city=city)


def far(name, drifts=False):
    """What lies behind the field. Nothing here has ink. Its weather may drift."""
    w = WORLDS[name]
    sky = gradient("sky-" + name, list(zip((0, .34, .56, .74), w["sky"])))
    scene = SCENES[name](w) if drifts else still(SCENES[name](w))
    return (f'<defs>{sky}</defs><rect x="{LEFT}" width="{RIGHT-LEFT}" height="{STAGE[1]}" fill="url(#sky-{name})"/>\n{scene}{weather(name, drifts)}\n'
            + flat("-80 348 150 344 420 346 660 343 880 348 880 480 -80 480", w["ground"][1]))


# ---- floors: one step of the field, 0 to 200; at y 0 stand the soles
def strata(text, tones):
    """Layers of ground, from the top: a tone and its broken upper edge. An edge ends as high as it begins, so that steps join.
    No layer lies on another: stacked tones would shine through where two steps meet."""
    rows = [line.split(None, 1) for line in text.strip().splitlines()]
    edges = [points(edge) for _, edge in rows] + [[(0, DEPTH), (STEP, DEPTH)]]
    out = ""
    for (tone, _), top, low in zip(rows, edges, edges[1:]):
        ends = [(STEP + 1, top[-1][1]), (STEP + 1, low[-1][1] + 1)], [(-1, low[0][1] + 1), (-1, top[0][1])]
        out += flat(top + ends[0] + [(x, y + 1) for x, y in low[::-1]] + ends[1], tones[int(tone)] if tone.isdigit() else tone)
    return out


def joint(g, y0=-10, y1=38):
    """Where two plates of the field meet: it lets players count steps."""
    return flat([(2, y0), (8, y0), (-2, y1), (-10, y1)], g[3], .6) + flat([(8, y0), (11, y0), (2, y1), (-2, y1)], g[0], .8)


def cracks(g, *places):
    """Slivers of shadow with a lit lower lip: x, y, length, height."""
    dark = lambda x, y, l, h: flat([(x, y), (x + l * .4, y - h * .5), (x + l, y + 1), (x + l * .5, y + h)], g[3], .55)
    lip = lambda x, y, l, h: flat([(x + l * .1, y + h * .9), (x + l * .5, y + h), (x + l * .9, y + 2), (x + l * .5, y + h * 1.7)], g[0], .7)
    return "".join(dark(*p) + lip(*p) for p in places)


def desert_floor(g):
    return strata("""
        0  0 -20 60 -22 130 -18 200 -20
        1  0 -8 50 -3 96 -9 160 -4 200 -8
        2  0 46 46 56 100 44 160 54 200 46
        3  0 112 40 118 90 104 150 116 200 112""", g) + joint(g) + cracks(g, (34, 16, 90, 4), (112, 84, 74, 5)) + stone(44, 84, 8, g) + stone(60, 90, 5, g)


def forest_floor(g):
    return strata("""
        0  0 -18 40 -21 90 -17 150 -20 200 -18
        1  0 -6 60 0 130 -8 200 -6
        2  0 44 30 52 64 42 110 52 150 44 200 44
        3  0 108 60 98 120 112 200 108""", g) + joint(g) + drawn("""
        1  22 48 31 50 37 92
        1  34 50 43 52 44 76
        1  140 46 149 48 159 104
        1  156 50 165 52 167 80
        0  16 -15 16 -32 24 -15
        0  24 -15 32 -30 32 -15
        0  114 -14 112 -30 122 -14
        0  122 -14 129 -33 130 -14
        0  70 43 70 26 78 43
        1  78 43 86 22 86 43""", g) + cracks(g, (120, 20, 56, 4))


def sea_floor(g):
    w = WORLDS["sea"]
    ring = lambda r, tone: f'<circle cx="104" cy="80" r="{r}" fill="{tone}" stroke="{INK}" stroke-width="3"/>'
    tyre = stroke("M104 46V60", INK, 4) + ring(22, g[3]) + ring(10, g[2]) + stroke(arc(104, 80, 16, -2.4, -.6), g[1], 3.4)
    return strata("""
        0  0 -18 200 -18
        1  0 -6 200 -6
        2  0 44 200 44
        3  0 118 50 114 100 118 150 114 200 118""", g) + joint(g, -12, 44) + drawn("""
        0/.7  24 10 60 4 104 8 84 16 40 17
        1/.6  40 8 60 4 84 6 62 9
        2/.6  64 30 84 30 76 44 56 44
        3/.85 84 30 104 30 96 44 76 44
        2/.6  104 30 124 30 116 44 96 44
        3/.85 124 30 144 30 136 44 116 44
        4/.8  14 128 40 124 74 128 44 131
        4/.8  112 138 138 134 172 138 142 141
        4/.8  60 156 86 152 120 156 90 159""", (w["sky"][2], w["sun"], INK, HOT, w["mid"][0])) + tyre


def snow_floor(g):
    return strata("""
        0  0 -20 50 -24 120 -18 200 -20
        1  0 -2 60 8 130 -2 200 -2
        2  0 42 24 52 70 44 110 54 160 42 200 42
        3  0 110 60 100 120 114 200 110""", g) + joint(g, -4, 36) + drawn("""
        1/.5  40 66 78 60 64 100 30 104
        1/.4  150 74 188 68 180 104 160 110
        0  16 44 27 42 21 74
        0  28 46 39 44 33 64
        0  84 48 95 46 89 74
        0  130 44 141 42 135 84
        0  144 46 155 44 149 68
        0  180 46 191 44 185 62""", g)


def lava_floor(g):
    hot = g + ("#F0561E", "#FFC94D")
    return strata("""
        0  0 -18 40 -20 90 -15 150 -20 200 -18
        1  0 -6 70 -1 130 -8 200 -6
        2  0 44 50 54 100 44 150 54 200 44
        3  0 100 60 94 120 102 200 100
        4  0 116 50 110 104 119 150 112 200 116
        5  0 123 50 118 104 126 150 119 200 123
        4  0 129 50 125 104 132 150 127 200 129
        3  0 138 60 143 120 136 200 138""", hot) + joint(g) + drawn("""
        4  30 18 76 10 92 22 130 14 94 30 74 18
        5  54 18 77 14 85 20 104 16 86 24 76 18
        4  128 54 138 56 130 74 146 94 124 78
        5  130 62 135 63 131 72 139 82 128 74""", hot) + cracks(g, (30, 70, 60, 5))


def wasteland_floor(g):
    drain = (f'<circle cx="100" cy="74" r="15" fill="{g[1]}" stroke="{INK}" stroke-width="3"/><circle cx="100" cy="75" r="8" fill="{INK}"/>'
             + stroke(arc(100, 74, 11, -2.6, -.5), g[0], 3))
    return strata("""
        0  0 -18 40 -21 110 -16 160 -20 200 -18
        1  0 -6 70 -1 140 -7 200 -6
        2  0 44 50 52 90 46 150 54 200 44
        3  0 108 60 118 130 104 200 108""", g) + joint(g) + cracks(g, (140, 76, 44, 5), (14, 88, 44, 4)) + drain + drawn("""
        2  26 14 70 4 122 8 138 16 96 24 44 24
        1  34 14 70 7 118 10 128 16 92 20 48 20
        0  50 12 72 8 100 10 70 13
        1  92 76 108 76 112 108 104 124 96 112
        0  96 76 101 76 102 106 98 102""", ("#E8FF9A", "#A8E63C", "#5D8F22"))


def tower_floor(g):
    truss = stroke("M0 60L100 128L200 60M0 128L100 60L200 128", g[2], 9, "butt") + stroke("M0 57L100 125L200 57", g[1], 2, "butt")
    rivets = "".join(f'<circle cx="{x}" cy="{y}" r="2" fill="{g[2]}"/>' for x in (26, 62, 138, 174) for y in (-1, 34))
    beacon = (f'<path d="M86 26H114L110 40H90Z" fill="{HOT}" stroke="{INK}" stroke-width="2.4" stroke-linejoin="round"/>'
            + flat("92 28 106 28 104 33 94 33", WHITE_HOT))
    return strata("""
        0  0 -18 200 -18
        1  0 -8 200 -8
        2  0 44 200 44
        3  0 56 200 56
        1  0 128 200 128
        2  0 131 200 131
        3  0 143 200 143""", g) + joint(g, -12, 44) + truss + rivets + beacon


def city_floor(g):
    return strata(f"""
        0  0 -18 200 -18
        1  0 -8 200 -8
        2  0 42 200 42
        3  0 54 200 54
        {INK}  0 69 200 69
        3  0 79 200 79
        1  0 101 200 101
        2  0 105 200 105
        3  0 116 200 116""", g) + joint(g, -10, 42) + drawn("""
        #FFB23E/.9  70 8 130 8 124 16 62 16
        #3CE0E6  20 72 180 72 180 76 20 76
        2  92 96 108 96 108 120 92 120
        1  92 96 108 96 108 102 92 102""", g)


FLOORS = dict(desert=desert_floor, forest=forest_floor, sea=sea_floor, snow=snow_floor, lava=lava_floor,
        wasteland=wasteland_floor, tower=tower_floor, city=city_floor)


def floor(name):
    return FLOORS[name](WORLDS[name]["ground"])


# ---- rooms: what stands behind panels stays dark, flat and calm
ROOM = "#6B5450", "#4C3A3D", "#382B31", "#261D23", "#1D161B"     # from lit to dark
WARM = "#FFC27C"


def bar(x, y, w, h, tone, opacity=1):
    return flat([(x, y), (x + w, y), (x + w, y + h), (x, y + h)], tone, opacity)


def plates(y, t, center=400):
    """A floor of plates that runs towards the viewer."""
    away = "".join(f"M{n(center + i * 70)} {y + 5}L{n(center + i * 190)} 480" for i in range(-9, 10))
    across = "".join(f"M0 {n(y + (480 - y) * (i / 4) ** 1.7)}H800" for i in (1, 2, 3))
    return bar(0, y, 800, 480 - y, t[2]) + bar(0, y, 800, 5, t[0]) + stroke(away + across, t[3], 2.4, "butt")


def gate_view():
    """The desert, as far as the gate of the hall shows it."""
    w = WORLDS["desert"]
    sky = gradient("sky-gate", list(zip((0, .5, .8), w["sky"][1:])))
    near = """
        0  232 262 290 262 306 282 470 284 490 262 568 258 568 336 232 336
        2  232 296 320 290 420 300 568 292 568 336 232 336"""
    sun = "".join(f'<circle cx="400" cy="232" r="{r}" fill="{c}" fill-opacity="{o}"/>'
            for r, c, o in ((128, w["halo"], .4), (92, w["halo"], .6), (62, w["sun"], 1)))
    torn = drawn("1 232 112 420 150 360 130 344 118 300 104 232 70\n0 232 112 420 150 330 128 232 98", w["cloud"])
    return (f'<defs>{sky}</defs><rect x="232" y="66" width="336" height="270" fill="url(#sky-gate)"/>' + sun + torn + drawn(near, w["far"] + w["mid"])
            + placed(492, 226, drawn(GIANT, w["mid"]), scale=.42) + flat("232 316 568 312 568 336 232 336", w["ground"][1]))


def menu(lit=True):
    """The fighters' hall, its gate open to the sun. Its lamps flicker: the game swaps the lit and the dark picture."""
    t = ROOM if lit else ROOM[1:]
    wall = P("M0 0H800V336H562V82L548 68H252L238 82V336H0Z", t[2])
    ribs = "".join(bar(x, 40, 16, 296, t[1]) + bar(x + 16, 40, 6, 296, t[3]) for x in (28, 126, 656, 754))
    gate = """
        3  150 336 150 70 214 70 214 336
        3  586 336 586 70 650 70 650 336
        1  214 336 214 66 240 44 560 44 586 66 586 336 562 336 562 82 548 68 252 68 238 82 238 336
        3  0 0 800 0 800 40 560 40 540 24 260 24 240 40 0 40"""
    stripes = "".join(flat([(x, 300), (x + 12, 300), (x + 4, 318), (x - 8, 318)], HOT, .75 if lit else .4) for x in (160, 184, 596, 620))
    boxes = "".join(bar(x, 336 - h, k, h + 4, t[3]) + bar(x + 4, 340 - h, k - 8, 8, t[1])
            for x, k, h in ((0, 52, 62), (56, 40, 38), (700, 44, 44), (748, 60, 80)))
    sunlight = flat("246 336 554 336 690 480 110 480", WARM, .34 if lit else .24) + flat("316 336 484 336 560 480 240 480", "#FFE2A0", .3 if lit else .2)
    lamps = "".join(flat([(x - 34, 40), (x + 34, 40), (x + 24, 50), (x - 24, 50)], WHITE_HOT if lit else t[0]) for x in (86, 714))
    if lit:
        lamps += "".join(flat([(x - 24, 50), (x + 24, 50), (x + 96, 420), (x + 50, 436), (x - 50, 436), (x - 96, 420)], WARM, .13) for x in (86, 714))
    return (gate_view() + wall + ribs + drawn(gate, t) + stripes + stroke("M238 336V82L252 68H548L562 82V336", HOT, 3, "butt")
            + boxes + plates(336, t) + sunlight + lamps)


def workshop():
    """A bay with a hoist, two arms, racks of tools and one shaft of light; panels cover most of it."""
    t = ROOM

    def rack(x, y):
        tools = (flat([(x + i, y + 7), (x + i + 8, y + 7), (x + i + 6, y + 23 + i * 7 % 23), (x + i + 2, y + 23 + i * 7 % 23)], t[3])
                for i in range(10, 82, 22))
        return bar(x, y, 92, 7, t[1]) + "".join(tools)

    def arm(x, f):
        line = f"M{x} 336L{x+14*f} 232L{x+86*f} 168L{x+116*f} 226"
        elbows = "".join(f'<circle cx="{x+a*f}" cy="{b}" r="15" fill="{t[3]}"/><circle cx="{x+a*f}" cy="{b}" r="7" fill="{t[0]}"/>'
                for a, b in ((14, 232), (86, 168)))
        claw = [(x + a * f, b) for a, b in points("104 224 130 224 138 252 124 244 112 256 98 246")]
        return stroke(line, t[3], 24) + stroke(line, t[1], 15) + elbows + flat(claw, t[3])
    room = """
        1  0 54 800 54 800 76 0 76
        3  0 70 800 70 800 76 0 76
        3  360 44 440 44 440 90 424 100 376 100 360 90
        3  397 100 403 100 403 136 397 136
        0  386 136 414 136 410 152 418 168 400 180 384 170 388 160 400 166 404 158 392 150"""
    pit = """
        3  272 372 528 372 600 440 200 440
        #FFB23E/.8  272 372 528 372 532 376 268 376
        #FFC27C/.13 470 0 570 0 440 480 220 480
        #FFC27C/.12 500 0 530 0 374 480 276 480"""
    return (bar(0, 0, 800, 340, t[2]) + "".join(bar(x, 0, 5, 340, t[3]) for x in (130, 266, 532, 668))
            + "".join(rack(x, y) for x in (24, 684) for y in (130, 216))
            + drawn(room, t) + arm(180, 1) + arm(620, -1) + plates(336, t) + drawn(pit, t))


def shop():
    """A store at night: shelves to the roof, lamps over the counter."""
    t, g, goods = ROOM, random.Random(4), ""
    for y in (154, 232, 310):
        x = 10
        while x < 780:
            k, h = g.choice((34, 46, 60)), g.randint(26, 58)
            if g.random() < .82:
                goods += bar(x, y - h, k, h, t[3]) + bar(x, y - h, k, 5, t[1])
                goods += (flat([(x + k * .3, y + 12 - h), (x + k * .7, y + 12 - h), (x + k * .62, y + 18 - h), (x + k * .22, y + 18 - h)], HOT, .5)
                        if g.random() < .35 else "")
            x += k + 7
        goods += bar(0, y, 800, 7, t[0])
    lamp_ = """
        3  -2 0 2 0 2 30 14 30 34 52 -34 52 -14 30 -2 30
        #FFF3CF  -26 52 26 52 16 60 -16 60
        #FFC27C/.12  -20 56 20 56 104 480 -104 480"""
    counter = (bar(0, 340, 800, 140, t[2]) + bar(0, 340, 800, 16, t[0]) + bar(0, 356, 800, 6, t[3])
            + "".join(bar(x, 378, 88, 102, t[3], .6) for x in range(6, 800, 100)))
    return (bar(0, 0, 800, 340, t[2]) + "".join(bar(x, 70, 10, 270, t[1]) for x in (194, 394, 594)) + goods + counter
            + "".join(placed(x, 0, drawn(lamp_, t)) for x in (140, 400, 660)))


# ---- every picture: the rectangle it fills, the function that draws it and what it is told
BEHIND, ON_STAGE = (LEFT, 0, RIGHT - LEFT, STAGE[1]), (0, 0, *STAGE)
PICTURES = {f"Grp_background_{i+1}": (BEHIND, far, name, True) for i, name in enumerate(WORLDS)}
PICTURES |= {f"Grp_background_{i+1}_still": (BEHIND, far, name) for i, name in enumerate(WORLDS) if name in WEATHER}     # for panes in other screens
PICTURES |= {f"Grp_floor_{i+1}": ((-1, -36, STEP + 2, DEPTH + 36), floor, name) for i, name in enumerate(WORLDS)}
PICTURES |= dict(menu_light=(ON_STAGE, menu), menu_dark=(ON_STAGE, menu, False), workshop=(ON_STAGE, workshop), shop=(ON_STAGE, shop))


def picture(name):
    view, draw, *how = PICTURES[name]
    return svg(draw(*how), *view)


# ---- contact sheets
def sheet(pictures, across=2, size=STAGE):
    w, h = size
    cell = lambda i, body: f'<svg x="{i % across * (w + 8)}" y="{i // across * (h + 8)}" width="{w}" height="{h}" viewBox="0 0 800 480">{body}</svg>'
    return svg("".join(cell(i, body) for i, body in enumerate(pictures)), 0, 0, across * (w + 8) - 8, -(-len(pictures) // across) * (h + 8) - 8)


SHEETS = {"worlds-screens": lambda: sheet([menu(), menu(False), workshop(), shop()])}
