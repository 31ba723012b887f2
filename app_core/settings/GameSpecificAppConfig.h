#pragma once

#include "app_core/settings/AppConfig.h"

// Extends AppConfig, the configuration of the app, with the settings that only this game has.
class GameSpecificAppConfig : public AppConfig {
public:
    // Creates the configuration from the packaged files. AppConfig::Ins() returns it from then on.
    static GameSpecificAppConfig& initInstance();
    static GameSpecificAppConfig& Ins();

    void setValueForKey(const std::string& key, const std::string& value) override;

    int getNumOfPokerTableImages() const { return numPokerTableImages; }

    int32_t numPokerTableImages = 7;
    int64_t chaadarReplayGems = 1;
    int64_t chaadarWinnerGems = 2;
    int64_t gemRefillIntervalSecs = 7200;
};
