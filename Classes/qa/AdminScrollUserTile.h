#pragma once

#include "Classes/qa/AdminConsoleStatus.h"
#include "engine/widgets/Widget.h"

class BuyInSettingsPopup;

// One player at an online table. A tap on "Join" leads to his table, with as many chips as he has.
class AdminScrollUserTile : public engine::Widget {
public:
    static engine::RefPtr<AdminScrollUserTile> create(const engine::RefPtr<engine::Widget>& look,
                                                      const AdminConsoleClientInfo& player);
    void refreshUI();
    void click();
    static void onBuyInSettingPopupOKClicked(const AdminConsoleClientInfo& player, BuyInSettingsPopup* popup);

private:
    // The broke have no table, and some have no account to find them by.
    bool canBeJoined() const { return info.userId > 0 && info.money > 0; }

    AdminConsoleClientInfo info;
};
