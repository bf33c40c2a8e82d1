"""The short sounds. Those with a pitch keep to C, D, F, G and A where they can, which suit the town's music."""
from ambience import bubble, clink
from instruments import *


def glide(seconds, *pitches):
    angle = phase(curve(seconds, *pitches))
    return faded(np.sin(angle) + .15 * np.sin(2 * angle), .005, seconds * .7)


def tipped(sound):
    """With the small noise that a fingertip makes."""
    return together(sound, dying(noise(.03, 2500, 8000), .008) * .4)


def pop(f):
    return dying(np.sin(phase(f * (1.25 - .6 * np.exp(-times(.14) / .018)))), .032)


def spring(f, seconds=.4):
    t = times(seconds)
    angle = phase(f * (1 + .5 * t / seconds + .2 * np.sin(2 * pi * 13 * t) * np.exp(-t / .2)))
    return dying(np.sin(angle) + .25 * np.sin(2 * angle), seconds / 3.5, .006)


def swish(seconds, *centres):
    """Air whose colour moves through the given frequencies."""
    bands = (noise(seconds, f * .7, f * 1.4) * curve(seconds, 0, *np.eye(len(centres))[i], 0) for i, f in enumerate(centres))
    return .25 * sum(bands)


def rustle(seconds, low, high, grains):
    return faded(.3 * noise(seconds, low, high) * drift(seconds, grains) ** 2, seconds * .15, seconds * .7)


def run(instrument, notes, step, held=.3):
    return together(*((i * step, instrument(hertz(note), held)) for i, note in enumerate(notes.split())))


def twinkle(seconds, count):
    notes = "F6 G6 A6 C7 D7 F7".split()
    return together(*((seconds * i / count, dying(celesta(hertz(dice.choice(notes))), .15) * .22 * (1 - .7 * i / count)) for i in range(count)))


def knocks(f, *starts):
    return together(*((start, block(f * dice.uniform(.9, 1.12)) * .8 ** i) for i, start in enumerate(starts)))


def bell(f):
    return ringing([(f * ratio, level, decay) for ratio, level, decay in ((.5, .3, .9), (1, 1, .7), (1.003, .3, .7), (2, .4, .35), (3, .15, .2), (4.2, .08, .1))], 2.4, .002, .8)


def splash():
    return together(bubble(260), dying(noise(.5, 700, 3600), .1, .015) * .22, *((dice.uniform(.04, .45), bubble(dice.uniform(500, 1500)) * .35) for _ in range(12)))


def fanfare(lead_in, chord, step=.11):
    """A run up to a chord that rings out."""
    peak = step * len(lead_in.split()) + .03
    return together(run(marimba, lead_in, step) * .7, run(flute, lead_in, step, step) * .5, (peak, run(piano, "F3 C4 " + chord, .018, 1.2) * .5),
                    (peak, flute(hertz(chord.split()[-1]), .75) * .7), (peak, run(celesta, chord, .03) * .3), (peak + .1, twinkle(.9, 9)))


def gem(note):
    return together(dying(celesta(hertz(note)), .35), (.045, dying(celesta(hertz(note) * 2), .2) * .3), pop(hertz(note) / 2) * .25)


def burst(notes, seconds):
    """A chest turns into a better one. The more notes, the better it is."""
    return together(thump(110, .25) * .7, swish(.35, 500, 1600) * .6, run(marimba, notes, .06) * .6, run(celesta, notes, .06) * .4,
                    (.06 * len(notes.split()), twinkle(seconds, round(12 * seconds))))


def bleat(*syllables):
    """Kivo's voice, from (seconds, pitches, vowels[, quaver])."""
    parts, start = [], 0
    for seconds, pitches, vowels, *quaver in syllables:
        parts.append((start, voice(seconds, pitches, vowels, .74, sum(quaver))))
        start += seconds + .025
    return together(*parts)


TOUCH = {
    "Boop": lambda: tipped(together(glide(.09, 430, 300), (.07, glide(.17, 330, 600, 560)))),
    "Hop": lambda: together((.06, spring(450, .32)), (.39, thump(130, .14) * .7), (.56, thump(150, .1) * .3)),
    "Rattle": lambda: together(block(330), *((start, clink(f) * .25) for start, f in ((.09, 2100), (.13, 2640), (.46, 2350), (.5, 1980), (.63, 2640)))),
    "Ripple": lambda: run(guitar, "F3 C4 F4 A4 C5", .03, .8),
    "Toggle": lambda: together(block(1250) * .7, (.055, block(880)), (.06, pop(520) * .4)),
    "Leaves": lambda: together(thump(140, .14) * .35, rustle(.95, 1300, 4600, 42)),
    "Wood": lambda: together(knocks(420, 0, .12), thump(150, .12) * .5),
    "Stone": lambda: together(ringing([(610, .7, .014), (1370, .6, .01), (2210, .4, .007)], .1, .001), thump(120, .14) * .7),
    "Metal": lambda: ringing([(698, 1, .22), (702, .4, .3), (1925, .35, .1), (3770, .1, .04)], 1.1, .001, .3),
    "Splash": splash,
    "Bell": lambda: together(bell(hertz("C5")), (.45, bell(hertz("F4")))),
    "Quack": lambda: together(voice(.15, (290, 320, 240), "uaa", .62), (.2, voice(.17, (270, 290, 210), "uaa", .62) * .8)),
    "Cloth": lambda: together(swish(.2, 500, 900), (.14, swish(.22, 800, 450) * .7)),
    "Paper": lambda: rustle(.32, 1500, 5000, 22),
    "Door": lambda: together(knocks(520, 0, .06) * .5, (.1, run(lambda f, _: dying(bell(f), .3), "A6 F6 A6 F6", .085) * .25)),
}

INTERFACE = {
    "Tap": lambda: together(pop(620), block(1400) * .12),
    "Select": lambda: tipped(together(pop(560), (.055, pop(840)))),
    "Open": lambda: together(swish(.2, 700, 1600) * .5, (.05, run(marimba, "C5 G5", .06) * .6)),
    "PageTurn": lambda: together(rustle(.2, 1600, 4800, 12), (.1, swish(.28, 2400, 1100))),
    "ChannelChange": lambda: together(block(1000) * .7, (.02, faded(noise(.16, 900, 3500), .01, .1) * .12), (.15, pop(880) * .5)),
    "TvOn": lambda: together(block(900) * .6, (.04, tipped(glide(.22, 300, 700, 1050)) * .5)),
    "PickUp": lambda: tipped(glide(.11, 420, 720)),
    "PutDown": lambda: tipped(together(glide(.1, 560, 340), (.05, block(400) * .5))),
    "EnterInterior": lambda: together(swish(.5, 400, 1000), (.42, knocks(300, 0) * .6)),
    "LeaveInterior": lambda: together(swish(.4, 1100, 450), (.3, knocks(300, 0, .05) * .6)),
    "ReturnToTown": lambda: run(kalimba, "F4 C5 A5", .09),
}

# Above the voice that follows them at once, and within what a phone's loudspeaker plays.
ANSWERS = {
    "Correct": lambda: run(celesta, "F6 A6 C7", .05),
    "Wrong": lambda: together(glide(.16, 660, 622), (.16, glide(.3, 554, 523, 494))),
}

# Several follow each other after a task. So only those that end something are fanfares, and the others have few notes or none.
REWARDS = {
    "Hearts": lambda: together(*((i * .13, pop(f) * .5) for i, f in enumerate((470, 700))), run(vibraphone, "A5 C6", .13) * .5),
    "XpCounter": lambda: together(*((i * .06, block(1500) * (.3 + .05 * i)) for i in range(8)), (.48, gem("F6") * .5)),
    "Progress": lambda: together(glide(.7, 350, 520, 700) * .25, run(marimba, "F4 G4 A4 C5 D5 F5 G5 A5", .075) * .5),
    "Upgrade": lambda: together(run(celesta, "C5 F5 A5 C6 F6", .055), (.22, twinkle(.5, 6))),
    "LevelUp": lambda: fanfare("C5 F5 A5 G5 A5", "A4 F5 A5 C6", .125),
    "QuestCompleted": lambda: fanfare("A4 C5 D5", "A4 C5 F5"),
    "Celebration": lambda: together(fanfare("F5 F5 G5 A5 F5 A5 C6 G5", "F4 A4 C5 F5", .14), *((start, pop(f) * .7) for start, f in ((1.15, 300), (1.4, 420), (1.55, 360), (1.8, 500)))),
    "ItemHandoff": lambda: together(swish(.14, 700, 1500) * .6, (.05, pop(520)), (.1, dying(kalimba(hertz("A5")), .2) * .4)),
    "BuildingReveal": lambda: together(swish(1.5, 180, 350, 800, 1700) * .8, run(guitar, "F3 A3 C4 D4 F4 G4 A4 C5 D5 F5 G5 A5", .1, .6) * .5,
                                       knocks(450, .2, .45, .7, .95) * .5, (1.35, thump(70, .5)), (1.21, fanfare("C5", "A4 C5 F5 A5"))),
    # In step with the three clips of an arrival: 1.5 s afloat, 0.5 s of falling, and the landing.
    "Arrival": lambda: together(run(celesta, "F4 A4 C5 D5 F5 G5 A5 C6 D6 F6", .13) * .45, run(strings, "F4 C5 G5", .1, 1) * .3,
                                (1.62, glide(.4, 1100, 800, 380) * .35), (2, thump(95, .3)), (2.05, spring(260) * .4), (2.3, fanfare("C5", "A4 C5 F5") * .8)),
    "GemBoxTap": lambda: together(knocks(380, 0), (.03, clink(2093) * .2), (.09, clink(2794) * .15)),
    "GemBoxOpen": lambda: together(thump(100, .25), knocks(520, 0, .035, .08, .15), dying(noise(.2, 600, 3000), .035) * .3, (.08, run(celesta, "F5 C6 F6", .05) * .4), (.15, twinkle(.7, 10))),
    **{f"Gem{step}": lambda note=note: gem(note) for step, note in enumerate("F5 G5 A5 C6 D6".split(), 1)},
}

CHEST = {
    "Tap": lambda: together(knocks(380, 0), pop(392) * .6, (.055, pop(587))),
    # In step with the lid, which rattles as the chest trembles.
    "Ready": lambda: together(*((i * .078, pop((440, 523)[i % 2]) * .5) for i in range(8)), *((i * .157, block(700) * .5) for i in range(1, 5))),
    "RareBurst": lambda: burst("C5 F5 A5", .5),
    "EpicBurst": lambda: burst("A4 C5 F5 A5 C6", .8),
    "MegaBurst": lambda: together(burst("F4 A4 C5 F5 A5 C6 F6", 1.2), (.42, run(piano, "F3 C4 A4 C5 F5", .018, 1.1) * .5)),
    # It crouches for a fifth of a second before its lid flies open.
    "Open": lambda: together(glide(.2, 300, 180) * .5, knocks(300, .32, .56, .8) * .6, (.2, swish(.5, 500, 1500, 3000) * .8), (.2, fanfare("C5 F5", "A4 C5 F5 A5", .08)), (.5, twinkle(1, 14))),
}

KIVO = {
    "Neutral1": lambda: bleat((.13, (430, 470), "me"), (.3, (520, 500, 450), "mee", .7)),
    "Neutral2": lambda: bleat((.12, (480, 500), "ma"), (.11, (430, 420), "mi"), (.24, (470, 520), "maa", .6)),
    "Neutral3": lambda: bleat((.14, (520, 490), "mu"), (.12, (440, 450), "me"), (.12, (490, 470), "mo"), (.2, (430, 400), "me", .5)),
    "Neutral4": lambda: bleat((.42, (420, 500, 480, 440), "maee", .9)),
    "Happy1": lambda: bleat((.12, (500, 540), "mi"), (.34, (600, 700, 660), "maa", .7)),
    "Happy2": lambda: bleat((.1, (660, 620), "ei"), (.1, (620, 590), "ei"), (.1, (590, 550), "ei"), (.2, (620, 700), "ei", .5)),
    "Excited1": lambda: bleat((.09, (520, 560), "ma"), (.09, (590, 630), "ma"), (.4, (660, 830, 780), "uii", .7)),
    "Excited2": lambda: bleat((.16, (500, 700), "ia"), (.42, (780, 800, 600), "uuu", .5)),
    "Sad1": lambda: bleat((.75, (470, 450, 380, 330), "meeu", 1)),
    "Sad2": lambda: bleat((.2, (440, 420), "mo"), (.5, (380, 350, 300), "ouu", .8)),
    "Questioning1": lambda: bleat((.4, (400, 380, 460, 640), "mmee")),
    "Questioning2": lambda: bleat((.12, (440, 420), "mu"), (.26, (420, 480, 660), "mai")),
    "Nod": lambda: bleat((.13, (400, 400), "mm"), (.2, (480, 540), "mu")),
    "ShakeNo": lambda: bleat((.15, (500, 490), "ma"), (.22, (400, 360), "ma", .4)),
    "Boop": lambda: bleat((.15, (560, 860, 760), "uii")),
    "Wave": lambda: bleat((.2, (560, 660), "ie"), (.36, (540, 520, 530), "moo", .6)),
}
