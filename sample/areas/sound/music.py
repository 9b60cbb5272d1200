"""The music: short pentatonic loops, four beats to the bar."""

from art.instruments import DRUM, FLUTE, GONG, HORN, LUTE, WOODBLOCK, ZITHER
from packer import Voice, sound

CITY, BATTLE, SKIRMISH, DUEL = 1, 6, 7, 189
VOLUME = 0.4

# The boot plays this one by its file name, before the tables are read.
sound((), "login.mp3",
      Voice(FLUTE, "6, - 1 2_ 3_ | 5 - 3 - | 2. 3_ 2_ 1_ 6, | 1 - - 0 |"
                   "3 - 5 6_ 1'_ | 6 - 5 3 | 2. 3_ 1_ 2_ 5, | 6, - - 0", 0.6),
      Voice(ZITHER, "6,,_ 3,_ 6,_ 1_ 3 0 | 1,_ 5,_ 1_ 3_ 5 0 | 2,_ 6,_ 2_ 3_ 6, 0 | 1,_ 5,_ 1_ 2_ 3_ 5_ 6 |"
                    "6,,_ 3,_ 6,_ 1_ 3 0 | 1,_ 5,_ 1_ 3_ 5 0 | 2,_ 6,_ 2_ 3_ 5, 0 | 6,,_ 3,_ 6,_ 1_ 3_ 1_ 6,", 0.4),
      Voice(DRUM, "6,,, 0 0 0 | 0 0 0 6,,,_ 6,,,_", 0.45),
      tempo=76, key=523, volume=VOLUME, loop=True)

sound(CITY, "city.ogg",
      Voice(ZITHER, "3 3_ 5_ 6_ 1'_ 6 | 5. 6_ 5 - | 3 2_ 3_ 5_ 3_ 2_ 1_ | 2 - - 0 |"
                    "3 3_ 5_ 6_ 1'_ 2' | 1'. 6_ 5 3 | 2_ 3_ 5_ 3_ 2 6,_ 2_ | 1 - - 0 |" + " 0" * 32, 0.6),
      Voice(FLUTE, "0 " * 32 + "| 6 - 5_ 6_ 1' | 2'. 1'_ 6 - | 5 3_ 5_ 6_ 5_ 3_ 2_ | 3 - - 0 |"
                               "2 2_ 3_ 5 6 | 1'. 6_ 5 3 | 2_ 1_ 2_ 3_ 2 6, | 1 - - 0", 0.42),
      Voice(LUTE, "1, 5, 3, 5, | 1, 5, 3, 5, | 6,, 3, 6, 3, | 5,, 2, 5, 2, | 1, 5, 3, 5, | 6,, 3, 6, 3, |"
                  "2, 6, 5,, 5, | 1, 5, 1, 0", 0.33),
      Voice(WOODBLOCK, "0 1' 0 5_ 5_", 0.12),
      tempo=92, key=392, volume=VOLUME, loop=True)

sound(BATTLE, "battle.ogg",
      Voice(HORN, "6, - 6,_ 1_ 2 | 3 - - 2_ 1_ | 2 - 2_ 3_ 5 | 3 - - 0 |"
                  "6 - 5_ 6_ 5_ 3_ | 2 - 3 5 | 3_ 2_ 1 2 5, | 6, - - 0", 0.45),
      Voice(LUTE, "6,,_ 6,_ 3,_ 6,_ 6,,_ 6,_ 3,_ 6,_ | 6,,_ 6,_ 3,_ 6,_ 1,_ 1_ 5,_ 1_ |"
                  "2,_ 2_ 6,_ 2_ 2,_ 2_ 5,_ 2_ | 6,,_ 6,_ 3,_ 6,_ 3,_ 5,_ 6,_ 1_", 0.36),
      Voice(DRUM, "6,,, 6,,,_ 6,,,_ 3,, 6,,, | 6,,, 6,,,_ 6,,,_ 3,,_ 3,,__ 3,,__ 6,,,_ 3,,_", 0.7),
      tempo=126, key=349, volume=VOLUME, loop=True)

sound(SKIRMISH, "skirmish.ogg",
      Voice(FLUTE, "2 2_ 3_ 5 6 | 5_ 3_ 2_ 1_ 2 - | 6, 1_ 2_ 3 5 | 3_ 2_ 1_ 6,_ 5, - |"
                   "6 6_ 1'_ 6 5 | 3_ 5_ 6_ 5_ 3 - | 2_ 3_ 5_ 3_ 1 6,_ 1_ | 2 - - 0", 0.45),
      Voice(LUTE, "2,_ 2__ 2__ 6,_ 2_ 2,_ 2__ 2__ 6,_ 2_ | 5,,_ 5,__ 5,__ 2,_ 5,_ 2,_ 2__ 2__ 6,_ 2_ |"
                  "6,,_ 6,__ 6,__ 3,_ 6,_ 6,,_ 6,__ 6,__ 3,_ 6,_ | 1,_ 1__ 1__ 5,_ 1_ 2,_ 2__ 2__ 6,_ 2_", 0.34),
      Voice(DRUM, "2,,. 2,,_ 6,,, 2,,_ 2,,_", 0.6), Voice(WOODBLOCK, "0_ 2'_", 0.12),
      tempo=132, key=440, volume=VOLUME, loop=True)

sound(DUEL, "duel.ogg",
      Voice(HORN, "6, - - 3 | 2 - 1 2 | 3 - - 5 | 3 - - 0 | 6 - - 5 | 3 - 2 3 | 1 - 2 5, | 6, - - 0", 0.45),
      Voice(LUTE, "6,,__ 6,,__ 6,,_ 6,_ 6,,_ 1,_ 6,,_ 5,,_ 6,,_", 0.4),
      Voice(DRUM, "6,,_ 6,,_ 3,, 6,,__ 6,,__ 6,,_ 3,,", 0.75), Voice(GONG, "6,, - - - |" + " 0" * 12, 0.4),
      tempo=112, key=294, volume=VOLUME, loop=True)
