"""The battlefields: one drawing in signs gives both a fight's terrain and its map."""

from functools import cache
from typing import NamedTuple

from art import landscape
from packer import painted_map, property_list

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


@cache
def map_file(field, climate):
    """Only the maps that a fight names are painted."""
    name = f"{field}_{climate}.tmx"
    painted_map(f"scene/map/{name}", landscape.battlefield(FIELDS[field].split(), landscape.CLIMATES[climate]),
                landscape.TILE)
    return name


def terrain_columns(field, climate):
    """The cells of a Fight.txt row that describe the ground."""
    grid = FIELDS[field].split()
    return dict(mapFile=map_file(field, climate), rows=len(grid), columns=len(grid[0]),
                terrain=[[TERRAINS[sign].type + 1 for sign in signs] for signs in grid])


BY_TYPE = {terrain.type: terrain for terrain in TERRAINS.values()}
property_list("ui/layers/FightLayer/area_config.plist",
              [{"name": terrain.name, "moveSoundType": terrain.marching}
               for terrain in (BY_TYPE.get(number, BY_TYPE[0]) for number in range(max(BY_TYPE) + 1))])
