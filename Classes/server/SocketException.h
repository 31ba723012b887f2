#pragma once

#include <exception>
#include <memory>
#include <utility>

class Socket;

// Thrown if a read fails or if the peer has to be disconnected. The socket can't be used any more.
class SocketException : public std::exception {
public:
    explicit SocketException(std::shared_ptr<Socket> failedSocket) : socket(std::move(failedSocket)) {}
    const char* what() const noexcept override { return "Error thrown while Send"; }

    std::shared_ptr<Socket> socket;
};
