"""Makes the two fonts of this folder; README.md tells what they are for.

Needs Debian's packages fonttools and fonts-noto-core.
"""

import tempfile
from pathlib import Path

from fontTools.merge import Merger
from fontTools.subset import Options, Subsetter
from fontTools.ttLib import TTFont

NOTO = Path("/usr/share/fonts/truetype/noto")
LATIN = [*range(0x20, 0x250), *range(0x1E00, 0x1F00)]
PUNCTUATION = [*range(0x2000, 0x2070), *range(0x20A0, 0x20C0), *map(ord, "№™")]
SOURCES = {
    "NotoSans-{weight}": LATIN + PUNCTUATION,
    "NotoSansSymbols-{weight}": [ord(sign) for sign in "←↑→↓↔"],
    "NotoSansMath-Regular": [ord(sign) for sign in "−≈≠≤≥"],
    "NotoSansSymbols2-Regular": [ord(sign) for sign in "■▲▼●✓✗"],
}


def subset(name, characters, target):
    font = TTFont(NOTO / f"{name}.ttf")
    options = Options(hinting=False, layout_features=[], notdef_outline=True)
    options.drop_tables += ["GDEF", "GPOS", "GSUB", "MATH", "STAT"]
    subsetter = Subsetter(options)
    subsetter.populate(unicodes=characters)
    subsetter.subset(font)
    font.save(target)
    return font


for weight in ("Regular", "Bold"):
    with tempfile.TemporaryDirectory() as folder:
        parts = [Path(folder, f"{index}.ttf") for index in range(len(SOURCES))]
        subsets = [
            subset(name.format(weight=weight), characters, part)
            for part, (name, characters) in zip(parts, SOURCES.items())
        ]
        font = Merger().merge([str(part) for part in parts])
    # Merging takes the tallest lines of all; the text stands on those of the letters.
    font["OS/2"] = subsets[0]["OS/2"]
    for measure in ("ascent", "descent", "lineGap"):
        setattr(font["hhea"], measure, getattr(subsets[0]["hhea"], measure))
    font.save(Path(__file__).with_name(f"NotoSansPrint-{weight}.ttf"))
