"""Teen Patti: the buttons at its table, and its variations, each represented by its cards."""

from cards import joker_face
from style import *
from tiles import fanned_card, tile

FOLDER = "csd_resources/ui/variation_icons/"
TABLE = "csd_resources/ui/teen_patti/"

# Buttons for actions that cost chips are wide enough for the price. Drawn at twice their size.
BUTTONS = (("pack", RED, 276), ("see", BLUE, 276), ("blind", GREEN, 320), ("chaal", GREEN, 320),
           ("show", rgb("8a3fb8"), 292), ("sideshow", rgb("c46a12"), 292))


def fan(cards, size):
    def emblem(p):
        middle = (len(cards) - 1) / 2
        for i, card in enumerate(cards):
            turn = (i - middle) * 12
            fanned_card(p, 110 + (i - middle) * 136 / len(cards), 116 + abs(turn) * 0.6, turn, card[:-1], card[-1], size)
    return emblem


def joker(p):
    fanned_card(p, 66, 120, -16, "A", "s")
    fanned_card(p, 104, 112, 0, "A", "h")
    p.c.save()
    p.c.translate(148, 120)
    p.c.rotate(math.radians(16))
    p.rounded(-36, -53, 74, 108, 9)
    p.fill((0, 0, 0), 0.35)
    p.c.scale(0.66, 0.66)
    p.c.translate(-58, -79.5)
    joker_face(p)
    p.c.restore()


def muflis(p):
    fan(["2s", "3h", "5d"], 0.95)(p)
    p.polygon([(98, 170), (122, 170), (122, 184), (136, 184), (110, 206), (84, 184), (98, 184)])
    p.fill(GOLD)


def buttons():
    for name, color, width in BUTTONS:
        with Picture(f"{TABLE}button_{name}.png", width, 132) as p:
            p.shadow(6, 6, width - 12, 112, 30, 5)
            p.button(4, 4, width - 8, 120, color, 30)
    for name in ("plus", "minus"):
        with Picture(f"{TABLE}button_{name}.png", 124, 132) as p:
            p.shadow(6, 6, 112, 112, 56, 5)
            p.button(4, 4, 116, 120, AMBER, 56)
            for w, h in ((56, 14), (14, 56))[:2 if name == "plus" else 1]:
                p.rounded(62 - w / 2, 62 - h / 2, w, h, 7)
                p.fill(CREAM)


def signs():
    with Picture(f"{TABLE}low_money.png", 270, 84) as p:
        p.rounded(3, 3, 264, 78, 24)
        p.fade(RED_DARK, darker(RED_DARK, 0.5), 3, 81, keep=True, alpha=0.95)
        p.line(lighter(RED, 0.3), 4)
        p.polygon([(42, 14), (70, 64), (14, 64)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fill(GOLD, keep=True)
        p.line(GOLD, 8)
        p.text("!", 42, 46, 40, INK, TITLE)
    with Picture(f"{TABLE}buy_chips.png", 270, 124) as p:
        p.button(4, 4, 262, 114, GREEN, 30)
        p.chip(58, 60, 38, RED)
    # The mark on a player who has looked at their cards and pays four times the stake.
    with Picture(f"{TABLE}four_times.png", 116, 116) as p:
        p.star(58, 58, 55, 12, 0.8)
        p.fade(lighter(RED, 0.1), RED_DARK, 3, 113, keep=True)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.line(GOLD, 5)
        p.text("4x", 58, 58, 52, CREAM, TITLE, outline=3)


@in_each_language
def variations():
    for name, color, words, rule, emblem in (
            ("TPT_AK47", rgb("a2481f"), "AK47", "four ranks are jokers", fan(["As", "Kh", "4d", "7c"], 0.85)),
            ("TPT_MUFLIS", rgb("1f6fae"), "MUFLIS", "the lowest hand wins", muflis),
            ("TPT_TJQKA", rgb("7a3fa8"), "10JQKA", "high cards only", fan(["10s", "Jh", "Qc", "Kd", "As"], 0.78)),
            ("TPT_JOKER", rgb("2f7d4f"), "JOKER", "everybody has a joker", joker)):
        tile(f"variation_{name}", color, words, rule, emblem, FOLDER)


def draw():
    buttons()
    signs()
    variations()
