#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

// A gift that players send each other at the table, from the packaged list of all of them. Main thread only.
class InGameGift {
public:
    using Gifts = std::map<int, std::shared_ptr<InGameGift>>;

    // Reads the list anew. A wrong entry is left out, and a list that cannot be read changes nothing.
    static void initGiftList();
    // Null for an unknown one.
    static std::shared_ptr<InGameGift> getGift(int id);
    static Gifts getGiftMap();
    std::string getImagePath() const;

    int32_t id = 0;
    std::string name;
    int64_t price = 0;
    int32_t numOfFrames = 0;
};
