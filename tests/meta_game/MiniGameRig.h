#pragma once

#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/shell/FeatureLinks.h"
#include "app_core/events/SignalManager.h"
#include "app_core/ui_core/Popup.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/wallet/GenericPrizeValidator.h"
#include "cmake/Places.h"
#include "tests/rewards/PlacedConfig.h"
#include "tests/store/StoreRig.h"

// A player in the event with mini games, an hour after its start. `turn` selects the game: 1 is Zeviv Udazo, 2 Match
// Cards, 3 Best Five Cards.
class MiniGameRig : public StoreRig {
public:
    static constexpr int32_t trophy = 10201;

    explicit MiniGameRig(int32_t turn = 1, Options options = {}) : StoreRig(std::move(options)) {
        const std::string pictures = engine::files::writablePath() + "cdn_others/mini_game_event";
        std::filesystem::create_directories(pictures);
        std::filesystem::copy(inSource("/backend/content/files/mini_game_event"), pictures,
                              std::filesystem::copy_options::recursive |
                                  std::filesystem::copy_options::overwrite_existing);
        allowPrizes();
        linkFeatures();
        MetaGameSystemUIHelper::getInstance();
        enter(turn);
    }

    static void allowPrizes() {
        const auto validator = std::make_shared<GenericPrizeValidator>();
        for (const ECurrency currency : {ECurrency::COIN, ECurrency::XP, ECurrency::GEMS})
            validator->addValidCurrency(currency);
        event().prizeValidator = validator;
    }
    static std::string packaged(int32_t turn) {
        return published("configs/meta_game_system_config/meta_game_system_config.json", turn);
    }
    // Sets the time and installs the turn's configuration as if it had just been downloaded. The event begins `later`
    // seconds after the date's own, is longer by `longer` seconds, and has been running for `age` seconds.
    static void enter(int32_t turn, int64_t later = 0, int64_t longer = 0, int64_t age = 3600) {
        rapidjson::Document document;
        document.Parse(packaged(turn));
        for (const auto& [time, added] : {std::pair{"startTime", later}, {"endTime", later + longer}})
            document[time].SetInt64(document[time].GetInt64() + added);
        rapidjson::StringBuffer text;
        rapidjson::Writer<rapidjson::StringBuffer> writer(text);
        document.Accept(writer);
        setServerTime(document["startTime"].GetInt64() + age);
        placeConfig(ECDNConfigType::META_GAME_SYSTEM_CONFIG, text.GetString());
        engine::testing::step();
    }

    static MetaGameSystemManager& event() { return MetaGameSystemManager::getInstance(); }
    static MetaGameSystemUIHelper& screens() { return MetaGameSystemUIHelper::getInstance(); }
    static int64_t points() { return event().getUserProgressForTrophy(trophy); }
    static int64_t chips() { return balance(ECurrency::COIN); }

    // Returns 1 if the top popup has this id, otherwise 0.
    int open(PopupID id) const {
        const Popup* top = topPopup();
        return top && top->getPopupID() == id ? 1 : 0;
    }
    // Waits until the node is visible. Fails the test if that takes too long.
    void waitFor(const std::string& name, double seconds = 20) const {
        for (double waited = 0; waited < seconds && !shows(name); waited += 0.1)
            advance(0.1);
        EXPECT_TRUE(shows(name)) << name;
    }
};
