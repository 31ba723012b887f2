#pragma once

// Where collectables could be defined without a catalogue file. None are.
class LocalCollectableDefinitions {
public:
    static void intializeAllCollectables() {}
    static void initializeSitNGoCollectables() {}
    static void initializeChaadarCollectables() {}
    static void initializeLinearCollectables() {}
};
