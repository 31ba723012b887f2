#include "Classes/platform/UserRestoreUIHelper.h"

#include "Classes/platform/FacebookHelper.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/account/User.h"
#include "app_core/account/UserDataRestoreManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/http/ServerReports.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrency.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/ListView.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using namespace GameUserPreferencesKeys;

namespace {

// Name under which ServerReports stores the request to restore an account. The stored text contains two ids: "OLD
// USER,CONNECTED ACCOUNT".
constexpr const char* requestName = "request";

constexpr ECurrency restored[] = {ECurrency::COIN, ECurrency::GEMS, ECurrency::XP, ECurrency::FAMEPOINTS,
                                  ECurrency::BATTLE_PASS_POINTS};

// The picture that everybody has until they choose one.
constexpr int firstProfilePic = 3;

constexpr uint8_t dimmerOpacity = 100;

bool hasDecided() {
    return GameUserPreferences::Inst().getBoolForKey(DID_TAKE_DECISION_ON_USER_DATA_RESTORE, false);
}

// Returns the balances that the server knows. The others won't be changed.
std::map<ECurrency, int64_t> balancesOf(int64_t userId) {
    std::map<ECurrency, int64_t> balances;
    for (const ECurrency currency : restored)
        if (const auto balance = UserFullProfileDataManager::getInstance().getUserCurrency(userId, currency))
            balances[currency] = balance->getBalance();
    return balances;
}

void takeNameAndPicture(const User& user) {
    if (!user.getName().empty())
        UserDetailManager::inst()->setNameInPreferences(user.getName());
    const auto picture = static_cast<int>(user.getFinalProfilePicIDToDisplay());
    GameUserPreferences::Inst().setIntegerForKey(KEY_PROFILE_PIC_ID, picture);
    // If the player had chosen a picture, show it instead of the one from the social login.
    if (picture != firstProfilePic)
        GameUserPreferences::Inst().setBoolForKey(KEY_USE_FACEBOOK_PROFILE_PIC, false);
}

} // namespace

UserRestoreUIHelper& UserRestoreUIHelper::getInstance() {
    static UserRestoreUIHelper instance;
    return instance;
}

UserRestoreUIHelper::UserRestoreUIHelper()
    : connections{SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
                      if (state.dataType == RestAPIDataState::CONNECTED_ACCOUNTS && !state.didErrorOccur())
                          checkAndShowUserRestoreSelectionPopup();
                      if (state.dataType != RestAPIDataState::USER_RESTORE)
                          return;
                      if (const auto answer = std::exchange(requestAnswer, nullptr))
                          answer(!state.didErrorOccur());
                      // The player may have the old account's name now, so register them again.
                      if (!state.didErrorOccur())
                          SignalManager::onNameChanged();
                  }),
                  // Fetch the earlier accounts only after the registration. Before it, the server doesn't know who has
                  // logged in.
                  SignalManager::onUserCreateOnServer.connect([](int64_t, int64_t, bool) {
                      if (FacebookHelper::Ins().isLoggedIn() && !hasDecided() &&
                          !GameUserPreferences::Inst().didClearData())
                          UserDataRestoreManager::getInstance().fetchAllConnectedAccountsInfo();
                  })} {
    ServerReports::getInstance().setTell(
        ServerReports::restoration,
        [this](const std::string&, const std::string& request, const ServerReports::Answer& answer) {
            const auto ids = Utils::split(request, ',');
            if (ids.size() != 2)
                return answer(true);
            // The server refuses players who have logged out and changed the name, and that would end the request. They
            // may log in again.
            if (!FacebookHelper::Ins().isLoggedIn())
                return answer(false);
            // The server replaces this account's city on the tour. Fetch it first, so that the later one is kept.
            if (!shownInThisRun && UserSagaMapLocationManager::getInstance().isUserDataAwaited())
                return answer(false);
            requestAnswer = answer;
            UserDataRestoreManager::getInstance().restoreUserFromServer(Utils::stringToInt64(ids[0]),
                                                                        Utils::stringToInt64(ids[1]));
        });
}

bool UserRestoreUIHelper::isDue() const {
    const auto& accounts = UserDataRestoreManager::getInstance().connectedAccounts;
    if (shownInThisRun || hasDecided() || !accounts || !accounts->isEligibleForRestore || accounts->userList.empty() ||
        accounts->connectedAccountIdList.empty())
        return false;
    const int64_t oldId = accounts->userList.front()->getUserId();
    UserFullProfileDataManager& profiles = UserFullProfileDataManager::getInstance();
    profiles.checkAndRefreshData(oldId);
    return profiles.getUserFullProfile(oldId) && balancesOf(oldId).contains(ECurrency::COIN);
}

void UserRestoreUIHelper::checkAndShowUserRestorePopup() {
    if (UserDetailManager::localUserId() <= 0 || GameUserPreferences::Inst().didClearData() ||
        !FacebookHelper::Ins().isLoggedIn() || hasDecided())
        return;
    UserDataRestoreManager::getInstance().checkAndFetchAllConnectedAccountsInfo();
    getInstance().checkAndShowUserRestoreSelectionPopup();
}

void UserRestoreUIHelper::checkAndShowUserRestoreSelectionPopup() {
    if (isDue())
        turn.wait([this] { showWhenDue(); });
}

void UserRestoreUIHelper::showWhenDue() {
    // Check again, since there may have been a new response from the server meanwhile.
    if (!isDue())
        return;
    const auto& accounts = *UserDataRestoreManager::getInstance().connectedAccounts;
    const auto& user = accounts.userList.front();
    const auto popup = zvui::GenericTwoButtonPopupV2::show(
        {.left = "Restore", .right = "Don't Restore", .sceneFile = "csd_resources/UserRestoreSelectionPopup.csb"});
    if (!popup)
        return;
    shownInThisRun = true;
    popup->setBGLayerOpacity(dimmerOpacity);
    popup->closeOnBack = false;

    const std::map<ECurrency, int64_t> balances = balancesOf(user->getUserId());
    const auto write = [&](const char* label, ECurrency currency) {
        const int64_t amount = balances.contains(currency) ? balances.at(currency) : 0;
        ZvUI::setuiTextRecursive(popup, label, shortAmount(amount));
    };
    ZvUI::setuiTextRecursive(popup, "name_label", user->getName());
    if (auto* list = ZvUI::find<engine::ListView>(popup, "text_listview"))
        ZvUI::adjustListViewSizeToFitChildren(list);
    write("coin_amount_label", ECurrency::COIN);
    write("gem_amount_label", ECurrency::GEMS);

    popup->setClaimCallbackType2(
        [balances, user,
         request = std::to_string(user->getUserId()) + "," +
                   std::to_string(accounts.connectedAccountIdList.front())](engine::Widget* button) {
            const bool accepted = button && button->tag() == zvui::PopupButton::LEFT;
            {
                const GameUserPreferences::OneWrite together;
                if (accepted) {
                    // Players with more XP on this phone than in the old account keep the name and picture that they
                    // chose here.
                    const auto experience = balances.find(ECurrency::XP);
                    if (experience != balances.end() &&
                        experience->second > UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP))
                        takeNameAndPicture(*user);
                    // This also marks the first day's entry bonus as collected, since EntryBonusManagerV2 listens to
                    // the balances.
                    for (const auto& [currency, balance] : balances)
                        UserCurrencyManager::getInstance().restoreBalance(currency, balance);
                    GameUserPreferences::Inst().setIsFacebookLoginRewardCollected(true);
                    UserSagaMapLocationManager::getInstance().markPlaces();
                    ServerReports::getInstance().mark(ServerReports::restoration, requestName, request);
                    ServerReports::getInstance().tell(ServerReports::restoration, requestName);
                }
                GameUserPreferences::Inst().setBoolForKey(DID_TAKE_DECISION_ON_USER_DATA_RESTORE, true);
            }
        });
}
