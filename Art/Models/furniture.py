"""What the four shops are furnished with. What hangs on a wall has its back at y = 0."""
from kit import *
from plants import crown, greens
from props import cup, shirt

COUNTER = .85  # its height: low, so that the shopkeeper shows from the waist up
SHELVES = (.2, .95, 1.7)  # the heights of a shelf's boards


@prop
def counter(paint, top):
    box((4, .9, COUNTER - .1), (0, 0, 0), paint, grid=.7, glow=.3)
    box((4.06, .96, .12), (0, 0, 0), darker(paint, .5), 0)
    for x in spread(5, -1.56, 1.56):
        slab(arch(.56, .48), .05, (x, -.46, .18), lighter(paint, .45), glow=.4)
    panel(heart(.13), (0, -.49, .43), "white", glow=.6)
    box((4.25, 1.1, .12), (0, 0, COUNTER - .12), top, .04, glow=.3)
    return dict(strength=.4)


@prop
def till():
    box((.6, .5, .16), (0, 0, 0), "coral", .03, glow=.3)
    slab([(-.22, 0), (.22, 0), (.22, .3), (.08, .3), (-.22, .08)], .52, (0, 0, .16), "cream", .02, turn=90, glow=.4)
    for x in (-.14, 0, .14):
        for y, z in ((-.14, .31), (-.02, .4)):
            ball(.042, (x, y, z), "teal", 5)
    box((.36, .1, .17), (0, .16, .46), "gold", .02)
    return dict(strength=.3)


@prop
def menu_card(title, paint):
    slab(arch(.62, .78), .08, (0, 0, 0), paint, .02, tilt=-12, glow=.3)
    box((.1, .04, .55), (0, .28, 0), "wood", tilt=18)
    with at(tilt=-12):
        panel(arch(.5, .66), (0, -.045, .06), "white", glow=.7)
        letters(title, .19, (0, -.052, .48), darker(paint), glow=.6)
        for z in (.15, .24, .33):
            box((.34, .005, .03), (0, -.05, z), "clay", glow=.6)
    return dict(strength=.2)


@prop
def shelf(paint):
    box((2, .08, 2.5), (0, .26, 0), lighter(paint, .4), 0, grid=.6, glow=.4)
    for x in (-1, 1):
        box((.1, .62, 2.5), (x, 0, 0), paint, .02, glow=.3)
    for z in SHELVES:
        box((2, .6, .08), (0, 0, z - .08), "cream", 0, glow=.4)
    box((2, .56, .14), (0, 0, 0), paint, 0)
    box((2.2, .5, .12), (0, .08, 2.45), paint, .03, glow=.3)
    for x in spread(6, -.88, .88):
        slab([polar(.175, a) for a in spread(6, 180, 360)], .03, (x, -.17, 2.47), "white", glow=.5)
    return dict(strength=.4)


@prop
def sideboard(paint):
    box((3.8, .7, 1.05), (0, 0, 0), paint, grid=.8, glow=.3)
    box((3.95, .8, .1), (0, 0, 1.05), "white", .03, glow=.4)
    for x in spread(4, -1.38, 1.38):
        box((.78, .05, .75), (x, -.36, .16), lighter(paint, .3), .015, glow=.3)
        ball(.05, (x, -.41, .75), "gold", 5)
    return dict(strength=.4)


@prop
def ledge():
    box((1.7, .45, .08), (0, -.22, -.08), "straw", .02, glow=.3)
    for x in (-.6, .6):
        slab([(0, 0), (0, -.3), (-.32, 0)], .07, (x, 0, -.08), "white", turn=90, glow=.4)
    return dict(strength=0, floor=False)


@prop
def display_table(paint):
    lathe([(.85, 0), (.85, .1), (.75, .12), (.75, .55), (.9, .58), (.9, .68), (0, .68)], (0, 0, 0), (paint, lighter(paint, .6)), 16, glow=.3)
    return dict(strength=.3)


@prop
def coffee_machine():
    box((1.1, .55, .1), (0, 0, 0), "silver", .02, glow=.4)
    box((1.05, .3, .6), (0, .12, .1), darker("tomato"), glow=.2)
    box((1.1, .55, .32), (0, 0, .5), "tomato", .07, glow=.3)
    for x in (-.26, .26):
        lathe([(.04, .36), (.1, .42), (.1, .5)], (x, -.12, 0), "silver", 7, glow=.4)
        cup("white", 7, pos=(x, -.13, .1), scale=.13)
        ball((.09, .02, .09), (x, -.28, .66), "white", 7, glow=.6)
    lathe([(.22, .82), (.18, .98), (0, 1.06)], (0, 0, 0), "gold", 9, sharp=180)
    return dict(strength=.3)


@prop
def sofa(paint):
    box((2, .85, .35), (0, 0, .1), darker(paint, .2), .1, glow=.3)
    for x in (-.43, .43):
        box((.84, .75, .2), (x, -.06, .42), paint, .08, glow=.3)
        box((.86, .28, .75), (x, .32, .5), paint, .12, tilt=-8, glow=.3)
    for x in (-1, 1):
        box((.28, .9, .65), (x, 0, .1), paint, .12, glow=.3)
        lathe([(.05, 0), (.08, .12)], (x * .9, -.3, 0), "wood", 5)
    slab(heart(.24), .14, (-.5, .05, .86), "white", .04, tilt=-20, glow=.5)
    return dict(strength=.4)


@prop
def stool(paint):
    lathe([(.3, 0), (.38, .12), (.38, .32), (.3, .43), (0, .46)], (0, 0, 0), (darker(paint, .2), paint), 12, sharp=180, glow=.3)
    ball((.06, .06, .03), (0, 0, .46), "white", 6)
    return dict(strength=.3)


@prop
def house_plant():
    lathe([(.24, 0), (.36, .25), (.33, .55), (.28, .55), (0, .5)], (0, 0, 0), "white", 10, glow=.4)
    lathe([(.366, .24), (.353, .36)], (0, 0, 0), "coral", 10)
    tube([(0, 0, .5), (.04, 0, 1.2)], .05, "bark", sides=5)
    crown([(.5, (0, 0, 1.5))], "green", .32)
    return dict(strength=.3)


@prop
def floor_lamp(paint):
    lathe([(.28, 0), (.24, .08), (.04, .14), (.04, 1.7)], (0, 0, 0), "wood", 8)
    ball(.06, (0, 0, 2.18), "gold", 6)
    ring(.46, .035, (0, 0, 1.62), paint, 12, sides=4)
    with piece("Bulb", 0, 0, 1.62, material="Bulb"):
        lathe([(.46, 0), (.26, .5), (0, .52)], (0, 0, 0), ("gold", "lamp"), 12, glow=1)
    return dict(strength=.3)


@prop
def clock():
    ring(.42, .07, (0, -.06, .49), "coral", 16, tilt=90)
    panel([polar(.42, a) for a in around(16)], (0, -.07, .49), "white", glow=.7)
    for roll, length in ((-55, .22), (55, .32)):
        box((.05, .02, length), (0, -.09, .49), "navy", roll=roll)
    for a in around(4):
        panel([polar(.03, b) for b in around(5)], (polar(.32, a).x, -.08, .49 + polar(.32, a).y), "navy")
    return dict(strength=0, floor=False)


@prop
def picture(sky, land):
    box((1.2, .08, .95), (0, -.04, 0), "gold", .025, glow=.3)
    panel([(-.5, .1), (.5, .1), (.5, .85), (-.5, .85)], (0, -.085, 0), ("cream", sky), glow=.7)
    panel([polar(.12, a) for a in around(10)], (.22, -.09, .62), "gold", glow=.8)
    panel([(-.5, .1), (.5, .1)] + [(x, .36 + .1 * sin(x * 6 + 3)) for x in spread(9, .5, -.5)], (0, -.095, 0), land, glow=.6)
    return dict(strength=0, floor=False)


@prop
def television_set():
    """The screen is added by `features.television`, since it needs texture coordinates."""
    box((2, .8, .75), (0, 0, .12), "wood", glow=.3)
    for x in (-.5, .5):
        box((.82, .04, .5), (x, -.41, .24), "straw", .012, glow=.3)
        lathe([(.05, 0), (.08, .14)], (x * 1.6, -.25, 0), "bark", 5)
        tube([(0, 0, 2.3), (x, 0, 2.95)], .022, "silver", sides=4)
        ball(.07, (x, 0, 2.95), "gold", 6)
    box((2.1, .8, 1.42), (0, 0, .88), "coral", .13, glow=.3)
    box((1.62, .06, 1.14), (-.14, -.4, 1.02), "ink", .025)
    ball((.2, .2, .1), (0, 0, 2.3), "cream")
    for z in (1.9, 1.62):
        lathe([(.09, 0), (.08, .07), (0, .07)], (.83, -.39, z), "cream", 8, tilt=90, glow=.4)
    for z in (1.15, 1.24, 1.33):
        box((.18, .03, .04), (.83, -.4, z), "cream")
    return dict(strength=.3)


@prop
def fridge():
    box((1.25, .85, 2.2), (0, 0, 0), "sky", .14, glow=.4)
    box((1.2, .03, .04), (0, -.425, 1.45), darker("sky", .8))
    for z in (.9, 1.6):
        box((.07, .08, .4), (-.44, -.46, z), "white", .02, glow=.5)
    panel(heart(.12), (.2, -.435, 1.85), "coral", glow=.5)
    panel([(-.15, 0), (.15, 0), (.15, .36), (-.15, .36)], (.2, -.435, .85), "white", roll=8, glow=.6)
    return dict(strength=.3)


@prop
def shopping_cart():
    for z, (x, y) in zip((.4, .62, .85), ((.42, .28), (.47, .31), (.52, .34))):
        for a, b in (((-x, -y), (x, -y)), ((x, -y), (x, y)), ((x, y), (-x, y)), ((-x, y), (-x, -y))):
            tube([(*a, z), (*b, z)], .03, "tomato", sides=4, glow=.3)
    for side in (-1, 1):
        for x in (-1, -.33, .33, 1):
            tube([(x * .42, side * .28, .4 if abs(x) < 1 else .1), (x * .52, side * .34, .85)], .022, "white", sides=4, glow=.5)
        tube([(-.52, side * .34, .85), (-.72, side * .3, 1.05), (-.72, 0, 1.05)], .035, "navy", sides=4)
        for x in (-.42, .42):
            ball((.1, .04, .1), (x, side * .28, .1), "navy", 7)
    box((.84, .56, .03), (0, 0, .39), "white")
    box((.3, .2, .5), (-.2, .05, .42), "gold", .02, roll=-8)
    greens((.18, 0, .65), .22)
    return dict(strength=.2)


@prop
def oven():
    box((1.9, 1.4, 1), (0, 0, 0), "cream", grid=.7, glow=.3)
    lathe([(.88, 1), (.84, 1.45), (.62, 1.9), (.28, 2.15), (.26, 3.6), (.34, 3.6), (.34, 3.8), (0, 3.8)], (0, .05, 0), ("brick", "clay"), 14,
          scale=(1, .75, 1), glow=.3)
    slab(arch(1.1, .8), .4, (0, -.5, 1), "cream", .03, glow=.4)
    panel(arch(.8, .64), (0, -.705, 1.02), "cocoa")
    panel(arch(1.1, .65), (0, -.705, .12), darker("clay", .7))
    for x, z in ((-.3, .25), (0, .25), (.3, .25), (-.15, .5), (.15, .5)):
        lathe([(.13, 0), (.13, .08), (0, .08)], (x, -.7, z), "straw", 7, tilt=90, glow=.3)
    with piece("Flame", 0, -.72, 1.03):
        for x, size, paint, y in ((-.2, .7, "coral", 0), (.2, .8, "coral", 0), (0, 1.1, "orange", -.01), (0, .6, "lamp", -.02)):
            panel(rounded([(-.2, 0), (.2, 0), (.16, .2), (0, .62), (-.16, .2)]), (x, y, 0), paint, scale=size, glow=1)
    return dict(strength=.4)


@prop
def pans():
    tube([(-.85, -.06, 0), (.85, -.06, 0)], .035, "bark")
    for i, (x, r) in enumerate(((-.55, .2), (0, .27), (.55, .22))):
        with piece(f"Pan{i + 1}", x, -.08):
            box((.06, .04, .35), (0, 0, -.35), "cocoa")
            lathe([(r, 0), (r * .85, .09), (0, .09)], (0, .02, -.32 - r), ("brick", "orange"), 10, tilt=90, glow=.4)
    return dict(strength=0, floor=False)


def frock(paint, pos, **pose):
    with at(*pos, **pose):
        lathe([(.5, 0), (.42, .3), (.2, .68), (.26, .95), (.24, 1.1), (0, 1.18)], (0, 0, 0), paint, 12, sharp=180, scale=(1, .8, 1), glow=.3)
        ring(.5, .04, (0, 0, 0), "white", 12, sides=4, scale=(1, .8, 1), glow=.5)
        ring(.21, .045, (0, 0, .68), "white", 10, sides=4, scale=(1, .8, 1), glow=.5)
        for x in (-.3, .3):
            ball(.13, (x, 0, 1.02), paint, 7, glow=.3)


@prop
def mannequin(paint):
    lathe([(.3, 0), (.26, .07), (.04, .12), (.04, 1.7)], (0, 0, 0), "wood", 8)
    frock(paint, (0, 0, .45))
    ball(.11, (0, 0, 1.76), "straw")
    return dict(strength=.3)


@prop
def clothes_rail(*paints):
    tube([(-1.15, 0, 0), (-1.15, 0, 1.6), (-1.05, 0, 1.72), (1.05, 0, 1.72), (1.15, 0, 1.6), (1.15, 0, 0)], .04, "gold")
    for x in (-1.15, 1.15):
        box((.12, .7, .08), (x, 0, 0), "white", .02)
    for i, (x, paint) in enumerate(zip(spread(len(paints), -.72, .72), paints)):
        with piece(f"Shirt{i + 1}", x, 0, 1.72):
            tube([(0, 0, .05), (0, 0, -.2)], .02, "white", sides=3)
            shirt(paint, (0, 0, -1), scale=.85, turn=38)
    return dict(strength=.3)


@prop
def mirror():
    with at(tilt=-7):
        slab(arch(1.05, 2.05), .1, (0, 0, .1), "gold", .03, glow=.3)
        panel(arch(.85, 1.85), (0, -.055, .2), ("foam", "glass"), glow=.8)
        for x, half in ((-.25, .07), (-.03, .03)):
            panel([(-half, 0), (half, 0), (half, .8), (-half, .8)], (x, -.06, .8), "white", roll=25, glow=.9)
    for x in (-.42, .42):
        box((.1, .6, .12), (x, .08, 0), "wood", .03)
    return dict(strength=.2)


@prop
def fitting_room():
    for x in (-.85, .85):
        box((.12, 1.2, 2.7), (x, 0, 0), "white", .03, glow=.4)
    box((1.7, .06, 2.7), (0, .57, 0), "lilac", 0, glow=.4)
    slab([(-1, 0), (1, 0), (1, .25), (.4, .35), (0, .6), (-.4, .35), (-1, .25)], .16, (0, -.58, 2.55), "teal", .03, glow=.3)
    ball(.1, (0, -.68, 2.85), "gold")
    with piece("Curtain", 0, -.52, 2.55):
        rows = [[(-.8 + u * width, .07 * sin(u * 28), z) for u in spread(22, 0, 1)] for z, width in ((-2.4, 1.15), (-1.5, .95), (-.7, 1.3), (0, 1.6))]
        sheet(rows, ("coral", "rose"), sharp=180, glow=.3)
    return dict(strength=.3)


@prop
def sewing_machine():
    box((.8, .42, .08), (0, 0, 0), "straw", .02)
    box((.2, .24, .5), (.24, 0, .08), "teal", .06, glow=.3)
    box((.66, .24, .2), (0, 0, .42), "teal", .07, glow=.3)
    tube([(-.24, 0, .42), (-.24, 0, .12)], .02, "silver", sides=4)
    ring(.12, .03, (.38, 0, .46), "gold", 8, sides=4, roll=90)
    lathe([(.05, .62), (.05, .76), (0, .76)], (.1, 0, 0), "pink", 6)
    box((.36, .5, .02), (-.2, -.04, .08), "coral")
    return dict(strength=.3)


@prop
def rug(first, second):
    for r, s, paint in ((1.7, 1.55, first), (1.55, 1.4, "white"), (1.4, .75, second), (.75, .62, "white"), (.62, 0, first)):
        lathe([(r, .02), (s, .02)], (0, 0, 0), paint, 28, glow=.2)
    for a in around(28):
        flat([polar(.2, b, .02) for b in spread(5, -90, 90)], first, polar(1.68, a), turn=a, glow=.2)
    for a in around(10):
        flat([(x, y, .026) for x, y in heart(.13, 10)], "white", polar(1.07, a), turn=a + 90, glow=.3)
    return dict(strength=0, material="Ground")
