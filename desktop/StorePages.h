#pragma once

#include <string>

namespace desktop {

// Simulates the pages of apps in the phone's store. A popup says which page would open. The player can "install" a
// missing app, but that only makes the game believe it. Thread-safe.
class StorePages {
public:
    // Returns the PACKAGE in "market://details?id=PACKAGE", or an empty string if there is none.
    static std::string packageIn(const std::string& address);
    static void open(const std::string& package);
    static void openReview();
    static bool isInstalled(const std::string& package);
};

} // namespace desktop
