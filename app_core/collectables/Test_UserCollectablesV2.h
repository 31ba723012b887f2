#pragma once

#include "app_core/collectables/UserCollectableManagerV2.h"

// For developers.
class Test_UserCollectablesV2 {
public:
    // One more Sit-and-Go trophy.
    static void test1() { UserCollectableManagerV2::getInstance().addMyUserCollectable(1001, true, false); }
};
