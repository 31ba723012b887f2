#pragma once

#include <cstdint>
#include <memory>
#include <vector>

struct CollectableV2;
namespace engine {
class Node;
}

// Shows the track of collectables that come part by part: a page for each, with its parts and the points that the
// current one still needs, and what a complete one brings. Nothing opens it yet. Main thread only.
class LinearProgUIHelper {
public:
    static LinearProgUIHelper& getInstance();

    void showShowcasePopup();
    void showMainInfoPopup();
    // Of the current collectable, once all its parts are there.
    void showMainCollectableRewardPopup();
    // A part's reward has no popup of its own.
    void showChunkRewardPopup(int32_t) {}

    // One page of the showcase.
    void updateShowcasePage(engine::Node* page, const std::shared_ptr<CollectableV2>& main);
    void updateChunkUIInShowCasePopup(const std::vector<int32_t>& chunkIds, int64_t userId, engine::Node* page);
    void updateNumOfChunksCollectedText(const std::vector<int32_t>& chunkIds,
                                        const std::shared_ptr<CollectableV2>& main, engine::Node* page);
    void updateChunkPointsText(engine::Node* page, int32_t chunkId);
    void updateMainCollectableRewardAmount(engine::Node* page, const std::shared_ptr<CollectableV2>& main);

    // The complete ones of a player, in his profile.
    void updateCollectableUIInSocialUserInfoPopup(engine::Node* popup, int64_t userId);
};
