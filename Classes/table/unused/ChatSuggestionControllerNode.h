#pragma once

#include "Classes/table/unused/ChatSuggestionsDataManager.h"
#include "app_core/events/Signal.h"
#include "engine/widgets/Button.h"

#include <array>

// Controls the panel with chat suggestions at the right edge of the screen. Add it to the panel's root node. The game
// never uses it.
class ChatSuggestionControllerNode : public engine::Node {
public:
    enum class EPanelState : int32_t { HIGHLIGHTING = 1, CLOSED = 2, OPENING = 3, OPEN = 4, CLOSING = 5 };
    using EChatScenario = ChatSuggestionItem::EChatScenario;

    static engine::RefPtr<ChatSuggestionControllerNode> create();

    void setParent(engine::Node* parent) override;

    // Shows new suggestions, unless the panel is open or moving. For replies, `suggestionId` is the message to answer.
    // Otherwise it's -1.
    void updateUIOnScenarioTrigger(EChatScenario scenario, int64_t suggestionId);
    void openPanel(bool instant);
    void closePanel(bool instant);
    void doHighLight();
    EPanelState getPanelState() const { return state; }

private:
    void initSignalConnections();
    void checkAndOpenSuggestionPanelOnScenario(EChatScenario scenario);
    void fillButton(size_t index);
    void click(engine::Widget* sender, engine::ETouchPhase phase);
    void onSuggestedChatClick(engine::Widget* sender);
    bool isResting() const { return state == EPanelState::HIGHLIGHTING || state == EPanelState::CLOSED; }
    void setState(EPanelState next);
    void slideTo(float x, bool instant, EPanelState moving, EPanelState there);

    std::array<engine::Button*, 4> buttons{};
    engine::Button* openCloseButton = nullptr;
    EPanelState state = EPanelState::CLOSED;
    ChatSuggestionsDataManager::Items items;
    std::vector<ScopedConnection> connections;
};
