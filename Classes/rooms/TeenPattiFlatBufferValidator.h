#pragma once

#include "Classes/server/FlatBufferMessageValidator.h"

// Teen Patti needs no checks beyond those of the base class.
class TeenPattiFlatBufferValidator : public FlatBufferMessageValidator {};
