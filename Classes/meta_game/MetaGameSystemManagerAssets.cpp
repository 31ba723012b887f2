/*
 * Supplies the event's picture paths and texts, and decides whether its tile can appear on the
 * dashboard. The path and text getters all read a string of `config` through textWhileOn(), so
 * they turn empty together when sanityCheck() fails. The tile depends on two separate checks:
 * isTileReadyButForTrophy() covers everything except the trophy's picture, and
 * doesTrophyFileExists() covers that picture. shouldShowTileOnDashboard() needs both to hold,
 * while getAwaitedTrophyImage() needs the first to hold and the second to fail.
 */
#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/content/CDNCentralConfigAssetDownloadHelper.h"
#include "app_core/content/DownloadManager.h"
#include "engine/files/Files.h"

// `text` is a pointer to a member, so one check serves every getter. For example, getEventTitle()
// passes &MetaGameSystemConfig::eventTitle and gets a copy of config->eventTitle, or "" while no
// event is running. `config` is dereferenced without a null check of its own, so this relies on
// sanityCheck() being false when it's null.
std::string MetaGameSystemManager::textWhileOn(std::string MetaGameSystemConfig::* text) const {
    return sanityCheck() ? (*config).*text : "";
}

std::string MetaGameSystemManager::getTileImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::tileImagePath);
}

std::string MetaGameSystemManager::getTrophyPointIconImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::trophyPointsIconImagePath);
}

std::string MetaGameSystemManager::getKeyIconImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::keyIconImagePath);
}

std::string MetaGameSystemManager::getCardBgImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::cardBgImagePath);
}

std::string MetaGameSystemManager::getBuyInBgAImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::buyInBgAImagePath);
}

std::string MetaGameSystemManager::getBuyInBgBImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::buyInBgBImagePath);
}

std::string MetaGameSystemManager::getPodiumImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::podiumImagePath);
}

std::string MetaGameSystemManager::getTrophyGlowImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::trophyGlowImagePath);
}

std::string MetaGameSystemManager::getMainHolderImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::mainHolderImagePath);
}

std::string MetaGameSystemManager::getKeyHolderImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::keyHolderImagePath);
}

std::string MetaGameSystemManager::getCloseBtnImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::closeBtnImagePath);
}

std::string MetaGameSystemManager::getMainHolderBlurrImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::mainHolderBlurrImagePath);
}

std::string MetaGameSystemManager::getGameNameImagePath() const {
    return textWhileOn(&MetaGameSystemConfig::gameNameImagePath);
}

std::string MetaGameSystemManager::getEventTitle() const {
    return textWhileOn(&MetaGameSystemConfig::eventTitle);
}

std::string MetaGameSystemManager::getEventSubTitle() const {
    return textWhileOn(&MetaGameSystemConfig::eventSubTitle);
}

std::string MetaGameSystemManager::getTrophyPointsSingularLabel() const {
    return textWhileOn(&MetaGameSystemConfig::trophyPointsSingularLabel);
}

std::string MetaGameSystemManager::getTrophyPointsPluralLabel() const {
    return textWhileOn(&MetaGameSystemConfig::trophyPointsPluralLabel);
}

std::string MetaGameSystemManager::getActiveMiniGameName() const {
    return textWhileOn(&MetaGameSystemConfig::activeMiniGameName);
}

bool MetaGameSystemManager::isTileReadyButForTrophy() const {
    // sanityCheck() has to stay first, because the later conditions dereference `config`.
    return sanityCheck() && config->getActiveMiniGameConfig() &&
           UserCollectableManagerV2::getInstance().getCollectableById(config->collectableID) &&
           CDNCentralConfigAssetDownloadHelper::getInstance().isBasePackageAssetDownloaded(
               ECDNConfigType::META_GAME_SYSTEM_CONFIG);
}

bool MetaGameSystemManager::shouldShowTileOnDashboard() const {
    // This comes before the tile's other conditions are tested, so the picture is requested even
    // while the base package is still missing. The result below reflects the files present now, so
    // a later call has to pick up the finished download.
    if (sanityCheck())
        downloadTrophyImage();
    return isTileReadyButForTrophy() && doesTrophyFileExists();
}

std::string MetaGameSystemManager::getAwaitedTrophyImage() const {
    // This is the same path that downloadTrophyImage() hands to the DownloadManager. Nothing is
    // requested here.
    return isTileReadyButForTrophy() && !doesTrophyFileExists()
               ? AssetPathHelper::getPathForCollectableV2Main(config->collectableID)
               : "";
}

bool MetaGameSystemManager::doesTrophyFileExists() const {
    // Needs a configuration but no running event. False can also mean that `config` is null, so
    // code that acts on a missing picture must check `config` itself.
    return config && engine::files::exists(AssetPathHelper::getPathForCollectableV2Main(config->collectableID));
}

void MetaGameSystemManager::downloadTrophyImage() const {
    // The file check skips the request once the picture is on the device.
    if (config && !doesTrophyFileExists() && config->allConditionsSatisfied())
        DownloadManager::getinstance().downloadFileTakeURLFromPath(
            AssetPathHelper::getPathForCollectableV2Main(config->collectableID));
}
