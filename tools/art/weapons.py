"""Weapons: a mount and a working end.

An end draws to the right, from (x, y) as far as e, and returns its muzzles if they aren't just there.
"""
from itemkit import *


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
    # The game lays a salvo out around a place behind the first muzzle, and draws the flashes a little ahead: from here, all tubes fire.
    x, y = (sum(at) / tubes for at in zip(*ends))
    return [(round(x + 4, 1), round(y + 18, 1))] * tubes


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
