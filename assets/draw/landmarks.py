"""The landmarks of the world tour. Each stands on the ground at y = 0, is about 200 wide and up to 150 high, and
fills the rest of the picture with sky and ground."""

import random

import tables
import tiles
from style import *

FAR = 1600


def box(p, x, y, w, h, color, dark=0.22):
    """A wall whose right part is in the shade. y is its lower edge."""
    p.c.rectangle(x, y - h, w, h)
    p.fill(color)
    p.c.rectangle(x + w * 0.6, y - h, w * 0.4, h)
    p.fill(darker(color, dark))


def windows(p, x, y, w, h, color, seed):
    pick = random.Random(seed)
    for wy in range(int(y - h) + 5, int(y) - 4, 8):
        for wx in range(int(x) + 4, int(x + w) - 4, 7):
            if pick.random() < 0.6:
                p.c.rectangle(wx, wy, 3, 4)
                p.fill(color, 0.85)


def town(p, seed, low, high, color, light=rgb("fff0b8"), start=-FAR, end=FAR):
    pick = random.Random(seed)
    x = start
    while x < end:
        w, h = pick.randint(16, 34), pick.randint(low, high)
        box(p, x, 0, w, h, color, 0.12)
        windows(p, x, 0, w, h, light, pick.random())
        x += w + pick.randint(0, 6)


def ground(p, color, sea=False):
    p.c.rectangle(-FAR, 0, 2 * FAR, FAR)
    p.fade(color, darker(color, 0.25), 0, 160)
    if sea:
        pick = random.Random(3)
        for _ in range(260):
            p.c.rectangle(pick.uniform(-FAR, FAR), pick.uniform(5, 160), pick.uniform(14, 40), 1.6)
            p.fill((1, 1, 1), 0.3)


def cloud(p, x, y, size, alpha=0.9):
    for dx, dy, r in ((-1, 0, 0.5), (-0.35, -0.35, 0.62), (0.4, -0.25, 0.56), (1, 0, 0.45), (0, 0.05, 0.6)):
        p.circle(x + dx * size, y + dy * size, r * size)
        p.fill((1, 1, 1), alpha)


def palm(p, x, y, size, color=rgb("2f8f5b")):
    p.c.move_to(x, y)
    p.c.curve_to(x + size * 0.05, y - size * 0.4, x + size * 0.1, y - size * 0.7, x + size * 0.22, y - size)
    p.line(rgb("8a5f3c"), size * 0.1)
    for angle in (200, 235, 270, 305, 340, 10):
        a = math.radians(angle)
        tip = (x + size * 0.22 + math.cos(a) * size * 0.6, y - size + math.sin(a) * size * 0.36 + size * 0.12)
        p.c.move_to(x + size * 0.22, y - size)
        p.c.curve_to(x + size * 0.22 + math.cos(a) * size * 0.3, y - size * 1.05 + math.sin(a) * size * 0.34, tip[0],
                     tip[1] - size * 0.16, *tip)
        p.line(color, size * 0.11)


def las_vegas(p):
    town(p, 3, 24, 62, rgb("8a6bb0"))
    ground(p, rgb("e0a070"))
    for i in range(10):
        a = i * math.pi / 5
        p.c.move_to(-70, -52)
        p.c.line_to(-70 + math.cos(a) * 40, -52 + math.sin(a) * 40)
        p.line((1, 1, 1), 1.5, 0.8)
        p.circle(-70 + math.cos(a) * 40, -52 + math.sin(a) * 40, 4)
        p.fill((RED, GOLD, BLUE)[i % 3])
    p.circle(-70, -52, 40)
    p.line((1, 1, 1), 3)
    p.polygon([(-90, 0), (-70, -52), (-50, 0)])
    p.line((1, 1, 1), 3)
    for x in (4, 46):
        box(p, x, 0, 6, 90, rgb("d9d9ea"))
    p.c.move_to(25 - 62, -84)
    p.c.curve_to(-10, -126, 66, -126, 92, -84)
    p.c.curve_to(66, -44, -10, -44, -37, -84)
    p.fill(rgb("fff4d8"), keep=True)
    p.line(RED, 5)
    p.star(27, -124, 17)
    p.fill(GOLD, keep=True)
    p.line(RED, 2)
    for kind, x in zip("shcd", (-12, 14, 40, 66)):
        p.suit(kind, x, -84, 24)


def new_york(p):
    town(p, 8, 34, 84, rgb("7d8fb5"))
    for x, w, h, color in ((-92, 30, 92, rgb("a4b4d2")), (62, 32, 100, rgb("9fb0cf")), (-50, 24, 76, rgb("b9c4da"))):
        box(p, x, 0, w, h, color)
        windows(p, x, 0, w, h, rgb("fff0b8"), x)
    for w, h in ((46, 60), (36, 92), (24, 112), (12, 122)):
        box(p, 8 - w / 2, 0, w, h, rgb("d9c9a8"))
    windows(p, -8, 0, 34, 92, rgb("fff7dc"), 4)
    p.c.rectangle(6.5, -148, 3, 28)
    p.fill(rgb("c0b08c"))
    ground(p, rgb("5f9fc4"), True)


def rio(p):
    for x, w, h in ((-260, 300, 60), (260, 320, 80), (560, 300, 60), (-560, 340, 80)):
        p.c.move_to(x - w / 2, 0)
        p.c.curve_to(x - w / 4, -h * 1.3, x + w / 4, -h * 1.3, x + w / 2, 0)
        p.fill(rgb("5d9d78"))
    p.c.move_to(20, 0)
    p.c.curve_to(26, -90, 44, -112, 60, -112)
    p.c.curve_to(80, -112, 92, -70, 108, 0)
    p.fill(rgb("5f8f6f"))
    p.c.move_to(60, -112)
    p.c.curve_to(80, -112, 92, -70, 108, 0)
    p.c.line_to(72, 0)
    p.fill(rgb("4a7a5e"))
    p.c.move_to(-130, 0)
    p.c.curve_to(-90, -40, -80, -76, -48, -78)
    p.c.curve_to(-20, -76, -6, -34, 26, 0)
    p.fill(rgb("6fae7f"))
    stone = rgb("f3efe4")
    box(p, -53, -76, 10, 10, stone)
    p.polygon([(-54, -84), (-51, -122), (-45, -122), (-42, -84)])
    p.fill(stone)
    p.polygon([(-80, -118), (-48, -124), (-16, -118), (-16, -113), (-48, -110), (-80, -113)])
    p.fill(stone)
    p.circle(-48, -129, 5.5)
    p.fill(stone)
    ground(p, rgb("3fa5bd"), True)


def cape_town(p):
    for x, w, h in ((-420, 360, 70), (420, 380, 66)):
        p.polygon([(x - w / 2, 0), (x - w * 0.1, -h), (x + w * 0.08, -h * 0.9), (x + w / 2, 0)])
        p.fill(rgb("8c9f9b"))
    p.polygon([(-150, 0), (-92, -50), (-80, -94), (70, -94), (84, -46), (104, -62), (150, 0)])
    p.fill(rgb("a08f86"))
    p.polygon([(-92, -50), (-80, -94), (70, -94), (84, -46), (60, -56), (40, -40), (8, -58), (-28, -40), (-60, -58)])
    p.fill(rgb("c2ae9e"))
    for x in (-60, -28, 4, 36):
        cloud(p, x, -97, 14)
    town(p, 12, 8, 24, rgb("f2e3cf"), rgb("8fb4cc"), -110, 110)
    ground(p, rgb("4fa3c7"), True)


def pyramids(p):
    p.glow(70, -110, 34, (1, 1, 1), 0.9, 0.5)
    for x, size in ((-300, 60), (330, 70), (72, 62), (-66, 84), (6, 116)):
        p.polygon([(x - size, 0), (x, -size * 0.92), (x + size, 0)])
        p.fill(rgb("eec77e"))
        p.polygon([(x, -size * 0.92), (x + size, 0), (x + size * 0.22, 0)])
        p.fill(rgb("c99a58"))
        for i in range(1, 7):
            y = -size * 0.92 * i / 7
            p.c.move_to(x - size * (1 - i / 7), y)
            p.c.line_to(x + size * 0.22 * (1 - i / 7), y)
            p.line(rgb("c99a58"), 0.8, 0.5)
    ground(p, rgb("ecc888"))
    for x, size in ((-92, 42), (-80, 32), (96, 36)):
        palm(p, x, 5, size)


def paris(p):
    town(p, 21, 18, 34, rgb("d8cfc4"), rgb("8f9fb8"))
    ground(p, rgb("8fc07c"))
    iron, shade = rgb("9a6f52"), rgb("7b553f")
    p.polygon([(-46, 0), (-30, 0), (-13, -40), (13, -40), (30, 0), (46, 0), (19, -56), (9, -100), (3, -144), (-3, -144),
               (-9, -100), (-19, -56)])
    p.fill(iron)
    p.polygon([(30, 0), (46, 0), (19, -56), (9, -100), (3, -144), (0, -144), (3, -100), (8, -44), (13, -40)])
    p.fill(shade)
    p.c.arc(0, -4, 27, math.pi, 2 * math.pi)
    p.line(iron, 4)
    for y, w in ((-40, 26), (-60, 20), (-104, 11)):
        p.rounded(-w, y - 5, 2 * w, 6, 2)
        p.fill(lighter(iron, 0.25))
    for y in range(-96, -64, 8):
        w = 9 + (y + 100) * 0.22
        p.c.move_to(-w, y)
        p.c.line_to(w, y + 7)
        p.c.move_to(w, y)
        p.c.line_to(-w, y + 7)
        p.line(lighter(iron, 0.4), 1.2)
    for x in (-96, -78, 74, 92):
        p.circle(x, -12, 12)
        p.fill(rgb("5da467"))


def onion(p, x, y, w, color):
    """A dome whose lower edge is at y."""
    p.c.move_to(x - w * 0.42, y)
    p.c.curve_to(x - w * 0.75, y - w * 0.5, x - w * 0.2, y - w * 0.75, x, y - w * 1.15)
    p.c.curve_to(x + w * 0.2, y - w * 0.75, x + w * 0.75, y - w * 0.5, x + w * 0.42, y)
    p.c.close_path()
    p.fill(color)
    p.c.move_to(x, y - w * 1.15)
    p.c.curve_to(x + w * 0.2, y - w * 0.75, x + w * 0.75, y - w * 0.5, x + w * 0.42, y)
    p.c.line_to(x + w * 0.12, y)
    p.c.close_path()
    p.fill(darker(color, 0.14))
    p.c.rectangle(x - 1, y - w * 1.3, 2, w * 0.2)
    p.fill(GOLD)


def agra(p):
    for x in range(-FAR, FAR, 64):
        p.circle(x, -4, 26)
        p.fill(rgb("7db486"))
    ground(p, rgb("9bc98a"))
    white, shade = rgb("fdf8f0"), rgb("d8cbc8")
    p.c.rectangle(-100, -12, 200, 12)
    p.fill(shade)
    for x in (-90, 90):
        box(p, x - 4, -12, 8, 80, white, 0.1)
        onion(p, x, -92, 11, white)
    box(p, -54, -12, 108, 50, white, 0.1)
    onion(p, 0, -66, 50, white)
    for x in (-36, 36):
        box(p, x - 8, -62, 16, 8, white, 0.1)
        onion(p, x, -70, 16, white)
    for x, w, h in ((0, 26, 42), (-36, 14, 17), (36, 14, 17)):
        for y in ((-12,) if x == 0 else (-12, -36)):
            p.c.move_to(x - w / 2, y)
            p.c.line_to(x - w / 2, y - h * 0.6)
            p.c.curve_to(x - w / 2, y - h * 0.85, x - 2, y - h * 0.9, x, y - h)
            p.c.curve_to(x + 2, y - h * 0.9, x + w / 2, y - h * 0.85, x + w / 2, y - h * 0.6)
            p.c.line_to(x + w / 2, y)
            p.c.close_path()
            p.fill(rgb("a9a0b8"))
    p.polygon([(-14, 0), (14, 0), (60, 160), (-60, 160)])
    p.fill(rgb("7cc4dc"))


def singapore(p):
    town(p, 31, 26, 74, rgb("8db6c9"))
    for x in (-52, -8, 36):
        p.polygon([(x - 12, 0), (x - 5, -96), (x + 15, -96), (x + 19, 0)])
        p.fill(rgb("e8eef2"))
        p.polygon([(x + 6, 0), (x + 7, -96), (x + 15, -96), (x + 19, 0)])
        p.fill(rgb("b7c8d4"))
        for y in range(-88, -6, 9):
            p.c.rectangle(x - 6, y, 20, 2)
            p.fill(rgb("6f9fb8"), 0.7)
    p.c.move_to(-84, -104)
    p.c.curve_to(-40, -112, 40, -112, 92, -108)
    p.c.curve_to(76, -92, -40, -90, -66, -94)
    p.c.close_path()
    p.fill(rgb("f6f8fa"), keep=True)
    p.line(rgb("8fa9ba"), 1.5)
    for x in range(-56, 74, 13):
        p.circle(x, -111, 5)
        p.fill(rgb("5da467"))
    ground(p, rgb("4aa0c4"), True)


def sydney(p):
    p.c.arc(-20, 8, 112, math.pi * 1.06, math.pi * 1.94)
    p.line(rgb("6f7f96"), 6)
    p.c.arc(-20, 30, 120, math.pi * 1.1, math.pi * 1.9)
    p.line(rgb("6f7f96"), 4)
    for x in range(-124, 90, 14):
        top = 8 - math.sqrt(max(0, 112 ** 2 - (x + 20) ** 2))
        p.c.move_to(x, top)
        p.c.line_to(x, -26)
        p.line(rgb("6f7f96"), 1.8)
    p.c.rectangle(-FAR, -30, 2 * FAR, 6)
    p.fill(rgb("5f6f88"))
    town(p, 17, 12, 30, rgb("9fb6cc"), start=-FAR, end=-150)
    town(p, 18, 12, 30, rgb("9fb6cc"), start=150, end=FAR)
    p.c.rectangle(-82, -12, 174, 12)
    p.fill(rgb("c9a78c"))
    for x, size, way in ((-48, 50, 1), (-16, 66, 1), (18, 50, 1), (62, 40, -1), (86, 26, -1)):
        p.c.move_to(x - 22 * way, -12)
        p.c.curve_to(x - 18 * way, -12 - size * 0.7, x + 4 * way, -12 - size, x + 20 * way, -14 - size)
        p.c.curve_to(x + 12 * way, -12 - size * 0.6, x + 16 * way, -12 - size * 0.3, x + 24 * way, -12)
        p.c.close_path()
        p.fill(rgb("fffaf0"), keep=True)
        p.line(rgb("cbb9aa"), 1.5)
    ground(p, rgb("3f92c4"), True)


def tokyo(p):
    p.c.move_to(-150, 0)
    p.c.curve_to(-70, -30, -40, -120, -14, -126)
    p.c.line_to(18, -126)
    p.c.curve_to(44, -120, 74, -30, 154, 0)
    p.fill(rgb("7f96c6"))
    p.polygon([(-47, -88), (-14, -126), (18, -126), (52, -86), (34, -76), (20, -92), (4, -72), (-12, -92), (-28, -76)])
    p.fill((1, 1, 1))
    for x in range(-FAR, FAR, 46):
        p.circle(x, 0, 24)
        p.fill(rgb("f5b3c6") if (x // 46) % 3 else rgb("86bd86"))
    ground(p, rgb("9fcf92"))
    for i in range(4):
        y, w = -i * 22, 34 - i * 5
        p.c.rectangle(50 - w * 0.6, y - 20, w * 1.2, 20)
        p.fill(rgb("fff2df"))
        p.polygon([(50 - w - 8, y - 16), (50 - w * 0.5, y - 27), (50 + w * 0.5, y - 27), (50 + w + 8, y - 16)])
        p.fill(rgb("c8473f"))
    p.c.rectangle(48.5, -108, 3, 18)
    p.fill(GOLD)
    for x in (-78, -42):
        p.c.rectangle(x, -52, 6, 54)
        p.fill(RED)
    p.polygon([(-94, -58), (-58, -53), (-20, -58), (-24, -49), (-90, -49)])
    p.fill(RED_DARK)
    p.c.rectangle(-84, -40, 54, 5)
    p.fill(RED)


def qorin_island(p):
    ground(p, rgb("2fb0c0"), True)
    for x, w, h in ((-330, 220, 26), (360, 240, 30), (0, 240, 40)):
        p.c.move_to(x - w / 2, 10)
        p.c.curve_to(x - w / 4, -h, x + w / 4, -h, x + w / 2, 10)
        p.fill(rgb("f6dfa2"))
    p.c.move_to(-66, -18)
    p.c.curve_to(-30, -100, -16, -104, 6, -100)
    p.c.curve_to(36, -96, 40, -40, 78, -12)
    p.fill(rgb("6fae6b"))
    p.c.move_to(6, -100)
    p.c.curve_to(36, -96, 40, -40, 78, -12)
    p.c.line_to(26, -20)
    p.fill(rgb("53935a"))
    p.c.move_to(-16, -100)
    p.c.curve_to(-6, -92, 4, -108, 14, -98)
    p.line(rgb("ff8a3c"), 6)
    cloud(p, 4, -122, 13, 0.8)
    for x, y, size in ((-74, -4, 66), (-50, 2, 48), (62, 2, 58), (-340, 0, 50), (372, 0, 54)):
        palm(p, x, y, size)


def aurora_bay(p):
    for dx, color in ((-60, rgb("6ff0b4")), (10, rgb("7fd6ff")), (80, rgb("b99cff"))):
        for i in range(26):
            x = dx + i * 7 - 90 + math.sin(i * 0.5) * 8
            g = cairo.LinearGradient(0, -170, 0, -60)
            for at, level in ((0, 0), (0.6, 0.28), (1, 0)):
                g.add_color_stop_rgba(at, *color, level)
            p.c.set_source(g)
            p.c.rectangle(x, -170 + math.sin(i * 0.4) * 14, 9, 110)
            p.c.fill()
    for x, w, h in ((-420, 300, 90), (400, 320, 80), (-80, 170, 92), (76, 190, 78), (0, 150, 56)):
        p.polygon([(x - w / 2, 0), (x, -h), (x + w / 2, 0)])
        p.fill(rgb("dbe9f5"))
        p.polygon([(x, -h), (x + w / 2, 0), (x + w * 0.08, 0)])
        p.fill(rgb("9fb9d8"))
    ground(p, rgb("3f78a8"), True)
    p.c.arc(-34, 10, 30, math.pi, 2 * math.pi)
    p.fill((1, 1, 1))
    p.c.arc(-34, 10, 11, math.pi, 2 * math.pi)
    p.fill(rgb("5f86ad"))
    for x, size in ((44, 26), (60, 34), (78, 24)):
        p.polygon([(x - size * 0.4, 6), (x, 6 - size * 1.4), (x + size * 0.4, 6)])
        p.fill(rgb("2f6d6b"))


# By id: the postcard's file name, the table's felt, the sky from top to bottom, and the landmark.
PLACES = {
    0: ("las_vegas", rgb("7a2f6a"), (rgb("6a4fae"), rgb("ff9f8a")), las_vegas),
    1: ("new_york", rgb("2f5f96"), (rgb("6fb4e8"), rgb("ffe2b8")), new_york),
    2: ("rio", rgb("1f7f6a"), (rgb("4fb6e8"), rgb("d4f3ee")), rio),
    3: ("cape_town", rgb("2f7396"), (rgb("5fb0ea"), rgb("fbe6cf")), cape_town),
    4: ("cairo", rgb("946a2a"), (rgb("f6a860"), rgb("ffe9b0")), pyramids),
    5: ("paris", rgb("4a4fa0"), (rgb("8fb6f0"), rgb("ffd9dc")), paris),
    6: ("agra", rgb("a3555f"), (rgb("f29f9a"), rgb("ffe6c4")), agra),
    7: ("singapore", rgb("1f7a86"), (rgb("5fb8dc"), rgb("e6f6ea")), singapore),
    8: ("sydney", rgb("2a6fa8"), (rgb("4fa4ea"), rgb("d2eefa")), sydney),
    9: ("tokyo", rgb("9a3548"), (rgb("a9b8f0"), rgb("ffdfe8")), tokyo),
    10001: ("qorin_island", rgb("14808a"), (rgb("ff9a76"), rgb("ffe3a6")), qorin_island),
    10002: ("aurora_bay", rgb("34559a"), (rgb("17234f"), rgb("46709f")), aurora_bay),
}


def view(p, place, x, y, scale, w, h, top=0, dark=0):
    """Draws the place into a box at the picture's upper left corner. The landmark stands at (x, y)."""
    _, _, (sky, low), shape = PLACES[place]
    p.c.save()
    p.c.rectangle(0, top, w, h - top)
    p.c.clip()
    p.c.rectangle(0, top, w, h - top)
    p.fade(sky, low, top, y)
    p.c.translate(x, y)
    p.c.scale(scale, scale)
    shape(p)
    p.c.restore()
    if dark:
        p.c.rectangle(0, top, w, h - top)
        p.fill(INK, dark)


FILES = "../backend/content/files/cdn_others/"
# The place that hasn't been released yet, so it has no postcard.
COMING = 9
# The colours of the icons for event points.
EVENT_ICONS = {10001: (rgb("ffe3a6"), rgb("ff8f66")), 10002: (rgb("7a8cf0"), rgb("343f8f"))}


def flag(place):
    """The round picture on the map."""
    with Picture(f"{FILES}sagamapv1/base/flag/flag_{place}.png", 128, 128) as p:
        p.circle(64, 64, 63)
        p.c.clip()
        view(p, place, 64, 104, 0.6, 128, 128)


def postcard(place, name):
    """The postcard has room below the view, where the album writes the name."""
    with Picture(f"{FILES}collectable/{name}.png", 280, 210) as p:
        p.rounded(1, 1, 278, 208, 10)
        p.fill(rgb("fffaf0"))
        p.c.save()
        p.c.translate(12, 12)
        p.rounded(0, 0, 256, 146, 5)
        p.c.clip()
        view(p, place, 128, 122, 0.8, 256, 146)
        p.c.restore()


def event(place, folder):
    """An event's tile in the lobby and the icon of its points. The game writes the name on the tile."""
    with Picture(f"{folder}dashboard_tile.png", 220, 320) as p:
        p.shadow(8, 6, 204, 302, 26, 7)
        p.c.save()
        p.rounded(8, 6, 204, 302, 26)
        p.c.clip()
        view(p, place, 110, 186, 0.92, 220, 320)
        p.c.rectangle(0, 196, 220, 124)
        p.fade(INK, INK, 196, 320, alpha=0.82)
        p.c.restore()
        tiles.rim(p, rgb("1f6fae"))
    light, dark = EVENT_ICONS[place]
    with Picture(f"{folder}plane_icon_qorin_island.png", 64, 64) as p:
        p.circle(32, 32, 30)
        p.fade(lighter(light, 0.3), dark, 2, 62, keep=True)
        p.line(CREAM, 3)
        if place == 10001:
            palm(p, 25, 55, 33)
        else:
            for i in range(6):
                p.c.save()
                p.c.translate(32, 32)
                p.c.rotate(i * math.pi / 3)
                for x, y, to_x, to_y in ((0, 0, 0, -21), (0, -12, -6, -18), (0, -12, 6, -18)):
                    p.c.move_to(x, y)
                    p.c.line_to(to_x, to_y)
                p.c.set_line_cap(cairo.LINE_CAP_ROUND)
                p.line((1, 1, 1), 3.4)
                p.c.restore()


def draw():
    for place, (name, felt, (sky, low), _) in PLACES.items():
        folder = f"{FILES}sagamapv1/location_{place}/"
        flag(place)
        if place != COMING:
            postcard(place, name)
        # The background of the buy-in popup, which covers the middle. Narrow screens show half of it.
        with Picture(f"{folder}buy_in_image_0.jpg", 1351, 608) as p:
            view(p, place, 385, 400, 0.74, 1351, 608)
        tables.location(f"{folder}table_bg_0.jpg", felt, sky, low,
                        lambda p, at=place: view(p, at, tables.W / 2, 138, 0.86, tables.W, tables.H, dark=0.34))
        if place in EVENT_ICONS:
            event(place, folder)
