"""What is heard behind the music."""
from instruments import *


def whistle(seconds, *pitches):
    return faded(np.sin(phase(curve(seconds, *pitches))), seconds * .3, seconds * .5)


def bubble(f):
    seconds = 45 / f
    return dying(np.sin(phase(f * (1 + .55 * times(seconds) / seconds))), seconds / 4.5, .002)


def clink(f):
    return ringing([(f, 1, .07), (f * 1.51, .5, .05), (f * 2.32, .25, .03)], .4, .001)


def _warbler():
    notes, start = [], 0
    for _ in range(dice.randint(4, 9)):
        seconds = dice.uniform(.07, .2)
        notes.append((start, whistle(seconds, *dice.uniform(1900, 2700) * dice.uniform(.88, 1.2, 3)) * dice.uniform(.5, 1)))
        start += seconds + dice.uniform(.01, .07)
    return together(*notes)


def _tit():
    f = dice.uniform(3300, 3800)
    return together(*((i * .36 + delay, .6 * whistle(.11, f * part * 1.04, f * part)) for i in range(dice.randint(2, 5)) for delay, part in ((0, 1), (.15, .78))))


def _finch():
    f, count = dice.uniform(3200, 3900), dice.randint(7, 13)
    return together(*((i * .068, whistle(.05, f - 50 * i, f * .74 - 30 * i) * .55 * np.sin(pi * (i + 1) / (count + 1))) for i in range(count)))


def _dove():
    return together(*((start, .55 * whistle(seconds, 470, 530, 480)) for start, seconds in ((0, .22), (.32, .5), (.98, .26))))


def _scatter(loop, count, make, gain):
    """Sounds at uneven times that neither crowd nor leave long gaps, some near and some far."""
    for i in range(count):
        loop.add((i + dice.uniform(0, .85)) * loop.seconds / count, make(), gain * dice.uniform(.3, 1), dice.uniform(-.85, .85))


def town():
    """Birds, a breeze in the leaves, and the fountain."""
    loop = Loop(80)
    gusts = drift(loop.seconds, 14)
    for pan in (-.8, .8):
        loop.add(0, noise(loop.seconds, 140, 520) * (.2 + gusts), .014, pan)
        loop.add(0, noise(loop.seconds, 1400, 4200) * gusts ** 3 * (.6 + .4 * drift(loop.seconds, 400)), .012, pan)
        loop.add(0, noise(loop.seconds, 600, 2200) * (.6 + .4 * drift(loop.seconds, 1100)), .004, pan / 2)
    _scatter(loop, 2200, lambda: bubble(450 * 4 ** dice.random_sample()) * dice.random_sample() ** 2, .06)
    for bird, count in ((_warbler, 10), (_tit, 4), (_finch, 5), (_dove, 2)):
        _scatter(loop, count, bird, .2)
    return loop.in_room(1.3, .35)


def _remark():
    f, syllables, start = dice.choice((105, 125, 150, 190, 215)), [], 0
    count = dice.randint(5, 13)
    for i in range(count):
        seconds, pitch = dice.uniform(.11, .26), f * (1.12 - .22 * i / count)
        syllables.append((start, voice(seconds, pitch * dice.uniform(.9, 1.14, 2), dice.choice(list("aeioum"), 2)) * dice.uniform(.4, 1)))
        start += seconds * dice.uniform(.8, 1.15)
    return together(*syllables)


def cafe():
    """People at other tables, too far off for words, and their cups."""
    loop = Loop(48)
    _scatter(loop, 150, _remark, .1)
    loop.tape = filtered(loop.tape, 140, 850)
    loop.add(0, noise(loop.seconds, 90, 400), .01)
    _scatter(loop, 13, lambda: clink(dice.uniform(1900, 3000)), .13)
    _scatter(loop, 3, lambda: together(*((i * .21, clink(2650) * dice.uniform(.5, 1)) for i in range(5))), .06)
    return loop.in_room(1.1, 1.1)


def room():
    """Still air, a clock, and birds beyond the window."""
    loop = Loop(40)
    for pan in (-.7, .7):
        loop.add(0, noise(loop.seconds, 80, 320) * (.8 + .2 * drift(loop.seconds, 7)), .006, pan)
    for tick in range(40):
        loop.add(tick * loop.seconds / 40 + .3, block(1050 if tick % 2 else 860), .035, .45)
    _scatter(loop, 4, _warbler, .03)
    return loop.in_room(.7, .5)
