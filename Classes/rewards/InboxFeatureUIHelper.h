#pragma once

#include "engine/core/RefPtr.h"

#include <memory>
#include <vector>

namespace engine {
class Node;
}
namespace zvui {
class GenericTwoButtonPopupV2;
}
class InboxFeatureTileSpec;
class ZvScrollViewControllerNode;

// Opens the inbox and counts what is new in it. Main thread only.
class InboxFeatureUIHelper {
public:
    static InboxFeatureUIHelper& getInstance();

    engine::RefPtr<zvui::GenericTwoButtonPopupV2> showMainPopup();
    // The messages, or why there are none.
    void checkAndUpdateInboxScrollView(ZvScrollViewControllerNode* list);
    // On the badge below the node.
    void updateNotificationCountOnDashboard(engine::Node* node);

private:
    // What the open inbox lists now.
    std::vector<std::shared_ptr<InboxFeatureTileSpec>> shownTiles;
};
