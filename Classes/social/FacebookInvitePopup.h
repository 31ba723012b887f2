#pragma once

#include "Classes/store/StorePopup.h"

// Asks the player to invite his friends from the social network.
class FacebookInvitePopup : public StorePopup {
public:
    static engine::RefPtr<FacebookInvitePopup> show();
    static engine::RefPtr<FacebookInvitePopup> create();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
};
