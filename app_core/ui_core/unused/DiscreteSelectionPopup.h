#pragma once

#include "app_core/ui_core/Hold.h"
#include "app_core/ui_core/Popup.h"

namespace engine {
class Slider;
class Text;
} // namespace engine

// Lets the player choose one of a few amounts with a slider that snaps to them. Derived classes load the scene file,
// set the amounts and can react to changes. Nothing opens one; the game uses BuyInSettingsPopup.
class DiscreteSelectionPopup : public Popup {
public:
    // Returns false if the root, its "bg", or the "slider", "sample_marker" or "sample_marker_text" in it is missing.
    bool initWithRootNode(const engine::RefPtr<engine::Node>& root);
    // Returns 0 if there are no amounts.
    int64_t getSelectedAmount() const;
    // Also called when the player closes the popup without choosing, so check isOkChosen().
    void setOKCallback(std::function<void(DiscreteSelectionPopup*)> callback) { okCallback = std::move(callback); }
    template <typename T, typename M>
    void setOKCallback(T* target, M member) {
        okCallback = hold(target, member);
    }
    bool isOkChosen() const { return okChosen; }

    virtual void extractElementsFromCSB() {}
    virtual void refreshUIAndTranslations() {}
    virtual void populateAmountsToShow();
    virtual void releaseCallbackTarget() { okCallback = nullptr; }
    virtual void snapToNearest();
    virtual void onAmountChanged() { updateSelectedAmountLabel(); }
    virtual void updateSelectedAmountLabel();
    virtual void updateAmountMarkers();
    virtual void removeAllMarkers();
    virtual std::string convertMarkerAmountToString(int64_t amount);
    virtual float getMarkerStartMargin() { return 2; }
    virtual float getEndStartMargin() { return 3; }
    virtual void clickBase(engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); }
    // Called for each event of the slider. `event` is a Slider::EEvent.
    virtual void sliderEvent(engine::Widget* sender, int event);
    virtual void onOkClicked();

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    DiscreteSelectionPopup();

protected:
    ~DiscreteSelectionPopup() override;
    void dropCallbacks() override;

    engine::RefPtr<engine::Node> rootNode;
    engine::Text* selectedAmountLabel = nullptr;
    engine::Slider* slider = nullptr;
    engine::Node* bgNode = nullptr;
    engine::Node* bg2Node = nullptr;
    engine::Button* okButton = nullptr;
    bool okChosen = false;
    std::vector<int64_t> amounts;
    int32_t selectedIndex = 0;

private:
    engine::RefPtr<engine::Widget> sampleMarker;
    engine::RefPtr<engine::Text> sampleMarkerText;
    std::vector<engine::RefPtr<engine::Node>> markers;
    std::function<void(DiscreteSelectionPopup*)> okCallback;
};
