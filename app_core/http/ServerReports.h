#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

// What the server still has to hear. A feature marks what the player changed in the same write as the change, and says
// once how it is told. That goes out after each registration, so at each start, when the connection is back and when
// the player is, until the server has answered for this very state. What has a mark wins over what the server tells.
//
// A mark belongs to the account for which it was made. One from before the first registration goes to the account that
// this brings. Main thread only.
class ServerReports {
public:
    // Whether the server took it. Whoever tells something calls it once, also when the call failed.
    using Answer = std::function<void(bool heard)>;
    // Tells the present state. The note is what it was marked with.
    using Tell = std::function<void(const std::string& name, const std::string& note, const Answer& answer)>;

    // Stand on players' devices.
    static constexpr const char* ageSignal = "ageSignal";
    static constexpr const char* balance = "balance";
    static constexpr const char* collectable = "collectable";
    static constexpr const char* picture = "picture";
    static constexpr const char* preference = "preference";
    static constexpr const char* purchase = "purchase";
    static constexpr const char* restoration = "restoration";
    static constexpr const char* selection = "selection";
    static constexpr const char* tour = "tour";

    static ServerReports& getInstance();

    // onStart runs once the app starts, or at once when it has: there a feature shows what is marked, and takes over
    // the marks that an earlier version kept in another place.
    void setTell(const std::string& kind, Tell tell, std::function<void()> onStart = {});
    // Before the player is registered.
    void start();

    // A new state: what is under way for an earlier one no longer counts.
    void mark(const std::string& kind, const std::string& name, const std::string& note = "");
    void drop(const std::string& kind, const std::string& name);
    // The note; nothing without a mark of the player who is here.
    std::optional<std::string> find(const std::string& kind, const std::string& name) const;
    // Notes by name.
    std::map<std::string, std::string> all(const std::string& kind) const;

    // Once all is written, and unless this very state is under way.
    void tell(const std::string& kind, const std::string& name);
    void tellAll();
    // For a call that a feature makes itself. Ask for it when the call goes out.
    Answer expectAnswer(const std::string& kind, const std::string& name);

    // Belongs into the write that stores the first user id.
    void giveToNewPlayer(int64_t player);

private:
    // Player, kind, name.
    using Key = std::tuple<int64_t, std::string, std::string>;
    using Marks = std::map<Key, std::string>;

    ServerReports();
    const Marks& stored() const;
    static void store(const Marks& marks);

    bool isStarted = false;
    std::map<std::string, Tell> tells;
    std::vector<std::function<void()>> startTasks;
    // Of this run: how often each was marked, and the state for which an answer is due.
    std::map<Key, int64_t> states;
    std::map<Key, int64_t> underWay;
    // The stored text and what it means.
    mutable std::string readText;
    mutable Marks readMarks;
    ScopedConnection registrations;
    ScopedConnection connectivity;
    ScopedConnection returns;
};
