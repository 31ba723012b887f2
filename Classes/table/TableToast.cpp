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
    const auto hideBelowPopups = [toasts, toast](float) {
        const bool wasHidden = !toast->visible();
        toast->setVisible(!PopupManager::getInstance()->isScreenDimmed());
        // A message that began below a popup has left the one at the upper edge alone so far.
        if (wasHidden && toast->opacity() > 0)
            toasts->clearStripBehind(*toast);
    };
    hideBelowPopups(0);
    toast->every(0, "below_popups", hideBelowPopups);
    return toast;
}

bool isTableToast(const engine::Node& toast) {
    return toast.name() == toastName;
}
