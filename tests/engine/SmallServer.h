#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A web server that sends back exactly what a test wrote down, byte for byte, and hangs up.
class SmallServer {
public:
    SmallServer();
    ~SmallServer();

    std::string address(const std::string& path = "") const {
        return "http://127.0.0.1:" + std::to_string(port) + path;
    }
    // An answer of status 200 with this body.
    void serve(const std::string& path, const std::string& body);
    void serveRaw(const std::string& path, const std::string& answer);
    // Takes the request and stays silent.
    static constexpr const char* silence = "";
    // Answers with a hundred bytes a second, for ever.
    static constexpr const char* drip = "HTTP/1.1 200 OK\r\n\r\n";

    // The requests as they came, heads only.
    std::vector<std::string> requests() const;
    // How many lines of requests begin like this.
    size_t countOf(const std::string& firstLine) const;

private:
    void run();
    void answer(int client);

    int listener;
    int port = 0;
    std::atomic<bool> stopping{false};
    mutable std::mutex mutex;
    std::map<std::string, std::string> answers;
    std::vector<std::string> heads;
    std::vector<std::thread> clients;
    std::thread thread;
};

// Runs what was posted to the main thread until the condition holds; false after five seconds.
bool waitFor(const std::function<bool()>& condition);
