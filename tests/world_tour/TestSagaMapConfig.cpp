/*
 * Parses small maps built with TestTour and checks which of them SagaMapConfig accepts and what it
 * then answers about the path, pots and event times. mapWith builds the map, and parse wraps it in
 * the generic configuration and returns null if it's rejected. The tests set only the values they
 * are about and leave the rest to the defaults of TestTour.
 */
#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "app_core/text/JsonText.h"
#include "engine/testing/Testing.h"
#include "tests/world_tour/TestTour.h"

#include <gtest/gtest.h>

namespace {

// By default, the map is embedded as an escaped JSON string. So even a map that is no JSON leaves
// the outer document valid, and the damage is found only when the map itself is parsed.
std::shared_ptr<SagaMapConfig> parse(const std::string& map, bool asText = true) {
    rapidjson::Document document;
    // StringRef doesn't copy the text, so `map` must live until the JSON text is built.
    document.Parse(TestTour().json(asText ? toJsonText(rapidjson::Value(rapidjson::StringRef(map.c_str()))) : map));
    return SagaMapConfig::createFromJsonObject(document);
}

// For an empty path, TestTour lists the places that aren't events, here [1,2]. The text "[]" gives
// a path without places instead.
std::string mapWith(const std::string& path, std::vector<TestPlace> places = {{.id = 1}, {.id = 2}}) {
    return TestTour{.places = std::move(places), .path = path}.map();
}

TEST(SagaMapConfig, RejectsDamagedMaps) {
    engine::testing::startTest();
    const struct {
        std::string map;
        // The number of places, or -1 if the configuration is rejected.
        int places;
    } cases[] = {
        {mapWith(""), 2},
        {mapWith("[]"), 2},
        {mapWith(R"([1,"2"])"), -1},
        {mapWith("[1,2]", {{.id = 1, .x = "512"}, {.id = 2, .x = "512.0"}}), 1},
        {R"({"assetsZIPURL":""})", -1},
        {"[]", -1},
        {"no JSON", -1},
    };
    // A wrong type in the path rejects the whole map, but a wrong field in a place drops only that
    // place. The coordinate 512 has no decimal point and so is an integer, which leaves one place
    // of two, although the path still names both.
    for (const auto& [map, places] : cases) {
        SCOPED_TRACE(map.substr(0, 200));
        const auto config = parse(map);
        EXPECT_EQ(config ? static_cast<int>(config->getLocationInfos().size()) : -1, places);
    }
    EXPECT_TRUE(engine::testing::logged(
        R"(World Tour: location 1 is left out, since its "coordinateX" is missing or has the wrong type)"));
    std::string damaged = mapWith("");
    // The searched text has 17 characters, so the 7 becomes the first element of the list, right
    // behind the bracket. Unlike a place with a wrong field, it makes the whole map fail.
    damaged.replace(damaged.find(R"("locationInfos":[)") + 17, 0, "7,");
    EXPECT_FALSE(parse(damaged)) << "an element that isn't an object";
    EXPECT_FALSE(parse(mapWith(""), false)) << "the generic part accepts only texts";
}

TEST(SagaMapConfig, FindsNeighbouringPlacesAndThePointsOfAPot) {
    const auto config = parse(mapWith("[3,7,9]"));
    ASSERT_TRUE(config);
    // Neighbours come from the path alone, since the map describes only the places 1 and 2. The
    // result is -1 at either end of the path and for an id like 4 that isn't on it.
    for (const auto& [id, previous, next] : {std::tuple{3, -1, 7}, {7, 3, 9}, {9, 7, -1}, {4, -1, -1}}) {
        EXPECT_EQ(config->getPreviousLocation(id), previous);
        EXPECT_EQ(config->getNextLocation(id), next);
    }
    // The first range starts at 0, but a pot of 0 or less brings nothing. 999 still belongs to the
    // first range, and the one from 1000 has no upper end.
    for (const auto& [pot, points] :
         {std::pair{0LL, 0}, {-5, 0}, {1, 5}, {999, 5}, {1000, 20}, {1'000'000'000'000, 20}})
        EXPECT_EQ(config->getPointsForPotWin(pot), points) << pot;
}

TEST(SagaMapLocationInfo, KnowsWhenItsEventIsOpen) {
    const auto config = parse(mapWith("[]", {{.id = 1, .isEvent = true, .start = 100, .end = 200, .grace = 60}}));
    ASSERT_TRUE(config);
    const SagaMapLocationInfo& location = *config->getLocationInfos().front();
    const struct {
        int64_t second;
        bool running;
        bool grace;
        bool offer;
    } cases[] = {{0, false, false, false},  {100, false, false, false}, {101, true, false, false},
                 {199, true, false, false}, {200, false, true, true},   {249, false, true, true},
                 {250, false, true, false}, {259, false, true, false},  {260, false, false, false}};
    // The event runs between 100 and 200, without these two seconds. Its grace period covers 200
    // to 259, and the pack is offered in the first 50 seconds of it, up to 249. The configuration
    // is in seconds, but the methods take milliseconds.
    for (const auto& [second, running, grace, offer] : cases) {
        SCOPED_TRACE(second);
        EXPECT_EQ(location.isStartEndTimeValid(second * 1000), running);
        EXPECT_EQ(location.isGracePeriodRunning(second * 1000), grace);
        EXPECT_EQ(location.isActiveWRTTime(second * 1000), running || grace);
        EXPECT_EQ(location.extensionPackOfferDurationValid(second * 1000), offer);
    }
    EXPECT_EQ(location.getPackExtensionPeriod(), 40);
}

} // namespace
