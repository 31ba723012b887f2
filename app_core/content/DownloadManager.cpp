#include "app_core/content/DownloadManager.h"

#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/http/RestCall.h"
#include "app_core/http/URLUtils.h"
#include "app_core/http/ZvHttpDownloadRequest.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferencesKeys.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/http/Transfers.h"

namespace files = engine::files;
using namespace GameUserPreferencesKeys;
using enum EDownloadRequestType;

namespace {

constexpr const char* socialGraphBaseURL = "https://graph.facebook.com/";
// The server for paths that don't start with "facebook/", "cdn_others/" or a prefix from `lookups`.
constexpr const char* defaultFileServerBaseURL = "https://files.invalid/";
constexpr const char* userAgent = "Mozilla/5.0 (Macintosh; Intel Mac OS X 10.12; rv:59.0) Gecko/20100101 Firefox/59.0";

constexpr int64_t secondsPerDay = 86400;

// A call to the backend that returns the address of a file. It's needed for files whose path starts with `prefix`.
struct Lookup {
    std::string_view prefix;
    const char* endpoint;
    const char* parameter;
    // What the call's parameter contains: the whole path, or the part after the prefix, with or without its extension.
    enum { PATH, REST, REST_WITHOUT_EXTENSION } identifier;
};

constexpr Lookup lookups[] = {
    {"qorin_profilepic_cdn/", "/cdn/getCDNInfoForProfilePic/", "picCDNID", Lookup::REST},
    {"cdn/room_themes/", "/cdn/getCDNInfoForRoomTheme/", "roomThemeID", Lookup::REST_WITHOUT_EXTENSION},
    {"cdn_others/collectable/", "/cdn/getCDNInfoForCollectableImage/", "collectableImagePath", Lookup::PATH},
    {"cdn_others/collectablev2/", "/cdn/getCDNInfoForCollectableImage/", "collectableImagePath", Lookup::PATH},
    {"profile_pics/", "/cdn/getCDNInfoForProfilePicImage/", "imagePath", Lookup::PATH},
};

template <typename... Values>
void logForTesters(const char* format, const Values&... values) {
    if (AppConfig::Ins().qaInterfaceEnabled())
        engine::log("%s", Utils::fillPlaceholders(format, {values...}).c_str());
}

} // namespace

DownloadManager& DownloadManager::getinstance() {
    static auto& instance = *new DownloadManager;
    return instance;
}

DownloadManager::DownloadManager() {
    connectivity = SignalManager::OnInternetConnectionStateChanged.connect([this](bool connected) {
        if (connected)
            forgetFailures();
    });
    outages = GameHttpHelper::onOutageOver.connect([this] { forgetFailures(); });
    configUpdates = SignalManager::onConfigUpdateFromServer.connect([this] { checkAndDoCleaup(); });
}

void DownloadManager::forgetFailures() {
    failedPaths.clear();
    pauses.clear();
}

void DownloadManager::downloadFileTakeURLFromPath(const std::string& path) {
    constexpr std::string_view facebook = "facebook/";
    if (path.starts_with(facebook))
        return addDownloadPath(path, socialGraphBaseURL + path.substr(facebook.size()), FACEBOOK_IMAGE_INFO);

    const auto* lookup = std::ranges::find_if(lookups, [&](const Lookup& row) { return path.starts_with(row.prefix); });
    if (lookup != std::end(lookups)) {
        std::string identifier = lookup->identifier == Lookup::PATH ? path : path.substr(lookup->prefix.size());
        if (lookup->identifier == Lookup::REST_WITHOUT_EXTENSION)
            identifier = Utils::removeFileExtension(identifier);
        if (identifier.empty())
            return;
        URLParams params;
        params.addParam(lookup->parameter, identifier);
        const std::string address = URLUtils::constructURL(AppConfig::Ins().rest_server_base_url, lookup->endpoint);
        return addDownloadPath(path, URLUtils::addParamsToURL(address, params), CDN_IMAGE_INFO);
    }

    const std::string server =
        path.starts_with("cdn_others/") ? AppConfig::Ins().cdn_base_url_v2 : defaultFileServerBaseURL;
    addDownloadPath(path, URLUtils::constructURL(server, path), IMAGE_FILE);
}

void DownloadManager::addDownloadPath(const std::string& path, const std::string& address, EDownloadRequestType type) {
    // A file that exists is only requested if it can't be loaded. If that file is already a new one, the server's copy
    // is damaged, too.
    if (arrivedPaths.contains(path) && files::exists(files::writablePath() + path))
        return;
    GrowingPause& pause = pauses[path];
    if (isAlreadyProcessing(path, type) || !pause.isOver())
        return;
    pause.beginLonger();
    downloadFile(path, address, type);
}

bool DownloadManager::isAlreadyProcessing(const std::string& path, EDownloadRequestType) const {
    return std::ranges::any_of(underProcessing, [&](const auto& request) { return request->localPath == path; });
}

void DownloadManager::downloadFile(const std::string& path, const std::string& address, EDownloadRequestType type) {
    // Part of the path may come from other players, so it can't be trusted.
    if (!ZvFileUtils::isPlainPath(path))
        return logForTesters("DownloadManager:: refused path : %s", path);
    if (failedPaths.contains(path))
        return logForTesters("DownloadManager:: Error already in failed path : %s", path);
    logForTesters("downloading file: %s", address);

    const auto request = engine::make<ZvHttpDownloadRequest>(EHttpRequestType::RAW, path);
    request->downloadType = type;
    request->setTag(path);
    request->setUrl(address);
    request->setMethod(ZvHttpDownloadRequest::GET);
    request->header.addHeaderField("User-Agent", userAgent);
    request->priority = ZvHttpDownloadRequest::downloadPriority;
    request->onRawResponse = [this](engine::HttpClient* client, engine::HttpResponse* response) {
        onHttpRequestCompleted(client, response);
    };
    GameHttpHelper::inst().submitRequest(request, false);
    addToUnderProcessingSet(request);
}

void DownloadManager::addToUnderProcessingSet(const engine::RefPtr<ZvHttpDownloadRequest>& request) {
    underProcessing.push_back(request);
}

void DownloadManager::removeFromUnderProcessingSet(const std::string& path, EDownloadRequestType type) {
    const auto found = std::ranges::find_if(underProcessing, [&](const auto& request) {
        return request->downloadType == type && request->localPath == path;
    });
    if (found != underProcessing.end())
        underProcessing.erase(found);
}

void DownloadManager::onHttpRequestCompleted(engine::HttpClient*, engine::HttpResponse* response) {
    if (!response)
        return;
    const auto& request = static_cast<const ZvHttpDownloadRequest&>(*response->request());
    removeFromUnderProcessingSet(request.localPath, request.downloadType);
    const std::string& path = request.tag();
    if (response->status() != 200) {
        logForTesters("downloading Error response!=200, code:%d,error: %s", std::to_string(response->status()),
                      response->error());
        const bool isAnswer = response->status() > 0 && response->status() < 500;
        if (isAnswer && !path.empty())
            failedPaths.insert(path);
        return;
    }
    logForTesters("downloading Success, 200 response");
    const std::string size = std::to_string(response->body().size());
    switch (request.downloadType) {
    case FACEBOOK_IMAGE_INFO:
        logForTesters("facebook image data info downloading complete: %s, buffer size = %d", request.url(), size);
        return onFacebookImageInfo(path, response->body());
    case CDN_IMAGE_INFO:
        logForTesters("cdn image info downloading complete: %s, buffer size = %d", request.url(), size);
        return onCDNImageInfo(path, response->body());
    default:
        saveFile(path, response->body());
    }
}

void DownloadManager::onFacebookImageInfo(const std::string& path, const std::string& body) {
    try {
        rapidjson::Document document;
        document.Parse(body);
        if (!document.HasMember("data") || !document["data"].HasMember("url"))
            return;
        const std::string address = document["data"]["url"].GetString();
        engine::log("facebook image data info downloading complete: finalImageURL = %s", address.c_str());
        downloadFile(path, address, IMAGE_FILE);
    } catch (const std::exception&) {
        engine::log("Error : facebook image data info: In catch");
    }
}

void DownloadManager::onCDNImageInfo(const std::string& path, const std::string& body) {
    if (body.empty())
        return;
    try {
        rapidjson::Document document;
        document.Parse(body);
        if (!document.HasMember("cdnURL") || !document["cdnURL"].IsString() ||
            document["cdnURL"].GetStringLength() == 0)
            return;
        const std::string address = document["cdnURL"].GetString();
        logForTesters("cdn image data info downloading complete: finalImageURL = %s", address);
        downloadFile(path, address, IMAGE_FILE);
    } catch (const std::exception&) {
        engine::log("DownloadManager: malformed CDN info for %s", path.c_str());
    }
}

void DownloadManager::saveFile(const std::string& path, const std::string& body) {
    if (body.find_first_not_of(" \t\r\n") == std::string::npos || isLoginPage(body))
        return;
    arrivedPaths.insert(path);
    const std::string fullPath = files::writablePath() + path;
    files::makeDirectory(Utils::getDirectoryPathFromFilePath(fullPath));
    if (!files::writeUnsynced(fullPath, body))
        return engine::log("fopen failed");
    pauses.erase(path);
    // Don't let the game wait for the disk. But sync the picture soon, so that a power cut hardly ever damages it.
    engine::transfers().process([fullPath] { files::syncFile(fullPath); });
}

void DownloadManager::checkAndDoCleaup() {
    checkAndDoCleaup(DOWNLOADMANAGER_CLEANUP_TIME, {"facebook/", "cdn_others/shop_v2_images/"}, 10 * secondsPerDay);
    checkAndDoCleaup(DOWNLOADMANAGER_CDNPIC_CLEANUP_TIME, {"qorin_profilepic_cdn/", "cdn/"}, 3 * secondsPerDay);
    checkAndDoCleaup(DOWNLOADMANAGER_COLLV2_IMAGES_CLEANUP_TIME, {"cdn_others/collectablev2/"}, 20 * secondsPerDay);
}

void DownloadManager::checkAndDoCleaup(const char* preferenceKey, const std::vector<std::string>& directories,
                                       int64_t periodSecs) {
    const int64_t last = GameClock::getMoment(preferenceKey);
    // The first call only stores the current time, from which the period until the first cleanup is counted.
    if (last == -1)
        return GameClock::setMomentToNow(preferenceKey);

    // The server can set a time to force one cleanup on all devices that haven't had one since then.
    const int64_t forced = AppConfig::Ins().asset_cleanup_force_time;
    const bool isForced = GameClock::isServerTimeKnown() && forced > 0 && GameClock::isOver(forced) && last < forced;
    if (GameClock::secondsSince(last) <= periodSecs && !isForced)
        return;
    for (const std::string& name : directories) {
        const std::string directory = files::writablePath() + name;
        const bool removed = files::removeDirectory(directory);
        engine::log("DownloadManager: doing cleanup: %s : removeDirectory returned: %s", directory.c_str(),
                    removed ? "true" : "false");
    }
    GameClock::setMomentToNow(preferenceKey);
}
