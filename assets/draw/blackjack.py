"""The Blackjack table: its top, the betting chips, the labels for players' actions, the insurance stamp and the tab
of the rules. Texts are in the scene files, so that they can be translated."""

import tables
from style import *

FOLDER = "csd_resources/ui/blackjack_v2/"
W, H = 1351, 608


def table_shape(p, inset, down=0):
    """Draws the table's outline: straight at the dealer's side, round at the players'."""
    p.c.new_sub_path()
    left, right, top = 96 + inset, W - 96 - inset, 46 + inset + down
    low = 556 - inset + down
    p.c.move_to(left + 30, top)
    p.c.line_to(right - 30, top)
    p.c.curve_to(right + 26, top, right + 4, top + 120, right - 60, top + 250)
    p.c.curve_to(right - 190, low, W / 2 + 180, low, W / 2, low)
    p.c.curve_to(W / 2 - 180, low, left + 190, low, left + 60, top + 250)
    p.c.curve_to(left - 4, top + 120, left - 26, top, left + 30, top)
    p.c.close_path()


FELT = rgb("1d5a78")


def card_place(p, x, y, w, h):
    p.rounded(x - w / 2, y - h / 2, w, h, 12)
    p.fill((0, 0, 0), 0.13, keep=True)
    p.line(mix(GOLD, lighter(FELT, 0.5), 0.55), 2, 0.55)


def table():
    room = rgb("3b2450")
    sharp = tables.SHARP
    with Picture(FOLDER + "table.jpg", int(W * sharp), int(H * sharp)) as p:
        p.c.scale(sharp, sharp)
        # The dealer's side of the table is near the top, so only a little of the wall is visible.
        p.c.save()
        p.c.translate((W - tables.W) / 2, -26)
        p.c.rectangle(0, 0, tables.W, H + 26)
        p.c.clip()
        tables.lounge(p, room)
        p.c.rectangle(0, 0, tables.W, H + 26)
        p.fill(INK, 0.32)
        p.c.restore()
        lamp = (W / 2, 270, 680)
        tables.table_body(p, lambda inset, down: table_shape(p, inset * 0.8, down), FELT, WOOD, 46, 556, lamp)
        # The dealer's place. The players' places are separate pictures, since they change with a split.
        card_place(p, W / 2, 134, 196, 102)


def player_place():
    sharp = tables.SHARP
    # Drawn as large as the player's own place. Those of the others are smaller.
    with Picture(FOLDER + "card_place.png", int(218 * sharp), int(163 * sharp)) as p:
        p.c.scale(sharp, sharp)
        card_place(p, 109, 81.5, 212, 157)


def chips():
    for index, color in enumerate((BLUE, GREEN, RED, rgb("8a3fb8"))):
        with Picture(f"{FOLDER}chip_{index}.png", 160, 160) as p:
            p.shadow(12, 12, 136, 136, 68, 8)
            p.chip(80, 78, 70, color, " ")


CALLOUTS = (("Deal", GREEN), ("Stand", AMBER), ("Hit", BLUE), ("Split", rgb("8a3fb8")), ("Double", GREEN_DARK),
            ("Insure", BLUE_DARK), ("DontInsure", GREY_DARK))


def callouts():
    for name, color in CALLOUTS:
        with Picture(f"{FOLDER}Callout_{name}.png", 340, 116) as p:
            p.shadow(8, 6, 324, 84, 34, 6)
            p.polygon([(150, 84), (190, 84), (164, 112)])
            p.fill(CREAM)
            p.rounded(8, 6, 324, 84, 34)
            p.fade(lighter(color, 0.15), darker(color, 0.12), 6, 90, keep=True)
            p.line(CREAM, 5)


def stamp():
    with Picture("score_board_layer/insurance_stamp.png", 140, 140) as p:
        p.c.scale(0.7, 0.7)
        p.circle(100, 100, 92)
        p.fill(CREAM, 0.94, keep=True)
        p.line(GREEN_DARK, 9)
        p.circle(100, 100, 76)
        p.line(GREEN_DARK, 4)
        p.polygon([(100, 40), (146, 56), (140, 112), (100, 156), (60, 112), (54, 56)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(GREEN, 0.2), GREEN_DARK, 40, 156, keep=True)
        p.line(INK, 4)
        p.c.move_to(78, 98)
        p.c.line_to(95, 116)
        p.c.line_to(124, 78)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.line((1, 1, 1), 12)


def rules_tab():
    for name in ("hud_rules_button", "hud_rules_button_h"):
        with Picture(f"csd_resources/ui/{name}.png", 84, 176) as p:
            p.rounded(-30, 4, 110, 164, 24)
            p.fade(PLUM, NIGHT, 4, 168, keep=True)
            p.line(GOLD, 5)
            if name.endswith("_h"):
                p.c.move_to(50, 56)
                p.c.line_to(24, 86)
                p.c.line_to(50, 116)
                p.c.set_line_cap(cairo.LINE_CAP_ROUND)
                p.c.set_line_join(cairo.LINE_JOIN_ROUND)
                p.line(CREAM, 10)
            else:
                p.text("?", 37, 87, 76, GOLD, TITLE)


def draw():
    table()
    player_place()
    chips()
    callouts()
    stamp()
    rules_tab()
