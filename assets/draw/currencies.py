"""Piles of what players win and buy: one for each currency as a prize, and packs that grow with their amount."""

from style import *

PRIZES = "csd_resources/ui/currency_stack_in_rewards/"
PACKS = "csd_resources/feature_adaptive_purchase/images/"
PRIZE_SIZE = (160, 150)
PACK_SIZE = (240, 200)

def ground(p, x, y, width):
    """The shadow below a pile."""
    p.c.save()
    p.c.translate(x, y)
    p.c.scale(1, 0.22)
    p.glow(0, 0, width / 2, (0, 0, 0), 0.5, 0.4)
    p.c.restore()


def pillar(p, x, y, r, count):
    """A pile of golden chips, seen from slightly above. (x, y) is the centre of the lowest chip."""
    thick, flat = r * 0.3, 0.42
    for i in range(count):
        p.c.save()
        p.c.translate(x + (i * 7 % 5 - 2) * r * 0.03, y - i * thick)
        p.c.scale(1, flat)
        p.circle(0, thick / flat, r)
        edge = cairo.LinearGradient(-r, 0, r, 0)
        for at, color in ((0, "e08a1c"), (0.3, "ffe28a"), (0.6, "f5a52a"), (1, "a8560c")):
            edge.add_color_stop_rgb(at, *rgb(color))
        p.c.set_source(edge)
        p.c.fill_preserve()
        p.line(rgb("6b3208"), 1.6, 0.9)
        for a in (0.75, 1.57, 2.39):
            p.c.set_line_cap(cairo.LINE_CAP_BUTT)
            p.c.move_to(math.cos(a) * r * 0.98, math.sin(a) * r * 0.98 + thick / flat * 0.2)
            p.c.line_to(math.cos(a) * r * 0.98, math.sin(a) * r * 0.98 + thick / flat * 0.9)
            p.line(rgb("6a3fb0"), r * 0.2)
        p.coin(0, 0, r)
        p.c.restore()


# The piles of each pack from back to front, as (x, y, number of chips). Larger packs have more and higher ones.
PILLARS = (
    ((120, 150, 4), (76, 166, 2), (160, 168, 2)),
    ((98, 140, 6), (148, 144, 4), (72, 164, 3), (122, 170, 2)),
    ((80, 136, 7), (126, 130, 9), (170, 140, 6), (102, 164, 3), (150, 166, 4)),
    ((70, 136, 9), (118, 126, 11), (166, 134, 8), (60, 164, 4), (108, 166, 5), (156, 168, 3)),
    ((62, 132, 10), (110, 124, 12), (158, 126, 11), (198, 140, 7), (50, 164, 5), (98, 166, 6),
     (146, 168, 4), (190, 168, 3)),
)


def pillars(p, size):
    ground(p, 120, 172, 120 + 24 * size)
    for x, y, count in PILLARS[size]:
        pillar(p, x, y, 27, count)


def chest(p, x, y, w, h):
    """An open box. Draw its content first."""
    p.rounded(x, y, w, h, 10)
    p.fade(lighter(WOOD, 0.12), WOOD_DARK, y, y + h, keep=True)
    p.line(INK, 2.5)
    for at in (0.12, 0.88):
        p.c.rectangle(x + w * at - 7, y, 14, h)
        p.fade(rgb("ffe28a"), AMBER, y, y + h)
    p.c.rectangle(x, y, w, 9)
    p.fade(rgb("ffe28a"), AMBER, y, y + 9)
    p.rounded(x + w / 2 - 14, y + 2, 28, 26, 6)
    p.fade(rgb("fff0b8"), AMBER, y, y + 28, keep=True)
    p.line(INK, 2)
    p.circle(x + w / 2, y + 13, 4)
    p.fill(INK)


def chip_packs():
    for number, size in (("03", 0), ("04", 1), ("05", 2), ("06", 3), ("07", 4)):
        with Picture(f"{PACKS}sale_chips_stack_{number}.png", *PACK_SIZE) as p:
            pillars(p, size)
    # The largest packs are in a box. The very largest also shines.
    for number in ("08", "01"):
        with Picture(f"{PACKS}sale_chips_stack_{number}.png", *PACK_SIZE) as p:
            if number == "01":
                p.glow(120, 84, 84, GOLD, 0.85, 0.1)
            ground(p, 120, 184, 230)
            for x, y, count in ((66, 122, 5), (110, 116, 8), (154, 118, 7), (184, 126, 4),
                                       (88, 132, 3), (132, 134, 3)):
                pillar(p, x, y, 25, count)
            chest(p, 30, 122, 180, 64)


def gem_packs():
    heaps = (
        ("02", ((86, 140, 26), (150, 142, 26), (118, 126, 34))),
        ("03", ((68, 146, 24), (168, 146, 24), (92, 116, 30), (146, 114, 30), (118, 142, 34))),
        ("04", ((52, 148, 24), (186, 148, 24), (82, 112, 28), (156, 112, 28), (119, 92, 32), (92, 146, 30),
                (146, 146, 32))),
    )
    for number, gems in heaps:
        with Picture(f"{PACKS}quick_sale_gems_stack_{number}.png", *PACK_SIZE) as p:
            ground(p, 120, 170, 190)
            for x, y, r in gems:
                p.gem(x, y, r)
    with Picture(f"{PACKS}quick_sale_gems_stack_05.png", *PACK_SIZE) as p:
        p.glow(120, 84, 84, rgb("8ff0ff"), 0.7, 0.1)
        ground(p, 120, 184, 230)
        for x, y, r in ((62, 102, 26), (178, 102, 26), (92, 74, 28), (150, 74, 28), (120, 50, 28), (90, 112, 30),
                        (150, 112, 30), (120, 94, 34)):
            p.gem(x, y, r)
        chest(p, 30, 122, 180, 64)


def point(kind, p, x, y, r):
    """The symbol of a kind of points, as next to the player's balance."""
    c = p.c
    c.save()
    c.translate(x - r, y - r)
    c.scale(r / 40, r / 40)
    sign = cairo.ImageSurface.create_from_png(os.path.join(ASSETS, kind))
    c.set_source_surface(sign, 0, 0)
    c.get_source().set_filter(cairo.FILTER_BEST)
    c.paint()
    c.restore()


def points():
    icons = "csd_resources/ui/single_currency_icons/"
    for name, sign in (("xp", icons + "xp.png"), ("fp", icons + "fp.png"),
                       ("bpp", "csd_resources/feature_battle_pass/images/bpp.png")):
        with Picture(f"{PRIZES}{name}_stack_reward.png", *PRIZE_SIZE) as p:
            ground(p, 80, 134, 140)
            for x, y, r in ((46, 92, 30), (114, 92, 30), (80, 62, 32), (80, 100, 36)):
                point(sign, p, x, y, r)
        pack = {"fp": "fame_points"}.get(name, name)
        with Picture(f"{PACKS}{pack}_stack.png", *PACK_SIZE) as p:
            ground(p, 120, 174, 200)
            for x, y, r in ((62, 128, 34), (178, 128, 34), (88, 86, 36), (152, 86, 36), (120, 54, 36), (120, 122, 46)):
                point(sign, p, x, y, r)


def prizes():
    with Picture(f"{PRIZES}chip_stack_reward.png", *PRIZE_SIZE) as p:
        ground(p, 80, 130, 150)
        for x, y, count in ((56, 98, 5), (104, 100, 4), (80, 118, 3)):
            pillar(p, x, y, 27, count)
    with Picture(f"{PRIZES}gem_stack_reward.png", *PRIZE_SIZE) as p:
        ground(p, 80, 132, 140)
        for x, y, r in ((46, 98, 26), (114, 98, 26), (80, 62, 28), (80, 96, 36)):
            p.gem(x, y, r)


def draw():
    chip_packs()
    gem_packs()
    points()
    prizes()
