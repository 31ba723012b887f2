#include "Classes/quests/QuestHUDProgressAnimationHandler.h"

#include "Classes/quests/Quest.h"
#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/UserQuestsDataManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/UpperEdge.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/LoadingBar.h"

namespace {

constexpr const char* sceneFile = "csd_resources/feature_quest/csd/quest_layer_ingame_progress.csb";
constexpr size_t mostBanners = 3;
// How long a banner is visible. UpperEdge, which shows them one at a time, waits another second before the next one.
constexpr float bannerSeconds = 4;
// The size of the scene that contains the banner. The banner fills only its upper part.
constexpr engine::Size fileSize{1040, 200};
constexpr float secondsBeforeBarMoves = 1.5f;

void fill(engine::Node* banner, const Quest& quest, int64_t count, int64_t delta) {
    const int64_t total = quest.numTasksForQuestCompletion;
    const auto percent = [total](int64_t done) { return static_cast<float>(done) * 100 / static_cast<float>(total); };
    ZvUI::setuiTextRecursive(banner, "description", quest.getText("description"));
    ZvUI::setuiTextRecursive(banner, "progress_text", shortAmount(count) + "/" + shortAmount(total));
    ZvUI::setuiTextRecursive(banner, "duration_type_text",
                             Utils::capitalizeFirstCharactersOffAllWords(
                                 Utils::toLowerCase(EQuestDurationType_toDisplayString(quest.durationType))));
    if (auto* bar = ZvUI::find<engine::LoadingBar>(banner, "progress_bar")) {
        bar->setPercent(percent(count - delta));
        bar->run(engine::sequence(engine::delay(secondsBeforeBarMoves), engine::progressTo(1, percent(count))));
    }
    ZvUI::findAndSetNodeVisible(banner, "FileNode_check_mark", count == total);
    ZvUI::translateAndFit(banner);
}

} // namespace

QuestHUDProgressAnimationHandler& QuestHUDProgressAnimationHandler::getInstance() {
    static QuestHUDProgressAnimationHandler instance;
    return instance;
}

QuestHUDProgressAnimationHandler::QuestHUDProgressAnimationHandler() {
    initSignalsAndCallbacks();
}

void QuestHUDProgressAnimationHandler::initSignalsAndCallbacks() {
    progressConnection = SignalManager::onUserQuestTaskUpdate.connect(
        [this](int questId, int64_t delta) { showTaskProgressAnimationOnHUD(questId, delta); });
    // Banners that are queued for the old scene are destroyed with it.
    sceneConnection = SignalManager::onSceneChangeStart.connect([this](int, int) { clearQueue(); });
}

void QuestHUDProgressAnimationHandler::showTaskProgressAnimationOnHUD(int32_t questId, int64_t delta) {
    // Show no banner for quests about places in tournaments. Players see their place first in the popup with the
    // result, and the quest's progress later in the lobby.
    const auto quest = QuestDataManager::getInstance().getQuestByID(questId);
    if (quest && quest->questType == EQuestType::PLACE)
        return;
    if (AnimationSpec* waiting = findWaiting(questId)) {
        waiting->delta += delta;
        return;
    }
    // Drop the banner if the scene is changing. There is no layer to show it then, so it would stay in the queue.
    BaseSceneManager* scenes = BaseSceneManager::getInst();
    engine::Node* layer = scenes ? scenes->getToastLayer() : nullptr;
    if (!layer || queue.size() >= mostBanners)
        return;
    pushToQueue({questId, delta});
    UpperEdge::whenFree(layer, UpperEdge::QUEST, bannerSeconds, [this, questId] {
        if (AnimationSpec* waiting = findWaiting(questId)) {
            waiting->isVisible = true;
            showAnimationNow(questId, waiting->delta);
        }
    });
}

QuestHUDProgressAnimationHandler::AnimationSpec* QuestHUDProgressAnimationHandler::findWaiting(int32_t questId) {
    const auto found = std::ranges::find_if(
        queue, [questId](const AnimationSpec& banner) { return banner.questId == questId && !banner.isVisible; });
    return found == queue.end() ? nullptr : &*found;
}

void QuestHUDProgressAnimationHandler::showAnimationNow(int32_t questId, int64_t delta) {
    BaseSceneManager* scenes = BaseSceneManager::getInst();
    engine::Node* layer = scenes ? scenes->getToastLayer() : nullptr;
    const auto quest = QuestDataManager::getInstance().getQuestByID(questId);
    const auto userQuest = UserQuestsDataManager::getInstance().getUserQuest(questId);
    // The quest may have expired while the banner was waiting. It may even have begun again since.
    const bool hasProgress =
        quest && userQuest && quest->numTasksForQuestCompletion != 0 && userQuest->numTasksCompleted >= delta;
    const auto banner = layer && hasProgress ? ZvUI::getAnimatedNodeFromTessel(sceneFile, "anim_intro", false, true,
                                                                               [this] { popFromQueue(); })
                                             : nullptr;
    if (!banner) {
        popFromQueue();
        return;
    }
    const engine::Size screen = AppConfig::Ins().screenSize;
    banner->setPosition((screen.width - fileSize.width) / 2, screen.height - fileSize.height);
    layer->addChild(banner);
    // It would also cover the popup's title.
    UpperEdge::hideBelowPopups(*banner);
    fill(banner, *quest, userQuest->numTasksCompleted, delta);
}

void QuestHUDProgressAnimationHandler::popFromQueue() {
    if (!queue.empty())
        queue.pop_front();
}
