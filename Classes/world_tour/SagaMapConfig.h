#pragma once

#include "app_core/content/GenericFeatureConfig.h"

class SagaMapLocationInfo;
class ZvRange;

// The world tour as the server lays it out: its places, the path that joins them, and what a pot brings. Nothing
// changes after parsing; a new one comes with each fetch.
class SagaMapConfig : public GenericFeatureConfig {
public:
    using LocationPtr = std::shared_ptr<SagaMapLocationInfo>;

    static std::shared_ptr<SagaMapConfig> createObject();
    // Null when the map cannot be used. A damaged place is left out, a damaged path spoils all.
    static std::shared_ptr<SagaMapConfig> createFromJsonObject(const rapidjson::Value& json);
    // Damaged inner parts may throw.
    bool populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() override;

    // The neighbours on the path; -1 for none.
    int64_t getPreviousLocation(int64_t id) const;
    int64_t getNextLocation(int64_t id) const;
    const std::vector<LocationPtr>& getLocationInfos() const { return locationInfos; }
    void setLocationInfos(const std::vector<LocationPtr>& locations) { locationInfos = locations; }
    // Null for an unknown one.
    LocationPtr getLocationInfoForID(int64_t id) const;
    // Travel points.
    int64_t getPointsForPotWin(int64_t pot) const;

    std::string getAssetsZIPURL() const { return assetsZIPURL; }
    void setAssetsZIPURL(const std::string& url) { assetsZIPURL = url; }
    std::string getAssetsVersionURL() const { return assetsVersionURL; }
    void setAssetsVersionURL(const std::string& url) { assetsVersionURL = url; }
    std::string getAssetsLocalStoragePath() const { return assetsLocalStoragePath; }
    void setAssetsLocalStoragePath(const std::string& path) { assetsLocalStoragePath = path; }
    std::vector<int64_t> getMapPathLocationIDs() const { return mapPathLocationIDs; }
    void setMapPathLocationIDs(const std::vector<int64_t>& ids) { mapPathLocationIDs = ids; }

    // The package that all places share. The path is relative to the writable directory.
    std::string assetsZIPURL;
    std::string assetsVersionURL;
    std::string assetsLocalStoragePath;
    // In walking order.
    std::vector<int64_t> mapPathLocationIDs;
    std::vector<LocationPtr> locationInfos;
    // From pots, the end excluded, to points in n1.
    std::vector<std::shared_ptr<ZvRange>> pointsRange;
    bool showDashboardTileForEventLocation = true;
};
