"""The ground on which a server fights a raid out: the city's grid, open everywhere."""

from packer import row

ROWS, COLUMNS, GRASS = 20, 30, 1

row("fight", id=904, unused1="掠夺", rows=ROWS, columns=COLUMNS, terrain=[[GRASS] * COLUMNS] * ROWS, maxRounds=15)
