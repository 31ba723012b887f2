"""The voice of the hostess at all tables.

Festival knows how words are pronounced, and hts_engine calculates how a woman's mouth shapes them. Their own speech
stays almost on one note and buzzes like a machine. So this file gives it a new melody and adds breath, both measured in
recordings of a real speaker."""

import os
import re
import subprocess
import tempfile

import numpy as np
from scipy.signal import butter, sosfilt

from style import RATE

MODEL = "/usr/share/festival/voices/us/cmu_us_slt_arctic_hts/hts/cmu_us_slt_arctic_hts.htsvoice"
# The model describes the mouth every 5 ms, with 45 coefficients of a mel cepstrum.
FRAME = RATE // 200
COEFFICIENTS = 45


def pronounce(words):
    """Returns a line about each sound with its time, and for each frame the shape of the mouth and whether the vocal
    cords vibrate."""
    with tempfile.TemporaryDirectory() as folder:
        sounds, times, mouth, pitch = (os.path.join(folder, name) for name in ("sounds", "times", "mouth", "pitch"))
        write = f'(hts_dump_feats (utt.synth (Utterance Text "{words}")) hts_feats_list "{sounds}")'
        subprocess.run(["festival", "-b", "(voice_cmu_us_slt_arctic_hts)", write], check=True)
        # Slightly slower than the model's default.
        subprocess.run(["hts_engine", "-m", MODEL, "-r", "0.9", "-od", times, "-om", mouth, "-of", pitch, sounds],
                       check=True)
        with open(times) as file:
            return file.readlines(), np.fromfile(mouth, "f4").reshape(-1, COEFFICIENTS), np.fromfile(pitch, "f4") > 0


def melody(sounds, voiced, question):
    """Returns the pitch of each frame in hertz. It rises at each accent, most at the last one, and then falls. In a
    question, it's the other way round."""
    accents = []
    for line in sounds:
        start, _, sound = line.split()
        # "-aw+" is the sound, "/B:1-1-" an accented syllable, "|aw/C:" its vowel, and "@2+1&" the second word, which is
        # also the last.
        vowel = re.search(r"-(\w+)\+.*/B:1-1-.*\|\1/C:.*@\d+\+(\d+)&", sound)
        if vowel:
            accents.append((int(vowel[2]), int(start) / 1e7))
    # The first accent of the last word that has any.
    last = min(accents)[1]
    t = np.arange(len(voiced)) / 200
    # A short word leaves less time to fall.
    fall = last + min(0.19, 0.6 * (t[voiced][-1] - last))
    semitones = -5 / (1 + np.exp((fall - t) / 0.03))
    for _, start in accents:
        if start <= last:
            semitones += (5 if start == last else 3) * np.exp(-((t - start - 0.08) / 0.1) ** 2)
    return 180 * 2 ** ((-semitones if question else semitones) / 12)


def breath(hertz):
    """Returns how much of a voice is breath at this frequency, from 0 to 1."""
    return 1 / (1 + np.exp((3600 - hertz) / 700))


def speak(words):
    sounds, mouth, voiced = pronounce(words)
    frames = np.arange(len(mouth))
    noise = np.random.default_rng(1)
    # Nobody holds a note exactly.
    pitch = melody(sounds, voiced, words.endswith("?")) * (1 + 0.003 * noise.standard_normal(len(frames)))

    # The vocal cords produce all multiples of the pitch, and let out the air in puffs.
    at = np.arange((len(frames) + 1) * FRAME) / FRAME - 1
    pitch = np.interp(at, frames, pitch)
    strength = np.interp(at, frames, voiced)
    phase = 2 * np.pi * np.cumsum(pitch) / RATE
    cords = sum(np.sqrt(1 - breath(i * pitch)) * np.cos(i * phase) for i in range(1, 60))
    cords *= strength * 2 * np.sqrt(pitch / RATE)
    air = noise.standard_normal(len(at)) * (1 + 0.7 * strength * np.cos(phase))

    # The mouth filters both.
    size = 2048
    angle = 2 * np.pi * np.arange(size // 2 + 1) / size
    # The model's coefficients are for a scale on which low frequencies have more room.
    mel = angle + 2 * np.arctan(0.45 * np.sin(angle) / (1 - 0.45 * np.cos(angle)))
    filters = np.exp(mouth @ np.exp(-1j * np.outer(np.arange(COEFFICIENTS), mel)))
    air_filters = filters * np.where(voiced[:, None], np.sqrt(breath(angle * RATE / (2 * np.pi))), 1)
    window = np.hanning(2 * FRAME + 1)[:-1]
    result = np.zeros(len(at) + size)
    for i in frames:
        part = slice(i * FRAME, (i + 2) * FRAME)
        for source, response in (cords, filters[i]), (air, air_filters[i]):
            result[i * FRAME:i * FRAME + size] += np.fft.irfft(np.fft.rfft(source[part] * window, size) * response)
    return result


def voice(words):
    sound = speak(words)
    loud = np.nonzero(np.abs(sound) > np.max(np.abs(sound)) * 0.006)[0]
    sound = sound[max(0, loud[0] - 200):loud[-1] + 800]
    sound = sosfilt(butter(3, 230 / (RATE / 2), "high", output="sos"), sound)
    # Emphasise the frequencies that a small speaker plays well, and even out the volume, so that chips don't drown any
    # syllable.
    sound += sosfilt(butter(1, [1800 / (RATE / 2), 6000 / (RATE / 2)], "band", output="sos"), sound)
    sound = np.tanh(1.6 * sound / np.max(np.abs(sound)))
    edge = np.minimum(1, np.arange(len(sound)) / 100)
    return sound * edge * edge[::-1]
