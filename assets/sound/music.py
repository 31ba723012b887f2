"""A small lounge band. Each tune can be looped: notes that still sound at its end are mixed into its start, and the
game plays MP3 files without a gap."""

from scipy.ndimage import gaussian_filter1d, maximum_filter1d

from style import *

# The root note of the bass, then the notes of the piano or guitar.
CHORDS = {"C": ("C2", "E3", "G3", "A3", "D4"), "Am": ("A1", "G3", "C4", "E4"), "F": ("F2", "A3", "C4", "D4"),
          "G": ("G1", "F3", "A3", "B3", "D4"), "Dm": ("D2", "F3", "A3", "C4"), "Em": ("E2", "G3", "B3", "D4"),
          "A": ("A1", "G3", "C#4", "E4"), "E": ("E2", "G#3", "B3", "D4")}
FIFTHS = {"C": "G2", "Am": "E2", "F": "C3", "G": "D2", "Dm": "A2", "Em": "B2", "A": "E2", "E": "B2"}

# The drums' numbers in General MIDI.
RIM, PEDAL, RIDE, SHAKER, WOOD, LOW_WOOD = 37, 44, 51, 70, 76, 77
ALL = range(8)

# What is played in a bar, with times in eighths. The chords and drums can have the times for two bars, which alternate.
# - bass: (time, length, 0 for the root or 1 for the fifth)
# - chords: the instrument, then its times
# - drums: the drum, its loudness, then its times
STYLES = {
    "bossa": {"bass": ((0, 3, 0), (3, 1, 1), (4, 3, 1), (7, 1, 0)),
              "chords": (GUITAR, (0, 3, 6), (2, 5)),
              "drums": ((SHAKER, 0.6, ALL), (RIM, 0.6, (0, 3, 6), (2, 5)), (PEDAL, 0.6, (2, 6)))},
    "swing": {"bass": ((0, 2, 0), (2, 2, 1), (4, 2, 0), (6, 2, 1)),
              "chords": (PIANO, (0, 3), (3, 6)),
              "drums": ((RIDE, 0.6, (0, 2, 3, 4, 6, 7)), (PEDAL, 0.7, (2, 6)))},
    "slow": {"bass": ((0, 8, 0),),
             "chords": (PIANO, ALL),
             "drums": ((SHAKER, 0.5, ALL), (RIM, 0.45, (4,)))},
    "quick": {"bass": ((0, 2, 0), (3, 2, 1), (6, 2, 0)),
              "chords": (PLUCKED, (0, 2, 3, 5, 6)),
              "drums": ((WOOD, 0.6, (0, 4)), (LOW_WOOD, 0.6, (2, 6)), (SHAKER, 0.6, ALL))}}


def normal(sound):
    """Returns the sound at a standard volume, so that instruments can be mixed by level."""
    return sound / np.sqrt(np.mean(sound ** 2))


def for_small_speakers(bass):
    """Adds overtones to a bass, whose low notes a phone can't play."""
    overtones = sosfilt(butter(2, [300 / (RATE / 2), 1400 / (RATE / 2)], "band", output="sos"), np.tanh(3 * normal(bass) + 0.4))
    return normal(bass) + 1.3 * overtones


def compressed(sound):
    """Turns down the loud moments of a loop."""
    level = maximum_filter1d(np.abs(normal(sound)), RATE // 40, mode="wrap")
    return sound * np.minimum(1, 1.8 / gaussian_filter1d(level, RATE / 150, mode="wrap")) ** 0.8


def tune(path, style, chords, beat, melody, loudness, swing=0.0, verses=2):
    """`melody` is a sequence of note/eighths, where "-" is a rest. The vibraphone plays it in the first verse, and the
    instrument of the chords in the second."""
    eighth = beat / 2
    bars = chords.split()
    instrument, *hands = STYLES[style]["chords"]
    pick = np.random.default_rng(3)
    bass, accompaniment, drums, lead, answer = [], [], [], [], []

    def play(part, step, length, player, note, level):
        """Adds a note as a person would play it: never quite in time, and never twice equally loud."""
        when = step * eighth + (swing * eighth if step % 2 else 0) + abs(pick.normal(0, 0.004))
        part.append((when, length * eighth, player, note, level * pick.uniform(0.88, 1.08)))

    for bar, name in enumerate(bars * verses):
        start = bar * 8
        root, *hand = CHORDS[name]
        for step, length, fifth in STYLES[style]["bass"]:
            play(bass, start + step, length * 0.95, BASS, FIFTHS[name] if fifth else root, 0.75)
        for i, step in enumerate(hands[bar % len(hands)]):
            if style == "slow":
                play(accompaniment, start + step, 3, instrument, hand[(0, 1, 2, 3, 2, 1, 2, 1)[i] % len(hand)], 0.6 if i else 0.7)
            else:
                for note in hand:
                    play(accompaniment, start + step, 1.6 if i else 2.2, instrument, note, 0.65)
        for drum, level, *times in STYLES[style]["drums"]:
            for step in times[bar % len(times)]:
                play(drums, start + step, 0.9, DRUMS, drum, level * (1 if step % 4 else 1.2))
    for verse, (part, player) in enumerate(((lead, VIBES), (answer, instrument))[:verses]):
        step = verse * len(bars) * 8
        for word in melody.split():
            note, length = word.split("/")
            if note != "-":
                play(part, step, int(length) + 0.5, player, note, 0.8)
            step += int(length)

    levels = ((accompaniment, 0.7), (drums, 0.09), (lead, 0.75), (answer, 0.5))
    sound = room(mix((0, for_small_speakers(band(bass)), 0.9),
                     *[(0, normal(band(part)), level) for part, level in levels if part]), 0.16, 0.9)
    length = int(len(bars) * verses * 8 * eighth * RATE)
    whole = sound[:length]
    whole[:len(sound) - length] += sound[length:]
    whole = sosfilt(butter(2, 70 / (RATE / 2), "high", output="sos"), np.concatenate([whole[-RATE:], whole]))[RATE:]
    save(path, compressed(whole), loudness)


def make():
    tune("sounds/electric_drizzle.mp3", "bossa", "C C Dm G Em Am Dm G F Em Dm C F Em Dm G", 0.6,
         "-/2 E5/1 G5/2 B5/1 A5/2 G5/5 E5/1 D5/2 -/2 D5/1 F5/2 A5/1 G5/2 F5/5 D5/1 B4/2 "
         "B4/3 D5/1 E5/4 -/2 G5/2 E5/2 C5/2 A4/3 C5/1 D5/2 F5/2 E5/1 D5/7 "
         "A5/3 G5/1 A5/4 G5/3 E5/1 G5/4 F5/3 E5/1 F5/2 A5/2 G5/6 -/2 "
         "A5/3 G5/1 A5/2 C6/2 B5/3 G5/1 E5/4 F5/2 E5/2 D5/2 C5/2 D5/4 -/4", MUSIC)
    tune("sounds/bg_poker_jazz_idea_archer.mp3", "swing", "Dm G C Am Dm G Em A", 0.55,
         "-/3 A4/1 D5/2 F5/2 E5/1 D5/3 B4/4 -/3 G4/1 C5/2 E5/2 D5/1 C5/3 A4/4 "
         "-/1 F5/1 E5/1 D5/1 F5/4 A5/2 G5/2 F5/2 D5/2 E5/3 D5/1 B4/4 C#5/4 -/4", TABLE_MUSIC, swing=0.33)
    tune("sounds/bg_freepd_finally_see_the_light.mp3", "slow", "F G Em Am F G C C", 0.7,
         "C5/4 A5/4 B5/6 A5/2 G5/4 E5/4 C5/2 D5/2 E5/4 A5/4 G5/2 F5/2 G5/4 D5/4 E5/8 -/8", TABLE_MUSIC)
    tune("sounds/poker_quiz_bg_music.mp3", "quick", "Am F C G Am F Dm E", 0.45,
         "A4/3 C5/3 E5/2 F5/3 E5/3 C5/2 G4/3 C5/3 E5/2 D5/6 -/2 A4/3 C5/3 E5/2 A5/3 G5/3 F5/2 F5/3 E5/3 D5/2 E5/6 -/2", MUSIC)
    tune("csd_resources/sounds_v2/reward_popup_bg_music1.mp3", "bossa", "C F G C", 0.5,
         "G4/1 C5/1 E5/2 G5/4 A5/3 G5/1 F5/4 B4/1 D5/1 G5/2 B5/4 C6/6 -/2", MUSIC, verses=1)
