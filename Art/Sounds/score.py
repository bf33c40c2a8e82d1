"""Reads tunes and chords, and plays them with the small unevenness of hands.

Bars are parted by "|". A tune's note is "F#5:3": its name and its length in eighths, with "-" for a rest.
Two chords in one bar share it evenly; "F/C" has C in the bass.
"""
import re
from dataclasses import dataclass

from synth import *

# Semitones above the root, for the middle voices. Where the root would rub against the seventh it is left to the bass.
QUALITIES = {"": (0, 4, 7), "m": (0, 3, 7), "6": (0, 4, 7, 9), "m6": (0, 3, 7, 9), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10),
             "maj7": (2, 4, 7, 11), "sus": (0, 5, 7, 10), "m7b5": (0, 3, 6, 10)}
LOWEST_BASS, HIGHEST_BASS, LOWEST_VOICE = key("C2"), key("E3"), key("G3")


def _from(lowest, note):
    return lowest + (note - lowest) % 12


def _bass(note, before):
    """The note in the octave that is nearest to what the bass played before."""
    return min(range(_from(LOWEST_BASS, note), HIGHEST_BASS + 1, 12), key=lambda place: abs(place - before))


class Chord:
    def __init__(self, name, bass_before):
        root, quality, bass = re.fullmatch(r"([A-G][#b]?)([^/]*)/?(.*)", name).groups()
        steps, root = QUALITIES[quality], key(root + "0")
        self.bass = _bass(key(bass + "0") if bass else root, bass_before)
        self.fifth = self.bass if bass else _bass(root + (6 if 6 in steps else 7), self.bass + 3)  # rather above the root than below
        # Keeping every chord within one octave moves each voice by the smallest step.
        self.voices = sorted(_from(LOWEST_VOICE, root + step) for step in steps)

    def notes(self, which):
        """ "b" is the bass, "f" its fifth, "c" the whole chord, and a digit one voice, counted upwards."""
        if which.isdigit():
            octave, voice = divmod(int(which), len(self.voices))
            return [self.voices[voice] + 12 * octave]
        return {"b": [self.bass], "f": [self.fifth], "c": self.voices}[which]


@dataclass
class Section:
    chords: str
    tune: str

    def __post_init__(self):
        self.bars, bass = [], key("Bb2")
        for bar in self.chords.split("|"):
            self.bars.append([])
            for name in bar.split():
                self.bars[-1].append(Chord(name, bass))
                bass = self.bars[-1][-1].bass


def _events(text, eighths):
    """(start, name, length) for all but the rests, and the number of bars."""
    events, bars = [], text.split("|")
    for number, bar in enumerate(bars):
        start = number * eighths
        for name, length in (word.split(":") for word in bar.split()):
            events += [(start, name, float(length))] * (name != "-")
            start += float(length)
        if start != (number + 1) * eighths:
            raise ValueError(f"The bar '{bar.strip()}' is not {eighths} eighths long")
    return events, len(bars)


def tune(instrument, gain=1, octave=0, pan=.1):
    """A part that plays the section's tune. Higher notes lean forward a little, as a player's would."""
    def play(band, section):
        notes, _ = _events(section.tune, band.eighths)
        middle = np.mean([key(name) for _, name, _ in notes])
        for start, name, length in notes:
            band.play(instrument, key(name) + 12 * octave, start, length, gain * (1 + .015 * (key(name) - middle)), pan)
    return play


def figure(instrument, pattern, gain, octave=0, pan=0, ring=1):
    """A part that repeats a pattern of `Chord.notes` through the section's chords. Notes last `ring` times their length."""
    def play(band, section):
        for start, which, length in band.repeated(pattern, section):
            chord, remaining = band.chord_at(section, start)
            for i, note in enumerate(chord.notes(which)):
                band.play(instrument, note + 12 * octave, start + i * .035, min(length * ring, remaining), gain, pan + .06 * (note % 5 - 2))
    return play


def held(instrument, gain, octave=0):
    """A part that holds every chord."""
    def play(band, section):
        for number, bar in enumerate(section.bars):
            for place, chord in enumerate(bar):
                for i, note in enumerate(chord.voices):
                    band.play(instrument, note + 12 * octave, (number + place / len(bar)) * band.eighths, band.eighths / len(bar), gain, i * .4 - .6)
    return play


def drum(strike, pattern, gain, pan=0):
    """A part whose pattern has "X" for strong strokes and "x" for weak ones."""
    def play(band, section):
        for start, stroke, _ in band.repeated(pattern, section):
            band.add(strike(), start, gain * (1 if stroke == "X" else .55), pan)
    return play


class Band:
    """Plays a form, a list of (section, parts), as a loop. `swing` delays every other eighth by that part of its length."""

    def __init__(self, form, tempo, eighths=8, swing=0):
        self.eighths, self._swing, self._notes, self._start = eighths, swing, {}, 0
        total = sum(len(section.bars) for section, _ in form) * eighths
        self.loop = Loop(total * 30 / tempo)
        self._eighth = self.loop.seconds / total
        for section, parts in form:
            for part in parts:
                part(self, section)
            self._start += len(section.bars) * eighths

    def repeated(self, pattern, section):
        events, bars = _events(pattern, self.eighths)
        return [(first * self.eighths + start, *rest) for first in range(0, len(section.bars), bars) for start, *rest in events]

    def chord_at(self, section, start):
        """The chord, and for how many more eighths it lasts."""
        number, within = divmod(start, self.eighths)
        bar = section.bars[int(number)]
        place, used = divmod(within, self.eighths / len(bar))
        return bar[int(place)], self.eighths / len(bar) - used

    def _seconds(self, eighth):
        return (self._start + eighth + self._swing * (1 - abs(eighth % 2 - 1))) * self._eighth

    def add(self, sound, start, gain, pan):
        # A moment's delay puts the file's beginning just before the first beat, not in the middle of its attack.
        self.loop.add(self._seconds(start) + .04 + dice.normal(0, .005), sound, gain * dice.uniform(.86, 1.06) * (.88 if int(start) % 2 else 1), pan)

    def play(self, instrument, note, start, length, gain, pan):
        seconds = round(self._seconds(start + length) - self._seconds(start), 2)
        if (instrument, note, seconds) not in self._notes:
            self._notes[instrument, note, seconds] = instrument(hertz(note), seconds)
        self.add(self._notes[instrument, note, seconds], start, gain, pan)
