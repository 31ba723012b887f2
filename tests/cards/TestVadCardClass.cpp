/*
 * Checks what a card derives from its id, and that it can be written and read back in two formats.
 * The two-byte form keeps only the low byte of the id, while the FlatBuffers form also carries
 * larger ids such as 7003.
 */
#include "Classes/cards/Cards_generated.h"
#include "Classes/cards/VadCardClass.h"

#include <gtest/gtest.h>

TEST(VadCardClass, ReturnsRanksAndText) {
    struct {
        int id;
        // Matches id % 13, with 0 turned into 13 and 1 into 14: 22 gives 9 and 40 gives 14. The
        // remainder keeps the sign, so -32768 gives -8.
        int rank;
        int aceLow;
        int counting;
        const char* text;
    } const cases[] = {
        {1, 14, 1, 1, "Ac"},    {9, 9, 9, 9, "9c"},         {10, 10, 10, 10, "Tc"}, {12, 12, 12, 10, "Qc"},
        {13, 13, 13, 10, "Kc"}, {14, 14, 1, 1, "Ad"},       {22, 9, 9, 9, "9d"},    {27, 14, 1, 1, "Ah"},
        {40, 14, 1, 1, "As"},   {52, 13, 13, 10, "Ks"},     {53, 14, 1, 1, "Ae"},   {0, 13, 13, 10, "Kc"},
        {-5, -5, -5, 10, "ec"}, {-32768, -8, -8, 10, "ee"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.id);
        EXPECT_EQ(VadCardClass::getRankFromId(c.id), c.rank);
        EXPECT_EQ(VadCardClass::getRankA1FromId(c.id), c.aceLow);
        EXPECT_EQ(VadCardClass::getRank10FromId(c.id), c.counting);
        EXPECT_EQ(VadCardClass(c.id).getStringRepresentation(), c.text);
    }
}

TEST(VadCardClass, IsStoredInTwoBytes) {
    VadCardClass card(52);
    EXPECT_TRUE(card.faceUpOwner);
    card.setFaceUpPublic(true);
    card.setFaceUpOwner(false);
    char bytes[2];
    EXPECT_EQ(card.getInBuff(bytes, 2), 2);
    // The first byte is the id, 52 or 0x34. The second holds the flags: 1 means public but not
    // owner.
    EXPECT_EQ(std::string(bytes, 2), "\x34\x01");

    VadCardClass read(1);
    EXPECT_EQ(read.parseFromBuff("\x34\xff", 2), 2);
    EXPECT_EQ(read.id, 52);
    EXPECT_TRUE(read.faceUpPublic && read.faceUpOwner);

    // 300 is 0x12c, of which only 0x2c, or 44, is kept.
    VadCardClass(300).getInBuff(bytes, 2);
    read.parseFromBuff(bytes, 2);
    EXPECT_EQ(read.id, 44);
}

TEST(VadCardClass, IsReadAsItWasSent) {
    // First send a card with no default values. Then send one with only default values, which aren't written to the
    // message: the card 0, which only its owner sees.
    for (const bool turned : {true, false}) {
        VadCardClass card(turned ? 7003 : 0);
        card.faceUpPublic = turned;
        card.faceUpOwner = !turned;
        flatbuffers::FlatBufferBuilder builder;
        builder.Finish(card.serializeToFlatBuffer(builder));

        const auto* table = flatbuffers::GetRoot<FBSCard>(builder.GetBufferPointer());
        // faceUpOwner is true by default, so it is stored only when it is false.
        EXPECT_EQ(reinterpret_cast<const flatbuffers::Table*>(table)->CheckField(FBSCard::VT_FACEUPOWNER), turned);
        // Starts with another id, so that an id missing from the message must still replace it
        // with 0.
        VadCardClass read(5);
        read.deserializeFromFlatBuffer(table);
        EXPECT_EQ(read.id, card.id);
        EXPECT_EQ(read.faceUpPublic, turned);
        EXPECT_EQ(read.faceUpOwner, !turned);
    }
}
