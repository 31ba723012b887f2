#include "Classes/social/ReferralPopupHelper.h"

#include "Classes/social/ReferralMainPopup.h"
#include "Classes/ui/popups/CounterControllerNode.h"
#include "Classes/ui/popups/GameSpecificUIUtils.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/ResponseOnReferralCodeEntered.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/GameUserPreferencesKeys.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/ServerActivityIndicator.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

const std::string folder = "csd_resources/ui/referral_feature_popup/";

constexpr uint8_t dimmerOpacity = 155;
constexpr uint8_t errorDimmer = 220;
constexpr float countingSeconds = 1;

// Shows a number of chips that counts up. The player can only close the popup by collecting them.
engine::RefPtr<GenericTwoButtonPopupV2> showChips(const std::string& file, const std::string& subtitle, int64_t chips,
                                                  const std::function<void()>& onCollect) {
    const auto popup = GenericTwoButtonPopupV2::showTextOnlyPopup(file, PopupIDs::UNKNOWN);
    if (!popup)
        return nullptr;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->centerHorizonallyOnScreen();
    popup->setBGLayerOpacity(dimmerOpacity);
    popup->closeOnBack = false;
    popup->hideCloseButton();
    popup->setButtonZoomScale(ZvUI::buttonZoom);
    popup->setTitleLabelText(translated("HURRAY!"));
    popup->setCenterButtonText(translated("COLLECT"));
    ZvUI::setuiTextRecursive(popup->getBgNode(), "subtitle_label", subtitle);

    for (const char* name : {"chips_amount_shadow", "chips_amount"})
        if (engine::Node* label = ZvUI::findNodeWithName(popup->getBgNode(), name)) {
            const auto counter =
                CounterControllerNode::create(0, countingSeconds, 0, chips, CounterControllerNode::EFormatType::COMMAS);
            label->addChild(counter);
            counter->startCounter();
        }
    // The label is a child of the amount, and children of texts aren't translated with the popup.
    if (auto* unit = ZvUI::find<engine::Text>(popup->getBgNode(), "you_earn_label")) {
        unit->setString(translated(" Chips"));
        unit->setAnchor({0, 0});
        unit->setNormalizedPosition({1, 0});
    }
    popup->setClaimCallbackType2([onCollect](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::CENTER)
            onCollect();
    });
    return popup;
}

void claimForInviter(int friends) {
    ReferralDataManager::getInstance().claimAllSingleReferRewardsOnServer();
    ServerActivityIndicator::show(RestAPIDataState::REFERRAL_CLAIM_ALL, "Processing...",
                                  [friends](ServerActivityIndicator*, ServerActivityIndicator::RESULT result) {
                                      if (result == ServerActivityIndicator::RESULT::DATA_READY)
                                          ReferralMainPopup::show(friends);
                                      else
                                          GameSpecificUIUtils::showNetworkErrorToastOnRewardClaim(result);
                                  });
}

} // namespace

void ReferralPopupHelper::show() {
    if (checkAndShowRewardsPopupForInviter())
        return;
    ReferralDataManager& manager = ReferralDataManager::getInstance();
    // Fetch missing data, so that the next tap works.
    if (!manager.referralInfo)
        manager.checkAndFetchReferralInfoFromServer();
    if (manager.referralInfo)
        ReferralMainPopup::show(0);
    else if (const auto popup = GenericTwoButtonPopupV2::show(
                 {.title = "Error Occurred!", .text = "An error occurred while fetching referral info!"}))
        popup->setBGLayerOpacity(errorDimmer);
}

void ReferralPopupHelper::checkAndShowReferralRewardPopup() {
    // Open only one of the two popups. The other waits for the next check.
    if (!checkAndShowRewardsPopupForInviter())
        checkAndShowRewardPopupOnCodeEnter();
}

bool ReferralPopupHelper::checkAndShowRewardsPopupForInviter() {
    const ReferralDataManager& manager = ReferralDataManager::getInstance();
    const auto friends = static_cast<int>(manager.getNotclaimedRewards(EReferralRewardType::SINGLE_INVITE).size());
    const int64_t chips = manager.getTotalUnclaimedCoins(EReferralRewardType::SINGLE_INVITE);
    if (friends == 0 || chips < 1 || !PlatformUtilities::isConnectedToInternet())
        return false;
    const char* text =
        friends == 1 ? "%s friend has accepted your invitation." : "%s friends have accepted your invitation.";
    const auto popup = showChips("csd_resources/GenericPopupTextOnly_ChipReferralRewardPopup.csb",
                                 Utils::fillPlaceholders(translated(text), {std::to_string(friends)}), chips,
                                 [friends] { claimForInviter(friends); });
    if (!popup)
        return false;
    popup->setCenterLabelText(translated("Invite new friends for more chips!"));
    popup->refreshUIAndTranslations();
    ZvUI::findAndAttachTesselButton(popup->getBgNode(), "share_button",
                                    [](engine::Widget*) { ReferralMainPopup::showShareTextIntent(); });
    return true;
}

void ReferralPopupHelper::checkAndShowRewardPopupOnCodeEnter() {
    if (ReferralDataManager::getInstance().isCodeRewardDue())
        doShowRewardPopupOnCodeEnter(ReferralDataManager::getRewardAmountOnCodeEntering());
}

void ReferralPopupHelper::doShowRewardPopupOnCodeEnter(int64_t chips) {
    showChips("csd_resources/GenericPopupTextOnly_ChipReferCodeEnterRewardPopup.csb",
              translated("This is your reward for accepting the invitation."), chips, [chips] {
                  using GameUserPreferencesKeys::DID_COLLECT_REWARD_AFTER_CODE_ENTER;
                  if (GenericPrizeClaimHelper::claimOnce(
                          GenericPrizeClaimHelper::flag(DID_COLLECT_REWARD_AFTER_CODE_ENTER),
                          {GenericPrize::of(ECurrency::COIN, chips)}, ECurrencySource::REFERRAL_REWARD))
                      GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
              });
}

void ReferralPopupHelper::showMilestoneRewardAnimation(size_t milestone, int64_t chips) {
    const std::string file = folder + "Layer_ReferralReward.csb";
    const auto popup = GenericTwoButtonPopupV2::showTextOnlyPopup(file, PopupIDs::REFERRAL_MILESTONE_REWARD_POPUP);
    if (!popup)
        return;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setCenterButtonText(translated("OK"));
    ZvUI::setuiImageTextureRecursive(popup->getBgNode(), "Image_SKU",
                                     folder + "invite_friend_sku_" + std::to_string(milestone) + ".png");
    ZvUI::setuiTextRecursive(popup->getBgNode(), "chip_label", shortAmount(chips));
    ZvUI::runRepeatOrNonRepeatAnim(popup->getRootNode(), file, true, false, "animation_RewardsIntro", "");
}
