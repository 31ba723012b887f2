"""The table tops. They are dark and plain, so that white and yellow text is readable everywhere."""

import contextlib
import random

from style import *

W, H = 1400, 608
# Pixels per unit. The table fills the largest screens.
SHARP = 1.25

# The width of the rail, and the position of the lamp above the cards.
RAIL = 36
LAMP = (W / 2, 282)


@contextlib.contextmanager
def table_picture(path):
    with Picture(path, W * SHARP, H * SHARP) as p:
        p.c.scale(SHARP, SHARP)
        yield p


def oval(p, inset=0, down=0, top=96, low=540):
    """The table as seen from its near side: narrower and flatter at the far side."""
    middle, half = (top + low) / 2, (low - top) / 2
    wide, deep = 612 - inset, half - inset * 0.86
    points = []
    for i in range(360):
        a = i * math.pi / 180
        x, y = (math.copysign(abs(part) ** 0.64, part) for part in (math.cos(a), math.sin(a)))
        near = y * deep / half
        points.append((W / 2 + x * wide * (1 + 0.07 * near), middle + y * deep * (1 + 0.03 * near) + down))
    p.polygon(points)


def pool(p, stops, x, y, r, flat=0.5):
    """Fills the path with light from straight above. Each stop is (distance from the centre, from 0 to 1; colour;
    alpha)."""
    light = cairo.RadialGradient(0, 0, 0, 0, 0, r)
    for share, color, alpha in stops:
        light.add_color_stop_rgba(share, *color, alpha)
    light.set_matrix(cairo.Matrix(1, 0, 0, 1 / flat, -x, -y / flat))
    p.c.set_source(light)
    p.c.fill()


def lit(cloth, light):
    """Returns the cloth's colour in the warm light of the lamp. The brightness is limited, so that white text is
    readable on the lightest cloth."""
    light *= min(1, 0.46 / max(cloth))
    return tuple(min(1, part * light * warmth) for part, warmth in zip(cloth, (1.05, 1, 0.95)))


def lounge(p, room):
    """A quiet room, out of focus: lit niches in a panelled wall, small lamps between them, and curtains."""
    wall = mix(room, PLUM, 0.45)
    warm = rgb("ffb95e")
    p.c.rectangle(0, 0, W, H)
    p.fade(darker(wall, 0.5), darker(wall, 0.86), 0, H)
    with p.soft(7 * SHARP):
        for i in range(9):
            x = W / 2 + (i - 4) * 172
            # A niche with bottles and glasses in front of its light.
            p.c.new_path()
            p.c.move_to(x - 56, 230)
            p.c.line_to(x - 56, 58)
            p.c.arc(x, 58, 56, math.pi, 2 * math.pi)
            p.c.line_to(x + 56, 230)
            p.c.close_path()
            p.fade(mix(wall, warm, 0.3), darker(wall, 0.45), 0, 190)
            p.c.rectangle(x - 56, 74, 112, 6)
            p.fill(darker(wall, 0.75))
            pick = random.Random(i)
            for step in range(6):
                w, h = pick.randint(8, 12), pick.randint(22, 44)
                p.c.rectangle(x - 48 + step * 17, 74 - h, w, h)
                p.fill(pick.choice((GOLD, rgb("4fb3a0"), rgb("d65c6a"), CREAM, rgb("7b6be0"))), 0.4)
            # Pillars between the niches.
            p.c.rectangle(x + 70, 0, 32, 260)
            p.fade(lighter(wall, 0.1), darker(wall, 0.6), 0, 240)
        p.c.rectangle(0, 190, W, H)
        p.fade(darker(wall, 0.62), darker(wall, 0.9), 190, H)
        for x, side in ((0, 1), (W, -1)):
            for fold in range(4):
                p.c.rectangle(x + side * fold * 24 - (24 if side < 0 else 0), 0, 24, H)
                p.fill(mix(rgb("5a2350"), INK, 0.35 + 0.3 * (fold % 2)))
    with p.soft(3 * SHARP):
        for i in range(8):
            x = W / 2 + (i - 3.5) * 172
            p.glow(x, 48, 74, warm, 0.42)
            p.circle(x, 48, 7)
            p.fill(rgb("fff0c8"), 0.95)


def table_body(p, shape, felt, rim, y0, y1, lamp=(*LAMP, 650)):
    """Draws the parts of every table: the shadow on the floor, a thick edge, a padded rail and the cloth. `shape`
    adds the table's outline to the path, smaller by its first argument and lower by its second. `lamp` is the
    position of the light and its reach."""
    with p.soft(20 * SHARP):
        shape(-14, 40)
        p.fill((0, 0, 0), 0.75)
    for down in range(24, 0, -1):
        shape(1, down)
        p.fill(mix(darker(rim, 0.62), darker(rim, 0.9), down / 24))
    shape(1, 24)
    p.line(lighter(rim, 0.1), 1, 0.35)
    # The rail is round, so the light from above is brightest along its middle.
    for i in range(RAIL * 2):
        across = i / (RAIL * 2)
        light = math.sin(math.pi * min(1, across * 1.06 + 0.04)) ** 1.4
        dark = darker(rim, 0.86)
        shape(i / 2, 0)
        p.fade(mix(dark, rim, light * 0.8), mix(dark, lighter(rim, 0.16), light), y0, y1)
    with p.soft(1.6 * SHARP):
        shape(RAIL * 0.42, 0)
        p.line(lighter(rim, 0.62), 2.4, 0.55)
    # The ends are farther from the lamp.
    shape(0, 0)
    pool(p, [(0.5, rgb("120a0c"), 0), (1, rgb("120a0c"), 0.6)], *lamp[:2], lamp[2] * 1.12)
    shape(RAIL, 0)
    p.fill(INK)
    shape(RAIL + 1, 0)
    p.line(mix(GOLD, AMBER, 0.4), 2.2, 0.9)
    p.c.save()
    shape(RAIL + 2.5, 0)
    p.c.clip()
    # The lamp's light on the cloth.
    p.c.rectangle(0, 0, W, H)
    pool(p, [(share, lit(felt, light), 1) for share, light in ((0, 1.5), (0.28, 1.32), (0.6, 0.82), (1, 0.3))], *lamp)
    dots = random.Random(7)
    for _ in range(9000):
        p.c.rectangle(dots.uniform(60, W - 60), dots.uniform(y0, y1), 1.8, 0.8)
        p.fill((1, 1, 1) if dots.random() < 0.5 else (0, 0, 0), 0.045)
    # The rail's shadow on the cloth.
    with p.soft(9 * SHARP):
        p.c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
        p.c.rectangle(-50, -50, W + 100, H + 100)
        shape(RAIL + 4, 9)
        p.fill((0, 0, 0), 0.85)
    p.c.restore()


def top(p, felt, room, rim=WOOD, mark="s"):
    """The table in its room, under a lamp."""
    lounge(p, room)
    table_body(p, lambda inset, down: oval(p, inset, down), felt, rim, 96, 540)
    oval(p, RAIL + 40)
    p.line(lighter(felt, 0.5), 1.8, 0.3)
    if mark:
        for kind, dx in zip("shcd", (-84, -28, 28, 84)):
            p.suit(kind, W / 2 + dx, LAMP[1] + 4, 36, lit(felt, 1.65))


def scene(p, sky, ground, shapes):
    """A place at night behind the table: dark shapes against a dim sky, and the last light on the horizon."""
    p.c.rectangle(0, 0, W, H)
    p.fade(darker(sky, 0.45), darker(ground, 0.5), 0, H * 0.75)
    p.c.rectangle(0, 0, W, H)
    dusk = tuple(min(1, part * 1.55) for part in sky)
    pool(p, ((0, dusk, 0.75), (0.5, dusk, 0.3), (1, dusk, 0)), W / 2, 205, 900, 0.24)
    shapes(p)
    # Mist between the houses, and darkness around the table.
    p.c.rectangle(0, 120, W, H)
    mist = cairo.LinearGradient(0, 120, 0, H)
    for share, color, alpha in ((0, dusk, 0), (0.2, dusk, 0.26), (0.34, dusk, 0), (0.341, INK, 0), (1, INK, 0.6)):
        mist.add_color_stop_rgba(share, *color, alpha)
    p.c.set_source(mist)
    p.c.fill()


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


# Home Town, Chandigarh, Jaipiur, Paris, Bangkok, Goa, China, Switzerland: the colours of felt, sky and ground, and the
# shapes of the place.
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
    with table_picture(path) as p:
        with p.soft(1.1 * SHARP):
            scene(p, sky, ground, shapes)
        # The table is lower here, so that the place is visible above it.
        high, low = 134, 552
        felt = darker(felt, 0.12)
        table_body(p, lambda inset, down: oval(p, inset, down, high, low), felt, WOOD, high, low)
        oval(p, RAIL + 40, 0, high, low)
        p.line(lighter(felt, 0.5), 1.8, 0.3)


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
    # Tables that are downloaded from the local backend.
    felts = (FELT, rgb("2a5f96"), rgb("7c2f4c"), rgb("5a3c8c"), rgb("87602a"))
    for game in ("POKER", "TEENPATTI"):
        for number, felt in enumerate(felts if game == "POKER" else felts[::-1], 1):
            name = f"table_bg_{game}_{number}.jpg"
            tops[f"../backend/content/files/{name}/{name}"] = (darker(felt, 0.1), mix(felt, NIGHT, 0.7), WOOD)
    for path, (felt, room, rim) in tops.items():
        with table_picture(path) as p:
            top(p, darker(felt, 0.12), room, rim)
    for number, place in enumerate(LOCATIONS, 1):
        location(f"{login}location_table_{number}.jpg", *place)
