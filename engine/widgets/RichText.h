#pragma once

#include "engine/drawing/Label.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Text whose parts can differ in colour, size and font: <font color="#ffcc00" size="24">gold</font><br/>.
class RichText : public Widget {
public:
    static RefPtr<RichText> create(const std::string& xml = "", const std::string& font = "", float fontSize = 20);
    bool init() override;

    const std::string& string() const { return source; }
    // Invalid XML is shown as plain text.
    void setString(const std::string& xml);
    const std::string& font() const { return fontPath; }
    void setFont(const std::string& path);
    float fontSize() const { return pointSize; }
    void setFontSize(float size);

    void setSize(Size size) override;
    void copyProperties(const Widget& from) override;

    RichText();

protected:
    ~RichText() override;
    RefPtr<Widget> createEmpty() const override;
    void draw() override;

private:
    struct Part;
    struct Line;

    void layOut();
    void addWords(const Part& run);
    // Returns false if the text isn't valid XML.
    bool parse();

    std::string source;
    std::string fontPath;
    float pointSize = 20;
    // Parts of the text with the same style, in order, and the labels that show them.
    std::vector<Part> runs;
    std::vector<RefPtr<Label>> labels;
    std::vector<Line> lines;
    float width = 0; // maximum width of a line; 0 = no limit
};

} // namespace engine
