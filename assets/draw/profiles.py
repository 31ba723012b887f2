"""The parts around the pictures, names and items of players in profiles and lists."""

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
    """A button with a symbol. Its text is in the scene file, below the button."""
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
    """Placeholders that are shown while the picture of an item is being downloaded."""
    with Picture(f"{WORN}sample_banner1.png", 640, 200) as p:
        p.panel(2, 2, 636, 196, 18)
    with Picture(f"{WORN}sample_header1.png", 320, 66) as p:
        p.rounded(24, 4, 272, 56, 10)
        p.fade(LILAC, PLUM, 0, 66, keep=True)
        p.line(GOLD, 3)
    with Picture(f"{WORN}sample_character1.png", 256, 256) as p:
        bust(p, 128, 160, 96, lighter(LILAC, 0.3))


MEDALS = (rgb("ffc233"), rgb("c4cbdc"), rgb("d08a52"))


def rankings():
    """The rows of the leaderboards and the badges for places."""
    for name, top, bottom, rim in (("strip", PLUM, NIGHT, LILAC), ("strip_user", rgb("c98322"), rgb("7a4312"), GOLD)):
        with Picture(f"csd_resources/ui/leaderboard/poker_leaderboard_{name}.png", 704, 116) as p:
            p.rounded(3, 3, 698, 110, 22)
            p.fade(top, bottom, 0, 116, keep=True)
            p.line(rim, 4, 0.8)
    badges = "csd_resources/ui/popup/rankings/rank_badge_bg"
    for place, color in enumerate(MEDALS):
        with Picture(f"{badges}_{place}.png", 96, 96) as p:
            for side in (-1, 1):
                p.polygon([(48, 40), (48 + side * 34, 84), (48 + side * 20, 82), (48 + side * 14, 94), (48, 60)])
                p.fill(RED if place == 0 else BLUE)
            p.circle(48, 42, 38)
            p.fade(lighter(color, 0.45), darker(color, 0.15), 4, 80, keep=True)
            p.line(darker(color, 0.5), 4)
            p.circle(48, 42, 29)
            p.line(lighter(color, 0.6), 3)
            p.text(str(place + 1), 48, 42, 46, darker(color, 0.75), TITLE)
    with Picture(f"{badges}_3.png", 96, 96) as p:
        p.circle(48, 48, 40)
        p.fill(INK, 0.75, keep=True)
        p.line(LILAC, 4)
    with Picture("csd_resources/ui/popup/rankings/help_button.png", 66, 66) as p:
        p.circle(33, 32, 27)
        p.fade(lighter(BLUE, 0.2), BLUE_DARK, 5, 59, keep=True)
        p.line(CREAM, 3.5)
        p.text("?", 33, 33, 36, CREAM, TITLE)
    # For places with three or more digits.
    with Picture(f"{badges}.png", 112, 72) as p:
        p.rounded(3, 3, 106, 66, 30)
        p.fill(INK, 0.75, keep=True)
        p.line(LILAC, 4)


def typing():
    """The text field of popups without a scene file."""
    with Picture("csd_resources/ui/popup/textinput_bg.png", 400, 70) as p:
        p.rounded(2, 2, 396, 66, 16)
        p.fill(INK, 0.8, keep=True)
        p.line(GOLD, 3)


def draw():
    typing()
    buttons()
    samples()
    rankings()
    ring("profilepic_bg_v3", rgb("f6f1ff"), rgb("9b90bd"), 9, INK)
    ring("profilepic_bg_yellow_v3", rgb("fff2a8"), GOLD, 18, rgb("6b3a08"))
    # The empty checkbox. It has the size of the tick, since a scene file scales both equally.
    with Picture("csd_resources/ui/social/no_tick.png", 76, 76):
        pass
    with Picture("misc/tick_mark2.png", 76, 76) as p:
        p.circle(38, 38, 34)
        p.fade(lighter(GREEN, 0.15), GREEN_DARK, 4, 72, keep=True)
        p.line(CREAM, 5)
        p.c.move_to(22, 39)
        p.c.line_to(34, 51)
        p.c.line_to(55, 27)
        p.line(CREAM, 9)
