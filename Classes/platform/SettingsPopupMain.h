#pragma once

#include "Classes/platform/SettingsControls.h"
#include "app_core/ui_core/SlideInPopup.h"

// The lobby's settings: language, sound, music and chat, with buttons for the account, the terms and the FAQ.
class SettingsPopupMain : public SlideInPopup {
public:
    static engine::RefPtr<SettingsPopupMain> create() { return engine::makeAndInit<SettingsPopupMain>(); }
    static engine::RefPtr<SettingsPopupMain> show();

    bool init() override;
    void onEnter() override;
    std::string getCSBFilePath() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void setInAndOutPositions() override;
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void onSlideOutComplete() override;

private:
    void setSafeChat(bool on);

    SettingsControls controls;
    bool languageChanged = false;
};
