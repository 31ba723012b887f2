#pragma once

#include "Classes/meta_game/MetaGameKeyPurchaseOffer.h"
#include "app_core/content/GenericFeatureConfig.h"
#include "app_core/settings/EGameId.h"

class MiniGameConfigBase;
class ZvRange;

// One event with the small games: when it is on, which game is played, what its trophy and its keys cost, and its
// pictures and names.
class MetaGameSystemConfig : public GenericFeatureConfig {
public:
    // Null without one of the required numbers. Prizes that the validator refuses are left out; it may be null.
    static std::shared_ptr<MetaGameSystemConfig>
    createFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    // Null when the configuration lacks that game.
    std::shared_ptr<MiniGameConfigBase> getMiniGameConfig(EGameId game) const;
    std::shared_ptr<MiniGameConfigBase> getActiveMiniGameConfig() const { return getMiniGameConfig(activeGameId); }

    // What the shop of the event sells under that id, or null.
    std::shared_ptr<MetaGameKeyPurchaseOffer> getKeyPurchaseOffer(const std::string& productId) const;

    // The trophy, and the points that win one.
    int32_t collectableID = -1;
    int64_t trophyPointsForTrophy = 0;
    int64_t pointsRequiredForOneKey = 0;
    int64_t numOfFreeKeys = 0;
    // Key points for a pot of that size: n1 at poker, n2 at Blackjack.
    std::vector<std::shared_ptr<ZvRange>> keyProgressPointsRanges;
    MetaGamePurchaseLevel::Records metaGamePurchaseLevels;
    MetaGameKeyPurchaseOffer::Records metaGameKeyPurchaseOffers;
    EGameId activeGameId = EGameId::INVALID;

    std::string tileImagePath;
    std::string trophyPointsIconImagePath;
    std::string keyIconImagePath;
    std::string cardBgImagePath;
    std::string buyInBgAImagePath;
    std::string buyInBgBImagePath;
    std::string podiumImagePath;
    std::string trophyGlowImagePath;
    std::string mainHolderImagePath;
    std::string keyHolderImagePath;
    std::string closeBtnImagePath;
    std::string mainHolderBlurrImagePath;
    std::string gameNameImagePath;
    std::string eventTitle;
    std::string eventSubTitle;
    std::string trophyPointsSingularLabel;
    std::string trophyPointsPluralLabel;
    std::string activeMiniGameName;

private:
    void readLists(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    std::map<EGameId, std::shared_ptr<MiniGameConfigBase>> miniGameConfigs;
};
