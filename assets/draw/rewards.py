"""Gifts and bonuses: the days of the calendar, the cards of the secret gift, the wheels, the piggy bank and the
treasure boxes."""

from style import *

UI = "csd_resources/ui/rewards/"


def plate(p, w, h, top, bottom, rim, width=3):
    p.shadow(5, 4, w - 10, h - 12, 18, 4)
    p.rounded(5, 4, w - 10, h - 12, 18)
    p.fade(top, bottom, 4, h - 8, keep=True)
    p.line(rim, width)


def days():
    for name, top, bottom, rim, width in (("today", BLUE, BLUE_DARK, GOLD, 5), ("past", GREY, GREY_DARK, GREY, 2),
                                          ("locked", lighter(PLUM, 0.08), NIGHT, LILAC, 2)):
        with Picture(f"{UI}day_{name}.png", 140, 176) as p:
            plate(p, 140, 176, top, bottom, rim, width)


def cards():
    with Picture(f"{UI}gift_card_back.png", 170, 230) as p:
        plate(p, 170, 230, RED, RED_DARK, GOLD, 5)
        p.rounded(17, 16, 136, 194, 12)
        p.line(GOLD, 2, 0.6)
        for x in range(5):
            for y in range(7):
                p.star(33 + x * 26, 30 + y * 27.5, 5)
                p.fill(GOLD, 0.3)
        p.circle(85, 113, 44)
        p.fade(PLUM, NIGHT, 69, 157, keep=True)
        p.line(GOLD, 4)
        p.text("?", 85, 114, 62, GOLD, TITLE)
    with Picture(f"{UI}gift_card_front.png", 170, 230) as p:
        plate(p, 170, 230, CREAM, rgb("f3dfb0"), GOLD, 5)


def inbox():
    folder = "csd_resources/ui/inbox/tile_bgs/"
    with Picture(f"{folder}plain.png", 680, 112) as p:
        plate(p, 680, 112, lighter(PLUM, 0.1), NIGHT, LILAC, 2)

    def icon(name, paint):
        with Picture(f"{folder}{name}.png", 76, 76) as p:
            p.circle(38, 38, 36)
            p.fade(LILAC, PLUM, 2, 74, keep=True)
            p.line(GOLD, 3)
            paint(p)

    def gift(p):
        p.rounded(19, 34, 38, 26, 4)
        p.fill(RED)
        p.rounded(16, 25, 44, 12, 3)
        p.fill(lighter(RED, 0.2))
        p.c.rectangle(34, 25, 8, 35)
        p.fill(GOLD)
        for side in (-1, 1):
            p.circle(38 + side * 8, 19, 6)
            p.line(GOLD, 4)

    def chips(p):
        for i in range(3):
            p.coin(38, 48 - i * 9, 19)

    def calendar(p):
        p.rounded(18, 20, 40, 38, 5)
        p.fill(CREAM)
        p.rounded(18, 18, 40, 13, 5)
        p.fill(RED)
        p.star(38, 45, 12)
        p.fill(AMBER)

    def shop(p):
        p.text("%", 38, 39, 40, GOLD, TITLE, outline=3)

    def news(p):
        p.text("i", 38, 39, 46, CREAM, TITLE, outline=3)

    for paint in (gift, chips, calendar, shop, news):
        icon(paint.__name__, paint)


def wheel_face(path, colors, jackpot=None, best=0, first=-math.pi / 2, coins=False):
    """Draws ten slices anticlockwise, starting at the top by default. Coins are near the edge, outside the amounts."""
    with Picture(path, 400, 400) as p:
        for i in range(10):
            end = first - i * math.pi / 5
            p.c.move_to(200, 200)
            p.c.arc(200, 200, 196, end - math.pi / 5, end)
            p.c.close_path()
            color = jackpot if jackpot and i == best else colors[i % len(colors)]
            g = cairo.RadialGradient(200, 200, 20, 200, 200, 196)
            g.add_color_stop_rgb(0, *darker(color, 0.35))
            g.add_color_stop_rgb(1, *lighter(color, 0.12))
            p.c.set_source(g)
            p.c.fill_preserve()
            p.line(GOLD, 2.5)
            if coins:
                middle = end - math.pi / 10
                p.coin(200 + math.cos(middle) * 168, 200 + math.sin(middle) * 168, 18)


def wheels():
    wheel_face(f"{UI}wheel_face.png", (BLUE, LILAC, GREEN_DARK), RED)
    wheel_face(f"{UI}wheel_face_super.png", (RED_DARK, PLUM), AMBER)
    # The first wheel starts at the right, where its pointer is. Its best slice is the last one.
    wheel_face("ui/spinwheel/wheel.png", (BLUE, LILAC, GREEN_DARK), RED, 9, 0, True)
    with Picture("ui/spinwheel/wheel_bg.png", 444, 444) as p:
        p.circle(222, 222, 219)
        p.fade(lighter(PLUM, 0.25), darker(PLUM, 0.3), 0, 444, keep=True)
        p.line(GOLD, 5)
        for i in range(20):
            a = i * math.pi / 10
            x, y = 222 + math.cos(a) * 207, 222 + math.sin(a) * 207
            p.glow(x, y, 13, rgb("fff3b0"), 0.7)
            p.circle(x, y, 5)
            p.fill(rgb("fff8d8"))
    with Picture("ui/spinwheel/wheel_pointer.png", 84, 60) as p:
        p.polygon([(5, 30), (56, 7), (79, 30), (56, 53)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(RED, 0.25), RED_DARK, 4, 56, keep=True)
        p.line(CREAM, 5)
        p.circle(56, 30, 7)
        p.fill(CREAM)
    for name, color in (("wheel_ring", PLUM), ("wheel_ring_super", RED)):
        with Picture(f"{UI}{name}.png", 460, 460) as p:
            p.circle(230, 230, 227)
            p.fade(lighter(color, 0.25), darker(color, 0.3), 0, 460, keep=True)
            p.line(GOLD, 4)
            p.circle(230, 230, 200)
            p.line(GOLD, 4)
    with Picture(f"{UI}wheel_hub.png", 96, 96) as p:
        p.circle(48, 48, 45)
        p.fade(rgb("ffe28a"), AMBER, 0, 96, keep=True)
        p.line(INK, 3)
        p.star(48, 50, 28)
        p.fill(CREAM)
    with Picture(f"{UI}wheel_bulb.png", 30, 30) as p:
        p.glow(15, 15, 15, rgb("fff3b0"), 0.7)
        p.circle(15, 15, 7)
        p.fill(rgb("fff8d8"))
    with Picture(f"{UI}wheel_pointer.png", 60, 78) as p:
        p.polygon([(30, 74), (6, 26), (30, 4), (54, 26)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(RED, 0.25), RED_DARK, 4, 74, keep=True)
        p.line(CREAM, 5)
        p.circle(30, 26, 7)
        p.fill(CREAM)


def pig(p, x, y, s, color):
    """A piggy bank that faces right. It's about 200 x 160, multiplied by s, with its centre at (x, y)."""
    p.c.save()
    p.c.translate(x, y)
    p.c.scale(s, s)
    edge = darker(color, 0.45)
    for leg in (-46, -18, 26, 50):
        p.rounded(leg - 11, 38, 22, 36, 7)
        p.fill(darker(color, 0.2), keep=True)
        p.line(edge, 3)
    p.c.new_path()
    p.c.arc(-86, -8, 13, 0.6, 5.2)
    p.line(edge, 6)
    p.c.save()
    p.c.scale(1, 0.76)
    p.circle(0, 0, 78)
    p.c.restore()
    p.fade(lighter(color, 0.3), color, -60, 60, keep=True)
    p.line(edge, 4)
    p.polygon([(34, -50), (58, -78), (66, -40)])
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.fill(darker(color, 0.1), keep=True)
    p.line(edge, 4)
    p.rounded(66, -18, 28, 36, 11)
    p.fill(darker(color, 0.08), keep=True)
    p.line(edge, 4)
    for nostril in (-7, 7):
        p.circle(82, nostril, 3.4)
        p.fill(edge)
    p.circle(50, -18, 6.5)
    p.fill(INK)
    p.circle(52, -20, 2)
    p.fill((1, 1, 1))
    p.rounded(-26, -57, 44, 7, 3)
    p.fill(edge)
    p.c.restore()


def piggy_bank():
    pink = rgb("f58fb2")
    with Picture(f"{UI}piggy.png", 220, 190) as p:
        p.coin(104, 24, 20)
        pig(p, 108, 104, 1, pink)
    with Picture(f"{UI}piggy_full.png", 220, 190) as p:
        for x, y in ((84, 30), (124, 28), (104, 18)):
            p.coin(x, y, 18)
        pig(p, 108, 104, 1, GOLD)
        for x, y in ((40, 172), (76, 178), (150, 178), (184, 172)):
            p.coin(x, y - 4, 13)
    with Picture(f"{UI}piggy_broken.png", 220, 170) as p:
        for x, y, turn in ((52, 104, -0.5), (168, 104, 0.5), (110, 128, 0)):
            p.c.save()
            p.c.translate(x, y)
            p.c.rotate(turn)
            p.polygon([(-46, -6), (-24, -26), (-8, -10), (12, -30), (28, -12), (46, -22), (38, 26), (-36, 28)])
            p.c.set_line_join(cairo.LINE_JOIN_ROUND)
            p.fade(lighter(pink, 0.3), pink, -30, 30, keep=True)
            p.line(darker(pink, 0.45), 4)
            p.c.restore()
        for i in range(11):
            p.coin(110 + (i % 5 - 2) * 27 + i // 5 * 9, 92 - i // 5 * 24 + i % 2 * 8, 17)


def briefcases():
    folder = "csd_resources/feature_treasure_box/images/"
    for box, color in enumerate((rgb("b8713a"), rgb("a9b4c8"), rgb("f2b52c"))):
        edge = darker(color, 0.5)

        def shell(p, y, h):
            p.rounded(22, y, 176, h, 14)
            p.c.set_line_join(cairo.LINE_JOIN_ROUND)
            p.fade(lighter(color, 0.35), darker(color, 0.12), y, y + h, keep=True)
            p.line(edge, 4)
            for x in (44, 164):
                p.c.rectangle(x, y + 2, 12, h - 4)
                p.fill(edge, 0.45)

        with Picture(f"{folder}treasure_box_close_{box}.png", 220, 180) as p:
            p.rounded(82, 26, 56, 36, 12)
            p.line(edge, 11)
            shell(p, 50, 110)
            p.c.rectangle(24, 98, 172, 4)
            p.fill(edge)
            p.rounded(96, 86, 28, 32, 6)
            p.fill(CREAM, keep=True)
            p.line(edge, 3)
        with Picture(f"{folder}treasure_box_open_{box}.png", 220, 180) as p:
            shell(p, 12, 66)
            p.rounded(32, 20, 156, 52, 9)
            p.fill(darker(color, 0.65))
            p.glow(110, 84, 92, rgb("fff3b0"), 0.8)
            for i in range(7):
                p.coin(50 + i * 20, 92 - i % 2 * 10, 15)
            p.gem(92, 78, 15)
            p.gem(140, 80, 13)
            shell(p, 98, 66)
            p.rounded(96, 92, 28, 24, 6)
            p.fill(CREAM, keep=True)
            p.line(edge, 3)


def draw():
    days()
    cards()
    inbox()
    wheels()
    piggy_bank()
    briefcases()
