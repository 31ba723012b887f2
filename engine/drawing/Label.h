#pragma once

#include "engine/nodes/Node.h"

namespace engine {

enum class EAlign : uint8_t { LEFT, CENTER, RIGHT };
enum class EVerticalAlign : uint8_t { TOP, CENTER, BOTTOM };

// The outline around a text, or the shadow below it. A width of 0 means none.
struct Outline {
    Color color = Color::black;
    float width = 0;

    bool operator==(const Outline&) const = default;
};
struct Shadow {
    Color color{0, 0, 0, 0};
    Vec2 offset{2, -2};

    bool operator==(const Shadow&) const = default;
};

// A text. Its size is the rendered size, at once, measured with the real font. Invalid UTF-8 shows a substitute.
class Label : public Node {
public:
    static RefPtr<Label> create(const std::string& text = "", const std::string& font = "", float fontSize = 20);

    const std::string& string() const { return text; }
    void setString(const std::string& text);
    // A font path; one table maps them to installed fonts, and an empty or unknown one gives the default.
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

    // A box to wrap in; 0 = free.
    Size dimensions() const { return box; }
    void setDimensions(Size size);
    bool wrap() const { return wraps; }
    void setWrap(bool wrap);
    // Wraps only what is wider; 0 = free.
    float maxWidth() const { return widest; }
    void setMaxWidth(float width);
    // The box keeps its width and becomes as high as its text.
    bool growHeight() const { return grows; }
    void setGrowHeight(bool grow);

    // The text with all its looks, not what every node has.
    void copyText(const Label& from);

    // What the text takes by itself, with the wrapping of its box.
    Size renderedSize() const;
    // From the lower edge of the last line up to where its letters stand.
    float baseLine() const;
    // The size follows from the text; this does nothing.
    void setSize(Size size) override;

    Label();

protected:
    ~Label() override;
    void draw() override;

private:
    struct Drawn;

    void changed();
    // Finds the letters in the atlas for that many pixels to a unit.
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

    // Where the letters lie, and what the renderer gets of them.
    std::unique_ptr<Drawn> drawn;
};

} // namespace engine
