#include "Classes/world_tour/FameSystemUIHelper.h"

#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "Classes/world_tour/FameParts.h"
#include "Classes/world_tour/FameSystemDataManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvComExtensionData.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/CurrencyLevelBenefits.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using namespace fame;
using EBenefit = CurrencyLevelBenefits::ECurrencyLevelBenefits;

namespace {

constexpr const char* folder = "csd_resources/ui/fame_tier_ui/";
constexpr const char* checkpointFile = "csd_resources/fame_icon_checkmark.csb";
constexpr const char* seasonOver = "00:00:00";

// The abbreviations of the leagues, from lowest to highest: one letter each.
constexpr std::string_view abbreviations = "APEMLL";

// The least and the greatest progress that the bar shows, in percent. It's never quite empty and never quite full.
constexpr float leastPercent = 2;
constexpr float mostPercent = 99;
// If a level has no upper limit, the bar is full at this many times the points from the level's start to its
// checkpoint, which players need to keep the level.
constexpr int64_t endlessWays = 3;

constexpr std::pair<EBenefit, const char*> benefitTexts[] = {
    {EBenefit::EXTRA_PERCENT_DAILY_BONUS, "daily_bonus_percent_label"},
    {EBenefit::EXTRA_PERCENT_SECRET_GIFT, "secret_gift_percent_label"},
    {EBenefit::EXTRA_PERCENT_SPIN_WHEEL, "spin_wheel_percent_label"},
    {EBenefit::EXTRA_PERCENT_PURCHASE, "store_discount_percent_label"},
};

std::string picture(const char* name, int number, int numberWithoutFile) {
    const auto path = [name](int index) { return std::string(folder) + name + std::to_string(index) + ".png"; };
    const std::string wanted = path(number);
    return engine::files::exists(wanted) ? wanted : path(numberWithoutFile);
}

int leagueOf(int level) {
    return FameSystemDataManager::getInstance().getMajorLevelOfLevel(level);
}

int stepOf(int level) {
    return FameSystemDataManager::getInstance().getMinorLevelOfLevel(level);
}

int ownLevel() {
    const auto level =
        DbCurrencyLevel::getLevelByAmount(currency, UserCurrencyManager::getInstance().getUserBalance(currency));
    return level ? level->levelId : 1;
}

// Sets the picture of all nodes with this name. Some widgets have several, and some have none.
void setPictures(engine::Node* node, const char* name, const std::string& path) {
    for (engine::Node* match : ZvUI::findAllNodesWithName(node, name)) {
        if (auto* sprite = dynamic_cast<engine::Sprite*>(match))
            sprite->setImage(path);
        else if (auto* view = dynamic_cast<engine::ImageView*>(match))
            view->setImage(path);
    }
}

std::string withNumeral(const std::string& name, int level) {
    return translated(name) + " " + Utils::intToRomanNumberString(stepOf(level) + 1);
}

} // namespace

std::shared_ptr<DbCurrencyLevel> fame::levelOf(int id) {
    return DbCurrencyLevel::getLevelByLevelId(currency, id);
}

void fame::write(engine::Node* node, const std::string& name, const std::string& text, bool keepSize) {
    if (ZvUI::findOptional(node, name))
        ZvUI::setuiTextRecursive(node, name, text, keepSize, true);
}

void fame::closeWithSeason(Popup* popup) {
    const FameSystemDataManager& leagues = FameSystemDataManager::getInstance();
    if (leagues.getSeasonEndTime() == -1)
        return;
    // Close the popup three seconds after the season's end. The lobby then fetches the next season, which it doesn't do
    // any earlier (FameSystemController::refreshSeason).
    popup->closeWhenOutdated(
        [&leagues] { return leagues.getSeasonRemainingSeconds() <= -3 ? 0 : leagues.getSeasonEndTime(); });
}

void fame::putOwnPicture(engine::Node* place) {
    if (!place)
        return;
    const auto avatar = UserProfileUIHelper::getInstance().createUserProfilePic();
    avatar->setNameVisible(false);
    avatar->setScale(place->size().width / avatar->size().width);
    avatar->setNormalizedPosition({0.5f, 0.5f});
    place->addChild(avatar);
}

FameSystemUIHelper& FameSystemUIHelper::getInstance() {
    static FameSystemUIHelper instance;
    return instance;
}

// Pictures

std::string FameSystemUIHelper::getBadgeImagePathForLevel(int level) const {
    return picture("fame_badgev2_", leagueOf(level), 1);
}

std::string FameSystemUIHelper::getBadgeImageWithLabelPathForLevel(int level) const {
    return picture("fame_badge_with_label_", leagueOf(level), 0);
}

std::string FameSystemUIHelper::getMajorLevelAbbreviationImagePathForLevel(int level) const {
    return picture("fame_badge_label_abbreviation_", leagueOf(level), 0);
}

std::string FameSystemUIHelper::getMinorlevelBadgeImagePathForLevel(int level) const {
    return picture("fame_badge_sublevel_", stepOf(level), 1);
}

std::string FameSystemUIHelper::getLowResBadgeImagePathForMajorLevel(int level) const {
    return picture("low_res/fame_badgev2_", leagueOf(level), 1);
}

std::string FameSystemUIHelper::getLowResBadgeImagePathForMinorLevel(int level) const {
    return picture("low_res/fame_badge_sublevel_", stepOf(level), 1);
}

std::string FameSystemUIHelper::getMajorBadgeImagePathForSelf(bool lowRes) const {
    return lowRes ? getLowResBadgeImagePathForMajorLevel(ownLevel()) : getBadgeImagePathForLevel(ownLevel());
}

std::string FameSystemUIHelper::getMinorBadgeImagePathForSelf(bool lowRes) const {
    return lowRes ? getLowResBadgeImagePathForMinorLevel(ownLevel()) : getMinorlevelBadgeImagePathForLevel(ownLevel());
}

// Names

std::string FameSystemUIHelper::getMajorLevelAbbreviation(int level) const {
    const auto league = static_cast<size_t>(leagueOf(level));
    return {league < abbreviations.size() ? abbreviations[league] : abbreviations.front()};
}

std::string FameSystemUIHelper::getLevelNameString(int level, bool /*withSubLevel*/) const {
    const auto row = levelOf(level);
    return row ? withNumeral(Utils::toUpperCase(row->name), level) : "";
}

std::string FameSystemUIHelper::getLevelNameAsStored(int level) const {
    const auto row = levelOf(level);
    return row ? withNumeral(row->name, level) : "";
}

std::string FameSystemUIHelper::getCurrentFameLevelName(bool withSubLevel) const {
    return getLevelNameString(UserCurrencyManager::getInstance().getUserLevelInteger(currency), withSubLevel);
}

// Widgets

void FameSystemUIHelper::updateBadgeImageInNode(engine::Node* node, int level, bool showSubLevel, bool clipToBadge,
                                                bool showInfoButton, bool withLabel) {
    const auto row = levelOf(level);
    if (!node || !row)
        return;
    const std::string badge = getBadgeImagePathForLevel(level);
    setPictures(node, "sprite_stencil_badge", badge);
    setPictures(node, "badge_sprite", badge);
    setPictures(node, "badge_sublevel_sprite", getMinorlevelBadgeImagePathForLevel(level));
    setPictures(node, "badge_abbreviation_sprite", getMajorLevelAbbreviationImagePathForLevel(level));
    if (withLabel)
        setPictures(node, "badge_sprite_with_label", getBadgeImageWithLabelPathForLevel(level));
    if (clipToBadge)
        ZvUI::findAndReplaceClipper(node, "parent_panel_to_clip", "sprite_stencil_badge");
    write(node, "badge_abbreviation_label", getMajorLevelAbbreviation(level));
    // Write the league's name on the ribbon of the badge.
    write(node, "badge_league_label", translated(row->name));

    const std::pair<const char*, bool> visible[] = {
        {"badge_sublevel_sprite", showSubLevel},
        {"benefit_info_button", showInfoButton},
        {"badge_abbreviation_label", !showSubLevel && !withLabel},
        {"badge_abbreviation_sprite", withLabel && !showSubLevel},
        {"badge_sprite_with_label", withLabel},
        {"badge_sprite", !withLabel},
    };
    for (const auto& [name, shows] : visible)
        ZvUI::findAndSetNodeVisible(node, name, shows);
}

void FameSystemUIHelper::setLevelBenefitFields(const std::shared_ptr<CurrencyLevelBenefits>& benefits,
                                               engine::Node* node, bool withPlus) {
    if (!benefits)
        return;
    for (const auto& [kind, name] : benefitTexts)
        write(node, name, (withPlus ? "+" : "") + std::to_string(benefits->getBenefitAmount(kind)) + "%");
}

void FameSystemUIHelper::updateRewardCurrencyLabels(int level, engine::Node* node) {
    const auto row = levelOf(level);
    if (!row)
        return;
    const ENumericSystem system = AppConfig::Ins().numericSystem;
    write(node, "reward_chips_amount_label", Utils::int64ToCommaFormattedV2(row->rewardAmount1, system));
    write(node, "reward_chips_amount_label2", Utils::int64ToCommaFormattedV2(row->rewardAmount2, system), true);
}

void FameSystemUIHelper::attachAllbenefitInfobutton(engine::Node* node, int level, bool isSelf) {
    auto* button = ZvUI::findOptional<engine::Button>(node, "benefit_info_button");
    if (!button)
        return;
    button->setVisible(true);
    button->onClick([level, isSelf](engine::Widget*) { getInstance().showBenefitsPopup(level, isSelf); });
}

float FameSystemUIHelper::getProgressBarPercentageForCurrentLevel() const {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const auto level = wallet.getUserLevel(currency);
    if (!level)
        return 0;
    const int64_t span = level->max >= 1 ? level->max - level->min : (level->safeAmount - level->min) * endlessWays;
    if (span == 0)
        return leastPercent;
    const float percent =
        static_cast<float>(wallet.getUserBalance(currency) - level->min) / static_cast<float>(span) * 100;
    return std::clamp(percent, leastPercent, mostPercent);
}

void FameSystemUIHelper::updateFameProgressBar(engine::LoadingBar* bar) {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const auto level = wallet.getUserLevel(currency);
    if (!bar || !level || level->min == level->max)
        return;
    bar->setPercent(std::floor(getProgressBarPercentageForCurrentLevel()));
    setCheckPointVisible(bar, level.get(), wallet.getUserBalance(currency));
}

void FameSystemUIHelper::updateCheckPoint(engine::Node* node, int state, bool instant) {
    engine::Node* mark = ZvUI::findNodeWithName(node, "FileNode_checkpoint");
    if (ZvComExtensionData* data = ZvComExtensionData::of(mark))
        data->visualStateEnabled = true;
    ZvUI::changeVisualStateWithAnimation(mark, checkpointFile, state, instant);
}

void FameSystemUIHelper::setCheckPointVisible(engine::Node* node, const DbCurrencyLevel* level, int64_t amount) {
    if (level)
        ZvUI::findAndSetNodeVisible(node, "checkpoint_filled", amount >= level->safeAmount);
}

void FameSystemUIHelper::updateFameBonusHolder(engine::Node* node, int level, int64_t percent) {
    if (!node)
        return;
    node->setVisible(percent != 0);
    if (percent == 0)
        return;
    updateBadgeImageInNode(node, level, true, false, false, false);
    write(node, "fame_bonus_value_text",
          Utils::fillPlaceholders(translated("BONUS  +%s%%"), {std::to_string(percent)}));
}

std::string FameSystemUIHelper::getPointsRequiredStringInALevel(int /*level*/, const std::string& fallback) const {
    const auto level = UserCurrencyManager::getInstance().getUserLevel(currency);
    return level && level->max >= 1 ? shortAmount(level->max - level->min + 1) : fallback;
}

void FameSystemUIHelper::updateEndsInTimer(engine::Text* text) {
    if (!text)
        return;
    const FameSystemDataManager& leagues = FameSystemDataManager::getInstance();
    // Hide the countdown while the season's end isn't known.
    const bool isKnown = leagues.getSeasonEndTime() != -1;
    text->setVisible(isKnown);
    if (engine::Node* caption = text->parent() ? text->parent()->child("ends_text") : nullptr)
        caption->setVisible(isKnown);
    const int64_t seconds = leagues.getSeasonRemainingSeconds();
    if (seconds < 1) {
        text->setString(seasonOver);
        return;
    }
    // The countdown hides its text at the end, so show it again.
    ZvTimerControllerNode::run(text, seconds, ZvTimerControllerNode::TWO_ELEMENTS, [text](ZvTimerControllerNode*) {
        text->setString(seasonOver);
        text->setVisible(true);
    });
}

void FameSystemUIHelper::replaceProfilePic(engine::Node* node) {
    putOwnPicture(ZvUI::findNodeWithName(node, "profile_pic_placeholder"));
}
