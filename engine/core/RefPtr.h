#pragma once

#include "engine/core/Ref.h"

#include <cstddef>
#include <type_traits>
#include <utility>

namespace engine {

// Smart pointer that holds a reference to a Ref. It converts to a plain pointer automatically, except if it's a
// temporary: the object could be destroyed by the next line.
template <typename T>
class RefPtr {
public:
    RefPtr() noexcept = default;
    RefPtr(std::nullptr_t) noexcept {}
    RefPtr(T* object) noexcept : pointer(object) { hold(); }
    RefPtr(const RefPtr& other) noexcept : pointer(other.pointer) { hold(); }
    RefPtr(RefPtr&& other) noexcept : pointer(std::exchange(other.pointer, nullptr)) {}
    template <typename U>
        requires std::is_convertible_v<U*, T*>
    RefPtr(const RefPtr<U>& other) noexcept : pointer(other.get()) {
        hold();
    }
    template <typename U>
        requires std::is_convertible_v<U*, T*>
    RefPtr(RefPtr<U>&& other) noexcept : pointer(other.detach()) {}
    ~RefPtr() { reset(); }

    RefPtr& operator=(RefPtr other) noexcept {
        std::swap(pointer, other.pointer);
        return *this;
    }

    // Takes over a reference that the caller already owns.
    static RefPtr adopt(T* object) noexcept {
        RefPtr result;
        result.pointer = object;
        return result;
    }
    // Passes the reference to the caller, who must release it.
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

// Constructs an object and returns the first reference to it.
template <typename T, typename... Args>
RefPtr<T> make(Args&&... args) {
    return RefPtr<T>::adopt(new T(std::forward<Args>(args)...));
}

// Constructs and initialises an object. Returns null if init() returns false. Most create() functions only call this.
template <typename T, typename... Args>
RefPtr<T> makeAndInit(Args&&... args) {
    RefPtr<T> object = make<T>();
    if (!object->init(std::forward<Args>(args)...))
        return nullptr;
    return object;
}

// Casts the object to T. Returns null if it's of another type.
template <typename T, typename U>
T* as(U* object) {
    return dynamic_cast<T*>(object);
}
template <typename T, typename U>
RefPtr<T> as(const RefPtr<U>& object) {
    return RefPtr<T>(dynamic_cast<T*>(object.get()));
}

} // namespace engine
