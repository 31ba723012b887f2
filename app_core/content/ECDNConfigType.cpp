#include "app_core/content/ECDNConfigType.h"

namespace {

// Indexed by ECDNConfigType.
constexpr std::string_view typeTexts[] = {
    "central_config",          "shop_item_config",   "collectablev2_config", "quest_config",
    "battle_pass_config",      "piggy_bank_config",  "sitngo_event_config",  "inbox_config",
    "meta_game_system_config", "cross_promo_config",
};

} // namespace

std::string ECDNConfigType_toString(ECDNConfigType type) {
    const auto index = static_cast<size_t>(type);
    return index < std::size(typeTexts) ? std::string(typeTexts[index]) : "UNKNOWN";
}

ECDNConfigType ECDNConfigType_fromString(const std::string& text) {
    const auto* found = std::ranges::find(typeTexts, text);
    return found == std::end(typeTexts) ? ECDNConfigType::UNKNOWN
                                        : static_cast<ECDNConfigType>(found - std::begin(typeTexts));
}
