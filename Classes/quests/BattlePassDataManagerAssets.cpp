/*
 * Supplies the season's texts and picture paths and hands some of them on to other parts of the
 * app. Texts depend on the configuration alone, while pictures of tiles and screens also need
 * isCorrectAssetAvailable, which records whether a proof file of the package was found on disk.
 * refreshAssets() renews that flag first and then passes on the paths that depend on it. Where the
 * season, tier or level is missing, the getters answer with an empty string.
 */
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/BattlePassMileStone.h"
#include "Classes/quests/BattlePassTileSpec.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameSpecificUserPrefences.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/files/Files.h"

// The look of the season: texts from its configuration, pictures from its package.

namespace {

constexpr int64_t xpForSeasonPicture = 120;

} // namespace

// Null passes through each step: without a season there is no milestone, and without a milestone
// no tile. Callers have to check the result.
std::shared_ptr<BattlePassTileSpec> BattlePassDataManager::getTile(int tier, int level) const {
    const auto config = getConfig();
    const auto mileStone = config ? config->getBattlePassMileStone(tier) : nullptr;
    return mileStone ? mileStone->getTileSpec(level) : nullptr;
}

// Works without the downloaded package, because the text is part of the configuration.
std::string BattlePassDataManager::getTileText(int tier, int level) const {
    const auto tile = getTile(tier, level);
    return tile ? tile->titleText : "";
}

// Tests the flag before looking for the tile, so that no caller gets the path of a picture that
// isn't on disk yet.
std::string BattlePassDataManager::getTileBackgroundImagePath(int tier, int level) const {
    const auto tile = isCorrectAssetAvailable ? getTile(tier, level) : nullptr;
    return tile ? tile->backgroundImagePath : "";
}

std::string BattlePassDataManager::getTileRewardImagePath(int tier, int level) const {
    const auto tile = isCorrectAssetAvailable ? getTile(tier, level) : nullptr;
    return tile ? tile->rewardImagePath : "";
}

// `path` selects the field of the configuration to read, so the check for season and package is
// written once for the getters below. The config is dereferenced first because shared_ptr has no
// ->* operator.
std::string BattlePassDataManager::packaged(std::string BattlePassConfig::* path) const {
    const auto config = getConfig();
    return config && isCorrectAssetAvailable ? (*config).*path : "";
}

std::string BattlePassDataManager::getBppIconImagePath() const {
    return packaged(&BattlePassConfig::bppIconImagePath);
}

std::string BattlePassDataManager::getBppRewardIconImagePath() const {
    return packaged(&BattlePassConfig::bppRewardIconImagePath);
}

std::string BattlePassDataManager::getBattlePassBackgroundImagePath() const {
    return packaged(&BattlePassConfig::backgroundImagePath);
}

std::string BattlePassDataManager::getBattlePassBackgroundTopBarImagePath() const {
    return packaged(&BattlePassConfig::backgroundTopBarImagePath);
}

std::string BattlePassDataManager::getBattlePassBackgroundSideBarImagePath() const {
    return packaged(&BattlePassConfig::backgroundSideBarImagePath);
}

std::string BattlePassDataManager::getMainMenuButtonImagePath() const {
    return packaged(&BattlePassConfig::mainMenuButtonImagePath);
}

std::string BattlePassDataManager::getParticleFilePathForMainPopup() const {
    return packaged(&BattlePassConfig::particleFilePath);
}

std::string BattlePassDataManager::getBattlePassSeasonLoadingLayerImagePath() const {
    const auto config = getConfig();
    return config ? config->loadingLayerImagePath : "";
}

// The flag has to be renewed first, since the other three steps read it. While the package is
// missing, they pass on empty paths.
void BattlePassDataManager::refreshAssets() {
    setIsCorrectAssetAvailable();
    storeLoadingLayerImagePathInPreferences();
    AssetPathHelper::setBPPSingleCurrencyCDNPath(getBppIconImagePath());
    AssetPathHelper::setBPPRewardIconCDNPath(getBppRewardIconImagePath());
}

// Checks whether this season's package is downloaded. Looks for a file that only this package has, since the package of
// an earlier season may still be there.
void BattlePassDataManager::setIsCorrectAssetAvailable() {
    if (!sanityCheck())
        return;
    // An empty name must not count as proof: the path would then be the folder itself, which may
    // exist without the right files.
    const std::string proof = season->getFileNameForAssetIntegrityVerification();
    isCorrectAssetAvailable =
        !proof.empty() && engine::files::exists(season->getAssetsLocalStoragePath() + "/" + proof);
}

// Writes an empty path while the package is missing, which replaces a path stored earlier.
void BattlePassDataManager::storeLoadingLayerImagePathInPreferences() {
    if (sanityCheck())
        GameSpecificUserPrefences::setBattlePassSeasonBasedLoadingLayerImagePath(
            isCorrectAssetAvailable ? season->loadingLayerImagePath : "");
}

// The bound is inclusive: 120 XP qualifies, 119 doesn't.
bool BattlePassDataManager::qualifiesForDynamicLoadingScreens() const {
    return AppConfig::Ins().battlepass_feature_enabled &&
           UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP) >= xpForSeasonPicture;
}
