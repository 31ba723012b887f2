#pragma once

#include "engine/widgets/TableView.h"

struct ChatHistoryObject;

// A row of the chat history. Long messages make it higher.
class ChatCell : public engine::TableCell {
public:
    static engine::Size sizeFor(const ChatHistoryObject& entry, engine::Size smallest);
    // Replaces the content of the cell, which may be a reused one.
    void init(const ChatHistoryObject& entry, engine::Size smallest);
    using engine::TableCell::init;
};
