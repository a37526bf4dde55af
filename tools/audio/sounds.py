"""The game's sound effects: one Ogg Vorbis file for each name in SOUNDS."""
import zlib

from synth import *


def note(step):
    """The house scale D F G A C, counted from the D above middle C. All music agrees with it."""
    return 293.66 * 2 ** ((0, 3, 5, 7, 10)[step % 5] / 12 + step // 5)


# The panel: steel switches, struck bars, steam horns

def switch(pitch, weight):
    """A switch in a steel panel: a snap, a knock, and the panel rings a little."""
    t = clock(0.16)
    snap = band(noise(t), 3000) * hit(t, 0.004, 0.0003)
    knock = sine(t, slide(t, (0, 3 * pitch), (0.02, pitch))) * hit(t, 0.018 * weight, 0.0005)
    return snap + weight * knock + 0.3 * steel(t, 2 * pitch, 0.06 * weight)


def ratchet(clicks, gap, pitch):
    return mix(*(later(i * gap, switch(pitch * 1.06 ** i, 0.6)) for i in range(clicks)))


def chime(pitch, ring=0.2):
    """A struck steel bar: the voice in which the panel speaks to the player."""
    t = clock(6 * ring)
    overtones = (1, 1, 1), (1.004, 0.5, 1), (2, 0.5, 0.6), (2.76, 0.4, 0.3), (5.4, 0.3, 0.12)
    bar = sum(volume * sine(t, pitch * part) * hit(t, ring * fade) for part, volume, fade in overtones)
    return bar / 2 + 0.5 * band(noise(t), 2500) * hit(t, 0.003, 0.0003)


def chimes(gap, *steps, ring=0.2):
    return mix(*(later(i * gap, chime(note(step), ring)) for i, step in enumerate(steps)))


def sparkle(seconds, *steps):
    """A cloud of small bars that wanders from the first note to the last."""
    bars = [chime(2 * note(steps[i * len(steps) // 24]), 0.05) for i in range(24)]
    return mix(*(later(seconds * i / 24, pan(0.5 * bar, np.random.uniform(-0.8, 0.8))) for i, bar in enumerate(bars)))


def horn(pitch, seconds):
    """A steam horn, brighter while it is blown hard."""
    t = clock(seconds + 0.2)
    breath = line(t, (0, 0), (0.015, 1), (0.12, 0.7), (seconds, 0.6), (seconds + 0.2, 0))
    return low(saw(t, pitch * 0.997) + saw(t, pitch * 1.003), 500 + 4000 * breath ** 2) * breath


def horns(seconds, *steps):
    return sum(horn(note(step), seconds) for step in steps) / len(steps) ** 0.5


def fanfare(gap, *chords):
    """Short chords and a long last one, among the rocks."""
    *short, last = chords
    blasts = [horns(0.7 * gap, *chord) for chord in short] + [horns(5 * gap, *last)]
    return room(mix(*(later(i * gap, blast) for i, blast in enumerate(blasts))), 0.6)


def hiss(seconds, start, end):
    """Air let out of a cylinder."""
    t = clock(seconds)
    return band(noise(t, 2), slide(t, (0, start), (seconds, end)), 0.8) * hit(t, seconds / 4, 0.004)


# The field: weight, powder and fire

def foot(weight):
    """A steel foot in the dust."""
    t = clock(0.25 + 0.25 * weight)
    thud = drive(sine(t, slide(t, (0, 400), (0.04, 170), (0.2, 100))) * hit(t, 0.05 * weight ** 0.5), 3)
    plate = steel(t, 230 / weight ** 0.4, 0.15 * weight)
    dust = band(noise(t, 2), slide(t, (0, 1800), (0.3 * weight, 500)), 0.6) * hit(t, 0.07 * weight, 0.004)
    return 0.5 * thud + plate + 1.2 * dust


def clank(pitch, ring):
    """Something hard hits armour."""
    t = clock(6 * ring)
    knock = sine(t, slide(t, (0, 500), (0.04, 160))) * hit(t, 0.025)
    return drive(1.5 * steel(t, pitch, ring) + knock + band(noise(t), 1800) * hit(t, 0.01, 0.0003), 2)


def scrap(size):
    """Pieces of steel that come down after an explosion."""
    pieces = [pan(steel(clock(0.4), np.random.uniform(250, 900), 0.1) / 4, np.random.uniform(-0.7, 0.7))
              for _ in range(round(7 * size))]
    return mix(*(later(size * np.random.uniform(0.15, 0.9), piece) for piece in pieces))


def cannon(calibre):
    """A shot: a crack, the barrel barks like a pipe, and its breech falls shut."""
    t = clock(0.25 + 0.2 * calibre)
    crack = low(noise(t), slide(t, (0, 9000), (0.04 * calibre, 1500))) * hit(t, 0.02 * calibre, 0.0003)
    bark = 380 / calibre ** 0.6
    barrel = sum(band(noise(t), bark * part, 10) / part ** 0.3 for part in (1, 2.2, 3.4)) * hit(t, 0.06 * calibre)
    boom = sine(t, slide(t, (0, 3 * bark), (0.05 * calibre, bark / 2))) * hit(t, 0.035 * calibre)
    return mix(drive(2 * crack + 7 * barrel + boom, 2.5), later(0.09 * calibre, 0.6 * switch(400 / calibre, 1)))


def burst(shots, gap, calibre):
    """A machine gun: no two of its shots are quite alike."""
    sizes = calibre * np.random.uniform(0.93, 1.07, shots)
    return mix(*(later(i * gap, np.random.uniform(0.8, 1) * cannon(size)) for i, size in enumerate(sizes)))


def mortar():
    """A grenade leaves its tube with a hollow cough."""
    t = clock(0.45)
    air = band(noise(t), slide(t, (0, 900), (0.12, 350)), 3) * hit(t, 0.06, 0.0005)
    tube = sine(t, slide(t, (0, 180), (0.05, 420), (0.3, 300))) * hit(t, 0.06, 0.003)
    return drive(2 * air + tube, 2)


def rocket(size):
    t = clock(0.35 + 0.4 * size)
    flight = slide(t, (0, 600), (0.1 * size, 2400 / size), (0.7 * size, 500))
    jet = band(noise(t, 2), flight, 0.8) * hit(t, 0.14 * size, 0.003)
    roar = band(noise(t), 300) * (1 + 0.5 * sine(t, 31)) * hit(t, 0.2 * size, 0.01)
    return drive(mix(2 * jet + roar, 0.7 * cannon(0.5)), 1.5)


def flames(seconds):
    t = clock(seconds)
    fire = low(noise(t, 2), slide(t, (0, 800), (0.1, 3500), (seconds, 700))) * flicker(t, 12, 0.5)
    return drive(fire * line(t, (0, 0), (0.003, 1), (seconds - 0.4, 0.8), (seconds, 0)), 2)


def explosion(size):
    """Fire that tears itself apart, and the ground under it."""
    t = clock(0.3 + 0.8 * size)
    fire = low(noise(t) + noise(t, 2), slide(t, (0, 6000), (0.1 * size, 2000), (0.8 * size, 400)))
    ground = band(noise(t), 150, 0.8) * hit(t, 0.2 * size, 0.01)
    return drive(2 * fire * flicker(t, 50, 1) * hit(t, 0.15 * size, 0.004) + 5 * ground, 2.5)


# The reactor: everything electric

def laser(pitch, seconds, weight):
    t = clock(seconds)
    fall = slide(t, (0, 8 * pitch), (seconds / 4, 2 * pitch), (seconds, pitch))
    beam = low(pulse(t, fall, 0.3) + saw(t, fall * 1.5), 5 * fall) * hit(t, seconds / 5, 0.0005)
    return drive(mix(beam, weight * cannon(0.5)), 1.5)


def shockwave(pitch):
    """A ring of pressure that rolls over the field."""
    t = clock(0.75)
    ring = saw(t, pitch) + saw(t, pitch * 1.01) + saw(t, pitch * 1.5) + noise(t, 2)
    roll = 1 + 0.7 * sine(t, slide(t, (0, 30), (0.7, 9)))
    return drive(band(ring, slide(t, (0, 300), (0.12, 2500), (0.7, 250)), 1.5) * roll * hit(t, 0.17, 0.003), 2)


def ray(pitch, seconds, lightning, fire):
    """A charged shot: a chord that falls into place and burns, more like lightning or more like fire."""
    t = clock(seconds)
    fall = slide(t, (0, 6 * pitch), (0.07, pitch))
    chord = sum(saw(t, fall * part) for part in (1, 1.006, 1.5, 2.01)) * (1 + 0.4 * sine(t, 47))
    sparks = high(noise(t, 2) * (np.random.uniform(size=t.size) < 0.01), 1500)
    blaze = band(noise(t, 2), slide(t, (0, 1800), (seconds, 300)), 0.8) * flicker(t, 25, 0.6)
    glow = line(t, (0, 0), (0.003, 1.3), (0.07, 0.7), (0.6 * seconds, 0.6), (seconds, 0))
    chord = band(chord, slide(t, (0, 3000), (seconds, 500)), 0.5)
    return drive(glow * (chord + 8 * lightning * sparks + 2 * fire * blaze), 2)


def generator(seconds, start, end, throb=0):
    """A machine that runs up or down; when it throbs, it throbs faster and faster."""
    t = clock(seconds)
    pitch = slide(t, (0, start), (0.9 * seconds, end))
    hum = low(saw(t, pitch) + saw(t, pitch * 1.5) + saw(t, pitch * 2.01), 5 * pitch, 2)
    beat = 1 + throb * sine(t, slide(t, (0, 7), (seconds, 45)))
    return hum * beat * (pitch / pitch.max()) ** 0.5 * line(t, (0, 0), (0.003, 0.5), (0.9 * seconds, 0.5), (seconds, 0))


def field(seconds, *steps):
    """A force field: air that sings, on its way from note to note."""
    t = clock(seconds)
    pitch = slide(t, *zip(np.linspace(0, 0.6 * seconds, len(steps)), map(note, steps)))
    air = sum(band(noise(t, 2), pitch * part, 25) for part in (1, 1.5, 2, 3, 4))
    return (4 * air + 0.3 * sine(t, pitch)) * line(t, (0, 0), (0.004, 1), (0.6 * seconds, 0.8), (seconds, 0))


def rotor(seconds, start, end):
    """A drone's blades, so many beats a second."""
    t = clock(seconds)
    beat = slide(t, (0, start), (seconds, end))
    blades = band(pulse(t, 7 * beat, 0.2) + noise(t), 16 * beat, 0.7) * (1 + 0.8 * sine(t, beat))
    return blades * line(t, (0, 0), (0.004, 0.8), (0.7 * seconds, 0.8), (seconds, 0))


# Voices

def voice(seconds, pitch, mouth, rasp):
    """A throat of steel. `pitch` and `mouth` are rows of hertz, spread evenly over its time."""
    t = clock(seconds)
    pitch, mouth = (slide(t, *zip(np.linspace(0, seconds, len(row)), row)) for row in (pitch, mouth))
    throat = saw(t, pitch * (1 + low(noise(t), 30))) * (1 + rasp * sine(t, 27)) + rasp * noise(t)
    vowel = sum(band(throat, mouth * part, 5) / part ** 0.5 for part in (1, 2.3, 4.2))
    return drive(vowel * line(t, (0, 0), (0.003, 1), (0.6 * seconds, 0.9), (seconds, 0)), 3)


def growl(seconds, pitch, mouth):
    return room(voice(seconds, pitch, mouth, 0.6), 0.4)


def chicken():
    cluck = voice(0.09, (420, 330), (900, 700), 0.1)
    crow = voice(0.4, (380, 760, 700, 420), (700, 1300, 1100, 900), 0.25)
    return mix(cluck, later(0.15, cluck), later(0.29, crow))


PANEL, NEWS, REWARD, STEP, WEAPON, BLAST, VOICE = -20, -18, -16, -16, -14, -12, -14  # decibels of each kind

SOUNDS = {  # name: (loudness, moment, recipe)
    "buttonClick": (PANEL, "a button, a row or a common card is pressed",
        lambda: switch(note(0), 1)),
    "buttonRollover": (PANEL - 6, "the pointer moves onto a button",
        lambda: switch(note(3), 0.4)),
    "clockTick": (PANEL, "a turn's or an offer's last seconds, one by one",
        lambda: mix(switch(note(10), 0.3), later(0.05, 0.6 * switch(note(7), 0.4)))),
    "xpDing": (PANEL - 6, "experience is counted up, seventeen times a second",
        lambda: chime(note(8), 0.03)),
    "cardFire": (PANEL, "a card flies out of an item box",
        lambda: hiss(0.16, 900, 3500)),
    "messagePop": (NEWS, "the opponent writes, an alert appears",
        lambda: chimes(0.07, 3, 5, ring=0.08)),
    "battleInvitationReceived": (NEWS, "an invitation to a battle or a clan",
        lambda: chimes(0.13, 5, 3, 5, 8)),
    "itemEquipped": (NEWS, "an item is bolted to a mech",
        lambda: mix(ratchet(4, 0.045, 300), later(0.19, clank(220, 0.08)))),
    "itemBought": (NEWS, "a purchase or a claimed reward arrives",
        lambda: mix(switch(note(-5), 2), later(0.08, chimes(0.07, 8, 10, ring=0.15)))),
    "kitUsed": (NEWS, "a kit repairs, an upgrade is fitted",
        lambda: mix(hiss(0.4, 3500, 1200), ratchet(3, 0.06, 300), later(0.18, chimes(0.09, 0, 3, 5)))),
    "openBox": (NEWS, "the lid of an item box rises",
        lambda: mix(clank(180, 0.1), 2 * hiss(0.9, 3000, 700), later(0.15, chimes(0.1, 0, 2, 3, 5)))),
    "earnRankStar": (NEWS, "a rank star is won, a building stands",
        lambda: mix(clank(300, 0.06), chimes(0.05, 5, 8, 10))),
    "legendaryCardFlip": (REWARD, "a legendary card turns over",
        lambda: mix(sparkle(0.8, 0, 2, 3, 5, 7, 8), 0.5 * horns(1, 0, 3, 5))),
    "matchFound": (REWARD, "an opponent is found",
        lambda: mix(foot(1), fanfare(0.16, (0, 3), (0, 3), (3, 5, 8)))),
    "levelUp": (REWARD, "the player reaches a new level",
        lambda: mix(fanfare(0.13, (0,), (3,), (5,), (3, 5, 8)), later(0.39, sparkle(0.8, 5, 8, 10)))),
    "missionComplete": (REWARD, "a mission is won, the story ends well",
        lambda: mix(foot(1.5), fanfare(0.21, (0, 3), (0, 3), (2, 4), (0, 3, 5, 8)))),
    "doorsClose": (WEAPON, "the story's steel doors roll and, after half a second, shut",
        lambda: mix(hiss(0.5, 400, 900), ratchet(6, 0.08, 150), later(0.5, mix(foot(2), clank(110, 0.2))))),

    "footStep": (STEP, "a mech puts down a foot or lands, a box lands",
        lambda: foot(1)),
    "stomp1": (BLAST, "a mech stomps on its opponent",
        lambda: mix(foot(2), 0.7 * explosion(0.6))),
    "getHit1": (STEP, "armour is hit", lambda: clank(260, 0.07)),
    "getHit2": (STEP, "armour is hit", lambda: clank(350, 0.1)),
    "getHit3": (STEP, "armour is hit", lambda: clank(190, 0.06)),
    "fireBullet1": (WEAPON, "a light cannon, the harpoon, a loot crate springs open",
        lambda: cannon(0.8)),
    "fireBullet2": (WEAPON, "a heavy cannon, an orb bursts",
        lambda: room(cannon(1.6))),
    "fireShotgun1": (WEAPON, "a shotgun",
        lambda: mix(cannon(0.6), later(0.012, cannon(1.1)), later(0.28, ratchet(2, 0.1, 330)))),
    "fireMachineGun1": (WEAPON, "a machine gun, for a second",
        lambda: burst(12, 3 / 35, 0.45)),
    "fireMachineGun2": (WEAPON, "a heavy machine gun, for a second",
        lambda: burst(9, 4 / 35, 0.75)),
    "fireGrenade1": (WEAPON, "a grenade, an orb or a bomb is thrown", mortar),
    "chicken": (VOICE, "once in a blue moon, instead of a grenade", chicken),
    "fireRocket1": (WEAPON, "each rocket of a volley, each picture of the story",
        lambda: rocket(0.7)),
    "fireRocket2": (WEAPON, "a big rocket, each shell of the artillery",
        lambda: rocket(1.5)),
    "flameThrower": (WEAPON, "a flame thrower, for a second and a half",
        lambda: flames(1.5)),
    "explosionSmall": (BLAST, "a shot strikes, a part breaks off",
        lambda: explosion(0.5)),
    "explosionMedium": (BLAST, "a shot strikes, a part breaks off, a new rank drops in",
        lambda: mix(explosion(1), scrap(0.6))),
    "explosionBig": (BLAST, "a mech is destroyed",
        lambda: mix(room(explosion(2), 0.8), scrap(1.5))),
    "heatBombBlast": (BLAST, "a heat or energy bomb goes off",
        lambda: mix(explosion(1.2), 0.8 * generator(1.6, note(5), note(-10), 0.5))),

    "fireLaser1": (WEAPON, "a light laser, a turret",
        lambda: laser(note(0), 0.3, 0.3)),
    "fireLaser2": (WEAPON, "a heavy laser, a heat ray, a special shot",
        lambda: laser(note(-5), 0.45, 0.8)),
    "fireLaser3": (WEAPON, "a shock wave",
        lambda: shockwave(note(-10))),
    "chargeEnergy": (NEWS, "a charged weapon gathers, for 0.86 seconds",
        lambda: generator(0.9, note(-5), note(5), 0.6)),
    "fireCharge1": (WEAPON, "a beam, a wand, a charged cannon",
        lambda: ray(note(-5), 0.85, 0.1, 0)),
    "fireCharge2": (WEAPON, "a charged laser",
        lambda: ray(note(0), 0.5, 1, 0)),
    "fireCharge3": (WEAPON, "a charged heat ray",
        lambda: ray(note(-7), 0.6, 0, 0.5)),
    "droneOn": (NEWS, "a drone starts or rams",
        lambda: mix(rotor(0.8, 15, 45), chimes(0.09, 3, 5, ring=0.1))),
    "droneOff": (NEWS, "a drone lands",
        lambda: mix(rotor(0.8, 45, 12), chimes(0.09, 5, 3, ring=0.1))),
    "droneRepair": (NEWS, "a drone sends three sparks of repair",
        lambda: mix(field(0.95, 0, 3), *(later(0.17 + 0.23 * i, ray(note(2 * i), 0.2, 1, 0)) for i in range(3)))),
    "shieldOn": (NEWS, "a shield rises",
        lambda: mix(field(0.8, 0, 3, 5), 0.5 * chime(note(5)))),
    "shieldOff": (NEWS, "a shield falls",
        lambda: field(0.6, 5, 3, 0)),
    "teleportDisappear": (WEAPON, "a mech dissolves, and is gone after 0.7 seconds",
        lambda: mix(3 * field(0.9, -5, 0, 5, 10), sparkle(0.7, 0, 2, 3, 5, 7, 8, 10))),
    "teleportAppear": (WEAPON, "a mech arrives out of nowhere",
        lambda: mix(foot(1), 3 * field(0.8, 10, 5, 0, -5), sparkle(0.5, 10, 8, 5, 3, 0))),
    "shutDown": (WEAPON, "a mech shuts down to cool",
        lambda: mix(generator(1.3, note(0), 60), 2 * hiss(1.2, 3000, 900), clank(180, 0.1))),
    "charge": (WEAPON, "a mech rams: its engine spins up, and fires after 0.57 seconds",
        lambda: mix(clank(160, 0.08), generator(0.8, 100, 400), later(0.55, 2 * rocket(1.6)))),
    "godModeAngry1": (VOICE, "a boss is hit or dies, the story's villain",
        lambda: growl(0.9, (75, 110, 95, 60), (350, 800, 700, 400))),
    "godModeAngry2": (VOICE, "a boss is hit or dies",
        lambda: growl(0.95, (60, 70, 110, 55), (300, 380, 650, 350))),
    "godModeAngry3": (VOICE, "a boss is hit or dies",
        lambda: growl(0.75, (130, 105, 80), (1000, 800, 500))),
    "godModeAngry4": (VOICE, "a boss is hit or dies",
        lambda: growl(0.95, (70, 60, 65, 62, 50), (400, 700, 350, 700, 350))),
}


def render(name):
    decibels, _, recipe = SOUNDS[name]
    np.random.seed(zlib.crc32(name.encode()))  # chance, but the same chance every time
    return master(recipe(), decibels)
