#pragma once

#include <string>

// Downloads replacements for the menu's particles, the back of the cards and the spin wheel from the CDN. Main thread
// only.
class CDNAssetManager {
public:
    static CDNAssetManager& getInstance();

    // Starts the downloads of all replacements. Called once per start, after loading.
    void initializeAssetDownloadQueue();
    void addTaskForPathSuffix(const std::string& packageName);

    // Returns the path of the downloaded replacement if there is one, otherwise packagedPath.
    std::string replacePathWithDownloadedPath(const std::string& packagedPath) const;

    std::string getCDNURLPrefix() const;
    std::string getZIPURL(const std::string& packageName) const;
    std::string getVersionURL(const std::string& packageName) const;
    // Returns the same folder for all packages. Each package contains a subfolder with its own name.
    std::string getLocalStoragePath(const std::string& packageName) const;
};
