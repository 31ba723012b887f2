#pragma once

#include "backend/LocalBackend.h"

namespace desktop {

// Runs the game's backend next to the app. It must outlive the app, which still sends requests while it shuts down.
class AppBackend {
public:
    // `edition` is 0 for the usual edition. Some events and offers take turns: if `turn` is 0, the date decides whose
    // turn it is. If it's 2, for example, it's always the turn of the second one.
    explicit AppBackend(int edition = 0, int turn = 0);
    ~AppBackend();

    // Listens on the usual port. If another copy of the game uses that, this one takes its own ports for the backend
    // and the tables, so call this before anything reads the settings.
    void start();
    // For a copy of the game that uses another one's backend. Lets the game count as connected if that backend runs.
    static void findOther();
    // Sets the function that answers a question of the backend, such as where players sit. Call this before start().
    void answerFor(const std::string& question, backend::Answerer answerer) {
        server.answerFor(question, std::move(answerer));
    }
    // Shifts the backend's clock along with the date that a tester sets in the app, so that both have the same events.
    void followTestersDate();
    int port() const { return server.port(); }
    // Saves the results of a tournament. Thread-safe.
    void takeTournament(const std::string& report) { server.takeTournament(report); }

private:
    backend::LocalBackend server;
};

} // namespace desktop
