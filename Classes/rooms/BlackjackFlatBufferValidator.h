#pragma once

#include "Classes/server/FlatBufferMessageValidator.h"

// Blackjack needs no checks beyond those of the base class.
class BlackjackFlatBufferValidator : public FlatBufferMessageValidator {};
