#pragma once

#include "Classes/platform/ConsentPopup.h"

// The second step of the old consent form. Nothing opens it; the game uses GDPRPopup3.
class GDPRPopup2 : public ConsentPopup {
public:
    static engine::RefPtr<GDPRPopup2> create() { return engine::makeAndInit<GDPRPopup2>(); }
    static engine::RefPtr<GDPRPopup2> show();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
};
