#pragma once

#include "engine/widgets/Text.h"

namespace engine {

// Short text of digits and symbols with a fixed outline. It isn't derived from Text, so as<Text>() returns null.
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
