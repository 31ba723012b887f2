#include "Classes/meta_game/MiniGameSteps.h"

#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvUI.h"

namespace {

constexpr int pages = 3;

} // namespace

void MiniGameSteps::begin(engine::Node* steps, const std::string& sceneFile, const std::function<void()>& afterLast) {
    ZvComExtensionData* data = ZvComExtensionData::of(steps);
    if (!data)
        return afterLast();
    steps->setVisible(true);
    data->currentVisualState = 0;
    data->visualStateEnabled = true;
    ZvUI::changeVisualStateWithAnimation(steps, sceneFile, 1);
    ZvUI::findAndAttachTesselButton(steps, "fue_button", [=](engine::Widget*) {
        GameSoundManager::getInstance().playEffect("sounds/tap.mp3");
        const int next = ZvComExtensionData::of(steps)->currentVisualState + 1;
        ZvUI::changeVisualStateWithAnimation(steps, sceneFile, next);
        if (next > pages)
            afterLast();
    });
}
