"""Shapes and light for every picture: a handful of calls that turn corner points into inked, lit steel."""
import math

INK = "#1A1317"
HOT = "#FFB23E"      # rim light
WHITE_HOT = "#FFF3CF"
CREAM = "#FFE6B4"    # light tone laid over paint
STEEL = ("#D3CCC0", "#8F8984", "#514B4E")   # light, mid, shade
DARK = ("#6E666A", "#474146", "#2B262B")
PAINT = "#8E8C8A"
SUN = (0.62, -0.78)  # where the light comes from: in front and above


def n(v):
    s = f"{v:.1f}"
    return "0" if s == "-0.0" else s[:-2] if s.endswith(".0") else s


def d(poly, close=True):
    return "M" + "L".join(f"{n(x)} {n(y)}" for x, y in poly) + ("Z" if close else "")


def cham(pts, c=4):
    """Cuts every corner by c; a point with a third number brings its own cut."""
    out, k = [], len(pts)
    for i, p in enumerate(pts):
        x, y = p[0], p[1]
        cc = p[2] if len(p) > 2 else c
        if cc <= 0:
            out.append((x, y))
            continue
        for q in (pts[i - 1], pts[(i + 1) % k]):
            dx, dy = q[0] - x, q[1] - y
            l = math.hypot(dx, dy) or 1
            t = min(cc, l * 0.46) / l
            out.append((x + dx * t, y + dy * t))
    return out


def cut(poly, a, b):
    """The piece of poly on the left of the line from a to b, as one walks it on the screen."""
    side = lambda p: (b[0] - a[0]) * (p[1] - a[1]) - (b[1] - a[1]) * (p[0] - a[0])
    out = []
    for i, p in enumerate(poly):
        q = poly[(i + 1) % len(poly)]
        sp, sq = side(p), side(q)
        if sp <= 0:
            out.append(p)
        if sp * sq < 0:
            t = sp / (sp - sq)
            out.append((p[0] + (q[0] - p[0]) * t, p[1] + (q[1] - p[1]) * t))
    return out


def box(poly):
    xs, ys = [p[0] for p in poly], [p[1] for p in poly]
    return min(xs), min(ys), max(xs), max(ys)


def planes(poly, light=0.34, shade=0.4, tilt=0.3, step=0.13):
    """Light piece and shade piece of a surface. Both edges slope away from the sun and break once,
    a little behind the middle, so that flat steel looks folded."""
    x0, y0, x1, y1 = box(poly)
    w, h = x1 - x0, y1 - y0
    xs, lean = x0 + w * .46, h * .12
    t = tilt * min(w, h) / 2

    def below(frac):
        """Everything under the broken edge, frac of the height from the top."""
        y = y0 + h * frac
        back = cut(poly, (xs - lean, y1 + 1), (xs + lean, y0 - 1))
        front = cut(poly, (xs + lean, y0 - 1), (xs - lean, y1 + 1))
        return [cut(back, (x1, y + t - h * step), (x0, y - t - h * step)) if back else [],
                cut(front, (x1, y + t), (x0, y - t)) if front else []]

    def above(frac):
        y = y0 + h * frac
        back = cut(poly, (xs - lean, y1 + 1), (xs + lean, y0 - 1))
        front = cut(poly, (xs + lean, y0 - 1), (xs - lean, y1 + 1))
        return [cut(back, (x0, y - t - h * step), (x1, y + t - h * step)) if back else [],
                cut(front, (x0, y - t), (x1, y + t)) if front else []]
    lit = above(light) if light else []
    dim = below(1 - shade) if shade else []
    return "".join(d(p) for p in lit if len(p) > 2), "".join(d(p) for p in dim if len(p) > 2)


def inside(p, poly):
    c = False
    for a, b in zip(poly, poly[1:] + poly[:1]):
        if (a[1] > p[1]) != (b[1] > p[1]) and p[0] < (b[0] - a[0]) * (p[1] - a[1]) / (b[1] - a[1]) + a[0]:
            c = not c
    return c


def overlap(p, q):
    a, b = box(p), box(q)
    return sum(inside((x + .5, y + .5), p) and inside((x + .5, y + .5), q)
               for x in range(int(max(a[0], b[0])), int(min(a[2], b[2])) + 1)
               for y in range(int(max(a[1], b[1])), int(min(a[3], b[3])) + 1))


def area(poly):
    return sum(p[0] * q[1] - q[0] * p[1] for p, q in zip(poly, poly[1:] + poly[:1])) / 2


def rim(poly, inset=.5, width=2.6, limit=0.35, trim=2, sun=SUN):
    """Tapered slivers along the edges that look at the sun."""
    if area(poly) < 0:
        poly = poly[::-1]
    k = len(poly)
    edges = []
    for i in range(k):
        p, q = poly[i], poly[(i + 1) % k]
        dx, dy = q[0] - p[0], q[1] - p[1]
        l = math.hypot(dx, dy) or 1e-6
        nx, ny = dy / l, -dx / l
        edges.append((p, q, (nx, ny), nx * sun[0] + ny * sun[1] > limit))
    if all(e[3] for e in edges) or not any(e[3] for e in edges):
        return []
    start = next(i for i in range(k) if edges[i][3] and not edges[i - 1][3])
    runs, run = [], []
    for j in range(k):
        e = edges[(start + j) % k]
        if e[3]:
            run.append(e)
        elif run:
            runs.append(run)
            run = []
    if run:
        runs.append(run)
    out = []
    for r in runs:
        length = sum(math.dist(e[0], e[1]) for e in r)
        if length < 7:
            continue

        def offset(dist):
            pts = []
            for i in range(len(r) + 1):
                if i == 0 or i == len(r):
                    e = r[0] if i == 0 else r[-1]
                    p = e[0] if i == 0 else e[1]
                    ux, uy = (e[1][0] - e[0][0]), (e[1][1] - e[0][1])
                    l = math.hypot(ux, uy)
                    s = min(trim, l * 0.3) * (1 if i == 0 else -1)
                    pts.append((p[0] - e[2][0] * dist + ux / l * s, p[1] - e[2][1] * dist + uy / l * s))
                else:
                    a, b = r[i - 1][2], r[i][2]
                    mx, my = a[0] + b[0], a[1] + b[1]
                    m = (mx * a[0] + my * a[1]) or 1
                    p = r[i][0]
                    pts.append((p[0] - mx / m * dist, p[1] - my / m * dist))
            return pts
        outer, inner = offset(inset), offset(inset + width)
        if len(r) == 1:
            (ax, ay), (bx, by) = inner
            inner = [(ax + (bx - ax) * .25, ay + (by - ay) * .25), (ax + (bx - ax) * .75, ay + (by - ay) * .75)]
            out.append(outer + inner[::-1])
        else:
            out.append(outer + inner[1:-1][::-1])
    return out


def P(dd, fill, extra=""):
    return f'<path d="{dd}" fill="{fill}"{extra}/>'


def stroke(dd, color, w, cap="round", extra=""):
    return f'<path d="{dd}" fill="none" stroke="{color}" stroke-width="{n(w)}" stroke-linecap="{cap}" stroke-linejoin="round"{extra}/>'


def mixed(a, b, part):
    """A tone between two others."""
    return "#" + "".join(f"{round(int(a[i:i+2], 16) * (1 - part) + int(b[i:i+2], 16) * part):02X}" for i in (1, 3, 5))


def overlaid(color, paint=PAINT):
    """Painted steel in a player's colour, as the game's overlay makes it."""
    channels = zip(bytes.fromhex(paint[1:]), bytes.fromhex(color[1:]))
    return "#" + "".join(f"{round(2 * p * c / 255 if p < 128 else 255 - 2 * (255 - p) * (255 - c) / 255):02X}" for p, c in channels)


class Part:
    """One picture. Layers from back to front: contour, chassis, paint, colour, form, metal."""

    def __init__(s, w, h, weight=6.4, **anchors):
        s.w, s.h, s.weight, s.anchors = w, h, weight, anchors
        s.contour, s.chassis, s.paint, s.form, s.metal, s.plates, s.decal, s.extent, s.fire = [], [], [], [], [], [], [], [], []
        s.layer = s.chassis

    # ---- surfaces
    def silhouette(s, shape):
        """Outlines all turn one way, or the parts where they overlap would fall out."""
        if isinstance(shape, tuple):
            x, y, r = shape
            s.extent.append((x - r, y - r, x + r, y + r))
            s.contour.append(circle(x, y, r))
        else:
            s.extent.append(box(shape))
            s.contour.append(d(shape if area(shape) > 0 else shape[::-1]))

    def plate(s, pts, c=4, light=0.34, shade=0.4, tilt=0.3, rimmed=True, line=3.2, step=.13):
        """Painted armour."""
        p = cham(pts, c)
        s.silhouette(p)
        s.chassis.append(f'<path d="{d(p)}" fill="{INK}" stroke="{INK}" stroke-width="{n(line)}" stroke-linejoin="round" transform="translate(-.6 .9)"/>')
        for q in s.plates:
            if overlap(p, q) > 6:
                print("painted plates overlap:", [tuple(round(v) for v in a) for a in (box(p), box(q))])
        s.plates.append(p)
        s.paint.append(d(p))
        lit, dim = planes(p, light, shade, tilt, step)
        if lit:
            s.form.append(P(lit, CREAM, ' fill-opacity=".34"'))
        if dim:
            s.form.append(P(dim, INK, ' fill-opacity=".44"'))
        if rimmed:
            for r in rim(p):
                s.form.append(P(d(r), HOT))
        return p

    def block(s, pts, ramp=DARK, c=3, light=0.3, shade=0.4, tilt=0.2, rimmed=False, line=3, outline=True):
        """Bare metal, on the layer that is current."""
        p = cham(pts, c)
        if outline:
            s.silhouette(p)
        s.layer.append(P(d(p), ramp[1]))
        lit, dim = planes(p, light, shade, tilt)
        if lit:
            s.layer.append(P(lit, ramp[0]))
        if dim:
            s.layer.append(P(dim, ramp[2]))
        if rimmed:
            for r in rim(p, line / 2, 2):
                s.layer.append(P(d(r), HOT))
        s.layer.append(stroke(d(p), INK, line))
        return p

    def tube(s, x1, y1, x2, y2, w, w2=None, ramp=STEEL, line=3, rimmed=True, outline=True, c=0):
        """A cylinder from one point to another: light on the side of the sun, shade on the other."""
        w2 = w2 or w
        l = math.hypot(x2 - x1, y2 - y1)
        ux, uy = (x2 - x1) / l, (y2 - y1) / l
        nx, ny = uy, -ux
        if nx * SUN[0] + ny * SUN[1] < 0:
            nx, ny = -nx, -ny
        at = lambda f: [(x1 + nx * w * f, y1 + ny * w * f), (x2 + nx * w2 * f, y2 + ny * w2 * f)]
        band = lambda a, b: d(at(a) + at(b)[::-1])
        p = cham(at(.5) + at(-.5)[::-1], c)
        if outline:
            s.silhouette(p)
        L = s.layer
        L.append(P(d(p), ramp[1]))
        L.append(P(band(.5 if rimmed else .4, .12), ramp[0]))
        L.append(P(band(-.14, -.5), ramp[2]))
        if rimmed:
            (ax, ay), (bx, by) = at(.5)
            k = line / 2 + .7
            L.append(stroke(f"M{n(ax-nx*k)} {n(ay-ny*k)}L{n(bx-nx*k)} {n(by-ny*k)}", HOT, 1.6, "butt"))
        L.append(stroke(d(p), INK, line))

    def disc(s, x, y, r, ramp=STEEL, hub=True, line=3, outline=True, rimmed=True):
        """A joint."""
        L = s.layer
        if outline:
            s.silhouette((x, y, r))
        L.append(f'<circle cx="{n(x)}" cy="{n(y)}" r="{n(r)}" fill="{ramp[1]}" stroke="{INK}" stroke-width="{n(line)}"/>')
        L.append(P(moon(x, y, r - line * .4, -140, 40, .42), ramp[0]))
        L.append(P(moon(x, y, r - line * .4, 40, 220, .42), ramp[2]))
        if rimmed and r > 6:
            a0, a1 = math.radians(-95), math.radians(0)
            rr = r - line * .5 - .7
            L.append(stroke(arc(x, y, rr, a0, a1), HOT, 1.6))
        if hub:
            q = r * .42
            L.append(f'<circle cx="{n(x)}" cy="{n(y)}" r="{n(q)}" fill="{DARK[1]}" stroke="{INK}" stroke-width="{n(line*.7)}"/>')
            L.append(f'<circle cx="{n(x+q*.25)}" cy="{n(y-q*.3)}" r="{n(q*.4)}" fill="{STEEL[0]}"/>')

    def piston(s, x1, y1, x2, y2, w=7, split=.55, ramp=DARK, outline=True):
        """Sleeve, chrome rod, two eyes."""
        L = s.layer
        mx, my = x1 + (x2 - x1) * split, y1 + (y2 - y1) * split
        rod, sleeve = f"M{n(x1)} {n(y1)}L{n(x2)} {n(y2)}", f"M{n(x1)} {n(y1)}L{n(mx)} {n(my)}"
        l = math.hypot(x2 - x1, y2 - y1)
        ux, uy = (x2 - x1) / l, (y2 - y1) / l
        nx, ny = uy, -ux
        if nx * SUN[0] + ny * SUN[1] < 0:
            nx, ny = -nx, -ny
        o = w * .22
        L.append(stroke(rod, INK, w * .55 + 3, "butt"))
        L.append(stroke(rod, STEEL[1], w * .55, "butt"))
        L.append(stroke(f"M{n(x1+nx*w*.1)} {n(y1+ny*w*.1)}L{n(x2+nx*w*.1)} {n(y2+ny*w*.1)}", WHITE_HOT, w * .2, "butt"))
        L.append(stroke(sleeve, INK, w + 3, "butt"))
        L.append(stroke(sleeve, ramp[1], w, "butt"))
        L.append(stroke(f"M{n(x1+nx*o)} {n(y1+ny*o)}L{n(mx+nx*o)} {n(my+ny*o)}", ramp[0], w * .3, "butt"))
        L.append(stroke(f"M{n(mx-ux*1.2)} {n(my-uy*1.2)}L{n(mx+ux*1.2)} {n(my+uy*1.2)}", INK, w + 4, "butt"))
        for x, y in ((x1, y1), (x2, y2)):
            L.append(f'<circle cx="{n(x)}" cy="{n(y)}" r="{n(w*.52)}" fill="{STEEL[1]}" stroke="{INK}" stroke-width="2.2"/>')
            L.append(f'<circle cx="{n(x)}" cy="{n(y)}" r="{n(w*.16)}" fill="{INK}"/>')

    def hose(s, dd, w=4, color=None, outline=True):
        L = s.layer
        L.append(stroke(dd, INK, w + 3))
        L.append(stroke(dd, color or DARK[1], w))
        L.append(stroke(dd, DARK[0] if not color else CREAM, w * .3, extra=' transform="translate(.5 -.9)"'))

    def bolts(s, pts, r=1.9):
        for x, y in pts:
            s.layer.append(f'<circle cx="{n(x)}" cy="{n(y)}" r="{n(r)}" fill="{INK}"/>')
            s.layer.append(f'<circle cx="{n(x+r*.28)}" cy="{n(y-r*.35)}" r="{n(r*.5)}" fill="{STEEL[0]}"/>')

    def slots(s, x, y, w, h, count, gap=2.2, lean=0, color=INK):
        step = (w + gap) / count
        for i in range(count):
            a = x + i * step
            b = a + step - gap
            s.layer.append(P(d([(a + lean, y), (b + lean, y), (b, y + h), (a, y + h)]), color))

    def scar(s, x, y, l=8, turn=-.5, w=2.2):
        """A gouge: dark steel, a bright lip on the lower side."""
        c, q = math.cos(turn), math.sin(turn)
        at = lambda a, b: (x + a * c - b * q, y + a * q + b * c)
        s.form.append(P(d([at(0, .4), at(l * .55, w * .5 + 1), at(l, .4), at(l * .6, 0)]), STEEL[0]))
        s.form.append(P(d([at(0, 0), at(l * .35, -w * .5), at(l, 0), at(l * .55, w * .5)]), DARK[2]))

    def stripe(s, plate, a, b, w, color="#F4E6CB", opacity=.8):
        """A band of second paint across a plate, from a to b."""
        l = math.dist(a, b)
        ox, oy = (b[1] - a[1]) / l * w, -(b[0] - a[0]) / l * w
        q = cut(cut(plate, a, b), (b[0] + ox, b[1] + oy), (a[0] + ox, a[1] + oy))
        s.decal.append(P(d(q), color, f' fill-opacity="{opacity}"'))

    def seam(s, pts, w=1.7):
        """A joint between two sheets of one plate."""
        s.form.append(stroke(d(pts, False), INK, w))
        s.form.append(stroke(d([(x - .9, y + 1.3) for x, y in pts], False), CREAM, .8, extra=' stroke-opacity=".5"'))

    def line(s, pts, w=1.8, color=INK, extra=""):
        s.extent.append(box(pts))
        s.layer.append(stroke(d(pts, False), color, w, extra=extra))

    def add(s, text):
        s.layer.append(text)

    def glow(s, pts, c=1, core=None, hot=("#FF7A1A", "#FFC94D", "#FFF6D6")):
        """Lit glass: a dark frame, three hot steps."""
        p = cham(pts, c)
        x0, y0, x1, y1 = box(p)
        s.layer.append(f'<path d="{d(p)}" fill="{hot[0]}" stroke="{INK}" stroke-width="3" stroke-linejoin="round"/>')
        h = y1 - y0
        s.layer.append(P(d(cut(p, (x0, y1 - h * .3), (x1, y1 - h * .3))), hot[1]))
        s.layer.append(P(d(cut(cut(p, (x0, y1 - h * .55), (x1, y1 - h * .55)), (x0 + (x1 - x0) * .45, y0), (x0 + (x1 - x0) * .35, y1))), hot[2]))

    # ---- output
    def body(s, color=None, dark=0, ids=False):
        """The whole picture, in a player's colour or as it is. With ids the game can lay a colour over the paint itself."""
        i = lambda name: f' id="{name}"' if ids else ""
        o = [f'<path{i("contour")} d="{"".join(s.contour)}" fill="{INK}" stroke="{INK}" stroke-width="{n(s.weight)}" stroke-linejoin="round" transform="translate(-1.1 1.3)"/>',
             f'<g{i("chassis")}>' + "".join(s.chassis) + "</g>"]
        if s.paint:
            paint = "".join(s.paint)
            o.append(f'<path{i("paint")} d="{paint}" fill="{overlaid(color) if color else PAINT}"/>')
            if ids:
                o.append(f'<g id="mcColor">{P(paint, PAINT)}</g>')
        o.append(f'<g{i("form")}>' + "".join(s.decal + s.form) + "</g>")
        o.append(f'<g{i("metal")}>' + "".join(s.metal) + "</g>")
        if dark:
            o.append(f'<g opacity="{dark}"><path d="{"".join(s.contour)}" fill="{INK}" stroke="{INK}" stroke-width="{n(s.weight*.5)}"/></g>')
        return "\n".join(o)

    def view(s):
        """The rectangle that holds all of the ink."""
        k = s.weight / 2
        x0, y0 = math.floor(min(e[0] for e in s.extent) - k - 1.1), math.floor(min(e[1] for e in s.extent) - k + 1.3)
        x1, y1 = math.ceil(max(e[2] for e in s.extent) + k - 1), math.ceil(max(e[3] for e in s.extent) + k + 1.3)
        return x0, y0, x1 - x0, y1 - y0


def circle(x, y, r):
    return f"M{n(x-r)} {n(y)}a{n(r)} {n(r)} 0 1 1 {n(2*r)} 0a{n(r)} {n(r)} 0 1 1 {n(-2*r)} 0Z"


def arc(x, y, r, a0, a1):
    big = 1 if abs(a1 - a0) > math.pi else 0
    return f"M{n(x+r*math.cos(a0))} {n(y+r*math.sin(a0))}A{n(r)} {n(r)} 0 {big} 1 {n(x+r*math.cos(a1))} {n(y+r*math.sin(a1))}"


def moon(x, y, r, deg0, deg1, depth):
    """A crescent between two angles; depth is how far it reaches in, of the radius."""
    a0, a1 = math.radians(deg0), math.radians(deg1)
    big = 1 if abs(a1 - a0) > math.pi else 0
    x0, y0, x1, y1 = x + r * math.cos(a0), y + r * math.sin(a0), x + r * math.cos(a1), y + r * math.sin(a1)
    chord = math.dist((x0, y0), (x1, y1)) / 2
    sag = r * (1 - depth) if abs(a1 - a0) >= math.pi - .01 else r * (1 - depth)
    # inner arc passes at distance r*(1-depth) from the centre on the bisector
    mid = math.sqrt(max(r * r - chord * chord, 0))
    h = max(sag - mid, .1)
    R = (chord * chord + h * h) / (2 * h)
    return f"M{n(x0)} {n(y0)}A{n(r)} {n(r)} 0 {big} 1 {n(x1)} {n(y1)}A{n(R)} {n(R)} 0 0 0 {n(x0)} {n(y0)}Z"
