"""Run by Art/make: make.py ASSETS [names]. Writes each sound as Ogg Vorbis, beside the settings file by which the town knows it."""
import json
import subprocess
import sys
from pathlib import Path

sys.dont_write_bytecode = True
import ambience, effects, music
from synth import *


def looped(make, decibels):
    return lambda: levelled(make(), decibels)


def one_shot(make, decibels):
    def finished():
        lead = RATE // 10  # room for what the filter spreads before the attack, which would wrap around to the end
        sound = levelled(filtered(np.pad(in_room(make()), (lead, 0)), 50, 9000), decibels)[lead - RATE // 500:]
        return faded(sound[:np.flatnonzero(abs(sound) > .002)[-1]], .002, .08)
    return finished


# What makes each clip, by its path under World. Music lies well below speech, and ambience below the music.
CLIPS = {
    "Music/Town": looped(music.town, -23), "Music/Cafe": looped(music.cafe, -24), "Music/KivoMart": looped(music.mart, -24),
    "Music/Restaurant": looped(music.restaurant, -24), "Music/WordSort": looped(music.word_sort, -24),
    "Music/Celebration": looped(music.celebration, -19),
    "Music/TownAmbience": looped(ambience.town, -34), "Music/CafeAmbience": looped(ambience.cafe, -36),
    "Music/KivoMartAmbience": looped(ambience.room, -46),
    **{f"Sounds/{folder}/{name}": one_shot(make, decibels)
       for folder, sounds, decibels in (("Touch", effects.TOUCH, -19), ("Interface", effects.INTERFACE, -21),
                                        ("Rewards", effects.REWARDS, -16), ("Kivo", effects.KIVO, -17))
       for name, make in sounds.items()},
}
# Further settings files that name a clip.
ALSO_KNOWN_AS = {"Music/KivoMart": ["Music/ClothingShop"], "Music/CafeAmbience": ["Music/RestaurantAmbience"],
                 "Music/KivoMartAmbience": ["Music/ClothingShopAmbience"]}


def write(sound, path):
    channels = np.atleast_2d(sound)
    path.parent.mkdir(parents=True, exist_ok=True)
    # -R gives the same bytes on every run.
    subprocess.run(["sox", "-R", "-t", "f32", "-r", str(RATE), "-c", str(len(channels)), "-", "-C", "2", "--comment", "", path],
                   input=channels.T.astype("<f4").tobytes(), check=True)


assets, *wanted = sys.argv[1:]
if unknown := set(wanted).difference(*(clip.split("/") for clip in CLIPS)):
    sys.exit(f"No sound is called {', '.join(sorted(unknown))}")
for clip, make in CLIPS.items():
    if not wanted or set(clip.split("/")).intersection(wanted):
        seed(clip)
        write(make(), Path(assets, "World", clip + ".ogg"))
        for name in (clip, *ALSO_KNOWN_AS.get(clip, ())):
            Path(assets, "World", name + ".json").write_text(json.dumps({"clip": f"World/{clip}.ogg"}) + "\n")
