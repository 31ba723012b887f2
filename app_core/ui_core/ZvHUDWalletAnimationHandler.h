#pragma once

#include "engine/core/Vec2.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Node;
class Timeline;
} // namespace engine

class GenericPrize;
enum class ECurrency : int32_t;

// Animates winnings that fly to the wallet. The wallet must already contain them: the labels count from the old balance
// to the new one.
class ZvHUDWalletAnimationHandler {
public:
    static ZvHUDWalletAnimationHandler& getInstance();

    void showCurrencyFlySmall(engine::Node* parent, engine::Node* startNode, engine::Vec2 startPoint,
                              engine::Node* endNode, engine::Vec2 endPoint, float scale, ECurrency currency,
                              int64_t before, int64_t after);
    // Animates the currency prizes, and stops at the first prize of another type.
    void showAllRewardsFlyAnim(engine::Node* parent, const std::vector<engine::Vec2>& startPoints,
                               const std::vector<engine::Vec2>& endPoints, float startScale, float endScale,
                               const std::vector<float>& delays,
                               const std::vector<std::shared_ptr<GenericPrize>>& prizes);
    void showSingleCurrencyRewardFlyAnim(engine::Node* parent, engine::Vec2 startPoint, engine::Vec2 endPoint,
                                         float startScale, float endScale, float delay, ECurrency currency,
                                         int64_t before, int64_t after);
    std::string getCsbFilePathForCurrency(ECurrency currency) const;
    void createAndAnimateNode(engine::Node* parent, engine::Vec2 startPoint, engine::Vec2 endPoint, float startScale,
                              float endScale, const std::string& csbPath, int64_t before, int64_t after);

    void updateLabels(engine::Node* node, int64_t before, int64_t after);
    void setupStartPosition(engine::Timeline* timeline, engine::Node* node, engine::Vec2 startPoint, float scale);
    void setupEndPosition(engine::Node* node, engine::Vec2 endPoint, float scale, engine::Timeline* timeline);
    void updateGoldedSunFlare(engine::Node* node, engine::Node* coinNode, float scale);
};
