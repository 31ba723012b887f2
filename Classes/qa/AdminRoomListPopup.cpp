/*
 * Swaps the plain scroll view from the layout for an AdminRoomListScrollView that wraps it and
 * takes its place under the same parent.
 */
#include "Classes/qa/AdminRoomListPopup.h"

#include "Classes/qa/AdminRoomListScrollView.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/ScrollView.h"

engine::RefPtr<AdminRoomListPopup> AdminRoomListPopup::show() {
    return PopupManager::open(engine::makeAndInit<AdminRoomListPopup>(), -1);
}

void AdminRoomListPopup::extractElementsFromCSB() {
    // The reference keeps the view alive between its removal from the parent and its use in the
    // new list.
    const engine::RefPtr<engine::ScrollView> view(ZvUI::find<engine::ScrollView>(getRootNode(), "scroll_view"));
    if (!view)
        return;
    engine::Node* holder = view->parent();
    view->removeFromParent();
    if (const auto list = AdminRoomListScrollView::create(view))
        holder->addChild(list);
}
