#pragma once

#include "Classes/lobby/LobbyButtons.h"
#include "Classes/lobby/LobbySaleIcon.h"

#include <string>

enum class ECurrencySource : int32_t;

// The icons at the bottom of the lobby, except that of the quests (LobbyQuestIcons).
class LobbyBottomBar {
public:
    LobbyBottomBar(engine::Node* lobby, LobbyButtons& buttons);

    // Updates which icons are shown, their notification signs and their countdowns.
    void update();
    // Rotates the icon of the prize wheel if the player can spin the wheel. Call it when the player enters the lobby,
    // and after each popup.
    void checkAndShowSpinWheelRotationAnimation();
    // Returns the button from which chips of this source come, or null if they don't come from an icon.
    const engine::Button* iconOf(ECurrencySource source) const;

private:
    void addSecretGiftTimer();
    void updateAttention();
    void showOrHideBottomRightButtons();
    void arrangeBottomButons();
    void addOrRemoveSecretGiftEmitter();
    void setSecretGiftTimer();
    void addOrRemoveDailyBonusEmitter();
    void startSocialLogin();
    void openSocial();

    engine::RefPtr<engine::Node> bar;

    // The icons on the left, in this order. That of the quests belongs to LobbyQuestIcons and is only arranged here.
    LobbyIcon social;
    LobbyIcon referral;
    engine::Node* quest = nullptr;
    LobbyIcon login;

    // In the middle
    LobbyIcon wheel;
    LobbyIcon secretGift;
    LobbyIcon dailyBonus;
    ZvTimerControllerNode* secretGiftTimer = nullptr;
    // Names of the animations that the icons of the daily bonus and the secret gift are playing. They are stored so
    // that an animation that is already playing isn't restarted.
    std::string dailyBonusAnimName;
    std::string secretGiftAnimName;

    // On the right, where only one of these icons is shown at a time
    LobbySaleIcon sale;
    LobbyIcon rateApp;
    LobbyIcon channel;
    bool channelIconShown = false;
};
