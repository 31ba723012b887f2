#pragma once

#include "engine/core/Ref.h"

#include <cstddef>
#include <type_traits>
#include <utility>

namespace engine {

// Holds one reference to a Ref. A named RefPtr turns into a plain pointer by itself; a temporary one does not, since
// the object might be gone on the next line.
template <typename T>
class RefPtr {
public:
    RefPtr() noexcept = default;
    RefPtr(std::nullptr_t) noexcept {}
    RefPtr(T* object) noexcept : pointer(object) { hold(); }
    RefPtr(const RefPtr& other) noexcept : pointer(other.pointer) { hold(); }
    RefPtr(RefPtr&& other) noexcept : pointer(std::exchange(other.pointer, nullptr)) {}
    template <typename U>
    requires std::is_convertible_v<U*, T*> RefPtr(const RefPtr<U>& other)
    noexcept : pointer(other.get()) { hold(); }
    template <typename U>
    requires std::is_convertible_v<U*, T*> RefPtr(RefPtr<U>&& other)
    noexcept : pointer(other.detach()) {}
    ~RefPtr() { reset(); }

    RefPtr& operator=(RefPtr other) noexcept {
        std::swap(pointer, other.pointer);
        return *this;
    }

    // Takes over a reference that the caller owns already.
    static RefPtr adopt(T* object) noexcept {
        RefPtr result;
        result.pointer = object;
        return result;
    }
    // Hands the reference over to the caller.
    T* detach() noexcept { return std::exchange(pointer, nullptr); }
    void reset() noexcept {
        if (T* old = std::exchange(pointer, nullptr))
            old->release();
    }

    T* get() const noexcept { return pointer; }
    T* operator->() const noexcept { return pointer; }
    T& operator*() const noexcept { return *pointer; }
    explicit operator bool() const noexcept { return pointer != nullptr; }
    operator T*() const& noexcept { return pointer; }
    operator T*() const&& = delete;

    template <typename U>
    bool operator==(const RefPtr<U>& other) const noexcept {
        return pointer == other.get();
    }
    template <typename U>
    bool operator==(U* other) const noexcept {
        return pointer == other;
    }
    bool operator==(std::nullptr_t) const noexcept { return pointer == nullptr; }

private:
    void hold() noexcept {
        if (pointer)
            pointer->retain();
    }

    T* pointer = nullptr;
};

// Constructs an object and hands over its first reference.
template <typename T, typename... Args>
RefPtr<T> make(Args&&... args) {
    return RefPtr<T>::adopt(new T(std::forward<Args>(args)...));
}

// make, then init; null when init returns false. Most create functions are this one line.
template <typename T, typename... Args>
RefPtr<T> makeAndInit(Args&&... args) {
    RefPtr<T> object = make<T>();
    if (!object->init(std::forward<Args>(args)...))
        return nullptr;
    return object;
}

// The object as another kind, or null.
template <typename T, typename U>
T* as(U* object) {
    return dynamic_cast<T*>(object);
}
template <typename T, typename U>
RefPtr<T> as(const RefPtr<U>& object) {
    return RefPtr<T>(dynamic_cast<T*>(object.get()));
}

} // namespace engine
