/*
 * Runs a small web server whose callback hands each request to the HttpManager stored as its user
 * data. A request must first pass the credential check. Its path is then looked up in a table of
 * endpoints, and the text that the endpoint's function returns is sent as the response. Most
 * operations are passed on to the game server, while the lists of banned users and abusive words
 * are reloaded through their own classes. Failed operations are also answered with status 200, so
 * only the text tells the result.
 */
#include "Classes/server/HttpManager.h"

#include "Classes/server/BannedUserDetails.h"
#include "Classes/server/BaseGameServer2.h"
#include "Classes/server/ServerConfig.h"
#include "app_core/http/ServerLog.h"
#include "app_core/text/AbusiveWordList.h"
#include "app_core/text/Utils.h"

#include <civetweb.h>

#include <array>
#include <cstdlib>
#include <optional>
#include <stdexcept>
#include <string_view>

namespace {

constexpr const char* done = "done";
constexpr const char* failed = "failed";

// Compares two strings. Always takes the same time for strings of the same length, so that nobody can guess a
// credential by measuring it.
bool areEqual(std::string_view a, std::string_view b) {
    if (a.size() != b.size())
        return false;
    // Collects the differing bits of all bytes, so it stays 0 only if every pair is equal. For
    // example, 'a' (0x61) and 'b' (0x62) contribute 3.
    int difference = 0;
    for (size_t i = 0; i < a.size(); ++i)
        difference |= a[i] ^ b[i];
    return difference == 0;
}

// Returns nothing if the parameter is missing, empty or longer than 999 bytes.
std::optional<std::string> getParameter(const mg_connection* connection, const char* name) {
    // Null if the URL has no query, so it must be checked before strlen().
    const char* query = mg_get_request_info(connection)->query_string;
    std::array<char, 1000> value{};
    // The result is the length of the decoded value, or negative if the parameter is missing or
    // doesn't fit. The buffer also needs room for the terminating zero.
    const int length = query ? mg_get_var(query, std::strlen(query), name, value.data(), value.size()) : -1;
    return length > 0 ? std::optional<std::string>(std::string(value.data(), static_cast<size_t>(length)))
                      : std::nullopt;
}

std::string kickUser(HttpManager& manager, const mg_connection* connection) {
    const auto sid = getParameter(connection, "sid");
    const auto hashKey = getParameter(connection, "hashkey");
    return sid && hashKey ? manager.kickUserWithSID(*sid, *hashKey) : failed;
}

std::string sendChat(HttpManager& manager, const mg_connection* connection) {
    const auto text = getParameter(connection, "chatstr");
    const auto sid = getParameter(connection, "tosid");
    return text && sid && manager.sendAdminChat(*text, *sid) ? "success" : failed;
}

// Never returns, so the request gets no response. The command is logged before this is called.
std::string die(HttpManager&, const mg_connection*) {
    // Exit without any cleanup, since the other threads are still running.
    std::_Exit(1);
}

// Wraps a method without parameters in a function with the signature that Endpoint needs, so that
// the table can hold plain function pointers.
template <std::string (HttpManager::*operation)()>
std::string call(HttpManager& manager, const mg_connection*) {
    return (manager.*operation)();
}

struct Endpoint {
    std::string_view path;
    LOGLEVEL level;
    // Logged before the function is called. Null if the request isn't logged here.
    const char* logText;
    std::string (*answer)(HttpManager& manager, const mg_connection* connection);
};

// Paths must match completely, so "/status/" isn't "/status". List each path only once, since
// answer() doesn't stop at the first match and would send a second response.
const Endpoint endpoints[] = {
    {"/die", LOGLEVEL::ERROR, "******************Got a die command. doing exit(1)***********", die},
    {"/reloadconfig", LOGLEVEL::INFO, "******************got reload config command***********",
     call<&HttpManager::reloadServerConfig>},
    {"/reloadbannedlist", LOGLEVEL::INFO, "******************got reload banned list command***********",
     call<&HttpManager::reloadBannedList>},
    {"/reloadabusivewordlist", LOGLEVEL::INFO, "******************got reload abusive word list command***********",
     call<&HttpManager::reloadAbusiveWordList>},
    {"/reloadbotdetails", LOGLEVEL::INFO, "******************got reload botdetail list command***********",
     call<&HttpManager::reloadBotDetails>},
    {"/status", LOGLEVEL::INFO, nullptr, call<&HttpManager::getServerStatus>},
    {"/chat", LOGLEVEL::INFO, "chat request", call<&HttpManager::getServerChatHistory>},
    {"/kickuser", LOGLEVEL::INFO, nullptr, kickUser},
    {"/sendadminchat", LOGLEVEL::INFO, nullptr, sendChat},
};

} // namespace

void HttpManager::startServer() {
    const std::string portText = std::to_string(port);
    for (const std::string& line :
         {std::string("------------------------"), portText, std::string("------------------------\n")})
        ServerLog::log(LOGLEVEL::INFO, line);
    const std::string address = (server.getConfig().only_this_machine ? "127.0.0.1:" : "") + portText;
    // Pairs of names and values, ended by null. With one worker thread, requests are answered one
    // after the other.
    const char* options[] = {"listening_ports", address.c_str(),    "num_threads", "1",
                             "error_log_file",  "mongooselogs.log", nullptr};
    mg_callbacks callbacks{};
    callbacks.begin_request = start_server_callback;
    // Null if the server can't start, which stopServer() and getPort() allow for. The web server
    // keeps the pointer to this object, so the object must stay in place until stopServer().
    webServer = mg_start(&callbacks, this, options);
}

void HttpManager::stopServer() {
    if (webServer) {
        // Waits for the worker thread, which may itself be waiting for the game server's lock in
        // isAuthorized(). An endpoint must not call this either, as it would wait for itself.
        mg_stop(webServer);
        // Makes a second call, such as the destructor's after an explicit stop, do nothing.
        webServer = nullptr;
    }
}

int32_t HttpManager::getPort() const {
    mg_server_port listening{};
    return webServer && mg_get_server_ports(webServer, 1, &listening) == 1 ? listening.port : 0;
}

int HttpManager::start_server_callback(mg_connection* connection) {
    static_cast<HttpManager*>(mg_get_user_data(mg_get_context(connection)))->answer(connection);
    // Report every request as handled, even if the path is unknown, so that the web server doesn't respond itself.
    return 1;
}

void HttpManager::answer(mg_connection* connection) {
    // Comes before the lookup, so that a request without the credential neither runs nor logs a
    // command.
    if (!isAuthorized(connection)) {
        mg_printf(connection, "HTTP/1.1 401 Unauthorized\r\nContent-Type: text/plain\r\nContent-Length: 0\r\n\r\n");
        return;
    }
    const std::string_view path = mg_get_request_info(connection)->local_uri;
    for (const Endpoint& endpoint : endpoints) {
        if (endpoint.path == path) {
            if (endpoint.logText)
                ServerLog::log(endpoint.level, endpoint.logText);
            // The whole text is needed before the header is sent, which contains its length.
            const std::string text = endpoint.answer(*this, connection);
            mg_printf(connection, "HTTP/1.1 200 OK\r\nContent-Type: text/plain\r\nContent-Length: %lu\r\n\r\n",
                      static_cast<unsigned long>(text.size()));
            // Written by length and not as a format string, since the text may contain percent
            // signs, for example in player names.
            mg_write(connection, text.data(), text.size());
        }
    }
}

bool HttpManager::isAuthorized(const mg_connection* connection) const {
    const char* header = mg_get_header(connection, "Authorization");
    // Held until the comparison is done, because `credential` refers into the configuration, which
    // can be reloaded meanwhile.
    std::lock_guard lock(server.getLock());
    const std::string& credential = server.getConfig().admin_http_credential;
    // If the credential is "abc", the header must be exactly "Bearer abc". If none is configured,
    // every request is refused, since otherwise "Bearer " alone would do.
    return header && !credential.empty() && areEqual(header, "Bearer " + credential);
}

std::string HttpManager::getServerStatus() {
    return server.getServerStatus();
}

// Turns the exception into a response, since it must not pass through the web server's C code. The
// same holds for reloadBotDetails().
std::string HttpManager::reloadServerConfig() {
    try {
        server.reloadConfig();
        return done;
    } catch (const std::out_of_range&) {
        return failed;
    }
}

std::string HttpManager::reloadBotDetails() {
    try {
        server.reloadBotDetails_http();
        return done;
    } catch (const std::out_of_range&) {
        return failed;
    }
}

std::string HttpManager::reloadBannedList() {
    BannedUserDetails::getIns().reload();
    return done;
}

std::string HttpManager::reloadAbusiveWordList() {
    AbusiveWordList::reloadFromFile();
    return done;
}

std::string HttpManager::getServerChatHistory() {
    return "sample chat";
}

bool HttpManager::sendAdminChat(const std::string& text, const std::string& toSid) {
    const int64_t sid = Utils::stringToInt64(toSid);
    return server.sendChatToSID(text, sid, sid);
}

// The hash key must be the SID divided by the configured divisor, rounded toward zero. With a
// divisor of 7, SID 100 needs the key 14.
std::string HttpManager::kickUserWithSID(const std::string& sid, const std::string& hashKey) {
    int64_t divisor = 0;
    {
        // Only the divisor is copied under the lock, which is free again before the client is
        // kicked.
        std::lock_guard lock(server.getLock());
        divisor = server.getConfig().admin_kick_divisor;
    }
    const int64_t id = Utils::stringToInt64(sid);
    // Checking the divisor first avoids a division by zero. With a divisor below 1, every kick is
    // refused.
    if (divisor < 1 || Utils::stringToInt64(hashKey) != id / divisor)
        return "hash key failed";
    return server.kickUserWithSID(id) ? done : failed;
}
