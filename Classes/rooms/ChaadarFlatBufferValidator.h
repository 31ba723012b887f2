#pragma once

#include "Classes/server/FlatBufferMessageValidator.h"

// Accepts the moves of Chaadar, in addition to the messages that the base class accepts.
class ChaadarFlatBufferValidator : public FlatBufferMessageValidator {
public:
    bool checkMessageValidityForRoom(const IGameRoom* room, const vadClientToServerMsg& header,
                                     Bytes body) const override;
};
