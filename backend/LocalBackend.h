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

// The server for the players' accounts and for the files that the game downloads. Used by the running app and by tests.
// It can be reached only from this machine.
class LocalBackend {
public:
    // playersFile stores the players. Without it, they are lost when this object is destroyed.
    explicit LocalBackend(const std::string& contentDirectory, const std::string& playersFile = "");
    ~LocalBackend();

    // Port 0 means any free port. Returns false if the port is in use.
    bool start(int wantedPort = 0);
    void stop();
    int port() const { return usedPort; }
    // For example "http://127.0.0.1:18080".
    std::string address() const;

    // Call these two before start(). The edition must be that of the app. Some events and offers take turns, and
    // normally the date decides whose turn it is. After setTurn(2), it's always the turn of the second one. setTurn(0)
    // follows the date again.
    void setEdition(int32_t edition) { content.setEdition(edition); }
    void setTurn(int32_t turn) { content.setTurn(turn); }
    Clock& clock() { return content.clock(); }
    // Sets the function that answers a question which the backend asks the running game, such as where players sit.
    // Call this before start(). The function runs on the backend's threads.
    void answerFor(const std::string& question, Answerer answerer) { answerers[question] = std::move(answerer); }

    // Saves the results of a tournament at the online tables. There is no endpoint for this, so that nobody can send
    // false results. Thread-safe.
    void takeTournament(const std::string& report);

    // The following functions are for tests. Paths are without the query.

    // Sets the response to the next call of this path. The call itself changes nothing.
    void answerNext(const std::string& path, int status, const std::string& body = "{}");
    // Closes the connection of the next call of this path without a response. The call itself changes nothing.
    void breakNext(const std::string& path);
    // Delays the responses to this path until letGo().
    void hold(const std::string& path);
    void letGo(const std::string& path);

    // Network problems that a test can simulate. SIGN_IN_PAGE is a public Wi-Fi that responds with its login page.
    enum class EMishap { NONE, NEVER_ARRIVES, ANSWER_IS_LOST, REFUSED, SIGN_IN_PAGE, FIVE_SECONDS_LATE };
    // Sets the function that chooses a mishap for each call. Call this before start(). The function runs on the
    // backend's threads.
    void setMishaps(std::function<EMishap(const std::string& method, const std::string& path)> fn) {
        mishaps = std::move(fn);
    }
    // The number of responses that FIVE_SECONDS_LATE still delays. Those whose time has come don't count, even if the
    // machine is busy and they haven't been sent yet.
    int64_t lateAnswers() const;

    struct SeenCall {
        std::string method;
        // The path with its query.
        std::string address;
        std::string token;
    };
    // Starts to record the calls. Off by default, since they contain device ids and tokens, and the list grows without
    // limit.
    void recordCalls();
    std::vector<SeenCall> calls() const;

private:
    struct Scripted {
        std::string path;
        int status;
        std::string body;
    };

    static int onRequest(mg_connection* connection);
    // These two return nothing if the connection is to be closed without a response.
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
    // When each delayed response is due, by the clock's awakeMicros().
    std::multiset<int64_t> dueTimes;
    std::atomic<bool> isStopping{false};
};

} // namespace backend
