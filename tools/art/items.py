"""The catalogue: every part of a mech and every item, each a family with a few numbers."""
import copy
from functools import partial
from kit import *
import field, icons, parts, ui
from parts import COOL, RED, axle

FIRE = ("#FF7A1A", "#FFC94D", "#FFF6D6")
ACID = ("#2F9A2A", "#9BEB3C", "#F4FFD9")
VOLT = ("#8E2BD0", "#E077FF", "#FFF0FF")
GOLD, BONE = icons.GOLD, icons.BONE


class Item(Part):
    """A part with children that move, light up or vanish after the part has been painted."""

    def __init__(s, like=None, seated=False, **anchors):
        super().__init__(0, 0, **anchors)
        s.children, s.eyes, s.seated, s.motions, s.reach = {}, [], seated, {}, 0
        if like:
            vars(s).update(vars(like), anchors={**like.anchors, **anchors})

    def child(s, name, opacity=1):
        """What is drawn from here on belongs to this child."""
        s.layer = []
        s.children[name] = s.layer, opacity

    def moves(s, name, timeline, resting, moving=""):
        """How a child moves when the game sends it to "animOn": attributes of its group, and of one around what rests; more parts."""
        s.motions[name] = timeline, resting, moving

    def glow(s, pts, *more, **how):
        s.eyes.append(pts)
        super().glow(pts, *more, **how)

    def strike(s, shape):
        """What turns white-hot while it hits."""
        s.child("mcLight", 0)
        s.add(P(shape, FIRE[2], ' fill-opacity=".8"'))

    def muzzles(s, points):
        s.anchors.update({f"mcFire{i+1}": at for i, at in enumerate(points)})

    def view(s):
        """One pixel more on every side, for thin lines that stand out alone."""
        x, y, w, h = super().view()
        return x - 1, y - 1, max(w, s.reach - x) + 2, h + 2

    def body(s, color=None, **how):
        """The picture as the game shows it, with its visible children in place."""
        whole = copy.copy(s)
        whole.metal = s.metal + [text for layer, opacity in s.children.values() if opacity for text in layer]
        return super(Item, whole).body(color, **how)

    def hidden(s):
        """Children that every part gets from its own outlines: a dead torso goes dark, anything else can light up along its edges."""
        if "mcLeg1" in s.anchors:
            return {"mcShutdown": P("".join(s.contour), INK, ' fill-opacity=".5"') + P("".join(map(d, s.eyes)), "#242C31", ' fill-opacity=".85"')}
        return {"mcGlow": P("".join(d(r) for plate in s.plates for r in rim(plate, 0, 4)), "#FFF6D6")} if s.anchors else {}

    def svg(s):
        """The file. It starts at (0, 0), since painting loses what lies left of that or above; only what is seated has its seat there."""
        x, y, w, h = s.view()
        left, top = (0, 0) if s.seated else (x, y)
        move = lambda at: f'transform="translate({n(at[0]-left)} {n(at[1]-top)})"'
        paint = P("".join(s.paint), PAINT) if s.paint else ""
        ink = f' stroke="{INK}" stroke-width="{n(s.weight)}" stroke-linejoin="round" transform="translate(-1.1 1.3)"'
        layers = dict(contour=P("".join(s.contour), INK, ink), chassis="".join(s.chassis), paint=paint, mcColor=paint, form="".join(s.decal + s.form), metal="".join(s.metal))
        children = {name: ("".join(layer), opacity) for name, (layer, opacity) in s.children.items()}
        groups = {name: (text, 1) for name, text in layers.items()} | children | {name: (text, 0) for name, text in s.hidden().items()}
        rows = []
        for name, (text, opacity) in groups.items():
            timeline, resting, moving = s.motions.get(name, ("", "", ""))
            if resting:
                text = f'<g id="mcResting" {resting}>{text}</g>{moving}'
            if text:
                rows.append(f'<g id="{name}" {move((0, 0))}{timeline}' + ("" if opacity else ' opacity="0"') + f">{text}</g>")
        rows += [f'<g id="{name}" {move(at)}/>' for name, at in s.anchors.items()]
        return sheet("\n".join(rows), x - left, y - top, w, h)

    def mask(s):
        """The bare shape without its fire. The game lays it 3 px into the picture, over scars and shadows."""
        x, y, w, h = s.view()
        return sheet(P("".join(c for c in s.contour if c not in s.fire), INK, f' transform="translate({-x-3} {-y-3})"'), 0, 0, w - 6, h - 6)


def sheet(body, x, y, w, h):
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{x} {y} {w} {h}" width="{w}" height="{h}">\n{body}\n</svg>\n'


# ---- shapes that many families use

def slab(x0, y0, x1, y1):
    return [(x0, y0), (x1, y0), (x1, y1), (x0, y1)]


def around(x, y, *places):
    """Points by their distance and angle."""
    return [(x + r * math.cos(a), y + r * math.sin(a)) for r, a in places]


def arch(x, y, outer, inner, a0, a1, k=4):
    """A piece of a ring between two angles, with k corners on each side."""
    turn = [math.radians(a0 + (a1 - a0) * i / (k - 1)) for i in range(k)]
    return around(x, y, *((outer, a) for a in turn), *((inner, a) for a in turn[::-1]))


def along(a, b, *ribs):
    """A shape on the bone from a to b; each rib tells how far along it stands and its reach in front and behind."""
    l = math.dist(a, b)
    ux, uy = (b[0] - a[0]) / l, (b[1] - a[1]) / l
    at = lambda f, w: (a[0] + ux * l * f + uy * w, a[1] + uy * l * f - ux * w)
    return [at(f, front) for f, front, _ in ribs] + [at(f, -back) for f, _, back in ribs[::-1]]


def both(half):
    """A right half and its mirror image."""
    return half + [(-x, y) for x, y in half[::-1] if x]


def orb(p, x, y, r, glow=COOL):
    """A ball of light in three steps."""
    p.silhouette((x, y, r))
    p.eyes.append(icons.ngon(x, y, r, 8))
    p.add(f'<circle cx="{n(x)}" cy="{n(y)}" r="{n(r)}" fill="{glow[0]}" stroke="{INK}" stroke-width="3"/>'
          f'<circle cx="{n(x+r*.08)}" cy="{n(y-r*.08)}" r="{n(r*.7)}" fill="{glow[1]}"/><circle cx="{n(x+r*.2)}" cy="{n(y-r*.22)}" r="{n(r*.36)}" fill="{glow[2]}"/>')


def flame(p, x, y, r, glow=FIRE, turn=0):
    """A tongue of fire; unturned it leaves to the right."""
    tongue = [(0, -.45), (.5, -.75), (.45, -.35), (1.1, -.3), (.8, -.05), (1.5, .15), (.75, .3), (.5, .75), (0, .45)]
    c, q = math.cos(math.radians(turn)) * r, math.sin(math.radians(turn)) * r
    for k, color in zip((1, .66, .38), glow):
        lick = [(x + k * (a * c - b * q), y + k * (a * q + b * c)) for a, b in tongue]
        p.block(lick, (color,) * 3, 0, 0, 0) if k == 1 else p.add(P(d(lick), color))
    p.fire.append(p.contour[-1])


def spring(p, a, b, w=12, coils=5):
    """A rod inside a fat coil."""
    p.piston(*a, *b, w * .55)
    l = math.dist(a, b)
    nx, ny = (b[1] - a[1]) / l * w / 2, -(b[0] - a[0]) / l * w / 2
    wind = lambda f, k: (a[0] + (b[0] - a[0]) * f + nx * k, a[1] + (b[1] - a[1]) * f + ny * k)
    for i in range(coils):
        f = .2 + .6 * i / coils
        for color, width in ((INK, 6.4), (STEEL[1], 3.4), (STEEL[0], 1.4)):
            p.line([wind(f, 1), wind(f + .5 / coils, -1)], width, color)


# ---- torsos

def mounts(center, leg1, leg2, side1, side2, top1, top2, engine, hat):
    """The second pair of side weapons hangs lower than the first."""
    return dict(mcCenter=center, mcLeg1=leg1, mcLeg2=leg2, mcSide1=side1, mcSide2=side2,
                mcSide3=(side1[0] - 10, side1[1] + 26), mcSide4=(side2[0] + 6, side2[1] + 24),
                mcTop1=top1, mcTop2=top2, mcChargeEngine=engine, mcHat=hat)


def known(shape, eye, *places):
    """A torso of the first kit with the places it lacked."""
    t = Item(shape(), **mounts(*places))
    t.eyes = [eye]
    return t


def hips(t, back, front, y, r, top, chin):
    """Axle, waist and the belly piston, which hangs from the chin."""
    axle(t, back, front, y, r)
    mid, half = (back + front) / 2, (front - back) * .3
    t.block([(mid - half, top), (mid + half, top), (mid + half * .75, y), (mid - half * .75, y)], DARK)
    t.layer = t.metal
    t.piston(*chin, mid + 2, y + r * .2, r * .75)
    t.layer = t.chassis


def tortoise():
    """A wide low dome with the head drawn in."""
    t = Item(**mounts((72, 46), (46, 93), (102, 91), (42, 84), (90, 80), (44, 8), (74, 4), (4, 60), (108, 13)))
    t.tube(14, 58, -3, 50, 12)
    t.tube(18, 71, 1, 67, 12)
    hips(t, 46, 102, 92, 10, 70, (112, 76))
    t.block([(16, 52), (126, 44), (130, 66), (116, 80), (34, 88), (16, 76)], DARK)
    shell = t.plate([(4, 52), (12, 30), (40, 8), (86, 4), (118, 17), (140, 38), (98, 46), (60, 50)], 2)
    t.stripe(shell, (84, -4), (66, 60), 10)
    t.plate([(100, 65), (135, 59), (132, 72), (114, 83), (96, 81)], 2)
    t.seam([(14, 40), (46, 34), (52, 7)])
    t.layer = t.metal
    t.glow([(104, 49), (136, 43), (134, 54), (101, 59)])
    t.slots(66, 62, 22, 11, 4, lean=-1)
    t.disc(46, 76, 12)
    return t


def knight():
    """Tall, with a crested helm and a pedestal on the shoulder."""
    t = Item(**mounts((50, 62), (30, 123), (74, 121), (34, 82), (58, 84), (22, 10), (40, 2), (4, 74), (80, -7)))
    t.block([(12, 14), (32, 10), (36, 44), (14, 44)], STEEL)
    hips(t, 30, 74, 122, 9, 98, (74, 104))
    t.block([(56, 24), (98, 24), (96, 54), (62, 58)], DARK)
    t.block([(12, 50), (58, 34), (84, 54), (86, 92), (66, 110), (30, 110), (12, 94)], DARK)
    t.block([(44, 42), (34, 12), (42, -10), (62, -20), (84, -16), (96, -4), (76, -4), (54, 10)], STEEL, 4)
    for p, q in (((37, 20), (49, 22)), ((39, 5), (52, 12)), ((47, -9), (58, 4)), ((61, -16), (67, -1)), ((77, -15), (79, -5))):
        t.line([p, q], 2.6)
    shell = t.plate([(0, 74), (4, 46), (18, 36), (42, 38), (50, 52), (38, 88), (10, 94)], 2)
    t.plate([(50, 34), (53, 12), (74, -1), (96, 8), (108, 28), (74, 28), (64, 38)], 2, shade=0)
    t.plate([(66, 49), (104, 45), (97, 61), (70, 65), (62, 58)], 2, light=0)
    t.plate([(60, 73), (90, 69), (100, 84), (93, 102), (70, 110), (50, 100)], 2)
    t.stripe(shell, (30, 30), (20, 100), 8)
    t.layer = t.metal
    t.glow([(74, 32), (107, 31), (104, 42), (70, 45)])
    t.slots(76, 51, 18, 7, 3, lean=1)
    t.disc(34, 82, 11)
    t.bolts([(9, 52), (60, 17), (90, 76)])
    return t


def hound():
    """All jaw: a furnace behind steel teeth."""
    t = Item(**mounts((68, 50), (40, 99), (90, 97), (42, 80), (74, 76), (36, 6), (58, 0), (4, 56), (106, 8)))
    for x, y in ((22, 14), (8, 30), (1, 48)):
        t.block([(x + 2, y + 14), (x - 12, y - 8), (x + 16, y + 2)], STEEL, 1)
    hips(t, 40, 90, 98, 9, 74, (90, 80))
    t.block([(10, 50), (76, 14), (104, 20), (108, 54), (94, 84), (34, 88), (14, 80)], DARK)
    shell = t.plate([(4, 58), (8, 28), (30, 7), (62, 3), (80, 14), (77, 36), (50, 60), (14, 68)], 2)
    t.stripe(shell, (52, 0), (34, 70), 9)
    t.plate([(85, 16), (104, 7), (126, 16), (150, 36), (149, 43), (106, 40), (88, 34)], 2)
    t.plate([(90, 66), (142, 56), (140, 66), (112, 82), (86, 82)], 2, light=.2)
    t.layer = t.metal
    t.glow([(98, 43), (146, 46), (140, 54), (94, 62)])
    for i in range(4):
        x, y = 110 + i * 10, 41 + i * .8
        t.block([(x - 4, y), (x + 5, y + .6), (x, y + 11)], STEEL, 0, 0, 0, outline=False, line=2.4)
    t.glow([(104, 20), (121, 26), (119, 33), (105, 28)])
    t.slots(16, 74, 12, 9, 2, lean=-1)
    t.disc(42, 76, 12)
    return t


def cab():
    """A machine for the docks; somebody sits in it."""
    t = Item(**mounts((60, 52), (34, 111), (84, 109), (32, 86), (62, 84), (28, 8), (52, 2), (0, 52), (84, 2)))
    t.tube(-2, 32, -2, 72, 15, c=2)
    hips(t, 34, 84, 110, 10, 88, (88, 94))
    t.block([(8, 18), (108, 14), (112, 62), (100, 94), (20, 96), (8, 82)], DARK)
    t.block([(62, 3), (65, -5), (76, -5), (79, 3)], FIRE[::-1], 2)
    t.plate([(6, 18), (12, 7), (46, 6), (50, 14), (47, 60), (8, 64)], 2)
    t.plate([(55, 4), (104, 3), (117, 16), (114, 20), (55, 20)], 2, shade=0, step=.05)
    jaw = t.plate([(55, 64), (118, 60), (121, 76), (106, 94), (58, 94)], 2)
    for x in (62, 82, 102):
        t.stripe(jaw, (x + 14, 58), (x, 96), 9, INK, .7)
    t.seam([(7, 40), (48, 36)])
    t.layer = t.metal
    t.glow([(56, 25), (112, 25), (118, 43), (112, 56), (56, 59)])
    t.add(P("M66 57.5L68 47L76 43L74 36L79 31L88 31L93 36L92 42L98 47L102 56.5Z", INK))
    t.line([(103, 25), (108, 57)], 3)
    t.slots(14, 20, 18, 8, 3)
    t.disc(32, 82, 12)
    t.bolts([(13, 56), (42, 12), (61, 11)])
    return t


def reactor():
    """A bare core between two horns."""
    t = Item(**mounts((62, 60), (38, 119), (86, 117), (34, 96), (62, 92), (34, 6), (62, -4), (2, 56), (86, -6)))
    for i in range(3):
        t.tube(2 + i * 10, 38 - i * 3, 6 + i * 10, 78 - i, 7, c=2)
    hips(t, 38, 86, 118, 10, 94, (84, 100))
    t.block([(20, 28), (70, 8), (96, 28), (96, 82), (74, 106), (34, 106), (20, 88)], DARK)
    horn = t.plate(arch(76, 52, 62, 31, 205, 328, 5), 2, .3, .3, step=0)
    t.stripe(horn, (74, -14), (72, 30), 8)
    t.plate([(46, 86), (58, 74), (74, 84), (92, 80), (108, 66), (118, 78), (104, 98), (84, 106), (58, 102)], 2, .25, .4, step=0)
    t.seam([(30, 16), (50, 28)])
    t.layer = t.metal
    t.disc(79, 50, 26, DARK, hub=False)
    orb(t, 80, 49, 18)
    t.disc(34, 92, 12)
    return t


def safe():
    """Full of gold, and in a bad mood."""
    t = Item(**mounts((54, 56), (30, 113), (78, 111), (26, 86), (58, 84), (30, 12), (60, 6), (0, 56), (80, 11)))
    hips(t, 30, 78, 112, 10, 94, (82, 98))
    for y in (38, 74):
        t.block(slab(-4, y, 8, y + 14), STEEL, 2)
    t.block([(2, 16), (104, 12), (110, 20), (110, 92), (102, 100), (8, 100)], DARK)
    t.plate([(4, 20), (12, 12), (98, 10), (108, 18), (108, 29), (66, 28), (4, 28)], 2, step=0)
    t.plate([(4, 34), (60, 34), (78, 46), (108, 44), (108, 92), (98, 99), (12, 99), (4, 90)], 2, .2, .3, step=0)
    t.layer = t.metal
    t.glow([(68, 33), (107, 34), (107, 40), (80, 42)])
    t.disc(54, 67, 25, hub=False)
    t.disc(54, 67, 16, DARK, hub=False, rimmed=False)
    for a in (-80, 40, 160):
        knob, = around(54, 67, (19, math.radians(a)))
        t.line([(54, 67), knob], 7)
        t.line([(54, 67), knob], 3, STEEL[0])
        t.disc(*knob, 4, STEEL, False, 2.4)
    t.disc(54, 67, 6)
    t.bolts([(10, 20), (100, 18), (100, 90), (12, 92)])
    return t


def shark():
    """Painted teeth, real appetite."""
    t = Item(**mounts((70, 44), (44, 91), (96, 89), (48, 72), (82, 68), (78, 14), (96, 10), (-6, 46), (112, 17)))
    hips(t, 44, 96, 90, 9, 66, (104, 76))
    t.block([(2, 48), (-24, 14), (-10, 10), (18, 36)], STEEL)
    t.block([(0, 52), (-18, 76), (-4, 78), (22, 60)], STEEL)
    t.block([(20, 50), (110, 44), (124, 66), (96, 82), (38, 78)], DARK)
    t.block([(26, 28), (22, -14), (34, -16), (66, 14)], STEEL, rimmed=True)
    t.plate([(-4, 48), (22, 26), (62, 12), (108, 14), (150, 38), (146, 46), (96, 47), (56, 56), (12, 58)], 2)
    t.plate([(88, 72), (136, 63), (126, 76), (104, 86), (84, 84)], 2, light=.2)
    t.layer = t.metal
    t.add(f'<path d="M92 50L143 48L133 60L88 69Z" fill="{RED[2]}" stroke="{INK}" stroke-width="3" stroke-linejoin="round"/>')
    for i in range(5):
        x = 96 + i * 9
        t.add(P(d([(x - 4, 50 - i * .2), (x + 5, 50 - i * .2), (x + 1, 58 - i * .4)]), "#FFF3D9"))
        t.add(P(d([(x - 6, 68 - i * 1.9), (x + 2, 66.6 - i * 1.9), (x - 2, 60 - i * 1.2)]), "#FFF3D9"))
    t.glow([(108, 28), (122, 33), (119, 39), (106, 34)])
    t.slots(74, 26, 20, 18, 3, lean=-5)
    t.disc(48, 68, 12)
    return t


# ---- legs

def walker(*numbers):
    return Item(parts.leg(*numbers), mcJet=(16, 80))


def hopper():
    """Folded like a frog, with a jet under the heel."""
    g = Item(mcTorso=(24, 14), mcJet=(6, 84))
    hip, knee, heel = (24, 14), (54, 42), (14, 66)
    g.tube(9, 66, 5, 83, 11, 15)
    g.block(along(knee, heel, (-.1, 6, 8), (.5, 5, 8), (1, 6, 8)), DARK)
    g.block([(8, 80), (66, 87), (66, 94), (22, 94)], DARK, 1)
    g.plate(along(hip, knee, (.3, 13, 8), (.7, 17, 12), (1.2, 12, 10)), 2)
    g.plate([(4, 74), (12, 58), (26, 58), (66, 84), (66, 88), (24, 88)], 2, shade=.3)
    g.layer = g.metal
    spring(g, (16, 22), (16, 66), 15, 4)
    g.disc(*knee, 7)
    g.disc(*hip, 12)
    return g


def wheels(r=27):
    g = Item(mcTorso=(26, 14))
    x, y = 36, 94 - r
    g.block(along((26, 14), (x, y), (0, 9, 9), (1, 8, 8)), DARK)
    lug = (r, -.13), (r, .13), (r - 3.5, .17), (r - 3.5, .28)
    lugs = around(x, y, *((reach, i * math.pi / 7 + a) for i in range(14) for reach, a in lug))
    g.block(lugs, DARK, 0)
    g.disc(x, y, r * .62, STEEL, False)
    g.plate(arch(x, y, r + 13, r + 4, 195, 335, 5), 2, .4, .2, step=0)
    g.layer = g.metal
    g.piston(20, 26, x, y, 8)
    g.disc(x, y, r * .3)
    g.disc(26, 14, 12)
    return g


def tracks():
    g = Item(mcTorso=(44, 14))
    g.block([(30, 14), (58, 14), (68, 60), (24, 60)], DARK)
    belt = [(0, 70), (14, 48), (78, 44), (98, 60), (92, 82), (80, 94), (18, 94), (4, 86)]
    g.block(belt, DARK, 5)
    for x in range(15, 78, 14):
        g.silhouette(slab(x, 90, x + 7, 96))
    g.plate([(4, 66), (16, 50), (76, 46), (92, 58), (86, 66), (12, 72)], 2)
    g.plate([(30, 24), (58, 20), (68, 42), (24, 45)], 2)
    g.layer = g.metal
    for xx in (22, 42, 62):
        g.disc(xx, 82, 8, hub=False)
    g.disc(80, 76, 10)
    g.disc(44, 14, 12)
    return g


def hover():
    """No foot at all."""
    g = Item(mcTorso=(34, 14), mcJet=(36, 78))
    flame(g, 36, 70, 27, COOL, 90)
    g.block([(24, 14), (44, 14), (50, 44), (18, 44)], DARK)
    g.block([(22, 58), (50, 58), (56, 78), (16, 78)], STEEL, 1, rimmed=True)
    g.block([(10, 44), (-8, 66), (4, 70), (24, 56)], STEEL, 1)
    g.plate([(2, 50), (12, 33), (56, 30), (74, 46), (60, 62), (14, 64)], 2)
    g.layer = g.metal
    g.slots(22, 50, 18, 7, 3)
    g.disc(34, 14, 12)
    return g


def colossus(knee, ankle):
    """A pillar that carries a furnace in the shin."""
    g = Item(mcTorso=(52, 34), mcJet=(ankle[0] - 34, ankle[1] - 20))
    hip, (x, y), sole = (52, 34), ankle, 146
    g.block(along(hip, knee, (0, 26, 26), (1, 22, 24)), DARK)
    g.block(along(knee, ankle, (0, 20, 26), (1.2, 22, 28)), DARK)
    g.block(slab(x - 42, sole - 10, x + 50, sole), DARK, 1)
    g.plate([(8, 40), (14, 16), (40, 2), (72, 2), (96, 18), (96, 38), (74, 52), (28, 54)], 3)
    shin = g.plate(along(knee, ankle, (.05, 20, 16), (.3, 38, 18), (.8, 36, 18), (1, 24, 18)), 3)
    g.plate([(x - 42, sole - 9), (x - 28, y + 7), (x + 28, y + 5), (x + 50, sole - 14), (x + 50, sole - 9)], 3, shade=.3)
    g.stripe(shin, (knee[0] - 40, knee[1] + 20), (knee[0] + 50, knee[1] + 12), 7)
    g.layer = g.metal
    g.piston(hip[0] - 26, hip[1] + 14, x - 28, y + 4, 12)
    for i in range(3):
        sx = x + i * 10
        g.glow([(sx + 2, y - 24), (sx + 8, y - 25), (sx + 6, y - 9), (sx, y - 8)])
    g.disc(*hip, 19)
    g.bolts([(16, 36), (86, 20)], 2.4)
    return g


def talon(knee, heel):
    """A beast's leg on three claws."""
    g = Item(mcTorso=(46, 34), mcJet=(heel[0] - 10, heel[1]))
    hip, (x, y), sole = (46, 34), heel, 146
    toe = (x + 20, sole - 26)
    g.block([(x - 8, y - 14), (x - 38, y - 30), (x - 10, y + 10)], STEEL, 1, rimmed=True)
    for reach in (-30, 54, 28):
        side = 1 if reach > 0 else -1
        nail = [(-9 * side, 10), (2 * side, -6), (reach * .7, 4), (reach, 26), (reach * .5, 18)]
        g.block([(toe[0] + a, toe[1] + b) for a, b in nail], STEEL, 1, rimmed=True)
    g.block(along(knee, heel, (0, 14, 14), (1, 12, 12)), DARK)
    g.plate(along(hip, knee, (-.45, 18, 20), (-.1, 30, 28), (.5, 28, 24), (1.25, 12, 14)), 3)
    g.plate(along(heel, toe, (-.4, 18, 10), (.2, 20, 16), (.95, 15, 16)), 3)
    g.layer = g.metal
    g.piston(hip[0] - 16, hip[1] + 22, x - 2, y - 4, 11)
    g.disc(*knee, 12)
    g.disc(*hip, 18)
    return g


def spider(front, back):
    """Two arched limbs on one hip, each on a spike."""
    g = Item(mcTorso=(70, 40), mcJet=(70, 60))
    hip = (70, 40)
    for knee, tip in (back, front):
        g.block(along(knee, tip, (-.05, 9, 9), (.8, 6, 6), (1, .5, .5)), STEEL, 1, .74, .12)
        g.block(along(hip, knee, (0, 11, 11), (1, 9, 9)), DARK)
        g.plate(along(hip, knee, (.3, 13, 13), (.45, 15, 15), (.66, 11, 11)), 3)
        g.plate(along(knee, tip, (.06, 10, 10), (.24, 14, 14), (.6, 8, 8)), 3)
    g.layer = g.metal
    for knee, tip in (back, front):
        g.disc(*knee, 11)
    g.disc(*hip, 20)
    return g


# ---- weapons: a mount and a working end. An end draws to the right, from (x, y) as far as e, and returns its muzzles if they aren't just there.

BOX = [(10, 8), (42, 3), (52, 14), (48, 38), (12, 42)]
ROUND = [(4, 16), (20, 5), (48, 7), (54, 23), (48, 40), (20, 44), (4, 34)]
WEDGE = [(4, 12), (30, 2), (54, 12), (54, 32), (34, 44), (8, 38)]
SLAB = [(6, 5), (46, 5), (46, 15), (58, 15), (58, 33), (46, 42), (6, 42)]
SPUR = [(-8, 2), (18, 7), (46, 4), (56, 16), (50, 38), (16, 42), (6, 28)]


def side(end, e, hull=BOX, **numbers):
    """On the shoulder joint."""
    w = Item(mcTorso=(24, 24))
    w.muzzles(end(w, 44, 23, e, **numbers) or [(e, 23)])
    if end in MELEE:
        w.strike("".join(w.contour))
    w.layer = w.chassis
    w.block([(1, 12), (16, 8), (18, 39), (4, 36)], STEEL)
    w.plate(hull, 2)
    w.layer = w.metal
    w.disc(24, 24, 10)
    w.bolts([(43, 12)])
    return w


CAP = [(14, 25), (22, 8), (44, 5), (58, 17), (52, 32), (16, 32)]
HOOD = [(4, 30), (6, 14), (28, 2), (56, 8), (60, 26), (50, 33)]
PRONG = [(-4, 2), (20, 10), (46, 4), (60, 16), (50, 32), (14, 32)]


def top(end, e, hull=CAP, **numbers):
    """On a turntable."""
    w = Item(mcTorso=(30, 40))
    w.muzzles(end(w, 50, 18, e, **numbers) or [(e, 18)])
    w.layer = w.chassis
    turntable(w, 30, 36)
    w.plate(hull, 2)
    w.layer = w.metal
    w.disc(30, 22, 7)
    w.bolts([(47, 12)])
    return w


def turntable(w, x, y):
    w.tube(x - 10, y - 6, x + 10, y - 6, 10, ramp=DARK, rimmed=False)
    w.tube(x - 18, y, x + 18, y, 9, rimmed=False)


def top_pod(rows, cell):
    """The side pods, on a neck."""
    pod = parts.rockets(rows, cell)
    w = Item(pod, mcTorso=(42, pod.h + 10))
    w.layer = w.chassis
    turntable(w, 42, pod.h + 6)
    return w


def barrel(w, x, y, e, bore=12, rings=1, muzzle=20):
    w.tube(x - 4, y, e, y, bore)
    for i in range(rings):
        w.tube(x + 12 + i * 15, y, x + 22 + i * 15, y, bore + 8)
    if muzzle:
        w.tube(e - 18, y, e, y, muzzle)
        w.slots(e - 14, y - muzzle * .32, 10, muzzle * .64, 2)


def pump(w, x, y, e, barrels=2, bell=8):
    """Shotgun: a bell mouth, a rack of shells and a handle that moves."""
    ys = [y - 5 + (i - (barrels - 1) / 2) * 12 for i in range(barrels)]
    low = ys[-1] + 12
    for i in range(3):
        w.block(slab(x + 6 + i * 9, ys[0] - 15, x + 13 + i * 9, ys[0]), RED, 1)
    w.tube(x - 4, low, e - 12, low, 7, ramp=DARK, rimmed=False)
    for at in ys:
        w.tube(x - 4, at, e - 8, at, 11)
    w.block([(e - 18, ys[0] - 7), (e, ys[0] - 7 - bell), (e, ys[-1] + 7 + bell), (e - 18, ys[-1] + 7)], STEEL, 2, rimmed=True)
    w.child("mcHandle")
    w.block([(x + 9, low - 4), (e - 21, low - 4), (e - 24, low + 9), (x + 12, low + 9)], DARK, 2)
    w.slots(x + 15, low - 1, e - x - 42, 7, 3)
    w.moves("mcHandle", ' data-frames="16" data-labels="animOff:1 animOn:2" data-stops="1 16"', 'data-keys="2 x=0; 6 x=-11 out; 8 x=-11; 15 x=0 ease"')
    return [(e, at) for at in ys]


SPIN = 3  # frames until each tube has taken the place of the next


def gatling(w, x, y, e, tubes=3, pitch=7, rounds=4):
    """Machine gun: a bundle that turns, over a box of rounds."""
    if rounds:
        w.block([(8, 34), (18 + rounds * 7, 34), (14 + rounds * 7, 59), (12, 59)], DARK, 3)
    for i in range(rounds):
        w.block(slab(14 + i * 7, 46, 18.5 + i * 7, 55), GOLD, 0, .4, .3, line=2, outline=False)
    tall = (tubes - 1) * pitch
    w.tube(x - 2, y, x + 10, y, tall + 16, ramp=DARK, rimmed=False)
    w.child("mcBarrel")
    resting = w.layer

    def bundle(heights, **how):
        for at in heights:
            w.tube(x + 10, y + at, e, y + at, pitch - 1, line=2.4, **how)
        for at in (x + 12, x + 12 + (e - x - 22) * .45, e - 11):
            w.tube(at, y, at + 6, y, tall + 13, **how)

    bundle(i * pitch - tall / 2 for i in range(tubes))
    spinning = []
    for phase in range(SPIN):  # the near half of a ring of tubes, the nearest on top
        w.layer = []
        turns = sorted(((i + phase / SPIN) * 180 / tubes - 90 for i in range(tubes)), key=abs, reverse=True)
        bundle((tall / 2 * math.sin(math.radians(turn)) for turn in turns), outline=False)
        hidden = ' display="none"' if phase else ""
        spinning.append(f'<g id="frame{phase+1}"{hidden}>{"".join(w.layer)}</g>')
    w.layer = resting
    w.moves("mcBarrel", ' data-states="animOff animOn"', 'data-on="animOff"', f'<g id="mcSpinning" data-on="animOn" display="none">{"".join(spinning)}</g>')


def revolver(w, x, y, e, drum=38, bore=17):
    """Grenade launcher: a drum and a short fat barrel."""
    w.tube(x + 20, y, e, y, bore)
    w.tube(e - 10, y, e, y, bore + 8)
    w.tube(x - 2, y, x + 30, y, drum, c=5)
    for k in (-.27, .03, .3):
        w.line([(x + 9, y + drum * k), (x + 22, y + drum * k)], 6.5)


def nozzle(w, x, y, e, tanks=2, glow=FIRE):
    """Flame thrower: tanks, a perforated pipe and a pilot flame."""
    for i in range(tanks):
        w.tube(4 + i * 5, 2 - i * 11, 42 - i * 3, 2 - i * 11, 14, ramp=STEEL if i else DARK, c=4)
    w.tube(x - 4, y, e - 18, y, 8, ramp=DARK, rimmed=False)
    w.tube(x + 6, y, e - 30, y, 17)
    w.slots(x + 11, y - 3.5, e - x - 46, 7, 3)
    flame(w, e - 12, y, 15, glow)
    w.block([(e - 26, y - 6), (e - 11, y - 12), (e - 11, y + 12), (e - 26, y + 6)], STEEL, 2, rimmed=True)
    w.hose(f"M34 {n(2-tanks*5)}C{x+18} {n(-2-tanks*5)} {x+14} {y-18} {x+16} {y-8}", 4)


def rails(w, x, y, e, gap=11, clamps=2, glow=COOL):
    """Laser: light between two rails."""
    w.tube(x - 2, y, e - 8, y, gap, ramp=glow, rimmed=False)
    for k in (-1, 1):
        near, far = y + k * gap * .5, y + k * (gap * .5 + 10)
        w.block([(x - 4, near), (e - 6, near), (e, near + k * 2), (e - 14, far), (x - 4, far)], STEEL, 1, rimmed=k < 0)
    for i in range(clamps):
        at = x + 16 + i * (e - x - 36) / max(clamps - 1, 1)
        w.tube(at, y, at + 7, y, gap + 26, ramp=DARK, rimmed=False, c=1)


def dish(w, x, y, e, glow=COOL):
    """Beam: a mirror and a needle."""
    r = (e - x) * .62
    cx = x + 12 + r
    w.tube(x - 4, y, x + 18, y, 16, ramp=DARK, rimmed=False)
    w.tube(x + 14, y, e - 6, y, 6)
    w.block(arch(cx, y, r + 5, r - 4, 112, 248, 6), STEEL, 1, rimmed=True)
    orb(w, e - 6, y, 8, glow)


def coil(w, x, y, e, rings=4, tall=38, glow=COOL):
    """Tesla: shrinking rings around a rod of light, a ball at the end."""
    step = (e - x - 16) / rings
    w.tube(x - 4, y, e - 10, y, 10, ramp=glow, rimmed=False)
    for i in range(rings):
        w.tube(x + 4 + i * step, y, x + 4 + (i + .68) * step, y, tall * (1 - .6 * i / rings), c=2)
    orb(w, e - 8, y, 9, glow)


def mortar(w, x, y, e, tubes=3, lean=.55, bore=15):
    """Artillery: tubes that look at the sky. Here e is how far they reach upwards."""
    ends = []
    for i in range(tubes):
        foot = (x - 26 + i * (bore + 3), y + 6 - i * 3)
        reach = e * (1 - .14 * i)
        head = (foot[0] + reach * lean, foot[1] - reach)
        near = (foot[0] + reach * lean * .78, foot[1] - reach * .78)
        w.tube(*foot, *head, bore)
        w.tube(*near, *head, bore + 6)
        ends.append(head)
    return ends


def missile(w, x, y, e, size=24):
    """One of them is enough."""
    y -= 12
    w.block([(4, y + 6), (e - 30, y + 6), (e - 36, y + 18), (4, y + 18)], DARK)
    for k in (-1, 1):
        w.block([(8, y), (-8, y + k * size * .95), (8, y + k * size * .95), (30, y)], RED, 1)
    w.tube(2, y, e - 24, y, size)
    w.tube(e - 44, y, e - 36, y, size, ramp=RED, rimmed=False)
    w.block([(e - 26, y - size / 2), (e - 12, y - size * .36), (e, y), (e - 12, y + size * .36), (e - 26, y + size / 2)], RED, 1)
    return [(e, y)]


# ---- melee

def teeth(points, reach=5, pitch=9, slant=.5):
    """An outline that bites: triangles along every edge."""
    out = []
    for a, b in zip(points, points[1:] + points[:1]):
        l = math.dist(a, b)
        ux, uy = (b[0] - a[0]) / l, (b[1] - a[1]) / l
        k = max(1, round(l / pitch))
        for i in range(k):
            f, g = l * i / k, l * (i + slant) / k
            out += [(a[0] + ux * f, a[1] + uy * f), (a[0] + ux * g + uy * reach, a[1] + uy * g - ux * reach)]
    return out


def chainsaw(w, x, y, e, tall=22):
    bar = lambda k: [(x, y - k), (e - 14 - k * .4, y - k), (e - 14 + k * .6, y), (e - 14 - k * .4, y + k), (x, y + k)]
    w.block(teeth(bar(tall / 2), 7, 11, .75), STEEL, 0, 0, 0)
    w.block(bar(tall / 2 - 1), DARK, 0, 0, 0, line=2)
    w.block(bar(tall / 2 - 5), STEEL, 0, .5, 0, line=2)


def buzz(w, x, y, e, r=25):
    """A disc on an arm, under a guard."""
    cx = e - r
    w.block([(x - 6, y - 8), (cx, y - 6), (cx, y + 6), (x - 6, y + 8)], DARK)
    w.block(teeth(icons.ngon(cx, y, r * .84, 12), r * .2, 20, .15), STEEL, 0, .5, .25)
    w.disc(cx, y, r * .42, DARK, False)
    w.disc(cx, y, r * .2)


def hammer(w, x, y, e, tall=54, wide=32, studs=0, hot=False):
    w.tube(x - 6, y, e - wide + 4, y, 11, ramp=DARK)
    for k in (-1, 1):
        for i in range(studs):
            at = e - wide + (i + .5) * wide / studs
            w.block([(at - 7, y + k * tall * .4), (at + 7, y + k * tall * .4), (at, y + k * (tall * .5 + 11))], STEEL, 0, .5, 0)
        w.block([(e - wide + 3, y), (e - 3, y), (e, y + k * tall * .3), (e, y + k * tall / 2), (e - wide, y + k * tall / 2), (e - wide, y + k * tall * .3)], STEEL, 2, .5, .3, rimmed=k < 0)
    w.block(slab(e - wide - 3, y - tall * .2, e + 1, y + tall * .2), DARK, 2)
    for i in range(3 if hot else 0):
        at = e - wide + 5 + i * 9
        w.glow(slab(at, y - 7, at + 5, y + 7))


def drill(w, x, y, e, tall=40, turns=4):
    w.tube(x - 4, y, x + 10, y, tall + 6, ramp=DARK, c=3)
    cone = [(x + 10, y - tall / 2), (e, y), (x + 10, y + tall / 2)]
    w.block(cone, STEEL, 1, rimmed=True)
    for i in range(turns):
        f, g = i / turns, (i + .55) / turns
        w.line([(x + 11 + (e - x - 12) * f, y - tall / 2 * (1 - f) + 1), (x + 11 + (e - x - 12) * g, y + tall / 2 * (1 - g) - 1)], 3.4)


def claw(w, x, y, e, fingers=2, gape=20, outline=True):
    """Jaws on a wrist."""
    l = e - x - 6
    hook = [(0, .1), (.1, .95), (.38, 1.3), (.72, 1.1), (1, .3), (.66, .55), (.36, .56), (.24, .1)]
    w.tube(x - 6, y, x + 8, y, 18, ramp=DARK, outline=outline)
    if fingers > 2:
        w.block([(x + 4, y - 6), (e - 4, y), (x + 4, y + 6)], STEEL, 1, rimmed=True, outline=outline)
    for k in (-1, 1):
        w.block([(x + 4 + a * l, y + k * b * gape) for a, b in hook], STEEL, 1, rimmed=k < 0, outline=outline)
    w.disc(x + 8, y, 9, outline=outline)


def tentacle(w, x, y, e, links=15, thick=19):
    """Jaws on an arm of many links, which swing one after the other."""
    wrist, arm = e - 40, []
    for i in range(links, 0, -1):  # the shoulder on top
        w.layer = []
        at, half = x + (wrist - x) * i / links, thick / 2 - i * .3
        if i == links:
            claw(w, wrist, y, e, gape=17, outline=False)
        else:
            w.tube(at - 3, y, at + 3, y, 2 * half, 2 * half - 2, line=2, outline=False)
        arm.append(f'<g id="mc{i}">{"".join(w.layer)}</g>')
    w.reach = e + 3
    w.child("mcArm")
    w.layer += arm


def axe(w, x, y, e, tall=66, edge=STEEL[::-1]):
    """Two moons on a pole, each with an edge of light."""
    w.tube(x - 6, y, e - 8, y, 9, ramp=DARK)
    for k in (-1, 1):
        outside = [(e - 46, y + k * tall * .45), (e - 24, y + k * tall * .5), (e - 6, y + k * tall * .34), (e, y + k * 7)]
        inside = [(e - 7, y + k * 7), (e - 13, y + k * tall * .28), (e - 27, y + k * tall * .41)]
        w.block([(e - 36, y + k * 6)] + outside + [(e - 16, y + k * 6)], STEEL, 1, .5, .2)
        w.block(outside + inside, (edge[1],) * 3, 0, 0, 0, line=2.4)
    w.disc(e - 26, y, 8)


def wand(w, x, y, e, glow=FIRE):
    w.tube(x - 6, y, e - 24, y, 9, ramp=DARK)
    for k in (-1, 1):
        w.block([(e - 34, y), (e - 30, y + k * 17), (e - 12, y + k * 21), (e + 2, y + k * 14), (e - 16, y + k * 11), (e - 24, y)], STEEL, 1, rimmed=k < 0)
    orb(w, e - 12, y, 8, glow)


MELEE = chainsaw, buzz, hammer, drill, claw, axe, wand


def blade(*numbers):
    w = Item(parts.sword(*numbers))
    w.strike(w.contour[0])
    return w


# ---- drones: something that lifts, something that bites

POD = [(8, 38), (14, 22), (34, 14), (60, 16), (82, 34), (56, 38), (40, 42)]
EGG = [(10, 42), (10, 22), (28, 8), (56, 8), (76, 22), (82, 36), (54, 40)]
DART = [(-2, 26), (34, 16), (62, 18), (92, 37), (58, 39), (30, 42)]


def drone(lift, gift, hull=POD):
    w = Item(mcCenter=(44, 36))
    w.weight = 5.6
    lift(w)
    w.muzzles([gift(w)])
    w.block([(16, 38), (78, 34), (70, 50), (54, 56), (26, 54)], DARK)
    shell = w.plate(hull, 2)
    w.stripe(shell, (36, 0), (28, 56), 7)
    w.layer = w.metal
    w.glow([(58, 40), (79, 37), (71, 48), (54, 50)])
    w.slots(26, 45, 18, 5, 3)
    return w


def rotors(w, masts=((14, 2), (70, 0))):
    for x, y in masts:
        w.tube(x + (44 - x) * .4, 24, x, y + 2, 6, ramp=DARK, rimmed=False)
        w.block([(x - 27, y - 5), (x + 27, y - 5), (x + 20, y + 4), (x - 20, y + 4)], STEEL, 1, .5, .25)
        w.tube(x, y - 8, x, y + 7, 10, ramp=DARK, rimmed=False)


def three_rotors(w):
    rotors(w, ((4, 10), (84, 8), (44, -8)))


def jet(w):
    flame(w, 2, 38, 16, turn=180)
    w.tube(0, 38, 24, 36, 17, 20)
    w.block([(14, 26), (-8, 0), (10, 0), (44, 20)], STEEL, 1, .5, rimmed=True)


def blimp(w):
    for x in (22, 62):
        for color, width in ((INK, 5), (STEEL[0], 1.8)):
            w.line([(x, 28), (x + (42 - x) * .2, -8)], width, color)
    for k in (-1, 1):
        w.block([(8, -26), (-14, -26 + k * 20), (6, -26 + k * 20), (24, -26 + k * 8)], RED, 1)
    w.block([(0, -26), (14, -42), (42, -48), (72, -42), (88, -26), (72, -12), (42, -6), (14, -12)], STEEL, 2, .4, .3, rimmed=True)
    w.line([(30, -45), (27, -27), (30, -9)], 2)
    w.line([(56, -45), (59, -27), (56, -9)], 2)


def wings(w):
    for x, y in ((-12, -10), (16, -26)):
        w.block([(40, 24), (x + 4, y + 14), (x, y + 4), (x + 8, y - 4), (x + 24, y), (52, 20)], COOL[::-1], 2, .4, .3)
        w.line([(44, 20), (x + 10, y + 6)], 1.8)


def saucer(w):
    for i, k in enumerate((24, 14)):
        w.block([(44 - k, 58 + i * 9), (44 + k, 58 + i * 9), (44 + k - 6, 66 + i * 9), (44 - k + 6, 66 + i * 9)], COOL[::-1], 1)
    w.block([(-14, 42), (4, 33), (84, 33), (102, 42), (78, 57), (10, 57)], STEEL, 2, .4, rimmed=True)


def gun(w):
    w.tube(30, 58, 84, 58, 10)
    w.tube(70, 58, 86, 58, 16)
    return 86, 58


def bombs(w):
    for x in (30, 54):
        w.block([(x - 9, 48), (x + 9, 48), (x + 9, 64), (x, 76), (x - 9, 64)], RED, 2)
    return 54, 74


def lens(w):
    w.tube(60, 50, 84, 54, 15, ramp=DARK)
    orb(w, 88, 54, 10, RED[::-1])
    return 96, 54


def sting(w):
    w.block([(50, 44), (70, 46), (86, 60), (98, 82), (74, 72), (54, 56)], STEEL, 1, .5, rimmed=True)
    return 98, 82


def spanner(w):
    w.tube(44, 48, 74, 66, 10, ramp=DARK)
    w.block([(66, 58), (80, 54), (88, 60), (78, 64), (80, 71), (88, 74), (96, 68), (95, 80), (84, 86), (70, 80)], STEEL, 1, .5, rimmed=True)
    return 92, 72


def buzzer(w):
    buzz(w, 40, 58, 102, 19)
    return 102, 58


# ---- shields, teleports, charge engines, harpoons

def shield(spread, walls=1, spikes=0, glow=COOL):
    """A fist that holds up a wall of light."""
    w = Item()
    x, y = 10, 50
    for i in range(walls):
        r, half = 52 + i * 19, spread * (1 - .22 * i)
        pane = arch(x, y, r + 7, r - 7, -half, half, 7)
        for k in range(spikes):
            a = math.radians((k / max(spikes - 1, 1) - .5) * half * 1.7)
            w.block(around(x, y, (r, a - .11), (r + 18, a), (r, a + .11)), STEEL, 1)
        w.block(pane, glow[::-1], 1, 0, 0)
        w.add(P(d(arch(x, y, r + 5.5, r, -half * .96, half * .5, 7)), glow[2]) + P(d(arch(x, y, r + 1, r - 6, half * .4, half * .98, 4)), glow[0]))
        for k in (-.5, 0, .5):
            a = math.radians(half * k)
            w.line(around(x, y, (r - 7, a), (r + 7, a)), 2.4)
    for k in (-1, 1):
        a = math.radians(spread * .62 * k)
        w.block(along((x + 4, y + 8 * k), *around(x, y, (50, a)), (0, 5, 5), (1, 3, 3)), DARK, 1)
    w.plate([(-6, y - 14), (8, y - 22), (28, y - 14), (34, y), (28, y + 14), (8, y + 22), (-6, y + 14)], 2)
    w.layer = w.metal
    w.disc(12, y, 10, hub=False)
    orb(w, 12, y, 6, glow)
    return w


def whirl(x, y, r, wide, start=0, turns=1.6, k=16):
    """A band that winds inwards and thins out."""
    places = [(r * (1 - i / k), start + i * math.tau * turns / k) for i in range(k + 1)]
    return around(x, y, *places, *((q * (1 - wide * min(1, (r - q) * 4 / r)), a) for q, a in places[-2:0:-1]))


def teleport(r, prongs=0, glow=COOL):
    """A gate on a plinth, with a whirl inside."""
    w = Item()
    x, y = 50, 84 - r
    for i in range(prongs):
        a = math.radians(-90 + (i - (prongs - 1) / 2) * 52)
        w.block(around(x, y, (r + 4, a - .2), (r + 22, a - .05), (r + 22, a + .05), (r + 4, a + .2)), STEEL, 1, rimmed=True)
    w.block(arch(x, y, r + 9, r - 1, 125, 415, 12), STEEL, 1, .3, .3)
    w.add(f'<circle cx="{x}" cy="{n(y)}" r="{r}" fill="{glow[0]}" stroke="{INK}" stroke-width="3"/>')
    for wide, start, color in ((.3, 0, glow[1]), (.14, -.5, glow[2])):
        w.add(P(d(whirl(x, y, r * .9, wide, start)), color))
    w.block([(0, 92), (100, 92), (94, 101), (6, 101)], DARK, 1)
    w.plate([(4, 92), (18, 79), (82, 79), (96, 92)], 2, shade=.3)
    w.layer = w.metal
    for at in (30, 50, 70):
        w.glow([(at - 5, 84), (at + 5, 84), (at + 6, 89), (at - 6, 89)], hot=glow)
    return w


def engine(nozzles=1, bore=30, fins=0, glow=FIRE):
    """What throws a mech at its enemy: fire behind, a bumper in front."""
    w = Item()
    for i in range(nozzles):
        y = 36 + (i - (nozzles - 1) / 2) * (bore + 4)
        flame(w, 10, y, bore * .8, glow, 180)
        w.block([(6, y - bore / 2), (24, y - bore * .32), (24, y + bore * .32), (6, y + bore / 2)], STEEL, 1, rimmed=True)
    tall = nozzles * (bore + 4) / 2 + 3
    for k in (-1, 1)[:fins]:
        w.block([(40, 36), (22, 36 + k * (tall + 20)), (44, 36 + k * (tall + 20)), (74, 36 + k * tall * .6)], STEEL, 1, rimmed=k < 0)
    w.block([(70, 36 - tall), (86, 36 - tall - 3), (94, 36 - tall * .5), (94, 36 + tall * .5), (86, 36 + tall + 3), (70, 36 + tall)], DARK, 2)
    w.plate([(20, 36 - tall * .7), (34, 36 - tall), (76, 36 - tall), (80, 36), (76, 36 + tall), (34, 36 + tall), (20, 36 + tall * .7)], 2)
    w.layer = w.metal
    w.slots(34, 36 - tall * .4, 18, tall * .55, 3, lean=3)
    w.disc(66, 36 + tall * .2, 8)
    return w


def harpoon(e, barbs=1, hot=None):
    """A barbed head, a shaft, and a drum of chain."""
    w = Item()
    y = 30
    w.tube(30, y, e - 16, y, 9)
    for i in range(barbs):
        at = e - i * 19
        w.block([(at, y), (at - 20, y - 13), (at - 34, y - 18), (at - 24, y - 5), (at - 24, y + 5), (at - 34, y + 18), (at - 20, y + 13)], STEEL, 1, .45, .3, rimmed=True)
    if hot:
        w.add(P(d([(e - 3, y), (e - 20, y - 10), (e - 14, y)]), hot[1]) + P(d([(e - 3, y), (e - 20, y + 10), (e - 14, y)]), hot[0]))
    w.tube(46, y, 60, y, 24, ramp=DARK)
    w.disc(16, 48, 17, DARK, False)
    w.plate([(-4, 22), (14, 10), (44, 12), (52, 26), (48, 40), (-2, 40)], 2)
    w.layer = w.metal
    w.disc(16, 50, 13, hub=False)
    for r in (9, 5.5):
        w.add(f'<circle cx="16" cy="50" r="{r}" fill="none" stroke="{INK}" stroke-width="1.8"/>')
    w.slots(16, 18, 20, 8, 3, lean=3)
    return w


# ---- modules: a device on a plug; its rank shows in the device and in the lamps

def module(device, rank):
    w = Item()
    device(w, rank)
    w.layer = w.metal
    for x in range(14, 58, 10):
        w.block(slab(x, 66, x + 6, 76), GOLD, 0)
    w.block([(4, 56), (66, 56), (62, 69), (8, 69)], DARK, 2)
    for i in range(3):
        x = 23 + i * 12
        w.add(f'<circle cx="{x}" cy="62" r="3.4" fill="{"#FFC94D" if i < rank else DARK[2]}" stroke="{INK}" stroke-width="2"/>')
    return w


def armour(w, rank):
    """Slabs, one more for every rank."""
    for i in range(rank + 1):
        x, y = 10 + i * 9, 24 - i * 8 + (3 - rank) * 4
        w.block([(x, y), (x + 14, y - 8), (x + 28, y - 4), (x + 28, 60), (x, 60)], GOLD if i == 3 else STEEL, 3, rimmed=True)
        w.bolts([(x + 7, y + 6), (x + 7, 48)])


def resistance(sign, field):
    """A shield that bears what it stops."""
    def device(w, rank):
        for k in (-1, 1)[:2 * (rank > 1)]:
            w.block([(35 + k * 20, 16), (35 + k * 42, 2), (35 + k * 38, 30), (35 + k * 20, 44)], GOLD if rank > 2 else STEEL, 1, rimmed=k > 0)
        w.block([(35, -10), (64, -1), (61, 34), (35, 60), (9, 34), (6, -1)], GOLD if rank > 2 else STEEL, 3, rimmed=True)
        w.block([(35, -3), (57, 4), (55, 31), (35, 51), (15, 31), (13, 4)], field, 2, outline=False)
        w.add(f'<g transform="translate(14 0) scale(1.05)">{sign()}</g>')
    return device


PHYSICAL = resistance(icons.physical, ("#8C7448", "#655231", "#443620"))
EXPLOSIVE = resistance(icons.explosive, ("#A33A2A", "#7A2620", "#4E191A"))
ELECTRIC = resistance(icons.electric, ("#2A6E9E", "#1A4F76", "#103350"))


def furnace(w, rank):
    """Pipes over fire doors."""
    for i in range(rank + 1):
        x, high = 35 + (i - rank / 2) * 15, -5 * rank - 5 * (i % 2)
        w.tube(x, 22, x, high, 11)
        w.tube(x, high + 6, x, high - 3, 16)
    w.block([(6, 14), (64, 14), (68, 22), (64, 60), (6, 60), (2, 22)], RED, 4, rimmed=True)
    for i in range(rank):
        x = 35 + (i - (rank - 1) / 2) * 16
        w.glow(slab(x - 6, 26, x + 6, 49))


def cooler(w, rank):
    """A fan between fins of ice."""
    for i in range(rank * 2 + 1):
        x = 35 + (i - rank) * (52 / (rank * 2 + 1))
        tip = -2 - rank * 4 - (i % 2) * 7
        w.block([(x - 4, 30), (x - 4, tip + 7), (x, tip), (x + 4, tip + 7), (x + 4, 30)], COOL[::-1], 1)
    w.block(slab(4, 12, 66, 60), STEEL, 5, rimmed=True)
    w.disc(35, 36, 20, DARK, False, outline=False, rimmed=False)
    for i in range(5):
        a = i * math.tau / 5
        w.add(P(d(around(35, 36, (4, a), (17, a - .1), (17.5, a + .5), (6, a + .7))), COOL[1] if i % 2 else COOL[2]))
    w.disc(35, 36, 5, hub=False)


def battery(w, rank):
    """Cells of light."""
    for i in range(rank):
        x = 35 + (i - (rank - 1) / 2) * 22
        y = -2 - 6 * rank + 6 * abs(i - (rank - 1) / 2)
        w.tube(x, y - 6, x, y + 4, 9)
        w.block(slab(x - 10, y, x + 10, 60), DARK, 3, rimmed=True)
        for j in range(3):
            high = y + 9 + j * (44 - y) / 3
            w.add(P(d(cham(slab(x - 5, high, x + 5, high + (36 - y) / 3 - 3), 1)), COOL[2 - j]))


def dynamo(w, rank):
    """A captive star between horns; it fills what was spent."""
    for k in (-1, 1):
        for i in range(rank):
            w.block([(35 + k * 12, 58), (35 + k * (28 + i * 5), 44 - i * 14), (35 + k * (24 + i * 2), 20 - i * 14), (35 + k * (20 + i * 3), 40 - i * 14)], STEEL, 1, rimmed=k > 0)
    r = 11 + rank * 3
    orb(w, 35, 44 - r, r, ACID)
    w.tube(35, 48, 35, 60, 44, 52, ramp=STEEL, rimmed=False)


def ammunition(w, rank):
    """Shells, and rockets behind them."""
    for i in range(rank):
        x = 35 + (i - (rank - 1) / 2) * 20
        w.block([(x - 9, 50), (x - 9, 2), (x, -16), (x + 9, 2), (x + 9, 50)], RED, 1, rimmed=True)
    for i in range(rank + 2):
        x = 35 + (i - (rank + 1) / 2) * (52 / (rank + 2))
        w.block([(x - 6, 60), (x - 6, 24), (x, 14), (x + 6, 24), (x + 6, 60)], GOLD, 1, .4)
        w.line([(x - 5, 28), (x + 5, 28)], 2)


# ---- kits: used once, so each has a handle to grab

ICE = ("#3E9FC8", "#9FDDF2", "#F2FDFF")


def kit(shape, *numbers):
    w = Item()
    shape(w, *numbers)
    return w


def handle(w, x, y, wide, tall=13):
    half = [(0, -tall - 4), (wide * .8 + 4, -tall - 4), (wide + 4, 4), (wide - 4, 4), (wide * .8 - 4, 4 - tall), (0, 4 - tall)]
    w.block([(x + a, y + b) for a, b in both(half)], DARK, 2, .5, .3)


def toolbox(w, trays=1):
    handle(w, 35, 16 - trays * 6, 16)
    for i in range(trays):
        w.block(slab(6 + i * 7, 14 - i * 11, 64 - i * 7, 34), GOLD if i else RED, 2, rimmed=True)
    w.block(slab(0, 22, 70, 68), RED, 4, rimmed=True)
    w.block(slab(12, 16, 20, 30), STEEL, 1)
    w.block(slab(50, 16, 58, 30), STEEL, 1)
    w.add(f'<circle cx="35" cy="47" r="17" fill="#FFF3D9" stroke="{INK}" stroke-width="3"/>' + P("M29.5 35H40.5V41.5H47V52.5H40.5V59H29.5V52.5H23V41.5H29.5Z", "#5FA32B"))


def canister(w, glow, sign):
    handle(w, 35, 6, 12, 12)
    w.tube(35, 12, 35, 0, 18, ramp=DARK)
    w.block([(10, 18), (20, 9), (50, 9), (60, 18), (60, 62), (52, 70), (18, 70), (10, 62)], STEEL, 2, rimmed=True)
    w.block(slab(17, 22, 53, 60), glow[::-1], 3, outline=False)
    w.add(f'<g transform="translate(17 23) scale(.9)">{sign()}</g>')


def frost():
    """A snow star."""
    star = ""
    for a in (i * math.pi / 3 + .52 for i in range(6)):
        star += d(around(20, 20, (0, a), (17, a)), False) + d(around(20, 20, (15, a - .36), (10, a), (15, a + .36)), False)
    return stroke(star, INK, 6.4) + stroke(star, ICE[2], 3)


def ammo_can(w):
    for i in range(5):
        x = 15 + i * 10
        w.block([(x - 5, 40), (x - 5, 8), (x, -3), (x + 5, 8), (x + 5, 40)], GOLD, 1, .4)
    w.block([(0, 24), (70, 24), (66, 68), (4, 68)], ("#A9B56B", "#74803F", "#454F27"), 3, rimmed=True)
    w.block(slab(-3, 22, 73, 31), DARK, 2)
    w.add(f'<g transform="translate(16 31) scale(.95)">{icons.physical()}</g>')


def bucket(w):
    """The paint takes the colour that it will give."""
    handle(w, 35, 22, 29, 30)
    w.block([(6, 24), (64, 24), (58, 70), (12, 70)], STEEL, 3, rimmed=True)
    w.plate([(2, 14), (68, 14), (68, 30), (60, 32), (58, 50), (49, 50), (47, 34), (34, 34), (32, 42), (24, 42), (22, 34), (2, 30)], 3, .3, .3, step=0)
    w.layer = w.metal
    for x, color in ((20, "#E2402A"), (33, "#FFC94D"), (46, "#2FB4F0")):
        w.add(f'<circle cx="{x}" cy="60" r="4.6" fill="{color}" stroke="{INK}" stroke-width="2"/>')


def crystal(w):
    """Power in its raw form."""
    for x, lean, tall in ((20, -9, 44), (50, 10, 50), (35, 0, 66)):
        w.block([(x - 10, 60), (x - 11 + lean * .7, 66 - tall * .8), (x + lean, 60 - tall), (x + 11 + lean * .7, 66 - tall * .8), (x + 10, 60)], GOLD, 0, .5, .25, rimmed=True)
        w.line([(x + lean, 60 - tall), (x + 2, 58)], 1.6)
    for k in (-1, 1):
        w.block([(35 + k * 8, 70), (35 + k * 33, 60), (35 + k * 38, 40), (35 + k * 25, 54), (35 + k * 6, 56)], STEEL, 1, rimmed=k > 0)


def cycle(w):
    """Old steel runs into gold, and round again."""
    for turn, ramp in ((20, STEEL), (200, GOLD)):
        end = math.radians(turn + 96)
        band = arch(35, 35, 38, 24, turn, turn + 96, 5)
        head = around(35, 35, (48, end), (33, end + .85), (15, end))
        w.block(band[:5] + head + band[5:], ramp, 0, .4, .3, rimmed=True)
    orb(w, 35, 35, 12, VOLT)


# ---- hats: the seat is at (0, 0)

def hard_hat(w):
    w.block([(-20, -2), (-18, -16), (-6, -25), (8, -25), (18, -15), (20, -2)], GOLD, 2, rimmed=True)
    w.block(slab(-22, -5, 30, 2), GOLD, 2, .5)
    w.line([(-3, -24), (-2, -6)], 2.6)
    w.glow([(12, -18), (22, -18), (22, -9), (14, -9)])


def top_hat(w):
    w.block([(-14, 0), (-17, -32), (17, -32), (14, 0)], DARK, 2, .3, .3, rimmed=True)
    w.block([(-14.5, -5), (-15.5, -13), (15.5, -13), (14.5, -5)], RED, 0, 0, .4, line=2)
    w.block([(-26, -5), (26, -5), (22, 2), (-22, 2)], DARK, 2, .5, rimmed=True)


def horns(w, straight=False):
    """From the side, or as one sees it from the front."""
    if straight:
        for k in (-1, 1):
            w.block([(k * 12, -12), (k * 26, -16), (k * 32, -36), (k * 38, -18), (k * 30, -5), (k * 14, -3)], BONE, 1, .4, .3)
    w.block([(-19, 0), (-17, -15), (-6, -24), (6, -24), (17, -15), (19, 0)], STEEL, 2, rimmed=True)
    w.block(slab(-20, -7, 20, 2), GOLD, 1)
    if straight:
        w.line([(0, -23), (0, -8)], 3)
    else:
        w.block([(-6, -4), (-4, -14), (10, -15), (22, -21), (30, -40), (33, -19), (21, -7), (6, -3)], BONE, 1, .4, .3, rimmed=True)
        w.disc(-3, -9, 6, hub=False)


def ranger(w):
    w.block([(-14, -2), (-15, -20), (-6, -25), (0, -21), (7, -25), (15, -19), (14, -2)], ("#C98A4E", "#8E5A30", "#5B371F"), 2, rimmed=True)
    w.block([(-32, -9), (-18, -5), (18, -5), (32, -9), (24, 2), (-24, 2)], ("#C98A4E", "#8E5A30", "#5B371F"), 2, .4, rimmed=True)


def crown(w):
    w.block([(-18, 2), (-22, -20), (-10, -11), (0, -26), (10, -11), (22, -20), (18, 2)], GOLD, 1, .3, .3, rimmed=True)
    for x, y, color in ((-22, -21, COOL[1]), (0, -27, "#E2402A"), (22, -21, COOL[1])):
        w.silhouette((x, y, 3.5))
        w.add(f'<circle cx="{x}" cy="{y}" r="3.6" fill="{color}" stroke="{INK}" stroke-width="2.4"/>')
    w.line([(-17, -4), (17, -4)], 2.4)


def cone(w):
    w.block([(-14, -2), (-4, -36), (4, -36), (14, -2)], FIRE[::-1], 1, 0, .3)
    w.block([(-8.7, -20), (-6.3, -28), (6.3, -28), (8.7, -20)], BONE, 0, 0, .4, line=2)
    w.block(slab(-22, -4, 22, 2), FIRE[::-1], 1, 0, .4)


def hat(shape):
    w = Item(seated=True)
    w.weight = 5.6
    shape(w)
    return w


# ---- loot boxes: the middle of the base is at (0, 0); half outlines, mirrored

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
BOXES |= {str(900 + i): (GABLE, ramp, trim, (.8,), badge(icons.crown)) for i, (ramp, trim) in enumerate(
    ((DARK, STEEL), (WOOD, GOLD), (STEEL, NAVY), (GOLD, COAL), (RED, GOLD), (PLUM, GOLD)))}


# ---- whole mechs

def pieces(color, torso, leg, sides=(), tops=(), hat=None, far_leg=None):
    """What moves by itself in a mech, from back to front. Every part hangs with its own anchor on one of the torso's.
    Odd weapons are near, even ones far."""
    def hang(part, anchor, dark=0):
        if not part:
            return ""
        (x, y), (px, py) = torso.anchors[anchor], part.anchors.get("mcTorso", (0, 0))
        return f'<g transform="translate({n(x-px)} {n(y-py)})">{part.body(color, dark=dark)}</g>'
    sides, tops = [*sides, None, None, None, None], [*tops, None, None]
    return dict(
        farArms=hang(sides[1], "mcSide2", .4) + hang(sides[3], "mcSide4", .4) + hang(tops[1], "mcTop2", .4),
        farLeg=hang(far_leg or leg, "mcLeg2", .4),
        torso=torso.body(color) + hang(hat, "mcHat") + hang(tops[0], "mcTop1"),
        leg=hang(leg, "mcLeg1"),
        arms=hang(sides[0], "mcSide1") + hang(sides[2], "mcSide3"))


def mech(*parts):
    return "".join(pieces(*parts).values())


def ground(torso, leg):
    """How deep the soles stand below the torso's origin."""
    x, y, w, h = leg.view()
    return torso.anchors["mcLeg1"][1] - leg.anchors["mcTorso"][1] + y + h


# ---- the catalogue

SIDES = dict(
    cannon1=partial(parts.cannon, 96, 9, 0, 0),
    cannon2=partial(parts.cannon, 112, 11, 1, 18),
    cannon3=parts.cannon,
    cannon4=partial(parts.cannon, 136, 11, 2, 16, 2),
    cannon5=partial(side, barrel, 116, SLAB, bore=22, rings=0, muzzle=38),
    shotgun1=partial(side, pump, 86, barrels=1, bell=12),
    shotgun2=partial(side, pump, 98),
    shotgun3=partial(side, pump, 112, SLAB, barrels=3, bell=10),
    machineGun1=partial(side, gatling, 108),
    machineGun2=partial(side, gatling, 118, ROUND, tubes=4),
    machineGun3=partial(side, gatling, 130, SPUR, tubes=5, rounds=5),
    rocketLauncher1=partial(parts.rockets, 1, 24),
    rocketLauncher2=partial(parts.rockets, 2),
    rocketLauncher3=parts.rockets,
    rocketLauncher4=partial(parts.rockets, 4, 14),
    rocketLauncher5=partial(side, missile, 112),
    rocketLauncher6=partial(side, missile, 128, WEDGE, size=30),
    rocketLauncher7=partial(side, mortar, 46, BOX, tubes=1, bore=22),
    rocketLauncher8=partial(side, mortar, 50, SLAB),
    rocketLauncher9=partial(side, mortar, 62, SPUR, tubes=2, bore=22),
    grenadeLauncher1=partial(side, revolver, 90),
    grenadeLauncher2=partial(side, revolver, 100, WEDGE, drum=44, bore=20),
    grenadeLauncher3=partial(side, revolver, 112, SPUR, drum=50, bore=24),
    flameThrower1=partial(side, nozzle, 104, tanks=1),
    flameThrower2=partial(side, nozzle, 112, glow=COOL),
    flameThrower3=partial(side, nozzle, 122, WEDGE, glow=ACID),
    flameThrower4=partial(side, nozzle, 130, SPUR, tanks=3, glow=VOLT),
    laser1=partial(side, rails, 106, gap=9),
    laser2=partial(side, rails, 122, SLAB),
    laser3=partial(side, rails, 130, WEDGE, gap=15, clamps=3, glow=RED[::-1]),
    laser4=partial(side, dish, 94, ROUND),
    laser5=partial(side, dish, 106, SPUR, glow=RED[::-1]),
    blaster1=partial(parts.energy, 1, 18),
    blaster2=parts.energy,
    blaster3=partial(parts.energy, 4, 30, ACID),
    blaster4=partial(side, coil, 100, ROUND),
    blaster5=partial(side, coil, 120, SPUR, rings=5, tall=48, glow=VOLT),
    sword1=partial(blade, 96, 14, 0, ("#8F8984", "#D3CCC0")),
    sword2=partial(blade, 116, 18, 1),
    sword3=blade,
    sword4=partial(blade, 142, 0, 5, ("#1674C9", "#9BE6FF")),
    sword5=partial(side, chainsaw, 126),
    axe1=partial(side, buzz, 106, ROUND),
    axe2=partial(side, buzz, 122, SPUR, r=33),
    axe3=partial(side, axe, 118, WEDGE, edge=FIRE),
    hammer1=partial(side, hammer, 100),
    hammer2=partial(side, hammer, 114, ROUND, tall=68, wide=36, studs=2, hot=True),
    hand1=partial(side, claw, 104),
    hand2=partial(side, tentacle, 142, SPUR),
    hand3=partial(side, drill, 104),
    hand4=partial(side, drill, 122, ROUND, tall=50, turns=5),
    wand1=partial(side, wand, 122))

TOPS = dict(
    cannon11=parts.topgun,
    cannon12=partial(top, barrel, 104, bore=9, muzzle=16),
    cannon13=partial(top, barrel, 118, HOOD, bore=15, rings=0, muzzle=26),
    machineGun11=partial(top, gatling, 106, rounds=0),
    machineGun12=partial(top, gatling, 118, PRONG, tubes=4, rounds=0),
    rocketLauncher11=partial(top_pod, 1, 22),
    rocketLauncher12=partial(top_pod, 2, 15),
    rocketLauncher13=partial(top, missile, 112, size=20),
    rocketLauncher14=partial(top, mortar, 46, HOOD),
    grenadeLauncher11=partial(top, revolver, 98, HOOD, drum=34),
    laser11=partial(top, rails, 110),
    laser12=partial(top, rails, 120, PRONG, gap=14, clamps=3, glow=RED[::-1]),
    blaster11=partial(top, dish, 96, HOOD),
    blaster12=partial(top, coil, 102, PRONG))

TORSOS = dict(
    torso1=partial(known, parts.torso, [(80, 47), (112, 46), (107, 56), (74, 57)], (56, 56), (32, 105), (84, 103), (40, 77), (68, 74), (38, 8), (62, 2), (4, 56), (98, 23)),
    torso2=partial(known, parts.torso_light, icons.ngon(84, 46, 8, 8), (50, 48), (32, 86), (70, 84), (34, 73), (60, 66), (42, 18), (62, 12), (8, 54), (81, 20)),
    torso3=partial(known, parts.torso_heavy, [(107, 42), (132, 41), (128, 50), (102, 51)], (70, 62), (42, 117), (100, 115), (46, 86), (94, 80), (58, 11), (84, 4), (4, 76), (119, 22)),
    torso4=tortoise, torso5=knight, torso6=hound, torso7=cab, torso8=reactor,
    torsoPerk1=safe, torsoPerk2=shark)

LEGS = dict(
    leg1=walker, leg2=partial(walker, .7, .5), leg3=partial(walker, 1.4, 1.6), leg4=hopper, wheels1=wheels, wheels2=tracks, jet1=hover,
    legBoss2A_front=partial(colossus, (52, 60), (48, 117)), legBoss2A_back=partial(colossus, (72, 62), (84, 115)),
    legBoss2B_front=partial(talon, (84, 66), (40, 100)), legBoss2B_back=partial(talon, (92, 50), (66, 96)),
    legBoss2C_front=partial(spider, ((112, 4), (132, 146)), ((24, 14), (4, 146))), legBoss2C_back=partial(spider, ((114, 18), (146, 146)), ((18, 4), (8, 146))))

DRONES = dict(
    drone1=partial(drone, rotors, gun), drone2=partial(drone, three_rotors, bombs, EGG), drone3=partial(drone, jet, lens, DART), drone4=partial(drone, blimp, bombs),
    drone5=partial(drone, wings, sting, EGG), drone6=partial(drone, saucer, lens, EGG), drone7=partial(drone, rotors, spanner, EGG), drone8=partial(drone, jet, buzzer, DART))

SPECIALS = dict(
    shield1A=partial(shield, 42), shield2A=partial(shield, 62), shield3A=partial(shield, 62, 2, glow=VOLT), shield4A=partial(shield, 70, 1, 5, FIRE),
    teleport1=partial(teleport, 26), teleport2=partial(teleport, 30, 3, VOLT), teleport3=partial(teleport, 34, 5, ACID),
    charge1=engine, charge2=partial(engine, 2, 24), charge3=partial(engine, 2, 28, 2, COOL),
    harpoon1=partial(harpoon, 108), harpoon2=partial(harpoon, 122, 2), harpoon3=partial(harpoon, 130, 3, FIRE))

DEVICES = dict(
    HP=armour, resistancePhysical=PHYSICAL, resistanceExplosive=EXPLOSIVE, resistanceElectric=ELECTRIC,
    heat=furnace, heat10=cooler, energy=battery, energy10=dynamo, bulletsRockets_1_=ammunition)
MODULES = {f"module_{name}{rank}": partial(module, device, rank) for name, device in DEVICES.items() for rank in (1, 2, 3)}

KITS = dict(
    kit_repair1=partial(kit, toolbox), kit_repair2=partial(kit, toolbox, 2), kit_energy1=partial(kit, canister, COOL, icons.electric), kit_heat1=partial(kit, canister, ICE, frost),
    kit_bulletsRockets1=partial(kit, ammo_can), kit_color1=partial(kit, bucket), kit_power1=partial(kit, crystal), kit_transform1=partial(kit, cycle))

HATS = {f"hatPerk{i+1}": partial(hat, shape) for i, shape in enumerate((hard_hat, top_hat, horns, ranger, crown, cone))}
HATS |= dict(hatPerk3_straight=partial(hat, partial(horns, straight=True)))

CHESTS = {f"{prefix}ItemBox_{name}{ending}": partial(chest, piece, *look) for name, look in BOXES.items()
          for prefix, ending, piece in (("mc", "_lid", "lid"), ("mc", "_lidOpen", "open"), ("grp", "_bottom", "bottom"))}

KINDS = dict(torsos=TORSOS, legs=LEGS, drones=DRONES, weapons=SIDES | TOPS, gear=SPECIALS | MODULES | KITS | HATS, boxes=CHESTS)
PICTURES = {name: draw for pictures in KINDS.values() for name, draw in pictures.items()}


def picture(name):
    made = PICTURES[name]()
    return made if isinstance(made, Item) else Item(made)


def files(kind):
    """The pictures of one kind; what can be shot at has its bare shape beside it."""
    for name in KINDS[kind]:
        item = picture(name)
        yield name, item.svg()
        if "mcLeg1" in item.anchors or "mcTorso" in item.anchors:
            yield f"{name}{'_shadow' if name in LEGS else '_mask'}", item.mask()


# ---- contact sheets

RED_TEAM, BLUE_TEAM, GOLD_TEAM, GREEN_TEAM = TEAMS = "#FF2A0A", "#0A7DF0", "#FFA800", "#4DA32E"


def label(x, y, name):
    return f'<text x="{n(x)}" y="{n(y)}" font-family="Open Sans" font-size="6" text-anchor="middle" fill="{INK}">{name}</text>'


def rows(names, wide):
    """Breaks a row of pictures where it is full."""
    found, room = [[]], wide
    for i, name in enumerate(names):
        item = picture(name)
        need = item.view()[2] + 14
        if need > room:
            found.append([])
            room = wide
        room -= need
        found[-1].append((name, item, TEAMS[i % 4] if item.paint else None))
    return found


def shelves(groups, wide=800):
    o, y = [], 8
    for title, names in groups.items():
        o.append(ui.text(12, y + 18, title, 20, INK, shadow=False))
        y += 26
        for row in rows(names, wide - 16):
            high, x = max(item.view()[3] for _, item, _ in row), 14
            for name, item, color in row:
                left, above, w, h = item.view()
                o.append(f'<g transform="translate({n(x-left)} {n(y+high-h-above)})">{item.body(color)}</g>' + label(x + w / 2, y + high + 8, name))
                x += w + 14
            y += high + 16
        y += 6
    return field.scene(f'<rect width="{wide}" height="{n(y)}" fill="#C9AE8C"/>' + "".join(o), wide, n(y))


def boxes(wide=800, size=.42):
    """Every box closed, then open."""
    o = []
    for i, name in enumerate(BOXES):
        lid, risen, bottom = (picture(piece).body() for piece in (f"mcItemBox_{name}_lid", f"mcItemBox_{name}_lidOpen", f"grpItemBox_{name}_bottom"))
        x, y = 54 + i % 4 * 198, 92 + i // 4 * 114
        o += [f'<g transform="translate({x+at} {y}) scale({size})">{pieces}</g>' for at, pieces in ((0, bottom + lid), (95, risen + bottom))]
        o.append(label(x + 48, y + 14, f"mcItemBox_{name}"))
    return field.scene(f'<rect width="{wide}" height="456" fill="#C9AE8C"/>' + "".join(o), wide, 456)


FIGHTERS = (  # colour, torso, legs, side weapons, top weapons, hat
    (GREEN_TEAM, "torso6", "legBoss2B", ("machineGun1", "rocketLauncher6"), (), None),
    (RED_TEAM, "torso5", "wheels1", ("sword3", "hand4"), (), None),
    (GOLD_TEAM, "torso7", "leg4", ("axe2", "hammer2"), (), "hatPerk6"),
    (BLUE_TEAM, "torso8", "legBoss2C", ("blaster5", "laser3"), ("rocketLauncher14", "cannon13"), None))


def fighter(color, torso, legs, sides=(), tops=(), hat=None):
    """A whole mech from names, and how deep its soles stand."""
    near, far = (legs + "_front", legs + "_back") if "Boss" in legs else (legs, legs)
    body, leg = picture(torso), picture(near)
    drawn = mech(color, body, leg, [picture(name) for name in sides], [picture(name) for name in tops], hat and picture(hat), picture(far))
    return drawn, ground(body, leg)


def team():
    """Four characters, and below them every torso on every kind of legs."""
    o = ['<rect width="800" height="930" fill="#EDBE7E"/>', P("M0 0H420L240 330H0Z", "#F6D195"), P("M0 288H800V334H0Z", "#B5673D"), P("M0 288H800V295H0Z", "#E39A58")]
    for x, who in zip((44, 226, 400, 596), FIGHTERS):
        drawn, deep = fighter(*who)
        o.append(field.shadow(x + 62, 312, 180) + f'<g transform="translate({x} {n(312-deep)})">{drawn}</g>')
    arms = list(SIDES)
    for row, legs in enumerate(("leg1", "leg4", "wheels1", "wheels2", "jet1", "legBoss2A", "legBoss2C")):
        for column, torso in enumerate(TORSOS):
            i = row * len(TORSOS) + column
            drawn, deep = fighter(TEAMS[i % 4], torso, legs, (arms[i * 7 % len(arms)], arms[i * 5 % len(arms)]))
            o.append(f'<g transform="translate({24+column*78} {406+row*84}) scale(.36) translate(0 {n(-deep)})">{drawn}</g>')
    return field.scene("".join(o), 800, 930)


SHEETS = {
    "items-mechs": team,
    "items-boxes": boxes,
    "items-parts": partial(shelves, {"Torsos": TORSOS, "Legs": LEGS, "Drones": DRONES}),
    "items-weapons": partial(shelves, {"Side weapons": SIDES, "Top weapons": TOPS}),
    "items-gear": partial(shelves, {"Shields, teleports, charge engines, harpoons": SPECIALS, "Modules": MODULES, "Kits": KITS, "Hats": HATS}),
}
