#include "Classes/cards/VadCardClass.h"

#include "Classes/cards/Cards_generated.h"

std::string VadCardClass::getStringRepresentation() const {
    constexpr std::string_view rankLetters = "23456789TJQKA";
    constexpr std::string_view suitLetters = "cdhs";
    const int rank = getRankFromId(id);
    const int suit = getSuitFromId(id);
    return {rank >= 2 && rank <= 14 ? rankLetters[static_cast<size_t>(rank - 2)] : 'e',
            suit >= 0 && suit <= 3 ? suitLetters[static_cast<size_t>(suit)] : 'e'};
}

int VadCardClass::getInBuff(char* buffer, int) const {
    buffer[0] = static_cast<char>(id & 0xff);
    buffer[1] = static_cast<char>((faceUpPublic ? 1 : 0) | (faceUpOwner ? 2 : 0));
    return 2;
}

int VadCardClass::parseFromBuff(const char* buffer, int) {
    id = static_cast<uint8_t>(buffer[0]);
    faceUpPublic = (buffer[1] & 1) != 0;
    faceUpOwner = (buffer[1] & 2) != 0;
    return 2;
}

flatbuffers::Offset<FBSCard> VadCardClass::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    return CreateFBSCard(builder, id, faceUpPublic, faceUpOwner);
}

void VadCardClass::deserializeFromFlatBuffer(const FBSCard* card) {
    id = card->id();
    faceUpPublic = card->faceUpPublic();
    faceUpOwner = card->faceUpOwner();
}
