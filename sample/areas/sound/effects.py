"""Sound effects. Ids 30 to 59 and the calls are for the tables to name; the code names the others."""

from art.instruments import (BELL, BLADE, CRACK, DROP, DRUM, FLUTE, GONG, HORN, LUTE, RUMBLE, STEP, WIND, WOODBLOCK,
                             ZITHER)
from packer import Voice, sound

# Loudness in decibels; the music lies at -31.
TOUCH, MARCH, GAIN, STRIKE, SKILL, FEAST = -34, -42, -28, -28, -25, -23


def effect(ids, name, loudness, *voices, tempo=480):
    sound(ids, f"{name}.ogg", *(Voice(*voice) for voice in voices), tempo=tempo, key=392, loudness=loudness)


# Buttons and pages
effect((3, 19, 21), "click", TOUCH, (WOODBLOCK, "1'"))
effect(20, "cancel", TOUCH, (WOODBLOCK, "1'_ 5"))
effect(22, "page", TOUCH, (WIND, "1", 0.5), (LUTE, "5_ 1'"))
effect(194, "gates_close", GAIN, (WIND, "1 - -"), (DRUM, "0 0 0 1, 5,,", 0.6), (BLADE, "0 0 0 1,, 5,,,", 0.6))
effect(190, "gates_open", GAIN, (DRUM, "5,,", 0.6), (WIND, "0 1 - -"))

# Rewards
effect(183, "wood", GAIN, (WOODBLOCK, "1'_ 5_ 2'"))
effect(184, "stone", GAIN, (BLADE, "3,_ 1,"), (DRUM, "1,_ 5,,", 0.5))
effect(185, "silver", GAIN, (BELL, "5'_ 1''"))
effect(186, "gold", GAIN, (BELL, "5'_ 1''_ 3''"))
effect(178, "level_up", FEAST, (ZITHER, "1_ 2_ 3_ 5_ 6_ 1'_ 2'_ 3'_ 5'+1' - -"), (BELL, "0 0 0 0 1''", 0.5))
effect(176, "recruit", FEAST, (DRUM, "1,, 1,, 1,,_ 1,,_ 1,,"), (BELL, "0 0 0 0 1'+5'"))
effect(177, "recruit_many", FEAST, (DRUM, "1,,_ " * 8), (BELL, "0 0 0 0 1' 3' 5' 1''+5'"))
effect(172, "reveal", FEAST, (GONG, "1,", 0.6), (ZITHER, "5_ 6_ 1'_ 3'_ 5' -"))

# Forge and training
effect(187, "hammer", SKILL, (BLADE, "1' 0 0 1'"), (BELL, "5' 0 0 5'", 0.5))
effect(86, "forged", FEAST, (BLADE, "1' 0 1' 0 5'"), (BELL, "0 0 0 0 1'+5' 3'' -"))
for number, note in enumerate("1235"):
    effect(81 + number, f"absorb_{number + 1}", GAIN, (BELL, f"{note}'"), (WIND, "1", 0.4))
effect(85, "strengthened", FEAST, (BELL, "1'+5' 3' 1'' -"), (DRUM, "1,,"))
effect(215, "success", FEAST, (ZITHER, "1 3 5 1'+5 - -"), (BELL, "0 0 0 1''", 0.4))
effect(216, "failure", SKILL, (LUTE, "3 - 2 - 6, - -"), (DRUM, "0 0 0 0 6,,", 0.5))

# The course of a fight. Victory and defeat begin together with the city's music, whose first bars leave them room.
effect(14, "victory", -19, (HORN, "5__ 5__ 5_ 1' 5_ 1'_ 3'_ 3'_ 2' 5' - - - - -", 0.6),
       (HORN, "1__ 1__ 1_ 3 3_ 5_ 1'_ 1'_ 5 3' - - - - -", 0.5),
       (DRUM, "1,,__ 1,,__ 1,,_ 1,, 0 5,,_ 5,,_ 1,, 1,, 0 1,,_ 1,,_ 1,,", 0.7), (GONG, "0 0 0 0 0 1", 0.4), tempo=184)
effect(15, "defeat", -21, (FLUTE, "6 5 3 2_ 1_ 6, - -", 0.7), (GONG, "0 0 0 0 6,", 0.4), tempo=138)
effect(13, "miss", -31, (WIND, "1"))
effect(69, "landing", GAIN, (DRUM, "1,"), (BLADE, "1,", 0.5))
effect(133, "alarm", FEAST, (GONG, "3 - - 3 - -"))
effect(154, "charge", FEAST, (HORN, "5, - 1 - - - -"), (DRUM, "1,, 1,, 1,, 1,, 1,,", 0.5))

# Weapons and skills
effect(30, "sword", STRIKE, (WIND, "1_", 0.6), (BLADE, "0_ 5'"))
effect(31, "spear", STRIKE, (WIND, "1_", 0.6), (BLADE, "0_ 1'"), (DRUM, "0_ 5,,", 0.7))
effect(32, "arrow", STRIKE, (LUTE, "5,_", 0.5), (WIND, "1"), (WOODBLOCK, "0 0 3"))
effect(33, "boulder", FEAST, (CRACK, "1 0_ 1", 1.4), (RUMBLE, "1,, -"), (DRUM, "5,,"))
effect(34, "hit", STRIKE, (DRUM, "3,"), (BLADE, "1_", 0.4))
effect(35, "fire", FEAST, (WIND, "1 1_ 1 1"), (RUMBLE, "1,, - -", 0.6))
effect(36, "thunder", -20, (CRACK, "1__ 1_ 1__ 1 1 0 1", 1.6),
       (RUMBLE, "0_ 1,, - 5,, - 1,, - - - -"))
effect(37, "heal", SKILL, (BELL, "1' 2' 3' 5' 6'"), (FLUTE, "5 - - - -", 0.3))
effect(38, "boon", SKILL, (ZITHER, "5_ 6_ 1'_ 3'"))
effect(39, "curse", SKILL, (ZITHER, "3_ 2_ 1_ 6,+7,"))
effect(40, "spell", SKILL, (BELL, "6'_ 3'_ 6''_"), (WIND, "1 -", 0.8))

# Marching: one step for each cell, over long before the unit is in the next. Foot, horse, bow and the others each have
# three: on soft ground, on hard ground and in water. Below 1 kHz a phone's speaker would give little of them.
effect((100, 101, 106, 107, 109, 110), "march", MARCH, (STEP, "1,__ 0 0 0 0"))
effect((103, 104), "gallop", MARCH, (WOODBLOCK, "1__ 0 0 0 0"), (WOODBLOCK, "5'__", 0.8))
effect((102, 105, 108, 111), "wade", MARCH, (DROP, "3'__ 0 0 0 0"), (CRACK, "1__", 0.6))

# Buildings
effect(50, "door", TOUCH, (WOODBLOCK, "5, 1"), (LUTE, "0 1", 0.5))
effect(51, "built", FEAST, (WOODBLOCK, "1 0 1 0 1"), (BELL, "0 0 0 0 0 1' 5'", 0.7))
effect(52, "collect", GAIN, (DROP, "1'_ 5'"), (BELL, "0 1''", 0.5))

# Heroes have no speech: each announces himself with a call on horn, flute or zither.
CALLS = {
    300: (HORN, "5, 1 - -"), 301: (HORN, "1 5, 1 -"), 302: (HORN, "6,, 6, - -"), 303: (HORN, "2, 5, 6, -"),
    304: (HORN, "1 1 3 -"), 305: (HORN, "3, 5, 1 -"), 306: (FLUTE, "5 6 1' -"), 307: (FLUTE, "1' 6 2' -"),
    308: (FLUTE, "3' 2' 5' -"), 309: (ZITHER, "1 2 5 -"), 310: (ZITHER, "6 5 3 6"), 311: (ZITHER, "5, 1 2 3"),
    125: (HORN, "6, 1 2 -"), 162: (HORN, "2 1 3 -"),
}
for number, call in CALLS.items():
    effect(number, f"call_{number}", SKILL, call, (DRUM, "1,,", 0.5))
