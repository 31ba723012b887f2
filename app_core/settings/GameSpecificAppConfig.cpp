/*
 * Creates and installs the app's configuration, and picks out the settings of this game while the
 * values are loaded.
 */
#include "app_core/settings/GameSpecificAppConfig.h"

#include "app_core/text/Utils.h"

GameSpecificAppConfig& GameSpecificAppConfig::initInstance() {
    auto config = std::make_unique<GameSpecificAppConfig>();
    GameSpecificAppConfig& result = *config;
    // Loads before installing, so AppConfig::Ins() doesn't return this object half filled.
    result.load();
    setInstance(std::move(config));
    return result;
}

// The cast isn't checked, so initInstance() must have installed the configuration first.
GameSpecificAppConfig& GameSpecificAppConfig::Ins() {
    return static_cast<GameSpecificAppConfig&>(AppConfig::Ins());
}

void GameSpecificAppConfig::setValueForKey(const std::string& key, const std::string& value) {
    if (key == "num_poker_table_images")
        numPokerTableImages = Utils::stringToInt(value);
    // The base class gets every key, including the one handled above.
    AppConfig::setValueForKey(key, value);
}
