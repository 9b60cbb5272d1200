"""The mission screen's tabs, the story's hanging scroll, the chests and the pointers."""

from art import (BRONZE, CREAM, GOLD, INK, Drawing, circle, ellipse, gradient, group, kit, label, line, paint, path,
                 radial, rect, title, vistas, widgets)
from packer import picture, rule, screen

FOLDER = "ui/layers/MissionLayer"
CHESTS = ("item-chest1", "item-chest1", "item-chest2", "item-chest2", "item-chest3")
CHEST_STEP, CHEST_Y, BAR_LEFT = 120, 76, 40


def add(name, drawing):
    picture(f"{FOLDER}/{name}.png", drawing)


def hanging_scroll():
    """The portrait's button lies on its middle."""
    return Drawing(184, 256, rect(14, 16, 160, 236, INK, 4, opacity=0.2), rect(12, 10, 160, 234, paint("indigo"), 3, 2),
                   rect(22, 24, 140, 206, paint("paper"), 3, 1.4),
                   path("M23 150 q20 -52 38 -14 q16 -40 34 -6 q24 -58 44 -4 q12 -20 22 -4 V229 H23 Z",
                        gradient("#7BA79A88", "#7BA79A00")),
                   circle(130, 54, 15, "#EC6A45", opacity=0.55),
                   line("M34 56 q6 -7 12 0 q6 -7 12 0 M58 42 q4 -5 9 0 q5 -5 9 0", "#7A4C22", 1.6, opacity=0.7),
                   [[rect(6, y, 172, 11, paint("walnut"), 5, 1.8), rect(1, y - 1, 11, 13, BRONZE, 3, 1.6),
                     rect(172, y - 1, 11, 13, BRONZE, 3, 1.6)] for y in (3, 238)])


def go_to(pressed):
    """A medallion for the portrait in its middle, above the button's face."""
    return Drawing(132, 196, circle(67, 101, 47, INK, opacity=0.3), circle(66, 98, 47, BRONZE, 2),
                   circle(66, 98, 41, paint("jade"), 1.5),
                   widgets.button(124, 48, pressed=pressed, text="前往").at(4, 148))


def state_disc(done):
    disc = widgets.tick_disc(52) if done else widgets.disc(48, "cinnabar").plus(label("!", 26, 25, 34, edge=1.5, bold=True))
    return disc.fitted(22, 22)


def name_plate(colour):
    return Drawing(166, 36, rect(1, 1, 164, 34, paint(colour), 8, 2), line("M8 31 H158", GOLD, 1.2, opacity=0.7))


def chest(part, ready):
    return Drawing(88, 88, ready and widgets.glow(88), kit(part).centred(44, 44, 0.95 if ready else 0.8),
                   ready and widgets.spark(24).at(58, 6), not ready and kit("lock").centred(66, 62, 0.5))


def seal(text):
    return Drawing(84, 44, group(rect(5, 8, 74, 28, "#A3281A", 4, 2, "#FFE7B0"), label(text, 42, 22, 20),
                                 turn=-10, about=(42, 22)))


# The words leave room for the badges.
for name, word in (("story", "主线任务"), ("growth", "成长奖励"), ("daily", "日常任务")):
    for state, on in (("off", False), ("on", True)):
        add(f"tab_{name}_{state}", widgets.tab(170, 46, on).plus(
            label(word, 65, 26, 22, "#A3281A" if on else "#F2D9A4", bold=on)))
add("hyperlink", hanging_scroll())
add("go_to", go_to(False))
add("go_to_down", go_to(True))
add("mission_icon", state_disc(True))
add("mission_icon_1", state_disc(False))
add("touch_now", name_plate("cinnabar"))
add("touch_bk", name_plate("walnut"))
add("band", Drawing(760, 100, rect(0, 2, 760, 96, gradient("#6B332500", "#6B332570", "#6B332590", towards=(1, 0)), 8),
                    line("M2 99 H758", widgets.DULL_BRONZE, 1.2, opacity=0.6)))
add("trough", widgets.strip(220, 24))
add("fill", Drawing(218, 20, widgets.bar(214, 18, "own").at(2, 1)))
add("activity_trough", widgets.trough(600, 22))
add("activity_fill", Drawing(600, 16, widgets.bar(594, 16, "stamina").at(3, 0)))
add("hills", vistas.pale_hills(548, 150))
add("orders", Drawing(110, 110, widgets.glow(110), kit("hud-task").centred(55, 55, 1.7)))
add("stripes", Drawing(570, 180, [rect(0, 30 * index, 570, 30, GOLD, 5, opacity=0.08) for index in (1, 3, 5)]))
add("claimed", seal("已领取"))
add("pointer", Drawing(60, 66, widgets.arrow(90).at(8, 20, 0.92), rect(4, 2, 52, 25, paint("cinnabar"), 8, 2),
                       label("任务", 30, 14.5, 18, CREAM, 1)))
# Between the words of two tabs that lie one above the other
add("pointer_short", Drawing(46, 38, path("M14 21 H32 L23 36 Z", GOLD, 2), rect(1.5, 1.5, 43, 21, paint("cinnabar"), 7, 2),
                             label("任务", 23, 12, 16, CREAM, 1)))
add("complete", title("任务完成", 46))
add("ribbon", Drawing(500, 60, path("M2 3 H498 L482 30 L498 57 H2 L18 30 Z", paint("wu"), 2),
                      line("M14 8 H486 M14 52 H486", GOLD, 1.4, opacity=0.8)))
add("sign_in", title("每日签到", 52))
add("rays", Drawing(420, 200, ellipse(210, 100, 208, 98, radial("#FFE9A0D0", "#FFE9A060", "#FFE9A000")),
                    [widgets.spark(size).centred(x, y) for x, y, size in ((64, 96, 34), (352, 84, 40), (96, 60, 20),
                                                                          (322, 126, 20))]))
picture("ui/icon/item/head_brisan.png", Drawing(80, 80, circle(40, 40, 39, paint("paper")),
                                                kit("hud-task").centred(40, 40, 1.2)))

for index, part in enumerate(CHESTS):
    add(f"chest_{index}", chest(part, True))
    add(f"chest_{index}_locked", chest(part, False))
    place = f"at={BAR_LEFT + CHEST_STEP * (index + 1) - 10},{CHEST_Y}"
    points = f'  - caption "{rule("kPointsPerChest") * (index + 1)}点" font=18 at=50%,-8'
    screen(f"{2084 + index} sprite image={FOLDER}/chest_{index}_locked.png {place}\n{points}")
    screen(f"{2089 + index} button image={FOLDER}/chest_{index}.png size=88,88 {place} on=EveryDayMission::award{index}\n"
           f"{points}")
    screen(f"{2201 + index} sprite image={FOLDER}/claimed.png {place}")
