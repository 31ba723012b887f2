/*
 * Pays the chips for trying another game, once for a recorded tap on the offer. It fills its own
 * scene through CrossPromoPopup::buildFor(), so the button that collects the reward is named
 * "download" here too. Collecting clears the flag that CrossPromoPopup has set, while closing the
 * popup in another way leaves the flag as it was.
 */
#include "Classes/platform/CrossPromoPrizePopup.h"

#include "Classes/platform/CrossPromoGameDetails.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/wallet/ECurrency.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/widgets/Widget.h"

using GameUserPreferencesKeys::KEY_PREFIX_CROSSPROMO_CLICKED;

engine::RefPtr<CrossPromoPrizePopup> CrossPromoPrizePopup::create(const std::shared_ptr<CrossPromoGameDetails>& game) {
    const auto popup = engine::make<CrossPromoPrizePopup>();
    popup->promoted = game;
    return popup->init() ? popup : nullptr;
}

engine::RefPtr<CrossPromoPrizePopup> CrossPromoPrizePopup::show(const std::shared_ptr<CrossPromoGameDetails>& game) {
    return open(create(game));
}

bool CrossPromoPrizePopup::init() {
    return buildFor("csd_resources/CrossPromoPrizePopup.csb");
}

void CrossPromoPrizePopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase == engine::ETouchPhase::ENDED && sender && sender->name() == "download" && !markedToClose()) {
        collect();
        close(true);
    }
    ScenePopup::click(sender, phase);
}

void CrossPromoPrizePopup::collect() const {
    // Tests and clears the flag in one step, and its result says whether the prize is due. If the
    // flag is already cleared, it returns false and leaves the game's claim record alone.
    const auto takeClick = [this] {
        GameUserPreferences& preferences = GameUserPreferences::Inst();
        if (!preferences.getBoolForKey(KEY_PREFIX_CROSSPROMO_CLICKED, false))
            return false;
        preferences.setBoolForKey(KEY_PREFIX_CROSSPROMO_CLICKED, false);
        promoted->savePrizeClaimedToPreferences();
        return true;
    };
    GenericPrizeClaimHelper::claimOnce(takeClick, {GenericPrize::of(ECurrency::COIN, promoted->prize)},
                                       ECurrencySource::CROSS_PROMO_PRIZE);
}
