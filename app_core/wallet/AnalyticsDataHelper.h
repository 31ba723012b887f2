#pragma once

#include <cstdint>
#include <map>
#include <string>

enum class EConnectionMode : int32_t;
enum class EGameId : int32_t;
enum class EGameVariation : int32_t;

// Additional information that is sent to the server with a change of the player's balance.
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
