"""What surrounds the pictures, names and looks of players in their profiles and lists."""

from avatars import ring
from style import *


WORN = "csd_resources/feature_pofile_banner/images/collectables/"


def bust(p, x, y, r, color=CREAM):
    p.circle(x, y - r * 0.55, r * 0.5)
    p.fill(color)
    p.c.move_to(x - r, y + r)
    p.c.curve_to(x - r, y, x + r, y, x + r, y + r)
    p.c.close_path()
    p.fill(color)


def action(name, color):
    """A button that tells by its picture what it does; its word comes below, from the scene file."""
    p = Picture(f"csd_resources/ui/social/{name}.png", 64, 64)
    p.button(1, 1, 62, 62, color, 12)
    return p


def buttons():
    for name, color, way in (("add_friend", GREEN, 1), ("remove_friend", RED, 0)):
        with action(name, color) as p:
            bust(p, 25, 25, 14)
            p.rounded(42, 21, 16, 5, 2)
            p.fill(CREAM)
            if way:
                p.rounded(47.5, 15.5, 5, 16, 2)
                p.fill(CREAM)
    with action("report", AMBER) as p:
        p.rounded(20, 8, 4, 33, 2)
        p.fill(CREAM)
        p.polygon([(24, 10), (47, 10), (41, 18), (47, 27), (24, 27)])
        p.fill(CREAM)
    with action("album", BLUE) as p:
        p.rounded(17, 11, 30, 27, 4)
        p.fill(CREAM)
        p.polygon([(20, 35), (29, 21), (36, 30), (40, 26), (44, 35)])
        p.fill(GREEN_DARK)
    with action("login", BLUE) as p:
        bust(p, 27, 25, 13)
        p.polygon([(42, 18), (54, 26), (42, 34)])
        p.fill(GOLD)


def samples():
    """What shows while the picture of a worn item downloads."""
    with Picture(f"{WORN}sample_banner1.png", 640, 200) as p:
        p.panel(2, 2, 636, 196, 18)
    with Picture(f"{WORN}sample_header1.png", 320, 66) as p:
        p.rounded(24, 4, 272, 56, 10)
        p.fade(LILAC, PLUM, 0, 66, keep=True)
        p.line(GOLD, 3)
    with Picture(f"{WORN}sample_character1.png", 256, 256) as p:
        bust(p, 128, 160, 96, lighter(LILAC, 0.3))


def draw():
    buttons()
    samples()
    ring("profilepic_bg_v3", rgb("f6f1ff"), rgb("9b90bd"), 9, INK)
    ring("profilepic_bg_yellow_v3", rgb("fff2a8"), GOLD, 18, rgb("6b3a08"))
    with Picture("misc/tick_mark2.png", 76, 76) as p:
        p.circle(38, 38, 34)
        p.fade(lighter(GREEN, 0.15), GREEN_DARK, 4, 72, keep=True)
        p.line(CREAM, 5)
        p.c.move_to(22, 39)
        p.c.line_to(34, 51)
        p.c.line_to(55, 27)
        p.line(CREAM, 9)
