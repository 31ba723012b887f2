#pragma once

#include "Classes/shell/StartLayer.h"
#include "app_core/events/Signal.h"
#include "engine/core/JsonFwd.h"

namespace engine {
class Button;
}

// The sign-in: by the social login, or as a guest, whose way sends nothing to any server. Each way ends in the lobby.
class LoginLayer : public StartLayer {
public:
    static engine::RefPtr<LoginLayer> create() { return engine::makeAndInit<LoginLayer>(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;

    // Takes the chips from a list of balances; one that is no list is ignored. Throws on a malformed one.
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
    // The usual consents of a player whom nobody needs to ask were noted.
    bool consentActionDone = false;
    // Seconds.
    float consentCheckTimer = 3;
    // Until the player may go on without an answer; 0 while he waits for none.
    float patienceLeft = 0;
    ScopedConnection appleSuccess;
    ScopedConnection appleError;
    ScopedConnection loginResponse;
    ScopedConnection userInfoResponse;
};
