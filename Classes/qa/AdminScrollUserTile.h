#pragma once

#include "Classes/qa/AdminConsoleStatus.h"
#include "engine/widgets/Widget.h"

class BuyInSettingsPopup;

// A player at an online table. "Join" leads to that table, with a buy-in as large as the player's chips.
class AdminScrollUserTile : public engine::Widget {
public:
    static engine::RefPtr<AdminScrollUserTile> create(const engine::RefPtr<engine::Widget>& look,
                                                      const AdminConsoleClientInfo& player);
    void refreshUI();
    void click();
    static void onBuyInSettingPopupOKClicked(const AdminConsoleClientInfo& player, BuyInSettingsPopup* popup);

private:
    // Players without chips have no table, and players without an account can't be found.
    bool canBeJoined() const { return info.userId > 0 && info.money > 0; }

    AdminConsoleClientInfo info;
};
