#pragma once

#include <cstdint>
#include <memory>
#include <vector>

struct CollectableV2;
namespace engine {
class Node;
}

// Shows the collectables that the player earns part by part, one after another. Each has a page with its parts, the
// points that the current part still needs, and the reward for all parts. Not used yet. Main thread only.
class LinearProgUIHelper {
public:
    static LinearProgUIHelper& getInstance();

    void showShowcasePopup();
    void showMainInfoPopup();
    // Opens a popup with the reward for the current collectable. Call it when the player has all its parts.
    void showMainCollectableRewardPopup();
    // Does nothing, since the reward for a part has no popup.
    void showChunkRewardPopup(int32_t) {}

    // Update the page of a collectable, or some of its texts and pictures.
    void updateShowcasePage(engine::Node* page, const std::shared_ptr<CollectableV2>& main);
    void updateChunkUIInShowCasePopup(const std::vector<int32_t>& chunkIds, int64_t userId, engine::Node* page);
    void updateNumOfChunksCollectedText(const std::vector<int32_t>& chunkIds,
                                        const std::shared_ptr<CollectableV2>& main, engine::Node* page);
    void updateChunkPointsText(engine::Node* page, int32_t chunkId);
    void updateMainCollectableRewardAmount(engine::Node* page, const std::shared_ptr<CollectableV2>& main);

    // Shows the complete collectables of a player in their profile.
    void updateCollectableUIInSocialUserInfoPopup(engine::Node* popup, int64_t userId);
};
