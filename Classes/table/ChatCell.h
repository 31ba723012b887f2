#pragma once

#include "engine/widgets/TableView.h"

struct ChatHistoryObject;

// One line of the chat's history.
class ChatCell : public engine::TableCell {
public:
    explicit ChatCell(engine::Size cellSize) { setSize(cellSize); }
    // Lays the cell out anew.
    void init(const ChatHistoryObject& entry);
    using engine::TableCell::init;
};
