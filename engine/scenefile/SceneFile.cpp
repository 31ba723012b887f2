/*
 * Builds node trees from scene plans and creates single nodes by type name, where a factory set
 * for that name takes precedence over the engine's class.
 */
#include "engine/scenefile/SceneFile.h"

#include "engine/scenefile/ScenePlan.h"

namespace engine {

namespace {

std::map<std::string, std::function<RefPtr<Node>()>>& factories() {
    // The map is never deleted, so it can still be used while static objects are destroyed at
    // exit.
    static auto& all = *new std::map<std::string, std::function<RefPtr<Node>()>>;
    return all;
}

} // namespace

RefPtr<Node> SceneFile::load(const std::string& path) {
    const auto plan = ScenePlan::load(path);
    return plan ? plan->root.build() : nullptr;
}

void SceneFile::setFactory(const std::string& type, std::function<RefPtr<Node>()> fn) {
    if (fn)
        factories()[type] = std::move(fn);
    else
        factories().erase(type);
}

RefPtr<Node> SceneFile::createNode(const std::string& type) {
    // A factory can also serve a name that NodeType::find() doesn't know.
    if (const auto found = factories().find(type); found != factories().end())
        return found->second();
    const NodeType* known = NodeType::find(type);
    return known ? known->create() : nullptr;
}

void SceneFile::clearCache() {
    ScenePlan::clearCache();
}

} // namespace engine
