#include "Classes/world_tour/FameInfoPopupWithTabs.h"
#include "Classes/world_tour/FameParts.h"
#include "Classes/world_tour/FameSystemDataManager.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/GameUserPreferencesKeys.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/actions/Actions.h"
#include "engine/actions/Scheduler.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// The player's place in the leagues.

using namespace fame;
using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr const char* ladderFile = "csd_resources/fame_popup_ladder_v2.csb";
constexpr const char* badgePrefix = "FileNode_fame_badge_level_";
constexpr const char* handPointer = "hand_pointer";

// The x position of the player's picture above each of the five levels of their league.
constexpr float pictureX[] = {-78.5f, -39.5f, 0, 36.5f, 75.5f};
// Seconds until the wave animation is moved to the league's first badge. By then, the popup has arrived at its place.
constexpr float waveDelay = 50.0f / 60;

// The popup that shows the player's league at a table. It closes when it's their turn.
class LeagueAtTablePopup : public GenericTwoButtonPopupV2 {
public:
    bool closesOnOwnTurn() const override { return true; }
};

std::string filled(const char* phrase, int64_t amount) {
    return Utils::fillPlaceholders(translated(phrase), {shortAmount(amount)});
}

// Returns the position of a level's badge, in the coordinates of `moved`, which can then be moved there.
engine::Vec2 placeOfBadge(engine::Node* popup, int level, const engine::Node* moved) {
    const engine::Node* badge =
        ZvUI::findNodeWithName(ZvUI::findNodeWithName(popup, badgePrefix + std::to_string(level)), "badge_sprite");
    return badge ? moved->parent()->toLocal(badge->parent()->toWorld(badge->position())) : moved->position();
}

// Returns what the player has to do before the season ends, as a sentence in five parts.
std::array<std::string, 5> goalOf(const DbCurrencyLevel& level, int64_t points) {
    const FameSystemUIHelper& helper = FameSystemUIHelper::getInstance();
    const auto name = [&helper](int id) { return helper.getLevelNameString(id, false); };
    const int id = level.levelId;
    if (points < level.safeAmount && id >= 2)
        return {filled("Earn %s more chips to stay in", level.safeAmount - points), name(id),
                translated("and avoid dropping into"),
                name(FameSystemDataManager::getInstance().getDemoteLevelFromCurrentLevel(id)),
                translated("before the season ends.")};
    if (levelOf(id + 1))
        return {filled("Get %s more chips to reach", level.max - points + 1), name(id + 1),
                translated("before the season ends."), "", ""};
    return {translated("You will stay in "), name(id), translated("when the season ends."), "", ""};
}

void pointAtInformation(engine::Node* popup) {
    auto* button = ZvUI::find<engine::Button>(popup, "right_button");
    const auto hand = ZvUI::getAnimatedNodeFromTessel(isTeenPattiEdition() ? "csd_resources/hand_pointer_yellow.csb"
                                                                           : "csd_resources/hand_pointer_green.csb",
                                                      "animation0", true);
    if (!button || !hand)
        return;
    hand->setName(handPointer);
    ZvUI::findAndSetNodeVisible(hand, "circle_node", false);
    hand->setPosition(button->size().width / 2 + 20, button->size().height / 2 - 25);
    engine::Scheduler::setDecorative(hand.get());
    button->addChild(hand);
}

void markOwnPlace(engine::Node* popup, int level) {
    const FameSystemDataManager& levels = FameSystemDataManager::getInstance();
    const int step = levels.getMinorLevelOfLevel(level);
    const int leagueStart = levels.getAbsoluteLevel(levels.getMajorLevelOfLevel(level), 0);
    if (engine::Node* highlight = ZvUI::findNodeWithName(popup, "sublevel_highlight_node")) {
        highlight->setPositionX(placeOfBadge(popup, leagueStart, highlight).x);
        for (int i = 0; i < levels.subLevelsPerLeague; ++i)
            ZvUI::findAndSetNodeVisible(highlight, "number_" + std::to_string(i), i == step);
    }
    if (engine::Node* picture = ZvUI::findNodeWithName(popup, "pic_parent_node"))
        picture->setPositionX(step < std::ssize(pictureX) ? pictureX[step] : 0);
    popup->run(engine::sequence(engine::delay(waveDelay), engine::call([popup, leagueStart] {
                                    if (engine::Node* wave = ZvUI::findNodeWithName(popup, "wave_anim"))
                                        wave->setPosition(placeOfBadge(popup, leagueStart, wave));
                                })));
}

} // namespace

void FameSystemUIHelper::updateLeagueInformationInLadderPopup(engine::Node* node) {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    const auto level = wallet.getUserLevel(currency);
    if (!level)
        return;
    const int64_t points = wallet.getUserBalance(currency);
    updateFameProgressBar(ZvUI::find<engine::LoadingBar>(node, "progress_bar"));
    setCheckPointVisible(node, level.get(), points);
    const std::string name = getCurrentFameLevelName(false);
    write(node, "user_level_name_in_title", name);
    write(node, "user_level_name_in_sub_title", name);
    write(node, "user_fp_in_title", shortAmount(points - level->min));
    const std::string required = getPointsRequiredStringInALevel(level->levelId, "");
    write(node, "fp_required_label", required);
    if (required.empty())
        write(node, "slash_lebel", "");

    int label = 0;
    for (const std::string& part : goalOf(*level, points))
        ZvUI::setuiTextRecursive(node, "below_progress_label" + std::to_string(++label), part);

    // Fill in the note about the most points that a single win can add. It's shown only if the player's level has such
    // a limit. Its values have labels of their own, so split the phrase around them.
    const FameSystemDataManager& levels = FameSystemDataManager::getInstance();
    engine::Node* note = ZvUI::findNodeWithName(node, "below_progress_list4");
    const std::string limit =
        Utils::fillPlaceholders(translated("In %s maximum of %s chips can be added to your league in single POT."),
                                {"\n" + name + "\n", "\n" + shortAmount(levels.getMaxFillInOneGo()) + "\n"});
    label = 0;
    for (const std::string& part : Utils::split(translated("Note: ") + "\n" + limit, '\n'))
        ZvUI::setuiTextRecursive(note, "below_progress_label" + std::to_string(++label), part);
    ZvUI::findAndSetNodeVisible(node, "below_progress_list4", levels.isUpperLimitForMaxFillInOneGo());

    ZvUI::adjustAllListViewsSizeWithPrefix(node, "user_fp_parent_listview.*");
    ZvUI::adjustAllListViewsSizeWithPrefix(node, "below_progress_list.*");
    updateEndsInTimer(ZvUI::find<engine::Text>(node, "season_end_timer"));
}

void FameSystemUIHelper::showFameLadderPopup() {
    const auto popup = GenericTwoButtonPopupV2::showSceneFile(ladderFile, "", PopupIDs::FAME_LADDER_POPUP);
    if (!popup)
        return;
    closeWithSeason(popup);
    popup->setCloseOnButtonClick(false);
    popup->animateSlideOut = false;
    for (const char* button : {"close_button", "right_button"})
        ZvUI::alignNodeToFullScreenTopRight(ZvUI::findNodeWithName(popup, button), popup->getBgNode()->size(),
                                            AppConfig::Ins().screenSize);
    ZvUI::runInnerLoopActionAnimationOnFileNodeChildren(popup, ladderFile, "animation_Loop");
    engine::Scheduler::setDecorative(ZvUI::findNodeWithName(popup, "FileNode_fame_shine"));
    const int64_t points = UserCurrencyManager::getInstance().getUserBalance(currency);
    const auto own = DbCurrencyLevel::getLevelByAmount(currency, points);
    if (!own)
        return;

    updateLeagueInformationInLadderPopup(popup);
    if (isTeenPattiEdition())
        write(popup, "Header", translated("TEENPATTI LEAGUE"));
    write(popup, "season_name_label", translated(FameSystemDataManager::getInstance().getCurrentSeasonName()));
    popup->setClaimCallbackType2([ladder = popup.get()](engine::Widget* button) {
        if (!button || button->tag() != zvui::PopupButton::RIGHT)
            return;
        getInstance().showInfoPopupWithTabs();
        if (engine::Node* hand = ZvUI::findOptional(ladder, handPointer))
            hand->removeFromParent();
    });
    if (GameUserPreferences::Inst().getIntegerForKey(GameUserPreferencesKeys::NUM_TIMES_FP_LADDER_POPUP_SEEN, 0) == 1)
        pointAtInformation(popup);
    replaceProfilePic(popup);

    // Fill in the levels that the scene file contains.
    for (const auto& level : DbCurrencyLevel::getAllLevelsForCurrency(currency)) {
        const std::string id = std::to_string(level->levelId);
        engine::Node* badge = ZvUI::findOptional(popup, badgePrefix + id);
        if (!badge)
            continue;
        updateBadgeImageInNode(badge, level->levelId, false, false, false, true);
        write(popup, "fame_level_name_" + id, translated(level->name));
        write(popup, "fame_level_xp_" + id, filled("from %s CHIPS", level->min));
        ZvUI::findAndSetNodeVisible(popup, "fame_level_xp_" + id, std::max<int64_t>(points, 0) < level->min);
        attachAllbenefitInfobutton(badge, level->levelId, false);
    }
    markOwnPlace(popup, own->levelId);
    ZvUI::scaleToFitUITextRecursiveUsingComExtension(popup, true);
}

void FameSystemUIHelper::showInGameLeagueInfoPopup() {
    const auto popup = engine::make<LeagueAtTablePopup>();
    if (!popup->initWithCSBAndText("csd_resources/GenericPopup_FameInGameDetails.csb", "", "", "", ""))
        return;
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_TEXT_ONLY);
    popup->setPopupOpenSound("");
    popup->setPopupCloseSound("");
    PopupManager::open(popup, PopupIDs::FAME_INGAME_INFO_POPUP);
    const engine::Vec2 corner{AppConfig::Ins().screenSize.width, 0};
    popup->setInOutPosition(corner, corner);
    popup->slideIn();
    updateLeagueInformationInLadderPopup(popup);
    updateBadgeImageInNode(ZvUI::findNodeWithName(popup, "FileNode_layer_fame_shield"),
                           UserCurrencyManager::getInstance().getUserLevelInteger(currency), true, false, false, false);
}
