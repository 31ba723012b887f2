#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

enum class ECurrency : int32_t;

// Where the pictures and sounds lie that stand for a value. Paths below "cdn_others/" are downloaded, all others
// packaged. Main thread only.
class AssetPathHelper {
public:
    // Currencies.

    // The amount changes nothing.
    static std::string getIconPathForCurrency(ECurrency currency, int64_t amount);
    static std::string getImagePathForRewards(ECurrency currency);
    static std::map<int, std::string> getCurrencyTypeIconPathMap();
    // A heap that grows with the amount; empty for a currency that is not sold.
    static std::string getCurrencyPackImagePath(ECurrency currency, int64_t amount);
    // The season's own pictures of battle-pass points; an empty path brings the packaged ones back.
    static void setBPPSingleCurrencyCDNPath(const std::string& path);
    static void setBPPRewardIconCDNPath(const std::string& path);

    // Collectables.
    static std::string getPathForCollectableV2Main(int id);
    static std::string getPathForCollectableV2Name(int id);
    static std::string getPathForProfileBanner(int id) { return getPathForCollectableV2Main(id); }
    static std::string getPathForProfileTag(int id) { return getPathForCollectableV2Main(id); }
    static std::string getPathForProfileCharacter(int id) { return getPathForCollectableV2Main(id); }
    static std::string getPathForCollectableImageForAlbum(const std::string& name);
    // There is none.
    static std::string getPathForCollectableMain(const std::string&) { return ""; }
    static std::string getPathForCollectableStore(const std::string&) { return ""; }

    // Rings, trophies and boxes.
    static std::string getPathForLinearMainCollectable(int number);
    static std::string getPathForLinearChunkCollectable(int number);
    static std::string getSitNGoTrophyNameImagePath(int number);
    static std::string getChaadarTrophyImagePath(int number);
    static std::string getChaadarTrophyNameImagePath(int number);
    static std::string getOpenTreasureBoxImagePath(int boxType);
    static std::string getClosedTreasureBoxImagePath(int boxType);

    // Speaks the name of a poker hand, 1 the royal flush to 9 the high card. Empty for any other.
    static std::string getPathForHandRankingStatusSound(int handRank);

    static std::vector<std::string> getFilesToCacheOnGameLoad();
};
