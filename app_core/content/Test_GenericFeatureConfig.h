#pragma once

// Lets testers fetch a feature's configuration at any time.
class Test_GenericFeatureConfig {
public:
    static void test();
};
