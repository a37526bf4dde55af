"""What players and clans are known by: the clans' flags, the medals of past weeks, and achievements."""
import items
from widgets import *

SIZE = 64
CLOTH = [(2, 2), (62, 2), (62, 62), (2, 62)]


def clip(w, h, body, x=0, y=0, states=()):
    names = f' data-states="{" ".join(states)}"' if states else ""
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{n(x)} {n(y)} {n(w)} {n(h)}" width="{n(w)}" height="{n(h)}"{names}>\n{body}\n</svg>\n'


def frames(pictures):
    """One for each state; browsers show the first."""
    return "\n".join(f'<g data-on="{name}"' + ' display="none"' * (i > 0) + f">{picture}</g>" for i, (name, picture) in enumerate(pictures.items()))


# ---- flags: flat signs, which the program colours. Holes are shapes within shapes.

def moved(shape, x, y, k=1, turn=0):
    c, s = math.cos(math.radians(turn)) * k, math.sin(math.radians(turn)) * k
    return [(x + a * c - b * s, y + a * s + b * c) for a, b in shape]


def bar(w, h, x=0, y=0, turn=0):
    return moved([(-w / 2, -h / 2), (w / 2, -h / 2), (w / 2, h / 2), (-w / 2, h / 2)], x, y, 1, turn)


def disc(r, x=0, y=0):
    return ngon(x, y, r, 20)


BOLT = [(5, -19), (-12, 3), (-2, 3), (-6, 19), (12, -5), (2, -5)]
SHIELD_SIGN = [(-15, -15), (0, -19), (15, -15), (14, 5), (0, 19), (-14, 5)]
CROWN_SIGN = [(-18, -11), (-9, -1), (0, -16), (9, -1), (18, -11), (15, 9), (-15, 9)]
BLADE_SIGN = [(0, -20), (4, -14), (4, 7), (10, 7), (10, 11), (3, 11), (3, 19), (-3, 19), (-3, 11), (-10, 11), (-10, 7), (-4, 7), (-4, -14)]
SKULL = [(-14, -13), (-7, -18), (7, -18), (14, -13), (15, 1), (9, 7), (9, 17), (-9, 17), (-9, 7), (-15, 1)]
VISOR = [(-16, -12), (-10, -18), (10, -18), (16, -12), (18, 4), (9, 17), (-9, 17), (-18, 4)]
HEART = [(0, -9), (6, -16), (14, -16), (19, -9), (17, 1), (0, 18), (-17, 1), (-19, -9), (-14, -16), (-6, -16)]
FLAME_SIGN = [(1, -20), (12, -5), (11, -11), (17, 2), (13, 14), (4, 19), (-5, 19), (-14, 13), (-17, 1), (-11, -9), (-8, -2)]
HAMMER_SIGN = [(-17, -17), (13, -17), (17, -11), (13, -4), (3, -4), (3, 19), (-4, 19), (-4, -4), (-17, -4)]
WING_SIGN = [(-19, -12), (-6, -6), (0, -14), (6, -6), (19, -12), (14, 3), (6, 7), (0, 17), (-6, 7), (-14, 3)]
ARROW_SIGN = [(0, -19), (16, -3), (7, -3), (7, 18), (-7, 18), (-7, -3), (-16, -3)]
EYE_SIGN = [(-20, 0), (-9, -10), (9, -10), (20, 0), (9, 10), (-9, 10)]
ANCHOR = [(-3, -9), (-10, -9), (-10, -14), (10, -14), (10, -9), (3, -9), (3, 11), (12, 6), (9, 2), (19, 0), (17, 11), (13, 9), (0, 19), (-13, 9), (-17, 11), (-19, 0), (-9, 2), (-12, 6), (-3, 11)]
FORK = [(-14, -18), (-9, -10), (-9, -2), (-3, -2), (-3, -12), (0, -20), (3, -12), (3, -2), (9, -2), (9, -10), (14, -18), (15, 3), (3, 5), (3, 19), (-3, 19), (-3, 5), (-15, 3)]
ROCKET_SIGN = [(0, -20), (7, -9), (7, 5), (14, 13), (14, 19), (5, 14), (-5, 14), (-14, 19), (-14, 13), (-7, 5), (-7, -9)]
GEAR = [(x, y) for i in range(8) for x, y in (moved([(-4, -19), (4, -19), (5.5, -13.5)], 0, 0, 1, i * 45))]
MOON = [(6, -18), (-6, -17), (-16, -7), (-17, 5), (-9, 16), (4, 18), (14, 11), (3, 9), (-4, 0), (-3, -10)]
CHEVRON_SIGN = [(-17, 2), (0, -13), (17, 2), (17, 11), (0, -3), (-17, 11)]
DROP = [(0, -20), (11, -3), (13, 8), (7, 17), (-7, 17), (-13, 8), (-11, -3)]
CENTERS = (
    [ngon(0, 1, 20, 5, -90, 8.6)], [BOLT], [SKULL, bar(7, 7, -6.5, -4, 45), bar(7, 7, 6.5, -4, 45), bar(3, 6, -3.5, 14), bar(3, 6, 3.5, 14)],
    [CROWN_SIGN, bar(30, 5, 0, 14.5)], [BLADE_SIGN], [GEAR, disc(6)], [SHIELD_SIGN, moved(SHIELD_SIGN, 0, 0, .62), moved(SHIELD_SIGN, 0, 0, .3)],
    [moved(CHEVRON_SIGN, 0, -4), moved(CHEVRON_SIGN, 0, 9)], [bar(27, 27, 0, 0, 45), bar(11, 11, 0, 0, 45)], [ngon(0, 0, 20, 6, 0), ngon(0, 0, 13, 6, 0), disc(6)],
    [[(-6, -18), (6, -18), (6, -6), (18, -6), (18, 6), (6, 6), (6, 18), (-6, 18), (-6, 6), (-18, 6), (-18, -6), (-6, -6)]],
    [moved([(-5, -20), (5, -20), (5, -5), (20, -5), (20, 5), (5, 5), (5, 20), (-5, 20), (-5, 5), (-20, 5), (-20, -5), (-5, -5)], 0, 0, 1, 45)],
    [MOON], [FLAME_SIGN, moved(FLAME_SIGN, 0, 8, .45)], [HEART], [VISOR, [(-12, -6), (-3, -2), (-3, 3), (-12, 0)], [(12, -6), (3, -2), (3, 3), (12, 0)], bar(10, 3, 0, 10.5)],
    [HAMMER_SIGN], [ANCHOR, ngon(0, -17, 3, 8)], [FORK], [WING_SIGN], [ARROW_SIGN], [EYE_SIGN, disc(7), disc(3)], [ngon(0, 4, 22, 3, -90), ngon(0, 4, 9, 3, 90)],
    [bar(6, 36, -11, 0, 18), bar(6, 40, 0, 0, 18), bar(6, 36, 11, 0, 18)], [disc(19), disc(14), disc(9), disc(4)], [ngon(0, 0, 21, 4, -90, 6.5)], [ROCKET_SIGN, disc(3, 0, -6)])

W = SIZE
SIDE_SHAPES = (
    [[(0, 0), (13, 0), (13, W), (0, W)], [(W - 13, 0), (W, 0), (W, W), (W - 13, W)]],
    [[(0, 0), (W, 0), (W, 13), (0, 13)], [(0, W - 13), (W, W - 13), (W, W), (0, W)]],
    [[(0, 4), (22, 32), (0, 60)], [(W, 4), (42, 32), (W, 60)]],
    [[(0, 0), (24, 0), (0, 24)], [(W, 0), (W, 24), (40, 0)], [(W, W), (40, W), (W, 40)], [(0, W), (0, 40), (24, W)]],
    [[(0, 0), (W, 0), (W, W), (0, W)], [(11, 11), (53, 11), (53, 53), (11, 53)]],
    [[(0, 0), (32, 0), (32, W), (0, W)]],
    [[(0, 32), (W, 32), (W, W), (0, W)]],
    [[(0, 0), (W, W), (0, W)]],
    [[(0, 14), (14, 0), (W, 50), (50, W)]],
    [[(0, 0), (12, 0), (32, 20), (52, 0), (W, 0), (W, 12), (44, 32), (W, 52), (W, W), (52, W), (32, 44), (12, W), (0, W), (0, 52), (20, 32), (0, 12)]],
    [[(32, 32), *((32 + 60 * math.cos(a), 32 + 60 * math.sin(a)) for a in (i * math.pi / 4 + .2, i * math.pi / 4 + .59))] for i in range(8)])


def sign(shapes, x=0, y=0):
    return f'<path d="{"".join(d(moved(s, x, y)) for s in shapes)}" fill="#FFFFFF" fill-rule="evenodd"/>'


def within(shape):
    """The piece that lies on the cloth."""
    for a, b in zip(CLOTH[1:] + CLOTH[:1], CLOTH):
        shape = cut(shape, a, b)
    return shape


def clan_flag():
    """Three signs, each of which gets one colour; light and ink lie over them."""
    numbered = lambda shapes: {f"shape{i+1}": shape for i, shape in enumerate(shapes)}
    part = lambda name, pictures: f'<g id="{name}" data-states="{" ".join(pictures)}">\n{frames(pictures)}\n</g>\n'
    sides = numbered([sign([within(s) for s in shapes]) for shapes in SIDE_SHAPES])
    centers = numbered([sign([moved(s, 0, 0, 1.18) for s in shapes], 32, 32) for shapes in CENTERS])
    light = P(d([(2, 2), (40, 2), (20, 62), (2, 62)]), "#FFF3D9", ' fill-opacity=".13"') + P(d([(2, 50), (62, 44), (62, 62), (2, 62)]), INK, ' fill-opacity=".22"')
    edge = stroke("M5.2 58.8V5.2H58.8", HOT, 1.8) + stroke(d(CLOTH), INK, 4)
    return clip(SIZE, SIZE, f'<g id="mcBackground">{sign([CLOTH])}</g>\n' + part("mcSides", sides) + part("mcCenter", centers) + light + edge)


# ---- medals hang from an edge, every second one lower

def hanging(place, wins, clan):
    """All have one width, so that they hang in a row; the origin is where the band is fixed."""
    box = '<rect x="-20" width="40" height="62" fill-opacity="0"/>'
    return clip(50, 72, box + frames({state: medal(place, wins, clan, state == "long").at(-20, 0) for state in ("regular", "long")}), -25, -5, ("regular", "long"))


# ---- achievements: what was done, in a frame that shows how often

DONE = dict(chargeKills=("charge2", "#E0442B"), droneKills=("drone1", "#F5A623"), teleportKills=("teleport2", "#6DB52C"), harpoonKills=("harpoon2", "#2E96DC"), swordCombos=("sword3", "#A03AF0"),
            machineGunCombos=("machineGun2", "#F5A623"), shotgunCombos=("shotgun2", "#E0442B"), flameThrowerCombos=("flameThrower3", "#F58A1F"), stompCombos=("leg3", "#2E96DC"), highestLadderProgress=(None, "#F5A623"))


def achievement(thing, color):
    p = rect(5, 5, 90, 90, 7)
    picture = fitted(items.picture(thing), 50, 52, 74, 70, color) if thing else rank(10).middle(50, 51, 1.1)
    return clip(100, 100, P(d(p), "#33414F") + beams(p, "#8FB3C9", (.3, 1.1, .3), (.5, .86, .3)) + picture)


FILES = {"clanFlag": clan_flag,
         **{f"medal{'Clan' * clan}{p}{f'_{k}' if k > 1 else ''}": partial(hanging, p, k, clan) for clan in (False, True) for p in (1, 2, 3) for k in (1, 3, 5, 10)},
         **{f"achievement_{kind}": partial(achievement, *how) for kind, how in DONE.items()}}
