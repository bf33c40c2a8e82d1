"""Takes pictures of models in the town's light, with a small rasteriser that needs no graphics driver."""
from dataclasses import dataclass, field

import numpy as np
from mathutils.geometry import tessellate_polygon
from PIL import Image

from kit import *

TO_SUN = Vector((-.46, -.56, .7)).normalized()
FINE = 3  # pictures are drawn this many times as wide and high, then averaged


@dataclass
class Subject:
    """A model in its place. With a texture it is a transparent sheet, drawn over what is solid."""
    model: Model
    place: Matrix = field(default_factory=Matrix)
    soft: bool = False  # lit as the characters are, whose faces never fall dark
    texture: Image.Image = None
    uvs: list = None


def subjects_of(model, place=Matrix()):
    """A prop with all its pieces."""
    own = [Subject(model, place)] if model.faces else []
    return own + [subject for piece, pivot in model.pieces for subject in subjects_of(piece, place @ pivot)]


@dataclass
class Camera:
    target: tuple
    span: float  # the picture's height at the target, in metres
    pitch: float = 8
    turn: float = 0
    distance: float = 14

    def view(self):
        return (matrix(self.target, turn=self.turn, tilt=90 - self.pitch) @ matrix((0, 0, self.distance))).inverted()


def framing(subjects, pitch, turn, margin=.1):
    """The camera whose square picture the subjects just fill."""
    camera = Camera((0, 0, 0), 1, pitch, turn, 60)
    seen = np.concatenate([_moved(s.model.points, camera.view() @ s.place) for s in subjects])
    low, high = seen.min(0), seen.max(0)
    camera.target = camera.view().inverted() @ Vector((low + high) / 2)
    camera.span = max((high - low)[:2]) * (1 + margin)
    return camera


def _moved(points, place):
    place = np.array(place)
    return np.array(points) @ place[:3, :3].T + place[:3, 3]


def _unit(vectors):
    return vectors / np.maximum(np.linalg.norm(vectors, axis=1, keepdims=True), 1e-9)


def _triangles(model):
    """Concave faces, such as letters and stars, cannot be cut as a fan."""
    for face in model.faces:
        if len(face) > 4:
            yield from ([face[i] for i in cut] for cut in tessellate_polygon([[model.points[i] for i in face]]))
        else:
            yield from ((face[0], face[i], face[i + 1]) for i in range(1, len(face) - 1))


def _lit(subject, eye):
    """For each vertex: its place, its colour in the shade and its colour in the sun, as the town's shader has them."""
    model, soft = subject.model, float(subject.soft)
    places = _moved(model.points, subject.place)
    normals = _unit(np.array(model.normals) @ np.linalg.inv(np.array(subject.place)[:3, :3]))
    paint, glow = np.array(model.colours), np.array(model.glows)[:, None]
    facing = np.maximum((normals * _unit(eye - places)).sum(1, keepdims=True), 0)
    up = normals[:, 2:]
    bounce, sky = np.array((.84, .76, .75)), np.array((.76, .73, .81))
    ambient = (.88, .78, .74) + .08 * facing if soft else bounce + (sky - bounce) * np.maximum(up, 0) + .05 * facing
    shade = paint * (paint * .28 + .72) * ambient + (0, .01, .06)
    sun = np.clip(((normals @ np.array(TO_SUN))[:, None] + .1 + .2 * soft) / (.95 + .2 * soft), 0, 1)
    sunlit = shade + (paint * (1.04, 1.01, .96) - shade) * sun * sun * (3 - 2 * sun)
    rim = (1 - facing) ** 3 * soft * (.16 + .1 * up)
    return np.hstack([places, *(colour + (paint - colour) * glow + rim for colour in (shade, sunlit))])


def _rasterise(screen, triangles, width, height):
    """`screen` holds (column, row, depth). For every covered pixel: its index, depth, and its nearest triangle's corners and weights."""
    a, b, c = (screen[triangles[:, i]] for i in range(3))
    area = np.cross((b - a)[:, :2], (c - a)[:, :2])
    low = np.clip(np.ceil(np.minimum(np.minimum(a, b), c)[:, :2]), 0, (width, height)).astype(int)
    high = np.clip(np.floor(np.maximum(np.maximum(a, b), c)[:, :2]) + 1, 0, (width, height)).astype(int)
    columns, rows = (high - low).T
    counts = columns * rows * (abs(area) > 1e-9)
    owner = np.repeat(np.arange(len(triangles)), counts)
    row, column = np.divmod(np.arange(counts.sum()) - np.repeat(counts.cumsum() - counts, counts), columns[owner])
    x, y = low[owner, 0] + column, low[owner, 1] + row

    def weight(p, q):
        return ((p[owner, 0] - x) * (q[owner, 1] - y) - (p[owner, 1] - y) * (q[owner, 0] - x)) / area[owner]
    u, v = weight(b, c), weight(c, a)
    inside = (u >= -1e-7) & (v >= -1e-7) & (u + v <= 1 + 1e-7)
    weights = np.stack([u[inside], v[inside], 1 - u[inside] - v[inside]], 1)
    pixels, corners = (y * width + x)[inside], triangles[owner[inside]]
    depths = (screen[corners, 2] * weights).sum(1)
    order = np.lexsort((depths, pixels))
    nearest = order[np.diff(pixels[order], prepend=-1) != 0]
    return pixels[nearest], depths[nearest], corners[nearest], weights[nearest]


def _blend(values, corners, weights):
    return sum(values[corners[:, i]] * weights[:, i:i + 1] for i in range(3))


def _sunshine(places, triangles, spots, camera, size=900):
    """How much of the sun reaches each spot, from a shadow map around the camera's target."""
    axes = np.array(TO_SUN.to_track_quat("Z", "Y").to_matrix())
    texel = camera.span * 3.2 / size

    def mapped(points):
        return (points - np.array(camera.target)) @ axes * (1 / texel, 1 / texel, -1) + (size / 2, size / 2, 0)
    pixels, depths, *_ = _rasterise(mapped(places), triangles, size, size)
    nearest = np.full(size * size, np.inf)
    nearest[pixels] = depths
    x, y, depth = mapped(spots).T
    taps = [polar(.6 * sqrt(i + .5), i * 137.5) for i in range(10)]
    return np.mean([nearest[np.clip(np.rint(y + t.y), 0, size - 1).astype(int) * size + np.clip(np.rint(x + t.x), 0, size - 1).astype(int)]
                    > depth - 7 * texel for t in taps], 0)[:, None]


def photograph(subjects, camera, size=(256, 256), shadows=False):
    """A picture with a transparent ground."""
    width, height = size[0] * FINE, size[1] * FINE
    view = camera.view()
    eye = np.array(view.inverted().translation)

    def draw(vertices, triangles):
        x, y, z = _moved(vertices[:, :3], view).T
        zoom = height / camera.span * camera.distance / -z
        screen = np.stack([(width - 1) / 2 + x * zoom, (height - 1) / 2 - y * zoom, 1 / z], 1)
        pixels, depths, corners, weights = _rasterise(screen, triangles, width, height)
        return pixels, depths, _blend(vertices, corners, weights * screen[corners, 2] / depths[:, None])

    solids = [s for s in subjects if not s.texture]
    firsts = np.cumsum([0] + [len(s.model.points) for s in solids])
    vertices = np.concatenate([_lit(s, eye) for s in solids])
    triangles = np.concatenate([np.array(list(_triangles(s.model))) + first for s, first in zip(solids, firsts)])
    pixels, depths, seen = draw(vertices, triangles)
    sun = _sunshine(vertices[:, :3], triangles, seen[:, :3], camera) if shadows else 1
    picture, nearest = np.zeros((width * height, 4)), np.zeros(width * height)
    picture[pixels, :3], picture[pixels, 3], nearest[pixels] = seen[:, 3:6] + (seen[:, 6:9] - seen[:, 3:6]) * sun, 1, depths

    for decal in (s for s in subjects if s.texture):
        pixels, depths, seen = draw(np.hstack([_lit(decal, eye), decal.uvs]), np.array(list(_triangles(decal.model))))
        pixels, seen = pixels[depths < nearest[pixels]], seen[depths < nearest[pixels]]
        texels = np.asarray(decal.texture)[((1 - seen[:, 10]) * (decal.texture.height - 1)).round().astype(int),
                                           (seen[:, 9] * (decal.texture.width - 1)).round().astype(int)] / 255
        picture[pixels, :3] += (seen[:, 6:9] * texels[:, :3] - picture[pixels, :3]) * texels[:, 3:]

    pixels = (np.clip(picture, 0, 1) * 255).round().astype(np.uint8).reshape(height, width, 4)
    return Image.fromarray(pixels).resize(size, Image.HAMMING)
