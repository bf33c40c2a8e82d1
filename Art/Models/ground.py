"""The land: streets, lawns, the canal, the beach, and the hills and woods that close every view.

Regions are signed distances, negative inside. One grid, fine in the town and coarse beyond, is cut along their edges.
"""
from collections import defaultdict
from math import atan2, degrees, hypot

from mathutils.noise import noise

from kit import *
from plants import far_fir, far_tree

WATER = -.55
CANAL = 3.2  # its width
BRIDGES = (-15, -1.6, 16)  # their x
SQUARES = [(Vector((0, -.8, 0)), 2.58, 6), (Vector((-15.2, .4, 0)), 1.5, 5), (Vector((16.2, -.6, 0)), 1.9, 4)]  # middle, first ring, rings
RING = .53
STREETS = [(3, [(-20, 4.4), (-9, 5.2), (-3, 4)]), (2.6, [(2, 5.5), (10, 6), (21, 3.6)]), (1.4, [(20.6, 5), (20.6, 17)]),
           (1.7, [(-27, 17.4), (-12, 18.6), (12, 18.6), (26, 17.4)]),
           (1.8, [(-20, 3), (-21, 17)]), (1.9, [(6, 2.2), (11, 2.2)]), (6, [(-14, 11.5), (16.2, 11.5)]),
           (1.9, [(-15, 0), (-15, -7)]), (1.9, [(16, 0), (16, -7)]), (1.6, [(-19, 0), (-23, -1.5)]),
           (1.6, [(19, 1), (23.5, 1)])]
PATHS = [(1.2, [(-21, -21.5), (-17, -21), (-15, -14), (-8, -13.8), (-1.6, -13.8), (8, -13.2), (16, -14), (17.5, -19), (22, -20.5)]),
         (1.3, [(-1.6, -11), (-1.9, -18), (-1.4, -28)]), (1.4, [(-15, -11), (-15, -14)]), (1.4, [(16, -11), (16, -14)])]
CELL = 10  # the land is cut into squares of this size, so that those out of view aren't drawn


def bank(x):
    """The canal's northern edge."""
    return -8.2 + .5 * sin(x * .2 + .5)


def shore(x):
    return -31.5 + 1.1 * sin(x * .17 + 2.2) + .4 * sin(x * .45)


def ramp(value, low, high):
    t = min(max((value - low) / (high - low), 0), 1)
    return t * t * (3 - 2 * t)


def blend(distances, radius=1.6):
    """A union with rounded inner corners."""
    result = 99
    for d in sorted(distances)[:3]:
        overlap = max(radius - abs(result - d), 0) / radius
        result = min(result, d) - overlap * overlap * radius / 4
    return result


def along(ways, p):
    for half_width, points in ways:
        nearest = 99
        for (ax, ay), (bx, by) in zip(points, points[1:]):
            t = min(max(((p.x - ax) * (bx - ax) + (p.y - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2), 0), 1)
            nearest = min(nearest, hypot(p.x - ax - t * (bx - ax), p.y - ay - t * (by - ay)))
        yield nearest - half_width


def canal(p):
    return abs(p.y - bank(p.x) + CANAL / 2) - CANAL / 2


def paved(p):
    quay = hypot(max(abs(p.x) - 22, 0), p.y - bank(p.x) - .4) - 1.8
    squares = [(p - middle).xy.length - first - rings * RING - .1 for middle, first, rings in SQUARES]
    return blend([quay, *squares, *along(STREETS, p)])


def sandy(p):
    return blend([p.y - shore(p.x) - 5.2 - .5 * sin(p.x * .6), *along(PATHS, p)])


def height(p):
    beach = -1.1 * ramp(shore(p.x) - p.y, -3, 3)
    beyond = max(abs(p.x) - 30, p.y - 29, 0)
    hills = ramp(beyond, 0, 22) * (3 + 2.5 * noise(p.xy.to_3d() * .06)) + ramp(beyond, 25, 90) * (11 + 12 * noise(p.xy.to_3d() * .022))
    valley = max(ramp(canal(p), 1, 16), ramp(abs(p.x), 62, 90))
    return beach + hills * valley * ramp(p.y - shore(p.x), 4, 24)


def turf(p):
    return mix(mix("grass", "leaf", .22), "lime", .3 + .6 * noise(p * .3 / (1 + p.length / 60)))


def sand(p):
    beach = mix("paving", "sand", .5 + .8 * noise(p * .4))
    dry = mix(beach, mix("sand", "clay", .12), ramp(p.y, -27, -23))
    return mix(dry, mix("straw", "sand", .3), ramp(-p.z, .25, .55))


def split(polygon, region):
    """The parts of a polygon inside and outside of a region, and the points at which its edge crosses."""
    inside, outside, crossings = [], [], []
    distances = [region(p) for p in polygon]
    for a, b, da, db in zip(polygon, polygon[1:] + polygon[:1], distances, distances[1:] + distances[:1]):
        (inside if da < 0 else outside).append(a)
        if (da < 0) != (db < 0):
            crossing = a.lerp(b, da / (da - db))
            inside.append(crossing)
            outside.append(crossing)
            crossings.insert(0 if da < 0 else len(crossings), crossing)
    return inside, outside, crossings


def lines(low, high, step=.85, reach=170):
    """Grid lines: even from low to high, then ever further apart."""
    even, far, gap = spread(round((high - low) / step) + 1, low, high), [0], step
    while far[-1] < reach:
        gap = min(gap * 1.22, 9)
        far.append(far[-1] + gap)
    return [low - d for d in far[:0:-1]] + even + [high + d for d in far[1:]]


def flagstone(pos, w, h, paint, turn=0):
    r = min(w, h) * .28
    corners = [(w / 2 - r, h / 2 - r), (r - w / 2, h / 2 - r), (r - w / 2, r - h / 2), (w / 2 - r, r - h / 2)]
    corners = [Vector((x + dice.uniform(-.02, .02), y + dice.uniform(-.02, .02), .015)) for x, y in corners]
    outline = [corner + polar(r, i * 90 + a) for i, corner in enumerate(corners) for a in (5, 45, 85)]
    flat(outline, paint, pos, turn=turn, normal=lambda p: (p.xy * .55).to_3d() + UP)  # flat, but lit like a cushion


def kerb(start, end):
    def across(p):
        out = Vector((paved(p + Vector((.2, 0, 0))) - paved(p - Vector((.2, 0, 0))),
                      paved(p + Vector((0, .2, 0))) - paved(p - Vector((0, .2, 0))), 0)).normalized()
        return [p + out * d + UP * z for d, z in ((-.15, 0), (-.07, .1), (.07, .1), (.15, 0))]
    a, b = across(start), across(end)
    return [[a[i], a[i + 1], b[i + 1], b[i]] for i in range(3)]


class Cells(dict):
    """A model for each square of the land. Far from the town the squares are larger."""

    def __init__(self, name):
        self.name = name

    @staticmethod
    def key(p):
        size = CELL if max(abs(p.x), abs(p.y)) < 4 * CELL else 4 * CELL
        return size, p.x // size, p.y // size

    def at(self, key):
        return self.setdefault(key, Model(f"{self.name}{len(self) + 1}"))


def surfaces(cells):
    paints = dict(turf=turf, sand=sand, kerb="cream", paved=lambda p: darker(mix("sand", "clay", .25 + .3 * noise(p * .25)), .12))
    polygons = defaultdict(list)
    xs, ys = lines(-29, 29), [y for y in lines(-35, 27) if y > -37]
    for x0, x1 in zip(xs, xs[1:]):
        for y0, y1 in zip(ys, ys[1:]):
            rest = [Vector((x, y, 0)) for x, y in ((x0, y0), (x1, y0), (x1, y1), (x0, y1))]
            key = cells.key(rest[0])
            if abs(x0) < 64:
                rest = split(rest, canal)[1]
            for name, region in (("paved", paved), ("sand", sandy)):
                inside, rest, crossings = split(rest, region)
                polygons[key, name].append(inside)
                if name == "paved" and len(crossings) == 2:
                    polygons[key, "kerb"] += kerb(*crossings)
            polygons[key, "turf"].append(rest)

    def slope(p):
        return Vector([height(p - d) - height(p + d) for d in (Vector((.5, 0, 0)), Vector((0, .5, 0)))] + [1])
    for (key, name), found in polygons.items():
        found = [[p + UP * height(p) for p in polygon] for polygon in found if len(polygon) > 2]
        with cells.at(key):
            quilt(found, paints[name], normal=None if name == "kerb" else slope, glow=.3 * (name == "kerb"))


def paving(cells, lots):
    luck, stones = random.Random("paving"), []
    for middle, first, rings in SQUARES:
        for row in range(rings):
            r, is_border = first + row * RING, row in (0, rings - 1)
            for a in around(round(r * (12 if is_border else 8.4)), row * 11):
                paint = mix("clay", "coral", .15) if is_border else luck.choice(["paving"] * 5 + ["cream", "cream", "peach"])
                stones.append((middle + polar(r, a), .47, .46 if is_border else .68, paint, a))
    for row, y in enumerate(spread(50, -8.4, 21)):
        for x in spread(70, -29, 29):
            p = Vector((x + row % 2 * .42, y, 0))
            in_square = any((p - middle).length < first + rings * RING + .1 for middle, first, rings in SQUARES)
            is_free = paved(p) < -.45 and canal(p) > .55 and not in_square and not any(lot.covers(p, .3) for lot in lots)
            if is_free and noise(p * .4) + luck.uniform(-.2, .2) > (-.5 if y < 15 else -.15):
                stones.append((p, .76, .52, mix("paving", "sand", luck.uniform(0, .7)), 0))
    for _ in range(2600):
        p = Vector((luck.uniform(-24, 24), luck.uniform(-25, -12), 0))
        if sandy(p) < -.4 and all((p - other[0]).length > .92 for other in stones[-400:]):
            stones.append((p, luck.uniform(.45, .85), luck.uniform(.36, .55), luck.choice(["cream", "cream", "paving"]),
                           luck.uniform(-30, 30)))
    for p, w, h, paint, turn in stones:
        with cells.at(cells.key(p)):
            dice.seed(str(p))
            flagstone(p, w, h, vary(paint, .1), turn)


def quays(cells):
    for x in spread(77, -38, 38):
        turn = degrees(atan2(bank(x + .5) - bank(x - .5), 1))
        with cells.at(cells.key(Vector((x, bank(x))))):
            dice.seed(x)
            sunk = any(abs(x - bridge) < 2.1 for bridge in BRIDGES)
            for y in (0, -CANAL):
                box((.98, .46, .26), (x, bank(x) + y, -.235 if sunk else -.1), vary(mix("stone", "cream", .55), .16), turn=turn, glow=.15)
            box((.98, .3, .6), (x + .5, bank(x + .5), -.65), vary("stone", .3), 0, turn=turn)
    with cells.at("banks"):
        xs = spread(90, -66, 66)
        sheet([[(x, bank(x) + .05, z) for x in xs] for z in (-.7, 0)], darker("stone"))
        sheet([[(x, bank(x) - CANAL, z) for x in xs] for z in (0, -.7)], "stone")


def glint(pos, length):
    flat(rounded([(-.5, 0, 0), (0, -.05, 0), (.5, 0, 0), (0, .05, 0)], 1), "foam", pos, scale=(length, 1, 1), glow=.8)


def water():
    with Model("Canal") as river:
        shades = {0: "foam", .3: "foam", .4: darker("deep", .1), 1: "deep", 2.1: "water", 3.4: lighter("water")}
        sheet([[(x, bank(x) - y, WATER) for x in spread(110, -66, 66)] for y in reversed(shades)],
              lambda p: shades[min(shades, key=lambda y: abs(bank(p.x) - p.y - y))], glow=.45)
        for x in spread(80, -36, 36):
            glint((x, bank(x) - dice.uniform(.7, 2.3), WATER + .03), dice.uniform(.4, 1))
    with Model("Sea") as sea:
        shades = {-1.5: "white", .4: "white", .5: lighter("water", .55), 1.3: lighter("water", .25), 1.36: "foam", 1.5: "foam",
                  1.56: lighter("water", .2), 3.5: "water", 8: "deep", 16: mix("deep", "blue", .4), 60: "deep", 300: "glass"}
        xs = lines(-36, 36, 1, 260)
        sheet([[(x, shore(x) - y, WATER) for x in xs] for y in reversed(shades)],
              lambda p: shades[min(shades, key=lambda y: abs(shore(p.x) - p.y - y))], glow=.6)
        for _ in range(170):
            x = dice.uniform(-40, 40)
            glint((x, shore(x) - dice.uniform(2.4, 18), WATER + .05), dice.uniform(.6, 1.6))
    return river, sea


def land(lots, standing):
    """`standing` are (model, matrix) pairs, whose shade is baked into the ground."""
    cells = Cells("Land")
    surfaces(cells)
    paving(cells, lots)
    for model in cells.values():
        if model.faces:
            middle = sum(model.points, Vector()) / len(model.points)
            near = [(thing, place) for thing, place in standing if (place.translation - middle).length < CELL + 4]
            if near:
                model.bake(near, reach=1.5, strength=.7, floor=False, itself=False, rays=32)
    quays(cells)
    for model in cells.values():
        if model.faces:
            node(model.name, model.mesh("Ground"))
    for model in water():
        node(model.name, model.mesh("Water"))


def horizon():
    """The woods on the hills."""
    luck, cells, taken = random.Random("woods"), Cells("Woods"), []
    for _ in range(5200):
        p = Vector((luck.uniform(-105, 105), luck.uniform(-22, 115), 0))
        beyond = max(abs(p.x) - 37, p.y - 41)
        is_wooded = noise(p * .05) > (-.25 if beyond < 16 else .18)
        if beyond < 0 or not is_wooded or (canal(p) < 2 and abs(p.x) < 60) or any((p - other).length < 3.9 + beyond * .03 for other in taken):
            continue
        taken.append(p.copy())
        p.z = height(p)
        with cells.at(cells.key(p)):
            dice.seed(str(p))
            if luck.random() < (.4 if beyond < 16 else .75):
                far_fir(p, luck.uniform(1.2, 1.8))
            else:
                far_tree(luck.choice(["green"] * 6 + ["gold", "pink"]), p, luck.uniform(1.2, 1.6))
    for model in cells.values():
        node(model.name, model.mesh("Ground"))
