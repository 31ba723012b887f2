#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

// What the phone draws over the game. On the desktop there is nothing of the kind: a plain box stands in its place and
// the calls are recorded.
class NativeView : public Widget {
public:
    bool init() override;
    void setSize(Size size) override;

    // Each as "name" or "name argument".
    const std::vector<std::string>& calls() const { return record; }

protected:
    void note(const std::string& call) { record.push_back(call); }
    void note(const std::string& call, const std::string& argument) { note(call + " " + argument); }
    void note(const std::string& call, bool on) { note(call, std::string(on ? "true" : "false")); }

private:
    RefPtr<Node> box;
    std::vector<std::string> record;
};

} // namespace engine
