"""The arena: its pit and the ways around it, and two players who meet, with the bays of the mechs that they pick."""
import random
import re
import effects
from screens import *

DUSK = dict(
    sky=("#2A1B3D", "#7A2F5A", "#E2694F", "#FFCF85"),
    sun="#FFF3D0", halo="#FFD796",
    cloud=("#FFD9A0", "#D9607A", "#8A3468"),
    mid=("#A84A55", "#7C3350", "#55233F"),
    near=("#6E2F48", "#43203A", "#2E172B"),
    ground=("#E58A5C", "#AE5250", "#6E3146", "#3F1F35"))


# ---- the pit: stands full of people around the sand, the low sun between them

def people(a, b, count, size, seed):
    """One row of heads from a to b; size at both ends."""
    g, o = random.Random(seed), ""
    for i in range(count):
        k = (i + g.uniform(.15, .85)) / count
        x, y, r = a[0] + (b[0] - a[0]) * k, a[1] + (b[1] - a[1]) * k + 1, (size[0] + (size[1] - size[0]) * k) * g.uniform(.85, 1.2)
        o += d([(x - r, y), (x - r * .9, y - r), (x - r * .42, y - r * 1.25), (x - r * .5, y - r * 2), (x + r * .4, y - r * 2.1), (x + r * .42, y - r * 1.25), (x + r, y - r), (x + r, y)])
    return o


def pit(rows=6):
    m, q, g = DUSK["mid"], DUSK["near"], DUSK["ground"]
    o = "<defs>" + field.gradient("sky-pit", list(zip((0, .26, .44, .6), DUSK["sky"]))) + '</defs><rect width="800" height="480" fill="url(#sky-pit)"/>'
    o += worlds.lamp(DUSK, 400, 176, 74) + worlds.clouds(DUSK["cloud"], (236, 132, 330, 46), (150, 60, 300, 40), (566, 84, -330, 44), (660, 30, -260, 30))
    near, far = lambda t: 84 + t * 262, lambda t: 214 + t * 64       # from the rim of the stands, 0, to the wall around the sand, 1
    for i in range(rows):
        a, b, tone, crowd = i / rows, (i + 1) / rows, m[1 + i % 2], q[i % 2]
        o += P(d([(250, far(a)), (550, far(a)), (550, far(b) + 1), (250, far(b) + 1)]), tone) + P(people((250, far(b)), (550, far(b)), 34, (3.4, 3.4), i), crowd)
        for x0, x1, x2 in ((0, 252, 250), (800, 548, 550)):
            o += P(d([(x0, near(a)), (x1, far(a)), (x1, far(b) + 1), (x0, near(b) + 1)]), tone) + P(people((x0, near(b)), (x2, far(b)), 26, (13, 3.6), i + x0), crowd)
    for x0, x1 in ((0, 252), (800, 548)):
        o += P(d([(x0, near(1)), (x1, far(1)), (x1, 306), (x0, 420)]), q[1]) + P(d([(x0, near(1)), (x1, far(1)), (x1, far(1) + 4), (x0, near(1) + 12)]), m[0])
    o += P("M250 278H550V306H250Z", q[1]) + P("M250 278H550V282H250Z", m[0])
    o += P("M250 305H550L800 420V480H0V420Z", g[1]) + P("M250 305H550L600 328L520 322L400 330L260 322L200 328Z", g[0]) + P("M0 450L160 438L330 448L520 436L680 446L800 438V480H0Z", g[2], ' fill-opacity=".6"')
    o += "".join(P(d([(x, y), (x + l * .4, y - 3), (x + l, y + 1), (x + l * .5, y + 4)]), g[2], ' fill-opacity=".7"') for x, y, l in ((90, 402, 120), (300, 356, 80), (470, 380, 130), (560, 346, 70), (640, 412, 110), (230, 424, 150)))
    return screen(o, *(P(d(beam), "#FFE2A0", ' fill-opacity=".16"') for beam in ([(227, 0), (238, 0), (560, 340), (420, 340)], [(573, 0), (562, 0), (240, 340), (380, 340)])))


def rostrum(color, w=116, h=40):
    """What a fighter stands on, so that he looks over the board in front of him; the origin is the middle of its top."""
    side, steel, cloth = w / 2, TONES["steel"], TONES[color]
    top, edge, face = [(10 - side, -11), (side - 10, -11), (side, 0), (-side, 0)], rect(-side, 0, w, 8, 0), rect(5 - side, 8, w - 10, h - 8, 0)
    flag = [(-30, 8), (30, 8), (30, h - 13), (0, h - 4), (-30, h - 13)]
    return Picture(0, 0, field.shadow(0, h + 1, w * 1.15), "".join(inked(shape, INK, 6) for shape in (top, edge, face)), P(d(top), steel[0]), P(d(edge), steel[1]), P(d(face), PANEL[1]), P(d(face[1:3] + [(26, h), (34, 8)]), PANEL[2]),
                   P(d(flag), cloth[1]) + P(d([(4, 8), *flag[1:3], (0, h - 4)]), cloth[2]) + stroke(d(flag), INK, 3), stroke(f"M{-side} 8H{side}", INK, 3, "butt"), stroke(f"M{-side} 1H{side}", HOT, 2, "butt"), bleed=70)


def duel(w=180, h=126):
    """What the television invites to: two mechs face to face, and lightning between them."""
    split = [(w * .56, -4), (w * .5, h * .3), (w * .54, h * .36), (w * .46, h * .72), (w * .5, h * .78), (w * .44, h + 4)]
    side = lambda x, color, *at: P(d([(x, -4), *split, (x, h + 4)]), TONES[color][2]) + "".join(P(d([(a, -4), (a + 50, -4), (a + 4, h + 4), (a - 46, h + 4)]), TONES[color][1], ' fill-opacity=".5"') for a in at)
    lightning = "".join(stroke(d(split, False), tone, width) for tone, width in ((INK, 9), (HOT, 5), (SHINE, 2)))
    return Picture(w, h, f'<clipPath id="duel"><path d="M0 0H{w}V{h}H0Z"/></clipPath><g clip-path="url(#duel)">{side(-4, "blue", 24)}{side(w + 4, "red", 130)}{lightning}{hero("hound", 36, 178, .8)}{hero("ram", 154, 168, -.74)}</g>', bleed=0)


def laurel(r=108, leaves=8):
    """Two branches around the middle, open above. A leaf is folded along its own, so one half looks at the sun."""
    o = ""
    for s in (1, -1):
        for i in range(leaves):
            a, k = math.radians(106 + i * 124 / (leaves - 1)), .8 + .3 * math.sin(math.pi * (i + 1.6) / (leaves + 1))
            for lean in (-34, 30):
                b = a + math.pi / 2 + math.radians(lean)
                at = lambda *points: [(150 + s * (r * math.cos(a) + k * (x * math.cos(b) - y * math.sin(b))), 150 + r * math.sin(a) + k * (x * math.sin(b) + y * math.cos(b))) for x, y in points]
                sunny = -s * math.sin(b) * SUN[0] + math.cos(b) * SUN[1] > 0
                o += inked(at((0, 0), (11, -9), (27, -9), (43, 0), (27, 9), (11, 9)), GREEN[1], 5.4) + P(d(at((0, 0), (11, 9), (27, 9), (43, 0))), GREEN[0 if sunny else 2]) + P(d(at((0, 0), (11, -9), (27, -9), (43, 0))), GREEN[1])
    return Picture(300, 300, o, bleed=0)


def loser():
    """What is left of a mech: its head lies in the sand and burns."""
    color, torso = CAST["hound"][:2]
    smoke = effects.rising("mcSmoke", effects.COOLING[4], ((680, 318, 12, 1), (668, 292, 23, 1), (694, 264, 18, .95), (668, 238, 14, .8), (688, 208, 9, 0)))
    fire = effects.blaze([(-42, 34, -4), (-6, 72, 5), (36, 40, 4)], effects.RAMPS["orange"], 3, 0, 0)
    wreck = f'<g transform="rotate(7 664 372)">{mirrored(fitted(items.picture(torso), 664, 372, 190, 110, color), 2 * 664)}</g>'
    return screen(field.shadow(664, 426, 210), smoke, f'<g transform="translate(684 344)">{fire}</g>', wreck, P("M552 428L594 410L650 404L706 407L758 421L790 432Z", DUSK["ground"][0]))


def confetti(frames=180):
    """Thrown from the stands on both sides, and thinner towards the middle. It tumbles down to the sand, and more comes after it."""
    g, o, sand = random.Random(4), "", 416
    for i in range(64):
        x, turn, w, deep, sway = g.choice((1, -1)) * g.uniform(130, 330) + 400, g.uniform(-40, 10), g.uniform(7, 15), g.uniform(-30, 10), g.uniform(4, 12)

        def at(t, turns=8):
            side = 1 - 2 * abs((t * turns + .5) % 2 - 1)      # to and fro, and from one face to the other; seen from its edge, it comes and goes unnoticed
            return f"x={n(x + side * sway)} y={n(-12 + (sand + deep + 12) * t)} scaleY={side:.2f}"
        o += (f'<g id="mcPaper{i+1}" transform="translate({n(x)} -12) rotate({n(turn)})" data-keys="{effects.endless(at, frames, g.randrange(frames), 16)}">'
              f'<path d="M{-w/2:.1f} -3H{w/2:.1f}L{w/2-3:.1f} 3H{-w/2-3:.1f}Z" fill="{("#FFD23F", "#FF7A4D", "#8FDFFF")[i % 3]}"/></g>')
    return screen(f'<g id="mcConfetti" data-frames="{frames}">{o}</g>')


def way(color, picture, w=146, h=88, size=26):
    """One of the great buttons around the pit, without its name."""
    face = h - 7
    window = rect(7, 7, w - 14, face - 14, 6)
    return Picture(w, h, key(rect(0, 0, w, face, 10), "steel", lip=7)[0], inked(window, TONES[color][2], 3), beams(window, TONES[color][1], (.3, .86, .55), lean=.2), beams(window, TONES[color][0], (.45, .72, .55), lean=.2),
                   P(d(cut(window, (w, face - size), (0, face - size))), INK, ' fill-opacity=".5"'), picture(), bleed=24)


def blades_button():
    return Picture(92, 52, blades(), bleed=20)


# ---- the lobby's small things, and the season

def cloth(length=420):
    """Hangs from under a rank, behind its stars; its lower end is the origin."""
    shape = [(-25, -length), (25, -length), (25, 0), (0, -14), (-25, 0)]
    hanging = Picture(0, 0, inked(shape, "#8E2A2E", 6), P(d([(-25, -length), (-9, -length), (-9, -9), (-25, 0)]), "#C9402F"), stroke(f"M-20 {-length}V-8L0 -20L20 -8V{-length}", HOT, 2))
    hanging.view = -30, -length, 30, 5
    return hanging


def alert(color, icon):
    """Somebody calls: a small bubble, its tail towards the chat. The origin is its middle."""
    tone = SPEECH[color][0]
    p = cham([(-20, -17), (20, -17), (20, 17), (-20, 17), (-20, 7, 0), (-28, 0, 0), (-20, -7, 0)], 6)
    return Picture(0, 0, inked(p, INK, 6), P(d(p), tone[1]), P(d(cut(p, (-20, -1), (20, -3))), tone[0]), symbol(icon, 0, 0, 25), bleed=34)


def stand(own=False):
    """What a group of ranks stands on; the player's own is hot."""
    w, h, tone = 118, 250, TONES["orange" if own else "steel"]
    p, window = rect(0, 0, w, h, 10), rect(7, 7, w - 14, h - 14, 6)
    return Picture(w, h, inked(p, tone[1] if own else PANEL[1], 6), P(d(cut(p, (w, 8), (0, 8))), tone[0] if own else PANEL[0]), inked(window, "#5A2218" if own else NIGHT, 3))


# ---- two players who meet

SPLIT = [(452, -10), (412, 132), (436, 150), (392, 300), (416, 316), (364, 490)]      # where the halves clash
SIDES = dict(left=("red", "ram", -10, -8, 64, 2.5), right=("blue", "knight", 810, 760, 66, -2.5))


def rift(side):
    """The hot edge between both, which the right one has."""
    return stroke(d(SPLIT, False), INK, 17) + stroke(d(SPLIT, False), HOT, 8) + stroke(d(SPLIT, False), "#FFF6D6", 3) if side == "right" else ""


def half(side):
    """A steel blade that slides in from its side."""
    color, _, edge, x, _, k = SIDES[side]
    shape = [(edge, -10), *SPLIT, (edge, 490)][::1 if edge < 0 else -1]
    beam = lambda a, b, q: P(d(cut(cut(shape, (a, -10), (a - 150, 490)), (b - 150, 490), (b, -10))), TONES[color][1], f' fill-opacity="{q}"')
    return screen(P(d(shape), TONES[color][2]), beam(x - 10 + k * 10, x + 250 + k * 10, .6), beam(x + 90, x + 180, .7), rift(side))


def champion(side):
    """While mechs are picked, the head of a champion looks on from behind the ledge that they stand on. It ends there: its shafts hang in the air where a mech has left."""
    color, name, edge, x, y, k = SIDES[side]
    shape = [(edge, -10), *SPLIT, (edge, 490)][::1 if edge < 0 else -1]
    window = f'<clipPath id="half-{side}"><path d="{d(cut(shape, (-20, 300), (820, 300)))}"/></clipPath>'
    head = f'<g opacity=".86" transform="translate({x} {y}) scale({k} {abs(k)})">{items.picture(CAST[name][1]).body(CAST[name][0])}</g>'
    ledge = cut(shape, (820, 300), (-20, 300))
    return screen(window, f'<g clip-path="url(#half-{side})">{head}</g>', P(d(ledge), INK, ' fill-opacity=".42"'), P(d(cut(ledge, (-20, 305), (820, 305))), INK), rift(side))


def top():
    """Steel above, with room for the clock in the middle."""
    return screen(inked([(-10, -10), (810, -10), (810, 35), (528, 35), (510, 17), (290, 17), (272, 35), (-10, 35)], PANEL[1], 7), P("M-10 -10H810V6H-10Z", PANEL[0]), stroke("M-10 32H271L289 14H511L529 32H810", HOT, 2.2))


def bottom():
    return screen(P("M-10 456H810V490H-10Z", PANEL[1]), stroke("M0 456H800", INK, 7), stroke("M0 459H800", HOT, 2.2))


LETTERS_VS = ([(0, 0, 5), (27, 0, 3), (36, 56, 0), (45, 0, 3), (72, 0, 5), (49, 104, 5), (23, 104, 5)],
              [(0, 0, 14), (60, 0, 8), (56, 25, 4), (26, 25, 0), (26, 38, 0), (62, 38, 14), (62, 104, 14), (2, 104, 8), (6, 78, 4), (36, 78, 0), (36, 64, 0), (0, 64, 14)])


def sign():
    """VS, cut from the same steel as the game's name."""
    o = ""
    for letter, x, y, tone in zip(LETTERS_VS, (0, 66), (0, 16), (HOT_STEEL, COLD_STEEL)):
        p = cham([(x + a, y + b, r) for a, b, r in letter])
        lit, dim = planes(p, .36, .34, .12, 0)
        o += "".join(f'<path d="{d(p)}" fill="{c}" stroke="{c}" stroke-width="{w}" stroke-linejoin="round" transform="translate(-1 {s})"/>' for c, w, s in ((INK, 16, 6), ("#A63C14", 4, 7))) + inked(p, tone[1]) + P(lit, tone[0]) + P(dim, tone[2])
    return Picture(128, 120, o, bleed=20)


def bay(color, plate="steel", w=116, h=126):
    """Where a mech stands to be picked; a chosen one has a hot frame."""
    window = rect(7, 7, w - 14, h - 20, 6)
    return Picture(w, h, key(rect(0, 0, w, h - 6, 10), plate, lip=6)[0], inked(window, TONES[color][3], 3), beams(window, TONES[color][1], (.3, .96, .6), lean=.25), field.shadow(w / 2, h - 33, 88))


# ---- the wallet

CAST["banker"] = "#4DA32E", "torsoPerk1", ("leg3", "leg3"), ("hand2", "hand2"), (), "hatPerk2"


def board():
    """What the opponent in the lobby holds up."""
    fingers = lambda x: "".join(icons.s([(x - 9, y), (x + 9, y), (x + 9, y + 9), (x - 9, y + 9)], IRON, 2, w=4) for y in (50, 60, 70))
    return Picture(156, 112, panel(156, 112).body, fingers(1), fingers(155), bleed=16)


def banker():
    """Explains the wallet, with a coin in both hands."""
    still = re.sub(r' id="mc[^"]*"', "", hero("banker", 114, 278, 1.16))     # its hands don't move here
    return Picture(290, 290, field.shadow(136, 278, 250), still, currency("kin", 78).middle(246, 137), bleed=20)


# ---- another player

def podium_view(w=482, h=402):
    """A window onto a tower at night, with the place where the mech of another player stands."""
    view = worlds.far("tower") + "".join(worlds.placed(i * 150, 420, worlds.floor("tower"), scale=.75) for i in range(-1, 7))
    base = inked([(-66, 8), (66, 8), (84, 78), (-84, 78)], PANEL[1], 6) + P("M-66 8H66L72 30H-72Z", PANEL[2])
    stand = platform(False).at(0, 76, 1.3) + base + platform().body
    return Picture(w, h, f'<clipPath id="window"><path d="M0 0H{w}V{h}H0Z"/></clipPath><g clip-path="url(#window)"><g transform="translate(-159 -66)">{view}<g transform="translate(400 390)">{stand}</g></g></g>', bleed=0)


def tab_plate(color):
    return way(color, lambda: "", 138, 88, 24)


PICTURES = {
    "arena_rostrum_red": (rostrum, dict(color="red")), "arena_rostrum_blue": (rostrum, dict(color="blue")), "arena_duel": (duel, {}), "arena_play": (picture_button, dict(size=36, picture=icons.play, color="orange")),
    "inspection_stage": (podium_view, {}), "inspection_tab": (tab_plate, dict(color="steel")), "inspection_tab_chosen": (tab_plate, dict(color="orange")),
    "arena_pit": (pit, {}), "arena_laurel": (laurel, {}), "arena_loser": (loser, {}), "arena_confetti": (confetti, {}), "arena_blades": (blades_button, {}),
    "arena_chat": (way, dict(color="blue", picture=lambda: symbol(icons.chat, 73, 27, 48))), "arena_replays": (way, dict(color="steel", picture=lambda: symbol(icons.television, 73, 27, 48))),
    "arena_skills": (way, dict(color="green", picture=lambda: currency("arenaCoins", 50).at(48, 3))), "arena_clan": (way, dict(color="green", picture=lambda: symbol(icons.clan, 73, 27, 48))),
    "arena_rankings": (way, dict(color="red", picture=lambda: symbol(icons.crown, 94, 22, 64), w=188, h=92, size=30)),
    "arena_mechs": (way, dict(color="steel", picture=lambda: hero("hound", 112, 60, .36) + hero("ram", 56, 60, .36), w=188, h=92, size=30)),
    "arena_cloth": (cloth, {}), "arena_alert_message": (alert, dict(color="blue", icon=icons.chat)), "arena_alert_clan": (alert, dict(color="blue", icon=icons.clan)),
    "arena_alert_battle": (alert, dict(color="red", icon=icons.attack)), "arena_alert_invitation": (alert, dict(color="bone", icon=icons.clan)),
    "arena_kin": (way, dict(color="green", picture=lambda: currency("kin", 34).at(26, 6), w=86, h=70, size=17)), "wallet_board": (board, {}), "wallet_banker": (banker, {}),
    "season_stand": (stand, {}), "season_stand_own": (stand, dict(own=True)),
    **{f"versus_{side}": (half, dict(side=side)) for side in SIDES}, **{f"versus_champion_{side}": (champion, dict(side=side)) for side in SIDES},
    "versus_top": (top, {}), "versus_bottom": (bottom, {}), "versus_sign": (sign, {}),
    "versus_bay_own": (bay, dict(color="red")), "versus_bay_picked": (bay, dict(color="red", plate="orange")), "versus_bay_opponent": (bay, dict(color="blue"))}
