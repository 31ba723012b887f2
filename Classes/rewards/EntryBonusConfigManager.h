#pragma once

struct EntryBonusSpec;

// What the player gets on each of his first days.
class EntryBonusConfigManager {
public:
    static EntryBonusConfigManager& getInstance();

    void addBonusSpec(const EntryBonusSpec& spec);
};
