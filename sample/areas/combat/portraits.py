"""The pictures of everybody in the roster."""

from art import kit
from packer import picture

picture("ui/icon/hero/face.png", kit("face-zhao"))


def face(name):
    return "ui/icon/hero/face.png"


def head(name):
    return kit("face-zhao")


def speaker(name):
    return face(name)
