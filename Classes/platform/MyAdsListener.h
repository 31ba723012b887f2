#pragma once

#include "app_core/ui_core/SceneEnum.h"

#include <atomic>

// The scene change after an advertisement.
class MyAdsListener {
public:
    void setSceneToShowOnAdClose(int scene) { sceneToShow = scene; }
    // Changes to the scene that was set, once. Thread-safe.
    void changeSceneOnAdClose();
    // Changes the scene after some seconds, in case the advertisement never reports its end.
    void setTimeoutSceneChange();

private:
    std::atomic<int> sceneToShow{SceneEnum::NONE};
};
