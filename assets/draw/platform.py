"""The settings: plates for switches and languages, and a symbol for each switch. Also the pictures of the popups for
reminders, ratings and recommended games."""

from style import *
from tiles import small_card

UI = "csd_resources/ui/settings/"
QUESTIONS = "csd_resources/ui/questions/"
W, H = 420, 62


def switch(name, on):
    with Picture(f"{UI}{name}.png", W, H) as p:
        p.rounded(1.5, 1.5, W - 3, H - 3, 14)
        p.fade(mix(PLUM, LILAC, 0.35) if on else PLUM, PLUM if on else NIGHT, 0, H, keep=True)
        p.line(GOLD if on else GREY_DARK, 2)
        x, y, w, h = W - 100, 13, 84, 36
        p.rounded(x, y, w, h, h / 2)
        p.fade(GREEN if on else GREY_DARK, GREEN_DARK if on else rgb("3a364a"), y, y + h)
        c = x + w - 18 if on else x + 18
        p.circle(c, y + 18, 15)
        p.fill(CREAM)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        # Draw a tick or a cross for colour-blind players.
        if on:
            p.c.move_to(x + 14, y + 18)
            p.c.line_to(x + 22, y + 26)
            p.c.line_to(x + 36, y + 10)
        else:
            for d in (-1, 1):
                p.c.move_to(x + w - 26 - 7 * d, y + 11)
                p.c.line_to(x + w - 26 + 7 * d, y + 25)
        p.line((1, 1, 1), 4.5)


def language(name, on):
    amber = ON_BUTTONS[AMBER]
    with Picture(f"{UI}{name}.png", 160, 62) as p:
        p.rounded(1.5, 1.5, 157, 59, 14)
        p.fade(lighter(amber, 0.1) if on else PLUM, darker(amber, 0.1) if on else NIGHT, 0, 62, keep=True)
        p.line(CREAM if on else GREY_DARK, 2.5)
        if on:
            p.circle(143, 14, 11)
            p.fill(GREEN_DARK, 1, keep=True)
            p.line(CREAM, 2)
            p.c.move_to(138, 14)
            p.c.line_to(142, 18)
            p.c.line_to(149, 10)
            p.line(CREAM, 3)


def speaker(p):
    p.polygon([(6, 17), (14, 17), (24, 8), (24, 36), (14, 27), (6, 27)])
    p.fill(CREAM)
    for r in (8, 15):
        p.c.new_path()
        p.c.arc(24, 22, r, -0.9, 0.9)
        p.line(CREAM, 3.5)


def note(p):
    for x, y in ((13, 33), (31, 29)):
        p.circle(x, y, 6)
        p.fill(CREAM)
    p.polygon([(16, 33), (16, 9), (37, 4), (37, 29), (33, 29), (33, 12), (20, 15), (20, 33)])
    p.fill(CREAM)


def phone(p):
    p.rounded(14, 5, 17, 34, 4)
    p.fill(CREAM)
    p.c.rectangle(17, 10, 11, 22)
    p.fill(PLUM)
    for side in (-1, 1):
        for r in (13, 19):
            p.c.new_path()
            p.c.arc(22.5, 22, r, (0 if side > 0 else math.pi) - 0.5, (0 if side > 0 else math.pi) + 0.5)
            p.line(CREAM, 3)


def shield(p):
    p.polygon([(22, 3), (38, 9), (36, 26), (22, 41), (8, 26), (6, 9)])
    p.fill(CREAM)
    p.rounded(12, 13, 20, 13, 5)
    p.fill(PLUM)
    p.polygon([(16, 24), (16, 31), (23, 25)])
    p.fill(PLUM)


def chips(p):
    for i in range(3):
        p.c.save()
        p.c.translate(22, 33 - i * 8)
        p.c.scale(1, 0.42)
        p.circle(0, 5, 15)
        p.fill(PLUM)
        p.circle(0, 0, 15)
        p.fill(CREAM)
        p.circle(0, 0, 8)
        p.fill(AMBER)
        p.c.restore()


def bell():
    """The bell of the reminders."""
    with Picture(f"{QUESTIONS}bell.png", 180, 180) as p:
        p.glow(90, 90, 88, GOLD, 0.4)
        p.circle(90, 142, 13)
        p.fill(AMBER, keep=True)
        p.line(INK, 4)
        p.c.new_path()
        p.c.move_to(32, 132)
        p.c.curve_to(58, 112, 40, 40, 90, 36)
        p.c.curve_to(140, 40, 122, 112, 148, 132)
        p.c.close_path()
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(GOLD, 0.35), AMBER, 36, 132, keep=True)
        p.line(INK, 5)
        p.circle(90, 31, 8)
        p.fill(GOLD, keep=True)
        p.line(INK, 4)
        p.circle(134, 50, 24)
        p.fade(lighter(RED, 0.2), RED_DARK, 26, 74, keep=True)
        p.line(CREAM, 4)
        p.text("1", 134, 51, 32, (1, 1, 1), TITLE)


def stars():
    for name, full in (("star", True), ("star_empty", False)):
        with Picture(f"{QUESTIONS}{name}.png", 88, 88) as p:
            p.star(44, 47, 40, inner=0.48)
            p.c.set_line_join(cairo.LINE_JOIN_ROUND)
            if full:
                p.fade(lighter(GOLD, 0.45), AMBER, 8, 80, keep=True)
            else:
                p.fill(INK, 0.55, keep=True)
            p.line(INK if full else GREY, 4)


def recommendation():
    """The pictures of the recommended game and of the news about its table. Both are part of their packages."""
    for name, width, height in (("cross_promo_1/blackjack", 780, 270), ("whats_new_1/table", 560, 230)):
        with Picture(f"../backend/content/files/{name}.png", width, height) as p:
            p.rounded(2, 2, width - 4, height - 4, 20)
            p.fade(FELT, FELT_DARK, 0, height, keep=True)
            p.line(GOLD, 4)
            x = width / 2
            p.glow(x, height / 2, height * 0.7, GOLD, 0.45)
            small_card(p, x - 56, height / 2 - 8, -12, "A", "s", 2.1)
            small_card(p, x + 52, height / 2 - 4, 12, "K", "h", 2.1)
            for side in (-1, 1):
                for i, color in enumerate((RED, BLUE, GREEN)):
                    p.chip(x + side * (width * 0.24 + i * 34), height - 58 - (i % 2) * 26, 32, color)
            p.text("21", x - width * 0.37, 74, 78, GOLD, TITLE, outline=8)
            p.text("21", x + width * 0.37, 74, 78, GOLD, TITLE, outline=8)


def draw():
    bell()
    stars()
    recommendation()
    for on in (False, True):
        switch("switch_on" if on else "switch_off", on)
        language("language_on" if on else "language_off", on)
    for name, sign in (("sound", speaker), ("music", note), ("vibration", phone), ("safe_chat", shield),
                       ("buy_in", chips)):
        with Picture(f"{UI}{name}.png", 44, 44) as p:
            sign(p)
