"""What players and clans are known by: the clans' flags, the medals of past weeks, and achievements."""
import clanflags
import items
from widgets import *


def clip(w, h, body, x=0, y=0, states=()):
    names = f' data-states="{" ".join(states)}"' if states else ""
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{n(x)} {n(y)} {n(w)} {n(h)}" width="{n(w)}" height="{n(h)}"{names}>\n{body}\n</svg>\n'


# ---- medals hang from an edge, every second one lower

def hanging(place, wins, clan):
    """All have one width, so that they hang in a row; the origin is where the band is fixed."""
    box = '<rect x="-20" width="40" height="62" fill-opacity="0"/>'
    return clip(50, 72, box + frames({state: medal(place, wins, clan, state == "long").at(-20, 0) for state in ("regular", "long")}), -25, -5, ("regular", "long"))


# ---- achievements: what was done, in a frame that shows how often

DONE = dict(chargeKills=("charge2", "#E0442B"), droneKills=("drone1", "#F5A623"), teleportKills=("teleport2", "#6DB52C"), harpoonKills=("harpoon2", "#2E96DC"), swordCombos=("sword3", "#A03AF0"),
            machineGunCombos=("machineGun2", "#F5A623"), shotgunCombos=("shotgun2", "#E0442B"), flameThrowerCombos=("flameThrower3", "#F58A1F"), stompCombos=("leg3", "#2E96DC"), highestLadderProgress=(None, "#F5A623"))


def achievement(thing, color):
    p = rect(5, 5, 90, 90, 7)
    picture = fitted(items.picture(thing), 50, 52, 74, 70, color) if thing else rank(10).middle(50, 51, 1.1)
    return clip(100, 100, P(d(p), "#33414F") + beams(p, "#8FB3C9", (.3, 1.1, .3), (.5, .86, .3)) + picture)


FILES = {"clanFlag": clanflags.clip,
         **{f"medal{'Clan' * clan}{p}{f'_{k}' if k > 1 else ''}": partial(hanging, p, k, clan) for clan in (False, True) for p in (1, 2, 3) for k in (1, 3, 5, 10)},
         **{f"achievement_{kind}": partial(achievement, *how) for kind, how in DONE.items()}}
