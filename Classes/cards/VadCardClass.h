#pragma once

#include "Classes/cards/FlatBuffers.h"

#include <cstdint>
#include <string>

struct FBSCard;

// One playing card of every game: which card it is, and who may see its face.
// Ids 1 to 52 are the deck, thirteen to a suit, ace first. Other ids are jokers, stand-ins, or nonsense from a peer.
class VadCardClass {
public:
    explicit VadCardClass(int cardId) : id(static_cast<int16_t>(cardId)) {}

    void setFaceUpPublic(bool faceUp) { faceUpPublic = faceUp; }
    bool getFaceUpPublic() const { return faceUpPublic; }
    void setFaceUpOwner(bool faceUp) { faceUpOwner = faceUp; }
    bool getFaceUpOwner() const { return faceUpOwner; }

    // Who may not see a card gets this id in the place of its own: it names only where the card lies. A table moves one
    // picture for each id, so no two closed cards may share one. Jokers have higher ids.
    static constexpr int getStandIn(int seat, int place) { return firstStandIn + standInsPerSeat * seat + place; }
    static constexpr bool isStandIn(int cardId) { return cardId >= firstStandIn && cardId < endOfStandIns; }

    // 2 to 14, ace high.
    static constexpr int getRankFromId(int cardId) {
        const int rank = cardId % 13;
        return rank == 0 ? 13 : rank == 1 ? 14 : rank;
    }
    // 1 to 13, ace low.
    static constexpr int getRankA1FromId(int cardId) { return cardId % 13 == 0 ? 13 : cardId % 13; }
    // What the card counts for: 1 to 10, faces 10, ace 1.
    static constexpr int getRank10FromId(int cardId) {
        const int rank = cardId % 13;
        return rank >= 1 && rank <= 9 ? rank : 10;
    }
    // Which block of thirteen ids the card lies in: 0 to 3 are the suits.
    static constexpr int getSuitFromId(int cardId) { return (cardId - 1) / 13; }

    // Two characters, such as "Tc" or "As"; "e" stands for a rank or suit that no card has.
    // The suit letters of the card pictures are others: never derive one from the other.
    std::string getStringRepresentation() const;

    // Two bytes: the low half of the id, then the flags.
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
