#pragma once

#include "Classes/meta_game/MetaGameKeyPurchaseOffer.h"
#include "app_core/content/GenericFeatureConfig.h"
#include "app_core/settings/EGameId.h"

class MiniGameConfigBase;
class ZvRange;

// Configuration of a mini-game event: its dates, its game, what trophies and keys cost, and its pictures and names.
class MetaGameSystemConfig : public GenericFeatureConfig {
public:
    // Returns null if a required number is missing. Prizes that the validator rejects are left out. The validator may
    // be null.
    static std::shared_ptr<MetaGameSystemConfig>
    createFromJsonObject(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);
    bool populateFromJson(const rapidjson::Value& json, const std::shared_ptr<GenericPrizeValidator>& validator);

    // Returns null if the configuration lacks that game.
    std::shared_ptr<MiniGameConfigBase> getMiniGameConfig(EGameId game) const;
    std::shared_ptr<MiniGameConfigBase> getActiveMiniGameConfig() const { return getMiniGameConfig(activeGameId); }

    // Returns the offer for that product in the event's key shop, or null.
    std::shared_ptr<MetaGameKeyPurchaseOffer> getKeyPurchaseOffer(const std::string& productId) const;

    // The trophy's id, and the trophy points needed to win it.
    int32_t collectableID = -1;
    int64_t trophyPointsForTrophy = 0;
    int64_t pointsRequiredForOneKey = 0;
    int64_t numOfFreeKeys = 0;
    // Points towards the next key for winning a pot, by the pot's size. In each range, n1 is for poker, n2 for
    // Blackjack, n3 for Sit-and-Go, n4 for Chaadar and n5 for the world tour.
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
