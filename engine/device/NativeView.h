#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

// A view that the phone's system draws over the game. The desktop shows a plain box instead and records the calls.
class NativeView : public Widget {
public:
    bool init() override;
    void setSize(Size size) override;

    // The recorded calls, each as "name" or "name argument".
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
