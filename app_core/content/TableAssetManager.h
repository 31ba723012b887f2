#pragma once

#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"

// Fetches the backgrounds of this edition's tables, and picks one that is there. Main thread only.
class TableAssetManager {
public:
    static TableAssetManager& getInstance();

    void initializeAssetDownload();

    // Steps through the pictures with the seed; empty while there is none. The edition decides about the game.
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
