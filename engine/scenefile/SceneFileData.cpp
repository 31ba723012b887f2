/*
 * Attaches a text to a node as a component with a fixed name, and reads it back as "" if there is
 * none.
 */
#include "engine/scenefile/SceneFile.h"

namespace engine {

RefPtr<SceneFileData> SceneFileData::create(const std::string& text) {
    auto data = make<SceneFileData>();
    data->setName(componentName);
    data->content = text;
    return data;
}

std::string SceneFileData::of(const Node* node) {
    const auto* data = node ? dynamic_cast<const SceneFileData*>(node->component(componentName)) : nullptr;
    return data ? data->content : "";
}

} // namespace engine
