#pragma once

#include <functional>

namespace engine {
class Node;
class ScrollView;
} // namespace engine

// Lists are built anew when their data changes, and a tile that goes while a finger holds it takes the tap along.
// True when one is held: the list is then to stay, and `rebuild` comes as soon as the finger has let go. The owner runs
// the wait.
bool mustWaitForFinger(engine::Node* owner, const engine::ScrollView* list, std::function<void()> rebuild);
