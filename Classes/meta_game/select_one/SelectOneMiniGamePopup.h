#pragma once

#include "app_core/wallet/GenericPrize.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// The prizes that lie behind the tiles.
class SelectOneMiniGamePopupSpecs {
public:
    explicit SelectOneMiniGamePopupSpecs(GenericPrize::Prizes tilePrizes) : prizes(std::move(tilePrizes)) {}

    // Null outside.
    std::shared_ptr<GenericPrize> getPrizeAtIndex(int index) const;

private:
    GenericPrize::Prizes prizes;
};

// Tiles that lie face down: the player turns one, then the others show what they hide. The caller brings the scene file
// and the prizes, and gives the prize of selectedTileIndex when the middle button is tapped. No screen opens it yet.
class SelectOneMiniGamePopup : public zvui::GenericTwoButtonPopupV2 {
public:
    static engine::RefPtr<SelectOneMiniGamePopup> show(const std::string& sceneFile);
    static engine::RefPtr<SelectOneMiniGamePopup> create(const std::string& sceneFile);

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override;

    // -1 before the choice.
    int32_t selectedTileIndex = -1;
    std::shared_ptr<SelectOneMiniGamePopupSpecs> specs;

private:
    // Beside the popup's own.
    std::string getCardTileCSBPath() const;
    void onTileIndexClicked(size_t index);
    void onTileRevealed();

    int32_t introCount = 0;
    int32_t revealCount = 0;
    std::vector<engine::Node*> tileNodes;
    std::vector<engine::Button*> tileButtons;
};
