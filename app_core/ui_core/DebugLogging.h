#pragma once

#include <string>
#include <vector>

// Lines for testers. Nothing is kept unless the testers' interface is on.
class DebugLogging {
public:
    static DebugLogging& getInstance();
    void debugLog(const std::string& text, bool showAsToast);
    const std::vector<std::string>& getLines() const { return lines; }

private:
    std::vector<std::string> lines;
};
