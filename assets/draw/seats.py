"""The pictures around the seats of every table: speech bubbles, emojis, badges, piles of chips, the glow for turns
and winners, and the buttons in the corners."""

from style import *

HUD = "csd_resources/ui/table_hud/"


def bubbles():
    # The tail is outside the part that is stretched.
    for name, w, h, tail in (("chat_bubble2", 150, 60, 75), ("chat_bubble3", 97, 57, 48)):
        with Picture(f"chat/{name}.png", w, h) as p:
            c = p.c
            c.set_line_join(cairo.LINE_JOIN_ROUND)
            c.new_path()
            bottom, r = h - 17, 12
            c.arc(2 + r, 2 + r, r, math.pi, 1.5 * math.pi)
            c.arc(w - 2 - r, 2 + r, r, 1.5 * math.pi, 2 * math.pi)
            c.arc(w - 2 - r, bottom - r, r, 0, math.pi / 2)
            c.line_to(tail + 9, bottom)
            c.line_to(tail, h - 3)
            c.line_to(tail - 9, bottom)
            c.arc(2 + r, bottom - r, r, math.pi / 2, math.pi)
            c.close_path()
            p.fill(CREAM if name == "chat_bubble2" else (1, 1, 1), 1, keep=True)
            p.line(INK, 2.5)
    # The bubble of a sender who is to its right. The part below the tail is stretched.
    with Picture("chat/chat_bubble_right.png", 75, 66) as p:
        c = p.c
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        c.new_path()
        right, r, tail = 58, 12, 33
        c.arc(2 + r, 2 + r, r, math.pi, 1.5 * math.pi)
        c.arc(right - r, 2 + r, r, 1.5 * math.pi, 2 * math.pi)
        c.line_to(right, tail - 9)
        c.line_to(72, tail)
        c.line_to(right, tail + 9)
        c.arc(right - r, 64 - r, r, 0, math.pi / 2)
        c.arc(2 + r, 64 - r, r, math.pi / 2, math.pi)
        c.close_path()
        p.fill(CREAM, 1, keep=True)
        p.line(INK, 2.5)


def face(p, top=rgb("ffe066"), bottom=AMBER):
    p.circle(75, 79, 66)
    p.fill((0, 0, 0), 0.3)
    p.circle(75, 74, 66)
    p.fade(top, bottom, 8, 140, keep=True)
    p.line(darker(bottom, 0.45), 4)


def mouth(p, points, width=7, color=INK):
    p.c.set_line_cap(cairo.LINE_CAP_ROUND)
    p.c.move_to(*points[0])
    p.c.curve_to(*points[1], *points[2], *points[3])
    p.line(color, width)


def eyes(p, y=60, r=8):
    for x in (52, 98):
        p.circle(x, y, r)
        p.fill(INK)
        p.circle(x + r * 0.3, y - r * 0.35, r * 0.3)
        p.fill((1, 1, 1))


def closed_eyes(p, y=60):
    for x in (52, 98):
        mouth(p, ((x - 12, y + 4), (x - 7, y - 9), (x + 7, y - 9), (x + 12, y + 4)))


def emojis():
    folder = "csd_resources/ui/emojicsd/"
    with Picture(f"{folder}smile.png", 150, 150) as p:
        face(p)
        eyes(p)
        mouth(p, ((45, 90), (56, 116), (94, 116), (105, 90)))
    with Picture(f"{folder}cry.png", 150, 150) as p:
        face(p)
        closed_eyes(p)
        mouth(p, ((52, 112), (62, 94), (88, 94), (98, 112)))
        for x in (44, 106):
            p.rounded(x - 8, 72, 16, 46, 8)
            p.fade(lighter(BLUE, 0.6), BLUE, 72, 118)
    with Picture(f"{folder}angry.png", 150, 150) as p:
        face(p, rgb("ff9a5c"), RED)
        eyes(p, 68)
        for x, dx in ((52, 1), (98, -1)):
            mouth(p, ((x - 16 * dx, 44), (x - 6 * dx, 48), (x + 4 * dx, 52), (x + 14 * dx, 60)), 8)
        mouth(p, ((52, 112), (62, 96), (88, 96), (98, 112)))
    with Picture(f"{folder}laugh.png", 150, 150) as p:
        face(p)
        closed_eyes(p, 58)
        p.c.move_to(38, 80)
        p.c.curve_to(42, 134, 108, 134, 112, 80)
        p.c.close_path()
        p.fill(RED_DARK, 1, keep=True)
        p.line(INK, 5)
        p.rounded(46, 82, 58, 12, 5)
        p.fill((1, 1, 1))
    with Picture(f"{folder}love.png", 150, 150) as p:
        face(p)
        for x in (50, 100):
            p.suit("h", x, 58, 38, RED)
        mouth(p, ((45, 92), (56, 118), (94, 118), (105, 92)))
    with Picture(f"{folder}cool.png", 150, 150) as p:
        face(p)
        for x in (24, 80):
            p.rounded(x, 46, 46, 30, 12)
            p.fill(INK)
            p.polygon([(x + 10, 50), (x + 22, 50), (x + 12, 70), (x + 6, 64)])
            p.fill((1, 1, 1), 0.35)
        p.c.rectangle(20, 44, 110, 9)
        p.fill(INK)
        mouth(p, ((50, 98), (64, 112), (92, 110), (104, 92)))
    with Picture(f"{folder}thumb.png", 150, 150) as p:
        p.rounded(18, 66, 30, 66, 8)
        p.fade(BLUE, BLUE_DARK, 66, 132, keep=True)
        p.line(INK, 4)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.c.move_to(52, 72)
        p.c.curve_to(70, 56, 72, 36, 74, 18)
        p.c.curve_to(92, 12, 100, 32, 92, 60)
        p.c.line_to(122, 60)
        p.c.curve_to(138, 62, 136, 80, 128, 82)
        p.c.curve_to(136, 88, 132, 100, 124, 101)
        p.c.curve_to(128, 110, 122, 118, 114, 118)
        p.c.curve_to(114, 128, 108, 130, 98, 130)
        p.c.line_to(66, 130)
        p.c.line_to(52, 122)
        p.c.close_path()
        p.fade(rgb("ffe066"), AMBER, 18, 130, keep=True)
        p.line(darker(AMBER, 0.45), 4)


def badges():
    with Picture("csd_resources/ui/vip_items/vip_badge.png", 300, 300) as p:
        p.star(150, 158, 142, 12, 0.84)
        p.fill((0, 0, 0), 0.35)
        p.star(150, 150, 142, 12, 0.84)
        p.fade(rgb("ffe89a"), AMBER, 8, 292, keep=True)
        p.line(rgb("6b3a08"), 8)
        p.circle(150, 150, 100)
        p.fade(rgb("8a3fb8"), PLUM, 50, 250, keep=True)
        p.line(rgb("ffe89a"), 8)
        p.text("VIP", 150, 156, 92, CREAM, TITLE)


def travel_point():
    with Picture("csd_resources/ui/common/travelpoint_icon.png", 64, 64) as p:
        p.c.move_to(32, 60)
        p.c.curve_to(14, 36, 10, 30, 10, 24)
        p.c.arc(32, 24, 22, math.pi, 2 * math.pi)
        p.c.curve_to(54, 30, 50, 36, 32, 60)
        p.c.close_path()
        p.fade(lighter(BLUE, 0.3), BLUE_DARK, 2, 60, keep=True)
        p.line(CREAM, 3)
        p.star(32, 25, 13)
        p.fill(GOLD)


# The chips of increasing bets: the front pile from bottom to top, and the one behind it. A pile of more than four chips
# would cover the cards on the table.
STACKS = (("r", ""), ("rr", ""), ("rrb", ""), ("rbbb", ""), ("bggg", "bb"), ("gvvv", "bbg"), ("vkkk", "ggv"),
          ("kooo", "vvk"))
COLORS = {"r": RED, "b": BLUE, "g": GREEN, "v": rgb("8a3fb8"), "k": rgb("2b2440"), "o": GOLD}


def contact(p, x, base, r, flat=0.46):
    """The shadow below a pile of chips."""
    with p.soft(r * 0.1):
        p.c.save()
        p.c.translate(x + r * 0.1, base - r * flat * 0.8)
        p.c.scale(1, flat)
        p.circle(0, 0, r * 1.08)
        p.c.restore()
        p.fill((0, 0, 0), 0.7)


def heaps():
    """Six groups of up to three piles, each group higher than the last."""
    columns = ((2, 0, 2), (3, 2, 2), (4, 3, 2), (6, 4, 3), (8, 6, 4), (9, 8, 6))
    for number, heights in enumerate(columns):
        with Picture(f"csd_resources/game_room_animation2/heap_{number}.png", 300, 300) as p:
            places = list(zip((82, 218, 150), (238, 238, 280), heights, ("bg", "rv", "ro")))
            for x, base, height, _ in places:
                if height:
                    contact(p, x, base, 72)
            for x, base, height, (low, high) in places:
                colors = [COLORS[low if i < height * 0.6 else high] for i in range(height)]
                p.chip_stack(x, base, 72, colors, thick=0.23)


def bets():
    """The front pile has the same position in all of these pictures."""
    for number, stacks in enumerate(STACKS):
        with Picture(f"csd_resources/ui/chips/bet_{number}.png", 152, 104) as p:
            places = [place for place in zip((102, 50), (94, 85), stacks) if place[2]]
            for x, base, _ in places:
                contact(p, x, base, 42)
            for x, base, stack in reversed(places):
                p.chip_stack(x, base, 42, [COLORS[letter] for letter in stack], thick=0.25)


# The chips next to a bet's own pile, for increasing amounts: the near pile, and the one behind. Piles of more than four
# chips would cover the cards on the table.
BESIDE = (("b", ""), ("bb", ""), ("bbb", ""), ("gggg", "bb"), ("vvvv", "ggg"), ("kkkk", "vvv"), ("oooo", "kkk"))


def bet_labels():
    """The pile on a bet's label, which is as high as the label, and the piles next to it at the same scale."""
    with Picture("csd_resources/ui/common/poker_chip_02.png", 108, 96) as p:
        contact(p, 54, 89, 43)
        p.chip_stack(54, 89, 44, [RED] * 3, thick=0.29)
    for number, (near, behind) in enumerate(BESIDE, 1):
        with Picture(f"csd_resources/ui/chips/beside_{number}.png", 192, 144) as p:
            places = [place for place in ((134, 114, behind), (92, 134, near)) if place[2]]
            for x, base, _ in places:
                contact(p, x, base, 43)
            for x, base, pile in places:
                p.chip_stack(x, base, 44, [COLORS[letter] for letter in pile], thick=0.29)


def glows():
    folder = "csd_resources/ui/table_glow/"
    with Picture(f"{folder}ring.png", 240, 240) as p:
        for i in range(10):
            p.circle(120, 120, 99 + i)
            p.line((1, 1, 1), 3, 0.8 * (1 - i / 10) ** 1.3)
    with Picture(f"{folder}rays.png", 400, 400) as p:
        p.glow(200, 200, 165, GOLD, 0.6, 0.4)
        beam = cairo.RadialGradient(200, 200, 80, 200, 200, 196)
        for share, alpha in ((0, 0.7), (0.4, 0.34), (1, 0)):
            beam.add_color_stop_rgba(share, *rgb("ffe9a0"), alpha)
        with p.soft(3):
            for i in range(16):
                a, wide = i * math.pi / 8, 0.08 if i % 2 else 0.04
                p.polygon([(200, 200), (200 + math.cos(a - wide) * 196, 200 + math.sin(a - wide) * 196),
                           (200 + math.cos(a + wide) * 196, 200 + math.sin(a + wide) * 196)])
                p.c.set_source(beam)
                p.c.fill()


def round_button(name, symbol):
    with Picture(f"{HUD}{name}.png", 128, 128) as p:
        p.circle(64, 68, 58)
        p.fill((0, 0, 0), 0.35)
        p.circle(64, 62, 58)
        p.fade(PLUM, NIGHT, 4, 120, keep=True)
        p.line(GOLD, 5)
        symbol(p)


def hud():
    def chat(p):
        p.polygon([(44, 80), (44, 100), (66, 82)])
        p.fill(CREAM)
        p.rounded(30, 34, 68, 50, 16)
        p.fill(CREAM)
        for x in (48, 64, 80):
            p.circle(x, 59, 5)
            p.fill(NIGHT)

    def history(p):
        p.circle(64, 62, 32)
        p.line(CREAM, 8)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.c.move_to(64, 43)
        p.c.line_to(64, 63)
        p.c.line_to(78, 72)
        p.line(CREAM, 7)

    def settings(p):
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        for y in (42, 62, 82):
            p.c.move_to(38, y)
            p.c.line_to(90, y)
            p.line(CREAM, 9)

    # Safe chat: a shield that is closed, or crossed out.
    def shield(p):
        p.c.move_to(64, 30)
        p.c.curve_to(76, 38, 86, 40, 94, 40)
        p.c.curve_to(94, 70, 84, 86, 64, 96)
        p.c.curve_to(44, 86, 34, 70, 34, 40)
        p.c.curve_to(42, 40, 52, 38, 64, 30)
        p.c.close_path()

    def safe(p):
        shield(p)
        p.fill(GREEN, 1, keep=True)
        p.line(CREAM, 5)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.move_to(50, 63)
        p.c.line_to(61, 74)
        p.c.line_to(79, 52)
        p.line(CREAM, 7)

    def unsafe(p):
        shield(p)
        p.fill(GREY_DARK, 1, keep=True)
        p.line(CREAM, 5)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.move_to(36, 92)
        p.c.line_to(92, 34)
        p.line(RED, 8)

    round_button("safe_on", safe)
    round_button("safe_off", unsafe)
    # A paper plane, which sends the typed message.
    with Picture(f"{HUD}send.png", 132, 132) as p:
        p.circle(66, 70, 54)
        p.fill((0, 0, 0), 0.35)
        p.circle(66, 64, 54)
        p.fade(lighter(GREEN, 0.2), GREEN, 10, 118, keep=True)
        p.line(CREAM, 6)
        p.polygon([(32, 62), (98, 36), (74, 98), (60, 74)])
        p.fill(CREAM)
        p.c.move_to(60, 74)
        p.c.line_to(86, 48)
        p.line(GREEN, 5)
    # The arrow on the suggestions' tab points to where the panel will move: to the right if it's open.
    with Picture(f"{HUD}tab.png", 112, 124) as p:
        p.rounded(4, 4, 104, 112, 26)
        p.fade(PLUM, NIGHT, 4, 116, keep=True)
        p.line(GOLD, 5)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.c.move_to(44, 36)
        p.c.line_to(68, 60)
        p.c.line_to(44, 84)
        p.line(CREAM, 11)

    round_button("chat", chat)
    round_button("history", history)
    round_button("settings", settings)
    for name, top, bottom in (("fame_bar", rgb("3a3158"), INK), ("fame_bar_filled", rgb("ffe28a"), AMBER)):
        with Picture(f"{HUD}{name}.png", 160, 28) as p:
            p.rounded(2, 2, 156, 24, 12)
            p.fade(top, bottom, 2, 26, keep=True)
            p.line(CREAM, 2.5, 0.7)


def draw():
    bubbles()
    emojis()
    badges()
    travel_point()
    heaps()
    bets()
    bet_labels()
    glows()
    hud()
