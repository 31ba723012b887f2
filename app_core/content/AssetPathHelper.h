#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

enum class ECurrency : int32_t;

// Returns the paths of pictures and sounds for currencies, collectables and other items. Files below "cdn_others/" are
// downloaded, all others are packaged with the app. Main thread only.
class AssetPathHelper {
public:
    // Currencies.

    // The amount is ignored.
    static std::string getIconPathForCurrency(ECurrency currency, int64_t amount);
    static std::string getImagePathForRewards(ECurrency currency);
    static std::map<int, std::string> getCurrencyTypeIconPathMap();
    // Returns a picture of a heap that grows with the amount, or an empty path for a currency that isn't sold.
    static std::string getCurrencyPackImagePath(ECurrency currency, int64_t amount);
    // These set the current season's pictures of battle pass points. An empty path restores the packaged ones.
    static void setBPPSingleCurrencyCDNPath(const std::string& path);
    static void setBPPRewardIconCDNPath(const std::string& path);

    // Collectables.
    static std::string getPathForCollectableV2Main(int id);
    static std::string getPathForCollectableV2Name(int id);
    static std::string getPathForProfileBanner(int id) { return getPathForCollectableV2Main(id); }
    static std::string getPathForProfileTag(int id) { return getPathForCollectableV2Main(id); }
    static std::string getPathForProfileCharacter(int id) { return getPathForCollectableV2Main(id); }
    static std::string getPathForCollectableImageForAlbum(const std::string& name);
    // These return an empty path, because this game has no such pictures.
    static std::string getPathForCollectableMain(const std::string&) { return ""; }
    static std::string getPathForCollectableStore(const std::string&) { return ""; }

    // Collectables that players complete in parts (chunks), trophies and treasure boxes.
    static std::string getPathForLinearMainCollectable(int number);
    static std::string getPathForLinearChunkCollectable(int number);
    static std::string getSitNGoTrophyNameImagePath(int number);
    static std::string getChaadarTrophyImagePath(int number);
    static std::string getChaadarTrophyNameImagePath(int number);
    static std::string getOpenTreasureBoxImagePath(int boxType);
    static std::string getClosedTreasureBoxImagePath(int boxType);

    // Returns the path of the recording that says the name of a poker hand, from 1 (royal flush) to 9 (high card).
    // Empty for any other number.
    static std::string getPathForHandRankingStatusSound(int handRank);

    static std::vector<std::string> getFilesToCacheOnGameLoad();
};
