#include "Classes/table/TableSeats.h"

#include "Classes/cards/VADGameStateClass.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/VADClientListClass.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/InGameGiftPopup.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "Classes/world_tour/FameSystemController.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/ZvLayer.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"

namespace {

constexpr const char* levelUpFile = "csd_resources/fame_anim_ingame_levelup.csb";

// Size of the plate below a player's picture, which shows their chips.
constexpr engine::Size moneyPlateMinSize{150, 0};
constexpr engine::Size moneyPlateMargin{100, 30};
constexpr float minorBadgeScale = 0.8f;
// Seconds before the new fame badge appears, so that the player can see the round's result first.
constexpr float levelUpDelay = 6;
constexpr const char* levelUpTimer = "fame_level_up";

} // namespace

TableSeats::TableSeats(ZvLayer& tableLayer, TableView& tableView) : layer(tableLayer), view(tableView) {}

ProfilePicSprite* TableSeats::getProfilePicWithHandId(int64_t handId) const {
    const auto found = std::ranges::find(profilePics, handId, &ProfilePicSprite::handId);
    return found == profilePics.end() ? nullptr : *found;
}

ProfilePicSprite* TableSeats::getOwnProfilePic() const {
    return view.getGameManager() ? getProfilePicWithHandId(view.getOwnHandId()) : nullptr;
}

ProfilePicSprite* TableSeats::updateProfilePicAndUserName(const HandPtr& hand) {
    const StatePtr state = view.currentState();
    if (!state)
        return nullptr;
    const auto clients = view.getGameManager()->getClientList();
    const auto client = clients->getClient(hand->id);
    ProfilePicSprite* seat = getProfilePicWithHandId(hand->id);
    if (!seat)
        seat = addSeat(hand, client);

    const bool isOwn = hand->id == view.getOwnHandId();
    updatePicture(*seat, hand, client);
    seat->playTickSound = isOwn;
    seat->setPosition(view.getSeatPoint(hand));
    seat->setUserNameOrState(clients->getNameForClientId(hand->id), hand->getBetState(state->turnSetIndex));
    if (client && !(isOwn && fameLevelUpRunning))
        updateFameBadge(*seat, *client);
    return seat;
}

ProfilePicSprite* TableSeats::addSeat(const HandPtr& hand, const std::shared_ptr<ClientInfo>& client) {
    const auto seat = ProfilePicSprite::create(1);
    seat->setVIP(client && client->isVIP);
    seat->setScale(0.8f);
    seat->handId = hand->id;
    // The layer destroys this object before the seat, but nobody can tap a seat any more by then.
    seat->addTouchEventListener(
        [this](engine::Widget* sender, engine::ETouchPhase phase) { layer.click(sender, phase); });
    seat->giftButton->setName("gift_button");
    seat->addGiftClickListener([this](engine::Widget* sender) { giftButtonClicked(sender); });
    profilePics.push_back(seat);
    layer.addChild(seat);

    const int relativeSeat = TableView::getRelativeTablePosIndex(view.getGameManager(), view.currentState(), hand);
    seat->setNormalizedPostionForOnStakeLabel(TableView::getStakeLabelPlace(relativeSeat));
    seat->setBottomLabelBGMinSize(moneyPlateMinSize);
    seat->setBottomLabelBGMargin(moneyPlateMargin);
    seat->setBottomLabelBGVisible(true);
    seat->setBottomLabelNormalizedPosition({0.5f, 0});
    seat->updateBottomLabel();
    return seat;
}

void TableSeats::removePlayersWhoLeft() {
    std::erase_if(profilePics, [state = view.currentState()](ProfilePicSprite* seat) {
        const bool left = !state->getHandById(seat->handId);
        if (left)
            seat->removeFromParent();
        return left;
    });
}

void TableSeats::updatePicture(ProfilePicSprite& seat, const HandPtr& hand, const std::shared_ptr<ClientInfo>& client) {
    const bool isOwn = hand->id == view.getOwnHandId();
    const int ownNumber = GameUserPreferences::Inst().getIntegerForKey(GameUserPreferencesKeys::KEY_PROFILE_PIC_ID, 1);
    if (client && !client->getCDNProfilePicID().empty()) {
        seat.fallbackPicId = ProfilePicSprite::placeholderPicId;
        seat.setCdnProfilePicID(client->getCDNProfilePicID());
    } else if (client) {
        UserProfileUIHelper::showPicture(&seat, client->fbId,
                                         isOwn ? ownNumber : static_cast<int>(client->getFinalProfilePicIdToShow()));
    } else if (isOwn) {
        seat.setBundledProfilePicID(ownNumber);
    }
}

bool TableSeats::startTurnTimer(ProfilePicSprite& seat, int64_t milliseconds) const {
    const int64_t start = view.currentState()->turnHeardMicros;
    if (seat.isTimerRunning && seat.timerStartMicros == start)
        return false;
    seat.startTimer(static_cast<float>(milliseconds) / 1000, start);
    return true;
}

void TableSeats::giftButtonClicked(engine::Widget* sender) {
    const auto* seat = dynamic_cast<ProfilePicSprite*>(sender->parent());
    const auto& manager = view.getGameManager();
    if (const auto client = seat && manager ? manager->getClientList()->getClient(seat->handId) : nullptr)
        InGameGiftPopup::show(client);
}

// Fame

void TableSeats::updateFameBadge(ProfilePicSprite& seat, const ClientInfo& client) {
    seat.setFameBadgeVisible(true);
    if (seat.handId == view.getOwnHandId()) {
        seat.setMinorLevelFameBadgeScale(minorBadgeScale);
        updateMyFamePointsLevel();
        return;
    }
    const int64_t points = FameSystemController::getInstance().getFamePointsToShowForOpponent(
        client.famePoints, static_cast<int>(client.level));
    const auto level = DbCurrencyLevel::getLevelByAmount(ECurrency::FAMEPOINTS, points);
    if (!level)
        return;
    const FameSystemUIHelper& fame = FameSystemUIHelper::getInstance();
    seat.setFameBadgeImagePath(fame.getBadgeImagePathForLevel(level->levelId),
                               fame.getMinorlevelBadgeImagePathForLevel(level->levelId));
    seat.setMinorLevelFameBadgeScale(minorBadgeScale);
}

void TableSeats::updateMyFamePointsLevel() {
    if (ProfilePicSprite* seat = getOwnProfilePic()) {
        const FameSystemUIHelper& fame = FameSystemUIHelper::getInstance();
        seat->setFameBadgeImagePath(fame.getMajorBadgeImagePathForSelf(false),
                                    fame.getMinorBadgeImagePathForSelf(false));
    }
}

void TableSeats::showFamePointLevelUpAnimation(int oldLevel, int newLevel) {
    // If the next level is reached while the animation waits, it shows both steps as one.
    if (!std::exchange(fameLevelUpRunning, true))
        fameLevelOnBadge = oldLevel;
    const auto showFinalBadge = [this] {
        fameLevelUpRunning = false;
        if (ProfilePicSprite* seat = getOwnProfilePic())
            seat->setFameBadgeVisible(true);
        updateMyFamePointsLevel();
    };
    const auto showLevelUp = [this, newLevel, showFinalBadge] {
        ProfilePicSprite* seat = getOwnProfilePic();
        const engine::Node* badge = seat ? seat->majorFameBadge : nullptr;
        const auto animation =
            badge ? ZvUI::getAnimatedNodeFromTessel(levelUpFile, "animation_level_up", false, true, showFinalBadge)
                  : nullptr;
        if (!animation)
            return showFinalBadge();
        seat->setFameBadgeVisible(false);
        animation->setPosition(badge->parent()->toWorld(badge->boundingBox().center()));
        FameSystemUIHelper& fame = FameSystemUIHelper::getInstance();
        fame.updateBadgeImageInNode(ZvUI::findNodeWithName(animation, "Panel_OldBadge"),
                                    std::exchange(fameLevelOnBadge, newLevel), true, false, false, false);
        fame.updateBadgeImageInNode(ZvUI::findNodeWithName(animation, "Panel_NewBadge"), newLevel, true, false, false,
                                    false);
        layer.addChild(animation, TableView::effectZ);
    };
    // The animation covers the player's chips, so don't start it during their turn.
    const auto showBetweenTurns = [this, showLevelUp](float) {
        if (const ProfilePicSprite* seat = getOwnProfilePic(); seat && seat->isTimerRunning)
            return;
        layer.cancel(levelUpTimer);
        showLevelUp();
    };
    layer.run(engine::sequence(engine::delay(levelUpDelay), engine::call([this, showBetweenTurns] {
                                   layer.every(0, levelUpTimer, showBetweenTurns);
                               })));
}
