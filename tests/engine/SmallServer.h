#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A web server that sends exactly the bytes that a test has set for a path, then closes the connection. Other paths get
// status 404.
class SmallServer {
public:
    SmallServer();
    ~SmallServer();

    std::string address(const std::string& path = "") const {
        return "http://127.0.0.1:" + std::to_string(port) + path;
    }
    // Sets a response with status 200 and this body.
    void serve(const std::string& path, const std::string& body);
    void serveRaw(const std::string& path, const std::string& answer);
    // For serveRaw(): the server accepts the request but never responds.
    static constexpr const char* silence = "";
    // For serveRaw(): the server sends this string again and again, 100 bytes per second.
    static constexpr const char* drip = "HTTP/1.1 200 OK\r\n\r\n";

    // Returns the request line and headers of each request so far.
    std::vector<std::string> requests() const;
    // Returns how many requests start with this string, such as "GET /file".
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

// Runs the tasks that are posted to the main thread until the condition holds. Returns false after five seconds.
bool waitFor(const std::function<bool()>& condition);
