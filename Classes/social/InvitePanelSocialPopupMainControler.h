#pragma once

#include "app_core/events/Signal.h"
#include "app_core/ui_core/Lifeline.h"
#include "engine/nodes/Node.h"

#include <string>

class RestAPIDataState;
class UserSearchedByHashIDTile;
namespace engine {
class Widget;
} // namespace engine

// Fills the panel of the friends popup where the player reads his own code, finds others by theirs, and invites new
// ones: add it to the panel's node, which it hides.
class InvitePanelSocialPopupMainControler : public engine::Node {
public:
    static engine::RefPtr<InvitePanelSocialPopupMainControler> create();

    void setParent(engine::Node* parent) override;
    // The event is a TextField::EEvent.
    void onTextFieldEvent(engine::Widget* sender, int event);

    // What rises above the keyboard.
    engine::Node* popupNode = nullptr;

    InvitePanelSocialPopupMainControler();

protected:
    ~InvitePanelSocialPopupMainControler() override;

private:
    void build();
    void showOwnCode();
    void addSearchField();
    void addResultTile();
    void search(const std::string& text);
    // At once, or as soon as it may.
    void sendSearch();
    void onDataChange(const RestAPIDataState& state);
    // One of the three: the player found, how to search, or that nobody was found. None of them while it searches.
    enum class EResult : int32_t { SEARCHING, HINT, FOUND, ERROR };
    void show(EResult result);

    UserSearchedByHashIDTile* searchResultTile = nullptr;
    std::string searchedCode;
    ScopedConnection dataChangeConnection;
    ScopedConnection requestConnection;
    Lifeline lifeline;
};
