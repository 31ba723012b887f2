#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/ZvBaseControllerNode.h"
#include "engine/core/Core.h"
#include "engine/nodes/HeldNodes.h"

#include <tuple>

// Keeps signal connections until its parent node is destroyed.
class ZvSignalConnectionControllerNode : public ZvBaseControllerNode {
public:
    static const std::string CONTROLLER_NODE_NAME;

    static engine::RefPtr<ZvSignalConnectionControllerNode> create();

    void addSignalConnection(ScopedConnection connection);
    std::string getControllerName() const override { return CONTROLLER_NODE_NAME; }

    // Calls fn on the main thread with the signal's arguments: immediately if the signal is emitted there, otherwise
    // later with copies. fn is never called after the node is destroyed, and may remove the node.
    template <typename SignalType, typename Fn>
    static void listen(engine::Node* node, SignalType& signal, Fn fn) {
        ZvSignalConnectionControllerNode* owner = findOrAdd<ZvSignalConnectionControllerNode>(node);
        if (!owner)
            return;
        auto listener = std::make_shared<Fn>(std::move(fn));
        std::weak_ptr<Fn> weak = listener;
        owner->listeners.push_back(std::move(listener));
        owner->addSignalConnection(signal.connect([weak, owner](const auto&... arguments) {
            auto call = [weak, owner, values = std::make_tuple(arguments...)] {
                if (auto alive = weak.lock()) {
                    const engine::HeldNodes held(owner);
                    std::apply(*alive, values);
                }
            };
            if (engine::isMainThread())
                call();
            else
                engine::onMainThread(std::move(call));
        }));
    }

protected:
    ~ZvSignalConnectionControllerNode() override;

private:
    std::vector<std::shared_ptr<void>> listeners;
    std::vector<ScopedConnection> connections;
};
