#pragma once

#include "Classes/store/StorePopup.h"

// A popup that asks players to invite friends from the social network.
class FacebookInvitePopup : public StorePopup {
public:
    static engine::RefPtr<FacebookInvitePopup> show();
    static engine::RefPtr<FacebookInvitePopup> create();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
};
