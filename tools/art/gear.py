"""What a mech carries besides weapons: specials, modules, kits and hats."""
from itemkit import *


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
