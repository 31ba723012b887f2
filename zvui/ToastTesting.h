#pragma once

namespace engine {
class Node;
}

namespace zvui {

// Eight toasts, shown one after the other to check them by eye.
class ToastTesting {
public:
    static void checkDefaultToast(engine::Node* layer);
};

} // namespace zvui
