#pragma once

#include "app_core/settings/EGameId.h"

#include <atomic>
#include <cstdint>
#include <string>
#include <vector>

// The settings of one game server, read from lines of the form key=value. Each field has the name of its key. Atomic
// fields can be read on any thread, all others only under the server's lock, since reload() changes them.
class ServerConfig {
public:
    enum class ESource : uint8_t { PATH, TEXT };

    // Reads the settings from the file with this path, or from the string itself. Throws std::out_of_range if a
    // required key is missing.
    ServerConfig(ESource source, const std::string& pathOrText);
    ServerConfig(const ServerConfig&) = delete;
    ServerConfig& operator=(const ServerConfig&) = delete;

    // Reads the same source again. If a required key is missing, throws std::out_of_range and changes nothing. Other
    // missing keys keep their last value.
    void reload() { load(); }

    // Returns the rake, the part of a pot that the house keeps, in percent. `amount` is the table's smallest buy-in.
    int32_t getRakePercentFromVector(int64_t amount) const;

    // The balances of the player on this device. Updated by the app if the server runs in its process.
    std::atomic<bool> localBalancesKnown{false};
    std::atomic<int64_t> localUserXp{-1};
    std::atomic<int64_t> localUserChips{-1};
    // Since this app version, clients send a message when they leave.
    static constexpr int32_t closeMessageMinAppVersion = 325;

    std::atomic<int32_t> main_loop_fps{0};
    // Seconds for which a player waits for opponents before the room gets bots.
    int32_t max_wait_time_for_opponent = 10;
    int32_t server_log_level = 3;
    int32_t game_server_port = 5003;
    int32_t http_listen_port = 11001;
    // If true, players on other machines can't connect.
    bool only_this_machine = false;
    int32_t max_players_in_room = 8;
    int32_t starting_room_bots = 4;
    bool ping_enabled = false;
    bool enable_http_server = false;
    bool kick_real_players = false;
    int32_t protocol_major_version = 0;
    int32_t protocol_minor_version = 0;
    // Milliseconds for a player's turn.
    int32_t bet_timout = 0;
    int32_t max_timeouts_to_kick = 0;
    bool bots_enabled = false;
    int32_t min_players_to_add_bot = 3;
    // Milliseconds without a ping after which the server counts the connection as lost.
    int64_t ping_timeout = 0;
    int64_t ping_interval = 0;

    bool stats_enabled_on_round_end = false;
    bool stats_enabled_on_game_end = false;
    int64_t min_seconds_after_room_spawn_for_logging_game_end_stats = 30;
    int64_t min_rounds_for_logging_game_end_stats = 0;
    bool store_game_records = false;
    bool user_live_status_collection_enabled = false;
    // Seconds between two reports about which players are online.
    int64_t user_connection_status_interval = 60;
    bool httpsend_stats_enabled_on_round_end = false;
    bool httpsend_stats_enabled_on_game_end = false;
    bool httpsend_user_live_status_enabled = false;
    bool kafka_stats_enabled_on_round_end = false;
    bool kafka_stats_enabled_on_game_end = false;
    bool kafka_user_live_status_enabled = false;
    std::string stats_server_base_url;

    // Milliseconds that players have to buy in again once they are out of chips.
    int64_t max_timeout_after_bankrupt = 0;
    bool ccccc_enabled = false;
    int32_t ccccc_min = 30;
    int32_t ccccc_max = 40;
    std::vector<int64_t> ccccc_limits{500000,    1000000,   5000000,    10000000,   50000000,
                                      100000000, 500000000, 1000000000, 5000000000, 10000000000};
    int32_t ccccc_l1 = 10;
    int32_t ccccc_l2 = 10;
    int32_t ccccc_l3 = 35;
    int32_t ccccc_l4 = 35;
    bool switch_users_basedon_money = false;
    bool room_switching_enabled = false;
    std::string my_public_ip_address;
    int32_t my_public_port = 0;
    EGameId game_id{-1};
    int64_t sitngo_players_add_duration_millis = 5000;

    bool admin_kick_enabled = false;
    std::atomic<bool> encryption_enabled{true};
    bool ban_by_user_id_enabled = false;
    bool ban_by_ip_address = false;
    bool kick_by_malicious_name_enabled = true;
    // Seconds for which a player who has lost the connection keeps the seat.
    int32_t socket_reconnect_timeout_secs = 15;
    int32_t min_app_version_to_reconnect = 258;

    bool botcdn_pics_enabled = false;
    bool user_based_bot_balance_on_join = false;
    int64_t cdn_pic_id_start = 0;
    int64_t cdn_pic_id_end = 25;
    int64_t bot_batch_size = 10;
    // Seconds after which other bots are used.
    int64_t bot_batch_change_interval = 3600;
    int32_t guest_bots_multiplier = 2;
    int32_t max_players_to_remove_bot_preemptively = 9;
    int32_t room_joining_algorithm_version = 0;

    // Limits for the messages of one client, and the number of seconds in which they are counted.
    int64_t all_msg_rate_limit_duration = 60;
    int64_t all_msg_rate_limit = 150;
    int64_t ingamegift_msg_rate_limit_duration = 60;
    int64_t ingamegift_msg_rate_limit = 5;
    bool kick_low_app_version_enabled = false;
    int32_t min_app_version_to_kick = -2;
    bool rake_enabled = false;
    int32_t rake_percent = 0;

    bool deny_duplicate_facebookIds_in_a_room = false;
    bool deny_duplicate_names_a_room = false;
    bool deny_duplicate_user_id_in_a_room = false;

    // Settings for reports of abuse. All servers of the process use those of the server that was created last. Periods
    // are in seconds.
    std::atomic<bool> report_abuse_blocking_enabled{true};
    std::atomic<int32_t> report_abuse_count_for_chat_ban{10};
    std::atomic<int32_t> report_abuse_count_for_shadow_ban{20};
    std::atomic<int64_t> chat_ban_period_after_abuse{3600};
    std::atomic<int64_t> shadow_ban_period_after_abuse{3600};
    std::atomic<int64_t> delete_abuse_data_inactive_period{86400};

    // -1 means no limit.
    int64_t max_buy_in_hard_limit = -1;
    bool vad_buyin_money_exploit_safety_enabled = false;
    // The rake in percent, indexed by the number of digits of the table's smallest buy-in.
    std::vector<int32_t> rake_percent_vector;
    // If empty, all requests by administrators are refused.
    std::string admin_http_credential;
    // To kick a client, an administrator must also send the client's id divided by this number. If it's less than 1,
    // nobody can be kicked.
    int64_t admin_kick_divisor = 0;

private:
    void load();

    // The file with the settings, or the settings themselves as text. The other string is empty.
    std::string filePath;
    std::string fileData;
};
