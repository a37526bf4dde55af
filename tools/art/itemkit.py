"""What every part of a mech and every item is drawn with: the class, and shapes that many families use."""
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
