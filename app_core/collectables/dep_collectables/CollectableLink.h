#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace dep_collectables {

// A relation between two first-generation collectables, with the ids keyA and keyB. The manager stores at most one link
// for each pair. No feature uses links yet.
struct CollectableLink {
    std::string keyA;
    std::string keyB;
    int32_t linkType = 0;
    int64_t valueA = 0;
    int64_t valueB = 0;
    int64_t valueC = 0;
    int64_t valueD = 0;

    static std::shared_ptr<CollectableLink> create(const std::string& keyA, const std::string& keyB, int32_t linkType,
                                                   int64_t valueA, int64_t valueB, int64_t valueC, int64_t valueD) {
        return std::make_shared<CollectableLink>(CollectableLink{keyA, keyB, linkType, valueA, valueB, valueC, valueD});
    }
};

} // namespace dep_collectables
