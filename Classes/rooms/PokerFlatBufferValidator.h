#pragma once

#include "Classes/server/FlatBufferMessageValidator.h"

// Poker adds no checks of its own.
class PokerFlatBufferValidator : public FlatBufferMessageValidator {};
