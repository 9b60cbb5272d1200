"""The battlefields: one drawing in signs gives both a fight's terrain and its map."""

from typing import NamedTuple

from art import Drawing, kit, line, paint, polygon, rect
from packer import property_list, tile_map

TILE = 64
SHORE = 9
WATER_BLUE, RIPPLE, SAND = "#6DB1B4", "#D5EFEA", "#E6D39C"
ON_SOFT_GROUND, ON_HARD_GROUND, IN_WATER = 1, 2, 3


class Terrain(NamedTuple):
    type: int
    name: str
    marching: int


# The client puts a boat under units on type 13. troops.rows has what each type costs to enter.
TERRAINS = {
    ",": Terrain(0, "草地", ON_SOFT_GROUND), "=": Terrain(1, "道路", ON_HARD_GROUND),
    "T": Terrain(2, "树林", ON_SOFT_GROUND), "n": Terrain(3, "丘陵", ON_SOFT_GROUND),
    "#": Terrain(4, "桥梁", ON_HARD_GROUND), "A": Terrain(5, "山崖", ON_HARD_GROUND),
    "~": Terrain(13, "水面", IN_WATER),
}

# The enemy stands at the left, the player's formation in rows 3 to 5 of columns 10 to 13.
FIELDS = {
    "plain": """TTT,,,,,,,,,,TT
                T,,,,,,n,,,,,,T
                ,,,,,,,,,,,,,,,
                ,,,,,,,,,,,,,,,
                ===============
                ,,,,,,,,,,,,,,,
                ,,,,,,,,,,,,,,,
                ,,,,,,,T,,,,,,,
                T,,,,,TTT,,,,,n
                TT,,,,,TT,,,,nn""",
    "forest": """TTTTTTTT,,TTTTT
                 TT,,,TTT,,,,,TT
                 T,,,,,T,,,,,,,T
                 ,,,,,,,,T,,,,,,
                 ,,,,,,,,,,,,,,,
                 ,,,,,,T,,,,,,,,
                 ,,,,,,,,,,,,,,,
                 T,,,,,,TT,,,,,T
                 TT,,,TTTTT,,,TT
                 TTTTTTTTTTTTTTT""",
    "pass": """AAAAAAAAAAAnnTT
               n,,,,nAAAn,,,,T
               ,,,,,,nAn,,,,,,
               ,,,,,,,,,,,,,,,
               ===============
               ,,,,,,,,,,,,,,,
               ,,,,,,,n,,,,,,,
               ,,,,,,nAn,,,,,,
               T,,,,nAAAn,,,,n
               TTnAAAAAAAAAnnA""",
    "river": """TT,,,,,~~,,,,TT
                T,,,,,,~~,,,,,T
                ,,,,,,,~~,,,,,,
                ,,,,,,,~,,,,,,,
                =======#=======
                ,,,,,,,~,,,,,,,
                ,,,,,,,~,,,,,,,
                ,,,,,,~~,,,,,,,
                n,,,,,~~,,,,,,T
                nn,,,~~~~,,,,TT""",
    "cliffs": """~~~~~~~~~~,nAAA
                 ~~~~~~~~~~,,,nA
                 ~~~~~~~~~,,,,,n
                 ~~~~~~~~~,,,,,,
                 ~~~~~~~~,,,,,,,
                 ~~~~~~~~,,,,,,,
                 ~~~~~~~~~,,,,,,
                 ~~~~~~~~~,,,,,T
                 ~~~~~~~~~~,,,TT
                 ~~~~~~~~~~~,TTT""",
}

SIDES = ((-1, 0), (0, 1), (1, 0), (0, -1))
GRASSES = "ghijklmn"
GRASS_PARTS = ("0", "1", "0b", "1b", "2", "3", "2b", "3b")
# Water tiles, by the bits of the sides on which land lies.
WATERS = "0123456789abcdef"


def water(land_sides):
    shores = [(0, 0, TILE, SHORE), (TILE - SHORE, 0, SHORE, TILE), (0, TILE - SHORE, TILE, SHORE), (0, 0, SHORE, TILE)]
    ripples = [line(f"M{x} {y}q4 -4 8 0t8 0", RIPPLE, 1.5, opacity=0.7) for x, y in ((15, 24), (33, 43))]
    return Drawing(TILE, TILE, rect(0, 0, TILE, TILE, WATER_BLUE), ripples,
                   [rect(*shore, SAND) for bit, shore in enumerate(shores) if land_sides >> bit & 1])


def crag():
    return Drawing(TILE, TILE, polygon([(2, 59), (13, 22), (21, 30), (34, 4), (47, 32), (53, 25), (62, 59)],
                                       paint("stone"), edge=2, ink="#3A1D0E"),
                   line("M34 6L29 30L35 40L30 57M52 28L47 46", "#3A1D0E", 1.2, opacity=0.45),
                   line("M31 14L24 29", "#FFFFFF", 2, opacity=0.6))


TILES = ({sign: kit(f"tile-grass{part}") for sign, part in zip(GRASSES, GRASS_PARTS)}
         | {sign: water(sides) for sides, sign in enumerate(WATERS)}
         | {"=": kit("tile-road"), "#": kit("tile-bridge"), "T": kit("tile-forest"), "H": kit("tile-hill"), "A": crag()})
SCENERY = {"=": "=", "#": "#", "T": "T", "n": "H", "A": "A"}


def ground_tile(grid, r, c):
    def is_water(row, column):
        inside = 0 <= row < len(grid) and 0 <= column < len(grid[0])
        return not inside or grid[row][column] in "~#"

    if is_water(r, c):
        return WATERS[sum(1 << bit for bit, (dr, dc) in enumerate(SIDES) if not is_water(r + dr, c + dc))]
    ornament = (r * 7 + c * c * 3 + r * c) % 4
    return GRASSES[2 * ornament + (r + c) % 2]


def terrain_columns(field):
    """The cells of a Fight.txt row that describe the ground."""
    grid = FIELDS[field].split()
    return dict(mapFile=f"{field}.tmx", rows=len(grid), columns=len(grid[0]),
                terrain=[[TERRAINS[sign].type + 1 for sign in signs] for signs in grid])


def add_map(field):
    grid = FIELDS[field].split()
    ground = " ".join("".join(ground_tile(grid, r, c) for c in range(len(signs))) for r, signs in enumerate(grid))
    scenery = " ".join("".join(SCENERY.get(sign, ".") for sign in signs) for signs in grid)
    tile_map(f"scene/map/{field}.tmx", TILES, {"ground": ground, "scenery": scenery}, tileset="battle_tiles.png")


for field_name in FIELDS:
    add_map(field_name)

BY_TYPE = {terrain.type: terrain for terrain in TERRAINS.values()}
property_list("ui/layers/FightLayer/area_config.plist",
              [{"name": terrain.name, "moveSoundType": terrain.marching}
               for terrain in (BY_TYPE.get(number, BY_TYPE[0]) for number in range(max(BY_TYPE) + 1))])
