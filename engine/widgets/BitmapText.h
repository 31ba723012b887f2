#pragma once

#include "engine/widgets/Text.h"

namespace engine {

// A short text of digits and signs in a drawn style. It is a kind of its own: a look for a Text does not find it.
class BitmapText : public Widget {
public:
    static RefPtr<BitmapText> create(const std::string& text = "", const std::string& font = "");
    bool init() override;

    const std::string& string() const;
    void setString(const std::string& text);
    const std::string& font() const;
    void setFont(const std::string& path);
    float fontSize() const;
    void setFontSize(float size);

    void setSize(Size size) override;
    void copyProperties(const Widget& from) override;

    BitmapText();

protected:
    RefPtr<Widget> createEmpty() const override;
    void draw() override;

private:
    void refresh();

    RefPtr<Label> drawn;
};

} // namespace engine
