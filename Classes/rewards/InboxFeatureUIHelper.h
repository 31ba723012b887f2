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

// Opens the inbox, and shows the number of unseen messages in the lobby. Main thread only.
class InboxFeatureUIHelper {
public:
    static InboxFeatureUIHelper& getInstance();

    engine::RefPtr<zvui::GenericTwoButtonPopupV2> showMainPopup();
    // Shows the messages, or why there are none.
    void checkAndUpdateInboxScrollView(ZvScrollViewControllerNode* list);
    // Shows the number of unseen messages on the badge inside the node.
    void updateNotificationCountOnDashboard(engine::Node* node);

private:
    // The messages that the open inbox shows.
    std::vector<std::shared_ptr<InboxFeatureTileSpec>> shownTiles;
};
