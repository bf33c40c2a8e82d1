"""Oscillators, filters and a mixing desk. A sound is an array of samples; a stereo sound has two rows. Times are seconds."""
import zlib

import numpy as np
from numpy import pi

RATE = 32000
dice = np.random.RandomState()


def seed(name):
    """Called before each file is made, so that files never disturb each other."""
    dice.seed(zlib.crc32(name.encode()))


def times(seconds):
    return np.arange(round(seconds * RATE)) / RATE


def key(name):
    """The MIDI number of a note such as "F#4" or "Bb3"."""
    return "C D EF G A B".index(name[0]) + name.count("#") - name.count("b") + 12 * (int(name[-1]) + 1)


def hertz(note):
    return 440 * 2 ** (((key(note) if isinstance(note, str) else note) - 69) / 12)


def curve(seconds, *values):
    """Passes through the values at even steps, with rounded corners."""
    place = np.linspace(0, len(values) - 1, len(times(seconds)))
    return np.interp(np.floor(place) + (1 - np.cos(pi * (place % 1))) / 2, range(len(values)), values)


def phase(frequencies):
    return 2 * pi * np.cumsum(frequencies) / RATE


def faded(sound, attack=.003, release=.02):
    t = np.arange(sound.shape[-1]) / RATE
    return sound * np.sin(pi / 2 * np.minimum(t / attack, 1)) ** 2 * np.sin(pi / 2 * np.minimum(t[::-1] / release, 1)) ** 2


def dying(sound, decay, attack=.002):
    return faded(sound * np.exp(-np.arange(len(sound)) / RATE / decay), attack)


def ringing(partials, seconds, attack=.003, release=.05):
    """A struck thing, from the (frequency, level, decay) of its partials."""
    t = times(seconds)
    return faded(sum(level * np.sin(2 * pi * f * t) * np.exp(-t / decay) for f, level, decay in partials if f < RATE * .4), attack, release)


def smooth_length(samples):
    """The next length whose Fourier transform is fast."""
    step = 2 ** max(samples.bit_length() - 6, 0)
    return -(-samples // step) * step


def filtered(sound, low=0, high=None):
    """Lets through what lies between two frequencies. It wraps around, so that a loop stays a loop."""
    f = np.maximum(np.fft.rfftfreq(sound.shape[-1], 1 / RATE), 1e-3)
    gain = 1 / np.sqrt((1 + (low / f) ** 4) * (1 + (f / high) ** 4 if high else 1))
    return np.fft.irfft(np.fft.rfft(sound) * gain, sound.shape[-1])


def brightened(sound):
    """Raises what lies above 2 kHz, up to 14 decibels."""
    f = np.fft.rfftfreq(sound.shape[-1], 1 / RATE)
    return np.fft.irfft(np.fft.rfft(sound) * np.sqrt((1 + (f / 1800) ** 2) / (1 + (f / 9000) ** 2)), sound.shape[-1])


def noise(seconds, low, high):
    sound = filtered(filtered(dice.standard_normal(len(times(seconds))), low, high), 0, high)
    return sound / sound.std()


def drift(seconds, changes):
    """Wanders between 0 and 1, and ends where it began."""
    values = dice.random_sample(changes)
    return curve(seconds, *values, values[0])


def loudness(sound, part=None):
    """In decibels, roughly as LUFS: of the whole sound, or of the loudest part that lasts so many seconds."""
    power = (np.atleast_2d(filtered(sound, 60) + .58 * filtered(sound, 1500)) ** 2).mean(0) * 2
    if not part:
        return 10 * np.log10(power.mean())
    window = round(part * RATE)
    total = np.concatenate([np.zeros(window), power.cumsum()])
    return 10 * np.log10((total[window:] - total[:-window]).max() / window)


def levelled(sound, decibels, part=None, peak=.85):
    return sound * min(10 ** ((decibels - loudness(sound, part)) / 20), peak / abs(sound).max())


def together(*parts):
    """Adds up sounds, and (start, sound) pairs."""
    parts = [(round(p[0] * RATE), p[1]) if isinstance(p, tuple) else (0, p) for p in parts]
    sound = np.zeros(max(start + len(part) for start, part in parts))
    for start, part in parts:
        sound[start:start + len(part)] += part
    return sound


def _echoes(seconds):
    """A room's answer to a click. High frequencies die first."""
    t = times(seconds)
    tail = sum(level * noise(seconds, low, high) * np.exp(-6.9 * t / (seconds * part))
               for low, high, level, part in ((180, 900, .7, 1), (900, 2800, 1, .75), (2800, 6000, .7, .4)))
    tail = np.concatenate([np.zeros(RATE // 60), faded(tail, .02)])
    return tail / np.sqrt((tail ** 2).sum())


def _reverberated(sound, seconds, wet):
    return sound + wet * np.fft.irfft(np.fft.rfft(sound) * np.fft.rfft(_echoes(seconds), len(sound)), len(sound))


def in_room(sound, seconds=.9, wet=.12):
    return _reverberated(np.pad(sound, (0, round((seconds + .05) * RATE))), seconds, wet)


class Loop:
    """A stereo tape glued into a ring: what runs over its end sounds at its beginning, so it has no seam."""

    def __init__(self, seconds):
        self.tape = np.zeros((2, smooth_length(round(seconds * RATE))))
        self.seconds = self.tape.shape[1] / RATE  # a little more than was asked for

    def add(self, start, sound, gain=1, pan=0):
        first = round(start * RATE) % self.tape.shape[1]
        fits = min(len(sound), self.tape.shape[1] - first)
        stereo = np.outer((np.cos((pan + 1) * pi / 4), np.sin((pan + 1) * pi / 4)), sound * gain)
        self.tape[:, first:first + fits] += stereo[:, :fits]
        self.tape[:, :len(sound) - fits] += stereo[:, fits:]

    def in_room(self, seconds, wet):
        return filtered(np.array([_reverberated(side, seconds, wet) for side in self.tape]), 38)
