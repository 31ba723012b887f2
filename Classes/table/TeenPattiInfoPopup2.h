#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// What is special about a Teen Patti table: its variation's rule, its place and its limits. The scene file is that of
// the variation.
class TeenPattiInfoPopup2 : public SlideInPopup {
public:
    // The first time its rule is played to the player; later it just stands there. An empty sound is none.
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
    // A number of turns.
    void setBlindLimit(int64_t turns);
    void setChaalLimit(int64_t amount);
    void setPotLimit(int64_t amount);
    void setMinBuyIn(int64_t amount);
    void setLocationName(const std::string& name);
    // Without it the popup names the table in its place.
    void setMinBuyInVisible(bool visible);

private:
    std::string layoutPath;
    bool isFirstAnimation = false;
};
