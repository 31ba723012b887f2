#pragma once

#include "engine/drawing/Label.h"
#include "engine/widgets/Widget.h"

namespace engine {

// A text as a widget. Its size is the rendered size, at once; a set size is ignored until setAutoSize(false) makes it a
// box to wrap in.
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
    // The natural size in both cases.
    Size renderedSize() const;
    // The label that draws it. It is not among the children.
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
