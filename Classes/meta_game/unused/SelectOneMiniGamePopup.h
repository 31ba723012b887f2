#pragma once

#include "app_core/wallet/GenericPrize.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// The prizes behind the tiles of a SelectOneMiniGamePopup.
class SelectOneMiniGamePopupSpecs {
public:
    explicit SelectOneMiniGamePopupSpecs(GenericPrize::Prizes tilePrizes) : prizes(std::move(tilePrizes)) {}

    // Returns null if the index is out of range.
    std::shared_ptr<GenericPrize> getPrizeAtIndex(int index) const;

private:
    GenericPrize::Prizes prizes;
};

// A popup with face-down tiles. The player turns one, then the others are revealed. The caller provides the scene file
// and the prizes, and pays the prize at selectedTileIndex when the player taps the middle button. No screen uses it
// yet.
class SelectOneMiniGamePopup : public zvui::GenericTwoButtonPopupV2 {
public:
    static engine::RefPtr<SelectOneMiniGamePopup> show(const std::string& sceneFile);
    static engine::RefPtr<SelectOneMiniGamePopup> create(const std::string& sceneFile);

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;

    // -1 until the player has chosen a tile.
    int32_t selectedTileIndex = -1;
    std::shared_ptr<SelectOneMiniGamePopupSpecs> specs;

private:
    // Returns the scene file of a tile, which is in the same folder as the popup's.
    std::string getCardTileCSBPath() const;
    void onTileIndexClicked(size_t index);
    void onTileRevealed();

    int32_t introCount = 0;
    int32_t revealCount = 0;
    std::vector<engine::Node*> tileNodes;
    std::vector<engine::Button*> tileButtons;
};
