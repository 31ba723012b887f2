"""Wheels, piggy banks, levels, trophies."""

from style import *


def make():
    v2 = "csd_resources/sounds_v2/"
    save("sounds/wheel_click.mp3", mix((0, noise(0.03, 1500, 7000, 0.004), 1), (0, tone(900, 0.04, 0.008), 0.6)), TOUCH)
    save("sounds/wheel_start.mp3", mix((0, swish(0.5, 300, 3500, peak=0.6), 1), (0, tone(160, 0.5, 0.4, (1, 0.3), 0.1, 380), 0.3)), HANDS)
    spin = mix(*[(2.4 * (i / 30) ** 1.7, noise(0.03, 1000, 4200, 0.005, seed=i), 0.8) for i in range(31)])
    save("sounds/wheel.mp3", spin, TOUCH + 2)
    save(v2 + "spinwheel_tik_tik.mp3", mix((0, tone(1100, 0.04, 0.008), 1), (0.12, tone(1000, 0.04, 0.008), 0.8)), TOUCH)
    save(v2 + "spinwheel_chimes.mp3", room(run(("C6", "E6", "G6", "C7", "G6", "E6"), 0.07)), NEWS)
    save(v2 + "spinwheel_sword_clash.mp3", room(mix((0, tone(2100, 0.6, 0.12, (1, 0.6, 0.4)), 0.6), (0, noise(0.1, 2500, 9000, 0.02), 0.7))), HANDS)

    whoops = ("spinwheel_whoop1", "spinwheel_whoop2", "spinwheel_whoop3", "spinwheel_whoop4", "whoop_5", "piggy_whoop_4",
              "piggy_hammer_whoop", "trophy_whoop1", "trophy_whoop2", "ladder_popup_low_whoop", "icon_flip")
    for i, name in enumerate(whoops):
        length = 0.22 + 0.03 * (i % 5)
        save(f"{v2}{name}.mp3", mix((0, swish(length, 250 + 60 * i, 3000 + 300 * i, i + 1), 1),
                                    (0, tone(200 + 20 * i, length, length, (1, 0.2), 0.05, 420 + 30 * i), 0.3)), HANDS)

    notes = {"piggy_whoop_chime_1": ("G5", "D6"), "benefit_chimes": ("E6", "G6", "C7"), "star1": ("C6", "G6"),
             "star_animation_chimes": ("C6", "D6", "E6", "G6", "A6", "C7"), "positive1": ("E5", "A5"),
             "positive2": ("C5", "E5", "G5"), "notification_ting_tong": ("G5", "C5"), "notification_tring": ("E6", "E6", "E6")}
    for name, tune in notes.items():
        save(f"{v2}{name}.mp3", room(run(tune, 0.08 if len(tune) > 3 else 0.1)), NEWS)
    save(v2 + "xp_level_up.mp3", room(fanfare(("C5", "E5", "G5", "C6", "E6", "G6"))), NEWS)
    save(v2 + "you_won.mp3", room(fanfare(("G4", "C5", "E5", "G5", "C6", "G5", "C6"))), NEWS)

    for i in (1, 2, 3):
        save(f"{v2}piggy_chips_{i}.mp3", chips(5 + 3 * i, 0.3 + 0.15 * i, 30 + i), HANDS)
    save(v2 + "piggy_break_1.mp3", room(mix((0, knock(130, 0.05), 1), (0, noise(0.4, 1500, 9000, 0.06), 0.7),
                                             (0.05, chips(12, 0.6, 35), 0.7))), HANDS + 1)
    save(v2 + "chips_blast_level_up.mp3", room(mix((0, noise(0.3, 100, 1500, 0.05), 0.7), (0.02, chips(24, 0.9, 36), 1))), HANDS + 1)
    save(v2 + "chips_to_inventory.mp3", mix((0, swish(0.5, 500, 4000), 0.3), (0.1, chips(12, 0.6, 37), 1)), HANDS)
    save(v2 + "cheering1.mp3", crowd(2.6, 11), HANDS)
    crack = mix(*[(w, noise(0.1, 400, 8000, 0.015, seed=i), 0.6 + 0.1 * (i % 4)) for i, w in enumerate((0, .09, .14, .26, .31, .4, .52, .56, .7))])
    save(v2 + "crackers.mp3", room(crack), HANDS)
    for i in (1, 2):
        t = seconds(0.7)
        buzz = np.sign(np.sin(2 * np.pi * (90 + 20 * i) * t)) * np.random.default_rng(i).uniform(0.2, 1, len(t)) * fall(0.7, 0.25)
        save(f"{v2}highvoltage{i}.mp3", sosfilt(butter(2, [300 / (RATE / 2), 5000 / (RATE / 2)], "band", output="sos"), buzz), HANDS)
