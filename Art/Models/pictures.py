"""The pictures that the interface shows: portraits, unlock icons, items and television stills."""
import json
from functools import partial
from itertools import product

import numpy as np
from PIL import Image

import buildings
import clips
import faces
import features
import furniture
import plants
import props
from body import figure
from cast import CAST
from items import ITEMS
from kit import *
from studio import Camera, Subject, framing, photograph, subjects_of
from television import SHOWS, Stage


def portrait(dress, path):
    """The head with its hat, and the shoulders running out of the picture's lower edge."""
    begin()
    dressed = figure(dress)
    head = [dressed.on_neck @ p for p in dressed.models["Head"].points]
    neck, above = dressed.build.legs + dressed.build.torso, min(max(p.z for p in head) + .06, 1.62)
    span = max(above + .3, 2 * max(abs(p.x) for p in head) + .08, 1.55)
    pose = clips.REST | dict(Head=(-4, 0, 0), mouth="grin", Tail=(0, 0, 60))
    below = .3 + min((span - above - .3) / 2, .16)  # no farther, or the shortest show their legs
    camera = Camera((0, 0, neck + span / 2 - below), span, 4, -10)
    photograph(clips.posed(dress, pose), camera).save(path, optimize=True)


def _variants(descriptors):
    """Every choice of one value for each descriptor, sorted by descriptor as the item catalogue's keys are."""
    names = sorted(descriptors)
    return [dict(zip(names, values)) for values in product(*(descriptors[name] for name in names))]


def _item_file(key, variant):
    return ".".join([key, *(f"{name}-{value}" for name, value in variant.items()), "png"])


def item_picture(key, variant, path):
    build, _, pitch = ITEMS[key]
    begin()
    with Model(key) as model:
        build(**{name: value for name, value in variant.items() if name != "size"})
    subjects = [Subject(model.bake(reach=.3, strength=.55, floor=False, rays=24), soft=True)]
    photograph(subjects, framing(subjects, pitch, 0, .7 if variant.get("size") == "small" else .1)).save(path, optimize=True)


def item_index(path):
    """A row for every way to name an item, also with some or all of its descriptors left out."""
    rows = []
    for key, (_, descriptors, _) in ITEMS.items():
        for named in _variants({name: (None, *values) for name, values in descriptors.items()}):
            shown = {name: value or descriptors[name][0] for name, value in named.items()}
            pairs = ",".join(f"{name}={value}" for name, value in named.items() if value)
            rows.append(json.dumps({"itemKey": key, "descriptors": pairs, "file": _item_file(key, shown)}))
    path.write_text("[\n    " + ",\n    ".join(rows) + "\n]\n")


def still(show, number, path, size=(480, 300)):
    build, sky = SHOWS[show]
    begin()
    stage = Stage()
    with Model(show) as scenery:
        build(stage, number)
    rows = np.array([[(*mix(*sky, part), 1)] for part in spread(size[1], 1.2, -.4)])
    picture = Image.fromarray((rows * 255).astype(np.uint8)).resize(size)
    picture.alpha_composite(photograph([Subject(scenery), *stage.subjects], Camera((0, 0, 1.4), 3.7, 9), size, shadows=True))
    picture.convert("RGB").save(path, optimize=True)


def lawn(radius):
    with Model("Lawn") as model:
        lathe([(radius - .2, -.5), (radius, -.2)], (0, 0, 0), "soil", 40)
        lathe([(radius, -.25), (radius + .08, -.1), (radius - .05, 0), (0, 0)], (0, 0, 0), ("leaf", "grass"), 40, sharp=180)
    return subjects_of(model)


def park():
    placed = [(buildings.bandstand(), (.9, .2)), (plants.tree("pink"), (-1.9, 1.2)), (props.bench(), (-1.3, -1.7)), (plants.bush("white"), (1.6, -2.1))]
    return lawn(3.3) + [subject for model, pos in placed for subject in subjects_of(model, matrix(pos))]


def television_set():
    with Model("Programme") as programme:
        panel([(-.75, -.5), (.75, -.5), (.75, .5), (-.75, .5)], (-.14, -.44, 1.59), "sky", glow=1)
        panel([(.75, -.5), *((x, -.25 + .1 * sin(x * 4)) for x in spread(12, .75, -.75)), (-.75, -.5)], (-.14, -.45, 1.59), "grass", glow=1)
        panel([polar(.2, a) for a in around(20)], (.2, -.45, 1.78), "gold", glow=1)
    return subjects_of(furniture.television_set()) + subjects_of(programme)


def gems():
    return [subject for x, y, z, roll, size in ((0, 0, .2, 0, 1.5), (-.45, -.3, 0, -22, .85), (.45, -.3, 0, 22, .85))
            for subject in subjects_of(features.gem(), matrix((x, y, z), roll=roll, scale=size))]


def _alone(prop):
    return lambda: subjects_of(prop())


ICONS = {"Cafe": _alone(buildings.cafe), "KivoMart": _alone(buildings.mart), "Restaurant": _alone(buildings.restaurant),
         "ClothingShop": _alone(buildings.clothing_shop), "Park": park, "BulletinBoard": _alone(props.notice_board),
         "Tv": television_set, "Gems": gems}


def icon(gather, path):
    begin()
    subjects = gather()
    photograph(subjects, framing(subjects, 16, -18, .05), shadows=True).save(path, optimize=True)


# What writes each file, by its path under Assets.
FILES = {
    "World/Pictures/Faces.png": partial(faces.draw, False),
    "World/Pictures/FacesWithLashes.png": partial(faces.draw, True),
    **{f"World/Pictures/Portraits/{key.lower()}.png": partial(portrait, dress) for key, dress in CAST.items()},
    **{f"World/Pictures/Unlocks/{name}.png": partial(icon, gather) for name, gather in ICONS.items()},
    **{f"Backend/Art/Tv/{show}-{number + 1}.png": partial(still, show, number) for show in SHOWS for number in range(2)},
    "Backend/Art/Items/Index.json": item_index,
    **{f"Backend/Art/Items/{_item_file(key, variant)}": partial(item_picture, key, variant)
       for key, (_, descriptors, _) in ITEMS.items() for variant in _variants(descriptors)},
}
