"""Every building block of the screens: any size, all states, one picture per call."""
import math
from functools import partial
from xml.etree import ElementTree
from kit import *
import effects, icons, parts, ui
from icons import BONE as IVORY, COAL, CYAN, FLAME, GOLD, GREEN, IRON, PLUM, dot, ngon
from ui import BONE, NIGHT, PANEL, RARITY, SAND, rect, text, well

# light, middle, shade, lip
TONES = dict(
    orange=("#FFC65A", "#F58A1F", "#B4510F", "#7A310C"),
    green=("#B9E36B", "#6DB52C", "#3E7A1C", "#275212"),
    blue=("#8FDDFF", "#2E96DC", "#185E9E", "#0F3B63"),
    red=("#FF9E78", "#E0442B", "#98241F", "#601518"),
    violet=("#E3A6FF", "#9C4BD0", "#572379", "#371549"),
    steel=("#8C7A7D", "#66555A", "#45393E", "#2A2227"),
    off=("#8A7F82", "#6F6569", "#564D52", "#3C353A"))
RANKS = dict(RARITY, divine=("#FFFFFF", "#47707F", 6), perk=("#FFF04A", "#5C5210", 1))   # colour, ground, steps; perks stand outside the order
DEAD = "#A99DA0"          # text of what is off
SHINE = "#FFF1C4"         # hot edge of a coloured plate


class Picture:
    """A drawing and the box it fills. Ink may stand `bleed` over the box. It may have states, see `frames`."""

    view = None   # what the file shows, when that isn't the box with its bleed

    def __init__(self, w, h, *body, bleed=5, states=()):
        self.w, self.h, self.body, self.bleed = w, h, "".join(body), bleed
        self.states = f' data-states="{" ".join(states)}"' if states else ""

    def at(self, x, y, scale=1, turn=0, opacity=1):
        move = f"translate({n(x)} {n(y)})" + (f" rotate({n(turn)})" if turn else "") + (f" scale({scale:.3f})" if scale != 1 else "")
        return f'<g transform="{move}"' + (f' opacity="{opacity}"' if opacity < 1 else "") + f">{self.body}</g>"

    def middle(self, x, y, scale=1):
        return self.at(x - self.w * scale / 2, y - self.h * scale / 2, scale)

    def ink(self):
        return box(list(effects.ink(ElementTree.fromstring(f"<g>{self.body}</g>"))))

    def svg(self, stretch=None):
        """A file. What has its corners, or none (""), starts at (0, 0) and is cut to its ink, so that its size is what one sees."""
        left, top, right, low = self.ink() if stretch is not None else self.view or (-self.bleed, -self.bleed, self.w + self.bleed, self.h + self.bleed)
        size = lambda x, y: f'viewBox="{n(x)} {n(y)} {n(right-left)} {n(low-top)}" width="{n(right-left)}" height="{n(low-top)}"'
        if stretch is None:
            return f'<svg xmlns="http://www.w3.org/2000/svg" {size(left, top)}{self.states}>\n{self.body}\n</svg>\n'
        corners = f' data-stretch="{stretch}"' if stretch else ""
        return (f'<svg xmlns="http://www.w3.org/2000/svg" {size(0, 0)}{corners}>\n'
                f'<g transform="translate({n(-left)} {n(-top)})">\n{self.body}\n</g>\n</svg>\n')


def frames(pictures):
    """One for each state; browsers show the first."""
    return "\n".join(f'<g data-on="{name}"' + ' display="none"' * (i > 0) + f">{picture}</g>" for i, (name, picture) in enumerate(pictures.items()))


# ---- plates

def inked(shape, fill, line=5, extra=""):
    return f'<path d="{d(shape)}" fill="{fill}" stroke="{INK}" stroke-width="{n(line)}" stroke-linejoin="round"{extra}/>'


def plate(shape, tone, line=5, light=.42, tilt=.1, shine=False):
    """A flat piece of the interface: ink around it, its upper part lit."""
    edge = "".join(P(d(r), SHINE) for r in rim(shape, .5, 2)) if shine else ""
    return inked(shape, INK, line) + P(d(shape), tone[1]) + P(planes(shape, light, 0, tilt)[0], tone[0]) + edge + stroke(d(shape), INK, 2)


def slant(x, top, bottom, w, lean):
    """One warning stripe; x is its lower left corner."""
    return [(x + lean, top), (x + lean + w, top), (x + w, bottom), (x, bottom)]


def shrunk(shape, k, x, y):
    return [(x + (a - x) * k, y + (b - y) * k) for a, b in shape]


def beams(shape, color, *bands, lean=.3):
    """Light falls in from the upper front corner. A band has its two edges, as shares of the width, and its strength."""
    x, y, right, low = box(shape)
    w, o = right - x, ""
    for a, b, strength in bands:
        o += P(d(cut(cut(shape, (x + w * a, y), (x + w * (a - lean), low)), (x + w * (b - lean), low), (x + w * b, y))), color, f' fill-opacity="{strength}"')
    return o


def fitted(part, x, y, w, h, color=None):
    """A part of a mech around a point, as large as the room allows."""
    left, top, pw, ph = part.view()
    k = min(w / pw, h / ph, 1.3)
    return f'<g transform="translate({n(x-(left+pw/2)*k)} {n(y-(top+ph/2)*k)}) scale({k:.3f})">{part.body(color)}</g>'


def mirrored(drawing, w=40):
    return f'<g transform="translate({n(w)} 0) scale(-1 1)">{drawing}</g>'


def faded(drawing, state="disabled"):
    return f'<g opacity=".45">{drawing}</g>' if state == "disabled" else drawing


def symbol(icon, x, y, size, state="normal"):
    """An icon around a point; none is allowed."""
    return faded(icons.icon(icon, x - size / 2, y - size / 2, size), state) if icon else ""


# ---- text

NARROW = {" ": .15, "'": .18, **dict.fromkeys("I.,:!", .19), **dict.fromkeys("()-J", .26), **dict.fromkeys("FLT?", .35), "M": .54, "W": .56, "%": .63}


def width(t, size):
    return size * sum(NARROW.get(c, .41) for c in str(t).upper())


def caption(x, y, t, size=18, color=BONE, anchor="middle", room=None, shadow=True):
    """One line of display text around the height y, made smaller when it is longer than its room."""
    if t == "":
        return ""
    if room:
        size = min(size, size * room / width(t, size))
    return text(x, y + size * .35, t, size, color, anchor, shadow)


def outlined(x, y, t, size, color=BONE, anchor="middle"):
    """Display text that stands on anything: a thin rim of ink all around."""
    around = ((-1.3, 0), (1.3, 0), (0, -1.3), (-1, 1.2), (1, 1.2), (0, 2.2))
    return "".join(caption(x + a, y + b, t, size, INK, anchor, shadow=False) for a, b in around) + caption(x, y, t, size, color, anchor, shadow=False)


def prose_width(t, size):
    return size * sum(.28 if c in "iljI.,:!' " else .4 if c in "ftr-" else .9 if c in "mwMW" else .66 if c.isupper() else .58 for c in t)


def prose(x, y, t, size=13, color=BONE, anchor="start"):
    """Running text, for whatever is longer than a label; y is its base line."""
    return f'<text x="{n(x)}" y="{n(y)}" font-family="Open Sans" font-weight="600" font-size="{n(size)}" text-anchor="{anchor}" fill="{color}">{t}</text>'


# ---- buttons

def extrude(shape, drop):
    """Outline of a convex shape together with its copy further down."""
    def chain(points):
        out = []
        for c in points:
            while len(out) > 1 and (out[-1][0] - out[-2][0]) * (c[1] - out[-2][1]) <= (out[-1][1] - out[-2][1]) * (c[0] - out[-2][0]):
                out.pop()
            out.append(c)
        return out[:-1]
    points = sorted(set(shape + [(x, y + drop) for x, y in shape]))
    return chain(points) + chain(points[::-1])


def key(shape, color, state="normal", lip=6):
    """A plate on a lip: raised, framed under the pointer, sunk or dead. Returns the drawing and how far its content sinks."""
    f = TONES["off" if state == "disabled" else color]
    sink = lip - 1 if state == "pressed" else 0
    face = [(x, y + sink) for x, y in shape]
    o = inked(extrude(shape, lip), f[3])
    if state == "pressed":
        o += P(d(shape), INK)
        f = f[1:] + f[3:]
    o += P(d(face), f[1]) + P(planes(face, .42, 0, .1, .12)[0], f[0])
    if state == "over":
        return o + P(d(face), SHINE, ' fill-opacity=".22"') + stroke(d(face), INK, 6) + stroke(d(face), BONE, 3), 0
    if state == "normal":
        o += "".join(P(d(r), SHINE) for r in rim(face, 0, 2.4, .35, 0))
    return o + stroke(d(face), INK, 2), sink


def button(w, h, label="", color="orange", state="normal", picture=None):
    """The box holds face and lip. A picture stands left of the label."""
    lip = 6 if h >= 34 else 4
    face = h - lip
    o, sink = key(rect(0, 0, w, face, min(8, face * .22)), color, state, lip)
    y, taken = sink + face / 2, face * .8 if picture else 0
    return Picture(w, h, o, symbol(picture, 7 + face * .36, y, face * .72, state),
                   caption(w / 2 + taken * .45, y, label, face * .64, DEAD if state == "disabled" else BONE, room=w - taken - 18))


def wide(w, h, label="", color="orange", state="normal", picture=None):
    """The one great step of a screen: warning stripes at its end."""
    lip = 7
    face = h - lip
    o, sink = key(rect(0, 0, w, face, 10), color, state, lip)
    stripes = "".join(P(d(slant(w - face * (1.32 - i * .26), sink + 2, sink + face - 2, face * .13, face * .4)), INK, ' fill-opacity=".55"') for i in range(3))
    x, y = face * 1.05 if picture else 20, sink + face / 2
    return Picture(w, h, o, stripes, symbol(picture, 12 + face * .38, y, face * .76, state),
                   caption(x, y, label, face * .72, DEAD if state == "disabled" else BONE, "start", w - x - face * 1.2))


def picture_button(size, picture=None, color="steel", state="normal"):
    lip = 5 if size >= 34 else 4
    face = size - lip
    o, sink = key(rect(0, 0, size, face, size * .16), color, state, lip)
    return Picture(size, size, o, symbol(picture, size / 2, sink + face / 2, face * .8, state))


def window_button(w, h, color, state="normal"):
    """A steel key with a lit window, for the few that matter most."""
    o, sink = key(rect(0, 0, w, h - 6, 10), "steel", state, 6)
    window, tone = rect(7, 7 + sink, w - 14, h - 20, 6), TONES["off" if state == "disabled" else color]
    return Picture(w, h, o, inked(window, tone[2], 3), beams(window, tone[1], (.3, .86, .55), lean=.2), beams(window, tone[0], (.45, .72, .55), lean=.2))


def round_button(size, picture=None, color="steel", state="normal"):
    r = (size - 5) / 2
    o, sink = key(ngon(size / 2, r, r, 24), color, state, 5)
    return Picture(size, size, o, symbol(picture, size / 2, sink + r, r * 1.3, state))


SIDES = dict(right=0, down=90, left=180, up=270)


def arrow_button(size, side="right", color="orange", state="normal"):
    """The plate itself points the way."""
    r, turn = (size - 5) / 2, math.radians(SIDES[side])
    turned = lambda *points: [(size / 2 + r * (x * math.cos(turn) - y * math.sin(turn)), r + r * (x * math.sin(turn) + y * math.cos(turn))) for x, y in points]
    o, sink = key(cham(turned((-.9, -.95), (.3, -.95), (1, 0), (.3, .95), (-.9, .95)), 4), color, state, 5)
    mark = d(turned((-.32, -.5), (.02, -.5), (.5, 0), (.02, .5), (-.32, .5), (.12, 0)))
    return Picture(size, size, o, faded(P(mark, INK, f' transform="translate(0 {sink+2})"') + P(mark, BONE, f' transform="translate(0 {sink})"'), state))


def sign_button(size, sign="+", color="green", state="normal"):
    face = size - 4
    o, sink = key(rect(0, 0, size, face, size * .18), color, state, 4)
    x, y, r = size / 2, sink + face / 2, face * .28
    bars = f"M{n(x-r)} {n(y)}H{n(x+r)}" + (f"M{n(x)} {n(y-r)}V{n(y+r)}" if sign == "+" else "")
    return Picture(size, size, o, faded(stroke(bars, INK, face * .2, "butt", ' transform="translate(0 2)"') + stroke(bars, BONE, face * .2, "butt"), state))


def tick(ramp=IVORY):
    return icons.s([(3, 21), (9, 14), (16, 21), (31, 5), (37, 11), (16, 34)], ramp)


def cross(ramp=IVORY):
    return icons.s([(9, 4), (20, 14), (31, 4), (36, 9), (26, 20), (36, 31), (31, 36), (20, 26), (9, 36), (4, 31), (14, 20), (4, 9)], ramp)


# ---- action buttons of the battle

ACTIONS = dict(move=("#3D86B8", "#173B57"), weapon=("#D2762B", "#52240E"), special=("#8C58B4", "#38204E"), system=("#7C6B70", "#2B2328"))


def action(kind="weapon", picture=None, part=None, tint=None, state="normal", uses=None, blocked=None, size=76):
    """A field in the colour of its kind holds an icon or the weapon itself. `uses`: used and all; `blocked`: the icon that says why."""
    lip = 5
    face = size - lip
    o, sink = key(rect(0, 0, size, face, 9), "steel", "normal" if blocked else state, lip)
    color, deep = ACTIONS[kind] if state != "disabled" else TONES["off"][2:]
    q = rect(6, 6 + sink, size - 12, face - 12, 5)
    o += inked(q, deep, 3) + beams(q, color, (.26, 1.1, .42), (.5, .86, .5)) + symbol(picture, size / 2, sink + face / 2, 52, state)
    if part:
        o += faded(fitted(part, size / 2, sink + face / 2, size - 14, face - 22, tint), state)
    if uses:
        used, total = uses
        o += "".join(inked(rect(10 + i * 11, sink + face - 17, 8, 8, 2), "#FFD23F" if i >= used else "#3A2D33", 2.6) for i in range(total))
    if blocked:
        o += P(d(q), INK, ' fill-opacity=".55"') + picture_badge(blocked, 28).at(size - 31, sink + face - 32)
    return Picture(size, size, o)


# ---- panels

def panel(w, h, tone=PANEL):
    return Picture(w, h, ui.panel(0, 0, w, h, 12, tone), bleed=6)


def pane(w, h):
    """Lies in a panel, under what is to be read first."""
    p = rect(0, 0, w, h, 8)
    return Picture(w, h, P(d(p), "#35282E") + beams(p, PANEL[0], (.42, .74, .3), (.8, .9, .3)) + stroke(d(p), INK, 3) + stroke(f"M9 {n(h+2)}H{n(w-9)}", "#6C565A", 1.6), bleed=3)


def title_plate(w, h, title, color="orange"):
    """A slanting plate; its end carries warning stripes."""
    lean = h * .32
    stripes = "".join(P(d(slant(w - h * (1.5 - i * .32), 0, h, h * .16, h * .27)), INK, ' fill-opacity=".85"') for i in range(3))
    return Picture(w, h, plate(cham([(0, 0), (w, 0), (w - lean, h), (0, h)], 5), TONES[color], 6, tilt=.06), stripes, caption(h * .32, h * .52, title, h * .84, BONE, "start", w - h * 1.75))


def titled_panel(w, h, title, color="orange", closes=True):
    name = title_plate(min(w * .62, width(title, 37) + 92), 44, title, color)
    return Picture(w, h, panel(w, h - 32).at(0, 32), name.at(8, 0), picture_button(42, cross, "red").at(w - 50, 12) if closes else "")


def question(w, h, lines, price=None, only_ok=False):
    """The box that asks: its buttons stand on the lower edge. A price has an icon and an amount."""
    top = (h - 44 - (34 if price else 0)) / 2 - (len(lines) - 1) * 15
    o = panel(w, h - 20).body + "".join(caption(w / 2, top + i * 30, t, 26, SAND if i else BONE, room=w - 40) for i, t in enumerate(lines))
    if price:
        half = width(price[1], 30) / 2
        o += symbol(price[0], w / 2 - half - 4, h - 90, 36) + caption(w / 2 + 20, h - 90, price[1], 30, "#FFD23F")
    if only_ok:
        return Picture(w, h, o, button(130, 50, "OK", "blue").at(w / 2 - 65, h - 50))
    return Picture(w, h, o, picture_button(58, cross, "red").at(w / 2 - 78, h - 56), picture_button(58, tick, "green").at(w / 2 + 20, h - 56))


def tooltip_ground(w, h):
    p = rect(0, 0, w, h, 6)
    return Picture(w, h, inked(p, NIGHT, 8), stroke(d(p), SAND, 2.4), P(d(cut(p, (0, 27), (w, 27))), PANEL[2]))


def tooltip(title, rows=(), color=BONE):
    """Rows of an icon, a text and its colour."""
    w = 24 + max([width(title, 19)] + [width(t, 16) + 26 for _, t, _ in rows])
    h = 31 + 21 * len(rows)
    return Picture(w, h, tooltip_ground(w, h).body, caption(11, 15, title, 19, color, "start", shadow=False), *(symbol(icon, 19, 40 + i * 21, 20) + caption(35, 40.5 + i * 21, t, 16, c, "start", shadow=False) for i, (icon, t, c) in enumerate(rows)))


def tab(w, h, label="", active=False, count=0, icon=None):
    """Stands on the edge of its panel."""
    taken = h * .8 if icon else 0
    return Picture(w, h, plate(cham([(0, h, 0), (h * .26, 0), (w - h * .26, 0), (w, h, 0)], 4), TONES["orange"] if active else PANEL), symbol(icon, h * .76, h * .52, h * .84),
                   caption(w / 2 + taken / 2, h * .54, label, h * .72, BONE if active else SAND, room=w - taken - h * .7), counter(count).middle(w - h * .2, 2) if count else "")


def table(columns, rows, w, row=30, chosen=None):
    """columns: title, share of the width, side it is set to. A cell is a text or a picture."""
    h = row * (len(rows) + 1) + 4
    o = inked(rect(0, 0, w, h, 6), NIGHT, 6) + P(d(cham([(0, 0), (w, 0), (w, row, 0), (0, row, 0)], 6)), PANEL[0]) + stroke(f"M6 1.5H{n(w-6)}", HOT, 2.2, "butt")
    for j in range(len(rows)):
        y = row * (j + 1) + 2
        if j == chosen:
            o += P(d(rect(0, y, w, row, 0)), TONES["orange"][2]) + P(d(rect(0, y, 5, row, 0)), HOT)
        elif j % 2 == 0:
            o += P(d(rect(0, y, w, row, 0)), PANEL[2])
    x, unit = 0, w / sum(c[1] for c in columns)
    for i, (title, share, side) in enumerate(columns):
        room = share * unit
        at = x + dict(start=12, middle=room / 2, end=room - 12)[side]
        o += caption(at, row * .53, title, row * .56, SAND, side, room - 14)
        for j, cell in enumerate(r[i] for r in rows):
            y = row * (j + 1.5) + 2
            o += cell.middle(x + room / 2, y) if isinstance(cell, Picture) else caption(at, y, cell, row * .64, BONE, side, room - 14, False)
        x += room
    return Picture(w, h, o)


# ---- fields and controls

def hollow(w, h, edge=None, c=5):
    """A hollow; a coloured edge says that it has the keyboard or an error."""
    return well(0, 0, w, h, c) + (stroke(d(rect(1.5, 1.5, w - 3, h - 3, c)), edge, 2.4) if edge else "")


def input_field(w, h, t="", state="empty", hint=""):
    size = min(15, h * .45)
    o = hollow(w, h, dict(focus=HOT, error=TONES["red"][1]).get(state)) + prose(11, h / 2 + size * .36, t or hint, size, BONE if t else "#8C7A7D")
    if state == "focus" and t:
        o += stroke(f"M{n(14 + prose_width(t, size))} {n(h*.24)}V{n(h*.76)}", HOT, 2, "butt")
    return Picture(w, h, o, badge(h * .6, "!", "red").at(w - h * .8, h * .2) if state == "error" else "")


def check_box(size=30, on=True, state="normal"):
    return Picture(size, size, faded(hollow(size, size, SAND) + (symbol(icons.check, size * .6, size * .4, size * 1.06) if on else ""), state))


def grip(x, y, across, gap=5, color=INK):
    """Three short grooves that say: pull here."""
    return stroke("".join(f"M{n(x+i)} {n(y-7)}v14" if across else f"M{n(x-7)} {n(y+i)}h14" for i in (-gap, 0, gap)), color, 2.4, "butt")


def knob(state="normal"):
    o, sink = key(rect(0, 0, 26, 32, 6), "steel", state, 4)
    return Picture(26, 36, o, grip(13, 16 + sink, True))


def slider(w, part, color="orange", state="normal"):
    x = 14 + (w - 28) * part
    return Picture(w, 36, faded(well(0, 11, w, 14, 5) + strip(x - 3, 8, color).at(3, 14) + knob(state).at(x - 13, 0), state))


def thumb(w, h):
    """What one drags in a scroll bar."""
    return Picture(w, h, plate(rect(6, 1, w - 12, h - 2, 6), TONES["orange"], 4), grip(w / 2, h / 2, False, 5, TONES["orange"][3]))


def scroll_bar(h, share=.3, place=0, w=40):
    """share: how much of the list is seen; place: 0 at the top, 1 at the end."""
    track = h - 2 * w
    size = max(20, track * share)
    return Picture(w, h, well(5, w - 8, w - 10, track + 16, 5), thumb(w, size).at(0, w + (track - size) * place), arrow_button(w, "up", "steel").at(0, 0), arrow_button(w, "down", "steel").at(0, h - w + 1))


def drop_down(w, h, entries, chosen=0, opened=False, over=None):
    """entries: icon and text. Closed it shows the chosen one; opened, the others hang below."""
    row = lambda i, y: symbol(entries[i][0], 8 + h * .38, y + h / 2, h * .76) + caption(16 + h * .8, y + h / 2, entries[i][1], h * .6, BONE, "start", w - h * 2.2)
    others = [i for i in range(len(entries)) if i != chosen] if opened else []
    o = inked(rect(6, h - 6, w - 12, len(others) * h + 8, 5), PANEL[2], 6) if opened else ""
    for k, i in enumerate(others):
        y = h * (k + 1) - 1
        o += (P(d(rect(8, y, w - 16, h, 0)), TONES["orange"][2]) if i == over else "") + row(i, y)
    x, y, r = w - h * .6, h * .42, h * .2 * (-1 if opened else 1)
    mark = d([(x - h * .24, y - r * .7), (x + h * .24, y - r * .7), (x, y + r)])
    return Picture(w, h * (len(others) + 1), o, key(rect(0, 0, w, h - 5, 6), "steel", lip=5)[0], row(chosen, -2), P(mark, INK, ' transform="translate(0 2)"'), P(mark, TONES["orange"][0]))


# ---- bars, rings, clocks

FILL = dict(green=("#C8F07A", "#6DBB2C", "#37701E"), blue=("#A6ECFF", "#2FA8EA", "#14608F"), orange=("#FFC65A", "#F58A1F", "#B4510F"), orange2=("#FFA56B", "#E2601C", "#8E340F"),
            red=("#FF9E78", "#E0442B", "#98241F"), yellow=("#FFF0A0", "#F8C62B", "#B57A14"), violet=("#E3A6FF", "#9C4BD0", "#572379"))


def strip(w, h, color):
    """The fill of a bar; it may be stretched."""
    f = FILL[color]
    band = lambda a, b, c: P(f"M0 {n(h*a)}H{n(w)}V{n(h*b)}H0Z", c)
    return Picture(w, h, band(0, 1, f[1]), band(0, .38, f[0]), band(.74, 1, f[2]), bleed=0)


def bar(w, h, part, color="green", cells=10, lost=0, enemy=False, upright=False):
    """Hollow, fill, and dividers that stay where they are: slanting, upright under numbers. `lost` is what the last hit took; the enemy's begins at the right."""
    full, tall = w - 6, h - 6
    lean = 0 if upright else tall * .3
    o = well(0, 0, w, h, min(5, h * .3))
    if lost:
        o += P(d(rect(3, 3, full * min(1, part + lost), tall, 0)), BONE)
    if part:
        o += strip(full * part, tall, color).at(3, 3)
    o += stroke("".join(f"M{n(3+full*i/cells+lean)} 3L{n(3+full*i/cells-lean)} {n(h-3)}" for i in range(1, cells)), NIGHT, 2.2, "butt")
    return Picture(w, h, mirrored(o, w) if enemy else o)


def gauge(w, h, part, color, icon, t="", cells=10, lost=0, enemy=False):
    """A bar with its icon over the head and the numbers on it."""
    head = h * 1.55
    length = w - head * .6
    x, at = (0, w - head * .45) if enemy else (head * .6, head * .45)
    return Picture(w, h, bar(length, h, part, color, cells, lost, enemy, t != "").at(x, 0), symbol(icon, at, h / 2, head), outlined(x + length / 2, h / 2 + .5, t, h * .95))


def wedge(degrees, color="orange", r=27):
    """A piece of a ring's fill; it begins to the right of the centre, which is the origin, and runs clockwise."""
    w = r * .26
    band = lambda q: circle(0, 0, q) if degrees >= 360 else arc(0, 0, q, 0, math.radians(degrees))
    return Picture(0, 0, stroke(band(r - w / 2 - 2), FILL[color][1], w, "butt"), stroke(band(r - w * .24 - 2), FILL[color][0], w * .36, "butt"), bleed=math.ceil(r))


def ring(r, part, color="orange", icon=None, t=""):
    """Progress around an icon."""
    w = r * .26
    spokes = "".join(f"M{n(r+(r-w-2)*x)} {n(r+(r-w-2)*y)}L{n(r+(r-2)*x)} {n(r+(r-2)*y)}" for x, y in ngon(0, 0, 1, 8))
    return Picture(2 * r, 2 * r, dot(r, r, r - .5), dot(r, r, r - 2, PANEL[0]), wedge(360 * part, color, r).at(r, r, turn=-90) if part else "", dot(r, r, r - w - 2, NIGHT), stroke(spokes, INK, 1.8, "butt"),
                   symbol(icon, r, r, r * 1.16), caption(r, r, t, r * .8))


# the seven bars of a digit: top, upper left, upper right, middle, lower left, lower right, bottom
LIT = ("1110111", "0010010", "1011101", "1011011", "0111010", "1101011", "1101111", "1010010", "1111111", "1111011")
LAMP = dict(green="#A8EA4E", yellow="#FFD23F", red="#FF5236", gray="#6E6266")


def digit(value, color="green", w=22, h=38):
    """A lamp digit of the turn clock; gray 8 is the clock at rest."""
    t, gap, middle = w * .24, 1.6, h / 2
    flat = lambda y: [(gap + t * .5, y), (gap + t, y - t / 2), (w - gap - t, y - t / 2), (w - gap - t * .5, y), (w - gap - t, y + t / 2), (gap + t, y + t / 2)]
    tall = lambda x, a, b: [(x, a), (x + t / 2, a + t / 2), (x + t / 2, b - t / 2), (x, b), (x - t / 2, b - t / 2), (x - t / 2, a + t / 2)]
    left, right, top, end = t / 2 + .5, w - t / 2 - .5, t / 2 + 1, h - t / 2 - 1
    bars = (flat(top), tall(left, top + gap, middle - gap), tall(right, top + gap, middle - gap), flat(middle), tall(left, middle + gap, end - gap), tall(right, middle + gap, end - gap), flat(end))
    return Picture(w, h, *(P(d(b), LAMP[color] if on == "1" else "#3A2D33") for b, on in zip(bars, LIT[value])), bleed=0)


def turn_clock(seconds, color=None):
    """Two digits in a housing: green, yellow from half of the turn, red in its last quarter."""
    color = color or ("red" if seconds <= 7 else "yellow" if seconds <= 15 else "green")
    p = cham([(0, 0), (76, 0), (70, 58), (6, 58)], 9)
    return Picture(76, 58, plate(p, PANEL, 6, .3, .05), *(P(d(r), HOT) for r in rim(p, 1, 2.4)), well(11, 6, 54, 46, 5, "#1D161A"), digit(seconds // 10, color).at(15, 10), digit(seconds % 10, color).at(39, 10))


def countdown(t, color="#FFC65A", size=18):
    k = size / 18
    return Picture(26 * k + width(t, size), 20 * k, f'<g transform="scale({k:.3f})">{ui.clock()}</g>', caption(26 * k, 10 * k, t, size, color, "start"))


# ---- badges and signs

def badge(size, t, color="red"):
    """A small plate for a mark or a number; it grows with its text."""
    w = max(size, width(t, size * .8) + size * .5)
    return Picture(w, size, plate(rect(0, 0, w, size, size * .3), TONES[color], max(3, size * .2)), caption(w / 2, size * .53, t, size * .86))


def counter(number, color="red"):
    return badge(20, number, color)


def picture_badge(icon, size=24):
    p = rect(0, 0, size, size, size * .3)
    return Picture(size, size, inked(p, PANEL[2], 4), stroke(d(p), SAND, 1.6), symbol(icon, size / 2, size / 2, size * .78))


def ribbon(w, h, t="", color="red", second=""):
    """A folded band for offers, results and chapters; the second line is a countdown."""
    f, fold = TONES[color], h * .62
    tail = lambda x, s: inked([(x, h * .24), (x + s * fold * 1.3, h * .24), (x + s * fold * .9, h * .74), (x + s * fold * 1.3, h * 1.24), (x, h * 1.24)], f[2])
    shade = lambda a, b: P(d([(a, h), (b, h), (b, h * 1.24)]), f[3])
    a, b, c, e = fold * .6, fold * 1.3, w - fold * 1.3, w - fold * .6
    room = w - fold * 2.2
    return Picture(w, h * 1.24, tail(b, -1), tail(c, 1), shade(a, b), shade(e, c), plate(rect(a, 0, e - a, h, 3), f, 5, tilt=.06, shine=True),
                   caption(w / 2, h * (.36 if second else .52), t, h * (.56 if second else .76), room=room), caption(w / 2, h * .76, second, h * .34, "#FFE9A8", room=room))


SPEECH = dict(bone=(("#FFFBEE", "#F6E6C6"), INK), red=(("#A5342B", "#7E2320"), BONE), blue=(("#2A6898", "#1B4A75"), BONE))


def speech(w, h, lines=(), tail="left", color="bone"):
    """What somebody says: ink on bone; the enemy's in red, the guide's in blue."""
    tone, ink = SPEECH[color]
    x = w * .2
    p = cham([(0, 0), (w, 0), (w, h), (x + 16, h, 0), (x - 10, h + 20, 0), (x - 4, h, 0), (0, h)], 9)
    p = p if tail == "left" else [(w - a, b) for a, b in p]
    return Picture(w, h + 20, inked(p, INK, 7), P(d(p), tone[1]), P(d(cut(p, (0, h * .46), (w, h * .4))), tone[0]),
                   *(caption(w / 2, h / 2 + (i - (len(lines) - 1) / 2) * 22, t, 22, ink, room=w - 20, shadow=False) for i, t in enumerate(lines)))


def pointer(size=60):
    """Its tip is the origin: it lies right of what it points at and is turned around that point."""
    p = [(0, 0), (26, -23), (26, -10), (58, -10), (58, 10), (26, 10), (26, 23)]
    o = inked(p, BONE, 11) + f'<path d="{d(p)}" fill="{TONES["orange"][1]}" stroke="{BONE}" stroke-width="5" stroke-linejoin="round"/>'
    return Picture(size, size, f'<g transform="scale({size/60:.3f})">{o}{P(d(p), TONES["orange"][1])}{P(d([(0, 0), (26, -23), (26, -10), (58, -10), (58, -1)]), TONES["orange"][0])}</g>', bleed=30)


def loading(size=64, step=0):
    """Eight teeth, one after the other hot."""
    r = size / 2
    o = dot(r, r, r * .98)
    for i in range(8):
        color = ("#FFF3CF", *TONES["orange"], *[PANEL[0]] * 3)[(step - i) % 8]
        at = lambda q, turn: (r + r * q * math.cos(math.radians(i * 45 - 90) + turn), r + r * q * math.sin(math.radians(i * 45 - 90) + turn))
        o += P(d(cham([at(.5, -.24), at(.86, -.3), at(.86, .3), at(.5, .24)], 2)), color)
    return Picture(size, size, o, dot(r, r, r * .3, PANEL[1]), dot(r * 1.08, r * .9, r * .1, SAND))


def star(full=True, size=22, empty=COAL):
    """Won or still to win."""
    return Picture(size, size, f'<g transform="scale({size/40:.3f})">{icons.s(ngon(20, 21.5, 19, 5, -90, 8.8), GOLD if full else empty, w=5)}</g>')


# ---- items

def tile(size, rarity="common", part=None, tint=None, level=0, count=0, new=False, equipped=False, locked=False, chosen=False):
    """An item in the frame of its rank, with its marks. One tooth on the upper edge for each rank above common."""
    color, deep, steps = RANKS[rarity]
    k = max(.5, min(1, size / 120))
    edge = 3 + 6 * k
    p, q = rect(0, 0, size, size, 10 * k), rect(edge, edge, size - 2 * edge, size - 2 * edge, 5 * k)
    teeth = [[(x - 8 * k, 3), (x - 3 * k, -7 * k), (x + 3 * k, -7 * k), (x + 8 * k, 3)] for x in (size / 2 + (i - (steps - 2) / 2) * 15 * k for i in range(steps - 1))]
    lit, dim = planes(p, .3, .34, .5)
    o = f'<path d="{d(p)}" fill="{BONE}" stroke="{BONE}" stroke-width="{n(5+9*k)}" stroke-linejoin="round"/>' if chosen else ""
    o += "".join(inked(t, color) for t in [*teeth, p]) + "".join(P(d(t), color) for t in teeth) + P(lit, "#FFFFFF", ' fill-opacity=".3"') + P(dim, INK, ' fill-opacity=".3"') + stroke(d(p), INK, 2.4)
    o += inked(q, deep, 1.6 + 1.4 * k) + beams(q, color, (.3, 1.06, .3), (.48, .84, .34))
    if part:
        room, lift = size - 2 * edge - 4, 5 * k if level or count else 0
        o += fitted(part, size / 2, size / 2 - lift, room, room - 2 * lift, tint)
    note = 10 + 8 * k
    y = size - edge - 2 - note * .5
    if locked:
        o += P(d(q), INK, ' fill-opacity=".62"') + symbol(icons.lock, size / 2, size / 2, 36 * k + 4)
    if level:
        o += outlined(edge + 4, y, f"LV {level}", note, anchor="start")
    if count:
        o += outlined(size - edge - 4, y, f"x{count}", note, "#FFC65A", "end")
    return Picture(size, size, o, picture_badge(icons.check, 14 + 10 * k).at(size - 8 - 12 * k, -5) if equipped else "", badge(11 + 7 * k, "New", "green").at(-5, -5) if new else "", bleed=12)


def tile_grid(columns, rows, size, tiles, gap=10):
    """Tiles in reading order; empty places stay hollow."""
    o = ""
    for i in range(columns * rows):
        x, y = i % columns * (size + gap), i // columns * (size + gap)
        o += tiles[i].at(x, y) if i < len(tiles) and tiles[i] else f'<path d="{d(rect(x + 2, y + 2, size - 4, size - 4, size * .09))}" fill="{NIGHT}" stroke="{PANEL[2]}" stroke-width="3"/>'
    return Picture(columns * (size + gap) - gap, rows * (size + gap) - gap, o, bleed=12)


# ---- emblems

def heart():
    """Hit points."""
    return icons.s([(20, 11), (26, 4), (35, 5), (38, 15), (34, 24), (20, 37), (6, 24), (2, 15), (5, 5), (14, 4)], FLAME, light=.36, shade=.36, tilt=.2)


def experience():
    return icons.s([(6, 5), (34, 5), (38, 10), (38, 30), (34, 35), (6, 35), (2, 30), (2, 10)], CYAN) + caption(20, 20.5, "XP", 24)


def raised(icon):
    """What an upgrade makes more of."""
    return icon() + icons.s([(30, 20), (41, 32), (34, 32), (34, 41), (26, 41), (26, 32), (19, 32)], GREEN, tilt=0)


def pickup(icon, tone, w=46):
    """An upgrade of a mission, around its middle."""
    q = rect(5, 5, w - 10, w - 15, 5)
    return Picture(w, w, key(rect(0, 0, w, w - 5, 8), "steel", lip=5)[0], inked(q, TONES[tone][3], 3), beams(q, TONES[tone][1], (.3, 1.1, .6), (.5, .86, .6)),
                   symbol(lambda: raised(icon), w / 2, w / 2 - 2.5, w * .74))


SYMBOLS = dict(
    physical=(GOLD, [(13, 14), (20, 14), (28, 18.5), (20, 23), (13, 23)]),
    explosive=(FLAME, ngon(20, 18.5, 9.5, 6, -90, 4.6)),
    electric=(CYAN, [(22, 9), (13, 20), (19, 20), (17, 29), (27, 17), (21, 17), (25, 9)]))


def resistance(kind):
    """A shield against one kind of damage."""
    ramp, mark = SYMBOLS[kind]
    return icons.s([(20, 2), (35, 8), (34, 22), (20, 38), (6, 22), (5, 8)], ramp, w=3.6, light=.3, shade=.36, tilt=.1) + inked(mark, IVORY[0], 2.4)


def all_resistances():
    """One shield in all three colours."""
    shape = [(20, 2), (35, 8), (34, 22), (20, 38), (6, 22), (5, 8)]
    thirds = (cut(shape, (-90, 14), (50, 14)), cut(cut(shape, (50, 14), (-90, 14)), (20, -50), (20, 90)), cut(cut(shape, (50, 14), (-90, 14)), (20, 90), (20, -50)))
    return inked(shape, INK, 5) + "".join(P(d(part), ramp[1]) for part, (ramp, _) in zip(thirds, SYMBOLS.values())) + stroke("M6 14H34M20 14V36", INK, 2.4, "butt")


def lens():
    """Look closer: find, inspect, zoom."""
    return stroke("M25 25L35 35", INK, 11) + stroke("M26 26L34.5 34.5", FLAME[1], 5.6) + dot(17, 17, 14.5) + dot(17, 17, 11.5, IRON[1]) + dot(17, 17, 8.4, CYAN[1]) + P("M10 19L19 9L23 11L12 23Z", CYAN[0])


SIGNS = dict(HP=heart, XP=experience, inspect=lens, yes=tick, no=cross, resist_all=all_resistances,
             resist_ignore=lambda: icons.marked(all_resistances(), icons.close()), **{f"resist_{kind}": partial(resistance, kind) for kind in SYMBOLS})


# the figures of items, by the names that lists of them ask for
def with_sign(thing, sign):
    return lambda: icons.marked(thing(), sign())


def dial():
    """It takes less time."""
    return dot(20, 20, 17) + dot(20, 20, 13.5, IVORY[0]) + stroke("M20 11V20L27 24", INK, 4)


FIGURES = dict(
    uses=icons.shots, range=icons.reach, rangeInfinit=icons.endless, bullets=icons.rounds, rockets=icons.rocket, power=icons.power, durability=icons.cracked,
    push=icons.shove, pull=partial(icons.shove, False), pushSelf=with_sign(icons.shove, icons.mech), pullSelf=with_sign(partial(icons.shove, False), icons.mech),
    hpCost=with_sign(heart, icons.minus), hpAddon=with_sign(heart, icons.plus), battleCreditsMax=with_sign(icons.fuel, icons.plus), battleCreditsRegen=with_sign(icons.fuel, dial), movement_walk=icons.walk, movement_jump=icons.jump,
    shieldBlock=icons.shield, shieldBlockHeat=partial(icons.shield, FLAME),
    energyRegeneration=with_sign(icons.energy, icons.plus), heatCooling=icons.snow,
    damageType_physical=icons.physical, damageType_explosive=icons.explosive, damageType_electric=icons.electric,
    damageType_explosivePlus=with_sign(icons.heat, icons.plus), damageType_electricPlus=with_sign(icons.energy, icons.minus),
    damageEnergyBase=with_sign(icons.energy, icons.close), damageEnergyAddon=with_sign(icons.electric, icons.close),
    damageHeatBase=with_sign(icons.heat, icons.close), damageHeatAddon=with_sign(icons.snow, icons.close),
    **{f"damageResist_{kind}": with_sign(partial(resistance, kind), icons.minus) for kind in SYMBOLS})


# skills that the arena's shop sells
SKILLS = dict(
    goldPVP=with_sign(icons.gold, icons.attack), goldCampaign=with_sign(icons.gold, icons.walk), titanDamage=with_sign(icons.crown, icons.attack), hpCost=with_sign(icons.fire, icons.minus),
    fortuneBox=with_sign(icons.chest, icons.star), clanCoins=with_sign(icons.clan, icons.plus), baseCraftingCost=with_sign(icons.settings, icons.gold), baseCraftingTime=with_sign(icons.settings, dial),
    baseUpgradesTime=with_sign(icons.repair, dial))


SQUARE = '<rect width="40" height="40" fill-opacity="0"/>'   # keeps the proportions of icons that are given a size


def picture_of(icon):
    return Picture(40, 40, SQUARE, icon(), bleed=0)


def zoom(sign):
    return lens() + stroke("M12 17H22" + ("M17 12V22" if sign == "+" else ""), INK, 3.4, "butt")


def face():
    return f'<g transform="translate(1 1) scale(.6)">{emote("happy").body}</g>'


# pictures of buttons, by the names that the screens ask for
ORDERS = dict(
    cancel=cross, V=tick, back2=icons.back, plus=icons.plus, minus=icons.minus, forward=partial(icons.chevron, 0), backward=partial(icons.chevron, 180),
    arrowUp=partial(icons.chevron, -90), arrowDown=partial(icons.chevron, 90), openDropList=partial(icons.chevron, 90), closeDropList=partial(icons.chevron, -90),
    play=icons.play, pause=icons.pause, replay=icons.replay, replays=icons.television, zoomIn=partial(zoom, "+"), zoomOut=partial(zoom, "-"), inspect=lens,
    options=icons.settings, quit=icons.leave, clanLeave=icons.leave, clanKick=icons.kick, mech=icons.mech, clan=icons.clan, achievements=icons.trophy,
    ladderBattles=icons.swords, shop=icons.chest, edit=icons.pencil, debugger=icons.console, info=icons.info, connect=icons.link, disconnect=partial(icons.link, 3.5),
    getTokens=icons.tokens, getCredits=icons.gold, chat=icons.chat, emotesOpen=lambda: face(), emotesClose=lambda: icons.marked(face(), cross()),
    **{name: with_sign(thing, sign) for name, thing, sign in (
        ("sendClanInvitation", icons.clan, icons.plus), ("acceptClanInvitation", icons.clan, icons.check), ("declineClanInvitation", icons.clan, icons.close),
        ("createBattleInvitation", icons.swords, icons.plus), ("acceptBattleInvitation", icons.swords, icons.check), ("declineBattleInvitation", icons.swords, icons.close),
        ("battleInvitationsEnabled", icons.swords, icons.check), ("battleInvitationsDisabled", icons.swords, icons.close),
        ("chatUnBlock", icons.chat, icons.check), ("chatBlock", icons.chat, icons.close))})


# why an action can't be used now
BLOCKS = dict(blocked=icons.close, reach=icons.reach, retreat=icons.back, HP=heart, energy=icons.energy, bullets=icons.physical, rockets=icons.explosive, on=icons.check)


def blaze(shape, x, y):
    """Standing fire: ink, red, orange, yellow, each smaller towards its root at (x, y)."""
    return inked(shape, INK, 6) + "".join(P(d(shrunk(shape, k, x, y)), c) for k, c in ((1, "#E5431F"), (.86, "#FF9A26"), (.68, "#FFE07A")))


# metal of each league, from rank 25 to rank 1, and what stands behind its shield
LEAGUES = (("#D9AE8C", "#8A5F47", "#4F342B"), ("#FFB27A", "#CF6E34", "#7C3A1C"), ("#F3F0EA", "#AEB3BA", "#656B75"), ("#FFE98F", "#F6AE27", "#A65E13"), ("#9C8C96", "#54464F", "#2C2229"))
SHIELD = [(14, 12), (32, 9), (50, 12), (50, 40), (32, 59), (14, 40)]
TEETH = ([(19, 13), (21, 3), (27, 3), (30, 12)], [(34, 12), (37, 3), (43, 3), (45, 13)])
CROWN = [(19, 15), (15, 1), (25, 7), (32, -4), (39, 7), (49, 1), (45, 15)]
WING = lambda y, reach: [[(32 + s * 14, y), (32 + s * reach, y - 9), (32 + s * (reach - 3), y + 5), (32 + s * 14, y + 13)] for s in (1, -1)]
BEHIND = ((), TEETH, (*WING(20, 31), *TEETH), (*WING(20, 31), *WING(31, 28), CROWN), ())
FLAMES = [(32, 65), (14, 58), (4, 45), (0, 22), (9, 28), (9, 2), (21, 12), (32, -9), (43, 12), (55, 2), (55, 28), (64, 22), (60, 45), (50, 58)]


def rank(number):
    """Ladder rank 25 to 1. Every five ranks a new metal and a bolder outline; within them the marks count up."""
    league, step = divmod(25 - number, 5)
    metal, light = LEAGUES[league], LEAGUES[league][0] if league < 4 else BONE
    chevron = lambda y: P(d([(22, y + 5), (32, y), (42, y + 5), (42, y + 10.5), (32, y + 5.5), (22, y + 10.5)]), light)
    marks = [chevron(24 - step * 4 + i * 8) for i in range(step + 1)] if step < 3 else [P(d(ngon(32, 35.5 - step * 3.5, 9, 5, -90, 4)), "#FFE07A"), *(chevron(43 - step * 4 + i * 8) for i in range(step - 2))]
    return Picture(64, 64, *(icons.s(p, metal, w=3.4, tilt=0) for p in BEHIND[league]), blaze(FLAMES, 32, 48) if league == 4 else "",
                   icons.s(SHIELD, metal, 2, w=4, tilt=.1), P(d(shrunk(cham(SHIELD, 2), .77, 32, 33)), "#2A1C21" if league < 4 else "#8E1B1E"), *marks, bleed=12)


def rank_icon(number):
    """The same in the middle of a square, so that it keeps its form wherever a square is filled with it."""
    left, top, right, low = rank(number).ink()
    side, x, y = max(right - left, low - top), (left + right) / 2, (top + low) / 2
    return Picture(64, 64, P(d(rect(x - side / 2, y - side / 2, side, side, 0)), INK, ' fill-opacity="0"'), rank(number).body)


PLACES = (("#FFF0A0", "#F5A623", "#A85B14"), ("#F6F4EE", "#AEB3BA", "#636A74"), ("#FFBE8C", "#C46A35", "#73361C"))


def medal(place, wins=1, clan=False, long=False):
    """Weekly places: the metal is the place, the number how many wins it stands for. Players wear discs, clans shields."""
    metal, y = PLACES[place - 1], 42 if long else 30
    band = "".join(icons.s([(20 + s, 0), (20 + s * 13, 0), (20 + s * 8, y - 8), (20 - s * 4, y - 8)], TONES["red" if clan else "blue"], w=3.4, shade=0) for s in (-1, 1))
    shield = [(6, y - 13), (20, y - 17), (34, y - 13), (33, y + 5), (20, y + 17), (7, y + 5)]
    shape = ngon(20, y, 18, {3: 8, 5: 10, 10: 12}[wins], -90, 14) if wins > 1 else shield if clan else ngon(20, y, 15.5, 16, 11.25)
    face = P(d(shrunk(shield, .68, 20, y)), metal[2]) if clan else dot(20, y, 10.5, metal[2])
    return Picture(40, y + 20, band, icons.s(shape, metal, w=3.6, tilt=.1), face, caption(20, y + .5, wins, 19) if wins > 1 else P(d(ngon(20, y + .5, 8.5, 5, -90, 3.8)), BONE))


YELLOW, RAGE, GLOOM, COLD = ("#FFE07A", "#F5B023", "#A8651A"), ("#FF8A5C", "#E2402A", "#8E1F22"), ("#7A7075", "#4C4549", "#2E282D"), ("#A9C7D8", "#6C8EA3", "#3F5566")
# one eye around its own middle, looking right; the left one is its mirror
EYES = dict(
    open=[(-6, -5), (4, -5), (7, 0), (4, 5), (-6, 5)], arch=[(-7, 5), (-4, -4), (4, -4), (7, 5), (3.5, 5), (2, 0), (-2, 0), (-3.5, 5)], squint=[(6, -7), (8, -3), (1, 0), (8, 3), (6, 7), (-6, 0)],
    half=[(-7, -.5), (7, -.5), (6, 4.5), (-6, 4.5)], slant=[(-7, 1), (7, -5), (7, 1), (4, 5), (-5, 5)], line=[(-7, -1.5), (7, -1.5), (7, 2), (-7, 2)], star=ngon(0, 0, 8.5, 5, -90, 3.8))
MOUTHS = dict(
    smile=[(-11, 0), (11, 0), (7, 7), (-7, 7)], laugh=[(-13, -3), (13, -3), (9, 8), (-9, 8)], flat=[(-9, 2), (9, 2), (9, 5.5), (-9, 5.5)], frown=[(-7, 0), (7, 0), (11, 7), (-11, 7)],
    fangs=[(-14, -2), (14, -2), (12, 8), (7, 3), (3.5, 8), (0, 3), (-3.5, 8), (-7, 3), (-12, 8)])


def glove(fingers, x, y, turn):
    """A steel hand; each finger is its place, length and width."""
    fist = [(-10, -6), (10, -6), (10, 6), (6, 10), (-6, 10), (-10, 6)]
    return f'<g transform="translate({n(x)} {n(y)}) rotate({turn})">' + "".join(icons.s([(a, -b), (a + w, -b), (a + w, 0), (a, 0)], IRON, 1, w=3) for a, b, w in fingers) + icons.s(fist, IRON, 2, w=3) + "</g>"


WAVE, THUMB = ((-9, 15, 5), (-3, 18, 5), (3, 15, 5)), ((-9, 20, 8),)
SPARK = [(54, 0), (56.5, 6.5), (63, 9), (56.5, 11.5), (54, 18), (51.5, 11.5), (45, 9), (51.5, 6.5)]
HAIR = [(10, 24), (4, 4), (13, 8), (16, -10), (26, 0), (38, -16), (43, 0), (54, -7), (55, 9), (61, 4), (54, 24)]
tear = lambda x: icons.s([(x, 30), (x + 4, 37), (x, 41), (x - 4, 37)], CYAN, w=2.6)
# name: paint, left eye, right eye, mouth, what stands behind and what before the face
EMOTES = dict(
    welcome=(YELLOW, "arch", "arch", "smile", "", glove(WAVE, 56, 46, 18)),
    wellPlayed=(YELLOW, "arch", "arch", "laugh", "", glove(THUMB, 57, 48, 0) + stroke("M52 47H66M52 52H65", INK, 1.8)),
    happy=(YELLOW, "squint", "squint", "laugh", "", tear(7) + tear(57)),
    showOff=(YELLOW, "star", "star", "laugh", "", icons.s(SPARK, IVORY, w=2.6)),
    bored=(COLD, "half", "half", "flat", "", caption(55, 12, "Z", 30) + caption(67, 0, "Z", 20)),
    angry=(RAGE, "slant", "slant", "frown", blaze(HAIR, 32, 24), ""),
    tease=(YELLOW, "line", "open", "smile", "", icons.s([(31, 51), (41, 51), (41, 58), (36, 63), (31, 58)], RAGE, 2, w=2.8)),
    threaten=(GLOOM, "slant", "slant", "fangs", "".join(icons.s([(32 + s * 14, 18), (32 + s * 30, -2), (32 + s * 27, 26)], IVORY, w=3.4) for s in (-1, 1)), ""))


def emote(name):
    """A mech's face from the front: paint, lit eyes, one mouth, one joke."""
    paint, left, right, mouth, behind, before = EMOTES[name]
    glow = ("#FF4A2A", "#FFC08A") if name == "threaten" else ("#FFC94D", "#FFF6D6")
    ears = "".join(icons.s([(32 + s * 24, 24), (32 + s * 31, 27), (32 + s * 31, 41), (32 + s * 24, 44)], IRON, 1, w=3.4) for s in (-1, 1))
    head = icons.s([(16, 6), (48, 6), (57, 18), (57, 44), (46, 60), (18, 60), (7, 44), (7, 18)], paint, 2, w=4, tilt=.1)
    visor = inked(cham([(11, 20), (53, 20), (52, 38), (12, 38)], 4), "#2B1D22", 2)
    eyes = "".join(P(d([(32 + s * (11 + x * k), 29 + y * k) for x, y in EYES[eye]]), glow[i]) for s, eye in ((-1, left), (1, right)) for i, k in enumerate((1, .62)))
    lips = [(32 + x, 46 + y) for x, y in MOUTHS[mouth]]
    teeth = P(d(cut(lips, (0, 50), (64, 50))), BONE) if mouth in ("smile", "laugh", "fangs") else ""
    return Picture(64, 64, behind, ears, head, visor, eyes, inked(lips, "#2B1D22", 3), teeth, before, bleed=20)


# ---- money

def coin(shape, ramp, mark, small):
    return icons.s(shape, ramp, w=4.6 if small else 3.4, tilt=.1) + ("" if small else P(d(shrunk(shape, .72, 20, 20)), ramp[2])) + mark


# each currency at full size and below 28 pixels, where it has fewer and bolder lines
CURRENCIES = dict(
    gold=(icons.gold, lambda: icons.s([(9, 9), (31, 9), (39, 32), (1, 32)], GOLD, 2, w=4.6)),
    tokens=(icons.tokens, lambda: coin(ngon(20, 20, 18, 6, 30), PLUM, P(d(ngon(20, 20.5, 12, 5, -90, 5.4)), IVORY[0]), True)),
    fuel=(icons.fuel, lambda: icons.s([(6, 8), (26, 8), (34, 16), (34, 37), (6, 37)], FLAME, 2, w=4.6) + stroke("M13 18L27 31M27 18L13 31", IVORY[0], 5, "butt")),
    clanCoins=[lambda s=s: coin([(4, 7), (20, 2), (36, 7), (34, 26), (20, 38), (6, 26)], RAGE, P(d([(12, 11), (30, 11), (25, 18), (30, 25), (12, 25)]), IVORY[0]), s) for s in (False, True)],
    arenaCoins=[lambda s=s: coin(ngon(20, 20, 18.5, 8, 22.5), IRON, P(d([(8, 12), (15, 18), (20, 9), (25, 18), (32, 12), (29, 29), (11, 29)]), GOLD[1 if s else 0]), s) for s in (False, True)],
    kin=[lambda s=s: coin(ngon(20, 20, 18.5, 18), GREEN, caption(20, 20.5, "K", 32 if s else 24), s) for s in (False, True)])


def currency(name, size=40):
    return Picture(size, size, f'<g transform="scale({size/40:.3f})">{CURRENCIES[name][size < 28]()}</g>', bleed=3)


def purse(w, name, amount, plus=True):
    """What the player owns, with the way to get more."""
    return Picture(w, 36, well(16, 6, w - 18, 24, 5), caption(w - (32 if plus else 12), 18.5, amount, 19, BONE, "end", w - (70 if plus else 50), False), sign_button(30).at(w - 28, 4) if plus else "", currency(name, 36).at(0, 0))


# ---- all pictures

STATES = ("normal", "over", "pressed", "disabled")
COLORS = ("blue", "green", "orange", "red")
RANK_ICONS = (1, 2, 3, 4, 5, 6, 7, 8, 9, 13, 24, 25, 26, 33, 34, 35, 40, 41, 42, 56, 57, 59, 60, 61, 62)   # from rank 25 to rank 1


def family(function, members, **shared):
    """Pictures of one function: for each name what sets it apart."""
    return {name: (function, {**shared, **own}) for name, own in members.items()}


PICTURES = {
    **family(button, {f"button_regular_{c}_{s}": dict(color=c, state=s) for c in (*COLORS, "steel") for s in STATES}, w=150, h=46),
    **family(button, {f"button_small_{c}_{s}": dict(color=c, state=s) for c in COLORS for s in STATES}, w=84, h=30),
    **family(wide, {f"button_wide_{c}_{s}": dict(color=c, state=s) for c in COLORS for s in STATES}, w=260, h=62),
    **family(picture_button, {f"button_picture_{c}_{s}": dict(color=c, state=s) for c in (*COLORS, "steel") for s in STATES}, size=50),
    **family(window_button, {f"button_window_{c}_{s}": dict(color=c, state=s) for c in (*COLORS, "steel") for s in STATES}, w=87, h=70),
    **family(round_button, {f"button_round_{s}": dict(state=s) for s in STATES}, size=50),
    **family(arrow_button, {f"button_arrow_{a}_{s}": dict(side=a, state=s) for a in SIDES for s in STATES}, size=46),
    **family(arrow_button, {f"button_arrow_{a}_steel_{s}": dict(side=a, state=s) for a in ("up", "down") for s in STATES}, size=46, color="steel"),
    **family(sign_button, {f"button_{name}_{s}": dict(sign=sign, color=c, state=s) for name, sign, c in (("plus", "+", "green"), ("minus", "-", "red")) for s in STATES}, size=32),
    **family(action, {f"button_action_{k}_{s}": dict(kind=k, state=s) for k in ACTIONS for s in STATES}),
    **family(tab, {"tab_on": dict(active=True), "tab_off": dict(active=False)}, w=120, h=34),
    **family(panel, {"panel": {}}, w=240, h=160),
    **family(pane, {"pane": {}}, w=420, h=150),
    **family(title_plate, {f"title_{c}": dict(color=c) for c in COLORS}, w=240, h=44, title=""),
    **family(tooltip_ground, {"tooltip": {}}, w=200, h=94),
    **family(thumb, {"scrollBar_thumb": {}}, w=40, h=60),
    **family(knob, {"slider_knob": {}}),
    **family(wedge, {f"mcRoundBarFill_{str(a).replace('.', '_')}": dict(degrees=a) for a in (360, 180, 90, 45, 22.5, 11.25, 5.625)}),
    **family(ring, {"ring_empty": {}}, r=27, part=0),
    **family(tile, {f"tile_{r}": dict(rarity=r) for r in RANKS}, size=100),
    **family(check_box, {"checkBox_on": dict(on=True), "checkBox_off": dict(on=False)}),
    **family(input_field, {f"input_{s}": dict(state=s) for s in ("empty", "focus", "error")}, w=220, h=36),
    **family(bar, {"bar_hollow": {}}, w=200, h=20, part=0),
    **family(strip, {f"bar_fill_{c}": dict(color=c) for c in FILL}, w=194, h=14),
    **family(digit, {f"clock_{c}{i}": dict(value=i, color=c) for c in ("green", "yellow", "red") for i in range(10)}),
    **family(digit, {"clock_gray8": {}}, value=8, color="gray"),
    **family(ribbon, {f"ribbon_{c}": dict(color=c) for c in (*COLORS, "steel")}, w=200, h=34),
    **family(speech, {f"speech_{c}_{t}": dict(color=c, tail=t) for c in SPEECH for t in ("left", "right")}, w=170, h=50),
    **family(picture_badge, {f"badge_{name}": dict(icon=icon) for name, icon in BLOCKS.items()}, size=20),
    **family(star, {"star_full": dict(full=True), "star_empty": dict(full=False), "star_empty_pale": dict(full=False, empty=("#C2BABC", "#91888C", "#625A5E"))}, size=40),
    **family(pointer, {"pointer": {}}),
    **family(loading, {"loading": {}}),
    **family(rank_icon, {f"Grp_rank{icon}": dict(number=25 - i) for i, icon in enumerate(RANK_ICONS)}),
    **family(picture_of, {f"icon_{name}": dict(icon=icon) for name, icon in SIGNS.items()} | {f"icon_{icon.__name__}": dict(icon=icon) for icon in icons.ALL}
             | {f"icon_{name}": dict(icon=icon) for name, icon in FIGURES.items()} | {f"localIcon_arenaShop_{name}": dict(icon=icon) for name, icon in SKILLS.items()}),
    **family(picture_of, {f"interface_{name}": dict(icon=icon) for name, icon in ORDERS.items()}),
    **family(pickup, {f"pickup_{name}": dict(icon=icon, tone=tone) for name, icon, tone in (
        ("HP", heart, "red"), ("energy", icons.energy, "blue"), ("heat", icons.heat, "orange"), ("bullets", icons.rounds, "steel"), ("rockets", icons.rocket, "red"))}),
    **family(emote, {f"emote_{e}": dict(name=e) for e in EMOTES}),
    **family(currency, {f"currency_{c}{suffix}": dict(name=c, size=size) for c in CURRENCIES for size, suffix in ((40, ""), (20, "_small"))}),
}


# Widgets that come in every size: how far from the left, top, right and bottom edge their corners keep their form.
# What lies between is drawn out.
STRETCH = dict(
    button_regular="14 12 14 18", button_small="10 9 10 12", button_wide="16 14 84 20", button_picture="12 12 12 17", button_window="20 20 20 26",
    LanguageFlag="", emote="", button_round="", button_action="", button_arrow="", button_plus="", button_minus="",
    tab="16 10 16 6", panel="18 16 18 18", pane="14 14 14 14", title="14 12 82 12", tooltip="12 34 12 12", scrollBar_thumb="14 12 14 12",
    input_error="9 9 32 9", input="9 9 9 9",
    bar_hollow="6 7 6 7", bar_fill="0", ribbon="44 14 44 16", speech_bone="62 14 62 32", speech_red="62 14 62 32", speech_blue="62 14 62 32",
    clan_tab="16 10 16 6", preview="24 28 24 40", bubble="12 15 12 12", announcer="84 14 96 20", season="20 20 20 20", topic="6 6 6 8", Grp_rank="")


def margins(name):
    return next((m for start, m in STRETCH.items() if name == start or name.startswith(start + "_")), None)


def files(pictures):
    for name, (function, parameters) in pictures.items():
        yield name, function(**parameters).svg(margins(name))


# ---- contact sheets: groups of a heading and rows of pictures

def sheet(groups, w=800, gap=14):
    o, y = "", 14
    for heading, *rows in groups:
        o += caption(16, y + 8, heading, 17, HOT, "start") + stroke(f"M{n(26+width(heading,17))} {n(y+8)}H{w-16}", PANEL[0], 2, "butt")
        y += 30
        for row in rows:
            x, tall = 18, max(p.h for p in row)
            for p in row:
                o += p.at(x, y + (tall - p.h) / 2)
                x += p.w + gap
            y += tall + gap
        y += 10
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {w} {n(y)}" width="{w}" height="{n(y)}">\n<rect width="{w}" height="{n(y)}" fill="#3B2E33"/>{o}\n</svg>'


def controls_sheet():
    filters = [(icons.crown, "All types"), (icons.physical, "Cannons"), (icons.shield, "Shields"), (icons.drone, "Drones")]
    cannon, red = parts.cannon(), "#FF2A0A"
    return (
        ("Regular: raised, under the pointer, pressed, off", *([button(180, 46, t, c, s, i) for c, t, i in (("blue", "OK", None), ("green", "Claim", icons.gold), ("orange", "Upgrade", icons.repair), ("red", "Leave", None))] for s in STATES)),
        ("Wide, small", [wide(246, 60, "To battle", "orange", s, icons.attack) for s in STATES[:3]], [button(80, 30, t, c, s) for s in ("normal", "disabled") for c, t in (("blue", "Later"), ("green", "Get"), ("orange", "Edit"), ("red", "Kick"))]),
        ("Picture, round, arrow, plus, minus", [picture_button(49, i, c, s) for s in STATES for i, c in ((icons.back, "steel"), (tick, "green"), (cross, "red"))],
         [round_button(49, icons.settings, "steel", s) for s in STATES] + [arrow_button(49, "right", "orange", s) for s in STATES] + [arrow_button(49, a, "blue") for a in ("left", "up", "down")],
         [sign_button(34, a, c, s) for a, c in (("+", "green"), ("-", "red")) for s in STATES]),
        ("Actions in battle", [action("move", icons.walk), action("move", icons.jump, state="pressed"), action("weapon", part=cannon, tint=red, uses=(1, 3)), action("weapon", part=cannon, tint=red, blocked=icons.energy),
                               action("special", icons.shield), action("special", icons.drone, state="over"), action("system", icons.repair), action("system", icons.repair, state="disabled")]),
        ("Panels", [titled_panel(375, 180, "Workshop"), panel(375, 180)]),
        ("Questions", [question(375, 180, ["Leave your clan?", "You keep your medals"]), question(375, 180, ["Fill up your fuel?"], (icons.tokens, "1,200"))]),
        ("Tabs, tooltips, fields", [tab(130, 36, "Weapons", True), tab(130, 36, "Torsos", False, 3), tab(130, 36, "Gold", False, 0, icons.gold), tooltip("Ladder rank"),
                                   tooltip("Slag cleaver", [(icons.physical, "182 - 240 damage", BONE), (icons.heat, "36 heat", "#FF8A3A"), (icons.weight, "74 kg", SAND)], "#FF9900")],
         [input_field(243, 36, hint="User name"), input_field(243, 36, "Ironclad", "focus"), input_field(243, 36, "Ironclad", "error")]),
        ("Drop-down, slider, check box, scroll bar", [drop_down(190, 36, filters, 0, True, 2), drop_down(190, 36, filters, 1), slider(180, .4), check_box(32), check_box(32, False), scroll_bar(180, .35, .3)]),
    )


def readings_sheet():
    ranking = ((1, "Ironclad", "1,204"), (2, "Rust Queen", "1,180"), (4, "You", "998"), (7, "Boltface", "870"))
    return (
        ("Hit points, energy, heat, experience", [gauge(374, 26, .62, "green", heart, "1,250 / 2,000", 10, .12), gauge(374, 26, .86, "green", heart, "1,720 / 2,000", 10, 0, True)],
         [gauge(244, 20, .82, "blue", icons.energy, "182 / 220", 8), gauge(244, 20, .4, "orange", icons.heat, "96 / 240", 8), gauge(244, 20, .42, "blue", experience, "42.1%", 8)], [bar(115, 16, .7, c, 6) for c in FILL],
         [*(picture_of(icon) for icon in SIGNS.values()), purse(140, "gold", "128,450"), purse(116, "tokens", "1,260")]),
        ("Rings, turn clock, countdown, counters", [ring(27, .65, "yellow", icons.physical), ring(27, .3, "red", icons.explosive), ring(27, 0, "red", icons.explosive), ring(27, 1, "blue", None, "12"), *(turn_clock(s) for s in (24, 12, 5)), turn_clock(88, "gray")],
         [countdown("02:14:36"), countdown("3 days", BONE), counter(3), counter(128, "green"), badge(20, "New", "green"), badge(20, "!", "orange"), picture_badge(icons.check), star(), star(False)]),
        ("Ribbons", [ribbon(210, 36, "Best value", "green"), ribbon(190, 36, "30% off", "red", "02:14:36"), ribbon(300, 46, "The Dry Lands", "orange")]),
        ("Speech, arrow, loading", [speech(150, 44, ["Well played"]), speech(170, 64, ["I will", "destroy you!"], "right", "red"), speech(170, 64, ["Take the", "left road"], "left", "blue"), Picture(60, 60, pointer(60).at(0, 30)), loading(64, 3), loading(40, 6)]),
        ("Table", [table([("#", 1, "middle"), ("", 1, "middle"), ("Player", 5, "start"), ("Wins", 2, "end")], [[str(i + 1), Picture(28, 28, rank(r).at(0, 0, .44)), name, wins] for i, (r, name, wins) in enumerate(ranking)], 764, 34, 2)]),
    )


def emblems_sheet():
    return (("Ladder ranks, 25 to 1", *([rank(25 - i) for i in row] for row in (range(10), range(10, 20), range(20, 25)))), ("Medals of players and clans", *([medal(p, k, c) for p in (1, 2, 3) for k in (1, 3, 5, 10)] + [medal(1, 1, c, True)] for c in (False, True))),
            ("Emotes", [emote(e) for e in EMOTES]), ("Money, large and small", [currency(c, 60) for c in CURRENCIES], [currency(c, size) for size in (40, 20) for c in CURRENCIES]))


def items_sheet():
    kinds = (parts.topgun(), parts.cannon(), parts.energy(), parts.sword(), parts.rockets(), parts.torso_light(), parts.torso(), parts.leg())
    show = lambda size, i, color, **marks: tile(size, list(RANKS)[i % 7], kinds[i % 8], color, **marks)
    marks = (dict(equipped=True), dict(count=3), dict(count=12), dict(new=True), {}, dict(chosen=True), dict(locked=True), {}, dict(level=9), {}, {}, dict(count=40))
    return (("Frames by rank, the perk's last", [show(97, i, "#FF2A0A") for i in range(7)]),
            ("Level and count, new, equipped, locked, chosen", [show(138, i, "#0A7DF0", level=12 * i + 5, **m) for i, m in enumerate((dict(count=4), dict(new=True), dict(equipped=True), dict(locked=True), dict(chosen=True)))]),
            ("A grid with its scroll bar", [tile_grid(9, 2, 67, [show(67, i, "#FFA800", **m) for i, m in enumerate(marks)]), scroll_bar(144, .5, 0, 30)]))


SHEETS = {f"widgets-{name}": lambda groups=groups: sheet(groups()) for name, groups in dict(
    controls=controls_sheet, readings=readings_sheet, items=items_sheet, emblems=emblems_sheet).items()}
