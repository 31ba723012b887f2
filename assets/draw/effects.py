"""Short effects: the ring of a tap, and the particles for wins and gifts. Also the small symbols of text fields."""

from style import *

UI = "csd_resources/ui/"


def taps():
    with Picture(f"{UI}tap_ring.png", 160, 160) as p:
        for i in range(10):
            p.circle(80, 80, 66 + i * 0.8)
            p.line((1, 1, 1), 10 - i, 0.12)


def particles():
    folder = UI + "particles/"
    with Picture(folder + "star.png", 32, 32) as p:
        p.star(16, 17, 15)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade((1, 1, 1), rgb("ffe9a8"), 2, 30)
    with Picture(folder + "heart.png", 32, 32) as p:
        p.c.move_to(16, 29)
        p.c.curve_to(-6, 12, 6, -4, 16, 8)
        p.c.curve_to(26, -4, 38, 12, 16, 29)
        p.fade((1, 1, 1), rgb("ffd0dc"), 2, 30)
    with Picture(folder + "confetti.png", 16, 24) as p:
        p.rounded(1, 1, 14, 22, 3)
        p.fill((1, 1, 1))
    with Picture(folder + "puff.png", 64, 64) as p:
        p.glow(32, 32, 31, (1, 1, 1), 0.8)


def signs():
    with Picture(f"{UI}popup/edit_button.png", 72, 72) as p:
        p.button(2, 1, 68, 70, BLUE, 18)
        p.c.save()
        p.c.translate(36, 33)
        p.c.rotate(math.pi / 4)
        p.rounded(-7, -22, 14, 8, 3)
        p.fill(rgb("ff9db0"))
        p.c.rectangle(-7, -12, 14, 24)
        p.fill((1, 1, 1))
        p.polygon([(-7, 13), (7, 13), (0, 24)])
        p.fill(rgb("ffe0b0"))
        p.c.restore()
    with Picture(f"{UI}popup/red_note.png", 48, 48) as p:
        p.circle(24, 24, 22)
        p.fade(lighter(RED, 0.15), RED_DARK, 2, 46, keep=True)
        p.line((1, 1, 1), 3)
        p.rounded(21, 10, 6, 18, 3)
        p.fill((1, 1, 1))
        p.circle(24, 35, 3.5)
        p.fill((1, 1, 1))


def battle_pass():
    with Picture("csd_resources/feature_battle_pass/images/bpp.png", 80, 80) as p:
        p.polygon([(40 + 37 * math.cos(i * math.pi / 3 + math.pi / 6), 40 + 37 * math.sin(i * math.pi / 3 + math.pi / 6))
                   for i in range(6)])
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.fade(lighter(BLUE, 0.35), BLUE_DARK, 3, 77, keep=True)
        p.line(GOLD, 4)
        p.text("GP", 40, 41, 30, (1, 1, 1), outline=2)


def draw():
    taps()
    battle_pass()
    particles()
    signs()
