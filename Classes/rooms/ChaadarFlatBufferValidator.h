#pragma once

#include "Classes/server/FlatBufferMessageValidator.h"

// Also accepts the moves of Chaadar.
class ChaadarFlatBufferValidator : public FlatBufferMessageValidator {
public:
    bool checkMessageValidityForRoom(const IGameRoom* room, const vadClientToServerMsg& header,
                                     Bytes body) const override;
};
