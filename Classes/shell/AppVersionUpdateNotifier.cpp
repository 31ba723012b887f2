#include "Classes/shell/AppVersionUpdateNotifier.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/Utils.h"
#include "engine/device/Device.h"

namespace {

// Returns the version without its dots. The versions in the configuration have the same form.
int installedVersion() {
    return Utils::appVersionToInt(engine::appVersion());
}

} // namespace

AppVersionUpdateNotifier& AppVersionUpdateNotifier::getInstance() {
    static AppVersionUpdateNotifier instance;
    return instance;
}

bool AppVersionUpdateNotifier::forceUpdateRequired() const {
    return installedVersion() < AppConfig::Ins().min_appversion_forceupdate;
}

bool AppVersionUpdateNotifier::updatePromptRequired() const {
    return installedVersion() < AppConfig::Ins().min_appversion_prompt;
}
