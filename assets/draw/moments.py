"""The pictures next to the text of some popups, drawn at twice their size."""

from avatars import CLOTHES, HAIRS, SKINS, person
from currencies import ground
from style import *

FOLDER = "csd_resources/ui/moments/"
W, H = 320, 280


def moment(name, paint, w=W, h=H):
    with Picture(f"{FOLDER}{name}.png", w, h) as p:
        paint(p)


def door(p):
    """An open door with light behind it."""
    ground(p, 160, 250, 260)
    p.polygon([(108, 236), (212, 236), (258, 266), (62, 266)])
    p.fade(rgb("ffe690"), GOLD, 236, 266, alpha=0.4)
    p.rounded(92, 18, 136, 224, 12)
    p.fade(lighter(WOOD, 0.25), WOOD_DARK, 18, 242, keep=True)
    p.line(INK, 4)
    p.c.rectangle(108, 34, 104, 204)
    p.fade(rgb("fffbe0"), rgb("ffb43c"), 34, 238)
    p.polygon([(108, 34), (56, 54), (56, 262), (108, 238)])
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.fade(lighter(RED, 0.12), RED_DARK, 34, 262, keep=True)
    p.line(INK, 4)
    for y in (74, 160):
        p.polygon([(96, y), (68, y + 10), (68, y + 74), (96, y + 62)])
        p.line(darker(RED_DARK, 0.25), 4)
    p.circle(66, 158, 6)
    p.fill(GOLD, keep=True)
    p.line(INK, 2)
    # An arrow towards the exit.
    p.polygon([(126, 122), (164, 122), (164, 98), (204, 138), (164, 178), (164, 154), (126, 154)])
    p.fade(lighter(GREEN, 0.2), GREEN_DARK, 98, 178, keep=True)
    p.line((1, 1, 1), 5)


def missing(p, outline):
    """Draws dashed outlines of things that are missing."""
    p.c.set_line_cap(cairo.LINE_CAP_ROUND)
    p.c.set_dash([9, 11])
    for x, y, r in ((160, 58, 34), (92, 92, 26), (228, 92, 26)):
        outline(x, y, r)
        p.fill((1, 1, 1), 0.07, keep=True)
        p.line(rgb("ffe690"), 4, 0.9)
    p.c.set_dash([])


def purse(p):
    """An open, empty purse."""
    ground(p, 160, 262, 230)
    p.c.move_to(92, 150)
    p.c.curve_to(30, 200, 44, 266, 106, 266)
    p.c.line_to(214, 266)
    p.c.curve_to(276, 266, 290, 200, 228, 150)
    p.c.close_path()
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.fade(lighter(RED, 0.15), RED_DARK, 150, 266, keep=True)
    p.line(INK, 4)
    for side in (-1, 1):
        p.c.move_to(160 + side * 34, 176)
        p.c.curve_to(160 + side * 62, 200, 160 + side * 66, 226, 160 + side * 58, 244)
        p.line(darker(RED_DARK, 0.2), 5, 0.8)
    p.c.save()
    p.c.translate(160, 152)
    p.c.scale(1, 0.3)
    p.circle(0, 0, 78)
    p.c.restore()
    p.fill(INK, keep=True)
    p.line(INK, 17, keep=True)
    p.fill(darker(RED_DARK, 0.75), keep=True)
    p.line(GOLD, 10)
    for x in (148, 172):
        p.circle(x, 176, 9)
        p.fade(rgb("ffe690"), AMBER, 166, 186, keep=True)
        p.line(INK, 2.5)


def no_chips(p):
    missing(p, p.circle)
    purse(p)


def no_gems(p):
    def gem(x, y, r):
        p.polygon([(x - r * 0.62, y - r * 0.62), (x + r * 0.62, y - r * 0.62), (x + r, y - r * 0.1), (x, y + r * 0.95),
                   (x - r, y - r * 0.1)])
    missing(p, gem)
    purse(p)


def no_connection(p):
    p.c.set_line_cap(cairo.LINE_CAP_ROUND)
    for r, color in ((126, GREY), (84, GREY), (42, CREAM)):
        p.c.new_path()
        p.c.arc(160, 206, r, -math.pi * 0.75, -math.pi * 0.25)
        p.line(INK, 30, keep=True)
        p.line(color, 20)
    p.circle(160, 210, 19)
    p.fill(CREAM, keep=True)
    p.line(INK, 5)
    p.circle(236, 206, 40)
    p.fade(lighter(RED, 0.2), RED_DARK, 166, 246, keep=True)
    p.line(CREAM, 6)
    for side in (-1, 1):
        p.c.move_to(236 - 15 * side, 191)
        p.c.line_to(236 + 15 * side, 221)
        p.line((1, 1, 1), 10)


def clock(p):
    for side in (-1, 1):
        p.c.save()
        p.c.translate(160 + side * 66, 52)
        p.c.rotate(side * 0.65)
        p.rounded(-32, -16, 64, 32, 16)
        p.c.restore()
        p.fade(rgb("ffe690"), AMBER, 30, 80, keep=True)
        p.line(INK, 4)
    p.circle(160, 148, 102)
    p.fade(rgb("ffe690"), AMBER, 46, 250, keep=True)
    p.line(INK, 4)
    p.circle(160, 148, 82)
    p.fade((1, 1, 1), CREAM, 66, 230, keep=True)
    p.line(INK, 3)
    for i in range(12):
        a = i * math.pi / 6
        p.circle(160 + math.sin(a) * 68, 148 - math.cos(a) * 68, 6 if i % 3 == 0 else 3)
        p.fill(PLUM)
    p.c.set_line_cap(cairo.LINE_CAP_ROUND)
    for x, y, width in ((160, 96, 9), (198, 164, 9)):
        p.c.move_to(160, 148)
        p.c.line_to(x, y)
        p.line(INK, width)
    p.circle(160, 148, 10)
    p.fill(RED)


def friends(p):
    """Three players at a table with a free seat."""
    for x, y, size, woman, skin, hair, style, cloth in ((112, 96, 0.62, False, 3, 0, "short", 1),
                                                        (288, 96, 0.62, True, 1, 3, "long", 2),
                                                        (200, 86, 0.74, True, 4, 0, "bun", 3)):
        r = 92 * size
        p.circle(x, y + 6, r + 5)
        p.fill(INK, 0.5)
        p.c.save()
        p.circle(x, y, r)
        p.c.clip()
        p.c.rectangle(x - r, y - r, 2 * r, 2 * r)
        p.fade(lighter(LILAC, 0.35), LILAC, y - r, y + r)
        p.c.translate(x - 100 * size, y - 92 * size)
        p.c.scale(size, size)
        person(p, woman, SKINS[skin], HAIRS[hair], style, None, CLOTHES[cloth], GOLD, None, True)
        p.c.restore()
        p.circle(x, y, r)
        p.metal(GOLD, 7, y - r, y + r)
    p.circle(386, 112, 42)
    p.fill(INK, 0.45, keep=True)
    p.c.set_line_cap(cairo.LINE_CAP_ROUND)
    p.c.set_dash([10, 12])
    p.line(rgb("ffe690"), 5)
    p.c.set_dash([])
    p.c.set_line_cap(cairo.LINE_CAP_ROUND)
    for dx, dy in ((16, 0), (0, 16)):
        p.c.move_to(386 - dx, 112 - dy)
        p.c.line_to(386 + dx, 112 + dy)
        p.line(GREEN, 10)


def draw():
    moment("leave", door)
    moment("no_chips", no_chips)
    moment("no_gems", no_gems)
    moment("no_connection", no_connection)
    moment("time", clock)
    moment("friends", friends, 440, 180)
