#include "Classes/table/unused/InGameUserInfoPopup.h"

#include "Classes/cards/VADHandClass.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/UsersRoomStats.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/table/GameManager.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"

namespace {

constexpr const char* statLabels[] = {"hands_won_label", "money_won_label"};
constexpr float turnSeconds = 3;
constexpr float inSeconds = 0.5f;
constexpr float outSeconds = 0.3f;

} // namespace

InGameUserInfoPopup::InGameUserInfoPopup() = default;
InGameUserInfoPopup::~InGameUserInfoPopup() = default;

engine::RefPtr<InGameUserInfoPopup> InGameUserInfoPopup::show(const std::shared_ptr<ClientInfo>& client,
                                                              const std::shared_ptr<VADHandClass>& hand) {
    return PopupManager::open(create(client, hand), PopupIDs::UNKNOWN);
}

engine::RefPtr<InGameUserInfoPopup> InGameUserInfoPopup::create(const std::shared_ptr<ClientInfo>& client,
                                                                const std::shared_ptr<VADHandClass>& hand) {
    const auto popup = engine::make<InGameUserInfoPopup>();
    return popup->init(client, hand) ? popup : nullptr;
}

bool InGameUserInfoPopup::init(const std::shared_ptr<ClientInfo>& client, const std::shared_ptr<VADHandClass>& hand) {
    hasBackground = false;
    shownClient = client;
    if (!initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    const auto root = ZvUI::createNodeFromTessel("csd_resources/InGameUserInfoPopup.csb");
    panel = ZvUI::findNodeWithName(root, "bg", false);
    const engine::Node* moving = ZvUI::findNodeWithName(panel, "bg2", false);
    if (!moving)
        return false;
    root->setNormalizedPosition({0, 0});
    addChild(root);

    for (const char* name : {"close_button", "friend_request_button"})
        ZvUI::findAndAttachTesselButtonV2(
            panel, name, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    if (engine::Node* spinner = ZvUI::findNodeWithName(panel, "spinner"))
        spinner->run(engine::forever(engine::rotateBy(turnSeconds, 360)));
    for (const char* name : statLabels)
        ZvUI::findAndSetNodeVisible(panel, name, false);
    ZvUI::setuiTextRecursive(panel, "money_label", shortAmount(hand->balance));
    ZvUI::setuiTextRecursive(panel, "level_label", Utils::intToString(static_cast<int>(client->level)));
    addPicture();
    refreshUIAndTranslations();

    shownPosition = panel->position();
    hiddenPosition = shownPosition - engine::Vec2{moving->size().width, 0};
    slideIn();
    return true;
}

// Adds the player's picture and name. At a table, the name comes from the client list, which also has the social id.
void InGameUserInfoPopup::addPicture() {
    std::string name = shownClient->name;
    std::string socialId;
    if (const auto table = BaseSceneManager::getInst()->getGameManager()) {
        name = table->getClientList()->getNameForClientId(shownClient->sid);
        socialId = table->getClientList()->getFbIdClientId(shownClient->sid);
    }
    for (const char* label : {"title_label", "name_label"})
        ZvUI::setuiTextRecursive(panel, label, UserNameUtil::shorten(name, true));

    const auto picture = ProfilePicSprite::create(1);
    picture->setVIP(shownClient->isVIP);
    picture->setGiftButtonVisible(false);
    picture->handId = shownClient->sid;
    picture->setNameVisible(false);
    picture->setName(name);
    UserProfileUIHelper::showPicture(picture.get(), socialId,
                                     static_cast<int>(shownClient->getFinalProfilePicIdToShow()));
    if (engine::Node* spot = ZvUI::findNodeWithName(panel, "profile_pic_node"))
        spot->addChild(picture);
    profilePic = picture.get();
}

void InGameUserInfoPopup::refreshUIAndTranslations() {
    LocalizationManager::getInstance().translateNodeRecursive(this);
}

void InGameUserInfoPopup::slideIn() {
    panel->setPosition(hiddenPosition);
    panel->run(engine::easeOut(engine::moveTo(inSeconds, shownPosition), 2));
}

void InGameUserInfoPopup::slideOut() {
    panel->stopAll();
    panel->setPosition(shownPosition);
    panel->run(engine::sequence(engine::moveTo(outSeconds, hiddenPosition), engine::call([this] { close(true); })));
}

void InGameUserInfoPopup::onUserInfoFromServer(const std::shared_ptr<UsersRoomStats>& stats) {
    ZvUI::findAndSetNodeVisible(panel, "spinner", false);
    for (const char* name : statLabels)
        ZvUI::findAndSetNodeVisible(panel, name, true);
    ZvUI::setuiTextRecursive(panel, "hands_won_label",
                             Utils::int64ToString(stats->wins) + "/" + Utils::int64ToString(stats->roundsPlayed));
    ZvUI::setuiTextRecursive(panel, "money_won_label", shortAmount(stats->moneyWon));
}

void InGameUserInfoPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || !sender)
        return;
    if (sender->name() == "close_button")
        slideOut();
    if (sender->name() == "friend_request_button")
        ClientSocialDataManager::getInstance().sendFriendRequest(shownClient->userId);
}
