/*
 * Turns a request path into a reply: serve() looks for a file first and for a package second. A
 * JSON text is parsed, joined with its additions and passed through ContentRules before it goes
 * out alone or in a package. A package is a map of names to finished contents, from which zip()
 * makes the archive and hashOf() the version. Since the rules have run by then, a version can
 * change with the time although no file was edited. The rules need the clock, and the clock reads
 * its start time through this class.
 */
#include "backend/Content.h"

#include "app_core/settings/ProtectedSettings.h"
#include "app_core/text/EncryptionUtils.h"
#include "app_core/text/JsonText.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "backend/ContentRules.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

#include <fmt/format.h>
#include <zip.h>

namespace files = engine::files;

namespace backend {

namespace {

constexpr std::string_view packageEnd = ".zip";
constexpr std::string_view versionEnd = ".version";
constexpr std::string_view jsonEnd = ".json";
// NAME+BLOCK.json is a block that is added to the content of NAME.json.
constexpr char blockSign = '+';

// Additions aren't published on their own. Only the file name is checked, so a plus sign in a
// folder's name doesn't matter.
bool isAddition(const std::string& path) {
    return path.ends_with(jsonEnd) && Utils::getFileNameFromPath(path).find(blockSign) != std::string::npos;
}

std::string encipher(const std::string& text) {
    return EncryptionUtils::getCipheredValue(text, ProtectedSettings::get("file_key"), "");
}

// Returns the package's version. It's an FNV-1a hash, so that it's still the same after a restart.
std::string hashOf(const std::map<std::string, std::string>& package) {
    uint64_t hash = 0xcbf29ce484222325;
    const auto add = [&hash](const std::string& text) {
        for (const char c : text)
            hash = (hash ^ static_cast<uint8_t>(c)) * 0x100000001b3;
        // Marks the end of each text. Without it, the name "ab" with the content "c" would feed
        // the same bytes as "a" with "bc".
        hash = (hash ^ 0xff) * 0x100000001b3;
    };
    for (const auto& [name, content] : package) {
        add(name);
        add(content);
    }
    return fmt::format("{:016x}", hash);
}

std::string zip(const std::map<std::string, std::string>& package) {
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    // Closing the archive writes to the buffer and releases it. This adds a reference, so that the buffer can be read
    // after that.
    zip_source_keep(target);
    zip_t* archive = zip_open_from_source(target, ZIP_TRUNCATE, nullptr);
    // The archive neither copies nor frees the contents. It reads them in zip_close(), so the
    // package must stay unchanged until then.
    for (const auto& [name, content] : package)
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, content.data(), content.size(), 0),
                     ZIP_FL_ENC_UTF_8);
    zip_close(archive);

    zip_stat_t info;
    zip_source_stat(target, &info);
    std::string bytes(info.size, '\0');
    zip_source_open(target);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
    zip_source_free(target);
    return bytes;
}

} // namespace

// The clock's function keeps a pointer to this object, so the object must stay where it was
// constructed.
Content::Content(const std::string& directory, std::function<std::string()> ownAddress)
    : root(directory + "/"), address(std::move(ownAddress)), time([this] { return writtenTime(); }) {}

std::optional<Reply> Content::serve(const std::string& path) const {
    const auto reply = [](std::string body) { return Reply{200, std::move(body), "application/octet-stream", {}}; };
    // An existing file wins over a package, even if its own name ends in ".zip". If it's a damaged
    // JSON text, no package is tried instead.
    if (hasFile(path)) {
        std::optional<std::string> text = file(path);
        return text ? std::optional(reply(std::move(*text))) : std::nullopt;
    }
    // For example, "maps/city.zip" returns the folder "maps/city" as an archive, and
    // "maps/city.version" returns its 16 hexadecimal digits.
    for (const std::string_view end : {packageEnd, versionEnd}) {
        if (!path.ends_with(end))
            continue;
        if (const auto found = package(path.substr(0, path.size() - end.size())))
            return reply(end == packageEnd ? zip(*found) : hashOf(*found));
    }
    return std::nullopt;
}

std::optional<std::string> Content::json(const std::string& path) const {
    std::optional<rapidjson::Document> document = readJoined(path);
    if (!document)
        return std::nullopt;
    try {
        // The rules are set up anew for each text, so that they use the current time, turn and
        // address. If they throw, the whole text is dropped, since it may be only partly
        // converted.
        ContentRules{time.now(), edition, turn, address()}.apply(*document);
        return toJsonText(*document);
    } catch (const std::logic_error&) {
        engine::log("%s%s: \"turns\" needs integers in \"days\" and \"pause\", and an array in \"list\"", root.c_str(),
                    path.c_str());
        return std::nullopt;
    }
}

std::optional<rapidjson::Document> Content::read(const std::string& path) const {
    // A path that isn't plain is treated like an empty file: it returns nothing, without a
    // warning.
    const std::string text = ZvFileUtils::isPlainPath(path) ? files::readText(root + path) : "";
    if (text.empty())
        return std::nullopt;
    rapidjson::Document document;
    // Use full precision, so that numbers are published as they're written.
    constexpr unsigned flags = rapidjson::kParseDefaultFlags | rapidjson::kParseFullPrecisionFlag;
    if (!document.Parse<flags>(text).HasParseError())
        return document;
    const auto line =
        1 + std::count(text.begin(), text.begin() + static_cast<ptrdiff_t>(document.GetErrorOffset()), '\n');
    engine::warn("%s%s:%ld: %s", root.c_str(), path.c_str(), line,
                 rapidjson::GetParseError_En(document.GetParseError()));
    return std::nullopt;
}

std::optional<rapidjson::Document> Content::readJoined(const std::string& path) const {
    std::optional<rapidjson::Document> document = read(path);
    if (!document)
        return std::nullopt;
    // The sign is part of the prefix, so "shop+sale.json" is added to "shop.json", but
    // "shop2+sale.json" isn't.
    const std::string start = Utils::removeFileExtension(Utils::getFileNameFromPath(path)) + blockSign;
    const std::string folder = Utils::getDirectoryPathFromFilePath(path);
    for (const std::string& name : files::list(root + folder)) {
        if (!name.starts_with(start) || !name.ends_with(jsonEnd))
            continue;
        // A damaged block is skipped, and the rest is still published. If two blocks set the same
        // plain value, the one listed first wins, because join() keeps what is already there.
        if (const auto more = read(folder.empty() ? name : folder + "/" + name))
            ContentRules::join(*document, *more);
    }
    return document;
}

int64_t Content::writtenTime() const {
    // This must not call json(), which asks the clock for the time and would end up here again
    // without end. So placeholders aren't converted here, and a time that isn't written as an
    // integer counts as 0.
    const auto settings = readJoined("appconfig.json");
    if (!settings || !settings->IsObject())
        return 0;
    const auto found = settings->FindMember("server_unix_timestamp");
    return found != settings->MemberEnd() && found->value.IsInt64() ? found->value.GetInt64() : 0;
}

std::optional<std::string> Content::file(const std::string& path) const {
    if (path.ends_with(jsonEnd))
        return json("files/" + path);
    return files::readText(root + "files/" + path);
}

bool Content::hasFile(const std::string& path) const {
    const std::string place = root + "files/" + path;
    return ZvFileUtils::isPlainPath(path) && !isAddition(path) && files::exists(place) && !files::isDirectory(place);
}

std::optional<Content::Package> Content::package(const std::string& path) const {
    if (!ZvFileUtils::isPlainPath(path))
        return std::nullopt;
    const std::string type = Utils::getFileNameFromPath(path);
    // The rest of the name is ignored: every path that starts like this gets the same package.
    if (path.starts_with("cdn_configs/central_config/central_config_"))
        return centralPackage();
    // The type appears twice, as in "cdn_configs/shop/shop" for the folder configs/shop. Such a
    // folder wins over one with the same path in files/.
    if (path == "cdn_configs/" + type + "/" + type && files::isDirectory(root + "configs/" + type))
        return configPackage(type);
    if (files::isDirectory(root + "files/" + path))
        return folderPackage(path);
    return std::nullopt;
}

Content::Package Content::configPackage(const std::string& type) const {
    Package package;
    for (const std::string& name : files::list(root + "configs/" + type)) {
        const std::string path = "configs/" + type + "/" + name;
        // Additions are skipped because json() has already joined them with their main file. A
        // damaged file is left out, and the others are still packed.
        if (const auto text = isAddition(path) ? std::nullopt : json(path))
            package[name + ".encrypted"] = encipher(*text);
    }
    return package;
}

Content::Package Content::centralPackage() const {
    std::string types;
    for (const std::string& type : files::list(root + "configs")) {
        // Adds an entry such as "shop":"shop/shop.zip", which is the end of the path under which
        // package() finds that type.
        if (files::isDirectory(root + "configs/" + type))
            types += fmt::format("{}\"{}\":\"{}/{}.zip\"", types.empty() ? "" : ",", type, type, type);
    }
    return {{"central_config.json.encrypted", encipher("{\"configURLMap\":{" + types + "}}")}};
}

Content::Package Content::folderPackage(const std::string& folder) const {
    Package package;
    for (const std::string& name : files::list(root + "files/" + folder, true)) {
        const std::string path = folder + "/" + name;
        // hasFile() filters out folders and additions, and file() returns nothing for a damaged
        // JSON text, so the package is made without them.
        if (auto text = hasFile(path) ? file(path) : std::nullopt)
            package[name] = std::move(*text);
    }
    return package;
}

} // namespace backend
