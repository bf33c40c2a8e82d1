"""Each instrument maps a frequency and the seconds for which the note is held to a sound."""
from synth import *

VOWELS = dict(a=(800, 1250, 2700), e=(520, 1850, 2600), i=(320, 2250, 3000), o=(480, 880, 2600), u=(340, 760, 2400), m=(260, 600, 2200))


def guitar(f, held):
    """Nylon strings, plucked with the thumb."""
    partials = [(f * n, np.sin(n * pi * .19) / n ** 1.15 / (1 + (f * n / 3600) ** 2), 1.1 / (1 + (f * n / 850) ** 1.4)) for n in range(1, 19)]
    return together(ringing(partials, min(held + .14, 3), .004, .14) * 1.3, ringing([(104, .05, .03), (212, .05, .025)], .12))


def piano(f, held):
    """With felt between hammers and strings. Two strings a note beat slowly against each other."""
    partials = [(f * n * np.sqrt(1 + 2e-4 * n * n) * tune, level / n ** 1.3 / (1 + (f * n / 2900) ** 2), decay / (1 + f * n / 1100))
                for n in range(1, 10) for tune, level, decay in ((.9995, .6, .7), (1.0006, .4, 3.2))]
    return ringing(partials, min(held + .3, 4), .005, .3)


def electric_piano(f, held):
    t = times(min(held + .2, 3.5))
    tone = np.sin(2 * pi * f * t + (.35 + .9 * np.exp(-t / .2)) * np.sin(2 * pi * f * t))
    return faded(.75 * tone * np.exp(-t / 1.1) * (1 + .1 * np.sin(2 * pi * 4.2 * t)), .004, .2)


def marimba(f, held=0):
    decay = .32 * (440 / f) ** .6
    return ringing([(f, 1.2, decay), (f * 4, .2, decay / 5), (f * 9.9, .025, decay / 14)], decay * 5, .002)


def vibraphone(f, held):
    sound = ringing([(f, .85, 1.3), (f * 4, .1, .22)], min(held + .45, 3.5), .003, .45)
    return sound * (1 + .18 * np.sin(2 * pi * 4.6 * np.arange(len(sound)) / RATE))


def kalimba(f, held=0):
    return ringing([(f, 1, .5), (f * 2, .1, .2), (f * 5.95, .07, .035)], 2, .002, .4)


def celesta(f, held=0):
    return ringing([(f, .8, .6), (f * 1.002, .15, .9), (f * 2, .12, .3), (f * 4.01, .04, .1)], 2.2, .002, .6)


def pizzicato(f, held=0):
    return ringing([(f * n, 1 / n ** 1.4, .2 / (1 + f * n / 1300)) for n in range(1, 8)], .7, .006, .15)


def bass(f, held):
    return ringing([(f * n, level, .9 / n) for n, level in enumerate((.9, .55, .24, .1, .05), 1)], min(held + .08, 2.5), .009, .1)


def _blown(f, held, harmonics, vibrato, breath, attack):
    t = times(held + .08)
    wobble = np.sin(2 * pi * 5.1 * t) * np.clip((t - .22) * 2.5, 0, 1)
    angle = phase(f * (1 + vibrato * wobble - .008 * np.exp(-t / .035)))
    swell = curve(held + .08, .9, 1, .85, .62)
    tone = sum(level * swell ** (n / 2) * np.sin(n * angle) for n, level in enumerate(harmonics, 1))
    return faded(.55 * tone * (1 + .07 * wobble) + breath * noise(held + .08, f, f * 3) * (.5 + np.exp(-t / .06)), attack, .11)


def flute(f, held):
    return _blown(f, held, (1, .3, .13, .04, .015), .004, .014, .05)


def clarinet(f, held):
    return _blown(f, held, (1, .04, .42, .05, .15, .02, .04), .0012, .006, .04)


def _ensemble(f, seconds, tunings, slope, cutoff):
    t = times(seconds)
    angles = [phase(f * tune * (1 + .0012 * np.sin(2 * pi * (4.3 + i * .6) * t))) + i * 2.1 for i, tune in enumerate(tunings)]
    return sum(np.sin(n * angle) * .6 ** i / n ** slope / (1 + (f * n / cutoff) ** 3) for i, angle in enumerate(angles) for n in range(1, 9))


def accordion(f, held):
    return faded(.4 * _ensemble(f, held + .06, (1, 1.004), 1.1, 1900) * curve(held + .06, .8, 1, .75), .05, .1)


def strings(f, held):
    return faded(.4 * _ensemble(f, held + .6, (1, 1.003, .9975), 1.3, 1200), .55, .75)


def shaker():
    return dying(noise(.13, 3800, 7000), .028, .014) * .8


def brush():
    return dying(noise(.3, 1100, 4200), .07, .012) * .55


def cymbal():
    return dying(noise(1.8, 3500, 12000), .4, .003) * .5


def block(f=820):
    return ringing([(f, 1, .022), (f * 1.58, .4, .014), (f * 2.6, .15, .007)], .14, .001)


def thump(f=62, seconds=.25):
    return dying(np.sin(phase(f * (1 + .9 * np.exp(-times(seconds) / .02)))), seconds / 4, .003)


def voice(seconds, pitches, vowels, size=1, quaver=0):
    """A syllable that glides through pitches and vowels. A smaller `size` is a smaller throat; `quaver` makes it a bleat."""
    tremble = quaver * np.sin(2 * pi * 11 * times(seconds)) * curve(seconds, 0, 1, 1)
    f = curve(seconds, *pitches) * (1 + .035 * tremble)
    angle, formants = phase(f), [curve(seconds, *(VOWELS[v][i] / size for v in vowels)) for i in range(3)]

    def level(at):
        return sum(gain / (1 + ((at - centre) / (width / size)) ** 2) for centre, gain, width in zip(formants, (1, .6, .2), (150, 190, 260)))
    sound = sum((level(f * n) / n ** .7 + .35 * (n == 1)) * np.sin(n * angle) for n in range(1, int(3000 / size / max(pitches)) + 1))
    return faded(sound * (1 + .3 * tremble) * curve(seconds, *(.45 if v == "m" else 1 for v in vowels)), .025, seconds * .4)
