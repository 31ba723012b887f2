/*
 * Keeps a list of shared configs per game and hands out copies of a list or single pointers.
 * Parsing creates a game's list, and addConfig() can then replace or append single entries. The
 * map is only touched under the mutex, but callers can go on using their results without it, even
 * while another thread replaces the list.
 */
#include "Classes/rooms/SitNGoConfigManager.h"

#include "app_core/http/ServerLog.h"

namespace {

struct Installed {
    std::mutex mutex;
    std::shared_ptr<SitNGoConfigManager> store;
};

Installed& installed() {
    static Installed one;
    return one;
}

SitNGoConfigManager::ConfigPtr firstOrNull(const SitNGoConfigManager::ConfigList& list, auto fits) {
    const auto found = std::ranges::find_if(list, fits);
    return found == list.end() ? nullptr : *found;
}

} // namespace

std::shared_ptr<SitNGoConfigManager> SitNGoConfigManager::getInstance() {
    std::lock_guard lock(installed().mutex);
    return installed().store;
}

void SitNGoConfigManager::setInstance(std::shared_ptr<SitNGoConfigManager> store) {
    std::lock_guard lock(installed().mutex);
    // Swap instead of assigning: the old store is then released with the parameter, after the
    // lock, so its destructor can't run under the mutex.
    installed().store.swap(store);
}

void SitNGoConfigManager::parseJsonData(EGameId gameId, const std::string& json) {
    ConfigList list;
    try {
        rapidjson::Document document;
        document.Parse(json);
        if (!document.HasParseError() && document.IsArray()) {
            for (const rapidjson::Value& object : document.GetArray())
                list.push_back(SitNGoConfig::createFromJsonObject(object));
        }
    } catch (const std::logic_error&) {
        ServerLog::log(LOGLEVEL::ERROR, "SitNGoConfigManager : Exception while parsing json!!");
        return;
    }
    // Lock only now, so that lookups needn't wait for the parsing. The assignment also creates the
    // entry without which addConfig() does nothing.
    std::lock_guard lock(mutex);
    configs[gameId] = std::move(list);
}

void SitNGoConfigManager::addConfig(EGameId gameId, const ConfigPtr& config) {
    std::lock_guard lock(mutex);
    const auto game = configs.find(gameId);
    if (!config || game == configs.end())
        return;
    const auto same = std::ranges::find_if(game->second, [&](const ConfigPtr& other) {
        return other->buyInAmount == config->buyInAmount && other->eventType == config->eventType;
    });
    // Overwriting the slot keeps the indexes of all tournaments. Whoever holds the old config can
    // go on using it.
    if (same != game->second.end())
        *same = config;
    else
        game->second.push_back(config);
}

SitNGoConfigManager::ConfigPtr SitNGoConfigManager::getConfigAtIndex(EGameId gameId, int64_t index) const {
    const ConfigList list = getAllConfigs(gameId);
    // A negative index becomes a huge size_t and so gives null.
    return static_cast<size_t>(index) < list.size() ? list[static_cast<size_t>(index)] : nullptr;
}

SitNGoConfigManager::ConfigPtr SitNGoConfigManager::getConfigForBuyIn(EGameId gameId, int64_t buyIn) const {
    return firstOrNull(getAllConfigs(gameId),
                       [buyIn](const ConfigPtr& config) { return config->buyInAmount == buyIn; });
}

// An id of 0 finds the first tournament without a collectable, since 0 is the default.
SitNGoConfigManager::ConfigPtr SitNGoConfigManager::getConfigForCollectableID(int32_t collectableId) const {
    std::lock_guard lock(mutex);
    for (const auto& [game, list] : configs) {
        const auto fits = [collectableId](const ConfigPtr& config) { return config->collectableID == collectableId; };
        if (ConfigPtr config = firstOrNull(list, fits))
            return config;
    }
    return nullptr;
}

// The mutex isn't recursive, so don't call this while holding it.
SitNGoConfigManager::ConfigList SitNGoConfigManager::getAllConfigs(EGameId gameId) const {
    std::lock_guard lock(mutex);
    const auto game = configs.find(gameId);
    return game == configs.end() ? ConfigList() : game->second;
}

SitNGoConfigManager::ConfigList SitNGoConfigManager::getAllConfigs(EGameId gameId, int32_t eventType) const {
    ConfigList list = getAllConfigs(gameId);
    std::erase_if(list, [eventType](const ConfigPtr& config) { return config->eventType != eventType; });
    return list;
}
