"""Flags of clans: flat signs on cloth. A flag is five numbers: sign, field, colour of the sign, of the field, of the cloth."""
from widgets import *

SIZE = 64
CLOTH = [(2, 2), (62, 2), (62, 62), (2, 62)]
COLORS = ("#000000", "#333333", "#666666", "#999999", "#FFFFFF", "#993366", "#CC6633", "#990000", "#FF0000", "#FF6600", "#FF9900", "#339900", "#006600", "#666600", "#006666", "#006699", "#003366", "#333300")


def moved(shape, x, y, k=1, turn=0):
    c, s = math.cos(math.radians(turn)) * k, math.sin(math.radians(turn)) * k
    return [(x + a * c - b * s, y + a * s + b * c) for a, b in shape]


def bar(w, h, x=0, y=0, turn=0):
    return moved([(-w / 2, -h / 2), (w / 2, -h / 2), (w / 2, h / 2), (-w / 2, h / 2)], x, y, 1, turn)


def disc(r, x=0, y=0):
    return ngon(x, y, r, 20)


def both(*half):
    """A shape that is the same on both sides; its right half from top to bottom."""
    return [*half, *((-x, y) for x, y in half[::-1] if x)]


def pair(shape):
    return [shape, [(-x, y) for x, y in shape]]


def crescent(r, q, x, y, steps=14):
    """A disc around the origin, with a bite of radius q around (x, y)."""
    away, turn = math.hypot(x, y), math.atan2(y, x)
    a, b = math.acos((r * r + away * away - q * q) / (2 * r * away)), math.acos((q * q + away * away - r * r) / (2 * q * away))
    walk = lambda k, x, y, start, end: [(x + k * math.cos(start + (end - start) * i / steps), y + k * math.sin(start + (end - start) * i / steps)) for i in range(steps + 1)]
    return walk(r, 0, 0, turn + a, turn + 2 * math.pi - a) + walk(q, x, y, turn + math.pi + b, turn + math.pi - b)[1:-1]


# ---- signs: 40 high around the origin. Holes are shapes within shapes.

BOLT = [(5, -19), (-12, 3), (-2, 3), (-6, 19), (12, -5), (2, -5)]
SHIELD_SIGN = [(-15, -15), (0, -19), (15, -15), (14, 5), (0, 19), (-14, 5)]
CROWN_SIGN = [(-18, -11), (-9, -1), (0, -16), (9, -1), (18, -11), (15, 9), (-15, 9)]
SKULL = [(-14, -13), (-7, -18), (7, -18), (14, -13), (15, 1), (9, 7), (9, 17), (-9, 17), (-9, 7), (-15, 1)]
VISOR = [(-16, -12), (-10, -18), (10, -18), (16, -12), (18, 4), (9, 17), (-9, 17), (-18, 4)]
HEART = [(0, -9), (6, -16), (14, -16), (19, -9), (17, 1), (0, 18), (-17, 1), (-19, -9), (-14, -16), (-6, -16)]
FLAME_SIGN = [(1, -20), (12, -5), (11, -11), (17, 2), (13, 14), (4, 19), (-5, 19), (-14, 13), (-17, 1), (-11, -9), (-8, -2)]
EYE_SIGN = [(-20, 0), (-9, -10), (9, -10), (20, 0), (9, 10), (-9, 10)]
ANCHOR = [(-3, -9), (-10, -9), (-10, -14), (10, -14), (10, -9), (3, -9), (3, 11), (12, 6), (9, 2), (19, 0), (17, 11), (13, 9), (0, 19), (-13, 9), (-17, 11), (-19, 0), (-9, 2), (-12, 6), (-3, 11)]
FORK = [(-14, -18), (-9, -10), (-9, -2), (-3, -2), (-3, -12), (0, -20), (3, -12), (3, -2), (9, -2), (9, -10), (14, -18), (15, 3), (3, 5), (3, 19), (-3, 19), (-3, 5), (-15, 3)]
ROCKET_SIGN = [(0, -20), (7, -9), (7, 5), (14, 13), (14, 19), (5, 14), (-5, 14), (-14, 19), (-14, 13), (-7, 5), (-7, -9)]
GEAR = [(x, y) for i in range(8) for x, y in (moved([(-4, -19), (4, -19), (5.5, -13.5)], 0, 0, 1, i * 45))]
CHEVRON_SIGN = [(-17, 2), (0, -13), (17, 2), (17, 11), (0, -3), (-17, 11)]

BROADSWORD = both((0, -21), (6, -14), (6, 6), (13, 4), (13, 10), (4, 12), (4, 16), (6, 18), (4, 21))
BULL = both((0, -7), (7, -9), (13, -9), (15, -19), (21, -9), (18, 0), (11, 2), (8, 13), (5, 18), (0, 18))
WOLF = both((0, -9), (6, -10), (15, -20), (18, -3), (14, 5), (7, 9), (4, 18), (0, 20))
SABRE = both((0, -26), (4.5, -19), (4.5, 10), (10, 10), (10, 14.5), (3, 14.5), (3, 23))
MOON = moved(crescent(19.5, 15.5, 8.5, -4), -1, 0)
MAUL = both((0, -19), (15, -19), (18, -16), (18, -5), (15, -2), (4, -2), (4, 17), (2, 20), (0, 20))
EAGLE = both((0, -17), (4, -13), (4, -7), (9, -7), (21, -17), (21, -6), (18, -5), (18, 1), (14, 2), (14, 7), (7, 7), (5, 10), (8, 19), (0, 15))
FIST = [(-16, -9), (-13, -14), (13, -14), (16, -10), (16, 4), (10, 10), (10, 20), (-9, 20), (-9, 11), (-16, 5)]
TOWER = both((0, -13), (3.5, -13), (3.5, -19), (8, -19), (8, -13), (11, -13), (11, -19), (15, -19), (15, -6), (11, -2), (11, 11), (15, 15), (15, 20), (4.5, 20), (4.5, 9), (0, 4))
CLAW = [(1, -21), (5, -8), (3.5, 6), (-4, 20), (-2, 4), (-2.5, -8)]


def crossed():
    """One blade passes over the other."""
    front, back = moved(SABRE, 0, -1, .96, 45), moved(SABRE, 0, -1, .96, -45)
    a, b, gap = (-30, 30), (30, -30), 9.5
    return [front, cut(back, (a[0] - gap, a[1]), (b[0] - gap, b[1])), cut(back, (b[0] + gap, b[1]), (a[0] + gap, a[1]))]


SIGNS = (
    [ngon(0, 1, 20, 5, -90, 8.6)], [BOLT], [SKULL, bar(7, 7, -6.5, -4, 45), bar(7, 7, 6.5, -4, 45), bar(3, 6, -3.5, 14), bar(3, 6, 3.5, 14)],
    [CROWN_SIGN, bar(30, 5, 0, 14.5)], [BROADSWORD, bar(2.4, 17, 0, -5)], [GEAR, disc(6)], [SHIELD_SIGN, moved(SHIELD_SIGN, 0, 0, .62), moved(SHIELD_SIGN, 0, 0, .3)],
    [moved(CHEVRON_SIGN, 0, -4), moved(CHEVRON_SIGN, 0, 9)], [BULL, *pair([(3, 1), (9, -3), (7.5, 3)]), *pair([(1.5, 12), (4.5, 11), (3.5, 14.5)])], [ngon(0, 0, 20, 6, 0), ngon(0, 0, 13, 6, 0), disc(6)],
    [WOLF, *pair([(3.5, 1), (12, -4), (9.5, 2.5)]), [(-2.6, 13), (2.6, 13), (0, 16.5)]], crossed(),
    [MOON], [FLAME_SIGN, moved(FLAME_SIGN, 0, 8, .45)], [HEART], [VISOR, [(-12, -6), (-3, -2), (-3, 3), (-12, 0)], [(12, -6), (3, -2), (3, 3), (12, 0)], bar(10, 3, 0, 10.5)],
    [moved(s, -2.5, 2, .9, 32) for s in (MAUL, bar(2.6, 11, -11, -10.5), bar(2.6, 11, 11, -10.5))], [ANCHOR, ngon(0, -17, 3, 8)], [FORK], [EAGLE], [FIST, *(bar(2, 12, x, -6) for x in (-7.5, 0, 7.5)), bar(15, 2.4, 2, 4.5, -12)],
    [EYE_SIGN, disc(7), disc(3)], [TOWER], [moved(CLAW, x, y, .92, 12) for x, y in ((-11, 1), (0, -1), (11, 1))], [disc(19), disc(14), disc(9), disc(4)], [ngon(0, 0, 21, 4, -90, 6.5)], [ROCKET_SIGN, disc(3, 0, -6)])

W = SIZE
FIELDS = (
    [[(0, 0), (13, 0), (13, W), (0, W)], [(W - 13, 0), (W, 0), (W, W), (W - 13, W)]],
    [[(0, 0), (W, 0), (W, 13), (0, 13)], [(0, W - 13), (W, W - 13), (W, W), (0, W)]],
    [[(0, 4), (22, 32), (0, 60)], [(W, 4), (42, 32), (W, 60)]],
    [[(0, 0), (24, 0), (0, 24)], [(W, 0), (W, 24), (40, 0)], [(W, W), (40, W), (W, 40)], [(0, W), (0, 40), (24, W)]],
    [[(0, 0), (W, 0), (W, W), (0, W)], [(11, 11), (53, 11), (53, 53), (11, 53)]],
    [[(0, 0), (32, 0), (32, W), (0, W)]],
    [[(0, 32), (W, 32), (W, W), (0, W)]],
    [[(0, 0), (W, W), (0, W)]],
    [[(0, 0), (15, 0), (W, 49), (W, W), (49, W), (0, 15)]],
    [[(0, 0), (12, 0), (32, 20), (52, 0), (W, 0), (W, 12), (44, 32), (W, 52), (W, W), (52, W), (32, 44), (12, W), (0, W), (0, 52), (20, 32), (0, 12)]],
    [[(32, 32), *((32 + 60 * math.cos(a), 32 + 60 * math.sin(a)) for a in (i * math.pi / 4 + .2, i * math.pi / 4 + .59))] for i in range(8)])


def within_cloth(shape):
    for a, b in zip(CLOTH[1:] + CLOTH[:1], CLOTH):
        shape = cut(shape, a, b)
    return shape


def sign_of(number):
    return "".join(d(moved(s, 32, 32, 1.18)) for s in SIGNS[number - 1])


def field_shape(number):
    return "".join(d(within_cloth(s)) for s in FIELDS[number - 1])


def part(outline, color):
    return P(outline, color, ' fill-rule="evenodd"') if outline else ""


# light and ink lie over the three colours, so that every flag belongs to the same world
LIGHT = P(d([(2, 2), (40, 2), (20, 62), (2, 62)]), "#FFF3D9", ' fill-opacity=".13"') + P(d([(2, 50), (62, 44), (62, 62), (2, 62)]), INK, ' fill-opacity=".22"')
EDGE = stroke("M4.500 3.600H60.400V59.500", HOT, 1.3) + stroke(d(CLOTH), INK, 2.6)


def flag(size, numbers):
    """numbers as the game writes them: "11_1_5_16_17". A sign or field 0 is left out."""
    sign, field, *colors = (int(i) for i in numbers.split("_"))
    a, b, c = (COLORS[i - 1] for i in colors)
    return Picture(size, size, f'<g transform="scale({size/SIZE:.3f})">', part(d(CLOTH), c), part(field_shape(field), b) if field else "", part(sign_of(sign), a) if sign else "", LIGHT, EDGE, "</g>")


def clip():
    """The file the game paints: three children, each of which gets one colour; every shape is a state."""
    def states(name, shape, count):
        names = [f"shape{i+1}" for i in range(count)]
        return f'<g id="{name}" data-states="{" ".join(names)}">\n' + "\n".join(f'<g data-on="{s}"' + ' display="none"' * (i > 0) + f'>{part(shape(i + 1), "#FFFFFF")}</g>' for i, s in enumerate(names)) + "\n</g>\n"
    body = f'<g id="mcBackground">{part(d(CLOTH), "#FFFFFF")}</g>\n' + states("mcSides", field_shape, len(FIELDS)) + states("mcCenter", sign_of, len(SIGNS))
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {SIZE} {SIZE}" width="{SIZE}" height="{SIZE}">\n{body}{LIGHT}{EDGE}\n</svg>\n'

