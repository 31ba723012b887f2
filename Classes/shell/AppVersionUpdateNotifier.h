#pragma once

// Checks whether the player must update the app before playing, or should be asked to. The oldest accepted versions
// come from the configuration. Main thread only.
class AppVersionUpdateNotifier {
public:
    static AppVersionUpdateNotifier& getInstance();

    bool forceUpdateRequired() const;
    bool updatePromptRequired() const;
};
