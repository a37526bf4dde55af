"""What a player reads and sets: the news board, help, the own page, settings, and a letter to the people behind the game."""
from arena import *
from shop import *


def within(name, shape, drawing):
    """Seen through a window, where clouds stand still."""
    drawing = drawing.replace(' id="mcClouds"', "")
    return f'<clipPath id="{name}"><path d="{d(shape)}"/></clipPath><g clip-path="url(#{name})">{drawing}</g>'


def framed(shape, view):
    return inked(shape, INK, 8) + view + stroke(d(shape), INK, 5) + stroke(d(shape), SAND, 2.2)


# ---- news

BOARD = rect(88, 62, 624, 336, 12)


def board():
    """Hangs from two ropes in the hall. What it shows comes between it and its frame."""
    ropes = "".join(stroke(f"M{x} -6V64", INK, 11) + stroke(f"M{x} -6V64", IRON[2], 5) + stroke(f"M{x+1.5} -6V64", IRON[1], 1.8) for x in (150, 650))
    around = rect(80, 54, 640, 352, 15)
    return screen(ropes, inked(around, PANEL[1], 7), P(d(cut(around, (0, 62), (800, 62))), PANEL[0]), inked(BOARD, "#30252A", 8))


def board_frame():
    return screen(stroke(d(BOARD), INK, 5), stroke(d(BOARD), SAND, 2.2))


def teller():
    """Stands beside what is told without a picture."""
    light = put(rays(520, PANEL[1], 12, .5, 1, 8), 588, 252)
    return screen(within("board", BOARD, P(d(BOARD), PANEL[2]) + light + field.shadow(588, 380, 210) + hero("rivet", 592, 381, -.98)))


PLACED = ((2, 78, 226), (1, 186, 194), (3, 294, 244))


def winners():
    """A stand for three clans in the arena, and a wall for the best players. Names, numbers and flags are the program's."""
    o = f'<g transform="translate(-94 22) scale(.92)">{pit().body}</g>' + put(rays(420, "#FFE2A0", 14, .5, .16, 4), 274, 192)
    for place, x, top in sorted(PLACED, reverse=True):
        x, top = x + 88, top + 62
        o += inked([(x - 54, top), (x + 54, top), (x + 54, 412), (x - 54, 412)], PANEL[0], 6) + P(f"M{x-54} {top}H{x+54}V{top+11}H{x-54}Z", PLACES[place - 1][1]) + P(f"M{x+22} {top+11}H{x+54}V412H{x+22}Z", PANEL[1])
        o += stroke(f"M{x-42} {top-2}V{top-112}", INK, 11) + stroke(f"M{x-42} {top-2}V{top-112}", IRON[1], 5) + dot(x - 42, top - 114, 8) + dot(x - 42, top - 114, 5, GOLD[1])
    o += inked([(456, 52), (728, 52), (728, 412), (456, 412)], NIGHT, 7) + stroke("M460.500 58V402", HOT, 2.4)
    o += "".join(P(d(rect(470, 116 + i * 39, 232, 35, 5)), PANEL[1 if i else 0]) for i in range(3))
    return screen(within("board", BOARD, o))


# ---- help

def topic_row(w=278, h=30, on=False, other=False):
    """A line of a list."""
    return Picture(w, h, plate(rect(0, 0, w, h, 4), TONES["orange"], 4, shine=True) if on else P(d(rect(0, 0, w, h, 0)), PANEL[1 if other else 2]))


def bubble_of(w=484, h=60):
    """What the lesson says, above its stage."""
    shape = cham([(0, 0), (w, 0), (w, h), (90, h, 0), (74, h + 16, 0), (66, h, 0), (0, h)], 8)
    return Picture(w, h, inked(shape, NIGHT, 8), stroke(d(shape), SAND, 2.2), bleed=22)


# ---- the own page

def face_window():
    window = rect(24, 72, 238, 178, 8)
    return screen(framed(window, within("face", window, P("M0 0H300V300H0Z", "#7E1C14") + put(rays(300, "#E0442B", 12, .5, .6, 9), 146, 166) + hero("ram", 138, 388, 1.3))))


def medal_wall():
    wall = rect(286, 62, 500, 210, 10)
    o = [inked(wall, NIGHT, 8), within("wall", wall, "".join(P(d([(x - 30, 50), (x + 30, 50), (x + 120, 280), (x - 120, 280)]), "#FFC27C", ' fill-opacity=".09"') for x in (480, 600, 720)))]
    for y, icon in ((70, icons.trophy), (172, icons.clan)):
        o += [symbol(icon, 332, y + 34, 48), stroke(f"M376 {y}H778", INK, 10), stroke(f"M376 {y}H778", IRON[1], 5), stroke(f"M376 {y-1.200}H778", IRON[0], 1.6)]
    return screen(*o)


def crowd():
    """Who else plays."""
    shape = rect(546, 290, 236, 104, 8)
    view = f'<g transform="translate(476 246) scale(.42)">{worlds.far("desert")}</g>' + "".join(field.shadow(x, 371, 40) + hero(name, x, 371, k) for x, name, k in ((574, "knight", .26), (620, "digger", .26), (664, "spider", .2), (712, "hound", -.26), (756, "ram", -.24)))
    return screen(inked(shape, NIGHT, 8), within("crowd", shape, view + P("M540 370H790V400H540Z", NIGHT)), stroke(d(shape), SAND, 2.2))


def graph_paper(w=204, h=52):
    """By level, from left to right; the largest number touches the top."""
    grid = "".join(f"M0 {n(h*k)}H{n(w)}" for k in (0, .5, 1)) + "".join(f"M{n(w*k/4)} 0V{n(h)}" for k in range(5))
    return Picture(w, h, inked(rect(-10, -26, w + 20, h + 34, 8), PANEL[1], 7), stroke(grid, PANEL[2], 2, "butt"), bleed=34)


# ---- settings

def tune(double=True):
    stems = "M13 31V7L33 3V26" if double else "M20 31V5L31 12"
    return stroke(stems, INK, 9) + "".join(icons.s(ngon(x, y, 6.6, 8, 12), GOLD, w=3) for x, y in (((8, 31), (28, 27)) if double else ((15, 31),))) + stroke(stems, GOLD[0], 3.6)


def speaker():
    waves = "M28 12L32 20L28 28M33 7L39 20L33 33"
    return stroke(waves, INK, 7) + stroke(waves, CYAN[1], 3) + icons.s([(2, 14), (10, 14), (22, 4), (22, 36), (10, 26), (2, 26)], IRON)


def bell():
    return icons.s(ngon(20, 34, 5, 8), IRON, w=3) + icons.s([(20, 2), (30, 8), (32, 24), (38, 32), (2, 32), (8, 24), (10, 8)], GOLD)


def breath():
    """A mech's engine that breathes."""
    puffs = "".join(icons.s(ngon(x, y, r, 8, 12), IVORY, w=3) for x, y, r in ((30, 8, 6), (22, 15, 5)))
    return icons.s([(3, 18), (17, 18), (21, 38), (1, 38)], IRON, 2) + puffs


def sparks():
    return "".join(icons.s([(x + a * k, y + b * k) for a, b in ngon(0, 0, 1, 4, -90, .36)], ramp, w=3) for x, y, k, ramp in ((16, 24, 15, GOLD), (32, 9, 9, FLAME)))


def monitor():
    return icons.s([(14, 28), (26, 28), (29, 37), (11, 37)], COAL, w=3) + icons.s([(2, 4), (38, 4), (38, 29), (2, 29)], IRON, 2) + inked(rect(7, 9, 26, 15, 1), CYAN[1], 2) + P("M8 10H24L16 23H8Z", CYAN[0])


def choice_mark(w=84, h=40):
    """Stands on the one of two keys that holds."""
    frame = rect(0, 0, w, h, 8)
    return Picture(w, h, stroke(d(frame), INK, 9), stroke(d(frame), BONE, 4.6), picture_badge(icons.check, 24).at(w - 16, -10), bleed=16)


def headphones(x, y):
    """Seen from the side: the band behind the head, the cup on its ear at (x, y)."""
    band, cup = f"M{x} {y}C{x-10} {y-24} {x-2} {y-42} {x+18} {y-43}C{x+36} {y-43} {x+44} {y-26} {x+46} {y-4}", cham([(x - 14, y - 17), (x + 14, y - 17), (x + 14, y + 17), (x - 14, y + 17)], 6)
    return stroke(band, INK, 15) + stroke(band, IRON[1], 8) + stroke(band, IRON[0], 2.4), inked(cup, FLAME[1], 6) + P(d(cut(cup, (x - 30, y - 2), (x + 30, y - 5))), FLAME[0]) + dot(x, y, 8) + dot(x, y, 5.4, IRON[0])


def listener():
    band, cup = headphones(162, 284)
    return screen(platform().at(142, 432, 1.26), band, hero("hound", 140, 436, .96), cup, symbol(tune, 248, 218, 46), symbol(lambda: tune(False), 40, 222, 38))


# ---- a letter to the people behind the game

CAST["clerk"] = "#FFA800", "torso7", ("leg4", "leg4"), ("hand1", "hand1"), (), "hatPerk1"


def letter(w, turn=0):
    """An envelope around the origin."""
    h = w * .66
    around = [(-w / 2, -h / 2), (w / 2, -h / 2), (w / 2, h / 2), (-w / 2, h / 2)]
    return f'<g transform="rotate({turn})">{inked(around, IVORY[0], 7)}{P(d([(-w/2, h/2), (0, -h*.02), (w/2, h/2)]), IVORY[1])}{inked([(-w/2, -h/2), (w/2, -h/2), (0, h*.16)], "#FFFFFF", 4)}{icons.s([(x, y + h * .12) for x, y in ngon(0, 0, h*.17, 8, 22.5)], FLAME, w=3)}</g>'


def clerk():
    return screen(field.shadow(142, 440, 260), put(letter(92, -14), 242, 262), hero("clerk", 130, 440, 1.2))


# ---- tokens for every day

def gift_window():
    window = rect(216, 92, 368, 216, 10)
    light = P("M200 80H600V320H200Z", "#3B1456") + put(rays(330, "#7A35A8", 14, .5, .75, 6), 400, 196)
    return screen(inked(window, NIGHT, 6), within("gift", window, light), stroke(d(window), INK, 5))


def heap_of_tokens():
    coins = ((-124, 30, 66), (124, 32, 66), (-76, -6, 84), (78, -6, 84), (-50, 52, 84), (54, 54, 84), (0, 2, 122))
    light = P(d(field.burst(400, 186, 96, 16, 4)), "#C77BF0") + P(d(field.burst(400, 186, 74, 16, 4)), "#EBC2FF")
    return screen(light, *(currency("tokens", size).middle(400 + x, 176 + y) for x, y, size in coins))


# ---- pictures of the local server's news

def part(name, x, y, w, color=None, turn=0):
    """An item around a point, w wide."""
    one = items.picture(name)
    left, top, pw, ph = one.view()
    return f'<g transform="translate({n(x)} {n(y)}) rotate({turn}) scale({w/pw:.3f}) translate({n(-left-pw/2)} {n(-top-ph/2)})">{one.body(color)}</g>'


def sunset(sky, beam, x=380):
    """What all of them stand before."""
    sun = "".join(dot(x, 160, r, c) for r, c in ((158, "#FFB84A"), (126, "#FFE08A"), (94, "#FFF6D6")))
    return P("M0 0H624V336H0Z", sky) + put(rays(640, beam, 14, .5, .5, 5), x, 160) + sun


def poster(sky, beam, *things):
    """As large as the board. The server writes on it, in the player's language: one row at its foot, and for sales a number on the left."""
    hills = P("M0 284L130 272L300 273L470 268L624 280V336H0Z", "#2B1B2E") + P("M0 300L200 290L420 302L624 292V336H0Z", "#1E1420")
    return Picture(624, 336, sunset(sky, beam), *things, hills, bleed=0)


def can(x, y, k=1):
    """Of fuel, standing on a point."""
    body = cham([(-46, -112), (24, -112), (46, -90), (46, 0), (-46, 0)], 7)
    mark = "M-24 -74L24 -20M24 -74L-24 -20"
    handle = "M-26 -112V-134H16V-112"
    return put(f'<g transform="scale({k})">{stroke(handle, INK, 21)}{stroke(handle, FLAME[1], 9)}{plate(body, TONES["red"], 9)}{stroke(mark, INK, 17)}{stroke(mark, BONE, 7)}</g>', x, y)


def casings(*places):
    return "".join(put(f'<g transform="rotate({turn}) scale({k})">{inked(rect(-15, -6, 30, 12, 2), GOLD[1], 4)}{P("M-13 -4H13V-1H-13Z", GOLD[0])}{P("M8 -5H14V5H8Z", GOLD[2])}</g>', x, y) for x, y, turn, k in places)


def weapon_poster():
    weapon = put(f'<g transform="rotate(-9)">{field.muzzle(184, -8, 56)}</g>', 348, 154) + part("machineGun3", 348, 154, 372, "#FFA800", -9)
    return poster("#C8381F", "#FF9A26", weapon, casings((206, 60, 30, 1), (232, 32, -40, .9), (146, 80, 75, .9), (180, 104, 10, .8)))


def arena_poster():
    return poster("#5A2A4E", "#A84A55", hero("ram", 250, 286, .86), hero("knight", 506, 279, -.86))


NEWS = {"weapons": weapon_poster, "arena": arena_poster,
        "sale2": lambda: poster("#8A4A12", "#F5A623", put(bars(4, 3, 2, 1, w=76), 400, 278)),
        "sale3": lambda: poster("#14608F", "#2FA8EA", put(closed("4", 210), 330, 276), put(closed("19", 190), 512, 278)),
        "sale5": lambda: poster("#3B1456", "#7A35A8", put(crown(210), 400, 270)),
        "sale7": lambda: poster("#5A2A4E", "#A84A55", hero("ram", 320, 280, .8), put(bars(3, 2, 1, w=50), 500, 278)),
        "sale12": lambda: poster("#1E5A3A", "#4FB86A", can(500, 274, 1.1), can(312, 274, 1.1), can(404, 280, 1.5))}

PICTURES = {
    "news_board": (board, {}), "news_frame": (board_frame, {}), "news_teller": (teller, {}), "news_winners": (winners, {}),
    "topic": (topic_row, {}), "topic_other": (topic_row, dict(other=True)), "topic_chosen": (topic_row, dict(on=True)), "help_bubble": (bubble_of, {}),
    "profile_face": (face_window, {}), "profile_medals": (medal_wall, {}), "profile_crowd": (crowd, {}), "profile_graph": (graph_paper, {}),
    **family(picture_of, {f"option_{icon.__name__}": dict(icon=icon) for icon in (tune, speaker, bell, breath, sparks, monitor, works)}),
    "gift_window": (gift_window, {}), "gift_tokens": (heap_of_tokens, {}), "gift_title": (lambda: screen(ribbon(330, 52, "", "violet").at(235, 46)), {}),
    "choiceMark": (choice_mark, {}), "settings_listener": (listener, {}),
    "support_letter": (picture_of, dict(icon=lambda: put(letter(38), 20, 20))), "support_clerk": (clerk, {})}
