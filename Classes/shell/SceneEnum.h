#pragma once

// Moved. For branches that still look here; goes with the last of them.
#include "app_core/ui_core/SceneEnum.h"
