/*
 * Builds a game's trophy album, with a page for each trophy, and the popup that presents a trophy
 * just won. showAllRingsPopup() takes the game's files from the albums table, fills the pages
 * through the shared widget methods and hands the arrows to turnPageInAllRingsPopup(), which moves
 * the page, dims the arrows and flaps the wings together. The arrows are locked while the wings
 * move and must be released on each path. showTrophyRewardPopup() does its main work on closing,
 * when it changes the scene and opens the popup for the next tournament.
 */
#include "Classes/ring_feature/SitNGoAndChaadarCollectableDataManager.h"
#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"
#include "Classes/ring_feature/SitNGoAndChaadarUIHelper.h"
#include "Classes/shaders/ShaderTesting.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/EGameId.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/PageView.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

// A macro, because only literals that stand side by side are joined into one path. It is undefined
// after the last path.
#define FOLDER "csd_resources/feature_rings/csd/sitngo_chaadar/"

// The files and trophies of a game's album.
struct Album {
    EGameId game;
    PopupID id;
    const char* popup;
    const char* page;
    const char* leftWing;
    const char* rightWing;
    // Points to a member, not to a list, so the table can be constexpr and the trophies are read
    // when the album opens.
    const std::vector<int32_t> CollectableIDHelper::* trophies;
};
// A game has an album only if it has an entry here.
constexpr Album albums[] = {
    {EGameId::SITNGO, PopupIDs::SITNGO_ALL_TROPHIES_POPUP, FOLDER "ring_popup_sitngo_all_rings.csb",
     FOLDER "sitngo_single_trophy_page.csb", FOLDER "sng_trophy_wing_left.csb", FOLDER "sng_trophy_wing_right.csb",
     &CollectableIDHelper::sitNGoTrophyIds},
    {EGameId::CHAADAR, PopupIDs::CHAADAR_ALL_TROPHIES_POPUP, FOLDER "ring_popup_chaadar_all_rings.csb",
     FOLDER "chaadar_single_trophy_page.csb", FOLDER "chaadar_trophy_wing_left.csb",
     FOLDER "chaadar_trophy_wing_right.csb", &CollectableIDHelper::chaadarTrophyIds},
};
constexpr const char* background = FOLDER "sng_bg_animation_node.csb";
constexpr const char* light = FOLDER "sng_light_node.csb";
constexpr const char* howTo = FOLDER "ring_popup_sitngo_howto_popup.csb";
constexpr const char* rewardPopup = "csd_resources/trophyReward_popup_v2.csb";
constexpr const char* rewardLight = "csd_resources/trophyReward_lightbeam.csb";
constexpr const char* rewardClouds = "csd_resources/trophyReward_clouds.csb";

#undef FOLDER

using PopupPtr = SitNGoAndChaadarUIHelper::PopupPtr;

constexpr float turnSeconds = 1.5f;
constexpr float arrowZoom = -0.1f;
// About a fifth of full opacity, for an arrow that leads nowhere.
constexpr uint8_t dimmed = 50;
constexpr uint8_t opaque = 255;

// Returns null for a game without an album. showAllRingsPopup() checks this once, and the helpers
// that it calls rely on it and use the result unchecked.
const Album* albumOf(EGameId game) {
    const Album* found = std::ranges::find(albums, game, &Album::game);
    return found == std::end(albums) ? nullptr : found;
}

void loop(engine::Node* node, const char* file, const char* animation) {
    ZvUI::runRepeatOrNonRepeatAnim(node, file, false, true, "", animation);
}

// Loads a fresh copy of the page file for each trophy and takes the "page" widget out of it, so
// that it can be added to the page view. Returns null if the file or the widget is missing, and
// the album then leaves that trophy out.
engine::RefPtr<engine::Widget> createNewPageInAllRingsPopup(EGameId game) {
    const char* file = albumOf(game)->page;
    const auto root = engine::files::exists(file) ? ZvUI::createNodeFromTessel(file) : nullptr;
    // Take a reference before the page leaves its parent. The root is released at the end of this
    // function and would otherwise take the page with it.
    engine::RefPtr<engine::Widget> page(ZvUI::find<engine::Widget>(root, "page"));
    if (page)
        page->removeFromParent();
    return page;
}

// Centres a line. Its width depends on the player's numbers and on the language.
void centerLine(engine::Node* line, const std::vector<float>& gaps) {
    // An empty line has no last child to measure.
    if (!line || line->children().empty())
        return;
    ZvUI::arrangeItemsHorizontallyWithPadding(line, gaps);
    const engine::Node* last = line->children().back();
    // The right end of the last part counts as the width of the line, which holds if the parts
    // start at 0 and are anchored on the left. A last part at 90 that is 20 wide gives 110, and in
    // a parent 200 wide the line moves to 45.
    const float width = last->position().x + last->size().width * last->scaleX();
    line->setPositionX((line->parent()->size().width - width) / 2);
}

void fillPage(EGameId game, engine::Widget* page, int ringId) {
    const int64_t player = UserDetailManager::localUserId();
    SitNGoAndChaadarUIHelper& widgets = SitNGoAndChaadarUIHelper::getInstance();
    widgets.updateNumberOfTrophiesInPanel(game, ringId, page, player);
    widgets.updateCollectableProgressHolder(game, page, ringId);
    widgets.updateCollectableProgressBar(game, page, ringId);
    widgets.updateTrophyImage(game, page, "trophy_image", ringId);
    widgets.updateTrophyNameImage(game, page, "trophy_image_name", ringId);
    // Translate only after the values are written, and centre the lines only after that, because
    // each step can change the widths that the next one uses.
    ZvUI::translateAndFit(page);
    centerLine(ZvUI::findNodeWithName(page, "trophies_line"), {8});
    centerLine(ZvUI::findNodeWithName(page, "points_holder_for_arrange"), {0, 5});

    // One trophy is enough to make the page shine. Until then the light is hidden and the page
    // blinks instead.
    const bool isWon = SitNGoAndChaadarCollectableDataManager::getInstance().getNumOfTrophiesWon(player, ringId) > 0;
    engine::Node* shine = ZvUI::findNodeWithName(page, "sng_light_node");
    if (shine)
        shine->setVisible(isWon);
    if (isWon)
        loop(shine, light, "animation0");
    else
        loop(page, albums[0].page, "blink_anim");
}

// Changes only the look: a dimmed arrow still takes taps. Of 8 pages, index 0 dims the left arrow
// and index 7 the right one, and a single page dims both.
void setButtonColorStateInAllRingsPopup(const engine::PageView* pages, int index, engine::Button* left,
                                        engine::Button* right) {
    if (left)
        left->setOpacity(index < 1 ? dimmed : opaque);
    if (right)
        right->setOpacity(index >= pages->pageCount() - 1 ? dimmed : opaque);
}

void turnPageInAllRingsPopup(EGameId game, engine::Node* popup, engine::PageView* pages, engine::Button* left,
                             engine::Button* right, int delta) {
    // The arrows work again before the last turn has quite ended, so currentPage() may still be the page before it.
    const int before = static_cast<int>(std::lround(-pages->innerPosition().x / pages->size().width));
    // With pages 600 wide, an inner position of -1180 gives 1.97, which rounds to page 2, so a
    // delta of 1 leads to page 3.
    const int index = before + delta;
    pages->scrollToPage(index);
    setButtonColorStateInAllRingsPopup(pages, index, left, right);
    // Beyond either end there is no page, so the wings stay still and the arrows aren't locked.
    if (!pages->page(index))
        return;

    // Disable the arrows until the animation of the trophy's wings has ended.
    const auto enable = [left, right](bool enabled) {
        for (engine::Button* arrow : {left, right})
            if (arrow)
                arrow->setEnabled(enabled);
    };
    enable(false);
    // Going by the page that is left, successive turns in one direction alternate between the two
    // animations.
    const char* flap = before % 2 == 0 ? "animation0" : "animation1";
    const Album& album = *albumOf(game);
    ZvUI::runRepeatOrNonRepeatAnim(ZvUI::findNodeWithName(popup, "sng_trophy_wing_left"), album.leftWing, true, false,
                                   flap, "", nullptr, nullptr, true);
    // Both wings start together, so the end of the right one is enough to release the arrows. If
    // its animation can't start, the callback won't come, and the arrows must be released here or
    // they would stay locked.
    if (!ZvUI::runRepeatOrNonRepeatAnim(
            ZvUI::findNodeWithName(popup, "sng_trophy_wing_right"), album.rightWing, true, false, flap, "",
            [enable] { enable(true); }, nullptr, true))
        enable(true);
}

} // namespace

void SitNGoAndChaadarUIHelper::showAllRingsPopup(EGameId game) {
    const Album* album = albumOf(game);
    if (!album) {
        engine::log("SitNGoAndChaadarUIHelper: this function available only for SITNGO and CHAADAR");
        return;
    }
    const auto popup = zvui::GenericTwoButtonPopupV2::showSceneFile(album->popup, "", album->id);
    auto* pages = ZvUI::find<engine::PageView>(popup, "page_view");
    if (!pages)
        return;
    popup->setBGLayerOpacity(opaque);
    // Positions count from the middle of the screen. On a screen 1280 wide the edge is 640, so the
    // close button goes to 560 and the info button to -590.
    const float edge = AppConfig::Ins().screenSize.width / 2;
    const auto place = [&popup](const char* name, float x) {
        if (engine::Node* node = ZvUI::findNodeWithName(popup, name))
            node->setPositionX(x);
    };
    place("close_button", edge - 80);
    place("info_button", 50 - edge);
    place("left_move_button", 60 - edge);
    place("right_move_button", edge - 50);
    loop(ZvUI::findNodeWithName(popup, "sng_bg_animation"), background, "animation0");

    pages->setScrollSeconds(turnSeconds);
    // A swipe would turn the page without the wings and without updating the arrows.
    pages->setTouchEnabled(false);
    pages->setIndicator(true);
    pages->setIndicatorPosition({0.5f, 0.03f});
    // The pages follow the order of the game's trophy list.
    for (const int ring : CollectableIDHelper::getInstance().*(album->trophies))
        if (const auto page = createNewPageInAllRingsPopup(game)) {
            pages->addPage(page);
            fillPage(game, page, ring);
        }
    pages->setCurrentPage(0);

    ZvUI::findAndAttachTesselButton(popup, "info_button",
                                    [](engine::Widget*) { zvui::GenericTwoButtonPopupV2::showSceneFile(howTo, "OK"); });
    auto* left = ZvUI::find<engine::Button>(popup, "left_move_button");
    auto* right = ZvUI::find<engine::Button>(popup, "right_move_button");
    // The handlers take plain pointers because the arrows belong to the popup. A RefPtr in them
    // would make the popup keep itself alive.
    const auto turnBy = [game, root = popup.get(), pages, left, right](int delta) {
        return [=](engine::Widget*) { turnPageInAllRingsPopup(game, root, pages, left, right, delta); };
    };
    ZvUI::findAndAttachTesselButton(popup, "left_move_button", turnBy(-1), arrowZoom);
    ZvUI::findAndAttachTesselButton(popup, "right_move_button", turnBy(1), arrowZoom);
    // The album opens on the first page, so the left arrow starts dimmed.
    setButtonColorStateInAllRingsPopup(pages, 0, left, right);
}

void SitNGoAndChaadarUIHelper::showTrophyRewardPopup(EGameId game, int ringId, bool fromEvent) {
    const auto popup = zvui::GenericTwoButtonPopupV2::showSceneFile(rewardPopup, "Continue");
    if (!popup)
        return;
    // Leave the button as the way out, since a stray tap or the back key shouldn't skip the
    // trophy.
    popup->closeOnBackgroundTouch = false;
    popup->closeOnBack = false;
    loop(popup, rewardLight, "light_anim");
    ZvUI::runRepeatOrNonRepeatAnim(popup, rewardClouds, true, false, "cloud_anim", "");
    updateTrophyImage(game, popup, "trophy_image", ringId);
    // The shadow is the same picture as the trophy, and the shader below turns it into a
    // silhouette.
    updateTrophyImage(game, popup, "trophy_image_shadow_v2", ringId);
    ShaderTesting::getInstance().applyShaderToImages(popup, "trophy_image_shadow_v2",
                                                     ShaderTesting::EShader::BRIGHT_SILHOUETTE);
    popup->slideOutCompleteCallback = [this, game, fromEvent] {
        // Change the scene before the next popup is shown, so that the popup opens over the main
        // menu.
        BaseSceneManager::getInst()->changeScene(SceneEnum::MAIN_MENU);
        // A trophy from an event leads back to that event. Other trophies, and those of other
        // games, lead to the usual selection.
        if (game == EGameId::SITNGO && fromEvent)
            showEventBuyInPopup();
        else
            SitNGoAndChaadarSelectionPopupHelper::showSelectionPopup(game);
    };
}
