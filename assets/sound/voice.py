"""The voice of the hostess at all tables."""

import subprocess
import tempfile

import numpy as np
from scipy.io import wavfile
from scipy.signal import butter, resample, sosfilt

from style import RATE


def voice(words):
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        # Slightly slower and higher than the voice's default.
        lively = '(set! hts_engine_params (append hts_engine_params (list (list "-r" 0.9) (list "-fm" 1.5))))'
        said = f'(utt.save.wave (utt.synth (Utterance Text "{words}")) "{file.name}" (quote riff))'
        subprocess.run(["festival", "-b", "(voice_cmu_us_slt_arctic_hts)", lively, said], check=True)
        rate, sound = wavfile.read(file.name)
    sound = sound.astype(float)
    loud = np.nonzero(np.abs(sound) > np.max(np.abs(sound)) * 0.006)[0]
    sound = sound[max(0, loud[0] - 200):loud[-1] + 800]
    sound = resample(sound, int(len(sound) * RATE / rate))
    sound = sosfilt(butter(3, 230 / (RATE / 2), "high", output="sos"), sound)
    # Emphasise the frequencies that a small speaker plays well, and even out the volume, so that chips don't drown any
    # syllable.
    sound += 0.7 * sosfilt(butter(1, [1800 / (RATE / 2), 6000 / (RATE / 2)], "band", output="sos"), sound)
    sound = np.tanh(1.6 * sound / np.max(np.abs(sound)))
    edge = np.minimum(1, np.arange(len(sound)) / 100)
    return sound * edge * edge[::-1]
