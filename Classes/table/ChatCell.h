#pragma once

#include "engine/widgets/TableView.h"

struct ChatHistoryObject;

// One line of the chat's history. A long message makes its row higher.
class ChatCell : public engine::TableCell {
public:
    static engine::Size sizeFor(const ChatHistoryObject& entry, engine::Size smallest);
    // Lays the cell out anew.
    void init(const ChatHistoryObject& entry, engine::Size smallest);
    using engine::TableCell::init;
};
