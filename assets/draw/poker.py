"""The poker table: buttons, the strength and name of the player's hand, and the plates with names and amounts. Drawn
at twice their size."""

from style import *

FOLDER = "csd_resources/ui/poker/"
COMMON = "csd_resources/ui/common/"

# Each action has its own colour, on its button as well as on the label over a player's picture.
ACTIONS = (("fold", RED), ("check", BLUE), ("call", BLUE), ("raise", GREEN), ("confirm", GREEN), ("allin", rgb("8a3fb8")))


def dealer_badge():
    with Picture("score_board_layer/dealer_icon_v2.png", 160, 160) as p:
        p.circle(80, 86, 70)
        p.fill((0, 0, 0), 0.4)
        p.circle(80, 78, 70)
        p.fade((1, 1, 1), rgb("d9d2e8"), 8, 148, keep=True)
        p.line(INK, 9)
        p.circle(80, 78, 58)
        p.line(AMBER, 7)
        p.text("D", 80, 80, 104, INK, TITLE)


def actions():
    for name, color in ACTIONS:
        with Picture(f"{FOLDER}button_{name}.png", 276, 132) as p:
            p.shadow(6, 6, 264, 112, 30, 5)
            p.button(4, 4, 268, 120, color, 30)
    # The checkbox for an action that is chosen before the player's turn.
    with Picture(f"{FOLDER}choice.png", 276, 116) as p:
        p.rounded(5, 5, 266, 104, 28)
        p.fade(rgb("3d3562"), NIGHT, 5, 109, keep=True, alpha=0.95)
        p.line(LILAC, 4)
        p.rounded(22, 32, 50, 50, 12)
        p.fill(INK, 1, keep=True)
        p.line(CREAM, 4.5)
    with Picture(f"{FOLDER}choice_ticked.png", 276, 116) as p:
        p.rounded(5, 5, 266, 104, 28)
        p.line(GOLD, 7)
        p.rounded(22, 32, 50, 50, 12)
        p.fill(GOLD, 1, keep=True)
        p.line(CREAM, 4.5)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.c.move_to(33, 57)
        p.c.line_to(44, 69)
        p.c.line_to(62, 44)
        p.line(INK, 9)


def raise_panel():
    with Picture(f"{FOLDER}panel.png", 120, 120) as p:
        p.panel(5, 3, 110, 110, 24, top=PLUM, bottom=NIGHT)
    # The slider is shown upright, but drawn horizontally. Its left end is the lower one.
    for name, top, bottom in (("slider_bar", INK, rgb("0d0a1c")), ("slider_bar_filled", GOLD, AMBER)):
        with Picture(f"{FOLDER}{name}.png", 60, 20) as p:
            p.rounded(1, 1, 58, 18, 9)
            p.fade(top, bottom, 0, 20, keep=True)
            p.line(CREAM, 1.5, 0.6)
    with Picture(f"{FOLDER}slider_ball.png", 64, 64) as p:
        p.coin(32, 31, 29)
    # Both point at the slider from their side.
    with Picture(f"{FOLDER}raise_choice.png", 280, 104) as p:
        p.c.new_sub_path()
        for x, y in ((8, 8), (238, 8), (274, 50), (238, 92), (8, 92)):
            p.c.line_to(x, y)
        p.c.close_path()
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(ON_BUTTONS[GREEN], 0.1), GREEN_DARK, 8, 92, keep=True)
        p.line(lighter(GREEN, 0.6), 5)
    with Picture(f"{FOLDER}raise_marker.png", 250, 88) as p:
        p.polygon([(6, 44), (36, 7), (244, 7), (244, 81), (36, 81)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(GOLD, 0.35), GOLD, 7, 81, keep=True)
        p.line(INK, 5)


RANKINGS = (
    ("royalflush", "Royal Flush", rgb("ff7a4a")),
    ("straightflush", "Straight Flush", rgb("ff5d8f")),
    ("fourofakind", "Four of a kind", rgb("c46bff")),
    ("fullhouse", "Full House", rgb("8f7bff")),
    ("flush", "Flush", rgb("4aa8ff")),
    ("straight", "Straight", rgb("35c9c9")),
    ("threeofakind", "Three of a kind", rgb("4fd07a")),
    ("twopairs", "Two Pair", rgb("b5d94a")),
    ("pair", "Pair", GOLD),
    ("highcard", "High Card", rgb("cfc8e6")),
)


@in_each_language
def rankings():
    """During the hand, only these plates tell players which hand they have."""
    for name, hand, color in RANKINGS:
        with Picture(f"{FOLDER}hand_ranking/{name}.png", 284, 92) as p:
            p.rounded(4, 4, 276, 84, 26)
            p.fill(INK, 0.9, keep=True)
            p.line(color, 5)
            lines = in_lines(say(hand).upper(), 9)
            size = 50 if len(lines) == 1 else 38
            for i, words in enumerate(lines):
                p.text(words, 142, 47 + (i - (len(lines) - 1) / 2) * 36, size, color, TITLE, most=250)


def strength():
    """A ring that closes as the hand gets stronger: from short and red to nearly closed and green."""
    size, r, width = 128, 51, 19
    with Picture(f"{FOLDER}strength_ring_bg.png", size, size) as p:
        p.circle(64, 64, 62)
        p.fill(INK, 0.9)
        p.circle(64, 64, r)
        p.line(rgb("4a4170"), width)
        p.circle(64, 64, 37)
        p.fade(lighter(BLUE, 0.1), BLUE_DARK, 27, 101)
        p.text("i", 64, 65, 56, (1, 1, 1), TITLE)
    with Picture(f"{FOLDER}strength_ring.png", size, size) as p:
        steps = 180
        for i in range(steps):
            share = i / (steps - 1)
            color = mix(RED, GOLD, share * 2) if share < 0.5 else mix(GOLD, GREEN, share * 2 - 1)
            start = -math.pi / 2 + i * 2 * math.pi / steps
            p.c.new_sub_path()
            p.c.arc(64, 64, r, start, start + 2.4 * math.pi / steps)
            p.line(lighter(color, 0.1), width - 4)


def plates():
    for name, top, bottom, rim in (("hand_plate", NIGHT, INK, CREAM), ("hand_plate_winner", rgb("ffe28a"), AMBER, INK)):
        with Picture(f"{FOLDER}{name}.png", 60, 32) as p:
            p.rounded(1.5, 1.5, 57, 29, 14)
            p.fade(top, bottom, 1, 31, keep=True)
            p.line(rim, 2)
    # The dealer's speech bubble.
    with Picture(f"{FOLDER}callout.png", 660, 200) as p:
        p.shadow(14, 10, 632, 170, 60, 8)
        p.rounded(14, 8, 632, 172, 60)
        p.fade(CREAM, rgb("f3dfae"), 8, 180, keep=True)
        p.line(AMBER, 9)
    # The label on the card that decides between equal hands.
    with Picture(f"{FOLDER}kicker.png", 150, 54) as p:
        p.rounded(4, 4, 142, 46, 12)
        p.fade(lighter(RED, 0.1), RED_DARK, 4, 50, keep=True)
        p.line((1, 1, 1), 4)
        p.text("KICKER", 75, 28, 33, (1, 1, 1), BOLD, most=122)
    # Neighbouring rows overlap by 10 units, so there is some space above and below.
    with Picture(f"{FOLDER}overview_row.png", 120, 80) as p:
        p.rounded(2, 8, 116, 64, 14)
        p.fade(rgb("4a3b80"), rgb("33285c"), 8, 72, keep=True)
        p.line(LILAC, 2, 0.7)


def side_menu():
    """The menu that slides in from the left at every table."""
    folder = "csd_resources/ui/table_menu/"
    with Picture(f"{folder}panel.png", 120, 120) as p:
        for i in range(8):
            p.rounded(-30, -30, 140 + i, 180, 20)
            p.fill((0, 0, 0), 0.05)
        p.rounded(-30, -30, 140, 180, 20)
        p.fade(PLUM, NIGHT, 0, 120, keep=True)
        p.line(GOLD, 4)
    with Picture(f"{folder}entry.png", 100, 64) as p:
        p.rounded(2, 2, 96, 60, 16)
        p.fade(lighter(LILAC, 0.05), rgb("4a3b80"), 2, 62, keep=True)
        p.line((1, 1, 1), 1.5, 0.35)
    for name, color, x in (("switch_off", GREY_DARK, 253), ("switch_on", GREEN, 309)):
        with Picture(f"{folder}{name}.png", 352, 124) as p:
            p.rounded(4, 4, 344, 116, 28)
            p.fade(rgb("3d3562"), NIGHT, 4, 120, keep=True)
            p.line(LILAC if color == GREY_DARK else lighter(GREEN, 0.3), 3)
            p.rounded(222, 32, 118, 60, 30)
            p.fade(darker(color, 0.2), color, 32, 92, keep=True)
            p.line((1, 1, 1), 3, 0.6)
            p.circle(x, 62, 24)
            p.fade((1, 1, 1), rgb("d9d2e8"), 38, 86)
    with Picture(f"{folder}icon_exit.png", 80, 80) as p:
        p.rounded(10, 8, 38, 64, 6)
        p.line(CREAM, 7)
        p.c.move_to(30, 40)
        p.c.line_to(58, 40)
        p.line(GOLD, 9)
        p.polygon([(52, 22), (74, 40), (52, 58)])
        p.fill(GOLD)
    with Picture(f"{folder}icon_info.png", 80, 80) as p:
        p.circle(40, 40, 32)
        p.fade(lighter(BLUE, 0.2), BLUE_DARK, 8, 72, keep=True)
        p.line(CREAM, 5)
        p.text("i", 40, 41, 50, (1, 1, 1), TITLE)
    with Picture(f"{folder}icon_ranking.png", 80, 80) as p:
        for i, (x, turn) in enumerate(((28, -0.2), (50, 0.2))):
            p.c.save()
            p.c.translate(x, 42)
            p.c.rotate(turn)
            p.rounded(-19, -28, 38, 56, 6)
            p.fill(CREAM, keep=True)
            p.line(INK, 3)
            p.suit("hs"[i], 0, 0, 26)
            p.c.restore()
    with Picture(f"{folder}icon_friends.png", 80, 80) as p:
        for x, y, size, color in ((56, 40, 0.8, LILAC), (30, 42, 1, GOLD)):
            p.circle(x, y - 16 * size, 13 * size)
            p.fill(color, keep=True)
            p.line(INK, 3)
            p.rounded(x - 22 * size, y + 2 * size, 44 * size, 40 * size, 18 * size)
            p.fill(color, keep=True)
            p.line(INK, 3)
    with Picture(f"{folder}notification.png", 56, 56) as p:
        p.circle(28, 28, 24)
        p.fill(RED, keep=True)
        p.line((1, 1, 1), 5)
        p.text("!", 28, 28, 36, (1, 1, 1), TITLE)


def draw():
    side_menu()
    dealer_badge()
    actions()
    raise_panel()
    rankings()
    strength()
    plates()
