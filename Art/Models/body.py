"""What all characters have in common: rigid parts on one rig of named nodes, limbs, a face, and the shapes they are dressed with."""
from dataclasses import dataclass

from faces import FIRST_MOUTH_ROW, TILES
from kit import *

SIDES = {"L": 1, "R": -1}
HEAD = (.54, .47, .45)  # radii; hair and hats are modelled around the middle of the head
NECK = .38  # from the head's pivot to that middle
DEPTH = .86  # of a torso, as a part of its width


@dataclass
class Build:
    skin: str
    sleeve: str
    trousers: str
    shoes: str
    legs: float = .42
    torso: float = .68
    girth: float = .31
    arm: float = .58
    cuff: str = None
    bare_arms: bool = False
    boots: bool = False
    head: float = 1  # its scale


def trunk(b, paint, low=0, high=1, swell=0):
    """A band of the pear-shaped torso; `swell` lays it over another."""
    shape = [(0, -.06), (.6, -.04), (.93, .08), (1.03, .26), (1, .45), (.9, .65), (.74, .84), (.5, .97), (0, 1.03)]

    def radius(z):
        return next(r + (s - r) * (z - y) / (t - y) for (r, y), (s, t) in zip(shape, shape[1:]) if y <= z <= t)
    rows = [p for p in shape if (low == 0 or p[1] > low) and (high == 1 or p[1] < high)]
    rows = [(radius(low), low)] * (low > 0) + rows + [(radius(high), high)] * (high < 1)
    lathe([(r * b.girth + swell * (r > 0), z * b.torso) for r, z in rows], (0, 0, 0), paint, 20, scale=(1, DEPTH, 1), sharp=180)


def skirt(b, paint, flare=.1, waist=.45, drop=.08, hem=None):
    wide, top = b.girth + flare, b.torso * waist
    profile = [(0, .02 - drop), (wide - .02, -drop), (wide, .04 - drop), (wide - flare * .35, top * .4), (b.girth + .015, top), (0, top)]
    lathe(profile, (0, 0, 0), paint, 20, scale=(1, DEPTH + .02, 1))
    if hem:
        belt(wide - .005, .02 - drop, hem, .03)


def belt(radius, z, paint, thickness=.034):
    ring(radius, thickness, (0, 0, z), paint, 20, sides=5, scale=(1, DEPTH + .02, 1), turn=9)


def front(x, z, lift=0):
    """Where (x, z) lands on the front of the model so far."""
    return project([[(x, z)]], lift)[0][0]


def buttons(paint, spots, size=.028):
    for place in [front(*spot) for spot in spots]:
        ball((size, size * .6, size), place, paint)


def badge(outline, pos, paint):
    sheet(project([[Vector(p[:2]) * t + Vector(pos) for p in outline] for t in (1, .5, 0)], .014), paint, closed=True)


def strap(start, end, paint, radius=.03):
    """Lies across the front from one (x, z) to another."""
    tube([front(*Vector(start).lerp(Vector(end), t), .004) for t in spread(8, 0, 1)], radius, paint, sides=5)


def bow_tie(pos, paint, size=1, **pose):
    with at(*pos, scale=size, **pose):
        ball(.036, (0, -.015, 0), darker(paint, .2))
        for side in (-1, 1):
            lathe([(0, 0), (.025, .02), (.06, .11), (.045, .135), (0, .14)], (0, 0, 0), paint, 8, roll=side * 90, scale=(1, .55, 1), sharp=180)


def star(size):
    return rounded([polar(size * (1 if i % 2 == 0 else .55), a) for i, a in enumerate(around(10, 90))], 1)


def daisy(pos, paint, size, **pose):
    """Looks to the front."""
    with at(*pos, scale=size, **pose):
        slab([polar(r, a + d) for a in around(5, 90) for r, d in ((.55, -36), (.95, -21), (1.08, 0), (.95, 21))], .2, (0, 0, 0), paint, glow=.5, sharp=80)
        ball((.36, .25, .36), (0, -.1, 0), "orange" if paint == "gold" else "gold", 6, glow=.3)


def skull(b):
    """Fuller at the cheeks than at the brow."""
    rows = [(cos(a) ** .86 * (1 - .07 * sin(a)), sin(a)) for a in spread(21, -pi / 2 + 1e-7, pi / 2 - 1e-7)]
    lathe(rows, (0, 0, 0), b.skin, 36, scale=HEAD, sharp=180)


def nose_and_ears(b, nose=.045, ears=True):
    ball((nose * 1.2, nose, nose * .9), (0, -.47, -.115), mix(b.skin, "coral", .3), 10)
    for side in (-1, 1) * ears:
        ball((.085, .06, .105), (side * .545, -.03, -.08), mix(b.skin, "coral", .12), 9)


def freckles(b):
    buttons(mix(b.skin, "brick", .6), [(side * x, z) for side in (-1, 1) for x, z in ((.25, -.17), (.31, -.15), (.3, -.21))], .013)


def spectacles(paint, radius=.15, z=-.04):
    for side in (-1, 1):
        ring(radius, .014, (side * .195, -.47, z), paint, 18, sides=4, tilt=90, turn=side * 14)
    tube([(radius - .2, -.505, z + .03), (0, -.51, z + .05), (.2 - radius, -.505, z + .03)], .013, paint)


def mirrored(*lumps):
    """Lumps of clay, each with its twin on the other side."""
    return [(radii, (side * x, y, z), side * sum(roll)) for radii, (x, y, z), *roll in lumps for side in (-1, 1)]


def sheen(colour, light="cream", part=.25):
    return colour, mix(colour, light, part)


def hair(paint, locks, steps=6):
    """A shell of locks between partings (degrees round from the nose, degrees up from the ears), once round the head."""
    columns = []
    for (a, low), (b, high) in zip(locks, locks[1:]):
        for t in spread(steps + 1, 0, 1)[:-1]:
            belly = sin(pi * t) ** .7
            edge = low + (high - low) * t - 9 * belly
            column = []
            for part, swell in ((.02, -.12), (0, -.04), (.025, .02), (.1, .055), (.25, .07), (.45, .07), (.65, .06), (.85, .05), (1, .05)):
                up = radians(edge + (90 - edge) * part)
                spot = polar(abs(cos(up)) ** .9, a + (b - a) * t - 90, sin(up)) * (1.08 + swell + .05 * belly * (1 - part))
                column.append(spot * Vector(HEAD) + Vector((0, .01, .03)))
            columns.append(column)
    sheet(list(zip(*columns)), paint, closed=True, sharp=180)


def fringe(*partings):
    """The partings of a head of hair that frames the face and leaves the ears free, given those over the brow."""
    return [(-66, -12), *partings, (66, -12), (88, 6), (115, -36), (160, -46), (200, -46), (245, -36), (272, 6), (294, -12)]


def peak(pos, paint, size=.4, tilt=12):
    """The brim at the front of a cap."""
    ball((size, size * .72, .035), pos, paint, 14, tilt=tilt)


def rig(b):
    """Every node: its parent and its place. Clips move only Body and the face bones; all other nodes just turn and stretch."""
    nodes = {"Body": (None, (0, 0, 0)), "Torso": ("Body", (0, 0, b.legs)), "Head": ("Torso", (0, 0, b.torso - .02)),
             "Tail": ("Torso", (0, b.girth * .7, .1)), "EyesBone": (None, (0, 0, 0)), "MouthBone": (None, (0, 0, 0))}
    for name, side in SIDES.items():
        nodes["Arm" + name] = ("Torso", (side * b.girth * .76, 0, b.torso * .76))
        nodes["Leg" + name] = ("Body", (side * b.girth * .45, 0, b.legs))
        nodes["Forearm" + name] = ("Arm" + name, (0, 0, -b.arm * .42))
    nodes["HeldItemAnchor"] = ("ForearmL", (0, -.24, -b.arm * .5))
    return nodes


def rig_nodes(b):
    things = {}
    for name, (parent, place) in rig(b).items():
        things[name] = node(name, place=matrix(place), parent=things.get(parent))
    return things


class Figure:
    """A dressed character. `dress(part)` opens each of its parts with `with part(name, build)`."""

    def __init__(self, dress):
        self.models, self.decals, self.lashes = {}, {}, False
        dress(self)
        self._add_limbs()
        b = self.build
        self.on_neck = matrix((0, 0, NECK * b.head), scale=b.head)
        # Only what never moves away may darken a part: the head stays over the torso, the arms do not.
        self.models["Torso"].bake([(self.models["Head"], matrix((0, 0, b.torso)) @ self.on_neck)], reach=.25, strength=.3, floor=False, rays=32)
        self.models["Head"].bake(reach=.25, strength=.6, floor=False, rays=48)

    @contextmanager
    def __call__(self, name, build):
        self.build = build
        with Model(name) as self.models[name]:
            yield

    def face(self, size=.84, eyes=-.04, mouth=-.245, lashes=False):
        """Adds the skull, and lays on it the two sheets that show face tiles."""
        skull(self.build)
        self.lashes = lashes
        for name, width, z, row, lift in (("eyes", size, eyes, 0, .012), ("mouth", .36, mouth, FIRST_MOUTH_ROW, .02)):
            grid = [[(u, v) for u in spread(11, 0, 1)] for v in spread(8, 0, 1)]
            rows = project([[((u - .5) * width, z + (v - .5) * width / 1.5) for u, v in line] for line in grid], lift)
            with Model(name) as model:
                sheet(rows, (1, 1, 1), sharp=180)
            self.decals[name] = model, [(u / TILES, (v + row) / TILES) for line in grid for u, v in line]

    def _add_limbs(self):
        b = self.build
        thick, upper, lower = .05 + b.girth * .125, b.arm * .42, b.arm * .58
        for name, side in SIDES.items():
            with self("Arm" + name, b):
                bulb = [(thick * cos(a), thick * sin(a) - (a < 0) * upper) for a in spread(8, -pi / 2, pi / 2)]
                lathe(bulb, (0, 0, 0), b.sleeve, 16, sharp=180)
            with self("Forearm" + name, b):
                if b.bare_arms:
                    lathe([(thick * .7, .14), (thick * .85, lower)], (0, 0, -lower), b.skin, 12)
                else:
                    lathe([(thick * 1.04, .2), (thick * .98, lower)], (0, 0, -lower), b.sleeve, 16)
                    lathe([(0, .17), (thick * .95, .17), (thick * 1.14, .195), (thick * 1.13, .23), (thick, .245)], (0, 0, -lower),
                          b.cuff or b.sleeve, 16, sharp=180)
                with at(0, 0, .1 - lower, scale=thick / .088):
                    ball((.095, .068, .128), (0, 0, -.012), b.skin, 14)
                    ball((.04, .042, .062), (side * .082, -.02, .012), b.skin, 8, roll=side * -36)
            with self("Leg" + name, b), at(0, 0, -b.legs):
                lathe([(thick * .9, .08), (thick * 1.1, b.legs * .6), (thick * 1.15, b.legs + .08)], (0, 0, 0), b.trousers, 10)
                ball((thick * 1.25, .18, .095), (0, -.05, .075), b.shoes, 12)
                if b.boots:
                    lathe([(thick * 1.1, .07), (thick * 1.3, .24), (thick, .25)], (0, 0, 0), b.shoes, 10)


def _textured(name, material, sheets):
    """One mesh of (model, uvs) sheets, with a material slot for each."""
    whole, uvs, slots = Model(name), [], []
    for slot, (model, model_uvs) in enumerate(sheets):
        whole.faces += [[i + len(whole.points) for i in face] for face in model.faces]
        for attribute in ("points", "normals", "colours", "glows"):
            getattr(whole, attribute).extend(getattr(model, attribute))
        uvs += model_uvs
        slots += [slot] * len(model.faces)
    mesh = whole.mesh(material)
    for _ in sheets[1:]:
        mesh.materials.append(mesh.materials[0])
    mesh.polygons.foreach_set("material_index", slots)
    for item, loop in zip(mesh.uv_layers.new().data, mesh.loops):
        item.uv = uvs[loop.vertex_index]
    return mesh


@cache
def figure(dress):
    return Figure(dress)


def make(dress):
    dressed = figure(dress)
    things = rig_nodes(dressed.build)
    for name, model in dressed.models.items():
        node(name + "Shape", model.mesh("Character"), dressed.on_neck if name == "Head" else Matrix(), things[name])
    face = _textured("Face", "FaceWithLashes" if dressed.lashes else "Face", list(dressed.decals.values()))
    node("Face", face, dressed.on_neck, things["Head"])
    crown = max((dressed.on_neck @ p).z for p in dressed.models["Head"].points) + dressed.build.legs + dressed.build.torso
    node("IndicatorAnchor", place=matrix((0, 0, crown + .15)))
    with Model("Blob") as blob:
        corners = [(-1, -1), (1, -1), (1, 1), (-1, 1)]
        flat([(x, y, 0) for x, y in corners], "white", (0, 0, .035), scale=dressed.build.girth + .36)
    node("Blob", _textured("Blob", "Blob", [(blob, corners)]))
