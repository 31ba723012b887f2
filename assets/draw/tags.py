"""The labels that appear over the edge of a player's picture and name their last action. Each kind of action has its
own colour."""

from style import *

OUT, PASSIVE, RAISING, ALL_IN, SIDE_SHOW = GREY_DARK, BLUE_DARK, GREEN_DARK, RED, rgb("8a3fb8")
TAGS = (
    ("fold", "Fold", OUT),
    ("check", "Check", PASSIVE),
    ("call", "Call", PASSIVE),
    ("raise_v2", "Raise", RAISING),
    ("allin_v2", "All-In", ALL_IN),
    ("pack", "Pack", OUT),
    ("blind", "Blind", PASSIVE),
    ("double", "Double", RAISING),
    ("chaal", "Chaal", PASSIVE),
    ("sideshow", "Side Show", SIDE_SHOW),
    ("sideshowaccept", "Accept", SIDE_SHOW),
    ("sideshowdecline", "Decline", SIDE_SHOW),
    ("show", "Show", ALL_IN),
)


@in_each_language
def draw():
    for name, words, color in TAGS:
        with Picture(f"csd_resources/ui/betaction_tags/bet_action_tag_{name}.png", 124, 46) as p:
            p.shadow(4, 3, 116, 37, 18, 4)
            p.rounded(4, 3, 116, 37, 18)
            p.fade(lighter(color, 0.15), darker(color, 0.1), 3, 40, keep=True)
            p.line(CREAM, 2.5)
            p.text(say(words).upper(), 62, 22, 27, (1, 1, 1), BOLD, most=98)
