/*
 * Loads scene files and offers helpers to find, fit and connect their nodes. Loading attaches a
 * ZvComExtensionData to the nodes, which records the width limit and the largest scale of texts
 * and, at the root, the path of the scene file. The fitting functions read these limits later, so
 * a node without this data is left as it is. Searches for a single node record failures together
 * with the scene file, and the button helpers build on such a search.
 */
#include "app_core/ui_core/ZvUI.h"

#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvMenuItem.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"

namespace {

// Rounding tolerance when a text's width is compared with its limit.
constexpr float tolerance = 1.1920929e-07f;

// A static inside a function is created on first use, so a lookup during the start of the program
// finds it ready.
std::set<ZvUI::MissedLookup>& missed() {
    static std::set<ZvUI::MissedLookup> lookups;
    return lookups;
}

// Makes all scene files use ZvMenuItem for their buttons.
void useOwnButtons() {
    // The initializer of a local static runs only once, so repeated calls don't register the
    // factory again.
    static const bool done = [] {
        engine::SceneFile::setFactory("Button", [] { return ZvMenuItem::create(); });
        return true;
    }();
    (void)done;
}

template <typename Fn>
engine::Button* attachFound(engine::Node* node, const std::string& name, float zoom, bool recursive, int tag,
                            const Fn& listen) {
    auto* button = node ? ZvUI::find<engine::Button>(node, name, recursive) : nullptr;
    if (!button)
        return nullptr;
    listen(button);
    button->setPressAction(true);
    button->setPressZoom(zoom);
    // A negative tag means that the button keeps the one it has.
    if (tag >= 0)
        button->setTag(tag);
    return button;
}

} // namespace

engine::RefPtr<engine::Node> ZvUI::createNodeFromTessel(const std::string& path) {
    // Must come before load(), since the factory decides which class the buttons of the file get.
    useOwnButtons();
    engine::RefPtr<engine::Node> root = engine::SceneFile::load(path);
    // Attaches the data component to the root, which the line for sceneFile relies on. A null root
    // is skipped here and tested below.
    initComExtensionRecursive(root);
    if (root)
        ZvComExtensionData::of(root)->sceneFile = path;
    return root;
}

void ZvUI::initComExtensionRecursive(engine::Node* node) {
    if (!node)
        return;
    // Existing data is kept. Deriving it again from a text that has already been shrunk would take
    // the reduced scale for the designed one.
    if (!ZvComExtensionData::of(node)) {
        const auto data = ZvComExtensionData::create();
        if (!data->parseDataFromScenesetNode(node))
            data->createScaleToFitDataFromNodeTransform(node);
        node->addComponent(data);
    }
    // Skip the label of a button without a title, since it has no designed width yet.
    if (const auto* button = dynamic_cast<engine::Button*>(node); button && !button->title().empty())
        initComExtensionRecursive(button->titleLabel());
    // For a scroll view, continue with its inner container only, since that holds the content.
    if (const auto* view = dynamic_cast<engine::ScrollView*>(node)) {
        initComExtensionRecursive(view->inner());
        return;
    }
    for (const auto& child : node->children())
        initComExtensionRecursive(child);
}

void ZvUI::scaleToFitUITextUsingComExtension(engine::Node* node, bool applyMaxScale) {
    const ZvComExtensionData* data = ZvComExtensionData::of(node);
    if (!data || !data->textFittingInfo || !data->textFittingInfo->shouldScaleToFit)
        return;
    if (!dynamic_cast<engine::Text*>(node) && !dynamic_cast<engine::Label*>(node))
        return;

    const auto& info = *data->textFittingInfo;
    // -1 means that the scale stays unchanged unless the text turns out to be too wide.
    float scale = applyMaxScale ? info.maxScale : -1;
    const float width = node->size().width;
    // The text must fit at the scale that it will have: the designed one if that is restored, otherwise its current
    // one.
    const float shownScale = scale > 0 ? scale : node->scaleX();
    // With a limit of 200, a maxScale of 1 and a width of 250, the shown width of 250 is too
    // large, so the scale becomes min(1, 200 / 250) = 0.8. If the maximum isn't applied and the
    // current scale is 0.5, the shown width is 125 and nothing changes. A limit of zero or less
    // turns the check off.
    if (info.sizeToFitWidth > 0 && width * shownScale - info.sizeToFitWidth > tolerance)
        scale = std::min(info.maxScale, info.sizeToFitWidth / width);
    if (scale > 0)
        node->setScale(scale);
}

void ZvUI::scaleToFitUITextRecursiveUsingComExtension(engine::Node* node, bool applyMaxScale) {
    if (!node)
        return;
    if (const auto* button = dynamic_cast<engine::Button*>(node); button && !button->title().empty())
        scaleToFitUITextUsingComExtension(button->titleLabel(), applyMaxScale);
    scaleToFitUITextUsingComExtension(node, applyMaxScale);
    for (const auto& child : node->children())
        scaleToFitUITextRecursiveUsingComExtension(child, applyMaxScale);
}

void ZvUI::translateAndFit(engine::Node* node) {
    if (!node)
        return;
    // Translate first, since the new text determines the width that has to fit.
    LocalizationManager::getInstance().translateNodeRecursive(node);
    scaleToFitUITextRecursiveUsingComExtension(node, false);
}

engine::Node* ZvUI::findNodeWithName(engine::Node* node, const std::string& name, bool recursive) {
    if (!node)
        return nullptr;
    engine::Node* found = nullptr;
    node->find(recursive ? "//" + name : name, [&found](engine::Node* match) {
        found = match;
        // Returning true ends the search at the first match, while findAllNodesWithName() returns
        // false to collect them all.
        return true;
    });
    if (!found)
        noteMissedLookup(node, name);
    return found;
}

std::vector<engine::Node*> ZvUI::findAllNodesWithName(engine::Node* node, const std::string& name, bool recursive) {
    std::vector<engine::Node*> found;
    if (node)
        node->find(recursive ? "//" + name : name, [&found](engine::Node* match) {
            found.push_back(match);
            return false;
        });
    return found;
}

void ZvUI::findAndSetNodeVisible(engine::Node* node, const std::string& name, bool visible) {
    for (engine::Node* match : findAllNodesWithName(node, name))
        match->setVisible(visible);
}

std::vector<ZvUI::MissedLookup> ZvUI::missedLookups() {
    return {missed().begin(), missed().end()};
}

void ZvUI::noteMissedLookup(const engine::Node* node, const std::string& name) {
    std::string file;
    // Climbs from the start node to the nearest ancestor that knows its scene file. If there is
    // none, the name is recorded with an empty file. The set keeps repeated misses as one entry.
    for (; node && file.empty(); node = node->parent())
        if (const ZvComExtensionData* data = ZvComExtensionData::of(node))
            file = data->sceneFile;
    missed().insert({file, name});
}

engine::Button* ZvUI::findAndAttachTesselButton(engine::Node* node, const std::string& name,
                                                engine::Widget::ClickFn onClick, float zoom, bool recursive, int tag) {
    // Capturing by reference and moving is fine here, because attachFound() calls the lambda at
    // most once and before it returns.
    return attachFound(node, name, zoom, recursive, tag,
                       [&onClick](engine::Button* button) { button->onClick(std::move(onClick)); });
}

engine::Button* ZvUI::findAndAttachTesselButtonV2(engine::Node* node, const std::string& name,
                                                  engine::Widget::TouchFn onTouch, float zoom, bool recursive,
                                                  int tag) {
    return attachFound(node, name, zoom, recursive, tag,
                       [&onTouch](engine::Button* button) { button->onTouch(std::move(onTouch)); });
}

void ZvUI::attachTesselButton(engine::Button* button, engine::Widget::TouchFn onTouch, float zoom) {
    if (!button)
        return;
    button->onTouch(std::move(onTouch));
    button->setPressAction(true);
    button->setPressZoom(zoom);
}
