"""Flags that stand for languages: flat cloth, 48 x 32, with few and bold signs."""
from kit import *
from icons import dot, ngon
from widgets import Picture

W, H = 48, 32
WHITE, RED, BLUE, GREEN, GOLD, SAFFRON, WINE = "#FFF6E4", "#D63A2C", "#2C62B0", "#2F8B45", "#FFC62E", "#FF9B33", "#A3221F"


def block(x, y, w, h, color):
    return P(f"M{n(x)} {n(y)}H{n(x+w)}V{n(y+h)}H{n(x)}Z", color)


def rows(*colors):
    return "".join(block(0, H * i / len(colors), W, H / len(colors), c) for i, c in enumerate(colors))


def columns(*colors):
    return "".join(block(W * i / len(colors), 0, W / len(colors), H, c) for i, c in enumerate(colors))


def star(x, y, r, color, turn=-90):
    return P(d(ngon(x, y, r, 5, turn, r * .42)), color)


def united_states():
    return rows(*(RED, WHITE) * 3, RED) + block(0, 0, 22, H * 4 / 7, BLUE) + "".join(star(x, y, 2.7, WHITE) for y in (5.4, 13.4) for x in (5, 11.6, 18.2))


def china():
    return rows(RED) + star(11, 11, 7, GOLD) + "".join(star(x, y, 2.6, GOLD, turn) for x, y, turn in ((21, 4.5, -70), (25, 9, -50), (25, 15, -90), (21, 19.5, -60)))


def turkey():
    return rows(RED) + dot(18, 16, 8.4, WHITE) + dot(20.4, 16, 6.8, RED) + star(29, 16, 4.8, WHITE, 180)


def portugal():
    shield = [(14.5, 11.5), (22.5, 11.5), (22.5, 17), (18.5, 21), (14.5, 17)]
    return block(0, 0, 18.5, H, GREEN) + block(18.5, 0, W - 18.5, H, RED) + dot(18.5, 16, 7.6, GOLD) + P(d(shield), RED) + block(16.7, 13.3, 3.6, 4, WHITE)


def spain():
    return rows(RED, GOLD, GOLD, RED) + P(d([(10, 12), (18, 12), (18, 18), (14, 22), (10, 18)]), WINE) + block(11, 9.4, 6, 1.8, WINE) + block(12.8, 14, 2.4, 4, GOLD)


def arabia():
    leaves = "M24 12L15 11.5M24 12L17.5 7M24 12V5.5M24 12L30.5 7M24 12L33 11.5"
    swords = "M13 27C21 26.5 28 23 33 17.5M35 27C27 26.5 20 23 15 17.5"
    return rows(GREEN) + stroke(leaves, WHITE, 2.6) + stroke("M24 12V20", WHITE, 2.6) + stroke(swords, WHITE, 2.2)


def india():
    return rows(SAFFRON, WHITE, GREEN) + f'<circle cx="24" cy="16" r="3.7" fill="none" stroke="{BLUE}" stroke-width="1.8"/>' + dot(24, 16, 1.3, BLUE)


def unknown():
    """The language that testers use."""
    return rows("#8F8984") + stroke("M9 9H21M15 9V24M27 9H39M33 9V24", INK, 4, "butt")


CLOTHS = dict(
    us=united_states, cn=china, ru=lambda: rows(WHITE, BLUE, RED), tr=turkey, de=lambda: rows(INK, RED, GOLD), it=lambda: columns(GREEN, WHITE, RED),
    pt=portugal, es=spain, pl=lambda: rows(WHITE, RED), hu=lambda: rows(RED, WHITE, GREEN), ar=arabia, TT=unknown, **{"in": india})


def flag(code):
    border = f'<path d="M0 0H{W}V{H}H0Z" fill="none" stroke="{INK}" stroke-width="3" stroke-linejoin="round"/>'
    return Picture(W, H, CLOTHS[code](), P(f"M0 0H{W}V2.6H0Z", WHITE, ' opacity=".45"'), P(f"M0 {H-3}H{W}V{H}H0Z", INK, ' opacity=".3"'), border, bleed=1.5)


PICTURES = {f"LanguageFlag_{code}": (flag, dict(code=code)) for code in CLOTHS}
