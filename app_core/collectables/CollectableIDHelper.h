#pragma once

#include "app_core/account/EUserSelectionType.h"
#include "app_core/collectables/ECollectableTypeV2.h"

#include <vector>

// Finds the type of a collectable from its id, without the catalogue: every type has its own range of ids. Also
// contains the fixed lists: the trophies, the free items, the battle pass, and the linear track, on which players
// complete collectables in parts (chunks).
class CollectableIDHelper {
public:
    // Both ends are included.
    struct Range {
        ECollectableTypeV2 type;
        int32_t firstId;
        int32_t lastId;
    };

    static CollectableIDHelper& getInstance();

    // Returns UNKNOWN (-1) if the id is in no range.
    ECollectableTypeV2 getCollectableType(int32_t id) const;
    // Null if the type has no range.
    const Range* getRange(ECollectableTypeV2 type) const;
    std::vector<int32_t> getCollectableIdsOfSpecificType(const std::vector<int32_t>& ids,
                                                         ECollectableTypeV2 type) const;

    // These return the first trophy if the index is outside the list.
    int32_t getSitNGoTrophyIDForIndex(int32_t index) const;
    int32_t getChaadarTrophyIDForIndex(int32_t index) const;
    bool isSitNGoFixedTrophy(int32_t id) const;
    bool isChaadarFixedTrophy(int32_t id) const;

    // Return the items of a type that every player has. If there are none, the list is empty and the first id is -1.
    std::vector<int32_t> getComplementaryCollectableIDs(ECollectableTypeV2 type) const;
    int32_t getFirstComplementaryCollectableID(ECollectableTypeV2 type) const;
    int32_t getFirstComplementaryCollectableIDForSelectionType(EUserSelectionType type) const;
    ECollectableTypeV2 getSelectionTypeToCollectableType(EUserSelectionType type) const;
    EUserSelectionType getCollectableTypeToSelectionType(ECollectableTypeV2 type) const;

    // Returns the collectable for a level of the battle pass, starting with level 1, or -1 if there is none.
    int32_t getBattlePassCollectableID(int32_t level) const;

    // Return the chunks that make up a main collectable of the linear track, which is given by its index, starting with
    // 0, or its id. Neither is checked.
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
