#pragma once

// Place for collectables that are defined without a catalogue file. There are none.
class LocalCollectableDefinitions {
public:
    static void intializeAllCollectables() {}
    static void initializeSitNGoCollectables() {}
    static void initializeChaadarCollectables() {}
    static void initializeLinearCollectables() {}
};
