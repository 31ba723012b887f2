/*
 * Asks the direct children that implement AdsInterface; others don't count, and an empty scene
 * allows ads.
 */
#include "app_core/ui_core/ZvScene.h"

#include "app_core/ui_core/AdsInterface.h"

bool ZvScene::canAdsBeShown() {
    return std::all_of(children().begin(), children().end(), [](const engine::RefPtr<engine::Node>& child) {
        auto* part = dynamic_cast<AdsInterface*>(child.get());
        return !part || part->canAdsBeShown();
    });
}
