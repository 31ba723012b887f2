#include "app_core/http/ServerReports.h"

#include "app_core/account/UserDetailManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/GameHttpHelper.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/JsonText.h"
#include "engine/core/Core.h"

namespace {

// The key of the preference with all changes that the server hasn't accepted yet, as a JSON array of [player, kind,
// name, note].
constexpr const char* marksKey = "UNHEARD_BY_SERVER";

} // namespace

ServerReports& ServerReports::getInstance() {
    static ServerReports instance;
    return instance;
}

ServerReports::ServerReports()
    : registrations(SignalManager::onUserCreateOnServer.connect([this](int64_t, int64_t, bool) { tellAll(); })),
      connectivity(SignalManager::OnInternetConnectionStateChanged.connect([this](bool connected) {
          if (connected)
              tellAll();
      })),
      returns(SignalManager::applicationWillEnterForeground.connect([this] { tellAll(); })),
      outages(GameHttpHelper::onOutageOver.connect([this] { tellAll(); })) {}

void ServerReports::setTell(const std::string& kind, Tell tellState, std::function<void()> onStart) {
    if (isStarted && !tells.contains(kind))
        engine::log("ServerReports : setTell(\"%s\") must be called before start()", kind.c_str());
    tells[kind] = std::move(tellState);
    if (onStart)
        startTasks.push_back(std::move(onStart));
}

void ServerReports::start() {
    isStarted = true;
    const GameUserPreferences::OneWrite together;
    for (const auto& task : std::exchange(startTasks, {}))
        task();
}

void ServerReports::mark(const std::string& kind, const std::string& name, const std::string& note) {
    const Key key(UserDetailManager::localUserId(), kind, name);
    ++states[key];
    Marks marks = stored();
    marks[key] = note;
    store(marks);
}

void ServerReports::drop(const std::string& kind, const std::string& name) {
    Marks marks = stored();
    if (marks.erase({UserDetailManager::localUserId(), kind, name}) > 0)
        store(marks);
}

std::optional<std::string> ServerReports::find(const std::string& kind, const std::string& name) const {
    const Marks& marks = stored();
    const auto found = marks.find({UserDetailManager::localUserId(), kind, name});
    return found == marks.end() ? std::nullopt : std::optional(found->second);
}

std::map<std::string, std::string> ServerReports::all(const std::string& kind) const {
    std::map<std::string, std::string> notes;
    for (const auto& [key, note] : stored())
        if (const auto& [player, ofKind, name] = key; player == UserDetailManager::localUserId() && ofKind == kind)
            notes[name] = note;
    return notes;
}

bool ServerReports::isAnyLeft() const {
    return std::ranges::any_of(
        stored(), [](const auto& mark) { return std::get<int64_t>(mark.first) == UserDetailManager::localUserId(); });
}

void ServerReports::tell(const std::string& kind, const std::string& name) {
    GameUserPreferences::OneWrite::whenWritten([this, kind, name] {
        const Key key(UserDetailManager::localUserId(), kind, name);
        const auto note = find(kind, name);
        const auto waiting = underWay.find(key);
        if (!note || UserDetailManager::localUserId() < 1 || !tells.contains(kind) ||
            (waiting != underWay.end() && waiting->second == states[key]))
            return;
        tells[kind](name, *note, expectAnswer(kind, name));
    });
}

void ServerReports::tellAll() {
    for (const auto& [kind, tellState] : tells)
        for (const auto& [name, note] : all(kind))
            tell(kind, name);
}

ServerReports::Answer ServerReports::expectAnswer(const std::string& kind, const std::string& name) {
    const Key key(UserDetailManager::localUserId(), kind, name);
    const int64_t state = states[key];
    underWay[key] = state;
    return [this, key, state](bool heard) {
        if (underWay[key] == state)
            underWay.erase(key);
        if (!heard || states[key] != state)
            return;
        Marks marks = stored();
        if (marks.erase(key) > 0)
            store(marks);
    };
}

void ServerReports::giveToNewPlayer(int64_t player) {
    Marks marks;
    // Marks from before the registration have no player id, so they come first in the map. They are also newer, so they
    // are kept if the player already has marks with the same names.
    for (const auto& [key, note] : stored()) {
        const auto& [owner, kind, name] = key;
        marks.emplace(Key(owner < 1 ? player : owner, kind, name), note);
    }
    if (marks != stored())
        store(marks);
}

const ServerReports::Marks& ServerReports::stored() const {
    const std::string text = GameUserPreferences::Inst().getStringForKey(marksKey, "");
    if (text == readText)
        return readMarks;
    readText = text;
    readMarks.clear();
    if (text.empty())
        return readMarks;
    try {
        rapidjson::Document document;
        document.Parse(text);
        for (const rapidjson::Value& mark : document.GetArray())
            readMarks[{mark[0].GetInt64(), mark[1].GetString(), mark[2].GetString()}] = mark[3].GetString();
    } catch (const std::logic_error&) {
        engine::log("ServerReports : the stored list of unsent reports is damaged");
    }
    return readMarks;
}

void ServerReports::store(const Marks& marks) {
    rapidjson::Document list(rapidjson::kArrayType);
    auto& allocator = list.GetAllocator();
    for (const auto& [key, note] : marks) {
        const auto& [player, kind, name] = key;
        rapidjson::Value mark(rapidjson::kArrayType);
        mark.PushBack(player, allocator);
        for (const std::string& text : {kind, name, note})
            mark.PushBack(rapidjson::Value(text, allocator), allocator);
        list.PushBack(mark, allocator);
    }
    GameUserPreferences::Inst().setStringForKey(marksKey, marks.empty() ? "" : toJsonText(list));
}
