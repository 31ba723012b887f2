#pragma once

#include <cstdint>
#include <mutex>
#include <string>
#include <unordered_set>

// Banned users and IP addresses, and isolated hackers, who only play with each other. All servers of the process share
// these lists. Thread-safe.
class BannedUserDetails {
public:
    static BannedUserDetails& getIns();

    void readDetailsFromFile(const std::string& path);
    // Replaces the lists. Keeps the old ones if the string isn't a JSON object.
    void readDetailsFromData(const std::string& json);
    // Reads the lists again from the file that was read last.
    void reload();

    bool isUserBanned(int64_t userId) const;
    bool isHackerIsolated(int64_t userId) const;
    bool isIpAddressBanned(const std::string& address) const;

private:
    BannedUserDetails() = default;

    mutable std::mutex mutex;
    std::unordered_set<int64_t> bannedUserIds;
    std::unordered_set<int64_t> isolatedHackerIds;
    std::unordered_set<std::string> bannedIpAddresses;
    std::string filePath;
};
