#pragma once

#include "app_core/wallet/ECurrency.h"
#include "engine/widgets/Widget.h"

namespace engine {
class ImageView;
}

class InAppItemV2;

// A pack of chips or gems, or the VIP membership, with a button to buy it. Without an item, the tile invites a friend.
class PurchasePopupTile2 : public engine::Widget {
public:
    // Takes a copy of the list's sample tile. Call refreshUI() afterwards.
    static engine::RefPtr<PurchasePopupTile2> create(const engine::RefPtr<engine::ImageView>& look,
                                                     const InAppItemV2* item);

    void refreshUI();
    void click(engine::Widget* sender, engine::ETouchPhase phase);
    const InAppItemV2* getInAppItem() const { return item; }

    // Explains what VIP members get, with a button to buy the membership.
    static void showVIPInfoPopup();
    // Calls showVIPInfoPopup() for players who have visited the lobby a few times and aren't members, but only every
    // few days.
    static void checkAndShowPurchaseVIPPopup();

    // Shows what a pack brings, before and after a discount, on any node that has the tile's panels for it.
    static void updateCurrencyRelatedUI(const InAppItemV2* item, engine::Node* node);
    // Shows what the pack brings in addition to its currencies.
    static void showExtraRewardsIfRequired(const InAppItemV2* item, engine::Node* panel);
    static void updateCurrencyText(engine::Node* panel, ECurrency currency, int64_t amount);
    static void alignCurrencyPanelHorizontally(engine::Node* panel);
    // Shows or hides the node. Does nothing if it's null.
    static void checkAndSetVisiblityOfNode(engine::Node* node, bool visible);

private:
    using engine::Widget::init;
    bool init(const engine::RefPtr<engine::ImageView>& look, const InAppItemV2* offered);
    void show(const char* name, bool visible);
    void showInvitation();
    void showPicture();
    void showTexts();
    void showButton();

    const InAppItemV2* item = nullptr;
};
