"""What the clans' screens have: their hall, the pole that carries a flag, their signs."""
from screens import *
from campaign import cut_out
import war as wars


# ---- signs

def crew():
    """Members."""
    head = lambda x, y, k, ramp: (icons.s([(x + k * a, y + k * b) for a, b in ((2, 4), (7, 0), (18, 0), (24, 7), (24, 16), (17, 23), (6, 23), (0, 16))], ramp, w=3.2, tilt=.1)
                                  + inked([(x + k * a, y + k * b) for a, b in ((10, 8), (24, 8), (23, 14), (12, 14))], "#FFE07A", 2.4))
    return head(15, 2, .95, IRON) + head(1, 12, 1.08, FLAME)


def dice():
    return '<g transform="rotate(12 20 20)">' + icons.s([(5, 5), (35, 5), (35, 35), (5, 35)], IVORY, 4, tilt=.1) + "".join(dot(x, y, 3.3) for x, y in ((12.5, 12.5), (27.5, 12.5), (20, 20), (12.5, 27.5), (27.5, 27.5))) + "</g>"


def titan():
    return emote("threaten").at(4, 5, .5)


def war():
    return f'<g transform="translate(-1 8) scale(.455)">{blades()}</g>'


def sign(icon, size=40):
    return Picture(size, size, symbol(icon, size / 2, size / 2, size))


# ---- the hall, and what hangs in it

def hall(lit):
    """High walls; light falls from the upper right on what hangs at x `lit`."""
    t = worlds.ROOM
    o = worlds.bar(-200, -100, 1200, 680, t[2])
    for x in (-34, 290, 552, 790):
        o += worlds.bar(x, -100, 36, 530, t[1]) + worlds.bar(x + 26, -100, 10, 530, t[3]) + worlds.bar(x - 6, 400, 48, 30, t[1]) + worlds.bar(x - 6, 400, 48, 5, t[0])
    shaft = lambda a, b: P(d([(lit + 150 + a, 0), (lit + 150 + b, 0), (lit + b * 1.6 - 30, 480), (lit + a * 1.6 - 30, 480)]), "#FFC27C", ' fill-opacity=".12"')
    return Picture(800, 480, o, worlds.plates(428, t), shaft(-110, 70), shaft(-60, 30), bleed=0)


def fringe(size):
    """Hangs under a flag whose upper middle is the origin."""
    half, low, step = size / 2, size - 2, size / 9
    cloth = [(-half + 4, low), (half - 4, low)] + [(half - 4 - (size - 8) * i / 18, low + (step * .95 if i % 2 else step * .3)) for i in range(19)]
    return Picture(0, 0, inked(cloth, GOLD[1], 5) + P(d(cut(cloth, (0, low + step * .42), (800, low + step * .42))), GOLD[2]), bleed=320)


def pole(size, chain):
    """Carries a flag on two chains of that length; the origin is its middle."""
    half = size / 2
    links = lambda x: stroke(f"M{n(x)} {-chain}V0", INK, 7, "butt") + stroke(f"M{n(x)} {-chain}V0", IRON[1], 3, "butt", ' stroke-dasharray="7 4"')
    bar_ = [(-half - 15, -6), (half + 15, -6), (half + 15, 6), (-half - 15, 6)]
    metal = inked(bar_, IRON[1], 5) + P(d(cut(bar_, (0, -1), (800, -1))), IRON[0]) + P(d(cut(bar_, (800, 3), (0, 3))), IRON[2])
    ends = "".join(icons.s([(s * (half + 12), -10), (s * (half + 21), -10), (s * (half + 30), 0), (s * (half + 21), 10), (s * (half + 12), 10)], GOLD, w=4) for s in (-1, 1))
    return Picture(0, 0, links(-half * .7), links(half * .7), metal, ends, bleed=half + 40)


def tab_plate(color):
    """Stands on the line below the tabs."""
    return Picture(143, 39, plate(cham([(0, 39, 0), (10, 0), (133, 0), (143, 39, 0)], 4), TONES[color] if color else PANEL))


def awaited(w=764, h=158):
    """A Titan is on his way: one sees his shape before the sun, and his eye. What is written beside him lies on the dark."""
    frame, dusk = rect(0, 0, w, h, 10), P(d([(0, 0), (452, 0), (372, h), (0, h)]), INK, ' fill-opacity=".74"')
    view = worlds.placed(30, -242, worlds.far("lava"), scale=1.4)
    return Picture(w, h, cut_out(frame, P(d(frame), INK), view, hero("titanAnvil", 600, 228, -.74, .86), dusk), stroke(d(frame), INK, 4), bleed=3)


PICTURES = {
    "clan_awaited": (awaited, {}),
    "clan_hall": (hall, dict(lit=160)), "clan_hall_right": (hall, dict(lit=620)),
    "clan_fringe256": (fringe, dict(size=256)), "clan_pole152": (pole, dict(size=152, chain=28)), "clan_pole256": (pole, dict(size=256, chain=60)),
    "clan_tab": (tab_plate, dict(color=None)), "clan_tab_chosen": (tab_plate, dict(color="orange")),
    **{f"clan_{name}": (sign, dict(icon=icon)) for name, icon in dict(members=crew, dice=dice, titan=titan, war=war).items()},
    **wars.PICTURES}
