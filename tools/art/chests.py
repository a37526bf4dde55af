"""Loot boxes. The middle of the base is at (0, 0); half outlines are mirrored."""
from itemkit import *


WOOD = ("#D29A5C", "#95643A", "#5E3B26")
OLIVE = ("#A9B56B", "#74803F", "#454F27")
NAVY = ("#5F8FB8", "#35597C", "#1F3850")
PLUM = ("#B98AD6", "#7A4A9C", "#472A60")
COAL = ("#59494F", "#33282E", "#1E171B")

CRATE = [(0, -98), (94, -98), (94, -8), (86, 0), (0, 0)], [(0, -130), (90, -130), (102, -120), (102, -96), (0, -96)]
TRUNK = [(0, -92), (96, -92), (84, 0), (0, 0)], [(0, -142), (54, -140), (90, -120), (103, -90), (0, -90)]
GABLE = [(0, -96), (88, -96), (98, -12), (90, 0), (0, 0)], [(0, -146), (30, -146), (96, -116), (96, -94), (0, -94)]
EGG_SHELL = [(0, -90), (22, -74), (46, -92), (68, -74), (90, -90), (84, -42), (56, -7), (0, 0)], [(0, -172), (36, -160), (70, -126), (90, -90), (68, -74), (46, -92), (22, -74), (0, -90)]


def lifted(profile, up):
    return [[(x, y - up) for x, y in half] for half in profile]


def between(outline, x0, x1):
    """The piece of an outline between two uprights."""
    return cut(cut(outline, (x0, 0), (x0, 1)), (x1, 1), (x1, 0))


def shrunk(points, kx, ky, cy):
    return [(x * kx, cy + (y - cy) * ky) for x, y in points]


def chest(piece, profile, ramp, trim, bands=(.74,), face=None, beside=None, clasp=None, glow=FIRE):
    """One piece of a box: its bottom, its lid, or its open lid with the light that comes out."""
    w = Item(seated=True)
    w.weight = 8
    body, lid = map(both, profile)
    wide, edge, peak, base = box(body)[2], box(body)[1], box(lid)[1], box(body)[3]
    if piece == "open":
        risen = shrunk(lid, .93, 66 / (edge - peak), edge)
        w.block(risen, trim, 5, .3, .35, rimmed=True, line=4)
        inside = w.block(shrunk(risen, .86, .8, edge - 6), COAL, 4, outline=False, line=3.4)
        for k, color in zip((1, .76, .5), glow):
            w.add(P(d(cut(shrunk(inside, k * .96, 1, 0), (1, edge - 32 * k), (0, edge - 32 * k))), color))
        return w
    outline = lid if piece == "lid" else body
    if beside:
        beside(w, piece, wide, edge)
    w.block(outline, ramp, 4, .3, .35, rimmed=True, line=4)
    for x in (wide * f * k for f in bands for k in (-1, 1)):
        strap = between(outline, x - 9, x + 9)
        w.block(strap, trim, 0, .35, .35, outline=False, line=3.4)
        w.bolts([(x, box(strap)[1] + 10), (x, box(strap)[3] - 10)], 2.8)
    if piece == "bottom" and face:
        face(w, edge, base)
    if piece == "lid":
        (clasp or lock)(w, trim, edge)
    return w


def lock(w, trim, y):
    w.block([(-13, y - 22), (13, y - 22), (13, y + 6), (0, y + 13), (-13, y + 6)], trim, 3, rimmed=True, line=3.4)
    w.add(f'<circle cx="0" cy="{n(y-9)}" r="4.6" fill="{INK}"/>' + P(d([(-2.5, y - 9), (2.5, y - 9), (3.5, y + 3), (-3.5, y + 3)]), INK))


def bow(w, trim, y):
    high = y - 32
    for k in (-1, 1):
        w.block([(0, high - 4), (k * 16, high - 30), (k * 52, high - 34), (k * 58, high - 12), (k * 30, high + 2)], trim, 3, rimmed=k > 0, line=4)
        w.block([(k * 14, high - 9), (k * 24, high - 22), (k * 42, high - 24), (k * 44, high - 14)], COAL, 2, outline=False)
    w.block(slab(-11, high - 16, 11, y + 2), trim, 3, rimmed=True, line=4)


def signs(w, y, base):
    """What is in the box: the game chooses one."""
    kinds = dict(mix=icons.settings, torsoLeg=icons.walk, weapons=icons.attack, specials=icons.drone, modules=icons.energy)
    mid = y * .42 + base * .58
    w.block([(-30, y + 20), (30, y + 20), (36, mid), (26, base - 10), (-26, base - 10), (-36, mid)], COAL, 3, outline=False, line=4)
    marks = "".join(f'<g data-on="{kind}"' + ' display="none"' * (kind != "mix") + f'><g transform="translate(-26 {n(mid-22)}) scale(1.3)">{icon()}</g></g>' for kind, icon in kinds.items())
    w.child("mcIcons")
    w.moves("mcIcons", f' data-states="{" ".join(kinds)}"', "")
    w.add(marks)


def badge(icon):
    def face(w, y, base):
        mid = y * .42 + base * .58
        w.block([(-30, y + 20), (30, y + 20), (36, mid), (26, base - 10), (-26, base - 10), (-36, mid)], COAL, 3, outline=False, line=4)
        w.add(f'<g transform="translate(-26 {n(mid-22)}) scale(1.3)">{icon()}</g>')
    return face


def lamp(r, colors, lit=False):
    """One of a running row, around the origin."""
    rim, middle, deep = colors if lit else colors[::-1]
    return (f'<circle r="{n(r)}" fill="{deep if lit else rim}" stroke="{INK}" stroke-width="3"/><circle r="{n(r*.68)}" fill="{middle}"/>'
            f'<circle cx="{n(r*.3)}" cy="{n(-r*.34)}" r="{n(r*.26)}" fill="{rim if lit else deep}"/>')


def lamp_places(y, base):
    """The five lamps of the box whose running light picks the prize, one for each rank."""
    tones = ("#FFFFFF", "#D5D0CC", "#8F8984"), ("#EAFDFF", "#55CBFF", "#1674C9"), ("#FFF2FF", "#E58FE2", "#9C3399"), ("#FFF6D6", "#FFC94D", "#FF8A1A"), ("#FFE9D6", "#FF7A4D", "#D9331C")
    return [(-50 + i * 25, (y + base) / 2 + 4, tone) for i, tone in enumerate(tones)]


def lamps(w, y, base):
    w.block(slab(-67, y + 26, 67, base - 18), COAL, 5, outline=False, line=4)
    for x, at, tone in lamp_places(y, base):
        w.add(f'<g transform="translate({n(x)} {n(at)})">{lamp(11, tone, True)}</g>')


def ribs(w, y, base):
    for at in (y + 26, y + 48, y + 70):
        w.block(slab(-52, at, 52, at + 10), STEEL, 3, .5, .3, outline=False)


def spots(w, y, base):
    for x, at, r in ((-56, -50, 9), (14, -54, 12), (60, -40, 8), (-20, -36, 8)):
        w.block(icons.ngon(x, at, r, 6), GOLD, 1, outline=False)
    w.block([(-46, 2), (46, 2), (60, -18), (-60, -18)], STEEL, 3, .4, rimmed=True, line=4)


def feet(w, piece, wide, y):
    """It could walk home by itself."""
    for x in (-54, 54) if piece == "bottom" else ():
        w.block([(x - 16, -60), (x + 16, -60), (x + 12, -12), (x - 12, -12)], DARK)
        w.block([(x - 24, 0), (x - 14, -18), (x + 14, -20), (x + 36, -6), (x + 36, 0)], STEEL, 2, rimmed=True)


def barrels(w, piece, wide, y):
    for k in (-1, 1) if piece == "bottom" else ():
        for at in (-30, -62):
            w.tube(k * (wide - 8), at, k * (wide + 22), at, 16)
            w.tube(k * (wide + 12), at, k * (wide + 26), at, 24)


def prongs(w, piece, wide, y):
    for k in (-1, 1) if piece == "lid" else ():
        w.tube(k * (wide - 14), y - 24, k * (wide - 14), y - 50, 12)
        orb(w, k * (wide - 14), y - 58, 12)


def pins(w, piece, wide, y):
    for x in range(-72, 80, 18) if piece == "bottom" else ():
        w.block(slab(x - 5, -30, x + 5, 0), GOLD, 0)


def tusks(w, piece, wide, y):
    for k in (-1, 1):
        if piece == "lid":
            w.block([(k * 60, y - 26), (k * 100, y - 44), (k * 112, y - 84), (k * 128, y - 40), (k * 108, y - 8)], BONE, 2, .4, .3, rimmed=k > 0, line=4)
        else:
            w.block([(k * (wide - 20), -10), (k * (wide + 22), -54), (k * (wide + 6), 0)], BONE, 2, .4, .3, line=4)


BOXES = {
    "1": (CRATE, STEEL, DARK, (.74,), ribs),
    "2": (TRUNK, RED, GOLD, (.74,), badge(icons.star)),
    "3": (GABLE, NAVY, STEEL, (.8, .42), badge(icons.shield)),
    "4": (TRUNK, PLUM, GOLD, (.82,), lamps),
    "5": (GABLE, OLIVE, DARK, (.74,), badge(icons.explosive)),
    "6": (TRUNK, WOOD, DARK, (.8, .44), badge(icons.reach)),
    "19": (TRUNK, COAL, FIRE[::-1], (.74,), badge(icons.fire), tusks),
    "21": (lifted(CRATE, 24), OLIVE, STEEL, (.8,), badge(icons.walk), feet),
    "22": (CRATE, RED, STEEL, (.8,), badge(icons.attack), barrels),
    "23": (CRATE, NAVY, GOLD, (.8,), badge(icons.drone), prongs),
    "24": (lifted(CRATE, 14), DARK, GOLD, (.8,), badge(icons.energy), pins),
    "50": (EGG_SHELL, PLUM, GOLD, (), spots),
    "100": (CRATE, RED, GOLD, (0,), None, None, bow),
    "regular": (CRATE, STEEL, RED, (.8,), signs),
}
# presents of the seasons, and the prizes of leagues
BOXES |= {str(101 + i): (CRATE, ramp, trim, (0,), None, None, bow) for i, (ramp, trim) in enumerate(
    ((NAVY, STEEL), (OLIVE, RED), (PLUM, GOLD), (COAL, RED), (WOOD, OLIVE), (STEEL, NAVY), (GOLD, RED), (BONE, RED)))}
# prizes of clan wars: from D to S+ they grow richer
BOXES |= {
    "900": (CRATE, WOOD, DARK, (.8,), badge(icons.clan)),
    "901": (CRATE, STEEL, DARK, (.8,), badge(icons.clan)),
    "902": (GABLE, OLIVE, STEEL, (.8,), badge(icons.clan)),
    "903": (GABLE, NAVY, GOLD, (.8,), badge(icons.clan)),
    "904": (TRUNK, PLUM, GOLD, (.8,), badge(icons.clan), prongs),
    "905": (TRUNK, RED, GOLD, (.8,), badge(icons.clan), tusks),
}
