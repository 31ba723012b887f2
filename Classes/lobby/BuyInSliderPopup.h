#pragma once

// Moved. For branches that still look here; goes with the last of them.
#include "Classes/table/BuyInSliderPopup.h"
