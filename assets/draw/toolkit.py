"""The common parts of all screens: popup panels, buttons, toasts, plates, lights and spinners. In pictures that are
stretched, the corners are inside the insets that the code and the scene files use."""

from currencies import pillar
from style import *

UI = "csd_resources/ui/"


def popup_box(p, w, h):
    """A popup's box with a board for the title, which extends beyond the box. The light comes from above."""
    x, y, inner_w, r = 10, 6, w - 20, 30
    p.panel(x, y, inner_w, h - 22, r, top=mix(PLUM, LILAC, 0.16), bottom=darker(NIGHT, 0.1), rim_width=6)
    p.c.save()
    p.rounded(x + 8, y + 8, inner_w - 16, h - 38, r - 8)
    p.c.clip()
    p.c.rectangle(0, 0, w, 72)
    p.fade(mix(LILAC, PLUM, 0.12), mix(LILAC, PLUM, 0.78), y + 8, 72)
    p.c.rectangle(0, 0, w, 40)
    p.fill((1, 1, 1), 0.07)
    p.c.rectangle(0, 76, w, 14)
    shade = cairo.LinearGradient(0, 76, 0, 90)
    shade.add_color_stop_rgba(0, *INK, 0.5)
    shade.add_color_stop_rgba(1, *INK, 0)
    p.c.set_source(shade)
    p.c.fill()
    p.c.rectangle(0, 72, w, 4)
    p.fade(rgb("ffe690"), AMBER, 72, 76)
    p.c.restore()


def popups():
    # The large one is stretched horizontally, since a full-size picture would take long to load.
    for name, w, h in (("background_small", 640, 420), ("background_large", 240, 560)):
        with Picture(f"{UI}popup/{name}.png", w, h) as p:
            popup_box(p, w, h)
    for name, color in (("button", GREEN), ("button_blue", BLUE), ("button_red", RED), ("button_gold", AMBER),
                        ("button_grey", GREY)):
        with Picture(f"{UI}popup/{name}.png", 200, 72) as p:
            p.button(2, 1, 196, 70, color, 20)
    # With 44 units of free space below, so that a hand that points at the centre of the picture doesn't cover the
    # words.
    for name, color in (("button_for_hand", GREEN), ("button_blue_for_hand", BLUE)):
        with Picture(f"{UI}popup/{name}.png", 200, 116) as p:
            p.button(2, 1, 196, 70, color, 20)
    with Picture(f"{UI}popup/close_button.png", 66, 66) as p:
        p.shadow(7, 6, 52, 52, 26, 4, 0.5)
        p.circle(33, 32, 28)
        p.fade((1, 1, 1), rgb("e3cfa6"), 4, 60)
        p.circle(33, 32, 24)
        p.fade(lighter(RED, 0.25), RED_DARK, 8, 56)
        p.c.save()
        p.circle(33, 32, 22)
        p.c.clip()
        p.c.rectangle(0, 0, 66, 30)
        p.fill((1, 1, 1), 0.14)
        p.c.restore()
        for dx in (-1, 1):
            p.c.move_to(33 - 9 * dx, 23)
            p.c.line_to(33 + 9 * dx, 41)
            p.c.set_line_cap(cairo.LINE_CAP_ROUND)
            p.line((1, 1, 1), 6.5)
    with Picture(f"{UI}popup/scroll_bg.png", 80, 80) as p:
        p.rounded(1, 1, 78, 78, 16)
        p.fill((1, 1, 1))


def plates():
    with Picture("score_board_layer/bet_amount_boundary2.png", 86, 30) as p:
        p.rounded(1, 1, 84, 28, 14)
        p.fill(rgb("0d0a1a"), 0.82)
    with Picture("score_board_layer/win_loose_status_bg.png", 100, 40) as p:
        p.rounded(1.5, 1.5, 97, 37, 17)
        p.fill((1, 1, 1), 1, keep=True)
        p.line(INK, 2, 0.4)
    # The opaque plate below a player's picture. It's as high as on the screen, since only its upper part is stretched.
    with Picture(f"{UI}common/tile_italic_black_filled_white_boundary.png", 152, 60) as p:
        with p.soft(3):
            p.rounded(4, 7, 144, 48, 17)
            p.fill((0, 0, 0), 0.7)
        p.rounded(4, 4, 144, 48, 17)
        p.fade(rgb("3a2d66"), rgb("140f26"), 4, 52, keep=True)
        p.line(rgb("b9a8ea"), 2)
        p.rounded(6.5, 6.5, 139, 20, 14)
        p.fade((1, 1, 1), (1, 1, 1), 6, 27, alpha=0.07)
    with Picture(f"{UI}common/tile_black_depth.png", 60, 60) as p:
        p.rounded(1, 1, 58, 58, 14)
        p.fade(NIGHT, INK, 0, 60, keep=True, alpha=0.92)
        p.line((1, 1, 1), 1.5, 0.25)
    # A quick reply. Drawn in grey, since the code tints it bright green.
    with Picture(f"{UI}button_only_boundary.png", 50, 50) as p:
        p.rounded(2, 4, 46, 45, 14)
        p.fill((0, 0, 0), 0.5)
        p.rounded(2, 2, 46, 44, 14)
        p.fade((0.56, 0.56, 0.56), (0.36, 0.36, 0.36), 2, 46, keep=True)
        p.line((0.78, 0.78, 0.78), 1.5)


def toasts():
    # The picture is stretched at its central pixel. It's as dark as the shadow of the text on it.
    with Picture("ui/toast_bg_2.png", 25, 25) as p:
        p.rounded(1.5, 1.5, 22, 22, 10)
        p.fill(rgb("07050e"), 0.95, keep=True)
        p.line(GOLD, 2)
    for name, w, h, color in (("ui/midtop_toast_bg", 560, 56, NIGHT),
                              (UI + "common/toast_bg3", 204, 78, PLUM)):
        with Picture(f"{name}.png", w, h) as p:
            p.rounded(3, 3, w - 6, h - 8, min(28, h / 2 - 4))
            p.fade(lighter(color, 0.1), darker(color, 0.3), 0, h, keep=True, alpha=0.94)
            p.line(GOLD, 2.5)
    # The background of light text at a table, which fades out on all sides.
    for name in (UI + "hud/white_ribbon", UI + "common/white_ribbon"):
        with Picture(f"{name}.png", 150, 40) as p:
            across, down = cairo.LinearGradient(0, 0, 150, 0), cairo.LinearGradient(0, 0, 0, 40)
            for at, level in ((0, 0), (0.25, 0.6), (0.45, 1), (0.55, 1), (0.75, 0.6), (1, 0)):
                across.add_color_stop_rgba(at, 1, 1, 1, level)
            for at, level in ((0, 0), (0.28, 1), (0.72, 1), (1, 0)):
                down.add_color_stop_rgba(at, 1, 1, 1, level)
            p.c.set_source(across)
            p.c.mask(down)
    # A strip along the upper edge of the screen, which darkens what is behind its text and has no visible lower edge. It
    # fades out above the names of the players at the top of a table.
    with Picture(f"{UI}common/fill_white_semitransparent.png", 50, 50) as p:
        g = cairo.LinearGradient(0, 0, 0, 50)
        for at, level in ((0, 0.75), (0.5, 0.68), (0.62, 0.4), (0.72, 0), (1, 0)):
            g.add_color_stop_rgba(at, 1, 1, 1, level)
        p.c.rectangle(0, 0, 50, 50)
        p.c.set_source(g)
        p.c.fill()
    with Picture(f"{UI}common/fill_white.png", 16, 16) as p:
        p.c.rectangle(0, 0, 16, 16)
        p.fill((1, 1, 1))
    for name in ("fill_transperant", "fill_transparent"):
        with Picture(f"{UI}common/{name}.png", 16, 16):
            pass


def lights():
    with Picture(f"{UI}common/circle_fill.png", 128, 128) as p:
        p.circle(64, 64, 63)
        p.fill((1, 1, 1))
    with Picture(f"{UI}rounded_shine.png", 256, 256) as p:
        p.glow(128, 128, 128, (1, 1, 1), 0.75, 0.1)
        for i in range(16):
            a = i * math.pi / 8
            r = 124 if i % 2 == 0 else 96
            p.polygon([(128, 128), (128 + math.cos(a - 0.06) * r, 128 + math.sin(a - 0.06) * r),
                       (128 + math.cos(a + 0.06) * r, 128 + math.sin(a + 0.06) * r)])
            g = cairo.RadialGradient(128, 128, 10, 128, 128, r)
            g.add_color_stop_rgba(0, 1, 1, 1, 0.5)
            g.add_color_stop_rgba(1, 1, 1, 1, 0)
            p.c.set_source(g)
            p.c.fill()
    with Picture(f"{UI}common/after_blast_spot.png", 160, 160) as p:
        p.glow(80, 80, 78, rgb("ffb45a"), 0.8)
        p.glow(80, 80, 40, (1, 1, 1), 0.8)
    with Picture(f"{UI}common/glare.png", 220, 340) as p:
        g = cairo.LinearGradient(0, 0, 220, 60)
        for at, level in ((0, 0), (0.4, 0), (0.5, 0.75), (0.6, 0), (1, 0)):
            g.add_color_stop_rgba(at, 1, 1, 1, level)
        # The upper and lower edges are soft. Otherwise the rectangle would be visible in gaps.
        edge = cairo.LinearGradient(0, 0, 0, 340)
        for at, level in ((0, 0), (0.25, 1), (0.75, 1), (1, 0)):
            edge.add_color_stop_rgba(at, 1, 1, 1, level)
        p.c.set_source(g)
        p.c.mask(edge)
    for name, size in (("spinner2", 96), ("spinner", 96)):
        with Picture(f"{UI}{name}.png", size, size) as p:
            p.c.set_line_cap(cairo.LINE_CAP_ROUND)
            for i in range(60):
                p.c.new_path()
                p.c.arc(size / 2, size / 2, size / 2 - 8, i * 0.085, i * 0.085 + 0.1)
                p.line((1, 1, 1), 9, 0.04 + 0.96 * i / 59)


def signs():
    # An arrow for the right side of what it points at. The code rotates it for the other sides.
    with Picture(f"{UI}arrow.png", 110, 90) as p:
        p.polygon([(104, 30), (104, 60), (54, 60), (54, 84), (8, 45), (54, 6), (54, 30)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(rgb("ffe07a"), AMBER, 6, 84, keep=True)
        p.line(INK, 5)
    with Picture("timer/circle.png", 128, 128) as p:
        p.circle(64, 64, 60)
        p.fill(INK, 0.6, keep=True)
        p.line(CREAM, 5)
    with Picture("timer/circle_slice.png", 128, 128) as p:
        p.c.move_to(64, 64)
        p.c.arc(64, 64, 56, -math.pi / 2, -math.pi / 2 + 0.12)
        p.c.close_path()
        p.fill(GOLD)
    with Picture(f"{UI}common/album_lock_photo.png", 120, 120) as p:
        p.rounded(4, 4, 112, 112, 18)
        p.fade(PLUM, NIGHT, 0, 120, keep=True)
        p.line(LILAC, 3)
        p.circle(60, 48, 17)
        p.line(CREAM, 9)
        p.rounded(34, 50, 52, 42, 8)
        p.fill(GOLD)
        p.circle(60, 68, 6)
        p.fill(INK)
    for name, color in (("normal", BLUE), ("pressed", BLUE_DARK), ("disabled", GREY)):
        with Picture(f"ui/backtotop{name}.png", 200, 64) as p:
            p.button(2, 1, 196, 62, color, 18)
    with Picture("ui/pieces/blast_fire.png", 256, 64) as p:
        for i in range(24):
            t = i / 23
            p.glow(24 + t * 190, 32 + math.sin(i * 1.9) * 6, 30 - 16 * t, mix(rgb("fff3b0"), rgb("ff5a1f"), t), 0.5)
    with Picture("ui/pieces/bomb_stencil.png", 128, 128) as p:
        p.c.rectangle(0, 0, 128, 128)
        p.fill((1, 1, 1))
    with Picture("misc/tick_mark.png", 64, 64) as p:
        p.circle(32, 32, 30)
        p.fill(GREEN)
        p.c.move_to(17, 33)
        p.c.line_to(28, 44)
        p.c.line_to(47, 21)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.line((1, 1, 1), 8)


def thumb(p, color):
    """A hand with its thumb up, 100 x 100."""
    p.rounded(14, 46, 20, 42, 5)
    p.fill(darker(color, 0.25))
    p.c.move_to(38, 50)
    p.c.curve_to(52, 42, 50, 24, 52, 12)
    p.c.curve_to(66, 8, 70, 26, 62, 42)
    p.c.line_to(84, 42)
    p.c.curve_to(96, 44, 94, 58, 88, 60)
    p.c.curve_to(92, 66, 88, 74, 84, 74)
    p.c.curve_to(86, 82, 80, 88, 72, 88)
    p.c.line_to(38, 86)
    p.c.close_path()
    p.fill(color)


def likes():
    for name, color in (("like_button", CREAM), ("like_button2", GOLD)):
        with Picture(f"{UI}social/{name}.png", 100, 100) as p:
            thumb(p, color)


def money():
    with Picture("ui/golden_coin.png", 64, 64) as p:
        p.coin(32, 31, 30)
    with Picture("ui/chip_0_flyanim.png", 48, 48) as p:
        p.coin(24, 23, 22)
    for name, piles in (("coin_pile2", (3, 6, 4)), ("coin_pile3", (4, 7, 5, 2))):
        with Picture(f"{UI}common/{name}.png", 50 * len(piles) + 30, 120) as p:
            for column, count in enumerate(piles):
                pillar(p, 40 + column * 48, 98, 28, count)
    icons = UI + "single_currency_icons/"
    with Picture(icons + "poker_chip.png", 80, 80) as p:
        p.coin(40, 39, 36)
    with Picture(icons + "gem.png", 80, 80) as p:
        p.gem(40, 36, 34)
    with Picture(icons + "xp.png", 80, 80) as p:
        p.star(40, 42, 38)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(rgb("9be37a"), GREEN_DARK, 4, 78, keep=True)
        p.line(CREAM, 3)
        p.text("XP", 40, 43, 24, (1, 1, 1), outline=2)
    with Picture(icons + "fp.png", 80, 80) as p:
        p.polygon([(12, 10), (68, 10), (64, 48), (40, 74), (16, 48)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(LILAC, 0.3), PLUM, 8, 76, keep=True)
        p.line(GOLD, 4)
        p.star(40, 36, 19)
        p.fill(GOLD)


def draw():
    popups()
    plates()
    toasts()
    lights()
    signs()
    likes()
    money()
