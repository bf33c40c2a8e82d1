"""The music. Each piece comes back to its tune in other hands, and rests from it in between, so that it can be heard for long."""
from instruments import *
from score import Band, Section, drum, figure, held, tune


def town():
    """A stroll in F major."""
    opening = "A4:2 C5:1 F5:3 E5:1 F5:1 | E5:3 C5:1 A4:4 | D5:2 F5:1 A5:3 G5:1 F5:1 |"
    question = Section("F | Am7 | Bbmaj7 | C | Dm7 | Am7 | Gm7 | C7", opening + """
        G5:6 -:2 | A5:2 G5:1 F5:3 D5:2 | E5:2 G5:1 E5:1 C5:4 | Bb4:2 D5:2 F5:3 D5:1 | E5:2 D5:1 C5:3 -:2""")
    answer = Section("F | Am7 | Bbmaj7 | Am7 Dm7 | Gm7 | Bbm6 | F/C C7 | F", opening + """
        E5:2 G5:2 F5:2 A5:2 | Bb5:3 A5:1 G5:2 D5:2 | F5:3 G5:1 Db5:4 | C5:2 A5:2 G5:3 E5:1 | F5:6 -:2""")
    bridge = Section("Bbmaj7 | C | Am7 | Dm7 | Gm7 | A7 | Dm7 G7 | Csus C7", """
        -:2 D5:1 F5:1 A5:2 F5:2 | G5:3 E5:1 C5:4 | -:2 C5:1 E5:1 G5:2 E5:2 | F5:3 D5:1 A4:4 |
        -:2 Bb4:1 D5:1 F5:2 G5:2 | E5:3 C#5:1 A4:2 E5:2 | F5:2 A5:2 D5:2 B4:2 | C5:6 -:2""")
    meadow = Section("Dm7 | Bbmaj7 | F | C | Dm7 | Bbmaj7 | Gm7 | Csus", """
        A5:3 F5:1 D5:4 | -:4 C5:1 D5:1 F5:2 | C5:8 | -:8 | A5:3 C6:1 A5:4 | -:4 G5:1 F5:1 D5:2 | F5:4 D5:4 | G5:4 -:4""")
    rest = Section("Bbmaj7 | F/A | Gm7 | F | Bbmaj7 | F/A | Gm7 | Csus C7", """
        -:4 F5:1 A5:1 D5:2 | C5:4 -:4 | -:4 D5:1 F5:1 Bb4:2 | A4:4 -:4 | -:8 | -:4 F5:1 G5:1 A5:2 | D5:4 -:4 | -:8""")
    picking = figure(guitar, "0:1 1:1 2:1 3:2 2:1 1:2 | 0:1 2:1 1:1 3:2 1:1 2:2", .36, pan=-.35, ring=3)
    strumming = figure(guitar, "0:2 c:1 -:1 1:1 c:2 2:1", .24, pan=-.35, ring=1.4)
    slow, walking = figure(bass, "b:7 -:1", .42), figure(bass, "b:3 -:1 f:3 -:1 | b:3 b:1 f:2 b:2", .45)
    shaking = drum(shaker, "x:1 x:1 X:1 x:1 x:1 x:1 X:1 x:1", .4, .45)
    sparkling = figure(celesta, "-:8 | -:5 1:1 2:1 3:1", .13, 1, .5)
    form = [(question, [tune(piano, 1), picking, slow]),
            (answer, [tune(flute, .62), picking, walking, shaking]),
            (bridge, [tune(clarinet, .6, -1), strumming, walking, shaking, sparkling]),
            (answer, [tune(marimba, .7), tune(kalimba, .25, 0, .4), strumming, walking, shaking, held(strings, .09)]),
            (meadow, [tune(celesta, .55), figure(piano, "0:2 2:2 3:2 1:2", .34, pan=-.2, ring=4), slow, held(strings, .1)]),
            (bridge, [tune(flute, .6), picking, walking, held(strings, .11)]),
            (answer, [tune(piano, .95), tune(clarinet, .26, -1, .35), strumming, walking, shaking, sparkling]),
            (rest, [tune(kalimba, .75), picking, slow])]
    return Band(form, 92, swing=.18).loop.in_room(2, .3)


def cafe():
    """A bossa nova in C major."""
    opening = "E5:3 D5:1 -:1 B4:2 G4:1 | A4:1 B4:2 G4:3 -:2 | F5:3 E5:1 -:1 C5:2 A4:1 | B4:1 D5:2 G4:3 -:2 |"
    question = Section("Cmaj7 | Cmaj7 | Dm7 | G7 | Em7 | A7 | Dm7 | G7", opening + """
        -:1 G4:1 B4:1 D5:2 E5:2 D5:1 | C#5:3 A4:3 -:2 | -:1 F4:1 A4:1 C5:2 D5:2 C5:1 | B4:5 -:3""")
    answer = Section("Cmaj7 | Cmaj7 | Dm7 | G7 | Fmaj7 | Fm6 | Dm7 G7 | C6", opening + """
        -:1 A4:1 C5:1 E5:2 G5:2 E5:1 | D5:3 C5:3 Ab4:2 | A4:1 C5:2 D5:2 B4:2 D5:1 | C5:5 -:3""")
    bridge = Section("Gm7 | C7 | Fmaj7 | Fmaj7 | Am7 | D7 | Dm7 | Gsus G7", """
        D5:6 Bb4:1 D5:1 | E5:3 D5:3 C5:2 | A4:8 | -:5 G4:1 A4:1 C5:1 | E5:6 C5:1 E5:1 | F#5:3 E5:3 D5:2 | F5:3 D5:3 A4:2 | C5:4 B4:2 -:2""")
    vamp = Section("Fmaj7 | Em7 | Dm7 | Cmaj7 | Fmaj7 | Em7 | Dm7 | Gsus", """
        -:3 C5:1 E5:1 C5:1 A4:2 | B4:3 -:5 | -:3 A4:1 C5:1 A4:1 F4:2 | G4:3 -:5 | -:8 | -:3 D5:1 E5:1 G5:1 D5:2 | C5:3 A4:3 -:2 | -:8""")
    rhythm = [figure(guitar, "c:2 -:1 c:2 -:1 c:2 | -:2 c:2 -:1 c:2 -:1", .25, pan=-.35), figure(bass, "b:3 b:1 f:3 f:1", .42)]
    drums = [drum(shaker, "X:1 x:1 x:1 X:1 x:1 x:1 X:1 x:1", .2, .45), drum(block, "X:3 x:3 X:2 | -:2 x:3 X:3", .14, .25)]
    form = [(question, [tune(electric_piano, .75), *rhythm]), (answer, [tune(electric_piano, .75), *rhythm, *drums]),
            (bridge, [tune(flute, .52), *rhythm, *drums]), (answer, [tune(vibraphone, .62), *rhythm, *drums]),
            (vamp, [tune(guitar, 1), held(electric_piano, .17), rhythm[1], drums[0]]), (question, [tune(flute, .52), *rhythm, *drums]),
            (bridge, [tune(vibraphone, .62), *rhythm, *drums, held(strings, .08)]), (vamp, [tune(electric_piano, .8), *rhythm])]
    return Band(form, 116).loop.in_room(1.4, .24)


def mart():
    """An easy swing in C major."""
    opening = "G5:1 G5:1 -:1 A5:1 G5:2 E5:2 | C#5:1 D5:1 -:1 E5:3 -:2 | F5:1 F5:1 -:1 G5:1 F5:2 D5:2 | B4:1 C5:1 -:1 D5:3 -:2 |"
    question = Section("C6 | A7 | Dm7 | G7 | Em7 | Am7 | D7 | G7", opening + """
        G5:1 G5:1 -:1 A5:1 G5:2 E5:2 | C5:1 D5:1 -:1 E5:3 -:2 | F#5:1 E5:1 -:1 D5:1 C5:2 A4:2 | D5:4 -:4""")
    answer = Section("C6 | A7 | Dm7 | G7 | C7 | F6 Fm6 | C/G G7 | C6", opening + """
        G5:1 G5:1 -:1 A5:1 Bb5:2 G5:2 | A5:2 G5:1 F5:1 Ab5:2 G5:1 F5:1 | E5:1 G5:1 -:1 E5:1 D5:2 B4:2 | C5:4 -:4""")
    bridge = Section("F6 | F6 | C6 | C6 | E7 | Am7 | D7 | Gsus G7", """
        A5:3 F5:1 D5:2 C5:2 | D5:1 F5:3 -:4 | G5:3 E5:1 C5:2 A4:2 | C5:1 E5:3 -:4 |
        G#4:2 B4:2 E5:3 D5:1 | C5:2 E5:2 A5:4 | F#5:2 E5:2 D5:2 A4:2 | C5:4 B4:2 -:2""")
    browsing = Section("Fmaj7 | Em7 | Dm7 | Cmaj7 | Fmaj7 | Em7 A7 | Dm7 | G7", """
        -:5 C5:1 E5:2 | D5:2 B4:2 -:4 | -:5 A4:1 C5:2 | B4:2 G4:2 -:4 | -:8 | -:3 G5:1 E5:2 C#5:2 | D5:2 -:6 | -:8""")
    rhythm = [figure(bass, "b:2 -:2 f:2 -:2 | b:2 -:2 f:2 b:2", .52), figure(guitar, "-:2 c:1 -:3 c:1 -:1", .3, pan=-.35)]
    brushing = drum(brush, "x:2 X:1 x:1 x:2 X:1 x:1", .36, .4)
    form = [(question, [tune(marimba, .75), *rhythm]), (answer, [tune(marimba, .75), *rhythm, brushing]),
            (bridge, [tune(clarinet, .75, -1), *rhythm, brushing]), (answer, [tune(piano, .9), *rhythm, brushing]),
            (browsing, [tune(vibraphone, .55), rhythm[0], held(electric_piano, .17), brushing]),
            (bridge, [tune(vibraphone, .55), *rhythm, held(strings, .07)]), (answer, [tune(flute, .46), tune(marimba, .35, -1, .4), *rhythm, brushing]),
            (browsing, [tune(pizzicato, 1.05), *rhythm])]
    return Band(form, 112, swing=.3).loop.in_room(1.2, .2)


def restaurant():
    """A slow waltz in B flat major."""
    waltz = Section("Bb | Bbmaj7 | Gm7 | G7 | Cm7 | F7 | Bb | F7 | Bb | Bb7 | Eb | Ebm6 | Bb/F | Cm7 | F7 | Bb", """
        F4:2 Bb4:2 D5:2 | F5:5 D5:1 | F5:2 D5:2 Bb4:2 | B4:4 D5:2 | Eb5:3 D5:1 C5:2 | A4:2 C5:2 Eb5:2 | D5:6 | C5:4 -:2 |
        F4:2 Bb4:2 D5:2 | Ab5:5 F5:1 | G5:2 Eb5:2 Bb4:2 | C5:4 Eb5:2 | D5:3 F5:1 D5:2 | C5:2 G4:2 Bb4:2 | A4:4 C5:2 | Bb4:4 -:2""")
    minor = Section("Gm | Gm7 | Cm7 | Cm7 | F7 | F7 | Bbmaj7 | Ebmaj7 | Am7b5 | D7 | Gm | Gm7 | C7 | C7 | Fsus | F7", """
        D5:4 G5:2 | F5:1 G5:1 F5:2 D5:2 | Eb5:6 | -:2 G4:2 Bb4:2 | C5:4 F5:2 | Eb5:1 F5:1 Eb5:2 C5:2 | D5:6 | -:2 G4:2 Bb4:2 |
        C5:3 D5:1 Eb5:2 | D5:2 A4:2 C5:2 | Bb4:4 D5:2 | G5:4 F5:2 | E5:3 D5:1 C5:2 | G4:2 Bb4:2 D5:2 | C5:6 | -:6""")
    candle = Section("Ebmaj7 | Bb/D | Cm7 | Bb | Ebmaj7 | Bb/D | Cm7 | F7", "G5:4 D5:2 | F5:6 | -:2 Eb5:2 G4:2 | D5:6 | -:6 | -:2 Bb4:2 F5:2 | Eb5:6 | -:6")
    low = figure(bass, "b:4 -:2 | b:4 -:2", .45)
    turning, flowing = figure(guitar, "-:2 c:1.5 -:.5 c:1 -:1", .22, pan=-.35), figure(piano, "0:1 1:1 2:1 3:1 2:1 1:1", .27, pan=-.25, ring=3)
    form = [(waltz, [tune(accordion, .6), turning, low]), (minor, [tune(piano, .95), turning, low, held(strings, .07)]),
            (waltz, [tune(guitar, 1.1), flowing, low]), (candle, [tune(celesta, .5), held(strings, .13), low]),
            (minor, [tune(accordion, .55), flowing, low]), (candle, [tune(piano, .8), turning, low])]
    return Band(form, 104, eighths=6).loop.in_room(1.8, .3)


def word_sort():
    """On tiptoe in F major, with room to think."""
    opening = "A4:1 A4:1 -:1 Bb4:1 C5:2 -:2 | D5:1 C5:1 -:1 A4:1 F4:2 -:2 | D5:1 D5:1 -:1 E5:1 F5:2 -:2 |"
    question = Section("F | Dm7 | Bbmaj7 | C | F | Am7 | Gm7 | Csus C", opening + """
        G5:1 F5:1 -:1 E5:1 C5:2 -:2 | F5:1 F5:1 -:1 E5:1 C5:2 -:2 | E5:1 D5:1 -:1 C5:1 A4:2 -:2 | Bb4:1 Bb4:1 C5:1 D5:1 D5:2 Bb4:2 | C5:4 -:4""")
    answer = Section("F | Dm7 | Bbmaj7 | A7 | Dm7 | G7 | Gm7 C7 | F", opening + """
        E5:1 E5:1 -:1 D5:1 C#5:2 -:2 | D5:1 E5:1 -:1 F5:1 A5:2 -:2 | G5:1 F5:1 -:1 D5:1 B4:2 -:2 | Bb4:1 C5:1 D5:2 C5:1 Bb4:1 G4:2 | F4:4 -:4""")
    pondering = Section("Bbmaj7 | F/A | Gm7 | Dm7 | Ebmaj7 | Bb | Gm7 | Csus", """
        D5:6 F5:2 | C5:6 -:2 | Bb4:4 D5:2 G4:2 | A4:6 -:2 | G4:4 Bb4:2 D5:2 | F5:6 -:2 | D5:4 Bb4:4 | C5:4 -:4""")
    stepping = [figure(bass, "b:2 -:1 b:1 f:2 -:2", .48), figure(pizzicato, "-:1 0:1 2:1 -:1 -:1 1:1 2:1 0:1", .36, pan=-.35)]
    circling = figure(marimba, "0:1 2:1 1:1 3:1 0:1 2:1 3:1 1:1", .22, pan=-.3)
    ticking = [drum(block, "-:2 x:4 X:2", .22, .35), drum(shaker, "x:1 X:1 x:1 X:1 x:1 X:1 x:1 X:1", .22, .5)]
    form = [(question, [tune(kalimba, .62), *stepping]), (answer, [tune(kalimba, .62), *stepping, *ticking]),
            (pondering, [tune(clarinet, .45, -1), circling, stepping[0], ticking[1]]), (question, [tune(marimba, .7), *stepping, *ticking, held(strings, .07)]),
            (answer, [tune(piano, .9), *stepping, *ticking]), (pondering, [tune(flute, .42), circling, figure(bass, "b:8", .42), held(strings, .07)]),
            (answer, [figure(celesta, "-:4 2:2 3:2 | 1:4 -:4", .3, 1, .3), *stepping, ticking[1]])]
    return Band(form, 104).loop.in_room(1.5, .24)


def celebration():
    """A short march in F major, whose last chord comes as the title pops."""
    march = Section("F | Bb C7 | F | F", "C5:1 F5:1 A5:1 C6:2 A5:1 C6:2 | D6:1 C6:1 Bb5:1 A5:1 G5:1 A5:1 Bb5:1 E6:1 | F6:6 -:2 | A5:1 C6:1 F6:4 -:2")
    band = [tune(marimba, .7), tune(flute, .3, -1), figure(bass, "b:2 f:2 b:2 f:2", .5), figure(piano, "-:1 c:1 -:1 c:1 -:1 c:1 -:1 c:1", .3, pan=-.3),
            held(accordion, .08),
            drum(lambda: thump(130), "X:2 x:2 X:2 x:2", .5), drum(brush, "-:2 X:2 -:2 X:1 x:1", .4, .3), drum(cymbal, "X:8 | -:8", .15, -.3)]
    return Band([(march, band)], 126).loop.in_room(1.3, .2)
