#pragma once

#include <functional>
#include <string>

namespace engine {
class Node;
}

// A tutorial of three pages, which are the visual states 1 to 3 of its scene file. Its "fue_button" turns the page.
namespace MiniGameSteps {

void begin(engine::Node* steps, const std::string& sceneFile, const std::function<void()>& afterLast);

} // namespace MiniGameSteps
