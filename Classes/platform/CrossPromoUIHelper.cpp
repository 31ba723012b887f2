/*
 * Opens two popups for the current campaign: the offer to download a game, with a video if one is
 * on the device, and the reward for having done so. Both take their conditions and prizes from
 * CrossPromoManagerV2, and give up silently if another popup is open or there is no prize. The
 * offer counts its showings in the preferences, and the reward is marked as collected through the
 * manager when the player claims it. Film stops the music while a video plays, and the offer
 * starts it again after it has closed.
 */
#include "Classes/platform/CrossPromoUIHelper.h"

#include "Classes/platform/CrossPromoConfig.h"
#include "Classes/platform/CrossPromoManagerV2.h"
#include "Classes/platform/WebPages.h"
#include "Classes/ui/popups/CounterControllerNode.h"
#include "app_core/content/CDNCentralConfigAssetDownloadHelper.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/AppSettings.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/app/App.h"
#include "engine/device/VideoPlayer.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using namespace GameUserPreferencesKeys;
using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr const char* withVideo = "ui_with_video_node";
constexpr const char* withoutVideo = "ui_without_video_node";

constexpr float countingSeconds = 1;
constexpr uint8_t rewardDimmer = 155;

bool isAnyPopupOpen() {
    return PopupManager::getInstance()->getNumOfActivePopups() > 0;
}

// Picks out the chips for the labels. Other kinds of prizes aren't shown by these popups, but the
// claim still hands over the whole list.
int64_t chipsIn(const GenericPrize::Prizes& prizes) {
    return GenericPrize::getCurrencyPrizeFromVector(prizes, static_cast<int32_t>(ECurrency::COIN));
}

// Returns whether the campaign has a video that can be shown. Without a size, it would be invisible.
bool hasVideo(const CrossPromoConfig& config) {
    // The path is checked before it's used to look for the file, so the order of these conditions
    // matters.
    return config.videoWidth > 0 && config.videoHeight > 0 && ZvFileUtils::isPlainPath(config.videoLocalPath) &&
           engine::files::exists(config.videoLocalPath);
}

// Plays a video until its popup closes. Pauses while the app is in the background.
class Film : public engine::Node {
public:
    // The film becomes a sibling of `place`, not its child, because the position it copies is
    // relative to that parent. `place` must therefore be part of a scene already.
    static void play(const CrossPromoConfig& config, const engine::Node& place) {
        const auto film = engine::makeAndInit<Film>();
        film->player = engine::VideoPlayer::create();
        film->player->setSize({config.videoWidth, config.videoHeight});
        film->player->setPosition(place.position());
        film->player->setKeepAspectRatio(true);
        film->player->setFile(config.videoLocalPath);
        film->player->setFullScreen(false);
        film->addChild(film->player);
        place.parent()->addChild(film);
        // The foreground event comes when the app returns, not when the popup opens, so the first
        // start has to be made here.
        film->start();
    }
    void onEnter() override {
        engine::Node::onEnter();
        // Both callbacks hold a plain `this`. onExit() removes them, so that they can't run after
        // the film has left the scene.
        foreground = engine::onAppEvent(engine::eventForeground, [this] { start(); });
        background = engine::onAppEvent(engine::eventBackground, [this] { player->pause(); });
    }
    void onExit() override {
        engine::removeAppEvent(foreground);
        engine::removeAppEvent(background);
        player->stop();
        engine::Node::onExit();
    }

private:
    // Runs at the first start and again on each return to the foreground, so the music is also
    // paused again at that point.
    void start() {
        GameSoundManager::getInstance().pauseBackgroundMusic();
        player->setVisible(true);
        player->play();
    }

    engine::RefPtr<engine::VideoPlayer> player;
    int foreground = 0;
    int background = 0;
};

// Lets a label count from 0 up to the amount. The counter becomes a child of the label, which
// keeps it alive while it runs. If the scene has no such label, nothing happens.
void countUp(engine::Node* popup, const char* label, int64_t amount) {
    auto* text = ZvUI::find<engine::Text>(popup, label);
    if (!text)
        return;
    const auto counter =
        CounterControllerNode::create(0, countingSeconds, 0, amount, CounterControllerNode::EFormatType::COMMAS);
    text->addChild(counter);
    counter->startCounter();
}

} // namespace

CrossPromoUIHelper& CrossPromoUIHelper::getInstance() {
    static CrossPromoUIHelper instance;
    return instance;
}

void CrossPromoUIHelper::checkAndShowCrossPromoPopup() const {
    const CrossPromoManagerV2& campaign = CrossPromoManagerV2::getInstance();
    // The background and the video are read from local files, so the offer waits until the
    // campaign's package has been downloaded.
    if (isAnyPopupOpen() || !campaign.isEliglibleForCrossPromoPopup() ||
        !CDNCentralConfigAssetDownloadHelper::getInstance().isBasePackageAssetDownloaded(
            ECDNConfigType::CROSS_PROMO_CONFIG))
        return;
    const GenericPrize::Prizes prizes = campaign.getCrossPromoRewardsForUser();
    if (prizes.empty())
        return;
    {
        // The showing is recorded before the popup is created. With 2 showings stored, this writes
        // 3 and the current time, even if the scene then fails to load.
        const GameUserPreferences::OneWrite together;
        GameUserPreferences& preferences = GameUserPreferences::Inst();
        preferences.setInt64ForKey(NUM_TIMES_CROSS_PROMO_POPUP_SEEN,
                                   preferences.getInt64ForKey(NUM_TIMES_CROSS_PROMO_POPUP_SEEN, 0) + 1);
        GameClock::setMomentToNow(CROSS_PROMO_POPUP_SEEN_TIME_STAMP);
    }

    const auto popup =
        GenericTwoButtonPopupV2::showSceneFile("csd_resources/CrossPromoPopupV2.csb", "", PopupIDs::CROSS_PROMO_POPUP);
    if (!popup)
        return;
    popup->closeOnBack = false;
    // The counterpart to Film, which pauses the music. It waits until the popup has slid out, and
    // respects the player's music setting. It also runs if no video was played.
    popup->slideOutCompleteCallback = [] {
        if (AppSettings::getInstance().isBGMusicOn())
            GameSoundManager::getInstance().resumeBackgroundMusic();
    };

    // The config can't be null here, since a campaign that hasn't been read isn't eligible and the
    // function has returned above.
    const CrossPromoConfig& config = *campaign.getConfig();
    const bool playsVideo = hasVideo(config);
    ZvUI::setuiImageTextureRecursive(popup, "bg2", config.bgLocalpath);
    ZvUI::findAndSetNodeVisible(popup, withVideo, playsVideo);
    ZvUI::findAndSetNodeVisible(popup, withoutVideo, !playsVideo);
    // The scene contains both layouts, and one of them is hidden. The amount and the button have
    // the same names in both, so they must be looked up below the visible layout rather than below
    // the popup.
    engine::Node* layout = ZvUI::findNodeWithName(popup, playsVideo ? withVideo : withoutVideo);
    const std::string amount = shortAmount(chipsIn(prizes));
    // The text is translated while it still contains %s, so that one translation serves all
    // amounts. The amount is filled in afterwards.
    ZvUI::setuiTextRecursive(
        layout, "currency_amount",
        Utils::fillPlaceholders(translated(playsVideo ? "Download and\nWin %s Chips!" : "Download and Win %s Chips!"),
                                {amount}));
    // The link is copied, because another campaign may replace the config while the popup is open.
    // The popup is captured as a plain pointer: a counted reference held by its own button would
    // keep the popup alive forever.
    ZvUI::findAndAttachTesselButton(layout, "download_button",
                                    [popup = popup.get(), link = config.storeURL](engine::Widget*) {
                                        openStorePage(link);
                                        popup->slideOut();
                                    });
    // The node "webviewbg" marks where the video goes. If the layout lacks it, the popup stays
    // open without a film.
    if (const engine::Node* place = playsVideo ? ZvUI::findNodeWithName(layout, "webviewbg") : nullptr)
        Film::play(config, *place);
}

// Unlike the offer, this popup uses none of the campaign's downloaded files, so it doesn't wait
// for the package. It doesn't count its showings either.
void CrossPromoUIHelper::checkAndShowCrossPromoRewardPopup() const {
    const CrossPromoManagerV2& campaign = CrossPromoManagerV2::getInstance();
    if (isAnyPopupOpen() || !campaign.isEligibleForRewards())
        return;
    const GenericPrize::Prizes prizes = campaign.getCrossPromoRewardsForUser();
    if (prizes.empty())
        return;
    const auto popup = GenericTwoButtonPopupV2::show({.title = translated("HURRAY!"),
                                                      .left = "Collect",
                                                      .sceneFile = "csd_resources/CrossPromoPrizePopupV2.csb",
                                                      .id = PopupIDs::CROSS_PROMO_REWARD_POPUP});
    if (!popup)
        return;
    popup->closeOnBack = false;

    const int64_t chips = chipsIn(prizes);
    ZvUI::setuiTextRecursive(popup, "reward_amount",
                             Utils::int64ToCommaFormattedV2(chips, AppConfig::Ins().numericSystem));
    ZvUI::setuiTextRecursive(popup, "game_name_label",
                             Utils::fillPlaceholders(translated("This is your reward for downloading %s"),
                                                     {campaign.getConfig()->gameName}));
    countUp(popup, "chips_amount", chips);
    // The shadow is a second label behind the amount. It needs its own counter with the same
    // values, or the two would show different numbers.
    countUp(popup, "chips_amount_shadow", chips);
    // Keep this label next to the amount, whose width changes.
    if (auto* label = ZvUI::find<engine::Text>(popup, "you_earn_label")) {
        label->setString(translated(" Chips"));
        label->setAnchor({0, 0});
        // The label's own origin is placed at the far end of its parent's width, so it moves along
        // while the number grows, for instance from 0 to 50,000. The leading space in its text
        // keeps the two apart.
        label->setNormalizedPosition({1, 0});
    }
    popup->centerHorizonallyOnScreen();
    popup->setBGLayerOpacity(rewardDimmer);

    // Another campaign may have started by the time the player taps. Pay what was shown, and mark the old campaign as
    // rewarded.
    popup->setClaimCallbackType2([prizes, package = campaign.getCrossPromoAppBundleId()](engine::Widget* button) {
        // Other buttons of the popup report here as well, and must not pay.
        if (!button || button->tag() != zvui::PopupButton::CENTER)
            return;
        const auto noteCampaign = [&package] {
            CrossPromoManagerV2::getInstance().setCrossPromoRewardIsCollected(package);
            return true;
        };
        GenericPrizeClaimHelper::claimOnce(noteCampaign, prizes, ECurrencySource::CROSS_PROMO_PRIZE);
    });
}
