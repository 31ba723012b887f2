"""The battle pass: its own look, and that of the two seasons, which the backend serves as packages."""

import random

from style import *

FOLDER = "csd_resources/feature_battle_pass/images/"
# Below the tabs, wide enough for the longest phones. Backgrounds are drawn at half size, marks and tiles twice as large.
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


def lantern(p, x, y, r):
    p.glow(x, y, r * 3, GOLD, 0.5)
    p.rounded(x - r * 0.75, y - r, r * 1.5, r * 2, r * 0.6)
    p.fade(rgb("ffe39a"), rgb("e2603a"), y - r, y + r)
    for dy in (-0.45, 0.1, 0.6):
        p.c.rectangle(x - r * 0.75, y + dy * r, r * 1.5, r * 0.08)
        p.fill(RED_DARK, 0.45)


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
    """What the panel is made of: background, header and side bar."""
    with Picture(f"{folder}{names[0]}.jpg", W / 2, H / 2) as p:
        p.c.scale(0.5, 0.5)
        scene(p, W, H)
        # The tiles come first.
        p.c.rectangle(0, 0, W, H)
        p.fill(INK, 0.38)
    with Picture(f"{folder}{names[1]}.png", 40, 64) as p:
        bar(p, color)
    with Picture(f"{folder}{names[2]}.png", LEFT, 468) as p:
        side(p, color)


def season(number, color, scene, sign):
    folder = f"../backend/content/files/battle_pass_{number}/"
    look(folder, ("background", "header", "side"), color, scene)
    with Picture(f"{folder}loading.jpg", 700, 304) as p:
        p.c.scale(0.5, 0.5)
        scene(p, 1400, 608)
        sign(p)


def festival(p):
    for x, y, r in ((520, 250, 90), (880, 250, 90), (700, 210, 130)):
        lantern(p, x, y, r)
    p.suit("s", 700, 215, 110, rgb("fff0b8"))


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
    # Where the bar meets a tier.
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
    # Tells what a box may hold.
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
    season(1, rgb("1b7f9e"), sea, lambda p: ship(p, 700, 330, 230))
    season(2, rgb("7a3a8c"), lanterns, festival)
    tiles()
    marks()
