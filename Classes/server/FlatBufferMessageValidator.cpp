/*
 * Accepts a client's message only if its type has a form for clients, a room is given where that
 * form needs one, and the form's body check, if it has one, succeeds.
 */
#include "Classes/server/FlatBufferMessageValidator.h"

#include "app_core/http/ServerLog.h"

bool FlatBufferMessageValidator::checkMessageValidityForRoom(const IGameRoom* room, const vadClientToServerMsg& header,
                                                             Bytes body) const {
    const MessageForm* form = findMessageForm(header.type, MessageForm::CLIENT);
    if (!form) {
        ServerLog::log(LOGLEVEL::INFO, "message validation failed: default message");
        return false;
    }
    return (room || !form->needsRoom) && (!form->isValidBody || form->isValidBody(body));
}
