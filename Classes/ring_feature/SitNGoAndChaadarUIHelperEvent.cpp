/*
 * Takes the player from a tap on the event's tile to joining its tournament.
 * showEventBuyInPopupOrHowTo() shows the rules first if it's a streak event that the player hasn't
 * read about, and their Continue button opens the buy-in popup. Its Play button passes the
 * tournament to SitNGoAndChaadarSelectionPopupHelper. The event comes from SitNGoEventDataManager
 * and can be missing or replaced while a popup is open, so the popups keep their own pointer to it
 * where they need it later, and closeForNextEvent() replaces them when the next one is ready.
 */
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/ring_feature/SitNGoEventConfig.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/rooms/SitNGoConfig.h"
#include "app_core/account/EScoreDurationType.h"
#include "app_core/account/EScoreType.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferencesKeys.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/drawing/Textures.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/ToastUtils.h"

// The popups through which the player joins the current tournament event.

namespace {

#define FOLDER "csd_resources/feature_rings/csd/sitngo_chaadar/"
constexpr const char* buyInFile = FOLDER "ring_popup_sitngo_event_buyin.csb";
constexpr const char* streakRulesFile = FOLDER "ring_popup_streak_howto.csb";
constexpr const char* leaderboardButtonFile = FOLDER "leaderboard_button_node.csb";
#undef FOLDER
constexpr const char* leaderboardFile = "csd_resources/ranking_panel_sitngo_event.csb";

constexpr int amountDigits = 5;
constexpr int pointDigits = 3;
// Distance between the title and its info button.
constexpr float infoGap = 17;
constexpr float closeInset = 80;

using EventPtr = std::shared_ptr<SitNGoEventConfig>;
using TournamentPtr = std::shared_ptr<SitNGoConfig>;

// Returns a shared pointer of the caller's own, which keeps the event alive even if the manager
// moves on to the next one. Null if there is no event.
EventPtr currentEvent() {
    return SitNGoEventDataManager::getInstance().eventConfig;
}

// Without an event the folder is empty, and only the file's part remains, such as
// "/images/event_buyin_bg.jpg".
std::string inPackage(const char* file) {
    return SitNGoAndChaadarUIHelper::getInstance().getPathForBasePackage() + file;
}

std::string shortIfRound(int64_t amount, int digits) {
    return Utils::int64ToShortStringIfRoundedOff(amount, digits, AppConfig::Ins().numericSystem);
}

// Callers treat 0 or less as the end of the event.
int64_t secondsLeft(const SitNGoEventConfig& event) {
    return GameClock::secondsUntil(event.getEndTime());
}

// Closes an event's popup when the next event can be joined, and then calls `next`.
void closeForNextEvent(Popup* popup, const std::function<void()>& next) {
    // Events are told apart by their end time, so the one on display is remembered here. If it
    // ends at 1000 and the next at 5000, the function below keeps returning 1000 until the next
    // event's tile may be shown, and then returns 5000. Without an event the popup isn't watched.
    if (const EventPtr shown = currentEvent())
        popup->closeWhenOutdated(
            [end = shown->getEndTime()] {
                // Keep the popup open until the next event's pictures are complete. A new popup would show the old
                // event's pictures until then.
                return SitNGoEventDataManager::getInstance().shouldShowTileOnDashboard() ? currentEvent()->getEndTime()
                                                                                         : end;
            },
            next);
}

// Shifts from the current position, so a second call would move the node again.
void moveBy(engine::Node* popup, const char* name, float distance) {
    if (engine::Node* node = ZvUI::findNodeWithName(popup, name))
        node->setPositionX(node->position().x + distance);
}

// Moves the panels apart on a wide screen.
void useWidth(zvui::GenericTwoButtonPopupV2* popup) {
    const float screen = AppConfig::Ins().screenSize.width;
    const engine::Node* root = ZvUI::findNodeWithName(popup, "Layer");
    // A quarter of the spare width goes to each side. With a screen of 1600 and a root of 1200,
    // the main panel and the button move 100 to the right and the trophy 100 to the left. Without
    // a root nothing is shifted.
    const float distance = root ? (screen - root->size().width) / 4 : 0;
    moveBy(popup, "panel_main", distance);
    moveBy(popup, "panel_trophy", -distance);
    moveBy(popup, "center_button", distance);
    // The close button follows the edge of the screen, not the panels: half of 1600 less 80 puts
    // it at 720.
    if (engine::Node* close = ZvUI::findNodeWithName(popup, "close_button"))
        close->setPositionX(screen / 2 - closeInset);
    // Read the button's place only after it was moved above, so that the timer lines up with its
    // final position.
    const engine::Node* button = ZvUI::findNodeWithName(popup, "center_button");
    if (engine::Node* timer = ZvUI::findOptional(popup, "timer_panel"); timer && button)
        timer->setPositionX(button->position().x);
}

// Adds the event's leaderboard, which is hidden beyond the left edge until its button is tapped.
void addLeaderboard(zvui::GenericTwoButtonPopupV2* popup, const SitNGoEventConfig& event, int64_t buyIn) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    // An empty period means that the event has no leaderboard. The panel isn't filled then, and
    // the button that opens it is hidden below.
    const std::string& period = event.leaderboardScoreDurationType;
    if (!period.empty())
        SitNGoAndChaadarSelectionPopupHelper::initializeRankingPanel(
            EGameId::SITNGO, buyIn, EScoreType::POINTS, EScoreDurationType_fromString(period), popup, false);
    engine::Node* panel = ZvUI::findNodeWithName(popup, "ranking_panel");
    auto* show = ZvUI::find<engine::Button>(popup, "leaderboard_button");
    auto* hide = ZvUI::find<engine::Button>(popup, "hide_leaderboard_button");
    // The handlers below use all three without a check, so they are attached only if all exist.
    if (!panel || !show || !hide)
        return;
    ZvUI::setuiTextRecursive(panel, "sitngo_event_name", translated(event.leaderboardName), true);
    // The origin is the middle of the screen, so on 1280 by 720 this puts the panel's parent at
    // -640, -360, the lower left corner.
    panel->parent()->setPosition(-screen.width / 2, -screen.height / 2);
    // The panel starts out of sight. From here on just one of the two buttons is enabled at a
    // time.
    hide->setEnabled(false);
    engine::Node* holder = show->parent();
    // Converts the left edge of the screen into the coordinates of the holder's parent, so the
    // button sits at the edge however the popup is placed.
    holder->setPositionX(holder->parent()->toLocal({0, 0}).x);
    show->setVisible(!period.empty());
    if (!period.empty())
        ZvUI::runRepeatOrNonRepeatAnim(holder, leaderboardButtonFile, false, true, "", "leaderboard_button_anim");

    // Makes the handler for one direction. Swapping the enabled button at once keeps a second tap
    // from starting the same move again. Plain pointers will do, since the buttons and the panel
    // belong to the same popup.
    const auto slide = [panel, show, hide](const char* animation, bool isIn) {
        return [=](engine::Widget*) {
            ZvUI::runRepeatOrNonRepeatAnim(panel, leaderboardFile, true, false, animation, "");
            show->setEnabled(!isIn);
            hide->setEnabled(isIn);
        };
    };
    ZvUI::findAndAttachTesselButton(popup, "leaderboard_button", slide("move_in_animation", true));
    ZvUI::findAndAttachTesselButton(popup, "hide_leaderboard_button", slide("move_out_animation", false));
}

void showTrophy(engine::Node* popup, int ring) {
    SitNGoAndChaadarUIHelper& widgets = SitNGoAndChaadarUIHelper::getInstance();
    constexpr auto game = EGameId::SITNGO;
    widgets.updateNumberOfTrophiesInPanel(game, ring, popup, UserDetailManager::localUserId());
    widgets.updateCollectableProgressHolder(game, popup, ring);
    widgets.updateCollectableProgressBar(game, popup, ring);
    widgets.updateTrophyNameImage(game, popup, "trophy_image_name", ring);
    widgets.updateTrophyImage(game, popup, "trophy_image", ring);
}

void showBattlePassPoints(engine::Node* popup, int64_t points) {
    engine::Node* panel = ZvUI::findNodeWithName(popup, "bpp_panel");
    if (!panel)
        return;
    // Hide the whole panel if the buy-in earns no points, so that no icon is left without a
    // number.
    panel->setVisible(points > 0);
    auto* reward = ZvUI::find<engine::Text>(panel, "bpp_reward");
    if (points < 1 || !reward)
        return;
    const auto width = [reward] { return reward->size().width * reward->scaleY(); };
    // Measure the old text before it is replaced. If the number grows from 30 to 50 wide, the
    // holder later moves 10 to the left, half of the difference.
    const float before = width();
    reward->setString(shortIfRound(points, pointDigits));
    ZvUI::setuiImageTextureRecursive(panel, "bpp_icon",
                                     AssetPathHelper::getIconPathForCurrency(ECurrency::BATTLE_PASS_POINTS, points));
    // Keep the icon and its number centred.
    reward->parent()->setPositionX(reward->parent()->position().x - (width() - before) / 2);
}

// Shows the player's chips, which change if they buy some here.
void showChips(engine::Node* popup) {
    auto* label = ZvUI::find<engine::Text>(popup, "user_currency_amount");
    if (!label)
        return;
    // Used for the first value and for each later change, so both are written and fitted in the
    // same way.
    const auto write = [label](int64_t chips) {
        label->setString(Utils::int64ToCommaFormattedV2(chips, ENumericSystem::INTERNATIONAL));
        ZvUI::scaleToFitUITextUsingComExtension(label, true);
    };
    // The signal reports only later changes, so the present balance has to be written once here.
    write(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN));
    ZvSignalConnectionControllerNode::listen(
        label, SignalManager::currencyBalanceChangedSignal,
        [write](ECurrency currency, int64_t, int64_t chips, int, int, ECurrencySource, int64_t) {
            // The signal covers other currencies too, and their balances must not end up in this
            // label.
            if (currency == ECurrency::COIN)
                write(chips);
        });
}

void explainStreak(engine::Node* popup, const TournamentPtr& tournament) {
    // The button gets its handler in any event but is visible only in a streak event, so an
    // ordinary one shows no streak rules.
    const bool isStreak = tournament->eventType == SitNGoConfig::streakEvent;
    auto* info = ZvUI::findAndAttachTesselButton(
        popup, "streak_info_button", [ring = tournament->collectableID](engine::Widget*) {
            // Pass false, because the buy-in popup is still open below the rules, and closing them
            // should simply lead back to it.
            SitNGoAndChaadarUIHelper::getInstance().showSitngoStreakEventInfoPopup(ring, false);
        });
    if (info)
        info->setVisible(isStreak);
    // Half of the scaled width leads from the title's middle to its right end. A title at 0 that
    // is 300 wide at scale 1 puts the button at 167.
    if (const engine::Node* title = ZvUI::findNodeWithName(popup, "title"); info && title)
        info->setPositionX(title->position().x + title->size().width * title->scaleX() / 2 + infoGap);
    // Other events keep the text that the popup's file brings along.
    if (isStreak)
        ZvUI::setuiTextRecursive(popup, "event_type_label", translated("Streak Event"));
}

} // namespace

// Paths in the event's package

std::string SitNGoAndChaadarUIHelper::getPathForBasePackage() const {
    const EventPtr event = currentEvent();
    return event ? event->getAssetsLocalStoragePath() : "";
}

std::string SitNGoAndChaadarUIHelper::getPathForEventBuyInBg() const {
    return inPackage("/images/event_buyin_bg.jpg");
}

std::string SitNGoAndChaadarUIHelper::getPathForEventDashBoardTileBg() const {
    return inPackage("/images/dashboard_event_tile_bg.png");
}

std::string SitNGoAndChaadarUIHelper::getPathForEventGameRoomTable() const {
    return inPackage("/images/game_room_table.jpg");
}

std::string SitNGoAndChaadarUIHelper::getCSBFilePathForTileAnimMode() const {
    return inPackage("/sitngo_event/sitngo_event/sitngo_event.csb");
}

// The pictures are looked up by path, and a repeated download may use the same paths. Without
// this, the old pictures could stay on display.
void SitNGoAndChaadarUIHelper::removeTextureForSitngoEvent() {
    engine::Textures& textures = engine::textures();
    textures.remove(getPathForEventDashBoardTileBg());
    textures.remove(getPathForEventBuyInBg());
    const EventPtr event = currentEvent();
    // The trophy's picture has a path of its own outside the package, which is known only through
    // the tournament.
    if (const TournamentPtr tournament = event ? event->getOneSitngoConfig() : nullptr)
        textures.remove(AssetPathHelper::getPathForCollectableV2Main(tournament->collectableID));
}

// The event's popups

void SitNGoAndChaadarUIHelper::showEventBuyInPopupOrHowTo() {
    const EventPtr event = currentEvent();
    // A popup returned here means that the rules are open and will lead on to joining, so a second
    // one must not be opened on top. Null means that there is nothing to explain, or that the
    // rules couldn't be shown, and the player goes straight to joining.
    if (event && !checkAndShowStreakEventHowToPopup(event))
        showEventBuyInPopup();
}

SitNGoAndChaadarUIHelper::PopupPtr SitNGoAndChaadarUIHelper::checkAndShowStreakEventHowToPopup(const EventPtr& event) {
    const TournamentPtr tournament = event ? event->getOneSitngoConfig() : nullptr;
    // Only streak events have rules to explain. An event without a tournament is treated in the
    // same way.
    if (!tournament || tournament->eventType != SitNGoConfig::streakEvent)
        return nullptr;
    constexpr const char* seenKey = GameUserPreferencesKeys::LAST_SEEN_TIME_SITNGO_STREAK_EVENT_HOWTO;
    // Compares with this event's start, so each new event explains itself once. For a start at
    // 1000, a last view at 900 shows the rules and one at 1200 skips them.
    if (GameClock::getMoment(seenKey) > event->getStartTime())
        return nullptr;
    // Noted when the rules open, not when they are confirmed, so dismissing them also counts as
    // seen.
    GameClock::setMomentToNow(seenKey);
    return showSitngoStreakEventInfoPopup(tournament->collectableID, true);
}

// `openBuyInAfter` is true if the rules come before joining, and false if they were opened from
// the buy-in popup. It decides the button's text, what the button does and who shows the next
// event. Returns null if the popup can't be shown.
SitNGoAndChaadarUIHelper::PopupPtr SitNGoAndChaadarUIHelper::showSitngoStreakEventInfoPopup(int ringId,
                                                                                            bool openBuyInAfter) {
    const auto popup =
        zvui::GenericTwoButtonPopupV2::showSceneFile(streakRulesFile, openBuyInAfter ? "Continue" : "OK");
    if (!popup)
        return nullptr;
    closeForNextEvent(popup, [this, openBuyInAfter] {
        // If the player opened the rules from the event's popup, that popup is still open below them, and shows the
        // next event itself.
        if (openBuyInAfter)
            showEventBuyInPopupOrHowTo();
    });
    if (const EventPtr event = currentEvent())
        ZvUI::setuiTextRecursive(popup, "heading", translated(event->eventName), true);
    const int wins = SitNGoAndChaadarCollectableDataManager::getInstance().getWinsRequiredForNthTrophy(ringId);
    // Translate first and fill in the number afterwards, since the lookup needs the sentence with
    // its placeholder. With 5 wins, %s becomes 5.
    ZvUI::setuiTextRecursive(
        popup, "crown_related_text",
        Utils::fillPlaceholders(translated("- Win %s consecutive SitNGo tournaments to earn an exclusive trophy!"),
                                {std::to_string(wins)}),
        true);
    popup->setClaimCallbackType2([this, openBuyInAfter](engine::Widget* button) {
        // Only the Continue button leads on. Closing the rules in another way, which may come
        // without a button, ends here.
        if (openBuyInAfter && button && button->tag() == zvui::PopupButton::CENTER)
            showEventBuyInPopup();
    });
    return popup;
}

void SitNGoAndChaadarUIHelper::showSitngoStreakEventProgressResetPopup() {
    // The check also performs the reset and tells whether there was one, so the message appears
    // only if crowns were lost.
    if (SitNGoAndChaadarCollectableDataManager::getInstance().checkAndResetSitngoStreakEventProgress())
        zvui::GenericTwoButtonPopupV2::show(
            {.title = "Event Streak Reset!",
             .text = "Your crown progress was reset for leaving\nthe game room early."});
}

void SitNGoAndChaadarUIHelper::showEventBuyInPopup() {
    const EventPtr event = currentEvent();
    const TournamentPtr tournament = event ? event->getOneSitngoConfig() : nullptr;
    // An event without a tournament can't be joined, so no popup is opened for it.
    const auto popup = tournament ? zvui::GenericTwoButtonPopupV2::showSceneFile(buyInFile, "Play") : nullptr;
    if (!popup)
        return;
    // Play may offer missing chips instead of joining. The popup then has to remain, with its
    // balance updated by showChips().
    popup->setCloseOnButtonClick(false);
    // Start again from the rules, because the next event may be a streak event that the player
    // hasn't read about.
    closeForNextEvent(popup, [this] { showEventBuyInPopupOrHowTo(); });
    useWidth(popup);
    addLeaderboard(popup, *event, tournament->buyInAmount);
    showTrophy(popup, tournament->collectableID);
    showChips(popup);

    const auto write = [&popup](const char* name, const std::string& text) {
        ZvUI::setuiTextRecursive(popup, name, text, true);
    };
    write("event_name", translated(event->eventName));
    write("event_title", translated(event->eventTitle));
    write("event_sub_title", translated(event->eventSubTitle));
    const auto& prizes = tournament->prizeAmounts;
    ZvUI::setuiTextRecursive(popup, "buy_in_amount", shortIfRound(tournament->buyInAmount, amountDigits));
    // Shows the first prize in the list. An empty list has no first element to read, so it counts
    // as 0.
    ZvUI::setuiTextRecursive(popup, "reward_amount", shortIfRound(prizes.empty() ? 0 : prizes.front(), amountDigits));
    ZvUI::setuiImageTextureRecursive(popup, "location_bg", getPathForEventBuyInBg(), true);
    explainStreak(popup, tournament);
    // Format 0 leaves out the seconds and counts in days, hours and minutes.
    updateEventTimer(ZvUI::find<engine::Text>(popup, "timer_label"), secondsLeft(*event), 0);
    showBattlePassPoints(popup,
                         BattlePassDataManager::getInstance().getBppRewardForSitngoBuyIn(tournament->buyInAmount));

    // The handler shares ownership of the event and its tournament, so Play always refers to what
    // this popup shows, even after the manager has a new event.
    popup->setClaimCallbackType2([event, tournament](engine::Widget* button) {
        if (!button || button->tag() != zvui::PopupButton::CENTER)
            return;
        // Check the time again on each tap. The popup stays open past the end until the next event
        // is ready, and in between the old tournament must not be joined.
        if (secondsLeft(*event) > 0)
            SitNGoAndChaadarSelectionPopupHelper::handleClickOnTile(tournament);
        else
            zvui::ToastUtils::show(translated("Event time is over!"));
    });
}
