"""Legs: what walks, rolls and hovers."""
from itemkit import *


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
