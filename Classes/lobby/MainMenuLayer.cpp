#include "Classes/lobby/MainMenuLayer.h"

#include "engine/drawing/Sprite.h"

// The tiles, the bars and all that happens here are missing: only the background stands.

bool MainMenuLayer::init() {
    if (!ZvLayer::init())
        return false;
    const auto background = engine::Sprite::create("csd_resources/ui/login_layer/game_bg3.jpg");
    addChild(background);
    background->setNormalizedPosition({0.5F, 0.5F});
    return true;
}
