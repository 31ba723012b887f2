#include "Classes/server/ServerHandShaker.h"

#include "Classes/server/EncryptedSocket.h"
#include "Classes/server/FlatBufferMessageValidator.h"
#include "Classes/server/HandShakeMsg.h"
#include "Classes/server/Handshake.h"
#include "Classes/server/SocketException.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "app_core/http/ServerLog.h"

#include <algorithm>
#include <array>

bool ServerHandShaker::shakeHands() {
    socket->readSeconds = readSeconds;
    bool agreed = false;
    try {
        const std::string ownVersion = handshake::versionLine(1, 1);
        socket->sendExact(ownVersion.data(), static_cast<int>(ownVersion.size()));
        const std::string clientVersion = handshake::readText(*socket, ownVersion.size());
        if (clientVersion == ownVersion)
            agreed = true;
        else if (clientVersion == handshake::versionLine(1, 2))
            agreed = agreeOnKey();
        else
            ServerLog::log(LOGLEVEL::TRACE, "*******Protocol versions are different*********");
    } catch (const SocketException&) {
        ServerLog::log(LOGLEVEL::ERROR, "*******************Caught an Exception handShakeThread*************");
    }
    socket->readSeconds = 0;
    return agreed;
}

bool ServerHandShaker::agreeOnKey() {
    EncryptionContext& context = socket->encryptionContext;
    if (enableEncryption)
        context.init();
    // Ignore the content of the client's first message, since only that of the second one counts.
    if (!handshake::readMessage(*socket, validator))
        return false;
    const auto answer = HandShakeMsg::create(context.getA());
    answer->setEncryptionEnabled(enableEncryption);
    if (!handshake::sendMessage(*socket, *answer))
        return false;
    const auto last = handshake::readMessage(*socket, validator);
    if (!last)
        return false;
    if (enableEncryption) {
        context.setB(last->publicValue);
        context.calculateSecret();
        socket->encryptionEnabled = true;
    }
    return handshake::readText(*socket, handshake::challenge.size()) == handshake::challenge;
}
