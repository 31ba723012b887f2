#include "zvui/unused/ToastTesting.h"

#include "zvui/ToastUtils.h"

namespace zvui {

void ToastTesting::checkDefaultToast(engine::Node* layer) {
    const auto show = [layer](const char* text, float delay, const auto& change) {
        _toastConfig config = ToastUtils::getDefaultToastConfig(text);
        config.delay = delay;
        change(config);
        ToastUtils::addToastToLayer(layer, config);
    };
    show("Checking default toasts", 0, [](_toastConfig&) {});
    show("No movementt toast", 2, [](_toastConfig& toast) { toast.moveBy = {}; });
    show("Down Moving toast", 4, [](_toastConfig& toast) { toast.moveBy = {0, -200}; });
    show("Side Moving Toast", 6, [](_toastConfig& toast) { toast.moveBy = {200, 0}; });
    show("colored with boundary and shadow", 8, [](_toastConfig& toast) {
        toast.textColor = {255, 255, 0, 255};
        toast.outlineSize = 5;
        toast.shadowColor = {255, 0, 0, 255};
        toast.shadowOffset = {0, -10};
        toast.moveBy = {100, 100};
    });
    show("Fitting big test on screen. Fitting big test on screen. This text should not overflow (font size will "
         "decrease).",
         10, [](_toastConfig& toast) {
             toast.showDuration = 10;
             toast.position = {456, 200};
             toast.moveBy = {};
         });
    show("Big Test", 16, [](_toastConfig& toast) {
        toast.fontSize = 60;
        toast.shadowOffset = {10, -10};
        toast.position = {456, 1200};
        toast.moveBy = {};
    });
    show("Getting Big", 18, [](_toastConfig& toast) {
        toast.fontSize = 60;
        toast.position = {456, 1200};
        toast.startScale = 0.1f;
        toast.endScale = 1.1f;
    });
}

} // namespace zvui
