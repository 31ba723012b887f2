#pragma once

#include "Classes/server/FlatBufferMessageValidator.h"

// Blackjack adds no checks of its own.
class BlackjackFlatBufferValidator : public FlatBufferMessageValidator {};
