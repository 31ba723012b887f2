"""Loading and sign-in: the background of each edition, the game's name, and a fan of cards with chips."""

import random

from style import *
from tiles import small_card

FOLDER = "csd_resources/ui/login_layer/"


def background(name, color):
    w, h = 1400, 608
    with Picture(f"{FOLDER}{name}.jpg", w, h) as p:
        p.c.rectangle(0, 0, w, h)
        p.fade(darker(color, 0.35), darker(color, 0.8), 0, h)
        for i in range(24):
            a = i * math.pi / 12 + 0.06
            p.polygon([(w / 2, 250), (w / 2 + math.cos(a) * 900, 250 + math.sin(a) * 900),
                       (w / 2 + math.cos(a + 0.13) * 900, 250 + math.sin(a + 0.13) * 900)])
            p.fill((1, 1, 1), 0.035)
        p.glow(w / 2, 250, 620, lighter(color, 0.25), 0.75)
        dice = random.Random(7)
        for _ in range(46):
            x, y, size = dice.uniform(0, w), dice.uniform(0, h), dice.uniform(12, 40)
            if abs(x - w / 2) > 330:
                p.suit(dice.choice("cdhs"), x, y, size, lighter(color, 0.25))
        # Darker towards the edges, which draws attention to the middle.
        g = cairo.RadialGradient(w / 2, 260, 260, w / 2, 260, 820)
        g.add_color_stop_rgba(0, *INK, 0)
        g.add_color_stop_rgba(1, *INK, 0.85)
        p.c.set_source(g)
        p.c.rectangle(0, 0, w, h)
        p.c.fill()


def marigold(p, x, y, r):
    """The flower that gave the game its name."""
    for ring, (count, share, color) in enumerate(((14, 1.0, darker(AMBER, 0.2)), (12, 0.78, AMBER), (9, 0.55, GOLD),
                                                  (6, 0.32, lighter(GOLD, 0.35)))):
        for i in range(count):
            a = (i + ring * 0.5) * 2 * math.pi / count
            p.circle(x + math.cos(a) * r * share * 0.74, y + math.sin(a) * r * share * 0.74, r * share * 0.3)
            p.fill(color, 1, keep=True)
            p.line(darker(AMBER, 0.45), max(1, r * 0.025), 0.55)
    p.circle(x, y, r * 0.14)
    p.fill(darker(AMBER, 0.3))


def logo():
    with Picture(f"{FOLDER}logo.png", 640, 190) as p:
        c = p.c
        c.select_font_face(TITLE)
        c.set_font_size(124)
        left, right = "MARIG", "LD"
        flower = 96
        widths = [c.text_extents(t).x_advance for t in (left, right)]
        x = (640 - sum(widths) - flower) / 2
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        for depth in (7, 0):
            for text, at in ((left, x), (right, x + widths[0] + flower)):
                c.move_to(at, 112 + depth)
                c.text_path(text)
            p.fill(INK, 1, keep=True)
            c.set_source_rgba(*INK, 1)
            c.set_line_width(14)
            c.stroke_preserve()
            if depth == 0:
                p.fade(CREAM, GOLD, 25, 118)
            c.new_path()
        p.circle(x + widths[0] + flower / 2 - 1, 74, 47)
        p.fill(INK)
        marigold(p, x + widths[0] + flower / 2 - 1, 70, 44)
        p.rounded(205, 134, 230, 46, 23)
        p.fade(lighter(RED, 0.1), RED_DARK, 134, 180, keep=True)
        p.line(GOLD, 3)
        p.text("CARDS", 320, 158, 32, CREAM, TITLE, spacing=12)


def icon(path, size, color):
    with Picture(path, size, size) as p:
        p.c.scale(size / 128, size / 128)
        p.rounded(2, 2, 124, 124, 28)
        p.fade(lighter(color, 0.1), darker(color, 0.5), 2, 126)
        p.circle(64, 66, 54)
        p.fill(INK)
        marigold(p, 64, 64, 52)


def icons():
    """The icons of the game's window and of its entries in the desktop's menu."""
    icon("csd_resources/ui/icon.png", 128, LILAC)
    for size in (16, 24, 32, 48, 64, 128, 256):
        folder = f"../desktop/menu/icons/hicolor/{size}x{size}/apps/"
        icon(f"{folder}marigold.png", size, LILAC)
        icon(f"{folder}marigold-teen-patti.png", size, rgb("b03a3a"))


def fan(name, cards):
    """A fan of cards. The game's name covers its lower part."""
    with Picture(f"{FOLDER}{name}.png", 560, 290) as p:
        radius = 440
        for i, card in enumerate(cards):
            turn = (i - (len(cards) - 1) / 2) * 13
            a = math.radians(turn)
            small_card(p, 280 + math.sin(a) * radius, 105 + (1 - math.cos(a)) * radius, turn, card[:-1], card[-1], 1.9)
            # A thin line separates each card from the next.
            p.c.save()
            p.c.translate(280 + math.sin(a) * radius, 105 + (1 - math.cos(a)) * radius)
            p.c.rotate(a)
            p.rounded(-61, -86, 122, 171, 15)
            p.line(INK, 2, 0.28)
            p.c.restore()


def chips():
    for name, color in (("red", RED), ("blue", BLUE), ("green", GREEN)):
        with Picture(f"{FOLDER}chip_{name}.png", 96, 96) as p:
            p.chip(48, 45, 42, color)


def facebook_button():
    with Picture("csd_resources/ui/login_layer/facebook_mark.png", 52, 52) as p:
        p.circle(26, 26, 25)
        p.fill((1, 1, 1))
        p.text("f", 27, 27, 48, BLUE_DARK, TITLE)


def draw():
    background("start_bg", LILAC)
    background("start_bg_teen_patti", rgb("b03a3a"))
    logo()
    icons()
    fan("start_cards", ("10h", "Jh", "Qh", "Kh", "Ah"))
    fan("start_cards_teen_patti", ("As", "Ah", "Ad"))
    chips()
    facebook_button()
