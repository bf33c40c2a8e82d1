"""Run by Art/make, inside Blender: make.py -- ASSETS [names]. A name is that of a file without its ending, or of its folder."""
import sys
from functools import partial
from pathlib import Path

sys.dont_write_bytecode = True
sys.path.insert(0, str(Path(__file__).parent))
import body, cast, clips, kit, pictures, scenery


def model(build):
    """Turns a function that makes nodes into one that writes them to a file."""
    def write(path):
        kit.begin()
        build()
        kit.export(path)
    return write


# What writes each file, by its path under World/Models.
FILES = {
    **{f"../../{file}": write for file, write in pictures.FILES.items()},
    "Cast/Clips.glb": model(clips.make),
    **{f"Cast/{key}.glb": model(partial(body.make, dress)) for key, dress in cast.CAST.items()},
}
FILES |= {file: model(build) for file, build in scenery.MODELS.items()}
FILES |= {"../Layouts/" + file: write for file, write in scenery.LAYOUTS.items()}

assets, *wanted = sys.argv[sys.argv.index("--") + 1:]
names = {file: {Path(file).stem, Path(file).parent.name} for file in FILES}
if unknown := set(wanted).difference(*names.values()):
    sys.exit(f"Nothing is called {', '.join(sorted(unknown))}")
for file, write in FILES.items():
    if not wanted or names[file].intersection(wanted):
        path = Path(assets, "World/Models", file).resolve()
        path.parent.mkdir(parents=True, exist_ok=True)
        write(path)
