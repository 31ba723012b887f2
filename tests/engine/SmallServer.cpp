/*
 * Implements the test server with one thread that accepts connections and one more for each
 * connection, so a silent answer doesn't hold up other requests. Tests set answers and read the
 * recorded requests from their own thread while these run, so a mutex guards both.
 */
#include "tests/engine/SmallServer.h"

#include "engine/core/Core.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

// Binding to port 0 lets the system choose a free one, which getsockname() then reports. The
// thread starts last, when the port is known.
SmallServer::SmallServer() : listener(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    bind(listener, reinterpret_cast<sockaddr*>(&place), sizeof place);
    listen(listener, 16);
    socklen_t size = sizeof place;
    getsockname(listener, reinterpret_cast<sockaddr*>(&place), &size);
    port = ntohs(place.sin_port);
    thread = std::thread([this] { run(); });
}

SmallServer::~SmallServer() {
    stopping = true;
    // Wakes the thread that is blocked in accept4(). It must have ended before the loop below,
    // because it adds to the list of clients.
    shutdown(listener, SHUT_RDWR);
    thread.join();
    for (std::thread& client : clients)
        client.join();
    close(listener);
}

void SmallServer::serve(const std::string& path, const std::string& body) {
    serveRaw(path, "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
}

void SmallServer::serveRaw(const std::string& path, const std::string& answer) {
    std::lock_guard lock(mutex);
    answers[path] = answer;
}

std::vector<std::string> SmallServer::requests() const {
    std::lock_guard lock(mutex);
    return heads;
}

size_t SmallServer::countOf(const std::string& firstLine) const {
    return static_cast<size_t>(
        std::ranges::count_if(requests(), [&](const std::string& head) { return head.starts_with(firstLine); }));
}

void SmallServer::run() {
    while (!stopping) {
        const int client = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC);
        if (client >= 0)
            clients.emplace_back([this, client] { answer(client); });
    }
}

void SmallServer::answer(int client) {
    std::string head;
    char part[4096];
    // The head may arrive in several pieces. A body isn't waited for.
    while (head.find("\r\n\r\n") == std::string::npos) {
        const ssize_t got = recv(client, part, sizeof part, 0);
        if (got <= 0)
            break;
        head.append(part, static_cast<size_t>(got));
    }
    // In "GET /plain HTTP/1.1", the path starts at 4 and ends before the space at 10. A query is
    // part of the path.
    const size_t start = head.find(' ') + 1;
    std::string text = "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n";
    {
        std::lock_guard lock(mutex);
        heads.push_back(head);
        if (const auto found = answers.find(head.substr(start, head.find(' ', start) - start)); found != answers.end())
            text = found->second;
    }
    if (text == silence) {
        // Waits until the client hangs up, and looks every 20 ms whether the server is stopping.
        pollfd gone{client, POLLRDHUP, 0};
        while (!stopping && poll(&gone, 1, 20) == 0)
            continue;
    }
    while (text == drip && !stopping && send(client, text.data(), text.size(), MSG_NOSIGNAL) > 0)
        std::this_thread::sleep_for(std::chrono::milliseconds(10 * text.size()));
    send(client, text.data(), text.size(), MSG_NOSIGNAL);
    close(client);
}

// Call it on the main thread, since it runs that thread's tasks itself. The condition is checked
// before the first task runs.
bool waitFor(const std::function<bool()>& condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end)
            return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        engine::runMainThreadTasks();
    }
    return true;
}
