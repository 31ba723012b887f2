#pragma once

// Counts what the player does towards his quests. Main thread only.
class QuestTaskSignalHandler {
public:
    static QuestTaskSignalHandler& getInstance();
};
