#pragma once

#include "engine/nodes/Node.h"

#include <memory>

class ClientInfo;
namespace engine {
class Text;
}

// The car in which a VIP member arrives at a table, with their name.
class VIPCarWithProfile : public engine::Node {
public:
    static engine::RefPtr<VIPCarWithProfile> create(const std::shared_ptr<ClientInfo>& client);
    void setNameVisible(bool visible);

private:
    using engine::Node::init;
    bool init(const std::shared_ptr<ClientInfo>& client);

    engine::Text* nameLabel = nullptr;
};
