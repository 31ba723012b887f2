#pragma once

// Lets testers fetch a feature's configuration at any time. The game never uses it.
class Test_GenericFeatureConfig {
public:
    static void test();
};
