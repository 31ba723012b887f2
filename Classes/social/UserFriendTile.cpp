/*
 * Shows a friend's status in a list tile and takes the player to that friend's table. The status
 * and the flag for the player's own table are only stored when set, so refreshUI has to run
 * afterwards to show them. A tap on the button goes to joinFriend, which compares the balance with
 * the table's minimum. It then leads either to an offer of chips or to the buy-in popup, and from
 * there to goToTable.
 */
#include "Classes/social/UserFriendTile.h"

#include "Classes/buy_in/BuyInSettingsPopup.h"
#include "Classes/buy_in/WayToTable.h"
#include "Classes/store/AdaptivePurchasePopupHelper.h"
#include "Classes/store/InsufficientFundToJoinPopup.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "app_core/account/UserConnectionStatus.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/Popup.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"

namespace {

// Expects a balance below the minimum, as joinFriend ensures, so the missing amount is positive: a
// minimum of 5000 and a balance of 1200 give 3800.
void offerChips(const UserConnectionStatus& place, int64_t balance) {
    const auto missing = std::make_shared<GenericPrize>(
        GenericPrize::EType::CURRENCY, static_cast<int32_t>(ECurrency::COIN), place.roomMinBuyIn - balance);
    using enum AdaptivePurchasePopupHelper::EAdaptivePurchasePopupSource;
    const auto offer = AdaptivePurchasePopupHelper::getInstance().showAdaptivePurchasePopup(missing, FRIEND_TILE);
    // Without an adaptive offer, the plain popup states the table's limits instead.
    if (!offer) {
        InsufficientFundToJoinPopup::show(place.roomMinBuyIn, place.roomMaxBuyIn);
        return;
    }
    // The popup has a note about free chips, but these are rarely enough to join. Show how many chips the table
    // requires instead, so that the friends can choose a cheaper one.
    ZvUI::setuiTextRecursive(offer, "free_note", InsufficientFundToJoinPopup::describe(place.roomMinBuyIn));
    // This comes after the note is replaced, so that the new text is handled too.
    ZvUI::translateAndFit(offer);
}

// The callback holds its own reference to the status, which therefore stays valid until the
// callback runs, even if the tile is gone.
void goToTable(const std::shared_ptr<UserConnectionStatus>& place, int64_t chips) {
    WayToTable::sitDown(chips, 0, [place] {
        BaseSceneManager& scenes = *BaseSceneManager::getInst();
        // Clear the old context before filling in the friend's table, not after, or the new values
        // could be lost.
        scenes.clearConnectionContext();
        scenes.setCurrentGameId(EGameId_fromString(place->gameId));
        scenes.setFriendToJoin(place->userId);
        scenes.setCustomTCPServerIP(place->tcpServerIP);
        scenes.setCustomTCPServerPort(place->tcpServerPort);
        scenes.setCurrentGameVariation(place->gameVariation);
        // The friend's table isn't part of the world tour.
        SagaMapManager::getInstance().currentLocationId = -1;
    });
}

} // namespace

UserFriendTile::UserFriendTile() : UserTile(EUserProfilePopupType::FRIEND) {}
UserFriendTile::~UserFriendTile() = default;

// Returns null if the tile can't be initialised.
engine::RefPtr<UserFriendTile> UserFriendTile::create(const engine::RefPtr<engine::Widget>& content) {
    const auto tile = engine::make<UserFriendTile>();
    return tile->init(content) ? tile : nullptr;
}

bool UserFriendTile::init(const engine::RefPtr<engine::Widget>& widget) {
    if (!UserTile::init(widget))
        return false;
    addPictureOfListTile();
    // The status is read at the time of the tap, so a status set after this call is the one used.
    joinButton = attachButton("join_button", [this](engine::Widget*) { joinFriend(status); });
    return true;
}

void UserFriendTile::refreshUI() {
    const bool isLive = shouldShowLive(status);
    ZvUI::findAndSetNodeVisible(content, "live_dot", isLive);
    ZvUI::setuiTextRecursive(content, "live_text", isLive ? "Status: Live" : "Status: Not Live");
    if (joinButton) {
        ZvUI::setuiTextRecursive(joinButton, "text", "JOIN");
        // A friend at the player's own table still counts as live, but there is nowhere to go, so
        // the button is disabled.
        joinButton->setEnabled(isLive && !isAlreadyPlayingWith);
        joinButton->setBright(joinButton->enabled());
    }
    UserTile::refreshUI();
}

// For the main game, variation 0 is accepted as well as the valid values of the enum.
bool UserFriendTile::shouldShowLive(const std::shared_ptr<UserConnectionStatus>& status) {
    if (!status || !status->connected)
        return false;
    const EGameId game = EGameId_fromString(status->gameId);
    const auto variation = static_cast<int>(status->gameVariation);
    if (game == AppConfig::Ins().getMainGameId())
        return variation == 0 || EGameVariation_isValid(variation);
    // In addition to its main game, the Teen Patti edition has poker without variations.
    return isTeenPattiEdition() && game == EGameId::POKER && variation == 0;
}

// Static, and the callback below keeps the status itself, so the popup doesn't depend on the tile
// that opened it.
void UserFriendTile::joinFriend(const std::shared_ptr<UserConnectionStatus>& status) {
    if (!status)
        return;
    const int64_t balance = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
    if (balance < status->roomMinBuyIn) {
        offerChips(*status, balance);
        return;
    }
    // The upper limit is the smaller of balance and room maximum. With a maximum of 10000, a
    // balance of 8000 allows 8000 and a balance of 50000 allows 10000.
    const auto popup =
        BuyInSettingsPopup::show("", EGameId_fromString(status->gameId), status->gameVariation, EConnectionMode::ONLINE,
                                 balance, std::min(balance, status->roomMaxBuyIn), status->roomMinBuyIn);
    if (!popup)
        return;
    popup->setSetPercentMarksVisible(false);
    popup->setOKCallback([status](BuyInSettingsPopup* answered) {
        // Any answer other than OK leaves the player where they are.
        if (answered->isOkChosen())
            goToTable(status, answered->getSelectedAmount());
    });
}
