/*
 * Lets the player find another player by code, inside a panel that is built each time this node
 * gets a parent. A valid code goes from the text field through search() and sendSearch() to the
 * social data manager. The result comes back through the signal for changed server data, where
 * onDataChange() looks it up with the stored code. show() then switches the panel's nodes, so the
 * order is always request, signal, lookup, display.
 */
#include "Classes/social/InvitePanelSocialPopupMainControler.h"

#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/ReferralMainPopup.h"
#include "Classes/social/UserSearchedByHashIDTile.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/User.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/Editions.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/TextFieldControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/TextField.h"

namespace {

constexpr float secondsBetweenTries = 0.5f;
constexpr const char* placeholder = "Search by ID";
constexpr const char* teenPattiInvitation = "INVITE YOUR FRIENDS AND ENJOY\nA BETTER TEEN PATTI EXPERIENCE TOGETHER.";

} // namespace

InvitePanelSocialPopupMainControler::InvitePanelSocialPopupMainControler() = default;
InvitePanelSocialPopupMainControler::~InvitePanelSocialPopupMainControler() = default;

engine::RefPtr<InvitePanelSocialPopupMainControler> InvitePanelSocialPopupMainControler::create() {
    return engine::makeAndInit<InvitePanelSocialPopupMainControler>();
}

// The old connections go first, so a panel that moves to another parent isn't connected twice, and
// one without a parent gets no more signals that would make it use a null parent().
void InvitePanelSocialPopupMainControler::setParent(engine::Node* parent) {
    engine::Node::setParent(parent);
    dataChangeConnection.disconnect();
    requestConnection.disconnect();
    if (parent)
        build();
}

void InvitePanelSocialPopupMainControler::build() {
    parent()->setVisible(false);
    addSearchField();
    addResultTile();
    showOwnCode();
    ZvUI::findAndAttachTesselButton(parent(), "share_button",
                                    [](engine::Widget*) { ReferralMainPopup::showShareTextIntent(); });
    if (isTeenPattiEdition())
        ZvUI::setuiTextRecursive(parent(), "Text_15_0", teenPattiInvitation);
    // This has to follow addResultTile(), because the new tile starts out visible and show() is
    // what hides it.
    show(EResult::HINT);
    dataChangeConnection =
        SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) { onDataChange(state); });
    // If a request has failed, the player can send it again.
    requestConnection = SignalManager::onFriendRequestSubmittedToRestServer.connect([this](int64_t, bool) {
        if (searchResultTile)
            searchResultTile->refreshUI();
    });
}

void InvitePanelSocialPopupMainControler::showOwnCode() {
    const std::string code = ReferralDataManager::getOwnCode();
    ZvUI::setuiTextRecursive(parent(), "your_user_id_label", code.empty() ? "-" : code);
}

void InvitePanelSocialPopupMainControler::addSearchField() {
    const auto field = TextFieldControllerNode::create();
    field->placeholderText = translated(placeholder);
    field->popupNode = popupNode;
    // 0 stands for a valid text. The 1 is just some other number, since the callback for invalid
    // text ignores it.
    field->validityCheckCallback = [](const std::string& text) {
        return Utils::isHashedUserIDStringValid(text) ? 0 : 1;
    };
    // The field becomes a child of the panel's node and not of this controller, so the callbacks
    // that use the controller go through its lifeline.
    field->invalidStringCallback = lifeline.guard([this](int, const std::string&) { show(EResult::ERROR); });
    field->validStringCallback = lifeline.guard([this](const std::string& text) { search(text); });
    field->textFieldEventCallback =
        lifeline.guard([this](engine::Widget* sender, int event) { onTextFieldEvent(sender, event); });
    parent()->addChild(field);
}

// Turns a copy of the layout's sample into the tile for the result. Without a sample,
// searchResultTile stays null and each finished search ends in the error state.
void InvitePanelSocialPopupMainControler::addResultTile() {
    auto* sample = ZvUI::find<engine::Widget>(parent(), "sample_tile");
    if (!sample)
        return;
    sample->setVisible(false);
    const auto content = sample->clone();
    content->setVisible(true);
    const auto tile = UserSearchedByHashIDTile::create(content);
    if (!tile)
        return;
    parent()->addChild(tile);
    // This pointer doesn't own the tile, which lives as a child of the panel's node.
    searchResultTile = tile.get();
}

void InvitePanelSocialPopupMainControler::onTextFieldEvent(engine::Widget*, int event) {
    if (event != engine::TextField::ATTACHED)
        return;
    // Cancels a waiting retry, so that the previous code isn't sent while the player enters a new
    // one.
    stopAll();
    if (searchResultTile)
        searchResultTile->setVisible(false);
}

void InvitePanelSocialPopupMainControler::search(const std::string& text) {
    // The code is kept in capitals because both the request and the later lookup in onDataChange()
    // use it.
    searchedCode = Utils::toUpperCase(text);
    show(EResult::SEARCHING);
    sendSearch();
}

void InvitePanelSocialPopupMainControler::sendSearch() {
    // At most one retry may wait. Without this, a second search would run beside the retries of
    // the first.
    stopAll();
    if (ClientSocialDataManager::getInstance().fetchUserDetailsByHashedUserID(searchedCode))
        return;
    // Borrows the label of the hint, which SEARCHING has hidden. It stays visible until show() is
    // called with the outcome.
    ZvUI::setuiTextRecursive(parent(), "left_info_text_label", translated("Fetching data from server..."));
    ZvUI::findAndSetNodeVisible(parent(), "left_info_text_label", true);
    run(engine::sequence(engine::delay(secondsBetweenTries), engine::call([this] { sendSearch(); })));
}

void InvitePanelSocialPopupMainControler::onDataChange(const RestAPIDataState& state) {
    // The player may have received a code with the server's first response.
    showOwnCode();
    // The player in the search result may have become a friend.
    if (state.dataType == RestAPIDataState::FRIENDS && searchResultTile)
        searchResultTile->refreshUI();
    if (state.dataType != RestAPIDataState::SEARCHED_USER)
        return;
    const auto user = ClientSocialDataManager::getInstance().getUserByUserIDForSearchedUsers(searchedCode);
    if (state.didErrorOccur() || !user || user->getUserId() <= 0 || !searchResultTile) {
        show(EResult::ERROR);
        return;
    }
    // The tile is filled before it's shown, so the player found by an earlier search doesn't
    // appear for a moment.
    searchResultTile->setUserDetails(user);
    searchResultTile->refreshUI();
    show(EResult::FOUND);
}

// Sets each node on every call, so no earlier state has to be undone. SEARCHING matches none of
// the comparisons and so hides them all.
void InvitePanelSocialPopupMainControler::show(EResult result) {
    ZvUI::findAndSetNodeVisible(parent(), "error_message_node", result == EResult::ERROR);
    ZvUI::findAndSetNodeVisible(parent(), "left_info_text_label", result == EResult::HINT);
    if (searchResultTile)
        searchResultTile->setVisible(result == EResult::FOUND);
}
