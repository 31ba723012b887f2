#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

namespace backend {

class Content;
class Logins;
class Players;
class Records;

// A function of the running game that the backend calls to ask for something that only the game knows, such as where
// players sit.
using Answerer = std::function<std::string(const std::string&)>;

struct Reply {
    int status = 200;
    std::string body = "{}";
    std::string type = "application/json";
    // Complete header lines, without line breaks.
    std::vector<std::string> headers;
};

// A call to the backend, as its endpoint receives it.
struct Call {
    Records& records;
    Logins& logins;
    const Content& content;
    const Players& players;
    // The functions that answer questions to the running game, by the question's name. See ask().
    const std::map<std::string, Answerer>& answerers;
    // This server's address, such as "http://127.0.0.1:18080".
    std::string address;
    // The time of the call by Clock::now(), in seconds since 1970.
    int64_t currentTime = 0;
    // Values from the path and the query, by name.
    std::map<std::string, std::string> values;
    // The player whose login token was sent with the call, or 0 without a valid token.
    int64_t caller = 0;

    // Return a value of the call. If it's missing, they return an empty string or 0.
    std::string text(const std::string& name) const;
    int64_t number(const std::string& name) const;
    int64_t player() const { return number("player"); }

    int64_t now() const { return currentTime; }
    // Asks the running game for something that only it knows, such as where players sit. Returns an empty string if
    // LocalBackend::answerFor() wasn't called for this question.
    std::string ask(const std::string& question, const std::string& text = "") const;
};

enum class EWho : int32_t {
    ANYONE,
    // Only players who are logged in may use the endpoint, that is, with a valid login token.
    TOKEN,
    // Only the logged-in player whose own id is in the path, in the place of {player}.
    PLAYER,
};

// An endpoint's response: a fixed JSON text, or a function that creates it.
using Answer = std::variant<const char*, Reply (*)(const Call&)>;

// A request that the backend supports. A part of the path in braces matches any string.
struct Endpoint {
    const char* method;
    const char* path;
    EWho who;
    Answer answer = "{}";
};

} // namespace backend
