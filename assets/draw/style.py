"""The common style of all pictures: colours, materials and shapes. Each other file in this folder draws one block."""

import contextlib
import glob
import json
import math
import os
import unicodedata

import cairo
from PIL import Image, ImageDraw, ImageFilter, ImageFont

ASSETS = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))

# Colours are (red, green, blue), each from 0 to 1.
def rgb(text):
    return tuple(int(text[i:i + 2], 16) / 255 for i in (0, 2, 4))

INK = rgb("1b1530")         # outlines, the darkest text
NIGHT = rgb("241c42")       # panels
PLUM = rgb("3b2a6b")        # panels, lighter
LILAC = rgb("6d55b8")
CREAM = rgb("fff6e0")       # light surfaces, text on dark
GOLD = rgb("ffc233")        # the game's accent: amounts, prizes, what to tap
AMBER = rgb("f08a1c")
GREEN = rgb("35b55a")       # yes, continue
GREEN_DARK = rgb("1c7a3d")
RED = rgb("e2413f")         # no, leave
RED_DARK = rgb("9c2030")
BLUE = rgb("3a8fe8")        # neutral choices
BLUE_DARK = rgb("1f559e")
GREY = rgb("8e8aa0")
GREY_DARK = rgb("5a566c")
FELT = rgb("1f7a5a")
FELT_DARK = rgb("0f4536")
WOOD = rgb("7a4a2b")
WOOD_DARK = rgb("4a2a18")
CARD_RED = rgb("d3222f")
CARD_BLACK = rgb("1d1b2a")

# The colours of buttons are deeper than the same colours elsewhere, so that white words on them have a contrast of at
# least 3.
ON_BUTTONS = {GREEN: rgb("169442"), AMBER: rgb("dd6208"), BLUE: rgb("2f7fdc"), GREY: rgb("827e95")}

TITLE = "League Spartan ExtraBold"   # headings and big words in pictures
BOLD = "Lato Black"


def mix(a, b, t):
    return tuple(x + (y - x) * t for x, y in zip(a, b))


def lighter(color, t=0.3):
    return mix(color, (1, 1, 1), t)


def darker(color, t=0.3):
    return mix(color, INK, t)


# The languages that the settings offer besides English.
LANGUAGES = ("german", "spanish", "italian", "portuguese", "french", "hindi")
DEVANAGARI = "/usr/share/fonts/truetype/noto/NotoSansDevanagari-Bold.ttf"


class Words:
    """The language for the words in pictures, and its translations. None is English."""
    language = None
    phrases = {}
    changed = False

    @staticmethod
    def say(english):
        words = Words.phrases.get(english, english)
        Words.changed = Words.changed or words != english
        return words


say = Words.say


def in_lines(words, most):
    """Splits the words near the middle into two lines if they have more than `most` letters."""
    gaps = [i for i, letter in enumerate(words) if letter == " "]
    # Combining marks take no width.
    if sum(unicodedata.category(letter)[0] != "M" for letter in words) <= most or not gaps:
        return [words]
    gap = min(gaps, key=lambda i: abs(i - len(words) / 2))
    return [words[:gap], words[gap + 1:]]


def in_each_language(draw):
    """Decorates functions whose pictures contain words from say(). They draw in English first, then in each other
    language, into a subfolder. Pictures that would be the same as in English are left out."""
    def draw_all():
        draw()
        for Words.language in LANGUAGES:
            Words.phrases = {}
            for file in glob.glob(os.path.join(ASSETS, "translations", Words.language + "*.json")):
                with open(file, encoding="utf-8") as text:
                    Words.phrases.update(json.load(text))
            draw()
        Words.language, Words.phrases = None, {}
    return draw_all


class Picture:
    """Creates a PNG file: `with Picture("ui/a.png", 80, 60) as p:` draws on p.c, with y pointing down, and saves the
    file at the end. `few_colors` reduces it to the 256 colours that suit it best, which more than halves the file."""

    def __init__(self, path, width, height, few_colors=False):
        Words.changed = False
        self.few_colors = few_colors
        folder, name = os.path.split(path)
        self.path = os.path.join(ASSETS, folder, Words.language or "", name)
        self.w, self.h = width, height
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, int(width), int(height))
        self.c = cairo.Context(self.surface)

    def __enter__(self):
        return self

    def __exit__(self, kind, value, trace):
        if kind is not None or (Words.language and not Words.changed):
            return
        os.makedirs(os.path.dirname(self.path), exist_ok=True)
        if self.path.endswith(".jpg"):
            image = Image.frombuffer("RGBA", (self.surface.get_width(), self.surface.get_height()),
                                     bytes(self.surface.get_data()), "raw", "BGRA", self.surface.get_stride(), 1)
            # 2 stores colours at half the resolution, which blurs the edges of small shapes such as faces.
            image.convert("RGB").save(self.path, quality=88, subsampling=0 if self.w < 700 else 2)
        else:
            self.surface.write_to_png(self.path)
            if self.few_colors:
                with Image.open(self.path) as image:
                    few = image.quantize(256, Image.LIBIMAGEQUANT)
                few.save(self.path, optimize=True)

    # --- Paths ---
    def rounded(self, x, y, w, h, r):
        r = min(r, w / 2, h / 2)
        c = self.c
        c.new_sub_path()
        c.arc(x + w - r, y + r, r, -math.pi / 2, 0)
        c.arc(x + w - r, y + h - r, r, 0, math.pi / 2)
        c.arc(x + r, y + h - r, r, math.pi / 2, math.pi)
        c.arc(x + r, y + r, r, math.pi, 3 * math.pi / 2)
        c.close_path()

    def circle(self, x, y, r):
        self.c.new_sub_path()
        self.c.arc(x, y, r, 0, 2 * math.pi)

    def polygon(self, points):
        self.c.new_sub_path()
        for x, y in points:
            self.c.line_to(x, y)
        self.c.close_path()

    def star(self, x, y, r, points=5, inner=0.45, turn=0):
        self.polygon([(x + math.sin(turn + i * math.pi / points) * (r if i % 2 == 0 else r * inner),
                       y - math.cos(turn + i * math.pi / points) * (r if i % 2 == 0 else r * inner))
                      for i in range(2 * points)])

    # --- Paint ---
    def fill(self, color, alpha=1, keep=False):
        self.c.set_source_rgba(*color, alpha)
        self.c.fill_preserve() if keep else self.c.fill()

    def fade(self, top, bottom, y0, y1, keep=False, alpha=1):
        """Fills the path with a gradient between the two colours."""
        g = cairo.LinearGradient(0, y0, 0, y1)
        g.add_color_stop_rgba(0, *top, alpha)
        g.add_color_stop_rgba(1, *bottom, alpha)
        self.c.set_source(g)
        self.c.fill_preserve() if keep else self.c.fill()

    def glow(self, x, y, r, color, alpha=1, middle=0):
        """A soft round light."""
        g = cairo.RadialGradient(x, y, r * middle, x, y, r)
        g.add_color_stop_rgba(0, *color, alpha)
        g.add_color_stop_rgba(1, *color, 0)
        self.c.set_source(g)
        self.circle(x, y, r)
        self.c.fill()

    def line(self, color, width, alpha=1, keep=False):
        self.c.set_source_rgba(*color, alpha)
        self.c.set_line_width(width)
        self.c.stroke_preserve() if keep else self.c.stroke()

    def shadow(self, x, y, w, h, r, depth=6, alpha=0.35):
        """A soft shadow below a rounded box."""
        for i in range(depth):
            self.rounded(x - i * 0.6, y + depth * 0.4 - i * 0.4, w + i * 1.2, h + i * 1.1, r + i)
            self.fill((0, 0, 0), alpha / depth)

    @contextlib.contextmanager
    def soft(self, radius):
        """Blurs everything that is drawn inside, such as light, shadows and distant things. The radius is in pixels."""
        sharp, w, h = self.c, self.surface.get_width(), self.surface.get_height()
        layer = cairo.ImageSurface(cairo.FORMAT_ARGB32, w, h)
        self.c = cairo.Context(layer)
        self.c.set_matrix(sharp.get_matrix())
        yield
        self.c = sharp
        layer.flush()
        blurred = Image.frombuffer("RGBA", (w, h), bytes(layer.get_data()), "raw", "RGBA", layer.get_stride(), 1)
        pixels = bytearray(blurred.filter(ImageFilter.GaussianBlur(radius)).tobytes())
        sharp.save()
        sharp.identity_matrix()
        sharp.set_source_surface(cairo.ImageSurface.create_for_data(pixels, cairo.FORMAT_ARGB32, w, h, w * 4))
        sharp.paint()
        sharp.restore()

    # --- Text ---
    def text(self, words, x, y, size, color=CREAM, font=BOLD, align=0.5, outline=0, outline_color=INK, most=0,
             spacing=0):
        """Writes the words with their vertical centre at y. `align` is 0 if they start at x, 0.5 if they are centred
        on it, 1 if they end there. If `most` is set, they shrink to this width."""
        if any("\u0900" <= letter <= "\u097f" for letter in words):
            return self.devanagari(words, x, y, size, color, align, outline, outline_color, most)
        c = self.c
        c.select_font_face(font)
        c.set_font_size(size)
        width = c.text_extents(words).x_advance + spacing * max(0, len(words) - 1)
        if most and width > most:
            size *= most / width
            c.set_font_size(size)
            spacing *= most / width
            width = most
        capital = c.text_extents("H")
        at = x - width * align
        base = y + capital.height / 2
        path = []
        for letter in (words if spacing else [words]):
            path.append((at, letter))
            at += c.text_extents(letter).x_advance + spacing
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        for ink in ([True] if outline else []) + [False]:
            for left, letter in path:
                c.move_to(left, base)
                c.text_path(letter)
            if ink:
                c.set_source_rgba(*outline_color, 1)
                c.set_line_width(outline * 2)
                c.stroke()
            else:
                self.fill(color)

    def devanagari(self, words, x, y, size, color, align, outline, outline_color, most):
        """Writes Devanagari, since cairo alone neither joins nor reorders its letters. Of the Latin characters, the
        font only has digits."""
        words = words.replace("x", "×")
        width = ImageFont.truetype(DEVANAGARI, int(size)).getlength(words)
        font = ImageFont.truetype(DEVANAGARI, int(size * min(1, most / width) if most else size))
        _, top, _, bottom = font.getbbox("क", anchor="ls")
        at = (x - font.getlength(words) * align, y - (top + bottom) / 2)
        w, h = self.surface.get_width(), self.surface.get_height()
        stride = cairo.Format.A8.stride_for_width(w)
        for edge, ink in ([(outline, outline_color)] if outline else []) + [(0, color)]:
            letters = Image.new("L", (stride, h))
            ImageDraw.Draw(letters).text(at, words, 255, font, anchor="ls", stroke_width=round(edge))
            mask = cairo.ImageSurface.create_for_data(bytearray(letters.tobytes()), cairo.FORMAT_A8, w, h, stride)
            self.c.set_source_rgba(*ink, 1)
            self.c.mask_surface(mask, 0, 0)

    # --- Materials ---
    def panel(self, x, y, w, h, r=22, top=PLUM, bottom=NIGHT, rim=GOLD, rim_width=3):
        """The dark box with a golden rim, which popups and plates are made of."""
        self.shadow(x, y, w, h, r, alpha=0.5)
        self.rounded(x, y, w, h, r)
        self.fade(lighter(top, 0.06), bottom, y, y + h)
        inset = rim_width / 2 + 1
        self.rounded(x + inset, y + inset, w - 2 * inset, h - 2 * inset, r - inset)
        self.metal(rim, rim_width, y, y + h)
        # A groove between the rim and the box, lit from above.
        inset += rim_width / 2 + 0.75
        self.rounded(x + inset, y + inset, w - 2 * inset, h - 2 * inset, r - inset)
        self.line(INK, 1.5, 0.55)

    def metal(self, color, width, y0, y1):
        """A metallic line, bright at the top and darker at the bottom. Gold turns into copper."""
        low = mix(color, rgb("a85b0c"), 0.75) if color == GOLD else darker(color, 0.45)
        g = cairo.LinearGradient(0, y0, 0, y1)
        for at, shade in ((0, lighter(color, 0.6)), (0.3, color), (1, low)):
            g.add_color_stop_rgba(at, *shade, 1)
        self.c.set_source(g)
        self.c.set_line_width(width)
        self.c.stroke()

    def button(self, x, y, w, h, color, r=16):
        """A raised button: a thick lower edge, a lit upper half and a bright upper rim."""
        color = ON_BUTTONS.get(color, color)
        edge = max(3, h * 0.1)
        self.rounded(x, y + 1, w, h - 1, r)
        self.fill(darker(color, 0.62))
        self.rounded(x, y, w, h - edge, r)
        self.fade(lighter(color, 0.1), darker(color, 0.1), y, y + h - edge)
        self.rounded(x + 3, y + 3, w - 6, (h - edge) * 0.46, r - 3)
        self.fade((1, 1, 1), (1, 1, 1), y, y + h, alpha=0.07)
        self.rounded(x + 1, y + 1, w - 2, h - edge - 2, r - 1)
        g = cairo.LinearGradient(0, y, 0, y + h - edge)
        g.add_color_stop_rgba(0, *lighter(color, 0.75), 0.95)
        g.add_color_stop_rgba(0.5, *lighter(color, 0.4), 0.5)
        g.add_color_stop_rgba(1, *lighter(color, 0.3), 0.35)
        self.c.set_source(g)
        self.c.set_line_width(2)
        self.c.stroke()

    def chip(self, x, y, r, color, value=""):
        """A poker chip seen from above."""
        self.circle(x, y + r * 0.08, r)
        self.fill((0, 0, 0), 0.35)
        self.circle(x, y, r)
        self.fade(lighter(color, 0.15), darker(color, 0.2), y - r, y + r)
        for i in range(8):
            a = i * math.pi / 4
            self.c.new_path()
            self.c.arc(x, y, r, a - 0.17, a + 0.17)
            self.c.arc_negative(x, y, r * 0.76, a + 0.17, a - 0.17)
            self.c.close_path()
            self.fill(CREAM)
        self.circle(x, y, r * 0.7)
        self.line(CREAM, max(1, r * 0.05), 0.9)
        self.circle(x, y, r * 0.62)
        self.fade(lighter(color, 0.25), color, y - r, y + r)
        self.circle(x, y, r - 0.5)
        self.line(darker(color, 0.6), max(1, r * 0.04))
        if value:
            self.text(value, x, y, r * 0.6, CREAM, BOLD, most=r)
        else:
            self.star(x, y, r * 0.36)
            self.fill(CREAM, 0.95)

    def chip_stack(self, x, base, r, colors, flat=0.46, thick=0.3, lean=2.2):
        """A pile of chips, seen from a seat. `base` is the lowest point of the pile. `colors` has one colour per
        chip."""
        c, high, deep = self.c, r * thick, r * flat
        for i, color in enumerate(colors):
            # Real piles aren't quite straight.
            mid = x + math.sin(i * lean + r) * r * 0.045
            y = base - deep - i * high
            turn = i * 0.7
            edge = darker(color, 0.42)

            def rim(top, a0, a1, back=False, r=r, mid=mid):
                c.save()
                c.translate(mid, top)
                c.scale(1, flat)
                (c.arc_negative if back else c.arc)(0, 0, r, a0, a1)
                c.restore()

            # The side of the chip, with its stripes.
            c.new_path()
            rim(y, 0, math.pi)
            rim(y - high, math.pi, 0, True)
            c.close_path()
            side = cairo.LinearGradient(mid - r, 0, mid + r, 0)
            for share, shade in ((0, darker(edge, 0.5)), (0.38, lighter(edge, 0.16)), (1, darker(edge, 0.6))):
                side.add_color_stop_rgb(share, *shade)
            c.set_source(side)
            c.fill()
            for k in range(8):
                a = (turn + k * math.pi / 4) % (2 * math.pi)
                if 0.1 < a < math.pi - 0.1:
                    c.new_path()
                    rim(y, a - 0.15, a + 0.15)
                    rim(y - high, a + 0.15, a - 0.15, True)
                    c.close_path()
                    self.fill(mix(CREAM, INK, 0.12 + 0.3 * abs(math.cos(a))))
            c.new_path()
            rim(y, 0.05, math.pi - 0.05)
            self.line(INK, max(0.8, r * 0.035), 0.75)
            # The top of the chip.
            c.save()
            c.translate(mid, y - high)
            c.scale(1, flat)
            self.circle(0, 0, r)
            self.fade(lighter(color, 0.28), darker(color, 0.1), -r, r)
            for k in range(8):
                a = turn + k * math.pi / 4
                c.new_path()
                c.arc(0, 0, r * 0.97, a - 0.16, a + 0.16)
                c.arc_negative(0, 0, r * 0.74, a + 0.16, a - 0.16)
                c.close_path()
                self.fill(CREAM)
            self.circle(0, 0, r * 0.64)
            self.fade(darker(color, 0.12), lighter(color, 0.2), -r, r, keep=True)
            self.line(CREAM, r * 0.06, 0.85)
            if i == len(colors) - 1:
                self.star(0, 0, r * 0.4)
                self.fill(CREAM, 0.95)
            c.restore()

    def coin(self, x, y, r):
        """The golden coin that represents the player's chips."""
        self.circle(x, y + r * 0.07, r)
        self.fill(darker(AMBER, 0.7))
        c = self.c
        self.circle(x, y, r * 0.97)
        self.fade(rgb("ffeaa6"), rgb("ef9620"), y - r, y + r)
        # Marks on the edge, as on the chips at the tables.
        for i in range(8):
            a = (i + 0.5) * math.pi / 4
            c.new_path()
            c.arc(x, y, r * 0.89, a - 0.17, a + 0.17)
            c.arc_negative(x, y, r * 0.74, a + 0.2, a - 0.2)
            c.close_path()
            self.fill(rgb("6a3fb0"))
        self.circle(x, y, r * 0.7)
        self.fill(rgb("b9640f"))
        self.circle(x, y + r * 0.03, r * 0.66)
        self.fade(rgb("f7a531"), rgb("ffd768"), y - r * 0.7, y + r * 0.7)
        self.suit("s", x, y + r * 0.04, r * 0.86, rgb("a4520c"))
        self.suit("s", x, y - r * 0.02, r * 0.86, rgb("fffbe8"))

    def gem(self, x, y, r, color=rgb("3fc7d9")):
        top, low = y - r * 0.62, y + r * 0.9
        self.polygon([(x - r * 0.62, top), (x + r * 0.62, top), (x + r, y - r * 0.15), (x, low), (x - r, y - r * 0.15)])
        self.fade(lighter(color, 0.5), darker(color, 0.25), top, low, keep=True)
        self.line(darker(color, 0.6), max(1, r * 0.07))
        self.polygon([(x - r * 0.4, y - r * 0.15), (x + r * 0.4, y - r * 0.15), (x, low - r * 0.1)])
        self.fill((1, 1, 1), 0.35)
        self.polygon([(x - r * 0.5, top + 1), (x + r * 0.1, top + 1), (x - r * 0.4, y - r * 0.15), (x - r * 0.9, y - r * 0.15)])
        self.fill((1, 1, 1), 0.3)

    def suit(self, kind, x, y, size, color=None):
        """`kind` is c, d, h or s. `size` is the height of the symbol."""
        c = self.c
        s = size / 2
        color = color or (CARD_RED if kind in "dh" else CARD_BLACK)
        c.save()
        c.translate(x, y)
        c.scale(s, s)
        c.new_path()
        c.set_fill_rule(cairo.FILL_RULE_WINDING)
        if kind == "d":
            c.move_to(0, -1)
            c.curve_to(0.22, -0.55, 0.45, -0.25, 0.72, 0)
            c.curve_to(0.45, 0.25, 0.22, 0.55, 0, 1)
            c.curve_to(-0.22, 0.55, -0.45, 0.25, -0.72, 0)
            c.curve_to(-0.45, -0.25, -0.22, -0.55, 0, -1)
        elif kind == "h":
            c.move_to(0, 0.95)
            c.curve_to(-0.35, 0.45, -0.95, 0.15, -0.95, -0.38)
            c.curve_to(-0.95, -0.95, -0.25, -1.08, 0, -0.5)
            c.curve_to(0.25, -1.08, 0.95, -0.95, 0.95, -0.38)
            c.curve_to(0.95, 0.15, 0.35, 0.45, 0, 0.95)
        elif kind == "s":
            c.move_to(0, -1)
            c.curve_to(0.3, -0.45, 0.92, -0.15, 0.92, 0.35)
            c.curve_to(0.92, 0.85, 0.3, 0.85, 0.1, 0.45)
            c.curve_to(0.12, 0.72, 0.2, 0.88, 0.36, 1)
            c.line_to(-0.36, 1)
            c.curve_to(-0.2, 0.88, -0.12, 0.72, -0.1, 0.45)
            c.curve_to(-0.3, 0.85, -0.92, 0.85, -0.92, 0.35)
            c.curve_to(-0.92, -0.15, -0.3, -0.45, 0, -1)
        else:
            for cx, cy in ((0, -0.52), (-0.5, 0.18), (0.5, 0.18)):
                c.new_sub_path()
                c.arc(cx, cy, 0.46, 0, 2 * math.pi)
            c.new_sub_path()
            c.rectangle(-0.25, -0.3, 0.5, 0.62)
            c.move_to(0.09, 0.1)
            c.curve_to(0.1, 0.6, 0.2, 0.85, 0.38, 1)
            c.line_to(-0.38, 1)
            c.curve_to(-0.2, 0.85, -0.1, 0.6, -0.09, 0.1)
            c.close_path()
        c.restore()
        self.fill(color)
