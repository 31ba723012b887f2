/*
 * Both functions judge an address by its prefix and share openIf, which either hands it to the
 * device or writes it to the log.
 */
#include "Classes/platform/WebPages.h"

#include "engine/core/Core.h"
#include "engine/device/Device.h"

namespace {

bool isWebPage(const std::string& address) {
    return address.starts_with("https://") || address.starts_with("http://");
}

void openIf(bool allowed, const std::string& address) {
    if (allowed)
        engine::openUrl(address);
    else
        engine::log("WebPages: refused to open \"%s\", since its scheme is not allowed", address.c_str());
}

} // namespace

void openWebPage(const std::string& address) {
    openIf(isWebPage(address), address);
}

void openStorePage(const std::string& address) {
    openIf(isWebPage(address) || address.starts_with("market:"), address);
}
