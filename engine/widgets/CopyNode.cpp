/*
 * Copies whole trees of nodes. copyTree() lets a widget clone itself and tries the entries of
 * `kinds` in order for other nodes; the first match makes the new node and copies what its class
 * adds. copyNode() then sets the common properties, and copyChildren() calls copyTree() for each
 * child, so the recursion goes as deep as the tree.
 */
#include "engine/widgets/CopyNode.h"

#include "engine/drawing/ColorLayer.h"
#include "engine/drawing/FillSprite.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/SliceSprite.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/widgets/Widget.h"

namespace engine {

namespace {

// The settings are copied only if the effect has no file or its file can't be set again.
void copyParticles(const Particles& from, Particles& to) {
    if (from.file().empty() || !to.setFile(from.file()))
        to.setSettings(from.settings());
}

// If the original is a T, returns a new T with those properties that only this class has. Otherwise returns null.
template <typename T, auto copy>
RefPtr<Node> copyAs(const char* type, const Node& from) {
    const auto* original = as<const T>(&from);
    if (!original)
        return nullptr;
    RefPtr<Node> result = SceneFile::createNode(type);
    if (T* to = as<T>(result.get()))
        copy(*original, *to);
    // If this is null, copyTree() goes on with the next kind, for example from SliceSprite to
    // Sprite.
    return result;
}

struct Kind {
    const char* type;
    RefPtr<Node> (*copy)(const char* type, const Node& from);
};
// These lambdas capture nothing, so they can be template arguments of copyAs().
constexpr auto copyPicture = [](const Sprite& from, Sprite& to) { to.copyPicture(from); };
constexpr auto copyText = [](const Label& from, Label& to) { to.copyText(from); };
constexpr auto copyFill = [](const FillSprite& from, FillSprite& to) { to.copyFill(from); };
constexpr auto copyNothing = [](const Node&, Node&) {};

// The types of nodes that can be copied, apart from widgets. Derived types come before their bases. Nodes of all other
// types are copied as plain nodes.
constexpr Kind kinds[] = {
    {"SliceSprite", copyAs<SliceSprite, copyPicture>},
    {"Sprite", copyAs<Sprite, copyPicture>},
    {"FillSprite", copyAs<FillSprite, copyFill>},
    {"Label", copyAs<Label, copyText>},
    {"Particles", copyAs<Particles, copyParticles>},
    {"ColorLayer", copyAs<ColorLayer, copyNothing>},
    {"Node", copyAs<Node, copyNothing>},
};

RefPtr<Node> copyTree(const Node& from) {
    // Must come before the table, where a widget would match "Node" at the latest and lose its own
    // properties.
    if (const auto* widget = as<const Widget>(&from))
        return widget->clone();
    for (const Kind& kind : kinds)
        if (const RefPtr<Node> copy = kind.copy(kind.type, from)) {
            // Runs after the copy of the class's own properties, so size and colour end up as in
            // the original even if a picture or text has changed them.
            copyNode(from, *copy);
            copyChildren(from, *copy);
            return copy;
        }
    return nullptr;
}

} // namespace

void copyNode(const Node& from, Node& to) {
    to.setName(from.name());
    to.setTag(from.tag());
    to.setZ(from.z());
    to.setSize(from.size());
    to.setAnchor(from.anchor());
    if (from.hasNormalizedPosition())
        to.setNormalizedPosition(from.normalizedPosition());
    else
        to.setPosition(from.position());
    to.setScale(from.scaleX(), from.scaleY());
    to.setRotation(from.rotation());
    to.setSkewX(from.skewX());
    to.setSkewY(from.skewY());
    to.setVisible(from.visible());
    to.setOpacity(from.opacity());
    to.setColor(from.color());
    to.setCascadeOpacity(from.cascadeOpacity());
    to.setCascadeColor(from.cascadeColor());
}

void copyChildren(const Node& from, Node& to) {
    for (const RefPtr<Node>& child : from.children())
        to.addChild(copyTree(*child), child->z());
    // Of the components, only the scene file data is carried over.
    if (const std::string data = SceneFileData::of(&from); !data.empty())
        to.addComponent(SceneFileData::create(data));
}

} // namespace engine
