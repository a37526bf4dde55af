"""Icons, 40 x 40: one silhouette, three tones, ink 3."""
from kit import *

GOLD = ("#FFE07A", "#F5A623", "#A85B14")
CYAN = ("#B9F1FF", "#2FB4F0", "#14608F")
FLAME = ("#FFC04A", "#F0561E", "#97251B")
GREEN = ("#C8F07A", "#6DBB2C", "#37701E")
IRON = ("#E2DBCE", "#9A938D", "#57504F")
COAL = ("#7A7075", "#4C4549", "#2E282D")
BONE = ("#FFFBEA", "#EBDCBD", "#AE9877")
PLUM = ("#E3A6FF", "#9C4BD0", "#572379")


def s(pts, ramp=IRON, c=0, light=.38, shade=.34, w=3.2, tilt=.3):
    p = cham(pts, c) if c else [q[:2] for q in pts]
    turns = [(b[0] - a[0]) * (e[1] - b[1]) - (b[1] - a[1]) * (e[0] - b[0]) for a, b, e in zip(p, p[1:] + p[:1], p[2:] + p[:2])]
    folded = min(turns) >= -1e-6 or max(turns) <= 1e-6
    lit, dim = planes(p, light, shade, tilt, .13 if folded else 0)
    return (f'<path d="{d(p)}" fill="{ramp[1]}" stroke="{INK}" stroke-width="{n(w)}" stroke-linejoin="round"/>'
            + (P(lit, ramp[0]) if lit else "") + (P(dim, ramp[2]) if dim else ""))


def ring(x, y, r, w, ramp=IRON):
    """An open ring with a light upper and a dark lower half."""
    return (f'<circle cx="{x}" cy="{y}" r="{n(r)}" fill="none" stroke="{INK}" stroke-width="{n(w+3.2)}"/>'
            f'<circle cx="{x}" cy="{y}" r="{n(r)}" fill="none" stroke="{ramp[1]}" stroke-width="{n(w)}"/>'
            + stroke(arc(x, y, r, math.radians(-150), math.radians(-20)), ramp[0], w, "butt")
            + stroke(arc(x, y, r, math.radians(30), math.radians(160)), ramp[2], w, "butt"))


def ngon(x, y, r, k, turn=0, inner=None):
    pts = []
    for i in range(k * (2 if inner else 1)):
        q = inner if inner and i % 2 else r
        a = math.radians(turn) + 2 * math.pi * i / (k * (2 if inner else 1))
        pts.append((x + q * math.cos(a), y + q * math.sin(a)))
    return pts


def dot(x, y, r, c=INK):
    return f'<circle cx="{n(x)}" cy="{n(y)}" r="{n(r)}" fill="{c}"/>'


BOLT = [(23, 3), (8, 22), (17, 22), (13, 37), (32, 16), (22, 16), (28, 3)]


def gold():
    bar = lambda x, y: s([(x + 4, y), (x + 14, y), (x + 18, y + 11), (x, y + 11)], GOLD, 1)
    return bar(2, 23) + bar(20, 23) + bar(11, 9)


def tokens():
    return s(ngon(20, 20, 17, 6, 30), PLUM) + s(ngon(20, 20.5, 9.5, 5, -90, 4.4), BONE, w=2.2)


def fuel():
    return (stroke("M14 10V5H24V10", INK, 6) + stroke("M14 10V5H24V10", FLAME[1], 2.6) + s([(7, 10), (26, 10), (33, 17), (33, 36), (7, 36)], FLAME, 2)
            + stroke("M13 18L27 31M27 18L13 31", INK, 3))


def energy():
    o = s([(15, 3), (25, 3), (25, 8), (15, 8)], IRON) + s([(8, 7), (32, 7), (32, 37), (8, 37)], COAL, 3)
    for y, c in ((29, CYAN[2]), (21.5, CYAN[1]), (14, CYAN[0])):
        o += P(d([(12, y), (28, y), (28, y + 5), (12, y + 5)]), c)
    return o


def heat():
    return ("".join(stroke(f"M27 {y}H{x}", INK, 5.4) + stroke(f"M27 {y}H{x}", BONE[0], 2.2) for y, x in ((7, 34), (15, 32), (23, 34)))
            + stroke("M17 8V28", INK, 13) + dot(17, 29, 10.5) + stroke("M17 8V28", BONE[1], 7) + dot(17, 29, 7.4, FLAME[1]) + stroke("M17 14V28", FLAME[1], 4)
            + dot(19, 27, 2.4, FLAME[0]))


def shield(ramp=CYAN):
    p = [(20, 3), (34, 8), (33, 22), (20, 37), (7, 22), (6, 8)]
    return (s(p, ramp, light=0, shade=0) + P(d([(20, 3), (34, 8), (33, 22), (20, 37)]), ramp[2]) + P("M20 3L6 8L6.5 15L20 11Z", ramp[0])
            + P("M12 17L20 22L28 17V22L20 28L12 22Z", BONE[0]))


def physical():
    return s([(5, 12), (12, 12), (12, 28), (5, 28)], GOLD, light=.3) + s([(12, 11), (24, 11), (36, 20), (24, 29), (12, 29)], IRON, tilt=0) + stroke("M16.5 12V28", INK, 2)


def explosive():
    return s(ngon(20, 20, 18.5, 8, 12, 11.5), FLAME, light=0, shade=0) + P(d(ngon(20, 20, 13, 8, 12, 8)), FLAME[0]) + P(d(ngon(20, 20, 7.5, 8, 12, 4.6)), "#FFF7DA")


def electric():
    return s(BOLT, CYAN)


def weight():
    return (ring(20, 10, 5, 3) + s([(11, 14), (29, 14), (35, 36), (5, 36)], COAL, 2)
            + f'<text x="20" y="32" font-family="Bebas Neue" font-weight="bold" font-size="15" text-anchor="middle" fill="{BONE[0]}">KG</text>')


def reach():
    post = "M4 6V34M36 6V34"
    return (stroke(post, INK, 6.4) + stroke(post, BONE[1], 3)
            + s([(6, 20), (15, 11), (15, 16.5), (25, 16.5), (25, 11), (34, 20), (25, 29), (25, 23.5), (15, 23.5), (15, 29)], GOLD, tilt=0))


def crown():
    return s([(4, 12), (12, 19), (20, 6), (28, 19), (36, 12), (33, 33), (7, 33)], GOLD) + stroke("M8.5 28H31.5", INK, 2) + "".join(dot(x, y, 3.1) + dot(x, y, 1.6, FLAME[1]) for x, y in ((4.5, 11), (20, 5.5), (35.5, 11)))


def clan():
    return (s([(11, 6), (36, 6), (30, 16), (36, 27), (11, 27)], FLAME) + P(d(ngon(20, 16.5, 6, 5, -90, 2.8)), BONE[0])
            + stroke("M9 4V37", INK, 6.4) + stroke("M9 5V36", BONE[1], 3))


def chat():
    return s([(4, 6), (36, 6), (36, 27), (20, 27), (11, 36), (12, 27), (4, 27)], BONE, 2.5) + dot(13, 16.5, 2.6) + dot(20, 16.5, 2.6) + dot(27, 16.5, 2.6)


def settings():
    pts = []
    for i in range(8):
        a = math.pi * i / 4
        for da, r in ((-.3, 12), (-.2, 17.5), (.2, 17.5), (.3, 12)):
            pts.append((20 + r * math.cos(a + da), 20 + r * math.sin(a + da)))
    return s(pts, IRON) + dot(20, 20, 6.6) + dot(20, 20, 3.4, COAL[0])


def back():
    return s([(3, 20), (19, 5), (19, 13), (36, 13), (36, 27), (19, 27), (19, 35)], GOLD, tilt=0)


def close():
    return s([(9, 4), (20, 14), (31, 4), (36, 9), (26, 20), (36, 31), (31, 36), (20, 26), (9, 36), (4, 31), (14, 20), (4, 9)], FLAME)


def lock():
    return stroke("M12 20V12A8 8 0 0 1 28 12V20", INK, 8) + stroke("M12 20V12A8 8 0 0 1 28 12V20", IRON[0], 3.4) + s([(6, 18), (34, 18), (34, 36), (6, 36)], GOLD, 2) + dot(20, 25.5, 3.2) + stroke("M20 26V31", INK, 2.8)


def check():
    return s([(3, 21), (9, 14), (16, 21), (31, 5), (37, 11), (16, 34)], GREEN)


def attack():
    return ring(20, 20, 11.5, 4, FLAME) + stroke("M20 2V13M20 27V38M2 20H13M27 20H38", INK, 6, "butt") + stroke("M20 3.500V12M20 28V36.500M3.5 20H12M28 20H36.5", BONE[0], 2.6, "butt") + dot(20, 20, 2.6)


def walk():
    return (s([(8, 3), (19, 3), (27, 15), (21, 21), (10, 15)], IRON, 1) + s([(12, 17), (21, 19), (18, 28), (9, 28)], COAL, light=0, shade=0)
            + s([(2, 36), (6, 26), (20, 26), (30, 32), (30, 36)], IRON, 1) + s([(27, 20), (32, 20), (38, 26.5), (32, 33), (27, 33), (33, 26.5)], GOLD, light=.4, shade=0, w=2.6))


def jump():
    return (s([(13, 27), (27, 27), (24, 33), (20, 39), (16, 33)], FLAME, light=.4, shade=0, w=2.8)
            + s([(20, 2), (36, 18), (27, 18), (27, 28), (13, 28), (13, 18), (4, 18)], GOLD))


def drone():
    return (stroke("M8 13L20 20L32 13", INK, 6) + stroke("M8 13L20 20L32 13", IRON[1], 2.4) + s([(1, 8), (15, 8), (13, 12), (3, 12)], IRON, w=2.6) + s([(25, 8), (39, 8), (37, 12), (27, 12)], IRON, w=2.6)
            + s([(11, 17), (29, 17), (33, 25), (26, 34), (14, 34), (7, 25)], IRON) + dot(20, 25.5, 5.4) + dot(20, 25.5, 3.6, FLAME[1]) + dot(21.2, 24.3, 1.5, FLAME[0]))


def repair():
    return f'<g transform="rotate(45 20 20)">' + s([(15, 12), (12, 8), (12, 0), (17, -2), (17, 5), (23, 5), (23, -2), (28, 0), (28, 8), (25, 12), (25, 38), (20, 42), (15, 38)], IRON, tilt=.1) + dot(20, 36.5, 1.9) + "</g>"


def fire():
    return (s([(20, 2), (31, 15), (34, 25), (29, 34), (20, 38), (11, 34), (6, 25), (9, 15), (14, 19)], FLAME, light=0, shade=0)
            + P("M20 13L27 23L28 29L24 34.500L16 34.500L12 29L14 23L17 25Z", FLAME[0]) + P("M20 23L24 29L22 34.500H18L16 29Z", "#FFF7DA"))


def star():
    return s(ngon(20, 21.5, 19, 5, -90, 8.8), GOLD)


# ---- figures of items

def rounds():
    """Bullets to be spent."""
    one = lambda x: s([(x, 17), (x + 4, 6), (x + 8, 6), (x + 12, 17)], IRON, w=2.8, tilt=0) + s([(x, 17), (x + 12, 17), (x + 12, 36), (x, 36)], GOLD, 1, w=2.8)
    return one(5) + one(23)


def rocket():
    return (s([(1, 15), (9, 20), (1, 25)], FLAME, light=.5, shade=0, w=2.6) + s([(7, 6), (15, 6), (22, 14), (22, 26), (15, 34), (7, 34), (11, 20)], COAL, w=2.8)
            + s([(11, 13), (26, 13), (26, 27), (11, 27)], IRON) + s([(25, 13), (38, 20), (25, 27)], FLAME, tilt=0))


def snow():
    arms = "".join(f"M20 20L{n(20 + 17 * math.cos(math.radians(a)))} {n(20 + 17 * math.sin(math.radians(a)))}" for a in range(30, 390, 60))
    return stroke(arms, INK, 10) + stroke(arms, CYAN[1], 4.6) + s(ngon(20, 20, 8, 6, 0), CYAN, w=2.4)


def shots():
    """How often something can be used."""
    return "".join(s([(x, y), (x + 14, y), (x + 14, y + 14), (x, y + 14)], GOLD, 3) for x, y in ((13, 3), (3, 21), (23, 21)))


def endless():
    return "".join(ring(x, 20, 7, 4, GOLD) for x in (11, 29))


def shove(away=True):
    """An arrow away from a wall, or towards it."""
    arrow = [(15, 15), (24, 15), (24, 7), (38, 20), (24, 33), (24, 25), (15, 25)]
    return s([(3, 4), (10, 4), (10, 36), (3, 36)], COAL, 1) + s(arrow if away else [(53 - x, y) for x, y in reversed(arrow)], GOLD, tilt=0)


def power():
    roof = lambda y: s([(20, y), (36, y + 13), (36, y + 21), (20, y + 10), (4, y + 21), (4, y + 13)], GOLD, tilt=0)
    return roof(17) + roof(2)


def cracked():
    return s([(5, 5), (35, 5), (35, 35), (5, 35)], IRON, 3) + stroke("M22 5L16 15L24 21L15 29L18 35", INK, 3.4)


# ---- what buttons do: bone for plain orders, colour for things

def plus():
    return s([(15, 4), (25, 4), (25, 15), (36, 15), (36, 25), (25, 25), (25, 36), (15, 36), (15, 25), (4, 25), (4, 15), (15, 15)], BONE)


def minus():
    return s([(4, 15), (36, 15), (36, 25), (4, 25)], BONE)


def chevron(turn):
    """Points right, turned clockwise."""
    a = math.radians(turn)
    return s([(20 + x * math.cos(a) - y * math.sin(a), 20 + x * math.sin(a) + y * math.cos(a)) for x, y in ((-10, -16), (-1, -16), (13, 0), (-1, 16), (-10, 16), (3, 0))], BONE, tilt=0)


def play():
    return s([(9, 4), (35, 20), (9, 36)], BONE, 2)


def pause():
    return s([(7, 5), (17, 5), (17, 35), (7, 35)], BONE, 1) + s([(23, 5), (33, 5), (33, 35), (23, 35)], BONE, 1)


def replay():
    """An arrow that runs back to where it began."""
    loop = arc(20, 23, 12, math.radians(0), math.radians(270))
    return stroke(loop, INK, 10.5) + stroke(loop, BONE[1], 5.4) + s([(19, 2), (34, 11), (19, 20)], BONE, light=.5, shade=0, tilt=0)


def television():
    """Shows it once more."""
    return (stroke("M12 2L20 10L28 2", INK, 6) + stroke("M12.5 2.5L20 10L27.5 2.5", IRON[0], 2.4) + s([(2, 9), (38, 9), (38, 36), (2, 36)], IRON, 3)
            + f'<path d="M7 16L9 14L31 14L33 16L33 29L31 31L9 31L7 29Z" fill="#2B1D22" stroke="{INK}" stroke-width="2" stroke-linejoin="round"/>' + s([(15.5, 16), (26.5, 22.5), (15.5, 29)], GOLD, w=2, tilt=0))


def leave():
    return s([(4, 4), (23, 4), (23, 36), (4, 36)], COAL, 1) + P("M8 8H19V32H8Z", "#241B21") + s([(12, 15), (24, 15), (24, 8), (38, 20), (24, 32), (24, 25), (12, 25)], GOLD, tilt=0)


def kick():
    return s([(12, 2), (26, 2), (25, 19), (37, 25), (38, 32), (11, 32)], FLAME, 1) + s([(10, 31), (38, 31), (38, 37), (10, 37)], COAL, 1) + "".join(stroke(f"M{x} {y}h-6", INK, 5) + stroke(f"M{x} {y}h-6", BONE[0], 2) for x, y in ((8, 12), (7, 21), (7, 30)))


def mech():
    leg = lambda x: s([(x, 20), (x + 8, 20), (x + 5, 28), (x + 11, 37), (x - 1, 37), (x - 1, 28)], COAL, 1, w=2.8)
    return leg(9) + leg(22) + s([(9, 3), (26, 3), (37, 12), (35, 19), (27, 25), (9, 25), (3, 17), (3, 9)], FLAME) + s([(23, 11), (35, 12), (32, 18), (22, 17)], GOLD, light=0, shade=0, w=2.4)


def swords():
    blade = s([(17, -4), (20, -9), (23, -4), (23, 25), (17, 25)], IRON, tilt=0, w=2.8) + s([(12, 25), (28, 25), (28, 30), (12, 30)], GOLD, w=2.6) + s([(18, 30), (22, 30), (22, 41), (18, 41)], FLAME, w=2.4)
    return "".join(f'<g transform="rotate({turn} 20 20) translate(3.2 3.2) scale(.84)">{blade}</g>' for turn in (-45, 45))


def trophy():
    return ring(9, 12, 5, 2.6, GOLD) + ring(31, 12, 5, 2.6, GOLD) + s([(8, 3), (32, 3), (30, 17), (23, 24), (23, 29), (30, 33), (30, 37), (10, 37), (10, 33), (17, 29), (17, 24), (10, 17)], GOLD)


def pencil():
    return ('<g transform="rotate(45 20 20)">' + s([(15, -2), (25, -2), (25, 5), (15, 5)], FLAME, 1) + s([(15, 5), (25, 5), (25, 31), (20, 42), (15, 31)], GOLD, tilt=0) + s([(17, 35), (23, 35), (20, 42)], COAL, light=0, shade=0, w=2) + "</g>")


def console():
    return s([(3, 5), (37, 5), (37, 35), (3, 35)], COAL, 2) + stroke("M9 13L17 20L9 27M21 28H31", GREEN[0], 3.4)


def chest():
    return s([(4, 17), (36, 17), (34, 36), (6, 36)], FLAME, 1) + s([(8, 4), (32, 4), (37, 17), (3, 17)], FLAME, 2) + s([(15, 13), (25, 13), (25, 24), (15, 24)], GOLD, 1, w=2.6)


def link(gap=0):
    """Two rings of a chain, closed or pulled apart."""
    return '<g transform="rotate(-45 20 20)">' + "".join(ring(20 + side * (7.5 + gap), 20, 8, 4.4, BONE) for side in (-1, 1)) + "</g>"


def info():
    return s([(15, 3), (25, 3), (25, 11), (15, 11)], BONE, 2) + s([(11, 15), (25, 15), (25, 31), (29, 31), (29, 37), (11, 37), (11, 31), (15, 31), (15, 21), (11, 21)], BONE)


def marked(drawing, sign):
    """A thing with a small sign in its corner that says what happens to it."""
    return f'<g transform="scale(.9)">{drawing}</g><g transform="translate(18 18) scale(.55)">{sign}</g>'


ALL = [gold, tokens, fuel, energy, heat, shield, physical, explosive, electric, weight, reach, crown, clan,
       chat, settings, back, close, lock, check, attack, walk, jump, drone, repair, fire, star]


def icon(f, x, y, size=40):
    k = size / 40
    return f'<g transform="translate({n(x)} {n(y)})' + (f' scale({k:.3f})' if k != 1 else "") + f'">{f()}</g>'
