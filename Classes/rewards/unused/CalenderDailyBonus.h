#pragma once

#include <cstdint>
#include <memory>
#include <vector>

// A calendar with a prize for each day of a month, and grand prizes on some days. Not used by any screen yet.
class CalenderDailyBonus {
public:
    struct Prize {
        enum class EType : int32_t { ITEM = 0 };

        EType prizeType = EType::ITEM;
        int32_t itemId = 0;
        int32_t itemAmount = 0;
    };
    struct DayPrize {
        int32_t dayNumber = 0;
        Prize prizeItem;
    };
    struct GrandPrize {
        int32_t dayNumber = 0;
        std::vector<Prize> prizeList;
    };

    class Data {
    public:
        // Returns an empty calendar until one of the create...() functions is called.
        static Data& getInstance();
        static void createInstanceFromData(const std::vector<DayPrize>& dayPrizes,
                                           const std::vector<GrandPrize>& grandPrizes);
        // Does nothing, since there is no JSON format yet.
        static void createInstanceFromJsonData(const char* json);
        // Fills the calendar with test data: thirty days and two grand prizes.
        static void createTestInstance();

        std::vector<DayPrize> dayPrizes;
        std::vector<GrandPrize> grandPrizes;
    };
};
