#pragma once

#include "engine/nodes/Node.h"

namespace engine {
class Label;
class SliceSprite;
class Sprite;
} // namespace engine

// A text on a plate that grows with it: bets on the table, toasts.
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
    // On each side of the text.
    void setMargin(engine::Vec2 margin);
    engine::Vec2 getMargin() const { return margin; }
    // Not zero: the node has exactly this size.
    void setFixedSize(engine::Size size);
    void setLabelColor(engine::Color color);
    void setBackgroundColor(engine::Color color);
    void setBackgroundOpacity(uint8_t opacity);
    void addIconToTheLeft(const std::string& image, engine::Vec2 offset);
    void updateLeftIconPositionAndScale();
    void refreshSize();

    engine::Label* getLabel() const { return label; }
    engine::SliceSprite* getBackground() const { return background; }

    // With this on, the four paddings stand in place of margin and fixed size; then call refreshSize.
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
