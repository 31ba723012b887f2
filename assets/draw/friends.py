"""Friends and what they send each other: marks on their tiles, gifts and invitations. Also the chart of hands."""

from avatars import CLOTHES, HAIRS, SKINS, person
from currencies import PILLARS, chest, ground, pillar
from style import *
from toolkit import popup_box

SOCIAL = "csd_resources/ui/social/"
GIFTS = "csd_resources/ui/ingame_gifts/"
REFERRAL = "csd_resources/ui/referral_feature_popup/"


def answers():
    for name, color in (("accept", GREEN), ("decline", RED)):
        with Picture(f"{SOCIAL}{name}.png", 72, 64) as p:
            p.button(1, 1, 70, 62, color, 14)
            if name == "accept":
                p.c.move_to(22, 32)
                p.c.line_to(32, 43)
                p.c.line_to(51, 19)
            else:
                for side in (-1, 1):
                    p.c.move_to(36 - 12 * side, 19)
                    p.c.line_to(36 + 12 * side, 43)
            p.c.set_line_cap(cairo.LINE_CAP_ROUND)
            p.c.set_line_join(cairo.LINE_JOIN_ROUND)
            p.line((1, 1, 1), 8)
    with Picture(f"{SOCIAL}live_dot.png", 26, 26) as p:
        p.glow(13, 13, 13, rgb("5dff8e"), 0.7)
        p.circle(13, 13, 7)
        p.fade(rgb("a8ffc2"), GREEN, 6, 20, keep=True)
        p.line((1, 1, 1), 1.5)
    # A free place in the list of friends, as large as a friend's tile.
    with Picture(f"{SOCIAL}free_place.png", 270, 150) as p:
        p.rounded(3, 3, 264, 144, 18)
        p.fill(INK, 0.28, keep=True)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.c.set_dash([10, 12])
        p.line(lighter(LILAC, 0.25), 3)
        p.c.set_dash([])
        for dx, dy in ((22, 0), (0, 22)):
            p.c.move_to(135 - dx, 75 - dy)
            p.c.line_to(135 + dx, 75 + dy)
            p.c.set_line_cap(cairo.LINE_CAP_ROUND)
            p.line(GREEN, 12)


# Gifts are 120 x 120, but shown at little more than half of that while they fly over the table. So each is a simple
# shape with a dark edge.

def solid(p, color, top=0, bottom=120, width=4):
    """Fills the path and draws its edge."""
    p.fade(lighter(color, 0.25), darker(color, 0.1), top, bottom, keep=True)
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.line(INK, width)


def rose(p):
    p.c.move_to(60, 62)
    p.c.curve_to(64, 80, 56, 96, 60, 114)
    p.line(INK, 11)
    p.c.move_to(60, 62)
    p.c.curve_to(64, 80, 56, 96, 60, 114)
    p.line(GREEN_DARK, 5)
    p.c.move_to(61, 92)
    p.c.curve_to(74, 70, 92, 74, 96, 78)
    p.c.curve_to(90, 94, 74, 98, 61, 92)
    solid(p, GREEN, 70, 98, 3.5)
    p.circle(60, 40, 32)
    solid(p, RED, 8, 72)
    for r, a in ((22, 0.4), (14, 2.6), (7, 4.8)):
        p.c.new_path()
        p.c.arc(60, 40, r, a, a + 4.2)
        p.line(RED_DARK, 5)


def heart(p):
    p.suit("h", 60, 62, 104, INK)
    p.suit("h", 60, 61, 94, RED)
    p.c.new_path()
    p.c.arc(38, 40, 13, math.pi, 1.6 * math.pi)
    p.c.set_line_cap(cairo.LINE_CAP_ROUND)
    p.line((1, 1, 1), 7, 0.8)


def cake(p):
    p.rounded(14, 60, 92, 48, 9)
    solid(p, rgb("f7b7c8"), 60, 108)
    p.c.move_to(14, 68)
    for i in range(4):
        p.c.curve_to(14 + i * 23, 92, 37 + i * 23, 92, 37 + i * 23, 72)
    p.c.line_to(106, 62)
    p.c.line_to(100, 54)
    p.c.line_to(20, 54)
    p.c.close_path()
    solid(p, CREAM, 54, 92)
    p.rounded(55, 26, 10, 30, 3)
    solid(p, BLUE, 26, 56, 3)
    p.c.move_to(60, 4)
    p.c.curve_to(72, 18, 68, 26, 60, 26)
    p.c.curve_to(52, 26, 48, 18, 60, 4)
    solid(p, GOLD, 4, 26, 3)


def coffee(p):
    p.circle(92, 68, 17)
    p.line(INK, 15)
    p.circle(92, 68, 17)
    p.line(CREAM, 7)
    p.c.move_to(18, 44)
    p.c.line_to(90, 44)
    p.c.curve_to(90, 92, 80, 106, 54, 106)
    p.c.curve_to(28, 106, 18, 92, 18, 44)
    solid(p, CREAM, 44, 106)
    p.c.save()
    p.c.translate(54, 46)
    p.c.scale(1, 0.25)
    p.circle(0, 0, 34)
    p.c.restore()
    solid(p, WOOD, 38, 56, 3)
    for x in (40, 56, 72):
        p.c.move_to(x, 32)
        p.c.curve_to(x - 9, 24, x + 9, 18, x, 8)
        p.c.set_line_cap(cairo.LINE_CAP_ROUND)
        p.line((1, 1, 1), 6, 0.9)


def lemonade(p):
    p.c.move_to(66, 50)
    p.c.line_to(86, 6)
    p.line(INK, 12)
    p.c.move_to(66, 50)
    p.c.line_to(86, 6)
    p.line(RED, 6)
    p.polygon([(24, 34), (96, 34), (86, 112), (34, 112)])
    solid(p, rgb("ffe36b"), 34, 112)
    p.polygon([(28, 36), (92, 36), (91, 48), (29, 48)])
    p.fill((1, 1, 1), 0.6)
    p.circle(27, 36, 21)
    solid(p, GOLD, 15, 57)
    p.circle(27, 36, 14)
    p.fill(rgb("fff2a8"))
    for i in range(6):
        p.c.move_to(27, 36)
        p.c.line_to(27 + 13 * math.cos(i * math.pi / 3), 36 + 13 * math.sin(i * math.pi / 3))
        p.line(GOLD, 2.5)


def balloon(p):
    p.c.move_to(60, 84)
    p.c.curve_to(50, 94, 70, 102, 60, 118)
    p.line(INK, 4)
    p.polygon([(60, 78), (50, 91), (70, 91)])
    solid(p, BLUE_DARK, 78, 91)
    p.c.save()
    p.c.translate(60, 44)
    p.c.scale(0.86, 1)
    p.circle(0, 0, 40)
    p.c.restore()
    solid(p, BLUE, 4, 84)
    p.c.save()
    p.c.translate(46, 28)
    p.c.rotate(-0.6)
    p.c.scale(0.5, 1)
    p.circle(0, 0, 12)
    p.c.restore()
    p.fill((1, 1, 1), 0.75)


def clover(p):
    p.c.move_to(60, 60)
    p.c.curve_to(66, 86, 80, 98, 90, 112)
    p.line(INK, 13)
    p.c.move_to(60, 60)
    p.c.curve_to(66, 86, 80, 98, 90, 112)
    p.line(GREEN_DARK, 6)
    for grow, color in ((5, INK), (0, GREEN)):
        for i in range(4):
            p.c.save()
            p.c.translate(60, 54)
            p.c.rotate(i * math.pi / 2 + math.pi / 4)
            p.suit("h", 0, -25, 48 + 2 * grow, color)
            p.c.restore()


def horseshoe(p):
    for width, color in ((32, INK), (23, rgb("b9c2d6"))):
        p.c.new_path()
        p.c.move_to(39, 104 + width / 8)
        p.c.arc(60, 54, 36, math.pi * 0.82, math.pi * 2.18)
        p.c.line_to(81, 104 + width / 8)
        p.c.set_line_join(cairo.LINE_JOIN_ROUND)
        p.line(color, width)
    for i in range(7):
        a = math.pi * (0.9 + 0.2 * i)
        p.circle(60 + 36 * math.cos(a), 54 + 36 * math.sin(a), 4)
        p.fill(INK)


def crown(p):
    p.polygon([(14, 96), (8, 34), (36, 62), (60, 18), (84, 62), (112, 34), (106, 96)])
    solid(p, GOLD, 18, 96)
    p.rounded(14, 88, 92, 18, 5)
    solid(p, AMBER, 88, 106)
    for x, y, color in ((9, 32, RED), (60, 18, BLUE), (111, 32, RED)):
        p.circle(x, y, 8)
        solid(p, color, y - 8, y + 8, 3)
    p.gem(60, 72, 13, rgb("e2413f"))


def cup(p):
    for side in (-1, 1):
        p.circle(60 + side * 36, 38, 17)
        p.line(INK, 14)
        p.circle(60 + side * 36, 38, 17)
        p.line(AMBER, 7)
    p.rounded(52, 66, 16, 28, 3)
    solid(p, AMBER, 66, 94)
    p.rounded(34, 90, 52, 20, 5)
    solid(p, WOOD, 90, 110)
    p.c.move_to(26, 12)
    p.c.line_to(94, 12)
    p.c.curve_to(94, 58, 80, 76, 60, 76)
    p.c.curve_to(40, 76, 26, 58, 26, 12)
    solid(p, GOLD, 12, 76)
    p.star(60, 40, 17)
    p.fill(CREAM)


def pizza(p):
    p.polygon([(60, 114), (10, 28), (110, 28)])
    solid(p, rgb("ffd35c"), 28, 114)
    p.rounded(4, 12, 112, 24, 12)
    solid(p, rgb("c98242"), 12, 36)
    for x, y in ((40, 52), (76, 50), (60, 78)):
        p.circle(x, y, 11)
        solid(p, RED, y - 11, y + 11, 2.5)


def ice_cream(p):
    p.polygon([(60, 116), (32, 56), (88, 56)])
    solid(p, rgb("dca06e"), 56, 116)
    for x0, y0, x1, y1 in ((44, 82, 72, 56), (53, 101, 82, 70), (76, 82, 48, 56), (67, 101, 38, 70)):
        p.c.move_to(x0, y0)
        p.c.line_to(x1, y1)
        p.line(WOOD, 2.5)
    for x, y, color in ((40, 44, rgb("f295b8")), (80, 44, CREAM), (60, 26, rgb("8ad6a0"))):
        p.circle(x, y, 23)
        solid(p, color, y - 23, y + 23)


def donut(p):
    p.circle(60, 60, 50)
    solid(p, rgb("dca06e"), 10, 110)
    p.circle(60, 57, 43)
    p.fade(rgb("ff9cc8"), rgb("e65a9a"), 14, 100)
    for i in range(12):
        a = i * 2.4
        r = 25 + i % 3 * 7
        p.c.save()
        p.c.translate(60 + r * math.cos(a), 57 + r * math.sin(a))
        p.c.rotate(a * 2)
        p.rounded(-5, -2, 10, 4, 2)
        p.c.restore()
        p.fill((CREAM, GOLD, BLUE)[i % 3])
    p.circle(60, 58, 15)
    p.line(INK, 4, keep=True)
    p.c.set_operator(cairo.OPERATOR_CLEAR)
    p.c.fill()
    p.c.set_operator(cairo.OPERATOR_OVER)


def rocket(p):
    p.c.save()
    p.c.translate(60, 60)
    p.c.rotate(math.pi / 4)
    p.polygon([(-14, 34), (0, 64), (14, 34)])
    solid(p, GOLD, 34, 64)
    for side in (-1, 1):
        p.polygon([(side * 16, 6), (side * 36, 38), (side * 14, 34)])
        solid(p, RED, 6, 38)
    p.c.move_to(0, -58)
    p.c.curve_to(30, -30, 24, 16, 16, 36)
    p.c.line_to(-16, 36)
    p.c.curve_to(-24, 16, -30, -30, 0, -58)
    solid(p, CREAM, -58, 36)
    p.circle(0, -12, 11)
    solid(p, BLUE, -23, -1)
    p.c.restore()


def jewel(p):
    p.gem(60, 52, 52)
    p.polygon([(28, 20), (92, 20), (112, 44), (60, 99), (8, 44)])
    p.c.set_line_join(cairo.LINE_JOIN_ROUND)
    p.line(INK, 5)


def gifts():
    for number, draw_gift in enumerate((rose, heart, cake, coffee, lemonade, balloon, clover, horseshoe, crown, cup,
                                        pizza, ice_cream, donut, rocket, jewel), 1):
        with Picture(f"{GIFTS}{number}.png", 120, 120) as p:
            draw_gift(p)
    with Picture(f"{GIFTS}cell.png", 140, 140) as p:
        p.rounded(2, 2, 136, 136, 18)
        p.fade(lighter(PLUM, 0.16), PLUM, 0, 140, keep=True)
        p.line(LILAC, 3)


def invitations():
    """The prizes of the five milestones. Each is larger than the last, with a brighter light behind it."""
    for i in range(5):
        with Picture(f"{REFERRAL}invite_friend_sku_{i}.png", 240, 200) as p:
            ground(p, 120, 172, 120 + 24 * i)
            for x, y, count in PILLARS[i]:
                pillar(p, x, y, 27, count)
            if i == 4:
                chest(p, 40, 128, 160, 62)
        with Picture(f"{REFERRAL}invite_friend_skubg_{i}.png", 160, 160) as p:
            p.glow(80, 80, 80, GOLD, 0.25 + 0.12 * i)
    # A milestone that is still ahead, and one that has been reached.
    for name, top, bottom, rim in (("tag_ahead", LILAC, PLUM, rgb("b7aede")), ("tag_reached", rgb("ffe28a"), AMBER, CREAM)):
        with Picture(f"{REFERRAL}{name}.png", 72, 72) as p:
            p.circle(36, 37, 33)
            p.fill(INK, 0.6)
            p.circle(36, 35, 31)
            p.fade(top, bottom, 4, 66, keep=True)
            p.line(rim, 3.5)
    with Picture(f"{REFERRAL}bar.png", 60, 30) as p:
        p.rounded(1, 1, 58, 28, 14)
        p.fade(rgb("7be08f"), GREEN, 0, 30)
    with Picture(f"{REFERRAL}bar_ground.png", 60, 30) as p:
        p.rounded(1, 1, 58, 28, 14)
        p.fill(rgb("120d24"), 1, keep=True)
        p.line(LILAC, 2)
    # A woman who calls the player's friends.
    with Picture(f"{REFERRAL}lady.png", 260, 280) as p:
        p.c.scale(1.3, 1.3)
        person(p, True, SKINS[2], HAIRS[1], "long", None, RED, GOLD, None, True)
        p.c.save()
        p.c.translate(150, 118)
        p.c.rotate(0.35)
        p.rounded(-13, -36, 26, 58, 6)
        p.fade(rgb("56506b"), INK, -36, 22, keep=True)
        p.line(CREAM, 2)
        p.c.restore()
        p.circle(158, 150, 17)
        p.fill(SKINS[2])
        p.c.move_to(146, 160)
        p.c.line_to(172, 160)
        p.c.line_to(179, 210)
        p.c.line_to(135, 210)
        p.c.close_path()
        p.fill(darker(RED, 0.15))


# From the best to the worst, as (name, cards).
HANDS = (
    ("Royal Flush", "As Ks Qs Js Ts"), ("Straight Flush", "9h 8h 7h 6h 5h"), ("Four of a kind", "Qs Qh Qd Qc 5d"),
    ("Full House", "Kh Kd Ks 8c 8h"), ("Flush", "Ad Jd 8d 6d 3d"), ("Straight", "8c 7d 6s 5h 4c"),
    ("Three of a kind", "7s 7h 7d Kc 2s"), ("Two Pair", "Js Jd 4c 4h 9s"), ("Pair", "Ah Ac Td 6c 3h"),
    ("High Card", "Kd Jc 8s 5d 2h"),
)


@in_each_language
def chart():
    files = {"A": "A", "K": "K", "Q": "Q", "J": "J", "T": "10"}
    with Picture("csd_resources/ui/popup/help_popup_bg.png", 960, 584) as p:
        popup_box(p, 960, 584)
        for i, (name, cards) in enumerate(HANDS):
            x, y = 40 + i // 5 * 450, 88 + i % 5 * 93
            p.rounded(x, y, 430, 86, 14)
            p.fill(rgb("120d24"), 0.55)
            p.text(str(i + 1), x + 24, y + 43, 26, GOLD, TITLE)
            p.text(say(name), x + 46, y + 43, 23, CREAM, BOLD, 0, most=142)
            for j, card in enumerate(cards.split()):
                small_card(p, x + 202 + j * 45, y + 13, files.get(card[0], card[0]), card[1])


def small_card(p, x, y, rank, suit):
    color = CARD_RED if suit in "dh" else CARD_BLACK
    p.rounded(x, y, 42, 60, 5)
    p.fade((1, 1, 1), CREAM, y, y + 60, keep=True)
    p.line(INK, 1.5)
    p.text(rank, x + 21, y + 18, 25, color, TITLE, most=34)
    p.suit(suit, x + 21, y + 43, 22)


def network():
    """A guest and two friends, for the invitation to sign in."""
    with Picture(f"{SOCIAL}sign_in.png", 300, 150) as p:
        for x, y, r, look in ((62, 92, 0.5, (False, 3, 0, "short", None)), (238, 92, 0.5, (True, 1, 3, "bun", "glasses")),
                              (150, 74, 0.68, (True, 2, 1, "long", None))):
            woman, skin, hair, style, extra = look
            p.circle(x, y, 104 * r)
            p.fill(CREAM)
            p.c.save()
            p.circle(x, y, 98 * r)
            p.c.clip()
            p.c.translate(x - 100 * r, y - 100 * r)
            p.c.scale(r, r)
            p.c.rectangle(0, 0, 200, 200)
            p.fade(LILAC, PLUM, 0, 200)
            person(p, woman, SKINS[skin], HAIRS[hair], style, extra, CLOTHES[skin], GOLD, None if woman else 0, True)
            p.c.restore()


def draw():
    answers()
    gifts()
    invitations()
    chart()
    network()
