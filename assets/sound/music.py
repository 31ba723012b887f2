"""A small lounge band. Each tune can be looped: notes that still sound at its end are mixed into its start, and the
game plays MP3 files without a gap."""

from style import *

# The root note of the bass, then the notes of the piano.
CHORDS = {"C": ("C2", "E3", "G3", "A3", "D4"), "Am": ("A1", "G3", "C4", "E4"), "F": ("F2", "A3", "C4", "D4"),
          "G": ("G1", "F3", "A3", "B3", "D4"), "Dm": ("D2", "F3", "A3", "C4"), "Em": ("E2", "G3", "B3", "D4"),
          "A": ("A1", "G3", "C#4", "E4"), "E": ("E2", "G#3", "B3", "D4")}
FIFTHS = {"C": "G2", "Am": "E2", "F": "C3", "G": "D2", "Dm": "A2", "Em": "B2", "A": "E2", "E": "B2"}


def keys(note, length, soft=1.0):
    """An electric piano: a bright attack that turns into a mellow tone."""
    t = seconds(length)
    f = hertz(note)
    tine = 0.9 * soft * np.exp(-t / 0.25) * np.sin(2 * np.pi * f * t)
    bark = 0.1 * np.exp(-t / 0.05) * np.sin(2 * np.pi * f * 7 * t)
    return (np.sin(2 * np.pi * f * t + tine) + 0.3 * np.sin(4 * np.pi * f * t) * np.exp(-t / 0.5) + bark) * fall(length, 0.9, 0.004)


def vibes(note, length):
    t = seconds(length + 0.8)
    f = hertz(note)
    wave = np.sin(2 * np.pi * f * t) + 0.25 * np.sin(8 * np.pi * f * t) * np.exp(-t / 0.12)
    return wave * (1 + 0.22 * np.sin(2 * np.pi * 4.6 * t)) * fall(length + 0.8, 0.7, 0.003)


def bass(note, length):
    """Overtones suggest the low notes that a small speaker can't play."""
    return tone(hertz(note), length, length * 0.7, (0.7, 1, 0.7, 0.4, 0.2), 0.008)


# What the bass and the piano play in a bar, in eighths. Each bass note is (time, length, 0 for the root or 1 for the
# fifth). The piano has the times of its chords, for one or two bars in turn.
STYLES = {"bossa": (((0, 3, 0), (3, 1, 1), (4, 3, 1), (7, 1, 0)), ((0, 3, 6), (2, 5))),
          "swing": (((0, 2, 0), (2, 2, 1), (4, 2, 0), (6, 2, 1)), ((0, 3), (3, 6))),
          "slow": (((0, 8, 0),), ((0, 1, 2, 3, 4, 5, 6, 7),)),
          "quick": (((0, 2, 0), (3, 2, 1), (6, 2, 0)), ((0, 2, 3, 5, 6),))}


def drums(style, bar, eighth, late, pick):
    """Brushes, and an instrument that depends on the style: a clave rhythm on the rim, a ride cymbal or a clock."""
    parts = []
    for step in range(8):
        when = step * eighth + (late if step % 2 else 0)
        parts.append((when, noise(0.07, 4500, 11000, 0.018, 0.004, pick.integers(1000)), (0.1 if step % 4 == 2 else 0.05)))
    if style == "bossa":
        parts += [(step * eighth, knock(430, 0.012), 0.11) for step in ((0, 3, 6) if bar % 2 == 0 else (2, 5))]
    if style == "swing":
        parts += [(step * eighth + (late if step % 2 else 0), noise(0.3, 6000, 12000, 0.09, 0.002, 5), 0.07) for step in (0, 2, 3, 4, 6, 7)]
    if style == "quick":
        parts += [(step * eighth, tone(1500 if step else 1900, 0.03, 0.006), 0.1) for step in (0, 2, 4, 6)]
    return parts


def tune(path, style, chords, beat, melody="", swing=0.0, verses=2):
    """`melody` is a sequence of note/eighths, where "-" is a rest. In the second verse, the piano plays without it."""
    eighth = beat / 2
    late = swing * eighth
    roots, hands = STYLES[style]
    pick = np.random.default_rng(3)
    parts = []
    for bar, name in enumerate(chords.split() * verses):
        at = bar * 8 * eighth
        root, *hand = CHORDS[name]
        for step, length, fifth in roots:
            parts.append((at + step * eighth, bass(FIFTHS[name] if fifth else root, length * eighth + 0.1), 0.24))
        for i, step in enumerate(hands[bar % len(hands)]):
            when = at + step * eighth + (late if step % 2 else 0)
            if style == "slow":
                high = (hand + [hand[1]])[(0, 1, 2, 3, 2, 1, 2, 1)[i] % len(hand)]
                parts.append((when, keys(high, 1.6), 0.3 if i else 0.36))
            else:
                length = (0.9 if style == "bossa" else 0.5) if i else 1.2
                parts += [(when + 0.006 * n, keys(note, length, 0.7), pick.uniform(0.13, 0.17)) for n, note in enumerate(hand)]
        if style != "slow":
            parts += [(at + when, sound, level) for when, sound, level in drums(style, bar, eighth, late, pick)]
    step = 0
    for word in melody.split():
        note, length = word.split("/")
        if note != "-":
            parts.append((step * eighth + (late if step % 2 else 0), vibes(note, int(length) * eighth), 0.34))
        step += int(length)
    length = int(len(chords.split()) * verses * 8 * eighth * RATE)
    sound = room(mix(*parts), 0.18, 0.9)
    whole = sound[:length]
    whole[:len(sound) - length] += sound[length:]
    whole = sosfilt(butter(2, 70 / (RATE / 2), "high", output="sos"), np.concatenate([whole[-RATE:], whole]))[RATE:]
    save(path, whole, MUSIC)


def make():
    tune("sounds/electric_drizzle.mp3", "bossa", "C C Dm G Em Am Dm G F Em Dm C F Em Dm G", 0.6,
         "-/2 E5/1 G5/2 B5/1 A5/2 G5/5 E5/1 D5/2 -/2 D5/1 F5/2 A5/1 G5/2 F5/5 D5/1 B4/2 "
         "B4/3 D5/1 E5/4 -/2 G5/2 E5/2 C5/2 A4/3 C5/1 D5/2 F5/2 E5/1 D5/7 "
         "A5/3 G5/1 A5/4 G5/3 E5/1 G5/4 F5/3 E5/1 F5/2 A5/2 G5/6 -/2 "
         "A5/3 G5/1 A5/2 C6/2 B5/3 G5/1 E5/4 F5/2 E5/2 D5/2 C5/2 D5/4 -/4")
    tune("sounds/bg_poker_jazz_idea_archer.mp3", "swing", "Dm G C Am Dm G Em A", 0.55,
         "-/3 A4/1 D5/2 F5/2 E5/1 D5/3 B4/4 -/3 G4/1 C5/2 E5/2 D5/1 C5/3 A4/4 "
         "-/1 F5/1 E5/1 D5/1 F5/4 A5/2 G5/2 F5/2 D5/2 E5/3 D5/1 B4/4 C#5/4 -/4", swing=0.33)
    tune("sounds/bg_freepd_finally_see_the_light.mp3", "slow", "F G Em Am F G C C", 0.7,
         "C5/4 A5/4 B5/6 A5/2 G5/4 E5/4 C5/2 D5/2 E5/4 A5/4 G5/2 F5/2 G5/4 D5/4 E5/8 -/8")
    tune("sounds/poker_quiz_bg_music.mp3", "quick", "Am F C G Am F Dm E", 0.45,
         "A4/3 C5/3 E5/2 F5/3 E5/3 C5/2 G4/3 C5/3 E5/2 D5/6 -/2 A4/3 C5/3 E5/2 A5/3 G5/3 F5/2 F5/3 E5/3 D5/2 E5/6 -/2")
    tune("csd_resources/sounds_v2/reward_popup_bg_music1.mp3", "bossa", "C F G C", 0.5,
         "G4/1 C5/1 E5/2 G5/4 A5/3 G5/1 F5/4 B4/1 D5/1 G5/2 B5/4 C6/6 -/2", verses=1)
