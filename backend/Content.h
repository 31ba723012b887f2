#pragma once

#include "backend/Clock.h"
#include "backend/Endpoint.h"
#include "engine/core/JsonFwd.h"

#include <functional>
#include <optional>

namespace backend {

// The files of the content network. They are read from a folder for each request, so changes take effect immediately:
//   configs/<type>/*.json  one encrypted package per type; the central package lists all types that have a folder
//   features/<NAME>.json   a feature's configuration
//   files/...              files, and folders as packages
// JSON texts are published by the rules of backend/content/README.md.
class Content {
public:
    // ownAddress returns the backend's address, which replaces "{backend}" in the published texts. It's called on any
    // thread.
    Content(const std::string& directory, std::function<std::string()> ownAddress);

    // Call both before the backend starts. The edition must be that of the app. Some events and offers take turns, and
    // normally the date decides whose turn it is. After setTurn(2), it's always the turn of the second one. setTurn(0)
    // follows the date again.
    void setEdition(int32_t number) { edition = number; }
    void setTurn(int32_t number) { turn = number; }
    int32_t runningEdition() const { return edition; }

    Clock& clock() { return time; }
    const Clock& clock() const { return time; }

    // Returns the file for a path below "/content/". NAME.zip is the folder NAME as a package, and NAME.version is the
    // package's version.
    std::optional<Reply> serve(const std::string& path) const;
    // Returns nothing if the file is missing or damaged. The log names the damaged line.
    std::optional<std::string> json(const std::string& path) const;
    // Returns whether files/ has this file.
    bool hasFile(const std::string& path) const;

private:
    // A package's files: their contents by name.
    using Package = std::map<std::string, std::string>;

    // Parses the file as it's written, without adding other files to it.
    std::optional<rapidjson::Document> read(const std::string& path) const;
    // Parses the file and joins it with the files that add to it, NAME+BLOCK.json.
    std::optional<rapidjson::Document> readJoined(const std::string& path) const;
    int64_t writtenTime() const;
    // Returns a file from files/, or nothing if it's a damaged JSON text.
    std::optional<std::string> file(const std::string& path) const;
    std::optional<Package> package(const std::string& path) const;
    Package configPackage(const std::string& type) const;
    Package centralPackage() const;
    Package folderPackage(const std::string& folder) const;

    std::string root;
    std::function<std::string()> address;
    int32_t edition = 6;
    int32_t turn = 0;
    Clock time;
};

} // namespace backend
