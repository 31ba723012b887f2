#include "Classes/qa/AdminEnablingTrick.h"

// The console is missing: nothing unlocks it.

AdminEnablingTrick& AdminEnablingTrick::inst() {
    static AdminEnablingTrick instance;
    return instance;
}

void AdminEnablingTrick::onClickingInterface(int) {}
