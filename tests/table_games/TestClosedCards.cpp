#include "Classes/server/StateForClient.h"
#include "Classes/table/BlackJackGameManager.h"
#include "Classes/table/ChaadarGameManager.h"
#include "Classes/table/TeenPattiGameManager.h"
#include "Classes/table_games/blackjack/BlackJackCardLayer.h"
#include "Classes/table_games/blackjack/BlackJackHUDLayer.h"
#include "Classes/table_games/chaadar/ChaadarCardLayer.h"
#include "Classes/table_games/chaadar/ChaadarHUDLayer.h"
#include "Classes/table_games/poker/PokerCardLayer.h"
#include "Classes/table_games/poker/PokerHUDLayer.h"
#include "Classes/table_games/teen_patti/TeenPattiCardLayer.h"
#include "Classes/table_games/teen_patti/TeenPattiHUDLayer.h"
#include "engine/drawing/Sprite.h"
#include "tests/EarlierRun.h"
#include "tests/rooms/WrittenRound.h"
#include "tests/table/TableRig.h"

namespace {

// A state that a room sends to its first player, and when. There are two versions of it: with all cards, and without
// those that are closed to the player. The table must look the same with both.
struct Sent {
    double seconds;
    flatbuffers::FlatBufferBuilder allCards;
    flatbuffers::FlatBufferBuilder ownCards;
};

struct Round {
    int64_t sid = 0;
    size_t players = 0;
    std::deque<Sent> states;
};

template <typename Table, typename Seats>
Round record(const Seats& seats, const std::string& cards, const std::string& actions) {
    Table table(seats);
    Round round{table.players[0]->sid, table.players.size(), {}};
    playRound(table, cards, actions, [&] {
        Sent& sent = round.states.emplace_back();
        sent.seconds = static_cast<double>(engine::clock().awakeMicros()) / 1e6;
        table.room->gameState->serializeToFlatBufferFinal(sent.allCards);
        getStateForClient(*table.room->gameState, round.sid)->serializeToFlatBufferFinal(sent.ownCards);
    });
    return round;
}

// Describes everything that a player can notice: each visible card with its position, size, rotation and open face, all
// texts and all sounds.
std::string look(const TableRig& rig) {
    std::set<std::string> all;
    for (const std::string& text : TableRig::textsOn(rig.scene()))
        all.insert(text);
    for (const auto& sound : std::exchange(engine::testing::sounds(), {}))
        all.insert(sound.path);
    rig.scene()->find("//.*", [&](engine::Node* node) {
        const auto* card = dynamic_cast<CardSprite*>(node);
        if (!card || card->scale() < 0.001f || card->opacity() == 0)
            return false;
        std::ostringstream text;
        text << std::round(card->position().x) << "," << std::round(card->position().y) << " x"
             << std::round(card->scale() * 100) << " turned " << std::round(card->rotation()) << " z" << card->z()
             << " tint " << static_cast<int>(card->color().r) << " light " << static_cast<int>(card->opacity());
        for (const auto& side : card->children()) {
            const auto* picture = dynamic_cast<const engine::Sprite*>(side.get());
            if (picture && picture->opacity() > 0 && picture->scaleX() > 0)
                text << " " << std::filesystem::path(picture->image()).stem().string() << " "
                     << std::round(picture->scaleX() * 100);
        }
        all.insert(text.str());
        return false;
    });
    std::string lines;
    for (const std::string& line : all)
        lines += line + "\n";
    return lines;
}

// Shows the round, and describes the table ten times per second, with an empty line after each description.
std::string watch(const Round& round, EGameId game, flatbuffers::FlatBufferBuilder Sent::*body) {
    ScriptedRandom random(1);
    TableRig rig;
    TableRig::use<PokerCardLayer, PokerHUDLayer, PokerGameManager>(EGameId::POKER);
    TableRig::use<TeenPattiCardLayer, TeenPattiHUDLayer, TeenPattiGameManager>(EGameId::TEENPATTI);
    TableRig::use<BlackJackCardLayer, BlackJackHUDLayer, BlackJackGameManager>(EGameId::BLACKJACK);
    TableRig::use<ChaadarCardLayer, ChaadarHUDLayer, ChaadarGameManager>(EGameId::CHAADAR);
    // Simulated time passes faster than pings can arrive. With pings enabled, the connection would count as lost.
    AppConfig::Ins().ping_enabled = false;
    rig.server.sid = round.sid;
    rig.join(game);
    TableRig::receive(TableRig::clients(static_cast<int>(round.players), round.sid));
    // Set the random numbers only now. Otherwise they would depend on how long the table has waited for the server.
    ActivityIndicator::hide();
    engine::setRandom(&random);
    engine::testing::sounds().clear();
    std::string looks;
    const double start = round.states.front().seconds;
    double now = start;
    for (const Sent& sent : round.states) {
        for (; now < sent.seconds; now += 0.1) {
            engine::testing::step(0.1);
            looks += "second " + std::to_string(now - start) + "\n" + look(rig) + "\n";
        }
        TableRig::receive(MsgType::vadGameState, sent.*body);
        engine::testing::step(0);
        engine::testing::step(0);
    }
    return looks;
}

// Runs watch() in another process, as on a device on which nobody has played yet.
std::string watchOnAnotherDevice(const Round& round, EGameId game, flatbuffers::FlatBufferBuilder Sent::*body) {
    const std::string file = testing::TempDir() + "looks" + std::to_string(getpid());
    inEarlierRun([&] { std::ofstream(file) << watch(round, game, body); });
    std::ifstream stream(file);
    std::string looks{std::istreambuf_iterator<char>(stream), {}};
    std::filesystem::remove(file);
    return looks;
}

void expectSameLook(const Round& round, EGameId game) {
    const std::string before = watchOnAnotherDevice(round, game, &Sent::allCards);
    const std::string now = watchOnAnotherDevice(round, game, &Sent::ownCards);
    EXPECT_GT(before.size(), 10'000U);
    if (before == now)
        return;
    // Report only the first difference, since all others follow from it.
    const auto difference = static_cast<size_t>(std::ranges::mismatch(before, now).in1 - before.begin());
    const size_t from = before.rfind("second", difference);
    const auto lookIn = [from](const std::string& looks) {
        return looks.substr(from, looks.find("\n\n", from) - from);
    };
    ADD_FAILURE() << lookIn(before) << "\n\nand now\n" << lookIn(now);
}

} // namespace

TEST(ClosedCards, DoNotInfluenceThePokerTable) {
    const std::vector<int64_t> seats(4, 5000);
    const std::string cards = "As Kd Qh Qd 7c 2d 8s 8c 3c 4h 9s Jd Jc";
    expectSameLook(record<PokerTable>(seats, cards, "c f c k k k k k k k k k k"), EGameId::POKER);
    // Two players go all in, and in another hand nobody calls the winner.
    expectSameLook(record<PokerTable>(seats, cards, "f f a a"), EGameId::POKER);
    expectSameLook(record<PokerTable>(seats, cards, "c f r400 f f"), EGameId::POKER);
}

TEST(ClosedCards, DoNotInfluenceTheTeenPattiTable) {
    const std::vector<int64_t> seats(3, 90'000);
    const std::string cards = "As Kd 2c Qh Qd 7c 5s 6d 9h";
    expectSameLook(record<TeenPattiTable>(seats, cards, "see chaal see sideshow yes blind show"), EGameId::TEENPATTI);
    expectSameLook(record<TeenPattiTable>(seats, cards, "blind see chaal pack see pack"), EGameId::TEENPATTI);
}

TEST(ClosedCards, DoNotInfluenceTheBlackjackTable) {
    expectSameLook(record<BlackJackTable>(std::vector<int64_t>{5000}, "Ts 9d 8h Kc", "bet stand"), EGameId::BLACKJACK);
}

TEST(ClosedCards, DoNotInfluenceTheChaadarTable) {
    expectSameLook(
        record<ChaadarTable>(4, "As 2s 3s 4s Ah 2h 3h 4h Ac 2c 3c 4c Ad 2d 3d 4d Kd Qd Jd", "0 1 2 3 4 5 6 7"),
        EGameId::CHAADAR);
}
