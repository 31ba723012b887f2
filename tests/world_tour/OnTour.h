/*
 * Prepares the World Tour for a test: the player's identity and balance, the server's answers, the
 * clock, the player's records and the downloaded files. begin does this in a fixed order, because
 * the clock depends on the event's start, which is known only when the config has arrived. After
 * that, a test reads the event through the short accessors and uses be to put the player into a
 * state at a location. Everything is kept in singletons, so the class has no data of its own.
 */
#pragma once

#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "backend/Content.h"
#include "cmake/Places.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/http/HttpRequest.h"
#include "tests/PlayerAtScreen.h"

#include <filesystem>
#include <gtest/gtest.h>

// The World Tour from the local content, two hours after this week's event has begun. The test also needs a rig for the
// screen.
class OnTour {
public:
    // begin stores this as the player's ID, and be uses it for the records it creates, so that
    // both belong to the same player.
    static constexpr int64_t me = 11;

    // Call this once the rig has created the screen.
    static void begin(int32_t turn = 1) {
        // Makes the files that bringPackages copies to the device's folder findable by their
        // relative paths.
        engine::files::addSearchPath(engine::files::writablePath(), true);
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::KEY_USER_ID_V2, me);
        AppConfig::Ins().app_id = 6;
        UserCurrencyManager::getInstance().setUserBalance(ECurrency::XP, 20, ECurrencySource::UNKOWN);
        // A provisional time, since the event's start isn't known yet. The clock is moved as soon
        // as the config is there.
        PlayerAtScreen::setServerTime(1);

        backend::Content content(inSource("/backend/content"), [] { return std::string("http://127.0.0.1:1"); });
        content.setTurn(turn);
        content.setEdition(6);
        // Copy the map, since a sending thread may still call this function after the test.
        engine::http().setAnswer([map = content.json("features/SAGA_MAP.json").value_or("")](
                                     const engine::RefPtr<engine::HttpRequest>& request) {
            // The tour's config comes from the local content. The list of the player's records is
            // empty, so the player begins without progress, and any other request succeeds with an
            // empty object.
            const std::string& address = request->url();
            const bool asksForTour = address.find("featureName=SAGA_MAP") != std::string::npos;
            const bool asksForRecords = address.find("getAllUserSagmapLocationInfos") != std::string::npos;
            return engine::make<engine::HttpResponse>(request, 200, asksForTour ? map : asksForRecords ? "[]" : "{}");
        });
        // Creates the manager before the config is fetched, so that it exists when the answer
        // arrives.
        tour();
        GenericFeatureConfigManager::getInstance().fetchFeatureConfig(EAppFeature::SAGA_MAP);
        // event() uses the config without a check, so nothing below may run before it has arrived.
        EXPECT_TRUE(engine::testing::stepUntil([] { return tour().getConfig() != nullptr; }));
        // 7200 seconds are the two hours since the start. The records are requested after this,
        // when the clock is already inside the event.
        PlayerAtScreen::setServerTime(event()->startTime + 7200);
        player().refreshUserSagaMapLocationsFromServerIfNeeded();
        EXPECT_TRUE(engine::testing::stepUntil([] { return player().isUserDataReady(); }));
        // Records a download at the event's start; bringPackages then puts the files in place
        // without a download.
        GameUserPreferences::Inst().setInt64ForKey(GameUserPreferencesKeys::EVENT_LOCATION_LAST_DOWNLOAD_TIME,
                                                   event()->startTime);
        GameUserPreferences::Inst().setHasSeenSagaMapIntro();
        bringPackages();
    }
    // Copies the packages from the backend's content. It may run again on the same folder, because
    // existing files are overwritten.
    static void bringPackages() {
        const std::string device = engine::files::writablePath();
        for (const char* folder : {"cdn_others/sagamapv1", "cdn_others/collectable"}) {
            // The path is joined without a separator, so writablePath has to end with one. The
            // folders are created first because a recursive copy doesn't create missing parents.
            std::filesystem::create_directories(device + folder);
            std::filesystem::copy(inSource("/backend/content/files/") + folder, device + folder,
                                  std::filesystem::copy_options::recursive |
                                      std::filesystem::copy_options::overwrite_existing);
        }
    }

    static SagaMapManager& tour() { return SagaMapManager::getInstance(); }
    static UserSagaMapLocationManager& player() { return UserSagaMapLocationManager::getInstance(); }
    // The last location in the config counts as the event. The config must have arrived and must
    // not be empty.
    static std::shared_ptr<SagaMapLocationInfo> event() { return tour().getConfig()->locationInfos.back(); }
    // Sets the player's state and points at a location.
    static void be(int64_t location, ESagaMapUserLocationState state, int64_t points = 0) {
        // The location must exist in the config. Its type and end time are copied into the record,
        // so that the two agree.
        const auto place = tour().getLocation(location);
        player().setUserLocation(std::make_shared<UserSagaMapLocationInfo>(1, me, location, place->locationType, points,
                                                                           place->endTime, state, 0),
                                 false);
    }
};
