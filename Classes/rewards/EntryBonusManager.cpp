#include "Classes/rewards/EntryBonusManager.h"

#include "app_core/events/SignalManager.h"

EntryBonusManager& EntryBonusManager::getInstance() {
    static EntryBonusManager instance;
    return instance;
}

EntryBonusManager::EntryBonusManager()
    : userCreated(SignalManager::onUserCreateOnServer.connect(
          [this](int64_t, int64_t, bool existingUser) { onUserCreationFromServer(existingUser); })) {}

void EntryBonusManager::onUserCreationFromServer(bool existingUser) {
    if (entryBonusState == -1)
        entryBonusState = existingUser ? 0 : 1;
}

bool EntryBonusManager::shouldGiveEntryBonus() const {
    return entryBonusState == 1;
}

void EntryBonusManager::onEntryBonusGiven() {
    entryBonusState = 0;
}
