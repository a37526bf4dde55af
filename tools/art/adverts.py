"""Films that are watched for a reward: the set that offers them, with the reward around it, and the film of our own."""
from shop import *

GROUND = 412          # where the reward lies
FLYING = (168, 120, 1.3, -24), (104, 206, 1.05, 16), (150, 282, .9, -40), (634, 112, 1.35, 20), (704, 196, 1.1, -14), (664, 280, .9, 34)
HEAPED = (170, 0), (228, 0), (286, 0), (199, 1), (257, 1), (228, 2), (560, 0), (618, 0), (589, 1)


def thrown(what, k, turn):
    """One bar of gold or one token around the origin."""
    body = icons.s([(-12, -12), (12, -12), (19, 12), (-19, 12)], GOLD, 2, w=4) if what == "gold" else currency("tokens", 34).middle(0, 0)
    return f'<g transform="rotate({turn}) scale({k})">{body}</g>'


def flying(what):
    """Out of the set, with light behind it."""
    trail = lambda x, y: P(d([(400 + (x - 400) * .5, 230 + (y - 230) * .5), (x - 9, y), (x + 9, y + 8)]), "#FFE07A", ' fill-opacity=".45"')
    return screen("".join(trail(x, y) + put(thrown(what, k, turn), x, y) for x, y, k, turn in FLYING))


def heaped(what):
    return screen("".join(put(thrown(what, 1.5, 0), x, GROUND - 36 - row * 38) for x, row in HEAPED))


def old_set(w=404, h=232):
    """Its picture is the key."""
    ears = f"M{w*.3} {-h*.2}L{w/2} 6L{w*.72} {-h*.24}"
    body, glass = rect(0, 0, w, h, 18), rect(20, 20, w - 104, h - 40, 16)
    knobs = "".join(dot(w - 42, y, 19) + dot(w - 42, y, 15, IRON[1]) + stroke(f"M{w-42} {y}L{w-42+a} {y-b}", INK, 5) for y, a, b in ((52, 8, 9), (104, -3, 12)))
    grille = stroke("".join(f"M{w-62} {y}H{w-22}" for y in range(146, h - 22, 12)), INK, 5, "butt")
    feet = "".join(inked([(x, h - 4), (x + 40, h - 4), (x + 30, h + 22), (x + 10, h + 22)], IRON[2], 7) for x in (44, w - 84))
    view = P("M0 0H400V300H0Z", "#14608F") + put(rays(330, "#2FA8EA", 14, .5, .8, 4), 158, 112)
    tips = "".join(dot(w * x, -h * y, 9) + dot(w * x, -h * y, 5.5, FLAME[1]) for x, y in ((.3, .2), (.72, .24)))
    return Picture(w, h, stroke(ears, INK, 12), stroke(ears, IRON[0], 5), tips, feet, plate(body, TONES["red"], 9, .3, .05, True), inked(glass, NIGHT, 8),
                   within("glass", glass, view), stroke(d(glass), INK, 6), knobs, grille, picture_button(112, icons.play, "green").middle(160, 114), bleed=60)


def turning_light():
    light = Picture(0, 0, rays(620, "#4F2F36", 16, .5, 1, 3))
    light.view = -620, -620, 620, 620
    return light


PICTURES = {
    "film_set": (old_set, {}), "film_rays": (turning_light, {}),
    **{f"film_{what}{place}": (draw, dict(what=what)) for what in ("gold", "tokens") for place, draw in dict(Top=flying, Bottom=heaped).items()},
}
