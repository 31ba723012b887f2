#pragma once

#include "Classes/server/StateForClient.h"
#include "Classes/table/BlackJackGameManager.h"
#include "Classes/table/ChaadarGameManager.h"
#include "Classes/table/SitNGoGameManager.h"
#include "Classes/table/TeenPattiGameManager.h"
#include "Classes/table_games/blackjack/BlackJackCardLayer.h"
#include "Classes/table_games/blackjack/BlackJackHUDLayer.h"
#include "Classes/table_games/chaadar/ChaadarCardLayer.h"
#include "Classes/table_games/chaadar/ChaadarHUDLayer.h"
#include "Classes/table_games/poker/PokerCardLayer.h"
#include "Classes/table_games/poker/PokerHUDLayer.h"
#include "Classes/table_games/poker/SitNGoCardLayer.h"
#include "Classes/table_games/teen_patti/TeenPattiCardLayer.h"
#include "Classes/table_games/teen_patti/TeenPattiHUDLayer.h"
#include "engine/drawing/Sprite.h"
#include "tests/EarlierRun.h"
#include "tests/rooms/WrittenRound.h"
#include "tests/table/TableRig.h"

// Rounds of the real rooms, which tables can show again and again.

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
inline std::string look(const TableRig& rig) {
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

// The time in which a player doesn't see the table, in seconds from the beginning of the round. After OTHER_APP, the
// states have arrived at their times, after FROZEN_APP all arrive at the return, and after LOST_CONNECTION only the
// last.
struct Absence {
    enum EReason { OTHER_APP, FROZEN_APP, LOST_CONNECTION };
    double from = 0;
    double to = 0;
    EReason reason = OTHER_APP;
};

// Shows the round, and describes the table ten times per second, with an empty line after each description.
inline std::string watch(const Round& round, EGameId game, flatbuffers::FlatBufferBuilder Sent::* body,
                         const Absence& absence = {}) {
    ScriptedRandom random(1);
    TableRig rig;
    TableRig::use<PokerCardLayer, PokerHUDLayer, PokerGameManager>(EGameId::POKER);
    TableRig::use<SitNGoCardLayer, PokerHUDLayer, SitNGoGameManager>(EGameId::SITNGO);
    TableRig::use<TeenPattiCardLayer, TeenPattiHUDLayer, TeenPattiGameManager>(EGameId::TEENPATTI);
    TableRig::use<BlackJackCardLayer, BlackJackHUDLayer, BlackJackGameManager>(EGameId::BLACKJACK);
    TableRig::use<ChaadarCardLayer, ChaadarHUDLayer, ChaadarGameManager>(EGameId::CHAADAR);
    // Avoid a new league level. The table announces it when the points arrive, which is earlier in the background.
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::FAMEPOINTS, 50'000, ECurrencySource::UNKOWN);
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
    bool isAway = false;
    const auto show = [body](const Sent& sent) {
        TableRig::receive(MsgType::vadGameState, sent.*body);
        engine::testing::step(0);
        engine::testing::step(0);
    };
    // Let the notices for newcomers open now, and close them. They would stand still while the player is away.
    show(round.states.front());
    show(round.states.front());
    while (rig.topPopup())
        rig.topPopup()->stash();
    std::vector<const Sent*> unsent;
    const auto leave = [&] {
        if (absence.reason != Absence::LOST_CONNECTION)
            return TableRig::leaveApp();
        rig.server.breakOff();
        EXPECT_TRUE(TableRig::waitFor([] { return !TableRig::table()->canSend(); }));
    };
    const auto comeBack = [&] {
        if (absence.reason == Absence::LOST_CONNECTION) {
            EXPECT_TRUE(TableRig::waitFor([] { return TableRig::table()->canSend(); }));
            if (!unsent.empty())
                return show(*unsent.back());
        } else {
            TableRig::comeBack();
        }
        for (const Sent* sent : unsent)
            TableRig::receive(MsgType::vadGameState, sent->*body);
    };
    for (const Sent& sent : round.states) {
        for (; now < sent.seconds; now += 0.1) {
            const double second = now - start;
            if (!isAway && second >= absence.from && second < absence.to) {
                isAway = true;
                leave();
            } else if (isAway && second >= absence.to) {
                isAway = false;
                comeBack();
            }
            engine::testing::step(0.1);
            looks += "second " + std::to_string(second) + "\n" + look(rig) + "\n";
        }
        if (isAway && absence.reason != Absence::OTHER_APP)
            unsent.push_back(&sent);
        else
            show(sent);
    }
    return looks;
}

// Runs watch() in another process, as on a device on which nobody has played yet.
inline std::string watchOnAnotherDevice(const Round& round, EGameId game, flatbuffers::FlatBufferBuilder Sent::* body,
                                        const Absence& absence = {}) {
    const std::string file = testing::TempDir() + "looks" + std::to_string(getpid());
    inEarlierRun([&] { std::ofstream(file) << watch(round, game, body, absence); });
    std::ifstream stream(file);
    std::string looks{std::istreambuf_iterator<char>(stream), {}};
    std::filesystem::remove(file);
    return looks;
}
