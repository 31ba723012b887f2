#pragma once

#include <array>
#include <cstddef>

namespace ZvDS {

// Keeps the newest values, up to its capacity.
template <typename T, size_t Capacity, typename Count = size_t>
class CircularBuffer {
public:
    void addFront(const T& value) {
        head = (head + Capacity - 1) % Capacity;
        slots[head] = value;
        if (count < Capacity)
            ++count;
    }

    Count size() const { return count; }
    // Index 0 is the newest value.
    const T& operator[](size_t i) const { return slots[(head + i) % Capacity]; }

private:
    std::array<T, Capacity> slots{};
    size_t head = 0;
    Count count = 0;
};

} // namespace ZvDS
