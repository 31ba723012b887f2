#include "Classes/lobby/LobbyToasts.h"

#include "Classes/quests/QuestDataManager.h"
#include "Classes/quests/TreasureBoxUIHelper.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "engine/actions/Actions.h"
#include "zvui/ToastUtils.h"

namespace {

constexpr float toastSeconds = 3;
// Seconds until the wheel has shown the prize. The message about the prize waits for that.
constexpr float wheelToastDelay = 7;
constexpr int shortDigits = 5;
// While a popup is open, messages are at the lower edge of the screen. One gift can bring chips, XP and gems, so
// they're next to each other.
constexpr float lowToastY = 36;
constexpr float lowToastStep = 345;
enum ELowPlace : int { LEFT = -1, MIDDLE = 0, RIGHT = 1 };

// Sources of chips that weren't won at a table, so the lobby announces them.
constexpr ECurrencySource giftsOfChips[] = {
    ECurrencySource::SECRET_GIFT,
    ECurrencySource::DAILY_BONUS,
    ECurrencySource::CROSS_PROMO_PRIZE,
    ECurrencySource::SPIN_WHEEL,
    ECurrencySource::SPIN_WHEEL_UPGRADE,
    ECurrencySource::REFERRAL_REWARD,
    ECurrencySource::ENTRY_BONUS,
    ECurrencySource::ENTRY_BONUS_V2,
    ECurrencySource::FESTIVE_BONUS,
    ECurrencySource::FACEBOOK_LOGIN_REWARD,
    ECurrencySource::TELEGRAM_JOIN_REWARD,
    ECurrencySource::RANKING_REWARD_SITNGO,
    ECurrencySource::RANKING_REWARD_CHAADAR,
    ECurrencySource::PIGGYBANK_PURCHASE,
    ECurrencySource::INBOX_TILE_REWARD,
};
// Sources of gems that the lobby doesn't announce, because their features show them.
constexpr ECurrencySource quietGems[] = {
    ECurrencySource::SAGAMAP_LOCATION_REWARD, ECurrencySource::QUEST_COMPLETION_REWARD,
    ECurrencySource::BATTLE_PASS_MILESTONE_REWARD, ECurrencySource::META_GAME_KEY_PURCHASE};

// Messages that the lobby shows once for a stored FutureEvent, by its type. "%s" stands for the chips and gems that
// were paid.
constexpr std::pair<int32_t, const char*> notices[] = {
    {FutureEventTypes::expiredQuestsPaid, "Your finished quests: %s"},
    {FutureEventTypes::worldTourRewardPaid, "Your World Tour reward: %s"},
    {FutureEventTypes::battlePassLevelPaid, "Your Golden Pass: %s"},
    {FutureEventTypes::worldTourTimeWaits, "Your extra time on the World Tour begins when the next event ends."}};

template <size_t count>
bool contains(const ECurrencySource (&list)[count], ECurrencySource source) {
    return std::ranges::find(list, source) != std::end(list);
}

bool isAnyPopupOpen() {
    return PopupManager::getInstance()->getNumOfActivePopups() != 0;
}

std::string added(const char* phrase, const std::string& amount) {
    return Utils::fillPlaceholders(translated(phrase), {amount});
}

std::string shortIfRound(int64_t amount) {
    return Utils::int64ToShortStringIfRoundedOff(amount, shortDigits, AppConfig::Ins().numericSystem);
}

void showRisingToast(const std::string& text, engine::Vec2 place) {
    BaseSceneManager::getInst()->showToastMessage(text, toastSeconds, 0, EToastStyle::NOTICE, true, {}, place,
                                                  EToastAnimType::FLOAT_UP);
}

// If a popup is open, shows a small message below it, which doesn't cover what the player reads. Otherwise returns
// false.
bool showBelowPopup(const std::string& text, ELowPlace place) {
    Popup* popup = PopupManager::getInstance()->getTopPopup();
    if (!popup || popup->markedToClose())
        return false;
    zvui::_toastConfig toast = zvui::ToastUtils::getToastCofigTypeA(text);
    toast.position = {AppConfig::Ins().screenSize.width / 2 + static_cast<float>(place) * lowToastStep, lowToastY};
    toast.showDuration = toastSeconds;
    zvui::ToastUtils::addToastToLayer(BaseSceneManager::getInst()->getToastLayer(), toast);
    return true;
}

void showGems(int64_t gems) {
    const engine::Size screen = AppConfig::Ins().screenSize;
    const std::string text = added(gems == 1 ? "%s GEM ADDED" : "%s GEMS ADDED",
                                   Utils::int64ToCommaFormattedV2(gems, AppConfig::Ins().numericSystem));
    if (!showBelowPopup(text, RIGHT))
        showRisingToast(text, {screen.width / 2, screen.height / 2});
}

} // namespace

void LobbyToasts::update(float dt, bool areChipsArriving) {
    toastTimeLeft = std::max(toastTimeLeft - dt, 0.0f);
    if (isShowing() || isAnyPopupOpen())
        return;
    if (grownGems > 0 && !areChipsArriving) {
        showGems(std::exchange(grownGems, 0));
        toastTimeLeft = toastSeconds;
    } else if (mayHaveNotices) {
        // Show notices even while new chips are still being counted up, since they explain these chips.
        mayHaveNotices = showNotice();
        toastTimeLeft = mayHaveNotices ? toastSeconds : 0;
    }
}

void LobbyToasts::tellChips(int64_t delta, ECurrencySource source) {
    if (!contains(giftsOfChips, source))
        return;
    const std::string text = added(delta < 2 ? "%s CHIP ADDED" : "%s CHIPS ADDED", shortIfRound(delta));
    if (!showBelowPopup(text, LEFT))
        showRisingToast(text, {});
    toastTimeLeft = toastSeconds;
}

void LobbyToasts::tellGems(int64_t delta, ECurrencySource source) {
    // A notice or the battle pass's panel announces what came with the pass.
    if (delta < 1 || source == ECurrencySource::BATTLE_PASS_LEVEL_UP_REWARD)
        return;
    if (source == ECurrencySource::SPIN_WHEEL_UPGRADE)
        BaseSceneManager::getInst()->getToastLayer()->run(
            engine::sequence(engine::delay(wheelToastDelay), engine::call([delta] { showGems(delta); })));
    else if (source == ECurrencySource::CURRENCY_GENERATOR)
        grownGems += delta;
    else
        showGems(delta);
}

bool LobbyToasts::areGemsShownElsewhere(ECurrencySource source) {
    return contains(quietGems, source);
}

void LobbyToasts::tellXP(int64_t delta) {
    // The XP can also decrease, because an earlier account that is restored may have less.
    if (delta < 1)
        return;
    const std::string text = added("%s XP ADDED", shortIfRound(delta));
    if (!showBelowPopup(text, MIDDLE))
        zvui::ToastUtils::addToastToLayer(BaseSceneManager::getInst()->getToastLayer(),
                                          zvui::ToastUtils::getToastCofigTypeA(text));
}

bool LobbyToasts::showNotice() {
    FutureEventsManager& events = FutureEventsManager::getInstance();
    for (const auto& [type, text] : notices) {
        const auto stored = events.getFutureEventsByType(type);
        // Players who don't know the quests yet wouldn't understand the message.
        if (stored.empty() || (type == FutureEventTypes::expiredQuestsPaid &&
                               !QuestDataManager::getInstance().qualifiesForMainMenuTileShow()))
            continue;
        GenericPrize::Prizes chipsAndGems;
        for (const auto& event : stored)
            std::ranges::copy_if(event->rewards, std::back_inserter(chipsAndGems), [](const auto& prize) {
                return prize->type == GenericPrize::EType::CURRENCY &&
                       (ECurrency{prize->prizeID} == ECurrency::COIN || ECurrency{prize->prizeID} == ECurrency::GEMS);
            });
        events.clearAllFutureEventsByType(type);
        events.saveToFile();
        if (chipsAndGems.empty() && type != FutureEventTypes::worldTourTimeWaits)
            continue;
        showRisingToast(added(text, TreasureBoxUIHelper::getInstance().getToastStr(chipsAndGems)), {});
        return true;
    }
    return false;
}
