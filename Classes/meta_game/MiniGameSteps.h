#pragma once

#include <functional>
#include <string>

namespace engine {
class Node;
}

// First steps that a player taps through: three pages, which are the visual states 1 to 3 of their scene file. Its
// "fue_button" turns them.
namespace MiniGameSteps {

void begin(engine::Node* steps, const std::string& sceneFile, const std::function<void()>& afterLast);

} // namespace MiniGameSteps
