"""Collectables: banners, titles and characters for the profile, and trophies. The backend serves each picture
separately."""

import random

from avatars import CLOTHES, HAIRS, SKINS, person
from style import *

FOLDER = "../backend/content/files/cdn_others/collectablev2/"


def main(number, width, height):
    return Picture(f"{FOLDER}coll_img_main_{number}.png", width, height)


# --- Banners ---
BW, BH = 640, 200


def ridge(p, base, height, steps, color, seed):
    """A line of hills."""
    pick = random.Random(seed)
    points = [(0, BH)]
    for i in range(steps + 1):
        points.append((BW * i / steps, base - pick.uniform(0.2, 1) * height * (i % 2)))
    p.polygon(points + [(BW, BH)])
    p.fill(color)


def felt(p, color):
    for row in range(4):
        for column in range(12):
            p.suit("shcd"[(row + column) % 4], 28 + column * 54 + (row % 2) * 27, 26 + row * 50, 26, lighter(color, 0.14))


def stars(p, seed, count=60, color=CREAM):
    pick = random.Random(seed)
    for _ in range(count):
        p.circle(pick.uniform(0, BW), pick.uniform(0, BH * 0.7), pick.uniform(0.7, 2.2))
        p.fill(color, pick.uniform(0.4, 1))


# In profiles, the player's picture and name cover a banner up to x = 405, and a character covers it from x = 470 on.
# Suns and moons are between them. Behind a head, they would look like a hat.
def night(p):
    stars(p, 1)
    p.circle(440, 46, 26)
    p.fill(CREAM)
    p.circle(430, 39, 24)
    p.fill(rgb("2a5096"))
    ridge(p, 190, 60, 14, rgb("12244e"), 2)


def velvet(p):
    for x in range(0, BW, 40):
        p.c.rectangle(x, 0, 20, BH)
        p.fill((0, 0, 0), 0.13)
        p.c.rectangle(x + 24, 0, 4, BH)
        p.fill((1, 1, 1), 0.08)
    for x in range(0, BW + 80, 80):
        p.circle(x, -6, 44)
        p.fill(rgb("7a1426"), keep=True)
        p.line(GOLD, 4)


def sand(p):
    for i in range(9):
        p.c.move_to(0, 30 + i * 22)
        for x in range(0, BW, 80):
            p.c.curve_to(x + 26, 14 + i * 22, x + 54, 46 + i * 22, x + 80, 30 + i * 22)
        p.line(rgb("a97838"), 3, 0.35)
    p.circle(438, 44, 26)
    p.fill(rgb("fff2c2"), 0.9)


def garden(p):
    ridge(p, 190, 70, 8, rgb("4a9e4e"), 4)
    pick = random.Random(9)
    for _ in range(34):
        x, y, r = pick.uniform(0, BW), pick.uniform(128, 194), pick.uniform(5, 9)
        color = pick.choice([rgb("ff8fb1"), rgb("fff1a8"), rgb("ffffff"), rgb("ff6b6b")])
        for k in range(5):
            p.circle(x + math.sin(k * 1.257) * r, y + math.cos(k * 1.257) * r, r * 0.6)
            p.fill(color)
        p.circle(x, y, r * 0.5)
        p.fill(GOLD)
    p.circle(438, 44, 26)
    p.fill(rgb("fff4b0"))


def harbour(p):
    pick = random.Random(5)
    x = 0
    while x < BW:
        w, h = pick.randint(28, 58), pick.randint(40, 104)
        p.c.rectangle(x, 134 - h, w - 3, h)
        p.fill(rgb("1c2a52"))
        for wx in range(int(x) + 6, int(x) + w - 10, 10):
            for wy in range(140 - h, 124, 14):
                if pick.random() < 0.55:
                    p.c.rectangle(wx, wy, 5, 7)
                    p.fill(rgb("ffd77a"))
        x += w
    p.c.rectangle(0, 134, BW, BH)
    p.fade(rgb("2a4484"), rgb("101c3c"), 134, BH)
    for _ in range(60):
        p.c.rectangle(pick.uniform(0, BW), pick.uniform(138, 196), pick.uniform(10, 40), 2)
        p.fill(rgb("ffd77a"), pick.uniform(0.1, 0.5))


def dawn(p):
    p.circle(330, 130, 46)
    p.fill(rgb("fff0b8"))
    ridge(p, 170, 110, 6, rgb("8a5a9c"), 11)
    ridge(p, 186, 80, 10, rgb("5a3a7c"), 12)
    ridge(p, 200, 50, 14, rgb("38245a"), 13)


def festival(p):
    colors = [RED, GOLD, GREEN, BLUE, rgb("ff7ac0")]
    for row, sag in ((18, 50), (64, 40)):
        p.c.move_to(0, row)
        p.c.curve_to(210, row + sag, 430, row + sag, BW, row)
        p.line(CREAM, 2)
        for i in range(17):
            x = 20 + i * 37
            y = row + sag * 0.75 * (1 - ((x - BW / 2) / (BW / 2)) ** 2)
            p.polygon([(x - 13, y), (x + 13, y), (x, y + 26)])
            p.fill(colors[(i + row) % 5])
    pick = random.Random(8)
    for _ in range(80):
        p.c.rectangle(pick.uniform(0, BW), pick.uniform(100, 200), 7, 4)
        p.fill(pick.choice(colors))


def aurora(p):
    stars(p, 3, 90)
    # Northern lights, brightest at their lower edge.
    for i, color in enumerate((rgb("b26bff"), rgb("43d7ff"), rgb("3dffb0"))):
        for x in range(0, BW, 3):
            hem = 84 + i * 26 + math.sin(x * 0.013 + i * 1.9) * 24 + math.sin(x * 0.037 + i) * 7
            height = 74 + math.sin(x * 0.09 + i * 2) * 16
            light = cairo.LinearGradient(0, hem - height, 0, hem + 12)
            for at, level in ((0, 0), (0.6, 0.2), (0.86, 0.6), (1, 0)):
                light.add_color_stop_rgba(at, *color, level * (0.75 + 0.25 * math.sin(x * 0.021 + i * 3)))
            p.c.set_source(light)
            p.c.rectangle(x, hem - height, 3, height + 12)
            p.c.fill()
    ridge(p, 200, 50, 18, rgb("06101f"), 6)


def palace(p):
    for x, w, h in ((70, 60, 80), (200, 70, 100), (320, 110, 130), (440, 70, 100), (570, 60, 80)):
        p.c.rectangle(x - w / 2, BH - h, w, h)
        p.fade(rgb("ffe9a3"), rgb("c98322"), BH - h, BH)
        p.c.move_to(x - w * 0.55, BH - h)
        p.c.curve_to(x - w * 0.6, BH - h - w * 0.45, x - w * 0.1, BH - h - w * 0.45, x, BH - h - w * 0.75)
        p.c.curve_to(x + w * 0.1, BH - h - w * 0.45, x + w * 0.6, BH - h - w * 0.45, x + w * 0.55, BH - h)
        p.fade(rgb("fff4cc"), rgb("e39a2c"), BH - h - w * 0.7, BH - h)
        p.c.arc(x, BH - h * 0.35, w * 0.2, math.pi, 0)
        p.c.line_to(x + w * 0.2, BH)
        p.c.line_to(x - w * 0.2, BH)
        p.fill(rgb("6b2f1a"))
    stars(p, 4, 30, rgb("fff6d6"))


def waves(p):
    for i in range(7):
        p.c.move_to(-20, 60 + i * 22)
        for x in range(-20, BW, 60):
            p.c.curve_to(x + 15, 40 + i * 22, x + 45, 40 + i * 22, x + 60, 60 + i * 22)
        p.line(mix(CREAM, rgb("1b7f9e"), i / 8), 6, 0.7)
    p.polygon([(430, 96), (560, 96), (530, 128), (456, 128)])
    p.fill(WOOD)
    p.polygon([(490, 90), (490, 16), (548, 90)])
    p.fill(CREAM)
    p.polygon([(482, 90), (482, 30), (440, 90)])
    p.fill(RED)


def lanterns(p):
    stars(p, 14, 40)
    pick = random.Random(21)
    for i in range(14):
        x, y, r = 24 + i * 46, pick.uniform(30, 150), pick.uniform(12, 22)
        p.glow(x, y, r * 2.6, GOLD, 0.6)
        p.rounded(x - r * 0.7, y - r, r * 1.4, r * 2, r * 0.6)
        p.fade(rgb("ffd77a"), RED, y - r, y + r)


BANNERS = [
    (2001, rgb("1f7a5a"), rgb("0f4536"), lambda p: felt(p, FELT)),
    (2002, rgb("2f5aa8"), rgb("16264f"), night),
    (2003, rgb("c42a44"), rgb("6a1022"), velvet),
    (2004, rgb("f2d38a"), rgb("cf9d52"), sand),
    (2005, rgb("a6e3ff"), rgb("d6f7d0"), garden),
    (2006, rgb("20305e"), rgb("4a5a9c"), harbour),
    (2007, rgb("ffb27a"), rgb("ffd9a0"), dawn),
    (2008, rgb("7a3fb0"), rgb("3c1f66"), festival),
    (2009, rgb("0b1b3c"), rgb("143a4e"), aurora),
    (2010, rgb("5a2a7c"), rgb("e07a3a"), palace),
    (2101, rgb("8fdcec"), rgb("1b7f9e"), waves),
    (2102, rgb("2a1a4e"), rgb("6a2f6e"), lanterns),
]


def banner(number, top, bottom, scene):
    with main(number, BW, BH) as p:
        p.rounded(4, 4, BW - 8, BH - 8, 22)
        p.c.clip()
        p.c.rectangle(0, 0, BW, BH)
        p.fade(top, bottom, 0, BH)
        scene(p)
        p.c.reset_clip()
        p.rounded(4, 4, BW - 8, BH - 8, 22)
        p.line(GOLD, 6)


# --- Titles: a ribbon with its words. ---
TITLES = [
    (4001, "ROOKIE", GREY_DARK), (4002, "CARD FRIEND", GREEN_DARK), (4003, "NIGHT OWL", BLUE_DARK),
    (4004, "EARLY BIRD", AMBER), (4005, "GOOD SPORT", rgb("14767f")), (4006, "LUCKY HAND", GREEN),
    (4007, "COOL HEAD", BLUE), (4008, "SHARP EYE", LILAC), (4009, "HIGH ROLLER", RED_DARK),
    (4010, "TABLE CAPTAIN", rgb("22386e")), (4011, "CARD MASTER", rgb("7a1d6a")),
    (4101, "SEA TRAVELLER", rgb("1b7f9e")), (4102, "LIGHT BEARER", rgb("a8431f")),
]


def ribbon(p, w, h, color):
    for side in (1, -1):
        x = w / 2 - side * (w / 2 - 4)
        p.polygon([(x, 14), (x + side * 60, 14), (x + side * 60, h - 4), (x, h - 4), (x + side * 16, h / 2 + 5)])
        p.fill(darker(color, 0.45))
    p.rounded(30, 4, w - 60, h - 16, 10)
    p.fade(lighter(color, 0.25), darker(color, 0.1), 4, h - 12, keep=True)
    p.line(GOLD, 3)


def title(number, words, color):
    """Draws the title twice: with its words, and without them, since the game writes them itself in other languages."""
    with main(number, 360, 76) as p:
        ribbon(p, 360, 76, color)
        p.text(words, 180, 34, 32, CREAM, TITLE, outline=2, most=270)
    with Picture(f"{FOLDER}coll_img_ribbon_{number}.png", 360, 76) as p:
        ribbon(p, 360, 76, color)


# --- Characters: (id, woman, skin, hair, style, headwear, clothes, accent, beard) ---
CHARACTERS = [
    (6001, True, 3, 0, "long", None, 5, GOLD, None),
    (6002, False, 1, 3, "side", None, 2, GOLD, 0),
    (6003, True, 0, 1, "bun", "band", 4, RED, None),
    (6004, False, 4, 0, "short", "glasses", 0, GOLD, 1),
    (6005, True, 5, 0, "afro", None, 7, GOLD, None),
    (6006, False, 2, 1, "short", "cap", 0, CREAM, 1),
    (6007, True, 1, 5, "side", "hat", 5, RED_DARK, None),
    (6008, False, 0, 0, "side", "hat", 5, INK, 3),
    (6009, True, 0, 4, "bun", "crown", 1, GOLD, None),
    (6010, True, 3, 2, "braids", "pilot", 4, WOOD, None),
    (6011, False, 3, 0, "short", "turban", 1, rgb("e0406a"), 3),
    (6101, True, 2, 7, "long", "crown", 7, rgb("43d7ff"), None),
    (6102, False, 4, 6, "side", "hat", 3, rgb("ff9a3c"), 1),
]


def character(number, woman, skin, hair, style, extra, cloth, accent, beard):
    """The background is transparent, so that any banner can be behind the character."""
    with main(number, 300, 300) as p:
        p.c.scale(1.5, 1.5)
        p.c.rectangle(0, 0, 200, 200)
        p.c.clip()
        own = extra in ("crown", "pilot")
        person(p, woman, SKINS[skin], HAIRS[hair], style, None if own else extra, CLOTHES[cloth], accent, beard, True)
        if extra == "crown":
            p.polygon([(64, 56), (58, 18), (80, 36), (100, 8), (120, 36), (142, 18), (136, 56)])
            p.fade(lighter(accent, 0.4), darker(accent, 0.2), 8, 56, keep=True)
            p.line(INK, 2)
            for x in (74, 100, 126):
                p.circle(x, 47, 4)
                p.fill(RED)
        elif extra == "pilot":
            p.c.arc(100, 88, 50, math.pi, 0)
            p.c.close_path()
            p.fill(accent)
            for x in (78, 122):
                p.circle(x, 62, 17)
                p.fill(rgb("9fe0ff"), keep=True)
                p.line(GOLD, 4)


# --- Trophies ---
METALS = {"copper": rgb("c8743a"), "silver": rgb("b9c2d6"), "gold": GOLD, "ruby": rgb("e23a58"), "royal": rgb("8a5cf0")}


def foot(p, color, words=""):
    p.rounded(92, 186, 72, 16, 6)
    p.fade(lighter(color, 0.3), darker(color, 0.3), 186, 202)
    p.rounded(70, 200, 116, 40, 8)
    p.fade(WOOD, WOOD_DARK, 200, 240)
    p.rounded(88, 208, 80, 22, 4)
    p.fade(lighter(GOLD, 0.45), mix(GOLD, AMBER, 0.6), 208, 230, keep=True)
    p.line(darker(AMBER, 0.45), 1.5)
    if words:
        p.text(words, 128, 219, 15, INK, BOLD, most=72)
        return
    # Engraved stars, with light on their lower edge.
    for x, r in ((108, 6), (128, 8), (148, 6)):
        p.star(x, 220, r)
        p.fill((1, 1, 1), 0.6)
        p.star(x, 219, r)
        p.fill(darker(AMBER, 0.5))


def cup(p, color, sign="s"):
    for x in (64, 192):
        p.circle(x, 84, 30)
        p.line(darker(color, 0.3), 14)
        p.circle(x, 84, 30)
        p.line(lighter(color, 0.1), 8)
    p.polygon([(118, 150), (138, 150), (146, 190), (110, 190)])
    p.fill(darker(color, 0.2))
    p.c.move_to(62, 30)
    p.c.line_to(194, 30)
    p.c.curve_to(194, 120, 160, 160, 128, 162)
    p.c.curve_to(96, 160, 62, 120, 62, 30)
    p.fade(lighter(color, 0.35), darker(color, 0.25), 30, 162, keep=True)
    p.line(darker(color, 0.55), 3)
    p.rounded(56, 22, 144, 16, 8)
    p.fade(lighter(color, 0.55), color, 22, 38)
    p.c.move_to(78, 48)
    p.c.curve_to(80, 100, 92, 126, 106, 140)
    p.line((1, 1, 1), 7, 0.4)
    p.suit(sign, 128, 88, 56, CREAM)


def star_trophy(p, color):
    p.polygon([(118, 130), (138, 130), (146, 190), (110, 190)])
    p.fill(darker(color, 0.25))
    p.star(128, 92, 84)
    p.fade(lighter(color, 0.4), darker(color, 0.25), 10, 170, keep=True)
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.line(darker(color, 0.55), 4)
    p.star(128, 92, 50)
    p.fill((1, 1, 1), 0.25)


def sail(p, color):
    """The trophy of the first event: a ship."""
    p.polygon([(62, 148), (196, 148), (172, 190), (86, 190)])
    p.fade(lighter(color, 0.3), darker(color, 0.3), 148, 190)
    p.c.rectangle(124, 18, 7, 132)
    p.fill(WOOD_DARK)
    p.polygon([(134, 24), (134, 138), (204, 138)])
    p.fade(CREAM, mix(CREAM, color, 0.5), 24, 138)
    p.polygon([(120, 40), (120, 138), (66, 138)])
    p.fade(CREAM, mix(CREAM, color, 0.5), 40, 138)


def flame(p, color):
    """The trophy of the second event, for several wins in a row: a torch."""
    p.polygon([(104, 118), (152, 118), (138, 192), (118, 192)])
    p.fade(lighter(color, 0.3), darker(color, 0.3), 118, 192)
    for r, tint in ((1, RED), (0.72, AMBER), (0.42, rgb("fff0a0"))):
        p.c.move_to(128 - 46 * r, 118)
        p.c.curve_to(128 - 60 * r, 118 - 50 * r, 128 - 6 * r, 118 - 62 * r, 128 + 6 * r, 118 - 106 * r)
        p.c.curve_to(128 + 20 * r, 118 - 66 * r, 128 + 64 * r, 118 - 46 * r, 128 + 46 * r, 118)
        p.fill(tint)


def brain(p, color):
    """The trophy of the mini games: a fan of cards in a wreath."""
    for side in (-1, 1):
        for i in range(7):
            a = 0.5 + i * 0.36
            x, y = 128 + side * math.sin(a) * 84, 100 + math.cos(a) * 78
            p.c.save()
            p.c.translate(x, y)
            p.c.rotate(-side * (a - 0.5))
            p.c.scale(1, 0.45)
            p.circle(0, 0, 20)
            p.c.restore()
            p.fade(lighter(color, 0.3), darker(color, 0.2), y - 12, y + 12)
    for i, kind in enumerate("hsd"):
        p.c.save()
        p.c.translate(128, 168)
        p.c.rotate((i - 1) * 0.36)
        p.rounded(-28, -128, 56, 84, 7)
        p.fill(CREAM, keep=True)
        p.line(INK, 2.5)
        p.suit(kind, 0, -86, 36)
        p.c.restore()


def trophy(number, name, shape, color):
    with main(number, 256, 256) as p:
        shape(p, color)
        foot(p, color)
    with Picture(f"{FOLDER}coll_img_txt_{number}.png", 320, 60) as p:
        p.text(name.upper(), 160, 30, 34, lighter(color, 0.45), TITLE, outline=4, most=300)


def waiting():
    """The placeholder for collectables whose picture is still being downloaded. It's packaged with the app."""
    with Picture("cdn_others/collectablev2/collectable_dark_img.png", 256, 256) as p:
        cup(p, METALS["gold"])
        foot(p, METALS["gold"])
        p.c.set_operator(cairo.OPERATOR_ATOP)
        p.c.set_source_rgba(0.12, 0.08, 0.2, 0.82)
        p.c.paint()


def draw():
    waiting()
    for row in BANNERS:
        banner(*row)
    for row in TITLES:
        title(*row)
    for row in CHARACTERS:
        character(*row)
    for i, metal in enumerate(METALS):
        word = "Golden" if metal == "gold" else metal
        trophy(1001 + i, f"{word} Cup", cup, METALS[metal])
        trophy(1501 + i, f"{word} Star", star_trophy, METALS[metal])
    trophy(1101, "Regatta Cup", sail, rgb("2fa8c8"))
    trophy(1102, "Torch Run Trophy", flame, AMBER)
    trophy(10201, "Mini Game Trophy", brain, GREEN)
