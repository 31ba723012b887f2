/*
 * Runs a small HTTP server on the loopback address and answers the game's calls. civetweb calls
 * onRequest() on its worker threads; unless the call comes from a web page, it goes through
 * answer(), answerWithMishap() and answerFromRows(), and the reply is written back as one text. An
 * empty optional on this path means that the connection ends without a response. The recorded
 * calls, scripted replies, held paths and due times are shared between threads and guarded by one
 * mutex, while `released` wakes the calls that wait for a held path. stop() must first free the
 * waiting calls, since the server ends only when its threads have finished.
 */
#include "backend/LocalBackend.h"

#include "app_core/text/Utils.h"
#include "backend/Players.h"
#include "backend/Tournaments.h"
#include "backend/endpoints/Endpoints.h"
#include "engine/core/Core.h"
#include "engine/core/Log.h"

#include <arpa/inet.h>
#include <civetweb.h>
#include <fmt/format.h>
#include <sys/socket.h>
#include <unistd.h>

namespace backend {

namespace {

constexpr const char* contentPath = "/content/";
// Stands in Scripted::status for "no response". It can't be confused with a real reply, since 0 is
// no HTTP status.
constexpr int brokenOff = 0;
constexpr int64_t lateness = 5'000'000; // microseconds by which EMishap::FIVE_SECONDS_LATE delays a response

std::string decoded(const std::string& text) {
    // Decoding never makes a text longer, but mg_url_decode also writes a final zero, hence the
    // extra byte. If it reports a failure with -1, the result is empty. The last argument 0 leaves
    // plus signs alone: "a%20b+c" becomes "a b+c".
    std::string result(text.size() + 1, '\0');
    result.resize(static_cast<size_t>(std::max(0, mg_url_decode(text.data(), static_cast<int>(text.size()),
                                                                result.data(), static_cast<int>(result.size()), 0))));
    return result;
}

// Returns whether the path matches the pattern, and adds the values of the parts in braces. Existing values stay.
bool matches(const std::string& pattern, const std::string& path, std::map<std::string, std::string>& values) {
    const std::vector<std::string> wanted = Utils::split(pattern, '/');
    const std::vector<std::string> given = Utils::split(path, '/');
    if (wanted.size() != given.size())
        return false;
    // For example, "/a/{player}" matches "/a/7" and adds player = 7. A mismatch in a later part
    // returns false but leaves the values added so far, so the caller needs a fresh map for each
    // pattern.
    for (size_t i = 0; i < wanted.size(); ++i) {
        if (wanted[i].starts_with('{'))
            values.emplace(wanted[i].substr(1, wanted[i].size() - 2), given[i]);
        else if (wanted[i] != given[i])
            return false;
    }
    return true;
}

void addQuery(const std::string& query, std::map<std::string, std::string>& values) {
    for (const std::string& pair : Utils::split(query, '&')) {
        // Without "=", the whole pair is the name and the value is empty: for "flag", both
        // positions are limited to 4, and substr(4) returns "". Without the limit, substr would
        // throw.
        const size_t equals = std::min(pair.find('='), pair.size());
        // emplace keeps existing values, so "?player=8" can't replace the player 7 from the path.
        // The check for EWho::PLAYER relies on this.
        values.emplace(pair.substr(0, equals), decoded(pair.substr(std::min(equals + 1, pair.size()))));
    }
}

std::string orEmpty(const char* text) {
    return text ? text : "";
}

// Recognises calls from web pages, which mustn't use the backend. Browsers send one of these headers, even when they
// load a picture. If a website makes its own domain name point to this machine, the "Host" header contains that name.
bool comesFromWebPage(const mg_connection* connection, const std::string& path) {
    const std::string host = orEmpty(mg_get_header(connection, "Host"));
    // Cuts off the port: "localhost:18080" becomes "localhost". A call without a "Host" header has
    // an empty name and is rejected too.
    const std::string name = host.substr(0, host.find(':'));
    const char* site = mg_get_header(connection, "Sec-Fetch-Site");
    // The header "Sec-Fetch-Site" is "none" if the game or the player opens an address in the browser. No web page can
    // cause that.
    const bool opensPage = orEmpty(site) == "none" && path.starts_with("/pages/");
    return mg_get_header(connection, "Origin") || (site && !opensPage) || (name != "127.0.0.1" && name != "localhost");
}

// Opens and closes a connection, to wake a server that is waiting for one.
void knock(int port) {
    const int guest = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(static_cast<uint16_t>(port));
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    connect(guest, reinterpret_cast<sockaddr*>(&place), sizeof place);
    close(guest);
}

} // namespace

std::string Call::text(const std::string& name) const {
    const auto found = values.find(name);
    return found == values.end() ? "" : found->second;
}

int64_t Call::number(const std::string& name) const {
    return Utils::stringToInt64(text(name));
}

std::string Call::ask(const std::string& question, const std::string& text) const {
    const auto answerer = answerers.find(question);
    return answerer == answerers.end() ? "" : answerer->second(text);
}

// The content gets a function instead of a fixed address, because the port isn't known until
// start().
LocalBackend::LocalBackend(const std::string& contentDirectory, const std::string& playersFile)
    : records(playersFile), content(contentDirectory, [this] { return address(); }) {}

LocalBackend::~LocalBackend() {
    stop();
}

bool LocalBackend::start(int wantedPort) {
    // Needed for a start after stop(). Otherwise, delayed responses would no longer wait.
    isStopping = false;
    // Set the port now, since address() may be called before the server has started.
    usedPort = wantedPort;
    const std::string place = "127.0.0.1:" + std::to_string(wantedPort);
    // Requests can be long, since all values are in the address. A client that connects but sends nothing blocks a
    // thread until the timeout. The same timeout ends a download if the client stops reading.
    const char* options[] = {"listening_ports",  place.c_str(), "num_threads", "6", "request_timeout_ms", "5000",
                             "max_request_size", "262144",      nullptr};
    mg_callbacks callbacks{};
    callbacks.begin_request = onRequest;
    callbacks.log_message = [](const mg_connection*, const char* message) {
        engine::log("backend: %s", message);
        // A value other than 0 tells civetweb that the message is dealt with, so it doesn't log it
        // itself.
        return 1;
    };
    // `this` comes back in onRequest() as user_data, since a C callback can't be a normal method.
    server = mg_start(&callbacks, this, options);
    if (!server)
        return false;
    // With port 0, the system has chosen the port, so ask which one it is. Until then, address()
    // contains 0.
    mg_server_port used{};
    mg_get_server_ports(server, 1, &used);
    usedPort = used.port;
    return true;
}

void LocalBackend::stop() {
    if (!server)
        return;
    // Ends the waiting in answerWithMishap(). Together with clearing `held`, this lets every
    // worker thread finish; otherwise mg_stop() would wait for them.
    isStopping = true;
    {
        std::lock_guard lock(mutex);
        held.clear();
    }
    released.notify_all();
    std::atomic<bool> stopped{false};
    // mg_stop() blocks until the server's threads have ended, so it runs on its own thread while
    // this one keeps knocking to wake them.
    std::thread stopping([&] {
        mg_stop(server);
        stopped = true;
    });
    while (!stopped) {
        knock(usedPort);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // The thread uses the local variable `stopped` by reference, so it must end before this
    // function returns.
    stopping.join();
    server = nullptr;
}

std::string LocalBackend::address() const {
    return "http://127.0.0.1:" + std::to_string(usedPort);
}

int LocalBackend::onRequest(mg_connection* connection) {
    const mg_request_info& info = *mg_get_request_info(connection);
    const std::string path = orEmpty(info.local_uri);
    const std::optional<Reply> reply = comesFromWebPage(connection, path)
                                           ? Reply{403}
                                           : static_cast<LocalBackend*>(info.user_data)
                                                 ->answer(info.request_method, path, orEmpty(info.query_string),
                                                          orEmpty(mg_get_header(connection, "x-auth-token")));
    // Any value but 0 tells civetweb that the request is handled. With 0, it would try to answer
    // the request itself.
    if (!reply)
        return 1;
    std::string text =
        fmt::format("HTTP/1.1 {} {}\r\nContent-Type: {}\r\nContent-Length: {}\r\nConnection: close\r\n", reply->status,
                    mg_get_response_code_text(connection, reply->status), reply->type, reply->body.size());
    for (const std::string& line : reply->headers)
        text += line + "\r\n";
    text += "\r\n" + reply->body;
    mg_write(connection, text.data(), text.size());
    return reply->status;
}

std::optional<Reply> LocalBackend::answer(const std::string& method, const std::string& path, const std::string& query,
                                          const std::string& token) {
    {
        // The call is recorded before it waits, so calls() already shows a call that is still
        // held. Waiting releases the mutex, but each held call occupies one of the server's six
        // threads.
        std::unique_lock lock(mutex);
        if (isRecording)
            seen.push_back({method, path + (query.empty() ? "" : "?" + query), token});
        released.wait(lock, [&] { return !held.contains(path); });
        const auto next = std::ranges::find(scripted, path, &Scripted::path);
        if (next != scripted.end()) {
            // Copy the entry before erasing it, since `next` points into the vector. Each entry
            // serves one call, and several for the same path are used in the order in which they
            // were added.
            const Scripted script = *next;
            scripted.erase(next);
            if (script.status == brokenOff)
                return std::nullopt;
            return Reply{script.status, script.body};
        }
    }
    // Exceptions mustn't pass through civetweb's C code, so they become status 500 here.
    try {
        return answerWithMishap(method, path, query, token);
    } catch (const std::exception& problem) {
        engine::warn("backend: %s %s failed: %s", method.c_str(), path.c_str(), problem.what());
        return Reply{500};
    }
}

std::optional<Reply> LocalBackend::answerWithMishap(const std::string& method, const std::string& path,
                                                    const std::string& query, const std::string& token) {
    const EMishap mishap = mishaps ? mishaps(method, path) : EMishap::NONE;
    if (mishap == EMishap::NEVER_ARRIVES)
        return std::nullopt;
    if (mishap == EMishap::REFUSED)
        return Reply{503};
    if (mishap == EMishap::SIGN_IN_PAGE)
        return Reply{200, "<html><body>Welcome to our hotel! Please sign in.</body></html>"};
    // The mishaps above return before this line, so their calls change nothing. For the two below,
    // the call takes full effect, and only its response is lost or late.
    const Reply reply = answerFromRows(method, path, query, token);
    if (mishap == EMishap::ANSWER_IS_LOST)
        return std::nullopt;
    if (mishap == EMishap::FIVE_SECONDS_LATE) {
        const int64_t end = engine::clock().awakeMicros() + lateness;
        // Keeps the position of this entry, not just its time. If two calls are due in the same
        // microsecond, erasing by value would remove both.
        const auto note = [&] {
            std::lock_guard lock(mutex);
            return dueTimes.insert(end);
        }();
        while (engine::clock().awakeMicros() < end && !isStopping)
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        std::lock_guard lock(mutex);
        dueTimes.erase(note);
    }
    return reply;
}

int64_t LocalBackend::lateAnswers() const {
    std::lock_guard lock(mutex);
    // Counts only times after now: with 100, 200 and 300 in the set, the result at 200 is 1.
    return std::distance(dueTimes.upper_bound(engine::clock().awakeMicros()), dueTimes.end());
}

Reply LocalBackend::answerFromRows(const std::string& method, const std::string& path, const std::string& query,
                                   const std::string& token) {
    if (method == "GET" && path.starts_with(contentPath)) {
        // "/content/a.png" is served as "a.png", without a token. If the content has no such file,
        // the endpoints below still get a chance.
        if (std::optional<Reply> file = content.serve(path.substr(std::strlen(contentPath))))
            return *file;
    }
    const Players players(records, content);
    // The first row that fits answers, so the order matters if several patterns match the same
    // path.
    for (const Endpoint* row : allEndpoints()) {
        std::map<std::string, std::string> values;
        if (method != row->method || !matches(row->path, path, values))
            continue;
        addQuery(query, values);
        // The time is read once, so now() stays the same during the whole call.
        const Call call{.records = records,
                        .logins = logins,
                        .content = content,
                        .players = players,
                        .answerers = answerers,
                        .address = address(),
                        .currentTime = content.clock().now(),
                        .values = std::move(values),
                        .caller = logins.playerOf(token)};
        // Both checks come before the endpoint's function runs. No valid token gives 401; player 7
        // asking for the path of player 8 gives 403.
        if (row->who != EWho::ANYONE && call.caller == 0)
            return {401};
        if (row->who == EWho::PLAYER && call.caller != call.player())
            return {403};
        if (const auto* fixed = std::get_if<const char*>(&row->answer))
            return {200, *fixed};
        return std::get<1>(row->answer)(call);
    }
    engine::log("backend: no endpoint for %s %s", method.c_str(), path.c_str());
    return {404};
}

void LocalBackend::takeTournament(const std::string& report) {
    try {
        const int64_t now = content.clock().now();
        // A failure is only logged, so the caller doesn't learn of it.
        records.inOneWrite([&] { Tournaments::keep(records, report, now); });
    } catch (const std::exception& problem) {
        engine::warn("backend: cannot save the result of a tournament: %s", problem.what());
    }
}

void LocalBackend::answerNext(const std::string& path, int status, const std::string& body) {
    std::lock_guard lock(mutex);
    scripted.push_back({path, status, body});
}

void LocalBackend::breakNext(const std::string& path) {
    answerNext(path, brokenOff);
}

void LocalBackend::hold(const std::string& path) {
    std::lock_guard lock(mutex);
    held.insert(path);
}

void LocalBackend::letGo(const std::string& path) {
    {
        std::lock_guard lock(mutex);
        held.erase(path);
    }
    // Wakes all waiting calls, because they may wait for different paths. Each checks its own path
    // again and goes on waiting if that is still held.
    released.notify_all();
}

void LocalBackend::recordCalls() {
    std::lock_guard lock(mutex);
    isRecording = true;
}

std::vector<LocalBackend::SeenCall> LocalBackend::calls() const {
    std::lock_guard lock(mutex);
    // Returns a copy made under the lock, so the caller can read it while other threads record
    // more calls.
    return seen;
}

} // namespace backend
