#pragma once

#include "engine/nodes/Node.h"

namespace engine {

// Shows its children only where its stencil draws something.
class Clipper : public Node {
public:
    static RefPtr<Clipper> create(const RefPtr<Node>& stencil = nullptr);

    Node* stencil() const { return mask; }
    void setStencil(const RefPtr<Node>& stencil);
    // What is more transparent than this (0 to 1) does not count as drawn. At 1 everything counts.
    float alphaThreshold() const { return threshold; }
    void setAlphaThreshold(float threshold);
    bool inverted() const { return outside; }
    void setInverted(bool inverted);

    void onEnter() override;
    void onExit() override;
    void visit() override;

private:
    RefPtr<Node> mask;
    float threshold = 1;
    bool outside = false;
};

} // namespace engine
