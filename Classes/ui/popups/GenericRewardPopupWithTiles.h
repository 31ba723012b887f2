#pragma once

#include "app_core/ui_core/Hold.h"
#include "app_core/ui_core/SlideInPopup.h"

class GenericPrize;
class ZvContainer;

// Shows won prizes as tiles, with confetti and a button to collect them. Without a claim callback it grants the prizes
// itself. After show(), set the pictures, the padding and the callback, then call refreshTiles().
class GenericRewardPopupWithTiles : public SlideInPopup {
public:
    // What the player has won the prizes for. Passed to SignalManager::onGenericRewardPopupClaim.
    enum class EPopupType : int32_t { WORLD_TOUR_LOCATION = 1, WORLD_TOUR_REWARD = 2, SPIN_WHEEL = 3 };
    enum class ETileAlignment : int32_t { ALIGN_HORIZONTAL = 0, ALIGN_VERTICAL = 1 };
    using Prizes = std::vector<std::shared_ptr<GenericPrize>>;

    // The maps contain the scene files of the tiles: by currency, and by the collectable's text id. The key
    // "collectable_tile_csb_path" is for all other collectables.
    static engine::RefPtr<GenericRewardPopupWithTiles> show(EPopupType type, const std::string& csbPath,
                                                            const std::map<int, std::string>& currencyTiles,
                                                            const std::map<std::string, std::string>& collectableTiles,
                                                            const Prizes& prizes, ETileAlignment alignment);
    virtual bool init(EPopupType type, const std::string& csbPath, const std::map<int, std::string>& currencyTiles,
                      const std::map<std::string, std::string>& collectableTiles, const Prizes& prizes,
                      ETileAlignment alignment);

    void setCollectableIDImagePathMap(const std::map<std::string, std::string>& images) { collectableImages = images; }
    void refreshTiles();
    std::string getCollectableTileCSB(const GenericPrize& prize) const;
    template <typename T, typename M>
    void setClaimCallbackType1(T* target, M member) {
        claimCallback = hold(target, member);
    }
    void setClaimCallbackType2(std::function<void(GenericRewardPopupWithTiles*)> fn) { claimCallback = std::move(fn); }

    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override { return csbPath; }
    void extractElementsFromCSB() override;
    void refreshUIAndTranslations() override {}
    AnimationCSBSpecs getSlideInOutAnimPaths() override { return {csbPath, "center_pop_in", "center_pop_out"}; }

    float tilePadding = 25;
    bool moveContainer = true;

protected:
    using SlideInPopup::init;
    void dropCallbacks() override;

private:
    engine::RefPtr<engine::Node> createTile(const GenericPrize& prize) const;
    void grantPrizes() const;

    EPopupType type = EPopupType::WORLD_TOUR_LOCATION;
    engine::Node* containerParent = nullptr;
    engine::Button* collectButton = nullptr;
    ETileAlignment alignment = ETileAlignment::ALIGN_HORIZONTAL;
    engine::RefPtr<ZvContainer> tileContainer;
    std::map<int, std::string> currencyTiles;
    std::map<std::string, std::string> collectableTiles;
    std::map<std::string, std::string> collectableImages;
    std::string csbPath;
    Prizes prizes;
    std::function<void(GenericRewardPopupWithTiles*)> claimCallback;
};
