"""The lobby's two bars: plates for the player's balances, and buttons for everything else. The icons are drawn at
twice their size."""

from avatars import HAIRS, SKINS, person
from currencies import ground, pillar
from style import *
from tiles import bulbs, cup, small_card, wheel_face

FOLDER = "csd_resources/ui/lobby/"

# --- Symbols, drawn around (x, y) and extending about s to each side ---


def gear(p, x, y, s, color=CREAM):
    for i in range(8):
        p.c.save()
        p.c.translate(x, y)
        p.c.rotate(i * math.pi / 4)
        p.rounded(-s * 0.19, -s, s * 0.38, s * 0.5, s * 0.08)
        p.fill(color)
        p.c.restore()
    p.circle(x, y, s * 0.72)
    p.fill(color)
    p.circle(x, y, s * 0.3)
    p.fill(darker(LILAC, 0.35))


def envelope(p, x, y, s, color=CREAM):
    p.rounded(x - s, y - s * 0.7, 2 * s, s * 1.4, s * 0.16)
    p.fill(color)
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.c.set_line_cap(cairo.LINE_CAP_ROUND)
    p.c.move_to(x - s * 0.8, y - s * 0.48)
    p.c.line_to(x, y + s * 0.14)
    p.c.line_to(x + s * 0.8, y - s * 0.48)
    p.line(darker(LILAC, 0.35), s * 0.14)


def piggy(p, x, y, s):
    pink = rgb("f59ab0")
    for leg in (-0.42, 0.3):
        p.rounded(x + leg * s - s * 0.1, y + s * 0.4, s * 0.26, s * 0.4, s * 0.08)
        p.fill(darker(pink, 0.25))
    p.c.save()
    p.c.translate(x, y + s * 0.08)
    p.c.scale(1, 0.78)
    p.circle(0, 0, s * 0.8)
    p.c.restore()
    p.fade(lighter(pink, 0.25), darker(pink, 0.12), y - s, y + s)
    p.polygon([(x + s * 0.18, y - s * 0.42), (x + s * 0.62, y - s * 0.78), (x + s * 0.6, y - s * 0.24)])
    p.fill(darker(pink, 0.2))
    p.c.save()
    p.c.translate(x + s * 0.78, y + s * 0.12)
    p.c.scale(0.62, 1)
    p.circle(0, 0, s * 0.26)
    p.c.restore()
    p.fill(darker(pink, 0.16))
    for nostril in (0.72, 0.86):
        p.circle(x + s * nostril, y + s * 0.12, s * 0.05)
        p.fill(INK, 0.7)
    p.circle(x + s * 0.46, y - s * 0.12, s * 0.08)
    p.fill(INK)
    p.rounded(x - s * 0.36, y - s * 0.48, s * 0.46, s * 0.09, s * 0.04)
    p.fill(INK, 0.7)
    p.coin(x - s * 0.13, y - s * 0.72, s * 0.26)


def friends(p, x, y, s, front=CREAM, back=rgb("bcd9fa")):
    for dx, dy, k, color in ((0.45, -0.12, 0.8, back), (-0.2, 0.05, 1, front)):
        cx, cy = x + dx * s, y + dy * s
        p.circle(cx, cy - 0.36 * s * k, s * 0.34 * k)
        p.fill(color)
        p.c.new_path()
        p.c.arc(cx, cy + s * 0.66 * k, s * 0.62 * k, math.pi, 2 * math.pi)
        p.c.close_path()
        p.fill(color)


def invitation(p, x, y, s):
    friends(p, x - s * 0.12, y, s * 0.86, back=CREAM)
    p.circle(x + s * 0.62, y + s * 0.42, s * 0.44)
    p.fill(GREEN_DARK)
    p.rounded(x + s * 0.36, y + s * 0.35, s * 0.52, s * 0.14, s * 0.05)
    p.fill(CREAM)
    p.rounded(x + s * 0.55, y + s * 0.16, s * 0.14, s * 0.52, s * 0.05)
    p.fill(CREAM)


def scroll(p, x, y, s):
    p.rounded(x - s * 0.66, y - s * 0.82, s * 1.32, s * 1.64, s * 0.14)
    p.fill(CREAM)
    for i in range(3):
        row = y - s * 0.42 + i * s * 0.46
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.c.move_to(x - s * 0.46, row)
        p.c.line_to(x - s * 0.34, row + s * 0.12)
        p.c.line_to(x - s * 0.12, row - s * 0.14)
        p.line(GREEN_DARK if i < 2 else GREY, s * 0.11)
        p.c.move_to(x + s * 0.08, row)
        p.c.line_to(x + s * 0.44, row)
        p.line(GREY_DARK, s * 0.11)


def plane(p, x, y, s):
    p.polygon([(x - s * 0.9, y + s * 0.02), (x + s * 0.9, y - s * 0.72), (x + s * 0.5, y + s * 0.76),
               (x + s * 0.02, y + s * 0.34)])
    p.fill(CREAM)
    p.polygon([(x - s * 0.28, y + s * 0.24), (x + s * 0.62, y - s * 0.44), (x + s * 0.02, y + s * 0.34),
               (x - s * 0.12, y + s * 0.78)])
    p.fill(rgb("bcd9fa"))


def cart(p, x, y, s, color=CREAM):
    c = p.c
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.move_to(x - s, y - s * 0.72)
    c.line_to(x - s * 0.66, y - s * 0.72)
    c.line_to(x - s * 0.38, y + s * 0.36)
    c.line_to(x + s * 0.66, y + s * 0.36)
    p.line(color, s * 0.17)
    p.polygon([(x - s * 0.56, y - s * 0.46), (x + s * 0.96, y - s * 0.46), (x + s * 0.7, y + s * 0.16),
               (x - s * 0.4, y + s * 0.16)])
    p.fill(color)
    for wheel_x in (-0.22, 0.5):
        p.circle(x + s * wheel_x, y + s * 0.72, s * 0.17)
        p.fill(color)


def gift(p, x, y, s):
    """A box with a bow."""
    p.rounded(x - s * 0.78, y - s * 0.12, s * 1.56, s * 1.02, s * 0.1)
    p.fade(lighter(RED, 0.1), RED_DARK, y - s * 0.1, y + s * 0.9)
    p.rounded(x - s * 0.9, y - s * 0.42, s * 1.8, s * 0.42, s * 0.1)
    p.fade(lighter(RED, 0.3), RED, y - s * 0.42, y)
    p.c.rectangle(x - s * 0.17, y - s * 0.42, s * 0.34, s * 1.32)
    p.fade(rgb("ffe07a"), GOLD, y - s * 0.42, y + s * 0.9)
    for side in (-1, 1):
        p.c.save()
        p.c.translate(x + side * s * 0.32, y - s * 0.62)
        p.c.rotate(side * 0.45)
        p.c.scale(1, 0.62)
        p.circle(0, 0, s * 0.33)
        p.c.restore()
        p.fill(GOLD, 1, keep=True)
        p.line(AMBER, s * 0.07)
    p.circle(x, y - s * 0.48, s * 0.16)
    p.fill(AMBER)


def calendar(p, x, y, s):
    p.rounded(x - s * 0.82, y - s * 0.66, s * 1.64, s * 1.56, s * 0.16)
    p.fade((1, 1, 1), CREAM, y - s * 0.6, y + s * 0.9)
    p.c.save()
    p.rounded(x - s * 0.82, y - s * 0.66, s * 1.64, s * 1.56, s * 0.16)
    p.c.clip()
    p.c.rectangle(x - s, y - s * 0.7, 2 * s, s * 0.46)
    p.fade(lighter(GREEN, 0.2), GREEN_DARK, y - s * 0.7, y - s * 0.24)
    p.c.restore()
    for ring in (-0.42, 0.42):
        p.rounded(x + ring * s - s * 0.08, y - s * 0.86, s * 0.16, s * 0.38, s * 0.08)
        p.fill(GREY_DARK)
    p.coin(x, y + s * 0.32, s * 0.5)


# --- Buttons ---


def icon_button(name, color, sign):
    """A square button with room for its name below."""
    with Picture(f"{FOLDER}{name}.png", 150, 200) as p:
        p.button(8, 4, 134, 138, color, 36)
        sign(p)


def plain_icon(name, size, draw_on):
    with Picture(f"{FOLDER}{name}.png", size, size) as p:
        draw_on(p)


def buttons():
    icon_button("social", BLUE, lambda p: friends(p, 72, 68, 46))
    icon_button("referral", GREEN, lambda p: invitation(p, 72, 68, 46))
    icon_button("quests", AMBER, lambda p: scroll(p, 75, 68, 46))
    icon_button("login", BLUE_DARK, lambda p: p.text("f", 77, 76, 118, CREAM, TITLE))
    icon_button("leaderboard", LILAC, lambda p: cup(p, 75, 70, 0.76))
    for name, sign in (("settings", lambda p: gear(p, 60, 56, 36)), ("inbox", lambda p: envelope(p, 60, 56, 36)),
                       ("piggy", lambda p: piggy(p, 56, 60, 42))):
        with Picture(f"{FOLDER}{name}.png", 120, 120) as p:
            p.button(6, 4, 108, 112, LILAC, 30)
            sign(p)
    plain_icon("gift", 200, lambda p: gift(p, 100, 108, 88))
    plain_icon("trophy", 200, lambda p: cup(p, 100, 108, 1.4))
    plain_icon("calendar", 200, lambda p: calendar(p, 100, 96, 92))
    plain_icon("wheel", 220, prize_wheel)
    with Picture(f"{FOLDER}wheel_pointer.png", 48, 48) as p:
        p.polygon([(6, 6), (42, 6), (24, 44)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(RED, 0.2), RED_DARK, 6, 44, keep=True)
        p.line(CREAM, 4)
    for name, w, color in (("shop", 188, GREEN), ("sale", 188, RED), ("offers", 248, AMBER)):
        with Picture(f"{FOLDER}{name}.png", w, 96) as p:
            p.button(2, 1, w - 4, 92, color, 28)
            if name == "shop":
                cart(p, 42, 46, 22)
    plain_icon("discount", 200, price_tag)
    plain_icon("rate", 200, rate)
    plain_icon("channel", 200, channel)


def prize_wheel(p):
    wheel_face(p, 110, 110, 98)
    for i in range(8):
        a = i * math.pi / 4 + math.pi / 8
        x, y = 110 + math.cos(a) * 62, 110 + math.sin(a) * 62
        p.coin(x, y, 15) if i % 2 else p.gem(x, y - 2, 15, (1, 1, 1))
    p.star(110, 110, 15)
    p.fill(AMBER)


def rate(p):
    p.star(100, 102, 94)
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.fade(rgb("ffe28a"), AMBER, 10, 190, keep=True)
    p.line(CREAM, 8)


def price_tag(p):
    p.c.save()
    p.c.translate(100, 100)
    p.c.rotate(-0.5)
    p.polygon([(-88, 0), (-46, -54), (84, -54), (84, 54), (-46, 54)])
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.fade(lighter(RED, 0.2), RED_DARK, -60, 60, keep=True)
    p.line(CREAM, 8)
    p.circle(-52, 0, 10)
    p.fill(CREAM)
    p.text("%", 26, 2, 92, (1, 1, 1), TITLE)
    p.c.restore()


def channel(p):
    p.circle(100, 98, 88)
    p.fade(lighter(BLUE, 0.25), BLUE_DARK, 10, 186, keep=True)
    p.line(CREAM, 6)
    plane(p, 96, 100, 52)


# --- Bars and plates ---


def edge(p, y, side):
    """The golden edge of a bar and its shadow on the stage. `side` is 1 below the bar and -1 above it."""
    p.c.rectangle(0, min(y, y + 6 * side), 40, 6)
    p.fade(rgb("ffe9a0"), rgb("c9741a"), min(y, y + 6 * side), max(y, y + 6 * side))
    shadow = cairo.LinearGradient(0, y + 6 * side, 0, y + 20 * side)
    shadow.add_color_stop_rgba(0, *INK, 0.6)
    shadow.add_color_stop_rgba(1, *INK, 0)
    p.c.set_source(shadow)
    p.c.rectangle(0, min(y + 6 * side, y + 20 * side), 40, 14)
    p.c.fill()


def bars():
    # The game stretches these to the width of the screen.
    with Picture(f"{FOLDER}top_bar.png", 40, 140) as p:
        p.c.rectangle(0, 0, 40, 122)
        p.fade(mix(PLUM, LILAC, 0.42), darker(NIGHT, 0.15), 0, 122)
        p.c.rectangle(0, 0, 40, 58)
        p.fill((1, 1, 1), 0.045)
        edge(p, 120, 1)
    with Picture(f"{FOLDER}bottom_bar.png", 40, 140) as p:
        p.c.rectangle(0, 20, 40, 120)
        p.fade(mix(PLUM, LILAC, 0.36), darker(NIGHT, 0.2), 20, 140)
        edge(p, 20, -1)
    # Plates behind amounts and times.
    for name, w, h in (("plate_chips", 380, 92), ("plate_gems", 252, 92), ("plate_fame", 276, 92),
                       ("plate_timer", 184, 52)):
        with Picture(f"{FOLDER}{name}.png", w, h) as p:
            # They look sunk into the bar: dark above, lit below.
            p.rounded(3, 3, w - 6, h - 6, h * 0.36)
            p.fade(rgb("0e0a1e"), rgb("2a2050"), 0, h, keep=True, alpha=0.92)
            p.line(rgb("8f74d8"), 3)
    for name, w, h, top, bottom in (("xp", 220, 28, rgb("9be37a"), GREEN_DARK),
                                    ("fame", 180, 20, rgb("ffe07a"), AMBER)):
        with Picture(f"{FOLDER}bar_{name}.png", w, h) as p:
            p.rounded(0, 0, w, h, h / 2)
            p.fade(top, bottom, 0, h)
        with Picture(f"{FOLDER}track_{name}.png", w + 12, h + 12) as p:
            p.rounded(2, 2, w + 8, h + 8, h / 2 + 4)
            p.fill(INK, 1, keep=True)
            p.line(LILAC, 3)
    with Picture(f"{FOLDER}level_star.png", 96, 96) as p:
        p.star(48, 51, 45)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(rgb("9be37a"), GREEN_DARK, 6, 92, keep=True)
        p.line(CREAM, 5)
    with Picture(f"{FOLDER}ribbon.png", 260, 60) as p:
        p.polygon([(4, 2), (256, 2), (238, 30), (256, 58), (4, 58), (22, 30)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(RED, 0.15), RED_DARK, 2, 58, keep=True)
        p.line(GOLD, 4)
    with Picture(f"{FOLDER}badge.png", 56, 56) as p:
        p.circle(28, 27, 25)
        p.fade(lighter(RED, 0.1), RED_DARK, 2, 52, keep=True)
        p.line(CREAM, 4)
    with Picture(f"{FOLDER}note.png", 112, 44) as p:
        p.rounded(2, 2, 108, 40, 20)
        p.fade(lighter(RED, 0.1), RED_DARK, 2, 42, keep=True)
        p.line(CREAM, 3)
    with Picture(f"{FOLDER}lock.png", 120, 120) as p:
        p.circle(60, 58, 54)
        p.fill(INK, 0.85, keep=True)
        p.line(GOLD, 4)
        p.c.new_path()
        p.c.arc(60, 46, 16, math.pi, 2 * math.pi)
        p.c.line_to(76, 60)
        p.c.move_to(44, 46)
        p.c.line_to(44, 60)
        p.line(CREAM, 8)
        p.rounded(36, 54, 48, 38, 8)
        p.fill(GOLD)
        p.circle(60, 72, 6)
        p.fill(INK)


def pointers():
    """The hand that shows new players where to tap, and the ring below its finger."""
    with Picture(f"{FOLDER}hand.png", 180, 200) as p:
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)

        def paint(ink):
            p.line(INK, 12) if ink else p.fill(CREAM)

        for ink in (True, False):
            for x, y, w, h, r in ((40, 8, 32, 120, 16), (71, 66, 30, 70, 15), (99, 74, 30, 66, 15),
                                  (126, 84, 28, 60, 14), (40, 96, 114, 78, 34)):
                p.rounded(x, y, w, h, r)
                paint(ink)
            p.c.save()
            p.c.translate(44, 132)
            p.c.rotate(0.7)
            p.rounded(-36, -15, 60, 30, 15)
            p.c.restore()
            paint(ink)
        for x in (71, 99, 126):
            p.c.move_to(x, 98)
            p.c.line_to(x, 122)
            p.line(GREY, 3, 0.7)
        p.rounded(50, 166, 94, 30, 10)
        p.fade(lighter(BLUE, 0.2), BLUE_DARK, 166, 196, keep=True)
        p.line(INK, 5)
    for name, color in (("ring_green", rgb("7df29a")), ("ring_yellow", rgb("ffe45c"))):
        with Picture(f"{FOLDER}{name}.png", 160, 160) as p:
            p.circle(80, 80, 70)
            p.line(color, 10, 0.95)
            p.circle(80, 80, 48)
            p.line(color, 5, 0.5)


def promotion():
    """The picture of the offer to play Blackjack."""
    with Picture(f"{FOLDER}blackjack.png", 380, 220) as p:
        p.glow(190, 110, 180, GOLD, 0.35)
        small_card(p, 150, 104, -12, "A", "s", 1.9)
        small_card(p, 232, 108, 12, "K", "h", 1.9)
        for x, y, color in ((66, 164, RED), (310, 166, BLUE), (88, 186, GREEN)):
            p.chip(x, y, 28, color)


def dealer(p):
    """A dealer behind a table with cards and chips. 360 x 420."""
    c = p.c
    ground(p, 180, 404, 340)
    c.save()
    c.translate(40, -38)
    c.scale(1.4, 1.4)
    person(p, False, SKINS[2], HAIRS[0], "side", None, CREAM, GOLD, 3, True)
    # The waistcoat and bow tie.
    for side in (-1, 1):
        p.polygon([(100 + side * 26, 153), (100 + side * 54, 160), (100 + side * 60, 240), (100, 240), (100, 196)])
        p.fade(lighter(RED_DARK, 0.08), darker(RED_DARK, 0.35), 150, 240)
        p.polygon([(100, 164), (100 + side * 22, 153), (100 + side * 22, 177)])
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fill(INK, keep=True)
        p.line(INK, 4)
    p.circle(100, 165, 5)
    p.fill(PLUM)
    c.restore()
    # The table.
    c.move_to(40, 310)
    c.curve_to(60, 380, 96, 404, 120, 406)
    c.line_to(240, 406)
    c.curve_to(264, 404, 300, 380, 320, 310)
    c.close_path()
    p.fade(lighter(WOOD, 0.04), darker(WOOD_DARK, 0.45), 310, 406)
    for reach, top, bottom in ((172, lighter(WOOD, 0.22), WOOD_DARK), (156, rgb("ffe28a"), AMBER),
                               (151, rgb("2f9a70"), FELT_DARK)):
        c.save()
        c.translate(180, 310 if reach > 160 else 306)
        c.scale(1, 0.36)
        p.circle(0, 0, reach)
        p.fade(top, bottom, -reach, reach)
        c.restore()
    for x, card, turn in ((160, "Ah", -9), (202, "Ks", 8)):
        c.save()
        c.translate(x, 312)
        c.scale(1, 0.62)
        small_card(p, 0, 0, turn, card[0], card[1], 0.82)
        c.restore()
    p.chip_stack(74, 326, 20, [RED] * 4)
    p.chip_stack(108, 344, 20, [BLUE] * 2)
    p.chip_stack(286, 328, 20, [GREEN] * 5)
    p.chip_stack(252, 346, 20, [RED] * 2)
    # The arms reach over the table's edge.
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    for side in (-1, 1):
        p.circle(180 + side * 66, 290, 15)
        p.fill(SKINS[2])
        for width, shade in ((37, darker(CREAM, 0.3)), (33, mix(CREAM, LILAC, 0.08))):
            c.move_to(180 + side * 97, 214)
            c.curve_to(180 + side * 122, 236, 180 + side * 122, 262, 180 + side * 84, 280)
            p.line(shade, width)


def sign(p):
    """The number 21 in a ring of lamps, above piles of chips. 360 x 420."""
    ground(p, 180, 396, 330)
    p.rounded(170, 200, 20, 190, 8)
    p.fade(rgb("ffe28a"), darker(AMBER, 0.4), 200, 390)
    p.glow(180, 130, 130, GOLD, 0.6, 0.8)
    p.circle(180, 130, 112)
    p.fade(lighter(RED, 0.05), RED_DARK, 18, 242)
    p.circle(180, 130, 84)
    p.fade(rgb("3a2768"), INK, 46, 214, keep=True)
    p.line(rgb("ffe28a"), 5)
    p.circle(180, 130, 111)
    p.metal(GOLD, 7, 18, 242)
    bulbs(p, 83, 33, 194, 194, 97, 22)
    p.text("21", 180, 134, 104, GOLD, TITLE, outline=4, outline_color=darker(AMBER, 0.55))
    for x, y, count in ((96, 338, 6), (150, 330, 10), (212, 332, 8), (268, 340, 5), (120, 366, 3), (182, 372, 4),
                        (242, 368, 3)):
        pillar(p, x, y, 33, count)


def stage_props():
    """Decorations next to the tiles in editions with few games. They are slightly darker than the tiles."""
    for name, draw_on in (("stage_dealer", dealer), ("stage_sign", sign)):
        with Picture(f"{FOLDER}{name}.png", 540, 630) as p:
            p.c.scale(1.5, 1.5)
            draw_on(p)
            p.c.set_operator(cairo.OPERATOR_ATOP)
            p.c.rectangle(0, 0, 360, 420)
            p.fade(NIGHT, NIGHT, 0, 420, alpha=0.14)


def draw():
    buttons()
    bars()
    pointers()
    promotion()
    stage_props()
