#include "Classes/social/ReferralMainPopup.h"

#include "Classes/social/ReferralPopupHelper.h"
#include "Classes/ui/popups/GameSpecificUIUtils.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/ReferralFeatureConfig.h"
#include "app_core/account/UserReferralInfo.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ServerActivityIndicator.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvMilestoneProgressBarController.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/TextField.h"
#include "zvui/ToastUtils.h"

namespace {

using enum EReferralRewardType;

const std::string folder = "csd_resources/ui/referral_feature_popup/";
const std::string milestoneFile = folder + "Layer_ReferralMainPopup_Milestone.csb";

constexpr uint8_t dimmerOpacity = 150;
// In pixels. On a narrower screen, the picture of the lady would cover the content.
constexpr float leastFrameWidthForLady = 1350;
constexpr float shareButtonY = -240.76f;
// Positions of the milestones on the bar.
const std::vector<float> milestoneBarPercentages{7, 26, 50, 72, 100};
constexpr const char* referrer = "&referrer=utm_source%3Dtrellano_referral_feature%26qv_referral_code=";

std::string filled(const char* text, const std::string& value) {
    return Utils::fillPlaceholders(translated(text), {value});
}

std::string grouped(int64_t amount) {
    return Utils::int64ToCommaFormattedV2(amount, AppConfig::Ins().numericSystem);
}

std::string numbered(const char* name, size_t index) {
    return name + std::to_string(index);
}

// Arranges a line again after its texts have changed, since their width depends on the language.
void layOut(engine::ListView* line) {
    ZvUI::translateAndFit(line);
    ZvUI::adjustListViewSizeToFitChildren(line);
}

} // namespace

engine::RefPtr<ReferralMainPopup> ReferralMainPopup::show(int newlyClaimedCount) {
    return PopupManager::open(create(newlyClaimedCount), PopupIDs::REFERRAL_POPUP);
}

engine::RefPtr<ReferralMainPopup> ReferralMainPopup::create(int newlyClaimedCount) {
    const auto popup = engine::make<ReferralMainPopup>();
    return popup->init(newlyClaimedCount) ? popup : nullptr;
}

bool ReferralMainPopup::init(int claimedCount) {
    newlyClaimedCount = claimedCount;
    if (!GenericPopupWithTextField::init())
        return false;
    if (textField)
        textField->setString("Enter Code");
    setBGLayerOpacity(dimmerOpacity);
    for (size_t i = 0; i < milestoneBarPercentages.size(); ++i)
        ZvUI::findAndAttachTesselButton(
            ZvUI::findNodeWithName(bgNode, numbered("milestone_tag_node_", i)), "claim_button",
            [this](engine::Widget* sender) { clickOnClaimButton(sender); }, ZvUI::buttonZoom, true,
            static_cast<int>(i));
    updateUIElements();
    dataChangeConnection = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::REFERRAL_INFO ||
            state.dataType == RestAPIDataState::REFERRAL_CODE_ENTER)
            updateUIElements();
    });
    ReferralDataManager::getInstance().checkAndSendReferralCodeToServer();
    return true;
}

SlideInPopup::AnimationCSBSpecs ReferralMainPopup::getSlideInOutAnimPaths() {
    return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
}

void ReferralMainPopup::extractElementsFromCSB() {
    GenericPopupWithTextField::extractElementsFromCSB();
    shareButton = attachButton("center_button");
    ZvUI::setuiTextRecursive(shareButton, "text", "REFER");
    ZvUI::findAndSetNodeVisible(bgNode, "error_message_for_referral_code_enter", false);
    progressBar = ZvUI::find<engine::LoadingBar>(bgNode, "progress_bar");
}

bool ReferralMainPopup::hasData() {
    const ReferralDataManager& manager = ReferralDataManager::getInstance();
    return manager.getConfig() && manager.referralInfo;
}

void ReferralMainPopup::updateUIElements() {
    const ReferralDataManager& manager = ReferralDataManager::getInstance();
    ZvUI::findAndSetNodeVisible(bgNode, "lovely_lady", AppConfig::Ins().frameSize.width >= leastFrameWidthForLady);
    if (progressBar && !progressController) {
        const auto controller = ZvMilestoneProgressBarController::create();
        progressBar->addChild(controller);
        progressController = controller.get();
        progressController->milestonePercentages = milestoneBarPercentages;
    }
    if (const auto config = manager.getConfig(); config && progressController)
        progressController->milestoneValues = config->getMileStoneNumbers();
    ZvUI::findAndSetNodeVisible(bgNode, "enter_code_parent", false);
    ZvUI::findAndSetNodeVisible(bgNode, "your_referral_node", false);
    if (shareButton)
        shareButton->setPositionY(shareButtonY);
    ZvUI::findAndSetNodeVisible(bgNode, "error_message_parent_node",
                                !hasData() && !manager.getDSReferralInfo().isFetching);
    if (!hasData())
        return;
    updateCenterTexts();
    checkAndUpdateProgressBar();
    startProgressBarAnimation();
}

void ReferralMainPopup::updateCenterTexts() {
    const auto config = ReferralDataManager::getInstance().getConfig();
    const int64_t friendsSoFar = ReferralDataManager::getInstance().referralInfo->numUsersReferred;

    auto* rewardLine = ZvUI::find<engine::ListView>(bgNode, "ListView_2_0");
    ZvUI::setuiTextRecursive(rewardLine, "t2",
                             filled("%s FREE Chips ", grouped(config->getReferralRewardForSingleUserInvite())));
    ZvUI::setuiTextRecursive(rewardLine, "t3",
                             filled("when your friend joins %s", AppConfig::Ins().referral_message_game_name));
    layOut(rewardLine);
    const engine::Node* middle = ZvUI::findNodeWithName(bgNode, "get_1m_chips_node");
    if (rewardLine && middle) {
        rewardLine->setAnchor({0, 0});
        rewardLine->setPositionX(middle->size().width / 2 - rewardLine->innerSize().width * rewardLine->scaleX() / 2);
    }

    const std::vector<int64_t>& amounts = config->getMileStoneRewardAmounts();
    ZvUI::setuiTextRecursive(bgNode, "win_chips_sticker_text",
                             amounts.empty() ? "" : filled("%s CHIPS!", shortAmount(amounts.back(), 2)));
    layOut(ZvUI::find<engine::ListView>(bgNode, "title_line"));
    ZvUI::setuiTextRecursive(bgNode, "your_referral_code", ReferralDataManager::getOwnCode());
    showNextGoal(*config, friendsSoFar);
    ZvUI::setuiTextRecursive(bgNode, "num_friends_joined", std::to_string(friendsSoFar));
    ZvUI::setuiTextRecursive(bgNode, "you_have_invited_label",
                             filled(friendsSoFar > 1 ? "You have referred %s users" : "You have referred %s user",
                                    std::to_string(friendsSoFar)));
    showMilestones(*config);
}

void ReferralMainPopup::showNextGoal(const ReferralFeatureConfig& config, int64_t friendsSoFar) {
    auto* line = ZvUI::find<engine::ListView>(bgNode, "ListView_2");
    if (!line)
        return;
    const std::vector<int64_t>& counts = config.getMileStoneNumbers();
    const std::vector<int64_t>& amounts = config.getMileStoneRewardAmounts();
    const auto next = std::ranges::find_if(counts, [&](int64_t count) { return count > friendsSoFar; });
    const auto index = static_cast<size_t>(next - counts.begin());
    line->setVisible(next != counts.end() && index < amounts.size());
    if (!line->visible())
        return;
    const int64_t remaining = *next - friendsSoFar;
    ZvUI::setuiTextRecursive(line, "t1",
                             filled(remaining == 1 ? "Help %s more friend join & " : "Help %s more friends join & ",
                                    std::to_string(remaining)));
    ZvUI::setuiTextRecursive(line, "t2", filled("win %s Chips", shortAmount(amounts[index], 3)));
    layOut(line);
}

void ReferralMainPopup::showMilestones(const ReferralFeatureConfig& config) {
    const std::vector<int64_t>& counts = config.getMileStoneNumbers();
    const std::vector<int64_t>& amounts = config.getMileStoneRewardAmounts();
    const size_t count = std::min({milestoneBarPercentages.size(), counts.size(), amounts.size()});
    for (size_t i = 0; i < count; ++i) {
        ZvUI::setuiTextRecursive(ZvUI::findNodeWithName(bgNode, numbered("milestone_tag_node_", i)), "number_text",
                                 std::to_string(counts[i]));
        engine::Node* prize = ZvUI::findNodeWithName(bgNode, numbered("node_milestone_", i));
        ZvUI::setuiTextRecursive(prize, "milestone_text_1", shortAmount(amounts[i]));
        for (size_t j = 0; j < milestoneBarPercentages.size(); ++j)
            ZvUI::findAndSetNodeVisible(prize, numbered("Image_SKU_", j), i == j);
        ZvUI::setuiImageTextureRecursive(prize, "Image_SKUBG", folder + numbered("invite_friend_skubg_", i) + ".png");
    }
}

// Updates the milestones that the moving bar has reached.
void ReferralMainPopup::checkAndUpdateProgressBar() {
    const ReferralDataManager& manager = ReferralDataManager::getInstance();
    if (!hasData() || !progressBar)
        return;
    const size_t count = std::min(milestoneBarPercentages.size(), manager.getConfig()->getMileStoneNumbers().size());
    for (size_t i = 0; i < count; ++i) {
        engine::Node* tag = ZvUI::findNodeWithName(bgNode, numbered("milestone_tag_node_", i));
        ZvComExtensionData* data = ZvComExtensionData::of(tag);
        if (!data)
            continue;
        data->visualStateEnabled = true;
        const bool isPassed = progressBar->percent() >= milestoneBarPercentages[i];
        const bool isWaiting = isPassed && manager.getNotclaimedRewardWithMilestoneIndex(MILESTONE, i);
        ZvUI::changeVisualStateWithAnimation(tag, milestoneFile,
                                             isWaiting  ? 1
                                             : isPassed ? 2
                                                        : 0,
                                             isPassed && !isWaiting);
    }
}

void ReferralMainPopup::startProgressBarAnimation() {
    if (!progressController)
        return;
    const int64_t friendsSoFar = ReferralDataManager::getInstance().referralInfo->numUsersReferred;
    progressController->targetValue = friendsSoFar;
    progressController->startProgressAnimation(std::max<int64_t>(friendsSoFar - newlyClaimedCount, 0));
}

void ReferralMainPopup::update(float dt) {
    checkAndUpdateProgressBar();
    GenericPopupWithTextField::update(dt);
}

void ReferralMainPopup::clickOnClaimButton(engine::Widget* sender) {
    ReferralDataManager& manager = ReferralDataManager::getInstance();
    if (markedToClose() || !manager.getConfig())
        return;
    const auto index = static_cast<size_t>(sender->tag());
    if (const auto reward = manager.getNotclaimedRewardWithMilestoneIndex(MILESTONE, index)) {
        manager.claimReferralRewardOnServer(reward);
        using enum ServerActivityIndicator::RESULT;
        ServerActivityIndicator::show(RestAPIDataState::REFERRAL_CLAIM, "Processing...",
                                      [index, chips = reward->rewardAmount](ServerActivityIndicator*, auto result) {
                                          if (result == DATA_READY)
                                              ReferralPopupHelper::showMilestoneRewardAnimation(index, chips);
                                          else
                                              GameSpecificUIUtils::showNetworkErrorToastOnRewardClaim(result);
                                      });
    }
    checkAndUpdateProgressBar();
}

void ReferralMainPopup::showShareTextIntent() {
    const std::string code = ReferralDataManager::getOwnCode();
    const std::string link = AppConfig::Ins().google_playstore_url + (code.empty() ? "" : referrer + code);
    const std::string text =
        translated("Play %s with me!\nDownload the app and get %s Chips for FREE.\nUse this link: %s");
    PlatformUtilities::shareTextWithShareIntent(
        Utils::fillPlaceholders(text, {AppConfig::Ins().referral_message_game_name,
                                       grouped(ReferralDataManager::getRewardAmountOnCodeEntering()), link}));
    GameUserPreferences::Inst().incrementIntegerForKey(GameUserPreferencesKeys::REFERRAL_NUM_CLICKS_ON_SHARE, 0);
}

void ReferralMainPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    if (sender && sender == shareButton)
        showShareTextIntent();
    GenericPopupWithTextField::click(sender, phase);
}

// Entering a code

int ReferralMainPopup::checkValidityOfInputString(const std::string& text) {
    return Utils::isHashedUserIDStringValid(text) ? 0 : 1;
}

void ReferralMainPopup::onInvalidStringEntered(int, const std::string&) {
    for (const char* note : {"error_message_for_referral_code_enter", "red_note"})
        ZvUI::findAndSetNodeVisible(bgNode, note, true);
}

void ReferralMainPopup::onValidStringEntered(const std::string&) {
    for (const char* note : {"error_message_for_referral_code_enter", "red_note"})
        ZvUI::findAndSetNodeVisible(bgNode, note, false);
    ZvUI::findAndSetNodeVisible(bgNode, "submit_code_button", true);
    if (!isTextFieldStringValid())
        return;
    ReferralDataManager& manager = ReferralDataManager::getInstance();
    if (manager.isEligibleToEnterCodeWRTXP())
        manager.sendRequestOnReferralCodeEnter(getTextFieldString());
    else
        zvui::ToastUtils::show(translated("Only new users can enter referral code."));
}

std::string ReferralMainPopup::getPlaceholderValueOfTextField() {
    return translated("Enter user-id");
}
