#pragma once

#include <exception>
#include <memory>
#include <utility>

class Socket;

// A read that could not be completed, or a peer that must go: the socket is no longer of use.
class SocketException : public std::exception {
public:
    explicit SocketException(std::shared_ptr<Socket> failedSocket) : socket(std::move(failedSocket)) {}
    const char* what() const noexcept override { return "Error thrown while Send"; }

    std::shared_ptr<Socket> socket;
};
