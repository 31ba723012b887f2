"""The mini games and their event: pictures of the event's package, and those packaged with the app."""

import cards
import tiles
from style import *

EVENT = "../backend/content/files/mini_game_event/"
FOLDER = "csd_resources/feature_mini_games/"
COMMON = FOLDER + "common/images/"
TEAL = rgb("1f8f9c")
W, H = 1500, 608


def key(p, x, y, size, color=GOLD):
    """Draws a diagonal key with its ring at the upper left."""
    p.c.save()
    p.c.translate(x, y)
    p.c.scale(size / 100, size / 100)
    p.c.rotate(math.radians(45))
    for ink in (True, False):
        p.c.new_path()
        p.circle(-22, 0, 21)
        p.rounded(-4, -6, 52, 12, 4)
        p.rounded(24, 0, 8, 18, 2)
        p.rounded(38, 0, 8, 22, 2)
        if ink:
            p.c.set_line_join(cairo.LINE_JOIN_ROUND)
            p.line(INK, 8)
        else:
            p.fade(lighter(color, 0.45), AMBER, -22, 22)
    p.circle(-22, 0, 9)
    p.fill(INK)
    p.c.restore()


def point(p, x, y, r):
    """A trophy point: a star on a teal medal."""
    p.circle(x, y + r * 0.06, r)
    p.fill(INK)
    p.circle(x, y, r * 0.94)
    p.fade(lighter(TEAL, 0.35), darker(TEAL, 0.3), y - r, y + r, keep=True)
    p.line(GOLD, r * 0.12)
    p.star(x, y, r * 0.62)
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.fade(rgb("fff3c0"), GOLD, y - r * 0.6, y + r * 0.6)


def event_icons():
    with Picture(EVENT + "key.png", 128, 128) as p:
        key(p, 64, 64, 112)
    with Picture(EVENT + "trophy_point.png", 96, 96) as p:
        point(p, 48, 47, 45)
    with Picture(EVENT + "key_holder.png", 160, 160) as p:
        p.circle(80, 82, 76)
        p.fill((0, 0, 0), 0.3)
        p.circle(80, 80, 74)
        p.fade(PLUM, NIGHT, 6, 154, keep=True)
        p.line(LILAC, 4)
    with Picture(EVENT + "close.png", 66, 66) as p:
        p.circle(33, 32, 27)
        p.fade(lighter(RED, 0.2), RED_DARK, 5, 59, keep=True)
        p.line(CREAM, 3.5)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        for dx in (-1, 1):
            p.c.move_to(33 - 9 * dx, 23)
            p.c.line_to(33 + 9 * dx, 41)
            p.line((1, 1, 1), 6.5)
    # The usual card back, in the event's colour.
    cards.back(EVENT + "card_back.png", TEAL, darker(TEAL, 0.45))


def event_grounds():
    with Picture(EVENT + "tile.png", 220, 320) as p:
        x, y, w, h, r = 8, 6, 204, 302, 26
        p.shadow(x, y, w, h, r, 7)
        p.rounded(x, y, w, h, r)
        p.fade(lighter(TEAL, 0.2), darker(TEAL, 0.55), y, y + h)
        p.c.save()
        p.rounded(x, y, w, h, r)
        p.c.clip()
        for i in range(14):
            a = i * math.pi / 7
            p.polygon([(110, 118), (110 + math.cos(a) * 300, 118 + math.sin(a) * 300),
                       (110 + math.cos(a + 0.22) * 300, 118 + math.sin(a + 0.22) * 300)])
            p.fill((1, 1, 1), 0.07)
        p.glow(110, 118, 105, (1, 1, 1), 0.35)
        p.c.rectangle(0, 192, 220, 130)
        p.fade(darker(TEAL, 0.6), darker(TEAL, 0.8), 192, 310, alpha=0.94)
        p.c.rectangle(0, 190, 220, 3)
        p.fill(lighter(TEAL, 0.45))
        p.c.restore()
        tiles.rim(p, TEAL)
    # These are blurred, so half of their size is enough.
    with Picture(EVENT + "ground.png", W // 2, H // 2) as p:
        p.c.rectangle(0, 0, W, H)
        p.fade(rgb("1c5b6e"), rgb("151033"), 0, H / 2)
    with Picture(EVENT + "lights.png", W // 2, H // 2) as p:
        for i in range(18):
            a = i * math.pi / 9
            p.polygon([(205, 150), (205 + math.cos(a) * 800, 150 + math.sin(a) * 800),
                       (205 + math.cos(a + 0.16) * 800, 150 + math.sin(a + 0.16) * 800)])
            p.fill((1, 1, 1), 0.045)
        p.glow(205, 140, 170, rgb("9ff0ff"), 0.4)
    with Picture(EVENT + "podium.png", 320, 96) as p:
        for y, r, color in ((58, 150, darker(WOOD, 0.3)), (44, 150, WOOD), (36, 118, darker(GOLD, 0.25)),
                            (26, 118, lighter(GOLD, 0.2))):
            p.c.save()
            p.c.translate(160, y)
            p.c.scale(1, 0.2)
            p.circle(0, 0, r)
            p.c.restore()
            p.fill(color)
    with Picture(EVENT + "trophy_glow.png", 300, 300) as p:
        p.glow(150, 150, 148, rgb("fff0b8"), 0.75, 0.1)
    with Picture(EVENT + "holder.png", 520, 420) as p:
        p.panel(10, 6, 500, 398, 30, rim_width=4)
    with Picture(EVENT + "holder_shadow.png", 140, 116) as p:
        for i in range(14):
            p.rounded(2 + i * 1.2, 2 + i * 1.2, 136 - i * 2.4, 112 - i * 2.4, 20)
            p.fill((0, 0, 0), 0.05)


def keys_and_bars():
    # A ring that fills up. The code scales it to 1.8 times this size.
    with Picture(COMMON + "key_icon_progress_fill.png", 64, 64) as p:
        p.circle(32, 32, 27.5)
        p.line(GREEN, 7)
        p.circle(32, 32, 29.5)
        p.line(lighter(GREEN, 0.5), 1.5, 0.8)
    with Picture(COMMON + "key_ring.png", 116, 116) as p:
        p.circle(58, 58, 49.5)
        p.line(INK, 14, 0.7)
    with Picture(COMMON + "info.png", 60, 60) as p:
        p.circle(30, 29, 25)
        p.fade(lighter(BLUE, 0.2), BLUE_DARK, 4, 54, keep=True)
        p.line(CREAM, 3)
        p.text("i", 30, 29, 36, (1, 1, 1), TITLE)
    with Picture(COMMON + "plate.png", 60, 60) as p:
        p.rounded(1, 1, 58, 58, 16)
        p.fill(INK, 0.62)
    with Picture(COMMON + "bubble.png", 80, 80) as p:
        p.rounded(2, 2, 76, 76, 18)
        p.fade(mix(PLUM, LILAC, 0.2), NIGHT, 2, 78, keep=True)
        p.line(GOLD, 3)


def games():
    for name, top, bottom in (("poker_blitz_game", "2a6f63", "10223a"), ("match_cards_game", "6b3f8f", "1d1238"),
                              ("best_five_cards_game", "2c5f9e", "11173a")):
        with Picture(f"{FOLDER}{name}/images/ground.jpg", W // 2, H // 2) as p:
            p.c.rectangle(0, 0, W, H)
            p.fade(rgb(top), rgb(bottom), 0, H / 2)
            p.glow(W / 4, H / 5, 330, (1, 1, 1), 0.16)
    images = FOLDER + "poker_blitz_game/images/"
    for name, color in (("on", GOLD), ("off", GREY_DARK)):
        with Picture(f"{images}bulb_{name}.png", 44, 44) as p:
            if name == "on":
                p.glow(22, 22, 22, color, 0.7)
            p.circle(22, 22, 12)
            p.fade(lighter(color, 0.5), color, 10, 34, keep=True)
            p.line(INK, 2.5)
    for name, color in (("green", GREEN), ("red", RED)):
        with Picture(f"{images}glow_{name}.png", 80, 80) as p:
            for i in range(10):
                p.rounded(10 - i, 10 - i, 60 + 2 * i, 60 + 2 * i, 14 + i)
                p.line(color, 3, 0.5 - i * 0.05)
            p.rounded(11, 11, 58, 58, 13)
            p.fill(color, 0.3, keep=True)
            p.line(lighter(color, 0.3), 4)
    with Picture(images + "hand_ground.png", 80, 80) as p:
        p.rounded(10, 10, 60, 60, 14)
        p.fill((1, 1, 1), 0.14, keep=True)
        p.line((1, 1, 1), 2.5, 0.55)
    with Picture(images + "clock.png", 132, 132) as p:
        p.circle(66, 68, 60)
        p.fill((0, 0, 0), 0.3)
        p.circle(66, 66, 58)
        p.fade(PLUM, NIGHT, 8, 124, keep=True)
        p.line(CREAM, 6)
    with Picture(images + "clock_glow.png", 160, 160) as p:
        for i in range(60):
            p.c.new_path()
            p.c.arc(80, 80, 68, i * 0.085, i * 0.085 + 0.1)
            p.line((1, 1, 1), 10, 0.05 + 0.95 * i / 59)
    with Picture(images + "reward.png", 60, 40) as p:
        p.rounded(1, 1, 58, 38, 10)
        p.fill(INK, 0.6, keep=True)
        p.line((1, 1, 1), 1.5, 0.25)
    with Picture(images + "reward_won.png", 60, 40) as p:
        p.rounded(1, 1, 58, 38, 10)
        p.fade(lighter(GREEN, 0.1), GREEN_DARK, 0, 40, keep=True)
        p.line(GOLD, 2.5)


def draw():
    event_icons()
    event_grounds()
    keys_and_bars()
    games()
