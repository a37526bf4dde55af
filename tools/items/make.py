#!/usr/bin/env python3
"""Writes the built-in item table and the local server's catalogue from kinds.txt and items.txt.

make.py          checks the tables and writes both files
make.py --check  checks the tables and that both files are up to date
make.py --show   prints what the numbers of kinds.txt mean for a fight between equals
"""
import json, pathlib, re, sys
from collections import Counter

HERE = pathlib.Path(__file__).parent
ROOT = HERE.parent.parent
BUILT_IN, CATALOGUE = ROOT / "client/items/catalogue/LocalItemsData.cpp", ROOT / "localserver/data/items.json"

# Rarities in the order of their upgrades: code, power rating before the first level, number of levels.
RARITIES = dict(common=(0, 0, 10), rare=(1, 10, 20), epic=(2, 30, 30), legendary=(3, 60, 40), mythical=(4, 100, 50), ascended=(10, 150, 10), perk=(5, 0, 1))
LADDER = [name for name in RARITIES if name != "perk"]

# The columns of the built-in table. The client reads none of those whose name begins with "column", nor "key" and "nextKey".
COLUMNS = """itemID key type subType damageAddon energyAddon weight rangeBase sortID damageBase energyPerBlock HPAddon HPBase heatBase upgradeGoldCost
materialPowerContribution powerToUpgrade column17 power grp displayLevel costGold column22 column23 damageHeat energyBase animation rangeAddon costHeat
resist1 column30 specialStatus upgradeToItemID damageType costTokens stepsPerJump column36 uses fullName HPPerBlock stepsPerWalk column41 level column43
heatPerBlock minPowerToHave column46 resist2 rockets heatAddon resist3 damageEnergy push bullets nextKey costEnergy column56 absorbRatio""".split()
TEXTS = {"key", "type", "subType", "grp", "animation", "fullName", "nextKey"}

# The fields of an item that the server sends.
SENT = """itemID fullName sortID type subType level displayLevel upgradeToItemID powerToUpgrade minPowerToHave materialPowerContribution upgradeGoldCost
evolutionGoldCost ascensionGoldCost HPBase HPAddon energyBase energyAddon heatBase heatAddon bullets rockets damageBase damageAddon damageType damageHeat
damageHeatBase damageHeatAddon damageEnergy damageEnergyBase damageEnergyAddon uses push pushSelf resist1 resist2 resist3 rangeBase rangeAddon stepsPerWalk
stepsPerJump energyPerBlock heatPerBlock HPPerBlock absorbRatio costHeat costEnergy costGold costTokens costTokensDefault animation grp specialStatus power
chainID contentPackID weight isInShop isDeprecated""".split()

GROWING = """HPBase HPAddon energyBase energyAddon heatBase heatAddon damageBase damageAddon damageHeat damageEnergy costHeat costEnergy resist1 resist2 resist3
HPPerBlock""".split()
GROWING_SLOWLY = "energyPerBlock", "heatPerBlock"  # so that a better shield blocks more for what it takes


def read(name):
    """The tables of a text file. A table starts after an empty line with its column names, the last column takes the rest of the line."""
    tables = []
    for paragraph in (HERE / name).read_text().split("\n\n"):
        head, *lines = paragraph.strip().splitlines()
        columns = head.split()
        if columns[0] in ("id", "kind"):
            rows = [dict(zip(columns, line.split(None, len(columns) - 1))) for line in lines]
            tables.append([{k: int(v) if re.fullmatch(r"-?\d+", v) else v for k, v in row.items() if v != "-"} for row in rows])
    return tables


KINDS = {row.pop("kind"): row for table in read("kinds.txt") for row in table}
RISING, SINGLE, EXTRA, PAINT, SHOWN, SHOTS = read("items.txt")
OWN_SHOTS = {row["id"]: {"animation": row["animation"]} for row in SHOTS}


# Kits and relics that nobody can get: no armory level says that they could be found there.
UNFOUND, NO_PACK = (1201, 1202, 1203, 1204, 1205, 1215, 1216, 1218, 1219, 1220, 1221), 99


def strength(level):
    return 1 + (level - 1) / 10


def item(row, kind, rarity, level, shown):
    """What an item is and can do at a level."""
    growth = dict.fromkeys(GROWING, strength(level)) | dict.fromkeys(GROWING_SLOWLY, strength(level) ** .5)
    grown = {field: int(value * growth[field] + .5) if field in growth and value > 0 else value for field, value in KINDS[kind].items()}
    return grown | OWN_SHOTS.get(row["id"], {}) | dict(fullName=row["name"], grp=row["picture"], specialStatus=RARITIES[rarity][0], level=level, displayLevel=shown,
                        materialPowerContribution=row.get("feeds", round(100 * strength(level))))


def span(item):
    """The power that takes an item to its next level."""
    return round(10 * strength(item["level"]) * (3 + item["displayLevel"]) / 4) * 10


def link(items, cost):
    """Ties the levels of one rarity together. The last has nowhere to rise; its goal is the power it has."""
    power = 0
    for here, after in zip(items, items[1:] + [None]):
        here["minPowerToHave"] = here["powerToUpgrade"] = power
        if after:
            power += span(here)
            here.update(upgradeToItemID=after["itemID"], powerToUpgrade=power, upgradeGoldCost=int(span(here) * cost))
    return items


def built_in():
    """The items of the client's own table."""
    found = []
    for row in RISING:
        if "rows" in row:
            levels = [row["level"] + i * row["every"] for i in range(row["rows"])]
            found += link([item(row, row["kind"], row["rarity"], level, i + 1) | dict(itemID=row["id"] + i) for i, level in enumerate(levels)], 1.5)
    order = Counter()
    for row in SINGLE:
        made = item(row, row["kind"], row["rarity"], row["level"], 1)
        order[made["type"]] += 1
        gold = row.get("gold", row.get("tokens", 0) * 400)
        power = made["materialPowerContribution"]
        found.append(made | dict(itemID=row["id"], sortID=order[made["type"]], power=power, powerToUpgrade=power, costGold=gold, costTokens=row.get("tokens", 0)))
    return found


def served():
    """The items of the server's catalogue: every chain whole, and what stands alone."""
    found, order = [], Counter()
    for row in RISING:
        chain = []
        short = max(row.get("rows", 200), 6)  # from here on the numbers after the id belong to other items
        type = KINDS[row["kind"]]["type"]
        order[type] += 1
        for rarity in LADDER[LADDER.index(row["rarity"]):LADDER.index(row["until"]) + 1]:
            _, before, levels = RARITIES[rarity]
            stage = []
            for shown in range(1, levels + 1):
                at = len(chain) + len(stage)
                id = row["id"] + at if at < short else row["id"] * 200 + at
                stage.append(item(row, row["kind"], rarity, before + shown, shown) | dict(
                    itemID=id, chainID=row["id"], contentPackID=row["pack"], sortID=order[type]))
            if chain:
                price = 1000 * RARITIES[rarity][1]
                chain[-1].update({"upgradeToItemID": stage[0]["itemID"], "ascensionGoldCost" if rarity == "ascended" else "evolutionGoldCost": price})
            chain += link(stage, 1.5)
        chain[-1]["upgradeToItemID"] = -1
        found += chain
    for row in SINGLE + EXTRA + SHOWN + [dict(row, kind="color", picture="kit_color1", rarity="common", level=1, animation=str(row["color"])) for row in PAINT]:
        made = item(row, row["kind"], row["rarity"], row["level"], 1)
        order[made["type"]] += 1
        priced = row not in SINGLE and ("gold" in row or "tokens" in row)
        old = row in SINGLE and made["type"] != "kit" or row in SHOWN or "legBoss2" in row["picture"] and made["type"] == "leg"
        made.update(contentPackID=NO_PACK if row["id"] in UNFOUND else 0)
        made.update(itemID=row["id"], sortID=order[made["type"]], isInShop=priced, isDeprecated=old, costGold=row.get("gold", 0), costTokens=row.get("tokens", 0))
        found.append(made | ({"animation": row["animation"]} if "animation" in row else {}))
    return found


# ---- checks

BUILT_IN_ROWS = {("torso", "torso"): 82, ("leg", "leg"): 49, ("sideWeapon", "physical"): 37, ("sideWeapon", "electric"): 31, ("sideWeapon", "explosive"): 31,
                 ("sideWeapon", "melee"): 3, ("topWeapon", "explosive"): 8, ("topWeapon", "physical"): 8, ("topWeapon", "electric"): 6, ("drone", "drone"): 18,
                 ("teleport", "teleport"): 6, ("module", "energyHeat"): 36, ("module", "armor"): 7, ("module", "ammo"): 1, ("kit", "power"): 6}
# Items that the tutorial, the welcome screen and the computer's machines name by their ids.
NEEDED = {22535: ("torso", "Punisher"), 9355: ("leg", "Iron Boots"), 15245: ("sideWeapon", "Boomwitch"), 22755: ("torso", "Interceptor"),
          29655: ("sideWeapon", "Metal Piercer"), 19295: ("topWeapon", "Rocket Launcher"), 9805: ("module", "Iron Plating"), 25606: ("torso", "Metal Booster"),
          11555: ("drone", "Jab"), 23145: ("torso", "Revenant"), 24925: ("leg", "Scorching Feet"), 22655: ("torso", "Typhoon"),
          24735: ("leg", "Chromium Crushers"), 914: ("torso", "Jeep"), 915: ("torso", "Tank"), 916: ("leg", "Jeep wheels"), 917: ("leg", "Tank wheels"),
          938: ("torso",), 934: ("torso",), 961: ("leg",), 962: ("leg",), 942: ("sideWeapon",), 1001: ("sideWeapon",), 619: ("sideWeapon",),
          920: ("sideWeapon",), 993: ("topWeapon",), 955: ("topWeapon",)}
ACTING = "sideWeapon", "topWeapon", "drone", "shield"


def check_built_in(items):
    """What the client and the rules of upgrading rely on."""
    faults = []
    expect = lambda what, found, wanted: found == wanted or faults.append(f"{what}: {found} instead of {wanted}")
    get = lambda field: [item.get(field, 0) for item in items]
    expect("rows by type", Counter((item["type"], item["subType"]) for item in items), Counter(BUILT_IN_ROWS))
    expect("rows by rarity", Counter(get("specialStatus")), Counter({0: 283, 1: 28, 2: 1, 3: 6, 4: 7, 10: 4}))
    expect("rows by element", Counter(get("damageType")), Counter({0: 17, 1: 124, 2: 88, 3: 100}))
    expect("levels", (min(get("level")), max(get("level"))), (1, 45))
    expect("shown levels", (min(get("displayLevel")), max(get("displayLevel"))), (1, 20))
    single, rising = [i for i in items if i.get("power")], [i for i in items if not i.get("power")]
    for what, group, count, first, last, top in ("single items", single, 34, 2, 1001, 36), ("rising items", rising, 295, 9205, 29660, 45):
        ids = [item["itemID"] for item in group]
        expect(what, (len(set(ids)), min(ids), max(ids), max(i["level"] for i in group)), (count, first, last, top))
    expect("token prices", sum(i.get("costTokens", 0) > 0 for i in items), 18)
    expect("single items without a gold price or an order", [i["itemID"] for i in single if not (i["costGold"] > 0 and i["sortID"] > 0)], [])
    by_id = {item["itemID"]: item for item in items}
    targets = [item["upgradeToItemID"] for item in items if "upgradeToItemID" in item]
    expect("items that two others rise to", [id for id, n in Counter(targets).items() if n > 1], [])
    lengths = Counter()
    for item in items:
        if item["itemID"] not in targets:
            steps = [item]
            while "upgradeToItemID" in steps[-1]:
                steps.append(by_id[steps[-1]["upgradeToItemID"]])
            lengths[len(steps)] += 1
            good = all(i["displayLevel"] == at and all(i[f] == item[f] for f in ("type", "subType", "specialStatus")) for at, i in enumerate(steps, 1))
            good &= not item.get("minPowerToHave") and all(a["level"] < b["level"] and a["powerToUpgrade"] == b["minPowerToHave"] for a, b in zip(steps, steps[1:]))
            expect(f"sequence of {item['fullName']} in order", good, True)
    expect("sequences by length", lengths, Counter({1: 34, 5: 1, 6: 45, 20: 1}))
    for id, (type, *name) in NEEDED.items():
        found = by_id.get(id, {})
        expect(f"item {id}", (found.get("type"), *[found.get("fullName")] * len(name)), (type, *name))
    unread = {field for item in items for field in item} - set(COLUMNS)
    expect("fields without a column", unread, set())
    # The computer's machines in the tutorial draw from the common physical weapons that show level 1.
    strong = [i["fullName"] for i in items if i["type"] in ACTING[:2] and i["damageType"] == 1 and i["specialStatus"] == 0 and i["displayLevel"] == 1 and i["level"] > 5]
    expect("weapons too strong for the tutorial", strong, [])
    return faults


def check_served(items):
    """Whatever power rating a mission asks for, the computer finds parts for a mech, even where the campaign allows it no element but the physical."""
    faults = [f"{n} items with id {id}" for id, n in Counter(item["itemID"] for item in items).items() if n > 1]
    faults += [f"the server wouldn't send {field}: SENT lacks it" for field in sorted({field for item in items for field in item} - set(SENT))]
    bases = {code: before for code, before, _ in RARITIES.values()}
    free = "drone", "shield", "teleport", "charge", "harpoon"
    rated = {(i["type"], bases[i["specialStatus"]] + i["displayLevel"]) for i in items
             if not i.get("isDeprecated") and (i["type"] in free or i.get("damageType", 0) < 2)}
    for type in "torso", "leg", "sideWeapon", "topWeapon", *free:
        gaps = [rating for rating in range(1, 151) if (type, rating) not in rated]
        faults += [f"no {type} of power rating {gaps}"] if gaps else []
    price = lambda shield: (shield["energyPerBlock"] if "energyPerBlock" in shield else shield["heatPerBlock"]) / shield["HPPerBlock"]
    by_id = {item["itemID"]: item for item in items}
    last = {item["chainID"]: item for item in items if item["type"] == "shield" and "chainID" in item}
    faults += [f"{item['fullName']} blocks for no less in the end" for first, item in last.items() if price(item) >= price(by_id[first])]
    able = lambda item: [item.get(field) for field in GROWING]
    chains = {item["chainID"]: item for item in items if "chainID" in item}
    faults += [f"boosting {item['fullName']} brings nothing" for first, item in chains.items() if item["itemID"] != first and able(item) == able(by_id[first])]
    return faults


def check_names(items):
    """Animations and pictures must exist."""
    rows = (ROOT / "client/battle/WeaponAnimations.h").read_text()
    known = set(re.findall(r'^    \{"(\w+)", +"', rows, re.M))
    faults = {f"unknown animation {i['animation']}" for i in items if i["type"] not in ("perk", "kit") and i.get("animation", "") not in known | {""}}
    faults |= {f"{i['fullName']} has no animation" for i in items if i["type"] in ACTING and "animation" not in i}
    drawn = ROOT / "assets/drawn"
    if drawn.is_dir():
        pictures = {path.stem for path in drawn.rglob("*.svg")}
        faults |= {f"no picture {i['grp']}" for i in items if not pictures & {i["grp"], i["grp"] + "_front"}}
    return sorted(faults)


# ---- files

def cpp(items):
    keys = {item["itemID"]: re.sub(r"\W+", "_", f"{item['fullName']} {item['displayLevel']}").lower() + (f"_{item['itemID']}" if item.get("power") else "") for item in items}
    rows = []
    for item in items:
        more = dict(key=keys[item["itemID"]], nextKey=keys.get(item.get("upgradeToItemID"), ""), column23=item.get("costTokens", 0))
        values = {**item, **more}
        rows.append("    {" + ", ".join(json.dumps(values.get(c, "")) if c in TEXTS else str(values.get(c, 0)) for c in COLUMNS) + "},\n")
    return ('// Written by tools/items/make.py from the tables beside it. Change those.\n#include "client/items/catalogue/LocalItemsData.h"\n\n// clang-format off\n'
            f"const std::array<LocalItemRow, {len(rows)}> localItemRows{{{{\n{''.join(rows)}}}}};\n// clang-format on\n")


def catalogue(items):
    """One item a line with only what differs from the line before: the compact form, as the server sends it."""
    lines, before = [], {}
    for item in items:
        full = {field: item.get(field, "" if field in TEXTS else False if field.startswith("is") else 0) for field in SENT}
        full["costTokensDefault"] = full["costTokens"]
        lines.append(json.dumps({k: v for k, v in full.items() if k not in before or before[k] != v}, separators=(",", ":")))
        before = full
    return "[\n" + ",\n".join(lines) + "\n]\n"


def show():
    """How long an average mech can fire a pair of each weapon, and how long its like stands it."""
    of = lambda type: [kind for kind in KINDS.values() if kind["type"] == type]
    mean = lambda kinds, field: sum(kind.get(field, 0) for kind in kinds) / len(kinds)
    torsos, legs = of("torso"), of("leg")
    print(f"{'weapon':12}{'damage':>7}{'turns to win':>14}{'until overheated':>18}{'energy gone':>13}{'ammunition gone':>17}")
    for name, gun in KINDS.items():
        if gun["type"] in ACTING[:2]:
            damage = gun["damageBase"] + gun["damageAddon"] / 2 - mean(torsos + legs, f"resist{gun['damageType']}") * 2
            life = mean(torsos, "HPBase") + mean(legs, "HPBase")
            loss = 2 * gun["costEnergy"] - mean(torsos, "energyAddon")
            shots = [mean(torsos, kind) / gun[kind] for kind in ("bullets", "rockets") if kind in gun]
            ends = mean(torsos, "heatBase") / 2 / gun["costHeat"], mean(torsos, "energyBase") / loss if loss > 0 else 99, shots[0] / 2 if shots else 99
            print(f"{name:12}{damage:7.0f}{life / damage / 2:14.1f}" + "".join(f"{turns:{width}.1f}" if turns < 99 else " " * (width - 1) + "-" for turns, width in zip(ends, (18, 13, 17))))


def main():
    if "--show" in sys.argv:
        return show()
    own, server = built_in(), served()
    faults = check_built_in(own) + check_served(server) + check_names(own + server)
    files = {BUILT_IN: cpp(own), CATALOGUE: catalogue(server)}
    if "--check" in sys.argv:
        faults += [f"{path.relative_to(ROOT)} is out of date: run tools/items/make.py" for path, text in files.items() if not path.exists() or path.read_text() != text]
    elif not faults:
        for path, text in files.items():
            path.parent.mkdir(parents=True, exist_ok=True)
            path.write_text(text)
    sys.exit("\n".join(faults) or None)


if __name__ == "__main__":
    main()
