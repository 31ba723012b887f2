"""The labels that pop up over the edge of a player's picture and say what he did. One colour for each kind of action."""

from style import *

OUT, PASSIVE, RAISING, ALL_IN, SIDE_SHOW = GREY_DARK, BLUE_DARK, GREEN_DARK, RED, rgb("8a3fb8")
TAGS = (
    ("fold", "FOLD", OUT),
    ("check", "CHECK", PASSIVE),
    ("call", "CALL", PASSIVE),
    ("raise_v2", "RAISE", RAISING),
    ("allin_v2", "ALL-IN", ALL_IN),
    ("pack", "PACK", OUT),
    ("blind", "BLIND", PASSIVE),
    ("double", "DOUBLE", RAISING),
    ("chaal", "CHAAL", PASSIVE),
    ("sideshow", "SIDE SHOW", SIDE_SHOW),
    ("sideshowaccept", "ACCEPT", SIDE_SHOW),
    ("sideshowdecline", "DECLINE", SIDE_SHOW),
    ("show", "SHOW", ALL_IN),
)


def draw():
    for name, words, color in TAGS:
        with Picture(f"csd_resources/ui/betaction_tags/bet_action_tag_{name}.png", 124, 46) as p:
            p.shadow(4, 3, 116, 37, 18, 4)
            p.rounded(4, 3, 116, 37, 18)
            p.fade(lighter(color, 0.15), darker(color, 0.1), 3, 40, keep=True)
            p.line(CREAM, 2.5)
            p.text(words, 62, 22, 27, (1, 1, 1), BOLD, most=98)
