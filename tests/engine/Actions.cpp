#include "engine/actions/Actions.h"
#include "engine/app/Scene.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace engine::testing;

TEST(Actions, First) {
    startTest();
    auto scene = Scene::create();
    auto node = Node::create();
    scene->addChild(node);
    showScene(scene);
    node->run(sequence(moveTo(0.5f, {100, 0}), delay(0.5f), removeSelf()));
    advance(0.5);
    EXPECT_EQ(node->position(), (Vec2{100, 0}));
    advance(0.5);
    EXPECT_EQ(node->parent(), nullptr);
}
