#include "Classes/rewards/DailyBonusPopup.h"

#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/quests/BattlePassUIHelper.h"
#include "Classes/rewards/DailyBonusData.h"
#include "Classes/ui/Destinations.h"
#include "Classes/world_tour/FameSystemController.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/EBattlePassLevelBenefits.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* sceneFile = "csd_resources/DailyBonusPopup.csb";
constexpr int days = 4;
constexpr float textScaleAlone = 1.3f;

constexpr auto fameBenefit = FameSystemController::ECurrencyLevelBenefits::EXTRA_PERCENT_DAILY_BONUS;
constexpr auto passBenefit = EBattlePassLevelBenefits::dailyBonusExtraPercent;

} // namespace

engine::RefPtr<DailyBonusPopup> DailyBonusPopup::show() {
    const auto popup = PopupManager::open(create(), PopupIDs::DAILY_BONUS_POPUP);
    // A popup that has a bonus pays what it shows. It's only replaced if the battle pass raises that.
    if (popup)
        popup->closeWhenOutdated(popup->bonusIndex == -1
                                     ? [] { return DailyBonusData::getIns().getTodaysBonus().first != -1; }
                                     : &DailyBonusPopup::isPassAwaited,
                                 [] { Destinations::open(EDestination::DAILY_BONUS); });
    return popup;
}

engine::RefPtr<DailyBonusPopup> DailyBonusPopup::create() {
    return engine::makeAndInit<DailyBonusPopup>();
}

bool DailyBonusPopup::isPassAwaited() {
    const BattlePassDataManager& pass = BattlePassDataManager::getInstance();
    return pass.getUserBattlePassLevel() > 0 && !pass.getConfig();
}

bool DailyBonusPopup::init() {
    std::tie(bonusIndex, rewardAmount) = DailyBonusData::getIns().getTodaysBonus();
    lastBonusTime = DailyBonusData::getIns().getLastBonusTime();
    fameExtraPercent = FameSystemController::getInstance().getExtraPercentForFameLevel(fameBenefit);
    passExtraPercent = BattlePassDataManager::getInstance().getBattlePassExtraPercenetForUser(passBenefit, 0);
    if (!initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    setBGLayerOpacity(255);

    rootNode = ZvUI::createNodeFromTessel(sceneFile);
    if (!rootNode)
        return false;
    addChild(rootNode);
    engine::Node* bg = ZvUI::findNodeWithName(rootNode, "bg", false);
    const auto attach = [&](const char* name) {
        return ZvUI::findAndAttachTesselButton(
            bg, name, [this](engine::Widget* sender) { click(sender, engine::ETouchPhase::ENDED); });
    };
    claimButton = attach("claim_button");
    leaveButton = attach("close_button");
    if (!bg || !claimButton || !leaveButton)
        return false;
    bg->setPosition(getPopUpPosition());
    claimButton->setVisible(bonusIndex != -1);
    leaveButton->setVisible(bonusIndex == -1);
    addPopAnimation(bg, 0);

    fillDays();
    ZvUI::translateAndFit(rootNode);
    bottomLabel = ZvUI::find<engine::Text>(bg, "bottom_lbl");
    LocalizationManager::getInstance().setFontAndStringForUIText(bottomLabel, bottomText());
    // If the claim button is hidden, the text uses its space.
    if (bottomLabel && bonusIndex == -1) {
        bottomLabel->setPositionY((bottomLabel->position().y + claimButton->position().y) / 2);
        bottomLabel->setScale(textScaleAlone);
    }
    engine::Node* league = ZvUI::findNodeWithName(rootNode, "FileNode_fame_bonus_holder");
    engine::Node* pass = ZvUI::findNodeWithName(rootNode, "FileNode_battle_pass_bonus_holder");
    FameSystemController::getInstance().updateFameBonusHolder(league, fameBenefit);
    BattlePassUIHelper::getInstance().updateBattlePassBonusHolder(pass, passBenefit);
    // If only one of the bonuses for the league and the battle pass is visible, centre it.
    if (league && pass && league->visible() != pass->visible())
        for (engine::Node* holder : {league, pass})
            holder->setPositionX(0);
    return true;
}

void DailyBonusPopup::update(float dt) {
    Popup::update(dt);
    // Update the time that remains until the next bonus.
    if (bonusIndex == -1 && bottomLabel)
        bottomLabel->setString(bottomText());
}

void DailyBonusPopup::fillDays() {
    DailyBonusData& bonus = DailyBonusData::getIns();
    const int collected = bonus.getLastCollectedBonusIndex();
    // After the last day of the calendar, the last tile remains highlighted.
    const int lit = std::min(collected + 1, days - 1);
    const bool due = bonusIndex != -1;
    for (int day = 0; day < days; ++day) {
        const std::string name = "day" + std::to_string(day + 1);
        ZvUI::setuiTextRecursive(rootNode, "day_" + std::to_string(day + 1) + "_reward_amount_lbl",
                                 shortAmount(bonus.getAmountForBonusIndex(day)));
        const std::pair<const char*, bool> marks[] = {
            {"_tile_blue", day == lit},
            {"_next_mark", day == lit && !due},
            {"_particle", day == lit && due},
            {"_tile_grey", day <= collected && day != lit},
            {"_check_mark", day <= collected && day != days - 1},
            {"_tile_orange", day > lit},
            {"_lock", day > lit},
        };
        for (const auto& [mark, shows] : marks)
            ZvUI::findAndSetNodeVisible(rootNode, name + mark, shows);
    }
}

std::string DailyBonusPopup::bottomText() const {
    const auto say = [](const char* phrase, const std::vector<std::string>& values) {
        return Utils::fillPlaceholders(translated(phrase), values);
    };
    if (rewardAmount < 1) {
        const int64_t wait = DailyBonusData::getIns().getTimeRemainingForNextBonus();
        return wait < 0 ? say("Please connect to the internet to collect your bonus.", {})
                        : say("Come back after %s to collect your next bonus.",
                              {Utils::intSecondsToTimerString(wait, false)});
    }
    const std::string chips = shortAmount(rewardAmount);
    const std::string league = std::to_string(fameExtraPercent);
    const std::string pass = std::to_string(passExtraPercent);
    if (fameExtraPercent != 0 && passExtraPercent != 0)
        return say("You are rewarded %s chips + %s%% extra as league bonus and %s%% extra as golden pass bonus.",
                   {chips, league, pass});
    if (fameExtraPercent != 0)
        return say("You are rewarded %s chips + %s%% extra as league bonus.", {chips, league});
    if (passExtraPercent != 0)
        return say("You are rewarded %s chips + %s%% extra as golden pass bonus.", {chips, pass});
    return say("You are rewarded %s chips", {chips});
}

void DailyBonusPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    if (sender == claimButton && claimCallback) {
        const auto claim = claimCallback;
        claim();
        GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
    }
    if (sender && (sender == claimButton || sender == leaveButton))
        close(true);
    Popup::click(sender, phase);
}

void DailyBonusPopup::dropCallbacks() {
    Popup::dropCallbacks();
    claimCallback = nullptr;
}

bool giveDailyBonus(const DailyBonusPopup& popup) {
    const auto takeDay = [&popup] {
        DailyBonusData& bonus = DailyBonusData::getIns();
        if (popup.getBonusIndex() == -1 || bonus.getLastBonusTime() != popup.getLastBonusTime())
            return false;
        bonus.afterGivingDailyBonus();
        return true;
    };
    const int64_t extra = popup.getExtraBonusAmountForFameLevel() + popup.getExtraBonusAmountForBattlePass();
    return GenericPrizeClaimHelper::claimOnce(takeDay,
                                              {GenericPrize::of(ECurrency::COIN, popup.getRewardAmount() + extra)},
                                              ECurrencySource::DAILY_BONUS, {.extraBonus = extra})
        .has_value();
}
