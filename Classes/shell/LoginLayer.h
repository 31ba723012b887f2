#pragma once

#include "Classes/shell/StartLayer.h"
#include "app_core/events/Signal.h"
#include "engine/core/JsonFwd.h"

namespace engine {
class Button;
}

// The sign-in screen. Players use the social login, or continue as guests, which sends nothing to any server. Both lead
// to the lobby.
class LoginLayer : public StartLayer {
public:
    static engine::RefPtr<LoginLayer> create() { return engine::makeAndInit<LoginLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    // Called with the balances that the server has sent. Updates the player's chips on this device and opens the lobby.
    // Ignores anything other than a list. Throws if the list is malformed.
    void onUserDataHttpResponse(const rapidjson::Document& document);

private:
    engine::Button* attachButton(const char* name, float zoom, bool recursive);
    void initSignalConnections();
    void startSocialLogin();
    void enterAsGuest();
    void onSocialLoginEnded(bool success);
    void showAppleSignInError();
    void checkConsent(float dt);
    void checkPatience(float dt);

    engine::Button* facebookButton = nullptr;
    engine::Button* appleButton = nullptr;
    engine::Button* guestButton = nullptr;
    engine::Button* privacyPolicyButton = nullptr;
    engine::Button* userAgreementButton = nullptr;
    // True once consent has been recorded for a player who doesn't have to be asked, because the GDPR doesn't apply to
    // them.
    bool consentActionDone = false;
    // Seconds since the last check of the player's consent.
    float consentCheckTimer = 3;
    // Seconds until the player can continue without a response, or 0 if they aren't waiting for one.
    float patienceLeft = 0;
    ScopedConnection appleSuccess;
    ScopedConnection appleError;
    ScopedConnection loginResponse;
    ScopedConnection userInfoResponse;
};
