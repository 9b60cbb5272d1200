"""Small pictures that the code asks for by their icon id."""

from art import WHITE, Drawing, circle, rect, widgets
from packer import icon

FREE_CELL, BLOCKED_CELL, CANCEL, CONFIRM, PORTRAIT_MASK = 2430, 2431, 2432, 2433, 2471

for id, name, colour in ((FREE_CELL, "free_cell", "#4CD36A"), (BLOCKED_CELL, "blocked_cell", "#E23B22")):
    icon(id, f"ui/icon/{name}.png", Drawing(96, 96, rect(3, 3, 90, 90, colour + "80", 8, 3, WHITE + "B0")))
icon(CANCEL, "ui/icon/cancel.png", widgets.round_button("close", "cinnabar").fitted(48, 48))
icon(CONFIRM, "ui/icon/confirm.png", widgets.tick_disc(48))
icon(PORTRAIT_MASK, "ui/icon/portrait_mask.png", Drawing(80, 80, circle(40, 40, 39.5, WHITE)))
