#include "Classes/table/TableToast.h"

#include "Classes/ui/popups/ToastLayer.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"

namespace {

constexpr const char* toastName = "table_toast";

} // namespace

engine::Node* showTableToast(const std::string& text, float duration, float delay, EToastStyle style, bool standalone,
                             const std::vector<uint16_t>& cardIds, engine::Vec2 position, EToastAnimType animType) {
    auto* toasts = dynamic_cast<ToastLayer*>(BaseSceneManager::getInst()->getToastLayer());
    engine::Node* toast =
        toasts ? toasts->showToastMessage(text, duration, delay, style, standalone, cardIds, position, animType)
               : nullptr;
    if (!toast)
        return nullptr;
    toast->setName(toastName);
    const auto hideBelowPopups = [toast](float) { toast->setVisible(!PopupManager::getInstance()->isScreenDimmed()); };
    hideBelowPopups(0);
    toast->every(0, "below_popups", hideBelowPopups);
    return toast;
}

bool isTableToast(const engine::Node& toast) {
    return toast.name() == toastName;
}
