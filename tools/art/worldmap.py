"""The map of the campaign: seven countries, seen slanted from above, at three hours. They are drawn as one and cut into plates."""
import cmath
import json
import random
import re
from functools import cache
from pathlib import Path

from field import cliff
from kit import *
from worlds import GIANT, LIGHTHOUSE, SHIP, SPIRE, VOLCANO, WORLDS, cooler, drawn, flat, placed, points, sheet, svg, wheel

ROOT = Path(__file__).resolve().parents[2]
PLATE, EAST, HEIGHT = 799, 7 * 799 + 210, 480       # how wide a plate is, where the last one ends
SHELVES = 74, 172, 292, 408                         # where each terrace begins; the edge of the first is the horizon
CLIFF = 20
BORDERS = 812, 1590, 2388, 3116, 3934, 4838, EAST + 99      # where each country ends
DEPTHS = "#A5D2C6", "#78B5B4", "#4C8C9A", "#306478"         # of the sea, instead of terraces

FOAM, LAMPLIGHT, LAVA, ACID = "#E4F1EA", "#FFD552", "#FF8B1F", "#A8E63C"
GLOW = "#FFE27A"                                    # seen in the dark only
BURNING = {LAMPLIGHT, LAVA, ACID, GLOW, HOT, "#FFFBE0", "#FF7A1A", "#D93A1C", "#D8F58A", "#55CBFF"}      # keep their colour in the dark
# What is left of each colour at that hour and what the air adds to it; the sky, from its top to the horizon; the sun or moon and its ring.
HOURS = dict(
    day=((1, 1, 1), (0, 0, 0), None, None),
    dusk=((1.12, .84, .64), (-30, -4, 38), ("#5B2A6B", "#B8456B", "#FF9A5C"), ("#FFF0B8", "#FFC07A")),
    night=((.36, .47, .64), (14, 20, 62), ("#0D1336", "#1B2760", "#34489A"), ("#F4F1FF", "#8FA0E6")))
LIGHTS = dict(desert=(352, 64, 27), tower=(470, 70, 46))    # the sun or moon, half behind the hills: its place on the country's plate, and its size


# ---- what stands in the countries
def firs(tones, wide, rows, seed):
    """A wood: rows of firs, from the back to the front, each with a lit side. Its tones run from lit to dark."""
    g, out = random.Random(seed), ""
    for row in range(rows):
        y, half, shade, lit = (row - rows + 1) * 11, wide * (.5 - .07 * abs(row - (rows - 1) / 2)), "", ""
        x = g.uniform(0, 9) - half
        while x < half:
            h, w = g.uniform(28, 50) * (1.15 - .5 * abs(x / half) ** 3), g.uniform(9, 12)
            tip = x + w * .1, y - h
            shade += d([(x - w, y), (x - w * .45, y - h * .4), (x - w * .7, y - h * .4), tip, (x + w * .5, y)])
            lit += d([tip, (x + w * .7, y - h * .4), (x + w * .45, y - h * .4), (x + w, y), (x + w * .2, y)])
            x += g.uniform(13, 20)
        out += P(shade, mixed(tones[2], tones[1], .25 * row / rows)) + P(lit, mixed(tones[1], tones[0], .5 * row / rows))
    return out


def pool(shore, fill, light):
    return f"""
    {shore}  -112 2 -76 -12 -30 -15 10 -10 54 -16 104 -5 126 5 84 17 30 14 -16 21 -70 15
    {fill}  -100 3 -70 -7 -30 -9 10 -5 54 -10 96 -2 114 5 80 13 30 10 -16 17 -66 12
    {light}  -60 1 -20 -4 14 0 -20 4, 30 4 66 -2 92 4 60 7, -30 10 0 7 16 10 -8 13"""


def table(rows, tones):
    """As `drawn`, but with several shapes of a tone in a row."""
    rows = (row.split(None, 1) for row in rows.strip().splitlines())
    return drawn("\n".join(f"{tone} {shape}" for tone, row in rows for shape in row.split(",")), tones)


# Their feet are at 0 0. Each row is a tone with one or more shapes of it. Tones 0 to 2 are the middle distance, 3 to 6 the ground, each from lit to dark.
THINGS = dict(
    giant=lambda m: placed(0, -190, drawn(GIANT, m)),
    mesa="""
    1  -122 0 -96 -34 -82 -40 -70 -92 -22 -99 30 -97 62 -88 72 -44 92 -36 128 0
    2  -122 0 -96 -34 -82 -40 -70 -92 -34 -97 -30 -52 -46 -42 -56 0, -14 -99 -6 -99 -10 -50 -18 -44
    0  30 -97 62 -88 72 -44 92 -36 128 0 70 0 52 -38 40 -46
    3  -70 -92 -30 -106 34 -105 62 -88 30 -92 -22 -94
    2  -74 -74 66 -70 67 -64 -75 -67""",
    butte="""
    1  -44 0 -30 -26 -24 -30 -20 -84 0 -90 18 -85 26 -34 32 -28 50 0
    2  -44 0 -30 -26 -24 -30 -20 -84 -6 -88 -6 -36 -16 -28 -18 0
    0  10 -87 18 -85 26 -34 32 -28 50 0 26 0 16 -32
    3  -20 -84 -8 -94 10 -94 18 -85 0 -87
    2  -21 -62 22 -60 23 -55 -22 -56""",
    arch="""
    1  -66 0 -58 -40 -40 -66 -8 -80 34 -76 60 -54 66 -28 74 0 40 0 38 -26 24 -46 0 -50 -20 -38 -30 -16 -32 0
    2  -66 0 -58 -40 -40 -66 -8 -80 -14 -62 -34 -46 -44 -20 -46 0, 38 -26 24 -46 0 -50 -20 -38 -12 -46 2 -56 28 -52 44 -30
    0  34 -76 60 -54 66 -28 74 0 56 0 54 -30 44 -54 20 -66
    3  -40 -66 -8 -80 34 -76 48 -66 20 -70 -6 -73""",
    drift="""
    3  -70 4 -50 -5 -22 -9 6 -4 30 -10 58 -3 74 4 40 10 -34 10
    4  -70 4 -50 -5 -40 0 -10 2 10 8 -34 10""",
    hand="""
    2  -24 -28 -34 -44 -32 -58 -24 -57 -25 -45 -14 -32, -12 -32 -18 -56 -10 -74 -2 -70 -9 -55 -3 -32
    1  -1 -32 -3 -58 8 -76 15 -71 6 -56 8 -32
    0  9 -32 12 -54 24 -66 30 -60 20 -50 18 -30
    1  -20 0 -24 -30 18 -35 22 0
    2  -20 0 -24 -30 -6 -32 -4 0
    0  18 -22 32 -34 38 -28 22 -10
    3  -40 4 -22 -8 4 -3 24 -8 44 3 14 9 -18 9""",
    bones="""
    #FFE6B4  -78 6 -92 -26 -78 -52 -52 -60 -70 -44 -76 -26 -64 6, -46 6 -62 -36 -44 -70 -14 -76 -36 -58 -46 -36 -34 6
    #FFE6B4  -12 6 -28 -38 -10 -74 22 -78 -2 -60 -14 -38 0 6, 22 6 8 -34 24 -66 52 -68 30 -52 22 -34 34 6
    #E0B784  -64 6 -72 -24 -60 -46 -70 -44 -76 -26 -68 6, -34 6 -46 -36 -30 -60 -36 -58 -50 -36 -39 6
    #E0B784  0 6 -14 -38 4 -62 -2 -60 -18 -38 -5 6, 34 6 22 -34 36 -54 30 -52 18 -34 29 6
    #FFE6B4  66 8 62 -18 84 -36 118 -34 142 -10 146 4 118 8 108 2 98 10
    #E0B784  66 8 62 -18 84 -36 90 -32 76 -12 82 8
    2  104 -22 118 -22 118 -10 106 -10""",
    camp=f"""
    {GLOW}/.25  -84 10 -40 -8 50 -10 104 8 50 24 -40 24
    #2B6668  -48 4 -24 -34 -4 6
    #3E8C88  -24 -34 10 -36 34 0 -4 6
    {LAMPLIGHT}  -34 4 -25 -18 -16 5
    2  30 6 44 -18 58 8
    #3E8C88  44 -18 66 -19 84 3 58 8""",

    hills="""
    1  -170 0 -120 -34 -84 -40 -40 -66 6 -70 60 -44 96 -38 170 0
    0  6 -70 60 -44 96 -38 170 0 60 0 30 -30""",
    wood=lambda m: firs(m, 150, 3, 1),
    grove=lambda m: firs(m, 80, 2, 4),
    cabin=f"""
    {GLOW}/.25  -48 4 -20 -8 30 -10 58 2 30 16 -20 16
    2  -22 1 -22 -15 -13 -27 -4 -14 -4 3
    #8A5A3C  -4 3 -4 -14 21 -16 21 -1
    #C9704A  -13 -29 13 -31 25 -15 -4 -12
    #8A4234  -13 -29 -4 -12 -8 -12 -14 -22 -22 -12 -26 -12
    {LAMPLIGHT}  3 -10 10 -11 10 -4 3 -3, -16 2 -16 -9 -10 -8 -10 2""",
    ear="""
    2  -44 0 -20 -78 14 -78 44 0, 20 0 62 -34 66 -30 30 0
    1  4 -78 14 -78 44 0 16 0
    2  -92 -156 -80 -110 -44 -74 6 -56 56 -60 90 -78 10 -120
    #CFE29A  -92 -156 -70 -164 -14 -146 44 -112 84 -82 90 -72 64 -68 10 -86 -46 -118
    0  -78 -152 -20 -136 36 -104 74 -78 56 -74 10 -90 -38 -116
    1  -78 -152 -58 -147 -28 -120 16 -98 66 -76 56 -74 10 -90 -38 -116
    2  -70 -150 34 -172 37 -167 -64 -146, 72 -80 30 -170 36 -172 78 -78
    #CFE29A  24 -182 42 -186 46 -166 28 -162""",

    lighthouse=lambda m: table(f"{GLOW}/.2  0 -238 -330 -228 -580 -192 -330 -174, 0 -238 170 -222 330 -190 170 -186\n{FOAM}  -96 0 -50 -14 60 -14 106 0 60 14 -50 14", m) + drawn(LIGHTHOUSE, m),
    ship=lambda m: table(f"{FOAM}  -50 40 -20 24 180 24 212 38 170 56 -10 56", m) + drawn(SHIP, m),
    palms=f"""
    {FOAM}  -114 -18 -62 -46 50 -50 114 -20 72 16 -48 21
    #8E7A5C  -100 -26 100 -26 88 -6 54 8 -40 14 -90 -4
    #E3CF9C  -100 -28 -52 -50 42 -54 100 -28 58 -8 -40 -2
    #7FA84A  -62 -32 -34 -48 34 -48 66 -32 30 -20 -30 -18
    #5F8538  -62 -32 -34 -48 -10 -46 -30 -30 -30 -18
    #6B5238  -6 -34 4 -34 18 -112 8 -114, 30 -36 36 -36 62 -86 54 -90
    #3F7A3C  12 -112 -14 -136 -46 -124 -56 -98 -28 -114, 12 -112 40 -134 68 -118 76 -92 46 -112
    #5C9C48  12 -112 -8 -148 12 -156 34 -146 24 -118
    #2F6234  12 -112 -24 -108 -36 -82 -8 -96, 12 -112 44 -104 50 -76 26 -94
    #5C9C48  58 -88 40 -106 60 -114 78 -104 70 -90
    #3F7A3C  58 -88 80 -100 98 -88 102 -70 82 -84
    #2F6234  58 -88 38 -90 28 -72 46 -78""",
    rocks=f"""
    {FOAM}  -98 -6 -54 -22 62 -24 104 -6 54 16 -54 18
    2  -74 4 -54 -70 -26 -92 -6 -40 4 6
    1  -54 -70 -26 -92 -6 -40 -18 -4 -38 -30
    2  -8 8 14 -56 42 -72 66 -24 82 6
    1  14 -56 42 -72 66 -24 34 -14""",
    rig=f"""
    {FOAM}  -86 0 -60 -8 64 -8 88 0 60 12 -60 12
    2  -66 4 -52 4 -52 -50 -66 -50, 52 4 66 4 66 -50 52 -50, -10 -2 4 -2 4 -50 -10 -50
    1  -86 -68 86 -68 86 -46 -86 -46
    0  -86 -68 86 -68 86 -62 -86 -62
    2  -70 -68 -70 -104 -22 -104 -22 -68
    {LAMPLIGHT}  -62 -96 -50 -96 -50 -84 -62 -84, -42 -96 -30 -96 -30 -84 -42 -84
    2  10 -68 32 -160 42 -160 64 -68 54 -68 37 -134 20 -68, 22 -150 108 -176 110 -168 40 -142, 103 -172 106 -172 106 -118 103 -118""",
    waves=f"{FOAM}  -30 0 -12 -3 8 0 -12 1.6, 14 7 34 4 52 7 34 8.6, -8 15 8 12 24 15 8 16.6",

    mountain="""
    1  -126 0 -88 -46 -64 -60 -32 -118 -10 -132 8 -172 30 -148 44 -112 70 -92 92 -46 130 0
    2  -126 0 -88 -46 -64 -60 -32 -118 -10 -132 8 -172 2 -118 -18 -84 -4 -50 -34 0, 30 -70 44 -34 24 0 62 0 54 -36
    0  44 -112 70 -92 92 -46 130 0 86 0 64 -44 54 -72
    3  -32 -118 -10 -132 8 -172 30 -148 44 -112 57 -103 46 -84 34 -108 22 -88 10 -118 -4 -92 -14 -106 -28 -84 -42 -100
    5  -32 -118 -10 -132 8 -172 2 -118 -4 -92 -14 -106 -28 -84 -42 -100""",
    wheel=wheel,
    whitewood=lambda m: firs((m[3], m[5], "#4E7488"), 110, 3, 1),
    whitegrove=lambda m: firs((m[3], m[5], "#4E7488"), 54, 2, 5),
    lake=pool("#FFFFFF", "#9CC3DC", "#C9DFEC"),
    cableway=f"""
    2  -86 2 -80 -84 -74 -84 -68 2, 70 2 76 -96 82 -96 88 2, -92 -84 -62 -84 -62 -80 -92 -80, 64 -96 94 -96 94 -92 64 -92
    2  -78 -83 -20 -74 30 -77 78 -95 78 -93 30 -75 -20 -72 -78 -81, -1 -74 1 -74 1 -62 -1 -62
    #9E4A3C  -16 -30 -20 -48 -10 -60 10 -60 18 -48 16 -30
    #D2735A  -2 -60 10 -60 18 -48 16 -30 -2 -30
    {LAMPLIGHT}  -15 -42 -14 -50 -7 -55 -4 -55 -4 -42, 2 -42 2 -55 8 -55 14 -49 14 -42
    3  -22 -48 -11 -63 10 -64 21 -48 10 -57 -9 -57""",
    station=f"""
    {GLOW}/.3  -56 4 -24 -8 36 -10 66 2 36 16 -24 16
    5  -34 2 -34 -14 -20 -28 -6 -14 -6 4
    1  -6 4 -6 -14 34 -16 34 0
    3  -20 -32 24 -34 38 -15 -6 -11
    5  -20 -32 -6 -11 -10 -11 -21 -26 -34 -12 -38 -12
    {LAMPLIGHT}  2 -8 9 -9 9 -3 2 -2, 15 -9 22 -9 22 -3 15 -3
    #C9604A  26 -34 28 -34 28 -62 44 -56 28 -50 26 -50""",

    volcano=lambda m: drawn(VOLCANO, m) + flat("239 -60 250 0 239 0", m[1]) + flat("-4 2 14 -6 54 -6 72 2 54 9 14 9", LAMPLIGHT),
    plume="""
    #6E2426  0 0 -26 -14 -20 -40 -54 -52 -48 -84 50 -84 34 -52 12 -40 16 -12
    #32151D  -20 -40 -54 -52 -48 -84 0 -84 -26 -58
    #FF7A1A  2 -2 -10 -14 -4 -26 10 -22 12 -8""",
    cones="""
    2  -52 2 -34 -28 -20 -28 -2 2
    1  -27 -28 -20 -28 -2 2 -20 2
    #FF8B1F  -34 -28 -20 -28 -22 -20 -27 -6 -30 -18
    2  -24 6 -2 -50 18 -50 44 6
    1  8 -50 18 -50 44 6 16 6
    #D93A1C  -2 -50 18 -50 16 -34 10 -8 4 -24 0 -34
    #FFB23E  2 -50 14 -50 11 -36 8 -24 5 -36
    2  34 6 46 -14 54 -14 66 6
    #FF8B1F  46 -14 54 -14 50 -2""",
    forge="""
    2  -30 -14 -27 -76 -15 -76 -12 -14, -6 -14 -4 -58 6 -58 9 -14
    1  -20 -14 -20 -76 -15 -76 -12 -14, 2 -14 2 -58 6 -58 9 -14
    #FF8B1F  -27 -76 -32 -92 -23 -86 -18 -102 -15 -76, -4 -58 -7 -70 0 -66 4 -78 6 -58
    6  -40 2 -40 -22 -8 -24 -8 4
    5  -8 4 -8 -24 34 -20 34 0
    3  -40 -22 -26 -29 40 -26 34 -20 -8 -24
    #FFB23E  -2 -14 6 -14 6 -7 -2 -7, 12 -14 20 -13 20 -6 12 -7
    #FF7A1A  -32 2 -32 -12 -18 -12 -18 3""",
    basalt="""
    6  -36 2 -36 -22 -24 -24 -24 4
    1  -24 4 -24 -24 -16 -21 -16 2
    3  -36 -22 -29 -27 -16 -21 -24 -18
    6  -18 4 -18 -44 -4 -46 -4 6
    1  -4 6 -4 -46 6 -42 6 3
    3  -18 -44 -9 -50 6 -42 -4 -38
    6  4 6 4 -30 16 -32 16 8
    1  16 8 16 -32 26 -28 26 4
    3  4 -30 12 -35 26 -28 16 -25
    6  24 6 24 -12 33 -13 33 7
    1  33 7 33 -13 40 -10 40 4
    3  24 -12 30 -16 40 -10 33 -8""",
    lavalake=pool("#D93A1C", LAVA, LAMPLIGHT),

    coolers=lambda m: placed(118, -4, cooler(m, 140)) + cooler(m, 206, 40),
    twister="""
    1  -8 6 -14 -30 -26 -66 -24 -100 -50 -140 -44 -176 -92 -218 104 -230 70 -184 62 -150 34 -112 28 -74 12 -34 8 6
    0  -16 -34 14 -44 11 -30 -14 -22, -25 -74 30 -88 27 -70 -20 -60, -30 -112 44 -130 34 -110 -25 -98, -50 -146 62 -166 62 -148 -36 -130, -66 -194 76 -206 70 -182 -46 -172
    3  -92 -218 104 -230 84 -206 -30 -206
    2  -30 8 -10 -8 20 -10 40 6 10 14""",
    ruins=f"""
    2  -44 2 -44 -40 -36 -34 -30 -46 -20 -40 -20 4, 2 4 2 -62 12 -70 18 -58 24 -60 24 6
    1  -20 4 -20 -40 -8 -46 -4 -30 4 -28 4 2
    0  24 6 24 -60 34 -52 36 -34 44 -30 44 2
    6  -39 -26 -33 -27 -33 -18 -39 -18, -30 -26 -24 -26 -24 -17 -30 -17, 7 -32 12 -32 12 -21 7 -21, 28 -40 34 -38 34 -28 28 -29
    {HOT}  7 -50 12 -51 12 -40 7 -40
    1  44 3 50 -6 62 -4 66 4 54 8""",
    pylon="""
    2  -18 2 -3 -78 0 -78 -11 2, -26 -54 26 -54 22 -50 -22 -50, -20 -68 20 -68 16 -64 -16 -64, -25 -52 -22 -52 -22 -44 -25 -44, 22 -52 25 -52 25 -44 22 -44
    1  18 2 3 -78 0 -78 11 2, -14 -18 10 -38 11 -34 -13 -14, 14 -18 -10 -38 -11 -34 13 -14""",
    snag="""
    2  -5 2 -3 -26 -18 -42 -16 -44 -2 -32 -2 -58 1 -58 3 -36 16 -50 18 -48 4 -28 7 2, -12 -38 -20 -36 -20 -39 -14 -41, 12 -46 12 -58 14 -58 15 -47""",
    drums=f"""
    #7E9C3C  -44 6 -26 -4 8 -6 40 0 34 8 6 13 -22 12
    {ACID}  -32 5 -14 -1 16 1 26 5 2 9 -16 9
    2  -14 0 -14 -20 -1 -20 -1 2, 8 4 22 -8 30 2 16 12
    #C98A2E  -9 1 -9 -20 -1 -20 -1 2, 14 -2 22 -8 30 2 22 8
    0  -14 -20 -7 -23 -1 -20 -7 -18""",
    acidlake=pool("#6E8A34", ACID, "#D8F58A"),

    spire=lambda m: drawn(SPIRE, m) + drawn("\n".join(f"{HOT} {x} {y} {x+6} {y} {x+6} {y+6} {x} {y+6}" for x, y in points(
        "-10 -340 4 -322 -10 -322 -12 -268 4 -250 -12 -232 6 -232 -14 -178 6 -160 -14 -142 8 -100 -16 -82 8 -64 -16 -46")), m),
    blocks=f"""
    2  -34 2 -32 -48 -18 -48 -16 4, -6 4 -3 -86 14 -86 17 6
    1  -24 3 -24 -48 -18 -48 -16 4
    0  8 5 7 -86 14 -86 17 6
    2  -42 -38 -8 -38 -12 -33 -38 -33, -16 -70 28 -70 22 -64 -10 -64, -14 -34 26 -34 20 -28 -8 -28
    3  -42 -38 -8 -38 -8 -36 -42 -36, -16 -70 28 -70 28 -68 -16 -68, -14 -34 26 -34 26 -32 -14 -32
    {HOT}  0 -58 4 -58 4 -54 0 -54, 0 -48 4 -48 4 -44 0 -44, -30 -26 -26 -26 -26 -22 -30 -22, 0 -20 4 -20 4 -16 0 -16""",
    dome=f"""
    {GLOW}/.25  -50 2 -24 -8 26 -8 52 2 26 14 -24 14
    2  -23 1 -23 -9 23 -9 23 1 7 4 -10 4
    1  4 4 4 -9 23 -9 23 1
    0  -23 -9 -19 -22 -6 -30 9 -30 20 -20 23 -9
    1  -23 -9 -19 -22 -6 -30 -1 -22 -3 -9
    3  9 -30 20 -20 23 -9 14 -9 12 -20
    {LAMPLIGHT}  0 -9 1 -22 -1 -30 5 -30 8 -20 8 -9
    2  1 -20 14 -40 19 -37 7 -19""",
    mast=f"""
    2  -8 2 -5 -92 0 -112 5 -92 9 3 2 5, -22 -56 22 -56 15 -50 -15 -50, -15 -80 15 -80 10 -75 -10 -75
    1  2 5 1 -92 0 -112 5 -92 9 3
    3  -22 -56 22 -56 22 -54 -22 -54, -15 -80 15 -80 15 -78 -15 -78
    #FF7A1A  -2 -112 0 -117 2 -112 0 -108
    {HOT}  -3 -44 0 -44 0 -40 -3 -40, -3 -30 0 -30 0 -26 -3 -26""",
    meteor="""
    3  -44 0 -30 -10 -8 -14 20 -13 42 -4 46 4 26 13 -14 14 -36 8
    5  -34 0 -24 -7 -6 -10 18 -9 34 -2 36 3 20 8 -12 9 -28 5
    6  -34 0 -24 -7 -6 -10 18 -9 34 -2 10 -4 -16 -2
    2  -16 3 -16 -14 -4 -26 12 -20 18 -4 12 6 -6 8
    1  -4 -26 12 -20 18 -4 12 6 2 -6
    0  -4 -26 12 -20 2 -6
    #55CBFF  -10 -8 -4 -12 0 -2 -5 3""",
    cloud="""
    #9C9BE0  -64 1 -48 -8 -34 -7 -20 -17 2 -19 16 -10 34 -13 48 -4 68 0 30 4 -34 5
    #B9B8F0  -20 -17 2 -19 16 -10 34 -13 48 -4 68 0 20 -2 8 -8 -6 -9
    #DAD3FF  2 -19 16 -10 34 -13 48 -4 26 -7 10 -5 0 -12""")

# Each with its place on the country's plate and its size. What stands above 90 is behind the horizon.
MAP = dict(
    desert="""
    mesa 40 86 .8, butte 114 86 .56, butte 274 86 .6, butte 446 86 .62, mesa 560 86 .9, butte 660 86 .8, mesa 752 86 .6
    mesa 52 160 .74, arch 272 138 .46, giant 470 158 .56, butte 40 376 .62, butte 76 382 .42
    butte 30 500 1.3, mesa 106 506 1.1, camp 256 450 .8, bones 496 462 1, drift 470 470 .8, hand 690 462 1.1""",
    forest="""
    hills 90 86 .8, hills 300 86 .5, hills 728 86 .8, ear 300 94 .5, grove 36 96 .6, grove 100 94 .6, grove 690 98 .5
    grove 26 330 .8, grove 540 372 .9, wood 100 490 1.2, grove 330 424 .8, cabin 330 450 1.1, cabin 366 466 1.1, cabin 376 436 .9
    wood 520 474 1, wood 630 492 1.05""",
    sea="""
    lighthouse 660 120 .43, ship 326 140 .54, rig 90 130 .6, rocks 150 160 .36, palms 470 112 .36
    palms 640 462 .75, palms 450 446 .4, rocks 40 456 .7, rocks 700 376 .34
    waves 150 436 1, waves 560 400 .8, waves 240 210 .6, waves 360 176 .6, waves 20 150 .7, waves 310 450 .8""",
    snow="""
    mountain 20 86 .5, mountain 300 86 .42, mountain 560 86 .5, mountain 480 86 .3, mountain 650 106 .62
    whitegrove 34 294 1, whitegrove 238 374 1, whitegrove 464 380 .8, wheel 420 114 .42
    lake 230 430 .9, whitewood 70 484 1.2, whitewood 320 486 1, cableway 420 470 .8, station 574 462 1.1, whitegrove 620 440 1""",
    lava="""
    volcano 124 180 .68, plume 162 22 .6, cones 330 86 .5, cones 410 86 .6, forge 480 86 .5, cones 740 86 .5
    cones 440 130 1, forge 700 150 1.1, cones 560 368 .7
    basalt 372 484 1.3, forge 470 438 1, lavalake 570 456 1.2, cones 640 420 .8, basalt 720 484 1.6""",
    wasteland="""
    ruins 20 86 .6, ruins 210 86 .7, pylon 620 86 .7, ruins 690 86 .7, ruins 750 86 .5
    twister 376 126 .46, coolers 466 130 .62, snag 26 344 .8, snag 236 386 .8, drums 398 380 .7
    ruins 0 490 1.6, ruins 110 494 1.8, ruins 210 484 1.3, pylon 290 470 1.4
    acidlake 420 440 1, snag 340 484 1.3, ruins 500 496 1.3, drums 730 456 1.2""",
    tower="""
    blocks 40 86 .7, blocks 120 86 .5, mast 180 86 .6, blocks 250 86 .7, blocks 320 86 .5, blocks 600 86 .6, blocks 860 86 .6, mast 960 86 .6
    blocks 104 140 1.1, mast 190 150 1, cloud 330 134 1.1, dome 300 258 1.2, blocks 48 384 .8, mast 590 330 .8, meteor 900 250 1.5
    spire 780 390 1.09, blocks 700 430 1.4, mast 900 420 1.4, cloud 800 410 2.2, cloud 740 484 1.8, cloud 870 480 2.6, cloud 970 430 2, cloud 480 480 1""")
# From the hills to the lower edge: the bends on the country's plate, half as wide as the last number says; and the tones.
RIVERS = dict(
    forest=("386 60 2 386 110 4 386 196 6 404 218 7 432 246 8 437 300 9 430 330 10 430 420 11 424 490 12", ("#5F8538", "#4F9C9E", "#86C8BE")),
    lava=("149 178 16 152 204 10 158 240 8 163 322 8 212 344 9 224 366 9 224 430 10 240 490 12", ("#D93A1C", LAVA, LAMPLIGHT)))


def shapes(drawing, x=0, y=0, scale=1):
    """What a drawing consists of: each shape's corners, its tone, and how much that covers. Lines become narrow shapes."""
    out, ways = [], [(scale, complex(x, y))]
    for tag in re.findall("<[^>]+>", drawing):
        look, (turn, at) = dict(re.findall(r'([\w-]+)="([^"]*)"', tag)), ways[-1]
        if tag == "</g>":
            ways.pop()
        elif tag.startswith("<g"):
            move = {name: [float(v) for v in how.split()] for name, how in re.findall(r"(\w+)\(([^)]*)\)", look.get("transform", ""))}
            by = cmath.rect(move.get("scale", [1])[0], math.radians(move.get("rotate", [0])[0]))
            ways.append((turn * by, at + turn * complex(*move.get("translate", [0]))))
        for part in look.get("d", "").split("M")[1:]:
            way = [turn * complex(*corner) + at for corner in points(re.sub("[LZ]", " ", part))]
            half = float(look.get("stroke-width", 0)) * abs(turn) / 2
            pieces = [[a + side, b + side, b - side, a - side] for a, b in zip(way, way[1:]) for side in [(b - a) / abs(b - a) * half * 1j]] if half else [way]
            out += [([(p.real, p.imag) for p in piece], look["stroke" if half else "fill"], look.get("fill-opacity", "")) for piece in pieces]
    return out


# ---- where nothing may stand
@cache
def taken():
    """Boxes around all that the client shows on the map: missions with their numbers and stars, ways, bosses, rewards, boxes, portals and the Titan."""
    data = lambda file: json.loads((ROOT / "localserver/data" / file).read_text())
    source = (ROOT / "client/campaign/WorldMap.cpp").read_text()
    places = [(int(x), int(y)) for x, y in re.findall(r"{(\d+), (\d+)}", source[source.index("PLACES[]"):])]
    around = lambda at, left, top, right, low: (at[0] - left, at[1] - top, at[0] + right, at[1] + low)
    boxes, last, here = [], places[0], iter(places)
    for missions in re.findall(r'{"([m\d]+)"', source):
        for kind in missions:
            at = next(here)
            steps = int(math.dist(at, last) / 8)
            boxes += [around(at, 35, 56, 35, 26), around(at, 24, 26, 24, 54)]
            boxes += [around([a + (b - a) * i / steps for a, b in zip(last, at)], 8, 8, 8, 8) for i in range(steps)]
            last = at if kind == "m" else last
        boxes += [around(at, 54, 112, 54, 54), around(next(here), 28, 26, 28, 26)]
    boxes += [around(places[harvest["slot"]], 42, 148, 42, 56) for harvest in data("general.json")["general"]["generalSettings"]["singlePlayerHarvestingData"]]
    boxes += [around(portal["location"], 42, 66, 42, 62) for portal in data("worldMap.json")["dungeons"].values()]
    return boxes + [around([*data("clanBoss.json")["place"].values()], 56, 126, 42, 46)]


def meet(a, b):
    return a[0] < b[2] and b[0] < a[2] and a[1] < b[3] and b[1] < a[3]


def stands_in(poly, zone):
    x0, y0, x1, y1 = zone
    grid = ((x0 + (x1 - x0) * i / 5, y0 + (y1 - y0) * j / 5) for i in range(6) for j in range(6))
    return meet(box(poly), zone) and (any(x0 < x < x1 and y0 < y < y1 for x, y in poly) or any(inside(p, poly) for p in grid))


# ---- the ground
def level(edge, x):
    """How high an edge lies at x."""
    return next((b + (e - b) * (x - a) / (c - a) for (a, b), (c, e) in zip(edge, edge[1:]) if a <= x <= c), edge[-1][1])


def piece(edge, x0, x1):
    return [(x0, level(edge, x0)), *(p for p in edge if x0 < p[0] < x1), (x1, level(edge, x1))]


@cache
def shelf(i):
    """Where terrace i begins: long flats and short slopes, which avoid missions where they can; level where countries meet and plates end."""
    if i == len(SHELVES):
        return [(-60, HEIGHT + 30), (EAST + 200, HEIGHT + 30)]
    g, y, edge = random.Random(i + 5), SHELVES[i], [(-60, SHELVES[i])]
    hidden = lambda x0, x1, y: sum(meet(zone, (x0, y - CLIFF - 4, x1, y + 4)) for zone in taken() if zone[2] - zone[0] > 20)
    for k, x1 in enumerate(BORDERS):
        x, seam = edge[-1][0] + 24, (k + 1) * PLATE
        while x < min(x1, seam) - 130:
            end = min(x + g.randint(90, 240), min(x1, seam) - 100)
            steps = [step for step in ((-24, -12, 0, 12, 24) if i else (-14, -6, 2, 10)) if abs(y + step - edge[-1][1]) > 7]
            step = min(steps, key=lambda step: (hidden(x, end, y + step), g.random()))
            edge += [(x, y + step), (end, y + step + g.randint(-3, 3))]
            x = end + g.randint(18, 40)
        edge += [(min(x1, seam) - 70, y), (max(x1, seam) + 54, y)]
    return edge


@cache
def border(k):
    """Where country k begins, from north to south: in tongues, and slanted."""
    if k in (0, len(MAP)):
        return [((-60, EAST)[k > 0], y) for y in (-9, HEIGHT + 60)]
    g, y, way = random.Random(k), -9, []
    while y < HEIGHT + 60:
        x = BORDERS[k - 1] + 50 - y * .22
        way += [(x + g.choice((-16, -9, 8, 15)), y), (x + g.choice((-20, -4, 6)), y + g.randint(8, 14))]
        y = way[-1][1] + g.randint(16, 40)
    return way


def crossing(way, y):
    """Where a border is at that height."""
    return next(a + (c - a) * (y - b) / (e - b) for (a, b), (c, e) in zip(way, way[1:]) if b <= y <= e)


def earth(name, i):
    """The tones of terrace i, from lit to dark. It darkens towards the south."""
    if name == "sea":
        return [mixed(DEPTHS[i], "#FFFFFF", .16), DEPTHS[i], mixed(DEPTHS[i], "#173A50", .16), mixed(DEPTHS[i], "#173A50", .4)]
    light, ground, rock, dark = WORLDS[name]["ground"]
    base = (mixed(light, ground, .1), mixed(light, ground, .8), mixed(ground, rock, .16), mixed(ground, rock, .4))[i]
    return [mixed(base, light, .5 if i else .4), base, mixed(base, rock, .4), mixed(rock, dark, i / 4)]


class Plate:
    """What is drawn on one plate, from the back to the front."""

    def __init__(s, number):
        s.number, s.west, s.east = number, (number - 1) * PLATE, number * PLATE + 1 if number < len(MAP) else EAST
        s.over, s.paths = 1, []
        s.countries = [(k, name) for k, name in enumerate(MAP) if border(k)[0][0] - 90 < s.east and s.west - 50 < BORDERS[k] + 60]

    def add(s, poly, tone, opacity=""):
        """A shape is cut at both sides, where it reaches over the plate before a little further than those below, which would shine through its edge.
        It goes into the last path of its tone, if nothing lies between them: few large paths are painted soonest."""
        s.over += s.number > 1 and box(poly)[0] < s.west < box(poly)[2]
        x0, x1, low = s.west - s.over, s.east, HEIGHT + 1
        for a, b in ((x0, -1), (x0, low)), ((x0, low), (x1, low)), ((x1, low), (x1, -1)), ((x1, -1), (x0, -1)):
            poly = cut(poly, a, b)
        if len(poly) < 3:
            return
        poly, look = [(x - s.west, y) for x, y in (poly if area(poly) > 0 else poly[::-1])], (tone, opacity)
        here = box(poly)
        path = next((path for path in reversed(s.paths) if path[0] == look or any(meet(here, other) for other in path[2])), None)
        if not path or path[0] != look:
            path = look, [], []
            s.paths.append(path)
        path[1].append(poly)
        path[2].append(here)

    def svg(s):
        return "".join(P("".join(map(d, polys)), tone, f' fill-opacity="{opacity}"' if opacity else "") for (tone, opacity), polys, _ in s.paths)


def terrain(plate, k, name, i):
    """Terrace i of a country: the cliff above it, and its ground as far as the next terrace may reach, over all that lies east of its border."""
    names, tones, way, y = list(MAP), earth(name, i), border(k), SHELVES[i]
    west, east, low = crossing(way, y), min(plate.east + 40, BORDERS[k] + 54), min(HEIGHT + 2, (*SHELVES, HEIGHT)[i + 1] + 12)
    edge, coast = piece(shelf(i), west, east), [(crossing(way, low), low), *[p for p in way if y + 3 < p[1] < low][::-1]]
    if k:
        rim = FOAM if "sea" in names[k-1:k+1] else mixed(tones[1], earth(names[k-1], i)[1], .5)
        # The corner in the east is lower: the edge of the ground that hides it may fall there already.
        plate.add([(a - 13, b) for a, b in [*coast, (west + 6, y)]] + [(west + 60, y + 12), (west + 60, low)], rim)
    if name == "sea":
        edge = [(a, y + (b - y) * .4) for a, b in edge]
    elif i:
        heights = (0, 8, 16, 24) if "sea" in names[k+1:k+2] else (0,)               # a cliff ends at the water, or under the next one
        wall = piece(shelf(i), west, min(plate.east + 40, *(crossing(border(k + 1), y - up) for up in heights)))
        rock, dark = tones[3], mixed(tones[3], INK, .3)
        for face in shapes(cliff([(a, b - CLIFF - 4) for a, b in wall], CLIFF + 5, (*tones[:2], rock, dark))):
            plate.add(*face)
        if "sea" not in names[k-1:k] and k:
            plate.add([(west - 12, y + 1), (west + 1, y + 1), (west + 1, y - CLIFF), (west, y - CLIFF)], rock)
    plate.add([*edge, (east, low), *coast], tones[1])
    if i:
        across, down, tone = (0, 3, FOAM) if name == "sea" else (-5, 8, tones[2])   # surf, or the cliff's shadow
        plate.add([*edge, *[(a + across, b + down) for a, b in edge[::-1]]], tone)


def soil(plate, k, name, i):
    """Wide calm light and shade on a terrace."""
    g, tones, x = random.Random(k * 9 + i), earth(name, i), border(k)[0][0] + 50
    while x < BORDERS[k] - 150:
        l, h = g.uniform(130, 290), g.uniform(7, 13)
        heights = [[level(shelf(j), x + l * f / 4) for f in range(5)] for j in (i, i + 1)]
        top, low, tone = max(heights[0]) + 16 + h, min(heights[1]) - CLIFF - h, mixed(tones[1], tones[g.choice((0, 2))], .4)
        if top < low:
            y = g.uniform(top, low)
            plate.add([(x, y), (x + l * .2, y - h), (x + l * .55, y - h * .7), (x + l * .8, y - h), (x + l, y), (x + l * .7, y + h * .6), (x + l * .3, y + h)], tone)
        x += l + g.uniform(20, 160)


def river(plate, k, name, i):
    """It falls over each cliff."""
    way, (bank, water, light) = RIVERS[name]
    bends = [(x + k * PLATE, y, half) for x, y, half in zip(*[map(float, way.split())] * 3)]
    way = [tuple(a + (b - a) * f / 4 for a, b in zip(bend, after)) for bend, after in zip(bends, bends[1:]) for f in range(1, 5)]
    x, y, w = next((x, level(shelf(i), x), w) for x, y, w in way if y >= level(shelf(i), x))
    course = [(x, y - 2, w), *[bend for bend in way if y < bend[1] < SHELVES[i] + 190]]
    for tone, l, r in (bank, -1.5, 1.2), (water, -1, 1), (light, .1, .6):
        plate.add([(x + l * w, y) for x, y, w in course] + [(x + r * w, y) for x, y, w in course[::-1]], tone)
    if i:
        for tone, l, r in (water, -1, 1), (light, -.7, -.3), (light, .1, .6):
            plate.add([(x + a * w, y + b) for a, b in ((l, -CLIFF - 5), (r, -CLIFF - 5), (r, 0), (l, 0))], tone)
        plate.add([(x + a * w, y + b) for a, b in ((-1.6, 2), (-.7, -3), (.7, -3), (1.6, 2), (.7, 6), (-.7, 6))], light)


# ---- what stands there
@cache
def things(k, name):
    """From the back to the front: the terrace where each stands, -1 behind the horizon; its foot, and its shapes. What is far away pales."""
    w, out = WORLDS[name], []
    for thing, x, y, scale in (entry.split() for entry in re.split("[,\n]", MAP[name].strip())):
        x, y, look = float(x) + k * PLATE, float(y), THINGS[thing]
        i = sum(y > level(shelf(i), x) for i in range(1, len(SHELVES))) - (y < 90)
        tones = tuple(mixed(tone, w["far"][0], (.5, .26, .08, 0, 0)[i + 1]) for tone in w["mid"] + w["ground"])
        parts = shapes(table(look, tones) if isinstance(look, str) else look(tones), x, y, float(scale))
        if any(stands_in(poly, zone) for poly, tone, _ in parts if tone != GLOW for zone in taken()):
            raise ValueError(f"in the {name}, {thing} at {x - k * PLATE:.0f} {y:.0f} stands under a mission, a way or what else is shown there")
        out.append((i, y, x, parts))
    return sorted(out)


def shadow(y, parts):
    """It falls to the west."""
    corners = [corner for poly, tone, _ in parts if tone != GLOW for corner in poly]
    foot, high = [a for a, b in corners if b > y - 8], min(110, y - min(b for a, b in corners))
    l, r = min(foot), max(foot)
    return [(r, y - 2), (l, y - 3), (l - high * .4, y + high * .05 + 2), (l - high * .3, y + high * .1 + 5), (r - 6, y + 5)]


def sky(plate, k, name, hour):
    """Torn by the wind where countries meet."""
    x, east, torn, w = border(k)[0][0], BORDERS[k] + 130, 1 if k else 0, WORLDS[name]["sky"]
    high, middle, low = HOURS[hour][2] or (mixed(w[1], w[2], .6), mixed(w[2], w[3], .1), mixed(w[2], w[3], .55))
    plate.add([(x + a * torn, b) for a, b in ((0, 92), (-30, 66), (34, 58), (-44, 40), (20, 30), (-60, 13), (0, 0))] + [(east, 0), (east, 92)], middle)
    plate.add([(x + 24 * torn, 0), (x + 60, 10), (x + 200, 14), (x + 330, 9), (x + 520, 20), (x + 700, 12), (east, 16), (east, 0)], high)
    plate.add([(x + 20 * torn, 92), (x + 34, 64), (x + 180, 50), (x + 300, 58), (x + 470, 46), (x + 640, 56), (east, 50), (east, 92)], low)
    if name in LIGHTS:
        at, height, r = LIGHTS[name]
        disc = lambda r: [(k * PLATE + at + r * math.cos(math.pi * i / 14), height + r * math.sin(math.pi * i / 14)) for i in range(28)]
        light, ring = HOURS[hour][3] or (WORLDS[name]["sun"], WORLDS[name]["halo"])
        for size, tone, opacity in (2, ring, ".3"), (1.5, ring, ".5"), (1, light, ""):
            plate.add(disc(r * size), tone, opacity)
    if hour == "night":
        g = random.Random(k)
        for a, b, r in ((x + g.uniform(80, 760), g.uniform(3, 46), g.uniform(1, 2.4)) for _ in range(34)):
            plate.add([(a, b - r), (a + r * .6, b), (a, b + r), (a - r * .6, b)], "#FFFBE0")


def shaded(drawing, hour):
    """Lamps and lava burn on in the dark."""
    left, air, heaven, lights = HOURS[hour]
    kept = BURNING.union(heaven or (), lights or ())
    mix = lambda tone: tone if tone in kept else "#" + "".join(f"{min(255, max(0, round(int(tone[i:i+2], 16) * k + a))):02X}" for i, k, a in zip((1, 3, 5), left, air))
    return re.sub("#[0-9A-F]{6}", lambda tone: mix(tone[0]), drawing)


def plate(number, hour="day"):
    plate = Plate(number)
    for k, name in plate.countries:
        sky(plate, k, name, hour)
    for i in range(-1, len(SHELVES)):
        here = [(name, y, parts) for k, name in plate.countries for terrace, y, _, parts in things(k, name) if terrace == i]
        for k, name in plate.countries if i >= 0 else ():
            terrain(plate, k, name, i)
            soil(plate, k, name, i)
        for name, y, parts in here:
            if i >= 0 and name != "sea":
                plate.add(shadow(y, parts), earth(name, i)[2])
        for k, name in plate.countries if i >= 0 else ():
            if name in RIVERS:
                river(plate, k, name, i)
        for _, _, parts in here:
            for part in parts:
                if hour != "day" or part[1] != GLOW:
                    plate.add(*part)
    return shaded(plate.svg(), hour)


def files():
    for story, hour in ("worldMapPart", "day"), ("worldMap2Part", "dusk"), ("worldMap3Part", "night"):
        for i in range(len(MAP)):
            yield f"{story}{i+1}", svg(plate(i + 1, hour), 0, 0, PLATE + 1 if i + 1 < len(MAP) else EAST - i * PLATE, HEIGHT)


SHEETS = {"worldmap": lambda: sheet([plate(i + 1, hour) for i in range(len(MAP)) for hour in HOURS], 3)}
