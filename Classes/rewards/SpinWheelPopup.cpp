#include "Classes/rewards/SpinWheelPopup.h"

#include "Classes/platform/FirebaseHelper.h"
#include "Classes/rewards/PendingChips.h"
#include "Classes/rewards/SpinWheelParts.h"
#include "Classes/rewards/SpinWheelWidget.h"
#include "Classes/ui/popups/GenericRewardPopupWithTiles.h"
#include "Classes/world_tour/FameSystemController.h"
#include "app_core/content/CDNAssetManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr const char* sceneFile = "csd_resources/SpinWheelPopup.csb";

// The chips of each slice, in the order of the texts on the wheel.
constexpr int64_t usualChips[] = {5'000, 100'000, 25'000, 5'000, 50'000, 10'000, 75'000, 10'000, 50'000, 25'000};
constexpr int64_t teenPattiChips[] = {1'000, 2'000, 3'000, 1'000, 2'000, 3'000, 2'000, 1'000, 2'000, 50'000};

constexpr int64_t spinCost = 1;
constexpr int64_t xpForASpin = 2;
constexpr float wheelTilt = 15;
constexpr auto fameBenefit = FameSystemController::ECurrencyLevelBenefits::EXTRA_PERCENT_SPIN_WHEEL;

UserCurrencyManager& wallet() {
    return UserCurrencyManager::getInstance();
}

} // namespace

engine::RefPtr<SpinWheelPopup> SpinWheelPopup::show() {
    const auto popup = create();
    if (popup && PopupManager::getInstance())
        PopupManager::getInstance()->addPopup(popup);
    return popup;
}

engine::RefPtr<SpinWheelPopup> SpinWheelPopup::create() {
    return engine::makeAndInit<SpinWheelPopup>();
}

int64_t SpinWheelPopup::getAmountForIndex(int slice) {
    const auto& chips = isTeenPattiEdition() ? teenPattiChips : usualChips;
    return slice >= 0 && slice < static_cast<int>(std::size(chips)) ? chips[slice] : 0;
}

bool SpinWheelPopup::init() {
    fameExtraPercent = FameSystemController::getInstance().getExtraPercentForFameLevel(fameBenefit);
    hasBackground = false;
    if (!initWithBG("csd_resources/ui/popup/background_full.jpg", false, ""))
        return false;
    setBGLayerOpacity(255);
    rootNode = ZvUI::createNodeFromTessel(sceneFile);
    engine::Node* bg = ZvUI::findNodeWithName(rootNode, "bg", false);
    if (!bg)
        return false;
    rootNode->setNormalizedPosition({0, 0});
    addChild(rootNode);
    bg->setPositionX(AppConfig::Ins().screenSize.width / 2);
    ZvUI::runRepeatOrNonRepeatAnim(rootNode, sceneFile, false, true, "", "animation0");

    spinButton = ZvUI::findAndAttachTesselButton(bg, "button_spin", [this](engine::Widget*) { spin(); }, 0);
    closeButton = ZvUI::findAndAttachTesselButton(
        bg, "close_button", [this](engine::Widget* sender) { click(sender, engine::ETouchPhase::ENDED); });
    if (fameExtraPercent != 0)
        FameSystemController::getInstance().updateFameBonusHolder(
            ZvUI::findNodeWithName(rootNode, "FileNode_fame_bonus_holder"), fameBenefit);
    for (const char* name : {"bonus_text", "FileNode_fame_bonus_holder"})
        if (fameExtraPercent == 0)
            ZvUI::findAndSetNodeVisible(rootNode, name, false);
    ZvUI::translateAndFit(rootNode);

    balanceChanged = SpinWheelParts::showGemBalance(this);
    return buildWheel(bg);
}

bool SpinWheelPopup::buildWheel(engine::Node* bg) {
    const std::string wheel = CDNAssetManager::getInstance().replacePathWithDownloadedPath("ui/spinwheel/wheel.png");
    widget = SpinWheelWidget::create("ui/spinwheel/wheel_bg.png", wheel, "ui/spinwheel/wheel_pointer.png");
    engine::Node* holder = ZvUI::findNodeWithName(bg, "wheel_node");
    const engine::Node* middle = ZvUI::findNodeWithName(holder, "wheel_position_node");
    if (!widget || !middle)
        return false;
    widget->setPosition(middle->position());
    widget->setRotation(wheelTilt);
    holder->addChild(widget);
    if (engine::Node* arrow = ZvUI::findNodeWithName(holder, "arrow_node"))
        arrow->setZ(1);
    std::vector<std::string> texts;
    for (int slice = 0; getAmountForIndex(slice) > 0; ++slice)
        texts.push_back(shortAmount(getAmountForIndex(slice)));
    widget->updateLabels(texts);
    widget->setStartCallback([this] { onSpinStart(); });
    widget->setStopCallback([this] { onSpinComplete(); });
    return true;
}

void SpinWheelPopup::spin() {
    if (markedToClose() || widget->isSpinning())
        return;
    if (wallet().getUserBalance(ECurrency::GEMS) < spinCost) {
        SpinWheelParts::offerGems("No gems left!");
        return;
    }
    spinButton->setEnabled(false);
    widget->startRotation();
    FirebaseHelper::getInstance().setLastGamePlayed(EGameId::SPIN_WHEEL);
}

int64_t SpinWheelPopup::getWinAt(int slice) const {
    const int64_t chips = getAmountForIndex(slice);
    return chips + chips * fameExtraPercent / 100;
}

void SpinWheelPopup::onSpinStart() {
    {
        // Reserve the win now, so that the player gets it even if the app is killed before the wheel stops.
        const GameUserPreferences::OneWrite together;
        PendingChips::add(getWinAt(widget->getDrawnSliceIndex()));
        wallet().changeUserBalance(ECurrency::GEMS, -spinCost, ECurrencySource::SPIN_WHEEL_TICKET);
    }
    SignalManager::onAssetDownloadApportunity();
}

void SpinWheelPopup::onSpinComplete() {
    spinButton->setEnabled(true);
    const int64_t total = getWinAt(widget->getCurrentSliceIndex());
    showRewardPopup(total);
    wallet().changeUserBalance(ECurrency::XP, xpForASpin, ECurrencySource::SPIN_WHEEL);
    FirebaseHelper::getInstance().logMiniGamePlayed(EGameId::SPIN_WHEEL, "spin_complete", total, 0);
}

void SpinWheelPopup::showRewardPopup(int64_t chips) {
    constexpr const char* tile = "csd_resources/layer_reward_tile_coin_1_1.csb";
    const auto collect = [chips] {
        PendingChips::pay(chips, ECurrencySource::SPIN_WHEEL);
        GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
    };
    const auto popup = GenericRewardPopupWithTiles::show(
        GenericRewardPopupWithTiles::EPopupType::SPIN_WHEEL, "csd_resources/GenericRewardPopup_no_header.csb",
        {{0, tile}, {2, tile}}, {}, {GenericPrize::of(ECurrency::COIN, chips)},
        GenericRewardPopupWithTiles::ETileAlignment::ALIGN_HORIZONTAL);
    if (!popup || !popup->parent()) {
        collect();
        return;
    }
    const engine::Size screen = AppConfig::Ins().screenSize;
    const engine::Vec2 middle{screen.width / 2, screen.height / 2};
    popup->tilePadding = 0;
    popup->refreshTiles();
    popup->setInOutPosition(middle, middle);
    popup->setBGLayerOpacity(0);
    GameSoundManager::getInstance().playEffectAfterDelay("sounds/reward_reveal_sound.mp3", popup, 0.2f);
    popup->setClaimCallbackType2([collect](GenericRewardPopupWithTiles*) { collect(); });
}

void SpinWheelPopup::close(bool playSound) {
    if (widget && widget->isSpinning())
        SpinWheelParts::refuseToQuit();
    else
        Popup::close(playSound);
}
