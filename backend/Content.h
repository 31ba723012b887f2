#pragma once

#include "backend/Endpoint.h"

#include <optional>

namespace backend {

// What the content network publishes, made from a folder at each request, so that a change is there at once:
//   configs/<type>/*.json  enciphered, in the type's package; the central package names all types that have a folder
//   features/<NAME>.json   a feature's configuration
//   files/...              as they are, and folders as packages
class Content {
public:
    explicit Content(const std::string& directory);

    // Behind "/content/". Packages have their ".version" beside them.
    std::optional<Reply> serve(const std::string& path) const;
    // Nothing for a file that is missing or damaged; the log names the damaged line.
    std::optional<std::string> json(const std::string& path) const;
    // Whether files/ has it.
    bool hasFile(const std::string& path) const;

private:
    // By name, as they lie in a package.
    using Package = std::map<std::string, std::string>;

    std::optional<Package> package(const std::string& path) const;
    Package configPackage(const std::string& type) const;
    Package centralPackage() const;
    Package folderPackage(const std::string& folder) const;

    std::string root;
};

} // namespace backend
