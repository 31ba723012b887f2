#pragma once

#include "engine/widgets/Widget.h"
#include "tests/table/TableRig.h"

// A game's table as the player sees it, with a server that the test controls. Each game derives a rig with its own
// layers.
class GameTableRig : public TableRig {
public:
    static constexpr int64_t me = ScriptedServer::clientSid;
    static constexpr int64_t ann = me + 1;
    static constexpr int64_t bob = me + 2;

    using TableRig::TableRig;

    // Joins the table and forgets all messages and sounds so far.
    void join(EGameId game) {
        TableRig::join(game);
        server.forget();
        heard();
    }
    // Sends the state and lets the table show it.
    void show(const AnyStatePtr& state) {
        TableRig::show(state);
        engine::testing::step();
    }

    // Returns the names of those nodes that are visible. Disabled buttons are in brackets.
    std::string shown(std::initializer_list<const char*> names) const {
        std::string all;
        for (const char* name : names) {
            if (!shows(name))
                continue;
            const auto* widget = dynamic_cast<const engine::Widget*>(node(name));
            all += (all.empty() ? "" : " ") + (widget && !widget->enabled() ? "(" + std::string(name) + ")" : name);
        }
        return all;
    }

    // Returns the chips that are shown below a player's picture.
    static std::string stackOf(int64_t handId) {
        for (const std::string& text : textsOn(scenes().getCardLayer()->getProfilePicWithHandId(handId)))
            if (text.starts_with("$"))
                return text;
        return "";
    }
    std::string pot() const { return shows("chip_amount_value_text") ? text("chip_amount_value_text") : ""; }
    // Returns the chips that are flying now.
    static std::vector<const engine::Node*> flyingChips() {
        std::vector<const engine::Node*> all;
        for (const auto& node : scenes().getCardLayer()->children())
            if (node->name() == "flying_chips" && node->opacity() == 255)
                all.push_back(node.get());
        return all;
    }

    // Returns the player's messages since the last call: "bet 3 100" for action 3 with 100 chips, "buy-in 5000", or
    // "ahead 2 0 3" for action 2, chosen in advance at a bet of 0 and with 3 cards on the board.
    std::vector<std::string> sent() {
        // Send a marker. When it has reached the server, so has everything before it.
        table()->sendUsersRoomStatsRequest(me);
        const auto isMarker = [](const auto& message) { return message->type == MsgType::vadUsersRoomStatsRequest; };
        EXPECT_TRUE(waitFor([&] { return std::ranges::any_of(server.received(), isMarker); }));
        std::vector<std::string> lines;
        for (const auto* message : server.received()) {
            std::ostringstream line;
            if (message->type == MsgType::vadBetAction) {
                const auto& bet = message->as<FBSBetAction>();
                line << "bet " << bet.actionType() << " " << bet.amount();
            } else if (message->type == MsgType::vadForwardBetAction) {
                const auto& bet = message->as<FBSForwardBetAction>();
                line << "ahead " << bet.actionType() << " " << bet.betAmount() << " " << bet.boardCardCount();
                line << (bet.isSet() ? "" : " cleared");
            } else if (message->type == MsgType::vadBuyInMoney) {
                line << "buy-in " << message->as<FBSBuyInMoney>().amount();
            }
            if (!line.str().empty())
                lines.push_back(line.str());
        }
        server.forget();
        return lines;
    }

    // Returns the names of the sound effects since the last call.
    static std::vector<std::string> heard() {
        std::vector<std::string> names;
        for (const auto& sound : engine::testing::sounds())
            if (!sound.music)
                names.push_back(std::filesystem::path(sound.path).stem());
        engine::testing::sounds().clear();
        return names;
    }
};
