"""Playing cards. They are shown as small as 40 units wide, so rank and suit are large and nothing else is in the way."""

from style import *

W, H = 116, 159
# The file's letter, the suit that it shows.
SUITS = (("d", "c"), ("h", "d"), ("c", "h"), ("s", "s"))
RANKS = ["A"] + [str(n) for n in range(2, 11)] + ["J", "Q", "K"]
FOLDER = "csd_resources/ui/cards/"


def blank(p, color=CREAM):
    p.rounded(1, 1, W - 2, H - 2, 11)
    p.fade((1, 1, 1), mix((1, 1, 1), color, 0.55), 0, H, keep=True)
    p.line(rgb("a9a3b8"), 1.5)


def crown(p, x, y, w, color):
    h = w * 0.62
    p.polygon([(x - w / 2, y + h / 2), (x - w / 2, y - h / 2), (x - w / 4, y), (x, y - h * 0.75), (x + w / 4, y),
               (x + w / 2, y - h / 2), (x + w / 2, y + h / 2)])
    p.fade(lighter(GOLD, 0.3), AMBER, y - h, y + h, keep=True)
    p.line(color, 2)
    for dx, dy in ((-w / 2, -h / 2), (0, -h * 0.75), (w / 2, -h / 2)):
        p.circle(x + dx, y + dy, w * 0.07)
        p.fill(color)


def face(name, rank, suit):
    color = CARD_RED if suit in "dh" else CARD_BLACK
    with Picture(f"{FOLDER}{name}.png", W, H) as p:
        blank(p)
        p.text(rank, 33, 34, 56, color, TITLE, most=50)
        p.suit(suit, 33, 83, 34)
        if rank in "JQK":
            # A court card: its letter on a coloured field with what the person wears.
            p.rounded(56, 74, 52, 77, 8)
            p.fade(mix(color, (1, 1, 1), 0.82), mix(color, (1, 1, 1), 0.62), 74, 151, keep=True)
            p.line(color, 1.5, 0.5)
            if rank == "J":
                p.polygon([(66, 104), (82, 84), (98, 104)])
                p.fade(lighter(GOLD, 0.3), AMBER, 84, 104, keep=True)
                p.line(color, 2)
                p.circle(82, 84, 4)
                p.fill(color)
            else:
                crown(p, 82, 96, 36 if rank == "K" else 28, color)
            p.suit(suit, 82, 129, 32)
        else:
            p.suit(suit, 77, 114, 62)


def back():
    with Picture(f"{FOLDER}back.png", W, H) as p:
        blank(p)
        p.rounded(7, 7, W - 14, H - 14, 7)
        p.fade(lighter(RED, 0.05), RED_DARK, 0, H)
        p.c.save()
        p.rounded(11, 11, W - 22, H - 22, 5)
        p.c.clip()
        for row in range(-1, 13):
            for column in range(-1, 9):
                x, y = column * 16 + (8 if row % 2 else 0) + 2, row * 14 + 4
                p.polygon([(x, y - 6), (x + 5, y), (x, y + 6), (x - 5, y)])
                p.fill(lighter(RED, 0.5), 0.35)
        p.c.restore()
        p.rounded(11, 11, W - 22, H - 22, 5)
        p.line(GOLD, 1.5, 0.9)
        p.circle(W / 2, H / 2, 25)
        p.fill(RED_DARK, 1, keep=True)
        p.line(GOLD, 2.5)
        p.star(W / 2, H / 2, 18, 8, 0.5)
        p.fade(lighter(GOLD, 0.4), AMBER, H / 2 - 18, H / 2 + 18)


def joker():
    with Picture(f"{FOLDER}Joker.png", W, H) as p:
        blank(p)
        p.text("JOKER", W / 2, 24, 26, LILAC, TITLE, most=94)
        for dx, color in ((-28, RED), (28, GREEN), (0, LILAC)):
            p.polygon([(58 - 26, 104), (58 + dx, 46 if dx == 0 else 60), (58 + 26, 104)])
            p.fill(color)
            p.circle(58 + dx, 46 if dx == 0 else 60, 6)
            p.fill(GOLD)
        p.rounded(28, 98, 60, 16, 8)
        p.fill(GOLD)
        p.star(58, 134, 15)
        p.fill(GOLD)


def highlights():
    # The glow lies over the card and is a little larger.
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
