#pragma once

#include "app_core/collectables/UserCollectableManagerV2.h"

// A place for developers to try things out.
class Test_UserCollectablesV2 {
public:
    // Gives the player one more Sit-and-Go trophy.
    static void test1() { UserCollectableManagerV2::getInstance().addMyUserCollectable(1001, true, false); }
};
