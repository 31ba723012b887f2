"""Playing cards. They are shown as small as 40 units wide, so rank and suit are as large as possible, and there are
no other details. Open cards have a shadow in the picture's margin."""

import contextlib

from style import *

W, H = 116, 159
MARGIN = 8
INDEX_X = 24
# The letter in the file name, and the suit that the picture shows.
SUITS = (("d", "c"), ("h", "d"), ("c", "h"), ("s", "s"))
RANKS = ["A"] + [str(n) for n in range(2, 11)] + ["J", "Q", "K"]
FOLDER = "csd_resources/ui/cards/"


@contextlib.contextmanager
def card(name):
    with Picture(f"{FOLDER}{name}.png", W + 2 * MARGIN, H + 2 * MARGIN) as p:
        p.c.translate(MARGIN, MARGIN)
        with p.soft(3):
            p.rounded(1, 3, W - 2, H, 11)
            p.fill((0, 0, 0), 0.62)
        yield p


def blank(p, color=CREAM):
    p.rounded(0.5, 0.5, W - 1, H - 1, 11)
    p.fade((1, 1, 1), mix((1, 1, 1), color, 0.6), 0, H, keep=True)
    p.line(rgb("8f88a4"), 1)


def crown(p, x, y, w, color):
    h = w * 0.62
    p.polygon([(x - w / 2, y + h / 2), (x - w / 2, y - h / 2), (x - w / 4, y), (x, y - h * 0.75), (x + w / 4, y),
               (x + w / 2, y - h / 2), (x + w / 2, y + h / 2)])
    p.fade(lighter(GOLD, 0.3), AMBER, y - h, y + h, keep=True)
    p.line(color, 2)
    for dx, dy in ((-w / 2, -h / 2), (0, -h * 0.75), (w / 2, -h / 2)):
        p.circle(x + dx, y + dy, w * 0.07)
        p.fill(color)


def index(p, rank, color):
    """Draws the rank as wide as the strip of 44 units that stays visible of a covered Blackjack card. Wide ranks are
    condensed to fit."""
    c = p.c
    c.select_font_face("Bebas Neue Bold")
    c.set_font_size(88)
    size = c.text_extents(rank)
    narrow = min(1, 37 / size.width)
    c.save()
    c.translate(INDEX_X - (size.x_bearing + size.width / 2) * narrow, 71)
    c.scale(narrow, 1)
    c.move_to(0, 0)
    c.text_path(rank)
    c.restore()
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.fill(color, keep=True)
    p.line(color, 2.6)


def face(name, rank, suit):
    color = CARD_RED if suit in "dh" else CARD_BLACK
    with card(name) as p:
        blank(p)
        index(p, rank, color)
        p.suit(suit, INDEX_X, 95, 33, color)
        p.suit(suit, 81, 119, 60, color)
        if rank in "KQ":
            crown(p, 80, 62, 44 if rank == "K" else 34, color)
        elif rank == "J":
            p.polygon([(62, 70), (80, 46), (98, 70)])
            p.fade(lighter(GOLD, 0.3), AMBER, 46, 70, keep=True)
            p.line(color, 2)
            p.circle(80, 46, 4.5)
            p.fill(color)


def back(path=f"{FOLDER}back.png", color=RED, dark=RED_DARK):
    """Draws a card's back in the size of a card on the table, without a margin. The dark edge separates it from the
    card below."""
    with Picture(path, W, H) as p:
        blank(p)
        p.rounded(0.75, 0.75, W - 1.5, H - 1.5, 11)
        p.line(rgb("3a3052"), 1.5)
        p.rounded(7, 7, W - 14, H - 14, 7)
        p.fade(lighter(color, 0.05), dark, 0, H)
        p.c.save()
        p.rounded(11, 11, W - 22, H - 22, 5)
        p.c.clip()
        for row in range(-1, 13):
            for column in range(-1, 9):
                x, y = column * 16 + (8 if row % 2 else 0) + 2, row * 14 + 4
                p.polygon([(x, y - 6), (x + 5, y), (x, y + 6), (x - 5, y)])
                p.fill(lighter(color, 0.5), 0.35)
        p.c.restore()
        p.rounded(11, 11, W - 22, H - 22, 5)
        p.line(GOLD, 1.5, 0.9)
        p.circle(W / 2, H / 2, 25)
        p.fill(dark, 1, keep=True)
        p.line(GOLD, 2.5)
        p.star(W / 2, H / 2, 18, 8, 0.5)
        p.fade(lighter(GOLD, 0.4), AMBER, H / 2 - 18, H / 2 + 18)


def joker_face(p):
    """The table tints jokers green, which would spoil red and violet. Emerald and cream look good with and without
    the tint."""
    p.rounded(0.5, 0.5, W - 1, H - 1, 11)
    p.fill(CREAM, keep=True)
    p.line(rgb("8f88a4"), 1)
    p.rounded(6, 6, W - 12, H - 12, 7)
    p.fade(rgb("7fae93"), rgb("1d5c48"), 0, H)
    p.text("JOKER", W / 2, 24, 26, CREAM, TITLE, most=88, outline=2, outline_color=rgb("14392e"))
    c = p.c
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    # A jester's cap with three horns and bells, above a laughing face.
    for side in (-1, 1):
        c.move_to(58, 62)
        c.curve_to(58 + side * 22, 40, 58 + side * 44, 52, 58 + side * 42, 82)
        c.curve_to(58 + side * 34, 68, 58 + side * 26, 72, 58 + side * 24, 96)
        c.line_to(58, 96)
        c.close_path()
        p.fill(rgb("ffd35c") if side < 0 else rgb("f2f0d8"), keep=True)
        p.line(rgb("14392e"), 2.5)
    c.move_to(36, 96)
    c.curve_to(40, 70, 50, 56, 58, 44)
    c.curve_to(66, 56, 76, 70, 80, 96)
    c.close_path()
    p.fade(rgb("cfe8b0"), rgb("6fb98a"), 44, 96, keep=True)
    p.line(rgb("14392e"), 2.5)
    for x, y in ((16, 84), (100, 84), (58, 43)):
        p.circle(x, y, 6.5)
        p.fill(GOLD, keep=True)
        p.line(rgb("14392e"), 2.5)
    p.rounded(33, 94, 50, 44, 22)
    p.fade(CREAM, rgb("e9dcb8"), 94, 138, keep=True)
    p.line(rgb("14392e"), 2.5)
    p.rounded(30, 88, 56, 15, 7.5)
    p.fill(GOLD, keep=True)
    p.line(rgb("14392e"), 2.5)
    for side in (-1, 1):
        c.new_path()
        c.arc(58 + side * 10, 115, 4, math.pi, 2 * math.pi)
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.line(rgb("14392e"), 3)
    c.new_path()
    c.arc(58, 119, 11, 0.15, math.pi - 0.15)
    c.close_path()
    p.fill(rgb("14392e"))


def joker():
    with card("Joker") as p:
        joker_face(p)


def highlights():
    # The highlight lies over the card and is slightly larger.
    for name, width in (("cardhighlight", 5), ("cardhighlight_thick", 9)):
        with Picture(f"{FOLDER}{name}.png", W + 24, H + 24) as p:
            for i in range(12, 0, -1):
                p.rounded(12 - i, 12 - i, W + 2 * i, H + 2 * i, 11 + i)
                p.line(GOLD, 2, 0.5 * (1 - i / 12) ** 2 + 0.03)
            p.rounded(12 + width / 2 - 2, 12 + width / 2 - 2, W + 4 - width, H + 4 - width, 11)
            p.line(lighter(GOLD, 0.25), width)


def draw():
    for letter, suit in SUITS:
        for number, rank in enumerate(RANKS, 1):
            face(f"{letter}{number}", rank, suit)
    back()
    joker()
    highlights()
