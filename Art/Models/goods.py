"""Small things that stand on tables and shelves. They are larger than life, so that a finger finds them."""
from kit import *
from plants import bloom
from props import cup


def plate(radius):
    lathe([(radius * .6, 0), (radius, .05), (radius * .8, .04), (0, .03)], (0, 0, 0), "white", 12, glow=.5)


@prop
def coffee(paint):
    cup(paint, 9, scale=.19)
    return dict(strength=.3)


@prop
def cupcake():
    lathe([(.1, 0), (.15, .14)], (0, 0, 0), "straw", 8, glow=.3)
    lathe([(.17, .13), (.17, .2), (.1, .28), (0, .31)], (0, 0, 0), ("pink", "blossom"), 8, sharp=180, glow=.4)
    ball(.05, (0, 0, .34), "tomato", 6)
    return dict(strength=.2)


@prop
def croissant():
    plate(.24)
    for a, r in zip(spread(5, 10, 170), (.04, .07, .09, .07, .04)):
        ball((r * 1.1, r * .9, r), polar(.12, a, .04 + r * .8) - Vector((0, .06, 0)), (darker("straw", .5), "gold"), 6, turn=a, glow=.3)
    return dict(strength=.2)


@prop
def cake(sponge, icing):
    lathe([(.16, 0), (.05, .04), (.05, .12), (.34, .15), (0, .15)], (0, 0, 0), "white", 12, glow=.5)
    for z, top, paint in ((.15, .24, sponge), (.24, .28, "white"), (.28, .36, sponge)):
        lathe([(.27, z), (.27, top)], (0, 0, 0), paint, 12, glow=.4)
    lathe([(.29, .34), (.28, .42), (0, .44)], (0, 0, 0), icing, 12, glow=.4)
    for a in around(5):
        ball(.05, polar(.18, a, .46), "tomato", 6, glow=.3)
    return dict(strength=.2)


@prop
def bread():
    ball((.3, .16, .14), (0, 0, .1), ("straw", "wood"), 9, glow=.4)
    for x in (-.13, 0, .13):
        ball((.028, .1, .03), (x, -.02, .22 - abs(x) * .12), "cream", 5, turn=-20, glow=.6)
    return dict(strength=.2)


@prop
def teapot():
    ball((.21, .21, .18), (0, 0, .17), "coral", 10, glow=.3)
    ball(.045, (0, 0, .38), "white", 6)
    tube([(.16, 0, .12), (.28, 0, .2), (.33, 0, .32)], [.06, .04, .03], "coral", sides=5)
    ring(.1, .025, (-.23, 0, .2), "white", 8, sides=4, tilt=90)
    return dict(strength=.2)


@prop
def jar(paint):
    lathe([(.14, 0), (.17, .05), (.17, .28), (.12, .34)], (0, 0, 0), paint, 8, glow=.3)
    lathe([(.15, .32), (.15, .4), (0, .41)], (0, 0, 0), "white", 8, glow=.4)
    panel(rounded([(-.09, 0), (.09, 0), (.09, .16), (-.09, .16)], 1), (0, -.165, .08), "cream", glow=.6)
    return dict(strength=.2)


@prop
def bottle(paint, cap):
    lathe([(.11, 0), (.12, .3), (.05, .42), (.05, .52)], (0, 0, 0), paint, 8, glow=.45)
    lathe([(.06, .5), (.06, .57), (0, .57)], (0, 0, 0), cap, 6)
    lathe([(.122, .1), (.126, .24)], (0, 0, 0), cap, 8, glow=.4)
    return dict(strength=.2)


@prop
def cereal(paint):
    box((.38, .18, .54), (0, 0, 0), paint, .02, glow=.3)
    panel([polar(.13, a) for a in around(10)], (0, -.095, .22), "white", glow=.6)
    panel([polar(.07, a) for a in around(6)], (0, -.1, .22), "gold", glow=.6)
    box((.26, .01, .05), (0, -.095, .42), "white", glow=.6)
    return dict(strength=.2)


@prop
def cheese():
    lathe([(.24, 0), (.27, .04), (.27, .18), (.24, .22), (0, .22)], (0, 0, 0), "gold", 10, glow=.4)
    for a, r in ((0, .1), (130, .15), (250, .13)):
        flat([polar(.04, b) for b in around(6)], "orange", polar(r, a, .225), glow=.4)
    return dict(strength=.2)


@prop
def eggs():
    lathe([(.18, 0), (.27, .14), (.23, .14), (0, .1)], (0, 0, 0), "straw", 9)
    for a in around(4):
        ball((.085, .085, .11), polar(.11, a, .19), "white", 6, glow=.5)
    return dict(strength=.2)


@prop
def watermelon():
    for i, a in enumerate(around(12)):
        rows = [[polar(.26 * cos(t), b, .34 * sin(t)) for b in (a, a + 30)] for t in spread(7, -pi / 2, pi / 2)]
        sheet(rows, "moss" if i % 2 else "grass", (0, 0, .25), roll=90, sharp=180, normal=lambda p: p.copy(), glow=.3)
    return dict(strength=.2)


@prop
def paella():
    lathe([(.22, 0), (.29, .08), (.26, .08)], (0, 0, 0), "navy", 12)
    ball((.265, .265, .05), (0, 0, .06), "gold", 10, glow=.5)
    for a in around(5):
        ball((.06, .035, .03), polar(.15, a, .11), "coral", 5, turn=a + 60)
        ball(.025, polar(.1, a + 36, .115), "leaf", 4)
    return dict(strength=.2)


@prop
def pizza():
    ring(.25, .04, (0, 0, .04), "straw", 12, sides=4)
    flat([polar(.25, a, .05) for a in around(12)], "butter", glow=.5)
    for a in around(5):
        flat([polar(.05, b) for b in around(6)], "tomato", polar(.14, a, .056), glow=.4)
    return dict(strength=.2)


@prop
def soup():
    lathe([(.1, 0), (.22, .1), (.24, .2), (.21, .2), (.2, .15)], (0, 0, 0), "blue", 10, glow=.3)
    flat([polar(.21, a, .16) for a in around(10)], "orange", glow=.6)
    tube([(0, 0, .15), (.25, .1, .32)], .02, "white", sides=4)
    return dict(strength=.2)


@prop
def fish():
    plate(.3)
    ball((.17, .09, .05), (-.04, 0, .08), "glass", 8, glow=.4)
    flat([(.1, 0, .09), (.23, -.09, .09), (.23, .09, .09)], "blue", glow=.4)
    ball(.018, (-.14, -.01, .12), "ink", 4)
    ball((.06, .04, .03), (0, -.16, .06), "gold", 5)
    return dict(strength=.2)


@prop
def candle():
    lathe([(.13, 0), (.04, .06), (.08, .14), (0, .14)], (0, 0, 0), "gold", 7)
    lathe([(.05, .14), (.05, .4), (0, .4)], (0, 0, 0), "white", 6, glow=.6)
    with piece("Flame", 0, 0, .4):
        lathe([(0, 0), (.055, .06), (0, .2)], (0, 0, 0), ("orange", "lamp"), 6, sharp=180, glow=1)
    return dict(strength=.2)


@prop
def cooking_pot():
    lathe([(.26, 0), (.3, .06), (.3, .36)], (0, 0, 0), "tomato", 10, glow=.3)
    for x in (-.34, .34):
        ring(.07, .025, (x, 0, .27), "cocoa", 6, sides=4)
    with piece("Lid", 0, 0, .36):
        lathe([(.32, 0), (.2, .08), (0, .1)], (0, 0, 0), "silver", 10, glow=.4)
        ball(.05, (0, 0, .13), "cocoa", 6)
    return dict(strength=.2)


@prop
def vase():
    lathe([(.08, 0), (.14, .12), (.06, .28), (.08, .32)], (0, 0, 0), "blue", 8, sharp=180, glow=.3)
    for a, paint in zip(around(3, -90), ("pink", "gold", "white")):
        top = polar(.12, a, .52 + (a > 0) * .07)
        tube([(0, 0, .3), top], .015, "leaf", sides=3)
        bloom(top, paint, .12, tilt=55)
    return dict(strength=.2)


@prop
def books():
    for i, paint in enumerate(("teal", "coral", "gold")):
        with at(0, 0, i * .11, turn=dice.uniform(-16, 16)):
            box((.46, .34, .11), (0, 0, 0), paint, .015, glow=.3)
            box((.42, .34, .06), (.03, -.012, .025), "white", 0, glow=.5)
    return dict(strength=.2)


@prop
def hat(paint, band):
    lathe([(0, 0), (.36, 0), (.37, .03), (.2, .07), (.18, .22), (.1, .28), (0, .29)], (0, 0, 0), paint, 12, glow=.3)
    lathe([(.207, .07), (.198, .14)], (0, 0, 0), band, 12, glow=.3)
    bloom((.1, -.2, .14), "white", .08, tilt=70)
    return dict(strength=.2)


@prop
def shoes(paint):
    for x in (-.13, .13):
        ball((.11, .21, .1), (x, -.04, .09), paint, 8, glow=.3)
        lathe([(.09, .08), (.09, .24), (.07, .24), (0, .2)], (x, .07, 0), paint, 7)
        ball((.12, .23, .035), (x, -.04, .03), "white", 8, glow=.5)
    return dict(strength=.2)


@prop
def sweaters(*paints):
    for i, paint in enumerate(paints):
        box((.5, .42, .13), (0, 0, i * .125), paint, .045, turn=dice.uniform(-9, 9), glow=.3)
    ring(.08, .025, (0, .08, len(paints) * .125), "white", 8, sides=4)
    return dict(strength=.2)


@prop
def handbag(paint):
    slab([(-.24, 0), (.24, 0), (.19, .32), (-.19, .32)], .18, (0, 0, 0), paint, .04, glow=.3)
    ring(.13, .025, (0, 0, .32), "bark", 7, (0, 180), 4, tilt=90)
    ball(.04, (0, -.1, .22), "gold", 6)
    return dict(strength=.2)
