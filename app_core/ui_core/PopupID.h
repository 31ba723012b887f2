#pragma once

#include <cstdint>

// Names a popup to analytics and to listeners. -1 = none. PopupIDConverter knows the names.
using PopupID = int32_t;
