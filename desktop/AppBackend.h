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
    // Before the start.
    void answerFor(const std::string& question, backend::Answerer answerer) {
        server.answerFor(question, std::move(answerer));
    }
    // Publishes what belongs to the date that a tester has moved the app to.
    void followTestersDate();
    int port() const { return server.port(); }
    // Any thread.
    void takeTournament(const std::string& report) { server.takeTournament(report); }

private:
    backend::LocalBackend server;
};

} // namespace desktop
