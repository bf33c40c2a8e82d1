"""What the learner can buy, carry and give. These are only ever photographed, so they need not spare triangles.

An item is a function of its descriptors. The first value of each is what is shown when none is named.
"""
from body import bow_tie, daisy, star
from cast import fish as swimming_fish
from cast import guitar as upright_guitar
from kit import *

ITEMS = {}
COLOURS = dict(red="tomato", blue="blue", yellow="gold", green="leaf")
SIZES, EITHER = ("large", "small"), ("with", "without")
CRUST = mix("wood", "orange", .35), mix("straw", "gold", .4)


def item(pitch=28, key=None, **descriptors):
    """`pitch` is how steeply the camera looks down. "size" is not passed on: a small one is photographed from farther away."""
    def listed(build):
        ITEMS[key or build.__name__] = build, descriptors, pitch
        return build
    return listed


def turned(profile, paint, pos=(0, 0, 0), **more):
    lathe(profile, pos, paint, 40, **more)


def orb(radii, pos, paint, **more):
    ball(radii, pos, paint, 22, **more)


def disc(radius, z, paint, thickness=.06, **more):
    edge = [(radius - thickness / 2 + polar(thickness / 2, a).x, z + thickness / 2 + polar(thickness / 2, a).y) for a in spread(5, -90, 90)]
    turned([(0, z), *edge, (radius * .6, z + thickness), (0, z + thickness)], paint, sharp=180, **more)


def sausage(path, radius, paint, **more):
    tube(path, radius, paint, sides=12, **more)
    for end in (path[0], path[-1]):
        ball(radius, end, paint, 12, **more)


def plate(paint="sky", radius=1):
    with at(scale=radius):
        turned([(0, -.1), (.6, -.1), (.98, .04), (1, .08), (.96, .1), (.86, .07)], paint, sharp=180)
        turned([(.86, .07), (.7, .01), (.5, 0), (.25, 0), (0, 0)], "white", sharp=180, glow=.25)


def bowl(paint):
    turned([(0, 0), (.42, 0), (.44, .08), (.72, .22), (.93, .48), (1, .72), (.97, .77), (.92, .72)], paint, sharp=180)
    turned([(.92, .72), (.86, .5), (0, .3)], "white", glow=.3)


def sprinkled(count, radius):
    """Places spread evenly over a disc."""
    return [polar(radius * sqrt((i + .5) / count), i * 137.5) for i in range(count)]


def leaf(pos, size, paint="leaf", **pose):
    with at(*pos, scale=size, **pose):
        rows = [[(t, side * .3 * sin(pi * t) ** .8, .2 * sin(pi * t) + abs(side) * .08 * sin(pi * t)) for side in (1, 0, -1)] for t in spread(9, 0, .9999)]
        sheet(rows, lambda p: mix(paint, "lime", p.x * .6), sharp=180, glow=.45)


def steam(z):
    for x, height in ((-.2, .55), (.18, .72)):
        tube([(x + .07 * sin(t * 7), .1, z + t * height) for t in spread(16, 0, 1)], [.06 * sin(t) ** .6 for t in spread(16, 0, 3.1415)],
             mix("silver", "peach", .3), sides=8, glow=.7)


def cup(paint, drink):
    plate(paint, .95)
    turned([(.3, 0), (.36, .06), (.55, .25), (.66, .55), (.68, .85), (.65, .89), (.61, .85)], paint, sharp=180)
    turned([(.61, .85), (.6, .7)], "white", glow=.5)
    turned([(.61, .77), (.3, .77), (0, .77)], drink, glow=.55)
    ring(.22, .065, (.74, 0, .53), paint, 24, sides=10, tilt=90)


def citrus_slice(pos, paint, radius=.3, **pose):
    with at(*pos, scale=radius, **pose):
        disc(1, 0, paint, .2)
        flat([polar(.88, a, .205) for a in around(24)], "cream", glow=.6)
        for a in around(8):
            flat([polar(.1, a + 22, .215), *(polar(.78, b, .215) for b in spread(4, a + 4, a + 41))], lighter(paint, .15), glow=.6)


def strawberry(pos, size):
    with at(*pos, scale=size):
        turned([(0, 0), (.7, .1), (.95, .55), (.7, 1.25), (.3, 1.7), (0, 1.8)], "tomato", sharp=180)
        for a, z, r in [(a, .6, .94) for a in around(8)] + [(a, 1.15, .74) for a in around(7, 20)]:
            ball(.08, polar(r, a, z), "butter", 5)


def label(radius, low, high, paint):
    turned([(radius - .02, low), (radius, low + .01), (radius, high - .01), (radius - .02, high)], paint)


# The cafe

@item(34, size=SIZES, milk=EITHER[::-1])
def coffee(milk):
    cup("teal", mix("wood", "straw", .55) if milk == "with" else darker("cocoa", .3))
    if milk == "with":
        flat([(x, y, .78) for x, y in heart(.34, 40)], "white", glow=.7)
        with at(-.85, -.55, -.05, scale=.62):
            turned([(0, 0), (.36, 0), (.46, .25), (.3, .7), (.36, .92), (.31, .92), (.28, .8), (0, .8)], "white", sharp=180, glow=.25)
            label(.46, .2, .32, "blue")
            ring(.2, .05, (-.42, 0, .52), "blue", 18, tilt=90)
    steam(1.05)


@item(34, lemon=EITHER[::-1])
def tea(lemon):
    cup("pink", mix("orange", "brick", .4))
    tube([(0, -.45, .78), (.03, -.62, .91), (.05, -.72, .8), (.06, -.72, .55)], .014, "white")
    box((.24, .03, .28), (.06, -.71, .3), "leaf", .01)
    if lemon == "with":
        citrus_slice((-.6, -.1, .98), "gold", .36, tilt=70)
    steam(1.05)


@item(22, size=SIZES)
def hot_chocolate():
    turned([(0, 0), (.5, 0), (.58, .08), (.6, .6), (.6, 1.1), (.56, 1.14), (.52, 1.1), (.52, 1)], "coral", sharp=180)
    patch((.2, .2), (0, .55), "cream")
    ring(.28, .08, (.68, 0, .58), "coral", 24, sides=10, tilt=90)
    turned([(.53, 1.05), (0, 1.05)], "cocoa", glow=.5)
    clay([(.17, polar(.18, a, 1.14)) for a in around(6)] + [(.16, (0, 0, 1.3)), (.07, (0, 0, 1.46))], "white", 1500, glow=.3)
    box((.2, .08, .6), (-.3, .12, 1), "cocoa", .02, roll=-22)


@item(16, flavor=("orange", "apple"), size=SIZES)
def juice(flavor):
    paint = {"orange": "orange", "apple": "lime"}[flavor]
    turned([(0, 0), (.38, 0), (.41, .04), (.42, .13)], mix("foam", "glass", .5))
    turned([(.42, .13), (.47, .6), (.52, 1.15), (0, 1.15)], (paint, mix(paint, "gold", .5)), glow=.35)
    turned([(.52, 1.15), (.54, 1.36), (.51, 1.37), (.49, 1.16)], mix("foam", "glass", .4), glow=.4)
    patch((.04, .33), (-.25, .68), lighter(paint, .7), square=.6, roll=-4)
    sausage([(.1, 0, 1.1), (.22, 0, 1.75), (.28, 0, 1.85), (.58, 0, 1.95)], .045, "coral")
    if flavor == "orange":
        citrus_slice((-.52, -.18, 1.36), "orange", .33, tilt=80)
    else:
        with at(-.6, -.45, .3, scale=.36):
            apple("green")


@item(42)
def croissant():
    for a in spread(9, -12, 192):
        fat = .13 + .27 * cos(radians(a - 90) * .8) ** 1.5
        orb((fat, .14 + fat * .25, fat * .9), polar(.62, a, fat * .5), CRUST, turn=a)


@item(26, flavor=("strawberry", "chocolate"))
def cake(flavor):
    sponge, icing = {"strawberry": ("butter", "pink"), "chocolate": ("bark", "cocoa")}[flavor]
    plate("lilac")
    wedge = [(-.85, 0), *((polar(1.5, a).x - .85, polar(1.5, a).y) for a in spread(6, -22, 22))]
    with at(turn=22):
        for z, thick, paint in ((.1, .2, sponge), (.25, .1, "white"), (.4, .2, sponge), (.54, .08, "white"), (.66, .16, icing)):
            slab(wedge, thick, (0, 0, z), paint, .02, tilt=90, glow=.3)
        for y in (-.34, 0, .34):
            orb((.15, .16, .12), (.46, y, .78), "white")
        if flavor == "strawberry":
            strawberry((.08, 0, .73), .2)
        else:
            box((.26, .07, .36), (.1, 0, .72), "bark", .02, roll=-15, turn=-30)


@item(30)
def sandwich():
    plate("mint", 1.1)
    square = [(-.65, -.62), (.65, -.62), (.65, 0), (.65, .62), (-.65, .62), (-.65, 0)]
    with at(turn=32):
        for z in (.1, .52):
            slab(rounded(square), .2, (0, 0, z), CRUST[0], .03, tilt=90)
        slab([p * .88 for p in rounded(square)], .02, (0, 0, .62), "cream", tilt=90, glow=.3)
        for a in around(16):
            orb((.2, .18, .05), polar(.6, a, .23), vary("leaf"), tilt=12, turn=a)
        box((1.15, 1.15, .05), (0, 0, .27), "gold", .015, turn=35)
        for a in around(4, 10):
            disc(.36, .32, "tomato", .1, pos=polar(.37, a))


@item(22)
def churros():
    for x, y, roll, height in ((-.2, .1, -14, 1.7), (0, .15, 0, 1.95), (.2, .05, 13, 1.75), (-.05, -.14, -5, 1.5), (.12, -.14, 9, 1.35)):
        rows = [[polar(r * (1 + .22 * (-1) ** i), a + z * 25, z) for i, a in enumerate(around(12))]
                for r, z in [(.1, z) for z in spread(10, .2, height)] + [(0, height + .04)]]
        sheet(rows, CRUST, (x * .4, y, 0), closed=True, roll=roll, sharp=180)
    turned([(0, 0), (.3, 0), (.47, .9), (.44, .9), (.3, .3)], "white")
    turned([(.36, .28), (.43, .62)], "coral")
    with at(.72, -.35, 0, scale=.42):
        bowl("teal")
        turned([(.9, .66), (0, .66)], "cocoa", glow=.4)


@item(50)
def cookie():
    disc(1, 0, CRUST, .28)
    for spot in sprinkled(11, .85):
        ball((.13, .1, .08), spot + UP * .28, "cocoa", 7, turn=dice.uniform(0, 180))


@item(8, flavor=("strawberry", "chocolate", "vanilla"))
def ice_cream(flavor):
    with at(roll=12):
        turned([(0, 0), (.05, .02), (.42, 1.1), (0, 1.1)], CRUST)
        for a in around(7):
            for way in (-1, 1):
                tube([polar(.05 + .37 * t, a + way * t * 110, .02 + 1.08 * t) for t in spread(10, .1, 1)], .014, "wood")
        paint = {"strawberry": "pink", "chocolate": "bark", "vanilla": mix("cream", "butter", .5)}[flavor]
        clay([(.47, (0, 0, 1.42)), *((.16, polar(.39, a, 1.14)) for a in around(10))], paint, 2500)
        orb(.12, (0, 0, 1.96), "tomato")


@item(36)
def bread():
    with at(turn=18):
        orb((1, .55, .48), (0, 0, .25), CRUST[::-1])
        for x in (-.5, 0, .5):
            top = [(x + y * .45, y, .24 + .48 * sqrt(1 - (x + y * .45) ** 2 - (y / .55) ** 2)) for y in spread(11, -.38, .38)]
            tube(top, [.085 * sin(t) ** .7 for t in spread(11, 0, 3.1415)], "cream", sides=8, glow=.3)


# The mart

@item(16, color=("red", "green"))
def apple(color):
    paint = {"red": ("tomato", "coral"), "green": ("leaf", "lime")}[color]
    rows = [(cos(a) * (.9 + .1 * sin(a)), sin(a) * (.92 - .3 * abs(sin(a)) ** 30)) for a in spread(31, -pi / 2, pi / 2)]
    turned(rows, paint, sharp=180)
    sausage([(0, 0, .6), (-.02, 0, .95), (-.12, 0, 1.2)], .055, "bark")
    leaf((0, 0, .92), .75, "moss", roll=-25, tilt=55)


@item(14)
def banana():
    for y, lean in ((.25, -24), (0, 0)):
        with at(.95, y, .9, roll=lean), at(-.95, 0, -.9):
            path = [(polar(1, a).x, 0, polar(.95, a).y + 1) for a in spread(18, 205, 352)]
            tube(path, [.05 + .2 * sin(t) ** .55 for t in spread(18, 0, 3.1415)], ("gold", "butter"), sides=7, glow=.3)
            orb(.06, path[0], "bark")
    sausage([(.97, .1, .82), (1.02, .1, 1.1)], .09, mix("leaf", "bark", .5))


@item(20)
def orange():
    orb((.8, .8, .75), (0, .2, .75), (darker("orange", .15), mix("orange", "gold", .35)))
    leaf((0, .2, 1.48), .7, "moss", roll=-15, tilt=45)
    orb(.07, (0, .2, 1.5), "moss")
    citrus_slice((.6, -.6, .45), "orange", .52, tilt=58)


@item(26)
def tomato():
    clay([((.62, .62, .68), polar(.28, a)) for a in around(6)], ("tomato", "coral"), 3000, melt=20)
    for a in around(6, 10):
        leaf((0, 0, .66), .55, "moss", turn=a, roll=6)
    sausage([(0, 0, .6), (.02, 0, .85), (.1, 0, .98)], .06, "moss")


@item(10)
def grapes():
    for z, r, count in ((1.3, .42, 7), (.95, .4, 7), (.6, .27, 5), (.3, .15, 3), (.05, 0, 1)):
        for a in around(count, z * 200):
            orb(.24, polar(r, a, z), (vary("plum"), "lilac"))
    sausage([(0, 0, 1.3), (0, 0, 1.75), (-.15, 0, 1.9)], .05, "bark")
    leaf((0, -.1, 1.6), .85, "moss", roll=-10, tilt=60)


@item(10)
def carrot():
    with at(roll=42):
        turned([(0, 0), (.07, .05), (.2, .6), (.31, 1.25), (.31, 1.45), (.2, 1.58), (0, 1.6)], "orange", sharp=180)
        for radius, z, start in ((.19, .6, 200), (.245, .9, 270), (.295, 1.2, 210)):
            ring(radius, .016, (0, 0, z), "brick", sweep=(start, start + 70))
        for roll in (-60, -90, -120):
            leaf((0, 0, 1.5), .85, roll=roll, tilt=80)


@item(14, size=SIZES)
def milk():
    with at(turn=-24):
        slab([(-.42, 0), (.42, 0), (.42, 1.25), (0, 1.62), (-.42, 1.25)], .84, (0, 0, 0), "white", .03, turn=90, glow=.25)
        box((.86, .86, .36), (0, 0, 0), "blue", .03)
        box((.84, .07, .18), (0, 0, 1.58), "blue", .02)
        lathe([(.13, 0), (.13, .1), (0, .1)], (0, -.22, 1.42), "blue", 16, tilt=42)
        letters("leche", .34, (0, -.43, 1), "navy")
        panel([(0, .24), *(polar(.13, a)[:2] for a in spread(12, 150, 390))], (0, -.43, .57), "blue")


@item(10, size=SIZES)
def water():
    ribs = [(.4 - .025 * (i % 2), z) for i, z in enumerate(spread(11, .1, 1.2))]
    turned([(0, 0), (.33, 0), *ribs, (.33, 1.42), (.16, 1.62), (.15, 1.75)], ("water", "foam"), sharp=180, glow=.3)
    turned([(.19, 1.7), (.19, 1.9), (0, 1.91)], "blue")
    label(.415, .5, 1, "blue")
    letters("agua", .27, (0, -.42, .77), "white", glow=.6)


@item(24)
def cheese():
    with at(turn=14):
        wedge = [(-1, 0), *((polar(1.9, a).x - 1, polar(1.9, a).y) for a in spread(7, -20, 20))]
        slab(wedge, .75, (0, 0, .375), ("gold", "butter"), .04, tilt=90, glow=.35)
        for x, y, r in ((.45, .15, .17), (-.1, -.05, .11), (.5, -.3, .09)):
            flat([polar(r, a) for a in around(20)], mix("gold", "orange", .6), (x, y, .755), glow=.4)
    for x, z, r in ((-.45, .3, .1), (.1, .42, .17), (.55, .22, .12)):
        patch((r, r), (x, z), mix("gold", "orange", .7))


@item(26)
def eggs():
    with at(turn=12):
        box((1.95, 1.3, .36), (0, 0, 0), "sky", .1, grid=.15)
        box((1.95, .12, 1), (0, .68, .25), "sky", .05, tilt=-16, grid=.15)
        for i in range(6):
            shell = [(.27 * cos(a) * (1 - .14 * sin(a)), .37 * sin(a)) for a in spread(13, -pi / 2, pi / 2)]
            turned(shell, "white" if i % 2 else "peach", ((i % 3 - 1) * .6, i // 3 * .6 - .3, .5), sharp=180, glow=.2)


@item(10)
def fish():
    swimming_fish("deep", roll=-18)


# The restaurant

@item(46)
def paella():
    turned([(0, 0), (.85, 0), (1, .22), (.97, .25), (.92, .16)], "navy", sharp=180)
    orb((.94, .94, .1), (0, 0, .15), "gold", glow=.3)
    for spot in sprinkled(150, .88):
        ball((.05, .022, .022), spot + UP * (.16 + .1 * sqrt(1 - (spot.length / .94) ** 2)), "butter", 5, turn=dice.uniform(0, 180), glow=.5)
    for a in around(5, 10):
        tube([polar(.56, a, .27) + polar(.13, a + b) for b in spread(9, 0, 230)], spread(9, .08, .03), "coral", sides=8)
        orb(.08, polar(.69, a, .27), "coral")
        ball((.16, .08, .05), polar(.68, a + 36, .25), "ink", 10, turn=a + 36)
        ball(.045, polar(.36, a + 30, .27), "leaf")
    citrus_slice((0, 0, .26), "gold", .22)
    for side in (-1, 1):
        ring(.2, .045, (side * 1.05, 0, .22), "tomato", 18, sides=8)


@item(36, flavor=("tomato", "vegetable"))
def soup(flavor):
    bowl("blue")
    turned([(.9, .64), (.45, .64), (0, .64)], "tomato" if flavor == "tomato" else "gold", glow=.6)
    if flavor == "tomato":
        tube([polar(.06 + t * .45, t * 700, .64) for t in spread(40, 0, 1)], .03, "cream", glow=.6)
        leaf((0, 0, .68), .35, turn=40)
    else:
        for i, spot in enumerate(sprinkled(14, .75)):
            box((.15, .15, .1), spot + UP * .6, ("orange", "leaf", "cream")[i % 3], .03, turn=i * 40, glow=.4)
    sausage([(.45, .25, .6), (1.05, .6, 1.15)], .06, "silver")
    steam(1.05)


@item(36)
def salad():
    bowl("wood")
    for i, spot in enumerate(sprinkled(26, .72)):
        orb((.3, .22, .07), spot + UP * (1 - spot.length * .3), mix("leaf", "lime", dice.random()), turn=i * 137.5 + 90, tilt=dice.uniform(-10, 40), glow=.35)
    for i, spot in enumerate(sprinkled(9, .68)):
        with at(*spot.yx, 1.12 - spot.length * .3):
            if i % 3 == 1:
                ring(.08, .04, (0, 0, 0), "ink", tilt=20)
            else:
                orb((.16, .15, .12), (0, 0, 0), "white" if i == 5 else "tomato")


@item(50, size=SIZES)
def pizza():
    ring(.95, .1, (0, 0, .08), CRUST, 48, sides=10)
    disc(.92, 0, "tomato", .1)
    clay([((.7, .7, .06), (0, 0, .1)), *(((.2, .2, .06), polar(.62, a, .1)) for a in around(11))], "butter", 2000, glow=.4)
    for a in around(3, 15):
        tube([polar(-.85, a, .155), polar(.85, a, .155)], .012, "orange")
    for a in around(6, 45):
        disc(.15, .15, "tomato", .04, pos=polar(.52, a))
        leaf(polar(.18, a, .17), .2, turn=a + 50)


@item(36)
def omelette():
    plate("blue", 1.15)
    for start, end, shift in ((-35, 262, (0, 0, 0)), (268, 318, polar(.22, 293))):
        wedge = [(0, 0), *(polar(.78, a)[:2] for a in spread(round((end - start) / 8), start, end))]
        with at(*shift):
            slab(wedge, .26, (0, 0, .13), "butter", .05, tilt=-90, glow=.35)
            slab(wedge, .05, (0, 0, .27), mix("gold", "orange", .25), .02, tilt=-90, glow=.35)
    for spot in sprinkled(12, .66):
        if spot.y > -.05:
            ball((.1, .07, .01), spot + UP * .297, CRUST[0], 10, turn=spot.x * 200)
    for a in (40, 130):
        leaf((0, .1, .31), .3, turn=a)


@item(36)
def pasta():
    plate("teal", 1.1)
    orb((.66, .66, .36), (0, 0, 0), "gold")
    for i in range(26):
        middle, radius = polar(dice.uniform(0, .3), i * 137.5), dice.uniform(.3, .5)
        path = [middle + polar(radius, a) for a in around(28)]
        tube([p + UP * (.04 + .4 * sqrt(max(1 - (p.length / .76) ** 2, 0)) + i * .001) for p in path + path[:1]], .035, vary("butter"), glow=.3)
    clay([((.2, .2, .1), polar(.17, a, .45)) for a in around(6)], "tomato", 1200)
    for a in around(3, 30):
        orb(.15, polar(.2, a, .58), "bark")
    leaf((0, 0, .7), .35, turn=20, roll=-20)


@item(30)
def chicken():
    plate("coral", 1.15)
    for a in around(12):
        leaf(polar(.45, a, .03), .5, turn=a)
    roast = darker("wood", .3), mix("orange", "straw", .4)
    orb((.66, .5, .44), (-.08, 0, .36), roast)
    for y in (-.42, .42):
        with at(.1, y, .36, roll=58):
            turned([(0, -.36), (.17, -.3), (.26, -.08), (.2, .18), (.08, .42), (0, .42)], roast, sharp=180)
            tube([(0, 0, .4), (0, 0, .66)], .05, "white", sides=10)
            for x in (-.055, .055):
                orb(.075, (x, 0, .69), "white")


@item(16, cheese=EITHER)
def hamburger(cheese):
    disc(.8, 0, CRUST, .26)
    disc(.86, .25, "cocoa", .26)
    if cheese == "with":
        sheet([[(x, y, .54 - max(sqrt(x * x + y * y) - .82, 0) * 1.1) for x in spread(15, -.76, .76)] for y in spread(15, -.76, .76)], "gold", turn=40, glow=.4)
    disc(.76, .54, "tomato", .12)
    for a in around(14):
        orb((.2, .22, .05), polar(.66, a, .69), vary("leaf"), turn=a, tilt=14, glow=.3)
    turned([(0, .72), (.78, .72), *((.84 * cos(a), .8 + .52 * sin(a)) for a in spread(10, 0, pi / 2))], CRUST[::-1], sharp=180)
    for spot in sprinkled(20, .68):
        ball((.05, .03, .02), spot + UP * (.8 + .52 * sqrt(1 - (spot.length / .84) ** 2)), "cream", 6, turn=spot.x * 400)


@item(14, size=SIZES)
def fries():
    for i, x in enumerate(spread(15, -.4, .4)):
        box((.13, .13, dice.uniform(1.15, 1.5) - abs(x) * .3), (x * .75, (i % 3 - 1) * .13, .1), vary("gold", .3), .02, roll=x * 24, turn=i * 9, glow=.3)
    slab([(-.42, 0), (.42, 0), (.62, .95), *((.5 * cos(a), .9 - .2 * sin(a)) for a in spread(7, .2, pi - .2)), (-.62, .95)], .54, (0, 0, 0), "tomato", .03)
    slab(star(.2), .03, (0, -.28, .36), "cream")


@item(24)
def flan():
    plate("pink")
    disc(.72, 0, mix("wood", "orange", .4), .04)
    rows = [[polar(r * (1 + .04 * cos(radians(a * 10))), a, z) for a in around(60)] for r, z in ((.6, .02), (.56, .25), (.48, .56))]
    sheet(rows, "butter", closed=True, glow=.3)
    disc(.5, .52, mix("bark", "brick", .5), .12)
    clay([(.1, polar(.1, a, .68)) for a in around(6)] + [(.1, (0, 0, .78))], "white", 800, glow=.3)
    orb(.1, (0, 0, .94), "tomato")


# Errands

@item(8)
def letter():
    with at(roll=-10, turn=8):
        box((1.7, .1, 1.15), (0, 0, 0), mix("cream", "peach", .3), .03, glow=.3)
        for side in (-1, 1):
            tube([(side * .82, -.05, .04), (side * .15, -.05, .55)], .014, "straw")
        slab([(-.82, 1.13), (-.08, .45), (.08, .45), (.82, 1.13)], .04, (0, -.065, 0), "white", .012, glow=.4)
        tube([(-.82, -.08, 1.12), (0, -.08, .4), (.82, -.08, 1.12)], .016, "straw")
        slab(heart(.22, 36), .08, (0, -.11, .52), "tomato", .02)


@item(8, color=("yellow", "red", "blue"))
def key(color):
    with at(roll=-42):
        ring(.34, .11, (0, 0, 1.5), COLOURS[color], 32, sides=12, tilt=90)
        sausage([(0, 0, 0), (0, 0, 1.12)], .095, COLOURS[color])
        ring(.11, .06, (0, 0, 1), COLOURS[color], 16, sides=8)
        for z, length in ((.04, .42), (.32, .34)):
            box((length, .13, .17), (length / 2, 0, z), COLOURS[color], .04)


@item(18, color=("red", "blue", "green"))
def book(color):
    with at(turn=-22, roll=-5):
        for y in (-.17, .17):
            box((1.1, .06, 1.45), (0, y, 0), COLOURS[color], .025)
        box((.14, .4, 1.45), (-.53, 0, 0), darker(COLOURS[color], .3), .06)
        box((1.02, .29, 1.35), (0, 0, .05), "white", 0, glow=.5)
        slab(star(.28), .03, (.03, -.2, .9), "gold", glow=.4)
        for z, width in ((.42, .6), (.28, .4)):
            box((width, .02, .06), (.03, -.205, z), "cream", glow=.4)
        slab([(-.08, .1), (-.08, -.24), (0, -.16), (.08, -.24), (.08, .1)], .02, (.25, -.05, 0), "gold")


@item(14, "ball", color=("red", "blue"), size=SIZES)
def toy_ball(color):
    with at(roll=-22):
        for low, high, paint in ((-90, -24, COLOURS[color]), (-24, -14, "white"), (-14, 14, COLOURS[color]), (14, 24, "white"), (24, 90, COLOURS[color])):
            turned([polar(1, a)[:2] for a in spread(10, low, high)], paint, normal=lambda p: p.copy())
    patch((.12, .2), (-.45, .62), lighter(COLOURS[color], .7), roll=50)


def open_umbrella(paint):
    for i, a in enumerate(around(8)):
        rows = [[polar(cos(b) * (1 - .06 * sin(pi * t)), a + 45 * t, 1.15 + .66 * sin(b) + .1 * sin(pi * t) * cos(b) ** 6) for t in spread(7, 0, 1)]
                for b in spread(9, .1, pi / 2)]
        sheet(rows, lighter(paint, .25 * (i % 2)), sharp=180, glow=.2)
    sausage([(0, 0, 0), (0, 0, 1.95)], .03, "straw")
    sausage([(0, 0, .25), *((polar(.16, a).x - .16, 0, polar(.16, a).y) for a in spread(9, 0, -190))], .055, "bark")


@item(12, color=("red", "blue", "yellow"))
def umbrella(color):
    with at(roll=20):
        open_umbrella(COLOURS[color])


@item(8, color=("red", "yellow", "blue"))
def flower(color):
    sausage([(-.25 + .3 * t * t + .1 * t, .08, 1.4 * t) for t in spread(9, 0, 1)], .045, "leaf")
    leaf((-.2, .05, .3), .7, roll=-35, tilt=75)
    leaf((-.2, .05, .42), .6, roll=-145, tilt=100)
    with at(.15, 0, 1.45, tilt=78):
        for a in around(7):
            orb((.28, .19, .06), polar(.38, a), lambda p: mix(darker(COLOURS[color], .25), lighter(COLOURS[color], .15), p.x * 2.5 + .5), turn=a, tilt=10, glow=.4)
        orb((.22, .22, .13), (0, 0, .05), "orange" if color == "yellow" else "gold", glow=.3)


@item(22, color=("yellow", "red", "blue"))
def hat(color):
    with at(roll=-8):
        turned([(0, 0), (.95, -.03), (1, .01), (.95, .05), (.56, .1), (.53, .4), (.44, .6), (.25, .69), (0, .71)], COLOURS[color], sharp=180)
        label(.575, .08, .28, "white")
        daisy((.3, -.53, .27), "pink", .2, turn=25)


@item(8, color=("red", "blue", "green"))
def shirt(color):
    half = [(.5, 0), (.5, .82), (.78, .66), (1, 1.05), (.55, 1.42), (.24, 1.46), (.15, 1.3)]
    slab(half + [(-x, z) for x, z in reversed(half)], .2, (0, 0, 0), COLOURS[color], .06, glow=.2)
    sausage([(polar(.25, a).x, -.08, 1.47 + polar(.2, a).y) for a in spread(10, 185, 355)], .05, "white")
    slab(star(.22), .03, (0, -.11, .78), "white", glow=.4)


@item(24, color=("red", "blue"))
def gift(color):
    with at(turn=30):
        box((1.2, 1.2, .9), (0, 0, 0), COLOURS[color], .04, grid=.15)
        box((1.32, 1.32, .26), (0, 0, .8), lighter(COLOURS[color], .12), .05)
        for turn in (0, 90):
            box((1.22, .24, .85), (0, 0, 0), "gold", .01, turn=turn)
            box((1.34, .24, .29), (0, 0, .785), "gold", .04, turn=turn)
    bow_tie((0, 0, 1.25), "gold", 4)


@item(6)
def guitar():
    upright_guitar(roll=40)


@item(8)
def watch():
    with at(tilt=90):
        disc(.8, -.1, "gold", .26)
        ring(.7, .07, (0, 0, .16), "gold", 40, sides=8)
        disc(.66, .12, "white", .05, glow=.5)
        for a in around(12):
            ball(.05 if a % 90 == 0 else .028, polar(.53, a, .17), "navy")
        sausage([polar(.3, 150, .2), (0, 0, .2)], .035, "ink")
        sausage([polar(.44, 30, .2), (0, 0, .2)], .026, "ink")
    box((.22, .18, .2), (0, 0, .76), "orange", .05)
    ring(.17, .04, (0, 0, 1.1), "gold", 20, sides=8, tilt=90)
