/*
 * Builds a list row for one player and leads a click on its join button to a seat at that player's
 * table. create() puts the given look into a new tile and connects the button to click(). click()
 * compares the balance with the player's chips, stores the target table in the scene manager's
 * connection context and opens the buy-in popup. The popup's answer then either clears that
 * context or starts sitting down, with prepareTable() passed along to store the context again.
 */
#include "Classes/qa/AdminScrollUserTile.h"

#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/buy_in/WayToTable.h"
#include "Classes/qa/AdminConsoleDataManager.h"
#include "Classes/store/InsufficientFundToJoinPopup.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"

namespace {

constexpr uint8_t greyOpacity = 110;

// Selects the table of the listed player. Call it again immediately before joining, since closing a popup in between
// clears the selection.
void prepareTable(const AdminConsoleClientInfo& player) {
    // Clear the context before setting it, because clearing it afterwards would also discard the
    // new values.
    BaseSceneManager& scenes = *BaseSceneManager::getInst();
    const auto server = AdminConsole::AdminConsoleDataManager::getJoinServer();
    scenes.clearConnectionContext();
    scenes.setContextVariables(player.gameId, EGameVariation::NONE, EConnectionMode::ONLINE);
    scenes.setFriendToJoin(player.userId);
    scenes.setCustomTCPServerIP(server.host);
    scenes.setCustomTCPServerPort(server.port);
}

} // namespace

engine::RefPtr<AdminScrollUserTile> AdminScrollUserTile::create(const engine::RefPtr<engine::Widget>& look,
                                                                const AdminConsoleClientInfo& player) {
    const auto tile = engine::makeAndInit<AdminScrollUserTile>();
    // Set this before the calls of canBeJoined() and refreshUI() below, which read it.
    tile->info = player;
    tile->setSize(look->size());
    tile->setAnchor({0.5f, 0.5f});
    // The look is anchored at its centre, so half its size as position makes it cover the tile: a
    // look 200 wide sits at x = 100 and spans 0 to 200.
    look->setAnchor({0.5f, 0.5f});
    look->setPosition(look->size().width / 2, look->size().height / 2);
    tile->addChild(look);
    // The callback holds a plain pointer because the button is inside the tile. A counted pointer
    // would make the tile keep itself alive.
    if (auto* join = ZvUI::findAndAttachTesselButton(look, "join_button",
                                                     [own = tile.get()](engine::Widget*) { own->click(); })) {
        join->setEnabled(tile->canBeJoined());
        join->setOpacity(tile->canBeJoined() ? 255 : greyOpacity);
    }
    tile->refreshUI();
    return tile;
}

void AdminScrollUserTile::refreshUI() {
    ZvUI::setuiTextRecursive(this, "name_label", info.name, true);
    ZvUI::setuiTextRecursive(this, "money_label",
                             Utils::getShortStringFromInt64(info.money, 5, ENumericSystem::INTERNATIONAL), true);
    ZvUI::setuiTextRecursive(this, "room_id_label", std::to_string(info.roomPosition), true);
}

void AdminScrollUserTile::click() {
    // The button is already disabled for such players, but click() is public and can be called
    // without it.
    if (!canBeJoined())
        return;
    const int64_t balance = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
    // A balance equal to the player's chips is enough.
    if (balance < info.money) {
        InsufficientFundToJoinPopup::show(info.money, info.money);
        return;
    }
    prepareTable(info);
    const auto popup = BuyInSettingsPopup::show("", info.gameId, EGameVariation::NONE, EConnectionMode::ONLINE, balance,
                                                info.money, info.money);
    // The callback gets its own copy of the player, so it doesn't depend on this tile still being
    // in the list.
    if (popup)
        popup->setOKCallback(
            [player = info](BuyInSettingsPopup* answered) { onBuyInSettingPopupOKClicked(player, answered); });
}

void AdminScrollUserTile::onBuyInSettingPopupOKClicked(const AdminConsoleClientInfo& player,
                                                       BuyInSettingsPopup* popup) {
    // The context was filled before the popup opened, so a refusal has to clear it again.
    if (!popup->isOkChosen()) {
        BaseSceneManager::getInst()->clearConnectionContext();
        return;
    }
    WayToTable::sitDown(popup->getSelectedAmount(), 0, [player] { prepareTable(player); });
}
