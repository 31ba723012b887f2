#include "Classes/qa/TestingDebugLayer.h"

#include "Classes/qa/Test_GameManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Core.h"
#include "engine/widgets/Button.h"

namespace {

constexpr int clientsForOneTap = 10;
// Distance from the edges of the screen.
constexpr float margin = 10;

} // namespace

bool TestingDebugLayer::init() {
    engine::log("TestingDebugLayer :: Before INIT");
    if (!ZvLayer::init())
        return false;
    addButton();
    engine::log("TestingDebugLayer :: INIT COMPLETE");
    return true;
}

void TestingDebugLayer::addButton() {
    const auto button = engine::Button::create("csd_resources/ui/popup/button.png");
    button->setTitle("Add Test Bots");
    ZvUI::attachTesselButton(button,
                             [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    addChild(button);
    const engine::Size size = button->size();
    button->setPosition(size.width / 2 + margin, AppConfig::Ins().screenSize.height - size.height - margin);
    addTestBotsButton = button;
}

void TestingDebugLayer::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::ENDED && sender == addTestBotsButton)
        Test_GameManager::startTestClients(clientsForOneTap);
}
