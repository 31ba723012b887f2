#pragma once

#include "app_core/ui_core/SceneEnum.h"

#include <atomic>

// Changes the scene after an advertisement.
class MyAdsListener {
public:
    void setSceneToShowOnAdClose(int scene) { sceneToShow = scene; }
    // Changes to the scene that was passed to setSceneToShowOnAdClose(), but only once. Thread-safe.
    void changeSceneOnAdClose();
    // Changes the scene after some seconds, in case the advertisement never reports its end.
    void setTimeoutSceneChange();

private:
    std::atomic<int> sceneToShow{SceneEnum::NONE};
};
