"""The files of the town and its shops: a model for each kind of thing, the ground under them, and the layouts."""
from functools import partial

import catalog, features, ground, kit, rooms, town


def thing(kind):
    kit.nodes(catalog.build(kind), kind)


def land():
    ground.land(town.sites(), catalog.standing(town.plan()))


def room(name):
    rooms.interior(name, catalog.standing(rooms.PLANS[name]()))


MODELS = {
    **{f"{folder}/{kind}.glb": partial(thing, kind) for folder, kinds in catalog.FOLDERS.items() for kind in kinds},
    "Activities/Television.glb": features.television,
    "Places/Land.glb": land,
    "Places/Horizon.glb": ground.horizon,
    **{f"Places/{name}Room.glb": partial(room, name) for name in rooms.PLANS},
}

LAYOUTS = {
    "Town.json": town.plan().write,
    "WordSort.json": features.word_sort().write,
    **{f"{site.name}.json": site.write for site in town.sites()},
    **{f"{name}.json": plan().write for name, plan in rooms.PLANS.items()},
}
