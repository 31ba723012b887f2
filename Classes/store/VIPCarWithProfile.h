#pragma once

#include "engine/nodes/Node.h"

#include <memory>

class ClientInfo;

// The car in which a VIP member drives up to a table.
class VIPCarWithProfile : public engine::Node {
public:
    static engine::RefPtr<VIPCarWithProfile> create(const std::shared_ptr<ClientInfo>& client);
    void setNameVisible(bool visible);
};
