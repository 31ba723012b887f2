/*
 * Answers questions about collectables with two constant tables and arithmetic on ids. One table
 * links a type to its range of ids, the other links a place on the profile to a type and its
 * number of free items. The constructor derives the fixed lists from the first table, so moving a
 * range moves its list too. Chunk ids are calculated on request, and nothing changes after
 * construction.
 */
#include "app_core/collectables/CollectableIDHelper.h"

namespace {

using Range = CollectableIDHelper::Range;

// Sorted by type. The ranges don't overlap.
constexpr Range ranges[] = {
    {ECollectableTypeV2::SITNGO_RING, 1001, 1100},    {ECollectableTypeV2::SITNGO_EVENT_RING, 1101, 1200},
    {ECollectableTypeV2::CHAADAR_RING, 1501, 1600},   {ECollectableTypeV2::CHAADAR_EVENT_RING, 1601, 1700},
    {ECollectableTypeV2::PROFILE_TAG, 4001, 6000},    {ECollectableTypeV2::PROFILE_CHARACTER, 6001, 8000},
    {ECollectableTypeV2::PROFILE_BANNER, 2001, 4000}, {ECollectableTypeV2::LINEAR_MAIN, 8001, 9000},
    {ECollectableTypeV2::LINEAR_CHUNK, 9001, 10000},  {ECollectableTypeV2::BATTLE_PASS, 10101, 10120},
};

// How many collectables of each type the code itself refers to. They have the first ids of the type's range.
constexpr int32_t numSitNGoTrophies = 5;
constexpr int32_t numChaadarTrophies = 5;
constexpr int32_t numBattlePassLevels = 2;
// With ten main collectables, the last chunk id is 9001 + 10 * 9 + 3 = 9094, still inside the
// range of LINEAR_CHUNK.
constexpr int32_t numLinearMains = 10;
// Must not exceed chunkGroupStep, or neighbouring main collectables would share chunk ids.
constexpr int32_t numChunksInOneMain = 4;
// On the linear track, each main collectable is made up of chunks with consecutive ids. Those of the next main
// collectable start this much higher.
constexpr int32_t chunkGroupStep = 10;

// The type of collectable for each place on the profile, and how many items of that type every player has.
struct ProfilePlace {
    EUserSelectionType selection;
    ECollectableTypeV2 type;
    int32_t numFree;
};
// No selection or type occurs twice, so the table can be searched in both directions.
constexpr ProfilePlace places[] = {
    {EUserSelectionType::SELECTION_TYPE_TAG, ECollectableTypeV2::PROFILE_TAG, 5},
    {EUserSelectionType::SELECTION_TYPE_BANNER, ECollectableTypeV2::PROFILE_BANNER, 4},
    {EUserSelectionType::SELECTION_TYPE_CHARACTER, ECollectableTypeV2::PROFILE_CHARACTER, 5},
};

// The type must have a row in ranges, because the result of the search is dereferenced directly.
constexpr int32_t firstIdOf(ECollectableTypeV2 type) {
    return std::ranges::find(ranges, type, &Range::type)->firstId;
}

// For example, 1001 and 5 give 1001 to 1005. The count must not be negative, because the cast
// would turn it into a huge size.
std::vector<int32_t> consecutive(int32_t firstId, int32_t count) {
    std::vector<int32_t> ids(static_cast<size_t>(count));
    std::iota(ids.begin(), ids.end(), firstId);
    return ids;
}

bool contains(const std::vector<int32_t>& ids, int32_t id) {
    return std::ranges::find(ids, id) != ids.end();
}

// A negative index has to be ruled out before the cast to size_t, which would turn it into a huge
// position.
int32_t atIndexOr(const std::vector<int32_t>& ids, int32_t index, int32_t fallback) {
    return index >= 0 && index < std::ssize(ids) ? ids[static_cast<size_t>(index)] : fallback;
}

} // namespace

CollectableIDHelper& CollectableIDHelper::getInstance() {
    static CollectableIDHelper instance;
    return instance;
}

CollectableIDHelper::CollectableIDHelper()
    : sitNGoTrophyIds(consecutive(firstIdOf(ECollectableTypeV2::SITNGO_RING), numSitNGoTrophies)),
      chaadarTrophyIds(consecutive(firstIdOf(ECollectableTypeV2::CHAADAR_RING), numChaadarTrophies)),
      battlePassIds(consecutive(firstIdOf(ECollectableTypeV2::BATTLE_PASS), numBattlePassLevels)),
      linearMainIds(consecutive(firstIdOf(ECollectableTypeV2::LINEAR_MAIN), numLinearMains)) {}

ECollectableTypeV2 CollectableIDHelper::getCollectableType(int32_t id) const {
    // The order of the rows doesn't matter here, because an id is in one range at most. Ids in the
    // gaps, such as 10050, give UNKNOWN.
    for (const Range& range : ranges)
        if (range.firstId <= id && id <= range.lastId)
            return range.type;
    return ECollectableTypeV2::UNKNOWN;
}

const CollectableIDHelper::Range* CollectableIDHelper::getRange(ECollectableTypeV2 type) const {
    const Range* found = std::ranges::find(ranges, type, &Range::type);
    return found == std::end(ranges) ? nullptr : found;
}

std::vector<int32_t> CollectableIDHelper::getCollectableIdsOfSpecificType(const std::vector<int32_t>& ids,
                                                                          ECollectableTypeV2 type) const {
    std::vector<int32_t> found;
    // Keeps the order and the duplicates of the input. Asking for UNKNOWN returns the ids that are
    // in no range.
    std::ranges::copy_if(ids, std::back_inserter(found), [&](int32_t id) { return getCollectableType(id) == type; });
    return found;
}

// Index 2 gives 1003, while -1 and 5 both give 1001.
int32_t CollectableIDHelper::getSitNGoTrophyIDForIndex(int32_t index) const {
    return atIndexOr(sitNGoTrophyIds, index, sitNGoTrophyIds.front());
}

int32_t CollectableIDHelper::getChaadarTrophyIDForIndex(int32_t index) const {
    return atIndexOr(chaadarTrophyIds, index, chaadarTrophyIds.front());
}

// Tests the fixed list and not the range: 1006 has the type SITNGO_RING but isn't a fixed trophy.
bool CollectableIDHelper::isSitNGoFixedTrophy(int32_t id) const {
    return contains(sitNGoTrophyIds, id);
}

bool CollectableIDHelper::isChaadarFixedTrophy(int32_t id) const {
    return contains(chaadarTrophyIds, id);
}

// The free items have the first ids of the type's range, so PROFILE_BANNER with 4 free items gives
// 2001 to 2004.
std::vector<int32_t> CollectableIDHelper::getComplementaryCollectableIDs(ECollectableTypeV2 type) const {
    const ProfilePlace* place = std::ranges::find(places, type, &ProfilePlace::type);
    return place == std::end(places) ? std::vector<int32_t>{} : consecutive(firstIdOf(type), place->numFree);
}

int32_t CollectableIDHelper::getFirstComplementaryCollectableID(ECollectableTypeV2 type) const {
    return atIndexOr(getComplementaryCollectableIDs(type), 0, -1);
}

// A selection without a place becomes UNKNOWN, which has no free items either, so the result is
// -1.
int32_t CollectableIDHelper::getFirstComplementaryCollectableIDForSelectionType(EUserSelectionType type) const {
    return getFirstComplementaryCollectableID(getSelectionTypeToCollectableType(type));
}

ECollectableTypeV2 CollectableIDHelper::getSelectionTypeToCollectableType(EUserSelectionType type) const {
    const ProfilePlace* place = std::ranges::find(places, type, &ProfilePlace::selection);
    return place == std::end(places) ? ECollectableTypeV2::UNKNOWN : place->type;
}

EUserSelectionType CollectableIDHelper::getCollectableTypeToSelectionType(ECollectableTypeV2 type) const {
    const ProfilePlace* place = std::ranges::find(places, type, &ProfilePlace::type);
    return place == std::end(places) ? EUserSelectionType::UNKNOWN : place->selection;
}

// Levels start with 1 but the list starts with 0: level 2 gives 10102, while levels 0 and 3 are
// outside the list and give -1.
int32_t CollectableIDHelper::getBattlePassCollectableID(int32_t level) const {
    return atIndexOr(battlePassIds, level - 1, -1);
}

// Index 2 starts at 9001 + 10 * 2 = 9021 and gives 9021 to 9024.
std::vector<int32_t> CollectableIDHelper::getLinearChunkCollectableIDsForMainIndex(int32_t index) const {
    return consecutive(firstIdOf(ECollectableTypeV2::LINEAR_CHUNK) + chunkGroupStep * index, numChunksInOneMain);
}

std::vector<int32_t> CollectableIDHelper::getLinearChunkCollectableIDsForMainID(int32_t mainId) const {
    return getLinearChunkCollectableIDsForMainIndex(getIndexOfMainLinearCollectableID(mainId));
}

// Works because the main ids are consecutive: 8003 - 8001 = 2. An id below the range gives a
// negative index.
int32_t CollectableIDHelper::getIndexOfMainLinearCollectableID(int32_t mainId) const {
    return mainId - firstIdOf(ECollectableTypeV2::LINEAR_MAIN);
}

int32_t CollectableIDHelper::getNumberOfChunksInOneLinearCollectable() const {
    return numChunksInOneMain;
}
