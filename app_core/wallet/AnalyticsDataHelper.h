#pragma once

#include <cstdint>
#include <map>
#include <string>

enum class EConnectionMode : int32_t;
enum class EGameId : int32_t;
enum class EGameVariation : int32_t;

// Creates the additional fields that are sent to the server when the player's balance changes, such as the game that
// was played or the product that was bought.
class AnalyticsDataHelper {
public:
    class CurrencySource {
    public:
        using Fields = std::map<std::string, std::string>;

        static Fields empty() { return {}; }
        static Fields forInGame(EGameId game, EGameVariation variation, EConnectionMode mode);
        static Fields forPurchase(const std::string& productId);
    };
};
