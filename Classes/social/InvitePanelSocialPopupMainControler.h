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

// Controller for the panel of the friends popup where players see their own code, search for others by code, and invite
// friends. Add it to the panel's node, which it hides at first.
class InvitePanelSocialPopupMainControler : public engine::Node {
public:
    static engine::RefPtr<InvitePanelSocialPopupMainControler> create();

    void setParent(engine::Node* parent) override;
    // `event` is a TextField::EEvent.
    void onTextFieldEvent(engine::Widget* sender, int event);

    // The node that moves up when the keyboard opens.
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
    // Sends the search. Retries while searches are rate-limited.
    void sendSearch();
    void onDataChange(const RestAPIDataState& state);
    // What the panel shows: nothing while searching, instructions, the player found, or an error.
    enum class EResult : int32_t { SEARCHING, HINT, FOUND, ERROR };
    void show(EResult result);

    UserSearchedByHashIDTile* searchResultTile = nullptr;
    std::string searchedCode;
    ScopedConnection dataChangeConnection;
    ScopedConnection requestConnection;
    Lifeline lifeline;
};
