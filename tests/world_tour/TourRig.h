#pragma once

#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "Classes/world_tour/WorldTourPopup.h"
#include "app_core/GenericFeatureConfigManager.h"
#include "app_core/UserCurrencyManager.h"
#include "app_core/UserDetailManager.h"
#include "backend/Content.h"
#include "engine/http/HttpRequest.h"
#include "tests/lobby/LobbyRig.h"

#include <filesystem>

// A player in the lobby, with the local content's tour on his device. It is the second hour of this week's event.
class TourRig : public LobbyRig {
public:
    static constexpr int64_t me = 11;

    explicit TourRig(int32_t turn = 1, engine::Size pixels = {600, 270}) : LobbyRig(pixels) {
        engine::files::addSearchPath(engine::files::writablePath(), true);
        setUserId(me);
        AppConfig::Ins().app_id = 6;
        setBalance(ECurrency::XP, 20);
        setServerTime(1);

        backend::Content content(SOURCE_DIR "/backend/content", [] { return std::string("http://127.0.0.1:1"); });
        content.setTurn(turn);
        content.setEdition(6);
        // The sending thread may come back here after the test is over.
        engine::http().setAnswer([tour = content.json("features/SAGA_MAP.json").value_or("")](
                                     const engine::RefPtr<engine::HttpRequest>& request) {
            const std::string& address = request->url();
            const bool asksForTour = address.find("featureName=SAGA_MAP") != std::string::npos;
            const bool asksForRecords = address.find("getAllUserSagmapLocationInfos") != std::string::npos;
            return engine::make<engine::HttpResponse>(request, 200, asksForTour ? tour : asksForRecords ? "[]" : "{}");
        });
        GenericFeatureConfigManager::getInstance().fetchFeatureConfig(EAppFeature::SAGA_MAP);
        EXPECT_TRUE(engine::testing::stepUntil([] { return tour().getConfig() != nullptr; }));
        setServerTime(event()->startTime + 7200);
        player().refreshUserSagaMapLocationsFromServerIfNeeded();
        EXPECT_TRUE(engine::testing::stepUntil([] { return player().isUserDataReady(); }));
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::EVENT_LOCATION_LAST_DOWNLOAD_TIME,
                                                   event()->startTime);
        GameUserPreferences::Inst().setHasSeenSagaMapIntro();
        bringPackages();
        enter();
        // The lobby has thrown away what the player does not need yet.
        bringPackages();
    }
    ~TourRig() { engine::http().setAnswer({}); }

    static void bringPackages() {
        const std::string device = engine::files::writablePath();
        for (const char* folder : {"cdn_others/sagamapv1", "cdn_others/collectable"}) {
            std::filesystem::create_directories(device + folder);
            std::filesystem::copy(std::string(SOURCE_DIR "/backend/content/files/") + folder, device + folder,
                                  std::filesystem::copy_options::recursive |
                                      std::filesystem::copy_options::overwrite_existing);
        }
    }

    static SagaMapManager& tour() { return SagaMapManager::getInstance(); }
    static UserSagaMapLocationManager& player() { return UserSagaMapLocationManager::getInstance(); }
    static std::shared_ptr<SagaMapLocationInfo> event() { return tour().getConfig()->locationInfos.back(); }
    static void setBalance(ECurrency currency, int64_t amount) {
        UserCurrencyManager::getInstance().setUserBalance(currency, amount, ECurrencySource::UNKOWN);
    }
    static int64_t balance(ECurrency currency) { return UserCurrencyManager::getInstance().getUserBalance(currency); }

    // Puts the player somewhere.
    static void be(int64_t location, ESagaMapUserLocationState state, int64_t points = 0) {
        const auto place = tour().getLocation(location);
        player().setUserLocation(std::make_shared<UserSagaMapLocationInfo>(1, me, location, place->locationType, points,
                                                                           place->endTime, state, 0),
                                 false);
    }
    // As for somebody who knows it.
    static engine::RefPtr<WorldTourPopup> openMap(int openedBefore = 1) {
        GameUserPreferences::Inst().setIntegerForKey(GameUserPreferencesKeys::NUM_SAGAMAP_MAIN_POPUP_SEEN,
                                                     openedBefore);
        return WorldTourPopup::show();
    }
};
