#pragma once

#include "Classes/platform/ConsentPopup.h"

// The first step of the old consent form: whether advertisements may be personalised. GDPRPopup2 asks about the rest.
// Nothing opens it; the game uses GDPRPopup3.
class GDPRPopup1 : public ConsentPopup {
public:
    static engine::RefPtr<GDPRPopup1> create() { return engine::makeAndInit<GDPRPopup1>(); }
    static engine::RefPtr<GDPRPopup1> show();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
};
