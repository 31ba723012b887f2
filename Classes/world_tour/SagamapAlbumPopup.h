#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <memory>
#include <string>
#include <vector>

class SagaMapLocationInfo;
class ZvContainer;

// The pictures of the world tour, in pages: first those of all locations on the path, whether or not the player has
// completed them, then the player's other pictures.
class SagamapAlbumPopup : public SlideInPopup {
public:
    // Returns null if the album can't be built.
    static engine::RefPtr<SagamapAlbumPopup> show();

    bool init() override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override;
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;
    AnimationCSBSpecs getSlideInOutAnimPaths() override;

    int getCurrentPage() const { return currentPage; }
    int getLastPageIndex() const { return lastPageIndex; }

private:
    using Locations = std::vector<std::shared_ptr<SagaMapLocationInfo>>;

    void refreshCollectableVectors();
    void refreshTiles();
    void refreshPageIndicators();
    void refreshLeftRightButons();
    void refreshShortcutUI();
    void buildPageIndicators(engine::Node* parent);
    void goToPage(int page);
    void showLocation(engine::Node* slot, size_t index);
    void showExtra(engine::Node* slot, const std::string& id);
    void showPicture(engine::Node* slot, const std::string& id);
    void writeName(engine::Node* slot, const SagaMapLocationInfo* location);

    std::vector<engine::Node*> picSlots;
    engine::Button* rightArrow = nullptr;
    engine::Button* leftArrow = nullptr;
    engine::Button* shortcutLocations = nullptr;
    engine::Button* shortcutExtras = nullptr;
    engine::RefPtr<ZvContainer> pageIndicatorContainer;

    Locations completedLocations;
    Locations lockedLocations;
    std::vector<std::string> extraPictureIds;
    int locationPageCount = 0;
    int lastPageIndex = 0;
    int currentPage = 0;
    engine::Size textBoxSize;
};
