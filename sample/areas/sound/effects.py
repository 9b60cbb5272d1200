"""Sound effects. Ids 30 to 59 and the calls are for the tables to name; the code names the others."""

from art.instruments import BELL, BLADE, DROP, DRUM, FLUTE, GONG, HORN, LUTE, RUMBLE, WIND, WOODBLOCK, ZITHER
from packer import Voice, sound


def effect(ids, name, *voices, tempo=480, volume=0.4):
    sound(ids, f"{name}.ogg", *(Voice(*voice) for voice in voices), tempo=tempo, key=392, volume=volume)


# Buttons and pages
effect((3, 21), "click", (WOODBLOCK, "1'"), volume=0.3)
effect(19, "switch", (WOODBLOCK, "5_ 1'"), volume=0.3)
effect(20, "cancel", (WOODBLOCK, "1'_ 5"), volume=0.3)
effect(22, "page", (WIND, "1", 0.5), (LUTE, "5_ 1'"), volume=0.3)
effect(194, "gates_close", (WIND, "1 - -"), (DRUM, "0 0 0 1,,"))
effect(190, "gates_open", (DRUM, "5,,", 0.6), (WIND, "0 1 - -"))

# Rewards
effect(183, "wood", (WOODBLOCK, "1_ 5,_ 2"))
effect(184, "stone", (WOODBLOCK, "3,_ 1,"), (DRUM, "1,_ 5,,", 0.6))
effect(185, "silver", (BELL, "5'_ 1''"), volume=0.3)
effect(186, "gold", (BELL, "5'_ 1''_ 3''"), volume=0.3)
effect(178, "level_up", (ZITHER, "1_ 2_ 3_ 5_ 6_ 1'_ 2'_ 3'_ 5'+1' - -"), (BELL, "0 0 0 0 1''", 0.5))
effect(176, "recruit", (DRUM, "1,, 1,, 1,,_ 1,,_ 1,,"), (BELL, "0 0 0 0 1'+5'"))
effect(177, "recruit_many", (DRUM, "1,,_ " * 8), (BELL, "0 0 0 0 1' 3' 5' 1''+5'"))
effect(172, "reveal", (GONG, "1,", 0.6), (ZITHER, "5_ 6_ 1'_ 3'_ 5' -"))

# Forge and training
effect(187, "hammer", (BLADE, "1' 0 0 1'"), (BELL, "5' 0 0 5'", 0.5))
effect(86, "forged", (BLADE, "1' 0 1' 0 5'"), (BELL, "0 0 0 0 1'+5' 3'' -"))
for number, note in enumerate("1235"):
    effect(81 + number, f"absorb_{number + 1}", (BELL, f"{note}'"), (WIND, "1", 0.4), volume=0.3)
effect(85, "strengthened", (BELL, "1'+5' 3' 1'' -"), (DRUM, "1,,"))
effect(215, "success", (ZITHER, "1 3 5 1'+5 - -"), (BELL, "0 0 0 1''", 0.4))
effect(216, "failure", (LUTE, "3 - 2 - 6, - -"), (DRUM, "0 0 0 0 6,,,"))

# The course of a fight
effect(14, "victory", (HORN, "5,_ 1_ 3_ 5. 3_ 5_ 6_ 1' - -", 0.7), (DRUM, "1,,_ 1,,_ 1,,_ 1,,. 0_ 1,,_ 1,,_ 1,,"),
       (GONG, "0 0 0 0 0_ 1,", 0.5), tempo=200)
effect(15, "defeat", (FLUTE, "6 5 3 2_ 1_ 6, - -", 0.7), (GONG, "0 0 0 0 6,,", 0.5), tempo=130)
effect(13, "miss", (WIND, "1"), volume=0.3)
effect(69, "landing", (DRUM, "1,,"), (RUMBLE, "1,,,", 0.3))
effect(133, "alarm", (GONG, "3, - - 3, - -"))
effect(154, "charge", (HORN, "5,, - 1, - - - -"), (DRUM, "1,, 1,, 1,, 1,, 1,,", 0.7))

# Weapons and skills
effect(30, "sword", (WIND, "1_", 0.6), (BLADE, "0_ 5'"))
effect(31, "spear", (WIND, "1_", 0.6), (BLADE, "0_ 1'"), (DRUM, "0_ 5,,", 0.7))
effect(32, "arrow", (LUTE, "5,_", 0.5), (WIND, "1"), (WOODBLOCK, "0 0 3"))
effect(33, "boulder", (RUMBLE, "1,,, -"), (DRUM, "5,,,"))
effect(34, "hit", (DRUM, "3,,"), (BLADE, "1_", 0.3))
effect(35, "fire", (WIND, "1 1_ 1 1"), (RUMBLE, "1,, - -", 0.6))
effect(36, "thunder", (BLADE, "1,_ 1,"), (RUMBLE, "1,,, - 1,,, - -"))
effect(37, "heal", (BELL, "1' 2' 3' 5' 6'"), (FLUTE, "5 - - - -", 0.3), volume=0.3)
effect(38, "boon", (ZITHER, "5_ 6_ 1'_ 3'"), volume=0.3)
effect(39, "curse", (ZITHER, "3_ 2_ 1_ 6,+7,"), volume=0.3)
effect(40, "spell", (BELL, "6'_ 3'_ 6''_"), (WIND, "1 -", 0.8), volume=0.3)

# Marching; these loop while a unit moves. Foot, horse, bow and the others each have three: on soft ground, on hard
# ground and in water.
effect((100, 101, 106, 107, 109, 110), "march", (DRUM, "1, 0 5,, 0_"), volume=0.2)
effect((103, 104), "gallop", (WOODBLOCK, "1,_ 3,_ 5,, 0_"), volume=0.25)
effect((102, 105, 108, 111), "wade", (DROP, "1 5 3_"), (WIND, "1 1", 0.7), volume=0.2)

# Buildings
effect(50, "door", (WOODBLOCK, "5, 1"), (LUTE, "0 1", 0.5), volume=0.3)
effect(51, "built", (WOODBLOCK, "1 0 1 0 1"), (BELL, "0 0 0 0 0 1' 5'", 0.7))
effect(52, "collect", (DROP, "1'_ 5'"), (BELL, "0 1''", 0.5), volume=0.3)

# Heroes have no speech: each announces himself with a call on horn, flute or zither.
CALLS = {
    300: (HORN, "5, 1 - -"), 301: (HORN, "1 5, 1 -"), 302: (HORN, "6,, 6, - -"), 303: (HORN, "2, 5, 6, -"),
    304: (HORN, "1 1 3 -"), 305: (HORN, "3, 5, 1 -"), 306: (FLUTE, "5 6 1' -"), 307: (FLUTE, "1' 6 2' -"),
    308: (FLUTE, "3' 2' 5' -"), 309: (ZITHER, "1 2 5 -"), 310: (ZITHER, "6 5 3 6"), 311: (ZITHER, "5, 1 2 3"),
    125: (HORN, "6, 1 2 -"), 162: (HORN, "2 1 3 -"),
}
for number, call in CALLS.items():
    effect(number, f"call_{number}", call, (DRUM, "1,,", 0.5), volume=0.35)
