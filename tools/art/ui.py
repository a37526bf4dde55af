"""Panels, hollows and display text: bolted steel with one hot edge."""
from kit import *

NIGHT = "#241B21"
PANEL = ("#5B484C", "#433539", "#30252A")
BONE, SAND = "#FFF3D9", "#D9BE98"
RARITY = dict(common=("#C0C0C0", "#5A5558", 1), rare=("#0099FF", "#143F63", 2), epic=("#9C3399", "#45194A", 3),
              legendary=("#FF9900", "#6B3A08", 4), mythical=("#FF6633", "#3A0B00", 5))


def text(x, y, t, size=18, color=BONE, anchor="start", shadow=True):
    a = f'font-family="Bebas Neue" font-weight="bold" font-size="{n(size)}" text-anchor="{anchor}"'
    o = f'<text x="{n(x)}" y="{n(y+max(1.5, size*.08))}" {a} fill="{INK}">{t}</text>' if shadow else ""
    return o + f'<text x="{n(x)}" y="{n(y)}" {a} fill="{color}">{t}</text>'


def rect(x, y, w, h, c=8):
    return cham([(x, y), (x + w, y), (x + w, y + h), (x, y + h)], c)


def panel(x, y, w, h, c=12, tone=PANEL, bolts=True):
    p = rect(x, y, w, h, c)
    o = [f'<path d="{d(p)}" fill="{INK}" stroke="{INK}" stroke-width="7" stroke-linejoin="round" transform="translate(0 2)"/>', P(d(p), tone[1])]
    o.append(P(d(cut(p, (x, y + 9), (x + w, y + 9))), tone[0]))
    o.append(P(d(cut(p, (x + w, y + h - 9), (x, y + h - 9))), tone[2]))
    o.append(stroke(f"M{n(x+c)} {n(y+1.5)}L{n(x+w-c)} {n(y+1.5)}L{n(x+w-1.5)} {n(y+c)}", HOT, 2.4))
    if bolts:
        for a, b in ((x + 9, y + h - 9), (x + w - 9, y + h - 9)):
            o.append(f'<circle cx="{n(a)}" cy="{n(b)}" r="3" fill="{INK}"/><circle cx="{n(a+.8)}" cy="{n(b-1)}" r="1.3" fill="{SAND}"/>')
    return "".join(o)


def well(x, y, w, h, c=5, fill=NIGHT):
    """A hollow: dark, with its light on the lower edge."""
    p = rect(x, y, w, h, c)
    return f'<path d="{d(p)}" fill="{fill}" stroke="{INK}" stroke-width="3" stroke-linejoin="round"/>' + stroke(f"M{n(x+c)} {n(y+h+1.5)}L{n(x+w-c)} {n(y+h+1.5)}", "#7C6467", 1.6)


def clock():
    return f'<circle cx="10" cy="10" r="8" fill="{BONE}" stroke="{INK}" stroke-width="3"/>' + stroke("M10 5V10L13.5 12", INK, 2.2)
