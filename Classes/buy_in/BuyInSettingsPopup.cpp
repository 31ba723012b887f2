/*
 * Builds the popup in which the player picks a buy-in with a slider, and holds the chip limit for
 * offline poker. show() creates the popup, lets build() load and fill it, and passes it to the
 * PopupManager only if that worked. Later, slider changes arrive from the base class in
 * onSlider(). The label and the final result both come from getSelectedAmount(), so the player
 * gets the amount they read. The widgets are null until build() has loaded the scene file, so
 * nothing may read the slider earlier.
 */
#include "Classes/buy_in/BuyInSettingsPopup.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/EGameVariation.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/files/Files.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* usualFile = "csd_resources/BuyInSettingPopup.csb";
constexpr uint8_t dimmerOpacity = 255;
// If the minimum buy-in is 0, the slider can't go below this percentage.
constexpr int leastPercent = 20;

// The slider starts at a configured percentage, which depends on how often the player has visited the lobby. Up to
// visit `lastVisitOfPhase1`, it's the percentage for phase 1, later that for phase 2. If there is none for phase 1,
// phase 2 already begins with visit `firstVisits`.
constexpr int firstVisits = 10;
constexpr int lastVisitOfPhase1 = 19;
constexpr int usualPercent = 50;

// Visits 10 to 19 pass both visit checks, so there phase 2 stands in for a missing phase 1. With
// phase 1 at 0 and phase 2 at 70, visit 12 gives 70 and visit 5 gives 50. With phase 1 at 30, both
// give 30.
int startPercent() {
    const AppConfig& config = AppConfig::Ins();
    const int visits = GameUserPreferences::Inst().getNumberOfMainMenuVisits();
    // 0 and 100 count as not configured. A value that passes fits an int, so the casts below lose
    // nothing.
    const auto isShare = [](int64_t percent) { return percent >= 1 && percent <= 99; };
    if (visits <= lastVisitOfPhase1 && isShare(config.default_buy_in_percentage_for_poker_phase1))
        return static_cast<int>(config.default_buy_in_percentage_for_poker_phase1);
    if (visits >= firstVisits && isShare(config.default_buy_in_percentage_for_poker_phase2))
        return static_cast<int>(config.default_buy_in_percentage_for_poker_phase2);
    return usualPercent;
}

} // namespace

engine::RefPtr<BuyInSettingsPopup> BuyInSettingsPopup::show(const std::string& csbPath, EGameId game,
                                                            EGameVariation variation, EConnectionMode mode,
                                                            int64_t balance, int64_t maximum, int64_t minimum) {
    // The constructor takes the maximum before the minimum. Both have the same type, so the
    // compiler wouldn't notice a swap.
    const auto popup = engine::make<BuyInSettingsPopup>(game, variation, mode, balance, maximum, minimum);
    if (!popup->build(csbPath.empty() ? usualFile : csbPath))
        return nullptr;
    // A popup that failed to build never gets here, so callers must expect null, as askForBuyIn()
    // does.
    PopupManager::getInstance()->addPopup(popup);
    return popup;
}

bool BuyInSettingsPopup::build(const std::string& csbPath) {
    // Looks up the widgets that the rest of build() uses. It fails if the scene has no slider, so
    // from here on the slider can be used without a check.
    if (!initWithFile(csbPath, dimmerOpacity))
        return false;
    slider->setPercent(startPercent());
    // Must follow setPercent(), because the amount is read back from the slider.
    showSelectedAmount();
    LocalizationManager& words = LocalizationManager::getInstance();
    words.setFontAndStringForUIText(userBalanceLabel,
                                    Utils::fillPlaceholders(translated("%s"), {shortAmount(balance)}));

    const std::string notice = getTextForTrellanoLimit(gameId, variation, mode);
    ZvUI::setuiTextRecursive(bgNode, "offline_limit_text", notice, false, true);
    // Without a limit the notice is empty, and its node is hidden.
    ZvUI::findAndSetNodeVisible(bgNode, "offline_limit_text", !notice.empty());
    setTitle();
    setSubtitle();
    Popup::addPopAnimation(bgNode, 0);
    return true;
}

int64_t BuyInSettingsPopup::getOfflineLimit(EGameId game, EConnectionMode mode) {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // All three conditions must hold, and the user id must be above the threshold: with a
    // threshold of 5000, user 5000 has no limit and user 5001 has one. A negative configured
    // maximum becomes 0, which callers read as "no limit".
    const bool limited = game == EGameId::POKER && mode == EConnectionMode::OFFLINE &&
                         UserDetailManager::localUserId() > preferences.getMinUserIdForLimitingOfflineModeBuyin();
    return limited ? std::max<int64_t>(preferences.getOfflineModeMaxBuyin(), 0) : 0;
}

// Reads the game and mode from the scene manager, so the next table must be selected there before
// this is called.
int64_t BuyInSettingsPopup::applyLimitForTrellanoGameMode(int64_t amount) {
    BaseSceneManager* scenes = BaseSceneManager::getInst();
    const int64_t limit = getOfflineLimit(scenes->getCurrentGameId(), scenes->getCurrentConnectionMode());
    return limit > 0 ? std::min(amount, limit) : amount;
}

// Uses the game and mode from its arguments, not those in the scene manager. For the same table,
// the text and the applied limit agree because both come from getOfflineLimit().
std::string BuyInSettingsPopup::getTextForTrellanoLimit(EGameId game, EGameVariation, EConnectionMode mode) {
    const int64_t limit = getOfflineLimit(game, mode);
    return limit > 0 ? translated("Maximum Buy-in limit in Trellano is ") + shortAmount(limit, 3) : "";
}

int64_t BuyInSettingsPopup::getSelectedAmount() const {
    const int64_t amount = amountAt(slider->percent());
    // Players with minCoinBalanceToPlay chips or fewer aren't dealt cards, so offer at least one chip more.
    const int64_t least = AppConfig::Ins().minCoinBalanceToPlay + 1;
    // The amount is raised only if the maximum allows it. If minCoinBalanceToPlay is 100, `least`
    // is 101: a selected 40 becomes 101 with a maximum of 5000, but stays 40 with a maximum of 80.
    return amount < least && least <= maximum ? least : amount;
}

void BuyInSettingsPopup::showSelectedAmount() {
    writeSelectedAmount(getSelectedAmount());
}

void BuyInSettingsPopup::onSlider(bool released) {
    // The label already follows the slider's changes, so a release leaves nothing to do.
    if (released)
        return;
    // Moves the slider back before the amount is read. With a maximum of 10000, dragging to 7
    // percent puts it on 20, which is 2000 before rounding. With a higher minimum, position 0
    // already stands for that minimum, so the whole range stays open.
    if (minimum == 0 && slider->percent() < leastPercent)
        slider->setPercent(leastPercent);
    showSelectedAmount();
}

// Accepts whatever amount is selected. click() calls this before it gives the answer, so close()
// has already been called when the callback runs.
bool BuyInSettingsPopup::confirm() {
    close(false);
    return true;
}

void BuyInSettingsPopup::setOKCallback(OkFn callback) {
    // An empty callback must leave `answer` empty too. A lambda around it would count as set, and
    // calling it would throw. The lambda holds a plain `this`, since the popup itself stores it
    // and a counted reference would keep the popup alive.
    answer = callback ? [this, callback = std::move(callback)] { callback(this); } : std::function<void()>();
}

// Shows the name of the variation or, if there is none, of the game. Offline poker is called "TRELLANO".
void BuyInSettingsPopup::setTitle() {
    const bool isTrellano = gameId == EGameId::POKER && mode == EConnectionMode::OFFLINE;
    const std::string game = isTrellano ? "TRELLANO" : EGameId_toDisplayString(gameId);
    // A variation takes precedence even over "TRELLANO".
    ZvUI::setuiTextRecursive(bgNode, "title",
                             variation == EGameVariation::NONE ? game : EGameVariation_toDisplayName(variation));
}

void BuyInSettingsPopup::setSubtitle() {
    ZvUI::setuiTextRecursive(bgNode, "subtitle", EConnectionMode_toDisplayString(mode));
}

void BuyInSettingsPopup::changeLocationTexture(const std::string& path) {
    // If the file doesn't exist, the texture from the scene file stays.
    if (engine::files::exists(path))
        ZvUI::setuiImageTextureRecursive(bgNode, "dynamic_texture", path);
}

void BuyInSettingsPopup::setLocationName(const std::string& location) {
    ZvUI::setuiTextRecursive(bgNode, "location_name", location);
    // Scaling comes after the text is set, because it has to fit the new name.
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(bgNode, false);
}

void BuyInSettingsPopup::setProgressPoints(int64_t collected, int64_t required) {
    ZvUI::setuiTextRecursive(bgNode, "points_progress", std::to_string(collected) + "/" + std::to_string(required));
}

void BuyInSettingsPopup::setRewardChipsAmount(int64_t amount) {
    ZvUI::setuiTextRecursive(bgNode, "reward_chip_amount", shortAmount(amount));
}

void BuyInSettingsPopup::setRewardGemsAmount(int64_t amount) {
    ZvUI::setuiTextRecursive(bgNode, "reward_gem_amount",
                             Utils::int64ToCommaFormattedV2(amount, AppConfig::Ins().numericSystem));
}

void BuyInSettingsPopup::setSetPercentMarksVisible(bool visible) {
    // Searches the whole popup, not only below bgNode as the other setters do.
    ZvUI::findAndSetNodeVisible(this, "percent_markers_parent", visible);
}
