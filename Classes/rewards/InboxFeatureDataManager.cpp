#include "Classes/rewards/InboxFeatureDataManager.h"

// The inbox is missing: there are no messages.

InboxFeatureDataManager& InboxFeatureDataManager::getInstance() {
    static InboxFeatureDataManager instance;
    return instance;
}
