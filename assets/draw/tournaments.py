"""The tournaments: a panel for each entry, with the trophy that it counts towards."""

import collectables
from style import *

W, H = 236, 430
ENTRIES = {
    "csd_resources/ui/sitngo/sitngo_panel_": (collectables.cup, [10 ** n for n in range(5, 10)]),
    "csd_resources/ui/chaadar/match3_panels_crop_": (collectables.star_trophy, [10 ** n for n in range(4, 9)]),
}


def panel(path, shape, color):
    """Twice as large as it shows. Amounts, crowns and the word on the button are texts of the scene file."""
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


def laurel():
    with Picture("csd_resources/ui/sitngo/laurel.png", 180, 520) as p:
        for i in range(9):
            a = -1.15 + i * 0.29
            x, y = 150 - math.cos(a) * 100, 260 + math.sin(a) * 210
            p.c.save()
            p.c.translate(x, y)
            p.c.rotate(a + 0.9)
            p.c.scale(1, 0.42)
            p.circle(0, 0, 40)
            p.c.restore()
            p.fade(rgb("ffe28a"), AMBER, y - 30, y + 30)


def draw():
    crown()
    laurel()
    for folder, (shape, entries) in ENTRIES.items():
        for entry, color in zip(entries, collectables.METALS.values()):
            panel(f"{folder}{entry}.png", shape, color)
