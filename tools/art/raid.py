"""Titans, and what the raid's screens have."""
from screens import *

CAST.update(  # only pictures of them: colour, torso, legs, side weapons, top weapon, hat
    titanAnvil=("#101018", "torso3", ("legBoss2A_front", "legBoss2A_back"), ("cannon5", "hammer2"), ("rocketLauncher14",), "hatPerk3"),
    titanFurnace=("#C8321E", "torso6", ("legBoss2B_front", "legBoss2B_back"), ("flameThrower3", "axe3"), ("cannon13",), "hatPerk6"),
    titanThunder=("#2F6FD8", "torso8", ("legBoss2C_front", "legBoss2C_back"), ("blaster5", "laser3"), ("laser12",), "hatPerk3"))
TITANS = "Anvil", "Furnace", "Thunder"


def bust(name):
    """From the hat to the hips. The program lets it look left."""
    left, top, right, low = Picture(0, 0, *pieces(name).values()).ink()
    w = (right - left) * .98
    h = w * 124 / 114
    shown = f'<clipPath id="bust"><path d="M0 0H{n(w)}V{n(h)}H0Z"/></clipPath><g clip-path="url(#bust)">{hero(name, -left, -top)}</g>'
    return Picture(w, h, shown, bleed=0)


def face(name):
    """What a battle shows beside the bars, as large as a torso."""
    color, torso = CAST[name][:2]
    return Picture(0, 0, items.picture(torso).body(color), bleed=0)


def titans():
    """Files of the items' library: each with its `_thumb`."""
    for who in TITANS:
        yield f"titan{who}_thumb", bust("titan" + who).svg()
        picture = face("titan" + who)
        picture.view = picture.ink()
        yield f"titan{who}", picture.svg()


# ---- signs

class Sketch(Night):
    """A part as a pale shape on blue paper."""

    def body(self, *_, **__):
        return P("".join(self.part.contour), "#EAFDFF")


def blueprint():
    """Saved mechs."""
    torso, leg, gun, top = (Sketch(items.picture(name)) for name in ("torso1", "leg1", "cannon3", "cannon11"))
    sheet = icons.s([(1, 3), (39, 1), (39, 39), (1, 39)], ("#4AA6EC", "#2478C8", "#16528F"), 2, light=.24, shade=.16, tilt=.1)
    return sheet + stroke("M8 3.500V37M16 3V37M24 2.500V37M32 2.500V37M3 12H37M3 20H37M3 28H37", "#69BDF5", .8, "butt", ' stroke-opacity=".6"') + f'<g transform="translate(9 10.500) scale(.128)">{items.mech("", torso, leg, (gun,), (top,))}</g>'


def rules():
    """What is written."""
    return icons.s([(7, 3), (33, 3), (33, 37), (7, 37)], IVORY, 2, tilt=.1) + stroke("M13 12H27M13 19.500H27M13 27H22", "#6E5A52", 3, "butt")


def sign(icon, size=40):
    return Picture(size, size, symbol(icon, size / 2, size / 2, size))


def onlookers():
    """Two that look over the leaderboard."""
    return Picture(250, 78, '<clipPath id="board"><path d="M0 -4H250V78H0Z"/></clipPath><g clip-path="url(#board)">' + hero("spider", 70, 150, -.5) + hero("hound", 192, 140, -.74) + "</g>", bleed=0)


def rosette(r=66):
    """For the place of a week, which is written on it; its middle is the origin."""
    tails = "".join(icons.s([(s * 4, 30), (s * 38, 24), (s * 54, r + 31), (s * 35, r + 24), (s * 20, r + 35)], TONES["red"], w=5, shade=.3) for s in (-1, 1))
    face_ = ngon(0, 0, r * .8, 16, 11.25)
    return Picture(0, 0, tails, icons.s(ngon(0, 0, r, 16, -90, r * .9), GOLD, w=6, tilt=.1), inked(face_, "#7A310C", 3.4), P(d(cut(face_, (-r, 6), (r, -10))), "#98440F"), bleed=r + 44)


# ---- tiers

W, H = 116, 54


def arrow(drop=6):
    return extrude(cham([(0, 0), (W - 15, 0), (W, H / 2), (W - 15, H), (0, H), (15, H / 2)], 3), drop)


def tier(color):
    """One of the six: done, now, or still to come."""
    tone, face_ = TONES[color], cham([(0, 0), (W - 15, 0), (W, H / 2), (W - 15, H), (0, H), (15, H / 2)], 3)
    return Picture(W, H, inked(arrow(), tone[3], 6), plate(face_, tone, 3, shine=color != "off"), bleed=14)


def tier_frame():
    return Picture(W, H, stroke(d(arrow()), BONE, 14), bleed=14)


PICTURES = {
    "raid_rosette": (rosette, {}),
    "raid_onlookers": (onlookers, {}),
    "raid_rules": (sign, dict(icon=rules)), "icon_blueprint": (sign, dict(icon=blueprint)),
    "raid_tierFrame": (tier_frame, {}), **{f"raid_tier_{name}": (tier, dict(color=color)) for name, color in dict(completed="green", current="orange", locked="off").items()}}
