#include "Classes/table/TableResult.h"

#include "Classes/table/TableSeats.h"
#include "Classes/table/TableToast.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/UpperEdge.h"
#include "app_core/ui_core/ZvLayer.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/files/Files.h"
#include "engine/scenefile/Timeline.h"

namespace {

constexpr const char* winnerFile = "csd_resources/ingame_anim_winner2.csb";
constexpr const char* winnerNode = "user_winner_animation_node";
constexpr const char* usualAnimation = "animation0";

// Seconds for which each winner of a pot is shown.
constexpr float winnerStep = 4.5f;
// Seconds for all winners together. If there are many, each is shown for a shorter time.
constexpr float allWinners = 9;

} // namespace

TableResult::TableResult(ZvLayer& tableLayer, TableSeats& seats) : layer(tableLayer), tableSeats(seats) {}

TableResult::~TableResult() = default;

void TableResult::tellResult(std::function<void()> show) {
    resultToTell = std::move(show);
    for (const auto& node : std::exchange(resultNodes, {}))
        node->removeFromParent();
}

void TableResult::showWaitingResult() {
    if (const auto show = std::exchange(resultToTell, nullptr))
        show();
}

void TableResult::keepForResult(engine::Node* node) {
    if (node)
        resultNodes.emplace_back(node);
}

float TableResult::getWinnerStep(size_t winners) {
    return std::min(winnerStep, allWinners / static_cast<float>(std::max<size_t>(winners, 1)));
}

engine::Node* TableResult::nameHand(const std::string& text, float duration, float delay,
                                    const std::vector<uint16_t>& cardIds, engine::Vec2 position) {
    engine::Node* toast = showTableToast(text, duration, delay, EToastStyle::NOTICE, true, cardIds, position);
    keepForResult(toast);
    UpperEdge::take(delay + duration);
    return toast;
}

void TableResult::showWinnerAnimationOnProfile(ProfilePicSprite* seat, float scale) {
    if (!seat || !engine::files::exists(winnerFile))
        return;
    engine::Node* glow = seat->child(winnerNode);
    if (!glow) {
        const auto fresh = ZvUI::createNodeFromTessel(winnerFile);
        if (!fresh)
            return;
        fresh->setNormalizedPosition({0.5f, 0.5f});
        fresh->setName(winnerNode);
        seat->addChild(fresh, -1);
        glow = fresh;
    }
    if (!winnerAnimTimeline)
        winnerAnimTimeline = engine::Timeline::create(winnerFile);
    keepForResult(glow);
    glow->setScale(scale);
    glow->setVisible(true);
    const auto timeline = engine::as<engine::Timeline>(winnerAnimTimeline->clone());
    timeline->onEnd(usualAnimation, [glow] { glow->setVisible(false); });
    timeline->play(usualAnimation);
    glow->run(timeline);
}

void TableResult::showWinnerLater(int64_t handId, float scale, float delay, const std::string& sound,
                                  float soundDelay) {
    layer.run(engine::sequence(engine::delay(delay), engine::call([this, handId, scale] {
                                   showWinnerAnimationOnProfile(tableSeats.getProfilePicWithHandId(handId), scale);
                               }),
                               engine::delay(soundDelay), engine::call([sound] {
                                   if (!sound.empty())
                                       GameSoundManager::getInstance().playEffect(sound);
                               })));
}
