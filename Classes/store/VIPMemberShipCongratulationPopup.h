/*
 * Declares a popup that create() only builds and show() also adds to the PopupManager.
 */
#pragma once

#include "Classes/store/StorePopup.h"

// Welcomes a new VIP member.
class VIPMemberShipCongratulationPopup : public StorePopup {
public:
    static engine::RefPtr<VIPMemberShipCongratulationPopup> show();
    static engine::RefPtr<VIPMemberShipCongratulationPopup> create();

    bool init() override;
};
