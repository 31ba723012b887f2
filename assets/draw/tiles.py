"""The lobby: its background, and a tile for each game with its own colour and emblem."""

import random

from avatars import CLOTHES, HAIRS, SKINS, person
from currencies import pillar
from style import *

W, H = 220, 320
# Pixels per unit.
SHARP = 1.5
FOLDER = "csd_resources/ui/main_menu/"


def rays(p, y, alpha=0.07):
    for i in range(14):
        a = i * math.pi / 7
        p.polygon([(110, y), (110 + math.cos(a) * 300, y + math.sin(a) * 300),
                   (110 + math.cos(a + 0.22) * 300, y + math.sin(a + 0.22) * 300)])
        p.fill((1, 1, 1), alpha)


def rim(p, color, x=8, y=6, w=W - 16, h=H - 18, r=26):
    """The edge of a tile, in the colour of its game. Gold is only for the leading tile."""
    p.rounded(x + 2, y + 2, w - 4, h - 4, r - 2)
    p.metal(lighter(color, 0.4), 4, y, y + h)


def tile(name, color, words, small, emblem, folder=FOLDER):
    with Picture(f"{folder}{name}.png", W * SHARP, H * SHARP, few_colors=True) as p:
        p.c.scale(SHARP, SHARP)
        x, y, w, h, r = 8, 6, W - 16, H - 18, 26
        p.shadow(x, y, w, h, r, 7, 0.5)
        p.rounded(x, y, w, h, r)
        p.fade(lighter(color, 0.18), darker(color, 0.5), y, y + h)
        p.c.save()
        p.rounded(x, y, w, h, r)
        p.c.clip()
        rays(p, 128)
        p.glow(110, 128, 110, (1, 1, 1), 0.28)
        emblem(p)
        # The band behind the name.
        p.c.rectangle(0, 214, W, 100)
        p.fade(darker(color, 0.5), darker(color, 0.78), 214, 310, alpha=0.94)
        p.c.rectangle(0, 212, W, 3)
        p.fill(lighter(color, 0.45))
        p.c.restore()
        lines = in_lines(say(words.replace("\n", " ")), 9 if "\n" in words else 99)
        if len(lines) == 1:
            p.text(lines[0], W / 2, 246, 38, (1, 1, 1), TITLE, most=180, outline=2, outline_color=darker(color, 0.8))
        else:
            for i, line in enumerate(lines):
                p.text(line, W / 2, 231 + i * 26, 28, (1, 1, 1), TITLE, most=180, outline=2, outline_color=darker(color, 0.8))
        p.text(say(small), W / 2, 286, 18, GOLD, BOLD, most=176)
        rim(p, color)


def bulbs(p, x, y, w, h, r, count):
    """Lamps along the edge of a rounded box."""
    p.rounded(x, y, w, h, r)
    path = [point for kind, point in p.c.copy_path_flat() if kind in (cairo.PATH_MOVE_TO, cairo.PATH_LINE_TO)]
    p.c.new_path()
    path.append(path[0])
    steps = [math.dist(a, b) for a, b in zip(path, path[1:])]
    gap, behind = sum(steps) / count, 0
    for (x0, y0), (x1, y1), step in zip(path, path[1:], steps):
        while step and behind <= step:
            at = behind / step
            bx, by = x0 + (x1 - x0) * at, y0 + (y1 - y0) * at
            p.glow(bx, by, 6.5, (1, 1, 1), 0.75)
            p.circle(bx, by, 2.5)
            p.fill(rgb("fffdf0"))
            behind += gap
        behind -= step


def leading_tile(name, color, words, small, emblem, folder=FOLDER):
    """The tile of the game that the lobby offers first: larger than the others, with a frame of lamps and a button."""
    with Picture(f"{folder}leading_{name}.png", W * SHARP, H * SHARP, few_colors=True) as p:
        p.c.scale(SHARP, SHARP)
        x, y, w, h, r = 3, 2, W - 6, H - 8, 30
        p.shadow(x + 2, y + 2, w - 4, h - 4, r, 5, 0.55)
        p.rounded(x, y, w, h, r)
        p.fade(lighter(color, 0.06), darker(color, 0.5), y, y + h)
        p.c.save()
        p.rounded(x, y, w, h, r)
        p.c.clip()
        rays(p, 96, 0.09)
        p.glow(110, 96, 118, rgb("ffd26a"), 0.6)
        p.c.restore()
        p.c.save()
        p.rounded(x, y, w, h, r)
        p.c.clip()
        p.c.rectangle(0, 157, W, 160)
        p.fade(darker(color, 0.5), darker(color, 0.8), 157, 310, alpha=0.95)
        p.c.rectangle(0, 155, W, 3)
        p.fill(GOLD)
        p.c.restore()
        p.c.save()
        p.c.translate(110, 88)
        p.c.scale(0.86, 0.86)
        p.c.translate(-110, -122)
        emblem(p)
        p.c.restore()
        # The hand that shows new players where to start covers the right half of the button, so the text is on the
        # left.
        p.text(say(words), W / 2, 180, 38, (1, 1, 1), TITLE, most=176, outline=2, outline_color=darker(color, 0.8))
        p.text(say(small), W / 2, 207, 17, GOLD, BOLD, most=176)
        p.button(26, 226, W - 52, 60, GREEN, 19)
        p.text(say("PLAY"), 84, 254, 30, (1, 1, 1), TITLE, most=92, outline=1.5, outline_color=GREEN_DARK)
        p.polygon([(147, 240), (147, 268), (172, 254)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fill((1, 1, 1), keep=True)
        p.line((1, 1, 1), 5)
        p.rounded(x + 5, y + 5, w - 10, h - 10, r - 5)
        p.line(darker(color, 0.7), 12)
        p.rounded(x + 5, y + 5, w - 10, h - 10, r - 5)
        p.metal(GOLD, 9, y, y + h)
        bulbs(p, x + 5, y + 5, w - 10, h - 10, r - 5, 40)


def small_card(p, x, y, turn, rank, suit, size=1.0):
    color = CARD_RED if suit in "dh" else CARD_BLACK
    p.c.save()
    p.c.translate(x, y)
    p.c.rotate(math.radians(turn))
    p.c.scale(size, size)
    p.rounded(-30, -42, 62, 88, 8)
    p.fill((0, 0, 0), 0.3)
    p.rounded(-32, -45, 64, 90, 8)
    p.fade((1, 1, 1), CREAM, -45, 45, keep=True)
    p.line(INK, 1.5, 0.45)
    p.text(rank, -14, -26, 30, color, TITLE, most=28)
    p.suit(suit, 6, 12, 42)
    p.c.restore()


def fanned_card(p, x, y, turn, rank, suit, size=1.0):
    """A card that can be identified by its left edge, which is all that the next card leaves visible."""
    p.c.save()
    p.c.translate(x, y)
    p.c.rotate(math.radians(turn))
    p.c.scale(size, size)
    p.rounded(-36, -51, 74, 104, 9)
    p.fill((0, 0, 0), 0.35)
    p.rounded(-37, -53, 74, 106, 9)
    p.fade((1, 1, 1), CREAM, -53, 53, keep=True)
    p.line(INK, 1.5, 0.45)
    p.text(rank, -22, -36, 25, CARD_RED if suit in "dh" else CARD_BLACK, TITLE, most=23)
    p.suit(suit, -22, -13, 21)
    p.suit(suit, 10, 16, 46)
    p.c.restore()


def poker(p):
    for turn, x, card in ((-28, 62, "10h"), (-14, 85, "Jh"), (0, 109, "Qh"), (14, 133, "Kh"), (28, 156, "Ah")):
        fanned_card(p, x, 102 + (turn / 14) ** 2 * 6, turn, card[:-1], card[-1], 0.83)
    for x, y, r in ((72, 180, 22), (148, 180, 22), (110, 178, 28)):
        p.coin(x, y, r)


def offline_poker(p):
    small_card(p, 84, 108, -12, "A", "h", 1.15)
    small_card(p, 138, 108, 12, "A", "s", 1.15)
    pillar(p, 110, 186, 28, 4)


def blackjack(p):
    small_card(p, 82, 112, -10, "A", "s", 1.2)
    small_card(p, 136, 116, 10, "K", "h", 1.2)
    p.circle(164, 178, 27)
    p.fill(INK, 1, keep=True)
    p.line(GOLD, 4)
    p.text("21", 164, 179, 30, GOLD, TITLE)


def blackjack_online(p):
    """The same cards as in the offline emblem, between two players."""
    small_card(p, 88, 104, -10, "A", "d", 1.1)
    small_card(p, 132, 107, 10, "J", "c", 1.1)
    for x, woman, skin, hair, style, cloth in ((56, True, 3, 0, "long", 7), (164, False, 1, 3, "side", 1)):
        p.circle(x, 168, 35)
        p.fade(rgb("fff0b8"), AMBER, 133, 203)
        p.c.save()
        p.circle(x, 168, 31)
        p.c.clip()
        p.c.translate(x - 33, 134)
        p.c.scale(0.33, 0.33)
        p.c.rectangle(0, 0, 200, 200)
        p.fade(rgb("8fc4f5"), rgb("4a6fd0"), 0, 200)
        person(p, woman, SKINS[skin], HAIRS[hair], style, None, CLOTHES[cloth], GOLD, None if woman else 0, True)
        p.c.restore()


def three_cards(p, cards):
    for turn, x, card in zip((-16, 0, 16), (72, 110, 148), cards):
        fanned_card(p, x, 112 + abs(turn) * 0.6, turn, card[0], card[1])


def teen_patti(p):
    three_cards(p, ("As", "Ah", "Ad"))
    p.coin(110, 186, 24)


def variations(p):
    three_cards(p, ("Ks", "Jd", "Ac"))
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
    ("play_poker_online", rgb("c8232c"), "POKER", "Texas Hold'em", poker),
    ("play_poker", rgb("2f7d4f"), "TRELLANO", "offline poker", offline_poker),
    ("play_blackjack", rgb("2b3f8f"), "BLACKJACK\nONLINE", "beat the dealer", blackjack_online),
    ("play_blackjack_offline", rgb("27735f"), "BLACKJACK", "offline", blackjack),
    ("play_teenpatti", rgb("8a5a1c"), "TEEN PATTI", "offline", teen_patti),
    ("play_teenpatti_online", rgb("a2481f"), "TEEN PATTI", "three cards", teen_patti),
    ("play_sitngo", rgb("6a3fb0"), "SIT & GO", "win the table", tournament),
    ("play_chaadar", rgb("137a80"), "CHAADAR", "fill the board", chaadar),
    ("play_sagamap", rgb("1f6fae"), "WORLD\nTOUR", "travel and win", world),
    ("wheel_button", rgb("b0347a"), "SPIN\nWHEEL", "big prizes", wheel),
    ("tpt_variations", rgb("5b7a1f"), "VARIATIONS", "Teen Patti", variations),
    ("tpt_4xblind", rgb("8f2f5a"), "4x BLIND", "Teen Patti", times_four),
    ("tpt_totalblind", rgb("4a4a5e"), "TOTAL\nBLIND", "Teen Patti", blind),
)


# The leading tile of each edition.
LEADING = ("play_poker_online", "play_teenpatti_online", "play_blackjack_offline")


@in_each_language
def tiles():
    for row in TILES:
        tile(*row)
        if row[0] in LEADING:
            leading_tile(*row)


def stage(path, dimmed=0):
    """The lobby's background: a stage with a curtain, lit from above, brightest behind the first tile. The dimmed
    version is the background of popups, as if the lobby were visible behind them."""
    w, h, floor = 1400, 608, 424
    with Picture(path, w, h) as p:
        p.c.rectangle(0, 0, w, h)
        p.fade(rgb("2a1a55"), rgb("5b3aa3"), 0, floor)
        # The folds of the curtain.
        x = 0
        pick = random.Random(5)
        while x < w:
            fold = pick.uniform(44, 70)
            g = cairo.LinearGradient(x, 0, x + fold, 0)
            for at, color, alpha in ((0, INK, 0.42), (0.45, (1, 1, 1), 0.075), (0.6, (1, 1, 1), 0.06), (1, INK, 0.42)):
                g.add_color_stop_rgba(at, *color, alpha)
            p.c.set_source(g)
            p.c.rectangle(x, 0, fold, floor)
            p.c.fill()
            x += fold
        # The floor boards, brighter in the light.
        p.c.rectangle(0, floor, w, h - floor)
        p.fade(rgb("6b45b5"), rgb("1d1538"), floor, h)
        for i in range(-14, 15):
            p.c.move_to(w / 2 + i * 62, floor)
            p.c.line_to(w / 2 + i * 150, h)
            p.line(INK, 2, 0.28)
        p.c.rectangle(0, floor - 10, w, 12)
        p.fade(INK, INK, floor - 10, floor, alpha=0.35)
        p.c.rectangle(0, floor, w, 2.5)
        p.fill(rgb("c9a4ff"), 0.55)
        # Wide enough for the first tile of each edition. In editions with few games, that tile is near the middle.
        for top, foot, width, color, alpha in ((190, 372, 270, rgb("ffe6a0"), 0.34), (760, 700, 230, rgb("b98cff"), 0.2),
                                               (1290, 1090, 230, rgb("b98cff"), 0.2)):
            # Soft edges. The layers are added up in a mask first, since such faint colours would be lost by rounding.
            cone = cairo.ImageSurface(cairo.FORMAT_A8, w, h)
            side = cairo.Context(cone)
            for i in range(17):
                reach = width * (1.2 - i * 0.05)
                side.new_path()
                for x, y in ((top - 34 + i, 0), (top + 34 - i, 0), (foot + reach, floor + 40), (foot - reach, floor + 40)):
                    side.line_to(x, y)
                side.set_source_rgba(0, 0, 0, 0.09)
                side.fill()
            light = cairo.LinearGradient(0, 0, 0, floor + 40)
            light.add_color_stop_rgba(0, *color, alpha * 1.5)
            light.add_color_stop_rgba(0.5, *color, alpha * 0.8)
            light.add_color_stop_rgba(1, *color, 0)
            p.c.set_source(light)
            p.c.mask_surface(cone, 0, 0)
            p.c.save()
            p.c.translate(foot, floor + 40)
            p.c.scale(1, 0.2)
            p.glow(0, 0, width * 1.25, color, min(1, alpha * 2.6), 0.1)
            p.c.restore()
        g = cairo.RadialGradient(w / 2, h * 0.55, 420, w / 2, h * 0.55, 900)
        g.add_color_stop_rgba(0, *INK, 0)
        g.add_color_stop_rgba(1, *INK, 0.6)
        p.c.set_source(g)
        p.c.rectangle(0, 0, w, h)
        p.c.fill()
        p.c.rectangle(0, 0, w, h)
        p.fill((0, 0, 0), dimmed)


def draw():
    tiles()
    stage("csd_resources/ui/login_layer/game_bg3.jpg")
    stage("csd_resources/ui/common/background_shine2.jpg", 0.42)
