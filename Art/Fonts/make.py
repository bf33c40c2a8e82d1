"""Run by Art/make: make.py ASSETS. Takes the interface's fonts from Debian's packages, without the signs and hints that texts never need."""
import shutil
import sys
from pathlib import Path

from fontTools import subset
from fontTools.ttLib import TTFont

SYSTEM = Path("/usr/share/fonts")
TARGET = Path(sys.argv[1], "Fonts")
SKIN_TONES = range(0x1F3FB, 0x1F400)


def rows(encoding, first, last):
    """The characters in these rows of a national character set, which lists the common ones first."""
    pairs = (bytes([row + 0xA0, cell + 0xA0]) for row in range(first, last + 1) for cell in range(1, 95))
    return {ord(letter) for pair in pairs for letter in pair.decode(encoding, "ignore")}


def write(source, name, wanted, features=(), mend=lambda font: None):
    options = subset.Options(font_number=0, hinting=False, notdef_outline=True, name_IDs=["*"], layout_features=list(features))
    font = subset.load_font(SYSTEM / source, options)
    chosen = subset.Subsetter(options)
    chosen.populate(unicodes=[sign for sign in font.getBestCmap() if wanted(sign)])
    chosen.subset(font)
    mend(font)
    font.save(TARGET / name)


def without_skin_tones(font):
    """A tone behind an emoji is drawn as nothing, which leaves the yellow one."""
    nothing = font.getBestCmap()[0x200D]
    font["hmtx"][nothing] = (0, 0)
    for table in font["cmap"].tables:
        if table.format == 12:
            table.cmap.update(dict.fromkeys(SKIN_TONES, nothing))


# The licence reserves the name of the app's own face for the original files.
for cut in ("Medium", "Bold"):
    shutil.copyfile(SYSTEM / f"truetype/quicksand/Quicksand-{cut}.ttf", TARGET / f"Quicksand-{cut}.ttf")

for face in ("Sans", "Serif"):
    for cut in ("Regular", "Bold"):
        write(f"truetype/noto/Noto{face}-{cut}.ttf", f"Noto{face}-{cut}.ttf", lambda sign: True, features="*")

common = rows("euc_jp", 1, 47) | rows("gb2312", 1, 87) | rows("euc_kr", 1, 40)
common = {sign for sign in common if sign >= 0x2E80} | {*range(0x2190, 0x2E80), ord(" ")}  # with arrows, shapes and dingbats
write("opentype/noto/NotoSansCJK-Regular.ttc", "NotoSansCJK-Regular.otf", lambda sign: sign in common)

write("truetype/noto/NotoColorEmoji.ttf", "NotoColorEmoji.ttf", lambda sign: sign not in SKIN_TONES, mend=without_skin_tones)
