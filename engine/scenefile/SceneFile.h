#pragma once

#include "engine/nodes/Component.h"
#include "engine/nodes/Node.h"

namespace engine {

// Screens as JSON text, to be edited by hand. assets/README.md tells how they are written.
class SceneFile {
public:
    // A new tree, no animation started. Null when the file is missing or has a mistake; each mistake is logged as
    // "file:line:column: what is wrong".
    static RefPtr<Node> load(const std::string& path);
    // Puts a class of the game in place of a type: the function makes an empty one. Null brings the engine's back.
    static void setFactory(const std::string& type, std::function<RefPtr<Node>()> fn);
    // An empty node of that type, from the factory or the engine; null for an unknown one.
    static RefPtr<Node> createNode(const std::string& type);
    static void clearCache();
};

// The free text that a node of a scene file carries as "data".
class SceneFileData : public Component {
public:
    static constexpr const char* componentName = "SceneFileData";
    static RefPtr<SceneFileData> create(const std::string& text);
    // The data of that node, or an empty text.
    static std::string of(const Node* node);

    const std::string& text() const { return content; }

private:
    std::string content;
};

} // namespace engine
