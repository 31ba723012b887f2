"""Collectables that are earned in parts. Each part is drawn where it belongs in the whole."""

from style import *

FOLDER = "csd_resources/feature_rings/images/collectables/"
SIZE = 240
METAL = rgb("8fa3b8")


def shape(p, color, y0, y1):
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.fade(lighter(color, 0.35), darker(color, 0.25), y0, y1, keep=True)
    p.line(INK, 5)


def anchor_ring(p):
    p.circle(120, 42, 20)
    p.line(INK, 18)
    p.circle(120, 42, 20)
    p.line(METAL, 9)


def anchor_shank(p):
    p.rounded(110, 62, 20, 142, 6)
    shape(p, METAL, 62, 204)
    p.rounded(74, 78, 92, 16, 8)
    shape(p, METAL, 78, 94)


def anchor_arms(p):
    p.c.move_to(34, 140)
    p.c.curve_to(40, 236, 200, 236, 206, 140)
    p.c.line_to(184, 158)
    p.c.curve_to(176, 204, 64, 204, 56, 158)
    p.c.close_path()
    shape(p, METAL, 140, 216)


def anchor_chain(p):
    for i, (x, y) in enumerate(((146, 46), (168, 62), (186, 84), (196, 110))):
        p.c.save()
        p.c.translate(x, y)
        p.c.rotate(0.5 + i * 0.3)
        p.rounded(-13, -8, 26, 16, 8)
        p.line(INK, 10)
        p.rounded(-13, -8, 26, 16, 8)
        p.line(GOLD, 5)
        p.c.restore()


def lantern_base(p):
    p.polygon([(66, 184), (174, 184), (186, 216), (54, 216)])
    shape(p, AMBER, 184, 216)
    p.polygon([(74, 84), (166, 84), (142, 56), (98, 56)])
    shape(p, AMBER, 56, 84)


def lantern_glass(p):
    p.rounded(78, 86, 84, 96, 18)
    p.fill(rgb("bfe8f4"), 0.55, keep=True)
    p.line(INK, 5)


def lantern_wick(p):
    p.glow(120, 136, 44, GOLD, 0.9)
    p.c.move_to(120, 104)
    p.c.curve_to(150, 140, 140, 172, 120, 172)
    p.c.curve_to(100, 172, 90, 140, 120, 104)
    p.c.close_path()
    p.fade(rgb("fff0b8"), RED, 104, 172)


def lantern_handle(p):
    p.c.new_path()
    p.c.arc(120, 58, 36, math.pi, 2 * math.pi)
    p.line(INK, 15)
    p.c.new_path()
    p.c.arc(120, 58, 36, math.pi, 2 * math.pi)
    p.line(METAL, 7)


WHOLES = [
    (8001, 9001, (anchor_ring, anchor_shank, anchor_arms, anchor_chain)),
    (8002, 9011, (lantern_base, lantern_glass, lantern_wick, lantern_handle)),
]


def draw():
    for number, first, parts in WHOLES:
        with Picture(f"{FOLDER}LINEAR_COLL_{number}.png", SIZE, SIZE) as p:
            for part in parts:
                part(p)
        for i, part in enumerate(parts):
            with Picture(f"{FOLDER}LINEAR_CHUNK_{first + i}.png", SIZE, SIZE) as p:
                part(p)
