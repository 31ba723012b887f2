#pragma once

// Fetches the World Tour's configuration, if the QA interface is enabled. The game never uses it.
class Test_GenericFeatureConfig {
public:
    static void test();
};
