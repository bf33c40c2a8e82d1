"""Run by Art/make: make.py ASSETS [names]. Writes each sound as Ogg Vorbis. The town's stand beside the settings file by which it knows them."""
import json
import subprocess
import sys
from pathlib import Path

sys.dont_write_bytecode = True
import ambience, effects, music
from synth import *


def looped(make, decibels):
    return lambda: levelled(make(), decibels)


def music_loop(make, decibels):
    def finished():
        sides = brightened(make())
        return levelled(sides / sides.std(1, keepdims=True), decibels)  # neither ear hears more than the other
    return finished


def one_shot(make, decibels, colour):
    def finished():
        lead = RATE // 10  # room for what the filter spreads before the attack, which would wrap around to the end
        sound = colour(filtered(np.pad(in_room(make()), (lead, 0)), 50, 14000))
        sound = levelled(sound, decibels, .2)[lead - RATE // 500:]
        return faded(sound[:np.flatnonzero(abs(sound) > .002)[-1]], .002, .08)
    return finished


def one_shots(folder, sounds, decibels, colour=np.array):
    return {f"{folder}/{name}": one_shot(make, decibels, colour) for name, make in sounds.items()}


# What makes each clip, by its path. Music lies well below speech, and ambience below the music.
TOWN = {
    "Music/Town": music_loop(music.town, -23), "Music/Cafe": music_loop(music.cafe, -24), "Music/KivoMart": music_loop(music.mart, -24),
    "Music/Restaurant": music_loop(music.restaurant, -24), "Music/WordSort": music_loop(music.word_sort, -24),
    "Music/Celebration": music_loop(music.celebration, -15),
    "Music/TownAmbience": looped(ambience.town, -34), "Music/CafeAmbience": looped(ambience.cafe, -36),
    "Music/KivoMartAmbience": looped(ambience.room, -38),
    **one_shots("Sounds/Touch", effects.TOUCH, -19), **one_shots("Sounds/Interface", effects.INTERFACE, -21),
    **one_shots("Sounds/Interface", effects.ANSWERS, -17), **one_shots("Sounds/Rewards", effects.REWARDS, -16, brightened),
    **one_shots("Sounds/Kivo", effects.KIVO, -17),
}
CHEST = one_shots("Sounds", effects.CHEST, -16, brightened)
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
if unknown := set(wanted).difference(*(clip.split("/") for clip in (*TOWN, *CHEST))):
    sys.exit(f"No sound is called {', '.join(sorted(unknown))}")
for folder, clips in (("World", TOWN), ("UpgradableChest", CHEST)):
    for clip, make in clips.items():
        if not wanted or set(clip.split("/")).intersection(wanted):
            seed(clip)
            write(make(), Path(assets, folder, clip + ".ogg"))
            for name in (clip, *ALSO_KNOWN_AS.get(clip, ())) if clips is TOWN else ():
                Path(assets, folder, name + ".json").write_text(json.dumps({"clip": f"{folder}/{clip}.ogg"}) + "\n")
