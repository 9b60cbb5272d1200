"""The orchestra. The low ones have overtones that a phone's speaker can give."""

from packer import Instrument

ZITHER = Instrument(((1, 1), (2, 0.5), (3, 0.3), (4, 0.14), (5, 0.08)), attack=0.004, decay=0.7, ring=0.7, bend=-0.15)
LUTE = Instrument(((1, 1), (2, 0.7), (3, 0.5), (4, 0.3), (5, 0.25)), attack=0.003, decay=0.28, ring=0.2)
FLUTE = Instrument(((1, 1), (2, 0.22), (3, 0.1)), attack=0.07, decay=4, ring=0.12, noise=0.05, bend=-0.4, vibrato=0.14)
HORN = Instrument(((1, 1), (2, 0.8), (3, 0.6), (4, 0.4), (5, 0.25), (6, 0.15)), attack=0.05, decay=2.5,
                  ring=0.1, bend=-1, vibrato=0.06)
BELL = Instrument(((1, 1), (2.76, 0.35), (5.4, 0.12)), attack=0.002, decay=0.3, ring=0.45)
GONG = Instrument(((1, 1), (1.48, 0.7), (2.1, 0.6), (2.9, 0.5), (4.2, 0.45), (5.6, 0.35), (7.3, 0.25)), attack=0.01,
                  decay=0.8, ring=1, bend=1)
DRUM = Instrument(((1, 1), (1.6, 0.5), (3.4, 0.4), (5.8, 0.45), (9.2, 0.4), (13, 0.3)), attack=0.002, decay=0.13,
                  ring=0.15, noise=0.9, brightness=0.3, bend=8)
WOODBLOCK = Instrument(((1, 1), (2.4, 0.4)), attack=0.001, decay=0.025, ring=0.03, noise=0.25, bend=2)
BLADE = Instrument(((1, 0.5), (2.3, 0.5), (3.7, 0.4)), attack=0.001, decay=0.09, ring=0.12, noise=1, brightness=0.9)
WIND = Instrument((), attack=0.09, decay=0.14, ring=0.12, noise=1, brightness=0.35)
RUMBLE = Instrument(((1, 0.3), (4.3, 0.3)), attack=0.02, decay=0.35, ring=0.4, noise=3, brightness=0.2, bend=5)
CRACK = Instrument((), attack=0.002, decay=0.07, ring=0.12, noise=2, brightness=0.7)
DROP = Instrument(((1, 1), (2, 0.3)), attack=0.003, decay=0.06, ring=0.06, bend=-12)
STEP = Instrument(((1, 0.6), (2.7, 0.3)), attack=0.004, decay=0.016, ring=0.03, noise=1.2, brightness=0.4, bend=4)
