"""Conditions, numbered as they are asked for."""

from itertools import count

from packer import row

_ids = count(1000)


def condition(**cells):
    id = next(_ids)
    row("condition", id=id, **cells)
    return id


def mask(bits):
    return sum(1 << bit for bit in bits)
