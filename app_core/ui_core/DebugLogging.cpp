/*
 * Collects log lines in memory and can also show them as toasts.
 */
#include "app_core/ui_core/DebugLogging.h"

#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"

DebugLogging& DebugLogging::getInstance() {
    // Allocated and never destroyed, so it can still be used while the process exits.
    static auto& instance = *new DebugLogging;
    return instance;
}

void DebugLogging::debugLog(const std::string& text, bool showAsToast) {
    if (!AppConfig::Ins().qaInterfaceEnabled())
        return;
    lines.push_back(text);
    if (showAsToast)
        SignalManager::showToast(text);
}
