"""The models of the town's activities: things to read, gems, the flashcard stage and the word-sort yard."""
from furniture import television_set
from ground import turf
from kit import *
from layout import Place
from plants import greens
from plots import chequer, rim
from props import star

YARD = 7, 10  # the width and depth inside its walls


def writing(width, *heights, paint="bark"):
    """Lines of words, centred and a little off the paper."""
    for z in heights:
        end = width / 2 - dice.uniform(0, width * .2)
        x = -width / 2
        while x < end - .04:
            word = min(dice.uniform(.09, .2), end - x)
            panel([(x, z), (x + word, z), (x + word, z + .035), (x, z + .035)], (0, 0, 0), paint, glow=.5)
            x += word + .035


@prop
def note():
    """On a board, for the sake of its back."""
    box((.11, .09, .62), (0, .1, 0), ("bark", "wood"))
    with at(0, -.04, .38, tilt=-16, roll=-3):
        box((.78, .07, .82), (0, .02, 0), vary("wood"), .03, grid=.3)
        box((.66, .08, .7), (0, .01, .06), "straw", .02)
        curl = [(.1, -.13), (.16, -.075), (.26, -.05), (.5, -.045), (.74, -.045)]
        sheet([[(x, y, z) for x in (-.27, .27)] for z, y in curl], "butter", glow=.6)
        sheet([[(x, y + .004, z) for x in (.27, -.27)] for z, y in curl], "gold", glow=.3)
        with at(0, -.053, 0):
            writing(.3, .56, paint="brick")
            writing(.42, .45, .36, .27)
        lathe([(.028, 0), (.028, .05), (.055, .06), (.05, .09), (0, .1)], (0, -.04, .69), "tomato", 8, tilt=90, glow=.3)
    greens((-.2, -.02, .04), .12, "white", "white")
    greens((.17, .02, .03), .1, "pink")
    return dict(strength=.3)


@prop
def reading_sign():
    for x in (-.5, .5):
        box((.11, .11, 1.22), (x, .05, 0), ("bark", "wood"), .025)
    with at(0, -.02, .38, tilt=-5):
        box((1.14, .1, .76), (0, 0, 0), "wood", .035, grid=.4)
        box((.96, .12, .58), (0, 0, .09), "white", .01, glow=.5)
        with at(0, -.066, 0):
            panel(heart(.055), (0, 0, .59), "tomato", glow=.5)
            writing(.5, .47, paint="tomato")
            writing(.76, .37, .28, .19)
        for x in (-.52, .52):
            for z in (.05, .71):
                ball(.025, (x, -.055, z), "cocoa", 5)
    for side in (0, 180):
        with at(0, .05, 1.36, turn=side, tilt=34):
            for x in spread(5, -.56, .56):
                box((.27, .3, .06), (x, -.13, -.03), vary("coral", .2), .02)
    greens((-.52, -.1, .06), .15, "gold", "white")
    greens((.48, -.1, .05), .13, "pink", "white")
    return dict(strength=.35)


@prop
def letter():
    """An airmail envelope that leans on a stump."""
    lathe([(.4, 0), (.33, .07), (.3, .26), (.32, .3)], (0, .08, 0), ("bark", "wood"), 11)
    lathe([(.32, .3), (.23, .31), (0, .31)], (0, .08, 0), lambda p: "wood" if p.xy.length > .3 else "straw", 11)
    greens((-.36, -.06, .05), .14, "gold", "white")
    greens((.36, .02, .04), .11, "blossom")
    with at(0, -.1, .3, tilt=-18, roll=4):
        box((.86, .07, .56), (0, 0, 0), "white", .02, glow=.4)
        for i, x in enumerate(spread(9, -.36, .36)):
            for z in (.02, .5):
                slab([(x - .04, z), (x + .02, z), (x + .04, z + .04), (x - .02, z + .04)], .08, (0, 0, 0), "blue" if i % 2 else "tomato", glow=.4)
        slab([(-.37, .08), (.37, .08), (0, .33)], .09, (0, 0, 0), "cream", glow=.3)
        slab([(-.38, .49), (-.05, .2), (.05, .2), (.38, .49)], .115, (0, 0, 0), "blossom", .01, glow=.4)
        lathe([(.1, 0), (.1, .02), (.08, .035), (0, .035)], (0, -.055, .24), "tomato", 12, tilt=90, glow=.3)
        panel(heart(.05), (0, -.093, .24), "pink", glow=.5)
    return dict(strength=.35)


def jewel(size, pos, flat=1):
    with at(*pos, scale=(size, size * flat, size)):
        lathe([(0, -1), (1, .25)], (0, 0, 0), ("blue", "water"), 6, sharp=5, glow=.5)
        lathe([(1, .25), (.6, .75), (0, .75)], (0, 0, 0), ("water", "foam"), 6, sharp=5, glow=.6)


@prop
def gem():
    """Neighbouring facets differ in color, or it would be a blue pebble from the overview."""
    with at(scale=.3):
        for i, a in enumerate(around(8)):
            left, right = polar(1, a, .3), polar(1, a + 45, .3)
            flat([(0, 0, -1.1), right, left], ("blue", "water")[i % 2], glow=.5)
            flat([left, right, polar(.55, a + 45, .72), polar(.55, a, .72)], ("foam", "water")[i % 2], glow=.7)
        flat([polar(.55, a, .72) for a in around(8)], "white", glow=1)
    return dict(strength=0, floor=False)


@prop
def gem_box():
    """Every side is a piece with its pivot at its lower edge, so that the box can fall open."""
    with piece("Bottom"):
        box((.9, .9, .08), (0, 0, 0), "navy")
    for name, turn in (("Front", 0), ("Right", 90), ("Back", 180), ("Left", 270)):
        with at(turn=turn), piece(name, 0, -.45):
            box((.92, .08, .8), (0, .02, 0), "iris", .02, grid=.25, glow=.4)
            for x in (-.42, .42):
                box((.13, .12, .8), (x, .01, 0), "gold", .025, glow=.4)
            jewel(.22, (0, -.02, .42), flat=.4)
    with piece("Lid", 0, 0, .78):
        box((1.06, 1.06, .2), (0, 0, 0), lighter("iris", .2), .05, glow=.4)
        for turn in (0, 90):
            box((1.09, .2, .22), (0, 0, -.005), "gold", .03, turn=turn, glow=.4)
        for side in (-1, 1):
            ring(.15, .06, (side * .17, 0, .33), "gold", 9, tilt=90, roll=side * -25, scale=(1.2, .85, 1.4), glow=.4)
        ball(.1, (0, 0, .26), "orange", glow=.4)
    return dict(strength=0, floor=False)


def television():
    nodes(television_set(), "Television")
    with Model("Screen") as screen:
        panel([(-.75, -.5), (.75, -.5), (.75, .5), (-.75, .5)], (0, 0, 0), "white", glow=1)
    mesh = screen.mesh("Screen")
    for item, loop in zip(mesh.uv_layers.new().data, mesh.loops):
        item.uv = [float(c > 0) for c in screen.points[loop.vertex_index].xz]
    node("Screen", mesh, matrix((-.14, -.44, 1.59)))


@prop
def flashcard_stage():
    """A little theatre that pops up in the town, around whoever stands at the origin."""
    lathe([(1.55, 0), (1.55, .06), (1.5, .09), (1.36, .09), (1.34, .04)], (0, 0, 0), "coral", 32, glow=.4)
    lathe([(1.36, .04), (.7, .04), (0, .04)], (0, 0, 0), lambda p: mix("cream", "straw", p.xy.length / 1.4), 32, glow=.4)
    for a in spread(7, 210, 330):
        ball(.075, polar(1.45, a, .13), "lamp", glow=1)

    def top(a):
        return 2.35 + .5 * sin(radians((a - 20) * 180 / 140))

    def fold(a):
        return sin(radians(a * 26))

    angles = spread(81, 160, 20)
    rows = [[polar(1.42 + .05 * fold(a), a, part * top(a)) for a in angles] for part in (0, .3, .65, 1)]
    for side in (rows, rows[::-1]):
        sheet(side, lambda p: mix(mix("teal", "water", p.z / 3), "pine", .2 + 3.6 * (p.xy.length - 1.42)), sharp=180, glow=.7)
    for i, a in enumerate(spread(15, 24, 156)):
        ball(.17, polar(1.38, a, top(a)), ("coral", "white")[i % 2], glow=.5)
    for a in (20, 160):
        lathe([(.12, 0), (.12, .2), (.07, .26), (.07, 2.45)], polar(1.42, a, 0), "coral", 10, glow=.4)
        ball(.14, polar(1.42, a, 2.55), "lamp", glow=1)
    for x, z, size in ((-.95, 1.9, .15), (-.5, 2.3, .11), (.1, 2.38, .16), (.65, 2.2, .12), (1, 1.6, .14), (-1, 1.05, .1), (.95, .75, .1)):
        slab(star(size), .04, (x, sqrt(1.28 ** 2 - x * x) - .05, z), "butter", roll=x * 25, glow=.9)
    return dict(strength=0, floor=False, material="Ground")


@prop
def card(back):
    outline = rounded([(x, z) for x, z in ((-.45, -.6), (0, -.6), (.45, -.6), (.45, 0), (.45, .6), (0, .6), (-.45, .6), (-.45, 0))], 3)
    slab(outline, .025, (0, 0, 0), "white", glow=.8)
    with at(turn=180):
        panel(outline, (0, -.016, 0), back, scale=.88, glow=.7)
        panel(star(.22), (0, -.02, 0), "butter", glow=.8)
    return dict(strength=0, floor=False)


@prop
def yard():
    width, depth = YARD
    sheet([[(x, y, -.02) for x in spread(41, -30, 30)] for y in spread(41, -25, 35)], turf)
    chequer(width, depth, 1, 0, lambda i, j: vary("paving" if (i + j) % 2 else "cream", .06))
    for length in rim(width + .4, depth + .4):
        count = round(length / .9)
        for layer in range(2):
            for x in spread(count - layer, *(side * (length - length / count * (1 + layer)) / 2 for side in (-1, 1))):
                box((length / count - .03, .42, .32), (x, 0, layer * .32), vary("white" if layer else "peach", .16), glow=.3)
        box((.6, .6, .85), (length / 2, 0, 0), "cream", glow=.3)
        ball(.22, (length / 2, 0, 1.02), "coral", 10)
    return dict(strength=.4, floor=False, material="Ground")


@prop
def sorting_bin():
    """A low tray that words are dropped into."""
    box((5, 2.4, .06), (0, 0, 0), "mint", 0, glow=.7)
    for length in rim(5, 2.4):
        box((length + .2, .2, .26), (0, 0, 0), "teal", .05, glow=.3)
    flat([(x, y, .07) for x, y in star(.7)], "white", glow=.6)
    return dict(strength=.3)


@prop
def topic_sign():
    """Its board is blank: the scene writes the topic on it."""
    for x in (-1.7, 1.7):
        box((.2, .2, 1.7), (x, .3, 0), "bark")
    with at(0, -.1, 1.2, tilt=-25):
        box((4.4, .16, 1.4), (0, 0, 0), "coral", .06, glow=.3)
        box((4.1, .18, 1.1), (0, 0, .15), "white", 0, glow=.8)
    return dict(strength=.2)


def word_sort():
    """The yard in a garden. Its unseen walls are so thick and high that a word which is dropped into one is pushed back in."""
    width, depth = YARD
    place = Place("Yard")
    place.put("Yard", name="Ground")
    place.put("SortingBin", 0, depth / 2 - 1.45, name="Bin")
    place.put("TopicSign", 0, depth / 2 + .9, name="Sign")
    place.group("SpawnPoint", 0, -1.7, 3)
    blocks, plants = place.group("Blocks"), place.group("Plants")
    blocks.block("Ground", 0, 0, 80, 80, 1, -1)
    for side in (-1, 1):
        blocks.block("Obstacle", side * (width / 2 + 20), 0, 40, 80, 80, -40)
        blocks.block("Obstacle", 0, side * (depth / 2 + 20), 80, 40, 80, -40)
        for kind, x, y, scale in (("BlossomTree" if side < 0 else "AppleTree", 4.6, 8.2, 1), ("Fir", 1.6, 10.5, 1.1), ("BushPink", 2.9, 6.3, 1),
                                  ("WoodTree", 8.5, 7, 1.1), ("WoodTreeGold", 6.5, 12.5, 1.2), ("WoodTree", 2.6, 14.5, 1.3),
                                  ("BushWhite", 5, 2.6, 1), ("Tulips", 4.7, .2, 1.1), ("BushGold", 5.1, -2.6, 1), ("Daisies", 4.6, -4.6, 1),
                                  ("TulipsLilac", 2.9, -6.3, 1), ("Buttercups", 1, -6.6, 1), ("BushWhite", 2.2, -8.2, .9),
                                  ("Fir", 8, 1, 1), ("Sunflowers", 7.4, -3.6, 1), ("WoodTree", 11.5, 3, 1.2)):
            plants.put(kind, side * x, y + side * .2, side * 12, scale)
    blocks.block("Obstacle", 0, depth / 2 - 2.65, 5.2, .1, 80, -40)  # no word is pushed into the bin by others
    return place


@prop
def word_token():
    box((1.75, .8, .36), (0, 0, -.18), "white", .1, glow=.5)
    return dict(strength=0, floor=False)
