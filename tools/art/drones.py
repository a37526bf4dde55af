"""Drones: something that lifts, something that bites."""
from itemkit import *
from weapons import buzz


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
