"""The Chaadar table: the board on which four players place their cards, and the pictures that explain the game."""

import tables
from style import *

FOLDER = "csd_resources/ui/chaadar/"

# The board in units of the screen, as in the game's layout: 8 x 5 cells of 67 x 92, with gaps of 12 and 9.
COLUMNS, ROWS = 8, 5
CELL_W, CELL_H = 67.28, 92.22
STEP_X, STEP_Y = 79.28, 101.22
BOARD = rgb("1d5f5c")


def table():
    """The cloth below the board, lit from above, and the table's far edge."""
    cloth = rgb("3b2c78")
    with Picture(f"{FOLDER}table.jpg", 1300, 760) as p:
        p.c.scale(1.25, 1.25)
        p.c.rectangle(0, 0, 1040, 608)
        p.fill(INK)

        def shape(inset, down):
            p.rounded(-70 + inset, -16 + inset + down, 1180 - 2 * inset, 900 - 2 * inset, 150)

        tables.table_body(p, shape, cloth, WOOD, -16, 608, (478, 270, 900))
        # The board's shadow.
        with p.soft(30):
            p.rounded(206, 80, 544, 486, 20)
            p.fill((0, 0, 0), 0.7)


def board():
    width, height = 634, 507
    with Picture(f"{FOLDER}match3_bg.jpg", width, height) as p:
        p.c.rectangle(0, 0, width, height)
        p.fill(tables.lit(BOARD, 0.5))
        p.c.rectangle(0, 0, width, height)
        tables.pool(p, [(share, tables.lit(BOARD, light), 1) for share, light in ((0, 1.6), (0.45, 1.2), (1, 0.6))],
                    width / 2, height * 0.44, width * 0.66, 0.85)
        cells = [(width / 2 + STEP_X * (column - (COLUMNS - 1) / 2) - CELL_W / 2,
                  height / 2 + STEP_Y * (row - (ROWS - 1) / 2) - CELL_H / 2, "shcd"[(row + column) % 4])
                 for row in range(ROWS) for column in range(COLUMNS)]
        # Places for one card each, sunk into the cloth.
        for x, y, kind in cells:
            p.rounded(x, y, CELL_W, CELL_H, 7)
            p.fill((0, 0, 0), 0.42)
        p.c.save()
        for x, y, _ in cells:
            p.rounded(x, y, CELL_W, CELL_H, 7)
        p.c.clip()
        with p.soft(3.5):
            p.c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
            p.c.rectangle(0, 0, width, height)
            for x, y, _ in cells:
                p.rounded(x + 1, y + 5, CELL_W - 2, CELL_H, 7)
            p.fill((0, 0, 0), 0.75)
        p.c.restore()
        for x, y, kind in cells:
            p.rounded(x, y, CELL_W, CELL_H, 7)
            p.line(lighter(BOARD, 0.42), 1.3, 0.6)
            p.suit(kind, x + CELL_W / 2, y + CELL_H / 2, 24, tables.lit(BOARD, 0.92))
        p.c.rectangle(1.5, 1.5, width - 3, height - 3)
        p.line(mix(GOLD, AMBER, 0.4), 3)


def hand():
    """The tray for the player's own four cards."""
    with Picture(f"{FOLDER}hand_tray.png", 300, 372) as p:
        p.rounded(6, 6, 288, 360, 30)
        p.fade(rgb("3d3170"), rgb("241b47"), 6, 366, keep=True, alpha=0.92)
        p.line(GOLD, 5, 0.9)


def hint():
    with Picture(f"{FOLDER}hint_button.png", 284, 132) as p:
        p.shadow(6, 6, 272, 112, 30, 5)
        p.button(4, 4, 276, 120, BLUE, 30)
        # A lamp.
        x, y = 62, 54
        p.glow(x, y, 46, GOLD, 0.6)
        p.circle(x, y, 26)
        p.fade(rgb("fff3b8"), GOLD, y - 26, y + 26, keep=True)
        p.line(INK, 3)
        for i in range(3):
            p.rounded(x - 12, y + 24 + i * 8, 24, 6, 3)
            p.fill(CREAM if i < 2 else GREY)


def lines():
    """The three kinds of lines in which cards count together."""
    for name, cells, cards in (("across", ((0, 1), (1, 1), (2, 1)), ("7s", "8s", "9s")),
                               ("down", ((1, 0), (1, 1), (1, 2)), ("Kh", "Kc", "Kd")),
                               ("diagonal", ((0, 0), (1, 1), (2, 2)), ("2h", "6h", "Jh"))):
        with Picture(f"{FOLDER}line_{name}.png", 264, 344) as p:
            p.rounded(4, 4, 256, 336, 18)
            p.fade(BOARD, darker(BOARD, 0.35), 4, 340)
            for row in range(3):
                for column in range(3):
                    x, y = 18 + column * 78, 16 + row * 106
                    p.rounded(x, y, 72, 100, 9)
                    p.fill(darker(BOARD, 0.5), 1, keep=True)
                    p.line(lighter(BOARD, 0.35), 2, 0.7)
            for (column, row), card in zip(cells, cards):
                x, y = 18 + column * 78, 16 + row * 106
                p.rounded(x, y, 72, 100, 9)
                p.fade((1, 1, 1), rgb("eee8f6"), y, y + 100, keep=True)
                p.line(GOLD, 7)
                ink = CARD_RED if card[1] in "dh" else CARD_BLACK
                p.text(card[0], x + 36, y + 32, 44, ink, TITLE)
                p.suit(card[1], x + 36, y + 70, 34)


def draw():
    table()
    board()
    hand()
    hint()
    lines()
