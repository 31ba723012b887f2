#pragma once

#include "engine/nodes/Node.h"

namespace engine {

enum class EAlign : uint8_t { LEFT, CENTER, RIGHT };
enum class EVerticalAlign : uint8_t { TOP, CENTER, BOTTOM };

// Outline of a text. A width of 0 means none.
struct Outline {
    Color color = Color::black;
    float width = 0;

    bool operator==(const Outline&) const = default;
};
// Shadow of a text. A colour with an alpha of 0 means none.
struct Shadow {
    Color color{0, 0, 0, 0};
    Vec2 offset{2, -2};

    bool operator==(const Shadow&) const = default;
};

// Node that shows a text. Its size follows from the text at once, not only when it's drawn. Invalid UTF-8 is replaced
// by U+FFFD.
class Label : public Node {
public:
    static RefPtr<Label> create(const std::string& text = "", const std::string& font = "", float fontSize = 20);

    const std::string& string() const { return text; }
    void setString(const std::string& text);
    // Font path, see Font::of. An empty or unknown path means the default font.
    const std::string& font() const { return fontPath; }
    void setFont(const std::string& path);
    float fontSize() const { return pointSize; }
    void setFontSize(float size);
    Outline outline() const { return edge; }
    void setOutline(const Outline& outline);
    Shadow shadow() const { return drop; }
    void setShadow(const Shadow& shadow);
    EAlign align() const { return horizontal; }
    void setAlign(EAlign align);
    EVerticalAlign verticalAlign() const { return vertical; }
    void setVerticalAlign(EVerticalAlign align);

    // Box in which the text is wrapped and aligned. A width or height of 0 means that of the text.
    Size dimensions() const { return box; }
    void setDimensions(Size size);
    bool wrap() const { return wraps; }
    void setWrap(bool wrap);
    // Wraps lines that are wider than this, unless the dimensions have a width. 0 means no limit.
    float maxWidth() const { return widest; }
    void setMaxWidth(float width);
    // If true, the label is always as high as its text, whatever the height of its dimensions.
    bool growHeight() const { return grows; }
    void setGrowHeight(bool grow);

    // Copies the text, its font and its style, but no other properties of the node.
    void copyText(const Label& from);

    // Returns the size of the wrapped text itself, which may be smaller or larger than its box.
    Size renderedSize() const;
    // Returns the distance from the lower edge of a line up to its baseline.
    float baseLine() const;
    // Does nothing, since the size follows from the text.
    void setSize(Size size) override;

    Label();

protected:
    ~Label() override;
    void draw() override;

private:
    struct Drawn;

    void changed();
    // Creates the letters' quads for this number of pixels per unit.
    void build(Vec2 pixelsPerUnit);
    Vec2 chooseScale();

    std::string text;
    std::string fontPath;
    float pointSize = 20;
    Outline edge;
    Shadow drop;
    EAlign horizontal = EAlign::LEFT;
    EVerticalAlign vertical = EVerticalAlign::TOP;
    Size box;
    bool wraps = true;
    float widest = 0;
    bool grows = false;

    // Positions of the letters, and the quads that are drawn.
    std::unique_ptr<Drawn> drawn;
};

} // namespace engine
