#pragma once

// Lets QA fetch a feature's configuration at will.
class Test_GenericFeatureConfig {
public:
    static void test();
};
