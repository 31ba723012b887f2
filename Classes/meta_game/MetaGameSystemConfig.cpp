/*
 * Turns the event's JSON into a configuration object and looks up mini-games and offers in it.
 * populateFromJson() reads the required numbers first, then the texts by way of a table, and
 * leaves the lists and mini-games to readLists(). Only the base class's part and the numbers
 * decide whether the configuration is complete. Missing texts, lists or mini-games don't make it
 * fail.
 */
#include "Classes/meta_game/MetaGameSystemConfig.h"

#include "Classes/meta_game/best_five_cards/BestFiveCardsMiniGameConfig.h"
#include "Classes/meta_game/match_cards/MatchCardsMiniGameConfig.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzMiniGameConfig.h"
#include "app_core/content/ZvRange.h"
#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"

namespace {

struct TextMember {
    const char* key;
    std::string MetaGameSystemConfig::* text;
};
// To read another text, add a row here. The key may differ from the member's name, as with
// "event_title".
constexpr TextMember texts[] = {
    {"tileImagePath", &MetaGameSystemConfig::tileImagePath},
    {"trophyPointsIconImagePath", &MetaGameSystemConfig::trophyPointsIconImagePath},
    {"buyInBgAImagePath", &MetaGameSystemConfig::buyInBgAImagePath},
    {"buyInBgBImagePath", &MetaGameSystemConfig::buyInBgBImagePath},
    {"podiumImagePath", &MetaGameSystemConfig::podiumImagePath},
    {"trophyGlowImagePath", &MetaGameSystemConfig::trophyGlowImagePath},
    {"mainHolderImagePath", &MetaGameSystemConfig::mainHolderImagePath},
    {"keyHolderImagePath", &MetaGameSystemConfig::keyHolderImagePath},
    {"closeBtnImagePath", &MetaGameSystemConfig::closeBtnImagePath},
    {"mainHolderBlurrImagePath", &MetaGameSystemConfig::mainHolderBlurrImagePath},
    {"gameNameImagePath", &MetaGameSystemConfig::gameNameImagePath},
    {"keyIconImagePath", &MetaGameSystemConfig::keyIconImagePath},
    {"cardBgImagePath", &MetaGameSystemConfig::cardBgImagePath},
    {"event_title", &MetaGameSystemConfig::eventTitle},
    {"event_sub_title", &MetaGameSystemConfig::eventSubTitle},
    {"trophyPointsSingularLabel", &MetaGameSystemConfig::trophyPointsSingularLabel},
    {"trophyPointsPluralLabel", &MetaGameSystemConfig::trophyPointsPluralLabel},
    {"activeMiniGameName", &MetaGameSystemConfig::activeMiniGameName},
};

struct MiniGameReader {
    EGameId game;
    std::shared_ptr<MiniGameConfigBase> (*read)(const rapidjson::Value&, const std::shared_ptr<GenericPrizeValidator>&);
};
// The configurations are different classes, but the table needs functions of one type. This
// wrapper converts each result to a pointer to the base class.
template <typename Config>
std::shared_ptr<MiniGameConfigBase> readMiniGame(const rapidjson::Value& json,
                                                 const std::shared_ptr<GenericPrizeValidator>& validator) {
    return Config::createFromJsonObject(json, validator);
}
// A mini-game that isn't listed here is ignored in the JSON, so getMiniGameConfig() returns null
// for it.
constexpr MiniGameReader miniGames[] = {
    {EGameId::matchCardsMiniGame, readMiniGame<MatchCardsMiniGameConfig>},
    {EGameId::bestFiveCardsMiniGame, readMiniGame<BestFiveCardsMiniGameConfig>},
    {EGameId::pokerBlitz, readMiniGame<PokerBlitzMiniGameConfig>},
};

} // namespace

std::shared_ptr<MetaGameSystemConfig>
MetaGameSystemConfig::createFromJsonObject(const rapidjson::Value& json,
                                           const std::shared_ptr<GenericPrizeValidator>& validator) {
    auto config = std::make_shared<MetaGameSystemConfig>();
    return config->populateFromJson(json, validator) ? config : nullptr;
}

bool MetaGameSystemConfig::populateFromJson(const rapidjson::Value& json,
                                            const std::shared_ptr<GenericPrizeValidator>& validator) {
    try {
        using Json = ZvJsonUtils;
        // Keeps this value if reading stops before "activeGameId". Without "numOfFreeKeys", for
        // example, `activeGameId` becomes EGameId{-1}.
        int32_t game = -1;
        // The result is only returned at the end, so the texts and lists are read even if a number
        // is missing. A caller that uses populateFromJson() directly can therefore get false and a
        // partly filled object. createFromJsonObject() discards such an object.
        const bool isComplete = GenericFeatureConfig::populateFromJson(json) &&
                                Json::extractInt32FromJson(json, collectableID, "collectableID") &&
                                Json::extractInt64FromJson(json, trophyPointsForTrophy, "trophyPointsForTrophy") &&
                                Json::extractInt64FromJson(json, pointsRequiredForOneKey, "pointsRequiredForOneKey") &&
                                Json::extractInt64FromJson(json, numOfFreeKeys, "numOfFreeKeys") &&
                                Json::extractInt32FromJson(json, game, "activeGameId");
        activeGameId = EGameId{game};
        for (const TextMember& member : texts) {
            (this->*member.text).clear();
            // The result is ignored because the texts are optional. A missing one stays empty,
            // since it was cleared before.
            Json::extractStringFromJson(json, this->*member.text, member.key);
        }
        readLists(json, validator);
        return isComplete;
    } catch (const std::logic_error&) {
        engine::log("MetaGameSystemConfig : populateFromJson : Exception while json parsing");
        return false;
    }
}

void MetaGameSystemConfig::readLists(const rapidjson::Value& json,
                                     const std::shared_ptr<GenericPrizeValidator>& validator) {
    // Keep the rows in their order. If ranges overlap, MetaGameSystemManager uses the last one
    // that matches.
    keyProgressPointsRanges.clear();
    if (const auto rows = json.FindMember("keyProgressPointsRanges"); rows != json.MemberEnd())
        for (const rapidjson::Value& row : rows->value.GetArray())
            keyProgressPointsRanges.push_back(ZvRange::createFromJsonObject(row));
    // An incomplete level is left out and doesn't make the whole configuration fail. The same goes
    // for the offers below.
    if (const auto levels = json.FindMember("metaGamePurchaseLevels"); levels != json.MemberEnd())
        metaGamePurchaseLevels = MetaGamePurchaseLevel::createVectorFromJsonObject(levels->value, validator);
    if (const auto offers = json.FindMember("metaGameKeyPurchaseOffers"); offers != json.MemberEnd())
        metaGameKeyPurchaseOffers = MetaGameKeyPurchaseOffer::createVectorFromJsonObject(offers->value, validator);

    miniGameConfigs.clear();
    for (const MiniGameReader& reader : miniGames) {
        // Each mini-game's settings are stored under the name of its game id, directly in the
        // event's object.
        const auto member = json.FindMember(EGameId_toString(reader.game).c_str());
        if (member != json.MemberEnd() && member->value.IsObject())
            miniGameConfigs[reader.game] = reader.read(member->value, validator);
    }
}

std::shared_ptr<MiniGameConfigBase> MetaGameSystemConfig::getMiniGameConfig(EGameId game) const {
    // Don't use operator[] here. It isn't available in a const method, and it would add an empty
    // entry for an unknown game.
    const auto found = miniGameConfigs.find(game);
    return found == miniGameConfigs.end() ? nullptr : found->second;
}

std::shared_ptr<MetaGameKeyPurchaseOffer> MetaGameSystemConfig::getKeyPurchaseOffer(const std::string& product) const {
    // If several offers have the same product, the first one counts. The offers can be used
    // without a null check, because createVectorFromJsonObject() keeps only rows that were read
    // completely. The explicit return type avoids copying each product id during the search.
    const auto found = std::ranges::find(metaGameKeyPurchaseOffers, product,
                                         [](const auto& offer) -> const std::string& { return offer->productId; });
    return found == metaGameKeyPurchaseOffers.end() ? nullptr : *found;
}
