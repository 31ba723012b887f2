#pragma once

#include "Classes/cards/FlatBuffers.h"
#include "engine/core/Json.h"

#include <cstdint>

class VADHandClass;
struct FBSUsersRoomStats;

// Statistics of one participant since they joined a room.
class UsersRoomStats {
public:
    UsersRoomStats(int64_t participantSid, int64_t participantUserId, bool bot, int64_t room)
        : sid(participantSid), userId(participantUserId), isBot(bot), roomId(room) {}

    void onRoundOver() { ++roundsPlayed; }
    // Adds the participant's result of a round. Call it after the payout. The score hand contains the participant's
    // result, and their own hand what they bet.
    void onMoneyWon(const VADHandClass& scoreHand, const VADHandClass& playerHand);

    void getJsonObject(rapidjson::Value& object, rapidjson::Document::AllocatorType& allocator) const;
    flatbuffers::Offset<FBSUsersRoomStats> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    // Writes the statistics to the builder and finishes it. It then contains a complete message body.
    void serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) const;
    void deserializeFromFlatBuffer(const FBSUsersRoomStats& table);

    // For a bot both ids are its bot id.
    int64_t sid;
    int64_t userId;
    bool isBot;
    int64_t roomId;
    int64_t roundsPlayed = 0;
    int64_t wins = 0;
    int64_t moneyWon = 0;
    int64_t biggestWin = 0;
    int64_t bestHandScore = 0;
    // The place in a tournament, or 20 until it's final.
    int32_t rank = 20;
    bool isRankReported = false;
};
