#include "Classes/store/LocalInAppItemDefinitions.h"

// The table is missing: the catalogue stays empty.

void LocalInAppItemDefinitions::initializeInAppItems() {}
