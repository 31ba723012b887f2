/*
 * Changes texts, pictures, positions and sizes in a node tree that already exists, and builds a
 * few buttons and an action in code. Functions that take a name hand a callback to the engine's
 * search; it checks the node's type, makes the change and returns true to end the search. Position
 * and size functions work directly on the nodes they receive. Some move a node relative to where
 * it is and add up when repeated, others set an absolute place. Functions that put a new node in
 * the place of an old one read the old node's properties before they hide or detach it.
 */
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/BaseScrollViewWithSpinner.h"
#include "app_core/ui_core/ZvMenuItem.h"
#include "app_core/ui_core/ZvSprite.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/drawing/Clipper.h"
#include "engine/drawing/Shapes.h"
#include "engine/files/Files.h"
#include "engine/widgets/BitmapText.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/RichText.h"
#include "engine/widgets/Text.h"

namespace {

constexpr engine::Color yellow{255, 255, 0, 255};
constexpr engine::Color red{255, 0, 0, 255};

// Calls fn for all nodes with this name and type, or only for the first one.
template <typename T, typename Fn>
void forNodes(engine::Node* node, const std::string& name, bool allMatches, const Fn& fn) {
    if (!node)
        return;
    bool found = false;
    // A match of another type returns false, so the search goes on. If a Sprite and an ImageView
    // are both called "icon", a call for ImageView still reaches the second one.
    node->find("//" + name, [&](engine::Node* match) {
        T* wanted = dynamic_cast<T*>(match);
        if (!wanted)
            return false;
        found = true;
        fn(wanted);
        return !allMatches;
    });
    // The pattern ".*" stands for all nodes, not for one that the code expects, so a tree without
    // a T isn't recorded as a missed look-up.
    if (!found && name != ".*")
        ZvUI::noteMissedLookup(node, name);
}

// Replaces the image of all nodes that currently show oldImage, or only of the first one.
template <typename T>
void replaceImage(engine::Node* node, const std::string& oldImage, const std::string& newImage, bool allMatches) {
    if (!node)
        return;
    // Nodes are chosen by the picture they show, not by name. Finding none isn't recorded as a
    // missed look-up.
    node->find("//.*", [&](engine::Node* match) {
        T* picture = dynamic_cast<T*>(match);
        if (!picture || picture->image() != oldImage)
            return false;
        // If the new file doesn't exist, the old picture stays. The node still counts as the
        // match, so without allMatches no later node is changed instead.
        if (engine::files::exists(newImage))
            picture->setImage(newImage);
        return !allMatches;
    });
}

// x is a screen coordinate, but a node's position is relative to its parent, so it has to be
// converted. With an unscaled parent whose origin is at screen x 100, x = 0 becomes -100. Only the
// x of the result is used, so the node keeps its y.
void alignToScreenX(engine::Node* node, float x) {
    if (node && node->parent())
        node->setPositionX(node->parent()->toLocal({x, node->position().y}).x);
}

// Hidden and fully transparent items are left out of an arrangement: they aren't moved and use up
// no space.
bool takesPart(const engine::Node* node) {
    return node->visible() && node->opacity() != 0;
}

void writeTitle(engine::Button* button, const std::string& title, const std::string& font, FontSize size) {
    button->setTitle(title);
    button->setTitleFont(font);
    button->setTitleSize(AppConfig::Ins().getAbsoluteFontSize(size));
    button->setTitleColor(yellow);
}

} // namespace

// The scale is computed from the unscaled size and replaces the old scale on both axes, which
// keeps the letters' proportions. A text of 200 x 40 at scale 1 in a box of 100 x 40 gets min(0.5,
// 1) = 0.5.
void ZvUI::fitUITextWithScaling(engine::Text* text, engine::Size box) {
    if (!text)
        return;
    const engine::Size size = text->size();
    // Tolerate one unit, so that a text that exactly fills the box isn't changed.
    if (size.width * text->scaleX() > box.width + 1 || size.height * text->scaleY() > box.height + 1)
        text->setScale(std::min(box.width / size.width, box.height / size.height));
}

void ZvUI::setuiTextRecursive(engine::Node* node, const std::string& name, const std::string& text, bool keepSize,
                              bool allMatches) {
    if (!node)
        return;
    bool found = false;
    node->find("//" + name, [&](engine::Node* match) {
        if (auto* widget = dynamic_cast<engine::Text*>(match)) {
            // Measure before setString(), because the new text changes the widget's size.
            const engine::Size shown{widget->size().width * widget->scaleX(), widget->size().height * widget->scaleY()};
            widget->setString(text);
            if (keepSize)
                fitUITextWithScaling(widget, shown);
        } else if (auto* bitmapText = dynamic_cast<engine::BitmapText*>(match)) {
            // keepSize has no effect here; a BitmapText keeps its scale whatever the length of the
            // new text.
            bitmapText->setString(text);
        } else {
            return false;
        }
        found = true;
        return !allMatches;
    });
    if (!found)
        noteMissedLookup(node, name);
}

void ZvUI::addRichTextInPlaceOfUIText(engine::Text* text, const std::string& xml) {
    if (!text)
        return;
    if (const auto rich = engine::RichText::create("", text->font(), text->fontSize())) {
        rich->setString(xml);
        copyWidgetProperties(text, rich);
        if (text->parent())
            text->parent()->addChild(rich);
    }
    // The old text is hidden rather than removed, so pointers to it stay valid. This comes after
    // the copying, so that the hidden state can't get into the rich text.
    text->setVisible(false);
}

void ZvUI::setuiImageTextureRecursive(engine::Node* node, const std::string& name, const std::string& image,
                                      bool allMatches) {
    // If the file doesn't exist, the view keeps its picture but still counts as found, so no
    // missed look-up is recorded.
    forNodes<engine::ImageView>(node, name, allMatches, [&image](engine::ImageView* view) {
        if (engine::files::exists(image))
            view->setImage(image);
    });
}

void ZvUI::setuiImageTextureByFilePathRecursive(engine::Node* node, const std::string& oldImage,
                                                const std::string& newImage, bool allMatches) {
    replaceImage<engine::ImageView>(node, oldImage, newImage, allMatches);
}

void ZvUI::setSpriteTextureRecursive(engine::Node* node, const std::string& name, const std::string& image,
                                     bool allMatches) {
    forNodes<engine::Sprite>(node, name, allMatches, [&image](engine::Sprite* sprite) {
        if (engine::files::exists(image))
            sprite->setImage(image);
    });
}

void ZvUI::setSpriteTextureByFilePathRecursive(engine::Node* node, const std::string& oldImage,
                                               const std::string& newImage, bool allMatches) {
    replaceImage<engine::Sprite>(node, oldImage, newImage, allMatches);
}

void ZvUI::setuiImageGrayScaleMode(engine::Node* node, const std::string& name, bool grey, bool allMatches) {
    forNodes<engine::ImageView>(node, name, allMatches, [grey](engine::ImageView* view) { view->setGrey(grey); });
}

void ZvUI::setuiImageGrayScaleModeRecursive(engine::Node* node, bool grey) {
    setuiImageGrayScaleMode(node, ".*", grey, true);
}

ZvSprite* ZvUI::replaceTesselSpriteWithZvSprite(engine::Sprite* sprite, const std::string& image,
                                                const std::string& fallback) {
    // The sprite needs a parent, since the replacement is added there. On null the sprite stays
    // untouched.
    const auto replacement = sprite && sprite->parent() ? ZvSprite::create(image, fallback, true) : nullptr;
    if (!replacement)
        return nullptr;
    // With the same name, later look-ups find the replacement. Besides the name, only scale,
    // anchor and position are carried over.
    replacement->setName(sprite->name());
    replacement->setScale(sprite->scaleX(), sprite->scaleY());
    replacement->setAnchor(sprite->anchor());
    replacement->setPosition(sprite->position());
    sprite->parent()->addChild(replacement);
    // Do this last: the lines above still read the sprite and its parent, and removal may destroy
    // the sprite. Callers must not use their old pointer afterwards unless they hold a reference.
    sprite->removeFromParent();
    return replacement;
}

// Moves the node by half of the extra width; y doesn't change. With a design width of 960 and a
// screen width of 1200, it moves 120 to the right. The move is relative, so call this once per
// layout.
void ZvUI::alignNodeToFullScreenTopRight(engine::Node* node, engine::Size designSize, engine::Size screenSize) {
    if (node)
        node->setPositionX(node->position().x + (screenSize.width - designSize.width) * 0.5f);
}

void ZvUI::alignNodeToFullScreenRight(engine::Node* node, engine::Size screenSize) {
    alignToScreenX(node, screenSize.width);
}

void ZvUI::alignNodeToFullScreenLeft(engine::Node* node, engine::Size) {
    alignToScreenX(node, 0);
}

// Works in two passes, from the fixed item to the right and then to the left. Take three items 100
// wide with anchor 0, gaps {10, 20} and the middle one fixed at x 200. The right pass puts the
// last item at 200 + 100 + 20 = 320. The left pass starts at the right edge 300, subtracts 100 +
// 10 and gets 190 as the right edge of the first item, whose position becomes 90.
void ZvUI::arrangeItemsHorizontallyWithPadding(engine::Node* parent, const std::vector<float>& gaps, int anchorIndex) {
    if (!parent || parent->children().empty())
        return;
    const auto& items = parent->children();
    const int count = static_cast<int>(items.size());
    // An index outside the list falls back to the first child. In the same way, a gap that isn't
    // in the list counts as 0.
    const int middle = anchorIndex >= 0 && anchorIndex < count ? anchorIndex : 0;
    const auto gap = [&gaps](int i) {
        return i >= 0 && i < static_cast<int>(gaps.size()) ? gaps[static_cast<size_t>(i)] : 0.0f;
    };
    const auto width = [](const engine::Node* node) { return node->size().width * node->scaleX(); };

    const engine::Node* fixed = items[static_cast<size_t>(middle)];
    const float left = fixed->position().x - fixed->anchor().x * width(fixed);
    float x = left;
    for (int i = middle; i < count; ++i) {
        engine::Node* item = items[static_cast<size_t>(i)];
        if (!takesPart(item))
            continue;
        if (i != middle)
            item->setPositionX(x + item->anchor().x * width(item));
        x += width(item) + gap(i);
    }
    x = left + width(fixed);
    for (int i = middle; i >= 0; --i) {
        engine::Node* item = items[static_cast<size_t>(i)];
        if (!takesPart(item))
            continue;
        // Here x is the item's right edge, hence 1 - anchor. In the first pass it was the left
        // edge.
        if (i != middle)
            item->setPositionX(x - (1 - item->anchor().x) * width(item));
        x -= width(item) + gap(i - 1);
    }
}

void ZvUI::arrangeItemsVerticallyWithPadding(engine::Node*, float) {}

void ZvUI::adjustListViewSizeToFitChildren(engine::ListView* list) {
    if (!list)
        return;
    // The width starts at 0 so that the old width can't influence the layout. The layout has to
    // run before innerSize() is read.
    list->setSize({0, list->size().height});
    list->layoutNow();
    list->setSize(list->innerSize());
}

// The name is used as a pattern for the whole node name, so a prefix must be written like
// "list_.*". Matches that aren't list views become null and are skipped.
void ZvUI::adjustAllListViewsSizeWithPrefix(engine::Node* node, const std::string& name) {
    for (engine::Node* match : findAllNodesWithName(node, name))
        adjustListViewSizeToFitChildren(dynamic_cast<engine::ListView*>(match));
}

void ZvUI::fitHorizontalScrollviewToFullScreen(BaseScrollViewWithSpinner* holder, engine::Node* centeringNode,
                                               engine::Size screenSize) {
    engine::ScrollView* view = holder ? holder->getInnerScrollView() : nullptr;
    if (!view)
        return;
    const float content = view->inner()->size().width;
    const float height = holder->size().height;
    // Content that is narrower than the screen gets a view of exactly its width, and the holder
    // moves to the middle of centeringNode. Wider content gets a view as wide as the screen, and
    // the holder stays where it is. On a screen of 1000, content of 600 gives a view of 600, and
    // content of 1500 a view of 1000.
    if (content < screenSize.width) {
        view->setSize({content, height});
        if (centeringNode)
            holder->setPositionX(centeringNode->size().width / 2);
    } else {
        view->setSize({screenSize.width, height});
    }
    view->scrollTo(0);
}

// Width and height are maximised separately, so the result may match no single button: 100 x 40
// and 80 x 60 give 100 x 60. Fractions are cut off first, so a button 100.8 wide counts as 100.
// Null entries are skipped.
void ZvUI::EqualizeSizes(const std::vector<engine::Button*>& buttons) {
    engine::Size largest;
    for (const engine::Button* button : buttons)
        if (button)
            largest = {std::max(largest.width, std::trunc(button->size().width)),
                       std::max(largest.height, std::trunc(button->size().height))};
    for (engine::Button* button : buttons)
        if (button)
            button->setSize(largest);
}

void ZvUI::findAndReplaceClipper(engine::Node* root, const std::string& content, const std::string& stencil) {
    // The reference keeps the node alive between leaving its old parent and joining the clipper.
    const engine::RefPtr<engine::Node> shown = findNodeWithName(root, content);
    engine::Node* mask = findNodeWithName(shown, stencil);
    // A missing content node also ends here, because the search in null finds no mask. If the
    // content already sits in a clipper, a repeated call changes nothing.
    if (!mask || !shown->parent() || dynamic_cast<engine::Clipper*>(shown->parent()))
        return;
    const auto clipper = engine::Clipper::create();
    clipper->setAlphaThreshold(0.05f);
    // The clipper takes over the content's z, so that the content keeps its layer among its
    // siblings.
    shown->parent()->addChild(clipper, shown->z());
    shown->removeFromParentAndCleanup(false);
    clipper->addChild(shown);
    mask->setZ(-1);
    clipper->setStencil(mask);
}

void ZvUI::copyWidgetProperties(engine::Widget* from, engine::Widget* to) {
    // The qualified call runs the version of Widget itself, not an override. The two widgets may
    // be of different classes, such as Text and RichText, and share only the Widget part.
    if (from && to)
        to->engine::Widget::copyProperties(*from);
}

void ZvUI::addBoundary(engine::Node* node) {
    if (!node)
        return;
    const engine::Size size = node->size();
    const auto outline = engine::Shapes::create();
    // The rectangle is drawn around its own origin and is one unit larger on each side. For a node
    // of 100 x 50 it starts at (-51, -26) and measures 102 x 52; the position below moves its
    // centre to (50, 25).
    outline->rectangle({-size.width / 2 - 1, -size.height / 2 - 1, size.width + 2, size.height + 2}, {0, 0, 0, 77}, 1,
                       engine::Color::black);
    outline->setAnchor({0.5f, 0.5f});
    outline->setPosition(size.width / 2, size.height / 2);
    node->addChild(outline);
}

engine::RefPtr<ZvMenuItem> ZvUI::getButton(const std::string& image) {
    const auto button = ZvMenuItem::create(image);
    if (button) {
        button->setPressAction(true);
        button->setPressZoom(buttonZoom);
    }
    return button;
}

engine::RefPtr<ZvMenuItem> ZvUI::getButtonWithText(const std::string& title, const std::string& font, FontSize size) {
    const auto button =
        ZvMenuItem::create("ui/backtotopnormal.png", "ui/backtotoppressed.png", "ui/backtotopdisabled.png");
    if (!button)
        return nullptr;
    writeTitle(button, title, font, size);
    // The label's size depends on title, font and font size, so read it after writeTitle(). A
    // label of 100 x 20 gives a button of 130 x 24.
    const engine::Size text = button->titleLabel()->size();
    button->setAutoSize(false);
    button->setSize({1.3f * text.width, 1.2f * text.height});
    return button;
}

engine::RefPtr<ZvMenuItem> ZvUI::getButtonWithText(const std::string& title, const std::string& image,
                                                   const std::string& font, FontSize size) {
    const auto button = getButton(image);
    if (button)
        writeTitle(button, title, font, size);
    return button;
}

// Flashes red twice and then fades out, which takes 4 * tintSeconds + fadeSeconds. The fadeIn(0)
// makes the node opaque at once, so the action can run again on a node that it has faded out.
engine::RefPtr<engine::Action> ZvUI::getTintAndFadeoutAction(float tintSeconds, float fadeSeconds) {
    const auto tint = [tintSeconds](engine::Color color) { return engine::tintTo(tintSeconds, color); };
    return engine::sequence(engine::fadeIn(0), tint(red), tint(engine::Color::white), tint(red),
                            tint(engine::Color::white), engine::fadeOut(fadeSeconds));
}
