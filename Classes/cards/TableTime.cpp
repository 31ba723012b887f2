#include "Classes/cards/TableTime.h"

#include "engine/core/Core.h"

int64_t tableMillis() {
    const engine::Clock& clock = engine::clock();
    static const int64_t start = clock.wallMicros() - clock.awakeMicros();
    return (start + clock.awakeMicros()) / 1000;
}
