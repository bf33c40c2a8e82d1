"""The plinths of the buildings that unlock, and what lies on them until they do."""
from ground import flagstone, turf
from kit import *

TOP = .16  # of a plinth


@prop
def plot_sign():
    for x in (-.5, .5):
        box((.13, .13, 1.2), (x, .1, 0), "bark")
    with at(0, 0, .7, tilt=-12):
        box((1.5, .12, 1.1), (0, 0, 0), "wood", .04)
        box((1.3, .14, .9), (0, 0, .1), "blue", 0)
        panel([(-.28, 0), (.28, 0), (.28, .34), (.42, .34), (0, .68), (-.42, .34), (-.28, .34)], (0, -.08, .22), "white", glow=.5)
        panel(arch(.18, .28), (0, -.09, .22), "blue")


@prop
def timber():
    for layer, count in enumerate((3, 3, 2)):
        for y in spread(count, -.15 * count + .15, .15 * count - .15):
            box((1.6, .27, .14), (dice.uniform(-.1, .1), y, layer * .15), vary("straw", .25), turn=dice.uniform(-4, 4))


@prop
def bricks():
    for x, y, z in ((-.24, 0, 0), (.24, 0, 0), (0, .28, 0), (0, .04, .2), (.55, -.4, 0)):
        box((.45, .25, .19), (x, y, z), vary("brick", .2), turn=dice.uniform(-14, 14))


def rim(width, depth):
    """The four edges, each as a frame in which it runs along x, with its length."""
    for turn, length, away in ((0, width, depth), (90, depth, width), (180, width, depth), (270, depth, width)):
        with at(turn=turn), at(0, -away / 2):
            yield length


def chequer(width, depth, size, z, paint, gap=0):
    columns, rows = round(width / size), round(depth / size)
    w, d = width / columns, depth / rows
    for i in range(columns):
        for j in range(rows):
            corners = [(gap, gap), (w - gap, gap), (w - gap, d - gap), (gap, d - gap)]
            flat([(i * w + x - width / 2, j * d + y - depth / 2, z) for x, y in corners], paint(i, j))


def border(width, depth):
    for length in rim(width, depth):
        count = round(length / .95)
        for x in spread(count, (length / count - length) / 2, (length - length / count) / 2):
            box((length / count - .03, .34, TOP + .08), (x + .17, 0, 0), vary("cream", .16))


@prop
def plinth(width, depth, first, second):
    border(width, depth)
    chequer(width, depth, .8, TOP, lambda i, j: vary(first if (i + j) % 2 else second, .06))
    return dict(strength=.2, material="Ground")


@prop
def park_plinth(width, depth):
    """A lawn with a path through it, and soft ground under the playthings."""
    border(width, depth)
    sheet([[(x, y, TOP) for x in spread(11, -width / 2, width / 2)] for y in spread(9, -depth / 2, depth / 2)], turf)
    for outline, paint in (([(-4.9, -2.6), (-1, -2.6), (-1.6, .4), (-1.2, 3.6), (-4.9, 3.7)], "butter"),
                           ([(1.4, -3.4), (5, -3.3), (5, -1.1), (1.5, -1.3)], "rose")):
        edge = rounded(outline, 3)
        flat([(*p, TOP + .008) for p in edge], lighter(paint, .35))
        tube([(*p, TOP - .03) for p in edge + edge[:1]], .055, "white", sides=4, glow=.5)
    for y in spread(11, .65 - depth / 2, depth / 2 - .65):
        flagstone((.1 - .35 * sin(y * .6 + 1.6), y, TOP), 1.05, .52, vary("cream", .1), dice.uniform(-9, 9))
    return dict(strength=0, material="Ground")


@prop
def plot_grass(width, depth):
    chequer(width - .3, depth - .3, .9, TOP + .03, lambda i, j: mix("grass", "lime", .7 if (i + j) % 2 else .4))
    return dict(strength=0, material="Ground")


@prop
def plot_ropes(width, depth):
    for length in rim(width - .8, depth - .8):
        posts = spread(max(round(length / 2.6), 1) + 1, -length / 2, length / 2)
        for left, right in zip(posts, posts[1:]):
            box((.13, .13, .75), (left, 0, 0), "white", glow=.3)
            ball(.11, (left, 0, .8), "coral", 7)
            rope = [Vector((left + (right - left) * t, 0, .68 - .7 * t * (1 - t))) for t in spread(7, 0, 1)]
            tube(rope, .025, "butter", sides=4, glow=.4)
            for i in (1, 3, 5):
                slab([(-.14, 0), (0, -.3), (.14, 0)], .01, rope[i], ("gold", "coral", "teal")[i // 2], glow=.6)
    return dict(strength=.3)


@prop
def wheelbarrow():
    lathe([(0, .35), (.42, .35), (.62, .72), (.56, .72), (0, .68)], (0, 0, 0), "teal", 4, scale=(1.3, 1, 1), sharp=40)
    ball((.45, .33, .2), (0, 0, .7), "sand")
    ring(.17, .07, (.62, 0, .24), "cocoa", 10, tilt=90)
    ball((.13, .05, .13), (.62, 0, .24), "gold", 6)
    for y in (-.25, .25):
        tube([(.62, y * .3, .24), (-.4, y, .38), (-1.05, y, .62)], .04, "wood", sides=4)
        tube([(-.35, y, .38), (-.42, y, 0)], .04, "wood", sides=4)
    return dict(strength=.4)


@prop
def cone():
    box((.5, .5, .07), (0, 0, 0), "orange", .02)
    for (r, z), (s, top), paint in (((.2, .07), (.15, .28), "orange"), ((.15, .28), (.11, .44), "white"), ((.11, .44), (.05, .68), "orange")):
        lathe([(r, z), (s, top), (0, top)], (0, 0, 0), paint, 9, glow=.3)
    return dict(strength=.3)
