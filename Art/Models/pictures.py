"""The pictures that the interface shows: portraits, unlock icons, items and television stills."""
from functools import partial

import clips
import faces
from body import figure
from cast import CAST
from kit import *
from studio import Camera, photograph


def portrait(dress, path):
    """The head with its hat, and the shoulders running out of the picture's lower edge."""
    begin()
    dressed = figure(dress)
    head = [dressed.on_neck @ p for p in dressed.models["Head"].points]
    neck, above = dressed.build.legs + dressed.build.torso, min(max(p.z for p in head) + .06, 1.62)
    span = max(above + .3, 2 * max(abs(p.x) for p in head) + .08, 1.55)
    pose = clips.REST | dict(Head=(-4, 0, 0), mouth="grin", Tail=(0, 0, 60))
    camera = Camera((0, 0, neck + span / 2 - .3 - (span - above - .3) / 2), span, 4, -10)
    photograph(clips.posed(dress, pose), camera).save(path, optimize=True)


# What writes each file, by its path under Assets.
FILES = {
    "World/Pictures/Faces.png": partial(faces.draw, False),
    "World/Pictures/FacesWithLashes.png": partial(faces.draw, True),
    **{f"World/Pictures/Portraits/{key.lower()}.png": partial(portrait, dress) for key, dress in CAST.items()},
}
