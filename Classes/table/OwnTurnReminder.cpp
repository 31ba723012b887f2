#include "Classes/table/OwnTurnReminder.h"

#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvLabelWithBackground.h"
#include "engine/app/CatchUp.h"

namespace {

// The notice's position, as fractions of the screen. It's above the titles of the tallest popups.
constexpr engine::Vec2 noticePlace{0.5f, 0.973f};

} // namespace

OwnTurnReminder::OwnTurnReminder() = default;
OwnTurnReminder::~OwnTurnReminder() = default;

void OwnTurnReminder::update(const ProfilePicSprite* seat) {
    PopupManager* popups = PopupManager::getInstance();
    if (!popups)
        return;
    const bool hasTurn = seat && seat->isTimerRunning;
    const bool hasLittleTime = hasTurn && seat->isTimeShort();
    const bool begins = hasTurn && !hadTurn;
    const bool startsToTick = hasLittleTime && !hadLittleTime;
    hadTurn = hasTurn;
    hadLittleTime = hasLittleTime;
    // Close popups only after the table has caught up, since the turn may be over by then.
    mustMakeWay = hasTurn && (mustMakeWay || begins || startsToTick);
    if (!engine::CatchUp::isRunning() && std::exchange(mustMakeWay, false))
        popups->makeWayForOwnTurn(hasLittleTime);
    Popup* popup = popups->getTopPopup();
    const bool isCovered = popup && !popup->markedToClose();
    showSeconds(hasTurn && isCovered ? std::max(0, static_cast<int>(std::ceil(seat->getSecondsLeft()))) : -1);
}

void OwnTurnReminder::showSeconds(int seconds) {
    if (std::exchange(shownSeconds, seconds) == seconds)
        return;
    if (seconds < 0) {
        notice->removeFromParent();
        notice = nullptr;
        return;
    }
    if (!notice) {
        notice = ZvLabelWithBackground::create("ui/toast_bg_2.png", {12, 12, 1, 1}, 20,
                                               "csd_resources/fonts/Arimo-Bold.ttf", 18, 3);
        notice->setName("own_turn_notice");
        notice->setNormalizedPosition(noticePlace);
        notice->setLabelColor(engine::Color::white);
        BaseSceneManager::getInst()->getToastLayer()->addChild(notice);
    }
    notice->setString(Utils::fillPlaceholders(translated("Your turn: %s s"), {std::to_string(seconds)}));
}
