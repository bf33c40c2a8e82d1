"""Trees and flowers. Plain functions add to the model being built; each @prop is a model of its own."""
from math import atan2, degrees

from kit import *

FOLIAGE = {"green": ("moss", "leaf", "lime"), "pink": (darker("pink", .3), "pink", "blossom"), "gold": ("brick", "orange", "gold")}


def shaded(kind, low, high):
    dark, middle, light = FOLIAGE[kind]

    def paint(p):
        t = (p.z - low) / (high - low) * 2
        return mix(dark, middle, t + .15) if t < .85 else mix(middle, light, (t - .85) / 1.15)
    return paint


def bloom(pos, paint, size=.13, **pose):
    with at(*pos, scale=size, **dict(turn=dice.uniform(-30, 30), tilt=dice.uniform(15, 45)) | pose):
        flat([polar(r, a + d) for a in around(5) for r, d in ((.55, -36), (.95, -20), (1.08, 0), (.95, 20))], paint, glow=.55)
        flat([polar(.34, a, .08) for a in around(5)], "orange" if paint == "gold" else "gold", glow=.55)


def greens(pos, radius, *blooms):
    ball((radius, radius, radius * .85), pos, (vary("leaf"), mix("leaf", "lime", dice.uniform(.4, .8))), 7, glow=.4)
    for paint, a in zip(blooms, around(len(blooms) or 1, dice.uniform(-120, -60))):
        bloom(Vector(pos) + polar(radius * .62, a, radius * .85), paint, .09 + radius * .16, tilt=50)


def crown(puffs, kind, leaf, extra=None, share=0):
    """Balls (radius, middle) shingled with leaves. Leaves borrow the ball's normals, so the crown shades as a whole.
    `extra(place, outwards)` adds fruit or flowers to that share of the leaves."""
    paint = shaded(kind, min(m[2] - r for r, m in puffs), max(m[2] + r for r, m in puffs))
    outline = [(-.3, .6, -.12), (-.5, 0, .08), (-.36, -.42, .16), (0, -.7, .2), (.36, -.42, .16), (.5, 0, .08), (.3, .6, -.12)]
    for radius, middle in puffs:
        middle = Vector(middle)
        ball(radius, middle, lambda p: paint(p + middle - UP * radius * .3), 9)
        count = round(17 * (radius / leaf) ** 2)
        for i in range(round(count * .8)):
            height = 1 - 2 * (i + .5) / count
            out = polar(sqrt(1 - height ** 2), i * 137.508, height)
            spot = middle + out * radius
            if spot.z < leaf / 3 or any((spot - Vector(m)).length < r - .06 for r, m in puffs):
                continue
            turn = out.to_track_quat("Z", "Y") @ Euler((dice.uniform(-.15, .05), 0, dice.uniform(-.4, .4))).to_quaternion()
            lift = dice.uniform(0, .6) * radius
            flat([turn @ Vector(p) * leaf for p in outline], lambda p: paint(spot + UP * (lift - p.z * .8)), spot,
                 normal=lambda p: out + UP * .3)
            if extra and dice.random() < share:
                extra(spot + out * leaf * .3, out)


def blossoms(paint, size):
    return lambda spot, out: bloom(spot, paint, size, tilt=degrees(out.angle(UP)), turn=degrees(atan2(out.x, -out.y)))


@prop
def tree(kind, fruit=None):
    tube([(0, 0, -.1), (0, 0, .25), (.06, 0, .9), (0, 0, 1.7), (.05, 0, 2.4)], [.44, .28, .21, .2, .2], ("bark", "wood"), sides=8)
    tube([(0, 0, 1.1), (.45, -.1, 1.5), (.7, -.15, 2.2)], .11, "bark")
    puffs = [(dice.uniform(.85, 1), polar(.85, a, dice.uniform(2.4, 2.7))) for a in around(4, 10)] + [(1.08, (0, 0, 3.45))]
    if fruit:
        crown(puffs, kind, .46, lambda spot, _: ball(.14, spot, fruit, 7, glow=.3), .09)
    else:
        crown(puffs, kind, .46, blossoms("white", .15), .14 * (kind == "pink"))
    return dict(strength=.3, material="Foliage")


@prop
def fir():
    tube([(0, 0, 0), (0, 0, .8)], [.2, .14], "bark")
    for i, (z, r) in enumerate(zip(spread(4, .6, 3), spread(4, 1.15, .55))):
        rows = [[polar(r * k * (1 + .07 * (j % 2) * (k > .5)), a + i * 20, h - .14 * (j % 2) * (k > .8)) for j, a in enumerate(around(16))]
                for k, h in ((0, .2), (.9, 0), (1, .1), (.62, .6), (0, 1.55 - i * .1))]
        sheet(rows, (mix("leaf", "lime", i * .15), mix("pine", "moss", i / 3)), (0, 0, z), closed=True, sharp=180)
    return dict(strength=.4)


@prop
def bush(flower):
    crown([(.52, (0, 0, .36)), (.38, (.52, -.05, .22)), (.36, (-.5, -.05, .2))], "green", .3, blossoms(flower, .12), .26)
    return dict(strength=.3, material="Flowers")


@prop
def flower_bed(*paints):
    for a in around(11):
        box((.24, .52, .26), polar(.98, a), vary("cream"), turn=a)
    lathe([(.92, .16), (.7, .38), (.35, .52), (0, .56)], (0, 0, 0), ("leaf", "grass"), 11, sharp=180, glow=.4)
    for i in range(30):
        r = .152 * sqrt(i + .4)
        bloom(polar(r, i * 137.5, .72 - .4 * r * r), paints[i % len(paints)], .135, tilt=8 + r * 38, turn=i * 137.5 + 90)
    return dict(strength=.4)


@prop
def tulips(*paints):
    for i in range(7):
        with at(*polar(.19 * sqrt(i + .3), i * 137.5), scale=dice.uniform(1, 1.35), roll=dice.uniform(-9, 9), turn=i * 50):
            tube([(0, 0, 0), (0, 0, .36)], .02, "leaf", sides=3)
            paint = paints[i % len(paints)]
            lathe([(0, .3), (.1, .36), (.09, .5), (0, .48)], (0, 0, 0), (darker(paint, .2), paint), 6, sharp=180, glow=.6)
            for side in (-1, 1):
                tube([(0, 0, 0), (side * .08, 0, .14), (side * .17, 0, .3)], [.02, .05, 0], ("leaf", "lime"), sides=3, glow=.5)
    return dict(strength=0, material="Flowers")


@prop
def meadow(flower):
    for i in range(5):
        spot = polar(.42 * sqrt(i + .2), i * 137.5 + dice.uniform(-20, 20))
        if i % 2 == 0:
            bloom(spot + UP * .14, flower, .12, tilt=20)
        for lean in (-1, 0, 1) * (i % 2):
            tube([spot, spot + Vector((lean * .13, 0, .3 - .07 * abs(lean)))], [.06, 0], ("leaf", "lime"), sides=3, glow=.6)
    return dict(strength=0, material="Flowers")


@prop
def pot(flower):
    lathe([(.2, 0), (.3, .38), (.35, .39), (.35, .5), (.27, .5), (0, .45)], (0, 0, 0), ("brick", "clay"), 12)
    crown([(.34, (0, 0, .72))], "green", .24, blossoms(flower, .1), .42)
    return dict(strength=.4)


@prop
def planter(flower):
    box((1.4, .5, .42), (0, 0, 0), "wood")
    box((1.5, .6, .12), (0, 0, .36), "straw")
    crown([(.28, (x, 0, .58)) for x in (-.44, 0, .44)], "green", .24, blossoms(flower, .11), .4)
    return dict(strength=.3)


@prop
def lilies():
    for x, y, r in ((0, 0, .3), (.5, .22, .2), (-.3, .42, .16)):
        flat([(0, 0, 0)] + [polar(r, a) for a in spread(10, 20, 340)], vary("grass"), (x, y, .03), turn=dice.uniform(0, 360))
    bloom((0, 0, .12), "blossom", .17, tilt=10)
    return dict(strength=0)


@prop
def petals():
    for i in range(26):
        petal = rounded([(-.1, 0, 0), (0, -.07, 0), (.13, 0, 0), (0, .07, 0)], 1)
        flat(petal, vary("blossom", .3), polar(dice.uniform(.3, 2), i * 137.5, .05), turn=i * 70, glow=.4)
    return dict(strength=0)


def far_tree(kind, pos, size):
    """A tenth of a tree's triangles, for the woods that are only seen through the haze."""
    paint = shaded(kind, -1.2, 1.4)
    with at(*pos, scale=size, turn=dice.uniform(0, 360)):
        tube([(0, 0, -.4), (0, 0, 2)], .22, "bark", sides=4)
        for radius, middle in [(1.05, polar(.62, a, 2.35)) for a in around(3)] + [(1, Vector((0, 0, 3.3)))]:
            ball(radius, middle, lambda p: paint(p + UP * (middle.z - 2.7)), 6, glow=.25)


def far_fir(pos, size):
    with at(*pos, scale=size, turn=dice.uniform(0, 360)):
        for i, (z, r) in enumerate(((.2, 1.2), (1.3, .95), (2.4, .65))):
            lathe([(r, 0), (0, 1.9)], (0, 0, z), (mix("leaf", "lime", i * .15), mix("pine", "moss", i / 2)), 7, sharp=180)


@prop
def wood_tree(kind):
    """Larger and fewer leaves than `tree`, for the edge of the town."""
    tube([(0, 0, -.4), (0, 0, .3), (0, 0, 2)], [.42, .26, .2], ("bark", "wood"), sides=6)
    crown([(1.05, polar(.75, a, 2.35)) for a in around(3, 30)] + [(1.1, (0, 0, 3.2))], kind, .66)
    return dict(strength=.3, material="Foliage")


@prop
def palm():
    trunk = [Vector((.7 * t * t, 0, 3.4 * t)) for t in spread(7, 0, 1)]
    for low, high in zip(trunk, trunk[1:]):
        tube([low, high + UP * .05], [.17, .25 - low.z * .012], ("bark", "straw"), sides=7)
    for i, a in enumerate(around(9)):
        with at(*trunk[-1], turn=a, roll=-16 * (i % 2)):
            rows = [[(1.9 * t, side * w, 1.3 * t - 1.9 * t * t - abs(side) * w * .45) for side in (1, 0, -1)]
                    for t, w in zip(spread(7, 0, 1), (.05, .3, .38, .4, .33, .22, 0))]
            for skin in rows, rows[::-1]:
                sheet(skin, lambda p: mix("moss", "lime", p.x / 2.1), sharp=180, glow=.35)
    for a in around(3):
        ball(.17, trunk[-1] + polar(.26, a, -.2), "bark", 7)
    return dict(strength=.3, material="Foliage")


@prop
def sunflowers():
    for i, x in enumerate(spread(4, -.9, .9)):
        with piece(f"Flower{i + 1}", x, i % 2 * .2, material="Flowers"):
            height = 1.35 + i * 7 % 4 * .12
            tube([(0, 0, 0), (0, .04, height)], .035, "leaf", sides=4)
            for side in (-1, 1):
                ball((.2, .1, .04), (side * .2, 0, .6 + side * .12), "leaf", 6, roll=side * -25, glow=.3)
            with at(0, -.04, height, tilt=55):
                flat([polar(r, a + d) for a in around(11) for r, d in ((.22, -16), (.36, -7), (.36, 7))], "gold", glow=.7)
                ball((.17, .17, .07), (0, 0, .01), "bark", 8)
    return dict(strength=0)


@prop
def vegetable_bed(crop):
    box((3.2, 1.1, .16), (0, 0, 0), "soil", grid=.8)
    for y in (-.58, .58):
        box((3.4, .12, .22), (0, y, 0), "straw")
    for x in (-1.64, 1.64):
        box((.12, 1.1, .22), (x, 0, 0), "straw")
    for i, x in enumerate(spread(4, -1.15, 1.15)):
        with piece(f"Plant{i + 1}", x, 0, .15):
            if crop == "pumpkin":
                for a in around(6):
                    ball((.2, .2, .24), polar(.15, a, .22), ("brick", "orange"), 6, glow=.3)
                tube([(0, 0, .4), (.05, 0, .58)], .04, "moss", sides=4)
            elif crop == "carrot":
                lathe([(.1, 0), (.16, .17), (0, .24)], (0, 0, 0), "orange", 7, sharp=180, glow=.4)
                for a in around(5):
                    tube([(0, 0, .2), polar(.12, a, .48), polar(.26, a, .66)], [.02, .08, 0], ("leaf", "lime"), sides=4, glow=.4)
            else:
                ball(.22, (0, 0, .22), ("grass", "lime"), 8, glow=.4)
                for a in around(5):
                    ball((.1, .2, .17), polar(.22, a, .14), ("moss", "leaf"), 6, turn=a, roll=28, glow=.3)
    return dict(strength=.4)


@prop
def mushrooms():
    for x, y, size in ((0, 0, 1), (.36, -.14, .65)):
        with at(x, y, scale=size):
            lathe([(.1, 0), (.07, .3)], (0, 0, 0), "cream", 6, glow=.4)
            lathe([(.27, .25), (.24, .38), (.13, .47), (0, .49)], (0, 0, 0), "tomato", 9, glow=.3)
            for a in around(4, 30):
                ball((.05, .05, .025), polar(.17, a, .44), "white", 5, glow=.6)
    return dict(strength=0)


@prop
def leaf(paint):
    outline = rounded([(-.2, 0), (-.04, -.15), (.24, 0), (-.04, .15)], 2)
    slab(outline, .015, (0, 0, 0), (darker(paint, .2), lighter(paint, .2)), glow=.7)
    return dict(strength=0, floor=False)
