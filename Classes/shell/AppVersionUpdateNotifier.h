#pragma once

// Whether this version of the app is too old to play with, or so old that the player should hear of it. The bounds come
// from the configuration. Main thread only.
class AppVersionUpdateNotifier {
public:
    static AppVersionUpdateNotifier& getInstance();

    bool forceUpdateRequired() const;
    bool updatePromptRequired() const;
};
