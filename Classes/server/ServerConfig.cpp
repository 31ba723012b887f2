/*
 * Loads the server's settings from a file or from text and stores them in the fields of
 * ServerConfig. The source becomes a map of strings, and the table `keys` links each known key to
 * a function that converts its string and sets the field. load() first checks that no required key
 * is missing and then goes through the table from top to bottom, so a later row can rely on fields
 * set by earlier ones. A separate lookup chooses the rake by the size of an amount.
 */
#include "Classes/server/ServerConfig.h"

#include "app_core/http/ServerLog.h"
#include "app_core/text/Utils.h"

#include <stdexcept>
#include <type_traits>

namespace {

using Config = ServerConfig;

// These functions convert the string behind a key to the value of its field.

template <auto field>
void number(Config& config, const std::string& text) {
    // Each field makes its own function, and the field's size picks the conversion: 4 bytes use
    // stringToInt(), others stringToInt64(). Use it only for integer fields, because a bool or
    // floating-point field would compile too and be read as a whole number.
    auto& value = config.*field;
    if constexpr (sizeof(value) == sizeof(int32_t))
        value = Utils::stringToInt(text);
    else
        value = Utils::stringToInt64(text);
}

// Sets the field to true for all numbers except 0.
template <auto field>
void intFlag(Config& config, const std::string& text) {
    config.*field = Utils::stringToInt(text) != 0;
}

// Sets the field to true only for the string "true".
template <auto field>
void flag(Config& config, const std::string& text) {
    // Here "1" gives false, while intFlag() takes it as true, so swapping the two functions for a
    // key changes the meaning of existing configurations.
    config.*field = Utils::stringToBool(text);
}

template <auto field>
void plainText(Config& config, const std::string& text) {
    config.*field = text;
}

template <auto field>
void numberList(Config& config, const std::string& text) {
    // Splitting at commas turns "5,10,20" into three entries. Each number is cast to the element
    // type of the list, so the function isn't tied to one integer type.
    auto& list = config.*field;
    // A second load must replace the list, not add to it.
    list.clear();
    for (const std::string& part : Utils::split(text, ','))
        list.push_back(static_cast<typename std::decay_t<decltype(list)>::value_type>(Utils::stringToInt64(part)));
}

void gameId(Config& config, const std::string& text) {
    config.game_id = EGameId_fromString(text);
}

// The placeholder leaves the field as it is, so it's never stored as an address itself.
void publicAddress(Config& config, const std::string& text) {
    if (text != "PUBLIC_IP_PLACEHOLDER")
        config.my_public_ip_address = text;
}

constexpr const char* publicPortPlaceholder = "PUBLIC_PORT_PLACEHOLDER";

// The placeholder stands for the server's own port. `game_server_port` must therefore be set
// earlier, which holds because its row comes first in `keys`. With a server port of 7000, the
// placeholder gives 7000 and "9000" gives 9000.
void publicPort(Config& config, const std::string& text) {
    config.my_public_port =
        text == publicPortPlaceholder ? config.game_server_port : static_cast<int32_t>(Utils::stringToInt(text));
}

// One row of the table: a key, whether load() fails without it, and the function that converts and
// stores its value.
struct Key {
    const char* name;
    // A missing optional key isn't an error: its field keeps the value it had.
    bool required;
    // A plain function pointer can't carry the field with it. That's why the functions above take
    // the field as a template argument, and it lets the table be constexpr.
    void (*assign)(Config& config, const std::string& text);
};

constexpr bool REQUIRED = true;
constexpr bool OPTIONAL = false;

// To add a setting, add its field to ServerConfig and a row here. load() assigns in this order, so
// keep `game_server_port` above `my_public_port`. The compiler doesn't check that a key's name
// matches its field, so a wrong field in a row would silently change another setting.
constexpr Key keys[] = {
    {"main_loop_fps", REQUIRED, number<&Config::main_loop_fps>},
    {"max_wait_time_for_opponent", REQUIRED, number<&Config::max_wait_time_for_opponent>},
    {"server_log_level", REQUIRED, number<&Config::server_log_level>},
    {"game_server_port", REQUIRED, number<&Config::game_server_port>},
    {"http_listen_port", REQUIRED, number<&Config::http_listen_port>},
    {"max_players_in_room", REQUIRED, number<&Config::max_players_in_room>},
    {"starting_room_bots", REQUIRED, number<&Config::starting_room_bots>},
    {"ping_enabled", REQUIRED, intFlag<&Config::ping_enabled>},
    {"enable_http_server", REQUIRED, intFlag<&Config::enable_http_server>},
    {"kick_real_players", REQUIRED, intFlag<&Config::kick_real_players>},
    {"protocol_major_version", REQUIRED, number<&Config::protocol_major_version>},
    {"protocol_minor_version", REQUIRED, number<&Config::protocol_minor_version>},
    {"bet_timout", REQUIRED, number<&Config::bet_timout>},
    {"max_timeouts_to_kick", REQUIRED, number<&Config::max_timeouts_to_kick>},
    {"bots_enabled", REQUIRED, flag<&Config::bots_enabled>},
    {"min_players_to_add_bot", REQUIRED, number<&Config::min_players_to_add_bot>},
    {"ping_timeout", REQUIRED, number<&Config::ping_timeout>},
    {"ping_interval", REQUIRED, number<&Config::ping_interval>},
    {"stats_enabled_on_round_end", OPTIONAL, flag<&Config::stats_enabled_on_round_end>},
    {"stats_enabled_on_game_end", OPTIONAL, flag<&Config::stats_enabled_on_game_end>},
    {"min_seconds_after_room_spawn_for_logging_game_end_stats", OPTIONAL,
     number<&Config::min_seconds_after_room_spawn_for_logging_game_end_stats>},
    {"min_rounds_for_logging_game_end_stats", OPTIONAL, number<&Config::min_rounds_for_logging_game_end_stats>},
    {"store_game_records", OPTIONAL, flag<&Config::store_game_records>},
    {"user_live_status_collection_enabled", OPTIONAL, flag<&Config::user_live_status_collection_enabled>},
    {"user_connection_status_interval", OPTIONAL, number<&Config::user_connection_status_interval>},
    {"httpsend_stats_enabled_on_round_end", OPTIONAL, flag<&Config::httpsend_stats_enabled_on_round_end>},
    {"httpsend_stats_enabled_on_game_end", OPTIONAL, flag<&Config::httpsend_stats_enabled_on_game_end>},
    {"httpsend_user_live_status_enabled", OPTIONAL, flag<&Config::httpsend_user_live_status_enabled>},
    {"kafka_stats_enabled_on_round_end", OPTIONAL, flag<&Config::kafka_stats_enabled_on_round_end>},
    {"kafka_stats_enabled_on_game_end", OPTIONAL, flag<&Config::kafka_stats_enabled_on_game_end>},
    {"kafka_user_live_status_enabled", OPTIONAL, flag<&Config::kafka_user_live_status_enabled>},
    {"stats_server_base_url", REQUIRED, plainText<&Config::stats_server_base_url>},
    {"max_timeout_after_bankrupt", REQUIRED, number<&Config::max_timeout_after_bankrupt>},
    {"ccccc_enabled", OPTIONAL, flag<&Config::ccccc_enabled>},
    {"ccccc_min", OPTIONAL, number<&Config::ccccc_min>},
    {"ccccc_max", OPTIONAL, number<&Config::ccccc_max>},
    {"ccccc_limits", OPTIONAL, numberList<&Config::ccccc_limits>},
    {"ccccc_l1", OPTIONAL, number<&Config::ccccc_l1>},
    {"ccccc_l2", OPTIONAL, number<&Config::ccccc_l2>},
    {"ccccc_l3", OPTIONAL, number<&Config::ccccc_l3>},
    {"ccccc_l4", OPTIONAL, number<&Config::ccccc_l4>},
    {"switch_users_basedon_money", OPTIONAL, flag<&Config::switch_users_basedon_money>},
    {"room_switching_enabled", OPTIONAL, flag<&Config::room_switching_enabled>},
    {"my_public_ip_address", OPTIONAL, publicAddress},
    {"my_public_port", OPTIONAL, publicPort},
    {"game_id", OPTIONAL, gameId},
    {"sitngo_players_add_duration_millis", OPTIONAL, number<&Config::sitngo_players_add_duration_millis>},
    {"admin_kick_enabled", OPTIONAL, flag<&Config::admin_kick_enabled>},
    {"encryption_enabled", OPTIONAL, flag<&Config::encryption_enabled>},
    {"ban_by_user_id_enabled", OPTIONAL, flag<&Config::ban_by_user_id_enabled>},
    {"ban_by_ip_address", OPTIONAL, flag<&Config::ban_by_ip_address>},
    {"kick_by_malicious_name_enabled", OPTIONAL, flag<&Config::kick_by_malicious_name_enabled>},
    {"socket_reconnect_timeout_secs", OPTIONAL, number<&Config::socket_reconnect_timeout_secs>},
    {"min_app_version_to_reconnect", OPTIONAL, number<&Config::min_app_version_to_reconnect>},
    {"botcdn_pics_enabled", OPTIONAL, flag<&Config::botcdn_pics_enabled>},
    {"user_based_bot_balance_on_join", OPTIONAL, flag<&Config::user_based_bot_balance_on_join>},
    {"cdn_pic_id_start", OPTIONAL, number<&Config::cdn_pic_id_start>},
    {"cdn_pic_id_end", OPTIONAL, number<&Config::cdn_pic_id_end>},
    {"bot_batch_size", OPTIONAL, number<&Config::bot_batch_size>},
    {"bot_batch_change_interval", OPTIONAL, number<&Config::bot_batch_change_interval>},
    {"guest_bots_multiplier", OPTIONAL, number<&Config::guest_bots_multiplier>},
    {"max_players_to_remove_bot_preemptively", OPTIONAL, number<&Config::max_players_to_remove_bot_preemptively>},
    {"room_joining_algorithm_version", OPTIONAL, number<&Config::room_joining_algorithm_version>},
    {"all_msg_rate_limit_duration", OPTIONAL, number<&Config::all_msg_rate_limit_duration>},
    {"all_msg_rate_limit", OPTIONAL, number<&Config::all_msg_rate_limit>},
    {"ingamegift_msg_rate_limit_duration", OPTIONAL, number<&Config::ingamegift_msg_rate_limit_duration>},
    {"ingamegift_msg_rate_limit", OPTIONAL, number<&Config::ingamegift_msg_rate_limit>},
    {"kick_low_app_version_enabled", OPTIONAL, flag<&Config::kick_low_app_version_enabled>},
    {"min_app_version_to_kick", OPTIONAL, number<&Config::min_app_version_to_kick>},
    {"rake_enabled", OPTIONAL, flag<&Config::rake_enabled>},
    {"rake_percent", OPTIONAL, number<&Config::rake_percent>},
    {"report_abuse_blocking_enabled", OPTIONAL, flag<&Config::report_abuse_blocking_enabled>},
    {"deny_duplicate_facebookIds_in_a_room", OPTIONAL, flag<&Config::deny_duplicate_facebookIds_in_a_room>},
    {"deny_duplicate_names_a_room", OPTIONAL, flag<&Config::deny_duplicate_names_a_room>},
    {"deny_duplicate_user_id_in_a_room", OPTIONAL, flag<&Config::deny_duplicate_user_id_in_a_room>},
    {"report_abuse_count_for_chat_ban", OPTIONAL, number<&Config::report_abuse_count_for_chat_ban>},
    {"report_abuse_count_for_shadow_ban", OPTIONAL, number<&Config::report_abuse_count_for_shadow_ban>},
    {"chat_ban_period_after_abuse", OPTIONAL, number<&Config::chat_ban_period_after_abuse>},
    {"shadow_ban_period_after_abuse", OPTIONAL, number<&Config::shadow_ban_period_after_abuse>},
    {"delete_abuse_data_inactive_period", OPTIONAL, number<&Config::delete_abuse_data_inactive_period>},
    {"max_buy_in_hard_limit", OPTIONAL, number<&Config::max_buy_in_hard_limit>},
    {"vad_buyin_money_exploit_safety_enabled", OPTIONAL, flag<&Config::vad_buyin_money_exploit_safety_enabled>},
    {"rake_percent_vector", OPTIONAL, numberList<&Config::rake_percent_vector>},
    {"admin_http_credential", OPTIONAL, plainText<&Config::admin_http_credential>},
    {"only_this_machine", OPTIONAL, flag<&Config::only_this_machine>},
    {"admin_kick_divisor", OPTIONAL, number<&Config::admin_kick_divisor>},
};

// The rake in percent if there is no rake_percent_vector.
constexpr int32_t defaultRakePercent = 5;

} // namespace

// Fills only one of the two strings, and load() tells the kind of source by whether `filePath` is
// empty. If a required key is missing, load() throws and no object is created.
ServerConfig::ServerConfig(ESource source, const std::string& pathOrText) {
    (source == ESource::PATH ? filePath : fileData) = pathOrText;
    load();
}

// Reads the source anew on each call. An optional key that is gone from it keeps the value from
// the previous load, except `my_public_port`, which then follows the server's port again.
void ServerConfig::load() {
    const bool fromText = filePath.empty();
    ServerLog::log(LOGLEVEL::INFO, fromText ? std::string("loading config with filedata")
                                            : "loading config with filename :" + filePath);
    std::map<std::string, std::string> values =
        fromText ? Utils::loadStringMapFromData(fileData) : Utils::loadStringMapFromFile(filePath);

    // Check the required keys first, so that nothing changes if one is missing.
    for (const Key& key : keys)
        if (key.required && !values.contains(key.name))
            throw std::out_of_range("map::at:  key not found");
    // If the public port is missing, it's the same as the server's port.
    values.try_emplace("my_public_port", publicPortPlaceholder);
    // Going through the table rather than the values fixes the order of the assignments, and it
    // means that unknown keys are ignored.
    for (const Key& key : keys) {
        const auto found = values.find(key.name);
        if (found != values.end())
            key.assign(*this, found->second);
    }
    ServerLog::log(LOGLEVEL::INFO, "load config end");
}

// The number of digits is the index into the list, so the rate can change with the size of the
// amount. With the list {5, 4, 3, 2}, 2 digits give 3 percent, while 6 digits are past the end and
// give the last entry, 2. The result doesn't depend on `rake_enabled` or `rake_percent`, so a
// caller that needs them must check them itself.
int32_t ServerConfig::getRakePercentFromVector(int64_t amount) const {
    const auto digits = static_cast<size_t>(Utils::getNumberOfDigits(amount));
    if (digits < rake_percent_vector.size())
        return rake_percent_vector[digits];
    // The test for an empty list must come first, since calling back() on an empty vector is
    // undefined behavior.
    return rake_percent_vector.empty() ? defaultRakePercent : rake_percent_vector.back();
}
