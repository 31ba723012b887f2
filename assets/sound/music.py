"""Quiet loops. Each ends on a rest in which its last notes have died away, so that no seam is heard."""

from style import *

CHORDS = {"C": ("C3", "E3", "G3", "B3"), "Am": ("A2", "C3", "E3", "G3"), "F": ("F2", "A2", "C3", "E3"),
          "G": ("G2", "B2", "D3", "F3"), "Dm": ("D3", "F3", "A3", "C4"), "Em": ("E3", "G3", "B3", "D4")}


def pad(note, length):
    """A soft organ note that swells and goes."""
    t = seconds(length)
    f = hertz(note)
    wave = np.sin(2 * np.pi * f * t) + 0.3 * np.sin(2 * np.pi * f * 2.003 * t) + 0.12 * np.sin(2 * np.pi * f * 3 * t)
    return wave * np.sin(np.pi * np.minimum(1, t / length)) ** 0.7


def pluck(note, length=0.7):
    return tone(hertz(note), length, 0.16, (1, 0.5, 0.25, 0.12), 0.004)


def tune(path, chords, beat, melody, swing=0.0, drums=True, repeats=2, loudness=0.5):
    parts = []
    bar = 4 * beat
    pick = np.random.default_rng(len(path))
    bars = [chord for _ in range(repeats) for chord in chords]
    for i, name in enumerate(bars):
        at = i * bar
        chord = CHORDS[name]
        for note in chord:
            parts.append((at, pad(note, bar * 1.08), 0.16))
        for step in (0, 2):
            parts.append((at + step * beat, tone(hertz(chord[0]) / 2, beat * 1.6, 0.3, (1, 0.4)), 0.5))
        for step in range(8):
            late = swing * beat / 2 if step % 2 else 0
            if drums and not (i == len(bars) - 1 and step > 3):
                parts.append((at + step * beat / 2 + late, noise(0.05, 5000, 12000, 0.01, seed=step), 0.07))
            if pick.random() < melody and not (i == len(bars) - 1 and step > 2):
                high = chord[pick.integers(0, 4)]
                parts.append((at + step * beat / 2 + late, pluck(high[0] + str(int(high[-1]) + 2)), 0.22))
    sound = mix(*parts)
    whole = np.zeros(int((len(bars) * bar + 0.4) * RATE))
    whole[:min(len(whole), len(sound))] = sound[:len(whole)]
    edge = int(0.25 * RATE)
    whole[-edge:] *= np.linspace(1, 0, edge) ** 2
    save(path, whole, loudness, 64)


def make():
    tune("sounds/electric_drizzle.mp3", ("C", "Am", "F", "G", "C", "Em", "Dm", "G"), 0.62, 0.45)
    tune("sounds/bg_poker_jazz_idea_archer.mp3", ("Dm", "G", "C", "Am", "Dm", "G", "Em", "Am"), 0.55, 0.5, swing=0.32)
    tune("sounds/bg_freepd_finally_see_the_light.mp3", ("F", "G", "Em", "Am", "F", "G", "C", "C"), 0.7, 0.35, drums=False)
    tune("sounds/poker_quiz_bg_music.mp3", ("Am", "F", "Am", "G"), 0.45, 0.6, repeats=5)
    tune("csd_resources/sounds_v2/reward_popup_bg_music1.mp3", ("C", "F", "G", "C"), 0.5, 0.7, repeats=1)
