#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

// A text whose parts differ in colour and size: <font color="#ffcc00" size="24">so</font><br/>.
class RichText : public Widget {
public:
    static RefPtr<RichText> create(const std::string& xml = "", const std::string& font = "", float fontSize = 20);
    bool init() override;

    const std::string& string() const { return source; }
    // Broken XML is shown as plain text.
    void setString(const std::string& xml);
    const std::string& font() const { return fontPath; }
    void setFont(const std::string& path);
    float fontSize() const { return pointSize; }
    void setFontSize(float size);

    void setSize(Size size) override;
    void copyProperties(const Widget& from) override;

protected:
    RefPtr<Widget> createEmpty() const override;
    void draw() override;

private:
    void layout();

    std::string source;
    std::string fontPath;
    float pointSize = 20;
    std::vector<RefPtr<Node>> parts;
};

} // namespace engine
