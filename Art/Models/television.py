"""The stills of the television's shows. A show is a function of the still's number, 0 or 1, that fills a stage."""
import buildings
import cast
import clips
import furniture
import goods
import items
import plants
import props
from body import star
from kit import *
from studio import subjects_of

SHOWS = {}


def show(sky):
    """`sky` is the colour behind everything, as a pair (bottom, top)."""
    def listed(build):
        SHOWS[build.__name__] = build, sky
        return build
    return listed


class Stage:
    """About 6 m wide where the actors stand. Solids that a show adds become its scenery."""

    def __init__(self):
        self.subjects = []

    def put(self, model, *pos, **pose):
        self.subjects += subjects_of(model, matrix(pos, **pose))

    def act(self, dress, clip, seconds, *pos, **pose):
        self.subjects += clips.posed(dress, clips.CLIPS[clip][0](seconds), matrix(pos, **pose))


def ground(paint, far=9, near=-5):
    sheet([[(x, y, 0) for x in spread(9, -10, 10)] for y in spread(9, near, far)], paint, glow=.15)


def hills(stage, paint="grass"):
    ground(paint)
    for x, radii, shade in ((-4.5, (6, 2, 1.1), "leaf"), (4, (7, 2, .8), "lime")):
        ball(radii, (x, 9, -.1), mix(paint, shade, .6), 30, glow=.5)
    stage.put(plants.tree("green"), -4.3, 7, scale=.7)
    stage.put(plants.tree("pink"), 4.4, 7.5, scale=.6)


def room(wall, stripe, floor):
    ground(floor, 3)
    for i, x in enumerate(spread(21, -5, 5)):
        panel([(0, 0), (.5, 0), (.5, 5), (0, 5)], (x, 3, 0), stripe if i % 2 else wall, glow=.7)
    box((10, .1, .3), (0, 2.95, 0), "white")


def cloud(pos, size, paint="white"):
    clay([((1, .4, .3), (0, 0, 0)), (.48, (-.28, 0, .22)), (.36, (.36, 0, .18))], paint, 900, pos, scale=size, glow=.6)


def sun(pos, size, roll):
    with at(*pos, scale=size, roll=roll):
        ball((1, .3, 1), (0, 0, 0), ("orange", "gold"), 30, glow=.7)
        for a in around(12):
            with at(roll=a):
                ball((.12, .08, .26), (0, 0, 1.4), "gold", 10, glow=.9)
        for x in (-.33, .33):
            ball((.08, .04, .12), (x, -.3, .12), "cocoa", 10)
        ring(.3, .04, (0, -.31, -.08), "cocoa", sweep=(205, 335), tilt=90)


def quaver(pos, paint, roll):
    with at(*pos, roll=roll):
        ball((.15, .06, .11), (-.12, 0, 0), paint, 14, roll=-20, glow=.7)
        box((.05, .05, .5), (0, 0, 0), paint, glow=.7)
        slab([(0, .5), (0, .36), (.2, .24), (.22, .36)], .05, (0, 0, 0), paint, glow=.7)


def football_at(*pos):
    corners = [Vector(p).normalized() for a in (-1, 1) for b in (-1.618, 1.618) for p in ((0, a, b), (a, b, 0), (b, 0, a))]
    ball(.3, pos, lambda p: "ink" if max(p.normalized().dot(c) for c in corners) > .94 else "white", 72, glow=.3)


@show(("foam", "sky"))
def sunny(stage, still):
    hills(stage)
    sun((1.5, 3, 2.35), .62, still * 15)
    cloud((-.9 + still * .3, 8, 2.2), .8)
    stage.put(plants.sunflowers(), 2.3, .8)
    stage.put(plants.tulips("coral", "gold"), .9, -.3)
    stage.act(cast.mirra, *(("PointUpRight", .8), ("Happy", .45))[still], -1.1, 0, turn=8)


@show((mix("sky", "lilac", .3), mix("blue", "slate", .6)))
def rainy(stage, still):
    hills(stage, mix("leaf", "moss", .3))
    for x, z, size in ((-2.9, 2.5, 1.1), (.9, 2.75, .8), (2.7, 2.45, 1.1)):
        cloud((x, 3, z), size, (mix("slate", "blue", .3), "silver"))
    for i in range(70):
        spot = (i * .618 % 1 * 7 - 3.5, dice.uniform(.8, 2.4), (i / 70 * 2.3 + still * .9) % 2.3 + .1)
        lathe([(0, 0), (.04, .04), (0, .22)], spot, "foam", 8, roll=12, glow=.9, sharp=180)
    for x, y, size in ((1.4, -.3, .9), (-2.1, .6, .6)):
        ball((size, size * .8, .02), (x, y, 0), "glass", 24, glow=.7)
    stage.put(props.duck("gold"), 1.4, -.3, turn=200 - still * 40, scale=1.4)
    with at(-.28, -.25, .7, roll=-4, tilt=-14, scale=1.15):
        items.open_umbrella("tomato")
    stage.act(cast.tobbin, *(("ItemHold", 0), ("ItemGiveHold", 0))[still], -.7, -.2)


@show(("cream", "cream"))
def cooking(stage, still):
    room("mint", lighter("mint", .5), "clay")
    box((5.4, 1, .75), (0, -.8, 0), "coral", grid=.3)
    box((5.6, 1.15, .1), (0, -.8, .75), "straw", .03)
    stage.put(furniture.fridge(), -2.7, 2.4)
    stage.put(furniture.clock(), 2.2, 2.9, 2.2)
    stage.put(goods.cooking_pot(), -1.5, -.8, .85, scale=1.5)
    with at(1.35, -.9, .92, scale=.62, tilt=18):
        (items.salad, items.paella)[still]()
    for x, size in ((-.65, .2), (2.35, .17)):
        with at(x, -1.1, .85 + size * .6, scale=size):
            items.tomato()
    stage.act(cast.restaurant_shopkeeper, *(("Talk", .42), ("Happy", .45))[still], 0, .3, .1, scale=.95)


@show(("foam", "sky"))
def football(stage, still):
    hills(stage)
    for y in (-3, -1, 1, 3):
        flat([(-10, y, .005), (10, y, .005), (10, y + 1, .005), (-10, y + 1, .005)], mix("grass", "leaf", .5), glow=.15)
    with at(1.5, 2.2, turn=-18):
        tube([(-1.5, 0, 0), (-1.5, 0, 2.2), (-1.45, 0, 2.25), (1.45, 0, 2.25), (1.5, 0, 2.2), (1.5, 0, 0)], .07, "white", sides=10, glow=.5)
        for x in spread(11, -1.5, 1.5):
            tube([(x, 0, 2.25), (x, .6, 1.9), (x, .9, 0)], .012, "white", glow=.8)
        for z in spread(7, .1, 1.9):
            tube([(-1.5, .9 - z * .16, z), (1.5, .9 - z * .16, z)], .012, "white", glow=.8)
    football_at(*((-.35, -.6, .3), (2.6, 2, 1.5))[still])
    stage.act(cast.yarro, *(("Walk", .15), ("VeryHappy", .42))[still], -1.5, -.3, turn=(50, 10)[still])
    stage.act(cast.tobbin, *(("HandsUp", .5), ("VeryDisappointed", .5))[still], 1.2, 1.5, turn=-18)


@show(("foam", "sky"))
def animals(stage, still):
    hills(stage)
    cloud((-1.4 + still * .3, 8, 2.1), .9)
    stage.put(buildings.windmill(), 1.8, 8, scale=.32)
    for x in spread(5, -4, 4):
        stage.put(props.fence(), x, 3.5)
    stage.put(props.sheep(), -1.7 + still * .3, 0, turn=-25, scale=1.7)
    stage.put(props.cat("orange"), .7, -.8, turn=still * 30 - 15, scale=1.6)
    for x, paint, size in ((2, "white", 1.7), (2.75, "gold", .9)):
        stage.put(props.duck(paint), x - still * .15, -.5, .05, turn=205, scale=size)
    ball((1.3, 1, .06), (2.3, -.5, 0), "water", 30, glow=.6)


@show(("plum", "navy"))
def music(stage, still):
    ground("wood", 3)
    for side in (-1, 1):
        for x in spread(5, 2.5, 3.7):
            tube([(side * (x + .3), 1.5, 0), (side * (x + .35), 1.5, 1.2), (side * (x - .1), 1.5, 4)], .2, ("tomato", "coral"), sides=10)
    ball((1.7, 1.3, .01), (0, 0, 0), "lamp", 30, glow=.8)
    for i in range(14):
        slab(star(.1), .02, (i * .618 % 1 * 5.4 - 2.7, 3, .8 + i * .19), "butter", glow=1, roll=i * 30)
    for i, (x, paint) in enumerate(((-1.9, "gold"), (-1.2, "pink"), (1.3, "mint"), (1.9, "gold"))):
        quaver((x, 0, 1.3 + (i + still) % 2 * .75), paint, (-1) ** (i + still) * 14)
    tube([(.35, -.8, 0), (.35, -.8, 1.1), (.25, -.65, 1.25)], .025, "silver")
    ball(.09, (.23, -.62, 1.28), "slate", 12)
    stage.act(cast.sollo, *(("Celebrating", .05), ("Celebrate", 1.3))[still], 0, 0, turn=-14)


@show(("blue", "navy"))
def news(stage, still):
    room("blue", mix("blue", "navy", .2), "navy")
    box((7, 1, .8), (0, -.8, 0), "white", grid=.3, glow=.4)
    box((7, .05, .56), (0, -1.32, .12), "tomato", glow=.7)
    letters("NOTICIAS", .62, (0, -1.36, .4), "white", glow=1)
    box((2.7, .1, 1.85), (1.45, 1.6, 1.05), "white", glow=.8)
    box((2.5, .1, 1.65), (1.45, 1.57, 1.15), "sky", glow=.8)
    stage.put((buildings.cafe, buildings.mart)[still](), 1.45, 1.2, 1.2, scale=(.19, .08, .17))
    stage.put(goods.coffee("teal"), -.2, -.9, .8, scale=1.2)
    stage.act(cast.horvik, "Talk", (.42, 2.3)[still], -1.3, .2, .35, turn=8)


@show(("lamp", "sky"))
def travel(stage, still):
    ground("sand", 2.5)
    sheet([[(x, y, .01) for x in (-10, 10)] for y in (2.5, 3, 14)], lambda p: "foam" if p.y < 2.6 else mix("water", "deep", p.y / 14), glow=.8)
    cloud((-.9, 11, 2.1), .9)
    stage.put(plants.palm(), -3, 1.6, scale=.8)
    stage.put(props.sailboat(), 1.2 + still * 1.1, 8, scale=.7)
    stage.put(props.sandcastle(), 2.1, .3, scale=1.2)
    stage.put(props.beach_ball(), 1.1, -.9)
    box((.8, .3, .6), (-1.8, -.5, 0), "coral", .08, turn=12)
    ring(.14, .035, (-1.8, -.5, .6), "bark", sweep=(0, 180), tilt=90, turn=12)
    stage.act(cast.tamsel, *(("Wave", .47), ("PointRight", .8))[still], -.6, 0, scale=.92)
