"""The Blackjack table: the sounds of its chips, and the dealer's voice."""

from style import *
from voice import voice


def make():
    folder = "sounds/blackjack/"
    for name, count, length, seed in (("chip_adding_to_table", 2, 0.12, 21), ("chip_adding_to_table2", 3, 0.16, 22),
                                      ("chipsStack", 8, 0.45, 24)):
        save(f"{folder}{name}.mp3", chips(count, length, seed), HANDS)
    # Soft, like "lose" below: if a player busts, both play while the dealer says so.
    save(f"{folder}chip_move_sound.mp3", chips(5, 0.3, 23), TOUCH)
    save(folder + "allin.mp3", mix((0, chips(20, 0.8, 25, True), 1)), SPEECH)
    save(folder + "slider.mp3", mix((0, clink(14), 0.7), (0.03, clink(15), 0.4)), TOUCH)
    save(folder + "double_check.mp3", mix((0, knock(190), 1), (0.1, knock(180), 0.9)), HANDS)
    save(folder + "stamp.mp3", mix((0, knock(160, 0.05), 1), (0, noise(0.08, 200, 2000, 0.02), 0.5)), HANDS)
    save(folder + "insurance_click_yesno.mp3", tone(700, 0.08, 0.02, end=500), TOUCH)
    save(folder + "win.mp3", room(run(("C5", "E5", "G5", "C6"), 0.08)), NEWS)
    save(folder + "blackjack.mp3", room(run(("G5", "C6", "E6", "G6", "C7"), 0.07)), NEWS)
    save(folder + "push.mp3", room(run(("G5", "G5"), 0.12)), HANDS + 3)
    save(folder + "lose.mp3", room(mix((0, tone(hertz("E4"), 0.3, 0.08, (1, 0.9, 0.4, 0.2)), 1),
                                       (0.14, tone(hertz("C4"), 0.4, 0.1, (1, 0.9, 0.4, 0.2)), 1))), HANDS)
    for name, words in (("blackjack_v", "Blackjack!"), ("bust", "Bust"), ("dealer_busted", "Dealer busts"),
                        ("do_you_want_insurance", "Insurance?"), ("double_v", "Double"), ("hit", "Hit"),
                        ("lose_v", "Dealer wins"), ("push_v", "Push"), ("split", "Split"), ("stand", "Stand"),
                        ("win_v", "You win!")):
        save(f"{folder}{name}.mp3", voice(words), SPEECH)
