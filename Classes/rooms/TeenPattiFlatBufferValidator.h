#pragma once

#include "Classes/server/FlatBufferMessageValidator.h"

// Teen Patti adds no checks of its own.
class TeenPattiFlatBufferValidator : public FlatBufferMessageValidator {};
