#pragma once

#include "Classes/cards/FlatBuffers.h"

#include <cstdint>
#include <string>

struct FBSCard;

// A playing card in any game: which card it is, and who may see its face.
// Ids 1 to 52 are the deck, thirteen for each suit, ace first. Other ids are jokers, stand-ins for hidden cards, or
// invalid ids from a peer.
class VadCardClass {
public:
    explicit VadCardClass(int cardId) : id(static_cast<int16_t>(cardId)) {}

    void setFaceUpPublic(bool faceUp) { faceUpPublic = faceUp; }
    bool getFaceUpPublic() const { return faceUpPublic; }
    void setFaceUpOwner(bool faceUp) { faceUpOwner = faceUp; }
    bool getFaceUpOwner() const { return faceUpOwner; }

    // Returns the id that is sent instead of the card's own id if the receiver may not see the card. It depends only on
    // where the card lies, so it reveals nothing about the card. Each hidden card needs a different id, because a table
    // shows one picture for each id. Jokers have higher ids than all stand-ins.
    static constexpr int getStandIn(int seat, int place) { return firstStandIn + standInsPerSeat * seat + place; }
    static constexpr bool isStandIn(int cardId) { return cardId >= firstStandIn && cardId < endOfStandIns; }

    // Returns the rank from 2 to 14. The ace is 14.
    static constexpr int getRankFromId(int cardId) {
        const int rank = cardId % 13;
        return rank == 0 ? 13 : rank == 1 ? 14 : rank;
    }
    // Returns the rank from 1 to 13. The ace is 1.
    static constexpr int getRankA1FromId(int cardId) { return cardId % 13 == 0 ? 13 : cardId % 13; }
    // Returns the value of the card from 1 to 10. Face cards count 10, an ace 1.
    static constexpr int getRank10FromId(int cardId) {
        const int rank = cardId % 13;
        return rank >= 1 && rank <= 9 ? rank : 10;
    }
    // Returns the block of thirteen ids to which the card belongs. Blocks 0 to 3 are the suits.
    static constexpr int getSuitFromId(int cardId) { return (cardId - 1) / 13; }

    // Returns two characters, such as "Tc" or "As", with "e" for an invalid rank or suit. Don't use it for the file
    // names of the card pictures, which have other letters for the suits.
    std::string getStringRepresentation() const;

    // Write and read the card as two bytes: the lowest 8 bits of the id, then who may see the face.
    int getInBuff(char* buffer, int length) const;
    int parseFromBuff(const char* buffer, int length);

    flatbuffers::Offset<FBSCard> serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const;
    void deserializeFromFlatBuffer(const FBSCard* card);

    static constexpr int firstStandIn = 100;
    static constexpr int standInsPerSeat = 4;
    static constexpr int endOfStandIns = 1000;

    bool faceUpPublic = false;
    bool faceUpOwner = true;
    int16_t id;
};
