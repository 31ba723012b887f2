#include "Classes/table_games/blackjack/BlackJackCardLayerTesselUtils.h"

#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"

namespace {

using ActionType = VadBetActionClass::ActionType;

struct Callout {
    ActionType action;
    const char* animation;
    const char* image;
};
constexpr Callout callouts[] = {
    {ActionType::DEAL, "animation_Callout_Intro", "Callout_Deal.png"},
    {ActionType::STAND, "animation_Stand", "Callout_Stand.png"},
    {ActionType::HIT, "animation_Callout_Intro", "Callout_Hit.png"},
    {ActionType::SPLIT, "animation_Split", "Callout_Split.png"},
    {ActionType::DOUBLEDOWN, "animation_Callout_Intro", "Callout_Double.png"},
    {ActionType::INSURE, "animation_Callout_Intro", "Callout_Insure.png"},
    {ActionType::DONT_INSURE, "animation_Callout_Intro", "Callout_DontInsure.png"},
};

const Callout* calloutOf(ActionType action) {
    const auto* found = std::ranges::find(callouts, action, &Callout::action);
    return found == std::end(callouts) ? nullptr : found;
}

constexpr float celebrationVibration = 1;

GameSoundManager& sounds() {
    return GameSoundManager::getInstance();
}

} // namespace

const BlackJackCardLayerTesselUtils& BlackJackCardLayerTesselUtils::getInstance() {
    static const BlackJackCardLayerTesselUtils instance;
    return instance;
}

std::string BlackJackCardLayerTesselUtils::getNodeNameForHandPointer(int relativeSeat) const {
    return relativeSeat == 0 ? "FileNode_1" : relativeSeat == 1 ? "FileNode_2" : "FileNode_3";
}

std::string BlackJackCardLayerTesselUtils::getPathCSBForHandPointer(int relativeSeat) const {
    return folder + (relativeSeat == 0   ? "/Layer_Hand_Mid.csb"
                     : relativeSeat == 1 ? "/Layer_Hand_Left.csb"
                                         : "/Layer_Hand_Right.csb");
}

engine::Vec2 BlackJackCardLayerTesselUtils::getPositionForProfilePic(engine::Node* root, int relativeSeat) const {
    const engine::Node* place =
        ZvUI::findNodeWithName(root, "position_node_player_profile_" + std::to_string(relativeSeat));
    if (!place || !place->parent())
        return {};
    const engine::Rect box = place->boundingBox();
    return place->parent()->toWorld(box.center());
}

std::string BlackJackCardLayerTesselUtils::getAnimationNameForBetAction(ActionType action) const {
    const Callout* callout = calloutOf(action);
    return callout ? callout->animation : "";
}

std::string BlackJackCardLayerTesselUtils::getImagePathForCallout(ActionType action) const {
    const Callout* callout = calloutOf(action);
    return callout ? folder + "/" + callout->image : "";
}

engine::RefPtr<engine::Node> BlackJackCardLayerTesselUtils::load(const std::string& path) {
    return ZvUI::getAnimatedNodeFromTessel(path, "animation_Intro", false, true);
}

engine::Node* BlackJackCardLayerTesselUtils::place(const engine::RefPtr<engine::Node>& node, engine::Node* parent,
                                                   engine::Vec2 at, float scale, int z) {
    if (!node)
        return nullptr;
    const engine::Size size = node->size();
    node->setScale(scale);
    node->setPosition(at - engine::Vec2{size.width, size.height} * (scale / 2));
    parent->addChild(node, z);
    return node;
}

engine::Node* BlackJackCardLayerTesselUtils::addDealerBustAnimation(engine::Node* parent, engine::Vec2 at, float scale,
                                                                    int z) const {
    const auto node = load(getPathCSBForDealerBustAnim());
    ZvUI::translateAndFit(node);
    sounds().playEffect("sounds/blackjack/dealer_busted.mp3");
    return place(node, parent, at, scale, z);
}

engine::Node* BlackJackCardLayerTesselUtils::addChipAddOnBetIncreaseAnimation(engine::Node* parent, engine::Vec2 at,
                                                                              float scale, int z) const {
    sounds().playEffect("sounds/blackjack/chip_adding_to_table2.mp3");
    return place(load(getPathCSBForChipIncreaseOnBetAnim()), parent, at, scale, z);
}

engine::Node* BlackJackCardLayerTesselUtils::addAllInAnimation(engine::Node* parent, engine::Vec2 at, float scale,
                                                               int z) const {
    const auto node = load(getPathCSBForAllInAnim());
    ZvUI::translateAndFit(node);
    return place(node, parent, at, scale, z);
}

void BlackJackCardLayerTesselUtils::addWinLoseTagAnimation(int tag, engine::Node* parent, engine::Vec2 at, float scale,
                                                           int z, float delay) const {
    const std::string path = tag == WIN    ? getPathCSBForWinTagAnim()
                             : tag == LOSE ? getPathCSBForLoseTagAnim()
                             : tag == PUSH ? getPathCSBForPushTagAnim()
                                           : getPathCSBForBustTagAnim();
    parent->run(engine::sequence(engine::delay(delay), engine::call([=] {
                                     const auto node = load(path);
                                     ZvUI::translateAndFit(node);
                                     place(node, parent, at, scale, z);
                                 })));
}

void BlackJackCardLayerTesselUtils::addBlackjackAnimation(engine::Node* parent, engine::Vec2 at, float scale, int z,
                                                          float delay, bool celebrate) const {
    const std::string path = getPathCSBForBlackjackAnim();
    parent->run(engine::sequence(engine::delay(delay), engine::call([=] {
                                     place(load(path), parent, at, scale, z);
                                     sounds().playEffect("sounds/blackjack/blackjack.mp3");
                                     if (celebrate) {
                                         sounds().playEffect("sounds/claps.mp3");
                                         sounds().vibrateDevice(celebrationVibration);
                                     }
                                 })));
}

void BlackJackCardLayerTesselUtils::addChipGainTossUpAnimation(engine::Node* parent, engine::Vec2 at, float scale,
                                                               int z, float delay, int64_t amount) const {
    const std::string path = amount >= 1 ? getPathCSBForChipGainAnimGreen() : getPathCSBForChipGainAnimRed();
    const std::string text = (amount >= 0 ? "+ " : "- ") + shortAmount(std::abs(amount), 3);
    parent->run(engine::sequence(engine::delay(delay), engine::call([=] {
                                     const auto node = load(path);
                                     ZvUI::setuiTextRecursive(node, "amount_label", text);
                                     place(node, parent, at, scale, z);
                                 })));
}
