#pragma once

#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"

// Downloads the table backgrounds of this edition, and picks one of those on the device. Main thread only.
class TableAssetManager {
public:
    static TableAssetManager& getInstance();

    void initializeAssetDownload();

    // Returns one of the downloaded pictures, depending on the seed, or an empty path if there is none. The other
    // arguments are ignored.
    std::string getRandomTableImagePath(EGameId game, EGameVariation variation, int64_t minBuyIn, int64_t maxBuyIn,
                                        int seed) const;

    // Pictures are numbered from 1.
    std::string getFileNameWithoutExtension(EGameId game, int number) const;
    std::string getFileName(EGameId game, int number) const;
    std::string getUniqueDownloadID(EGameId game, int number) const;
    std::string getLocalStoraDirectoryPath(EGameId game, int number) const;
    std::string getLocalStoraFilePath(EGameId game, int number) const;
    std::string getZIPURL(EGameId game, int number) const;
    std::string getVersionFileURL(EGameId game, int number) const;
};
