/*
 * When the QA interface is enabled, fetches the SAGA_MAP feature configuration; otherwise does
 * nothing.
 */
#include "app_core/Test_GenericFeatureConfig.h"

#include "app_core/AppConfig.h"
#include "app_core/GenericFeatureConfigManager.h"

void Test_GenericFeatureConfig::test() {
    if (AppConfig::Ins().qaInterfaceEnabled())
        GenericFeatureConfigManager::getInstance().fetchFeatureConfig(EAppFeature::SAGA_MAP);
}
