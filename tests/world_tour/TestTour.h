#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The configuration of a place on the World Tour. By default its rewards are 500 chips, a gem and the picture
// "pic<id>".
struct TestPlace {
    int64_t id = 0;
    int64_t required = 10;
    bool isEvent = false;
    int64_t start = 0;
    int64_t end = 9'999'999'999;
    int64_t grace = 0;
    std::string release = "RELEASED";
    std::string x = "0.0";
    std::string rewards = R"({"type":0,"prizeID":0,"amount":500},{"type":0,"prizeID":2,"amount":1},)"
                          R"({"type":1,"prizeIDString":"pic)" +
                          std::to_string(id) + R"("})";

    std::string json() const {
        const auto number = [](int64_t value) { return std::to_string(value); };
        const std::string folder = "cdn_others/sagamapv1/location_" + number(id);
        return R"({"locationId":)" + number(id) + R"(,"locationType":)" + number(isEvent) + R"(,"releaseState":")" +
               release + R"(","enumName":"P","startTime":)" + number(start) + R"(,"endTime":)" + number(end) +
               R"(,"displayName":"Place )" + number(id) + R"(","displayNameCaps":"PLACE","coordinateX":)" + x +
               R"(,"coordinateY":)" + number(id % 100 * 20) + R"(.0,"assetsZIPURL":"http://127.0.0.1:1/)" + number(id) +
               R"(.zip","assetsVersionURL":"http://127.0.0.1:1/v","assetsLocalStoragePath":")" + folder +
               R"(","pointsRequiredToComplete":)" + number(required) +
               R"(,"pointsRequiredForParticipationReward":3,"gracePeriodAfterEventEnd":)" + number(grace) +
               R"(,"completionRewards":[)" + rewards +
               R"(],"participationPrizes":[{"type":0,"prizeID":0,"amount":70}],"timeExtensionPackSpecs":)"
               R"({"periodToOfferExtensionPack":50,"packExtensionPeriod":40,"inAppProductID":"pack"}})";
    }
};

// The configuration of a whole tour, as the backend publishes it.
struct TestTour {
    std::vector<TestPlace> places;
    // JSON lists. `path` contains the ids of the places in their order. If it's empty, all places are on the path
    // except for events. `ranges` defines how many points (n1) a pot of each size brings.
    std::string path = "";
    std::string ranges = R"([{"rangeStart":0,"rangeEnd":1000,"n1":5},{"rangeStart":1000,"rangeEnd":-1,"n1":20}])";

    std::string map() const {
        std::string ids;
        std::string list;
        for (const TestPlace& place : places) {
            list += (list.empty() ? "" : ",") + place.json();
            if (!place.isEvent)
                ids += (ids.empty() ? "" : ",") + std::to_string(place.id);
        }
        return R"({"assetsZIPURL":"http://127.0.0.1:1/base.zip","assetsVersionURL":"http://127.0.0.1:1/v",)"
               R"("assetsLocalStoragePath":"cdn_others/sagamapv1/base","mapPathLocationIDs":)" +
               (path.empty() ? "[" + ids + "]" : path) + R"(,"locationInfos":[)" + list + R"(],"pointsRange":)" +
               ranges + "}";
    }
    // `mapJson` is the map as a JSON string, or as an object like in the local content.
    std::string json(const std::string& mapJson) const {
        return R"({"isActive":true,"startTime":-1,"endTime":-1,"minAppVersion":-1,"maxAppVersion":-1,)"
               R"("minCurrency0":-1,"maxCurrency0":-1,"minCurrency1":-1,"maxCurrency1":-1,"minCurrency2":-1,)"
               R"("maxCurrency2":-1,"numberConfigMap":{},"floatConfigMap":{},"boolConfigMap":{},)"
               R"("numberConfigList1":[],"numberConfigList2":[],"strConfigMap":{"sagamapconfigjson":)" +
               mapJson + "}}";
    }
    std::string json() const { return json(map()); }
};
