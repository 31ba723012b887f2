#include "Classes/table/CommonHUDLayer.h"
#include "Classes/table/GameManager.h"
#include "Classes/ui/popups/CounterControllerNode.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvMilestoneProgressBarController.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* fameFile = "csd_resources/fame_holder_wallet_ingame.csb";
constexpr const char* counterName = "counter_controller";

constexpr float barSeconds = 2;
constexpr float counterSeconds = 1;
// For a level without an upper limit: the position of its checkpoint (DbCurrencyLevel::safeAmount) on the fame bar, in
// percent of the bar's length. The end of the bar then stands for three times the checkpoint's points.
constexpr float endlessCheckpointPercent = 30;

void showBadge(engine::Node* fameNode, const char* holder, int level) {
    FameSystemUIHelper::getInstance().updateBadgeImageInNode(ZvUI::findNodeWithName(fameNode, holder), level, true,
                                                             false, false, false);
}

// The milestones of a level on the bar: their points, counted from the start of the level, and their positions.
struct Milestones {
    std::vector<int64_t> points;
    std::vector<float> percents;
};

Milestones milestonesOf(const DbCurrencyLevel& level) {
    const int64_t span = level.max - level.min;
    const int64_t checkpoint = level.safeAmount - level.min;
    if (level.max < 1 && checkpoint > 0)
        return {{checkpoint, 3 * checkpoint}, {endlessCheckpointPercent, 100}};
    if (checkpoint > 0 && checkpoint < span)
        return {{checkpoint, span}, {static_cast<float>(checkpoint) * 100 / static_cast<float>(span), 100}};
    return {{std::max<int64_t>(span, 1)}, {100}};
}

} // namespace

void CommonHUDLayer::onFamePoints(const FameChange& change) {
    // Ignore changes during the level-up animation. The new points are shown after it.
    if (fameHudState != EFameHudState::LEVEL_UP)
        checkAndInitializeFameUI(change);
}

void CommonHUDLayer::checkAndInitializeFameUI(const FameChange& change) {
    if (!fameNode)
        return;
    if (BaseSceneManager::getInst()->getCurrentGameId() == EGameId::CHAADAR)
        fameNode->setVisible(false);
    if (!fameProgress)
        createFameProgress();

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const auto level = wallet.getUserLevel(ECurrency::FAMEPOINTS);
    if (!level || !fameProgress)
        return;
    const int64_t balance = wallet.getUserBalance(ECurrency::FAMEPOINTS);

    const bool startsAnew = fameHudState == EFameHudState::INITIAL || fameHudState == EFameHudState::LEVEL_UP_DONE;
    if (startsAnew) {
        const Milestones milestones = milestonesOf(*level);
        fameProgress->milestoneValues = milestones.points;
        fameProgress->milestonePercentages = milestones.percents;
        showBadge(fameNode, "panel_badge_holder1", level->levelId);
        shownFameLevel = level->levelId;
    }
    FameSystemUIHelper& fame = FameSystemUIHelper::getInstance();
    if (change.newLevel > change.oldLevel)
        fameHudState = EFameHudState::FILLING;
    else if (fameHudState == EFameHudState::LEVEL_UP_DONE)
        fame.showInGameLevelupAnimation(this);

    const bool levelIsFull = fameHudState == EFameHudState::FILLING || fameHudState == EFameHudState::LEVEL_UP;
    fame.updateCheckPoint(fameNode, balance >= level->safeAmount || levelIsFull, startsAnew);
    if (fameHudState == EFameHudState::IDLE && change.oldBalance < level->safeAmount &&
        level->safeAmount <= change.newBalance)
        fame.showInGameCheckpointAnimation(this);

    updateFameCounter(*level, balance - level->min);
    animateFameProgress(*level, balance - level->min);
}

void CommonHUDLayer::createFameProgress() {
    auto* bar = ZvUI::find<engine::LoadingBar>(fameNode, "fame_progress");
    if (!bar)
        return;
    // Blank until there are points to show.
    ZvUI::setuiTextRecursive(fameNode, "points_label", "");
    const auto controller = ZvMilestoneProgressBarController::create();
    bar->addChild(controller);
    fameProgress = controller;
    FameSystemUIHelper::getInstance().updateFameProgressBar(bar);
    controller->progressAnimationEndCallback = [this](ZvMilestoneProgressBarController* progress) {
        if (fameHudState != EFameHudState::FILLING ||
            !Utils::areFloatsEqual(progress->getProgressBarPercentage(), 100, 0.001f))
            return;
        fameHudState = EFameHudState::LEVEL_UP;
        checkAndInitializeFameUI({});
    };
    ZvUI::findAndAttachTesselButton(fameNode, "fame_hud_button", [](engine::Widget*) {
        FameSystemUIHelper::getInstance().showInGameLeagueInfoPopup();
    });
}

void CommonHUDLayer::updateFameCounter(const DbCurrencyLevel& level, int64_t points) {
    engine::Node* label = ZvUI::findNodeWithName(fameNode, "points_label");
    if (!label || fameHudState == EFameHudState::LEVEL_UP)
        return;
    const std::string required = FameSystemUIHelper::getInstance().getPointsRequiredStringInALevel(level.levelId, "");
    const std::string suffix = required.empty() ? "" : " / " + required;

    auto* counter = dynamic_cast<CounterControllerNode*>(label->child(counterName));
    if (!counter) {
        const auto fresh = CounterControllerNode::create(0, counterSeconds, 0, points,
                                                         CounterControllerNode::EFormatType::SHORT_ABOVE_5);
        fresh->setName(counterName);
        fresh->suffix = suffix;
        label->addChild(fresh);
        counter = fresh;
    }
    counter->to = points;
    switch (fameHudState) {
    case EFameHudState::INITIAL:
        counter->finishImmediately();
        break;
    case EFameHudState::FILLING:
        // Count to the end of the displayed level, even if the player has gained several levels.
        counter->to = fameProgress->milestoneValues.back() + 1;
        counter->startCounterFromCurrentNumber();
        break;
    case EFameHudState::LEVEL_UP_DONE:
        counter->suffix = suffix;
        counter->from = counter->to = 0;
        counter->finishImmediately();
        counter->to = points;
        counter->startCounter();
        break;
    default:
        counter->startCounterFromCurrentNumber();
    }
}

void CommonHUDLayer::animateFameProgress(const DbCurrencyLevel& level, int64_t points) {
    fameProgress->targetValue = points;
    fameProgress->animationDuration = barSeconds;
    switch (fameHudState) {
    case EFameHudState::INITIAL:
        fameProgress->animationDuration = 0;
        fameProgress->startProgressAnimation(0);
        fameHudState = EFameHudState::IDLE;
        break;
    case EFameHudState::IDLE:
        fameProgress->startProgressAnimation();
        playFameAnimation("points_add_anim", nullptr);
        break;
    case EFameHudState::FILLING:
        fameProgress->targetValue = fameProgress->milestoneValues.back();
        fameProgress->startProgressAnimation();
        playFameAnimation("points_add_anim", nullptr);
        break;
    case EFameHudState::LEVEL_UP:
        playFameLevelUp(level.levelId);
        break;
    case EFameHudState::LEVEL_UP_DONE:
        fameProgress->startProgressAnimation(0);
        fameHudState = EFameHudState::IDLE;
        break;
    }
}

void CommonHUDLayer::playFameLevelUp(int level) {
    const auto startNewLevel = [this] {
        fameHudState = EFameHudState::LEVEL_UP_DONE;
        checkAndInitializeFameUI({});
    };
    showBadge(fameNode, "panel_badge_holder1", shownFameLevel);
    showBadge(fameNode, "panel_badge_holder2", shownFameLevel);
    showBadge(fameNode, "panel_badge_holder3", level);
    playFameAnimation("level_up_anim", startNewLevel);
}

void CommonHUDLayer::playFameAnimation(const std::string& animation, const std::function<void()>& onEnd) {
    // If the file doesn't contain the animation, call onEnd here, since nothing else would.
    if (!ZvUI::runRepeatOrNonRepeatAnim(fameNode, fameFile, true, false, animation, "", onEnd) && onEnd)
        onEnd();
}
