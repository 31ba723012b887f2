#include "Classes/table_games/chaadar/ChaadarHUDLayer.h"

#include "Classes/ring_feature/ChaadarInfoPopup.h"
#include "Classes/rooms/ChaadarGameState.h"
#include "Classes/table/AppSpecificSignalManager.h"
#include "Classes/table/ChaadarLedger.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/ZvUI.h"

namespace {

constexpr int elementsZ = 2;

} // namespace

ChaadarHUDLayer::ChaadarHUDLayer() = default;
ChaadarHUDLayer::~ChaadarHUDLayer() = default;

bool ChaadarHUDLayer::init() {
    if (!GameHUDLayer::init())
        return false;
    const auto elements = ZvUI::createNodeFromTessel("csd_resources/chaadar_hud.csb");
    if (!elements)
        return true;
    // Make the scene as large as the screen, since its parts are positioned relative to its size.
    elements->setSize(AppConfig::Ins().screenSize);
    ZvUI::findAndAttachTesselButton(elements, "hint_button",
                                    [](engine::Widget*) { AppSpecificSignalManager::onHUDHintButonClick(); });
    turnLine = ZvUI::findNodeWithName(elements, "your_turn_node");
    addChild(elements, elementsZ);
    return true;
}

void ChaadarHUDLayer::onEnter() {
    ActivityIndicator::show(translated("Finding room & players.."), signDelay);
    initSignalConnections();
    BaseHUDLayer::onEnter();
}

void ChaadarHUDLayer::initSignalConnections() {
    infoClickConnection = AppSpecificSignalManager::onHUDInfoClick.connect(&ChaadarInfoPopup::show);
}

bool ChaadarHUDLayer::isOwnTurn() const {
    const View now = look();
    return now.state && now.state->phase == ChaadarPhase::turn && GameHUDLayer::isOwnTurn();
}

void ChaadarHUDLayer::update(float dt) {
    const StatePtr state = look().state;
    if (hasNewGameState && state && state->phase != ChaadarPhase::created) {
        ActivityIndicator::hide();
        checkAndShowInfoPopup();
    }
    if (turnLine)
        turnLine->setVisible(isOwnTurn());
    GameHUDLayer::update(dt);
}

// Shows the rules once on each device, before the first card is placed.
void ChaadarHUDLayer::checkAndShowInfoPopup() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (preferences.getInt64ForKey(GameUserPreferencesKeys::NUM_TIMES_CHAADAR_PLAYED, 0) != 0)
        return;
    preferences.setInt64ForKey(GameUserPreferencesKeys::NUM_TIMES_CHAADAR_PLAYED, 1);
    if (const auto rules = ChaadarInfoPopup::show())
        rules->staysUntilTimeIsShort = true;
}

int64_t ChaadarHUDLayer::getGemsForPlace(int rank) const {
    return ChaadarLedger::getGemsForPlace(rank);
}
