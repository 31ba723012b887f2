#pragma once

#include "Classes/lobby/LobbyButtons.h"

class SaleInAppItemV2;
class ZvTimerControllerNode;

// The icon of the current sale, with the time left. Each sale brings an icon of its own, which replaces the previous
// one.
class LobbySaleIcon {
public:
    // `bar` contains the placeholder that the first sale's icon replaces. It may be null.
    LobbySaleIcon(engine::Node* bar, LobbyButtons& lobbyButtons);

    // Shows the icon if there is a sale, or hides it.
    void update();
    const LobbyIcon& icon() const { return sale; }

private:
    void changeSaleIcon();
    void extractElementsFromSaleNode();

    LobbyButtons& buttons;
    LobbyIcon sale;
    ZvTimerControllerNode* saleTimer = nullptr;
    // The sale whose icon is shown, or null. Owned by the store.
    SaleInAppItemV2* shownSale = nullptr;
    // True if another sale has started, but its icon isn't shown yet.
    bool saleIconStale = false;
};
