"""How the game sounds: soft, short and dry, in C major pentatonic. Each file beside this one makes one block's sounds."""

import os
import subprocess
import tempfile

import numpy as np
from scipy.io import wavfile
from scipy.signal import butter, resample, sosfilt

RATE = 32000
ASSETS = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
NOTES = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def hertz(note):
    """C4 is the middle C."""
    return 440 * 2 ** ((NOTES[note[0]] + 12 * (int(note[-1]) - 4) - 9 + (1 if "#" in note else 0)) / 12)


def seconds(length):
    return np.arange(int(length * RATE)) / RATE


def fall(length, decay, attack=0.003):
    """A volume that rises at once and dies away; decay is the time to a third."""
    t = seconds(length)
    return np.minimum(1, t / attack) * np.exp(-t / decay) * np.minimum(1, (length - t) / 0.01)


def tone(frequency, length, decay, overtones=(1, 0.3, 0.1), attack=0.003, end=None):
    """A note, or a glide to the frequency `end`."""
    t = seconds(length)
    f = frequency if end is None else frequency * (end / frequency) ** (t / length)
    phase = 2 * np.pi * np.cumsum(np.full(len(t), f) if np.isscalar(f) else f) / RATE
    wave = sum(level * np.sin(phase * (i + 1)) for i, level in enumerate(overtones))
    return wave * fall(length, decay, attack)


def bell(note, length=1.2, decay=0.35):
    """A small bell or a glockenspiel."""
    f = hertz(note) if isinstance(note, str) else note
    t = seconds(length)
    wave = np.sin(2 * np.pi * f * t) + 0.45 * np.sin(2 * np.pi * f * 2.76 * t) * np.exp(-t / 0.09) \
        + 0.2 * np.sin(2 * np.pi * f * 5.4 * t) * np.exp(-t / 0.04)
    return wave * fall(length, decay)


def noise(length, low, high, decay, attack=0.002, seed=1):
    """A hiss between two frequencies."""
    sound = np.random.default_rng(seed).standard_normal(int(length * RATE))
    band = butter(2, [low / (RATE / 2), min(high / (RATE / 2), 0.99)], "band", output="sos")
    sound = sosfilt(band, sound)
    return sound / np.max(np.abs(sound)) * fall(length, decay, attack)


def swish(length, low, high, seed=1, peak=0.4):
    """Something light that passes by."""
    sound = np.random.default_rng(seed).standard_normal(int(length * RATE))
    sound = sosfilt(butter(2, [low / (RATE / 2), high / (RATE / 2)], "band", output="sos"), sound)
    t = np.linspace(0, 1, len(sound))
    shape = np.where(t < peak, (t / peak) ** 2, ((1 - t) / (1 - peak)) ** 1.6)
    return sound / np.max(np.abs(sound)) * shape


def knock(frequency=170, decay=0.035, seed=3):
    """A knuckle on wood."""
    return mix((0, tone(frequency, 0.16, decay, (1, 0.4)), 1), (0, noise(0.05, 300, 2400, 0.008, seed=seed), 0.5))


def clink(seed=1, pitch=1.0):
    """Two chips that touch."""
    pick = np.random.default_rng(seed)
    sound = np.zeros(int(0.14 * RATE))
    t = seconds(0.14)
    for f in (2300, 3650, 5200):
        sound += np.sin(2 * np.pi * f * pitch * pick.uniform(0.94, 1.06) * t) * np.exp(-t / pick.uniform(0.012, 0.03))
    return sound / 3 + 0.25 * np.resize(noise(0.14, 2500, 9000, 0.006, seed=seed), len(sound))


def chips(count, length, seed=1, louder=False):
    """Several chips that fall on each other."""
    pick = np.random.default_rng(seed)
    parts = []
    for i in range(count):
        when = length * i / count + pick.uniform(0, length / count * 0.6)
        parts.append((when, clink(seed * 50 + i, pick.uniform(0.85, 1.2)), 0.5 + 0.5 * (i / count if louder else pick.random())))
    return mix(*parts)


def run(notes, gap=0.09, length=0.9, decay=0.28):
    """Bells one after the other."""
    return mix(*[(i * gap, bell(note, length, decay), 0.8) for i, note in enumerate(notes)])


def clap(seed):
    return noise(0.09, 700, 3800, 0.014, 0.001, seed)


def crowd(length, seed=5, people=60):
    """People who clap."""
    pick = np.random.default_rng(seed)
    parts = [(0, noise(length, 300, 1500, length, 0.3, seed), 0.08)]
    for person in range(people):
        when = pick.uniform(0, 0.3)
        while when < length - 0.15:
            parts.append((when, clap(seed * 100 + person), pick.uniform(0.15, 0.5) * min(1, (length - when) / (length * 0.5))))
            when += pick.uniform(0.16, 0.24)
    return mix(*parts)


def voice(words, speed=155, pitch=48, speaker="en-us+f3"):
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        subprocess.run(["espeak-ng", "-v", speaker, "-s", str(speed), "-p", str(pitch), "-g", "2", "-w", file.name, words],
                       check=True)
        rate, sound = wavfile.read(file.name)
    sound = sound.astype(float)
    loud = np.nonzero(np.abs(sound) > 300)[0]
    sound = sound[max(0, loud[0] - 200):loud[-1] + 800]
    sound = resample(sound, int(len(sound) * RATE / rate))
    return sosfilt(butter(1, 120 / (RATE / 2), "high", output="sos"), sound / np.max(np.abs(sound)))


def mix(*parts):
    """Each part is (when, sound, loudness)."""
    length = max(int(when * RATE) + len(sound) for when, sound, _ in parts)
    result = np.zeros(length)
    for when, sound, level in parts:
        at = int(when * RATE)
        result[at:at + len(sound)] += sound * level
    return result


def room(sound, depth=0.25, length=0.5):
    """A little echo of a friendly room."""
    result = np.concatenate([sound, np.zeros(int(length * RATE))])
    dry = result.copy()
    for i, delay in enumerate((0.031, 0.047, 0.071, 0.107, 0.163, 0.239)):
        shift = int(delay * RATE)
        result[shift:] += dry[:-shift] * depth * 0.72 ** i
    return result


def save(path, sound, loudness=0.5, rate=48):
    """Writes a file below the packaged ones; the loudest moment gets the given level."""
    target = os.path.join(ASSETS, path)
    os.makedirs(os.path.dirname(target), exist_ok=True)
    sound = sound / max(1e-9, np.max(np.abs(sound))) * loudness
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        wavfile.write(file.name, RATE, (sound * 32767).astype(np.int16))
        subprocess.run(["lame", "--quiet", "-m", "m", "-b", str(rate), file.name, target], check=True)
