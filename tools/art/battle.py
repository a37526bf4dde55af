"""What only battles show: previews of actions, what mechs say, trophies, and the switches beside the row of actions."""
import field
import random
import worlds
from screens import CAST, Night, leap, pieces
from shop import rays
from widgets import *

RED = TONES["red"]


def preview(w, h, foe=False):
    """Lies beside a mech and points at it: what an action costs, or what it does."""
    p = cham([(0, 0), (w - 11, 0), (w - 11, h - 32, 0), (w, h - 21, 0), (w - 11, h - 10, 5), (w - 19, h, 5), (0, h)], 8)
    return Picture(w, h, inked(p, INK, 8), P(d(p), PANEL[2]), P(d(cut(p, (-20, 26), (w + 20, 21))), PANEL[1]), stroke(d(p), RED[0] if foe else SAND, 2.4))


def mirrored_preview(w, h, foe=False):
    picture = preview(w, h, foe)
    return Picture(w, h, f'<g transform="translate({n(w)} 0) scale(-1 1)">{picture.body}</g>')


def bubble(w, h, color="bone"):
    """What a mech says; the tail is a picture of its own, since the bubble comes in every size."""
    tone, _ = SPEECH[color]
    p = rect(0, 0, w, h, 7)
    return Picture(w, h, inked(p, INK, 7), P(d(p), tone[1]), P(d(cut(p, (0, 13), (w, 13))), tone[0]))


def bubble_tail(color="bone"):
    p = [(0, 0), (18, 0), (9, 12)]
    return Picture(18, 12, inked(p, INK, 7) + P(d([(0, -5), (18, -5), (18, 0), (9, 12), (0, 0)]), SPEECH[color][0][1]), bleed=4)


def beaten():
    """A mech's head whose lights are out."""
    eye = lambda x: stroke(f"M{x-3.5} 15.5L{x+3.5} 22.5M{x+3.5} 15.5L{x-3.5} 22.5", FLAME[0], 3, "butt")
    return icons.s([(8, 6), (14, 2), (19, 8), (23, 3), (32, 6), (37, 14), (36, 30), (28, 38), (12, 38), (4, 30), (3, 14)], COAL, light=.3) + inked(rect(6, 13, 28, 12, 3), NIGHT, 2) + eye(13) + eye(27) + stroke("M14 32H26", INK, 3, "butt")


def trophy():
    """Hangs from the panel of whoever beat a mech: a medal on its ribbon."""
    ribbon = icons.s([(2, -1), (28, -1), (20, 15), (10, 15)], FLAME, tilt=0) + P("M11.5 0H18.5L17 14H13Z", icons.BONE[0])
    return Picture(30, 30, ribbon, icons.s(ngon(15, 19, 13.5, 5, -90, 6.6), GOLD, w=3.4))


def switch(on):
    """Whether a drone or a shield is out."""
    return Picture(30, 16, inked(rect(0, 0, 30, 16, 6), TONES["green"][1] if on else PANEL[1], 5), inked(rect(15 if on else 1, 1, 14, 14, 5), IVORY[0] if on else DEAD, 2.4))


def autopilot(on=False):
    """A robot's head, which is awake or asleep."""
    light = GREEN if on else COAL
    head = icons.s([(18, 5), (22, 5), (22, 13), (18, 13)], IRON, w=2.8) + icons.s([(2, 19), (38, 19), (38, 29), (2, 29)], COAL, 2) + icons.s([(6, 11), (34, 11), (34, 37), (6, 37)], IRON, 5, tilt=0)
    eye = lambda x: P(f"M{x-4} 18H{x+4}V25H{x-4}Z", light[0]) if on else stroke(f"M{x-4} 23H{x+4}", light[0], 2.6, "butt")
    return head + inked(rect(9, 15, 22, 13, 3), NIGHT, 2) + eye(15) + eye(25) + stroke("M14 32.500H26", INK, 2.6, "butt") + dot(20, 4.5, 4.6) + dot(20, 4.5, 3, light[1])


def speed(twice=False):
    """One arrow burns at normal speed, two at double."""
    return "".join(icons.s([(x, 7), (x + 17, 20), (x, 33)], ramp, w=3.6, tilt=0) for x, ramp in ((21, GOLD if twice else COAL), (4, GOLD)))


def empty_place(size=76):
    """Where a row has no action: nothing but four corners on the ground of the bar."""
    left, top, right, bottom = 6, 6, size - 6, size - 11
    corners = "".join(f"M{x} {y + down * 17}V{y + down * 7}L{x + side * 7} {y}H{x + side * 17}"
                      for x, side in ((left, 1), (right, -1)) for y, down in ((top, 1), (bottom, -1)))
    return Picture(size, size, stroke(corners, "#66545A", 3.4))


def announcer(w, h):
    """What the arena shouts stands on it."""
    lean = 20
    p = cham([(0, 0), (w, 0), (w - lean, h), (-lean, h)], 7)
    stripes = "".join(P(d(slant(x, 0, h, 9, lean)), TONES["orange"][0]) for x in (-6, 12, 30, w - 79, w - 61, w - 43))
    return Picture(w, h, inked(extrude(p, 6), TONES["orange"][2], 9), plate(p, PANEL, 4, tilt=.06), stripes, stroke(d(p), TONES["orange"][0], 3), bleed=26)


def window(w, h, ground, view, moves=""):
    """A pane that one looks through. An upright box cuts the view, and the pane's corners lie on top: any other shape would be dear in every frame that moves."""
    pane = rect(0, 0, w, h, 8)
    around = d([(-1, -1), (w + 1, -1), (w + 1, h + 1), (-1, h + 1)]) + d(pane[::-1])
    return Picture(w, h, P(f"M0 0H{w}V{h}H0Z", ground), f'<clipPath id="pane"><path d="M1 1H{w-1}V{h-1}H1Z"/></clipPath><g{moves} clip-path="url(#pane)">{view}</g>',
                   P(around, PANEL[1]), stroke(d(pane), INK, 3), bleed=2)


def victory(w, h, x, y):
    """Light that turns behind what a battle has brought, and sparks that fly once, past all texts; (x, y) is its middle."""
    g, light = random.Random(7), "#2E9A8E"
    frames_, wedges, count = 180, 12, 32

    def spark(i):
        a, first, lasts, far = 2 * math.pi * (i + g.uniform(-.3, .3)) / count, 7 + i * 7 % 5, g.randint(26, 44), g.uniform(270, 340)
        at = lambda r, low=0: f"x={n(x + r * math.cos(a))} y={n(y + r * math.sin(a) * .7 + low)}"
        tone = (GOLD[0], "#FFC94D", GOLD[1])[i % 3]
        drawing = effects.dart(0, 0, a, 34, 5, tone) if i % 2 else effects.spark(0, 0, g.uniform(.8, 1.5), tone)
        keys = f"{first} {at(30)} out; {first + lasts * 3 // 5} {at(far)} scale=.9 in; {first + lasts} {at(far + 8, g.uniform(20, 50))} scale=.1"
        return f'<g id="mcSpark{i+1}" data-on="{first}-{first + lasts}" display="none" transform="translate({n(x)} {n(y)})" data-keys="{keys}">{drawing}</g>'

    turning = f'<g id="mcRays" transform="translate({n(x)} {n(y)})" data-keys="{frames_} rotate={360 / wedges * (1 - 1 / frames_):.2f}">{rays(w * .66, light, wedges, .5, .2)}</g>'
    calm = "".join(f'<circle cx="{n(x)}" cy="{n(y)}" r="{r}" fill="{light}" fill-opacity=".1"/>' for r in (80, 52))
    sparks = f'<g id="mcSparks" data-frames="60" data-stops="60">{"".join(map(spark, range(count)))}</g>'
    return window(w, h, "#10393F", turning + calm + sparks, f' id="mcWindow" data-frames="{frames_}"')


def defeat(w, h):
    """A red evening, calm enough for texts."""
    low = h - 37
    sun = "".join(f'<circle cx="92" cy="{low}" r="{r}" fill="#E0552F" fill-opacity="{o}"/>' for r, o in ((150, .12), (106, .18), (66, .28)))
    clouds = worlds.clouds(("#7A3A36", "#5E2E34", "#52282F"), (330, 66, 360, 44), (400, 34, 200, 22), (396, 128, 130, 18)).replace(' id="mcClouds"', "")  # they don't move
    ground = P(d([(0, low - 2), (70, low - 5), (150, low - 1), (250, low - 4), (330, low + 1), (w, low - 4), (w, h), (0, h)]), "#2A1A20")
    return window(w, h, "#4A2630", sun + clouds + ground)


class Dead(Night):
    """A part whose lights are out."""

    def body(self, color, dark=0):
        eyes = "".join(map(d, self.part.eyes))
        return self.part.body(color, dark=dark or .25) + (P(eyes, "#242C31") if eyes else "")


CAST["beaten"] = "#9A7A66", "torso5", ("leg1", "leg1"), ("sword3",), (), None


def beaten_mech():
    """Kneels before the panel that tells of a defeat, leaning on his sword; his hips are at (0, 0)."""
    drawn = pieces("beaten", Dead)
    turned = lambda piece, angle, x, y: f'<g transform="rotate({angle} {x} {y})">{drawn[piece]}</g>'
    mech = turned("farLeg", 60, 22, -88) + drawn["torso"] + turned("leg", 54, -22, -86) + turned("arms", 44, -18, -127)
    return Picture(0, 0, field.shadow(-4, 50, 170), f'<g transform="rotate(20) translate(0 87)">{mech}</g>', bleed=140)


LEVELS = {10: 16, 11: 16, 12: 16, 14: 15, 15: 14, 16: 13}   # of items: those marks between 1 and 16 that no ladder rank has, and the rank each looks like

PICTURES = {
    **{f"Grp_rank{level}": (rank_icon, dict(number=number)) for level, number in LEVELS.items()},
    "preview_mine_left": (preview, dict(w=161, h=72)), "preview_foe_left": (preview, dict(w=161, h=72, foe=True)),
    "preview_mine_right": (mirrored_preview, dict(w=161, h=72)), "preview_foe_right": (mirrored_preview, dict(w=161, h=72, foe=True)),
    **{f"bubble_{c}": (bubble, dict(w=60, h=30, color=c)) for c in ("bone", "red")}, **{f"bubbleTail_{c}": (bubble_tail, dict(color=c)) for c in ("bone", "red")},
    "victory": (victory, dict(w=403, h=244, x=201.5, y=147)), "defeat": (defeat, dict(w=403, h=244)), "beaten_mech": (beaten_mech, {}), "trophy": (trophy, {}), "icon_beaten": (picture_of, dict(icon=beaten)), "announcer": (announcer, dict(w=300, h=56)),
    "switch_on": (switch, dict(on=True)), "switch_off": (switch, dict(on=False)), "button_action_empty": (empty_place, {}),
    "action_jumpRight": (picture_of, dict(icon=leap)), "action_jumpLeft": (picture_of, dict(icon=lambda: mirrored(leap()))),
    "interface_autopilotOn": (picture_of, dict(icon=lambda: autopilot(True))), "interface_autopilotOff": (picture_of, dict(icon=autopilot)),
    "interface_speed1": (picture_of, dict(icon=speed)), "interface_speed2": (picture_of, dict(icon=lambda: speed(True))),
}
