#pragma once

#include "engine/nodes/Component.h"
#include "engine/nodes/Node.h"

namespace engine {

// Loads screens from JSON files, which are edited by hand. assets/README.md describes the format.
class SceneFile {
public:
    // Creates the nodes of a scene file, without starting an animation. Returns null if the file is missing or has a
    // mistake. Each mistake is logged as "file:line:column: what is wrong".
    static RefPtr<Node> load(const std::string& path);
    // Replaces the class that is used for a type of node, such as "Button". The function creates an empty node, whose
    // class must be derived from the engine's. Null restores the engine's class.
    static void setFactory(const std::string& type, std::function<RefPtr<Node>()> fn);
    // Creates an empty node of this type, or returns null if the type is unknown.
    static RefPtr<Node> createNode(const std::string& type);
    static void clearCache();
};

// String that a scene file attaches to a node as "data".
class SceneFileData : public Component {
public:
    static constexpr const char* componentName = "SceneFileData";
    static RefPtr<SceneFileData> create(const std::string& text);
    // Returns the node's data, or an empty string.
    static std::string of(const Node* node);

    const std::string& text() const { return content; }

private:
    std::string content;
};

} // namespace engine
