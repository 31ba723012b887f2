#pragma once

#include <memory>
#include <vector>

class HostedServer;

namespace desktop {

// The servers that online tables go to, which stand elsewhere for a phone: one for each remote address in the packaged
// settings.
class RemoteServers {
public:
    RemoteServers();
    ~RemoteServers();

private:
    std::vector<std::unique_ptr<HostedServer>> servers;
};

} // namespace desktop
