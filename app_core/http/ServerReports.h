#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

// Remembers which changes must still be reported to the server. For each kind of change, a feature sets a function that
// reports it (setTell). With each change by the player, it saves a mark in the same write. The mark means that the
// server doesn't know this change yet. Marked changes are sent after each registration (so at every start), when the
// connection is restored, after an outage of the server, when the player returns to the app, and from time to time in
// the lobby, until the server has accepted the latest state. A marked change overrides what the server sends.
//
// A mark belongs to the account for which it was made. Marks from before the first registration are given to the new
// account. Main thread only.
class ServerReports {
public:
    // A feature must call this once after each report: with true if the server has accepted it, or false if the call
    // failed.
    using Answer = std::function<void(bool heard)>;
    // Sends the current state to the server. The note is the string that was stored with the mark.
    using Tell = std::function<void(const std::string& name, const std::string& note, const Answer& answer)>;

    // The kinds of reports. They are stored on players' devices, so don't rename them.
    static constexpr const char* ageSignal = "ageSignal";
    static constexpr const char* balance = "balance";
    static constexpr const char* collectable = "collectable";
    static constexpr const char* friendAnswer = "friendAnswer";
    static constexpr const char* picture = "picture";
    static constexpr const char* preference = "preference";
    static constexpr const char* purchase = "purchase";
    static constexpr const char* restoration = "restoration";
    static constexpr const char* selection = "selection";
    static constexpr const char* tour = "tour";

    static ServerReports& getInstance();

    // Call it before start(), so also if the player doesn't use the feature in this run. Otherwise, its marks from
    // earlier runs might never be sent. onStart runs when the app starts. Use it to apply marked changes to the data on
    // the device again, and to convert marks that earlier versions stored elsewhere.
    void setTell(const std::string& kind, Tell tell, std::function<void()> onStart = {});
    // Runs the onStart functions of all features. Called when the app starts, before the player is registered.
    void start();

    // Remembers that a change must be reported. The note is any string that the feature needs for the report. Responses
    // to reports of earlier states are ignored from now on.
    void mark(const std::string& kind, const std::string& name, const std::string& note = "");
    void drop(const std::string& kind, const std::string& name);
    // Returns the note of a mark, or nothing if the current player has no such mark.
    std::optional<std::string> find(const std::string& kind, const std::string& name) const;
    // Returns the current player's notes by name.
    std::map<std::string, std::string> all(const std::string& kind) const;
    // Returns whether the current player has any mark.
    bool isAnyLeft() const;

    // Sends a marked change after the current GameUserPreferences::OneWrite has been saved, unless the same state is
    // already being sent.
    void tell(const std::string& kind, const std::string& name);
    void tellAll();
    // For a feature that sends a report itself. Call this when sending, and the returned function after the response.
    Answer expectAnswer(const std::string& kind, const std::string& name);

    // Gives the marks from before the registration to the player. Call this in the same write that stores the player's
    // id.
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
    // The changes of each mark are numbered during a run. `states` contains the latest number, and `underWay` the one
    // that is being reported. If they differ, the server's response is outdated.
    std::map<Key, int64_t> states;
    std::map<Key, int64_t> underWay;
    // A cache for stored(): the string from the preferences, and the marks in it.
    mutable std::string readText;
    mutable Marks readMarks;
    ScopedConnection registrations;
    ScopedConnection connectivity;
    ScopedConnection returns;
    ScopedConnection outages;
};
