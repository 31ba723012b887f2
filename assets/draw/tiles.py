"""The lobby: its background and a tile for each game, with a colour and an emblem of its own."""

import random

from style import *

W, H = 220, 320
FOLDER = "csd_resources/ui/main_menu/"


def tile(name, color, words, small, emblem, folder=FOLDER):
    with Picture(f"{folder}{name}.png", W, H) as p:
        x, y, w, h, r = 8, 6, W - 16, H - 18, 26
        p.shadow(x, y, w, h, r, 7)
        p.rounded(x, y, w, h, r)
        p.fade(lighter(color, 0.22), darker(color, 0.45), y, y + h)
        p.c.save()
        p.rounded(x, y, w, h, r)
        p.c.clip()
        for i in range(14):
            a = i * math.pi / 7
            p.polygon([(110, 128), (110 + math.cos(a) * 300, 128 + math.sin(a) * 300),
                       (110 + math.cos(a + 0.22) * 300, 128 + math.sin(a + 0.22) * 300)])
            p.fill((1, 1, 1), 0.07)
        p.glow(110, 128, 110, (1, 1, 1), 0.28)
        emblem(p)
        # The band that carries the name.
        p.c.rectangle(0, 214, W, 100)
        p.fade(darker(color, 0.55), darker(color, 0.75), 214, 310, alpha=0.92)
        p.c.rectangle(0, 212, W, 3)
        p.fill(GOLD)
        p.c.restore()
        lines = in_lines(say(words.replace("\n", " ")), 9 if "\n" in words else 99)
        if len(lines) == 1:
            p.text(lines[0], W / 2, 246, 38, (1, 1, 1), TITLE, most=180, outline=2, outline_color=darker(color, 0.8))
        else:
            for i, line in enumerate(lines):
                p.text(line, W / 2, 231 + i * 26, 28, (1, 1, 1), TITLE, most=180, outline=2, outline_color=darker(color, 0.8))
        p.text(say(small), W / 2, 286, 18, GOLD, BOLD, most=176)
        p.rounded(x + 2, y + 2, w - 4, h - 4, r - 2)
        p.line(GOLD, 4)


def small_card(p, x, y, turn, rank, suit, size=1.0):
    color = CARD_RED if suit in "dh" else CARD_BLACK
    p.c.save()
    p.c.translate(x, y)
    p.c.rotate(math.radians(turn))
    p.c.scale(size, size)
    p.rounded(-30, -42, 62, 88, 8)
    p.fill((0, 0, 0), 0.3)
    p.rounded(-32, -45, 64, 90, 8)
    p.fade((1, 1, 1), CREAM, -45, 45)
    p.text(rank, -14, -26, 30, color, TITLE, most=28)
    p.suit(suit, 6, 12, 42)
    p.c.restore()


def poker(p):
    for turn, x, card in ((-24, 62, "10s"), (-12, 86, "Js"), (0, 110, "Qs"), (12, 134, "Ks"), (24, 158, "As")):
        small_card(p, x, 118 + abs(turn) * 0.7, turn, card[:-1], card[-1], 0.9)
    for x, color in ((70, RED), (110, BLUE), (150, GREEN)):
        p.chip(x, 184, 24, color)


def offline_poker(p):
    small_card(p, 84, 108, -12, "A", "h", 1.15)
    small_card(p, 138, 108, 12, "A", "s", 1.15)
    for i in range(4):
        p.chip(110, 188 - i * 9, 27, RED if i % 2 else BLUE)


def blackjack(p):
    small_card(p, 82, 112, -10, "A", "s", 1.2)
    small_card(p, 136, 116, 10, "K", "h", 1.2)
    p.circle(164, 178, 27)
    p.fill(INK, 1, keep=True)
    p.line(GOLD, 4)
    p.text("21", 164, 179, 30, GOLD, TITLE)


def teen_patti(p):
    for turn, x, card in ((-16, 72, "As"), (0, 110, "Ah"), (16, 148, "Ad")):
        small_card(p, x, 112 + abs(turn) * 0.6, turn, card[0], card[1], 1.05)
    p.coin(110, 186, 24)


def variations(p):
    for turn, x, card in ((-16, 72, "Ks"), (0, 110, "Jd"), (16, 148, "Ac")):
        small_card(p, x, 112 + abs(turn) * 0.6, turn, card[0], card[1], 1.05)
    p.star(110, 186, 26)
    p.fill(GOLD)


def cup(p, x, y, s, color=GOLD):
    p.c.save()
    p.c.translate(x, y)
    p.c.scale(s, s)
    for side in (-1, 1):
        p.c.new_path()
        p.c.arc(side * 40, -26, 19, 0, 2 * math.pi)
        p.line(darker(color, 0.25), 9)
    p.c.move_to(-42, -54)
    p.c.line_to(42, -54)
    p.c.curve_to(42, 0, 22, 20, 9, 24)
    p.c.line_to(9, 40)
    p.c.line_to(-9, 40)
    p.c.line_to(-9, 24)
    p.c.curve_to(-22, 20, -42, 0, -42, -54)
    p.fade(lighter(color, 0.45), darker(color, 0.15), -54, 40)
    p.rounded(-30, 38, 60, 16, 4)
    p.fill(darker(WOOD, 0.1))
    p.star(0, -22, 17)
    p.fill((1, 1, 1), 0.9)
    p.c.restore()


def tournament(p):
    cup(p, 110, 124, 1.3)


def chaadar(p):
    for row in range(3):
        for column in range(4):
            x, y = 46 + column * 34, 62 + row * 44
            p.rounded(x, y, 30, 40, 5)
            p.fill((1, 1, 1), 0.16, keep=True)
            p.line((1, 1, 1), 1.5, 0.45)
    for column, row, card in ((0, 2, "7h"), (1, 1, "8h"), (2, 1, "8s"), (2, 0, "9h"), (3, 2, "Kd")):
        small_card(p, 61 + column * 34, 82 + row * 44, 0, card[0], card[1], 0.46)


def world(p):
    p.circle(110, 122, 70)
    p.fade(rgb("7fd0f2"), rgb("1f6fae"), 52, 192)
    p.c.save()
    p.circle(110, 122, 70)
    p.c.clip()
    for x, y, w, h in ((66, 84, 58, 42), (84, 138, 34, 50), (140, 96, 60, 44), (150, 150, 34, 26)):
        p.rounded(x - w / 2 + 10, y - h / 2, w, h, 16)
        p.fill(rgb("59b85f"))
    p.c.restore()
    p.circle(110, 122, 70)
    p.line((1, 1, 1), 4, 0.8)
    for x, y in ((92, 96), (142, 132)):
        p.c.move_to(x, y + 24)
        p.c.curve_to(x - 20, y, x - 14, y - 18, x, y - 18)
        p.c.curve_to(x + 14, y - 18, x + 20, y, x, y + 24)
        p.fill(RED)
        p.circle(x, y - 3, 6)
        p.fill((1, 1, 1))


def wheel_face(p, x, y, r):
    for i in range(8):
        p.c.move_to(x, y)
        p.c.arc(x, y, r, i * math.pi / 4, (i + 1) * math.pi / 4)
        p.c.close_path()
        p.fill((RED, GOLD, GREEN, BLUE)[i % 4])
    p.circle(x, y, r)
    p.line(CREAM, r * 0.09)
    p.circle(x, y, r * 0.22)
    p.fill(CREAM, 1, keep=True)
    p.line(AMBER, r * 0.05)


def wheel(p):
    wheel_face(p, 110, 122, 74)
    p.polygon([(98, 39), (122, 39), (110, 66)])
    p.fill(INK)


def times_four(p):
    teen_patti(p)
    p.circle(164, 74, 30)
    p.fill(RED, 1, keep=True)
    p.line(CREAM, 4)
    p.text("4x", 164, 75, 30, (1, 1, 1), TITLE)


def blind(p):
    for turn, x in ((-16, 72), (0, 110), (16, 148)):
        p.c.save()
        p.c.translate(x, 118 + abs(turn) * 0.6)
        p.c.rotate(math.radians(turn))
        p.rounded(-33, -47, 66, 94, 8)
        p.fill(CREAM)
        p.rounded(-28, -42, 56, 84, 6)
        p.fade(RED, RED_DARK, -42, 42)
        p.star(0, 0, 18, 8, 0.5)
        p.fill(GOLD)
        p.c.restore()


TILES = (
    ("play_poker_online", rgb("c0392b"), "POKER", "Texas Hold'em", poker),
    ("play_poker", rgb("2f7d4f"), "TRELLANO", "offline poker", offline_poker),
    ("play_blackjack", rgb("2b3f8f"), "BLACKJACK", "beat the dealer", blackjack),
    ("play_teenpatti", rgb("8a5a1c"), "TEEN PATTI", "offline", teen_patti),
    ("play_teenpatti_online", rgb("a2481f"), "TEEN PATTI", "three cards", teen_patti),
    ("play_sitngo", rgb("6a3fb0"), "SIT & GO", "win the table", tournament),
    ("play_chaadar", rgb("137a80"), "CHAADAR", "fill the board", chaadar),
    ("play_sagamap", rgb("1f6fae"), "WORLD\nTOUR", "travel and win", world),
    ("wheel_button", rgb("b0347a"), "SPIN\nWHEEL", "a prize each day", wheel),
    ("tpt_variations", rgb("5b7a1f"), "VARIATIONS", "Teen Patti", variations),
    ("tpt_4xblind", rgb("8f2f5a"), "4x BLIND", "Teen Patti", times_four),
    ("tpt_totalblind", rgb("4a4a5e"), "TOTAL\nBLIND", "Teen Patti", blind),
)


def background(path, shine):
    w, h = 1400, 608
    with Picture(path, w, h) as p:
        p.c.rectangle(0, 0, w, h)
        p.fade(rgb("4a2f86"), rgb("1d1538"), 0, h)
        for i in range(24):
            a = math.pi + i * math.pi / 23
            p.polygon([(w / 2, h * 0.95), (w / 2 + math.cos(a) * 1100, h * 0.95 + math.sin(a) * 1100),
                       (w / 2 + math.cos(a + 0.06) * 1100, h * 0.95 + math.sin(a + 0.06) * 1100)])
            p.fill((1, 1, 1), 0.035)
        p.glow(w / 2, h * 0.5, 640, rgb("8f5fd0"), 0.5 if shine else 0.35)
        pick = random.Random(3)
        for _ in range(46):
            kind, size = pick.choice("shdc"), pick.uniform(16, 46)
            p.suit(kind, pick.uniform(0, w), pick.uniform(0, h), size, mix(rgb("4a2f86"), (1, 1, 1), 0.16))
        p.c.rectangle(0, 0, w, h)
        g = cairo.RadialGradient(w / 2, h / 2, 380, w / 2, h / 2, 860)
        g.add_color_stop_rgba(0, *INK, 0)
        g.add_color_stop_rgba(1, *INK, 0.65)
        p.c.set_source(g)
        p.c.fill()


@in_each_language
def tiles():
    for row in TILES:
        tile(*row)


def draw():
    tiles()
    background("csd_resources/ui/login_layer/game_bg3.jpg", False)
    background("csd_resources/ui/common/background_shine2.jpg", True)
