/*
 * Keeps the ban and isolation lists in memory as sets and answers lookups from them. A file is
 * read as text, parsed as JSON and then put in place of the old lists under one mutex, which each
 * lookup also takes. The mutex isn't recursive, so the reading methods release it before they call
 * each other. The path is remembered, so that a later reload needs no argument.
 */
#include "Classes/server/BannedUserDetails.h"

#include "app_core/http/ServerLog.h"
#include "app_core/text/Utils.h"
#include "engine/core/Json.h"

namespace {

// Calls `add` for each element of this member of the document. Does nothing if the member isn't an array.
template <typename Add>
void forEachIn(const rapidjson::Document& document, const char* member, Add add) {
    // FindMember() needs an object, which readDetailsFromData() has checked. A missing member
    // gives MemberEnd() and adds nothing.
    const auto found = document.FindMember(member);
    if (found != document.MemberEnd() && found->value.IsArray())
        for (const rapidjson::Value& element : found->value.GetArray())
            add(element);
}

void readIds(const rapidjson::Document& document, const char* member, std::unordered_set<int64_t>& ids) {
    forEachIn(document, member, [&](const rapidjson::Value& element) {
        // Ids written as strings or fractions are skipped, and the set merges duplicates.
        if (element.IsInt64())
            ids.insert(element.GetInt64());
    });
}

} // namespace

BannedUserDetails& BannedUserDetails::getIns() {
    static BannedUserDetails instance;
    return instance;
}

void BannedUserDetails::readDetailsFromFile(const std::string& path) {
    {
        std::lock_guard lock(mutex);
        // Stored before the file is read, so reload() tries this path again even if the file is
        // missing now.
        filePath = path;
    }
    ServerLog::log(LOGLEVEL::INFO, "Loading banned user list from file:" + path);
    if (const auto data = Utils::getFileData(path))
        readDetailsFromData(*data);
    else
        ServerLog::log(LOGLEVEL::INFO, "BannedUserDetails: file data nullptr");
}

void BannedUserDetails::readDetailsFromData(const std::string& json) {
    rapidjson::Document document;
    // Parsing before locking keeps lookups from waiting, and an invalid document leaves the old
    // lists.
    document.Parse(json);
    if (document.HasParseError() || !document.IsObject()) {
        ServerLog::log(LOGLEVEL::ERROR, "BannedUserDetails::Loading file error, json not correct, check if you added "
                                        "\n at the end");
        return;
    }
    std::lock_guard lock(mutex);
    // Cleared and refilled under the same lock, so no lookup sees a half-filled list. A list that
    // the document lacks ends up empty.
    bannedUserIds.clear();
    isolatedHackerIds.clear();
    bannedIpAddresses.clear();
    readIds(document, "permanentBannedUserIds", bannedUserIds);
    readIds(document, "hackersIsolated", isolatedHackerIds);
    forEachIn(document, "bannedIPAddresses", [&](const rapidjson::Value& element) {
        if (element.IsString())
            bannedIpAddresses.insert(element.GetString());
    });
    // Counts the set, not the array: [5, 5, 7] gives 2.
    ServerLog::log(LOGLEVEL::INFO,
                   "BannedUserDetails: number of permanently banned users = " + std::to_string(bannedUserIds.size()));
    ServerLog::log(LOGLEVEL::INFO, "BannedUserDetails: Isolated hackers = " + std::to_string(isolatedHackerIds.size()));
}

void BannedUserDetails::reload() {
    std::string path;
    {
        std::lock_guard lock(mutex);
        // readDetailsFromFile() locks the mutex itself, so copy the path and unlock first.
        path = filePath;
    }
    ServerLog::log(LOGLEVEL::INFO, "Loading banned user list from file:" + path);
    if (!path.empty())
        readDetailsFromFile(path);
}

bool BannedUserDetails::isUserBanned(int64_t userId) const {
    std::lock_guard lock(mutex);
    return bannedUserIds.contains(userId);
}

bool BannedUserDetails::isHackerIsolated(int64_t userId) const {
    std::lock_guard lock(mutex);
    return isolatedHackerIds.contains(userId);
}

bool BannedUserDetails::isIpAddressBanned(const std::string& address) const {
    std::lock_guard lock(mutex);
    return bannedIpAddresses.contains(address);
}
