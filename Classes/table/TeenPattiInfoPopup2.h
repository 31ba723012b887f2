#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// Shows the rule of a Teen Patti variation, and the location and limits of the table. Each variation has its own scene
// file.
class TeenPattiInfoPopup2 : public SlideInPopup {
public:
    // `layout` is the path of the variation's scene file. If `firstAnimation` is set, the popup plays the animation for
    // players who see the rule for the first time. `sound` is the path of the sound for opening the popup, or empty.
    static engine::RefPtr<TeenPattiInfoPopup2> show(const std::string& layout, bool firstAnimation,
                                                    const std::string& sound);

    using SlideInPopup::init;
    virtual bool init(const std::string& layout, bool firstAnimation);
    std::string getCSBFilePath() override { return layoutPath; }
    void extractElementsFromCSB() override;
    void setInAndOutPositions() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    bool closesOnOwnTurn() const override { return true; }

    void setBootAmount(int64_t amount);
    // Shows for how many turns players may bet blind.
    void setBlindLimit(int64_t turns);
    void setChaalLimit(int64_t amount);
    void setPotLimit(int64_t amount);
    void setMinBuyIn(int64_t amount);
    void setLocationName(const std::string& name);
    // Call it with false to hide the minimum buy-in. Don't pass true: the amount would be shown without its title.
    void setMinBuyInVisible(bool visible);

private:
    std::string layoutPath;
    bool isFirstAnimation = false;
};
