/*
 * Checks the binary form of the messages that clients and servers exchange. The helpers write
 * FlatBuffers tables by field number alone, without the generated builders, and the first test
 * reads them back through the generated accessors or ClientInfo. A filled table shows that a field
 * has kept its number and type, and an empty one shows its default. The second test gives bodies
 * made by the same helpers to FlatBufferMessageValidator, with and without a room, and then cuts
 * or damages them. If a schema change breaks an expectation here, it also breaks peers that still
 * use the old schema.
 */
#include "Classes/cards/Cards_generated.h"
#include "Classes/cards/ChaadarGameState_generated.h"
#include "Classes/cards/TeenPattiGameState_generated.h"
#include "Classes/server/schemas/BlackJackGameState_generated.h"
#include "tests/server/ServerRig.h"

using Messages = ServerTest;

namespace {

using Builder = flatbuffers::FlatBufferBuilder;
using Field = std::function<void(Builder& builder, flatbuffers::voffset_t slot)>;

// Writes a FlatBuffers table by its field numbers, as a peer with its own schema does.
std::vector<uint8_t> rawTable(const std::vector<std::pair<int, Field>>& fields) {
    Builder builder;
    const auto start = builder.StartTable();
    // A vtable starts with two 16-bit entries, its own size and the table's size. So the entry of
    // field 0 is at byte 4, and that of field 3 at 4 + 2 * 3 = 10.
    for (const auto& [number, add] : fields)
        add(builder, static_cast<flatbuffers::voffset_t>(4 + 2 * number));
    builder.Finish(flatbuffers::Offset<flatbuffers::Table>(builder.EndTable(start)));
    const Bytes body = finishedBody(builder);
    // The result is a copy, because the builder and its memory are gone when this function
    // returns.
    return {body.begin(), body.end()};
}

template <typename T>
Field scalar(T value) {
    // The value is captured by copy, since the function runs later, in rawTable, when scalar has
    // already returned.
    return [value](Builder& builder, flatbuffers::voffset_t slot) {
        // AddElement leaves out a value that equals the given default, here T(), unless defaults
        // are forced. With this, a listed field is present in the table even if it is 0 or false.
        builder.ForceDefaults(true);
        builder.AddElement<T>(slot, value, T());
    };
}

// Returns a FlatBuffers table with fields of the types `T`. Their values are 1, 2, 3 and so on, so that a test notices
// if two fields are swapped.
template <typename... T>
std::vector<uint8_t> counted() {
    // The fold below runs from left to right, so the size of the list is the number of the next
    // field. For example, counted<int16_t, int16_t, int64_t>() writes fields 0, 1 and 2 with the
    // values 1, 2 and 3. A bool becomes true at any position.
    std::vector<std::pair<int, Field>> fields;
    (fields.emplace_back(static_cast<int>(fields.size()), scalar(static_cast<T>(fields.size() + 1))), ...);
    return rawTable(fields);
}

} // namespace

// Peers identify fields only by number and type, and leave out default values. So none of these may change.
TEST_F(Messages, FieldsKeepTheirNumbersTypesAndDefaults) {
    using I8 = int8_t;
    using I16 = int16_t;
    using I32 = int32_t;
    using I64 = int64_t;
    // A table without fields makes each accessor return the default from its schema.
    const std::vector<uint8_t> empty = rawTable({});

    {
        const auto body = counted<I16, I16, I64, I64>();
        const auto& t = readBody<FBSBetAction>(body.data());
        EXPECT_EQ(std::tuple(t.actionType(), t.cardSetIndex(), t.amount(), t.newestTurnMs()), std::tuple(1, 2, 3, 4));
    }
    {
        // The three bools are fields 2 to 4 and all read as true. They must all be written,
        // because they move friendUserId to field 5 and gameVariation to field 6, which hold 6 and
        // 7.
        const auto body = counted<I64, uint8_t, bool, bool, bool, I64, I32>();
        const auto& t = readBody<FBSJoinRoomRequstReply>(body.data());
        EXPECT_EQ(
            std::tuple(t.preferredRoomId(), t.joinMode(), t.joinExistingRoom(), t.friendUserId(), t.gameVariation()),
            std::tuple(1, 2, true, 6, 7));
        // Only gameVariation defaults to 0 here. A peer that leaves out joinExistingRoom means
        // true, and one that leaves out joinMode means 1.
        const auto& d = readBody<FBSJoinRoomRequstReply>(empty.data());
        EXPECT_EQ(
            std::tuple(d.preferredRoomId(), d.joinMode(), d.joinExistingRoom(), d.friendUserId(), d.gameVariation()),
            std::tuple(-1, 1, true, -1, 0));
    }
    {
        const auto body = counted<I16, I16, I64, bool, I64>();
        const auto& t = readBody<FBSForwardBetAction>(body.data());
        EXPECT_EQ(std::tuple(t.actionType(), t.boardCardCount(), t.betAmount(), t.isSet(), t.newestTurnMs()),
                  std::tuple(1, 2, 3, true, 5));
    }
    {
        // The types alternate between 64 and 32 bits, so the order in this list matters as much as
        // the number of fields.
        const auto body = counted<I64, I64, I32, I64, I32>();
        const auto& t = readBody<FBSRoomRank>(body.data());
        EXPECT_EQ(std::tuple(t.userId(), t.sid(), t.rank(), t.prizeAmount(), t.rewardPoints()),
                  std::tuple(1, 2, 3, 4, 5));
        const auto& d = readBody<FBSRoomRank>(empty.data());
        EXPECT_EQ(std::tuple(d.userId(), d.sid(), d.rank(), d.prizeAmount(), d.rewardPoints()),
                  std::tuple(-1, -1, -1, -1, -1));
    }
    {
        const auto body = counted<uint64_t, I32, I32, I32, bool>();
        const auto& t = readBody<FBSHandshakeMsg>(body.data());
        EXPECT_EQ(std::tuple(t.publicValue(), t.appVersion(), t.serverId(), t.platformType(), t.encryptionEnabled()),
                  std::tuple(1, 2, 3, 4, true));
    }
    {
        const auto body = counted<I64, I64, I64, I64, I64, I64, I64>();
        const auto& t = readBody<FBSUsersRoomStats>(body.data());
        EXPECT_EQ(std::tuple(t.sid(), t.roomId(), t.roundsPlayed(), t.wins(), t.moneyWon(), t.biggestWin(),
                             t.bestHandScore()),
                  std::tuple(1, 2, 3, 4, 5, 6, 7));
    }
    {
        const auto body = counted<I64, I64, I64, I64>();
        const auto& t = readBody<FBSReportAbuseMsg>(body.data());
        EXPECT_EQ(std::tuple(t.fromSid(), t.toSid(), t.fromUserId(), t.toUserId()), std::tuple(1, 2, 3, 4));
        const auto& d = readBody<FBSReportAbuseMsg>(empty.data());
        EXPECT_EQ(std::tuple(d.fromSid(), d.toSid(), d.fromUserId(), d.toUserId()), std::tuple(-1, -1, -1, -1));
    }
    {
        const auto body = counted<I64, I64, I64>();
        // The same three 64-bit fields serve for three message types. Only two of them are
        // compared for FBSFriendRequest, as a reader ignores fields that it doesn't ask for.
        const auto& emoji = readBody<FBSChatEmoji>(body.data());
        EXPECT_EQ(std::tuple(emoji.senderSid(), emoji.emojiId(), emoji.targetSid()), std::tuple(1, 2, 3));
        EXPECT_EQ(readBody<FBSChatEmoji>(empty.data()).emojiId(), -1);
        const auto& gift = readBody<FBSInGameGift>(body.data());
        EXPECT_EQ(std::tuple(gift.senderSid(), gift.receiverSid(), gift.giftId()), std::tuple(1, 2, 3));
        EXPECT_EQ(readBody<FBSInGameGift>(empty.data()).giftId(), 0);
        const auto& request = readBody<FBSFriendRequest>(body.data());
        EXPECT_EQ(std::tuple(request.requesterSid(), request.requesteeSid()), std::tuple(1, 2));
    }
    {
        // The numbers are written out because counted can't leave gaps, and 4, 5, 12 and 13 are
        // missing here. Each number in the table is its field number plus 1, so field 14 holds 15.
        const auto body = rawTable({{0, scalar<I64>(1)},
                                    {1, scalar<I64>(2)},
                                    {2, scalar<I64>(3)},
                                    {3, scalar<I64>(4)},
                                    {6, scalar<I64>(7)},
                                    {7, scalar<I32>(8)},
                                    {8, scalar<I64>(9)},
                                    {9, scalar<bool>(true)},
                                    {10, scalar<bool>(true)},
                                    {11, scalar<I32>(12)},
                                    {14, scalar<I64>(15)},
                                    {15, scalar<I64>(16)}});
        ClientInfo t;
        // This goes through ClientInfo rather than the accessors, so it also checks that each
        // value ends up in the right member.
        t.deserializeFromBuffer(readBody<FBSClientInfo>(body.data()));
        EXPECT_EQ(std::tuple(t.sid, t.roomId, t.userId, t.money, t.profilePicId, t.gameId, t.level, t.isVIP,
                             t.isReconnecting, t.appVersion, t.profilePicIdV2, t.famePoints),
                  std::tuple(1, 2, 3, 4, 7, EGameId(8), 9, true, true, 12, 15, 16));
        // The object still holds the values of the first buffer. So this also shows that absent
        // fields overwrite old values: level goes from 9 back to 1, and profilePicIdV2 from 15 to
        // -1.
        t.deserializeFromBuffer(readBody<FBSClientInfo>(empty.data()));
        EXPECT_EQ(std::tuple(t.sid, t.roomId, t.userId, t.money, t.profilePicId, t.level, t.profilePicIdV2,
                             t.famePoints, t.name),
                  std::tuple(-1, -1, -1, 0, 0, 1, -1, -1, ""));
    }

    // The FlatBuffers tables of the four games.
    {
        // As above, a number is its field number plus 1. forwardBet has 32 bits but totalBet has
        // 64, although they are neighbours.
        const auto hand = rawTable({{1, scalar<I64>(2)},
                                    {5, scalar<bool>(true)},
                                    {10, scalar<I64>(11)},
                                    {11, scalar<I32>(12)},
                                    {12, scalar<I32>(13)},
                                    {13, scalar<I64>(14)}});
        const auto& poker = readBody<FBSPokerHand>(hand.data());
        EXPECT_EQ(std::tuple(poker.seatIndex(), poker.isBot(), poker.maxWinAmount(), poker.statusText(),
                             poker.forwardBet(), poker.totalBet()),
                  std::tuple(2, true, 11, 12, 13, 14));
        EXPECT_EQ(readBody<FBSPokerHand>(empty.data()).seatIndex(), -1);

        // The hands of the games aren't laid out alike: statusText is field 10 here and in
        // Chaadar, but field 11 in poker and blackjack. So a hand must be read with the type of
        // its own game.
        const auto teenPatti = rawTable({{10, scalar<I32>(11)}, {11, scalar<bool>(true)}, {12, scalar<I32>(13)}});
        const auto& seen = readBody<FBSTeenPattiHand>(teenPatti.data());
        EXPECT_EQ(std::tuple(seen.statusText(), seen.cardsSeen(), seen.blindCount()), std::tuple(11, true, 13));

        const auto blackJack = rawTable({{1, scalar<I64>(2)}, {11, scalar<I32>(12)}});
        EXPECT_EQ(readBody<FBSBlackJackHand>(blackJack.data()).statusText(), 12);
        // Without the field, a blackjack hand is at seat 0, whereas a poker hand gets -1. Code
        // that handles both can't use one value for a missing seat.
        EXPECT_EQ(readBody<FBSBlackJackHand>(empty.data()).seatIndex(), 0);

        const auto chaadar = rawTable({{10, scalar<I32>(11)}, {11, scalar<I32>(12)}, {12, scalar<I64>(13)}});
        const auto& placed = readBody<FBSChaadarHand>(chaadar.data());
        EXPECT_EQ(std::tuple(placed.statusText(), placed.forwardBet(), placed.totalBet()), std::tuple(11, 12, 13));
    }
    {
        // The game states differ in the same way: turnTimeoutMs is field 10 in poker, but field 9
        // in Teen Patti and blackjack, and the buy-in limits move as well.
        const auto state = rawTable({{0, scalar<I32>(1)},
                                     {5, scalar<I32>(6)},
                                     {6, scalar<I64>(7)},
                                     {7, scalar<I64>(8)},
                                     {10, scalar<I64>(11)},
                                     {11, scalar<I64>(12)},
                                     {12, scalar<I64>(13)}});
        const auto& poker = readBody<FBSPokerGameState>(state.data());
        EXPECT_EQ(std::tuple(poker.gameId(), poker.seatCount(), poker.currentBet(), poker.blindAmount(),
                             poker.turnTimeoutMs(), poker.minBuyIn(), poker.maxBuyIn()),
                  std::tuple(1, 6, 7, 8, 11, 12, 13));
        // A poker state that doesn't mention the turn timeout means 9000, not 0, so a peer with
        // another default would count down a different time.
        EXPECT_EQ(readBody<FBSPokerGameState>(empty.data()).turnTimeoutMs(), 9000);

        // Field 15 is left out, so the values jump from 15 to 17.
        const auto variation = rawTable({{9, scalar<I64>(10)},
                                         {10, scalar<I64>(11)},
                                         {11, scalar<I64>(12)},
                                         {12, scalar<I32>(13)},
                                         {13, scalar<I64>(14)},
                                         {14, scalar<I64>(15)},
                                         {16, scalar<I32>(17)},
                                         {17, scalar<I64>(18)},
                                         {18, scalar<I64>(19)}});
        const auto& teenPatti = readBody<FBSTeenPattiGameState>(variation.data());
        EXPECT_EQ(std::tuple(teenPatti.turnTimeoutMs(), teenPatti.blindAmount(), teenPatti.potLimit(),
                             teenPatti.blindLimit(), teenPatti.chaalLimit(), teenPatti.sideShowHandId(),
                             teenPatti.gameVariation(), teenPatti.minBuyIn(), teenPatti.maxBuyIn()),
                  std::tuple(10, 11, 12, 13, 14, 15, 17, 18, 19));
        EXPECT_EQ(readBody<FBSTeenPattiGameState>(empty.data()).sideShowHandId(), -1);

        const auto bank =
            rawTable({{6, scalar<I64>(7)}, {9, scalar<I64>(10)}, {10, scalar<I64>(11)}, {11, scalar<I64>(12)}});
        const auto& blackJack = readBody<FBSBlackJackGameState>(bank.data());
        EXPECT_EQ(
            std::tuple(blackJack.blindAmount(), blackJack.turnTimeoutMs(), blackJack.minBuyIn(), blackJack.maxBuyIn()),
            std::tuple(7, 10, 11, 12));

        // The board's measures have only 8 bits each, so they must stay below 128.
        const auto board = rawTable({{13, scalar<I8>(14)}, {14, scalar<I8>(15)}, {15, scalar<I8>(16)}});
        const auto& chaadar = readBody<FBSChaadarGameState>(board.data());
        EXPECT_EQ(std::tuple(chaadar.boardRows(), chaadar.boardColumns(), chaadar.cardsPerHand()),
                  std::tuple(14, 15, 16));
        // A board of 8 rows and 5 columns with 4 cards per hand isn't sent at all if the sender
        // leaves out defaults. With other defaults, the receiver would assume a different board.
        const auto& d = readBody<FBSChaadarGameState>(empty.data());
        EXPECT_EQ(std::tuple(d.boardRows(), d.boardColumns(), d.cardsPerHand()), std::tuple(8, 5, 4));

        const auto move =
            rawTable({{0, scalar<I32>(1)}, {3, scalar<I64>(4)}, {4, scalar<I64>(5)}, {7, scalar<I64>(8)}});
        const auto& cardMove = readBody<FBSChaadarCardMoveAction>(move.data());
        EXPECT_EQ(std::tuple(cardMove.moveType(), cardMove.fromHandId(), cardMove.toHandId(), cardMove.newestTurnMs()),
                  std::tuple(1, 4, 5, 8));
    }
}

TEST_F(Messages, ValidatorChecksTypeRoomAndBody) {
    const ServerConfig config(ServerConfig::ESource::TEXT, testConfig());
    const TestRoom room(1, true, 1000, 2000, config, EGameVariation::NONE);
    const FlatBufferMessageValidator validator;

    ClientInfo info;
    info.name = "a name that fills some bytes";
    // serializeToBuffer returns the length that it has used. The vector starts with more room than
    // needed and is then cut to that length, so that no unused bytes follow the message.
    std::vector<uint8_t> infoBody(500);
    infoBody.resize(info.serializeToBuffer(infoBody, true));

    const struct {
        int type;
        // If set, the same message must be refused when there is no room.
        bool needsRoom;
        // If set, the validator looks into the body, so a damaged one must be refused. The other
        // types are accepted with a body that is empty or, for type 11, a single byte that is no
        // FlatBuffers table.
        bool isRead;
        std::vector<uint8_t> body;
    } cases[] = {
        {11, false, false, {1}},
        {14, false, false, {}},
        {19, false, false, {}},
        {20, false, false, {}},
        {25, false, false, {}},
        {12, false, true, infoBody},
        {16, true, true, counted<int16_t, int16_t, int64_t>()},
        {17, true, true, counted<int64_t>()},
        {21, false, true, counted<int64_t, uint8_t>()},
        {24, true, true, counted<int64_t, int64_t>()},
        {26, true, true, counted<int64_t, int64_t, int64_t>()},
        {27, true, true, counted<int64_t>()},
        {30, true, true, counted<int16_t, int16_t, int64_t, bool>()},
        {32, true, true, counted<int64_t>()},
        {33, false, true, counted<int64_t, int64_t>()},
        {34, false, true, counted<int64_t, int64_t>()},
        {37, false, true, counted<uint64_t>()},
        {51, false, true, counted<int32_t>()},
        {60, true, true, counted<int64_t, int64_t, int64_t, int64_t>()},
        {61, true, true, counted<int64_t, int64_t, int64_t>()},
    };
    const auto isValid = [&](const IGameRoom* inRoom, int type, Bytes body) {
        // The header always announces the actual length of the body. So when a shortened body is
        // refused, the reason is its content and not a mismatch between the two lengths.
        const vadClientToServerMsg header{static_cast<MsgType>(type), static_cast<uint16_t>(body.size())};
        return validator.checkMessageValidityForRoom(inRoom, header, body);
    };
    for (const auto& each : cases) {
        // The intact body has to pass first. Otherwise the refusals below would prove nothing
        // about the damage.
        EXPECT_TRUE(isValid(&room, each.type, each.body)) << each.type;
        EXPECT_EQ(isValid(nullptr, each.type, each.body), !each.needsRoom) << each.type;
        if (each.isRead) {
            // A message that is cut short, or whose root points outside of the body, is refused.
            for (size_t length = 0; length < each.body.size() && length < 4; ++length)
                EXPECT_FALSE(isValid(&room, each.type, Bytes(each.body).first(length))) << each.type << " " << length;
            // FlatBuffers fills its buffer from the back, so the last 8 bytes hold what was
            // written first, in the counted bodies the first field values. The root offset at the
            // front remains intact, so checking only that isn't enough. Bodies that are read must
            // have at least 8 bytes.
            EXPECT_FALSE(isValid(&room, each.type, Bytes(each.body).first(each.body.size() - 8))) << each.type;
            std::vector<uint8_t> damaged = each.body;
            // The first four bytes are the root offset in little-endian order. With 0x7f in the
            // second one, it is at least 0x7f00 = 32512, far beyond the end of these bodies, none
            // of which exceeds 500 bytes.
            damaged[1] = 0x7f;
            EXPECT_FALSE(isValid(&room, each.type, damaged)) << each.type;
        }
    }
    // A room is given, so its absence can't be the reason for the refusal. An empty body isn't
    // refused as such either: types 14, 19, 20 and 25 pass with one above.
    for (const int type : {0, 9, 13, 50, 99, 65535})
        EXPECT_FALSE(isValid(&room, type, {})) << type;
}
