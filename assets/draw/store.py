"""The store: its room and shelf, tiles, badges, the backgrounds of items, and the members' car."""

from currencies import pillar
from lobby import friends
from style import *
from tiles import small_card

SHOP = "csd_resources/feature_shop/images/"
VIP = "csd_resources/ui/vip_items/"


def room():
    """The wall behind the shelf. It's drawn at half size and wide enough for the longest phones."""
    with Picture(f"{SHOP}room.jpg", 700, 304) as p:
        p.c.rectangle(0, 0, 700, 304)
        p.fade(rgb("3a2768"), rgb("150f2b"), 0, 304)
        for i in range(28):
            p.c.rectangle(i * 25, 0, 12.5, 304)
            p.fill((1, 1, 1), 0.022)
        p.glow(350, 120, 330, LILAC, 0.42)
        for x in (70, 350, 630):
            p.polygon([(x - 12, 0), (x + 12, 0), (x + 92, 304), (x - 92, 304)])
            p.fade((1, 1, 1), (1, 1, 1), 0, 304, alpha=0.035)
    with Picture(f"{SHOP}stage.png", 40, 90) as p:
        p.c.rectangle(0, 0, 40, 90)
        p.fade(lighter(PLUM, 0.12), NIGHT, 0, 90)
        p.c.rectangle(0, 0, 40, 5)
        p.fill(GOLD)
        p.c.rectangle(0, 5, 40, 3)
        p.fill(AMBER)
    with Picture(f"{SHOP}counter.png", 40, 90) as p:
        p.c.rectangle(0, 0, 40, 86)
        p.fade(PLUM, NIGHT, 0, 86, alpha=0.97)
        p.c.rectangle(0, 84, 40, 4)
        p.fill(GOLD)


def tabs():
    for name, color, alpha in (("tab", NIGHT, 0.85), ("tab_open", AMBER, 1)):
        with Picture(f"{SHOP}{name}.png", 230, 58) as p:
            if name == "tab":
                p.rounded(2, 2, 226, 54, 18)
                p.fill(color, alpha, keep=True)
                p.line(LILAC, 2.5)
            else:
                p.button(2, 2, 226, 54, color, 18)


def tiles():
    """These are stretched, so the corners are within 30 units of the edges."""
    for name, top, low, rim in (("tile", lighter(PLUM, 0.16), NIGHT, LILAC), ("tile_gold", rgb("7a4fc0"), PLUM, GOLD)):
        with Picture(f"{SHOP}{name}.png", 120, 160) as p:
            p.rounded(3, 3, 114, 152, 24)
            p.fade(top, low, 0, 156, keep=True)
            p.line(rim, 4)
            p.rounded(6, 6, 108, 146, 21)
            light = cairo.LinearGradient(0, 6, 0, 90)
            light.add_color_stop_rgba(0, 1, 1, 1, 0.12)
            light.add_color_stop_rgba(1, 1, 1, 1, 0)
            p.c.set_source(light)
            p.c.fill()
    with Picture(f"{SHOP}extra.png", 200, 200) as p:
        p.star(100, 100, 97, 14, 0.84)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(RED, 0.12), RED_DARK, 0, 200, keep=True)
        p.line(GOLD, 6)
    with Picture(f"{SHOP}flag.png", 170, 44) as p:
        p.polygon([(2, 2), (168, 2), (156, 22), (168, 42), (2, 42)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(RED, 0.15), RED_DARK, 2, 42, keep=True)
        p.line(GOLD, 2.5)
    with Picture(f"{SHOP}owned.png", 100, 100) as p:
        p.circle(50, 49, 45)
        p.fade(lighter(GREEN, 0.15), GREEN_DARK, 4, 94, keep=True)
        p.line(CREAM, 6)
        p.c.move_to(28, 51)
        p.c.line_to(44, 67)
        p.c.line_to(73, 34)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.line((1, 1, 1), 12)
    with Picture(f"{SHOP}strike.png", 60, 12) as p:
        p.rounded(0, 2, 60, 7, 3)
        p.fill(RED)
        p.rounded(0, 2, 60, 2, 1)
        p.fill((1, 1, 1), 0.4)


def shine(name, color):
    """The background of an item: rays from its centre."""
    with Picture(f"{SHOP}{name}.png", 320, 260) as p:
        p.rounded(2, 2, 316, 256, 22)
        p.fade(lighter(color, 0.1), darker(color, 0.55), 0, 260)
        p.c.save()
        p.rounded(2, 2, 316, 256, 22)
        p.c.clip()
        for i in range(12):
            a = i * math.pi / 6
            p.polygon([(160, 130), (160 + 300 * math.cos(a), 130 + 300 * math.sin(a)),
                       (160 + 300 * math.cos(a + 0.26), 130 + 300 * math.sin(a + 0.26))])
            p.fill((1, 1, 1), 0.07)
        p.glow(160, 130, 170, (1, 1, 1), 0.28)
        p.c.restore()


def invitation():
    with Picture(f"{SHOP}friends.png", 240, 200) as p:
        p.glow(120, 100, 100, GREEN, 0.35)
        friends(p, 120, 106, 84)


def starter():
    """The starter pack, which contains both chips and gems."""
    with Picture(f"{SHOP}starter_pack.png", 240, 200) as p:
        p.glow(120, 100, 100, GOLD, 0.45)
        for x, count in ((62, 6), (160, 7), (112, 9)):
            pillar(p, x, 152, 29, count)
        for x, y, r in ((146, 158, 26), (190, 150, 30), (96, 166, 22)):
            p.gem(x, y, r)


def crown(p, x, y, s):
    p.polygon([(x - s, y - s * 0.5), (x - s * 0.5, y + s * 0.05), (x, y - s * 0.8), (x + s * 0.5, y + s * 0.05),
               (x + s, y - s * 0.5), (x + s * 0.8, y + s * 0.6), (x - s * 0.8, y + s * 0.6)])
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.fade(rgb("ffe690"), AMBER, y - s, y + s * 0.6, keep=True)
    p.line(darker(AMBER, 0.5), max(1.5, s * 0.06))
    for dx, dy, r in ((-1, -0.56, 0.13), (0, -0.86, 0.15), (1, -0.56, 0.13)):
        p.circle(x + dx * s, y + dy * s, r * s)
        p.fill(CREAM)
    for dx in (-0.42, 0, 0.42):
        p.circle(x + dx * s, y + s * 0.34, s * 0.1)
        p.fill(RED if dx else rgb("3fc7d9"))


def membership():
    with Picture(f"{VIP}vip_crown.png", 240, 200) as p:
        p.glow(120, 100, 100, GOLD, 0.5)
        crown(p, 120, 112, 76)
    # The car faces left. At a table, it's mirrored.
    with Picture(f"{VIP}vip_car.png", 336, 136) as p:
        c = p.c
        c.scale(0.8, 0.8)
        c.save()
        c.translate(210, 152)
        c.scale(1, 0.09)
        p.circle(0, 0, 200)
        c.restore()
        p.fill((0, 0, 0), 0.35)
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        # The cabin with its windows, then the body.
        c.move_to(128, 70)
        c.curve_to(150, 30, 172, 20, 210, 18)
        c.line_to(286, 18)
        c.curve_to(322, 20, 340, 46, 352, 72)
        c.close_path()
        p.fade(darker(RED, 0.2), RED_DARK, 18, 72, keep=True)
        p.line(INK, 4)
        for points in ([(150, 66), (176, 34), (226, 32), (226, 66)], [(238, 66), (238, 32), (290, 32), (322, 66)]):
            p.polygon(points)
            p.fade(rgb("dff4ff"), rgb("6fb4dd"), 32, 66)
        c.move_to(14, 118)
        c.curve_to(8, 92, 30, 78, 128, 68)
        c.line_to(352, 68)
        c.curve_to(396, 72, 412, 84, 410, 118)
        c.curve_to(408, 134, 400, 136, 390, 136)
        c.line_to(30, 136)
        c.curve_to(20, 136, 16, 130, 14, 118)
        p.fade(lighter(RED, 0.2), RED_DARK, 66, 136, keep=True)
        p.line(INK, 4)
        c.move_to(20, 128)
        c.line_to(408, 128)
        p.line(GOLD, 4)
        # The plate for the member's name.
        p.rounded(112, 94, 196, 32, 12)
        p.fill(INK, 0.6)
        p.circle(24, 98, 10)
        p.fade((1, 1, 1), GOLD, 88, 108)
        p.rounded(398, 88, 10, 16, 4)
        p.fill(rgb("ff8a70"))
        for x in (96, 326):
            p.circle(x, 130, 32)
            p.fill(INK)
            p.circle(x, 130, 20)
            p.fade((1, 1, 1), GREY, 110, 150)
            p.star(x, 130, 13)
            p.fill(GOLD)
        crown(p, 210, 80, 13)


def sales():
    """The pictures of the sales, which are packaged with their layouts. The layouts add the texts."""
    folder = "../backend/content/files/"
    for name, color, sign in (
            ("sale_starter_pack", GREEN, lambda p: (p.coin(74, 96, 38), p.coin(126, 100, 38))),
            ("sale_bankrupt", BLUE, lambda p: (p.coin(78, 98, 36), p.coin(124, 102, 36))),
            ("sale_gems", LILAC, lambda p: (p.gem(76, 98, 40), p.gem(130, 104, 34))),
            ("sale_weekend", AMBER, lambda p: (small_card(p, 80, 100, -10, "A", "s", 0.9),
                                               small_card(p, 124, 102, 12, "K", "h", 0.9)))):
        with Picture(f"{folder}{name}/sign.png", 200, 200) as p:
            p.star(100, 100, 97, 12, 0.86)
            p.c.set_line_join(cairo.LINE_JOIN_ROUND)
            p.fade(lighter(color, 0.2), darker(color, 0.35), 0, 200, keep=True)
            p.line(CREAM, 6)
            sign(p)


def pair():
    """For an item that consists of two things: both in one picture, without words."""
    content = "../backend/content/files/cdn_others/"
    with Picture(f"{content}shop_v2_images/mountain_dawn_and_sharp_eye.png", 612, 440) as p:
        for name, y, width in (("main_2007", 60, 540), ("ribbon_4008", 272, 420)):
            image = cairo.ImageSurface.create_from_png(os.path.join(ASSETS, f"{content}collectablev2/coll_img_{name}.png"))
            scale = width / image.get_width()
            p.c.save()
            p.c.translate(306 - width / 2, y)
            p.c.scale(scale, scale)
            p.c.set_source_surface(image)
            p.c.paint()
            p.c.restore()


def placeholder():
    """The placeholder for a collectable whose picture is still being downloaded."""
    with Picture("csd_resources/feature_pofile_banner/images/collectables/sample_character1_small.png", 120, 120) as p:
        p.circle(60, 60, 50)
        p.fill(LILAC, 0.35)
        p.text("?", 60, 60, 60, CREAM, TITLE)


def draw():
    room()
    tabs()
    tiles()
    for name, color in (("shine_blue", BLUE), ("shine_gold", AMBER), ("shine_purple", LILAC), ("shine_green", GREEN)):
        shine(name, color)
    invitation()
    starter()
    membership()
    sales()
    pair()
    placeholder()
