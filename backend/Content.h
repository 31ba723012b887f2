#pragma once

#include "backend/Clock.h"
#include "backend/Endpoint.h"
#include "engine/core/JsonFwd.h"

#include <functional>
#include <optional>

namespace backend {

// What the content network publishes, made from a folder at each request, so that a change is there at once:
//   configs/<type>/*.json  enciphered, in the type's package; the central package names all types that have a folder
//   features/<NAME>.json   a feature's configuration
//   files/...              files, and folders as packages
// JSON texts are published by the rules of backend/content/README.md.
class Content {
public:
    // The address is the backend's own, asked on any thread.
    Content(const std::string& directory, std::function<std::string()> ownAddress);

    // Before the backend starts: the app's edition, and the turn that all lists are in (from 1; 0 follows the date).
    void setEdition(int32_t number) { edition = number; }
    void setTurn(int32_t number) { turn = number; }
    int32_t runningEdition() const { return edition; }

    Clock& clock() { return time; }
    const Clock& clock() const { return time; }

    // Behind "/content/". Packages have their ".version" beside them.
    std::optional<Reply> serve(const std::string& path) const;
    // Nothing for a file that is missing or damaged; the log names the damaged line.
    std::optional<std::string> json(const std::string& path) const;
    // Whether files/ has it.
    bool hasFile(const std::string& path) const;

private:
    // By name, as they lie in a package.
    using Package = std::map<std::string, std::string>;

    // The text as it is written.
    std::optional<rapidjson::Document> read(const std::string& path) const;
    // With what the blocks add.
    std::optional<rapidjson::Document> readJoined(const std::string& path) const;
    int64_t writtenTime() const;
    // What lies below files/; nothing for a damaged JSON text.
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
