"""Where items are fed to one another: a furnace, and the belt that leads into it."""
import items
from widgets import *

FIRE = ((.95, "#E5431F"), (.82, "#FF9A26"), (.66, "#FFD552"), (.48, "#FFF6D6"))


def mouth(r=90):
    """An open furnace without its fire; its middle is the origin."""
    around, hole = ngon(0, 0, r + 20, 16, 11.25), ngon(0, 0, r, 16, 11.25)
    lit, dim = planes(around, .42, .3, .1, 0)
    bolts = "".join(dot(x, y, 4) + dot(x + 1, y - 1.2, 1.6, STEEL[0]) for x, y in ngon(0, 0, r + 10, 8, 22.5))
    return Picture(0, 0, inked(around, DARK[1], 7), P(lit, DARK[0]), P(dim, DARK[2]), bolts, inked(hole, "#8E1F22", 5), bleed=r + 40)


def fire(r=90):
    """Burns from the lower edge of the hole, which is its origin, so that it can flicker."""
    hole = [(x, y - r * .8) for x, y in ngon(0, 0, r, 16, 11.25)]
    return Picture(0, 0, *(P(d(shrunk(hole, k, 0, 0)), c) for k, c in FIRE), bleed=2 * r)


def heat(r=90):
    """The air around it glows."""
    return Picture(0, 0, *(f'<circle r="{r+q}" fill="#FF8B1F" fill-opacity="{k}"/>' for q, k in ((88, .12), (52, .2))), bleed=r + 100)


def belt(w=480):
    """Its upper face lies at 0."""
    face, side = rect(-12, -14, w + 24, 28, 0), rect(-12, 14, w + 24, 20, 0)
    rollers = "".join(dot(x, 24, 6.5) + dot(x, 24, 4.4, STEEL[1]) + dot(x + 1, 23, 1.6, STEEL[0]) for x in range(14, w, 32))
    return Picture(w, 0, inked(face, "#6E5F60", 6), inked(side, DARK[2], 6), P(d(face), "#6E5F60"), stroke(f"M-9 14H{w+9}", INK, 3, "butt"), rollers, bleed=40)


def marks(w=480, step=26):
    """The belt's pattern, with one more at its end, so that it can run."""
    return Picture(w, 0, *(P(d([(x, -12), (x + 8, -12), (x - 6, 0), (x + 8, 12), (x, 12), (x - 14, 0)]), "#544749") for x in range(14, w + step, step)), bleed=40)


def gate():
    """Swallows what the belt brings. The belt's face lies at 0."""
    frame, hole = cham([(-12, -106), (18, -106), (50, -68), (50, 36), (-12, 36)], 5), cham([(6, -50), (50, -50, 0), (50, 14, 0), (6, 14)], 7)
    lit, dim = planes(frame, .3, .2, .1, 0)
    glow = "".join(P(d(shrunk(hole, k, 50, 14)), c) for k, c in ((.86, "#E5431F"), (.66, "#FF9A26"), (.42, "#FFE07A")))
    return Picture(0, 0, inked(frame, DARK[1], 7), P(lit, DARK[0]), P(dim, DARK[2]), inked(hole, "#8E1F22", 4), glow, bleed=120)


def rises(h=34):
    """Two arrowheads between what is and what will be."""
    k = h / 34
    return Picture(43 * k, h, *(inked([(x * k, 0), ((x + 9) * k, 0), ((x + 23) * k, h / 2), ((x + 9) * k, h), (x * k, h), ((x + 14) * k, h / 2)], BONE, 3.4) for x in (0, 20)), bleed=4)


def socket(size=64, filled=False):
    """Holds one of the items that a transformation takes."""
    p = rect(0, 0, size, size, 10)
    q = rect(6, 6, size - 12, size - 12, 6)
    return Picture(size, size, inked(p, HOT if filled else DARK[1], 6), P(planes(p, .4, .3, .1, 0)[0], "#FFE07A" if filled else DARK[0]), inked(q, NIGHT, 3), "" if filled else stroke(f"M{size/2} {size*.34}V{size*.66}M{size*.34} {size/2}H{size*.66}", "#5A4A50", 6), bleed=8)


def rank_plate(rarity, w=240, h=50):
    """Bears the name of a rank. Like a tile it has a tooth for each step above common."""
    color, _, steps = RANKS[rarity]
    shape, inner = rect(0, 0, w, h, 9), rect(7, 7, w - 14, h - 14, 5)
    teeth = [[(x - 12, 3), (x - 5, -9), (x + 5, -9), (x + 12, 3)] for x in (w / 2 + (i - (steps - 2) / 2) * 26 for i in range(steps - 1))]
    lit, dim = planes(shape, .3, .34, .3)
    return Picture(w, h, *(inked(t, color, 6) for t in (*teeth, shape)), *(P(d(t), color) for t in teeth), P(lit, "#FFFFFF", ' fill-opacity=".3"'), P(dim, INK, ' fill-opacity=".3"'),
                   inked(inner, NIGHT, 3), beams(inner, color, (.3, 1.06, .1), (.48, .84, .1)), bleed=16)


def rays(r=760, count=14):
    """Light behind what has been won."""
    o = ""
    for i in range(count):
        a, b = math.tau * i / count, math.tau * (i + .5) / count
        o += f"M0 0L{n(r*math.cos(a))} {n(r*math.sin(a))}L{n(r*math.cos(b))} {n(r*math.sin(b))}Z"
    return Picture(0, 0, P(o, "#FFF3CF", ' fill-opacity=".2"'), bleed=r)


def kind(*drawings, w=60, h=48):
    """What a row of items or a new slot holds: a typical item in full colour, or two of them. The ground keeps its proportions."""
    ground = f'<rect width="{w}" height="{h}" fill-opacity="0"/>'
    if len(drawings) == 1:
        return Picture(w, h, ground, fitted(items.picture(drawings[0][0]), w / 2, h / 2, w - 6, h - 6, drawings[0][1]), bleed=0)
    (first, color), (second, other) = drawings
    return Picture(w, h, ground, fitted(items.picture(first), 20, 18, 40, 34, color), fitted(items.picture(second), 43, 31, 30, 30, other), bleed=0)


def more_slots(w=60, h=48):
    """Three places, and a fourth that comes."""
    places = "".join(inked(rect(x, y, 19, 19, 4), c, 3) for x, y, c in ((10, 3, "#5B484C"), (33, 3, "#5B484C"), (10, 26, "#5B484C"), (33, 26, "#56A832")))
    return Picture(w, h, f'<rect width="{w}" height="{h}" fill-opacity="0"/>', places, stroke("M42.5 30.5V40.5M37.5 35.5H47.5", BONE, 4, "butt"), bleed=0)


KIND_RED, KIND_GOLD = "#FF4A26", "#FFB020"
ITEM_KINDS = dict(
    all=[("torso2", KIND_GOLD), ("cannon3", KIND_RED)], torso=[("torso1", KIND_RED)], leg=[("leg1", KIND_GOLD)], sideWeapon=[("cannon3", KIND_RED)], topWeapon=[("cannon11", KIND_GOLD)],
    drone=[("drone1", KIND_RED)], charge=[("charge1", KIND_RED)], shield=[("shield1A", KIND_RED)], harpoon=[("harpoon1", KIND_GOLD)], teleport=[("teleport1", KIND_RED)], perk=[("hatPerk1", None)],
    special=[("charge1", KIND_RED), ("shield1A", KIND_GOLD)], specialDrone=[("drone1", KIND_GOLD), ("shield1A", KIND_RED)], module=[("module_energy2", None)], kit=[("kit_repair1", None)], enhancer=[("module_resistanceExplosive3", None)])


PICTURES = {"forge_mouth": (mouth, {}), "forge_fire": (fire, {}), "forge_heat": (heat, {}), "forge_belt": (belt, {}), "forge_marks": (marks, {}), "forge_gate": (gate, {}), "forge_rises": (rises, {}),
            "forge_socket": (socket, {}), "forge_socket_filled": (socket, dict(filled=True)), "forge_rays": (rays, {}),
            "itemKind_slots": (more_slots, {}), **{f"itemKind_{name}": (lambda drawings: kind(*drawings), dict(drawings=drawings)) for name, drawings in ITEM_KINDS.items()},
            **{f"rankPlate_{rarity}": (rank_plate, dict(rarity=rarity)) for rarity in RANKS}}
