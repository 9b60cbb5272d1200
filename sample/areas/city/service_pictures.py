"""The signs in the service buildings' bubbles, and the cards of the purchase panels."""

from art import WHITE, Drawing, ellipse, gradient, kit, label, line, paint, path, rect, widgets
from packer import icon, picture, screen

FOLDER = "ui/layers/HomeLayer"
CARD = (240, 300)


def tea():
    return Drawing(80, 80, line("M30 28 q-7 -7 0 -12 t0 -11 M48 28 q-7 -7 0 -12 t0 -11", "#8E857A", 3),
                   ellipse(40, 68, 32, 7, paint("jade"), 2), path("M12 38 Q14 68 40 68 Q66 68 68 38 Z", gradient(WHITE, "#C5D6DE"), 2),
                   line("M19 52 Q40 62 61 52", "#2F5F93", 2.6), ellipse(40, 38, 28, 7, "#A9C96A", 2))


icon(2479, "ui/icon/bubble_tea.png", tea())
icon(2518, "ui/icon/bubble_guard.png", kit("item-helm").plus(widgets.round_button("plus", "jade").centred(62, 62, 0.62)))
icon(2585, "ui/icon/bubble_ammunition.png", kit("item-bow").plus(widgets.badge().centred(62, 62, 1.2),
                                                                 label("!", 62, 62, 24, WHITE, bold=True)))
icon(2532, "ui/icon/attack_area.png", Drawing(48, 48, rect(2, 2, 44, 44, "#F29A2E55", 5, 1.5, "#FFDF8CB0")))
icon(2582, f"{FOLDER}/level_up_barred.png", widgets.button(60, 54, "dim"))
icon(2583, f"{FOLDER}/level_up.png", widgets.button(60, 54, "walnut"))
icon(2584, f"{FOLDER}/level_up_down.png", widgets.button(60, 54, "walnut", pressed=True))

for name in ("wood", "stone"):
    picture(f"{FOLDER}/ammunition_{name}.png", widgets.bar(224, 24, name))


def on_card(*parts):
    return Drawing(200, 170, widgets.glow(170, "#F2C230").at(15, 0), parts)


def heap(thing, count):
    places = {1: [(100, 90, 1.3)], 3: [(100, 62, 1), (64, 112, 1), (136, 112, 1)],
              6: [(100, 42, 0.8), (72, 84, 0.8), (128, 84, 0.8), (44, 126, 0.8), (100, 126, 0.8), (156, 126, 0.8)]}
    return on_card([thing.fitted(80, 80).centred(*place) for place in places[count]])


def cards(first_picture_row, step, name, drawings, heading, rise=192, faces=(), remark=""):
    """A picture for each of the three cards. The middle one carries the page's plaque; `faces` lie under the texts."""
    for index, drawing in enumerate(drawings):
        picture(f"{FOLDER}/{name}_{index}.png", drawing)
        plaque = f"\n  - plaque {heading} at=50%,50%+{rise}" if index == 1 else ""
        face = f"\n  - slice image={faces[index]} size=190,60 at=50%,50%-128" if faces else ""
        hint = f'\n  - caption "{remark}" at=50%,50%-202' if index == 1 and remark else ""
        screen(f"{first_picture_row + step * index} sprite image={FOLDER}/{name}_{index}.png at=50%,176{plaque}{face}{hint}")


for index in range(3):
    screen(f"{707 + index} button image=row pressed=inset size={CARD[0]},{CARD[1]} at=50%{264 * (index - 1):+},50%-4")
for first, name, thing, heading in ((710, "strength", kit("hud-build"), "补充精力"), (717, "wood", kit("res-wood"), "购买木材"),
                                    (723, "stone", kit("res-stone"), "购买石料")):
    cards(first, 2, f"buy_{name}", [heap(thing, count) for count in (1, 3, 6)], f'"{heading}"',
          faces=("walnut", "walnut", "cinnabar"), remark="" if name == "strength" else "花费元宝，立即入库")
    for index in range(3):
        screen(f"{first + 2 * index + 1} label lettered font=26 at=50%,50")
picture(f"{FOLDER}/leadership.png", on_card(kit("res-leadership").centred(142, 74, 2.6), kit("item-helm").centred(78, 96, 1.2)))
picture(f"{FOLDER}/forging.png", on_card(kit("effect-up").centred(138, 60, 1.2), kit("item-armor").centred(92, 92, 1.4)))
picture(f"{FOLDER}/raiding.png", on_card(kit("hud-war").centred(100, 85, 2)))
picture(f"{FOLDER}/tea.png", on_card(tea().centred(100, 84, 1.6)))
picture(f"{FOLDER}/drill.png", on_card(kit("item-book").centred(80, 84, 1.3, -8), kit("item-sword").centred(126, 92, 1.2)))
picture(f"{FOLDER}/wares.png", on_card(kit("item-silk").centred(72, 68), kit("item-jade").centred(130, 68),
                                       kit("item-chest3").centred(100, 110, 1.1)))
for name, word in (("attack", "进攻"), ("defence", "防守")):
    for state in ("on", "off"):
        picture(f"{FOLDER}/{name}_{state}.png", widgets.tab(140, 48, state == "on", word))
