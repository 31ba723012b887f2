#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

// A gift that players send each other at the table.
class InGameGift {
public:
    // Null for an unknown one.
    static std::shared_ptr<InGameGift> getGift(int id);
    static std::map<int, std::shared_ptr<InGameGift>> getGiftMap();
    std::string getImagePath() const;

    int32_t id = 0;
    std::string name;
    int64_t price = 0;
    int32_t numOfFrames = 0;
};
