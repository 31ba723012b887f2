/*
 * Shows text with simple markup as rows of labels. parse() splits the source into runs of one
 * style, addWords() cuts the runs into labels and wraps them, and layOut() places the finished
 * lines from the top down and sets the widget's size. A change of text, font, font size or width
 * repeats all of this. The labels aren't children, so draw() draws them itself.
 */
#include "engine/widgets/RichText.h"

#include "engine/core/Core.h"
#include "engine/drawing/Renderer.h"
#include "engine/widgets/EmptyWidget.h"

namespace engine {

namespace {

bool isSpace(char c) {
    return c == ' ' || c == '\t' || c == '\n' || c == '\r';
}

// Replaces entities such as "&lt;".
std::string unescaped(std::string_view text) {
    constexpr std::pair<std::string_view, char> signs[] = {
        {"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}, {"&quot;", '"'}, {"&apos;", '\''}};
    std::string result;
    // Goes on behind each replaced entity, so "&amp;lt;" becomes "&lt;" and not "<". An unknown
    // entity stays as it is.
    while (!text.empty()) {
        const auto* found = std::find_if(std::begin(signs), std::end(signs),
                                         [&](const auto& sign) { return text.starts_with(sign.first); });
        const bool known = found != std::end(signs);
        result += known ? found->second : text.front();
        text.remove_prefix(known ? found->first.size() : 1);
    }
    return result;
}

// Returns the value of name="value" in a tag, or an empty string.
std::string attribute(std::string_view tag, std::string_view name) {
    for (size_t at = tag.find(name); at != std::string_view::npos; at = tag.find(name, at + 1)) {
        std::string_view rest = tag.substr(at + name.size());
        // The name must follow a space and be followed by an equals sign and a quote. A search for
        // "size" therefore skips "fontsize" and goes on. The length check comes before the
        // characters are read.
        if (at == 0 || !isSpace(tag[at - 1]) || rest.size() < 3 || rest[0] != '=' ||
            (rest[1] != '"' && rest[1] != '\''))
            continue;
        // The value ends at the same kind of quote that opened it, so it may contain the other
        // kind.
        const size_t end = rest.find(rest[1], 2);
        return end == std::string_view::npos ? "" : unescaped(rest.substr(2, end - 2));
    }
    return "";
}

} // namespace

struct RichText::Part {
    std::string text; // without line ends; empty if lineEnd is set
    std::string font;
    float fontSize = 20;
    Color color;
    bool lineEnd = false;
};

// A line of words that share a baseline. It extends `above` and `below` that baseline by these lengths.
struct RichText::Line {
    size_t first = 0; // index of its first label
    float width = 0;
    float above = 0, below = 0;

    // baseLine() is measured from the bottom of the label. A label 24 high with a base line of 6
    // needs 18 above and 6 below. Each side keeps its largest value, so fonts of different sizes
    // fit in one line.
    void fit(const Label& label) {
        above = std::max(above, label.size().height - label.baseLine());
        below = std::max(below, label.baseLine());
    }
};

// Constructor and destructor are defined here because Part and Line are complete types only from
// here on.
RichText::RichText() = default;
RichText::~RichText() = default;

RefPtr<RichText> RichText::create(const std::string& xml, const std::string& font, float fontSize) {
    auto text = makeAndInit<RichText>();
    // Set directly and not by the setters, so that the text is laid out only once.
    text->fontPath = font;
    text->pointSize = fontSize;
    text->setString(xml);
    return text;
}

bool RichText::init() {
    return Widget::init();
}

void RichText::setString(const std::string& xml) {
    source = xml;
    layOut();
}
void RichText::setFont(const std::string& path) {
    fontPath = path;
    layOut();
}
void RichText::setFontSize(float size) {
    pointSize = size;
    layOut();
}
// Only the width counts, as the limit for wrapping; 0 means no wrapping. The height follows from
// the text.
void RichText::setSize(Size size) {
    width = size.width;
    layOut();
}

// Returns false for malformed markup, with `runs` possibly half filled. `look` is the style in
// force, which is copied into each run.
bool RichText::parse() {
    runs.clear();
    Part look;
    look.font = fontPath;
    look.fontSize = pointSize;
    std::vector<std::pair<std::string, Part>> open; // each open tag, with the style before it
    std::string_view rest = source;
    while (!rest.empty()) {
        const size_t start = rest.find('<');
        const std::string_view text = rest.substr(0, start);
        // A line end in the source is a line end in the text.
        for (size_t from = 0; from <= text.size();) {
            // "a\n\nb" gives the run "a", two line ends and the run "b".
            const size_t end = std::min(text.find('\n', from), text.size());
            if (end > from) {
                // Entities are replaced only after the split at '<', so "&lt;" can't begin a tag.
                look.text = unescaped(text.substr(from, end - from));
                runs.push_back(look);
            }
            if (end < text.size())
                runs.push_back({"", look.font, look.fontSize, look.color, true});
            from = end + 1;
        }
        if (start == std::string_view::npos)
            break;
        // The first '>' ends the tag, so one inside an attribute value has to be written as
        // "&gt;".
        const size_t end = rest.find('>', start);
        if (end == std::string_view::npos)
            return false;
        std::string_view tag = rest.substr(start + 1, end - start - 1);
        rest.remove_prefix(end + 1);

        if (tag.starts_with('/')) {
            // A closing tag must match the innermost open tag exactly; even a space before its '>'
            // makes the markup malformed.
            if (open.empty() || open.back().first != tag.substr(1))
                return false;
            look = open.back().second;
            open.pop_back();
            continue;
        }
        const bool closed = tag.ends_with('/');
        const std::string name(tag.substr(0, tag.find_first_of(" \t\n/")));
        if (name.empty())
            return false;
        if (name == "br") {
            runs.push_back({"", look.font, look.fontSize, look.color, true});
            // A "<br>" without a slash still needs its "</br>", or `open` isn't empty at the end.
            if (!closed)
                open.emplace_back(name, look);
            continue;
        }
        if (closed)
            continue;
        // The style is saved before the attributes change it, so the closing tag can restore it.
        open.emplace_back(name, look);
        // These attributes work in a tag of any name except "br".
        const std::string color = attribute(tag, "color"), size = attribute(tag, "size"), face = attribute(tag, "face");
        unsigned rgb = 0;
        // Takes only the form "#rrggbb": "#ff8000" gives 255, 128, 0. Otherwise the surrounding
        // colour remains.
        if (color.size() == 7 && std::sscanf(color.c_str(), "#%6x", &rgb) == 1)
            look.color = {static_cast<uint8_t>(rgb >> 16), static_cast<uint8_t>(rgb >> 8), static_cast<uint8_t>(rgb)};
        // A missing or unreadable size gives 0 and so keeps the surrounding one.
        if (const float wanted = std::strtof(size.c_str(), nullptr); wanted > 0 && wanted < 500)
            look.fontSize = wanted;
        if (!face.empty())
            look.font = face;
    }
    return open.empty();
}

void RichText::layOut() {
    if (!parse()) {
        log("rich text: malformed XML, shown as plain text: %s", source.c_str());
        // Replaces the runs that parse() had collected before it failed.
        runs.assign(1, {source, fontPath, pointSize, Color::white, false});
    }

    labels.clear();
    // There must be a line from the start, because the code below uses lines.back().
    lines.assign(1, {});
    for (const Part& run : runs) {
        if (run.lineEnd) {
            // An empty line is as high as one with letters.
            if (lines.back().above == 0)
                lines.back().fit(*Label::create("", run.font, run.fontSize));
            // The new line begins with the next label to be added.
            lines.push_back({labels.size()});
        } else {
            addWords(run);
        }
    }

    Size whole;
    for (const Line& line : lines) {
        whole.width = std::max(whole.width, line.width);
        whole.height += line.above + line.below;
    }
    float top = whole.height;
    for (size_t i = 0; i < lines.size(); ++i) {
        // The labels of a line end where those of the next line begin.
        const size_t end = i + 1 < lines.size() ? lines[i + 1].first : labels.size();
        for (size_t label = lines[i].first; label < end; ++label)
            labels[label]->setPositionY(top - lines[i].above - labels[label]->baseLine());
        // `top` is the upper edge of the line. With a top of 24 and 18 above, the baseline is at
        // 6, so labels with base lines of 6 and 4 are placed at 0 and 2.
        top -= lines[i].above + lines[i].below;
    }
    // Must be the method of the base class, as setSize() of this class would call layOut() again
    // without end.
    Widget::setSize({width > 0 ? width : whole.width, whole.height});
}

void RichText::addWords(const Part& run) {
    for (size_t from = 0; from < run.text.size();) {
        // Add single words, or the whole part if the lines aren't wrapped.
        size_t to = width > 0 ? std::min(run.text.find(' ', from), run.text.size()) : run.text.size();
        // The spaces after a word stay with it. This also moves `to` past a space at `from`, so
        // the loop always advances.
        to = std::min(run.text.find_first_not_of(' ', to), run.text.size());
        auto label = Label::create(run.text.substr(from, to - from), run.font, run.fontSize);
        label->setAnchor({0, 0});
        label->setColor(run.color);
        const float wide = label->size().width;
        // With a limit of 100 and 70 in use, a word 40 wide starts a new line. A word wider than
        // the limit stays on an empty line, since another line wouldn't help.
        if (width > 0 && lines.back().width > 0 && lines.back().width + wide > width)
            lines.push_back({labels.size()});
        label->setPositionX(lines.back().width);
        lines.back().width += wide;
        lines.back().fit(*label);
        labels.push_back(std::move(label));
        from = to;
    }
}

void RichText::draw() {
    for (const RefPtr<Label>& label : labels)
        Renderer::instance().drawPart(label);
}

RefPtr<Widget> RichText::createEmpty() const {
    return emptyWidget<RichText>("RichText");
}

void RichText::copyProperties(const Widget& from) {
    const auto* other = as<const RichText>(&from);
    if (other) {
        fontPath = other->fontPath;
        pointSize = other->pointSize;
        source = other->source;
    }
    Widget::copyProperties(from);
    // Comes last to restore the real limit, because a size set by the base class would make the
    // width of an unwrapped text its limit. It also lays out the copied text.
    if (other)
        setSize({other->width, 0});
}

} // namespace engine
