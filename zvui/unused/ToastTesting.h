#pragma once

namespace engine {
class Node;
}

namespace zvui {

// Eight toasts, shown one after the other to check them by eye. The game never uses it.
class ToastTesting {
public:
    static void checkDefaultToast(engine::Node* layer);
};

} // namespace zvui
