"""The table tops. White and yellow text has to read everywhere on them, so they are dark and calm."""

import random

from style import *

W, H = 1400, 608


def top(p, felt, room, rim=WOOD, mark="s"):
    """An oval table seen from above in a dim room."""
    p.c.rectangle(0, 0, W, H)
    p.fade(darker(room, 0.55), darker(room, 0.8), 0, H)
    p.glow(W / 2, H / 2, W * 0.6, room, 0.35)

    x, y, w, h = 96, 64, W - 192, H - 138
    for i in range(18, 0, -1):
        p.rounded(x - i, y + 10 - i * 0.5, w + 2 * i, h + i * 1.4, h / 2 + i)
        p.fill((0, 0, 0), 0.035)
    p.rounded(x, y, w, h, h / 2)
    p.fade(lighter(rim, 0.12), darker(rim, 0.5), y, y + h)
    p.rounded(x + 5, y + 5, w - 10, h - 10, h / 2)
    p.line(lighter(rim, 0.4), 1.5, 0.5)
    p.rounded(x + 24, y + 24, w - 48, h - 48, h / 2)
    p.fill(darker(felt, 0.75))
    p.rounded(x + 28, y + 28, w - 56, h - 56, h / 2)
    p.fill(felt)
    p.c.save()
    p.rounded(x + 28, y + 28, w - 56, h - 56, h / 2)
    p.c.clip()
    p.c.rectangle(x, y, w, h)
    p.fade((0, 0, 0), (0, 0, 0), y, y + h, alpha=0.18)
    p.glow(W / 2, y + h * 0.42, w * 0.46, lighter(felt, 0.12), 0.8)
    # The nap of the felt.
    dots = random.Random(7)
    for _ in range(5200):
        p.c.rectangle(dots.uniform(x, x + w), dots.uniform(y, y + h), 1.6, 1)
        p.fill((1, 1, 1) if dots.random() < 0.5 else (0, 0, 0), 0.05)
    p.c.restore()
    p.rounded(x + 66, y + 66, w - 132, h - 132, h / 2)
    p.line(lighter(felt, 0.35), 2, 0.35)
    if mark:
        for kind, dx in zip("shcd", (-78, -26, 26, 78)):
            p.suit(kind, W / 2 + dx, y + h * 0.5, 34, lighter(felt, 0.14))


def scene(p, sky, ground, shapes):
    """A place by night behind the table: dark shapes before a dim sky."""
    p.c.rectangle(0, 0, W, H)
    p.fade(darker(sky, 0.35), darker(ground, 0.5), 0, H * 0.75)
    shapes(p)


def skyline(seed, low, high, color, roof=None):
    def shapes(p):
        pick = random.Random(seed)
        x = -20
        while x < W:
            w, h = pick.randint(50, 120), pick.randint(low, high)
            p.c.rectangle(x, 200 - h, w, h + 60)
            p.fill(color)
            if roof:
                roof(p, x, 200 - h, w, color)
            for wy in range(int(200 - h) + 12, 200, 18):
                for wx in range(int(x) + 10, int(x + w) - 12, 18):
                    if pick.random() < 0.4:
                        p.c.rectangle(wx, wy, 6, 8)
                        p.fill(GOLD, 0.45)
            x += w + pick.randint(0, 16)
    return shapes


def dome(p, x, y, w, color):
    p.c.move_to(x, y)
    p.c.curve_to(x, y - w * 0.7, x + w * 0.35, y - w * 0.5, x + w / 2, y - w * 0.85)
    p.c.curve_to(x + w * 0.65, y - w * 0.5, x + w, y - w * 0.7, x + w, y)
    p.c.close_path()
    p.fill(color)


def gable(p, x, y, w, color):
    p.polygon([(x - 8, y), (x + w / 2, y - w * 0.45), (x + w + 8, y)])
    p.fill(color)


def pagoda(p, x, y, w, color):
    for i in range(3):
        inset = i * w * 0.14
        p.polygon([(x - 14 + inset, y - i * 22), (x + w * 0.3, y - 16 - i * 22), (x + w * 0.7, y - 16 - i * 22),
                   (x + w + 14 - inset, y - i * 22)])
        p.fill(lighter(color, 0.08))


def tower(p):
    skyline(4, 30, 80, rgb("1c2446"))(p)
    for x in (700,):
        p.polygon([(x - 70, 230), (x - 16, 90), (x - 5, 8), (x + 5, 8), (x + 16, 90), (x + 70, 230)])
        p.fill(rgb("2b3560"))
        for y, w in ((90, 26), (160, 56)):
            p.c.rectangle(x - w, y, 2 * w, 7)
            p.fill(GOLD, 0.5)


def palms(p):
    p.c.rectangle(0, 130, W, 70)
    p.fade(rgb("1f6a78"), rgb("123f52"), 130, 200)
    for x, lean in ((140, 20), (330, -14), (1060, 16), (1270, -22)):
        p.c.move_to(x, 220)
        p.c.curve_to(x, 150, x + lean, 100, x + lean, 60)
        p.line(rgb("0e2f33"), 12)
        for a in range(7):
            angle = math.pi + a * math.pi / 6
            p.c.move_to(x + lean, 62)
            p.c.curve_to(x + lean + math.cos(angle) * 40, 62 + math.sin(angle) * 34, x + lean + math.cos(angle) * 70,
                         62 + math.sin(angle) * 24, x + lean + math.cos(angle) * 84, 84 + math.sin(angle) * 8)
            p.line(rgb("0e2f33"), 9)


def mountains(p):
    for x, w, h in ((150, 460, 150), (480, 520, 190), (900, 560, 175), (1290, 420, 140)):
        p.polygon([(x - w / 2, 230), (x, 230 - h), (x + w / 2, 230)])
        p.fill(rgb("2a3f63"))
        p.polygon([(x - w * 0.1, 230 - h * 0.8), (x, 230 - h), (x + w * 0.1, 230 - h * 0.8), (x + w * 0.03, 230 - h * 0.72),
                   (x - w * 0.03, 230 - h * 0.76)])
        p.fill(rgb("c9d7ee"), 0.8)


# Home Town, Chandigarh, Jaipiur, Paris, Bangkok, Goa, China, Switzerland: felt, sky, ground, what stands there.
LOCATIONS = (
    (FELT, rgb("6c4a72"), rgb("33233f"), skyline(1, 30, 70, rgb("2c1f3a"), gable)),
    (rgb("2a6f8f"), rgb("3f6f95"), rgb("22364c"), skyline(2, 50, 130, rgb("1d2f45"))),
    (rgb("a8475f"), rgb("c2674f"), rgb("5c2b3c"), skyline(3, 50, 100, rgb("55263a"), dome)),
    (rgb("3d4fa0"), rgb("4a5596"), rgb("20264d"), tower),
    (rgb("8a6a1f"), rgb("9a5a3a"), rgb("3b2430"), skyline(5, 40, 80, rgb("3a2229"), pagoda)),
    (rgb("1d8a8a"), rgb("d07a55"), rgb("1d4a5c"), palms),
    (rgb("a03434"), rgb("8c3434"), rgb("3a1620"), skyline(7, 30, 70, rgb("36131c"), pagoda)),
    (rgb("4a7fa8"), rgb("5f86ad"), rgb("26405c"), mountains),
)


def location(path, felt, sky, ground, shapes):
    with Picture(path, W, H) as p:
        scene(p, sky, ground, shapes)
        # The table stands lower here, so that the place shows above it.
        felt = darker(felt, 0.3)
        p.glow(W / 2, 470, 760, (0, 0, 0), 0.55)
        p.rounded(70, 132, W - 140, H - 190, 210)
        p.fade(lighter(WOOD, 0.1), WOOD_DARK, 132, H - 60)
        p.rounded(92, 154, W - 184, H - 234, 190)
        p.fade(lighter(felt, 0.05), darker(felt, 0.35), 154, H - 80)
        p.glow(W / 2, 300, 480, lighter(felt, 0.15), 0.5)
        p.rounded(126, 188, W - 252, H - 302, 160)
        p.line(lighter(felt, 0.35), 2, 0.35)


def draw():
    login = "csd_resources/ui/login_layer/"
    tops = {
        login + "table_bg.jpg": (FELT, rgb("3a2b60"), WOOD),
        login + "table_bg_4x_blind.jpg": (rgb("7a2b57"), rgb("40204a"), rgb("5b3a66")),
        "cdn/room_themes/table_bgv2_sitngo_100000.jpg": (rgb("2f6d4f"), rgb("27403a"), WOOD),
        "cdn/room_themes/table_bgv2_sitngo_1000000.jpg": (rgb("28608f"), rgb("223a5e"), rgb("5a4a3c")),
        "cdn/room_themes/table_bgv2_sitngo_10000000.jpg": (rgb("6a3f94"), rgb("3a2858"), rgb("54406a")),
        "cdn/room_themes/table_bgv2_sitngo_100000000.jpg": (rgb("96382f"), rgb("52242a"), rgb("6a3a2a")),
        "cdn/room_themes/table_bgv2_sitngo_1000000000.jpg": (rgb("23232e"), rgb("3a3120"), rgb("a07a2c")),
    }
    # What the local content server hands out.
    felts = (FELT, rgb("2a5f96"), rgb("7c2f4c"), rgb("5a3c8c"), rgb("87602a"))
    for game in ("POKER", "TEENPATTI"):
        for number, felt in enumerate(felts if game == "POKER" else felts[::-1], 1):
            name = f"table_bg_{game}_{number}.jpg"
            tops[f"../backend/content/files/{name}/{name}"] = (darker(felt, 0.1), mix(felt, NIGHT, 0.7), WOOD)
    for path, (felt, room, rim) in tops.items():
        with Picture(path, W, H) as p:
            top(p, darker(felt, 0.22), room, rim)
    for number, place in enumerate(LOCATIONS, 1):
        location(f"{login}location_table_{number}.jpg", *place)
