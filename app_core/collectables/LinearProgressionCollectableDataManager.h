#pragma once

#include "app_core/collectables/CollectableV2.h"
#include "app_core/events/Signal.h"

#include <vector>

// A track of collectables that the player fills by playing. Pots bring points, points fill the current chunk, a full
// chunk is claimed for its reward, and all chunks together give the main collectable, after which the next one begins.
// Ids are -1 when there is none. Main thread only.
class LinearProgressionCollectableDataManager {
public:
    static LinearProgressionCollectableDataManager& getInstance();

    // From then on pots bring points: as many as the momentum, which doubles with each pot that is won.
    void initSignalConnections();
    void addPoints(int64_t points);
    int64_t getMomentum() const;
    void incrementMomentum();
    void resetMomentum();

    // The first one that the player doesn't have yet.
    int32_t getCurrentMainCollectableID() const;
    int32_t getCurrentChunkID() const;
    std::vector<std::shared_ptr<CollectableV2>> getMainCollectables() const;
    std::vector<int32_t> getChunkCollectableIDs(int32_t mainId) const;
    std::vector<int32_t> getChunkIDsAlreadyCollected(int32_t mainId) const;
    std::vector<int32_t> getMainCollectablesAlreadyCollected() const;

    // There is one balance of points, and it belongs to the current chunk.
    int64_t getProgressForChunk(int32_t chunkId) const;
    // -1 when the catalogue lacks the chunk.
    int64_t getPointsRequiredForChunk(int32_t chunkId) const;
    bool isChunkProgressComplete(int32_t chunkId) const;
    bool anyClaimPendingForChunkCollectable() const;
    bool anyClaimPendingForMainCollectable() const;
    bool areAllChunksCollected(int32_t mainId) const;

    void claimCurrentChunk();
    void addChunkCollectableToUserInventory(int32_t chunkId);
    void claimCurrentMainCollectable();
    void addMainCollectableToUserInventory(int32_t mainId);

    // For developers.
    void TEST();

private:
    LinearProgressionCollectableDataManager() = default;

    size_t momentumIndex = 0;
    ScopedConnection potWinConnection;
    ScopedConnection potLoseConnection;
};
