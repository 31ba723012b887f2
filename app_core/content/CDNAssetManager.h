#pragma once

#include <string>

// Lets the content network replace the menu's particles, the back of the cards and the spin wheel. Main thread only.
class CDNAssetManager {
public:
    static CDNAssetManager& getInstance();

    // Once for each start, when loading ends.
    void initializeAssetDownloadQueue();
    void addTaskForPathSuffix(const std::string& packageName);

    // The downloaded copy of a packaged file when there is one, else the path itself.
    std::string replacePathWithDownloadedPath(const std::string& packagedPath) const;

    std::string getCDNURLPrefix() const;
    std::string getZIPURL(const std::string& packageName) const;
    std::string getVersionURL(const std::string& packageName) const;
    // The same for all: each package holds a folder of its own name.
    std::string getLocalStoragePath(const std::string& packageName) const;
};
