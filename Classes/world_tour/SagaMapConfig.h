#pragma once

#include "app_core/content/GenericFeatureConfig.h"

class SagaMapLocationInfo;
class ZvRange;

// The world tour as the server configures it: its locations, the path between them, and the travel points for winning a
// pot. It isn't changed after parsing; each download creates a new one.
class SagaMapConfig : public GenericFeatureConfig {
public:
    using LocationPtr = std::shared_ptr<SagaMapLocationInfo>;

    static std::shared_ptr<SagaMapConfig> createObject();
    // Returns null if the map is unusable. Invalid locations are left out, but an invalid path makes the whole map
    // unusable.
    static std::shared_ptr<SagaMapConfig> createFromJsonObject(const rapidjson::Value& json);
    // Returns false if the map is unusable. May throw std::logic_error if nested members are invalid.
    bool populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() override;

    // These two return the neighbours of a location on the path, or -1 if there is none.
    int64_t getPreviousLocation(int64_t id) const;
    int64_t getNextLocation(int64_t id) const;
    const std::vector<LocationPtr>& getLocationInfos() const { return locationInfos; }
    void setLocationInfos(const std::vector<LocationPtr>& locations) { locationInfos = locations; }
    // Returns null for an unknown id.
    LocationPtr getLocationInfoForID(int64_t id) const;
    // Returns the travel points for winning a pot of this many chips.
    int64_t getPointsForPotWin(int64_t pot) const;

    std::string getAssetsZIPURL() const { return assetsZIPURL; }
    void setAssetsZIPURL(const std::string& url) { assetsZIPURL = url; }
    std::string getAssetsVersionURL() const { return assetsVersionURL; }
    void setAssetsVersionURL(const std::string& url) { assetsVersionURL = url; }
    std::string getAssetsLocalStoragePath() const { return assetsLocalStoragePath; }
    void setAssetsLocalStoragePath(const std::string& path) { assetsLocalStoragePath = path; }
    std::vector<int64_t> getMapPathLocationIDs() const { return mapPathLocationIDs; }
    void setMapPathLocationIDs(const std::vector<int64_t>& ids) { mapPathLocationIDs = ids; }

    // Where to download the assets that all locations share, and where to store them, relative to the writable
    // directory.
    std::string assetsZIPURL;
    std::string assetsVersionURL;
    std::string assetsLocalStoragePath;
    // The ids of the locations on the path, in order.
    std::vector<int64_t> mapPathLocationIDs;
    std::vector<LocationPtr> locationInfos;
    // The travel points (`n1`) for winning a pot of `rangeStart` to below `rangeEnd` chips.
    std::vector<std::shared_ptr<ZvRange>> pointsRange;
    bool showDashboardTileForEventLocation = true;
};
