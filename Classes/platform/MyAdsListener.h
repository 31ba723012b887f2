#pragma once

#include "app_core/ui_core/SceneEnum.h"

#include <atomic>

// Remembers where the player goes when an advertisement has ended.
class MyAdsListener {
public:
    void setSceneToShowOnAdClose(int scene) { sceneToShow = scene; }
    // Once. Any thread.
    void changeSceneOnAdClose();
    // For an advertisement that never reports its end.
    void setTimeoutSceneChange();

private:
    std::atomic<int> sceneToShow{SceneEnum::NONE};
};
