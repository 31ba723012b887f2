#pragma once

#include "engine/app/Scene.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

namespace engine::testing {

// A test with a running scene of 1000 x 600 units, which isn't drawn.
class Stage : public ::testing::Test {
protected:
    void SetUp() override {
        startTest();
        setDesignSize({1000, 600});
        scene = Scene::create();
        showScene(scene);
        step();
    }

    // Adds the node to the scene, with its anchor at this position.
    template <typename T>
    T* put(const RefPtr<T>& node, Vec2 where = {500, 300}) {
        node->setPosition(where);
        scene->addChild(node);
        return node;
    }

    // Drags a finger from one point to the other in several steps, one per frame.
    void drag(Vec2 from, Vec2 to, bool lifts = true) {
        press(0, from);
        for (int i = 1; i <= 5; ++i) {
            move(0, from + (to - from) * (static_cast<float>(i) / 5));
            step();
        }
        if (lifts)
            lift(0, to);
        step();
    }

    RefPtr<Scene> scene;
};

} // namespace engine::testing
