"""The city's buildings, and their ruins."""

from .drawing import kit

RANKS = 4


def building(type, rank):
    return kit(f"building-{type:02}").scaled(2)


def ruins():
    return kit("effect-stone")
