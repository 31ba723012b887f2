#pragma once

#include "engine/drawing/Label.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Widget that shows a text. Its size is that of the text, as soon as the text is set. setSize has no effect until
// setAutoSize(false) is called. Then it sets the box in which the text is wrapped.
class Text : public Widget {
public:
    static RefPtr<Text> create(const std::string& text = "", const std::string& font = "", float fontSize = 20);
    bool init() override;

    const std::string& string() const;
    void setString(const std::string& text);
    const std::string& font() const;
    void setFont(const std::string& path);
    float fontSize() const;
    void setFontSize(float size);
    Outline outline() const;
    void setOutline(const Outline& outline);
    Shadow shadow() const;
    void setShadow(const Shadow& shadow);
    EAlign align() const;
    void setAlign(EAlign align);
    EVerticalAlign verticalAlign() const;
    void setVerticalAlign(EVerticalAlign align);

    bool autoSize() const { return fitsText; }
    void setAutoSize(bool autoSize);
    void setSize(Size size) override;
    // Returns the size of the text itself, whether autoSize is on or not.
    Size renderedSize() const;
    // The label that draws the text. It isn't a child of this node.
    Label* label() const { return drawn; }

    void copyProperties(const Widget& from) override;

    Text();

protected:
    RefPtr<Widget> createEmpty() const override;
    void draw() override;

private:
    void refresh();

    RefPtr<Label> drawn;
    Size box;
    bool fitsText = true;
};

} // namespace engine
