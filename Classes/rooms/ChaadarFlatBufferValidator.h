#pragma once

#include "Classes/server/FlatBufferMessageValidator.h"

// Lets the moves of Chaadar through as well.
class ChaadarFlatBufferValidator : public FlatBufferMessageValidator {
public:
    bool checkMessageValidityForRoom(const IGameRoom* room, const vadClientToServerMsg& header,
                                     Bytes body) const override;
};
