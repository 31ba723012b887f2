#pragma once

#include <atomic>

namespace engine {

// Base class of reference-counted objects: nodes, actions, textures, requests. Create them with make<T>() or their
// class's create(), and keep them in a RefPtr. Never delete them.
class Ref {
public:
    Ref(const Ref&) = delete;
    Ref& operator=(const Ref&) = delete;

    int referenceCount() const noexcept { return holders.load(std::memory_order_relaxed); }

    // Add or release a reference to the object. Called by RefPtr. Thread-safe.
    void retain() const noexcept { holders.fetch_add(1, std::memory_order_relaxed); }
    void release() const noexcept;

protected:
    Ref() = default;
    virtual ~Ref() = default;

    // Destroys the object. Called once, when the last reference is released. Nodes override it to be destroyed on the
    // main thread.
    virtual void destroy() const noexcept { delete this; }

private:
    mutable std::atomic<int> holders{1};
};

} // namespace engine
