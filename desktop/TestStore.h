#pragma once

#include <functional>
#include <string>

namespace desktop {

// The phone's store, in which nothing is charged.
class TestStore {
public:
    // Tells once, on the main thread, whether the product was bought. Any thread may ask.
    static void offer(const std::string& product, std::function<void(bool bought)> onEnd);
};

} // namespace desktop
