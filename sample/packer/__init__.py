"""The pack builder. The names below are what the modules in areas/ describe their files with."""

from .layouts import layout
from .pack import file, gbk_file
from .pictures import cells, picture, picture_font, property_list, sheet, stretchable
from .rules import in_words, rule
from .screens import screen
from .skeletons import Skeleton, atlas, pose
from .sounds import Instrument, Voice, sound
from .sources import SourceError
from .tables import icon, row
from .texts import dictionary_reference, setting, text
from .tilemaps import painted_map, prop, tile_map
