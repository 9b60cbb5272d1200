"""Music and effects, played from numbered notes by instruments made of partials and an envelope."""

import array
import functools
import math
import operator
import random
import re
import subprocess
from typing import NamedTuple

from . import pack, tables
from .sources import SourceError

RATE = 22050
FOLDER = "sound_android"
# Semitones of the degrees 1 to 7 above the key note; 1 2 3 5 6 are the pentatonic scale.
DEGREES = (0, 2, 4, 5, 7, 9, 11)
# Every sound ends on a short fade, so that none clicks.
FADE_SECONDS = 0.012
ENCODERS = {
    "mp3": f"lame --quiet -r -s {RATE / 1000} -m m -b 48 -q 5 - -",
    "ogg": f"oggenc --quiet --raw --raw-chan=1 --raw-rate={RATE} --serial=1 --quality=2 -",
}


class Instrument(NamedTuple):
    partials: tuple = ((1, 1),)  # (multiple of the pitch, loudness); higher ones die sooner
    attack: float = 0.005  # seconds to full loudness
    decay: float = 0.4  # seconds in which it falls to about a third
    ring: float = 0.3  # seconds for which it sounds on after its note
    noise: float = 0  # loudness of breath or rattle
    brightness: float = 0.5  # of the noise, from 0 (rumble) to 1 (hiss)
    bend: float = 0  # semitones from which the pitch slides to the note
    vibrato: float = 0  # semitones


class Voice(NamedTuple):
    """Notes in numbered notation, one beat each.

    1 to 7 are degrees, 0 is a rest, "-" holds for another beat, "|" is ignored. After a digit ' raises and , lowers
    by an octave, each _ halves the length and . adds half. Notes joined by + sound together.
    """

    instrument: Instrument
    notes: str
    loudness: float = 1


def sound(ids, name, *voices, tempo=120, key=294, volume=0.5, loop=False):
    """Adds sound_android/NAME (.mp3 or .ogg) and a soundinfo row for each of `ids` (one, several or none).

    `key` is the pitch of degree 1 in hertz, `volume` the peak. In a loop, short voices repeat, and what rings on
    at the end is heard at the start.
    """
    stem, _, extension = name.rpartition(".")
    if extension not in ENCODERS:
        raise SourceError(f"{name}: sounds end in {' or '.join(ENCODERS)}")
    parts = [(voice.instrument, voice.loudness, *_score(voice.notes, 60 / tempo, key)) for voice in voices]
    pack.add(f"{FOLDER}/{name}", _perform, parts, volume, loop, extension)
    for number in [ids] if isinstance(ids, int) else ids:
        tables.row("soundinfo", id=number, fileName=stem, extension=extension)


def _score(notes, beat, key):
    """Each note as [start, seconds, pitches], and the length of them all."""
    events = []
    time = 0
    for word in notes.replace("|", " ").split():
        seconds = beat / 2 ** word.count("_") * (1.5 if "." in word else 1)
        if word == "-" and events:
            events[-1][1] += seconds
        elif re.fullmatch(r"[0-7][',]*(\+[1-7][',]*)*_*\.?", word):
            pitches = [key * 2 ** (DEGREES[int(note[0]) - 1] / 12 + note.count("'") - note.count(","))
                       for note in word.split("+") if note[0] != "0"]
            events.append([time, seconds, pitches])
        else:
            raise SourceError(f"cannot read the note {word}")
        time += seconds
    if not any(pitches for _, _, pitches in events):
        raise SourceError("a voice has no notes")
    return events, time


def _perform(parts, volume, loop, extension):
    length = max(seconds for *_, seconds in parts)
    mix = [0.0] * round(length * RATE)
    end = len(mix)
    for instrument, loudness, events, seconds in parts:
        for repeat in range(round(length / seconds) if loop else 1):
            for start, duration, pitches in events:
                for pitch in pitches:
                    _mix_in(mix, round((repeat * seconds + start) * RATE), _note(instrument, pitch, duration, loudness))
    if loop:
        mix, tail = mix[:end], mix[end:]
        _mix_in(mix, 0, tail)
    gain = volume * 32767 / max(map(abs, mix))
    samples = array.array("h", [int(sample * gain) for sample in mix])
    return _encode(samples.tobytes(), extension)


def _mix_in(mix, start, samples):
    stop = start + len(samples)
    mix.extend([0.0] * (stop - len(mix)))
    mix[start:stop] = map(operator.add, mix[start:stop], samples)


@functools.cache
def _note(instrument, pitch, seconds, loudness):
    times = [index / RATE for index in range(round((seconds + instrument.ring) * RATE))]
    phases = _phases(instrument, pitch, times)
    samples = _noise(instrument, times)
    for multiple, level in instrument.partials:
        if pitch * multiple < RATE / 2:
            fall = -math.sqrt(multiple) / instrument.decay
            samples = [sample + level * math.exp(fall * time) * math.sin(multiple * phase)
                       for sample, time, phase in zip(samples, times, phases)]
    end, attack, release = times[-1], instrument.attack, max(instrument.ring, FADE_SECONDS)
    return [sample * loudness * min(1, time / attack, (end - time) / release) for sample, time in zip(samples, times)]


def _phases(instrument, pitch, times):
    """The angle of the lowest partial at each time: the integral of the pitch with its bend and vibrato."""
    slide_seconds, vibrato_speed = 0.06, math.tau * 5
    slide = (2 ** (instrument.bend / 12) - 1) * slide_seconds
    wobble = (2 ** (instrument.vibrato / 12) - 1) / vibrato_speed
    return [math.tau * pitch * (time + slide * (1 - math.exp(-time / slide_seconds))
                                + wobble * math.sin(vibrato_speed * time)) for time in times]


def _noise(instrument, times):
    if not instrument.noise:
        return [0.0] * len(times)
    chance = random.Random(len(times))
    samples = []
    level = 0
    for time in times:
        level += instrument.brightness * (chance.uniform(-1, 1) - level)
        samples.append(level * instrument.noise * math.exp(-time / instrument.decay))
    return samples


def _encode(samples, extension):
    command = ENCODERS[extension].split()
    try:
        return subprocess.run(command, input=samples, capture_output=True, check=True).stdout
    except (OSError, subprocess.CalledProcessError) as error:
        raise SourceError(f"{command[0]} failed: {error}") from None
