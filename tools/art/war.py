"""What clans at war have: the place where they gather, their bases, the squares that teams stand on, and what a war brings."""
from screens import *
from shop import rays, within
import basemap
import grounds


# ---- places

def gathering():
    """Snow, where three pairs of mechs wait."""
    return screen(field_of("snow", 370, 1.4, 20))


# The squares lie on the highest ground, seven in a row when a clan is large; what guards them, on steps at its sides
YARD = "92 20 84 162 102 178 96 238 104 252 97 318 104 330 101 378 138 394 133 428 146 438 142 480 658 480 654 436 667 426 662 392 702 376 697 328 705 316 698 250 706 236 700 176 718 160 710 20"
STEPS = ("0 80 0 376 50 388 90 374 130 390 220 400 580 400 674 380 712 392 750 378 800 390 800 80", "0 80 0 284 44 290 92 278 130 292 220 300 580 300 664 282 706 292 756 280 800 292 800 80",
         "0 80 0 196 48 202 90 190 130 204 220 210 580 210 668 194 710 204 758 192 800 204 800 80")
WOOD = (18, 176, .24), (86, 172, .24), (14, 262, .3), (95, 268, .2), (10, 352, .3), (96, 362, .22), (722, 172, .24), (786, 190, .18), (788, 264, .32), (786, 356, .28)
CRACKS = (150, 210, 60, 5), (590, 246, 70, 5), (320, 190, 80, 5), (160, 356, 50, 5), (600, 360, 40, 5), (470, 186, 50, 5), (180, 446, 60, 5), (570, 450, 70, 5)
STONES = (166, 268, .11), (184, 280, .08), (624, 316, .12), (606, 326, .07), (628, 440, .1), (160, 412, .09), (642, 206, .08)
FAR_WOOD = (14, 426, .26), (43, 420, .24), (71, 428, .28), (102, 422, .24), (128, 430, .24), (28, 468, .3), (58, 474, .28), (88, 466, .32), (120, 474, .3), (662, 428, .26), (670, 470, .3)


def wood(tones):
    return grounds.strewn(grounds.FIR, tones, *FAR_WOOD)


def spires(tones):
    """What rises out of the clouds."""
    far, banks = worlds.WORLDS["tower"]["far"], ((372, 22, -40, .6), (404, 22, -76, .3), (446, 20, -20, 0))
    return grounds.strewn(worlds.SPIRE, tones, (34, 390, .22), (76, 390, .17), (722, 390, .17), (768, 390, .23)) + "".join(grounds.clouds(*place, 800, mixed(*far, k)) for *place, k in banks)


def base(ours):
    """A wall behind the squares, and machinery at its sides: ours above a wood, the others' above the clouds."""
    theme, below, steps = ("forest", wood, STEPS) if ours else ("tower", spires, STEPS[1:])
    g, w = grounds.GROUNDS[theme], worlds.WORLDS[theme]
    veiled = lambda tones, k: [mixed(tone, w["far"][1], k) for tone in tones]
    ground = "".join(grounds.high_ground(step, 22, veiled(g, k)) for step, k in zip(steps, (.38, .25, .12))) + grounds.high_ground(YARD, 26, g)
    ground += worlds.cracks(g, *CRACKS) + grounds.strewn(grounds.STONE, g, *STONES)
    if ours:
        ground += grounds.strewn(grounds.FIR, w["mid"], *WOOD)
    put = lambda x, y, what, k=.95: worlds.placed(x, y, what, scale=k)
    things = (52, 150, basemap.watch_tower()), (62, 246, basemap.listening_post()), (738, 240, basemap.generator()), *(((60, 340, basemap.containers()), (738, 334, basemap.silos())) if ours else ())
    return screen(worlds.bar(0, 0, 800, 480, w["far"][1]) + below(veiled(w["mid"], .4)) + ground + grounds.sunlight(theme), put(113, 112, basemap.wall_across(7, not ours), .85), *(put(*thing) for thing in things))


def head():
    """Above the base: room for both clans, and for the clock between them."""
    shape = [(-10, -10), (810, -10), (810, 104), (478, 104), (464, 92), (336, 92), (322, 104), (-10, 104)]
    return screen(inked(shape, PANEL[1], 7), P("M-10 -10H810V6H-10Z", PANEL[0]), stroke("M-10 101H321L335 89H465L479 101H810", HOT, 2.2))


def wall():
    """The own base, small."""
    return Picture(134, 56, worlds.placed(0, 0, basemap.wall_across(2), scale=.446))


# ---- squares

PADS = dict(default=("#8E8796", "#625A6B", "#3C3643"), self=("#9BE0FF", "#2E96DC", "#185E9E"), target=("#FFB08A", "#E0552F", "#8E2A1E"))


def square(kind):
    """74 wide around the origin."""
    light, plain, deep = PADS[kind]
    p = cham([(-37, -37), (37, -37), (37, 37), (-37, 37)], 9)
    corner = lambda s, r: P(d([(s * 31, r * 18), (s * 31, r * 31), (s * 18, r * 31), (s * 22, r * 27), (s * 27, r * 27), (s * 27, r * 22)]), light)
    corners = "".join(corner(s, r) for s in (-1, 1) for r in (-1, 1)) if kind != "default" else ""
    return Picture(0, 0, inked(extrude(p, 6), deep, 5), P(d(p), plain), P(d(cut(p, (40, -14), (-40, -6))), light, ' fill-opacity=".38"'), corners, stroke("M-28 -36H28L36 -28V28", light, 2), stroke(d(p), INK, 2.4), bleed=46)


# ---- signs

def exchange():
    """The other side."""
    arrow = [(2, 12), (13, 3), (13, 8), (35, 8), (35, 16), (13, 16), (13, 21)]
    return icons.s(arrow, GOLD, tilt=0) + icons.s([(40 - x, 40 - y) for x, y in arrow], IVORY, tilt=0)


def sign(icon):
    return Picture(40, 40, icon())


# ---- what it brings

def prize(w, h, won):
    """A window for a box and coins."""
    window = rect(0, 0, w, h, 9)
    light = within(f"prize{int(won)}", window, f'<g transform="translate({n(w/2)} {n(h/2)})">{rays(200, "#FFC94D", 12, .5, .5)}</g>') if won else beams(window, "#8C7A7D", (.3, 1.1, .4), (.5, .9, .3))
    return Picture(w, h, inked(window, "#A85B14" if won else "#45393E", 8), light, stroke(d(window), HOT if won else SAND, 2.4), field.shadow(w / 2, h - 41, w * .8), bleed=12)


def result(w, h, won):
    """Light behind the word that ends a war, and two who were there."""
    window = rect(0, 0, w, h, 9)
    light = within(f"result{int(won)}", window, f'<g transform="translate({n(w/2)} {n(h*.54)})">{rays(400, "#F5A623" if won else "#6A4A58", 16, .5, .8)}</g>')
    fighters = field.shadow(76, h - 9, 110) + field.shadow(w - 76, h - 9, 110) + hero("ram", 76, h - 10, .43, dark=0 if won else .6) + hero("hound", w - 76, h - 10, -.46, dark=0 if won else .6)
    return Picture(w, h, inked(window, "#A85B14" if won else "#3A2A34", 5), light, stroke(d(window), INK, 3), fighters, bleed=6)


PICTURES = {
    "clanWar_gathering": (gathering, {}), "clanWar_head": (head, {}), "clanWar_wall": (wall, {}),
    "clanWar_baseOwn": (base, dict(ours=True)), "clanWar_baseEnemy": (base, dict(ours=False)),
    **{f"clanWar_square_{kind}": (square, dict(kind=kind)) for kind in PADS},
    "clanWar_exchange": (sign, dict(icon=exchange)),
    "clanWar_prize": (prize, dict(w=112, h=146, won=False)), "clanWar_prizeOfWinners": (prize, dict(w=138, h=178, won=True)),
    "clanWar_victory": (result, dict(w=632, h=130, won=True)), "clanWar_loss": (result, dict(w=632, h=130, won=False))}
