"""The tournaments: a panel for each entry fee, with the trophy that it counts towards."""

import collectables
import tables
import tiles
from style import *

W, H = 236, 430
ENTRIES = {
    "csd_resources/ui/sitngo/sitngo_panel_": (collectables.cup, [10 ** n for n in range(5, 10)]),
    "csd_resources/ui/chaadar/match3_panels_crop_": (collectables.star_trophy, [10 ** n for n in range(4, 9)]),
}


def panel(path, shape, color):
    """Drawn at twice its size. The amounts, crowns and the button's text are in the scene file."""
    with Picture(path, W * 2, H * 2) as p:
        p.c.scale(2, 2)
        p.rounded(4, 4, W - 8, H - 8, 24)
        p.fade(mix(color, PLUM, 0.45), darker(color, 0.75), 0, H, keep=True)
        p.line(lighter(color, 0.35), 4)
        p.c.save()
        p.rounded(6, 6, W - 12, H - 12, 22)
        p.c.clip()
        p.glow(W / 2, 96, 120, lighter(color, 0.6), 0.55)
        p.c.restore()
        p.c.save()
        p.c.translate(W / 2 - 76, 14)
        p.c.scale(152 / 256, 152 / 256)
        shape(p, color)
        collectables.foot(p, color)
        p.c.restore()
        p.rounded(16, 176, W - 32, 106, 16)
        p.fill(INK, 0.45)
        p.button(20, H - 74, W - 40, 56, GREEN)


def crown():
    with Picture("csd_resources/ui/sitngo/crown.png", 132, 108) as p:
        p.polygon([(14, 26), (42, 56), (66, 12), (90, 56), (118, 26), (108, 92), (24, 92)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(rgb("ffe28a"), AMBER, 12, 92, keep=True)
        p.line(INK, 5)
        for x, y in ((14, 24), (66, 12), (118, 24)):
            p.circle(x, y, 8)
            p.fill(RED, keep=True)
            p.line(INK, 3)


def leaf(p, x, y, turn, length, gold=1.0):
    """A leaf that grows from (x, y). If `turn` is 0, it points up."""
    c = p.c
    c.save()
    c.translate(x, y)
    c.rotate(turn)
    wide = length * 0.27
    c.move_to(0, 0)
    c.curve_to(-wide * 1.3, -length * 0.3, -wide, -length * 0.72, 0, -length)
    c.curve_to(wide, -length * 0.72, wide * 1.3, -length * 0.3, 0, 0)
    blade = cairo.LinearGradient(-wide, 0, wide, 0)
    for at, shade in ((0, "fff0b0"), (0.5, "ffc940"), (0.52, "ee9d22"), (1, "c9741a")):
        blade.add_color_stop_rgb(at, *mix(INK, rgb(shade), gold))
    c.set_source(blade)
    c.fill_preserve()
    p.line(rgb("7a3f0c"), 2, 0.8)
    c.restore()


def laurel():
    """The left half of the wreath around a trophy. Its stem starts at the lower right. Drawn at twice its size."""
    with Picture("csd_resources/ui/sitngo/laurel.png", 380, 600) as p:
        x0, y0, r = 362, 282, 270
        c = p.c

        def at(a, reach=r):
            """Returns a point on the stem. The angle is 0 at its start and increases upwards along the left side."""
            return x0 - math.sin(a) * reach, y0 + math.cos(a) * reach

        c.set_line_cap(cairo.LINE_CAP_ROUND)
        for width, shade in ((11, "7a3f0c"), (7, "e0942a")):
            c.new_path()
            for i in range(61):
                c.line_to(*at(-0.05 + i * 0.041))
            p.line(rgb(shade), width)
        # Pairs of leaves, smaller towards the tip. The inner leaf of each pair is behind the outer one.
        for i in range(10):
            a = 0.16 + i * 0.245
            x, y = at(a)
            along, length = a - math.pi / 2, 92 - i * 2.6
            leaf(p, x, y, along + 0.62, length * 0.86, 0.86)
            leaf(p, x, y, along - 0.56, length)
        x, y = at(2.45)
        leaf(p, x, y, 2.45 - math.pi / 2, 62)
        for i in range(5):
            x, y = at(0.42 + i * 0.49, r + 16)
            p.circle(x, y, 8)
            p.fade(rgb("ff8a7a"), RED_DARK, y - 8, y + 8, keep=True)
            p.line(rgb("5a1020"), 1.5)


def waves(p, w, top, h, color):
    """Waves from `top` down to `h`. Nearer rows are darker."""
    for row in range(5):
        y = top + (h - top) * row / 5
        size = 26 + row * 12
        p.c.move_to(0, h)
        p.c.line_to(0, y)
        x = -size * (row % 2)
        while x < w:
            p.c.curve_to(x + size * 0.6, y - size * 0.45, x + size * 1.4, y - size * 0.45, x + size * 2, y)
            x += size * 2
        p.c.line_to(w, h)
        p.c.close_path()
        p.fill(mix(color, NIGHT, 0.25 + row * 0.12))


def regatta(p, w, h):
    p.c.rectangle(0, 0, w, h)
    p.fade(rgb("2b6aa8"), rgb("f2a56b"), 0, h * 0.75)
    p.glow(w * 0.5, h * 0.6, h * 0.4, rgb("fff0b8"), 0.9)
    for x, y, size in ((0.14, 0.5, 0.9), (0.86, 0.48, 0.8), (0.3, 0.53, 0.45), (0.7, 0.53, 0.5)):
        p.c.save()
        p.c.translate(w * x, h * y)
        p.c.scale(h / 608 * size, h / 608 * size)
        p.c.translate(-128, -100)
        collectables.sail(p, rgb("2fa8c8"))
        p.c.restore()
    waves(p, w, h * 0.62, h, rgb("2fa8c8"))


def torches(p, w, h):
    p.c.rectangle(0, 0, w, h)
    p.fade(rgb("2a1438"), rgb("7c2a1c"), 0, h)
    p.glow(w * 0.5, h * 1.05, h * 0.8, rgb("ff8a2c"), 0.6)
    for x, size in ((0.1, 1.5), (0.9, 1.5), (0.26, 0.9), (0.74, 0.9)):
        p.glow(w * x, h * 0.4, 190 * size * h / 608, rgb("ffb45a"), 0.5)
        p.c.save()
        p.c.translate(w * x, h * 0.48)
        p.c.scale(h / 608 * size, h / 608 * size)
        p.c.translate(-128, -100)
        collectables.flame(p, AMBER)
        p.c.restore()


# The events' packages: pictures for their popups, tile and table.
EVENTS = ((1, regatta, rgb("1f6f8f"), rgb("1d3550"), rgb("7a5a3b")), (2, torches, rgb("8a3326"), rgb("3a1a2c"), rgb("a07a2c")))


def event(number, paint, felt, room, rim):
    folder = f"../backend/content/files/sitngo_event_{number}/images/"
    with Picture(folder + "event_buyin_bg.jpg", 1400, 608) as p:
        paint(p, 1400, 608)
        p.c.rectangle(0, 0, 1400, 608)
        p.fill(NIGHT, 0.35)
    with Picture(folder + "dashboard_event_tile_bg.png", 440, 640) as p:
        # Drawn at twice the size of the lobby's other tiles, with the same frame and the same band for the name.
        p.c.scale(2, 2)
        p.shadow(8, 6, 204, 302, 26, 7, 0.5)
        p.c.save()
        p.rounded(8, 6, 204, 302, 26)
        p.c.clip()
        p.c.save()
        p.c.scale(0.5, 0.5)
        paint(p, 440, 640)
        p.c.restore()
        p.c.rectangle(0, 214, 220, 100)
        p.fade(darker(felt, 0.55), darker(felt, 0.82), 214, 310, alpha=0.95)
        p.c.rectangle(0, 212, 220, 3)
        p.fill(lighter(felt, 0.45))
        p.c.restore()
        tiles.rim(p, felt)
    with Picture(folder + "game_room_table.jpg", tables.W, tables.H) as p:
        tables.top(p, felt, room, rim)


def inbox():
    """The icon of the event's message, in the style of those in rewards.py."""
    with Picture("csd_resources/ui/inbox/tile_bgs/trophy.png", 76, 76) as p:
        p.circle(38, 38, 36)
        p.fade(LILAC, PLUM, 2, 74, keep=True)
        p.line(GOLD, 3)
        p.c.translate(13, 11)
        p.c.scale(50 / 256, 50 / 256)
        collectables.cup(p, GOLD)
        collectables.foot(p, GOLD)


def draw():
    crown()
    laurel()
    inbox()
    for each in EVENTS:
        event(*each)
    for folder, (shape, entries) in ENTRIES.items():
        for entry, color in zip(entries, collectables.METALS.values()):
            panel(f"{folder}{entry}.png", shape, color)
