#pragma once

// Fills the catalogue with what this edition sells, before the server has a say.
class LocalInAppItemDefinitions {
public:
    static void initializeInAppItems();
};
