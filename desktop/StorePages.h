#pragma once

#include <string>

namespace desktop {

// The pages of apps in the phone's store. There is none here: a popup tells what would show, and an app that is not
// there yet can be "installed", which only makes the game believe it. Any thread.
class StorePages {
public:
    // The part of "market://details?id=PACKAGE" behind "id="; empty when there is none.
    static std::string packageIn(const std::string& address);
    static void open(const std::string& package);
    static void openReview();
    static bool isInstalled(const std::string& package);
};

} // namespace desktop
