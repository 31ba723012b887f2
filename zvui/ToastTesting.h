#pragma once

namespace engine {
class Node;
}

namespace zvui {

// Eight toasts one after the other, for looking at.
class ToastTesting {
public:
    static void checkDefaultToast(engine::Node* layer);
};

} // namespace zvui
