#pragma once

#include "Classes/platform/ConsentPopup.h"

// The current consent form. Players can open it again in the settings.
class GDPRPopup3 : public ConsentPopup {
public:
    static engine::RefPtr<GDPRPopup3> create() { return engine::makeAndInit<GDPRPopup3>(); }
    static engine::RefPtr<GDPRPopup3> show();
    // On iOS, asks players to whom the GDPR applies if they haven't answered the current form.
    static void checkAndShowGDPRPopupForIOS();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

private:
    void save(bool analytics);

    bool analyticsChosen = false;
};
