/*
 * Lists the node types that a scene file can use, and turns the values in it into functions that
 * set them on nodes. Reading and setting are separate steps: a row's read function converts the
 * value at once and throws for a wrong one, while the Setting that it returns holds the result and
 * can be applied later, to several nodes. NodeType::find() looks up a type by name, and property()
 * searches its table and then those of its bases. Settings cast the node without a test, so the
 * node must be of the type whose property was looked up, or derived from it.
 */
#include "engine/scenefile/NodeTypes.h"

#include "engine/drawing/Clipper.h"
#include "engine/drawing/ColorLayer.h"
#include "engine/drawing/FillSprite.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Shapes.h"
#include "engine/drawing/SliceSprite.h"
#include "engine/nodes/Layer.h"
#include "engine/widgets/BitmapText.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/EditBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/PageView.h"
#include "engine/widgets/RichText.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"

namespace engine {

// Functions that read values for only a few properties

template <>
EAlign read(const SceneValue& value) {
    // The result of readName() is cast straight to the enum, so the order of the names has to
    // match the enum's values. The same holds for the functions below: when an enum changes, its
    // list must change too.
    return static_cast<EAlign>(readName(value, {"left", "center", "right"}));
}

// These specialisations have to stand above the tables, since C++ wants an explicit specialisation
// declared before the first use that would instantiate it.
template <>
EVerticalAlign read(const SceneValue& value) {
    return static_cast<EVerticalAlign>(readName(value, {"top", "center", "bottom"}));
}

template <>
EDirection read(const SceneValue& value) {
    return static_cast<EDirection>(readName(value, {"none", "vertical", "horizontal", "both"}));
}

template <>
ETouchMode read(const SceneValue& value) {
    return static_cast<ETouchMode>(readName(value, {"off", "single", "multi"}));
}

template <>
FillSprite::EKind read(const SceneValue& value) {
    return static_cast<FillSprite::EKind>(readName(value, {"ring", "bar"}));
}

// Reads an outline, such as { "color": "#000000", "width": 2 }.
template <>
Outline read(const SceneValue& value) {
    // Starts from the defaults, so { "width": 3 } gives a black outline of width 3, and an object
    // without members a black one of width 1. An unknown member throws, so a misspelt name is
    // reported instead of being ignored.
    Outline outline{Color::black, 1};
    for (const auto& [name, offset, part] : value.members) {
        if (name == "color")
            outline.color = read<Color>(part);
        else if (name == "width")
            outline.width = read<float>(part);
        else
            throw std::invalid_argument("an outline has no \"" + name + "\"");
    }
    return outline;
}

// Reads a shadow, such as { "color": "#00000080", "offset": [2, -2] }.
template <>
Shadow read(const SceneValue& value) {
    // Only the colour is given a default here; the offset falls back to the one that Shadow itself
    // defines, so the two can't drift apart.
    Shadow shadow{Color::black, Shadow().offset};
    for (const auto& [name, offset, part] : value.members) {
        if (name == "color")
            shadow.color = read<Color>(part);
        else if (name == "offset")
            shadow.offset = read<Vec2>(part);
        else
            throw std::invalid_argument("a shadow has no \"" + name + "\"");
    }
    return shadow;
}

namespace {

// Functions for the rows of the tables below

template <typename Class, typename Result, typename Value>
Setting settingFor(Result (Class::*setter)(Value), const SceneValue& value) {
    // The value is read while the Setting is made, not when it runs, so a wrong value throws
    // before any node is touched. std::decay_t makes the lambda own its value: for a setter that
    // takes a const std::string&, `given` is a std::string, which outlives the SceneValue. The
    // setter's result, if it has one, is dropped.
    return
        [setter, given = read<std::decay_t<Value>>(value)](Node& node) { (static_cast<Class&>(node).*setter)(given); };
}

// NodeProperty::read is a plain function pointer and can't carry a setter as data, so the setter
// is a template argument and each one gets its own function. settingFor() deduces the class and
// the value type from it. For an inherited setter, that class is the base that declares it. An
// overloaded setter can't be passed this way and needs a function of its own, like readScale().
template <auto setter>
Setting readFor(const SceneValue& value) {
    return settingFor(setter, value);
}

// Converts the class's own pointer to RefPtr<Node>, so that one function pointer type fits all
// node types.
template <typename Class>
RefPtr<Node> createNode() {
    return Class::create();
}

// Also true for classes derived from Class, and false for null.
template <typename Class>
bool isKindOf(const Node* node) {
    return dynamic_cast<const Class*>(node) != nullptr;
}

// Accepts a number or a list: 1.5 becomes {1.5, 1.5} and calls setScale() with one argument, while
// [2, 3] calls it with two. A list of equal numbers, such as [2, 2], is treated like the single
// number.
Setting readScale(const SceneValue& value) {
    const Vec2 scale = value.kind == SceneValue::EKind::LIST ? read<Vec2>(value) : Vec2{1, 1} * read<float>(value);
    return [scale](Node& node) {
        if (scale.x == scale.y)
            node.setScale(scale.x);
        else
            node.setScale(scale.x, scale.y);
    };
}

Setting readPosition(const SceneValue& value) {
    return [position = read<Vec2>(value)](Node& node) { node.setPosition(position); };
}

// Reads the picture of a sprite. If it's missing, the sprite shows a coloured box.
Setting readSpriteImage(const SceneValue& value) {
    return [path = read<std::string>(value)](Node& node) { static_cast<Sprite&>(node).setImageOrBox(path); };
}

// A FillSprite shows another sprite instead of a picture of its own. That sprite is created inside
// the Setting, so each node gets a separate one even if the Setting is applied repeatedly.
Setting readFillImage(const SceneValue& value) {
    return [path = read<std::string>(value)](Node& node) {
        const auto sprite = Sprite::create();
        sprite->setImageOrBox(path);
        static_cast<FillSprite&>(node).setSprite(sprite);
    };
}

// The properties of each type. Their order here doesn't matter.

constexpr NodeProperty nodeProperties[] = {
    {"name", readFor<&Node::setName>},
    {"tag", readFor<&Node::setTag>},
    {"z", readFor<&Node::setZ>},
    {"position", readPosition},
    {"normalizedPosition", readFor<&Node::setNormalizedPosition>},
    {"size", readFor<&Node::setSize>},
    {"anchor", readFor<&Node::setAnchor>},
    {"scale", readScale},
    {"scaleX", readFor<&Node::setScaleX>},
    {"scaleY", readFor<&Node::setScaleY>},
    {"rotation", readFor<&Node::setRotation>},
    {"skewX", readFor<&Node::setSkewX>},
    {"skewY", readFor<&Node::setSkewY>},
    {"visible", readFor<&Node::setVisible>},
    {"opacity", readFor<&Node::setOpacity>},
    {"color", readFor<&Node::setColor>},
    {"cascadeOpacity", readFor<&Node::setCascadeOpacity>},
    {"cascadeColor", readFor<&Node::setCascadeColor>},
};

constexpr NodeProperty layerProperties[] = {
    {"ignoresAnchor", readFor<&Layer::setIgnoresAnchor>},
    {"touchMode", readFor<&Layer::setTouchMode>},
    {"swallow", readFor<&Layer::setSwallow>},
    {"keysEnabled", readFor<&Layer::setKeysEnabled>},
};

constexpr NodeProperty spriteProperties[] = {
    {"image", readSpriteImage},
    {"flippedX", readFor<&Sprite::setFlippedX>},
};

// Holds just what a SliceSprite adds; "image" and "flippedX" come from its base type, Sprite.
constexpr NodeProperty sliceSpriteProperties[] = {
    {"slice", readFor<&SliceSprite::setSlice>},
};

// The base of this type is Node, not Sprite, so "image" needs a row here, with a reader that wraps
// the picture in a sprite.
constexpr NodeProperty fillSpriteProperties[] = {
    {"image", readFillImage},
    {"kind", readFor<&FillSprite::setKind>},
    {"percent", readFor<&FillSprite::setPercent>},
    {"midpoint", readFor<&FillSprite::setMidpoint>},
    {"growth", readFor<&FillSprite::setGrowth>},
    {"reversed", readFor<&FillSprite::setReversed>},
};

constexpr NodeProperty labelProperties[] = {
    {"string", readFor<&Label::setString>},
    {"font", readFor<&Label::setFont>},
    {"fontSize", readFor<&Label::setFontSize>},
    {"outline", readFor<&Label::setOutline>},
    {"shadow", readFor<&Label::setShadow>},
    {"align", readFor<&Label::setAlign>},
    {"verticalAlign", readFor<&Label::setVerticalAlign>},
    {"dimensions", readFor<&Label::setDimensions>},
    {"wrap", readFor<&Label::setWrap>},
    {"maxWidth", readFor<&Label::setMaxWidth>},
    {"growHeight", readFor<&Label::setGrowHeight>},
};

constexpr NodeProperty clipperProperties[] = {
    {"alphaThreshold", readFor<&Clipper::setAlphaThreshold>},
    {"inverted", readFor<&Clipper::setInverted>},
};

constexpr NodeProperty particlesProperties[] = {
    {"file", readFor<&Particles::setFile>},
};

constexpr NodeProperty widgetProperties[] = {
    {"enabled", readFor<&Widget::setEnabled>},
    {"bright", readFor<&Widget::setBright>},
    {"touchEnabled", readFor<&Widget::setTouchEnabled>},
    {"passTouches", readFor<&Widget::setPassTouches>},
};

constexpr NodeProperty buttonProperties[] = {
    {"image", readFor<&Button::setImage>},
    {"pressedImage", readFor<&Button::setPressedImage>},
    {"disabledImage", readFor<&Button::setDisabledImage>},
    {"slice", readFor<&Button::setSlice>},
    {"pressedColor", readFor<&Button::setPressedColor>},
    {"title", readFor<&Button::setTitle>},
    {"titleFont", readFor<&Button::setTitleFont>},
    {"titleSize", readFor<&Button::setTitleSize>},
    {"titleColor", readFor<&Button::setTitleColor>},
    {"pressAction", readFor<&Button::setPressAction>},
    {"pressZoom", readFor<&Button::setPressZoom>},
    {"autoSize", readFor<&Button::setAutoSize>},
};

// Several names match those of Label, but Text descends from Widget, whose chain doesn't include
// Label's table. A property that both should have needs a row in each.
constexpr NodeProperty textProperties[] = {
    {"string", readFor<&Text::setString>},     {"font", readFor<&Text::setFont>},
    {"fontSize", readFor<&Text::setFontSize>}, {"outline", readFor<&Text::setOutline>},
    {"shadow", readFor<&Text::setShadow>},     {"align", readFor<&Text::setAlign>},
    {"autoSize", readFor<&Text::setAutoSize>}, {"verticalAlign", readFor<&Text::setVerticalAlign>},
};

constexpr NodeProperty bitmapTextProperties[] = {
    {"string", readFor<&BitmapText::setString>},
    {"font", readFor<&BitmapText::setFont>},
    {"fontSize", readFor<&BitmapText::setFontSize>},
};

constexpr NodeProperty richTextProperties[] = {
    {"string", readFor<&RichText::setString>},
    {"font", readFor<&RichText::setFont>},
    {"fontSize", readFor<&RichText::setFontSize>},
};

constexpr NodeProperty imageViewProperties[] = {
    {"image", readFor<&ImageView::setImage>},
    {"slice", readFor<&ImageView::setSlice>},
    {"grey", readFor<&ImageView::setGrey>},
    {"autoSize", readFor<&ImageView::setAutoSize>},
};

constexpr NodeProperty checkBoxProperties[] = {
    {"image", readFor<&CheckBox::setImage>},
    {"crossImage", readFor<&CheckBox::setCrossImage>},
    {"selected", readFor<&CheckBox::setSelected>},
};

constexpr NodeProperty sliderProperties[] = {
    {"image", readFor<&Slider::setImage>},
    {"ballImage", readFor<&Slider::setBallImage>},
    {"progressImage", readFor<&Slider::setProgressImage>},
    {"slice", readFor<&Slider::setSlice>},
    {"percent", readFor<&Slider::setPercent>},
};

constexpr NodeProperty loadingBarProperties[] = {
    {"image", readFor<&LoadingBar::setImage>},
    {"slice", readFor<&LoadingBar::setSlice>},
    {"percent", readFor<&LoadingBar::setPercent>},
    {"fromRight", readFor<&LoadingBar::setFromRight>},
};

// ListView and PageView inherit these rows, so a change here affects three types.
constexpr NodeProperty scrollViewProperties[] = {
    {"direction", readFor<&ScrollView::setDirection>},
    {"innerSize", readFor<&ScrollView::setInnerSize>},
    {"clipping", readFor<&ScrollView::setClipping>},
    {"scrollBar", readFor<&ScrollView::setScrollBar>},
    {"scrollBarWidth", readFor<&ScrollView::setScrollBarWidth>},
    {"scrollBarColor", readFor<&ScrollView::setScrollBarColor>},
    {"scrollBarOpacity", readFor<&ScrollView::setScrollBarOpacity>},
};

constexpr NodeProperty listViewProperties[] = {
    {"margin", readFor<&ListView::setMargin>},
};

constexpr NodeProperty pageViewProperties[] = {
    {"scrollSeconds", readFor<&PageView::setScrollSeconds>},
    {"indicator", readFor<&PageView::setIndicator>},
    {"indicatorPosition", readFor<&PageView::setIndicatorPosition>},
};

constexpr NodeProperty textFieldProperties[] = {
    {"string", readFor<&TextField::setString>},
    {"placeholder", readFor<&TextField::setPlaceholder>},
    {"placeholderColor", readFor<&TextField::setPlaceholderColor>},
    {"font", readFor<&TextField::setFont>},
    {"fontSize", readFor<&TextField::setFontSize>},
    {"align", readFor<&TextField::setAlign>},
    {"maxLength", readFor<&TextField::setMaxLength>},
    {"masked", readFor<&TextField::setMasked>},
};

// The text properties, such as "string" and "maxLength", are found one step up, in the table of
// TextField.
constexpr NodeProperty editBoxProperties[] = {
    {"image", readFor<&EditBox::setImage>},
};

// Node types

template <typename Class>
constexpr NodeType type(const char* name, const NodeType* base, std::span<const NodeProperty> properties = {}) {
    // Fits classes whose create() can be called without arguments. The types whose create() is
    // given a value spell out their row in the list below. Without a table, as for Shapes, a type
    // has just the properties of its bases.
    return {name, base, createNode<Class>, isKindOf<Class>, properties};
}

// The types that serve as a base are named constants, because other rows store their addresses. A
// base has to be declared before the types that refer to it.
constexpr NodeType node = type<Node>("Node", nullptr, nodeProperties);
constexpr NodeType layer = type<Layer>("Layer", &node, layerProperties);
constexpr NodeType sprite = type<Sprite>("Sprite", &node, spriteProperties);
constexpr NodeType widget = type<Widget>("Widget", &node, widgetProperties);
constexpr NodeType scrollView = type<ScrollView>("ScrollView", &widget, scrollViewProperties);
constexpr NodeType textField = type<TextField>("TextField", &widget, textFieldProperties);

// The first entries are copies of the constants above, while base pointers refer to the constants
// themselves. So find("Node") and the base of Layer are different addresses for the same type, and
// types must not be compared by address. A new type has to be listed here, or find() won't know
// it. ColorLayer starts out white, and FillSprite without a sprite until its "image" is set.
const NodeType types[] = {
    node,
    layer,
    sprite,
    widget,
    scrollView,
    textField,
    {"ColorLayer", &layer, [] { return RefPtr<Node>(ColorLayer::create(Color::white)); }, isKindOf<ColorLayer>, {}},
    type<SliceSprite>("SliceSprite", &sprite, sliceSpriteProperties),
    {"FillSprite", &node, [] { return RefPtr<Node>(FillSprite::create(nullptr)); }, isKindOf<FillSprite>,
     fillSpriteProperties},
    type<Label>("Label", &node, labelProperties),
    type<Clipper>("Clipper", &node, clipperProperties),
    type<Shapes>("Shapes", &node),
    type<Particles>("Particles", &node, particlesProperties),
    type<Button>("Button", &widget, buttonProperties),
    type<Text>("Text", &widget, textProperties),
    type<BitmapText>("BitmapText", &widget, bitmapTextProperties),
    type<RichText>("RichText", &widget, richTextProperties),
    type<ImageView>("ImageView", &widget, imageViewProperties),
    type<CheckBox>("CheckBox", &widget, checkBoxProperties),
    type<Slider>("Slider", &widget, sliderProperties),
    type<LoadingBar>("LoadingBar", &widget, loadingBarProperties),
    type<ListView>("ListView", &scrollView, listViewProperties),
    type<PageView>("PageView", &scrollView, pageViewProperties),
    {"EditBox", &textField, [] { return RefPtr<Node>(EditBox::create({})); }, isKindOf<EditBox>, editBoxProperties},
};

} // namespace

// The type's own table comes first, so a row there would hide one of the same name in a base. For
// a Button, "title" is found at once, while "z" is found after Button and Widget, in the table of
// Node.
const NodeProperty* NodeType::property(std::string_view member) const {
    for (const NodeProperty& known : properties) {
        if (known.name == member)
            return &known;
    }
    return base ? base->property(member) : nullptr;
}

// The name has to match exactly, including upper and lower case. The result points into the static
// list, so it stays valid and must not be deleted.
const NodeType* NodeType::find(std::string_view name) {
    const auto found =
        std::find_if(std::begin(types), std::end(types), [name](const auto& t) { return t.name == name; });
    return found == std::end(types) ? nullptr : found;
}

} // namespace engine
