#pragma once

#include <atomic>

namespace engine {

// The base of everything that is shared by counting its holders: nodes, actions, textures, requests.
// Objects are made with make<T>() or a class's create() and held in a RefPtr; nobody calls delete.
class Ref {
public:
    Ref(const Ref&) = delete;
    Ref& operator=(const Ref&) = delete;

    int referenceCount() const noexcept { return holders.load(std::memory_order_relaxed); }

    // For RefPtr. The counter may be changed from any thread.
    void retain() const noexcept { holders.fetch_add(1, std::memory_order_relaxed); }
    void release() const noexcept;

protected:
    Ref() = default;
    virtual ~Ref() = default;

    // Runs once when nobody holds the object any more. Nodes hand their end to the main thread here.
    virtual void destroy() const noexcept { delete this; }

private:
    mutable std::atomic<int> holders{1};
};

} // namespace engine
