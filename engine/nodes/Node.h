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

// Something on the screen, or an invisible group of other nodes. Main thread only. A node lives as long as it has a
// parent or a RefPtr refers to it. The last RefPtr may be released on any thread. The node is then destroyed on the
// main thread.
//
// Functions that keep a node take a RefPtr, others a plain pointer. Null is always allowed and does nothing.
class Node : public Ref {
public:
    static RefPtr<Node> create();
    virtual bool init();

    // Name and tag.
    const std::string& name() const { return nodeName; }
    void setName(std::string name);
    int tag() const { return nodeTag; }
    void setTag(int tag) { nodeTag = tag; }

    // Position and shape. Lengths are in design units, y points up, and angles are in degrees, clockwise. rotation()
    // returns what was set, even if it is more than a full turn.
    Vec2 position() const { return place; }
    void setPosition(Vec2 position);
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    void setPositionX(float x) { setPosition(Vec2{x, place.y}); }
    void setPositionY(float y) { setPosition(Vec2{place.x, y}); }
    // Places the node at a fraction of the parent's size, which may be negative or above 1. The position follows the
    // parent's size until the next setPosition.
    void setNormalizedPosition(Vec2 share);
    // Returns whether the position follows the parent's size.
    bool hasNormalizedPosition() const { return followsParent; }
    Vec2 normalizedPosition() const;
    Size size() const { return extent; }
    virtual void setSize(Size size);
    Vec2 anchor() const { return anchorPoint; }
    virtual void setAnchor(Vec2 anchor);
    float scaleX() const { return scaling.x; }
    float scaleY() const { return scaling.y; }
    // Returns the horizontal scale, from which the vertical one may differ.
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

    // Appearance.
    int z() const { return order; }
    void setZ(int z);
    bool visible() const { return shown; }
    virtual void setVisible(bool visible);
    uint8_t opacity() const { return tint.a; }
    virtual void setOpacity(uint8_t opacity);
    // Colours have no alpha here: setColor ignores it and color() always returns 255. Use the opacity instead.
    Color color() const { return {tint.r, tint.g, tint.b, 255}; }
    virtual void setColor(Color color);
    bool cascadeOpacity() const { return cascadesOpacity; }
    void setCascadeOpacity(bool cascade);
    bool cascadeColor() const { return cascadesColor; }
    void setCascadeColor(bool cascade);

    // Parent and children.
    Node* parent() const { return parentNode; }
    // In the order in which they were added, regardless of z.
    virtual const std::vector<RefPtr<Node>>& children() const { return childNodes; }
    // Appends the child to the list, calls its setParent and then, if this node is running, its onEnter. Refuses a node
    // that has a parent already or that contains this one.
    virtual void addChild(const RefPtr<Node>& child);
    virtual void addChild(const RefPtr<Node>& child, int z);
    // Removes the node from its parent. This calls onExit if the node is running, and then setParent(nullptr). With
    // `cleanup`, it also stops all actions, timelines and timers of the node and its descendants. Without it, they
    // pause until the node is added again. Touch and click callbacks are kept in both cases.
    void removeFromParent() { removeFromParentAndCleanup(true); }
    virtual void removeFromParentAndCleanup(bool cleanup);
    virtual void removeChild(Node* child, bool cleanup = true);
    virtual void removeAllChildren();
    // Called when the node was added to a parent, and with null when it was removed. Override it to look up siblings or
    // ancestors.
    virtual void setParent(Node* parent);

    // Returns the first direct child with that name or tag, or null.
    Node* child(std::string_view name) const;
    Node* childByTag(int tag) const;
    // Returns the first descendant with that name, or the one at the end of a path of names ("panel/text"), or null.
    // Names are compared literally. The search order is that of find("//...").
    Node* descendant(std::string_view path) const;
    // Calls fn for each child whose whole name matches the pattern, an ECMAScript regular expression, until fn returns
    // true. "a/b" finds the children b of each child a. With "//" in front, the search starts from this node and from
    // every descendant; it tests all children of a node before any grandchild. An invalid pattern matches nothing.
    void find(std::string_view pattern, const std::function<bool(Node*)>& fn) const;

    // Entering and leaving the running scene.
    bool isRunning() const { return running; }
    // Called each time the node enters or leaves the running scene. Overrides must call the base version, which
    // notifies components and children.
    virtual void onEnter();
    virtual void onExit();
    // Sets a function that is called after each onExit.
    void setOnExit(std::function<void()> fn);

    // Updates, timers and actions. They pause while the node is outside of the running scene, but not while it is
    // hidden.

    // Calls update(dt) in each frame from now on. dt is the time since the last frame, in seconds. Can be called before
    // the node enters the scene. The clean-up of a removed node doesn't stop its updates.
    void startUpdates();
    void stopUpdates();
    virtual void update(float dt);
    // Calls fn at this interval, but at most once per frame, with the seconds since its last call. Replaces any timer
    // of the node with the same key.
    void every(float seconds, const std::string& key, std::function<void(float)> fn);
    // Calls fn once, after that many seconds. Replaces any timer with the same key, too.
    void once(float seconds, const std::string& key, std::function<void(float)> fn);
    void cancel(const std::string& key);
    void cancelAll();

    // Starts an action. A timeline starts immediately, any other action when the frame loop next updates all actions.
    // An action can run on only one node at a time.
    void run(const RefPtr<Action>& action);
    void stop(Action* action);
    void stopByTag(int tag);
    // Stops all actions, including timelines.
    void stopAll();
    // Returns the latest action with that tag, or null.
    Action* action(int tag) const;
    // Returns the number of actions, not counting timelines that have reached their end.
    int runningActions() const;

    // Components. A node can have one of each name and releases them when it is destroyed.
    bool addComponent(const RefPtr<Component>& component);
    Component* component(std::string_view name) const;

    // Touch listeners. They receive touches while the node is in the running scene, those of the topmost node first.
    void addTouchListener(const RefPtr<TouchListener>& listener);
    void removeTouchListener(TouchListener* listener);

    // Coordinates.

    // Convert a point from this node's coordinates to the scene's, and back.
    Vec2 toWorld(Vec2 point) const;
    Vec2 toLocal(Vec2 point) const;
    // Returns the box around the scaled and rotated node, in the parent's coordinates.
    Rect boundingBox() const;
    const Transform& toParentTransform() const;
    Transform worldTransform() const;

    // Draws the node and its children, once per drawn frame. The base version draws the children in the order of their
    // z, and calls draw() after those with a negative z.
    virtual void visit();
    // Returns whether touches at this point of the scene can't reach the node's descendants. A scroll view returns true
    // outside of its own area, since its content is hidden there.
    virtual bool cutsOff(Vec2) const { return false; }

    // For make() and derived classes. Nodes are never local variables.
    Node();

protected:
    ~Node() override;
    void destroy() const noexcept override;

    // Draws this node without its children. The renderer's transform and tint are set already.
    virtual void draw() {}
    // The children in drawing order. A child that is removed during a loop over them becomes null.
    const std::vector<Node*>& drawingOrder() const;
    // If true, the anchor is only the pivot of rotation and scaling, and position() is the lower left corner. Used by
    // layers.
    bool ignoresAnchorPoint = false;
    // Must be called after any change that affects toParentTransform().
    void transformChanged() { transformDirty = true; }

    // For the node's parent and for scenes: enter() calls onEnter, leave() calls onExit and then the setOnExit
    // function.
    void enter();
    void leave();
    // Stops the actions, timelines and timers of the node and its descendants.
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
    // Timers, actions, components and listeners. Null for most nodes, which have none.
    std::unique_ptr<Extras> extras;
};

} // namespace engine
