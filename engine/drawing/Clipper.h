#pragma once

#include "engine/nodes/Node.h"

namespace engine {

// Shows its children only where its stencil draws something.
class Clipper : public Node {
public:
    static RefPtr<Clipper> create(const RefPtr<Node>& stencil = nullptr);

    Node* stencil() const { return mask; }
    void setStencil(const RefPtr<Node>& stencil);
    // Pixels of the stencil count only if their alpha (0 to 1) is above this. The default of 1 turns the test off, so
    // that transparent pixels count too.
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
