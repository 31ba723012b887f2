"""Teen Patti's variations, each told by its cards."""

from style import *
from tiles import small_card, tile

FOLDER = "csd_resources/ui/variation_icons/"


def fan(cards, size):
    def emblem(p):
        middle = (len(cards) - 1) / 2
        for i, card in enumerate(cards):
            turn = (i - middle) * 12
            small_card(p, 110 + (i - middle) * 150 / len(cards), 116 + abs(turn) * 0.6, turn, card[:-1], card[-1], size)
    return emblem


def joker(p):
    small_card(p, 72, 118, -14, "A", "s", 1.05)
    small_card(p, 148, 118, 14, "A", "h", 1.05)
    p.rounded(76, 58, 68, 100, 9)
    p.fade(lighter(GOLD, 0.5), AMBER, 58, 158, keep=True)
    p.line(CREAM, 4)
    p.star(110, 104, 27)
    p.fill(RED_DARK)


def muflis(p):
    fan(["2s", "3h", "5d"], 1.05)(p)
    p.polygon([(98, 170), (122, 170), (122, 184), (136, 184), (110, 206), (84, 184), (98, 184)])
    p.fill(GOLD)


def draw():
    for name, color, words, emblem in (("TPT_AK47", rgb("a2481f"), "AK47", fan(["As", "Kh", "4d", "7c"], 0.9)),
                                       ("TPT_MUFLIS", rgb("1f6fae"), "MUFLIS", muflis),
                                       ("TPT_TJQKA", rgb("7a3fa8"), "10JQKA", fan(["10s", "Jh", "Qc", "Kd", "As"], 0.8)),
                                       ("TPT_JOKER", rgb("2f7d4f"), "JOKER", joker)):
        tile(f"variation_{name}", color, words, "Teen Patti", emblem, FOLDER)
