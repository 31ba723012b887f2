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

// What only the running program knows, as a text made from a text.
using Answerer = std::function<std::string(const std::string&)>;

struct Reply {
    int status = 200;
    std::string body = "{}";
    std::string type = "application/json";
    // Whole lines, without their ends.
    std::vector<std::string> headers;
};

// What an endpoint knows of the call that it answers.
struct Call {
    Records& records;
    Logins& logins;
    const Content& content;
    const Players& players;
    // By question.
    const std::map<std::string, Answerer>& answerers;
    // Of this server: "http://127.0.0.1:18080".
    std::string address;
    // Seconds since 1970 when the call came, by the clock that everything is reckoned from.
    int64_t currentTime = 0;
    // From the path and the query.
    std::map<std::string, std::string> values;
    // Whose token came with the call; 0 for none.
    int64_t caller = 0;

    // Empty, or 0, when the call has no such value.
    std::string text(const std::string& name) const;
    int64_t number(const std::string& name) const;
    int64_t player() const { return number("player"); }

    int64_t now() const { return currentTime; }
    // Asks the program around the backend; empty when nobody answers this question.
    std::string ask(const std::string& question, const std::string& text = "") const;
};

enum class EWho : int32_t {
    ANYONE,
    // Who sends the token of a login.
    TOKEN,
    // Only the {player} of the path.
    PLAYER,
};

// A fixed JSON text, or a function that makes the answer.
using Answer = std::variant<const char*, Reply (*)(const Call&)>;

// One row for each thing that the backend can be asked. A part of the path in braces takes any text.
struct Endpoint {
    const char* method;
    const char* path;
    EWho who;
    Answer answer = "{}";
};

} // namespace backend
