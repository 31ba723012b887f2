/*
 * Turns scene files into plans and plans into nodes. ScenePlan::load returns a cached plan as long
 * as the stamps of the files behind it still match the disk. Otherwise a Reading parses the file,
 * merges embedded files into one tree of values, and converts that tree and its timelines into
 * settings and tracks. Reading goes on after a mistake, so that one run can log several, but a
 * single mistake makes the result null and keeps it out of the cache. NodePlan::build later
 * creates the nodes from the plan.
 */
#include "engine/scenefile/ScenePlan.h"

#include "engine/core/Log.h"
#include "engine/drawing/Clipper.h"
#include "engine/files/Files.h"
#include "engine/scenefile/SceneFile.h"

#include <sys/stat.h>

namespace engine {

namespace {

// Nodes without a tag in the file get unique ones, starting here.
constexpr int firstOwnTag = 1'000'000;

// Identifies the version of a file that was read, to detect changes.
struct Stamp {
    std::string path;
    std::string found;
    int64_t size = 0;
    int64_t seconds = 0;
    int64_t nanoseconds = 0;

    bool operator==(const Stamp&) const = default;

    static Stamp of(const std::string& path) {
        // The resolved location is compared too, so a plan is read again if the same path now
        // leads to another file, even one with the same size and time.
        Stamp stamp{path, files::fullPath(path)};
        struct stat info{};
        // If this fails, the size and times stay 0, so a deleted file gets a different stamp than
        // it had while it existed.
        if (::stat(stamp.found.c_str(), &info) == 0) {
            stamp.size = info.st_size;
            stamp.seconds = info.st_mtim.tv_sec;
            stamp.nanoseconds = info.st_mtim.tv_nsec;
        }
        return stamp;
    }
};

// Timeline of one scene file. A track for a node called `rootName` changes the file's root, unless a node inside has
// the same name.
struct Section {
    SceneValue value;
    std::string rootName;
    bool rootNameInside = false;
};

// Content of a scene file, including the files that it embeds.
struct File {
    SceneValue root;
    std::vector<Section> timelines;
};

const std::pair<const char*, ETrackKind> trackKinds[] = {
    {"position", ETrackKind::POSITION}, {"scale", ETrackKind::SCALE},     {"rotation", ETrackKind::ROTATION},
    {"skew", ETrackKind::SKEW},         {"opacity", ETrackKind::OPACITY}, {"color", ETrackKind::COLOR},
    {"visible", ETrackKind::VISIBLE},   {"image", ETrackKind::IMAGE},     {"event", ETrackKind::EVENT},
};

std::string nameOf(const SceneValue& node) {
    const SceneValue* name = node.find("name");
    return name ? name->text : "";
}

// Looks at all descendants, but not at the node itself.
bool hasBelow(const SceneValue& node, const std::string& name) {
    const SceneValue* children = node.find("children");
    return children && std::any_of(children->items.begin(), children->items.end(), [&](const SceneValue& child) {
               return nameOf(child) == name || hasBelow(child, name);
           });
}

// Replaces the members of the base node that the other node has too, and adds the rest. Children with the same name are
// merged in the same way, others are appended.
void layOver(SceneValue& base, const SceneValue& node) {
    for (const auto& member : node.members) {
        // The cast only gets around find() being const, as `base` itself may be changed. The
        // pointer is looked up again for each member, since base.set() moves the members around.
        SceneValue* below = const_cast<SceneValue*>(base.find(member.name));
        if (member.name != "children" || !below) {
            base.set(member);
            continue;
        }
        // Example: the base has the children a and b, the node has b and c. Both b are merged, c
        // is appended, and the result is a, b, c.
        for (const SceneValue& child : member.value.items) {
            const std::string name = nameOf(child);
            const auto partner = std::find_if(below->items.begin(), below->items.end(), [&](const auto& known) {
                // Nameless children must not match each other, although nameOf returns the same
                // empty string for them.
                return !name.empty() && nameOf(known) == name;
            });
            if (partner == below->items.end())
                below->items.push_back(child);
            else
                layOver(*partner, child);
        }
    }
}

// Throws, so that Reading::attempt can log the text together with the position of the member being
// read.
void need(const SceneValue& value, SceneValue::EKind kind, const char* what) {
    if (value.kind != kind)
        throw std::invalid_argument(std::string(what) + " is needed");
}

// Reads a key of a track, which is written as [frame, value].
TimelineKey readKey(ETrackKind kind, const SceneValue& entry) {
    if (entry.kind != SceneValue::EKind::LIST || entry.items.size() != 2)
        throw std::invalid_argument("[frame, value] is needed");
    const SceneValue& value = entry.items[1];
    TimelineKey key;
    key.frame = read<int>(entry.items[0]);
    switch (kind) {
    case ETrackKind::SCALE:
        // Example: [30, 0.5] scales both axes to 0.5 at frame 30, while [30, [1, 2]] gives each
        // axis its own value.
        key.value = value.kind == SceneValue::EKind::LIST ? read<Vec2>(value) : Vec2{1, 1} * read<float>(value);
        break;
    case ETrackKind::POSITION:
    case ETrackKind::SKEW:
        key.value = read<Vec2>(value);
        break;
    case ETrackKind::ROTATION:
        // Single numbers are stored in x, where showTrack can blend them like a Vec2.
        key.value.x = read<float>(value);
        break;
    case ETrackKind::OPACITY:
        // Reading it as uint8_t refuses anything outside 0 to 255, so the values blended between
        // two keys stay in that range as well.
        key.value.x = read<uint8_t>(value);
        break;
    case ETrackKind::COLOR:
        key.color = read<Color>(value);
        break;
    case ETrackKind::VISIBLE:
        key.visible = read<bool>(value);
        break;
    case ETrackKind::IMAGE:
    case ETrackKind::EVENT:
        key.text = read<std::string>(value);
        break;
    }
    return key;
}

// Reads a scene file and those that it embeds, and logs every mistake.
class Reading {
public:
    std::shared_ptr<const ScenePlan> read(const std::string& path) {
        File file = readFile(path);
        auto plan = std::make_shared<ScenePlan>();
        // Done even if a mistake was found already, so that wrong types, properties and tracks are
        // logged in the same run.
        plan->root = planNode(file.root);
        for (const Section& section : file.timelines)
            planTimeline(section, plan->timeline);
        return failed ? nullptr : plan;
    }

    // One stamp for each file read, including those embedded at any depth. A change to any of them
    // makes the cached plan outdated.
    std::vector<Stamp> stamps;

private:
    void note(const SceneValue& value, size_t offset, const std::string& what) {
        failed = true;
        warn("%s: %s", value.source->placeOf(offset).c_str(), what.c_str());
    }
    void note(const SceneValue& value, const std::string& what) { note(value, value.offset, what); }

    // Calls fn. If it throws, the exception is logged as a mistake at this offset.
    template <typename Fn>
    void attempt(const SceneValue& value, size_t offset, const Fn& fn) {
        // Each member gets its own attempt, so a mistake in one doesn't hide those in the next.
        try {
            fn();
        } catch (const std::exception& problem) {
            note(value, offset, problem.what());
        }
    }

    File readFile(const std::string& path);
    void embed(SceneValue& node, const std::string& directory, std::vector<Section>* timelines);
    NodePlan planNode(const SceneValue& node);
    void planTimeline(const Section& section, TimelinePlan& timeline);
    void planTrack(const Section& section, const SceneValue& track, TimelinePlan& timeline);

    // Values point to their SceneText. A deque leaves its elements in place when it grows, while a
    // vector could move them as soon as an embedded file is added.
    std::deque<SceneText> texts;
    // Paths of the files being read, from the outermost to the innermost, to detect a file that
    // contains itself.
    std::vector<std::string> open;
    // Never reset, so a Reading can be used for one call of read() only.
    bool failed = false;
};

File Reading::readFile(const std::string& path) {
    // Taken before the text is read. If the file changes in between, the stamp is outdated and the
    // next load reads the file again. In the other order, old text could be cached with a new
    // stamp.
    stamps.push_back(Stamp::of(path));
    SceneText& text = texts.emplace_back(SceneText{path, files::readText(path)});
    SceneValue whole;
    if (std::string mistake; !parseScene(text, whole, mistake)) {
        failed = true;
        // The message already contains the position, so it doesn't go through note().
        warn("%s", mistake.c_str());
        return {};
    }

    File file;
    for (const auto& member : whole.members) {
        if (member.name != "root" && member.name != "timeline")
            note(whole, member.offset, "a scene file has no \"" + member.name + "\"");
    }
    if (const SceneValue* root = whole.find("root"); root && root->kind == SceneValue::EKind::OBJECT)
        file.root = *root;
    else
        note(whole, "the file needs a \"root\" with its nodes");

    // The path is listed only while the file's own nodes are handled. The same file may therefore
    // be embedded twice side by side, but not within itself.
    open.push_back(path);
    const size_t slash = path.rfind('/');
    // Example: for "screens/menu.json" the directory is "screens/", so embedded files are named
    // relative to the file that embeds them.
    embed(file.root, slash == std::string::npos ? "" : path.substr(0, slash + 1), &file.timelines);
    open.pop_back();
    // Must follow embed(), which replaces the list if the root embeds a file. As the file's own
    // timeline comes last, its speed and its animations win over embedded ones of the same name,
    // while the tracks of all are kept.
    if (const SceneValue* timeline = whole.find("timeline")) {
        const std::string name = nameOf(file.root);
        file.timelines.push_back({*timeline, name, hasBelow(file.root, name)});
    }
    return file;
}

// A node can embed another scene file by naming it as its "scene". Inserts the content of all such files into the node
// and its descendants. If the node itself embeds a file, `timelines` receives that file's timelines. It's null for all
// nodes except a file's root, since the timelines of files embedded further down are ignored.
void Reading::embed(SceneValue& node, const std::string& directory, std::vector<Section>* timelines) {
    // Children come first, while all of them are still from this file and their names are relative
    // to its directory. Those that the embedded file adds below were already handled by readFile.
    if (SceneValue* children = const_cast<SceneValue*>(node.find("children"))) {
        if (children->kind != SceneValue::EKind::LIST)
            note(*children, "a list of nodes is needed");
        for (SceneValue& child : children->items) {
            if (child.kind == SceneValue::EKind::OBJECT)
                embed(child, directory, nullptr);
            else
                note(child, "a node { … } is needed");
        }
    }

    const SceneValue* scene = node.find("scene");
    if (!scene)
        return;
    // A copy, since removing the member destroys the value that `scene` points to. It's removed
    // even if a mistake follows, so that planNode doesn't take it for a property.
    const SceneValue asked = *scene;
    node.remove("scene");
    // Normalized, so that different spellings of a path are equal when searched in `open`:
    // "screens/" and "../parts/row.json" give "parts/row.json".
    const std::string path = std::filesystem::path(directory + asked.text).lexically_normal().string();
    if (asked.kind != SceneValue::EKind::TEXT)
        return note(asked, "the name of a scene file is needed");
    if (!files::exists(path))
        return note(asked, "there is no scene file " + path);
    if (std::find(open.begin(), open.end(), path) != open.end())
        return note(asked, path + " would contain itself");

    File file = readFile(path);
    // If the root of A embeds B and the root of B embeds C, the timelines of A are those of C, B
    // and A, in this order.
    if (timelines)
        *timelines = std::move(file.timelines);
    // The node keeps its own name, tag and position, and doesn't take over those of the file's root.
    for (const char* own : {"name", "tag", "position", "normalizedPosition"})
        file.root.remove(own);
    // The file's root is the base, so whatever the node defines itself wins over the file.
    layOver(file.root, node);
    // Mistakes about the merged node as a whole are reported where it's embedded. Its members keep
    // their own source, so a wrong value from the embedded file is reported there.
    file.root.source = node.source;
    file.root.offset = node.offset;
    node = std::move(file.root);
}

NodePlan Reading::planNode(const SceneValue& node) {
    NodePlan plan;
    const SceneValue* typeName = node.find("type");
    plan.type = NodeType::find(typeName ? typeName->text : "Node");
    // Without a type no property can be checked, so the node's children are skipped as well.
    if (!plan.type) {
        note(typeName ? *typeName : node, "there is no type \"" + (typeName ? typeName->text : "Node") + "\"");
        return plan;
    }

    // Set pictures first, since they change the node's size, then the properties that every node has, then the others.
    static const NodeType& plainNode = *NodeType::find("Node");
    std::array<std::vector<Setting>, 3> stages;
    for (const auto& [name, offset, value] : node.members) {
        if (name == "type")
            continue;
        if (name == "children") {
            for (const SceneValue& child : value.items)
                plan.children.push_back(planNode(child));
            continue;
        }
        // The lambda gets ordinary references, as not every compiler lets it capture structured
        // bindings directly.
        attempt(value, offset, [&, &name = name, &value = value] {
            if (name == "data") {
                // An object becomes JSON text and a text is stored as it is; anything else throws.
                // Reading::read hides the function of the same name, hence the engine:: in front.
                plan.data = value.kind == SceneValue::EKind::OBJECT ? toJson(value) : engine::read<std::string>(value);
            } else if (name == "stencil" && plan.type->name == std::string_view("Clipper")) {
                // Names are unique within a node, so this list gets one element at most.
                plan.stencil.push_back(planNode(value));
            } else if (const NodeProperty* property = plan.type->property(name)) {
                // Example: for "position" followed by "image", the image is set first. Within a
                // stage, the order of the members is kept.
                const size_t stage = name == "image" ? 0 : plainNode.property(name) ? 1 : 2;
                stages[stage].push_back(property->read(value));
                plan.hasTag = plan.hasTag || name == "tag";
            } else {
                throw std::invalid_argument("a " + std::string(plan.type->name) + " has no \"" + name + "\"");
            }
        });
    }
    for (auto& stage : stages)
        std::move(stage.begin(), stage.end(), std::back_inserter(plan.settings));
    return plan;
}

void Reading::planTimeline(const Section& section, TimelinePlan& timeline) {
    for (const auto& [name, offset, value] : section.value.members) {
        attempt(value, offset, [&, &name = name, &value = value] {
            if (name == "speed") {
                timeline.speed = engine::read<float>(value);
            } else if (name == "animations") {
                need(value, SceneValue::EKind::OBJECT, "{ name: [first, last] }");
                for (const auto& animation : value.members) {
                    // Fractions are cut off: [0, 30.5] gives the frames 0 to 30.
                    const Vec2 range = engine::read<Vec2>(animation.value);
                    timeline.animations[animation.name] = {static_cast<int>(range.x), static_cast<int>(range.y)};
                }
            } else if (name == "tracks") {
                need(value, SceneValue::EKind::LIST, "a list of tracks");
                // planTrack logs its own mistakes and returns normally, so the tracks after a
                // wrong one are still checked.
                for (const SceneValue& track : value.items)
                    planTrack(section, track, timeline);
            } else {
                throw std::invalid_argument("a timeline has no \"" + name + "\"");
            }
        });
    }
}

void Reading::planTrack(const Section& section, const SceneValue& track, TimelinePlan& timeline) {
    const SceneValue* node = track.find("node");
    const std::string nodeName = node ? node->text : section.rootName;
    // Example: a file calls its root "row", but the node that embeds it is called "first". Tracks
    // for "row", or without a "node", still reach that node through `onRoot`. If a node inside is
    // called "row" too, the name is looked up when the timeline starts.
    const bool onRoot = nodeName == section.rootName && !section.rootNameInside;
    // Each member besides "node" becomes a track of its own: "position" and "opacity" in one entry
    // give two tracks for the same node.
    for (const auto& [name, offset, value] : track.members) {
        if (name == "node")
            continue;
        attempt(value, offset, [&, &name = name, &value = value] {
            const auto kind = std::find_if(std::begin(trackKinds), std::end(trackKinds),
                                           [&](const auto& known) { return known.first == name; });
            if (kind == std::end(trackKinds))
                throw std::invalid_argument("a track has no \"" + name + "\"");
            need(value, SceneValue::EKind::LIST, "a list of keys");
            TimelinePlan::Track result{kind->second, nodeName, onRoot, {}};
            for (const SceneValue& entry : value.items)
                result.keys.push_back(readKey(kind->second, entry));
            const auto byFrame = [](const TimelineKey& a, const TimelineKey& b) { return a.frame < b.frame; };
            // showTrack relies on this order. Equal frames are allowed and make the value jump:
            // with two keys at frame 10, it moves towards the first and goes on from the second.
            if (!std::is_sorted(result.keys.begin(), result.keys.end(), byFrame))
                throw std::invalid_argument("the frames of a track must be in ascending order");
            timeline.tracks.push_back(std::move(result));
        });
    }
}

struct Cached {
    std::vector<Stamp> stamps;
    std::shared_ptr<const ScenePlan> plan;
};

std::map<std::string, Cached>& cache() {
    // Never destroyed, so the cache stays usable for code that runs while the program ends.
    static auto& all = *new std::map<std::string, Cached>;
    return all;
}

// Looks at the files again on each call, up to the first one that has changed.
bool isCurrent(const std::vector<Stamp>& stamps) {
    return std::all_of(stamps.begin(), stamps.end(), [](const Stamp& stamp) { return stamp == Stamp::of(stamp.path); });
}

} // namespace

std::shared_ptr<const ScenePlan> ScenePlan::load(const std::string& path) {
    if (const auto known = cache().find(path); known != cache().end() && isCurrent(known->second.stamps))
        return known->second.plan;
    // Removed before reading, so that a file that is gone or has mistakes now doesn't leave its
    // old plan behind. Callers that still hold that plan keep it alive.
    cache().erase(path);
    if (!files::exists(path)) {
        // Logs each missing path only once. Mistakes in a file are logged on every load, since
        // failed plans aren't cached.
        static std::set<std::string> missing;
        if (missing.insert(path).second)
            warn("scene files: missing %s", path.c_str());
        return nullptr;
    }
    Reading reading;
    auto plan = reading.read(path);
    if (plan)
        cache()[path] = {std::move(reading.stamps), plan};
    return plan;
}

void ScenePlan::clearCache() {
    cache().clear();
}

RefPtr<Node> NodePlan::build() const {
    // Shared by all plans, so that nodes from different files get different tags too.
    static int nextTag = firstOwnTag;
    RefPtr<Node> node = SceneFile::createNode(type->name);
    // The settings are made for this type, so a node of an unrelated class must not reach them and
    // is replaced by a plain one of the type.
    if (!node || !type->isKindOf(node)) {
        warn("scene files: the factory for %s returned null or an unrelated class", type->name);
        node = type->create();
    }
    // These come before the settings, so that the settings have the last word.
    node->setCascadeOpacity(true);
    node->setCascadeColor(true);
    if (!hasTag)
        node->setTag(nextTag++);
    for (const Setting& apply : settings)
        apply(*node);
    if (!data.empty())
        node->addComponent(SceneFileData::create(data));
    // planNode fills `stencil` only for the type Clipper, which this unchecked cast relies on.
    for (const NodePlan& mask : stencil)
        static_cast<Clipper&>(*node).setStencil(mask.build());
    for (const NodePlan& child : children)
        node->addChild(child.build());
    return node;
}

} // namespace engine
