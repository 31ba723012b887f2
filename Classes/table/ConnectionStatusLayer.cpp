/*
 * Announces changes among the players at the table with short messages and VIP cars, and lifts the
 * dimming once there is a game state. Calls from the server only store data and set
 * refreshPending; the next update does the work in a single refresh. A refresh compares the
 * previous client list with the current one and then makes both the same, so a later refresh
 * without a new list announces nothing twice. An empty previous list means that the player has
 * just arrived, in which case only a missing friend is reported.
 */
#include "Classes/table/ConnectionStatusLayer.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/rooms/Phases.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/social/SocialUserInfoTopPanelController.h"
#include "Classes/store/VIPCarWithProfile.h"
#include "Classes/table/GameManager.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/UpperEdge.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/drawing/ColorLayer.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/Shapes.h"

namespace {

constexpr engine::Color tableTint{0, 0, 0, 100};

// Phases in which a tournament waits for players.
constexpr int32_t fillingPhases[] = {PokerPhase::filling, ChaadarPhase::seating};

constexpr float toastSeconds = 2;
constexpr float toastFade = 0.6f;
// If an announcement can't be shown within this many seconds, it's dropped as outdated.
constexpr float newsSeconds = 5;
constexpr uint8_t toastPlateOpacity = 150;
// Height of the messages about players who join or leave, as a fraction of the screen's. At a Blackjack table, the
// dealer's cards are at the usual height, so the messages are above them.
constexpr float toastHeight = 0.8f;
constexpr float blackJackToastHeight = 0.94f;

constexpr const char* profileFile = "csd_resources/SocialUserInfo_top_panel_enter_anim.csb";

// Width and height of the player list at the upper right, as a fraction of the screen.
constexpr float listShare = 0.2f;

std::string shownName(const ClientInfo& client) {
    return client.nameV2.empty() ? client.name : client.nameV2;
}

// Translates before filling in the value, since the translation is looked up by the text with its
// placeholder.
std::string filled(const std::string& text, const std::string& value) {
    return Utils::fillPlaceholders(translated(text), {value});
}

// A player's name in a box.
class PlayerCell : public engine::TableCell {
public:
    // The size has to be set first, because the boundary is computed from it. The label belongs to
    // the cell as its child, so the plain pointer in nameLabel stays valid as long as the cell
    // does.
    explicit PlayerCell(engine::Size cellSize) {
        setSize(cellSize);
        addBoundary();
        const auto label = engine::Label::create("", "csd_resources/fonts/Roboto-Regular.ttf",
                                                 AppConfig::Ins().getAbsoluteFontSize(FontSize::MEDIUM));
        label->setAlign(engine::EAlign::CENTER);
        label->setPosition(cellSize.width / 2, cellSize.height / 2);
        addChild(label);
        nameLabel = label;
    }
    void initWithName(const std::string& name) { nameLabel->setString(name); }

private:
    void addBoundary() {
        const auto box = engine::Shapes::create();
        // Leaves a margin of 1 on each side: a cell of 100 by 40 gets a box of 98 by 38.
        box->rectangle({1, 1, size().width - 2, size().height - 2}, {0, 0, 0, 77}, 1, engine::Color::black);
        addChild(box);
    }

    engine::Label* nameLabel = nullptr;
};

} // namespace

// Both pointers start with the same new list, so neither has to be checked for null, and the first
// list from the server finds an empty predecessor.
ConnectionStatusLayer::ConnectionStatusLayer()
    : previousClientList(std::make_shared<VADClientListClass>()), currentClientList(previousClientList) {}
ConnectionStatusLayer::~ConnectionStatusLayer() = default;

bool ConnectionStatusLayer::init() {
    if (!ZvLayer::init())
        return false;
    const auto dimmer = engine::ColorLayer::create(tableTint);
    addChild(dimmer);
    blackTint = dimmer;

    const engine::Size screen = AppConfig::Ins().screenSize;
    // On a screen of 1000 by 600, the list measures 200 by 120 and its lower left corner is at
    // (800, 480), so it ends exactly in the upper right corner. This relies on the anchor being
    // (0, 0).
    const auto list = engine::TableView::create(this, {screen.width * listShare, screen.height * listShare});
    list->setAnchor({});
    list->setPosition(screen.width * (1 - listShare), screen.height * (1 - listShare));
    list->setDelegate(this);
    list->setVisible(false);
    addChild(list);
    playerListView = list;
    return true;
}

void ConnectionStatusLayer::onEnter() {
    ZvLayer::onEnter();
    startUpdates();
}

void ConnectionStatusLayer::onExit() {
    ZvLayer::onExit();
    stopUpdates();
}

void ConnectionStatusLayer::update(float dt) {
    // The flag is cleared before the refresh, not after it, so a request made during the refresh
    // is kept for the next frame.
    if (std::exchange(refreshPending, false))
        refresh();
    ZvLayer::update(dt);
}

// The list mustn't be null, since the refresh uses it without a check. Nothing is announced here,
// only in the next update.
void ConnectionStatusLayer::ClientListFromServer(const ClientListPtr& list) {
    previousClientList = currentClientList;
    currentClientList = list;
    refreshPending = true;
}

void ConnectionStatusLayer::refresh() {
    const auto state = gameManager ? gameManager->currentGameState : nullptr;
    if (state) {
        // Only players who join after a tournament's start get a profile animation.
        if (std::ranges::find(fillingPhases, state->phase) != std::end(fillingPhases))
            enterAnimationQueue.clear();
        blackTint->setVisible(false);
    }
    showLeaveJoinMessage();
    // The first refresh uses up the flag, whether a car is shown or not, so the game manager has
    // to be set before it. Later refreshes never show the player's own car from here.
    if (!std::exchange(ownVipCarShown, true) && gameManager && gameManager->getClientInfo()->isVIP)
        showVIPCarAnimation(gameManager->getClientInfo());
}

std::vector<ConnectionStatusLayer::ClientPtr> ConnectionStatusLayer::getExtraClients(const VADClientListClass& list,
                                                                                     const VADClientListClass& other) {
    // Players are matched by sid and not by object, so a new object for the same client doesn't
    // count as a new player. Swapping the arguments gives the clients who have left.
    std::vector<ClientPtr> extra;
    std::ranges::copy_if(list.getClients(), std::back_inserter(extra),
                         [&](const ClientPtr& client) { return !other.getClient(client->sid); });
    return extra;
}

void ConnectionStatusLayer::showLeaveJoinMessage() {
    // This is the first list. Its players were at the table before the local player, so don't announce them.
    if (previousClientList->getClients().empty()) {
        tellOfMissingFriend();
        return;
    }
    // The cars depend on who is new, but the text depends on the number of players. If one player
    // leaves while a VIP member joins, the number is the same, so there's a car but no text.
    const auto joined = getExtraClients(*currentClientList, *previousClientList);
    const std::string text = getJoinLeaveText(joined);
    for (const ClientPtr& client : joined)
        if (client->isVIP)
            showVIPCarAnimation(client);
    // Reserves 2 + 2 * 0.6 = 3.2 seconds at the upper edge, which is exactly how long the message
    // takes to fade in, stay and fade out. Change this together with the sequence in
    // addJoinLeaveToast.
    if (!text.empty())
        UpperEdge::whenFree(
            this, UpperEdge::TABLE, toastSeconds + 2 * toastFade,
            [this, text] { addJoinLeaveToast(text, toastSeconds, 0, {}); }, newsSeconds);
    // Without this, a refresh caused by a game state or a timeout would announce the same players
    // again.
    previousClientList = currentClientList;
}

// If the player wanted to join a friend who has left, tells them so. The server has seated the player at another table
// in that case.
void ConnectionStatusLayer::tellOfMissingFriend() {
    // The order of the conditions matters: an empty list returns before the flag is set, so the
    // check is still made with the first list that has players.
    if (currentClientList->getClients().empty() || std::exchange(friendLookedFor, true))
        return;
    const std::vector<int64_t> here = currentClientList->getAllUserIds();
    const int64_t wanted = BaseSceneManager::getInst()->getFriendUserIdToJoin();
    if (wanted > 0 && std::ranges::find(here, wanted) == here.end())
        BaseSceneManager::notify("Your friend has just left his table.");
}

// Works with the difference in numbers: from 3 to 5 players, 2 have joined, and from 5 to 3, 2
// have left. A single player who leaves isn't announced. A single one who joins is announced by
// name, but only the first time.
std::string ConnectionStatusLayer::getJoinLeaveText(const std::vector<ClientPtr>& joined) {
    const auto before = static_cast<int>(previousClientList->getClients().size());
    const auto now = static_cast<int>(currentClientList->getClients().size());
    if (now - before >= 2)
        return filled("%s users have joined the room..", std::to_string(now - before));
    if (before - now >= 2)
        return filled("%s users have left the room..", std::to_string(before - now));
    if (now - before != 1 || joined.empty())
        return "";

    const ClientPtr& client = joined.front();
    // User ids start at 1, so negated client ids can't be mistaken for them: a guest with sid 7 is
    // remembered as -7, the user with id 7 as 7.
    const int64_t id = client->userId >= 1 ? client->userId : -client->sid;
    if (std::ranges::find(announcedUserIds, id) != announcedUserIds.end())
        return "";
    announcedUserIds.push_back(id);
    enterAnimationQueue.push_back(client);
    return filled("%s has joined the room..", UserNameUtil::shorten(shownName(*client), false));
}

void ConnectionStatusLayer::addJoinLeaveToast(const std::string& text, float duration, float delay,
                                              engine::Vec2 position) {
    const auto toast = ZvLabelWithBackground::create("csd_resources/ui/common/white_ribbon.png", {74, 12, 2, 1}, 20,
                                                     "csd_resources/fonts/Roboto-Bold.ttf", 100, 10);
    toast->setString(text);
    // The opacity cascades so that the fades affect both the plate and the text. The color
    // doesn't, so the plate can be black and the text white.
    toast->setCascadeOpacity(true);
    toast->setCascadeColor(false);
    toast->setBackgroundColor(engine::Color::black);
    toast->setLabelColor(engine::Color::white);
    toast->setBackgroundOpacity(toastPlateOpacity);
    const bool isAtEdge = gameManager && gameManager->gameId == EGameId::BLACKJACK;
    if (position == engine::Vec2{})
        toast->setNormalizedPosition({0.5f, isAtEdge ? blackJackToastHeight : toastHeight});
    else
        toast->setPosition(position);
    if (isAtEdge)
        UpperEdge::hideBelowPopups(*toast);
    // Starts invisible. Otherwise the message would be seen during the delay, before it fades in.
    toast->setOpacity(0);
    toast->run(engine::sequence(engine::delay(delay), engine::fadeTo(toastFade, 255), engine::delay(duration),
                                engine::fadeTo(toastFade, 0), engine::removeSelf()));
    addChild(toast);
}

void ConnectionStatusLayer::showVIPCarAnimation(const ClientPtr& client) {
    const auto car = VIPCarWithProfile::create(client);
    if (!car)
        return;
    car->setNormalizedPosition({0, 0.95f});
    // The car drives up, shows the player's name and drives on.
    car->run(engine::sequence(
        engine::easeOut(engine::moveBy(2, {200, 0}), 2), engine::delay(2),
        engine::callWithNode([](engine::Node* node) { static_cast<VIPCarWithProfile*>(node)->setNameVisible(false); }),
        engine::easeIn(engine::moveBy(2, {AppConfig::Ins().screenSize.width, 0}), 2), engine::removeSelf()));
    addChild(car);
}

// Does nothing for a missing client or one without an account, since the panel is created from the
// user id.
void ConnectionStatusLayer::showProfileEnterAnimation(const ClientPtr& client) {
    const auto profile = client && client->userId >= 1 ? ZvUI::createNodeFromTessel(profileFile) : nullptr;
    if (!profile)
        return;
    addChild(profile);
    profile->setPositionX((AppConfig::Ins().screenSize.width - profile->size().width) / 2);
    ZvUI::runRepeatOrNonRepeatAnim(profile, profileFile, true, false, "enter_anim", "");
    if (engine::Node* panel = ZvUI::findNodeWithName(profile, "FileNode_top_panel"))
        panel->addChild(SocialUserInfoTopPanelController::create(EUserProfilePopupType::ENTERS_TABLE, client->userId,
                                                                 nullptr, client));
}

// With 0.4 of the list's height per cell, two and a half cells fit, so the cut-off one hints at
// scrolling.
engine::Size ConnectionStatusLayer::tableCellSizeForIndex(engine::TableView* table, int) {
    return {0.98f * table->size().width, 0.4f * table->size().height};
}

engine::RefPtr<engine::TableCell> ConnectionStatusLayer::tableCellAtIndex(engine::TableView* table, int index) {
    const auto& clients = currentClientList->getClients();
    if (index < 0 || static_cast<size_t>(index) >= clients.size())
        return nullptr;
    // Reuses a cell that has scrolled out of view, if there is one. It still carries its former
    // player's name, so the name below is set in both cases.
    engine::RefPtr<PlayerCell> cell = engine::as<PlayerCell>(table->dequeueCell());
    if (!cell)
        cell = engine::make<PlayerCell>(tableCellSizeForIndex(table, index));
    cell->initWithName(shownName(*clients[static_cast<size_t>(index)]));
    return cell;
}

int ConnectionStatusLayer::numberOfCellsInTableView(engine::TableView*) {
    return static_cast<int>(currentClientList->getClients().size());
}

void ConnectionStatusLayer::tableCellTouched(engine::TableView*, engine::TableCell* cell) {
    engine::log("cell touched at index: %i", cell->index());
}
