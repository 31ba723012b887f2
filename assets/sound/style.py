"""The common style of all sounds: soft, short and dry, in C major pentatonic. voice.py speaks, and each other file in
this folder makes the sounds of one block."""

import os
import subprocess
import tempfile

import numpy as np
from mido import Message, MetaMessage, MidiFile, MidiTrack
from scipy.io import wavfile
from scipy.signal import butter, fftconvolve, sosfilt

RATE = 32000
# Loudness levels for save(). Many sounds play at the same time: touches and cards, chips, good news, and speech, which must
# always be understood.
TOUCH, HANDS, NEWS, SPEECH = -29, -25, -22, -21
# The game plays music at 0.3 of its volume, and at a table at 0.1. Taps must be heard above both.
MUSIC, TABLE_MUSIC = -18, -14
ASSETS = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
NOTES = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}

# Recorded instruments, with their numbers in General MIDI. The drums are one instrument, here played with brushes.
ORCHESTRA = "/usr/share/sounds/sf2/FluidR3_GM.sf2"
PIANO, VIBES, GUITAR, BASS, PLUCKED, HARP, STRINGS, BRASS, APPLAUSE = 0, 11, 24, 32, 45, 46, 48, 61, 126
DRUMS, BRUSHES = -1, 40
CYMBAL = 49


def pitch(note):
    """Returns the MIDI number of a note. C4 is the middle C."""
    return 12 * (int(note[-1]) + 1) + NOTES[note[0]] + (1 if "#" in note else 0)


def hertz(note):
    """Returns the frequency of a note."""
    return 440 * 2 ** ((pitch(note) - 69) / 12)


def seconds(length):
    return np.arange(int(length * RATE)) / RATE


def fall(length, decay, attack=0.003):
    """Returns a volume that rises quickly and then fades. After `decay` seconds, it's down to about a third."""
    t = seconds(length)
    return np.minimum(1, t / attack) * np.exp(-t / decay) * np.minimum(1, (length - t) / 0.01)


def fade_out(sound, length):
    return sound * np.minimum(1, np.arange(len(sound), 0, -1) / (length * RATE))


def tone(frequency, length, decay, overtones=(1, 0.3, 0.1), attack=0.003, end=None):
    """A note, or a glide to the frequency `end`."""
    t = seconds(length)
    f = frequency if end is None else frequency * (end / frequency) ** (t / length)
    phase = 2 * np.pi * np.cumsum(np.full(len(t), f) if np.isscalar(f) else f) / RATE
    wave = sum(level * np.sin(phase * (i + 1)) for i, level in enumerate(overtones))
    return wave * fall(length, decay, attack)


def bell(note, length=1.2, decay=0.35):
    """A celesta: a struck bar with an overtone two octaves higher and a little metallic sound at the start."""
    f = hertz(note) if isinstance(note, str) else note
    t = seconds(length)
    wave = np.sin(2 * np.pi * f * t) + 0.35 * np.sin(2 * np.pi * f * 2.002 * t) * np.exp(-t / 0.18) \
        + 0.22 * np.sin(2 * np.pi * f * 4 * t) * np.exp(-t / 0.07) + 0.1 * np.sin(2 * np.pi * f * 6.7 * t) * np.exp(-t / 0.02)
    return wave * fall(length, decay, 0.0015)


def noise(length, low, high, decay, attack=0.002, seed=1):
    """Noise between two frequencies."""
    sound = np.random.default_rng(seed).standard_normal(int(length * RATE))
    band = butter(2, [low / (RATE / 2), min(high / (RATE / 2), 0.99)], "band", output="sos")
    sound = sosfilt(band, sound)
    return sound / np.max(np.abs(sound)) * fall(length, decay, attack)


def swish(length, low, high, seed=1, peak=0.4):
    """Something light that moves past."""
    sound = np.random.default_rng(seed).standard_normal(int(length * RATE))
    sound = sosfilt(butter(2, [low / (RATE / 2), high / (RATE / 2)], "band", output="sos"), sound)
    t = np.linspace(0, 1, len(sound))
    shape = np.where(t < peak, (t / peak) ** 2, ((1 - t) / (1 - peak)) ** 1.6)
    return sound / np.max(np.abs(sound)) * shape


def struck(resonances, length, seed):
    """A hard object that is struck. Each resonance is (hertz, decay, loudness)."""
    pick = np.random.default_rng(seed)
    t = seconds(length)
    ring = sum(level * np.sin(2 * np.pi * f * t + pick.uniform(0, 0.6)) * np.exp(-t / decay) for f, decay, level in resonances)
    return ring * np.minimum(1, t / 0.0004) * np.minimum(1, (length - t) / 0.004)


def knock(frequency=170, decay=0.035, seed=3):
    """A knock on wood. A phone's speaker plays only the part above 400 Hz."""
    wood = struck([(frequency, decay, 0.8), (frequency * 2.9, decay * 0.6, 0.9), (frequency * 4.7, decay * 0.4, 0.6),
                   (frequency * 7.9, decay * 0.2, 0.3)], 0.16, seed)
    return mix((0, wood, 1), (0, noise(0.04, 700, 3200, 0.004, 0.0005, seed), 0.5))


def clink(seed=1, pitch=1.0):
    """A clay chip that lands on another and rocks once or twice."""
    pick = np.random.default_rng(seed)
    parts = []
    when, level = 0, 1
    for _ in range(pick.integers(2, 4)):
        modes = [(f * pitch * pick.uniform(0.95, 1.05), decay * pick.uniform(0.8, 1.3), loud)
                 for f, decay, loud in ((1250, 0.006, 0.6), (2150, 0.009, 1), (3050, 0.008, 0.9), (4300, 0.005, 0.5), (6100, 0.003, 0.3))]
        parts.append((when, struck(modes, 0.06, seed), level))
        parts.append((when, noise(0.012, 1500, 6000, 0.0015, 0.0003, seed), level * 0.4))
        when += pick.uniform(0.008, 0.02)
        level *= pick.uniform(0.25, 0.5)
    return mix(*parts)


def chips(count, length, seed=1, louder=False):
    """Several chips that fall onto each other, in small, irregular groups. The last ones are quiet."""
    pick = np.random.default_rng(seed)
    gaps = pick.gamma(1.7, 1, count)
    gaps[0] = 0
    at = np.cumsum(gaps) / max(1e-9, np.sum(gaps)) * length
    parts = []
    for i, when in enumerate(at):
        place = i / max(1, count - 1)
        level = (0.4 + 0.6 * place if louder else 1 - 0.5 * place) * pick.uniform(0.45, 1)
        parts.append((when, clink(seed * 50 + i, pick.uniform(0.84, 1.2)), level))
        parts.append((when, struck([(330 * pick.uniform(0.9, 1.1), 0.012, 1), (610, 0.008, 0.8)], 0.05, i), level * 0.3))
    return mix(*parts)


def flap(seed):
    """A card that snaps."""
    return mix((0, struck([(410, 0.009, 0.8), (980, 0.006, 0.7), (1700, 0.004, 0.5)], 0.05, seed), 1),
               (0, noise(0.03, 1200, 5500, 0.0035, 0.0004, seed), 0.9))


def card(slide, snap=0.8, seed=1, low=900, high=5200, peak=0.65):
    """A card that slides over cloth and is put down."""
    hiss = swish(slide, low, high, seed, peak)
    grain = np.repeat(np.random.default_rng(seed).uniform(0.45, 1, len(hiss) // 90 + 1), 90)[:len(hiss)]
    return mix((0, hiss * grain, 0.6), (slide * 0.82, flap(seed), snap))


def run(notes, gap=0.09, length=0.9, decay=0.28):
    """A sequence of bells. If it's longer than three notes, it ends in a chord."""
    last = (len(notes) - 1) * gap
    parts = [(i * gap, bell(note, length, decay), 0.6 + 0.4 * (i + 1) / len(notes)) for i, note in enumerate(notes)]
    if len(notes) > 3:
        parts += [(last, bell(note, length + 0.4, decay * 1.7), 0.3) for note in sorted(set(notes[:-1]))]
        parts.append((last + 0.02, bell(hertz(notes[-1]) * 2, length, decay), 0.12))
    return mix(*parts)


def band(notes, tail=3.0):
    """Plays recorded instruments. Each note is (start in seconds, length, instrument, note or drum, loudness from 0 to 1).
    `tail` is the time in which the last notes fade away."""
    channels = {player: i for i, player in enumerate(sorted({player for _, _, player, _, _ in notes} - {DRUMS}))}
    channels[DRUMS] = 9  # as MIDI demands
    events = [(0, Message("program_change", channel=channel, program=BRUSHES if player == DRUMS else player))
              for player, channel in channels.items()]
    for start, length, player, note, loudness in notes:
        what = {"channel": channels[player], "note": note if player == DRUMS else pitch(note)}
        events += [(start, Message("note_on", velocity=round(loudness * 127), **what)), (start + length, Message("note_off", **what))]
    end = max(when for when, _ in events) + tail
    track, last = MidiTrack(), 0
    # If a note is repeated, its first sound must end before the second begins.
    for when, event in sorted(events, key=lambda e: (e[0], e[1].type == "note_on")) + [(end, MetaMessage("end_of_track"))]:
        tick = round(when * 960)  # MIDI's default speed
        track.append(event.copy(time=tick - last))
        last = tick
    with tempfile.TemporaryDirectory() as folder:
        score, recording = os.path.join(folder, "score.mid"), os.path.join(folder, "band.wav")
        MidiFile(tracks=[track]).save(score)
        # Without the player's own reverb and chorus: room() adds the echo.
        subprocess.run(["fluidsynth", "-qni", "-R0", "-C0", "-g0.5", f"-r{RATE}", "-Twav", "-Os16", "-F", recording, ORCHESTRA, score],
                       check=True, stdout=subprocess.DEVNULL)
        return wavfile.read(recording)[1].mean(axis=1) / 32768


def fanfare(notes, gap=0.09):
    """A grand moment: the notes run up, and the orchestra answers with a chord."""
    last = (len(notes) - 1) * gap
    score = [(i * gap, 0.5, HARP, note, 0.8) for i, note in enumerate(notes)]
    score += [(last, 0.75, BRASS, note, 0.62) for note in ("C4", "G4", "C5", "E5")]
    score += [(last, 0.9, STRINGS, note, 0.75) for note in ("C3", "G3", "E4", "G5", "C6")]
    score.append((last, 1, DRUMS, CYMBAL, 0.55))
    orchestra = fade_out(band(score, 1)[:int((last + 2.1) * RATE)], 0.8)
    return mix((0, run(notes, gap), 0.5), (0, orchestra / np.max(np.abs(orchestra)), 1))


def clap(seed):
    return noise(0.09, 700, 3800, 0.014, 0.001, seed)


def crowd(length, seed=5):
    """An audience, and people nearby whose claps can be told apart."""
    pick = np.random.default_rng(seed)
    audience = band([(0, length, APPLAUSE, "A#3", 0.8)], 0)[:int(length * RATE)]
    audience = fade_out(audience * np.minimum(1, np.arange(len(audience)) / (0.15 * RATE)), length / 2)
    parts = [(0, audience / np.max(np.abs(audience)), 1)]
    for person in range(10):
        when = pick.uniform(0, 0.3)
        while when < length - 0.15:
            parts.append((when, clap(seed * 100 + person), pick.uniform(0.15, 0.5) * min(1, (length - when) / (length * 0.5))))
            when += pick.uniform(0.16, 0.24)
    return mix(*parts)


def mix(*parts):
    """Mixes sounds. Each part is (start in seconds, sound, loudness)."""
    length = max(int(when * RATE) + len(sound) for when, sound, _ in parts)
    result = np.zeros(length)
    for when, sound, level in parts:
        at = int(when * RATE)
        result[at:at + len(sound)] += sound * level
    return result


def room(sound, depth=0.25, length=0.5):
    """Adds the echo of a small room with curtains."""
    t = seconds(length)
    air = np.random.default_rng(7).standard_normal(len(t)) * np.exp(-t / (length / 5)) * np.minimum(1, t / 0.012)
    air = sosfilt(butter(1, [350 / (RATE / 2), 4500 / (RATE / 2)], "band", output="sos"), air) * np.minimum(1, (length - t) / 0.05)
    wet = fftconvolve(sound, air / np.sqrt(np.sum(air ** 2)))
    return mix((0, sound, 1), (0.008, wet, depth * 1.6))


def limit(sound, knee=0.6, top=0.9):
    """Compresses peaks that would otherwise be clipped."""
    level = np.abs(sound)
    return np.where(level < knee, sound, np.sign(sound) * (knee + (top - knee) * np.tanh((level - knee) / (top - knee))))


def save(path, sound, loudness):
    """Writes a sound to the packaged files. `loudness` is the level in decibels of its loudest fifth of a second,
    measured as a phone's speaker plays it, with little below 350 Hz."""
    target = os.path.join(ASSETS, path)
    os.makedirs(os.path.dirname(target), exist_ok=True)
    span = RATE // 5
    small = sosfilt(butter(2, 350 / (RATE / 2), "high", output="sos"), np.append(sound, np.zeros(span)))
    energy = np.cumsum(small ** 2)
    sound = limit(sound * 10 ** (loudness / 20) / np.sqrt(np.max(energy[span:] - energy[:-span]) / span))
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        wavfile.write(file.name, RATE, (sound * 32767).astype(np.int16))
        subprocess.run(["lame", "--quiet", "-m", "m", "-b", "48", file.name, target], check=True)
