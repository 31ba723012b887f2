"""Pictures that only testers see: the background of their panel, and the popup for the admin code, which looks like
a chat."""

from style import *

UI = "csd_resources/ui/"


def draw():
    # The backend's test download replaces the panel's background with one in another colour.
    for folder, color in (("", rgb("2fd84f")), ("../backend/content/files/resources/", rgb("ff8ad0"))):
        with Picture(f"{folder}{UI}poker_bet_button_filled_green.png", 80, 80) as p:
            p.rounded(0, 0, 80, 80, 6)
            p.fill(color)
    with Picture(f"{UI}popup/background_full.jpg", 500, 200) as p:
        p.c.rectangle(0, 0, 500, 200)
        p.fade(PLUM, NIGHT, 0, 200, keep=True)
        p.line(GOLD, 8)
        p.c.rectangle(4, 4, 492, 70)
        p.fade(lighter(PLUM, 0.18), PLUM, 0, 74)
    with Picture("chat/custom_text.png", 430, 72) as p:
        p.rounded(2, 2, 426, 68, 18)
        p.fill(INK, 1, keep=True)
        p.line(LILAC, 2.5)
