"""Where things stand. A layout is a tree of places, written as a template that a scene includes.

Seen from above x is right and y is up the screen, and a thing that isn't turned faces the camera. In the scene y becomes z.
"""
import json

from kit import *


class Place:
    """A plain object. Those made by `put` are instances of a template."""

    def __init__(self, name="", x=0, y=0, z=0, turn=0, scale=1, template=None, kind=None, pitch=0, facing=False):
        self.name, self.template, self.kind = name, template, kind
        self.position, self.turn, self.scale, self.pitch, self.facing = Vector((x, y, z)), turn, scale, pitch, facing
        self.children, self.components = [], []

    def add(self, place):
        self.children.append(place)
        return place

    def group(self, name, *pos, **pose):
        return self.add(Place(name, *pos, **pose))

    def put(self, kind, x=0, y=0, turn=0, scale=1, z=0, name=None):
        """Repeats are numbered, so that a path finds each of them."""
        count = sum(child.kind == kind for child in self.children)
        name = name or kind + (str(count + 1) if count else "")
        return self.add(Place(name, x, y, z, turn, scale, f"World/Templates/Props/{kind}.json", kind, facing=True))

    def carry(self, kind, x, y, z):
        """Puts something on this thing, which jumps when this one is tapped."""
        if not self.components:
            self.components.append(dict(type="BoopLaunchRidersBehaviour", riders=[]))
        self.components[0]["riders"].append(self.put(kind, x, y, z=z).name)

    def spot(self, kind, name, x, y, turn=0, z=0):
        return self.add(Place(name, x, y, z, turn, template=f"World/Templates/Spots/{kind}.json", facing=True))

    def block(self, kind, x, y, width, depth, height, z=0):
        """An unseen box, made by scaling a template with a collider of one metre."""
        name = f"{kind}{len(self.children) + 1}"
        return self.add(Place(name, x, y, z + height / 2, scale=(width, depth, height), template=f"World/Templates/Blocks/{kind}.json"))

    def things(self, frame=Matrix(), leave_out=()):
        """The kind and the matrix of everything in and below this place."""
        frame = frame @ matrix(self.position, self.turn, scale=self.scale)
        if self.kind:
            yield self.kind, frame
        for child in self.children:
            if child.name not in leave_out:
                yield from child.things(frame, leave_out)

    def record(self, parent_faces=False):
        """A model's front is +z and the camera looks along +z, so what faces the camera is turned half round."""
        x, y, z = self.position
        flip = -1 if parent_faces else 1
        size = (self.scale,) * 3 if isinstance(self.scale, (int, float)) else self.scale
        pose = dict(position=((x * flip, z, y * flip), 0),
                    rotation=((self.pitch, (180 * (self.facing != parent_faces) - self.turn) % 360, 0), 0),
                    scale=((size[0], size[2], size[1]), 1))
        record = {key: value for key, value in dict(name=self.name, template=self.template).items() if value}
        record |= {key: [_tidy(v) for v in values] for key, (values, usual) in pose.items() if any(v != usual for v in values)}
        if self.components:
            record["components"] = self.components
        return record

    def text(self, parent_faces=False, indent=""):
        """One line for each object. A template of its own brings the children of a lot."""
        line = indent + json.dumps(self.record(parent_faces), ensure_ascii=False)
        if not self.children or isinstance(self, Lot):
            return line
        children = ",\n".join(child.text(self.facing, indent + "    ") for child in self.children)
        return f'{line[:-1]}, "children": [\n{children}\n{indent}]}}'

    def write(self, path):
        whole = Place(self.name)
        whole.children = self.children
        path.write_text(whole.text() + "\n")


class Lot(Place):
    """A building's ground. Its layout is a file of its own, which the lot's template includes and gives behaviour."""

    def __init__(self, name, x, y, width, depth):
        super().__init__(name + "Lot", x, y, template=f"World/Templates/Lots/{name}Lot.json")
        self.key, self.width, self.depth = name, width, depth

    def covers(self, p, margin=0):
        return abs(p.x - self.position.x) < self.width / 2 + margin and abs(p.y - self.position.y) < self.depth / 2 + margin


def _tidy(number):
    number = round(number, 2)
    return int(number) if number == int(number) else number
