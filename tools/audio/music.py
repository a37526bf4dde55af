"""The game's music: one Ogg Vorbis file for each track in TRACKS.

A score begins with beats a minute, steps a beat and the scale. Then come the parts, a sign for each step, four beats
to the bar; a part that has ended starts again:
    x  a beat (o softer, X harder)      1 2 3 ... 9 a b ...  a tone of the scale (0 lies below 1)
    .  nothing                          -  the tone before goes on
Then come the tracks, each with its moment and its sections: a chord for every bar, counted in the scale, and who plays.
"""
from functools import cache
from typing import Callable, NamedTuple

from sounds import chime, clank, foot, horn, switch
from synth import *

LOUDNESS = -25  # quieter than the effects, although the game plays those at less than half their volume


# The drums

def kick():
    t = clock(0.3)
    skin = sine(t, slide(t, (0, 400), (0.03, 120), (0.2, 50))) * hit(t, 0.09)
    return drive(skin + 0.3 * band(noise(t), 2000) * hit(t, 0.005), 2)


def snare():
    t = clock(0.25)
    skin = sine(t, slide(t, (0, 330), (0.03, 190))) * hit(t, 0.04)
    return drive(0.5 * skin + band(noise(t), 2600, 0.5) * hit(t, 0.05), 2)


def tom():
    t = clock(0.4)
    skin = sine(t, slide(t, (0, 260), (0.05, 130), (0.3, 95))) * hit(t, 0.11)
    return drive(skin + 0.3 * band(noise(t), 700) * hit(t, 0.03), 2)


def hat():
    t = clock(0.1)
    return high(noise(t), 6000) * hit(t, 0.02)


def crash():
    t = clock(1.5)
    return high(noise(t, 2), 4000) * hit(t, 0.35, 0.002) + high(steel(t, 1900, 1.5), 3000)


def piston():
    t = clock(0.2)
    return band(noise(t), slide(t, (0, 5000), (0.15, 1200))) * hit(t, 0.05, 0.01)


# The others

def held(t, seconds, rise):
    """A volume that rises, stays for as long as the note is written, and fades in the time that is left."""
    return line(t, (0, 0), (rise, 1), (seconds, 0.8), (t[-1], 0))


def sung(t, pitch, below, tremble):
    """A pitch that is reached from below and then begins to tremble."""
    return pitch * slide(t, (0, below), (0.06, 1)) * (1 + line(t, (0, 0), (0.4, tremble)) * sine(t, 5.4))


def string(pitch, seconds, ring, bright):
    """A plucked steel string: the higher an overtone, the sooner it is gone."""
    t = clock(seconds + 0.25)
    bend = pitch * slide(t, (0, 1.02), (0.05, 1))
    overtones = (np.sin(0.5 * part) * part ** -bright * sine(t, bend * part) * hit(t, ring / (1 + 0.2 * part))
                 for part in range(1, min(24, int(7000 / pitch))))
    return sum(overtones) * held(t, seconds, 0.001)


def guitar(pitch, seconds):
    return drive(string(pitch, seconds, 1.2, 0.7), 2)


def chug(pitch, seconds):
    """Low strings under the palm of a steel hand, one guitar left and one right."""
    fifths = [string(pitch * take, 0.1, 0.15, 0.5) + string(pitch * take * 1.5, 0.1, 0.15, 0.5) for take in (1, 1.004)]
    return low(drive(np.stack(fifths), 5), 3000)


def bass(pitch, seconds):
    t = clock(seconds + 0.03)
    wave = saw(t, pitch) + pulse(t, pitch * 1.005)
    return drive(low(wave, pitch * slide(t, (0, 14), (0.15, 5)), 1.5), 2) * held(t, seconds, 0.004)


def pad(pitch, seconds):
    t = clock(seconds + 0.5)
    sides = [saw(t, pitch * detune) + saw(t, pitch / detune ** 2) for detune in (1.003, 0.996)]
    return low(np.stack(sides), 1800) * held(t, seconds, 0.3)


def reed(pitch, seconds):
    """A mouth organ."""
    t = clock(seconds + 0.06)
    air = sung(t, pitch, 0.97, 0.004)
    return band(pulse(t, air, 0.25) + pulse(t, air * 1.004, 0.4), 1400, 0.5) * held(t, seconds, 0.02)


def whistle(pitch, seconds):
    t = clock(seconds + 0.1)
    air = sung(t, pitch, 0.96, 0.008)
    return (sine(t, air) + 0.1 * sine(t, 2 * air) + 0.6 * band(noise(t), air, 12)) * held(t, seconds, 0.06)


def lead(pitch, seconds):
    t = clock(seconds + 0.05)
    wire = sung(t, pitch, 0.94, 0.006)
    return low(drive(saw(t, wire) + pulse(t, wire * 1.006, 0.3), 2), 3500) * held(t, seconds, 0.006)


class Player(NamedTuple):
    play: Callable  # () for a drum, (pitch, seconds) for the others
    volume: float
    place: float = 0  # from -1, left, to 1, right
    echo: float = 0
    octave: float = 1
    tones: tuple = ()  # what sounds together, counted up from the written tone; nothing for drums
    follows: bool = False  # moves with the chord instead of playing as written


BAND = {
    "kick": Player(kick, 0.8),
    "snare": Player(snare, 0.7, 0.1, 0.15),
    "tom": Player(tom, 0.5, -0.2, 0.2),
    "hat": Player(hat, 0.45, -0.5),
    "crash": Player(crash, 0.2, 0.3, 0.2),
    "foot": Player(lambda: foot(1.3), 0.5, 0, 0.2),
    "anvil": Player(lambda: clank(620, 0.1), 0.35, 0.6, 0.3),
    "tick": Player(lambda: switch(880, 0.4), 0.6, 0.35, 0.1),
    "piston": Player(piston, 0.7, -0.6, 0.1),
    "bass": Player(bass, 0.42, 0, 0, 0.5, (0,), follows=True),
    "tuba": Player(horn, 0.45, -0.1, 0.1, 0.5, (0,), follows=True),
    "chug": Player(chug, 0.15, 0, 0.05, 1, (0,), follows=True),
    "arp": Player(guitar, 0.22, -0.5, 0.3, 2, (0,), follows=True),
    "stab": Player(horn, 0.15, 0.5, 0.2, 2, (0, 2, 4), follows=True),
    "pad": Player(pad, 0.06, 0, 0.4, 2, (0, 2, 4), follows=True),
    "guitar": Player(guitar, 0.36, 0.35, 0.25, 2, (0,)),
    "horn": Player(horn, 0.17, -0.35, 0.25, 1, (0, 7)),
    "reed": Player(reed, 0.4, 0.2, 0.25, 2, (0,)),
    "whistle": Player(whistle, 0.28, 0.1, 0.5, 4, (0,)),
    "lead": Player(lead, 0.26, 0.1, 0.25, 2, (0,)),
    "bell": Player(chime, 0.25, 0.4, 0.5, 4, (0,)),
}

SCORES = """
120 3  D E F G A B C
kick    X.....X.....
snare   ...x..o..X.o ...x..o..X.o ...x..o..X.o ...x.oxoxXxX
foot    X...........
hat     x.ox.ox.ox.o
crash   X........... ............ ............ ............
anvil   ............ ............ ............ ......x..x..
bass    1..5..1..5..
chug    1.11.11.11.1
stab    ...1-....1-.
pad     1-----------
reed    1-35-38-75-3 1-35-34-31-- 0-24-27-64-2 0-24-23-21--
horn    3-----5--3-- 2-----4--2-- 1-----3--1-- 0--2--5-----
whistle 3--5--7----- 4--2--4----- 1--3--5----- 5--4--2-----
music2 battle: a jig on iron legs
1 1 7 7  kick foot reed
1 1 7 7  kick foot reed snare bass
1 1 7 7  kick reed snare bass hat chug crash anvil
3 7 1 5  kick horn snare bass hat stab crash
3 7 1 5  kick horn snare bass hat stab anvil
1 1 7 7  kick reed snare bass hat chug crash anvil
3 7 1 5  kick whistle pad foot
3 7 1 5  kick whistle pad bass hat foot
1 1 7 7  kick reed snare bass hat chug stab crash
1 1 7 7  kick reed snare bass hat chug stab anvil

138 4  D E F G A Bb C
kick    X...x...X...x...
snare   o.ooX.ooo.ooX.oo o.ooX.ooo.ooX.oo o.ooX.ooo.ooX.oo o.ooX.oooxxxXxXX
hat     ..x...x...x...x.
crash   X............... ................ ................ ................
anvil   ................ ................ ................ ........x.x.x...
bass    1.111.111.111.15
chug    1.111.111.111.11
stab    1-....1-..1-....
pad     1---------------
guitar  5--5--4-3-1----- 4--4--3-2-0----- 3--3--4-5-6----- 7--6--5-4-2-----
horn    8-------6------- 5-------3------- 7-------4------- 5---------------
horn2   8-------5------- 7-------9------- 8-------6------- 7-------4-------
whistle 5-------8-----7- 5-----4-3------- 3-------6-----5- 4-----3-4-------
music3 battle: a chase on steel horses
1 1 1 1  kick snare chug crash
1 7 6 7  kick snare chug guitar hat bass
1 7 6 7  kick snare chug guitar hat bass anvil
4 1 7 1  kick snare horn hat bass pad crash
4 1 7 5  kick snare horn hat bass pad anvil
1 7 6 7  kick snare chug guitar hat bass stab crash
1 7 6 7  kick snare chug guitar hat bass stab anvil
1 1 6 6  kick whistle pad
1 1 6 7  kick whistle pad bass hat
1 7 6 7  kick snare chug guitar hat bass horn2 crash
1 7 6 7  kick snare chug guitar hat bass horn2 anvil
1 1 1 1  kick snare chug bass anvil

112 4  G A Bb C D E F
kick    X..x..X...x.x...
snare   ....X.......X..o ....X.......X..o ....X.......X..o ....X..o..x.X.xX
tick    x.xxx.xxx.xxx.xx
piston  ..x...x...x...x.
crash   X............... ................ ................ ................
anvil   ..x..x....x..x..
bass    1..1..8...1.5.8.
stab    ...1....1-..1...
chug    1..1..1...1.1...
pad     1---------------
reed    5---4-3-1------- ..1-3-4-5--4-3-- 8---7-5-4------- 5-4-3-0-1-------
horn    7-----9-7------- 6-----8-6------- 5-------3------- 1-------........
music4 battle: a hall full of pistons
1 1 1 1  kick piston anvil bass crash
1 1 4 1  kick piston bass snare tick reed
1 1 4 1  kick piston bass snare tick reed stab
7 4 1 1  kick horn bass snare tick pad crash
7 4 1 1  kick horn bass snare tick pad chug anvil
1 1 1 1  kick piston anvil tick
1 1 4 1  kick piston bass snare tick reed chug crash
1 1 4 1  kick piston bass snare tick reed chug stab anvil
7 4 1 1  kick piston bass snare tick horn chug stab crash

92 4  D Eb F G A Bb C
kick    X.......X.....x.
foot    X.......X.......
snare   o.ooX.ooo.ooXoxx
tom     ................ ................ ................ ........xxxxXXXX
crash   X............... ................ ................ ................
tuba    1--.....5--.....
stab    ....1-......1-..
chug    1.....1.1.....1.
arp     ..1.3.5...3.5.8.
horn    1-----3-5------- 4-----2-4------- 5-----3-1------- 2-------4---2---
horn2   6-------8------- 7-------9------- 8-------5------- 1---------------
reed    8---6---8------- 9---7---9------- 8-----a-8---5--- 8---------......
music5 battle: a march of heavy feet
1 2 1 2  foot snare tuba arp
1 2 1 2  foot snare tuba kick stab horn crash
1 2 1 2  foot snare tuba kick stab horn tom
6 7 1 1  foot snare tuba kick stab reed crash
6 7 1 1  foot snare tuba kick stab reed arp tom
1 2 1 2  foot snare tuba kick stab horn chug crash
6 7 1 1  foot snare tuba kick stab horn2 reed chug crash
1 2 1 2  foot snare tuba arp tom

150 4  A B C D E F G
kick    X...X...X...X...
snare   ....X.......X... ....X.......X... ....X.......X... ....X...x.x.XxXX
hat     ..x...x...x...xo
crash   X............... ................ ................ ................
anvil   ................ ................ ................ ..........x..x..
bass    ..11..11..11..11
arp     1358531358538531
chug    1..1..1.1..1..1.
stab    1--1--1---......
pad     1---------------
lead    5--5--3-5------- 6--6--5-3------- 5--5--7-5------- 4--4--5-4-2-----
horn    4-------6------- 5-------8------- 7-------9------- 5-------7-------
music6 battle: engines beyond the red line
1 6 3 7  kick arp hat crash
1 6 3 7  kick arp hat snare bass
1 6 3 7  kick arp hat snare bass lead crash
1 6 3 7  kick arp hat snare bass lead anvil
4 1 7 5  kick horn hat snare bass pad crash
4 1 7 5  kick horn hat snare bass pad chug anvil
1 6 3 7  kick hat snare bass lead chug stab crash
1 6 3 7  kick arp hat snare bass lead chug stab anvil
1 6 3 7  arp pad
4 1 7 5  kick arp pad horn
1 6 3 7  kick arp hat snare bass lead chug crash
1 6 3 7  kick arp hat snare bass lead chug stab anvil

100 3  D E F G A B C
kick    X....xX.....
snare   ...X.....X.. ...X.....X.. ...X.....X.. ...X..x.xX.x
foot    X...........
hat     x.xx.xx.xx.x
crash   X........... ............ ............ ............
anvil   .........x..
bass    1..3..5..7..
chug    1.11.11.11.1
stab    ..1-....1-..
guitar  1..3.45----- ......5.43.1 1..3.45--7-- 8-----......
guitar  4..6.78----- ......8.76.4 1..3.45----- ......5.43.1
guitar  5..7.89----- 4..6.78----- 5--4.3.1.... ......5.55.5
reed    8-----7-5--- 4-5---...... 8-----a-8--- 7--5--3-1---
reed    b-----9-8--- 6-8---...... 8-----a-8--- 5--3--1-----
reed    9-----7-5--- 8-----6-4--- 5--4--3-1--- 5-----...5.5
music7 battle: a blues of twelve bars and forty tons
1 1 1 1 4 4 1 1 5 4 1 5  kick foot snare bass guitar crash
1 1 1 1 4 4 1 1 5 4 1 5  kick foot snare bass reed hat chug crash
1 1 1 1 4 4 1 1 5 4 1 5  kick foot snare bass guitar hat chug stab anvil crash

84 4  D E F G A Bb C
kick    X.....o.x.......
foot    ........x.......
hat     ..x...x...x...xo
tick    ....x.......x...
bass    1-----....1-5---
arp     1.3.5.8.5.3.5.3.
pad     1---------------
bell    ........8-a---.. ........8-a---.. ........a-c---.. ........b-9---..
whistle 5-----------4-3- 3-------1------- 3-----4-5------- 4---------------
whistle 5-----------7-8- 8-------6------- 7-----5-4------- 4-------2-------
horn    1-------........ 6-------........ 3-------........ 7-------5---4---
music8_base battle: the sun stands low
1 6 3 7  pad arp bell
1 6 3 7  pad arp bell bass hat
1 6 3 7  pad arp bass hat kick horn
1 6 3 7  pad arp bell bass hat kick horn tick foot
1 6 3 7 1 6 7 7  pad arp bass hat kick whistle tick foot
music8_loop the pictures of the story, and what follows music8_base
1 6 3 7 1 6 7 7  pad arp bass hat whistle
1 6 3 7  pad arp bass hat kick horn tick foot
4 6 3 7  pad arp bass hat kick horn tick foot
1 6 3 7  pad arp bass kick bell
1 6 3 7  pad arp bass kick bell hat horn foot
1 6 3 7 1 6 7 7  pad arp bass hat kick whistle tick foot

128 4  D Eb F G A Bb C
kick    X.....x...x.....
snare   ........X....... ........X....... ........X....... ........X..x.xXX
tom     x..x..x.....x.xx
hat     x.o.x.o.x.o.x.oo
tick    x...x...x...x...
crash   X............... ................ ................ ................
anvil   ............x... ............x.x.
piston  ....x.......x...
foot    X...............
bass    1.1.1.1.1.1.1.1.
chug    1..1..1.1..1..1.
arp     1...5...1...6.5.
stab    1-..1-..1-......
pad     1---------------
horn    1-------5------- 6-------4------- 5---3---1------- 2-------0-------
lead    8-----a-8---5--- 9-----b-9------- 8---a---c------- b---9---7-------
music9_base battle: the siege begins
1 1 1 1  tick pad foot crash
1 1 2 1  tick pad foot bass
1 1 2 1  tick pad foot bass tom arp
1 1 2 1  tick pad kick bass tom arp
1 2 1 7  pad bass tom kick horn snare crash
1 2 1 7  bass tom kick horn snare hat chug anvil
1 1 2 1  bass tom kick arp snare hat chug crash
1 2 1 7  bass tom kick horn snare hat chug stab anvil
music9_loop battle: the siege, after music9_base
1 2 1 7  bass kick lead snare hat chug crash
1 2 1 7  bass kick lead snare hat chug anvil
1 1 2 1  bass kick arp snare tom chug crash
1 1 2 1  bass kick arp snare tom chug piston
1 2 1 7  bass kick horn snare tom hat pad crash
1 2 1 7  bass kick horn snare tom hat pad chug anvil
1 1 2 1  tick pad arp piston
1 1 2 1  tick pad arp piston kick tom bass
1 2 1 7  bass kick lead snare hat chug crash
1 2 1 7  bass kick lead snare hat chug tom anvil
1 1 2 1  bass kick arp snare hat chug tom crash
1 2 1 7  bass kick horn snare hat chug tom stab anvil
"""


class Track(NamedTuple):
    moment: str
    tempo: int
    beat: int
    scale: list
    parts: dict
    sections: list

    @property
    def seconds(self):
        return sum(len(chords) for chords, _ in self.sections) * 240 / self.tempo


def read(scores):
    tracks = {}
    for score in scores.strip().split("\n\n"):
        (tempo, beat, *scale), *lines = map(str.split, score.split("\n"))
        parts = {}
        for head, *rest in lines:
            if head.startswith("music"):
                sections = []
                tracks[head] = Track(" ".join(rest), int(tempo), int(beat), scale, parts, sections)
            elif head.isdigit():
                chords = [int(word) - 1 for word in (head, *rest) if word.isdigit()]
                sections.append((chords, rest[len(chords) - 1:]))
            else:
                parts[head] = parts.get(head, "") + "".join(rest)  # a long part goes on in the next line
    return tracks


TRACKS = read(SCORES)


def frequency(scale, tone):
    """Of a tone of the scale, whose first lies in the octave below middle C."""
    names = "C Db D Eb E F Gb G Ab A Bb B".split()
    first = names.index(scale[0])
    octave, tone = divmod(tone, 7)
    return 130.81 * 2 ** (octave + (first + (names.index(scale[tone]) - first) % 12) / 12)


def notes(track):
    """Everything that is played: (second, player, loudness, pitch, seconds)."""
    step, bar, now = 60 / track.tempo / track.beat, 4 * track.beat, 0
    for chords, names in track.sections:
        for name in names:
            player, part = BAND[name.rstrip("2")], track.parts[name]
            for i in range(len(chords) * bar):
                sign, rest = part[i % len(part)], part[i % len(part) + 1:]
                if sign in ".-":
                    continue
                second = (now + i) * step
                if not player.tones:
                    yield second, player, {"o": 0.4, "x": 0.75, "X": 1}[sign], None, None
                for above in player.tones:
                    tone = int(sign, 36) - 1 + above
                    if player.follows:
                        tone += (chords[i // bar] + 2) % 7 - 2  # the sixth and seventh chord lie below the first
                    if len(player.tones) > 2:
                        tone %= 7  # chords stay within one octave, so that they flow into each other
                    pitch, steps = frequency(track.scale, tone) * player.octave, 1 + len(rest) - len(rest.lstrip("-"))
                    yield second, player, 0.8 if i % track.beat else 1, pitch, steps * step
        now += len(chords) * bar


@cache
def sound(player, pitch, seconds):
    np.random.seed(1)
    note = player.play(pitch, seconds) if player.tones else player.play()
    return pan(player.volume * high(note, 40), player.place)  # below 40 Hz nothing is heard, but much is moved


def render(name):
    track = TRACKS[name]
    end = round(track.seconds * RATE)
    dry, wet = np.zeros((2, 2, end + 4 * RATE))
    for second, player, loud, pitch, seconds in notes(track):
        samples, start = loud * sound(player, pitch, seconds), round(second * RATE)
        dry[:, start:start + samples.shape[1]] += samples
        wet[:, start:start + samples.shape[1]] += samples * player.echo
    whole = mix(dry, echo(wet, 1.2, 3500))
    music, rest = whole[:, :end], whole[:, end:]
    if not name.endswith("_base"):
        music[:, :rest.shape[1]] += rest  # a loop: what rings on after the end is heard at the start
    music *= 10 ** ((LOUDNESS - loudness(music, track.seconds - 1)) / 20)
    return 0.5 * np.tanh(music / 0.5)
