"""The workshop: a bay of the hall with a round window, where a mech stands on a scale; kinds of items, and the empty places for them."""
from screens import *

KINDS = dict(torso="torso1", leg="leg1", sideWeapon="cannon3", topWeapon="cannon11", drone="drone1", charge="charge1", shield="shield1A", harpoon="harpoon1", teleport="teleport1", perk="hatPerk1", module="module_energy2")


def hall(x, dark=0):
    """The workshop, seen from closer; its pit and its light lie at x."""
    k = max(1.2, 2 - x / 400)
    return f'<g transform="translate({n(x-400*k)} {n(367-336*k)}) scale({k:.3f})">{worlds.workshop()}</g>' + (P("M0 0H800V480H0Z", "#1E1620", f' fill-opacity="{dark}"') if dark else "")


def window(x, y, r):
    """A round window in the hall: the low sun stands behind the mech and falls on the floor."""
    hole, frame = ngon(x, y, r, 16, 11.25), ngon(x, y, r + 15, 16, 11.25)
    lit, dim = planes(frame, .4, .3, .1, 0)
    return (P(d(frame), worlds.ROOM[1]) + P(lit, worlds.ROOM[0]) + P(dim, worlds.ROOM[2]) + "".join(dot(a, b, 3.4, worlds.ROOM[3]) for a, b in ngon(x, y, r + 7.5, 16))
            + f'<clipPath id="window"><path d="{d(hole)}"/></clipPath><g clip-path="url(#window)"><g transform="translate({n(x-400*.95)} {n(y-196*.95)}) scale(.95)">{worlds.gate_view()}</g></g>' + stroke(d(hole), HOT, 3)
            + P(d([(x - 100, 367), (x + 100, 367), (x + 190, 480), (x - 190, 480)]), worlds.WARM, ' fill-opacity=".2"') + P(d([(x - 50, 367), (x + 50, 367), (x + 96, 480), (x - 96, 480)]), "#FFE2A0", ' fill-opacity=".2"'))


def bay():
    """A mech stands at (304, 398)."""
    return screen(hall(316), window(325, 206, 117), platform().at(316, 394, 1.32), inked(rect(240, 436, 152, 38, 8), PANEL[1], 6), well(248, 443, 136, 24, 5), head())


def kind(*names):
    """One item, or two that belong together."""
    if len(names) == 1:
        return Picture(46, 30, fitted(items.picture(names[0]), 23, 15, 46, 30), bleed=0)
    return Picture(46, 30, fitted(items.picture(names[0]), 15, 14, 30, 26), fitted(items.picture(names[1]), 35, 17, 20, 24), bleed=0)


def missing(name, mirrored_=False):
    """A place without its item: what belongs there, as a faint shape."""
    drawing = fitted(items.picture(name), 30, 30, 46, 42)
    return Picture(60, 60, f'<g opacity=".4">{mirrored(drawing, 60) if mirrored_ else drawing}</g>', bleed=0)


def fits(size=116):
    """Light behind the place that an item would fall into."""
    r = size / 2
    return Picture(size, size, *(P(d(rect(r - a, r - a, 2 * a, 2 * a, a * .5)), "#FFC24A", f' fill-opacity="{k}"') for a, k in ((r - 1, .42), (r - 10, .9))), bleed=0)


PICTURES = {
    "workshop_bay": (bay, {}), "workshop_fits": (fits, {}),
    **{f"subType_inventory_{kind_}": (lambda name: kind(name), dict(name=name)) for kind_, name in KINDS.items()},
    "subType_inventory_torsoLeg": (lambda: kind("torso1", "leg1"), {}), "subType_inventory_special": (lambda: kind("drone1", "shield1A"), {}),
    **{f"emptyItem_{kind_}": (missing, dict(name=name)) for kind_, name in KINDS.items() if kind_ not in ("sideWeapon", "topWeapon")},
    **{f"emptyItem_{kind_}{side}": (missing, dict(name=KINDS[kind_], mirrored_=side == "Left")) for kind_ in ("sideWeapon", "topWeapon") for side in ("Left", "Right")},
}
