"""Battlefields and effects."""
import random
from kit import *

DUST = dict(
    sky=("#0F3F4A", "#2B7C7C", "#9CC3A0", "#FFE2A0"),
    sun="#FFF8DC", halo="#FFEDB4",
    cloud=("#FFEFC4", "#F7A257", "#C9603A"),
    far=("#F6BE7C", "#E9A066"), mid=("#D98450", "#B25E3E", "#8A4234"),
    near=("#A85436", "#6E3230", "#472329"),
    ground=("#F2AE62", "#CF7B42", "#97502F", "#5C2E28"))


def gradient(name, stops, x=(0, 0), y=(0, 1)):
    s = "".join(f'<stop offset="{o}" stop-color="{c}"/>' for o, c in stops)
    return f'<linearGradient id="{name}" x1="{x[0]}" y1="{y[0]}" x2="{x[1]}" y2="{y[1]}">{s}</linearGradient>'


def stone(x, y, k, g):
    p = [(x - k * 1.3, y + k * .5), (x - k * .9, y - k * .4), (x - k * .1, y - k * .8), (x + k * .8, y - k * .5), (x + k * 1.3, y + k * .5)]
    lit, dim = planes(p, .4, .3)
    return (f'<path d="{d(p)}" fill="{INK}" stroke="{INK}" stroke-width="{n(max(2, k*.3))}" stroke-linejoin="round"/>'
            + P(d(p), g[1]) + P(lit, g[0]) + P(dim, g[3]))


def cliff(brim, height, tones):
    """What one sees where high ground ends: rock below a lit brim, wherever that runs from west to east; so the outline of a whole plateau will do.
    The ground above it is drawn later. The sun stands in the south-east. All faces of one tone are one shape: that is painted soonest."""
    lit, ground, rock, dark = tones
    seen = [(a, b, (b[1] - a[1]) / (b[0] - a[0])) for a, b in zip(brim, brim[1:]) if b[0] > a[0]]
    broad = [face for face in seen if abs(face[2]) < 4]                              # on others, a brim would be a hairline
    faces = lambda low, some: "".join(d([a, b, (b[0], b[1] + low), (a[0], a[1] + low)]) for a, b, _ in some)
    sunny, shady = [face for face in seen if face[2] < -.3], [face for face in seen if face[2] > .3]
    folds = "".join(d([a, (a[0] + w, a[1] + w * slope), (a[0] + w / 3, a[1] + height)]) for a, b, slope in broad[1:] for w in [min(9, b[0] - a[0])])
    layers = (faces(height, seen), rock, 1), (faces(height, sunny), ground, .6), (faces(height, shady), dark, .6), (folds, dark, .7), (faces(4, broad), lit, 1)
    return "".join(P(shape, tone, f' fill-opacity="{k}"' if k < 1 else "") for shape, tone, k in layers if shape)


def burst(x, y, r, points=11, seed=1, squash=1):
    g = random.Random(seed)
    pts = []
    for i in range(points * 2):
        a = math.pi * i / points + g.uniform(-.08, .08)
        k = r * (g.uniform(.86, 1.25) if i % 2 == 0 else g.uniform(.5, .62))
        pts.append((x + k * math.cos(a), y + k * math.sin(a) * squash))
    return pts


FIRE = ("#FFF7DA", "#FFD552", "#FF8B1F", "#D93A1C")
SMOKE = ("#8A6A62", "#5A4148", "#38282F")


def puff(x, y, r, tone=SMOKE, turn=0):
    """Smoke is a boulder: eight corners, three tones, ink."""
    p = [(x + r * (1 + .08 * (i % 3 - 1)) * math.cos(math.pi * i / 4 + .3 + turn), y + r * (1 + .08 * (i % 2)) * math.sin(math.pi * i / 4 + .3 + turn)) for i in range(8)]
    lit, dim = planes(p, .36, .36)
    return (f'<path d="{d(p)}" fill="{tone[1]}" stroke="{INK}" stroke-width="3" stroke-linejoin="round"/>' + P(lit, tone[0]) + P(dim, tone[2]))


def explosion(x, y, r, seed=4):
    g = random.Random(seed)
    t = []
    for a, k, q in ((200, .95, .36), (330, 1.0, .32), (250, 1.1, .3), (150, .9, .27), (20, .95, .26), (95, .8, .26)):
        t.append(puff(x + r * k * math.cos(math.radians(a)), y + r * k * .9 * math.sin(math.radians(a)), r * q, turn=a))
    star = burst(x, y, r, 12, seed)
    t.append(f'<path d="{d(star)}" fill="{FIRE[3]}" stroke="{INK}" stroke-width="4.5" stroke-linejoin="round"/>')
    for k, c in ((.8, FIRE[2]), (.56, FIRE[1]), (.33, FIRE[0])):
        t.append(P(d([(x + (a - x) * k, y + (b - y) * k) for a, b in star]), c))
    for i in range(9):
        a = g.uniform(0, 6.28)
        q = r * g.uniform(1.25, 1.75)
        s = g.uniform(2.5, 5)
        px, py = x + q * math.cos(a), y + q * math.sin(a) * .85
        ux, uy = math.cos(a), math.sin(a) * .85
        t.append(P(d([(px - uy * s * .6, py + ux * s * .6), (px + uy * s * .6, py - ux * s * .6), (px - ux * s * 5, py - uy * s * 5)]), FIRE[1] if i % 2 else FIRE[2]))
        t.append(f'<path d="{d([(px+s,py),(px,py+s),(px-s*.9,py+s*.3),(px-s*.3,py-s)])}" fill="{STEEL[1]}" stroke="{INK}" stroke-width="2" stroke-linejoin="round"/>')
    return "".join(t)


def muzzle(x, y, r):
    """A flash that leaves to the right."""
    p = [(x - 2, y - r * .3), (x + r * .3, y - r * .9), (x + r * .5, y - r * .4), (x + r * 1.3, y - r * .62), (x + r * 1.1, y - r * .2), (x + r * 2.2, y),
         (x + r * 1.1, y + r * .2), (x + r * 1.3, y + r * .62), (x + r * .5, y + r * .4), (x + r * .3, y + r * .9), (x - 2, y + r * .3)]
    t = f'<path d="{d(p)}" fill="{FIRE[2]}" stroke="{INK}" stroke-width="4" stroke-linejoin="round"/>'
    for k, c in ((.74, FIRE[1]), (.46, FIRE[0])):
        t += P(d([(x + (a - x) * k, y + (b - y) * k) for a, b in p]), c)
    return t


def shot(x1, x2, y, h=7):
    """A shell and the air it tore: bright head right, three tapering tails."""
    t = P(d([(x1, y), (x2 - 14, y - h), (x2 - 14, y + h)]), FIRE[2], ' fill-opacity=".75"')
    t += P(d([(x1 + (x2 - x1) * .3, y), (x2 - 14, y - h * .5), (x2 - 14, y + h * .5)]), FIRE[0])
    t += f'<path d="M{n(x2-18)} {n(y-h)}L{n(x2-4)} {n(y-h)}L{n(x2+8)} {n(y)}L{n(x2-4)} {n(y+h)}L{n(x2-18)} {n(y+h)}Z" fill="{STEEL[1]}" stroke="{INK}" stroke-width="3" stroke-linejoin="round"/>'
    t += P(d([(x2 - 17, y - h + 1), (x2 - 4, y - h + 1), (x2 + 5, y - 1), (x2 - 17, y - 1)]), STEEL[0])
    return t


def shadow(x, y, w):
    """What stands on the ground darkens it: a flat stone shape, never a soft spot."""
    return P(d([(x - w * .5, y + 1), (x - w * .44, y - 3), (x + w * .44, y - 3), (x + w * .5, y + 1), (x + w * .36, y + 7), (x - w * .36, y + 7)]), INK, ' fill-opacity=".5"')


def scene(body, w=800, h=480):
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {w} {h}" width="{w}" height="{h}">\n{body}\n</svg>\n'


