/*
 * Changes to the scene in sceneToShow when an ad closes, or after five seconds if that hasn't
 * happened by then.
 */
#include "Classes/platform/MyAdsListener.h"

#include "app_core/ui_core/BaseSceneManager.h"
#include "engine/actions/Actions.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/core/Core.h"

namespace {

constexpr float timeout = 5;

} // namespace

void MyAdsListener::changeSceneOnAdClose() {
    // exchange() takes the scene and clears it in one step, so if both the ad's closing and the
    // timeout get here, the scene changes only once.
    const int scene = sceneToShow.exchange(SceneEnum::NONE);
    if (scene != SceneEnum::NONE)
        engine::onMainThread([scene] { BaseSceneManager::getInst()->changeScene(scene); });
}

void MyAdsListener::setTimeoutSceneChange() {
    engine::Scene* scene = engine::runningScene();
    if (sceneToShow != SceneEnum::NONE && scene)
        scene->run(engine::sequence(engine::delay(timeout), engine::call([this] { changeSceneOnAdClose(); })));
}
