"""The shared interface pictures, ui/kit/NAME.png; screens and layouts name them as image=NAME."""

from functools import partial

from art import Drawing, kit, vistas, widgets
from packer import picture, stretchable

# Name: how it is drawn at any size, and the size whose thirds the engine stretches.
NINE_SLICES = {
    "panel": (widgets.panel, 96, 96),
    "tray": (widgets.tray, 96, 96),
    "plaque": (widgets.plaque, 96, 54),
    "inset": (widgets.inset, 48, 48),
    "row": (widgets.row, 48, 48),
    "row_chosen": (widgets.chosen_row, 48, 48),
    "input": (widgets.input_box, 48, 48),
    "pill": (widgets.pill, 66, 45),
    "strip": (widgets.strip, 30, 24),
    "veil": (partial(widgets.strip, opacity=0.8), 48, 48),
    "shade": (widgets.shade, 12, 12),
    "gloom": (partial(widgets.shade, opacity=0.4), 12, 12),
    "clear": (Drawing, 12, 12),
    "highlight": (widgets.highlight, 48, 48),
    "rule": (widgets.rule, 12, 6),
    "tab_on": (partial(widgets.tab, on=True), 48, 48),
    "tab_off": (partial(widgets.tab, on=False), 48, 48),
    "trough": (widgets.trough, 30, 18),
    "dim": (partial(widgets.button, colour="dim"), 60, 54),
}
for colour in ("cinnabar", "walnut"):
    NINE_SLICES[colour] = (partial(widgets.button, colour=colour), 60, 54)
    NINE_SLICES[f"{colour}_down"] = (partial(widgets.button, colour=colour, pressed=True), 60, 54)
for colour in widgets.BAR_COLOURS:
    NINE_SLICES[f"bar_{colour}"] = (partial(widgets.bar, colour=colour), 129, 12)

ROUND_BUTTON_COLOURS = {"close": "cinnabar", "plus": "jade"}
HEAD_UP_WORDS = {"gift": "活动", "task": "任务", "gear": "系统", "social": "社交", "bag": "背包", "hero": "武将",
                 "build": "建造"}

PICTURES = {
    "toggle_on": kit("toggle-on"), "toggle_off": kit("toggle-off"), "dot": kit("dot"), "lock": kit("lock"),
    "bamboo": kit("bamboo"),
    "check_on": widgets.check_box(True), "check_off": widgets.check_box(False),
    "star": widgets.rating_star(True), "star_off": widgets.rating_star(False),
    "tile": widgets.tile(), "cell_empty": widgets.empty_tile(),
    "cell_locked": widgets.locked_tile(),
    "pale_hills": vistas.pale_hills(800, 170), "quiet_pavilion": vistas.quiet_pavilion(),
    "arrow_right": widgets.arrow(), "arrow_left": widgets.arrow(180),
    "glow": widgets.glow(128), "spark": widgets.spark(32),
}
for ending, pressed in (("", False), ("_down", True)):
    for sign in widgets.SIGNS:
        name = {"left": "previous", "right": "next", "up": "raise", "down": "lower"}.get(sign, sign)
        PICTURES[name + ending] = widgets.round_button(sign, ROUND_BUTTON_COLOURS.get(sign, "walnut"), pressed)
    for icon, text in HEAD_UP_WORDS.items():
        PICTURES[f"hud_{icon}{ending}"] = widgets.head_up_button(kit(f"hud-{icon}"), text, pressed)
    PICTURES[f"hud_war{ending}"] = widgets.disc(96, "cinnabar", pressed).plus(kit("hud-war").centred(50, 47, 1.15))
for resource in ("silver", "gold", "wood", "stone", "stamina", "leadership"):
    PICTURES[resource] = kit(f"res-{resource}")
PICTURES |= {f"quality_{grade}": widgets.quality_tile(grade) for grade in range(6)}
PICTURES |= {f"troop_{troop}": kit(f"troop-{troop}") for troop in range(101, 108)}
PICTURES |= {f"faction_{faction}": kit(f"faction-{faction}") for faction in range(4)}
PICTURES |= {f"banner_{faction}": widgets.banner(faction) for faction in range(4)}
PICTURES |= {f"mark_{name}": widgets.mark(name) for name in ("main", "guard", "line_up", "strongest")}

for name, slices in NINE_SLICES.items():
    stretchable(f"ui/kit/{name}.png", *slices)
for name, drawing in PICTURES.items():
    picture(f"ui/kit/{name}.png", drawing)

# As high as the trough, for ProgressBarNode, which lays both on one corner. Its caps are 9 wide.
picture("ui/kit/fill_own.png", Drawing(66, 18, widgets.bar(60, 12).at(3, 3)))
