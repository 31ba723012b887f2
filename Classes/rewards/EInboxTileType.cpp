#include "Classes/rewards/EInboxTileType.h"

#include <algorithm>

namespace {

constexpr std::pair<EInboxTileType, const char*> names[] = {
    {EInboxTileType::UNKNOWN, "UNKNOWN"},
    {EInboxTileType::TEXT_ONLY, "TEXT_ONLY"},
    {EInboxTileType::REWARD_FROM_SERVER, "REWARD_FROM_SERVER"},
    {EInboxTileType::OPEN_GENERIC_TWO_BUTTON_POPUP, "OPEN_GENERIC_TWO_BUTTON_POPUP"},
    {EInboxTileType::OPEN_POPUP_BY_ID, "OPEN_POPUP_BY_ID"},
    {EInboxTileType::OPEN_SALE_POPUP, "OPEN_SALE_POPUP"},
    {EInboxTileType::OPEN_GAME_MODE, "OPEN_GAME_MODE"},
    {EInboxTileType::APP_UPDATE_NOTIFICATION, "APP_UPDATE_NOTIFICATION"},
    {EInboxTileType::TERMS_AND_POLICY_UPDATE, "TERMS_AND_POLICY_UPDATE"},
    {EInboxTileType::SHOW_WEBVIEW, "SHOW_WEBVIEW"},
};

} // namespace

std::string EInboxTileType_toString(EInboxTileType type) {
    const auto* found = std::ranges::find(names, type, [](const auto& row) { return row.first; });
    return found == std::end(names) ? names[0].second : found->second;
}

EInboxTileType EInboxTileType_fromString(const std::string& text) {
    const auto* found = std::ranges::find(names, text, [](const auto& row) { return std::string(row.second); });
    return found == std::end(names) ? EInboxTileType::UNKNOWN : found->first;
}
