"""What surrounds the pictures, names and looks of players in their profiles and lists."""

from avatars import ring
from style import *


def draw():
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
