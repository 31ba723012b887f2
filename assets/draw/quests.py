"""The quests: tiles for daily and weekly quests, an icon for each kind of quest, and the banner that shows progress."""

import lobby
import tiles
from style import *

FOLDER = "csd_resources/feature_quest/images/"
W, H = 246, 440
ICON = 112

# Each duration has a colour of its own.
COLORS = {"daily": rgb("7a4fc0"), "weekly": rgb("1f8a8a")}


def tile_grounds():
    """Drawn at twice their size."""
    for name, color in COLORS.items():
        with Picture(f"{FOLDER}active_tile_bg_{name}.png", W * 2, H * 2) as p:
            p.c.scale(2, 2)
            p.rounded(3, 3, W - 6, H - 6, 24)
            p.fade(mix(color, PLUM, 0.25), darker(color, 0.68), 0, H, keep=True)
            p.line(lighter(color, 0.25), 4)
            p.c.save()
            p.rounded(5, 5, W - 10, H - 10, 22)
            p.c.clip()
            p.glow(W / 2, 130, 130, lighter(color, 0.5), 0.45)
            p.c.restore()
        with Picture(f"{FOLDER}active_tile_header_{name}.png", W * 2, 120) as p:
            p.c.scale(2, 2)
            p.c.save()
            p.rounded(5, 5, W - 10, 90, 21)
            p.c.clip()
            p.c.rectangle(0, 0, W, 60)
            p.fade(lighter(color, 0.18), darker(color, 0.25), 0, 60)
            p.c.rectangle(0, 56, W, 4)
            p.fill(GOLD)
            p.c.restore()
    with Picture(f"{FOLDER}purchase_tile_bg.png", W * 2, H * 2) as p:
        p.c.scale(2, 2)
        p.rounded(3, 3, W - 6, H - 6, 24)
        p.fade(rgb("3f7fd0"), rgb("142a5a"), 0, H, keep=True)
        p.line(GOLD, 4)
        p.glow(W / 2, 170, 130, (1, 1, 1), 0.3)
    # The frame of a tile whose reward can be collected.
    with Picture(f"{FOLDER}tile_frame.png", 120, 120) as p:
        for i in range(6):
            p.rounded(8 - i, 8 - i, 104 + 2 * i, 104 + 2 * i, 24 + i)
            p.line(GOLD, 3, 0.5 - i * 0.08)
        p.rounded(10, 10, 100, 100, 22)
        p.line(GOLD, 6)
        p.rounded(10, 10, 100, 100, 22)
        p.line(rgb("fff0b8"), 2)


def bars():
    with Picture(f"{FOLDER}bar_back.png", 60, 26) as p:
        p.rounded(1, 1, 58, 24, 12)
        p.fill(INK, 0.8, keep=True)
        p.line((1, 1, 1), 1.5, 0.35)
    with Picture(f"{FOLDER}bar_fill.png", 60, 26) as p:
        p.rounded(3, 3, 54, 20, 10)
        p.fade(lighter(GREEN, 0.3), GREEN_DARK, 2, 24)
    with Picture(f"{FOLDER}clock.png", 44, 44) as p:
        p.circle(22, 22, 18)
        p.fill(CREAM, keep=True)
        p.line(GREY_DARK, 4)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.move_to(22, 12)
        p.c.line_to(22, 22)
        p.c.line_to(29, 26)
        p.line(INK, 3.5)
    with Picture(f"{FOLDER}banner.png", 120, 55) as p:
        p.panel(5, 1, 110, 50, 18, rim_width=2)


def bubble(p):
    p.c.save()
    p.rounded(12, 18, 88, 58, 22)
    p.fill(CREAM)
    p.polygon([(34, 70), (62, 70), (30, 96)])
    p.fill(CREAM)
    p.c.restore()
    for x in (36, 56, 76):
        p.circle(x, 47, 7)
        p.fill(LILAC)


def arrow_up(p, x, y, color):
    p.polygon([(x, y - 24), (x + 22, y), (x + 9, y), (x + 9, y + 22), (x - 9, y + 22), (x - 9, y), (x - 22, y)])
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.fill(color, keep=True)
    p.line(INK, 3)


def raised(p):
    for i in range(4):
        p.chip(40, 82 - i * 11, 27, BLUE if i % 2 else RED)
    arrow_up(p, 83, 46, GREEN)


def all_in(p):
    for x, y, count, color in ((26, 66, 3, BLUE), (86, 66, 3, GREEN), (56, 84, 6, RED)):
        for i in range(count):
            p.chip(x, y - i * 10, 24, color)


def called(p):
    p.chip(48, 62, 38, BLUE)
    p.circle(84, 80, 22)
    p.fill(GREEN_DARK, keep=True)
    p.line(CREAM, 3)
    p.c.set_line_cap(cairo.LINE_CAP_ROUND)
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.c.move_to(74, 81)
    p.c.line_to(82, 89)
    p.c.line_to(95, 72)
    p.line((1, 1, 1), 6)


def present(p):
    lobby.gift(p, 48, 62, 38)
    p.suit("h", 88, 34, 34, RED)


def league(p):
    p.star(56, 58, 50, 5, 0.48)
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.fade(rgb("ffe28a"), AMBER, 8, 100, keep=True)
    p.line(INK, 4)


def lobby_sign(sign, size=38):
    return lambda p: sign(p, ICON / 2, ICON / 2, size)


def emblem(draw_on, size=0.62):
    """Returns a function that draws the emblem of a game's lobby tile as an icon."""
    def small(p):
        p.c.save()
        p.c.translate(ICON / 2, ICON / 2)
        p.c.scale(size, size)
        p.c.translate(-110, -134)
        draw_on(p)
        p.c.restore()
    return small


ICONS = {
    "poker_online": emblem(tiles.poker, 0.54),
    "trellano": emblem(tiles.offline_poker),
    "black_jack": emblem(tiles.blackjack),
    "chaadar": emblem(tiles.chaadar),
    "sit_n_go": emblem(tiles.tournament),
    "saga_map": emblem(tiles.world),
    "world_tour": emblem(tiles.world),
    "refer_and_win": lobby_sign(lobby.invitation),
    "spin_and_win": emblem(tiles.wheel, 0.56),
    "shop": lobby_sign(lobby.cart),
    "fame_league": league,
    "secret_gift": lobby_sign(lobby.gift),
    "daily_bonus": lobby_sign(lobby.calendar),
    "add_friend": lobby_sign(lobby.friends),
    "chat": bubble,
    "send_gift": present,
    "raise": raised,
    "all_in": all_in,
    "call": called,
    "unknown": emblem(tiles.teen_patti),
}


def icons():
    """Drawn at twice their size."""
    for name, draw_on in ICONS.items():
        with Picture(f"{FOLDER}tile_icon_{name}.png", ICON * 2, ICON * 2) as p:
            p.c.scale(2, 2)
            draw_on(p)


def draw():
    tile_grounds()
    bars()
    icons()
