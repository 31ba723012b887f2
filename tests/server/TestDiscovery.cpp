#include "Classes/server/unused/UDPServerDiscoveryClient.h"
#include "Classes/server/unused/UDPServerDiscoveryServer.h"
#include "tests/server/ServerRig.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

using Discovery = ServerTest;

// The listener never returns, so it runs in its own process.
TEST_F(Discovery, ListenerPrintsProbes) {
    int output[2];
    ASSERT_EQ(::pipe(output), 0);
    const pid_t listener = ::fork();
    if (listener == 0) {
        engine::setLogSink([&](std::string_view line) {
            const std::string text = std::string(line) + "\n";
            EXPECT_EQ(::write(output[1], text.data(), text.size()), std::ssize(text));
        });
        UDPServerDiscoveryServer::initSharedInstance(0);
        // Another listener on this machine may have the port for a while.
        while (!UDPServerDiscoveryServer::inst()->startServer())
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        std::_Exit(1);
    }
    ::close(output[1]);

    // The longest datagram that is accepted, without a zero at its end.
    const std::string probe(100, 'p');
    const int sender = ::socket(AF_INET, SOCK_DGRAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(1500);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    std::atomic<bool> isOver{false};
    std::thread sending([&] {
        while (!isOver) {
            ::sendto(sender, probe.data(), probe.size(), 0, reinterpret_cast<const sockaddr*>(&address),
                     sizeof(address));
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    });
    std::string printed;
    char bytes[1000];
    while (printed.find(" : " + probe + "\n") == std::string::npos) {
        const ssize_t count = ::read(output[0], bytes, sizeof(bytes));
        if (count <= 0)
            break;
        printed.append(bytes, static_cast<size_t>(count));
    }
    isOver = true;
    sending.join();
    EXPECT_NE(printed.find("from 127.0.0.1:UDP"), std::string::npos);
    EXPECT_NE(printed.find(" : " + probe + "\n"), std::string::npos);
    ::kill(listener, SIGKILL);
    ::waitpid(listener, nullptr, 0);
    ::close(output[0]);
    ::close(sender);

    // Whether a broadcast can be sent depends on the network. In any case no descriptor may stay open.
    UDPServerDiscoveryClient::initSharedInstance(1500);
    UDPServerDiscoveryClient::inst()->startServer();
}
