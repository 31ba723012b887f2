#pragma once

#include "engine/core/Color.h"
#include "engine/core/Rect.h"
#include "engine/core/RefPtr.h"
#include "engine/nodes/Transform.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Action;
class Component;
class TouchListener;

// One thing on the screen, or a place that others hang on. The parent owns the child; plain pointers only look.
// Everything here belongs to the main thread; only the last release may happen elsewhere, and destruction then waits
// for the main thread.
//
// Functions that keep a node take a RefPtr, functions that only look take a plain pointer. Null is always allowed and
// does nothing.
class Node : public Ref {
public:
    static RefPtr<Node> create();
    virtual bool init();

    // What it is called.
    const std::string& name() const { return nodeName; }
    void setName(std::string name);
    int tag() const { return nodeTag; }
    void setTag(int tag) { nodeTag = tag; }

    // Where it is. Design units, y up, rotation in degrees clockwise and kept as set.
    Vec2 position() const { return place; }
    void setPosition(Vec2 position);
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    void setPositionX(float x) { setPosition(Vec2{x, place.y}); }
    void setPositionY(float y) { setPosition(Vec2{place.x, y}); }
    // A share of the parent's size, also outside 0..1; follows the parent's size until the next setPosition.
    void setNormalizedPosition(Vec2 share);
    // False after a setPosition.
    bool hasNormalizedPosition() const { return followsParent; }
    Vec2 normalizedPosition() const;
    Size size() const { return extent; }
    virtual void setSize(Size size);
    Vec2 anchor() const { return anchorPoint; }
    virtual void setAnchor(Vec2 anchor);
    float scaleX() const { return scaling.x; }
    float scaleY() const { return scaling.y; }
    // Of both; the horizontal one where they differ.
    float scale() const { return scaling.x; }
    virtual void setScale(float scale);
    void setScale(float x, float y);
    void setScaleX(float x) { setScale(x, scaling.y); }
    void setScaleY(float y) { setScale(scaling.x, y); }
    float rotation() const { return turn; }
    void setRotation(float degrees);
    float skewX() const { return skewing.x; }
    float skewY() const { return skewing.y; }
    void setSkewX(float degrees);
    void setSkewY(float degrees);

    // How it looks.
    int z() const { return order; }
    void setZ(int z);
    bool visible() const { return shown; }
    virtual void setVisible(bool visible);
    uint8_t opacity() const { return tint.a; }
    virtual void setOpacity(uint8_t opacity);
    // The opacity is a property of its own: the color's alpha is ignored here and always 255 when read.
    Color color() const { return {tint.r, tint.g, tint.b, 255}; }
    virtual void setColor(Color color);
    bool cascadeOpacity() const { return cascadesOpacity; }
    void setCascadeOpacity(bool cascade);
    bool cascadeColor() const { return cascadesColor; }
    void setCascadeColor(bool cascade);

    // The tree.
    Node* parent() const { return parentNode; }
    // In order of adding, whatever z says.
    virtual const std::vector<RefPtr<Node>>& children() const { return childNodes; }
    // The child is in the list and parent() is set, then its setParent runs, then, if this node is running, its
    // onEnter. A node that has a parent is refused.
    virtual void addChild(const RefPtr<Node>& child);
    virtual void addChild(const RefPtr<Node>& child, int z);
    // onExit if running, clean-up, out of the list, setParent(nullptr). Clean-up ends actions, timelines and timers;
    // without it they wait and go on after re-adding. Touch and click callbacks survive both.
    void removeFromParent() { removeFromParentAndCleanup(true); }
    virtual void removeFromParentAndCleanup(bool cleanup);
    virtual void removeChild(Node* child, bool cleanup = true);
    virtual void removeAllChildren();
    // Told by addChild and removal: where a node looks up its siblings and grandparents.
    virtual void setParent(Node* parent);

    // The first direct child of that name or tag, or null.
    Node* child(std::string_view name) const;
    Node* childByTag(int tag) const;
    // The first one below, by its plain name or by a path of plain names ("panel/text"), in the order of find("//...").
    Node* descendant(std::string_view path) const;
    // The pattern is an ECMAScript expression for the whole name. Direct children; with "//" in front all descendants,
    // each node's children as a group before any grandchild; "a/b" goes on from each match to its children. Stops when
    // fn returns true. An invalid pattern matches nothing.
    void find(std::string_view pattern, const std::function<bool(Node*)>& fn) const;

    // Life in the running scene.
    bool isRunning() const { return running; }
    // At every entry and every leaving; the base versions pass it on to components and children.
    virtual void onEnter();
    virtual void onExit();
    // Called at every leaving, after onExit.
    void setOnExit(std::function<void()> fn);

    // Time. All of it waits while the node is outside of the running scene; hidden nodes go on.

    // update(dt) each frame. Starting twice is one; starting before the node enters is fine. Clean-up leaves it on.
    void startUpdates();
    void stopUpdates();
    virtual void update(float dt);
    // At most one call per frame, with the time since the last. The same key again replaces the earlier timer.
    void every(float seconds, const std::string& key, std::function<void(float)> fn);
    // Once, after that time.
    void once(float seconds, const std::string& key, std::function<void(float)> fn);
    void cancel(const std::string& key);
    void cancelAll();

    // An action acts from the next frame on. It runs on one node at a time.
    void run(const RefPtr<Action>& action);
    void stop(Action* action);
    void stopByTag(int tag);
    // Timelines too.
    void stopAll();
    // The newest running one with that tag, or null.
    Action* action(int tag) const;
    // Timelines that reached their end do not count.
    int runningActions() const;

    // Components: one of each name, freed with the node.
    bool addComponent(const RefPtr<Component>& component);
    Component* component(std::string_view name) const;

    // Touch: heard while the node is in the running scene, topmost drawn first.
    void addTouchListener(const RefPtr<TouchListener>& listener);
    void removeTouchListener(TouchListener* listener);

    // Places of other spaces.

    // From this node's space to the scene's, and back.
    Vec2 toWorld(Vec2 point) const;
    Vec2 toLocal(Vec2 point) const;
    // In the parent's space, with scale and rotation.
    Rect boundingBox() const;
    const Transform& toParentTransform() const;
    Transform worldTransform() const;

    // Draws the node and its children, once per drawn frame. The base sorts the children by z and calls draw().
    virtual void visit();
    // Whether a finger at that place of the scene cannot reach what lies below this node in the tree: a scroll view
    // cuts off what is outside of it.
    virtual bool cutsOff(Vec2) const { return false; }

    // For make and for derived classes; a node is never a local variable.
    Node();

protected:
    ~Node() override;
    void destroy() const noexcept override;

    // Draws this node alone. The renderer's transform and tint are set.
    virtual void draw() {}
    // The children in the order of drawing.
    const std::vector<Node*>& drawingOrder() const;
    // For nodes whose own anchor does not shift them (layers).
    bool ignoresAnchorPoint = false;
    // After anything that changes where the node or its children lie.
    void transformChanged() { transformDirty = true; }

    // For the node's parent, and for a scene: onEnter, and onExit with the setOnExit function.
    void enter();
    void leave();
    // Ends the actions, timelines and timers of the whole subtree.
    void cleanup();

private:
    friend class Renderer;
    friend class Scheduler;
    friend class ActionRunner;
    friend class TouchDispatcher;
    friend class NodeHandle;
    struct Extras;

    Extras& more();
    void attachChild(const RefPtr<Node>& child, int z);
    void detachChild(Node* child, bool cleanup);
    void follow(Size parentSize);
    void dropEndedTimelines();
    void startTimer(float seconds, const std::string& key, std::function<void(float)> fn, bool once);

    std::string nodeName;
    int nodeTag = -1;
    int order = 0;
    Vec2 place;
    Size extent;
    Vec2 anchorPoint;
    Vec2 scaling{1, 1};
    Vec2 skewing;
    float turn = 0;
    Color tint;
    bool shown = true;
    bool cascadesOpacity = false;
    bool cascadesColor = false;
    bool running = false;
    bool leaving = false;
    bool followsParent = false;
    mutable bool transformDirty = true;
    mutable bool orderDirty = false;

    Node* parentNode = nullptr;
    std::vector<RefPtr<Node>> childNodes;
    mutable std::vector<Node*> sortedChildren;
    mutable Transform localTransform;
    // Timers, actions, components and listeners: most nodes have none.
    std::unique_ptr<Extras> extras;
};

} // namespace engine
