#include "Classes/meta_game/MetaGameSystemConfig.h"
#include "Classes/meta_game/MetaGameSystemManager.h"
#include "Classes/meta_game/MetaGameSystemUIHelper.h"
#include "Classes/meta_game/MiniGamePopups.h"
#include "Classes/meta_game/MiniGameTexts.h"
#include "Classes/shaders/ShaderTesting.h"
#include "Classes/store/EndingOffer.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/ui/Destinations.h"
#include "Classes/ui/popups/CounterControllerNode.h"
#include "app_core/content/ZvRange.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvScrollViewControllerNode.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/drawing/FillSprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/ToastUtils.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

#define FOLDER "csd_resources/feature_mini_games/common/csd/"
constexpr const char* keyShopFile = FOLDER "key_purchase_popup.csb";
constexpr const char* keyPointsFile = FOLDER "key_progress_table.csb";
constexpr const char* keyAtTableFile = FOLDER "in_game_key_progress_anim.csb";
#undef FOLDER
constexpr const char* rewardFile = "csd_resources/trophyReward_popup_v2.csb";
constexpr const char* rewardLight = "csd_resources/trophyReward_lightbeam.csb";
constexpr const char* rewardClouds = "csd_resources/trophyReward_clouds.csb";

constexpr const char* keyPointsText =
    "• Play & Win in SitN'Go Events & Tournaments, and Poker Online & Trellano\nto collect Key Points.\n• The number "
    "of "
    "Key Points you earn is directly based on the pot amount you win in each game.\n• Accumulate %s key points  to "
    "unlock 1 Key—your ticket to exciting rewards!\n• Check the Key Point breakdown by pot amount is listed below.";

// Position of the key's node, relative to the upper right corner of the screen. The key itself is drawn to the left of
// that, above the name of the player on the right.
constexpr engine::Vec2 keyAtTableOffset{40, -162};
constexpr float keyAtTableScale = 0.8f;
constexpr float secondsOfKeyAtTable = 2;

struct Paddings {
    float vertical;
    float startX;
    float startY;
};

// Fills the popup's list with a column of tiles.
void fillList(engine::Node* popup, size_t count, const Paddings& paddings,
              const std::function<void(engine::Node* tile, size_t index)>& fill) {
    engine::Node* view = ZvUI::findNodeWithName(popup, "scroll_view");
    if (!view)
        return;
    auto* list = ZvBaseControllerNode::findOrAdd<ZvScrollViewControllerNode>(
        view->parent(), [&](ZvScrollViewControllerNode* added) {
            added->numberOfTilesCallback = added->numberOfRowsCallback = [count] { return static_cast<int>(count); };
            added->numberOfColumnsCallback = [] { return 1; };
            added->verticalMarginCallback = [margin = paddings.vertical] { return margin; };
            added->startXPaddingCallback = [padding = paddings.startX] { return padding; };
            added->startYPaddingCallback = [padding = paddings.startY] { return padding; };
            added->populateTileCallback = [fill](engine::Node* tile, int index) {
                fill(tile, static_cast<size_t>(index));
                ZvUI::translateAndFit(tile);
            };
        });
    list->hideSpinner();
    list->repopulateTiles();
}

// Returns whether keys can be bought now. If not, tells the player why.
bool canBuyKeys() {
    if (MetaGameSystemManager::getInstance().canTakeBoughtKeys())
        return true;
    BaseSceneManager::notify("The event is nearly over.");
    return false;
}

void fillOffer(GenericTwoButtonPopupV2* popup, engine::Node* tile, const MetaGameKeyPurchaseOffer& offer) {
    ZvUI::setuiTextRecursive(tile, "key_amount", MiniGameTexts::sentence("%s KEYS", {shortAmount(offer.numOfKeys)}));
    const int64_t chips = MiniGameTexts::chips(offer.prizes);
    ZvUI::findAndSetNodeVisible(tile, "extra_chips", chips > 0);
    // If the offer has no extra chips, centre the number of keys vertically.
    if (engine::Node* keys = ZvUI::findNodeWithName(tile, "key_amount"); keys && chips <= 0)
        keys->setPositionY(tile->size().height / 2);
    ZvUI::setuiTextRecursive(tile, "extra_chips", "+ " + MiniGameTexts::sentence("%s CHIPS", {shortAmount(chips)}));
    ZvUI::setuiImageTextureRecursive(tile, "key_image", MetaGameSystemManager::getInstance().getKeyIconImagePath(),
                                     true);
    const InAppItemV2* item = InAppItemsManagerV2::getInstance().getItemWithId(offer.productId);
    if (item)
        ZvUI::setuiTextRecursive(tile, "purchase_button_text", item->getPriceStr());
    ZvUI::findAndAttachTesselButton(tile, "purchase_button", [popup, item, offer](engine::Widget*) {
        if (offer.productId.empty() || popup->markedToClose())
            return;
        if (item && MiniGamePopups::isEventOn() && canBuyKeys())
            PurchaseHelper::getInstance().payForProductId(offer.productId, item->getValidatedByServer(), [&offer] {
                MetaGameSystemManager::getInstance().noteOffer(offer);
            });
        popup->slideOut();
    });
}

void fillRange(engine::Node* tile, const ZvRange& range, size_t index) {
    ZvUI::setuiTextRecursive(tile, "serial_num", std::to_string(index + 1));
    ZvUI::setuiTextRecursive(tile, "poker_points", shortAmount(range.n1));
    ZvUI::setuiTextRecursive(tile, "black_jack_points", shortAmount(range.n2));
    ZvUI::setuiTextRecursive(
        tile, "pot_value",
        range.rangeEnd == -1
            ? MiniGameTexts::sentence("Above %s", {shortAmount(range.rangeStart)})
            : MiniGameTexts::sentence("%s-%s POT WIN", {shortAmount(range.rangeStart), shortAmount(range.rangeEnd)}));
}

} // namespace

void MetaGameSystemUIHelper::clickOnGetKeysButton() {
    const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    if (!MiniGamePopups::isEventOn())
        return;
    if (AppConfig::isPurchaseBannedInLocale())
        return zvui::ToastUtils::show(translated("Play Poker & Collect Keys!"));
    if (!canBuyKeys())
        return;
    const auto offers = event.getMetaGameKeyPurchaseOffers();
    const auto popup = offers.empty() ? nullptr : GenericTwoButtonPopupV2::showSceneFile(keyShopFile);
    if (!popup)
        return;
    popup->closeWhenOutdated([] { return MetaGameSystemManager::getInstance().config->getEndTime(); });
    fillList(popup, offers.size(), {10, 25, 15}, [popup = popup.get(), offers](engine::Node* tile, size_t index) {
        fillOffer(popup, tile, *offers[index]);
    });
    const int64_t secondsLeft = GameClock::secondsUntil(event.config->getEndTime());
    ZvUI::findAndSetNodeVisible(popup, "text_listview_end", secondsLeft <= EndingOffer::countdown);
    ZvTimerControllerNode::run(popup, "keys_end_timer", secondsLeft, ZvTimerControllerNode::TWO_ELEMENTS);
    ZvUI::adjustAllListViewsSizeWithPrefix(popup, "text_listview.*");
}

void MetaGameSystemUIHelper::showKPTablePopup() {
    const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    if (!event.sanityCheck() || event.config->keyProgressPointsRanges.empty())
        return;
    const auto popup = GenericTwoButtonPopupV2::showTextOnlyPopup(keyPointsFile, -1);
    if (!popup)
        return;
    popup->setPopupCloseSound("sounds/tap.mp3");
    GameSoundManager::getInstance().playEffect("sounds/popup_appearing.mp3");
    ZvUI::setuiImageTextureRecursive(popup, "key_image", event.getKeyIconImagePath(), true);
    ZvUI::setuiTextRecursive(popup, "game_name", translated(event.getActiveMiniGameName()));
    ZvUI::setuiTextRecursive(
        popup, "main_text",
        MiniGameTexts::sentence(keyPointsText, {shortAmount(event.getPointsRequiredForSingleKey())}), true);
    const auto ranges = event.config->keyProgressPointsRanges;
    fillList(popup, ranges.size(), {-10, -5, 50},
             [ranges](engine::Node* tile, size_t index) { fillRange(tile, *ranges[index], index); });
}

void MetaGameSystemUIHelper::showTrophyRewardPopup(int32_t collectableId) {
    const auto popup = GenericTwoButtonPopupV2::showSceneFile(rewardFile, "Continue");
    if (!popup)
        return;
    ZvUI::runRepeatOrNonRepeatAnim(popup, rewardLight, false, true, "", "light_anim");
    ZvUI::runRepeatOrNonRepeatAnim(popup, rewardClouds, true, false, "cloud_anim", "");
    popup->closeOnBackgroundTouch = false;
    popup->closeOnBack = false;
    ZvUI::findAndSetNodeVisible(popup, "trophy_base_shadow", true);
    for (const char* image : {"trophy_image", "trophy_image_shadow_v2"})
        updateTrophyImage(popup, image, collectableId);
    ShaderTesting::getInstance().applyShaderToImages(popup, "trophy_image_shadow_v2",
                                                     ShaderTesting::EShader::BRIGHT_SILHOUETTE);
    popup->setClaimCallbackType2([popup = popup.get()](const engine::Widget* button) {
        if (button->tag() != zvui::PopupButton::CENTER)
            return;
        popup->slideOut();
        Destinations::open(EDestination::OWN_TROPHIES);
    });
}

void MetaGameSystemUIHelper::showSingleKeyProgressAnimation(int64_t before, int64_t added, int64_t perKey,
                                                            float duration) {
    if (const auto key = createKeyAtTable(before, perKey))
        fillKeyAtTable(key, before, added, perKey, duration);
}

// Shows how the key fills up with the points for a pot. Called when the pot is credited, which happens before its cards
// are revealed. The key is shown only after that, or it would give away the result.
void MetaGameSystemUIHelper::onKeyPoints(int64_t before, int64_t added, int64_t perKey) {
    const auto key = createKeyAtTable(before, perKey);
    if (!key)
        return;
    BaseSceneManager::getInst()->whenCardsLieOpen(
        [=, this] { fillKeyAtTable(key, before, added, perKey, secondsOfKeyAtTable); });
}

engine::RefPtr<engine::Node> MetaGameSystemUIHelper::createKeyAtTable(int64_t before, int64_t perKey) {
    auto key = perKey >= 1 ? ZvUI::createNodeFromTessel(keyAtTableFile) : nullptr;
    if (!key)
        return nullptr;
    const MetaGameSystemManager& event = MetaGameSystemManager::getInstance();
    ZvUI::findAndSetNodeVisible(key, "info_icon", false);
    ZvUI::setuiImageTextureRecursive(key, "key_image", event.getKeyIconImagePath(), true);
    ZvUI::setSpriteTextureRecursive(key, "key_point_holder", event.getKeyHolderImagePath());
    // The keys of this win haven't been added yet.
    ZvUI::setuiTextRecursive(key, "key_number", std::to_string(event.getNumOfUserKeys()), true);
    ZvUI::setuiTextRecursive(key, "key_progress_points", std::to_string(before));
    ZvUI::setuiTextRecursive(key, "key_progress_points_total", "/" + std::to_string(perKey));
    return key;
}

void MetaGameSystemUIHelper::fillKeyAtTable(const engine::RefPtr<engine::Node>& key, int64_t before, int64_t added,
                                            int64_t perKey, float duration) {
    engine::Node* layer = BaseSceneManager::getInst() ? BaseSceneManager::getInst()->getToastLayer() : nullptr;
    if (!layer || key->parent())
        return;
    const engine::Size screen = AppConfig::Ins().screenSize;
    key->setPosition(engine::Vec2{screen.width, screen.height} + keyAtTableOffset);
    key->setScale(keyAtTableScale);
    layer->addChild(key);
    ZvUI::setuiTextRecursive(key, "delta_amount", "");
    const auto showAdded = [node = key.get(), added] {
        ZvUI::setuiTextRecursive(node, "delta_amount", "+" + shortAmount(added));
        ZvUI::runRepeatOrNonRepeatAnim(node, keyAtTableFile, true, false, "anim_delta_amount", "");
    };
    if (!ZvUI::runRepeatOrNonRepeatAnim(key, keyAtTableFile, true, false, "anim_intro", "", showAdded))
        showAdded();

    const auto counter = CounterControllerNode::create(0, duration, before, before + added,
                                                       CounterControllerNode::EFormatType::SHORT_ABOVE_5);
    counter->setName("counter_controller");
    if (auto* points = ZvUI::find<engine::Text>(key, "key_progress_points"))
        points->addChild(counter);
    engine::FillSprite* fill = replaceKeyProgress(ZvUI::findNodeWithName(key, "key_progress_panel"),
                                                  static_cast<float>(before) * 100 / static_cast<float>(perKey));
    animateProgressTimerAndTextCounter(key, counter, fill, before, added, perKey, duration);
}
