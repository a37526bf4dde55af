"""Torsos, and where the rest of the mech sits on them."""
from itemkit import *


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
    t = Item(**mounts((50, 62), (30, 123), (74, 121), (34, 82), (58, 84), (22, 10), (40, 2), (4, 74), (80, 1)))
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
