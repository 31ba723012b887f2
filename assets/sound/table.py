"""Cards, chips and turns at the tables."""

from style import *
from voice import voice


def make():
    save("sounds/02_card_move.mp3", card(0.1, 0.6, 2), TOUCH)
    # A card of the board is turned over: it snaps first, then lands.
    save("sounds/03_card_move.mp3", mix((0, card(0.05, 1, 3), 1), (0.09, knock(260, 0.012, 5), 0.35)), HANDS - 2)
    # A dealt card leaves the hand and slides for half a second.
    save("sounds/04_card_move.mp3", mix((0, flap(14), 0.6), (0, card(0.44, 0.4, 4, 800, 4600, 0.12), 1)), TOUCH)
    for name, seed in (("card_take_out", 6), ("card_take_out_fade_1", 7)):
        save(f"sounds/{name}.mp3", card(0.17, 0.8, seed, 700, 4800), TOUCH + 2)
    riffle = mix(*[(0.55 * (i / 34) ** 0.8, noise(0.03, 1200, 8000, 0.004, seed=i), 0.4 + 0.5 * (i % 3) / 3) for i in range(34)],
                 (0.62, swish(0.3, 600, 5000, 8), 0.7), (0.95, knock(200, 0.02), 0.6))
    save("csd_resources/sounds_v2/riffle_shuffle_v2.mp3", riffle, HANDS)
    save("sounds/fold.mp3", mix((0, swish(0.26, 500, 4000, 9, 0.3), 1), (0.2, knock(150, 0.02), 0.3)), HANDS)

    save("sounds/check.mp3", mix((0, knock(), 1), (0.14, knock(165), 0.9)), HANDS)
    save("sounds/double_check.mp3", mix((0, knock(190), 1), (0.1, knock(180), 0.9)), HANDS)
    save("sounds/call.mp3", chips(3, 0.16, 2), HANDS)
    save("sounds/call2.mp3", chips(4, 0.2, 3), HANDS)
    # The last call of a round can be an all-in, and the voice then counts the players at the same time.
    save("sounds/all_in.mp3", mix((0, swish(0.4, 400, 4000, peak=0.8), 0.4), (0.25, chips(14, 0.8, 4, True), 1)), HANDS)
    # "chip_credit_sound" is soft: the won pot slides to the winner while the voice names the hand.
    for name, count, length, seed, loudness in (
            ("chipsStack6", 6, 0.4, 5, HANDS), ("chip_credit_sound", 12, 0.9, 6, TOUCH),
            ("chip_credit_sound_v2", 16, 1.1, 7, HANDS), ("chip_transfer_drag", 5, 0.35, 8, HANDS),
            ("aj_33557317_chip_transfer_drag", 6, 0.4, 9, HANDS)):
        save(f"sounds/{name}.mp3", mix((0, swish(length, 600, 4000), 0.2), (0, chips(count, length, seed), 1)), loudness)

    save("sounds/your_turn.mp3", room(run(("G5", "C6"), 0.11, 0.5, 0.14), 0.12), SPEECH)
    save("sounds/your_turn2.mp3", room(run(("C6", "G5", "C6"), 0.09, 0.5, 0.12), 0.12), SPEECH)
    # Exactly two seconds, so that it can be looped: a tick and a tock. The game leaves out the encoder's padding.
    tick = mix((0.05, tone(1250, 0.05, 0.008), 1), (1.05, tone(1000, 0.05, 0.008), 1), (0, np.zeros(2 * RATE), 0))
    save("sounds/clock_2_ticks.mp3", tick, TOUCH)

    hands = {"royal_flush": "Royal flush", "straight_flush": "Straight flush", "four_of_a_kind": "Four of a kind",
             "full_house": "Full house", "flush": "Flush", "straight": "Straight", "three_of_a_kind": "Three of a kind",
             "two_pair": "Two pair", "pair": "Pair", "high_card": "High card"}
    for name, words in hands.items():
        save(f"sounds/hand_ranking_voices/voice_{name}.mp3", voice(words), SPEECH)
    save("csd_resources/sounds_v2/voice_heads_up.mp3", voice("Heads up!"), SPEECH)
    for count, word in enumerate(("Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine"), 2):
        save(f"csd_resources/sounds_v2/voice_{count}_players.mp3", voice(f"{word} players"), SPEECH)
