/*
 * Offers the player another game for a reward, and records the tap on "download" before the store
 * opens. create() sets the game ahead of init(), because init() fills the labels from it.
 * buildFor() holds the steps that a subclass with its own scene file can share. The recorded tap
 * outlives the popup in the preferences, where CrossPromoPrizePopup looks for it before it pays.
 */
#include "Classes/platform/CrossPromoPopup.h"

#include "Classes/platform/CrossPromoGameDetails.h"
#include "Classes/platform/WebPages.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"

using namespace GameUserPreferencesKeys;

namespace {

constexpr const char* sceneFile = "csd_resources/CrossPromoPopup.csb";

} // namespace

engine::RefPtr<CrossPromoPopup> CrossPromoPopup::create(const std::shared_ptr<CrossPromoGameDetails>& game) {
    const auto popup = engine::make<CrossPromoPopup>();
    popup->promoted = game;
    return popup->init() ? popup : nullptr;
}

engine::RefPtr<CrossPromoPopup> CrossPromoPopup::show(const std::shared_ptr<CrossPromoGameDetails>& game) {
    return open(create(game));
}

bool CrossPromoPopup::buildFor(const std::string& file) {
    // A missing game is caught here, before anything reads `promoted`. init() then fails, and
    // create() returns null.
    if (!promoted || !build(file))
        return false;
    ZvUI::runRepeatOrNonRepeatAnim(bgNode->parent(), sceneFile, false, true, "", "animation0");
    closeButton = attach("close_button");
    attach("download");
    ZvUI::setuiTextRecursive(bgNode, "game_name_label", promoted->name);
    ZvUI::setuiTextRecursive(bgNode, "prize_label",
                             Utils::int64ToCommaFormattedV2(promoted->prize, AppConfig::Ins().numericSystem));
    return true;
}

bool CrossPromoPopup::init() {
    if (!buildFor(sceneFile))
        return false;
    attach("cancel");
    addPopAnimation(bgNode);
    return true;
}

void CrossPromoPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // A popup that is marked to close ignores further taps on its buttons.
    if (phase == engine::ETouchPhase::ENDED && sender && !markedToClose()) {
        if (sender->name() == "download") {
            {
                // The id says which game the flag is about, so both are stored together, and
                // before the store page takes the player out of the app.
                const GameUserPreferences::OneWrite together;
                GameUserPreferences::Inst().setBoolForKey(KEY_PREFIX_CROSSPROMO_CLICKED, true);
                GameUserPreferences::Inst().setIntegerForKey(KEY_CROSSPROMO_CLICKED_GAMEID, promoted->gameId);
            }
            openStorePage(promoted->storeLink);
            close(true);
        } else if (sender->name() == "cancel") {
            close(true);
        }
    }
    // "close_button" has no branch above, so its taps are left to the base class.
    ScenePopup::click(sender, phase);
}
