"""Taps, popups, notifications and prizes."""

from style import *


def make():
    taps = {"tap": 620, "tap2": 720, "tap3": 820, "tap4": 540, "click": 940, "phone_tap": 1100}
    for name, f in taps.items():
        save(f"sounds/{name}.mp3", mix((0, tone(f, 0.07, 0.014, (1, 0.2), end=f * 0.7), 1),
                                       (0, noise(0.03, 1500, 6000, 0.004), 0.3)), TOUCH)
    save("sounds/pop.mp3", tone(360, 0.12, 0.03, (1, 0.1), end=880), TOUCH)
    save("sounds/slider.mp3", mix((0, clink(4), 0.7), (0.03, clink(5), 0.4)), TOUCH)
    save("sounds/chat.mp3", mix((0, tone(hertz("E5"), 0.1, 0.03), 1), (0.07, tone(hertz("A5"), 0.16, 0.05), 1)), HANDS + 2)

    for name, low in (("popup_appearing", 300), ("popup_appearing_1", 380), ("short_icon_appearing", 700),
                      ("positive_appearing", 500), ("positive_appearing_1", 600), ("name_logo_appearing", 260)):
        save(f"sounds/{name}.mp3", room(mix((0, swish(0.28, low, low * 8), 0.5),
                                            (0.12, bell("G5" if low < 500 else "C6", 0.6, 0.15), 0.35))), HANDS + 2)
    for name, slow in (("light_fast_woosh", 0.25), ("heavy_fast_woosh", 0.4), ("whoop_5_slow", 0.7)):
        save(f"sounds/{name}.mp3", mix((0, swish(slow, 250, 3500), 1), (0, tone(180, slow, slow, (1, 0.2), 0.1, 420), 0.3)), HANDS + 2)
    save("sounds/heavy_impact.mp3", room(mix((0, tone(190, 0.5, 0.1, (1, 0.6, 0.3), end=80), 0.6), (0, noise(0.3, 200, 1800, 0.05), 1))), SPEECH)

    # Good news, from modest to grand.
    rises = {"positive2": ("C5", "E5", "G5"), "positive5": ("C5", "G5", "C6"), "positive6": ("E5", "G5", "C6", "E6"),
             "aj_positive7_2": ("C5", "D5", "G5", "C6"), "reward_section_tiles": ("A5", "C6"),
             "new_notification": ("E6", "C6"), "keys_add_to_holder": ("A5", "E6", "A6"),
             "totem_add_to_holder": ("G4", "D5", "G5"), "positive4": ("G5", "C6"), "aj_positive7": ("C5", "E5", "G5", "C6"),
             "aj_positive8": ("G4", "C5", "E5", "G5", "C6"), "aj_26748343_positive9": ("C5", "G5", "E5", "C6", "G6")}
    for name, notes in rises.items():
        save(f"sounds/{name}.mp3", room(run(notes, 0.085)), NEWS)
    save("sounds/reward_reveal_sound.mp3", room(mix((0, swish(0.6, 400, 6000, peak=0.8), 0.4),
                                                    (0.5, run(("C5", "E5", "G5", "C6", "E6"), 0.05), 1))), NEWS)
    gift = mix((0, swish(0.5, 300, 5000, peak=0.8), 0.4), (0.45, run(("G5", "C6", "E6", "G6"), 0.06), 1),
               (0.5, chips(14, 0.8, 9), 0.4))
    save("sounds/secret_gift_open_sound.mp3", room(gift), NEWS)
    save("sounds/secret_gift_open_sound_with_shouts.mp3", room(mix((0, gift, 1), (0.6, crowd(1.8, 8), 0.4))), NEWS)
    save("sounds/trophy_whoop.mp3", room(mix((0, swish(0.4, 300, 4000, peak=0.7), 0.6), (0.35, fanfare(("C5", "G5", "C6"), 0.06), 0.9))), NEWS)
    save("sounds/claps.mp3", crowd(2.4), HANDS)
    save("sounds/crowd_sound1.mp3", mix((0, noise(3, 200, 1100, 0.9, 0.5, 4), 0.6), (0.6, crowd(2, 6), 0.15)), TOUCH)
    save("sounds/sword-clash-03.mp3", room(mix((0, tone(1900, 0.7, 0.14, (1, 0.6, 0.5)), 0.6), (0, tone(2730, 0.7, 0.1), 0.5),
                                               (0, noise(0.1, 2500, 9000, 0.02), 0.7))), HANDS + 2)

    # Bad news, never harsh.
    falls = {"negative1": ("E4", "C4"), "error_sound1": ("C4", "C4"), "error_sound2": ("D4", "A3"),
             "error_sound2_2": ("D4", "G3"), "error_sound3": ("F4", "D4"), "error_sound3_2": ("F4", "C4"),
             "game_over_lose": ("G4", "E4", "D4", "C4")}
    for name, notes in falls.items():
        save(f"sounds/{name}.mp3", room(mix(*[(i * 0.13, tone(hertz(n), 0.3, 0.08, (1, 0.9, 0.4, 0.2)), 0.8)
                                              for i, n in enumerate(notes)]), 0.15), HANDS + 1)

    # Clocks and bells.
    save("sounds/bell.mp3", room(bell("G6", 1.4, 0.4)), HANDS + 2)
    save("sounds/microwave_timer.mp3", bell("B6", 0.9, 0.25), HANDS + 2)
    ring = mix(*[(i * 0.07, bell("E6", 0.2, 0.05), 0.8) for i in range(12)])
    save("sounds/alarm-clock-short_1.mp3", ring, HANDS + 2)
    save("sounds/timer_alert.mp3", mix(*[(i * 0.16, tone(hertz("A5"), 0.1, 0.05), 1) for i in range(3)]), HANDS + 2)
