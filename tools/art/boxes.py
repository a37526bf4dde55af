"""Item boxes as they open, and the cards that fly out of them."""
import math
from itertools import chain

import effects
import items
from widgets import *
from screens import COLD_STEEL, HOT_STEEL

RARITIES = "common", "rare", "epic", "legendary", "mythical"
GLOWING = RARITIES[1:]
MARK = {"epic": "#E58FE2"}                     # what is too dark to shine
CARD = 136, 206
MOUTH = -96                                    # where boxes open
FLAMES = dict(rare=("#EAFDFF", "#7FD0FF", "#0099FF"), epic=("#FFF2FF", "#E58FE2", "#9C3399"), legendary=("#FFF6D6", "#FFC94D", "#FF9900"),
              mythical=("#FFF6D6", "#FFB04D", "#FF5A26"))


def tone(rarity):
    return MARK.get(rarity, RANKS[rarity][0])


def file(left, top, w, h, *body, more=""):
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{n(left)} {n(top)} {n(w)} {n(h)}" width="{n(w)}" height="{n(h)}"{more}>\n' + "\n".join(filter(None, body)) + "\n</svg>\n"


def states(names, drawing):
    """One drawing for each state, as a designed clip has them."""
    return "\n".join(f'<g data-on="{name}"' + ' display="none"' * (i > 0) + f">{drawing(name)}</g>" for i, name in enumerate(names))


def group(name, *body, x=0, y=0, more=""):
    return f'<g id="{name}"' + (f' transform="translate({n(x)} {n(y)})"' if x or y else "") + f'{more}>{"".join(body)}</g>'


def ring(r, color, strength):
    return f'<circle r="{r}" fill="{color}" fill-opacity="{strength}"/>'


def spokes(r, count, share=.4, near=0):
    """Around the origin."""
    at = lambda i, k: (k * math.cos(2 * math.pi * i / count), k * math.sin(2 * math.pi * i / count))
    return [d([at(i, near), at(i, r), at(i + share, r), at(i + share, near)]) for i in range(count)]


def wedges(r, color, strength, count, share=.4, near=0):
    return P("".join(spokes(r, count, share, near)), color, f' fill-opacity="{strength}"')


# ---- cards: the back shows the blade of the game's name, the front what it is

def leaf(rarity, *body):
    """Like a tile it shows its rank in colour and teeth. Its upper left corner is the origin."""
    color, deep, steps = RANKS[rarity]
    w, h = CARD
    shape, inner = rect(0, 0, w, h, 12), rect(9, 9, w - 18, h - 18, 7)
    teeth = [[(x - 11, 3), (x - 5, -9), (x + 5, -9), (x + 11, 3)] for x in (w / 2 + (i - (steps - 2) / 2) * 21 for i in range(steps - 1))]
    lit, dim = planes(shape, .3, .34, .5)
    return file(-6, -14, w + 12, h + 22, "".join(inked(t, color, 6) for t in (*teeth, shape)) + "".join(P(d(t), color) for t in teeth), P(lit, "#FFFFFF", ' fill-opacity=".3"'), P(dim, INK, ' fill-opacity=".3"'),
                stroke(d(shape), INK, 2.4), inked(inner, deep, 3), beams(inner, color, (.3, 1.06, .3), (.48, .84, .34)), *body)


def back(rarity, sign=None):
    """The blade is golden from legendary on."""
    metal = HOT_STEEL if RANKS[rarity][2] > 3 else COLD_STEEL
    blade = cham([(-56, -92, 6), (-23, -92, 3), (0, 4, 0), (23, -92, 3), (56, -92, 6), (13, 62, 3), (0, 86, 0), (-13, 62, 3)], 2)
    lit, dim = planes(blade, .36, .34, .12, 0)
    eyes = "".join(P(d(eye), "#FF7A1A") + P(d(shrunk(eye, .6, s * 9, -60)), "#FFF6D6") for s in (-1, 1) for eye in [[(s * x, y - 62) for x, y in ((3, 9), (16, -7), (13, 9), (6, 15))]])
    w, h = CARD
    bolts = "".join(dot(w / 2 + x, h / 2 + y, 4) + dot(w / 2 + x + .8, h / 2 + y - 1, 1.7, SAND) for x in (-49, 49) for y in (-84, 84))
    mark = f'{inked(blade, INK, 18)}{inked([(-40, -84), (40, -84), (10, -6), (0, 12), (-10, -6)], "#2B1D22", 4)}{P(d(blade), metal[1])}{P(lit, metal[0])}{P(dim, metal[2])}{eyes}'
    return leaf(rarity, bolts, f'<g transform="translate({w/2} {h/2+2}) scale(.74)">{mark}</g>', sign or "")


def extra():
    """One more for watching a video: a picture that runs."""
    w, h = CARD
    shape = rect(-27, -19, 54, 38, 6)
    screen = inked(shape, TONES["green"][1], 6) + P(planes(shape, .42, 0, .1)[0], TONES["green"][0]) + stroke(d(shape), INK, 2) + inked([(-8, -11), (14, 0), (-8, 11)], BONE, 4)
    return back("common", f'<g transform="translate({w/2} {h-44})">{screen}</g>')


def front(rarity):
    w, h = CARD
    sill = cham([(9, h / 2 + 28, 0), (w - 9, h / 2 + 28, 0), (w - 9, h - 9), (9, h - 9)], 7)
    return leaf(rarity, P(d(sill), INK, ' fill-opacity=".8"'), stroke(f"M9 {n(h/2+28)}H{w-9}", RANKS[rarity][0], 2, "butt"))


def inner_glow(rarity):
    """Turns behind the item."""
    wild = lambda r, seed: P(d(effects.spikes(r, 14, seed, low=.72, wild=.06)), tone(rarity), ' fill-opacity=".34"')
    return file(-60, -60, 120, 120, wild(56, 3), wild(44, 5))


def light(rarity):
    """What a card stands before: flat rings, and beams and slivers that go round."""
    hot, warm, deep = FLAMES[rarity]
    great = rarity == "mythical"
    rings = ring(178, deep, .5) + ring(148, warm, .75) + (ring(122, hot, .9) if rarity != "epic" else "")
    darts = "".join(effects.dart((192 + far) * math.cos(a), (192 + far) * math.sin(a), a, length, width_, hot if width_ > 4 else warm)
                    for a, far, length, width_ in ((math.radians(i * 360 / (18 if great else 12)), i * 37 % 41, 26 + i * 23 % 22, 4 + i % 3) for i in range(18 if great else 12)))
    k = dict(epic=1.5, legendary=1.2, mythical=1)[rarity]     # the game shows them smaller
    size = 260 * k
    scaled = lambda *body: f'<g transform="scale({k})">{"".join(body)}</g>'
    return file(-size, -size, 2 * size, 2 * size,
                group("mcLight2", scaled(ring(232, deep, .2)), group("mcRays", scaled(wedges(232, warm, .24, 12, .42, 150), darts), more=' data-keys="900 rotate=360"'), more=' data-frames="900"'),
                group("mcLight1", scaled(rings)))


def halo(count, share, color):
    """Light that runs round a card; the game shows it along the edge only."""
    return file(-140, -140, 280, 280, f'<circle r="138" fill="{color}" fill-opacity=".6"/>', wedges(138, color, .3, count, share))


# ---- boxes

def picture_of(name, more=""):
    """Another picture at its own place."""
    x, y, _, _ = items.picture(name).view()
    return f'<image{more} href="{name}.svg" x="{n(x)}" y="{n(y)}"/>'


def inside(lid, mouth):
    """Seen as soon as the lid rises: the far wall, in the light of what lies before it."""
    over = 27
    near = items.box(items.cut(lid, (0, mouth - over), (1, mouth - over)))[2] * .97 if items.box(lid)[1] < mouth - over else 80
    w = items.box(lid)[2] * .93
    wall = [(-near, mouth - over), (near, mouth - over), (w, mouth + 4), (w, mouth + 20), (-w, mouth + 20), (-w, mouth + 4)]
    flames = "".join(P(d([(-w * k, mouth + 20), (-near * k, mouth - over * k + 3), (near * k, mouth - over * k + 3), (w * k, mouth + 20)]), color) for k, color in zip((.94, .74, .5), items.FIRE))
    return inked(wall, items.COAL[2], 4) + flames


def seam(lid, mouth):
    """The glow of something better leaks out at the closed lid already."""
    w = items.box(lid)[2] + 5
    slit = lambda k, rise: [(-w * k, mouth - rise), (w * k, mouth - rise), (w * k, mouth + rise), (-w * k, mouth + rise)]
    drawing = lambda rarity: "".join(P(d(cham(slit(k, rise), 3)), color, ' fill-opacity=".92"') for k, rise, color in zip((1, .97, .8), (9, 6, 3), FLAMES[rarity][::-1]))
    return states(GLOWING, drawing)


def whole(name):
    """A box that opens. Cards come out over its front edge."""
    body, lid = map(items.both, items.BOXES[name][0])
    mouth = items.box(body)[1]
    lamps = ""
    if name == "4":
        for i, (x, y, colors) in enumerate(items.lamp_places(mouth, 0)):
            lamps += group(f"mcDark{i}", items.lamp(11, (items.COAL[0], items.COAL[1], items.COAL[2])), x=x, y=y)
            lamps += group(f"mcSpark{i}", items.lamp(12.5, colors, True), x=x, y=y, more=' opacity="0"')
            lamps += group(f"mcFlare{i}", P(d(effects.spikes(34, 9, i + 1, low=.5)), colors[1], ' fill-opacity=".9"') + P(d(effects.spikes(20, 9, i + 1, low=.5)), "#FFFFFF"), x=x, y=y, more=' opacity="0"')
    glow = lambda rarity: ring(216, FLAMES[rarity][2], .26) + ring(146, FLAMES[rarity][2], .5) + wedges(216, FLAMES[rarity][1], .36, 14) + ring(104, FLAMES[rarity][1], .8)
    return file(-134, -220, 268, 228,
                group("mcOuterGlow", states(GLOWING, glow), y=mouth - 20, more=f' data-states="{" ".join(GLOWING)}" display="none"'),
                inside(lid, mouth),
                group("mcInnerGlow", seam(lid, mouth), more=f' data-states="{" ".join(GLOWING)}" display="none"'),
                picture_of(f"grpItemBox_{name}_bottom", ' id="mcBottom"'), lamps,
                picture_of(f"mcItemBox_{name}_lid", ' id="mcCover"'),
                '<clipPath id="mouth"><path d="M-400 -34H400V-900H-400Z"/></clipPath>', group("mcCardsHolder", y=mouth + 38, more=' clip-path="url(#mouth)"'))


def fallen():
    """The light that a box brings along."""
    return file(-240, -240, 480, 480, ring(236, "#FF8B1F", .14), wedges(235, "#FFC94D", .16, 12), ring(188, "#FF8B1F", .3), ring(140, "#FFC94D", .5))


def treasury():
    """Behind the cards: rings of light, brighter towards the middle, each with its own beams. These are single shapes: of so many, the game keeps a picture."""
    pools = "".join(f'<circle r="{r}" fill="{color}"/>' + "".join(P(beam, lit) for beam in spokes(r, 20, .5)) for r, color, lit in ((720, "#3A2233", "#4A2A3A"), (330, "#6A3A38", "#7C4638"), (215, "#97563A", "#AB663C")))
    return file(-600, -324, 1200, 680, P("M-600 -324H600V356H-600Z", "#3A2233"), pools)


def hand():
    """Taps at what is to be tapped; the tip of its finger is the origin."""
    finger = rect(-7, 0, 14, 46, 5)
    fist = cham([(-12, 34), (24, 34), (28, 46), (26, 70), (-8, 74), (-20, 52)], 5)
    thumb = rect(-26, 40, 18, 13, 5)
    steel = lambda shape: plate(shape, ("#FFFFFF", "#DAD4CC", "#948D88", "#514B4E"), 5, light=.5)
    cuff = rect(-12, 70, 38, 18, 3)
    return file(-44, -14, 96, 110, '<g transform="rotate(38)">', plate(cuff, TONES["orange"], 5), steel(thumb), steel(fist), steel(finger),
                "".join(stroke(f"M{x} 37V54", INK, 2.4) for x in (8, 17)), "</g>")


def piece(rarity, size, turn):
    """A corner that broke off an item's frame; its middle is the origin."""
    k, (color, deep, _) = size / 44, RANKS[rarity]
    at = lambda *points: [((x - 82) * k, (y - 77) * k) for x, y in points]
    whole = at((60, 98), (70, 86), (59, 76), (77, 69), (81, 55), (98, 58), (98, 90), (90, 98))
    inner = at((66.5, 90), (70, 86), (59, 76), (77, 69), (81, 55), (90, 56.5), (90, 86), (86, 90))
    shine = P(planes(whole, .3, 0, .5, 0)[0], "#FFFFFF", ' fill-opacity=".3"')
    return f'<g transform="rotate({turn})">{inked(whole, color, 6)}{P(d(inner), deep)}{beams(inner, color, (.1, 1, .62))}{shine}{stroke(d(whole), INK, 2)}</g>'


def fragments():
    """Lie before a box that has to be collected in pieces."""
    at = lambda x, y, drawing: f'<g transform="translate({x} {y})">{drawing}</g>'
    return file(-24, -24, 112, 84, at(4, 18, piece("rare", 38, -20)), at(58, 12, piece("epic", 40, 60)), at(30, 32, piece("legendary", 46, 8)))


def files():
    yield from (("grpItemBox_50_reflection" if name == "grpItemBox_50_bottom" else name, svg) for name, svg in items.files("boxes") if name == "grpItemBox_50_bottom")
    yield from items.files("boxes")
    yield from ((f"mcItemBox_{name}", whole(name)) for name in items.BOXES)


def cards():
    yield from (("itemCardOuterGlow1", halo(5, .5, "#FFC94D")), ("itemCardOuterGlow2", halo(7, .4, "#FF9A1E")), ("itemBoxGlow", fallen()), ("cardsLight", treasury()), ("tappingHand", hand()), ("fragments", fragments()))
    yield from chain(((f"grpItemCardBack{i}", back(rarity)) for i, rarity in enumerate(RARITIES)), [("grpItemCardBack100", extra())],
                     ((f"grpItemCardFront{i}", front(rarity)) for i, rarity in enumerate(RARITIES)),
                     ((f"itemCardInnerGlow{i}", inner_glow(rarity)) for i, rarity in enumerate(RARITIES) if i > 1),
                     ((f"mcItemCardLight{i}", light(rarity)) for i, rarity in enumerate(RARITIES) if i > 1))
