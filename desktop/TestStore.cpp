#include "desktop/TestStore.h"

#include "desktop/PhonePopup.h"
#include "engine/core/Core.h"

namespace desktop {

void TestStore::offer(const std::string& product, std::function<void(bool bought)> onEnd) {
    engine::onMainThread([product, onEnd = std::move(onEnd)] {
        PhonePopup::ask("TEST STORE", product + "\n\nNothing is charged", {"Cancel", "Buy"},
                        [onEnd](const std::string& button) { onEnd(button == "Buy"); });
    });
}

} // namespace desktop
