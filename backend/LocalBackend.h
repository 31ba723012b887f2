#pragma once

#include "backend/Content.h"
#include "backend/Logins.h"
#include "backend/Records.h"

#include <atomic>
#include <condition_variable>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <vector>

struct mg_connection;
struct mg_context;

namespace backend {

// The game's server and content network on this machine, for the running app and for tests. Only this machine reaches
// it.
class LocalBackend {
public:
    // The folder of the content, and the file that keeps the players; without one they are forgotten at the end.
    explicit LocalBackend(const std::string& contentDirectory, const std::string& playersFile = "");
    ~LocalBackend();

    // 0 takes any free port. False when the port is taken.
    bool start(int wantedPort = 0);
    void stop();
    int port() const { return usedPort; }
    // "http://127.0.0.1:18080"
    std::string address() const;

    // Before the start: the edition of the app, and the turn that all lists of the content are in (from 1; 0 follows
    // the date).
    void setEdition(int32_t edition) { content.setEdition(edition); }
    void setTurn(int32_t turn) { content.setTurn(turn); }
    Clock& clock() { return content.clock(); }
    // Before the start: what endpoints ask the program for (Call::ask). Called on the backend's threads until it stops.
    void answerFor(const std::string& question, Answerer answerer) { answerers[question] = std::move(answerer); }

    // What a server of online tables tells when a tournament is over. Nobody can send it here. Any thread.
    void takeTournament(const std::string& report);

    // For tests. Paths come without the query; a call that is answered here or broken off changes nothing.

    void answerNext(const std::string& path, int status, const std::string& body = "{}");
    void breakNext(const std::string& path);
    // Calls to the path wait for their answers until they are let go.
    void hold(const std::string& path);
    void letGo(const std::string& path);

    // With SIGN_IN_PAGE a hotel's network answers in the server's place.
    enum class EMishap { NONE, NEVER_ARRIVES, ANSWER_IS_LOST, REFUSED, SIGN_IN_PAGE, FIVE_SECONDS_LATE };
    // Before the start: decides about each call, by its method and path, on the backend's threads.
    void setMishaps(std::function<EMishap(const std::string& method, const std::string& path)> fn) {
        mishaps = std::move(fn);
    }
    // Answers that are late at this moment.
    int lateAnswers() const { return late; }

    struct SeenCall {
        std::string method;
        // With its query.
        std::string address;
        std::string token;
    };
    // Calls are remembered from here on: they hold device ids and tokens, and grow without end.
    void recordCalls();
    std::vector<SeenCall> calls() const;

private:
    struct Scripted {
        std::string path;
        int status;
        std::string body;
    };

    static int onRequest(mg_connection* connection);
    // Nothing breaks the connection off.
    std::optional<Reply> answer(const std::string& method, const std::string& path, const std::string& query,
                                const std::string& token);
    std::optional<Reply> answerWithMishap(const std::string& method, const std::string& path, const std::string& query,
                                          const std::string& token);
    Reply answerFromRows(const std::string& method, const std::string& path, const std::string& query,
                         const std::string& token);

    Records records;
    Logins logins;
    Content content;
    std::map<std::string, Answerer> answerers;
    mg_context* server = nullptr;
    std::atomic<int> usedPort{0};

    mutable std::mutex mutex;
    std::condition_variable released;
    bool isRecording = false;
    std::vector<SeenCall> seen;
    std::vector<Scripted> scripted;
    std::set<std::string> held;
    std::function<EMishap(const std::string& method, const std::string& path)> mishaps;
    std::atomic<int> late{0};
    std::atomic<bool> isStopping{false};
};

} // namespace backend
