"""The workshop: oscillators, noise, filters, envelopes, overdrive, echo, and how a sound becomes a file.

A sound is an array of samples whose last axis is time: (n) is mono, (2, n) is stereo.
A recipe starts with a clock and multiplies what swings with what fades:

    t = clock(0.3)
    thud = sine(t, slide(t, (0, 180), (0.1, 60))) * hit(t, 0.08)
"""
import subprocess
from multiprocessing import Pool
from pathlib import Path

import numpy as np

RATE = 44100


# Time and envelopes

def clock(seconds):
    return np.arange(round(seconds * RATE)) / RATE


def hit(t, fade, rise=0.001):
    """Up within `rise` seconds, then down to a third in every `fade` seconds."""
    return np.minimum(t / rise, 1) * np.exp(-t / fade)


def line(t, *points):
    """A curve through (second, value) points: for volumes."""
    return np.interp(t, *zip(*points))


def slide(t, *points):
    """The same in equal ratios, as the ear hears pitch: for frequencies."""
    return np.exp(line(t, *((second, np.log(value)) for second, value in points)))


# What swings. `hz` is a number or a curve over t.

def turns(t, hz):
    return np.cumsum(np.broadcast_to(hz, t.shape)) / RATE


def sine(t, hz):
    return np.sin(2 * np.pi * turns(t, hz))


def saw(t, hz, start=0):
    """A saw wave. Its edge is rounded by a sample's width, or high notes would rasp out of tune."""
    place, step = (turns(t, hz) + start) % 1, np.asarray(hz) / RATE
    after, before = np.minimum(place / step, 1), np.maximum((place - 1) / step, -1)
    return 2 * place - 1 + (1 - after) ** 2 - (1 + before) ** 2


def pulse(t, hz, width=0.5):
    return (saw(t, hz) - saw(t, hz, width)) / 2


def noise(t, channels=1):
    samples = np.random.uniform(-1, 1, (channels, t.size))
    return samples if channels > 1 else samples[0]


def flicker(t, hz, depth):
    """Restless as fire: a volume that wanders around 1, about `hz` times a second."""
    return np.exp(depth * np.sqrt(RATE / hz) * low(noise(t, 2), hz))


def steel(t, hz, ring):
    """A struck plate: pairs of overtones that fit no scale and beat against each other."""
    plate = (1, 0.4), (1.51, 0.8), (2.37, 1), (3.46, 0.9), (4.13, 0.7), (5.83, 0.6), (7.2, 0.4), (9.4, 0.3)
    return sum(volume * np.sin(2 * np.pi * hz * part * beat * t) * hit(t, ring / part ** 0.4)
               for part, volume in plate for beat in (1, 1.013)) / 4


# What shapes. `hz` is a number or a curve over the sound's time; a high `q` whistles.

def low(sound, hz, q=0.7):
    return _filter(sound, hz, lambda s: 1 / (1 + s / q + s * s))


def high(sound, hz, q=0.7):
    return _filter(sound, hz, lambda s: s * s / (1 + s / q + s * s))


def band(sound, hz, q=1.0):
    return _filter(sound, hz, lambda s: s / q / (1 + s / q + s * s))


def _filter(sound, hz, response):
    if np.ndim(hz):  # a moving filter is a walk along a row of fixed ones
        row = np.geomspace(hz.min(), hz.max(), 2 + int(4 * np.log2(hz.max() / hz.min())))
        place = np.interp(np.log(hz), np.log(row), np.arange(row.size))
        return sum(_filter(sound, fixed, response) * np.clip(1 - abs(place - i), 0, 1) for i, fixed in enumerate(row))
    size = _power_of_two(2 * sound.shape[-1])  # silence behind the sound, or its ringing would come round to the start
    s = 1j * np.fft.rfftfreq(size, 1 / RATE) / hz
    return np.fft.irfft(np.fft.rfft(sound, size) * response(s))[..., :sound.shape[-1]]


def _power_of_two(samples):
    """A length at least this long. Fourier transforms of other lengths can take minutes."""
    return 1 << (samples - 1).bit_length()


def drive(sound, amount):
    """Overdrive. Its overtones let a small speaker suggest a bass that it can't play."""
    return np.tanh(sound * amount) / np.tanh(amount)


def echo(sound, seconds, dark=2500):
    """What the rocks all around send back, different left and right."""
    t = clock(seconds)
    rocks = low(np.random.RandomState(5).normal(size=(2, t.size)) * hit(t, seconds / 5, 0.01), dark)
    rocks /= np.sqrt((rocks ** 2).sum(axis=1, keepdims=True))
    length = sound.shape[-1] + t.size
    size = _power_of_two(length)
    return np.fft.irfft(np.fft.rfft(sound, size) * np.fft.rfft(rocks, size))[:, :length]


def room(sound, seconds=0.5, wet=0.2):
    return mix(sound, wet * echo(sound, seconds))


# What puts together

def later(seconds, sound):
    return np.concatenate([np.zeros(sound.shape[:-1] + (round(seconds * RATE),)), sound], axis=-1)


def mix(*sounds):
    length = max(sound.shape[-1] for sound in sounds)
    return sum(np.pad(sound, [(0, 0)] * (sound.ndim - 1) + [(0, length - sound.shape[-1])]) for sound in sounds)


def pan(sound, place):
    """From -1, left, to 1, right."""
    return np.sqrt([[1 - place], [1 + place]]) * sound


# What finishes

def loudness(sound, window=0.2):
    """Decibels of the loudest `window` seconds as a phone plays them: no bass, and the ear is keen on treble."""
    heard = high(low(sound, 1500) + 1.6 * high(sound, 1500), 200)
    energy = np.cumsum((np.atleast_2d(heard) ** 2).mean(axis=0))
    size = min(round(window * RATE), energy.size - 1)
    return 10 * np.log10((energy[size:] - energy[:-size]).max() / (window * RATE) + 1e-12)


def master(sound, decibels, top=0.7):
    """Brings a sound to a loudness: no rumble, no silent tail, no click at either end, no peak above `top`."""
    sound = np.atleast_2d(sound)
    heard = np.flatnonzero(abs(sound).max(axis=0) > abs(sound).max() / 700)
    sound = sound[:, :heard[-1] + 1]
    edge = np.arange(sound.shape[-1])
    fades = np.minimum(1, edge / 20) * np.minimum(1, edge[::-1] / (0.02 * RATE))
    gain = 1
    for _ in range(8):  # pressing peaks flat changes the loudness, so come closer step by step
        pressed = high(np.tanh(gain * sound), 60) * fades
        pressed *= top / max(top, abs(pressed).max())
        gain *= 10 ** ((decibels - loudness(pressed)) / 20)
    return pressed


def write(folder, render, names, quality):
    """Renders every name into a file of its own."""
    folder.mkdir(parents=True, exist_ok=True)
    with Pool() as pool:
        pool.starmap(_save, [(folder / f"{name}.ogg", render, name, quality) for name in names], chunksize=1)


def _save(path, render, name, quality):
    samples = (render(name).T * 32767).round().astype("<i2")
    subprocess.run(["oggenc", "--quiet", "--raw", "--raw-rate", str(RATE), "--raw-chan", str(samples.shape[1]),
                    "--serial", "1",  # the same sound gives the same file
                    "--quality", str(quality), "--output", path, "-"], input=samples.tobytes(), check=True)
