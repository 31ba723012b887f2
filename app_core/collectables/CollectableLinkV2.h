#pragma once

#include <cstdint>
#include <memory>

enum class ECollectableLinkTypeV2 : int32_t {};

// A relation between two collectables, with the ids keyA and keyB. The manager stores at most one link for each pair.
// No feature uses links yet.
struct CollectableLinkV2 {
    int32_t keyA = 0;
    int32_t keyB = 0;
    ECollectableLinkTypeV2 linkType{};
    int64_t valueA = 0;
    int64_t valueB = 0;
    int64_t valueC = 0;
    int64_t valueD = 0;

    static std::shared_ptr<CollectableLinkV2> create(int32_t keyA, int32_t keyB, ECollectableLinkTypeV2 linkType,
                                                     int64_t valueA, int64_t valueB, int64_t valueC, int64_t valueD) {
        return std::make_shared<CollectableLinkV2>(
            CollectableLinkV2{keyA, keyB, linkType, valueA, valueB, valueC, valueD});
    }
};
