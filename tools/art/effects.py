"""Shots, fire and blasts. What moves by itself is a row of drawings, one group per frame;
what the game moves is built from named groups, each drawn around its own origin."""
import random
import re
from xml.etree import ElementTree
from kit import *
from worlds import drawn, flat, placed, points, svg

# core, light, middle, deep
RAMPS = dict(
    orange=("#FFF7DA", "#FFD552", "#FF8B1F", "#D93A1C"), red=("#FFF1DE", "#FFB07A", "#F0462A", "#9E1B22"),
    blue=("#F4FFFF", "#9BE6FF", "#2FA8F5", "#1661C0"), green=("#FBFFE0", "#D2F56B", "#6CC22E", "#2E7A22"),
    purple=("#FFF2FF", "#EBA6FF", "#A84BE0", "#5B2197"), white=("#FFFFFF", "#E9F7FF", "#B4DCF2", "#6FA3C9"))
# a boulder of fire cools into a boulder of smoke: light, middle, dark
COOLING = (("#FFF7DA", "#FFD552", "#FF8B1F"), ("#FFD552", "#FF8B1F", "#D93A1C"), ("#F5914A", "#B5452A", "#66292B"),
           ("#B9A396", "#86706C", "#574749"), ("#DDD2C4", "#ADA097", "#776C6A"))
RUBBLE, DUST, STEAM = ("#A07C66", "#6A4B47", "#41302F"), ("#F2D2A0", "#C99A66", "#8F6644"), ("#FFFFFF", "#D5E4EA", "#9DB7C4")
BRASS, SCARLET = ("#FFE07A", "#F5A623", "#A85B14"), ("#FF8A5C", "#E2402A", "#8E1F22")


# ---- shapes
def inked(p, fill, w=3):
    p = points(p) if isinstance(p, str) else p
    return f'<path d="{d(p)}" fill="{fill}" stroke="{INK}" stroke-width="{n(w)}" stroke-linejoin="round"/>'


def shrunk(p, k, at=(0, 0)):
    return [(at[0] + (x - at[0]) * k, at[1] + (y - at[1]) * k) for x, y in p]


def burning(p, ramp, ink_=3, at=(0, 0), steps=(.8, .56, .33)):
    """Fire in any outline: the same shape again, smaller and hotter each time."""
    p = points(p) if isinstance(p, str) else p
    return inked(p, ramp[3], ink_) + "".join(flat(shrunk(p, k, at), c) for k, c in zip(steps, ramp[2::-1]))


def mirrored(half, k=1):
    """An outline from its upper half, along the axis y 0."""
    p = [(x * k, -y * k) for x, y in points(half)]
    return p + [(x, -y) for x, y in p[::-1] if y]


def spikes(r, count, seed=1, squash=1, turn=0, low=.56, wild=.2):
    g, out = random.Random(seed), []
    for i in range(count * 2):
        a = math.pi * (i + g.uniform(-.2, .2)) / count + turn
        k = r * (low * g.uniform(.9, 1.1) if i % 2 else g.uniform(1 - wild, 1 + wild))
        out.append((k * math.cos(a), k * math.sin(a) * squash))
    return out


def star(r, ramp, count=11, seed=1, ink_=3.6, **more):
    return burning(spikes(r, count, seed, **more), ramp, ink_)


def boulder(x, y, r, tone, turn=0, w=None):
    """Fire and smoke come in stones: eight corners, three tones, ink. The ink of small ones is thinner, or they would end as black rings."""
    w = w or min(2.6, r * .4)
    p = [(x + r * (1 + .1 * (i % 3 - 1)) * math.cos(math.pi * i / 4 + turn), y + r * (1 + .1 * (i % 2)) * math.sin(math.pi * i / 4 + turn)) for i in range(8)]
    lit, dim = planes(shrunk(p, 1 - w * .5 / r, (x, y)), .38, .38)
    return inked(p, tone[1], w) + P(lit, tone[0]) + P(dim, tone[2])


def dart(x, y, angle, length, width, tone):
    """A sliver that flies along its angle: thick head, pointed tail."""
    c, s = math.cos(angle), math.sin(angle)
    return flat([(x + c * width, y + s * width), (x - s * width * .5, y + c * width * .5),
            (x - c * length, y - s * length), (x + s * width * .5, y - c * width * .5)], tone)


def spark(x, y, k, tone):
    return flat([(x, y - 12 * k), (x + 5 * k, y), (x, y + 8 * k), (x - 5 * k, y)], tone)


def chip(x, y, s, turn):
    p = [(x + s * k * math.cos(turn + a), y + s * k * math.sin(turn + a)) for a, k in ((0, 1.2), (1.4, .8), (2.9, 1.1), (4.4, .9))]
    return inked(p, STEEL[1], 2) + flat([p[3], p[0], ((p[0][0] + p[2][0]) / 2, (p[0][1] + p[2][1]) / 2)], STEEL[0])


def bolt(x0, y0, x1, y1, ramp, seed=1, bends=4, w=6, wild=.22):
    """Lightning from one point to another: ink, colour, white core."""
    g, l, line = random.Random(seed), math.dist((x0, y0), (x1, y1)), [(x0, y0)]
    for i in range(1, bends):
        k, off = i / bends + g.uniform(-.06, .06), wild * g.uniform(.5, 1) * (-1) ** i
        line.append((x0 + (x1 - x0) * k - (y1 - y0) * off, y0 + (y1 - y0) * k + (x1 - x0) * off))
    dd = d(line + [(x1, y1)], False)
    return stroke(dd, INK, w + 4) + stroke(dd, ramp[2], w) + stroke(dd, ramp[0], w * .42)


def blaze(tips, ramp, ink_=3, x=0, y=0):
    """Fire in one silhouette. Each tip: where it stands, its height, how far it leans."""
    (x0, h0, _), (x1, h1, _) = tips[0], tips[-1]
    p = [(x0 - 9 - h0 * .1, -h0 * .12)]
    for (at, h, lean), after in zip(tips, tips[1:] + [None]):
        p += [(at - 6 - h * .05, -h * .44), (at + lean * .4 - 3, -h * .66), (at + lean, -h), (at + lean * .5 + 3, -h * .7)]
        if after:
            p.append(((at + after[0]) / 2 + lean * .2, -min(h, after[1]) * .5))
    p += [(x1 + 6 + h1 * .06, -h1 * .4), (x1 + 9 + h1 * .1, -h1 * .12), (x1 * .5, 5), (x0 * .5, 5)]
    return burning([(x + a, y + b) for a, b in p], ramp, ink_, (x + sum(t[0] for t in tips) / len(tips), y - 1), (.8, .56, .32))


# ---- how pictures are put together
def child(name, drawing, x=0, y=0, turn=0):
    """A group that the game finds by its name and moves."""
    t = f"translate({n(x)} {n(y)})" + (f" rotate({n(turn)})" if turn else "")
    return f'<g id="{name}" transform="{t}">{drawing}</g>'


def frames(draw, count, name="frame"):
    """One group per frame; draw gets the time from 0 to 1. Browsers show the first."""
    hidden = ' display="none"' if name == "frame" else ""
    return "\n".join(f'<g id="{name}{i+1}"{hidden if i else ""}>{draw(i / (count - 1))}</g>' for i in range(count))


def corners(path):
    """Every point that a path names; for an arc also the points that it may reach."""
    x = y = 0
    for command, rest in re.findall(r"([A-Za-z])([^A-Za-z]*)", path):
        v = [float(a) for a in re.findall(r"-?\d*\.?\d+", rest)]
        kind, (ox, oy) = command.upper(), (x, y) if command.islower() else (0, 0)
        size = dict(H=1, V=1, A=7).get(kind, 2)
        for i in range(size - 1, len(v), size):
            last = x, y
            x, y = (ox + v[i], y) if kind == "H" else (x, oy + v[i]) if kind == "V" else (ox + v[i - 1], oy + v[i])
            yield x, y
            if kind == "A":
                half = math.dist(last, (x, y)) / 2
                yield from (((x + last[0]) / 2 + a, (y + last[1]) / 2 + a) for a in (-half, half))


def moved(m, text):
    """The matrix m after one more transform attribute."""
    for move, rest in re.findall(r"(\w+)\(([^)]*)\)", text):
        v = [float(a) for a in rest.split()]
        turn = math.radians(v[0])
        a, b, c, e, x, y = dict(translate=(1, 0, 0, 1, v[0], v[-1]), scale=(v[0], 0, 0, v[-1], 0, 0),
                                rotate=(math.cos(turn), math.sin(turn), -math.sin(turn), math.cos(turn), 0, 0))[move]
        m = (m[0] * a + m[2] * b, m[1] * a + m[3] * b, m[0] * c + m[2] * e, m[1] * c + m[3] * e, m[0] * x + m[2] * y + m[4], m[1] * x + m[3] * y + m[5])
    return m


def ink(node, m=(1, 0, 0, 1, 0, 0)):
    """The outermost points of everything drawn under a node."""
    m, get = moved(m, node.get("transform", "")), lambda key: float(node.get(key, 0))
    ends = ((get("cx") + a * get("r"), get("cy") + a * get("r")) for a in (-1, 1)) if node.tag == "circle" else corners(node.get("d", ""))
    w = get("stroke-width") / 2
    for x, y in ends:
        px, py = m[0] * x + m[2] * y + m[4], m[1] * x + m[3] * y + m[5]
        yield from ((px - w, py - w), (px + w, py + w))
    for inner in node:
        yield from ink(inner, m)


def picture(name, pictures=None):
    """One drawing, in a viewBox that holds all of its ink; the game places it by its 0 0."""
    draw, *how = (pictures or PICTURES)[name]
    body = draw(*how)
    x0, y0, x1, y1 = box(list(ink(ElementTree.fromstring(f"<g>{body}</g>"))))
    x, y = math.floor(x0), math.floor(y0)
    return svg(body, x, y, math.ceil(x1) - x, math.ceil(y1) - y)


# ---- explosions and hits
slow_end = lambda t: 1 - (1 - t) ** 2


def endless(at, frames, begin, steps):
    """Key frames of what goes its way again and again, and begins it at a frame of its own; `at` says where it is, from 0 to 1."""
    moments = {0, frames - 1, (begin - 1) % frames, *((begin + frames * i // steps) % frames for i in range(steps))}
    return "; ".join(f"{f + 1} {at((f - begin) % frames / frames)}" for f in sorted(moments))


def rising(name, tone, way, stones=4, frames=96):
    """Smoke without end: its stones follow each other. The way has x, y, size and opacity, from where it comes out to where it is gone."""
    most, last, o = max(size for _, _, size, _ in way), len(way) - 1, ""

    def at(t):
        i = min(int(t * last), last - 1)
        return [a + (b - a) * (t * last - i) for a, b in zip(way[i], way[i + 1])]

    keys = lambda t: "x={} y={} scale={:.2f} alpha={:.2f}".format(*map(n, at(t)[:2]), at(t)[2] / most, at(t)[3])
    for i in range(stones):
        begin = frames * i // stones
        x, y, size, seen = at(-begin % frames / frames)
        o += (f'<g id="mcStone{i+1}" transform="translate({n(x)} {n(y)}) scale({size / most:.2f})" opacity="{seen:.2f}"'
              f' data-keys="{endless(keys, frames, begin, last)}">{boulder(0, 0, most, tone, i * 1.9, 2.4)}</g>')
    return f'<g id="{name}" data-frames="{frames}">{o}</g>'


def explosion(r, count=12, seed=4, ramp="orange", stones=9, chips=7):
    """A flash, a ball of burning boulders, smoke that rises; splinters fall."""
    g, hot = random.Random(seed), RAMPS[ramp]
    balls = [(2 * math.pi * i / stones + g.uniform(-.25, .25), g.uniform(.8, 1.15), g.uniform(.26, .5), g.uniform(0, .16)) for i in range(stones)]
    balls += [(2.1 * i + g.uniform(-.3, .3), .3, g.uniform(.4, .52), g.uniform(.02, .1)) for i in range(3)]
    splinters = [(g.uniform(-2.9, -.2), g.uniform(.5, 1.2), g.uniform(.05, .09) * r + 1.6, g.uniform(0, 6)) for _ in range(chips)]
    flashes = (.05, .62), (.13, 1.12), (.21, 1.16), (.29, .94), (.37, .62)      # until when, how large

    def ball(t, angle, reach, size, late):
        t = max(0, t - late * .5)
        size *= r * (min(1, .5 + t * 3) if t < .4 else 1 - ((t - .4) / (.6 - late * .5)) ** 1.4)
        if size < 2:
            return ""
        far = r * reach * (.5 + .56 * slow_end(t))
        return boulder(far * math.cos(angle), far * math.sin(angle) * .92 - r * .7 * t * t, size, COOLING[min(4, int(t * 5.6 + late * 7))], angle + t)

    def splinter(t, angle, reach, size, spin):
        far = r * (.85 + reach * slow_end(t))
        x, y = far * math.cos(angle), far * math.sin(angle) + r * 1.4 * t * t
        return (dart(x, y, angle, r * .5 * (1 - t), size * 1.1, hot[1]) if t < .45 else "") + chip(x, y, size * (1 - t * .7), spin + t * 9)

    def draw(t):
        far = r * (1.25 + t * 2)
        rays = "".join(dart(far * math.cos(a), far * math.sin(a), a, r * .6, r * .07, hot[0]) for a in (.4, 1.3, 2.6, 3.5, 4.4, 5.5)) if .04 < t < .3 else ""
        size = next((size for end, size in flashes if t < end), 0)
        return (rays + ("".join(ball(t, *b) for b in balls) if t > .04 else "")
                + (star(r * size, hot, 12, seed + int(t * 40), min(4, 2 + r * .05)) if size else "")
                + ("".join(splinter(t, *s) for s in splinters) if .05 < t < .8 else ""))
    return frames(draw, count)


def hit(r, ramp, count=8, chips=0, bolts=0, stones=0, seed=2):
    """What a shot leaves in the air for a moment: a star that empties, and its weapon's own splinters."""
    g, hot = random.Random(seed), RAMPS[ramp]
    angles = [2 * math.pi * i / 7 + g.uniform(-.3, .3) for i in range(7)]

    def draw(t):
        far = r * (.5 + .9 * slow_end(t))
        at = lambda a, k: (far * k * math.cos(a), far * k * math.sin(a))
        o = "".join(dart(*at(a, 1.2), a, r * .8 * (1 - t), r * .13 * (1.2 - t), hot[1 + i % 2]) for i, a in enumerate(angles))
        o += star(r * (.6, .98, .86, .7, .44)[int(t * 8)], hot, 8, seed + int(t * 20), 3) if t < .62 else ""
        if t < .95:
            o += "".join(bolt(*at(a, .4), *at(a, 1.35), hot, seed + i + int(t * 30), 3, 4.6 * (1.1 - t)) for i, a in enumerate(angles[::2][:bolts]))
            o += "".join(boulder(*at(a + .3, 1), r * .3 * (1 - t) + 1.5, COOLING[min(4, 1 + int(t * 5))], a) for a in angles[:stones])
        return o + "".join(placed(0, r * t * t, chip(*at(a + .4, 1.3), r * .15 * (1.2 - t), a + t * 8)) for a in angles[:chips])
    return frames(draw, count)


def puff_ball(seed):
    """One ball of a small explosion; the game turns it and lets it grow."""
    stones = (boulder(21 * math.cos(a), 21 * math.sin(a), 11, COOLING[2 + i % 2], a) for i, a in enumerate((seed, seed + 1.4, seed + 2.9, seed + 4.4)))
    return "".join(stones) + star(26, RAMPS["orange"], 10, seed, 3.2)


def great_blast(ramp, flash=0, balls=0, cloud=True, tail=True):
    """A mushroom in parts: the game shrinks the flash, lifts the balls and fades the cloud. 0 0 is the middle of its cap."""
    hot, o = RAMPS[ramp], []
    cap = (-84, 8, 26), (-58, -30, 30), (-20, -50, 33), (24, -50, 32), (60, -28, 30), (86, 8, 25), (-52, 28, 24), (54, 28, 24), (0, 34, 26)
    if cloud and not balls:   # nothing else fills it
        cap = (-34, 0, 32), (34, 2, 31), (0, -14, 36), *cap
    if cloud:
        o.append(child("mcFallout", "".join(boulder(x, y, r, COOLING[3], x * .1, 3.2) for x, y, r in cap)))
    if tail:
        o.append(child("mcFireTail", blaze([(-18, 90, 4), (2, 150, 0), (20, 80, -4)], hot, 3.6), 0, 160))
    for i, (x, y, r) in enumerate(((0, -12, 40), (-38, 4, 30), (38, 6, 31), (-18, -36, 26), (22, -34, 27))[:balls]):
        o.append(child(f"mcFire{i+1}", boulder(0, 0, r, hot[1:], i, 3.4), x, y))
    if flash:
        o.append(child("mcFlash", flat(spikes(flash, 14, 3, low=.7), hot[1], .6) + flat(spikes(flash * .72, 14, 4, low=.7), hot[0])))
    return "\n".join(o)


def nova(r, ramp, count=12, squash=1.0, seed=6):
    """A wave that runs outwards in all directions; squashed, it runs over the ground."""
    hot = RAMPS[ramp]

    def draw(t):
        wide, rim_ = .5 * (1 - t) + .05, spikes(r * (.24 + .8 * slow_end(t)), 13, seed + int(t * 3), squash, low=.86, wild=.06)
        band = lambda outer, inner: d(shrunk(rim_, 1 - wide * outer)) + d(shrunk(rim_, 1 - wide * inner)[::-1])
        edge = f' stroke="{INK}" stroke-width="{n(3.2 * (1 - t) + .6)}" stroke-linejoin="round"'
        flash = star(r * (.5 - t), hot, 10, seed, 3, squash=max(squash, .4)) if t < .3 else ""
        return P(band(0, 1), hot[3], edge) + P(band(.14, .74), hot[2]) + P(band(.2, .5), hot[1]) + flash if t < .97 else ""
    return frames(draw, count)


# ---- fire
def column(height, ramp, count=14, seed=5, wide=1):
    """Fire that breaks out of the ground and stands for a moment."""
    hot = RAMPS[ramp]

    def draw(t):
        g, o = random.Random(seed + int(t * 40)), ""
        high = height * (min(1, .35 + t * 3) if t < .55 else max(0, 1 - (t - .55) / .42))
        if high > 10:
            o += blaze([(x * wide, high * k * g.uniform(.85, 1.1), g.uniform(-7, 9)) for x, k in ((-27, .42), (-9, .78), (9, 1), (28, .5))], hot, 3.4)
            o += "".join(spark(g.uniform(-26, 26), -high * g.uniform(.75, 1.25), g.uniform(.5, 1), hot[1 + i % 2]) for i in range(4))
        stones = (-36, 1), (36, 1.1), (-22, .7), (24, .8)
        glow = (hot[1:], hot[1:], *COOLING[3:], COOLING[4])
        return o + "".join(boulder(x * wide * (1 + t), -2 - 16 * t * k, 9 * k * (1.15 - t), glow[int(t * 4)], k) for x, k in stones if t < .95)
    return frames(draw, count)


def flame(ramp, count=11, size=100, name="mcGrp"):
    """One flame of a stream: it licks up, tears and goes out."""
    def draw(t):
        g, hot, lean = random.Random(int(t * 99)), RAMPS[ramp], 16 * math.sin(t * 9)
        high, slim = size * (.3 + 1.5 * t if t < .34 else .86 - (t - .34) * .8), 1 - t * .5
        body = blaze([(-16 * slim, high * .62, lean * .6), (4, high, lean), (22 * slim, high * .5, lean)], hot, 3, 0, -14 * t) if t < .84 else ""
        bits = ("".join(spark(g.uniform(-26, 26) + lean, -high * g.uniform(.7, 1.2) - 30 * t, g.uniform(.5, 1.1), hot[1 + i % 3]) for i in range(5))
                if t > .2 else "")
        soot = "".join(boulder(x, y - 40 * t, r * (1.3 - t), COOLING[4]) for x, y, r in ((-12, -66, 9), (7, -50, 5))) if .7 < t < .97 else ""
        return soot + body + bits
    return frames(draw, count, name)


def fire_band(ramp):
    """A bed of fire that the game widens."""
    hot, top = RAMPS[ramp], [(-75 + i * 15, -6 - 9 * (i % 2) - i % 3 * 2) for i in range(1, 10)]
    edge = lambda k: [(x, y * k) for x, y in [(-75, 10)] + top + [(75, 10)] + [(60 - i * 30, 13 + i % 2 * 3) for i in range(5)]]
    return inked(edge(1), hot[3], 2.6) + "".join(flat(edge(k), c) for k, c in ((.78, hot[2]), (.52, hot[1]), (.28, hot[0])))


def jet(ramp, count=12, length=82):
    """Fire that is blown to the right: tongues on both sides lean with the stream. The game shows it twice as large, and turned down by 20 degrees."""
    def draw(t):
        g, hot = random.Random(int(t * 70) + 2), RAMPS[ramp]
        near, l = length * max(0, t - .6) * 2.2, length * min(1, .3 + t * 2.4)
        if l - near < 16:
            return ""
        wide = 1 if t < .6 else 1.3 - t * .7
        at = lambda k, w: (near + (l - near) * k, (4 + 17 * k) * w * wide)
        edge = lambda: [at(0, .7)] + [p for k in (.2, .46, .72)
                for p in (at(k - .06, 1), at(k + .16 + g.uniform(-.03, .03), g.uniform(1.2, 1.5)), at(k + .08, .74))]
        over, under = [(x, -y) for x, y in edge()], edge()[::-1]
        fire = burning(over + [at(1.14, -.1), at(.9, .1), at(1.04, .36)] + under, hot, 2, at(.36, 0), (.76, .5, .28))
        return placed(0, 0, fire + "".join(dart(l * g.uniform(1, 1.3), g.uniform(-16, 16), 0, 12, 2.6, hot[1]) for _ in range(3)), -20)
    return frames(draw, count)


def billow(ramp, count=12, r=30):
    """A ball of the stream: it rolls, opens and cools. Whichever way it is turned, it looks the same."""
    hot = RAMPS[ramp]
    tones = (hot[0], hot[1], hot[2]), (hot[1], hot[2], hot[3]), (hot[2], hot[3], COOLING[2][2]), COOLING[3], COOLING[4]

    def draw(t):
        if t > .95:
            return ""
        size, tone = r * (.5 + .9 * t if t < .4 else .86 * (1 - (t - .4) / .6)), tones[min(4, int(t * 5.5))]
        balls = [(r * (.3 + .75 * t) * math.cos(a + t), r * (.3 + .75 * t) * math.sin(a + t), a) for a in (0, 1.3, 2.5, 3.8, 5)]
        return "".join(boulder(x, y, size * (.62 if i % 2 else .78) + 1.5, tone, a) for i, (x, y, a) in enumerate(balls)) + (star(size * 1.1, hot, 8, 3, 3) if t < .34 else "")
    return frames(draw, count)


def trail(ramp, count=12):
    """A burning splinter, nose to the right, that leaves smoke."""
    def draw(t):
        smoke_ = "".join(boulder(-18 * i - 20 * t, (-1) ** i * 4 - 10 * t, 9 * (1.1 - t) * (1 - i * .13), COOLING[min(4, 2 + i)])
                for i in (4, 3, 2, 1) if i * .07 < t < .95)
        return smoke_ + (burning(mirrored("-52 0 -20 5 -26 11 0 12 14 9 20 0", 1.05 - t * .7), RAMPS[ramp], 3, (4, 0), (.74, .48, .26)) if t < .86 else "")
    return frames(draw, count)


def stomp(ramp, k=1.0):
    """A wave of fire that runs to the right over the floor; the game moves and shrinks it."""
    fire = blaze([(-30 * k, 20 * k, -6), (-12 * k, 42 * k, 4), (8 * k, 62 * k, 16), (26 * k, 30 * k, 12)], RAMPS[ramp], 3.4)
    return fire + "".join(boulder(x * k, y * k, r * k, RUBBLE) for x, y, r in ((-30, -4, 8), (-44, -7, 6), (24, -3, 7)))


def stomp_hit(ramp, count=10):
    """The ground under a heavy foot: a flat star, stones that hop."""
    hops = (-52, 1), (-34, 1.4), (-12, .8), (16, 1.2), (38, 1.5), (56, .9)

    def draw(t):
        stones = (boulder(x * (.7 + t * .6), -4 - 130 * k * t * max(0, .8 - t), 8 * k ** .5 * (1.1 - t * .6), RUBBLE, t * 5 + x) for x, k in hops)
        return (star(64 * (.6 + .6 * slow_end(t)), RAMPS[ramp], 10, 7, 3.4, squash=.22) if t < .5 else "") + ("".join(stones) if t < .95 else "")
    return frames(draw, count)


def smoke(r, tone, count=12, rise=1.2, spread=1, seed=3):
    """A puff that rises and crumbles."""
    g = random.Random(seed)
    balls = [(g.uniform(-1, 1) * spread, g.uniform(-.5, .4), g.uniform(.4, .7), g.uniform(0, .25)) for _ in range(7)]

    def ball(t, x, y, size, late):
        t = max(0, t - late)
        size *= r * (min(1, .3 + t * 4) if t < .3 else 1 - (t - .3) / (.72 - late))
        return boulder(x * r * (.7 + t * .7), y * r * .6 - r * rise * slow_end(t), size, tone, x * 4 + t) if size > 1.6 else ""
    return frames(lambda t: "".join(ball(t, *b) for b in balls), count)


# ---- guns: mcEffect1 runs forward and shrinks, mcEffect2 glows behind it
FLASHES = dict(      # upper half of the flash, the muzzle at 0 0
    gun="-.1 .3 .3 .95 .5 .42 1.3 .66 1.1 .22 2.2 0", laser="-.1 .24 .34 .62 .56 .26 1.1 .42 1 .14 2.9 0",
    heat="-.1 .44 .4 .9 .72 .66 1.1 1 1.2 .52 1.7 .6 1.56 .22 2.1 0", rocket="-.3 .5 .2 1.05 .6 .74 1.1 1.1 1.14 .5 1.7 .5 1.5 0",
    shot="-.1 .3 .8 1.5 .66 .66 1.8 1.3 1.24 .46 2.2 .5 1.6 .16 2.7 0", orb="-.1 .6 .3 1.3 .56 .74 1.1 1.1 1 .42 1.5 .3 1.3 0")


def flash(kind, size, ramp):
    return burning(mirrored(FLASHES[kind], size), RAMPS[ramp], 3, (size * .16, 0), (.76, .5, .28))


def muzzle(kind, size, ramp):
    smoke_ = "".join(boulder(x * size, y * size, r * size, COOLING[3]) for x, y, r in ((-.5, -.5, .4), (-.4, .55, .44), (-.9, .1, .36)))
    ring = stroke(f"M{n(size*.7)} {n(-size*.9)}L{n(size*.9)} 0L{n(size*.7)} {n(size*.9)}", RAMPS[ramp][1], 2.4) if kind == "laser" else ""
    return (child("mcEffect2", smoke_ if kind == "rocket" else star(size * .72, RAMPS[ramp], 8, 3, 2.6))
            + "\n" + child("mcEffect1", flash(kind, size, ramp) + ring))


def machine_gun(count, size, ramp="orange"):
    """Flashes that the game shows in turn."""
    kinds = ("gun", 1), ("shot", .84), ("laser", .9), ("heat", .92)
    return "\n".join(child(f"mcGrp{i+1}", flash(kind, size * k, ramp)) for i, (kind, k) in enumerate(kinds[:count]))


# ---- what flies: nose to the right, 0 0 in the middle of the head
def slug(l, h, ramp, tail=70):
    """A shell of steel and the air it tore."""
    hot = RAMPS[ramp]
    nose = [(-l * .5, -h * .5), (l * .12, -h * .5), (l * .5, 0), (l * .12, h * .5), (-l * .5, h * .5)]
    inner, band = shrunk(nose, .82), [(-l * .34, -h * .4), (-l * .2, -h * .4), (-l * .2, h * .4), (-l * .34, h * .4)]
    air = flat([(-l * .4, -h * .5), (-l * .4, h * .5), (-tail, 0)], hot[2], .75) + flat([(-l * .4, -h * .26), (-l * .4, h * .26), (-tail * .7, 0)], hot[0])
    return (air + inked(nose, STEEL[1]) + flat(cut(inner, (-l, -h * .08), (l, -h * .08)), STEEL[0])
            + flat(cut(inner, (l, h * .2), (-l, h * .2)), STEEL[2]) + flat(band, hot[2]))


def plasma(l, h, ramp, tail=60, horns=False):
    """A bolt of energy: a hot drop that pulls three threads behind it."""
    hot = RAMPS[ramp]
    thread = lambda y, k, c: flat([(-l * .3, y - h * .16), (-l * .3, y + h * .16), (-l * .4 - tail * k, y * 1.6)], c)
    horn = lambda s: burning([(-l * .1, s * h * .4), (-l * .5, s * h * 1.05), (l * .16, s * h * .44)], hot, 2.6, (-l * .1, s * h * .5), (.6,))
    return (thread(-h * .26, .7, hot[2]) + thread(h * .26, .6, hot[2]) + thread(0, 1, hot[1]) + (horn(-1) + horn(1) if horns else "")
            + burning([(x * l, y * h) for x, y in mirrored("-.5 .16 -.1 .5 .28 .4 .5 0")], hot, 3, (l * .06, 0), (.76, .5, .28)))


def grenade(ramp, magnet=False):
    """The can tumbles: the game turns mcGrenade."""
    hot = RAMPS[ramp]
    body = (inked(cham(points("-12 -8 9 -8 13 -4 13 4 9 8 -12 8"), 3), DARK[1]) + flat("-10 -6 8 -6 11 -2 -10 -2", DARK[0])
            + inked("-4 -8 3 -8 3 8 -4 8", hot[2], 2) + flat("-3 -7 2 -7 2 -2 -3 -2", hot[1]) + inked("-17 -4 -12 -5 -12 5 -17 4", STEEL[1], 2.4))
    if magnet:
        body += (inked("9 -10 22 -10 22 -4 14 -3 14 3 22 4 22 10 9 10 6 4 6 -4", hot[3])
                + drawn("0 17 -8.5 20.5 -8.5 20.5 -5.5 17 -5.5\n0 17 5.5 20.5 5.5 20.5 8.5 17 8.5", STEEL))
    return child("mcGrenade", body, turn=-35)


def rocket(l, h, ramp, fins=1.0):
    """mcFire is the exhaust, drawn short: the game lengthens it."""
    hot, at = RAMPS[ramp], lambda text: [(x * l, y * h) for x, y in points(text)]
    fire = flat([(2, -h * .3), (2, h * .3), (-9, 0)], hot[2]) + flat([(2, -h * .16), (2, h * .16), (-5, 0)], hot[0])
    fin = lambda s: inked([(-l * .5, s * h * .36), (-l * .62, s * h * (.5 + .5 * fins)), (-l * .36, s * h * (.5 + .4 * fins)), (-l * .12, s * h * .36)],
            hot[3], 2.6)
    return (child("mcFire", fire, -l * .54) + fin(-1) + fin(1) + inked(at("-.5 -.42 .2 -.42 .2 .42 -.5 .42"), STEEL[1])
            + flat(at("-.46 -.32 .16 -.32 .16 -.04 -.46 -.04"), STEEL[0])
            + flat(at("-.26 -.36 -.14 -.36 -.14 .36 -.26 .36"), INK, .8) + inked(at("0.18 -.5 .34 -.42 .56 0 .34 .42 .18 .5"), hot[2])
            + flat(at(".22 -.38 .33 -.32 .47 -.06 .22 -.06"), hot[1]))


def orb(ramp):
    """A ball of fire in flight, and the same ball rolling with a crown of sparks."""
    hot = RAMPS[ramp]
    ball = boulder(0, 0, 16, hot[1:], .3, 3) + flat([(x * .5 + 2, y * .5 - 2) for x, y in spikes(13, 6, 4)], hot[0])
    return (child("mcEffect1", flat("0 -15 0 15 -58 -9", hot[2], .8) + flat("0 -9 0 9 -40 -5", hot[1]) + ball)
            + "\n" + child("mcEffect2", star(27, hot, 9, 6, 3) + ball))


def ember(ramp):
    """The tail of an orb; the game shrinks it."""
    return boulder(0, 0, 11, RAMPS[ramp][1:], .8, 2.4)


def crescent(r, thick, bend=62, count=7):
    """A wave front that opens to the left."""
    at = [(r * math.cos(a) - r * .8, r * math.sin(a)) for a in (math.radians(-bend + 2 * bend * i / count) for i in range(count + 1))]
    return at + [(at[i][0] - thick * math.sin(math.pi * i / count), at[i][1]) for i in range(count - 1, 0, -1)]


def front(r, thick, hot, ink_=3.2):
    tone = lambda k, back, c: flat([(x - thick * back, y) for x, y in crescent(r * (1 - back * .1), thick * k, 62 * k ** .5)], c)
    return inked(crescent(r, thick), hot[3], ink_) + tone(.74, .1, hot[2]) + tone(.48, .16, hot[1]) + tone(.24, .2, hot[0])


def shock_wave(ramp):
    hot = RAMPS[ramp]
    torn = "1 -16 -26 -16 -15 -40 -20\n1 -34 -21 -34 -12 -58 -16\n1 -16 26 -16 15 -40 20\n1 -34 21 -34 12 -58 16\n2/.8 -14 -5 -14 5 -64 0"
    return drawn(torn, hot) + front(44, 17, hot)


def shock_tail(ramp, count=8):
    return frames(lambda t: front(34 * (1 - t * .45), 12 * (1 - t) + 1.5, RAMPS[ramp], 3 * (1 - t) + .8) if t < .95 else "", count)


def skull(ramp="red"):
    """A burning grin that a wand throws."""
    flames = burning("8 -20 -10 -24 -34 -18 -22 -12 -58 -8 -30 -2 -66 6 -28 8 -42 18 -12 18 6 18", RAMPS[ramp], 3, (0, 0), (.78, .5))
    face = inked("-8 -16 8 -19 20 -12 23 0 19 6 19 13 8 17 0 12 -8 10 -14 -2", WHITE_HOT)
    return flames + face + flat("5 -8 13 -9 14 -1 6 0", INK) + flat("17 -8 21 -6 21 -1 17 -1", INK) + stroke("M8 9V14M13 8V13", INK, 2)


def hen():
    """Once in five hundred shots."""
    body = inked("-18 -2 -26 -10 -22 0 -28 2 -18 8 -6 13 8 10 13 0 16 -12 10 -18 3 -14 0 -5", "#FFFBEA") + flat("-16 5 -6 10 7 7 10 0 0 4", "#EBDCBD")
    head = (inked("2 -15 5 -23 8 -18 12 -24 14 -17", SCARLET[1], 2.2) + inked("15 -13 25 -9 15 -7", BRASS[1], 2.2)
            + f'<circle cx="11" cy="-12" r="1.8" fill="{INK}"/>')
    return child("mcGrenade", body + head + inked("-10 -1 2 0 -4 7 -12 5", "#EBDCBD", 2) + stroke("M-2 12L-4 19M4 11L4 18", BRASS[1], 3), turn=-30)


def feather():
    return inked("-14 3 -6 -5 6 -7 14 -2 6 3 -4 5", "#FFFBEA", 2.4) + stroke("M-18 5L8 -2", "#AE9877", 1.6)


# ---- beams: the first piece is stretched along x, so it has no ends and no detail
def beam(ramp, h=40):
    hot = RAMPS[ramp]
    bands = (1, INK), (.84, hot[3]), (.66, hot[2]), (.44, hot[1]), (.22, hot[0])
    return "".join(flat([(0, -h * k / 2), (100, -h * k / 2), (100, h * k / 2), (0, h * k / 2)], c) for k, c in bands)


def beam_wave(ramp):
    """A knot of light that runs along the beam."""
    return burning(mirrored("-84 8 -50 18 -58 26 -20 24 -10 36 18 26 40 30 60 16 92 0"), RAMPS[ramp], 3.2, (10, 0))


def beam_charge(kind, ramp):
    """What swells at the muzzle before a beam: a ball, or a slit."""
    hot = RAMPS[ramp]
    if kind == "round":
        return star(40, hot, 12, 5, 3.4) + "".join(dart(50 * math.cos(a), 50 * math.sin(a), a + math.pi, 16, 4, hot[1]) for a in (.5, 1.7, 2.7, 3.7, 5.1))
    return burning(mirrored("-16 10 -6 30 2 56 10 30 30 14 46 0"), hot, 3.4, (4, 0)) + drawn("1 -26 -34 -20 -30 -40 -20\n1 -26 34 -20 30 -40 20", hot)


def beam_core(kind):
    """The white heat over every beam's root."""
    return flat(spikes(22, 8, 2) if kind == "round" else mirrored("-10 6 0 34 8 8 30 0"), "#FFFFFF")


def tesla(ramp, count=6, length=120):
    """Lightning between two points: pieces join end to end, every frame strikes anew."""
    def draw(t):
        seed, hot = int(t * 50) + 3, RAMPS[ramp]
        g = random.Random(seed)
        x = g.uniform(.3, .6) * length
        return bolt(0, 0, length, 0, hot, seed, 6, 7, .13) + bolt(x, g.choice((-8, 8)), x + 26, g.choice((-26, 26)), hot, seed, 3, 4)
    return frames(draw, count)


def repair_ray():
    """A ray that the game lengthens, and a cross that runs down it."""
    hot = RAMPS["green"]
    line = "3 0 -6 28 -6 28 6 0 6\n1 0 -4 28 -4 28 4 0 4\n0 0 -1.5 28 -1.5 28 1.5 0 1.5"
    cross = (inked("-5 -14 5 -14 5 -5 14 -5 14 5 5 5 5 14 -5 14 -5 5 -14 5 -14 -5 -5 -5", hot[2])
            + flat("-3 -11 3 -11 3 -3 11 -3 11 0 -11 0 -11 -3 -3 -3", hot[1]))
    return child("mcLine", drawn(line, (hot[0], hot[2], hot[3], INK)), turn=45) + "\n" + child("mcBall", cross)


# ---- shields
def cell(x, y, r, tones, turn=0):
    p = [(x + r * math.cos(math.pi * i / 3 + turn), y + r * math.sin(math.pi * i / 3 + turn)) for i in range(6)]
    return inked(p, tones[1], 2.4) + flat(cut(shrunk(p, .76, (x, y)), (x - r, y + r * .1), (x + r, y - r * .3)), tones[0])


def shield_plate(ramp):
    """The plate that circles an armed mech."""
    hot = RAMPS[ramp]
    return (inked("0 -46 20 -36 25 0 20 36 0 46 -14 30 -18 0 -14 -30", hot[3], 3.6) + "".join(cell(x, y, 12, hot[1:]) for x, y in ((2, -24), (4, 0), (2, 24)))
            + flat("14 -34 21 -28 23 -6 17 -10", hot[0]))


def shield_wall(ramp, facing=0):
    """Where a shield catches a blow: a bent wall of cells, hottest in the middle. The mech stands on 0 0."""
    hot, o = RAMPS[ramp], ""
    for row, r in enumerate((92, 113)):
        for i in range(-4 + row, 5):
            off = i - row * .5
            a, cold = math.radians(facing + off * 15.4), abs(off) + row * .5
            o += cell(r * math.cos(a), r * math.sin(a) - 66, 14.5 - cold * 1.5, hot[0 if cold < 1.4 else 1 if cold < 3.2 else 2:], a + .5)
    return o


def shield_bubble(ramp, count=10, r=88, cells=16):
    """A whole mech's cover closes from the feet up, then one glint runs over it."""
    hot = RAMPS[ramp]

    def draw(t):
        o = ""
        for a in (2 * math.pi * (i + .5) / cells for i in range(cells)):
            high = (1 - math.sin(a)) / 2
            size, glint = min(1, max(0, (t * 1.9 - high) * 4)), abs(t * 1.9 - .9 - high) < .16
            o += cell(r * math.cos(a), r * math.sin(a), 19 * size, hot[0 if glint else 1:], a + .5) if size > .1 else ""
        return o
    return frames(draw, count)


# ---- electricity, charge, teleport
def short_circuit(ramp, r=26, seed=1, arcs=4, w=5):
    """Four pictures of one spark; the game shows them in turn."""
    def draw(t):
        g, hot, k = random.Random(seed + int(t * 9)), RAMPS[ramp], 1.1 - t * .4
        angles = [g.uniform(-.5, .5) + 2 * math.pi * i / arcs for i in range(arcs)]
        o = "".join(bolt(g.uniform(-6, 6), g.uniform(-6, 6), r * k * math.cos(a), r * k * math.sin(a), hot, seed + i + int(t * 9), 4, w * k)
                for i, a in enumerate(angles))
        return o + (star(r * .36, hot, 7, seed, 2.4) if t < .7 else "")
    return frames(draw, 4, "mc")


def discharge(ramp, r=34, count=8, seed=1):
    def draw(t):
        g, hot, far = random.Random(seed + int(t * 40)), RAMPS[ramp], r * (.5 + .8 * slow_end(t))
        at = lambda a, k: (far * k * math.cos(a), far * k * math.sin(a))
        angles = [g.uniform(0, .9) + 1.26 * i for i in range(5 if t < .6 else 3)]
        o = "".join(bolt(*at(a, .3), *at(a + .3, 1), hot, seed + i + int(t * 40), 4, 6 * (1.1 - t)) for i, a in enumerate(angles))
        return o + (star(r * (.5 - t * .4), hot, 8, seed, 3) if t < .6 else "") if t < .97 else ""
    return frames(draw, count)


def charge_ball(ramp):
    """The heart of a charging weapon; the game lets it swell and shrink."""
    return star(58, RAMPS[ramp], 14, 9, 3.6, low=.7, wild=.14) + flat(spikes(20, 7, 3), "#FFFFFF")


def mote(ramp, r=6, tips=4):
    """One spark. It is drawn by the hundred, so it is a single shape and its core."""
    p = [(r * k * math.cos(math.pi * i / tips), r * k * math.sin(math.pi * i / tips)) for i in range(tips * 2) for k in (.42 if i % 2 else 1,)]
    return inked(p, RAMPS[ramp][2], 1.6) + flat(shrunk(p, .5), RAMPS[ramp][0])


def splinter(ramp, r):
    """A glowing splinter. Clouds of them fly over mechs, so they have no ink: only their light."""
    hot = RAMPS[ramp]
    p = [(r * 1.25, -r * .1), (r * .3, r * .75), (-r * .95, r * .35), (-r * .7, -r * .6), (r * .35, -r * .85)]
    return flat(p, hot[3]) + flat(shrunk(p, .74), hot[2]) + flat(shrunk(p, .42), hot[0])


def teleport_balls(ramp="blue"):
    """Two rings of nine lights round one: the game lets them come and go, and swells mcLight."""
    hot = RAMPS[ramp]
    ball = lambda name, size, r=0, a=0: child(name, boulder(0, 0, size, hot, a, 3), r * math.cos(a), r * math.sin(a) * 1.05)
    ring = lambda name, r, size, turn: [ball(f"{name}{i+1}", size, r, 2 * math.pi * i / 9 + turn) for i in range(9)]
    return "\n".join(ring("mcBallC", 80, 15, .35) + ring("mcBallB", 46, 18, 0) + [ball("mcBallA1", 26), child("mcLight", star(84, hot, 14, 6, 4, low=.66))])


def teleport(ramp="blue", count=16, high=96):
    """Slats of light close over a mech, flare, and open."""
    hot = RAMPS[ramp]

    def slat(i, h):
        p = cham([(i * 17 - 7, -h * .55), (i * 17 + 7, -h * .55), (i * 17 + 7, h * .45), (i * 17 - 7, h * .45)], 4)
        return inked(p, hot[2]) + flat(shrunk(p, .66, (i * 17, 0)), hot[1]) + flat(shrunk(p, .3, (i * 17, 0)), hot[0])

    def draw(t):
        g, shut = random.Random(int(t * 50)), 1 - abs(t * 2 - 1)
        heights = ((i, high * min(1, max(0, shut * 2.2 - abs(i) * .24)) * (1.06 - abs(i) * .1)) for i in range(-3, 4))
        flare = star(high * (.7, 1, .84, .5)[min(3, int((t - .38) * 14))], hot, 13, 4, 4, low=.6) if .38 < t < .66 else ""
        motes = "".join(spark(g.uniform(-72, 72), g.uniform(-90, 60) - 30 * t, g.uniform(.4, .8), hot[i % 2]) for i in range(9)) if .05 < t < .95 else ""
        return f'<g transform="scale(.44)">{"".join(slat(i, h) for i, h in heights if h > 4) + flare + motes}</g>'   # the game shows it three times as large
    return frames(draw, count)


def shut_down():
    """Three arrows press a mech to its knees."""
    arrow = inked("-34 -14 0 4 34 -14 34 2 0 22 -34 2", SCARLET[1], 3.4) + drawn("0 -31 -9.5 0 7 0 12 -31 -4\n2 31 -4 31 .5 0 18 0 13", SCARLET)
    return "\n".join(child(f"mcArrow{i}", f'<g transform="scale(1.5)">{arrow}</g>', 0, -105) for i in (1, 2, 3))


# ---- engines
def nozzle_fire(ramp="orange"):
    """A flame under a foot and its core, drawn below their full size."""
    hot, fire = RAMPS[ramp], points("-9 0 9 0 12 15 7 24 2 46 -5 27 -12 16")
    return (child("mcJet1", burning(shrunk(fire, .7), hot, 2.6, (0, 4), (.78,))) + "\n"
            + child("mcJet2", flat(shrunk(fire, .42), hot[1]) + flat(shrunk(fire, .24), hot[0]), 0, 1))


def charge_engine():
    """It slides out of a mech's back and kicks it forward."""
    t = Part(70, 50)
    t.block([(6, -16), (34, -20), (44, -10), (44, 12), (34, 20), (6, 16)], DARK)
    t.tube(-16, 0, 8, 0, 34, 24, ramp=STEEL)
    t.plate([(12, -14), (32, -17), (38, -8), (38, 8), (12, 10)], 2)
    t.slots(18, -4, 14, 8, 3)
    fire = burning(mirrored("-92 0 -60 12 -66 20 -34 17 -20 24 4 13 6 0"), RAMPS["orange"], 3.4, (-8, 0))
    puffs = [child(f"mcFireB{i}", boulder(0, 0, 22, COOLING[1], .4, 3), -50) for i in range(1, 6)]
    return "\n".join([child("mcFireA", fire, -24), *puffs, child("mcEngine", t.body(), 40)])


# ---- splinters, shells, coins
def casing(l=13, w=5, tones=BRASS):
    at = lambda text: [(x * l / 2, y * w / 2) for x, y in points(text)]
    return (inked(at("-1 -1 1 -1 1 1 -1 1"), tones[1], 2) + flat(at("-.85 -.6 .85 -.6 .85 -.2 -.85 -.2"), tones[0])
            + flat(at("-1.15 -1.4 -.7 -1.4 -.7 1.4 -1.15 1.4"), tones[2]))


DEBRIS = dict(plate="-9 -4 2 -8 10 -2 6 6 -4 7", beam="-12 -2 -8 -6 11 0 10 5 -9 3", shard="-8 6 -2 -9 9 5 2 3",
              pipe="-11 2 -5 -7 -1 -5 -4 1 6 3 10 -2 12 2 8 8 -6 7",
              gear="-3 -9 2 -9 3 -6 7 -7 9 -3 6 0 9 4 5 8 2 5 -2 9 -6 7 -5 3 -9 1 -8 -4 -4 -5")


def debris(kind):
    p = points(DEBRIS[kind])
    return inked(p, STEEL[1], 2.6) + flat(cut(shrunk(p, .8), (-20, 0), (20, -8)), STEEL[0]) + flat(cut(shrunk(p, .8), (20, -1), (-20, 7)), STEEL[2])


COINS = dict(gold=(10, BRASS), token=(6, ("#E3A6FF", "#9C4BD0", "#572379")))


def coin(kind, count=8, r=30):
    """A coin that turns as it flies."""
    sides, tones = COINS[kind]

    def draw(t):
        c = math.cos(math.pi * t * (count - 1) / count)
        k = max(.12, abs(c))
        rim_ = [(r * math.cos(a) * k, r * math.sin(a)) for a in (2 * math.pi * i / sides + .31 for i in range(sides))]
        sign = [(x * k, y) for x, y in spikes(r * .5, 5, turn=-math.pi / 2, low=.44, wild=0)]
        return (inked([(x + 8 - 6 * abs(c), y) for x, y in rim_], tones[2], 3.4) + inked(rim_, tones[1], 3.4)
                + flat(cut(shrunk(rim_, .93), (-r, r * .1), (r, -r * .4)), tones[0])
                + flat(shrunk(rim_, .8), tones[1]) + (flat(sign, tones[2 if c > 0 else 0]) if k > .3 else ""))
    return frames(draw, count)


# ---- damage on armour, in three series: scratched, holed, torn open
def gouge(x, y, l, turn, w):
    c, s = math.cos(turn), math.sin(turn)
    at = lambda *v: [(x + a * c - b * s, y + a * s + b * c) for a, b in zip(v[::2], v[1::2])]
    return flat(at(-l * .5, 1, 0, w * .9 + 1.4, l * .5, 1, 0, 0), STEEL[0]) + flat(at(-l * .5, 0, -l * .1, -w * .5, l * .5, 0, l * .1, w * .6), DARK[2])


def hole(x, y, r, seed, glow=False):
    """A bent lip, a dark inside, and now and then something that still burns."""
    at = lambda k, p: [(x + a * k, y + b * k) for a, b in p]
    lip, deep = spikes(r, 5, seed, low=.8, wild=.14), spikes(r * .66, 5, seed + 1, low=.84, wild=.1)
    below = lambda p, a, b: cut(p, (x + r * 2, y + r * a), (x - r * 2, y + r * b))
    return (inked(at(1, lip), STEEL[1], 2.2) + flat(below(at(.9, lip), .2, .6), STEEL[0]) + flat(at(1, deep), INK)
            + (flat(below(at(.8, deep), 0, .3), "#FF8B1F") if glow else ""))


def scorch(r, seed):
    return flat(spikes(r, 9, seed, .8, low=.66), INK, .34) + flat(spikes(r * .66, 8, seed + 3, .8, low=.7), INK, .4)


def flap(r, turn):
    """A sheet that the blast bent outwards."""
    at = lambda *v: [(r * k * math.cos(a + turn), r * k * math.sin(a + turn)) for a, k in zip(v[::2], v[1::2])]
    return inked(at(-.6, .5, -.35, 1.5, .3, 1.3, .7, .55), STEEL[1], 2.2) + flat(at(-.5, .6, -.3, 1.34, 0, 1.28, .05, .6), STEEL[0])


def wire(x, y, dx, dy, tone):
    dd = f"M{n(x)} {n(y)}Q{n(x+dx)} {n(y+dy*.3)} {n(x+dx*.3)} {n(y+dy)}"
    return stroke(dd, INK, 4.6) + stroke(dd, tone, 2)


def ribs():
    """The frame under a lost plate."""
    return inked("-15 -9 10 -12 16 4 3 12 -14 8", INK) + "".join(inked([(x, -8), (x + 3, -8), (x + 5, 6), (x + 1, 6)], DARK[0], 1.6) for x in (-10, -3, 4))


SLIT = inked("-20 4 -8 -6 4 -4 20 -11 12 1 2 4 -6 9", STEEL[1], 2.4) + flat("-14 3 -6 -3 4 -1 13 -5 8 0 0 2 -6 5", INK)
MELTED = (inked("-13 -9 6 -12 14 -2 10 6 8 18 3 7 -2 12 -6 6 -12 8", "#D93A1C", 2.6)
        + flat("-10 -6 5 -9 11 -2 7 4 6 10 2 3 -3 7 -6 2 -10 4", "#FF8B1F") + flat("-7 -4 4 -6 7 -2 1 0 -4 2", INK))
RED, BLUE, YELLOW = "#E2402A", "#55CBFF", "#FFC94D"
DECALS = dict(
    A1=gouge(0, 0, 26, -.4, 4),
    A2=hole(-5, -2, 4.6, 2) + hole(6, 4, 5, 3),
    A3=gouge(-2, -4, 22, -.5, 3.4) + gouge(3, 4, 20, -.44, 3),
    A4=hole(-11, 4, 4, 1) + hole(-1, 0, 4, 3) + hole(9, -4, 4, 13),
    A5=gouge(0, 0, 24, -.7, 4) + gouge(1, 1, 16, .6, 3),
    A6=hole(0, 0, 5.6, 9) + gouge(10, -6, 14, -.6, 3),
    B1=scorch(18, 1) + hole(0, 0, 8.6, 3),
    B2=scorch(19, 2) + hole(-5, -3, 8, 6) + hole(8, 5, 6, 8),
    B3=scorch(18, 3) + gouge(0, 0, 30, -.3, 9) + hole(4, -1, 5, 5),
    B4=scorch(20, 4) + flap(11, -.8) + hole(0, 0, 9, 12),
    B5=scorch(18, 5) + hole(-10, 2, 5.4, 10) + hole(0, -6, 5.4, 20) + hole(8, 4, 5.4, 28) + gouge(-4, 11, 16, -.3, 3),
    C1=scorch(24, 21) + hole(0, 0, 13, 6, True) + wire(-3, 4, -2, 15, RED) + wire(5, 4, 7, 13, BLUE),
    C2=scorch(25, 22) + flap(14, -.7) + flap(13, 2.3) + hole(0, 0, 12, 11, True),
    C3=scorch(25, 23) + ribs() + wire(-6, 6, 6, 14, YELLOW),
    C4=scorch(24, 24) + hole(0, 3, 12, 16, True) + blaze([(-5, 14, -3), (4, 22, 4)], RAMPS["orange"], 2.4, 0, 4),
    C5=scorch(25, 25) + hole(-8, -4, 10, 26, True) + hole(9, 6, 8.6, 28) + gouge(0, 1, 16, .6, 5),
    C6=scorch(24, 26) + SLIT + wire(2, 1, 5, 15, BLUE),
    C7=scorch(24, 27) + MELTED,
    C8=scorch(26, 28) + flap(14, .5) + hole(0, 0, 13, 31) + bolt(-7, -2, 8, 3, RAMPS["blue"], 4, 4, 3) + wire(-6, 5, -6, 13, RED))


# ---- every picture: the function that draws it and what it is told
SHOTS = dict(Red="red", Blue="blue", Orange="orange", White="white")
WAVES = dict(Red="red", Blue="blue", Orange="orange")
BEAMS = dict(Blue="blue", Yellow="orange", Red="red", Snow="white")
FUELS = {"": "orange", "B": "blue", "C": "green", "D": "purple"}
SPARKS = dict(blue="blue", orange="orange", red="red", green="green", purple="purple", brown="orange")

PICTURES = dict(
    bulletFire1=(muzzle, "gun", 13, "orange"), bulletFire2=(muzzle, "gun", 17, "orange"), bulletFire3=(muzzle, "gun", 22, "orange"),
    snow_bulletFire1=(muzzle, "gun", 13, "white"), snow_bulletFire2=(muzzle, "gun", 17, "white"), snow_bulletFire3=(muzzle, "gun", 22, "white"),
    laserFire1=(muzzle, "laser", 14, "blue"), laserFire2=(muzzle, "laser", 20, "blue"),
    heatFire1=(muzzle, "heat", 15, "red"), heatFire2=(muzzle, "heat", 21, "red"),
    rocketFire1=(muzzle, "rocket", 16, "orange"), rocketFire2=(muzzle, "rocket", 22, "orange"), shotgunFire_snow=(muzzle, "shot", 18, "white"),

    bullet1=(slug, 22, 9, "orange", 50), bullet2=(slug, 28, 12, "orange", 64), bullet3=(slug, 34, 15, "orange", 80), bullet4=(slug, 46, 22, "orange", 90),
    snow_bullet1=(slug, 22, 10, "white", 50), snow_bullet2=(slug, 28, 13, "white", 64),
    snow_bullet3=(slug, 34, 16, "white", 80), bulletCharge1=(slug, 40, 19, "red", 110),
    laser1=(plasma, 30, 10, "blue"), laser2=(plasma, 38, 14, "blue"), laser3=(plasma, 46, 17, "blue", 76, True),
    laserCharge1=(plasma, 56, 24, "blue", 96, True),
    heat1=(plasma, 28, 14, "red"), heat2=(plasma, 36, 18, "red"), heat3=(plasma, 46, 23, "red", 76, True), heatCharge1=(plasma, 56, 28, "red", 96, True),
    rocket1=(rocket, 40, 12, "red"), rocket1_new=(rocket, 44, 13, "orange", 1.4), rocket1_snow=(rocket, 42, 13, "white", 1.2),
    rocket2=(rocket, 62, 22, "red"), rocket2_new=(rocket, 68, 23, "orange", 1.3), rocket2_snow=(rocket, 64, 23, "white", 1.2),
    chicken=(hen,), feather=(feather,), skullFire1=(skull,), repair1=(repair_ray,),

    effect_explosionSmall1=(explosion, 20, 10, 3, "orange", 6, 4), effect_explosionMedium1=(explosion, 36, 12, 4),
    effect_explosionBig1=(explosion, 62, 16, 7, "orange", 11, 10), effect_explosionHuge1=(explosion, 104, 20, 9, "orange", 14, 14),
    megaExplosion=(great_blast, "orange", 340, 5), megaExplosionFalloutOnly=(great_blast, "orange", 0, 0, True, False),
    energyExplosion=(great_blast, "blue", 340, 0, True, False), orbExplosion=(great_blast, "orange", 140, 3, False),
    effect_getHitSpark1=(hit, 20, "orange"), effect_getHit_phys1=(hit, 42, "orange", 9, 6), effect_getHit_heat1=(hit, 42, "red", 10, 0, 0, 6),
    effect_getHit_heat2=(hit, 34, "red", 10, 0, 0, 7), effect_getHit_energy1=(hit, 42, "blue", 10, 0, 5), effect_getHit_snow1=(hit, 42, "white", 10, 5),
    effect_heatBurst1=(nova, 84, "red"), effect_energyBurst1=(nova, 84, "blue"), effect_shockWave1=(nova, 110, "white", 12, .26),
    effect_itemCardExplosion3=(nova, 70, "orange", 14),

    effect_fireColumn1=(column, 150, "orange"), effect_energyColumn1=(column, 150, "blue"), effect_floorFireHuge=(column, 110, "orange", 18, 8, 2.6),
    effect_fireTrail1=(trail, "orange", 16),
    stompFire1=(stomp, "orange"), stompFire2=(stomp, "red"), stompFire3=(stomp, "blue"), teleportFire1=(stomp, "purple"), stompFinish1=(stomp, "red", 1.5),
    stompLegHit1=(stomp_hit, "orange"), stompLegHit2=(stomp_hit, "red"), stompLegHit3=(stomp_hit, "blue"),
    effect_smoke1=(smoke, 30, COOLING[3]), effect_smoke2=(smoke, 42, COOLING[4], 16),
    effect_dust1=(smoke, 20, DUST, 10, .4, 1.8), effect_steam1=(smoke, 24, STEAM, 12, 2),

    grpBeamChargeRoundSub=(beam_core, "round"), grpBeamChargeStraightSub=(beam_core, "straight"), beamTeslaBlue=(tesla, "blue"), beamTeslaRed=(tesla, "red"),
    mcShieldBlue=(shield_plate, "blue"), mcShieldRed=(shield_plate, "red"), effect_shieldBubble_blue=(shield_bubble, "blue"),
    effect_shieldBubble_red=(shield_bubble, "red"),
    electricityBig1=(short_circuit, "blue", 46, 4, 5, 7), electricityRedBig1=(short_circuit, "red", 46, 4, 5, 7),
    effect_electricity1=(discharge, "blue"), effect_electricity2=(discharge, "blue", 50, 10, 4),
    teleportDisappearAnim=(teleport_balls,), teleportReappearAnim=(teleport_balls,), effect_teleport=(teleport,),
    shutDownAnim=(shut_down,), jumpJetAnimManual=(nozzle_fire,), chargeEngineAnimation=(charge_engine,),

    Grp_itemBoxSpark=(mote, "orange", 9), Grp_itemCardSpark2=(mote, "purple", 9), Grp_itemCardSpark3=(mote, "orange", 9), Grp_itemCardSpark4=(mote, "red", 10), mcBulletShell1=(casing,), mcBulletShell2=(casing, 15, 8, SCARLET),
    flyingCoin_gold=(coin, "gold"), flyingCoin_token=(coin, "token"))

for i, ramp in enumerate(("orange", "red", "blue"), 1):
    PICTURES |= {f"shotgunFire{i}": (muzzle, "shot", 15 + i, ramp), f"shotgunFire{i}_new": (muzzle, "shot", 17 + i, ramp),
            f"grenade{i}": (grenade, ramp), f"grenadePull{i}": (grenade, ramp, True)}
    PICTURES |= {f"machineGunFire{i}{suffix}": (machine_gun, 4 if i == 3 else 2, 11 + i * 2, c)
            for suffix, c in (("", "orange"), ("_new", "orange"), ("_snow", "white"))}
    PICTURES |= {f"explosion_orange{i}": (puff_ball, i), f"electricity{i}": (short_circuit, "blue", 24, i * 5),
            f"electricityRed{i}": (short_circuit, "red", 24, i * 5)}
for c, ramp in SHOTS.items():
    PICTURES |= {f"orb{c}1": (orb, ramp), f"orbFire{c}1": (muzzle, "orb", 19, ramp), f"orbTail{c}1": (ember, ramp)}
for c, ramp in WAVES.items():
    PICTURES |= {f"shockWaveShot{c}1": (shock_wave, ramp), f"shockWaveTail{c}1": (shock_tail, ramp)}
for c, ramp in BEAMS.items():
    PICTURES |= {f"grpBeamSub{c}": (beam, ramp), f"grpBeamWave{c}": (beam_wave, ramp), f"grpBeamChargeRound{c}": (beam_charge, "round", ramp),
            f"grpBeamChargeStraight{c}": (beam_charge, "straight", ramp)}
for c, ramp in FUELS.items():
    PICTURES |= {f"flame{c}1": (flame, ramp), f"flameFire{c}1": (fire_band, ramp)}
    suffix = f"_{ramp}" if c else ""
    PICTURES |= {f"effect_flame2{suffix}": (flame, ramp, 14, 110, "frame"), f"effect_flame3{suffix}": (billow, ramp), f"effect_flame4{suffix}": (jet, ramp)}
for c, ramp in SPARKS.items():
    PICTURES |= {f"Grp_energySpark_{c}": (splinter, ramp, 3.6), f"Grp_energySpark_{c}_new": (splinter, ramp, 4.6)}
for c in ("red", "blue"):
    PICTURES |= {f"shieldAbsorbDamage_{c}": (shield_wall, c), f"shieldAbsorbDamageTop_{c}": (shield_wall, c, -90)}
PICTURES |= dict(grenade_snow=(grenade, "white"), grenadePull_snow=(grenade, "white", True))
PICTURES |= {f"Grp_energyCharge_{c}": (charge_ball, c) for c in RAMPS} | {f"debrie_general{i}": (debris, kind) for i, kind in enumerate(DEBRIS, 1)}
PICTURES |= {f"defaultDamageDecal{name}": (str, drawing) for name, drawing in DECALS.items()}


# ---- contact sheets
def parts_of(text):
    """The groups that the game shows one after another."""
    return [line for line in text.split("\n") if re.match(r'<g id="(frame|mcGrp|mc)\d+"', line)]


def fitted(text, x, y, k=1.0):
    """A whole picture, placed on a sheet."""
    w, h = (float(v) for v in re.search(r'width="(\S+)" height="(\S+)"', text).groups())
    return re.sub(r'<svg (.*?)width="\S+" height="\S+"', rf'<svg x="{n(x)}" y="{n(y)}" \1width="{n(w*k)}" height="{n(h*k)}"', text, count=1), w * k, h * k


def still(text):
    """Of a row of drawings only one, from its best moment."""
    row = parts_of(text)
    keep = row[round(len(row) * .26)] if row else ""
    return "\n".join(line for line in text.split("\n") if line not in row or line == keep).replace(' display="none"', "")


def wall(texts, ground="#E3A263", limit=230):
    """Pictures side by side at their real size, in rows."""
    x, y, high, out = 8, 8, 0, ""
    for text in texts:
        w, h = (float(v) for v in re.search(r'width="(\S+)" height="(\S+)"', text).groups())
        k = min(1, limit / h, 1.4 * limit / w)
        if x + w * k > 1592:
            x, y, high = 8, y + high + 10, 0
        out += fitted(text, x, y, k)[0]
        x, high = x + w * k + 12, max(high, h * k)
    return svg(f'<rect width="1600" height="{n(y+high+8)}" fill="{ground}"/>{out}', 0, 0, 1600, y + high + 8)


def film(names):
    """Every frame of some pictures."""
    y, out = 6, ""
    for text in map(picture, names):
        row, head = parts_of(text), text[:text.index(">") + 1]
        w = float(re.search(r'width="(\S+)"', head).group(1))
        k = min(1.6, (1588 / len(row) - 4) / w)
        cells = [fitted(head + part.replace(' display="none"', "") + "</svg>", 6 + i * 1588 / len(row), y, k) for i, part in enumerate(row)]
        out, y = out + "".join(c[0] for c in cells), y + cells[0][2] + 8
    return svg(f'<rect width="1600" height="{n(y)}" fill="#E3A263"/>{out}', 0, 0, 1600, y)


SHEETS = {
    "effects": lambda: wall([still(picture(name)) for name in PICTURES]),
    "effects-frames": lambda: film((
        "effect_explosionMedium1", "effect_explosionBig1", "effect_getHit_phys1", "effect_getHit_energy1", "effect_teleport",
        "effect_fireColumn1", "effect_flame2", "effect_flame4", "effect_heatBurst1", "effect_shieldBubble_blue", "effect_smoke1",
        "stompLegHit1", "effect_electricity2", "flyingCoin_gold"))}
