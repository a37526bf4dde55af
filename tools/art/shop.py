"""What the shop shows: cards with their goods, tabs, and the large pictures of the information panel."""
import re

from screens import *
import campaign

# A card's panel stands at (7, 7) in a cell of 218 x 342, and its pictures start at the panel's corner. Those in the shop fill the whole cell.
CELL = W, H = 218, 342
CARD_W, CARD_H = 204, 328
TILES_Y = 50          # where the tiles of rare finds hang; pictures start there, too
FLOOR = 218           # what goods stand on

# by the number of a box's picture: the rank of its light, and its width
BOXES = {"1": ("rare", 152), "2": ("legendary", 152), "3": ("epic", 152), "4": ("mythical", 152), "5": ("common", 152), "6": ("common", 152), "19": ("mythical", 182), "21": ("rare", 148),
         "22": ("epic", 172), "23": ("rare", 148), "24": ("epic", 148), "25": ("legendary", 150), "50": ("epic", 136), "100": ("legendary", 146)}
DRAWN_AS = {"25": "regular"}
# prizes of clan wars, which only wait here to be opened
WAR_BOXES = {"900": ("common", 148), "901": ("common", 148), "902": ("rare", 152), "903": ("epic", 152), "904": ("legendary", 152), "905": ("mythical", 182)}


def put(drawing, x, y):
    return f'<g transform="translate({n(x)} {n(y)})">{drawing}</g>'


def still(drawing):
    """Of the signs that the game could choose from, the first."""
    kept, depth, hidden_at = [], 0, 0
    for part in re.split(r"(<g\b[^>]*>|</g>)", drawing):
        opens = part.startswith("<g") and not part.endswith("/>")
        depth += opens
        if opens and not hidden_at and "data-on=" in part and 'display="none"' in part:
            hidden_at = depth
        if not hidden_at:
            kept.append(re.sub(r' data-on="\w+"', "", part))
        if part == "</g>":
            hidden_at = 0 if hidden_at == depth else hidden_at
            depth -= 1
    return "".join(kept)


def stood(pieces, w):
    """Pieces of an item box, w wide; it stands on the origin."""
    views = [p.view() for p in pieces]
    left, right, low = min(v[0] for v in views), max(v[0] + v[2] for v in views), max(v[1] + v[3] for v in views)
    k = w / (right - left)
    return f'<g transform="scale({k:.3f}) translate({n(-(left+right)/2)} {n(-low)})">{still("".join(p.body() for p in pieces))}</g>'


def closed(kind, w):
    return stood([items.picture(f"grpItemBox_{kind}_bottom"), items.picture(f"mcItemBox_{kind}_lid")], w)


def opened(kind, w):
    return stood([items.picture(f"mcItemBox_{kind}_lidOpen"), items.picture(f"grpItemBox_{kind}_bottom")], w)


def gift(w, wrapped=GREEN):
    """The free box."""
    return stood([items.chest(piece, items.CRATE, wrapped, GOLD, (0,), None, None, items.bow) for piece in ("bottom", "lid")], w)


def rays(r, color, count, share, opacity, turn=0):
    """Light behind a treasure: flat wedges around the origin; share is how much of the circle they fill."""
    at = lambda i: (r * math.cos(math.radians(turn + 360 * i / count)), r * math.sin(math.radians(turn + 360 * i / count)))
    return P("".join(d([(0, 0), at(i), at(i + share)]) for i in range(count)), color, f' fill-opacity="{opacity}"')


def within(name, shape, drawing):
    return f'<clipPath id="{name}"><path d="{d(shape)}"/></clipPath><g clip-path="url(#{name})">{drawing}</g>'


CAST["rivet"] = "#FFA800", "torso5", ("legBoss2A_front", "legBoss2A_back"), ("sword4", "machineGun3"), (None, "laser12"), None


# ---- pictures of cards

def filling(*body):
    """As large as a cell, whatever is drawn on it; its origin is where the card puts pictures."""
    picture = Picture(W, H, f'<rect x="-7" y="{-7-TILES_Y}" width="{W}" height="{H}" fill-opacity="0"/>', put("".join(body), 0, -TILES_Y))
    picture.view = -7, -7 - TILES_Y, W - 7, H - 7 - TILES_Y
    return picture


def window(tone, goods="", top=42, lit=False, ground=None):
    """Goods behind glass. Only the best have rays."""
    color, deep, _ = RANKS[tone]
    shape = rect(9, top, CARD_W - 18, CARD_H - 64 - top, 8)
    light = put(rays(220, color, 12, .5, .5), CARD_W / 2, 150) if lit else beams(shape, color, (.26, 1.2, .3), (.46, .96, .34))
    return filling(inked(shape, deep, 4), within("window", shape, light + (ground or field.shadow(CARD_W / 2, FLOOR, 176))), stroke(d(shape), INK, 4), goods)


def box_card(kind, found=False):
    """A box; under the tiles of what is found more often it is smaller."""
    tone, w = (BOXES | WAR_BOXES)[kind]
    k, floor = (.76, 250) if found else (1, 221)
    return window(tone, put(closed(DRAWN_AS.get(kind, kind), w * k), CARD_W / 2, floor), lit=tone in ("legendary", "mythical"), ground=field.shadow(CARD_W / 2, floor - 3, 176 * k))


def timed_card(waiting, fortune=False):
    """None, one or two free boxes."""
    one = (lambda w: closed("4", w)) if fortune else gift
    goods = put(one(112), 66, 212) + put(one(118), 132, 221) if waiting > 1 else put(one(146), CARD_W / 2, 221)
    return window("mythical" if fortune else "common", goods if waiting else f'<g opacity=".62">{goods}</g>', lit=fortune)


def shelf(tone, *goods, lit=False):
    """A tall window; its lower part is the shelf that carries goods and their amount."""
    y = 190
    front = P(f"M9 {y}H{CARD_W-9}V{CARD_H}H9Z", INK, ' fill-opacity=".55"') + P(f"M9 {y}H{CARD_W-9}V{y+5}H9Z", RANKS[tone][0])
    return window(tone, "".join(goods), 9, lit, field.shadow(CARD_W / 2, y + 1, 172) + front)


def ingot(x, y, w):
    """A bar of gold from its end, standing on y."""
    k = w / 40
    return put(f'<g transform="scale({k:.3f})">{icons.s([(-12, -22), (12, -22), (20, 0), (-20, 0)], GOLD, 2)}</g>', x, y)


def bars(*rows, w=46):
    """A stack of them around the origin: how many lie in each row, from below."""
    step = w * 1.06
    return "".join(ingot((j - (count - 1) / 2) * step, -i * w * .56, w) for i, count in enumerate(rows) for j in range(count))


def discs(size, *places):
    """Tokens, the far ones first: how far to the side, and how high."""
    return "".join(currency("tokens", size * k).middle(x * size, -(y + .47 * k) * size) for x, y, k in places)


STACKS = ((1,), 92), ((2, 1), 64), ((3, 2, 1), 52), ((4, 3, 2, 1), 41), ((4, 4, 3, 3, 2, 1), 40)
HEAPS = ((0, 0, 1),), ((-.42, .1, .9), (.32, 0, 1)), ((0, .62, .9), (-.46, .06, .95), (.46, 0, 1)), ((-.3, .66, .86), (.42, .6, .86), (-.74, .06, .9), (.76, .06, .9), (0, 0, 1)), \
        ((0, 1.2, .8), (-.44, .72, .84), (.44, .72, .84), (-.86, .1, .9), (.86, .1, .9), (0, .02, 1.1))
SIZES = 100, 92, 82, 72, 66
SUMS = "common", "rare", "epic", "legendary", "mythical"


def much(what, step, k=1):
    """Gold or tokens, more with every step, standing on the origin."""
    return bars(*STACKS[step][0], w=STACKS[step][1] * k) if what == "gold" else discs(SIZES[step] * k, *HEAPS[step])


def sum_card(what, step):
    """The more there is, the better the light."""
    return shelf(SUMS[step], put(much(what, step), CARD_W / 2, 190), lit=step > 2)


def crown(size):
    """On its cushion."""
    cushion = icons.s([(-30, -10), (30, -10), (38, -4), (34, 6), (-34, 6), (-38, -4)], PLUM, 4)
    return f'<g transform="scale({size/60:.3f})">{put(cushion, 0, -6)}{symbol(icons.crown, 0, -34, 58)}</g>'


def premium_card(step):
    return shelf(("rare", "epic", "legendary", "mythical")[step], put(crown(84 + step * 10), CARD_W / 2, 190), lit=step > 1)


def subscription_card():
    """Tokens every day."""
    return shelf("mythical", put(crown(108), CARD_W / 2 - 4, 186), put(discs(46, (-1.55, 0, .9), (1.6, 0, .9), (1.12, -.12, 1)), CARD_W / 2, 190), lit=True)


def sign_card(icon, tone="rare"):
    return shelf(tone, symbol(icon, CARD_W / 2, 118, 104))


def film():
    """A reward for watching."""
    return icons.s([(2, 8), (38, 8), (38, 32), (2, 32)], icons.COAL, 3) + "".join(P(f"M{x} {y}h3.4v3.4h-3.4Z", BONE) for x in (5, 12, 19, 26, 32) for y in (10.6, 26)) + icons.s([(15, 13.5), (27, 20), (15, 26.5)], icons.GOLD, w=2, tilt=0)


# ---- pictures of the information panel: goods stand on the origin

def shown(*goods):
    return Picture(0, 0, *goods, bleed=150)


def box_info(kind):
    return shown(field.shadow(0, -2, 236), opened(DRAWN_AS.get(kind, kind), 214 * BOXES[kind][1] / 152))


def sum_info(step, what="gold"):
    return shown(field.shadow(0, -2, 240), much(what, step, 1.4))


def premium_info(step):
    return shown(field.shadow(0, -2, 220), crown(150 + step * 10))


# ---- around the cards

def machine():
    """Mechs."""
    foot = lambda x: icons.s([(x, 24), (x + 7, 24), (x + 7, 33), (x + 11, 37), (x - 3, 37)], IRON, 1)
    return foot(10) + foot(22) + icons.s([(5, 9), (12, 3), (27, 3), (34, 11), (32, 24), (7, 24)], FLAME, 2) + inked([(23, 10), (33, 10), (32, 15), (22, 15)], "#FFE07A", 2.4) + icons.s([(13, 17), (39, 17), (39, 23), (13, 23)], IRON, 1)


def paint():
    """Colours and perks."""
    drips = cham([(4, 10), (36, 10), (36, 17), (31, 18), (30, 28), (25, 28), (24, 20), (18, 20), (17, 24), (12, 24), (11, 18), (4, 17)], 1.6)
    return stroke("M8 14C8 -2 32 -2 32 14", INK, 6.4) + stroke("M8 14C8 -2 32 -2 32 14", IRON[0], 2.4) + icons.s([(5, 13), (35, 13), (32, 37), (8, 37)], IRON, 2) + inked(drips, CYAN[1], 3) + P("M6 12H34V14.5H6Z", CYAN[0])


def waiting():
    """Boxes one owns and has not opened."""
    return put(closed("regular", 36), 20, 40) + icons.s([(15, -2), (25, -2), (25, 8), (32, 8), (20, 20), (8, 8), (15, 8)], GREEN, 1)


def unlocked():
    bow = "M12 20V11A8 8 0 0 1 28 9"
    return stroke(bow, INK, 8) + stroke(bow, IRON[0], 3.4) + icons.s([(6, 18), (34, 18), (34, 36), (6, 36)], GOLD, 2) + dot(20, 25.5, 3.2) + stroke("M20 26V31", INK, 2.8)


def tab_icon(drawing):
    return Picture(40, 40, f'<rect width="40" height="40" fill-opacity="0"/>', drawing, bleed=0)


def shop_tab(on, w):
    """It stands on the edge above the cards."""
    h = 42
    return Picture(w, h, plate(cham([(0, h, 0), (11, 0), (w - 11, 0), (w, h, 0)], 4), TONES["orange"] if on else PANEL), bleed=4)


def card_panel():
    return panel(CARD_W, CARD_H)


def price_plate(color="green"):
    return Picture(186, 44, plate(rect(0, 0, 186, 44, 7), TONES[color], 4, shine=True))


def hollow_plate():
    return Picture(186, 44, well(0, 0, 186, 44, 7))


def burst(r=46):
    """Says in two words why one should not wait."""
    shape = ngon(0, 0, r, 14, 0, r * .8)
    return Picture(0, 0, '<g transform="rotate(-10)">', inked(shape, INK, 7), *(P(d(shrunk(shape, k, 0, 0)), c) for k, c in ((1, "#E0442B"), (.86, "#FFC94D"), (.74, "#E0442B"))), "</g>", bleed=r + 6)


def light(strong):
    """Turns behind what costs tokens; two of them cross."""
    return Picture(0, 0, rays(440, "#FF9900", 12, .5, .26) if strong else rays(440, "#FFE07A", 6, .25, .17), bleed=440)


SLOPE = [(500, -10), (850, -10), (850, 490), (410, 490)]


def offer_panel():
    """Steel over the right half of a stage, where an offer says what it holds."""
    return Picture(850, 480, inked(SLOPE, PANEL[1], 8), beams(SLOPE, PANEL[0], (.45, 1.3, .3), (.72, 1.1, .3), lean=.36), stroke("M504 -10L415 490", HOT, 3), bleed=0)


# what a pack holds, as a tile: its rank's light, and a darker one where the amount stands
PACKED = {2: "rare", 3: "epic", 4: "legendary", 5: "mythical"}


def packed_ground(rank):
    color, deep, _ = RANKS[PACKED[rank]]
    shape = rect(0, 0, 66, 66, 8)
    return Picture(66, 66, inked(shape, deep, 8), beams(shape, color, (.3, 1.06, .45), (.48, .84, .34)), bleed=5)


def packed_frame(rank, amount_below):
    color, _, _ = RANKS[PACKED[rank]]
    low = P("M3 48H63V58L58 63H8L3 58Z", INK, ' fill-opacity=".62"') if amount_below else ""
    return Picture(66, 66, low, stroke(d(rect(1.5, 1.5, 63, 63, 7)), color, 4), stroke(d(rect(0, 0, 66, 66, 8)), INK, 2), bleed=5)


def banner(picture):
    """An offer over the main menu: what it is about, in a lit window."""
    w, face = 134, 92
    shape = rect(7, 7, w - 14, face - 14, 6)
    light = within("banner", shape, put(rays(160, "#FFC65A", 12, .5, .5), w / 2, 40))
    return Picture(w, 99, key(rect(0, 0, w, face, 10), "steel", lip=7)[0], inked(shape, "#B4510F", 3), light, P(d(cut(shape, (w, face - 34), (0, face - 34))), INK, ' fill-opacity=".6"'), stroke(d(shape), INK, 3), picture, bleed=6)


def wall():
    """The shop's shelves in the dark, behind what one looks at closely."""
    return screen(P("M0 0H800V480H0Z", worlds.ROOM[3]), put(worlds.shop(), 0, -19), P("M-50 0H850V480H-50Z", INK, ' fill-opacity=".4"'))


def desk():
    """What it stands on."""
    t = worlds.ROOM
    planks = "".join(worlds.bar(x, 38, 88, 110, t[3], .6) for x in range(-44, 850, 100))
    return Picture(900, 160, worlds.bar(0, 0, 900, 160, t[2]), worlds.bar(0, 0, 900, 16, t[0]), worlds.bar(0, 16, 900, 6, t[3]), planks, P("M0 0H900V160H0Z", INK, ' fill-opacity=".35"'), bleed=0)


PICTURES = {
    **{f"globalShop_gachaMachine{kind}": (box_card, dict(kind=kind)) for kind in BOXES | WAR_BOXES}, **{f"globalShop_gachaMachine{kind}B": (box_card, dict(kind=kind, found=True)) for kind in BOXES},
    **{f"globalShop_itemBoxTimed{i}": (timed_card, dict(waiting=i)) for i in range(3)}, **{f"globalShop_fortuneBoxTimed{i}": (timed_card, dict(waiting=i, fortune=True)) for i in range(3)},
    **{f"globalShop_goldPackage{i+1}": (sum_card, dict(what="gold", step=i)) for i in range(5)}, **{f"globalShop_tokens{i}": (sum_card, dict(what="tokens", step=i)) for i in range(5)},
    "globalShop_tokens5": (subscription_card, {}), "globalShop_tokens997": (sign_card, dict(icon=film)), "globalShop_tokens998": (sign_card, dict(icon=icons.settings, tone="common")),
    **{f"globalShop_premiumPackage{i+1}": (premium_card, dict(step=i)) for i in range(4)},
    **{f"globalShop_itemInfo1_{kind}": (box_info, dict(kind=kind)) for kind in BOXES}, **{f"globalShop_itemInfo2_{i+1}": (sum_info, dict(step=i)) for i in range(5)},
    "globalShop_itemInfo0_5": (sum_info, dict(step=4, what="tokens")),
    **{f"globalShop_itemInfo5_{i+1}": (premium_info, dict(step=i)) for i in range(4)},
    **{f"shopTabIcon_{name}": (lambda drawing=drawing: tab_icon(drawing()), {}) for name, drawing in dict(
        tokens=icons.tokens, itemBoxes=lambda: put(closed("2", 40), 20, 36), gold=icons.gold, premium=icons.crown, unclaimed=waiting, customize=paint, mechs=machine).items()},
    **{f"shopTab_{size}{state}": (shop_tab, dict(on=state == "On", w=w)) for size, w in dict(text=126, icon=85, wide=230).items() for state in ("On", "Off")},
    "shopCard": (card_panel, {}), "shopWindow": (window, dict(tone="rare")), "shopWindow_mech": (window, dict(tone="rare", top=9)), "shopPrice": (price_plate, {}), "shopWait": (hollow_plate, {}), "shopBurst": (burst, {}),
    "offerPanel": (offer_panel, {}), **{f"packed_box{name}": (lambda kind=kind: Picture(48, 42, put(closed(kind, 46), 24, 40), bleed=0), {}) for name, kind in (("0", "regular"), *((kind, kind) for kind in ("1", "2", "5", "19")))},
    **{f"packed_ground{rank}": (packed_ground, dict(rank=rank)) for rank in PACKED}, **{f"packed_frame{rank}_{kind}": (packed_frame, dict(rank=rank, amount_below=kind == "resource")) for rank in PACKED for kind in ("item", "resource")},
    **{f"offerBanner_{name}": (lambda draw=draw: banner(draw()), {}) for name, draw in dict(
        box=lambda: put(closed("2", 66), 67, 62), gold=lambda: put(bars(3, 2, 1, w=24), 67, 58), tokens=lambda: put(discs(34, (0, .62, .9), (-.5, .06, .95), (.5, 0, 1)), 67, 60),
        mech=lambda: f'<clipPath id="head"><path d="M8 8H126V58H8Z"/></clipPath><g clip-path="url(#head)">{hero("rivet", 58, 164, .62)}</g>', sale=lambda: symbol(icons.crown, 67, 32, 44),
        fuel=lambda: currency("fuel", 46).middle(67, 33), XP=lambda: symbol(experience, 67, 32, 46), arenaCoins=lambda: currency("arenaCoins", 46).middle(67, 32), ticket=lambda: campaign.ticket().middle(67, 32, 1.2)).items()},
    "inventoryChest": (lambda: Picture(100, 84, put(closed("regular", 94), 50, 80)), {}), "shopWall": (wall, {}), "shopDesk": (desk, {}),
    "shopLight": (light, dict(strong=True)), "shopLight_faint": (light, dict(strong=False)), "shopArmory": (lambda: tab_icon(unlocked()), {}),
}
