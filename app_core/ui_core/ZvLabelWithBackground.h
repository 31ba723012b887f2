#pragma once

#include "engine/nodes/Node.h"

namespace engine {
class Label;
class SliceSprite;
class Sprite;
} // namespace engine

// A text on a background that grows with it, used for bets on the table and toasts.
class ZvLabelWithBackground : public engine::Node {
public:
    static engine::RefPtr<ZvLabelWithBackground> create(const std::string& background);
    static engine::RefPtr<ZvLabelWithBackground> create(const std::string& background, const engine::Rect& capInsets,
                                                        float fontSize);
    static engine::RefPtr<ZvLabelWithBackground> create(const std::string& background, const engine::Rect& capInsets,
                                                        float fontSize, const std::string& font, float marginX,
                                                        float marginY);
    bool initWithFile(const std::string& background, const engine::Rect& capInsets, float fontSize,
                      const std::string& font, float marginX, float marginY);

    void setString(const std::string& text);
    std::string getString() const;
    void setFontSize(float size);
    // The space on each side of the text.
    void setMargin(engine::Vec2 margin);
    engine::Vec2 getMargin() const { return margin; }
    // Fixes the size of the node. Zero makes it follow the text again.
    void setFixedSize(engine::Size size);
    void setLabelColor(engine::Color color);
    void setBackgroundColor(engine::Color color);
    void setBackgroundOpacity(uint8_t opacity);
    void addIconToTheLeft(const std::string& image, engine::Vec2 offset);
    void updateLeftIconPositionAndScale();
    void refreshSize();

    engine::Label* getLabel() const { return label; }
    engine::SliceSprite* getBackground() const { return background; }

    // If set, the four paddings replace the margin and the fixed size. Call refreshSize() after changing them.
    bool usePerSidePaddings = false;
    float leftPadding = 0;
    float rightPadding = 0;
    float topPadding = 0;
    float bottomPadding = 0;

private:
    engine::RefPtr<engine::Label> label;
    engine::RefPtr<engine::SliceSprite> background;
    engine::RefPtr<engine::Sprite> leftIcon;
    engine::Vec2 iconOffset;
    engine::Size fixedSize;
    engine::Vec2 margin;
};
