/*
 * Acts out the app store with popups and one saved flag per package. open() sets the flag when the
 * player chooses to install, and isInstalled() reads it, so a later check finds the app present.
 * Both popups are posted to the main thread.
 */
#include "desktop/StorePages.h"

#include "desktop/PhonePopup.h"
#include "engine/core/Core.h"
#include "engine/store/Store.h"

namespace desktop {

namespace {

constexpr const char* title = "TEST STORE";
constexpr const char* back = "Back";
constexpr const char* install = "Install";

std::string installedKey(const std::string& package) {
    return "phone_installed_" + package;
}

} // namespace

std::string StorePages::packageIn(const std::string& address) {
    constexpr std::string_view key = "id=";
    const size_t start = address.find(key);
    if (start == std::string::npos)
        return "";
    const std::string package = address.substr(start + key.size());
    return package.substr(0, package.find('&'));
}

void StorePages::open(const std::string& package) {
    engine::onMainThread([package] {
        // Checked when the popup is made, not when open() is called. Without a package, or with
        // one that is already installed, the popup offers only Back.
        const bool canInstall = !package.empty() && !isInstalled(package);
        PhonePopup::ask(title,
                        "Here you would see the page of this app:\n" + package +
                            (canInstall ? "\n\nNothing is installed. The game only thinks so." : ""),
                        canInstall ? std::vector<std::string>{back, install} : std::vector<std::string>{back},
                        [package](const std::string& button) {
                            if (button != install)
                                return;
                            engine::store().setBool(installedKey(package), true);
                            engine::store().flush();
                        });
    });
}

void StorePages::openReview() {
    engine::onMainThread(
        [] { PhonePopup::ask(title, "Here you would rate this game, and write what you think of it.", {back}, {}); });
}

bool StorePages::isInstalled(const std::string& package) {
    return engine::store().getBool(installedKey(package));
}

} // namespace desktop
