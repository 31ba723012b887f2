#pragma once

#include "engine/core/RefPtr.h"

namespace engine {
class Node;
}
namespace zvui {
class GenericTwoButtonPopupV2;
}

// Opens the inbox and counts what is new in it. Main thread only.
class InboxFeatureUIHelper {
public:
    static InboxFeatureUIHelper& getInstance();

    engine::RefPtr<zvui::GenericTwoButtonPopupV2> showMainPopup();
    // On the badge below the node.
    void updateNotificationCountOnDashboard(engine::Node* node);
};
