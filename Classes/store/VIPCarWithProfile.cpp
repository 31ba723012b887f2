#include "Classes/store/VIPCarWithProfile.h"

// The car is missing: members come on foot.

engine::RefPtr<VIPCarWithProfile> VIPCarWithProfile::create(const std::shared_ptr<ClientInfo>&) {
    return nullptr;
}

void VIPCarWithProfile::setNameVisible(bool) {}
