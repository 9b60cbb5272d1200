"""Music and effects, played from numbered notes by instruments made of partials and an envelope."""

import array
import math
import operator
import random
import re
import subprocess
import tempfile
from itertools import accumulate
from typing import NamedTuple

from . import pack, tables
from .sources import SourceError

RATE = 22050
FOLDER = "sound_android"
# Semitones of the degrees 1 to 7 above the key note; 1 2 3 5 6 are the pentatonic scale.
DEGREES = (0, 2, 4, 5, 7, 9, 11)
# Every sound ends on a short fade, so that none clicks.
FADE_SECONDS = 0.012
# Only into a file does lame write how far it pads the sound, without which a loop stumbles at its seam. Without a bit
# reservoir no frame needs the ones before it, so that music can go on in its middle.
ENCODERS = {
    "mp3": f"lame --quiet -r -s {RATE / 1000} -m m -V 6 -q 5 --nores - ",
    "ogg": f"oggenc --quiet --raw --raw-chan=1 --raw-rate={RATE} --serial=1 --quality=2 - --output=",
}
# The speaker of a phone gives little below this.
SPEAKER_HERTZ = 500
# In samples, as long as the ear takes to judge how loud a sound is, and the way from one such moment to the next.
MOMENT, STEP = 8820, 90
# The energy of a whole loop to that of its quietest moment.
MOST_TIMES_QUIETER = 40
# Above this, effects that sound together would be cut off.
HIGHEST_PEAK = 0.7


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


def sound(ids, name, *voices, tempo=120, key=294, loudness=-26, loop=False):
    """Adds sound_android/NAME (.mp3 or .ogg) and a soundinfo row for each of `ids` (one, several or none).

    `key` is the pitch of degree 1 in hertz. `loudness` is in decibels, as a phone's speaker gives the loudest moment,
    or the whole of a loop. In a loop, short voices repeat, and what rings on at the end is heard at the start.
    """
    stem, _, extension = name.rpartition(".")
    if extension not in ENCODERS:
        raise SourceError(f"{name}: sounds end in {' or '.join(ENCODERS)}")
    parts = [(voice.instrument, voice.loudness, *_score(voice.notes, 60 / tempo, key)) for voice in voices]
    beats = [round(seconds * tempo / 60, 3) for *_, seconds in parts]
    if loop and any(max(beats) % length for length in beats):
        raise SourceError(f"voices of {beats} beats do not end together")
    pack.add(f"{FOLDER}/{name}", _perform, parts, loudness, loop, extension)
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


def _perform(parts, loudness, loop, extension):
    end = round(max(seconds for *_, seconds in parts) * RATE)
    mix = [0.0] * end
    for instrument, share, events, seconds in parts:
        voice = _play(instrument, share, events)
        for repeat in range(round(end / RATE / seconds) if loop else 1):
            _mix_in(mix, round(repeat * seconds * RATE), voice)
    if loop:
        mix, tail = mix[:end], mix[end:]
        _mix_in(mix, 0, tail)
    gain = _gain(mix, loudness, loop)
    samples = array.array("h", [int(sample * gain * 32767) for sample in mix])
    return _encode(samples.tobytes(), extension)


def _gain(mix, loudness, loop):
    """What brings the mix to its loudness on a phone's speaker."""
    follow = 1 - math.exp(-math.tau * SPEAKER_HERTZ / RATE)
    heard = mix
    for _ in range(2):
        low = accumulate(heard, lambda level, sample: level + follow * (sample - level))
        heard = list(map(operator.sub, heard, low))
    energy = [0, *accumulate(map(operator.mul, heard, heard))]
    whole = energy[-1] / max(len(mix), MOMENT)
    moments = [(end - start) / MOMENT for start, end in zip(energy[::STEP], energy[MOMENT::STEP])] or [whole]
    if loop and min(moments) < whole / MOST_TIMES_QUIETER:
        raise SourceError(f"the music all but stops at {moments.index(min(moments)) * STEP / RATE:.1f} s")
    gain = 10 ** (loudness / 20) / math.sqrt(whole if loop else max(moments))
    if (peak := gain * max(max(mix), -min(mix))) > HIGHEST_PEAK:
        raise SourceError(f"at {loudness} decibels it peaks at {peak:.2f}: for a phone's speaker it needs overtones")
    return gain


def _play(instrument, loudness, events):
    """One voice. Each pitch is computed once, at its longest; shorter notes are cut from that."""
    notes = [(start, pitch, round((seconds + instrument.ring) * RATE)) for start, seconds, pitches in events
             for pitch in pitches]
    longest = {pitch: length for _, pitch, length in sorted(notes, key=lambda note: note[2])}
    tones = {pitch: _tone(instrument, pitch, length, loudness) for pitch, length in longest.items()}
    release = round(max(instrument.ring, FADE_SECONDS) * RATE)
    fade = [step / release for step in range(release, 0, -1)]
    voice = []
    for start, pitch, length in notes:
        note = tones[pitch][:length]
        note[-release:] = map(operator.mul, note[-release:], fade)
        _mix_in(voice, round(start * RATE), note)
    return voice


def _mix_in(mix, start, samples):
    mix.extend([0.0] * (start - len(mix)))
    overlap = min(len(mix) - start, len(samples))
    mix[start:start + overlap] = map(operator.add, mix[start:start + overlap], samples)
    mix.extend(samples[overlap:])


def _tone(instrument, pitch, length, loudness):
    times = [index / RATE for index in range(length)]
    phases = _phases(instrument, pitch, times)
    samples = _noise(instrument, times, loudness)
    sin, exp = math.sin, math.exp
    for multiple, level in instrument.partials:
        if pitch * multiple < RATE / 2:
            fall, level = -math.sqrt(multiple) / instrument.decay, level * loudness
            samples = [sample + level * exp(fall * time) * sin(multiple * phase)
                       for sample, time, phase in zip(samples, times, phases)]
    attack = round(instrument.attack * RATE)
    samples[:attack] = [sample * step / attack for step, sample in enumerate(samples[:attack])]
    return samples


def _phases(instrument, pitch, times):
    """The angle of the lowest partial at each time: the integral of the pitch with its bend and vibrato."""
    slide_seconds, vibrato_speed = 0.06, math.tau * 5
    slide = (2 ** (instrument.bend / 12) - 1) * slide_seconds
    wobble = (2 ** (instrument.vibrato / 12) - 1) / vibrato_speed
    return [math.tau * pitch * (time + slide * (1 - math.exp(-time / slide_seconds))
                                + wobble * math.sin(vibrato_speed * time)) for time in times]


def _noise(instrument, times, loudness):
    if not instrument.noise:
        return [0.0] * len(times)
    chance = random.Random(len(times))
    samples = []
    level = 0
    for time in times:
        level += instrument.brightness * (chance.uniform(-1, 1) - level)
        samples.append(level * instrument.noise * loudness * math.exp(-time / instrument.decay))
    return samples


def _encode(samples, extension):
    with tempfile.NamedTemporaryFile() as encoded:
        command = f"{ENCODERS[extension]}{encoded.name}".split()
        try:
            subprocess.run(command, input=samples, capture_output=True, check=True)
        except (OSError, subprocess.CalledProcessError) as error:
            raise SourceError(f"{command[0]} failed: {error}") from None
        return encoded.read()
