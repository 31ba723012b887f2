#pragma once

#include "app_core/account/EUserSelectionType.h"
#include "app_core/collectables/ECollectableTypeV2.h"

#include <vector>

// Tells what an id is without the catalogue: every type of collectable has its own range of ids. Holds the fixed lists
// as well: the trophies, the free items, the linear track, the battle pass.
class CollectableIDHelper {
public:
    // Both ends belong to the range.
    struct Range {
        ECollectableTypeV2 type;
        int32_t firstId;
        int32_t lastId;
    };

    static CollectableIDHelper& getInstance();

    // UNKNOWN, which is -1, when the id lies in no range.
    ECollectableTypeV2 getCollectableType(int32_t id) const;
    // Null when the type has no range.
    const Range* getRange(ECollectableTypeV2 type) const;
    std::vector<int32_t> getCollectableIdsOfSpecificType(const std::vector<int32_t>& ids,
                                                         ECollectableTypeV2 type) const;

    // The first trophy for an index outside the list.
    int32_t getSitNGoTrophyIDForIndex(int32_t index) const;
    int32_t getChaadarTrophyIDForIndex(int32_t index) const;
    bool isSitNGoFixedTrophy(int32_t id) const;
    bool isChaadarFixedTrophy(int32_t id) const;

    // The items of a type that everybody has. None, or -1, when the type has no such items.
    std::vector<int32_t> getComplementaryCollectableIDs(ECollectableTypeV2 type) const;
    int32_t getFirstComplementaryCollectableID(ECollectableTypeV2 type) const;
    int32_t getFirstComplementaryCollectableIDForSelectionType(EUserSelectionType type) const;
    ECollectableTypeV2 getSelectionTypeToCollectableType(EUserSelectionType type) const;
    EUserSelectionType getCollectableTypeToSelectionType(ECollectableTypeV2 type) const;

    // Levels begin at 1; -1 for a level outside the list.
    int32_t getBattlePassCollectableID(int32_t level) const;

    // Indexes begin at 0 and are not checked.
    std::vector<int32_t> getLinearChunkCollectableIDsForMainIndex(int32_t index) const;
    std::vector<int32_t> getLinearChunkCollectableIDsForMainID(int32_t mainId) const;
    int32_t getIndexOfMainLinearCollectableID(int32_t mainId) const;
    int32_t getNumberOfChunksInOneLinearCollectable() const;

    const std::vector<int32_t> sitNGoTrophyIds;
    const std::vector<int32_t> chaadarTrophyIds;
    const std::vector<int32_t> battlePassIds;
    const std::vector<int32_t> linearMainIds;

private:
    CollectableIDHelper();
};
