#pragma once

#include <string>
#include <vector>

// Log lines for testers. They are discarded unless the QA interface is enabled.
class DebugLogging {
public:
    static DebugLogging& getInstance();
    void debugLog(const std::string& text, bool showAsToast);
    const std::vector<std::string>& getLines() const { return lines; }

private:
    std::vector<std::string> lines;
};
