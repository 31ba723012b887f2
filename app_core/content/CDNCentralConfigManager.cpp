#include "app_core/content/CDNCentralConfigManager.h"

#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/content/CDNCentralConfig.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/http/BundleDownload.h"

using enum ECDNConfigType;

namespace {

constexpr int64_t centralRefreshMs = 3'600'000;
constexpr int64_t dependentRefreshMs = 21'600'000;
constexpr int32_t configPriority = 100;
constexpr int64_t secondsPerDay = 86400;
// Each day has its own central package. The version records of this many earlier days are deleted.
constexpr int64_t pastDays = 20;

// Returns the address of a package's version file. It is next to the package, with the extension ".version". A dot
// before the last slash belongs to the host name.
std::string versionAddress(const std::string& zipAddress) {
    const size_t name = zipAddress.rfind('/') + 1;
    return zipAddress.substr(0, std::max(zipAddress.rfind('.'), name)) + ".version";
}

} // namespace

CDNCentralConfigManager& CDNCentralConfigManager::getInstance() {
    static auto& instance = *new CDNCentralConfigManager;
    return instance;
}

CDNCentralConfigManager::CDNCentralConfigManager() {
    const AppConfig& config = AppConfig::Ins();
    const std::pair<ECDNConfigType, bool> types[] = {
        {META_GAME_SYSTEM_CONFIG, true},
        {SITNGO_EVENT_CONFIG, !isTeenPattiEdition()},
        {SHOP_ITEM_CONFIG, true},
        {COLLECTABLEV2_CONFIG, true},
        {PIGGY_BANK_CONFIG, true},
        {QUEST_CONFIG, true},
        {BATTLE_PASS_CONFIG, config.battlepass_feature_enabled},
        {INBOX_CONFIG, config.inbox_feature_enabled},
        {CROSS_PROMO_CONFIG, true},
    };
    addState(CENTRAL_CONFIG, centralRefreshMs);
    for (const auto& [type, isWanted] : types) {
        if (!isWanted)
            continue;
        dependentConfigTypes.push_back(type);
        addState(type, dependentRefreshMs);
    }
    downloadResults = SignalManager::onAssetDownloadQueueV2DownloadResult.connect(
        [this](int result, int downloadType, const std::string&, int64_t tag, const std::string&) {
            onDownloadResult(result, downloadType, tag);
        });
    configUpdates = SignalManager::onConfigUpdateFromServer.connect([this] { checkAndDownloadCentralConfig(); });
    outages = GameHttpHelper::onOutageOver.connect([this] { retryFailedDownloads(); });
    connectivity = SignalManager::OnInternetConnectionStateChanged.connect([this](bool connected) {
        if (connected)
            retryFailedDownloads();
    });
}

void CDNCentralConfigManager::addState(ECDNConfigType type, int64_t refreshMs) {
    dataStates[type] =
        std::make_shared<RestAPIDataState>(RestAPIDataState::CDN_CONFIG, refreshMs, static_cast<int64_t>(type));
}

void CDNCentralConfigManager::checkAndDownloadCentralConfig() {
    if (!GameClock::isServerTimeKnown())
        return;
    // There is a new central package each day.
    if (dayIndex < getDaysSinceEpoch(GameClock::now()))
        invalidateCentralConfig();
    checkAndDownloadConfig(CENTRAL_CONFIG);
}

void CDNCentralConfigManager::checkForNewDay() {
    // Wait until two seconds after midnight, since an event that begins at midnight isn't active in its first second.
    if (dayIndex < getDaysSinceEpoch(GameClock::now() - 2))
        checkAndDownloadCentralConfig();
}

void CDNCentralConfigManager::retryFailedDownloads() {
    for (const auto& [type, state] : dataStates)
        if (state->hasError)
            state->markInvalid();
    checkAndDownloadCentralConfig();
    // If the central package is being downloaded, the others follow automatically.
    if (getDataState(CENTRAL_CONFIG)->isDataReady())
        checkAndDownloadAllDependentConfigs();
}

void CDNCentralConfigManager::checkAndDownloadDependentConfig(ECDNConfigType type) {
    if (type != CENTRAL_CONFIG && !checkAndDownloadConfig(CENTRAL_CONFIG))
        checkAndDownloadConfig(type);
}

void CDNCentralConfigManager::checkAndDownloadAllDependentConfigs() {
    for (const ECDNConfigType type : dependentConfigTypes)
        checkAndDownloadConfig(type);
}

bool CDNCentralConfigManager::checkAndDownloadConfig(ECDNConfigType type) {
    const std::shared_ptr<RestAPIDataState> state = getDataState(type);
    if (!GameClock::isServerTimeKnown() || !state || !state->refreshNeeded())
        return false;
    if (type != CENTRAL_CONFIG && getConfigURLForType(type).empty()) {
        // No address is known for this type's package. Report an error once, so that the feature uses the file that it
        // already has.
        if (!state->hasError || state->isInvalid) {
            state->onDataFetchStart();
            state->errorOccurred();
        }
        return true;
    }
    if (type == CENTRAL_CONFIG)
        dayIndex = getDaysSinceEpoch(GameClock::now());
    AssetDownloadQueueV2& queue = AssetDownloadQueueV2::inst();
    const bool accepted = queue.checkAndAddTask(createAssetDownloadTask(dayIndex, type));
    queue.checkAndStartNewDownload();
    if (accepted)
        state->onDataFetchStart();
    return true;
}

std::shared_ptr<AssetDownloadTask> CDNCentralConfigManager::createAssetDownloadTask(int64_t day,
                                                                                    ECDNConfigType type) const {
    const std::string zipAddress = type == CENTRAL_CONFIG ? getZipURLFromDayIndex(day)
                                                          : AppConfig::Ins().cdn_other_assets_url_prefix +
                                                                "cdn_configs/" + getConfigURLForType(type);
    auto task = AssetDownloadTask::create(zipAddress, EAssetDownloadType::CDN_CONFIG, configPriority,
                                          versionAddress(zipAddress), zipAddress, getLocalPathDirectory(type));
    task->tag = static_cast<int64_t>(type);
    return task;
}

// Features rely on this order: read the new addresses, invalidate what they make outdated, start the next downloads,
// then announce the result.
void CDNCentralConfigManager::onDownloadResult(int result, int downloadType, int64_t tag) {
    if (downloadType != static_cast<int>(EAssetDownloadType::CDN_CONFIG))
        return;
    const auto type = static_cast<ECDNConfigType>(tag);
    const std::shared_ptr<RestAPIDataState> state = getDataState(type);
    const bool isNew = result < 0;
    // The downloader only compares versions, so it would never replace a damaged file.
    const bool isDamaged = result == engine::BundleDownload::sameVersion && !areFilesWhole(type);
    if (isDamaged)
        AssetDownloadQueueV2::inst().deleteVersionForTask(createAssetDownloadTask(dayIndex, type));
    if (isDamaged || (!isNew && result != engine::BundleDownload::sameVersion)) {
        if (state)
            state->errorOccurred();
        return;
    }
    if (type == CENTRAL_CONFIG) {
        parseCentralConfig();
        if (isNew)
            invalidateDependentConfigs();
        clearAssetDownloadHistory(true, false);
    }
    checkAndDownloadAllDependentConfigs();
    if (state)
        state->successFullyFetched();
}

bool CDNCentralConfigManager::areFilesWhole(ECDNConfigType type) const {
    const std::string folder = getLocalPathDirectory(type);
    std::vector<std::string> names = engine::files::list(folder);
    std::erase(names, engine::BundleDownload::contentsFile);
    return !names.empty() && std::ranges::all_of(names, [&](const std::string& name) {
        rapidjson::Document document;
        document.Parse(ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(folder + name));
        return !document.HasParseError();
    });
}

void CDNCentralConfigManager::parseCentralConfig() {
    const std::string text = ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(
        getLocalPathForJsonEncryptedFile(CENTRAL_CONFIG, ""));
    if (text.empty())
        return;
    rapidjson::Document document;
    document.Parse(text);
    centralConfig = CDNCentralConfig::createFromJsonObject(document);
    SignalManager::onParsingCDNConfigJsonFile(static_cast<int>(CENTRAL_CONFIG), true, nullptr);
}

void CDNCentralConfigManager::clearAssetDownloadHistory(bool clearCentral, bool clearDependents) {
    if (!GameClock::isServerTimeKnown())
        return;
    AssetDownloadQueueV2& queue = AssetDownloadQueueV2::inst();
    for (int64_t day = dayIndex - pastDays; clearCentral && day < dayIndex; ++day)
        queue.deleteVersionForTask(createAssetDownloadTask(day, CENTRAL_CONFIG));
    for (const ECDNConfigType type : dependentConfigTypes) {
        if (clearDependents)
            queue.deleteVersionForTask(createAssetDownloadTask(dayIndex, type));
    }
}

void CDNCentralConfigManager::invalidateCentralConfig() {
    dataStates[CENTRAL_CONFIG]->markInvalid();
}

void CDNCentralConfigManager::invalidateDependentConfigs() {
    for (const ECDNConfigType type : dependentConfigTypes)
        dataStates[type]->markInvalid();
}

std::shared_ptr<RestAPIDataState> CDNCentralConfigManager::getDataState(ECDNConfigType type) const {
    const auto found = dataStates.find(type);
    return found == dataStates.end() ? nullptr : found->second;
}

std::string CDNCentralConfigManager::getLocalPathForJsonEncryptedFile(ECDNConfigType type,
                                                                      const std::string& suffix) const {
    return getLocalPathDirectory(type) + ECDNConfigType_toString(type) + suffix + ".json.encrypted";
}

std::string CDNCentralConfigManager::getLocalPathDirectory(ECDNConfigType type) const {
    return "cdn_others/cdn_configs/" + ECDNConfigType_toString(type) + "/";
}

std::string CDNCentralConfigManager::getZipURLFromDayIndex(int64_t day) const {
    const std::string name = ECDNConfigType_toString(CENTRAL_CONFIG);
    return AppConfig::Ins().cdn_other_assets_url_prefix + "cdn_configs/" + name + "/" + name + "_" +
           Utils::int64ToString(day) + ".zip";
}

std::string CDNCentralConfigManager::getConfigURLForType(ECDNConfigType type) const {
    return centralConfig ? centralConfig->getConfigURL(type) : "";
}

int64_t CDNCentralConfigManager::getDaysSinceEpoch(int64_t seconds) const {
    return seconds / secondsPerDay;
}

void CDNCentralConfigManager::showDebugToast(const std::string& text) const {
    engine::onMainThread([text] {
        if (AppConfig::Ins().qaInterfaceEnabled())
            SignalManager::showToast(text);
    });
}
