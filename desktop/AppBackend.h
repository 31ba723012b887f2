#pragma once

#include "backend/LocalBackend.h"

namespace desktop {

// The game's server beside the running app. It ends after the app, which has a last word for it.
class AppBackend {
public:
    // The app's edition and the turn that all events are in; 0 for the usual ones.
    explicit AppBackend(int edition = 0, int turn = 0);
    ~AppBackend();

    // On the port that the packaged settings name; when that is taken, on another one, which the app hears of once it
    // was launched.
    void start();

private:
    backend::LocalBackend server;
};

} // namespace desktop
