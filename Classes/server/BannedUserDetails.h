#pragma once

#include <cstdint>
#include <mutex>
#include <string>
#include <unordered_set>

// Who may not play on the servers of this process, and who plays apart. Any thread may ask.
class BannedUserDetails {
public:
    static BannedUserDetails& getIns();

    void readDetailsFromFile(const std::string& path);
    // A text that is no JSON object changes nothing.
    void readDetailsFromData(const std::string& json);
    // Reads the last file again.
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
