"""Players' portraits and the pictures around them at a seat. A portrait is only 110 units wide on the screen, so
each has its own colours, hair and headwear."""

import random

from style import *

S = 200
FOLDER = "profile_pics/"
SKINS = [rgb(t) for t in ("ffe0c4", "f4c59c", "dca06e", "b87a4b", "8a5433", "5e3822")]
HAIRS = [rgb(t) for t in ("1d1822", "3a2418", "6b3f1f", "a8672c", "e2b85a", "c4452c", "d8d4dc", "5b3fa8", "2f8f9e")]
GROUNDS = [rgb(t) for t in ("f2a93b", "ef6f6c", "5fb3e8", "7bc46b", "b58ae0", "f7d154", "4fc0b0", "f295b8", "8d9ad8",
                            "d98a4e")]
CLOTHES = [rgb(t) for t in ("2f4a8a", "a32f4a", "2b7a5a", "5a3a8c", "d9762b", "33323f", "e8e4da", "14767f")]


def hair_back(p, style, color):
    if style in ("long", "braids"):
        p.c.move_to(48, 92)
        p.c.curve_to(40, 20, 160, 20, 152, 92)
        p.c.curve_to(158, 130, 156, 160, 150, 176)
        p.c.line_to(50, 176)
        p.c.curve_to(44, 160, 42, 130, 48, 92)
        p.fill(color)
    elif style == "afro":
        p.circle(100, 74, 62)
        p.fill(color)
    elif style == "bun":
        p.circle(100, 26, 20)
        p.fill(color)


def hair_front(p, style, color):
    c = p.c
    if style == "bald":
        return
    c.new_path()
    if style in ("long", "bun", "braids"):
        c.move_to(56, 104)
        c.curve_to(50, 30, 150, 30, 144, 104)
        c.curve_to(140, 78, 124, 62, 96, 60)
        c.curve_to(80, 66, 62, 80, 56, 104)
    elif style == "short":
        c.move_to(55, 92)
        c.curve_to(48, 26, 152, 26, 145, 92)
        c.curve_to(138, 66, 120, 66, 100, 64)
        c.curve_to(80, 66, 62, 66, 55, 92)
    elif style == "side":
        c.move_to(56, 96)
        c.curve_to(46, 34, 110, 22, 146, 52)
        c.curve_to(150, 64, 148, 80, 144, 92)
        c.curve_to(138, 70, 118, 74, 84, 58)
        c.curve_to(72, 64, 60, 76, 56, 96)
    elif style == "spikes":
        c.move_to(55, 90)
        for i, x in enumerate((52, 66, 78, 92, 104, 118, 130, 148)):
            c.line_to(x, 30 + (i % 2) * 22)
        c.line_to(145, 90)
        c.curve_to(130, 62, 70, 62, 55, 90)
    elif style == "afro":
        c.move_to(56, 88)
        c.curve_to(60, 48, 140, 48, 144, 88)
        c.curve_to(130, 66, 70, 66, 56, 88)
    c.close_path()
    p.fill(color)
    if style == "braids":
        for x in (48, 152):
            for y in range(110, 176, 16):
                p.circle(x, y, 10)
                p.fill(lighter(color, 0.06))


def headwear(p, kind, color):
    c = p.c
    if kind == "turban":
        c.move_to(46, 82)
        c.curve_to(36, 8, 164, 8, 154, 82)
        c.curve_to(130, 56, 70, 56, 46, 82)
        p.fill(color)
        for i in range(3):
            c.move_to(50 + i * 10, 72 - i * 12)
            c.curve_to(90, 40 - i * 10, 130, 50 - i * 8, 152 - i * 6, 74 - i * 14)
            p.line(darker(color, 0.35), 3)
        p.circle(100, 52, 6)
        p.fill(GOLD)
    elif kind == "cap":
        c.move_to(50, 74)
        c.curve_to(46, 16, 154, 16, 150, 74)
        c.close_path()
        p.fill(color)
        p.rounded(92, 64, 82, 14, 7)
        p.fill(darker(color, 0.3))
    elif kind == "hat":
        p.rounded(28, 60, 144, 15, 7)
        p.fill(darker(color, 0.2))
        c.move_to(56, 62)
        c.curve_to(58, 6, 90, 22, 100, 16)
        c.curve_to(112, 22, 142, 6, 144, 62)
        c.close_path()
        p.fill(color)
        c.rectangle(57, 48, 86, 10)
        p.fill(GOLD)
    elif kind == "scarf":
        c.move_to(40, 180)
        c.curve_to(30, 0, 170, 0, 160, 180)
        c.line_to(130, 180)
        c.curve_to(156, 120, 150, 58, 100, 56)
        c.curve_to(50, 58, 44, 120, 70, 180)
        c.close_path()
        p.fill(color)
    elif kind == "band":
        c.move_to(54, 76)
        c.curve_to(80, 56, 120, 56, 146, 76)
        p.line(color, 11)


def person(p, woman, skin, hair, style, extra, cloth, accent, beard, collar):
    """Draws head and shoulders in the 200 x 200 units of a portrait. `extra` is a kind of headwear or "glasses"."""
    if extra != "scarf":
        hair_back(p, style, hair)
    # Shoulders, neck, head.
    p.c.move_to(20, 210)
    p.c.curve_to(24, 156, 70, 152, 100, 152)
    p.c.curve_to(130, 152, 176, 156, 180, 210)
    p.c.close_path()
    p.fill(cloth)
    p.polygon([(78, 150), (100, 182), (122, 150)])
    p.fill(lighter(cloth, 0.6) if collar else skin)
    p.rounded(84, 126, 32, 40, 14)
    p.fill(darker(skin, 0.16))
    for x in (54, 146):
        p.circle(x, 100, 10)
        p.fill(darker(skin, 0.1))
    p.rounded(55, 46, 90, 104, 44)
    p.fill(skin)
    # The face.
    for x in (80, 120):
        p.circle(x, 98, 5.5)
        p.fill(INK)
        p.circle(x + 1.8, 96, 1.8)
        p.fill((1, 1, 1))
        p.c.move_to(x - 10, 84)
        p.c.curve_to(x - 4, 78, x + 4, 78, x + 10, 84)
        p.line(darker(hair if style != "bald" else HAIRS[1], 0.2), 4)
    p.c.move_to(100, 104)
    p.c.line_to(97, 115)
    p.c.line_to(103, 115)
    p.line(darker(skin, 0.3), 2.5)
    for x in (70, 130):
        p.circle(x, 115, 9)
        p.fill(RED, 0.16)
    p.c.move_to(84, 126)
    p.c.curve_to(92, 137, 108, 137, 116, 126)
    if woman:
        p.c.close_path()
        p.fill(rgb("c23a4b"))
    else:
        p.line(darker(skin, 0.55), 4)
        if beard == 1:
            p.c.move_to(56, 108)
            p.c.curve_to(58, 162, 142, 162, 144, 108)
            p.c.curve_to(132, 126, 122, 120, 100, 120)
            p.c.curve_to(78, 120, 68, 126, 56, 108)
            p.fill(hair if style != "bald" else HAIRS[1])
            p.rounded(88, 127, 24, 6, 3)
            p.fill(rgb("c98a80"))
        elif beard == 3:
            p.c.move_to(78, 122)
            p.c.curve_to(88, 112, 112, 112, 122, 122)
            p.c.curve_to(112, 121, 88, 121, 78, 122)
            p.line(hair if style != "bald" else HAIRS[1], 6)
    if extra not in ("turban", "scarf"):
        hair_front(p, style, hair)
    if extra == "glasses":
        for x in (79, 121):
            p.circle(x, 98, 15)
            p.line(INK, 4)
        p.c.move_to(94, 96)
        p.c.line_to(106, 96)
        p.line(INK, 4)
    elif extra:
        headwear(p, extra, accent)


def rays(p, ground):
    """Draws the background of a portrait."""
    p.c.rectangle(0, 0, S, S)
    p.fade(lighter(ground, 0.25), darker(ground, 0.12), 0, S)
    for i in range(12):
        a = i * math.pi / 6
        p.polygon([(100, 100), (100 + math.cos(a) * 180, 100 + math.sin(a) * 180),
                   (100 + math.cos(a + 0.26) * 180, 100 + math.sin(a + 0.26) * 180)])
        p.fill((1, 1, 1), 0.1)


def portrait(number):
    pick = random.Random(number * 7919)
    woman = number % 2 == 0
    style = pick.choice(("long", "bun", "braids", "side", "afro") if woman else ("short", "side", "spikes", "bald", "afro"))
    extra = (None, "glasses", "band", "cap", None, "hat", "turban", "scarf")[(number * 3 + number // 8) % 8]
    if extra == "turban" and woman:
        extra = "scarf"
    elif extra == "scarf" and not woman:
        extra = "turban"
    ground = GROUNDS[number % len(GROUNDS)]
    cloth = CLOTHES[(number * 3 + number // 10) % len(CLOTHES)]
    accent = CLOTHES[(number * 3 + 4 + number // 6) % len(CLOTHES)]

    with Picture(f"{FOLDER}profile_pic{number}.jpg", S, S) as p:
        rays(p, ground)
        person(p, woman, SKINS[(number * 5 + number // 7) % len(SKINS)], HAIRS[(number * 2 + number // 9) % len(HAIRS)],
               style, extra, cloth, accent if accent != cloth else GOLD, None if woman else number % 5, number % 3 > 0)


def robot():
    """The portrait of the players called "BOT-1", "BOT-2" and so on."""
    metal, shade, dark, light = rgb("dfe6f2"), rgb("aab6cf"), rgb("6f7c9c"), rgb("7ff0e0")
    with Picture(f"{FOLDER}profile_pic1600.jpg", S, S) as p:
        rays(p, rgb("8d7ae6"))
        # Shoulders with a panel, and the neck.
        p.c.move_to(22, 210)
        p.c.curve_to(24, 158, 66, 154, 100, 154)
        p.c.curve_to(134, 154, 176, 158, 178, 210)
        p.c.close_path()
        p.fade(metal, shade, 154, 200)
        p.rounded(72, 168, 56, 50, 10)
        p.fill(dark)
        for x, color in ((86, RED), (100, GOLD), (114, GREEN)):
            p.circle(x, 181, 5)
            p.fill(color)
        for y in (140, 148):
            p.rounded(82, y, 36, 9, 4)
            p.fill(dark if y == 140 else darker(shade, 0.2))
        # The antenna and the ears.
        p.c.move_to(100, 48)
        p.c.line_to(100, 28)
        p.line(dark, 6)
        p.circle(100, 22, 10)
        p.fill(RED)
        p.circle(97, 19, 3)
        p.fill((1, 1, 1), 0.7)
        for x in (36, 148):
            p.rounded(x, 78, 16, 38, 7)
            p.fill(GOLD)
        # The head, and the face on its screen.
        p.rounded(46, 46, 108, 98, 32)
        p.fade(lighter(metal, 0.6), shade, 46, 144)
        p.rounded(57, 63, 86, 64, 22)
        p.fill(rgb("27305a"))
        for x in (81, 119):
            p.circle(x, 88, 10)
            p.fill(light)
            p.circle(x + 3, 84, 3.5)
            p.fill((1, 1, 1))
        for x in (69, 131):
            p.circle(x, 105, 6)
            p.fill(rgb("f295b8"), 0.55)
        p.c.move_to(86, 106)
        p.c.curve_to(92, 117, 108, 117, 114, 106)
        p.line(light, 5)


def silhouette():
    with Picture(f"{FOLDER}profile_pic1500.jpg", S, S) as p:
        p.c.rectangle(0, 0, S, S)
        p.fade(LILAC, PLUM, 0, S)
        p.circle(100, 82, 38)
        p.fill(lighter(LILAC, 0.45))
        p.c.move_to(28, 210)
        p.c.curve_to(30, 140, 70, 132, 100, 132)
        p.c.curve_to(130, 132, 170, 140, 172, 210)
        p.fill(lighter(LILAC, 0.45))


def ring(name, top, bottom, width, edge=None):
    with Picture(f"{FOLDER}{name}.png", S, S) as p:
        r = 98 - width / 2
        if edge:
            p.circle(100, 100, r)
            p.line(edge, width + 3)
        p.circle(100, 100, r)
        g = cairo.LinearGradient(0, 0, 0, S)
        g.add_color_stop_rgb(0, *top)
        g.add_color_stop_rgb(1, *bottom)
        p.c.set_source(g)
        p.c.set_line_width(width)
        p.c.stroke()


def frame(name, top, bottom, width):
    """Draws the metal ring around a seat's picture, with its shadow on the table."""
    margin = 20
    with Picture(f"{FOLDER}{name}.png", S + 2 * margin, S + 2 * margin) as p:
        p.c.translate(margin, margin)
        with p.soft(7):
            p.circle(100, 108, 99)
            p.fill((0, 0, 0), 0.8)
        p.c.save()
        p.c.set_operator(cairo.OPERATOR_CLEAR)
        p.circle(100, 100, 92)
        p.c.fill()
        p.c.restore()
        p.circle(100, 100, 96)
        p.line(INK, 8)
        p.circle(100, 100, 98 - width / 2)
        metal = cairo.LinearGradient(30, 0, 170, S)
        for share, color in ((0, top), (0.45, mix(top, bottom, 0.7)), (0.55, mix(top, bottom, 0.35)), (1, bottom)):
            metal.add_color_stop_rgb(share, *color)
        p.c.set_source(metal)
        p.c.set_line_width(width)
        p.c.stroke()
        p.circle(100, 100, 97.5 - width)
        p.line(INK, 2.5, 0.85)


def seat():
    with Picture(f"{FOLDER}profilepic_bg_transparent.png", S, S):
        pass
    frame("profilepic_bg_v2", rgb("fbf8ff"), rgb("7d6fa8"), 8)
    frame("profilepic_bg_gold", rgb("fff0b0"), rgb("c96f10"), 11)
    # For a player who is out of the hand: hides the table below the dimmed portrait and has the same light.
    with Picture(f"{FOLDER}dark_seat.png", S + 40, S + 40) as p:
        p.c.translate(20, 20)
        with p.soft(7):
            p.circle(100, 108, 99)
            p.fill((0, 0, 0), 0.8)
        p.circle(100, 100, 99)
        p.fill(rgb("0f0b1d"))
        p.circle(100, 100, 94)
        p.line(rgb("4a4266"), 8)
        p.circle(100, 100, 90)
        p.fade(rgb("423a5e"), rgb("262038"), 10, 190)
    # Drawn in grey, since the code tints it.
    ring("profilepic_progress", (0.94, 0.94, 0.94), (0.7, 0.7, 0.7), 14)
    with Picture(f"{FOLDER}profile_pic_circle_anim.png", S, S) as p:
        for i in range(40):
            p.c.new_path()
            p.c.arc(100, 100, 88, i * 0.11, i * 0.11 + 0.12)
            p.line((1, 1, 1), 10, i / 40)
    with Picture(f"{FOLDER}gift_bg.png", 76, 76) as p:
        p.circle(38, 38, 34)
        p.fade(PLUM, NIGHT, 0, 76, keep=True)
        p.line(GOLD, 4)
        p.rounded(20, 36, 36, 24, 4)
        p.fill(RED)
        p.rounded(17, 27, 42, 12, 4)
        p.fill(lighter(RED, 0.2))
        p.c.rectangle(34, 27, 8, 33)
        p.fill(GOLD)
        for dx in (-7, 7):
            p.circle(38 + dx, 21, 6)
            p.line(GOLD, 4)
    with Picture(f"{FOLDER}bet_overlay.png", S, S / 2) as p:
        p.c.arc(100, 100, 94, math.pi, 2 * math.pi)
        p.c.close_path()
        p.fill(INK, 0.7)
    with Picture(f"{FOLDER}chat_bg.png", 180, 84) as p:
        p.shadow(6, 4, 168, 56, 20, 4)
        p.polygon([(78, 56), (90, 78), (104, 56)])
        p.fill(CREAM)
        p.rounded(6, 4, 168, 56, 20)
        p.fill(CREAM)


@in_each_language
def stamp():
    """The mark on a Teen Patti player who has looked at their cards."""
    with Picture(f"{FOLDER}seen_stamp.png", 92, 44) as p:
        p.rounded(3, 3, 86, 36, 8)
        p.fill(CREAM, 1, keep=True)
        p.line(GREEN_DARK, 4)
        p.text(say("SEEN"), 46, 21, 25, GREEN_DARK, most=74)


def draw():
    for number in range(1, 81):
        portrait(number)
    robot()
    silhouette()
    seat()
    stamp()
