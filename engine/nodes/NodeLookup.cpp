#include "engine/nodes/Node.h"

#include <regex>

namespace engine {

namespace {

// One name of a path. Lookups are frequent, so a regular expression is only used if the name has special characters.
class Name {
public:
    Name(std::string_view text, bool isPattern) : plain(text) {
        if (isPattern && text == ".*")
            any = true;
        else if (isPattern && text.find_first_of("\\^$.|?*+()[]{}") != std::string_view::npos)
            expression = std::make_unique<std::regex>(text.begin(), text.end());
    }

    bool matches(const std::string& name) const {
        if (expression)
            return std::regex_match(name, *expression);
        return any || name == plain;
    }

private:
    std::string_view plain;
    std::unique_ptr<std::regex> expression;
    bool any = false;
};

class Search {
public:
    Search(std::string_view path, bool isPattern, const std::function<bool(Node*)>& visitor) : fn(visitor) {
        for (size_t start = 0; start <= path.size();) {
            const size_t end = std::min(path.find('/', start), path.size());
            names.emplace_back(path.substr(start, end - start), isPattern);
            start = end + 1;
        }
    }

    // Calls fn for the nodes below `node` that match the path from the name at `level` on. If `deep` is set, that name
    // can match at any depth. Returns true if fn ended the search. Tests all children of a node before any grandchild.
    bool below(const Node* node, size_t level, bool deep) {
        const auto& children = node->children();
        for (size_t i = 0; i < children.size();) {
            const Node* child = children[i].get();
            if (names[level].matches(child->name()) && reached(children[i].get(), level))
                return true;
            // fn may have removed the child.
            if (i < children.size() && children[i].get() == child)
                ++i;
        }
        for (size_t i = 0; deep && i < children.size(); ++i) {
            if (below(children[i].get(), level, true))
                return true;
        }
        return false;
    }

private:
    bool reached(Node* node, size_t level) {
        if (level + 1 < names.size())
            return below(node, level + 1, false);
        // Keep these nodes alive, since the search continues through them even if fn removes them.
        for (Node* above = node; above; above = above->parent())
            held.emplace_back(above);
        return fn(node);
    }

    std::vector<Name> names;
    const std::function<bool(Node*)>& fn;
    std::vector<RefPtr<Node>> held;
};

} // namespace

Node* Node::child(std::string_view name) const {
    for (const auto& child : children()) {
        if (child->nodeName == name)
            return child;
    }
    return nullptr;
}

Node* Node::childByTag(int tag) const {
    for (const auto& child : children()) {
        if (child->nodeTag == tag)
            return child;
    }
    return nullptr;
}

Node* Node::descendant(std::string_view path) const {
    Node* found = nullptr;
    const std::function<bool(Node*)> take = [&found](Node* node) {
        found = node;
        return true;
    };
    Search(path, false, take).below(this, 0, true);
    return found;
}

void Node::find(std::string_view pattern, const std::function<bool(Node*)>& fn) const {
    const bool deep = pattern.starts_with("//");
    if (deep)
        pattern.remove_prefix(2);
    try {
        Search(pattern, true, fn).below(this, 0, deep);
    } catch (const std::regex_error&) {
        // An invalid pattern matches nothing.
    }
}

} // namespace engine
