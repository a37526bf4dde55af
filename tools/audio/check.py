"""Measures the finished files, lists them and complains about broken rules."""
import io
import subprocess
import sys
import wave

import numpy as np

from music import TRACKS
from sounds import SOUNDS
from synth import RATE


def load(file):
    decoded = subprocess.check_output(["oggdec", "--quiet", "--output", "-", file])
    with wave.open(io.BytesIO(decoded)) as file:
        return np.frombuffer(file.readframes(file.getnframes()), "<i2").reshape(-1, file.getnchannels()) / 32768


def faults(sound):
    """What every file must avoid."""
    if abs(sound).max() > 0.99:
        yield "clips"
    if abs(sound.mean(axis=0)).max() > 0.002:
        yield "is off centre"


def faults_of_effect(sound):
    yield from faults(sound)
    level = abs(sound).max(axis=1)
    if np.argmax(level > level.max() / 4) > 0.01 * RATE:
        yield "answers later than 10 ms"
    if level[-1] > 0.01:
        yield "ends with a click"
    power = abs(np.fft.rfft(sound.mean(axis=1))) ** 2
    hertz = np.fft.rfftfreq(len(sound), 1 / RATE)
    if power[(hertz > 200) & (hertz < 6000)].sum() < 0.6 * power.sum():
        yield "is lost on a phone"


def faults_of_track(track, following):
    yield from faults(track)
    seam = abs(np.diff(np.concatenate([track[-1000:], following[:1000]]), axis=0)).max(axis=1)
    if seam[999] > 1.5 * np.delete(seam, 999).max():
        yield "clicks where it goes on"


def measure(sounds, music, table):
    """Writes name, moment and length of every file into the table."""
    def report(name, moment, sound, complaints):
        print(name, moment, f"{len(sound) / RATE:.2f}", sep="\t", file=table)
        for complaint in complaints:
            print(name, complaint, file=sys.stderr)

    print("name", "moment", "seconds", sep="\t", file=table)
    for name, (_, moment, _) in SOUNDS.items():
        sound = load(sounds / f"{name}.ogg")
        report(name, moment, sound, faults_of_effect(sound))
    for name, track in TRACKS.items():
        sound = load(music / f"{name}.ogg")
        report(name, track.moment, sound, faults_of_track(sound, load(music / f"{name.replace('_base', '_loop')}.ogg")))
    for folder, megabytes in (sounds, 2), (music, 12):
        if sum(file.stat().st_size for file in folder.glob("*.ogg")) > megabytes * 1e6:
            print(f"{folder.name} takes more than {megabytes} MB", file=sys.stderr)
