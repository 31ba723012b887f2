/*
 * Sizes the root node to the visible area and takes it down in one call.
 */
#include "engine/app/Scene.h"

#include "engine/app/App.h"

namespace engine {

RefPtr<Scene> Scene::create() {
    return makeAndInit<Scene>();
}

bool Scene::init() {
    setSize(visibleSize());
    return Node::init();
}

void Scene::end() {
    // Keeps the scene alive until cleanup() returns, even if leave() releases the last other
    // reference.
    const RefPtr<Scene> held(this);
    leave();
    cleanup();
}

} // namespace engine
