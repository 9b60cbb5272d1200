"""Words for the rows of this area's screens."""

from .pictures import FOLDER

# Draws nothing; what lies in it counts from the page's corner.
GROUP = "slice image=clear size=850,360 origin"
CORNER = "anchor=bottom-left"
TAB = f"tab toggle image=tab_off pressed={FOLDER}/tab_chosen.png anchor=bottom-left"
SWITCH = "walnut toggle image=walnut pressed=cinnabar font=22 size=124,46"
HILLS = "sprite image=pale_hills anchor=bottom"


def empty_hint(row, place, words, advice):
    return f"""{row} sprite image=quiet_pavilion at={place}
  - stress "{words}" font=24 at=50%,-20
  - caption "{advice}" at=50%,-52"""


def art(name):
    return f"sprite image={FOLDER}/{name}.png"


def network(name, size=72):
    return f"button image={FOLDER}/{name}_{size}.png pressed={FOLDER}/{name}_{size}_down.png size={size},{size}"
