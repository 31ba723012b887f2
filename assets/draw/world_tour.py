"""The pictures of the world tour's map and popups: paths, markers, ships, clouds and the album."""

import landmarks
import world
from style import *

BASE = "../backend/content/files/cdn_others/sagamapv1/base/"
VIOLET = rgb("9b5de5")


def plane(p, x, y, size, color, turn=0):
    """A plane seen from above. It flies to the upper right unless `turn` is set."""
    c = p.c
    c.save()
    c.translate(x, y)
    c.rotate(math.radians(45 + turn))
    c.scale(size / 100, size / 100)
    c.new_path()
    c.move_to(0, -50)
    c.curve_to(8, -44, 9, -30, 9, -14)
    c.line_to(48, 14)
    c.line_to(48, 24)
    c.line_to(9, 12)
    c.line_to(7, 34)
    c.line_to(20, 44)
    c.line_to(20, 50)
    c.line_to(0, 45)
    c.line_to(-20, 50)
    c.line_to(-20, 44)
    c.line_to(-7, 34)
    c.line_to(-9, 12)
    c.line_to(-48, 24)
    c.line_to(-48, 14)
    c.line_to(-9, -14)
    c.curve_to(-9, -30, -8, -44, 0, -50)
    c.close_path()
    c.restore()
    p.fill(color)


def points_icon(path):
    with Picture(path, 64, 64) as p:
        p.circle(32, 32, 30)
        p.fade(lighter(BLUE, 0.25), BLUE_DARK, 2, 62, keep=True)
        p.line(CREAM, 3)
        plane(p, 31, 33, 42, (1, 1, 1))


def paths():
    # The map stretches the picture whose length is closest to the distance.
    for suffix, width in (("04", 40), ("05", 75), ("07", 125), ("09", 175), ("11", 250)):
        for name, color, alpha in (("glow", GOLD, 1), ("un_glow", (1, 1, 1), 0.75)):
            with Picture(f"{BASE}paths/{name}_{suffix}.png", width, 14) as p:
                p.c.set_line_cap(cairo.LINE_CAP_ROUND)
                for pen, ink, level in ((8, INK if name == "glow" else rgb("3a7fb0"), 0.35), (5, color, alpha)):
                    p.c.set_dash([7, 10] if name == "glow" else [0.5, 11], 0)
                    p.c.move_to(6, 7)
                    p.c.line_to(width - 6, 7)
                    p.line(ink, pen, level)


def markers():
    for name, color in (("here", GOLD), ("done", GREEN), ("reward", AMBER), ("locked", rgb("cfdbe6")),
                        ("event", VIOLET)):
        with Picture(f"{BASE}marker/ring_{name}.png", 160, 176) as p:
            # A pin whose tip marks the place.
            p.polygon([(46, 140), (80, 173), (114, 140)])
            p.c.set_line_join(cairo.LINE_JOIN_ROUND)
            p.fill(darker(color, 0.2), keep=True)
            p.line((1, 1, 1), 4)
            p.circle(80, 80, 77)
            p.fade(lighter(color, 0.4), darker(color, 0.2), 3, 157, keep=True)
            p.line((1, 1, 1), 4)
            p.circle(80, 80, 62)
            p.fill(rgb("f4fbff"))
    with Picture(f"{BASE}marker/shadow.png", 96, 40) as p:
        p.c.scale(1, 0.4)
        p.glow(48, 50, 47, INK, 0.5, 0.2)
    with Picture(f"{BASE}marker/halo.png", 200, 200) as p:
        for width, alpha in ((18, 0.2), (10, 0.5), (4, 1)):
            p.circle(100, 100, 88)
            p.line((1, 1, 1), width, alpha)
    with Picture(f"{BASE}marker/stamp.png", 84, 84) as p:
        p.star(42, 42, 40, 14, 0.86)
        p.fade(lighter(GREEN, 0.1), GREEN_DARK, 2, 82, keep=True)
        p.line((1, 1, 1), 4)
        p.c.move_to(25, 43)
        p.c.line_to(37, 56)
        p.c.line_to(60, 29)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.line((1, 1, 1), 9)
    with Picture(f"{BASE}marker/lock.png", 72, 84) as p:
        p.c.move_to(20, 44)
        p.c.line_to(20, 28)
        p.c.arc(36, 28, 16, math.pi, 2 * math.pi)
        p.c.line_to(52, 44)
        p.line(rgb("7f8ea3"), 9)
        p.rounded(8, 38, 56, 42, 9)
        p.fade(rgb("ffffff"), rgb("b9c6d6"), 38, 80, keep=True)
        p.line(rgb("7f8ea3"), 4)
        p.circle(36, 56, 6)
        p.fill(rgb("5f6d82"))
        p.c.rectangle(33.5, 57, 5, 13)
        p.fill(rgb("5f6d82"))
    with Picture(f"{BASE}marker/gift.png", 110, 112) as p:
        p.rounded(14, 44, 82, 62, 8)
        p.fade(lighter(RED, 0.15), RED_DARK, 44, 106, keep=True)
        p.line(INK, 4)
        p.rounded(6, 30, 98, 24, 7)
        p.fade(lighter(RED, 0.3), RED, 30, 54, keep=True)
        p.line(INK, 4)
        p.c.rectangle(47, 31, 16, 74)
        p.fill(GOLD)
        for way in (-1, 1):
            p.c.move_to(55, 31)
            p.c.curve_to(55 + way * 10, 0, 55 + way * 42, 4, 55 + way * 30, 26)
            p.c.close_path()
            p.fill(GOLD, keep=True)
            p.line(INK, 4)
    with Picture(f"{BASE}marker/clock.png", 80, 80) as p:
        p.circle(40, 40, 36)
        p.fill((1, 1, 1), keep=True)
        p.line(VIOLET, 7)
        p.c.move_to(40, 20)
        p.c.line_to(40, 41)
        p.c.line_to(54, 48)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.line(INK, 6)
    with Picture(f"{BASE}marker/plate.png", 60, 44) as p:
        p.rounded(2, 2, 56, 40, 18)
        p.fill(INK, 0.78, keep=True)
        p.line((1, 1, 1), 2, 0.55)


def travellers():
    with Picture(f"{BASE}map/ship.png", 120, 96) as p:
        p.polygon([(56, 66), (56, 10), (16, 60)])
        p.fill(rgb("fff7e6"))
        p.polygon([(64, 66), (64, 20), (100, 62)])
        p.fill(RED)
        p.c.rectangle(58, 6, 4, 64)
        p.fill(WOOD_DARK)
        p.polygon([(10, 66), (112, 66), (94, 88), (26, 88)])
        p.fade(lighter(WOOD, 0.25), WOOD, 66, 88)
    with Picture(f"{BASE}map/steamer.png", 130, 84) as p:
        p.c.rectangle(62, 10, 16, 30)
        p.fill(RED)
        p.c.rectangle(62, 10, 16, 7)
        p.fill(INK)
        p.rounded(30, 34, 70, 24, 4)
        p.fill((1, 1, 1))
        for x in range(38, 96, 12):
            p.circle(x, 46, 3.4)
            p.fill(BLUE_DARK)
        p.polygon([(6, 54), (124, 54), (106, 78), (22, 78)])
        p.fade(BLUE, BLUE_DARK, 54, 78)
    with Picture(f"{BASE}map/cloud.png", 300, 150) as p:
        landmarks.cloud(p, 150, 92, 72, 1)
        p.c.rectangle(0, 0, 300, 150)
        p.c.set_operator(cairo.OPERATOR_DEST_IN)
        p.fade((1, 1, 1), (1, 1, 1), 0, 150, alpha=0.72)
    with Picture(f"{BASE}map/whale.png", 110, 60) as p:
        p.c.move_to(8, 46)
        p.c.curve_to(20, 16, 64, 14, 84, 36)
        p.c.curve_to(90, 34, 92, 26, 88, 16)
        p.c.curve_to(98, 20, 104, 18, 108, 12)
        p.c.curve_to(108, 34, 98, 46, 82, 52)
        p.c.curve_to(56, 60, 24, 58, 8, 46)
        p.fill(rgb("3f6fa8"))
        p.circle(24, 40, 3)
        p.fill((1, 1, 1))
    with Picture(f"{BASE}map/plane.png", 96, 96) as p:
        plane(p, 50, 54, 86, INK)
        plane(p, 48, 48, 86, (1, 1, 1))


def buttons():
    with Picture(f"{BASE}ui/info_button.png", 66, 66) as p:
        p.shadow(7, 6, 52, 52, 26, 4)
        p.circle(33, 32, 27)
        p.fade(lighter(BLUE, 0.2), BLUE_DARK, 5, 59, keep=True)
        p.line(CREAM, 3.5)
        p.circle(33, 20, 4.2)
        p.fill((1, 1, 1))
        p.rounded(29, 27, 8, 21, 3)
        p.fill((1, 1, 1))
    with Picture(f"{BASE}ui/album_button.png", 150, 130) as p:
        p.shadow(14, 14, 122, 96, 10, 5)
        p.rounded(12, 12, 126, 98, 12)
        p.fade(lighter(AMBER, 0.1), rgb("a8521a"), 12, 110, keep=True)
        p.line(CREAM, 4)
        for x, y, turn, sky, low in ((52, 58, -9, rgb("6fb4e8"), GREEN), (98, 56, 8, rgb("ffb07a"), BLUE)):
            p.c.save()
            p.c.translate(x, y)
            p.c.rotate(math.radians(turn))
            p.rounded(-25, -21, 50, 42, 3)
            p.fill((1, 1, 1))
            p.c.rectangle(-21, -17, 42, 34)
            p.fill(sky)
            p.polygon([(-21, 17), (-4, -8), (8, 8), (14, 0), (21, 9), (21, 17)])
            p.fill(low)
            p.c.restore()
    # A soft band. Only its middle is stretched. Its ends fade out.
    with Picture("ui/toast_bg4.png", 370, 23) as p:
        g = cairo.LinearGradient(0, 0, 370, 0)
        for at, level in ((0, 0), (0.32, 0.88), (0.68, 0.88), (1, 0)):
            g.add_color_stop_rgba(at, *INK, level)
        p.c.set_source(g)
        p.c.rectangle(0, 0, 370, 23)
        p.c.fill()


def album():
    # The game uses this path, including its misspellings.
    with Picture("csd_resources/feature_pofile_banner/images/ui_ellements/album_icon.png", 64, 64) as p:
        p.c.save()
        p.c.translate(32, 32)
        p.c.rotate(-0.12)
        p.rounded(-28, -22, 56, 44, 4)
        p.fill((1, 1, 1), keep=True)
        p.line(INK, 2, 0.4)
        p.c.rectangle(-23, -17, 46, 34)
        p.fade(rgb("6fb4e8"), rgb("d4f0ff"), -17, 17)
        p.polygon([(-23, 17), (-6, -8), (6, 8), (12, 0), (23, 11), (23, 17)])
        p.fill(GREEN)
        p.circle(12, -9, 4)
        p.fill(GOLD)
        p.c.restore()
    with Picture(f"{BASE}album/book.png", 960, 560) as p:
        p.shadow(14, 12, 932, 524, 24, 8)
        p.rounded(12, 8, 936, 532, 24)
        p.fade(lighter(WOOD, 0.1), WOOD_DARK, 8, 540, keep=True)
        p.line(GOLD, 4)
        for x in (30, 481):
            p.rounded(x, 24, 449, 498, 10)
            p.fade(rgb("fdf3dc"), rgb("eedcb8"), 24, 522)
        g = cairo.LinearGradient(430, 0, 530, 0)
        for at, level in ((0, 0), (0.5, 0.35), (1, 0)):
            g.add_color_stop_rgba(at, *WOOD_DARK, level)
        p.c.set_source(g)
        p.c.rectangle(430, 24, 100, 498)
        p.c.fill()
    with Picture(f"{BASE}album/empty.png", 280, 210) as p:
        p.rounded(3, 3, 274, 204, 10)
        p.fill(rgb("d9c39a"), 0.55, keep=True)
        p.c.set_dash([14, 9], 0)
        p.line(rgb("a98a58"), 4)
        p.c.set_dash([], 0)
        plane(p, 140, 82, 84, rgb("b99a68"))
    for name, color in (("mark", rgb("c9ab78")), ("mark_on", AMBER)):
        with Picture(f"{BASE}album/{name}.png", 32, 32) as p:
            if name == "mark":
                p.circle(16, 16, 13)
                p.fill(color, keep=True)
                p.line((1, 1, 1), 2.5)
            else:
                p.circle(16, 16, 14.5)
                p.fill(color, keep=True)
                p.line((1, 1, 1), 3)
    for name, way in (("left", -1), ("right", 1)):
        with Picture(f"{BASE}album/{name}.png", 72, 72) as p:
            p.circle(36, 35, 32)
            p.fade(lighter(AMBER, 0.25), AMBER, 3, 67, keep=True)
            p.line(CREAM, 4)
            p.polygon([(36 - way * 11, 17), (36 + way * 17, 35), (36 - way * 11, 53)])
            p.fill((1, 1, 1))


def pin(p, x, y, size, place, color):
    """A place as on the map. (x, y) is the tip of its pin."""
    p.c.save()
    p.c.translate(x, y - size * 1.15)
    p.c.scale(size / 80, size / 80)
    p.polygon([(-34, 60), (0, 92), (34, 60)])
    p.fill(darker(color, 0.2), keep=True)
    p.line((1, 1, 1), 4)
    p.circle(0, 0, 77)
    p.fade(lighter(color, 0.4), darker(color, 0.2), -77, 77, keep=True)
    p.line((1, 1, 1), 4)
    p.circle(0, 0, 62)
    p.c.clip()
    p.c.translate(-64, -64)
    landmarks.view(p, place, 64, 104, 0.6, 128, 128)
    p.c.restore()


def first_use():
    """The pictures of the four pages that explain the tour."""
    folder = "csd_resources/feature_sagamap/"

    def page(name, paint):
        with Picture(f"{folder}{name}.png", 340, 150) as p:
            p.rounded(2, 2, 336, 146, 16)
            p.c.save()
            p.c.clip()
            paint(p)
            p.c.restore()
            p.rounded(2, 2, 336, 146, 16)
            p.line(GOLD, 3)

    def map_part(p, x, y, scale):
        p.c.save()
        p.c.scale(scale / world.DETAIL, scale / world.DETAIL)
        p.c.translate(-x * world.DETAIL, -y * world.DETAIL)
        world.whole(p)
        p.c.restore()

    def whole_map(p):
        map_part(p, 210, 90, 0.36)
        for x, y, place in ((42, 88, 0), (186, 80, 5), (300, 88, 9)):
            pin(p, x, y, 22, place, GOLD)

    def city(p):
        map_part(p, 210, 90, 0.9)
        pin(p, 170, 136, 50, 0, GOLD)
        p.c.save()
        p.c.translate(200, 86)
        p.c.rotate(-0.3)
        p.rounded(0, 0, 20, 46, 10)
        p.fill(rgb("ffe0c2"), keep=True)
        p.line(INK, 3)
        p.rounded(-12, 30, 48, 40, 14)
        p.fill(rgb("ffe0c2"), keep=True)
        p.line(INK, 3)
        p.c.restore()

    def points(p):
        p.c.rectangle(0, 0, 340, 150)
        p.fade(FELT, FELT_DARK, 0, 150)
        for x, y, color in ((52, 98, RED), (84, 106, BLUE), (68, 78, GOLD), (104, 84, GREEN), (86, 60, RED)):
            p.chip(x, y, 22, color)
        p.polygon([(142, 66), (178, 66), (178, 50), (206, 78), (178, 106), (178, 90), (142, 90)])
        p.fill(GOLD)
        p.circle(264, 76, 42)
        p.fade(lighter(BLUE, 0.25), BLUE_DARK, 34, 118, keep=True)
        p.line(CREAM, 4)
        plane(p, 262, 78, 60, (1, 1, 1))

    def reward(p):
        map_part(p, 210, 90, 0.9)
        p.glow(170, 76, 110, rgb("fff0b0"), 0.9)
        p.coin(84, 84, 30)
        p.gem(252, 80, 28)
        p.c.save()
        p.c.translate(170, 74)
        p.c.rotate(-0.1)
        p.rounded(-50, -38, 100, 76, 5)
        p.fill((1, 1, 1), keep=True)
        p.line(INK, 2, 0.3)
        p.c.rectangle(-43, -31, 86, 62)
        p.c.clip()
        p.c.translate(-43, -31)
        landmarks.view(p, 0, 43, 50, 0.34, 86, 62)
        p.c.restore()

    page("fue_map", whole_map)
    page("fue_city", city)
    page("fue_points", points)
    page("fue_reward", reward)


def inbox():
    with Picture("csd_resources/ui/inbox/tile_bgs/world_tour.png", 76, 76) as p:
        p.circle(38, 38, 36)
        p.fade(LILAC, PLUM, 2, 74, keep=True)
        p.line(GOLD, 3)
        plane(p, 37, 39, 46, CREAM)


def draw():
    points_icon(f"{BASE}plane_icon.png")
    points_icon(f"{BASE}ui/plane_icon.png")
    paths()
    markers()
    travellers()
    buttons()
    album()
    first_use()
    inbox()
