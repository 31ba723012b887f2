#pragma once

#include "Classes/server/FlatBufferMessageValidator.h"

// Tournaments need no checks beyond those of the base class.
class SitNGoFlatBufferValidator : public FlatBufferMessageValidator {};
