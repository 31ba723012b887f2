"""The fame leagues: a badge for each, the steps within a league, and the parts of their popups."""

from style import *

FOLDER = "csd_resources/ui/fame_tier_ui/"

# Each league from the lowest to the highest: its metal, the metal's dark side, the cloth, and the suit on it.
LEAGUES = (
    (rgb("f0c79a"), rgb("8a5433"), rgb("a8683a"), "c"),
    (rgb("f4f6fb"), rgb("7d88a5"), rgb("3f74b8"), "d"),
    (rgb("ffe28a"), rgb("c9781a"), rgb("2f9a63"), "h"),
    (rgb("ffd0c4"), rgb("b03040"), rgb("a3243b"), "s"),
    (rgb("e6d2ff"), rgb("7a45c9"), rgb("4a2a9a"), "star"),
)
NUMERALS = ("I", "II", "III", "IV", "V")


def shield(p, inset):
    p.c.new_path()
    p.c.move_to(80, 6 + inset)
    p.c.curve_to(110, 22 + inset, 130, 24 + inset, 152 - inset, 24 + inset)
    p.c.curve_to(156 - inset, 90, 140 - inset, 146 - inset, 80, 174 - inset)
    p.c.curve_to(20 + inset, 146 - inset, 4 + inset, 90, 8 + inset, 24 + inset)
    p.c.curve_to(30, 24 + inset, 50, 22 + inset, 80, 6 + inset)
    p.c.close_path()


def badge(p, league):
    """Draws a badge of 160 x 180. The suit is faint, since the step within the league is drawn over it."""
    light, dark, cloth, sign = LEAGUES[league]
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    shield(p, 0)
    p.fade(light, dark, 6, 174, keep=True)
    p.line(INK, 5)
    shield(p, 15)
    p.fade(lighter(cloth, 0.2), darker(cloth, 0.35), 6, 174, keep=True)
    p.line(light, 3)
    if sign == "star":
        p.star(80, 90, 50)
        p.fill(light, 0.45)
    else:
        p.suit(sign, 80, 90, 84, light)
        # The same cloth again, half transparent, over the suit.
        shield(p, 17)
        p.fill(mix(cloth, darker(cloth, 0.35), 0.5), 0.5)


def ribbon(p, league):
    light, dark, _, _ = LEAGUES[league]
    for side in (-1, 1):
        p.polygon([(110 + side * 74, 150), (110 + side * 106, 150), (110 + side * 94, 168), (110 + side * 106, 186),
                   (110 + side * 74, 186)])
        p.fill(darker(dark, 0.3), keep=True)
        p.line(INK, 3)
    p.rounded(24, 140, 172, 38, 8)
    p.fade(lighter(light, 0.3), mix(light, dark, 0.5), 140, 178, keep=True)
    p.line(INK, 3)


def badges():
    for i, (light, dark, cloth, _) in enumerate(LEAGUES):
        with Picture(f"{FOLDER}fame_badgev2_{i}.png", 160, 180) as p:
            badge(p, i)
        with Picture(f"{FOLDER}low_res/fame_badgev2_{i}.png", 64, 72) as p:
            p.c.scale(0.4, 0.4)
            badge(p, i)
        # The name on the ribbon is a text in the scene file.
        with Picture(f"{FOLDER}fame_badge_with_label_{i}.png", 220, 200) as p:
            p.c.save()
            p.c.translate(30, 0)
            badge(p, i)
            p.c.restore()
            ribbon(p, i)
        with Picture(f"{FOLDER}fame_badge_label_abbreviation_{i}.png", 90, 90) as p:
            p.text("APEML"[i], 45, 45, 76, CREAM, TITLE, outline=5)
        # The background of a league in the list of benefits.
        with Picture(f"{FOLDER}Panel0{i + 1}.png", 620, 84) as p:
            p.rounded(2, 2, 616, 80, 18)
            p.fade(mix(cloth, PLUM, 0.35), mix(cloth, NIGHT, 0.7), 0, 84, keep=True)
            p.line(mix(light, dark, 0.3), 3)
    for i, numeral in enumerate(NUMERALS):
        for folder, scale in (("", 1), ("low_res/", 0.4)):
            with Picture(f"{FOLDER}{folder}fame_badge_sublevel_{i}.png", 90 * scale, 90 * scale) as p:
                p.c.scale(scale, scale)
                p.text(numeral, 45, 45, 74, (1, 1, 1), TITLE, outline=6, most=80, spacing=9)


def signs():
    # A checkpoint that is still ahead, and one that has been passed.
    with Picture(f"{FOLDER}checkpoint_ahead.png", 48, 48) as p:
        p.circle(24, 24, 20)
        p.fill(NIGHT, 1, keep=True)
        p.line(GREY, 4)
        p.polygon([(18, 12), (34, 18), (21, 24)])
        p.fill(GREY)
        p.c.rectangle(17, 11, 3, 26)
        p.fill(GREY)
    with Picture(f"{FOLDER}checkpoint.png", 48, 48) as p:
        p.circle(24, 24, 21)
        p.fill(GREEN, 1, keep=True)
        p.line(CREAM, 4)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.c.move_to(14, 25)
        p.c.line_to(21, 33)
        p.c.line_to(34, 16)
        p.line(CREAM, 6)
    # What the league's benefits apply to.
    for name, draw_sign in (("store", lambda p: p.coin(40, 38, 32)), ("wheel", wheel), ("gift", gift),
                            ("calendar", calendar)):
        with Picture(f"{FOLDER}benefit_{name}.png", 80, 80) as p:
            draw_sign(p)


def wheel(p):
    for i, color in enumerate((RED, GOLD, GREEN, BLUE, LILAC, AMBER)):
        p.c.new_path()
        p.c.move_to(40, 42)
        p.c.arc(40, 42, 32, i * math.pi / 3, (i + 1) * math.pi / 3)
        p.c.close_path()
        p.fill(color)
    p.circle(40, 42, 32)
    p.line(CREAM, 4)
    p.circle(40, 42, 8)
    p.fill(CREAM)
    p.polygon([(30, 2), (50, 2), (40, 20)])
    p.fill(CREAM, keep=True)
    p.line(INK, 2)


def gift(p):
    p.rounded(12, 36, 56, 38, 5)
    p.fade(lighter(BLUE, 0.15), BLUE_DARK, 36, 74, keep=True)
    p.line(INK, 2.5)
    p.rounded(7, 24, 66, 16, 5)
    p.fade(lighter(BLUE, 0.4), BLUE, 24, 40, keep=True)
    p.line(INK, 2.5)
    p.c.rectangle(34, 24, 12, 50)
    p.fill(GOLD)
    for side in (-1, 1):
        p.c.save()
        p.c.translate(40 + side * 12, 16)
        p.c.rotate(side * 0.5)
        p.c.scale(1, 0.6)
        p.circle(0, 0, 12)
        p.c.restore()
        p.line(GOLD, 6)


def calendar(p):
    p.rounded(8, 14, 64, 60, 9)
    p.fill(CREAM, keep=True)
    p.line(INK, 2.5)
    p.rounded(8, 14, 64, 20, 9)
    p.fill(RED)
    for x in (24, 56):
        p.rounded(x - 4, 5, 8, 18, 4)
        p.fill(GREY_DARK)
    p.star(40, 54, 17)
    p.fill(AMBER)


def draw():
    badges()
    signs()
