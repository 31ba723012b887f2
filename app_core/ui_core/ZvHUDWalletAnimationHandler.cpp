#include "app_core/ui_core/ZvHUDWalletAnimationHandler.h"

#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Actions.h"
#include "engine/nodes/Node.h"
#include "engine/scenefile/Timeline.h"

namespace {

const std::string folder = "csd_resources/ui/hud_walletanim/";

// The frames in which the chips fly to the wallet, in all scene files of this animation.
constexpr int firstFlightFrame = 130;
constexpr int lastFlightFrame = 400;
constexpr const char* piecePrefix = "chip_panel_";
constexpr engine::Vec2 coinMiddle{40, 40};

void placeAtWorld(engine::Node* node, engine::Vec2 world) {
    node->setPosition(node->parent() ? node->parent()->toLocal(world) : world);
}

void aimPieces(engine::Timeline* timeline, engine::Node* pieces, engine::Vec2 world) {
    ZvUI::setPositionInTimeline(timeline, firstFlightFrame, lastFlightFrame, pieces->toLocal(world), piecePrefix);
}

} // namespace

ZvHUDWalletAnimationHandler& ZvHUDWalletAnimationHandler::getInstance() {
    static ZvHUDWalletAnimationHandler handler;
    return handler;
}

void ZvHUDWalletAnimationHandler::showCurrencyFlySmall(engine::Node* parent, engine::Node* startNode,
                                                       engine::Vec2 startPoint, engine::Node* endNode,
                                                       engine::Vec2 endPoint, float scale, ECurrency, int64_t before,
                                                       int64_t after) {
    const auto node =
        parent ? ZvUI::getAnimatedNodeFromTessel(folder + "hud_walletanim_fly_coin_small.csb", "animation_coin_appear")
               : nullptr;
    if (!node)
        return;
    parent->addChild(node);
    updateLabels(node, before, after);

    engine::Timeline* timeline = ZvUI::getExistingTimelineOnNode(node);
    engine::Node* pieces = ZvUI::findNodeWithName(node, "all_chips_panel");
    if (!pieces)
        return;
    pieces->setScale(scale);
    if (!timeline)
        return;
    if (startNode)
        placeAtWorld(pieces, startNode->toWorld(startPoint));
    engine::Vec2 target;
    if (endNode)
        target = endNode->toWorld(endPoint);
    else if (const engine::Node* coin = ZvUI::findNodeWithName(node, "panel_coin"))
        target = coin->toWorld(coinMiddle);
    aimPieces(timeline, pieces, target);
}

void ZvHUDWalletAnimationHandler::showAllRewardsFlyAnim(engine::Node* parent,
                                                        const std::vector<engine::Vec2>& startPoints,
                                                        const std::vector<engine::Vec2>& endPoints, float startScale,
                                                        float endScale, const std::vector<float>& delays,
                                                        const std::vector<std::shared_ptr<GenericPrize>>& prizes) {
    const size_t count = std::min({prizes.size(), startPoints.size(), endPoints.size(), delays.size()});
    for (size_t i = 0; i < count; ++i) {
        if (!prizes[i] || prizes[i]->type != GenericPrize::EType::CURRENCY)
            return;
        const auto currency = static_cast<ECurrency>(prizes[i]->prizeID);
        const int64_t after = UserCurrencyManager::getInstance().getUserBalance(currency);
        showSingleCurrencyRewardFlyAnim(parent, startPoints[i], endPoints[i], startScale, endScale, delays[i], currency,
                                        after - prizes[i]->amount, after);
    }
}

void ZvHUDWalletAnimationHandler::showSingleCurrencyRewardFlyAnim(engine::Node* parent, engine::Vec2 startPoint,
                                                                  engine::Vec2 endPoint, float startScale,
                                                                  float endScale, float delay, ECurrency currency,
                                                                  int64_t before, int64_t after) {
    const std::string path = getCsbFilePathForCurrency(currency);
    if (!parent || before >= after || path.empty())
        return;
    parent->run(engine::sequence(engine::delay(delay), engine::callWithNode([=, this](engine::Node* node) {
                                     createAndAnimateNode(node, startPoint, endPoint, startScale, endScale, path,
                                                          before, after);
                                 })));
}

std::string ZvHUDWalletAnimationHandler::getCsbFilePathForCurrency(ECurrency currency) const {
    switch (currency) {
    case ECurrency::XP: // XP isn't animated.
        return "";
    case ECurrency::GEMS:
        return folder + "hud_walletanim_fly_gem_small_0.csb";
    case ECurrency::BATTLE_PASS_POINTS:
        return folder + "hud_walletanim_fly_bpp_small_0.csb";
    default:
        return folder + "hud_walletanim_fly_coin_small_0.csb";
    }
}

void ZvHUDWalletAnimationHandler::createAndAnimateNode(engine::Node* parent, engine::Vec2 startPoint,
                                                       engine::Vec2 endPoint, float startScale, float endScale,
                                                       const std::string& csbPath, int64_t before, int64_t after) {
    const auto node = parent ? ZvUI::getAnimatedNodeFromTessel(csbPath, "animation_coin_fast") : nullptr;
    if (!node)
        return;
    parent->addChild(node);
    updateLabels(node, before, after);
    engine::Timeline* timeline = ZvUI::getExistingTimelineOnNode(node);
    if (!timeline)
        return;
    setupStartPosition(timeline, node, startPoint, startScale);
    setupEndPosition(node, endPoint, endScale, timeline);
}

void ZvHUDWalletAnimationHandler::updateLabels(engine::Node* node, int64_t before, int64_t after) {
    ZvUI::setuiTextRecursive(node, "amount_before_label", shortAmount(before), true, false);
    ZvUI::setuiTextRecursive(node, "amount_after_label", shortAmount(after), true, false);
    if (after > before)
        ZvUI::setuiTextRecursive(node, "delta_amount", "+" + shortAmount(after - before, 4), true, false);
}

void ZvHUDWalletAnimationHandler::setupStartPosition(engine::Timeline*, engine::Node* node, engine::Vec2 startPoint,
                                                     float scale) {
    engine::Node* pieces = ZvUI::findNodeWithName(node, "all_chips_panel");
    if (!pieces)
        return;
    pieces->setScale(scale);
    placeAtWorld(pieces, startPoint);
}

void ZvHUDWalletAnimationHandler::setupEndPosition(engine::Node* node, engine::Vec2 endPoint, float scale,
                                                   engine::Timeline* timeline) {
    if (engine::Node* panel = ZvUI::findNodeWithName(node, "end_panel")) {
        panel->setPosition(endPoint);
        panel->setScale(scale);
    }
    engine::Node* coin = ZvUI::findNodeWithName(node, "panel_coin");
    if (!coin)
        return;
    placeAtWorld(coin, endPoint);
    updateGoldedSunFlare(node, coin, scale);
    if (engine::Node* pieces = ZvUI::findNodeWithName(node, "all_chips_panel"))
        aimPieces(timeline, pieces, coin->toWorld(coinMiddle));
}

void ZvHUDWalletAnimationHandler::updateGoldedSunFlare(engine::Node* node, engine::Node* coinNode, float scale) {
    engine::Node* flare = ZvUI::findNodeWithName(node, "golden_sun_flare_parent");
    const engine::Node* place = ZvUI::findNodeWithName(coinNode, "golden_sun_flare_2_pos");
    if (!flare || !place)
        return;
    placeAtWorld(flare, coinNode->toWorld(place->position()));
    flare->setScale(scale);
}
