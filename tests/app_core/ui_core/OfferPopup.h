/*
 * Shows a list of offers in a sliding popup and passes a purchase to the caller's function. show()
 * first initialises the popup, then fills the list and starts the countdown, and finally hands the
 * popup to PopupManager. Both buttons and the end of the countdown lead to slideOut(), but only
 * the buy button calls buy first.
 */
#pragma once

#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SlideInPopup.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"

// A list of today's offers, which closes when their time is up.
class OfferPopup : public SlideInPopup {
public:
    using BuyFn = std::function<void(const std::string& offer)>;

    static engine::RefPtr<OfferPopup> show(const std::vector<std::string>& offers, int64_t seconds, BuyFn onBuy) {
        const auto popup = engine::make<OfferPopup>();
        if (!popup->init())
            return nullptr;
        // fill() puts its controllers on bgNode, so init() must have succeeded first.
        popup->fill(offers, seconds);
        popup->buy = std::move(onBuy);
        return PopupManager::open(popup, PopupIDs::SALE_POPUP);
    }

    std::string getCSBFilePath() override { return "csd_resources/OfferPopup.csb"; }
    AnimationCSBSpecs getSlideInOutAnimPaths() override {
        return {getCSBFilePath(), "center_pop_in", "center_pop_out"};
    }
    void extractElementsFromCSB() override {
        buyButton = attachButton("buy_button");
        laterButton = attachButton("later_button");
    }
    void click(engine::Widget* sender, engine::ETouchPhase phase) override {
        if (sender == buyButton && buy)
            buy(offerList.front());
        if (sender == buyButton || sender == laterButton)
            slideOut();
        SlideInPopup::click(sender, phase);
    }
    void dropCallbacks() override {
        SlideInPopup::dropCallbacks();
        // Releases whatever the caller's function captured. A later click then skips the purchase,
        // because buy tests as empty.
        buy = nullptr;
    }

private:
    void fill(const std::vector<std::string>& offers, int64_t seconds) {
        offerList = offers;
        // Reads the size at the time of the call, so the list follows offerList. It serves as both
        // the tile and the row count.
        const auto count = [this] { return static_cast<int>(offerList.size()); };
        ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(bgNode, [&](ZvScrollViewControllerNode* list) {
            list->numberOfTilesCallback = list->numberOfRowsCallback = count;
            list->populateTileCallback = [this](engine::Node* tile, int index) {
                ZvUI::setuiTextRecursive(tile, "offer", offerList[static_cast<size_t>(index)]);
            };
        })->repopulateTiles();
        ZvTimerControllerNode::run(bgNode, "time_left", seconds, ZvTimerControllerNode::FULL,
                                   [this](ZvTimerControllerNode*) { slideOut(); });
    }

    engine::Button* buyButton = nullptr;
    engine::Button* laterButton = nullptr;
    // A copy, because the tile callback and click() read it after show() has returned, when the
    // caller's vector may be gone.
    std::vector<std::string> offerList;
    BuyFn buy;
};
