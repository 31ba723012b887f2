#include "Classes/ui/popups/GenericRewardPopupWithTiles.h"

#include "app_core/events/SignalManager.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvContainer.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* otherCollectables = "collectable_tile_csb_path";
constexpr const char* missingPicture = "csd_resources/ui/common/album_lock_photo.png";
// Position of the middle of the tiles, relative to "reward_container_parent" in the scene files.
constexpr engine::Vec2 containerPlace{-520, -304};

} // namespace

engine::RefPtr<GenericRewardPopupWithTiles> GenericRewardPopupWithTiles::show(
    EPopupType type, const std::string& csbPath, const std::map<int, std::string>& currencyTiles,
    const std::map<std::string, std::string>& collectableTiles, const Prizes& prizes, ETileAlignment alignment) {
    const auto popup = engine::make<GenericRewardPopupWithTiles>();
    if (!popup->init(type, csbPath, currencyTiles, collectableTiles, prizes, alignment))
        return nullptr;
    if (PopupManager* manager = PopupManager::getInstance())
        manager->addPopup(popup);
    return popup;
}

bool GenericRewardPopupWithTiles::init(EPopupType popupType, const std::string& path,
                                       const std::map<int, std::string>& tilesOfCurrencies,
                                       const std::map<std::string, std::string>& tilesOfCollectables,
                                       const Prizes& wonPrizes, ETileAlignment tileAlignment) {
    type = popupType;
    csbPath = path;
    currencyTiles = tilesOfCurrencies;
    collectableTiles = tilesOfCollectables;
    prizes = wonPrizes;
    alignment = tileAlignment;
    if (!SlideInPopup::init())
        return false;
    // Don't close the popup when the player taps next to it. They have to use the button.
    closeOnBackgroundTouch = false;
    closeOnBack = false;
    return true;
}

void GenericRewardPopupWithTiles::extractElementsFromCSB() {
    containerParent = ZvUI::findNodeWithName(bgNode, "reward_container_parent", false);
    collectButton = attachButton("collect_btn");
    ZvUI::runParticleNodeFromTimeLine(bgNode, csbPath, "confettie");
}

std::string GenericRewardPopupWithTiles::getCollectableTileCSB(const GenericPrize& prize) const {
    for (const std::string& key : {prize.prizeIDString, std::string(otherCollectables)})
        if (const auto tile = collectableTiles.find(key); tile != collectableTiles.end())
            return tile->second;
    return "";
}

void GenericRewardPopupWithTiles::refreshTiles() {
    if (tileContainer)
        tileContainer->removeFromParent();
    tileContainer = ZvContainer::create();
    for (const auto& prize : prizes)
        if (const auto tile = prize ? createTile(*prize) : nullptr)
            tileContainer->addChild(tile);
    if (alignment == ETileAlignment::ALIGN_HORIZONTAL)
        tileContainer->alignItemsHorizontallyWithPadding(tilePadding);
    else
        tileContainer->alignItemsVerticallyWithPadding(tilePadding);
    tileContainer->setName("reward_container");
    if (containerParent)
        containerParent->addChild(tileContainer);
    if (moveContainer)
        tileContainer->setPosition(containerPlace);
    ZvUI::translateAndFit(this);
}

// Creates the tile for a prize. Returns null if there is none for this kind of prize, which is granted anyway.
engine::RefPtr<engine::Node> GenericRewardPopupWithTiles::createTile(const GenericPrize& prize) const {
    std::string path;
    if (prize.type == GenericPrize::EType::CURRENCY) {
        if (const auto known = currencyTiles.find(prize.prizeID); known != currencyTiles.end())
            path = known->second;
    } else if (prize.type == GenericPrize::EType::COLLECTABLE) {
        path = getCollectableTileCSB(prize);
    }
    const auto tile = !path.empty() && engine::files::exists(path) ? ZvUI::createNodeFromTessel(path) : nullptr;
    if (!tile)
        return nullptr;

    engine::Node* bg = tile->child("bg");
    tile->setSize(bg ? bg->size() : engine::Size{});
    engine::Node* picture = bg ? bg->child("parent_image") : nullptr;
    if (picture && prize.type == GenericPrize::EType::CURRENCY) {
        if (auto* label = dynamic_cast<engine::Text*>(picture->child("amount_label")))
            label->setString(
                shortAmount(prize.amount) + " " +
                translated(ECurrency_toVisibleText(static_cast<ECurrency>(prize.prizeID), false, prize.amount > 1)));
    } else if (picture) {
        engine::Node* moving = picture->child("anim_node");
        auto* sprite = moving ? dynamic_cast<engine::Sprite*>(moving->child("currency_image_sprite")) : nullptr;
        if (const auto image = collectableImages.find(prize.prizeIDString); sprite && image != collectableImages.end())
            ZvUI::replaceTesselSpriteWithZvSprite(sprite, image->second, missingPicture);
    }
    ZvUI::runRepeatOrNonRepeatAnim(tile, path, true, true, "enter_anim", "repeat");
    return tile;
}

void GenericRewardPopupWithTiles::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::ENDED && sender && sender == collectButton && slidIn && !markedToClose()) {
        if (const auto callback = claimCallback)
            callback(this);
        else
            grantPrizes();
        SignalManager::onGenericRewardPopupClaim(static_cast<int64_t>(type));
        slideOut();
    }
    SlideInPopup::click(sender, phase);
}

void GenericRewardPopupWithTiles::grantPrizes() const {
    GenericPrizeClaimHelper::claimPrizeMultiple(prizes, ECurrencySource::UNKOWN);
}

void GenericRewardPopupWithTiles::dropCallbacks() {
    SlideInPopup::dropCallbacks();
    claimCallback = nullptr;
}
