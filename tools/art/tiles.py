"""What stands around items in lists: frames of their rank, grounds of their element, empty places. And the patterns of paint."""
import math
import random
from functools import partial
from kit import *
from ui import BONE, NIGHT, PANEL, rect
from widgets import RANKS, SYMBOLS, beams, inked

SIZE = 100
TIERS = dict(zip((0, 1, 2, 3, 4, 10, 5), RANKS))   # the game's numbers
OUTER, INNER = rect(2, 2, 96, 96, 9), rect(9.5, 9.5, 81, 81, 6)


def clip(drawing, **states):
    """A square that fills its box, whatever is drawn in it; each state adds something."""
    names = f' data-states="{" ".join(states)}"' if states else ""
    rows = [f'<rect width="{SIZE}" height="{SIZE}" fill-opacity="0"/>', drawing]
    rows += [f'<g data-on="{name}"' + ' display="none"' * (i > 0) + f">{more}</g>" for i, (name, more) in enumerate(states.items()) if more]
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {SIZE} {SIZE}" width="{SIZE}" height="{SIZE}"{names}>\n' + "\n".join(filter(None, rows)) + "\n</svg>\n"


def steel(color, gap=0):
    """A frame of folded steel: each side has its own light. A gap, as a share, takes the middle out of all sides but the upper one."""
    ink, faces = "", ""
    for i, p in enumerate(OUTER):
        q, r, s = OUTER[(i + 1) % 8], INNER[(i + 1) % 8], INNER[i]
        light = ((q[1] - p[1]) * SUN[0] - (q[0] - p[0]) * SUN[1]) / math.dist(p, q)
        between = lambda a, b, t: (a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t)
        ends = ((0, .5 - gap / 2), (.5 + gap / 2, 1)) if gap and math.dist(p, q) > 50 and max(p[1], q[1]) > 9 else ((0, 1),)
        for start, end in ends:
            side = d([between(p, q, start), between(p, q, end), between(s, r, end), between(s, r, start)])
            ink += side
            faces += P(side, color) + (P(side, "#FFFFFF", f' fill-opacity="{light * .45:.2f}"') if light > 0 else P(side, INK, f' fill-opacity="{-light * .5:.2f}"'))
    return stroke(ink, INK, 3.4) + faces


def studs(count, color):
    """One on the upper edge for each rank above common."""
    o = ""
    for x in (SIZE / 2 + (i - (count - 1) / 2) * 13 for i in range(count)):
        shape = [(x - 5, 3.5), (x + 5, 3.5), (x + 3, 14), (x - 3, 14)]
        o += inked(shape, color, 3.4) + P(d(shape), color) + P(d(cut(shape, (x - 9, 8), (x + 9, 8))), "#FFFFFF", ' fill-opacity=".45"')
    return o


def frame(tier, part=False):
    """The second state is the chosen one. A part of an item has a broken frame."""
    color, _, steps = RANKS[TIERS[tier]]
    chosen = stroke(d(rect(3.2, 3.2, 93.6, 93.6, 8.5)), BONE, 5) + stroke(d(rect(6, 6, 88, 88, 7.5)), INK, 1.6)
    return clip(steel(color, .4 if part else 0) + studs(steps - 1, color), regular="", chosen=chosen)


def empty(tier):
    """A free place: hollow, with a trace of its rank."""
    color = RANKS[TIERS[tier]][0]
    p = rect(4, 4, 92, 92, 9)
    return clip(inked(p, "#332A2F", 4) + P(d(rect(9, 9, 82, 82, 7)), NIGHT) + stroke(d(rect(9, 9, 82, 82, 7)), color if tier else PANEL[0], 1.6, extra=' stroke-opacity=".6"'))


# ground, light
ELEMENTS = dict(none=("#3D383C", "#A39CA0"), physical=("#4E3A17", "#E0A42E"), explosive=("#54201A", "#E85A32"), electric=("#17405F", "#3FA9E4"))


def ground(element):
    """Light falls onto the item; its element lies behind it as a large, faint sign."""
    deep, light = ELEMENTS[element]
    p = rect(5, 5, 90, 90, 7)
    sign = ""
    if element != "none":
        mark = SYMBOLS[element][1]
        x, y, right, low = box(mark)
        k = 62 / max(right - x, low - y)
        sign = P(d([((a - (x + right) / 2) * k + 50, (b - (y + low) / 2) * k + 50) for a, b in mark]), light, ' fill-opacity=".3"')
    return P(d(p), deep) + beams(p, light, (.3, 1.1, .26), (.5, .86, .26)) + sign


def grounds():
    return clip("", **{element: ground(element) for element in ELEMENTS})


# ---- patterns of paint; they repeat without a seam, and are laid over grey plates

TILE = 64


def repeated(shape, color):
    """A shape, and again where it leaves the tile."""
    x, y, right, low = box(shape)
    moves = ((i, j) for i in (-TILE, 0, TILE) for j in (-TILE, 0, TILE) if x + i < TILE and right + i > 0 and y + j < TILE and low + j > 0)
    return "".join(P(d([(a + i, b + j) for a, b in shape]), color) for i, j in moves)


def pattern(ground, *shapes):
    """Shapes with their colours, on a ground."""
    return (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {TILE} {TILE}" width="{TILE}" height="{TILE}">\n<clipPath id="tile"><path d="M0 0H{TILE}V{TILE}H0Z"/></clipPath>\n'
            f'<g clip-path="url(#tile)">{P(f"M0 0H{TILE}V{TILE}H0Z", ground)}' + "".join(repeated(*shape) for shape in shapes) + "</g>\n</svg>\n")


def camouflage(ground, *colors, seed=1):
    """Torn patches, wider than high."""
    dice = random.Random(seed)
    def patch(x, y):
        corners = ((i * math.pi / 4 + dice.uniform(-.2, .2), dice.uniform(.55, 1.1)) for i in range(8))
        return [(x + 15 * r * math.cos(a), y + 9 * r * math.sin(a)) for a, r in corners]
    return pattern(ground, *((patch(x * 21 + (row % 2) * 11, row * 16 + 5), colors[(x + row) % len(colors)]) for row in range(4) for x in range(3)))


def pixels(ground, *colors, seed=1):
    dice = random.Random(seed)
    square = lambda x, y: [(x, y), (x + 8, y), (x + 8, y + 8), (x, y + 8)]
    return pattern(ground, *((square(x * 8, y * 8), dice.choice(colors)) for x in range(8) for y in range(8) if dice.random() < .6))


def stripes(ground, color, width=16, lean=32):
    """Slanting; `lean` is how far they move on the way down: a part of the tile."""
    return pattern(ground, *(([(x, 0), (x + width, 0), (x + width - lean, TILE), (x - lean, TILE)], color) for x in range(0, TILE + lean, 2 * width)))


def tiger(ground, color):
    """Spindles side by side, every other one half a tile lower."""
    spindle = lambda x, y, s: [(x - 4 * s, y - 27), (x + 4, y - 9), (x + 4 - s, y + 6), (x + 5 * s, y + 28), (x - 4, y + 8), (x - 3 + s, y - 7)]
    return pattern(ground, *((spindle(x * 10.67 + 5, x % 2 * 32 + x % 3 * 5, 1 if x % 3 else -1), color) for x in range(6)))


def scales(ground, light, dark):
    half = lambda x, y, s: [(x - 7, y), (x, y + s * 7), (x + 7, y)]
    places = [(x * 16 + row % 2 * 8, row * 8) for row in range(8) for x in range(4)]
    return pattern(dark, *(shape for x, y in places for shape in ((half(x, y, -1), light), (half(x, y, 1), ground))))


PATTERNS = {
    500: partial(camouflage, "#7C8A4A", "#3F4F2A", "#A89A62", "#2C3322"), 501: partial(camouflage, "#D9B97C", "#A37B4A", "#EBD9AC", "#7B5A3A", seed=2),
    502: partial(camouflage, "#E8EEF2", "#A9BAC8", "#FFFFFF", "#6F8496", seed=3), 503: partial(camouflage, "#4A5570", "#2A3147", "#6B7A9C", "#191D2C", seed=4),
    504: partial(pixels, "#6E8B5B", "#47603C", "#A3B487", "#2F3F2A"), 505: partial(pixels, "#B8463A", "#7A241E", "#E27A5A", "#451512", seed=2),
    506: partial(stripes, "#FFC62E", "#2A2227"), 507: partial(stripes, "#E9E4DA", "#D63A2C"), 508: partial(tiger, "#FF9A26", "#2A1A12"), 509: partial(tiger, "#F2F2EE", "#23262E"),
    510: partial(scales, "#2F8B72", "#55C79A", "#14473C"), 511: partial(scales, "#B8322A", "#EE6A3E", "#561414"), 512: partial(scales, "#8A5FC4", "#C08BF0", "#3B2260"),
    520: partial(camouflage, "#B0503F", "#9A4234", "#C0604C"), 521: partial(camouflage, "#D08B3E", "#B87630", "#DE9E52"), 522: partial(camouflage, "#A6AB4A", "#8D943C", "#B8BC60")}


FILES = {
    **{f"icon_tier{t}{form}": partial(frame, t, form == "_forFragment") for t in TIERS for form in ("", "_forLibrary", "_forFragment")},
    **{f"icon_tier_empty{t}": partial(empty, t) for t in TIERS},
    "listItemDamageType": grounds,
    **{f"ColorPattern{id}": draw for id, draw in PATTERNS.items()}}
