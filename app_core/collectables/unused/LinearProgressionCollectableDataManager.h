#pragma once

#include "app_core/collectables/CollectableV2.h"
#include "app_core/events/Signal.h"

#include <vector>

// The linear track: main collectables that the player completes one after the other by playing. Each consists of
// chunks. Pots earn points for the current chunk, a full chunk can be claimed for its reward, and once all chunks have
// been claimed, so can the main collectable. Functions that return an id return -1 if there is none. Main thread only.
// The game never uses it.
class LinearProgressionCollectableDataManager {
public:
    static LinearProgressionCollectableDataManager& getInstance();

    // Starts to count pots. Each pot, won or lost, earns as many points as the current momentum, which doubles with
    // each won pot, up to 8.
    void initSignalConnections();
    void addPoints(int64_t points);
    int64_t getMomentum() const;
    void incrementMomentum();
    void resetMomentum();

    // The main collectable on which the player is working, and its current chunk: the first ones that they don't have
    // yet.
    int32_t getCurrentMainCollectableID() const;
    int32_t getCurrentChunkID() const;
    std::vector<std::shared_ptr<CollectableV2>> getMainCollectables() const;
    std::vector<int32_t> getChunkCollectableIDs(int32_t mainId) const;
    std::vector<int32_t> getChunkIDsAlreadyCollected(int32_t mainId) const;
    std::vector<int32_t> getMainCollectablesAlreadyCollected() const;

    // Returns the points for the current chunk, whatever the id, because there is only one balance.
    int64_t getProgressForChunk(int32_t chunkId) const;
    // -1 if the catalogue doesn't contain the chunk.
    int64_t getPointsRequiredForChunk(int32_t chunkId) const;
    bool isChunkProgressComplete(int32_t chunkId) const;
    bool anyClaimPendingForChunkCollectable() const;
    bool anyClaimPendingForMainCollectable() const;
    bool areAllChunksCollected(int32_t mainId) const;

    void claimCurrentChunk();
    void addChunkCollectableToUserInventory(int32_t chunkId);
    void claimCurrentMainCollectable();
    void addMainCollectableToUserInventory(int32_t mainId);

    // Adds 500 points, to try out the track.
    void TEST();

private:
    LinearProgressionCollectableDataManager() = default;

    size_t momentumIndex = 0;
    ScopedConnection potWinConnection;
    ScopedConnection potLoseConnection;
};
