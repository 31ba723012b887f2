/*
 * Keeps the roster of bots and chooses which of them plays next. Bots come from a JSON file, are
 * topped up with generated guests, and then pass through three pools of ids: totalPool is a
 * shuffled list of the whole roster, stablePool the current batch taken from it, and botBag a
 * shuffled copy of the batch from which single bots are drawn. One mutex guards all of this.
 * Locking methods call each other while they hold it, so it has to be recursive, and
 * startNewBatch() and findOrRandom() rely on their callers to hold it.
 */
#include "Classes/server/BotDetails.h"

#include "Classes/cards/TableTime.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"

#include <algorithm>

namespace {

constexpr int64_t firstFileBotId = 66000;
constexpr int64_t firstUserId = 3500000;
constexpr int64_t minGuestBots = 40;
constexpr int64_t guestPicture = 1600;
// Number of built-in pictures for bots whose file doesn't choose one.
constexpr int64_t fileBotPictures = 10;
// Number of built-in pictures for the bots of addGuestBots().
constexpr int32_t guestPictures = 30;

std::string textMember(const rapidjson::Value& object, const char* name) {
    const auto member = object.FindMember(name);
    return member != object.MemberEnd() && member->value.IsString() ? member->value.GetString() : "";
}

} // namespace

BotDetails& BotDetails::getIns() {
    static BotDetails instance;
    return instance;
}

void BotDetails::readBotDetailsFromFile(const std::string& path, const ServerConfig& config) {
    std::lock_guard lock(mutex);
    loadedFromFile = true;
    rosterFilePath = path;

    std::pair<int64_t, int64_t> read{0, firstFileBotId};
    if (const auto data = Utils::getFileData(path))
        read = readBotDetailsFromData(*data, config.botcdn_pics_enabled, config.cdn_pic_id_start);
    else
        ServerLog::log(LOGLEVEL::INFO, "BotDetails: error while loading json file buff == null");
    const auto [count, nextId] = read;
    // Guests get the ids after those of the file's bots. With 30 bots in the file and a multiplier
    // of 2 there are 60 guests, with ids from 66030 to 66089. With 10 bots, the product of 20 is
    // below the minimum, so there are 40.
    addGuestBots(nextId, std::max(count * config.guest_bots_multiplier, minGuestBots), true, false, "Guest");
}

std::pair<int64_t, int64_t> BotDetails::readBotDetailsFromData(const std::string& json, bool cdnPictures,
                                                               int64_t firstCdnPicture) {
    std::lock_guard lock(mutex);
    rapidjson::Document document;
    document.Parse(json);
    if (document.HasParseError() || !document.IsObject() || !document.HasMember("botdetails") ||
        !document["botdetails"].IsArray()) {
        ServerLog::log(LOGLEVEL::ERROR, "Error while loading bot-details json. document.IsObject failed");
        return {0, firstFileBotId};
    }
    // Restarting here gives the file's bots the same user ids at each reload. Data that can't be
    // used returns before this and leaves the roster as it is.
    nextUserId = firstUserId;
    int64_t count = 0;
    for (const rapidjson::Value& entry : document["botdetails"].GetArray()) {
        BotInfo bot;
        bot.profilePicId = count % fileBotPictures + 1;
        if (entry.IsObject()) {
            const auto picture = entry.FindMember("picture");
            if (picture != entry.MemberEnd() && picture->value.IsInt())
                bot.profilePicId = picture->value.GetInt();
            bot.name = textMember(entry, "name");
            bot.fbId = textMember(entry, "fbid");
            if (cdnPictures)
                bot.nameV2 = textMember(entry, "nameV2");
        }
        if (cdnPictures)
            bot.cdnProfilePicId = std::to_string(count + firstCdnPicture);
        bot.botId = firstFileBotId + count;
        // True for the entries 0, 10, 20 and so on.
        bot.isVIP = count % fileBotPictures == 0;
        bot.userId = nextUserId++;
        roster[bot.botId] = bot;
        ++count;
    }
    return {count, firstFileBotId + count};
}

void BotDetails::addGuestBots(int64_t firstBotId, int64_t count, bool randomNumberNames, bool fixedPicture,
                              const std::string& namePrefix) {
    std::lock_guard lock(mutex);
    for (int64_t id = firstBotId; id < firstBotId + count; ++id) {
        BotInfo bot;
        bot.botId = id;
        bot.name = namePrefix + std::to_string(randomNumberNames ? 2000 + engine::random31() % 7000 : id + 1);
        bot.profilePicId = fixedPicture ? guestPicture : 1 + engine::random31() % guestPictures;
        bot.userId = nextUserId++;
        bot.isGuest = true;
        roster[id] = bot;
    }
}

void BotDetails::shuffle(std::vector<int64_t>& ids) {
    for (size_t i = 0; i + 1 < ids.size(); ++i) {
        const uint64_t left = ids.size() - i;
        // Scales the random number, which is below 2^31, to an offset from 0 to left - 1. With 4
        // ids left, a draw of 2^30 is half of the range and gives 2. An offset of 0 leaves the id
        // in its place.
        const size_t offset = (left * static_cast<uint64_t>(engine::random31())) >> 31;
        std::swap(ids[i], ids[i + offset]);
    }
}

void BotDetails::refillTotalBotPoolIfNeeded(const ServerConfig& config, bool force) {
    std::lock_guard lock(mutex);
    if (!totalPool.empty() && !force)
        return;
    totalPool.clear();
    // The file is read again at each refill, so changes in it take effect without a restart.
    if (loadedFromFile)
        readBotDetailsFromFile(rosterFilePath, config);
    for (const auto& [id, bot] : roster)
        totalPool.push_back(id);
    shuffle(totalPool);
}

void BotDetails::startNewBatch(const ServerConfig& config) {
    lastBatchTime = tableSecs();
    stablePool.clear();
    const int64_t size = std::max<int64_t>(config.bot_batch_size, 1);
    // An empty roster must stop the loop, since totalPool would still be empty after the refill
    // and back() would be undefined. A batch can contain a bot twice: with a full pool of 40 bots
    // and a batch size of 50, the pool is refilled after 40 and ten bots come again.
    for (int64_t i = 0; i < size && !roster.empty(); ++i) {
        refillTotalBotPoolIfNeeded(config, false);
        stablePool.push_back(totalPool.back());
        totalPool.pop_back();
    }
}

int64_t BotDetails::getRandomBotId(const ServerConfig& config) {
    std::lock_guard lock(mutex);
    refillTotalBotPoolIfNeeded(config, false);
    // A lastBatchTime of -1 means that there was no batch yet. A new batch doesn't empty botBag,
    // so bots left over from the old one are still drawn first.
    if (stablePool.empty() || lastBatchTime == -1 || tableSecs() - lastBatchTime > config.bot_batch_change_interval)
        startNewBatch(config);
    if (botBag.empty()) {
        botBag = stablePool;
        shuffle(botBag);
    }
    if (botBag.empty())
        return -1;
    const int64_t id = botBag.back();
    botBag.pop_back();
    return id;
}

void BotDetails::addFriend(const BotInfo& bot) {
    std::lock_guard lock(mutex);
    friends[bot.userId] = bot;
}

bool BotDetails::seatFriend(int64_t userId) {
    std::lock_guard lock(mutex);
    const auto bot = friends.find(userId);
    if (bot == friends.end())
        return false;
    const auto known =
        std::find_if(roster.begin(), roster.end(), [&](const auto& entry) { return entry.second.userId == userId; });
    // If the roster already has a bot with this user id, that one is seated, so that the same
    // player doesn't exist twice. try_emplace() then changes nothing.
    firstInLine = known == roster.end() ? bot->second.botId : known->first;
    roster.try_emplace(firstInLine, bot->second);
    return true;
}

int64_t BotDetails::getRandomBotId(const std::vector<int64_t>& avoid, const ServerConfig& config,
                                   const std::vector<int64_t>& avoidedPictures) {
    std::lock_guard lock(mutex);
    const auto isAvoided = [&](int64_t id) { return std::ranges::count(avoid, id) > 0; };
    // exchange() clears the entry even if the bot is avoided, so a friend is put first only once.
    if (const int64_t first = std::exchange(firstInLine, -1); first != -1 && !isAvoided(first))
        return first;
    const bool hasGuest =
        std::ranges::any_of(avoid, [&](int64_t id) { return roster.contains(id) && roster.at(id).isGuest; });
    // Above all, bots need a picture that nobody else has. If possible, at most one of them is a guest.
    const auto rate = [&](int64_t id) {
        const auto bot = roster.find(id);
        if (bot == roster.end() || isAvoided(id))
            return 0;
        const bool hasNewPicture = std::ranges::count(avoidedPictures, bot->second.profilePicId) == 0;
        const bool isSecondGuest = hasGuest && bot->second.isGuest;
        // Gives 1 to 4. The picture weighs more than the guest rule: a second guest with a new
        // picture gets 3, but a regular bot with a used picture only 2.
        return 1 + (hasNewPicture ? 2 : 0) + (isSecondGuest ? 0 : 1);
    };
    // Starting at 1 keeps avoided bots, which are rated 0, from counting as free when nobody else
    // is left.
    int best = 1;
    for (const auto& [id, bot] : roster)
        best = std::max(best, rate(id));
    const auto isFree = [&](int64_t id) { return rate(id) == best; };
    // Draw bots until one is free. Stop after the rest of botBag, which may be from an older batch, and two rounds
    // through the current batch: all its bots have been drawn by then.
    const size_t batch = std::max(stablePool.size(), static_cast<size_t>(std::max<int64_t>(config.bot_batch_size, 1)));
    for (size_t left = botBag.size() + 2 * batch; left > 0; --left) {
        const int64_t id = getRandomBotId(config);
        if (isFree(id))
            return id;
    }
    // Reached if the draws gave no bot with the best rating, since that rating was sought in the
    // whole roster and not just in the batch.
    std::vector<int64_t> others;
    for (const auto& [id, bot] : roster)
        if (isFree(id))
            others.push_back(id);
    return others.empty() ? -1 : others[static_cast<size_t>(engine::random31()) % others.size()];
}

void BotDetails::reloadBotDetails_http(const ServerConfig& config) {
    std::lock_guard lock(mutex);
    refillTotalBotPoolIfNeeded(config, true);
    // Otherwise the old batch would stay in use until its time is up. The roster itself isn't
    // emptied, so bots already at a table can still be looked up.
    stablePool.clear();
    botBag.clear();
}

bool BotDetails::isBotId(int64_t id) const {
    std::lock_guard lock(mutex);
    return roster.contains(id);
}

// Returns a reference into the roster, so callers must copy what they need while they hold the
// lock. An unknown id gets a random bot, drawn anew at each call.
const BotInfo& BotDetails::findOrRandom(int64_t botId) const {
    static const BotInfo nobody;
    const auto found = roster.find(botId);
    if (found != roster.end())
        return found->second;
    return roster.empty() ? nobody
                          : std::next(roster.begin(), engine::random31() % static_cast<int32_t>(roster.size()))->second;
}

std::string BotDetails::getNameForId(int64_t botId) const {
    std::lock_guard lock(mutex);
    return findOrRandom(botId).name;
}

std::string BotDetails::getNameV2ForId(int64_t botId) const {
    std::lock_guard lock(mutex);
    return findOrRandom(botId).nameV2;
}

std::string BotDetails::getFBIDForId(int64_t botId) const {
    std::lock_guard lock(mutex);
    return findOrRandom(botId).fbId;
}

std::string BotDetails::getCDNProfilePicID(int64_t botId) const {
    std::lock_guard lock(mutex);
    return findOrRandom(botId).cdnProfilePicId;
}

int64_t BotDetails::getUserIdForId(int64_t botId) const {
    std::lock_guard lock(mutex);
    return findOrRandom(botId).userId;
}

int64_t BotDetails::getProfilePicIdforId(int64_t botId) const {
    std::lock_guard lock(mutex);
    const auto found = roster.find(botId);
    return found == roster.end() ? 2 : found->second.profilePicId;
}

bool BotDetails::getIsVIPForId(int64_t botId) const {
    std::lock_guard lock(mutex);
    const auto found = roster.find(botId);
    return found != roster.end() && found->second.isVIP;
}

int64_t BotDetails::getFamePointsForId(int64_t, int64_t base) const {
    const float share = static_cast<float>(engine::random31() % 100) / 10.0f;
    // Above this, the product may not fit.
    constexpr int64_t largestBase = 900'000'000'000'000'000;
    // A draw of 25 gives a share of 2.5, which turns a base of 1000 into 2500. The largest share
    // is 9.9, which takes largestBase to about 8.9e18, just below the limit of int64_t.
    return static_cast<int64_t>(share * static_cast<float>(std::min(base, largestBase)));
}

void BotDetails::logAllPools() const {
    std::lock_guard lock(mutex);
    ServerLog::log(LOGLEVEL::INFO, "--------Pool output-------------");
    const auto logPool = [this](const char* title, const std::vector<int64_t>& pool) {
        ServerLog::log(LOGLEVEL::INFO, title);
        for (const int64_t id : pool) {
            const auto found = roster.find(id);
            ServerLog::log(LOGLEVEL::INFO, found == roster.end()
                                               ? std::string("not found")
                                               : found->second.name + ", namev2 = " + found->second.nameV2);
        }
    };
    logPool("--------total pool-------------", totalPool);
    logPool("--------stable pool-------------", stablePool);
}
