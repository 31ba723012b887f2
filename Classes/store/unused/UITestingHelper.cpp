/*
 * Steps through a fixed list with one static counter that all callers share.
 */
#include "Classes/store/unused/UITestingHelper.h"

std::string UITestingHelper::getRandomPriceString() {
    static constexpr const char* prices[] = {
        "$ 55.00",
        "For $ 5.00",
        "For IDR 1155.0000",
        "For ¢ 990000.00",
        "For £ 1000000000.00",
        "For ¥ 1000000000.00",
        "For ₤ 1000000000.00",
        "For ฿ 1000000000.00",
        "For € 1000000000.00",
        "For ₹ 1000000000.00",
        "For ֏ 1000000000.00",
    };
    static size_t next = 0;
    // The remainder keeps the index in range: with 11 prices, the twelfth call returns the first
    // one again.
    return prices[next++ % std::size(prices)];
}
