#pragma once

#include "Classes/server/FlatBufferMessageValidator.h"

// Tournaments add no checks of their own.
class SitNGoFlatBufferValidator : public FlatBufferMessageValidator {};
