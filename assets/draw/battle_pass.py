"""The battle pass: its own pictures, and those of the two seasons, which are part of the backend's packages."""

import random

from style import *

FOLDER = "csd_resources/feature_battle_pass/images/"
# The area below the tabs, wide enough for the longest phones. Backgrounds are drawn at half size, marks and tiles at
# twice their size.
W, H = 1400, 532
LEFT = 250
TILE_W, TILE_H = 195, 192



def night(p, width, height):
    p.c.rectangle(0, 0, width, height)
    p.fade(rgb("3a2768"), rgb("150f2b"), 0, height)
    for x in range(0, width, 56):
        for y in range(0, height, 56):
            p.suit("shcd"[(x // 56 + y // 56) % 4], x + 28, y + 28, 24, rgb("45317a"))


def waves(p, top, bottom, rows, color):
    for i in range(rows):
        y = top + (bottom - top) * i / rows
        p.c.move_to(-80, y)
        for x in range(-80 + (i % 2) * 60, W + 120, 120):
            p.c.curve_to(x + 30, y - 34, x + 90, y - 34, x + 120, y)
        p.line(mix(CREAM, color, 0.35 + 0.6 * i / rows), 7, 0.5)


def ship(p, x, y, size):
    p.c.save()
    p.c.translate(x, y)
    p.c.scale(size / 100, size / 100)
    p.polygon([(-70, 20), (70, 20), (44, 56), (-44, 56)])
    p.fade(lighter(WOOD, 0.15), WOOD_DARK, 20, 56)
    p.c.rectangle(-3, -90, 6, 110)
    p.fill(WOOD_DARK)
    for side, color in ((1, CREAM), (-1, RED)):
        p.c.move_to(6 * side, -88)
        p.c.curve_to(58 * side, -60, 66 * side, -10, 62 * side, 10)
        p.c.line_to(6 * side, 10)
        p.c.close_path()
        p.fade(lighter(color, 0.3), color, -88, 10)
    p.suit("s", 30, -24, 34, rgb("1b7f9e"))
    p.c.restore()


def sea(p, width, height):
    color = rgb("14627f")
    p.c.rectangle(0, 0, width, height)
    p.fade(rgb("4fb4cc"), rgb("0d3f58"), 0, height)
    p.glow(width * 0.72, height * 0.1, 260, rgb("fff0b8"), 0.8)
    waves(p, height * 0.34, height, 9, color)


def lantern(p, x, y, r, sign=""):
    """A paper lantern that floats in the air."""
    c = p.c
    c.set_operator(cairo.OPERATOR_ADD)
    p.glow(x, y + r * 0.2, r * 2.9, rgb("ff9a3c"), 0.38)
    c.set_operator(cairo.OPERATOR_OVER)

    def side(reach):
        """Draws a line from the top to the bottom of the paper: its right edge if `reach` is 1, its left edge if -1,
        a fold in between."""
        w = r * reach
        c.move_to(x, y - r)
        c.curve_to(x + w, y - r, x + w * 1.06, y - r * 0.5, x + w * 0.92, y)
        c.curve_to(x + w * 0.84, y + r * 0.4, x + w * 0.66, y + r * 0.7, x + w * 0.6, y + r * 0.92)

    c.save()
    c.new_path()
    for half in (-1, 1):
        side(half)
        c.line_to(x, y + r * 0.92)
        c.close_path()
    c.clip()
    c.rectangle(x - r * 1.1, y - r, r * 2.2, r * 2)
    p.fade(rgb("d9482b"), rgb("ff9a3d"), y - r, y + r)
    p.glow(x, y + r * 0.8, r * 1.5, rgb("fff3b8"), 1)
    for reach in (-0.72, -0.28, 0.28, 0.72):
        c.new_path()
        side(reach)
        p.line(RED_DARK, max(0.8, r * 0.035), 0.35)
    c.rectangle(x - r, y + r * 0.82, r * 2, r * 0.2)
    p.fill(RED_DARK, 0.75)
    if sign:
        p.suit(sign, x, y + r * 0.02, r * 0.84, rgb("b5341f"))
    c.restore()


def lanterns(p, width, height):
    p.c.rectangle(0, 0, width, height)
    p.fade(rgb("1d1440"), rgb("7a2f5e"), 0, height)
    pick = random.Random(5)
    for _ in range(120):
        p.circle(pick.uniform(0, width), pick.uniform(0, height * 0.7), pick.uniform(1, 3))
        p.fill(CREAM, pick.uniform(0.3, 0.9))
    for i in range(17):
        lantern(p, 40 + i * 84, pick.uniform(40, height - 60), pick.uniform(14, 34))


def bar(p, color):
    """The band below the tabs."""
    p.c.rectangle(0, 0, 40, 64)
    p.fade(lighter(color, 0.08), darker(color, 0.35), 0, 64)
    p.c.rectangle(0, 61, 40, 3)
    p.fill(GOLD, 0.8)


def side(p, color):
    p.c.rectangle(0, 0, LEFT, 468)
    p.fade(darker(color, 0.3), darker(color, 0.7), 0, 468, alpha=0.96)
    p.c.rectangle(LEFT - 3, 0, 3, 468)
    p.fill(GOLD, 0.8)
    p.glow(LEFT / 2, 110, 130, lighter(color, 0.4), 0.35)


def look(folder, names, color, scene):
    """Draws the background, header and side bar of the panel."""
    with Picture(f"{folder}{names[0]}.jpg", W / 2, H / 2) as p:
        p.c.scale(0.5, 0.5)
        scene(p, W, H)
        # Darkened, so that the tiles stand out.
        p.c.rectangle(0, 0, W, H)
        p.fill(INK, 0.38)
    with Picture(f"{folder}{names[1]}.png", 40, 64) as p:
        bar(p, color)
    with Picture(f"{folder}{names[2]}.png", LEFT, 468) as p:
        side(p, color)


def season(number, color, scene, paint_title):
    folder = f"../backend/content/files/battle_pass_{number}/"
    look(folder, ("background", "header", "side"), color, scene)
    # The background of the loading and sign-in screens. Its objects are next to the game's name and the buttons, within
    # the 1030 units that narrow screens show.
    with Picture(f"{folder}loading.jpg", 1750, 760) as p:
        p.c.scale(1.25, 1.25)
        paint_title(p)


def hills(p, base, height, phase, color):
    p.c.move_to(0, 620)
    for x in range(0, 1410, 10):
        p.c.line_to(x, base - height * (math.sin(x / 170 + phase) + 0.5 * math.sin(x / 71 + 2 * phase)) / 1.5)
    p.c.line_to(1400, 620)
    p.c.close_path()
    p.fill(color)


def village(p, ground, color):
    """Roofs along the lower edge, with lit windows, except below the buttons."""
    pick = random.Random(11)
    x = -10
    while x < 1400:
        w, h = pick.uniform(20, 40), pick.uniform(16, 34)
        p.c.rectangle(x, ground - h, w, 100)
        p.polygon([(x - 5, ground + 1 - h), (x + w / 2, ground - 15 - h), (x + w + 5, ground + 1 - h)])
        p.fill(color)
        if abs(x + w / 2 - 700) > 270:
            for side in (0.3, 0.7):
                if pick.random() < 0.7:
                    p.c.rectangle(x + w * side - 2.5, ground + 8 - h, 5, 7)
                    p.fill(rgb("ffcf6b"), 0.9)
        x += w + pick.choice((2, 3, 26, 50))
    p.c.rectangle(0, ground, 1400, 100)
    p.fill(color)


def night_of_lanterns(p):
    p.c.rectangle(0, 0, 1400, 608)
    sky = cairo.LinearGradient(0, 0, 0, 608)
    for at, shade in ((0, "130c30"), (0.35, "35195c"), (0.66, "7d2f63"), (0.86, "d4694a")):
        sky.add_color_stop_rgb(at, *rgb(shade))
    p.c.set_source(sky)
    p.c.fill()
    p.glow(700, 200, 560, rgb("a04a8c"), 0.55)
    pick = random.Random(5)
    for _ in range(170):
        p.circle(pick.uniform(0, 1400), pick.uniform(0, 330), pick.uniform(0.7, 2))
        p.fill(CREAM, pick.uniform(0.3, 0.9))
    # Distant lanterns are small and blurred.
    with p.soft(2.5):
        for _ in range(46):
            x, y = pick.uniform(0, 1400), pick.uniform(20, 470)
            if abs(x - 700) > 260 + 140 * (y < 340):
                lantern(p, x, y, pick.uniform(5, 11))
    hills(p, 506, 30, 1, rgb("6a2a5e"))
    hills(p, 540, 22, 4, rgb("3f1c50"))
    village(p, 578, rgb("1f1038"))
    for x, y, r, sign in ((284, 112, 56, "s"), (1118, 104, 58, "h"), (254, 352, 46, "d"), (1148, 344, 48, "c"),
                          (398, 414, 32, ""), (1008, 424, 30, ""), (330, 490, 17, ""), (1086, 486, 19, ""),
                          (384, 40, 17, ""), (1022, 34, 16, ""), (104, 226, 62, ""), (1298, 216, 58, ""),
                          (98, 432, 30, ""), (1316, 428, 34, "")):
        lantern(p, x, y, r, sign)


def open_sea(p):
    c = p.c
    c.rectangle(0, 0, 1400, 608)
    sky = cairo.LinearGradient(0, 0, 0, 360)
    for at, shade in ((0, "1e69b4"), (0.5, "58b7e0"), (0.85, "c9ecea"), (1, "fff0c2")):
        sky.add_color_stop_rgb(at, *rgb(shade))
    c.set_source(sky)
    c.fill()
    for i in range(18):
        a = math.pi + (i + 0.25) * math.pi / 18
        p.polygon([(700, 350), (700 + math.cos(a) * 1000, 350 + math.sin(a) * 1000),
                   (700 + math.cos(a + 0.09) * 1000, 350 + math.sin(a + 0.09) * 1000)])
        p.fill((1, 1, 1), 0.07)
    with p.soft(2):
        for x, y, size in ((190, 84, 1), (1190, 122, 1.1), (352, 196, 0.55), (1046, 44, 0.6), (40, 200, 0.8),
                           (1350, 236, 0.6)):
            for dx, dy, r in ((-46, 8, 20), (-16, -8, 32), (22, -2, 27), (52, 10, 17)):
                p.circle(x + dx * size, y + dy * size, r * size)
            p.fade((1, 1, 1), rgb("c4e4f2"), y - 40 * size, y + 30 * size)
    c.rectangle(0, 352, 1400, 260)
    p.fill(rgb("58bfd0"))
    for x, size in ((430, 24), (980, 28), (90, 34)):
        ship(p, x, 353 - size * 0.4, size)
    rows = 8
    for row in range(rows):
        if row == 3:
            ship(p, 278, 348, 106)
            ship(p, 1126, 358, 98)
        y, wide = 362 + row * row * 3.6 + row * 6, 44 + row * 20
        x = -wide * (1 + 0.5 * (row % 2))
        c.move_to(x, 640)
        c.line_to(x, y)
        while x < 1400:
            c.curve_to(x + wide * 0.3, y + wide * 0.12, x + wide * 0.7, y + wide * 0.12, x + wide, y)
            x += wide
        c.line_to(x, 640)
        c.close_path()
        near = row / (rows - 1)
        p.fade(mix(rgb("4cb4ca"), rgb("135a80"), near), mix(rgb("2d8fb0"), rgb("0a2c4a"), near), y, y + 60 + 20 * row,
               keep=True)
        p.line((1, 1, 1), 1.5 + 0.2 * row, 0.22)


def tiles():
    for name, color, rim in (("tile_blue", rgb("2f6fc4"), rgb("8fc0ff")), ("tile_yellow", rgb("d8941c"), rgb("ffe28a"))):
        with Picture(f"{FOLDER}{name}.png", TILE_W * 2, TILE_H * 2) as p:
            p.c.scale(2, 2)
            p.shadow(6, 4, TILE_W - 12, TILE_H - 12, 18, 4)
            p.rounded(5, 3, TILE_W - 10, TILE_H - 10, 18)
            p.fade(lighter(color, 0.16), darker(color, 0.42), 0, TILE_H, keep=True)
            p.line(rim, 3)
            p.glow(TILE_W / 2, 92, 78, (1, 1, 1), 0.3)


def marks():
    # The mark where the bar meets a tier.
    with Picture(f"{FOLDER}badge.png", 112, 112) as p:
        p.c.scale(2, 2)
        p.polygon([(28 + math.sin(i * math.pi / 3) * 26, 28 - math.cos(i * math.pi / 3) * 26) for i in range(6)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(rgb("ffe07a"), AMBER, 2, 54, keep=True)
        p.line(darker(AMBER, 0.6), 4)
        p.circle(28, 28, 17)
        p.fill(NIGHT)
    with Picture(f"{FOLDER}lock.png", 96, 96) as p:
        p.c.scale(2, 2)
        p.circle(24, 24, 22)
        p.fill(INK, 0.85, keep=True)
        p.line(CREAM, 2)
        p.circle(24, 19, 7)
        p.line(CREAM, 3.5)
        p.rounded(14, 20, 20, 15, 3.5)
        p.fill(GOLD)
        p.circle(24, 27, 2.5)
        p.fill(INK)
    with Picture(f"{FOLDER}check.png", 96, 96) as p:
        p.c.scale(2, 2)
        p.circle(24, 24, 21)
        p.fade(lighter(GREEN, 0.2), GREEN_DARK, 3, 45, keep=True)
        p.line(CREAM, 2.5)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.c.move_to(14, 25)
        p.c.line_to(21, 32)
        p.c.line_to(34, 16)
        p.line((1, 1, 1), 5)
    # The button that shows what a box may contain.
    with Picture(f"{FOLDER}question.png", 68, 68) as p:
        p.circle(34, 34, 31)
        p.fade(lighter(BLUE, 0.2), BLUE_DARK, 3, 65, keep=True)
        p.line(CREAM, 4)
        p.text("?", 34, 35, 44, (1, 1, 1))
    # The pass itself.
    with Picture(f"{FOLDER}golden_pass.png", 300, 200) as p:
        p.c.save()
        p.c.translate(150, 100)
        p.c.rotate(-0.08)
        p.shadow(-120, -68, 240, 136, 16, 6)
        p.rounded(-120, -68, 240, 136, 16)
        p.fade(rgb("ffe79a"), AMBER, -68, 68, keep=True)
        p.line(rgb("fff6d0"), 5)
        for y in (-42, -14, 14, 42):
            p.circle(-92, y, 7)
            p.fill(darker(AMBER, 0.45))
        p.star(22, 0, 48)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade((1, 1, 1), rgb("ffe28a"), -48, 48, keep=True)
        p.line(darker(AMBER, 0.5), 4)
        p.suit("s", 22, 3, 34, darker(AMBER, 0.5))
        p.c.restore()


def draw():
    look(FOLDER, ("battle_pass_bg", "battle_pass_quest_header", "battle_pass_side_bg"), PLUM, night)
    season(1, rgb("1b7f9e"), sea, open_sea)
    season(2, rgb("7a3a8c"), lanterns, night_of_lanterns)
    tiles()
    marks()
