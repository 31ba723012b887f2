#include "app_core/content/unused/Test_GenericFeatureConfig.h"

#include "app_core/content/GenericFeatureConfigManager.h"
#include "app_core/settings/AppConfig.h"

void Test_GenericFeatureConfig::test() {
    if (AppConfig::Ins().qaInterfaceEnabled())
        GenericFeatureConfigManager::getInstance().fetchFeatureConfig(EAppFeature::SAGA_MAP);
}
