#pragma once

#include "Classes/platform/ConsentPopup.h"

// Asks the player what may be recorded about him. The settings open it again.
class GDPRPopup3 : public ConsentPopup {
public:
    static engine::RefPtr<GDPRPopup3> create() { return engine::makeAndInit<GDPRPopup3>(); }
    static engine::RefPtr<GDPRPopup3> show();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

private:
    void save(bool analytics);

    bool analyticsChosen = false;
};
