#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

// A gift that players can send each other at a table. The list of gifts is part of the app's package. Main thread only.
class InGameGift {
public:
    using Gifts = std::map<int, std::shared_ptr<InGameGift>>;

    // Reads the list again. Skips invalid entries, and changes nothing if the file can't be read.
    static void initGiftList();
    // Returns null if the id is unknown.
    static std::shared_ptr<InGameGift> getGift(int id);
    static Gifts getGiftMap();
    std::string getImagePath() const;

    int32_t id = 0;
    std::string name;
    int64_t price = 0;
    int32_t numOfFrames = 0;
};
