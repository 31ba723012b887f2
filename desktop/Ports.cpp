#include "desktop/Ports.h"

#include "Classes/server/Socket.h"
#include "desktop/Settings.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

#include <netinet/in.h>
#include <regex>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

namespace desktop {

namespace {

constexpr int step = 20;
// The largest offset added to the ports. Above it are ephemeral ports, which the system assigns to other programs.
constexpr int lastDistance = 14'000;

// A packaged setting that contains a port: the port of a server, or the address of the backend.
struct PortSetting {
    std::string file;
    std::string key;
    std::string before; // the text before the port, such as "http://127.0.0.1:"
    int port;
};

std::atomic<int> distance{0};

std::vector<PortSetting> packagedPorts() {
    std::vector<PortSetting> found;
    const std::regex setting(R"((\w+_port\d?|rest_server_base_url)=(.*?)(\d+))");
    for (const std::string& file : engine::files::list(engine::files::packagePath())) {
        if (!file.ends_with(".ini") && !file.ends_with(".conf"))
            continue;
        std::istringstream lines(engine::files::readText(engine::files::packagePath() + file));
        std::smatch parts;
        for (std::string line; std::getline(lines, line);)
            if (std::regex_match(line, parts, setting))
                found.push_back({file, parts[1], parts[2], std::atoi(parts[3].str().c_str())});
    }
    return found;
}

// Reserves an offset for the ports, so that no other copy of the game uses it. Returns false if another one has it. It
// isn't enough to look for free ports, since two programs that start at the same time find the same ones. The system
// releases the offset when the program ends, even after a crash.
bool reserve(int moved) {
    const int holder = socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    sockaddr_un name{.sun_family = AF_UNIX, .sun_path = {}};
    // Binding a socket to this name reserves the offset. The name starts with a null byte, so that this creates no
    // file.
    const std::string text = "marigold-ports-" + std::to_string(moved);
    text.copy(name.sun_path + 1, text.size());
    const auto length = static_cast<socklen_t>(offsetof(sockaddr_un, sun_path) + 1 + text.size());
    if (bind(holder, reinterpret_cast<const sockaddr*>(&name), length) == 0)
        return true;
    close(holder);
    return false;
}

} // namespace

void takeOwnPorts() {
    const std::vector<PortSetting> settings = packagedPorts();
    int moved = 0;
    // Reserve the ports before checking whether they are free. The check occupies them for a moment, in which another
    // copy of the game that has reserved them couldn't open them.
    const auto isFree = [&](const PortSetting& one) { return Socket::isPortFree(one.port + moved); };
    while (moved < lastDistance && !(reserve(moved) && std::ranges::all_of(settings, isFree)))
        moved += step;
    distance = moved;
    for (const PortSetting& one : settings)
        changeSetting(one.file, one.key, one.before + std::to_string(one.port + moved));
}

int portInPlaceOf(int usual) {
    return usual + distance;
}

} // namespace desktop
