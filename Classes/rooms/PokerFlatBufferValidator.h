#pragma once

#include "Classes/server/FlatBufferMessageValidator.h"

// Poker needs no checks beyond those of the base class.
class PokerFlatBufferValidator : public FlatBufferMessageValidator {};
