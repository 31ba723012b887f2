/*
 * Checks the node tree: the order of notifications, searching, placement, and what happens to
 * actions, timers and components when nodes come and go. Diary nodes write their events into a
 * list owned by the test, which is then compared as a whole. Tests that need a running scene get
 * it from runScene(), and time moves only when a test calls step() or advance().
 */
#include "engine/actions/Actions.h"
#include "engine/app/Scene.h"
#include "engine/nodes/Component.h"
#include "engine/nodes/Layer.h"
#include "engine/testing/Testing.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace engine::testing;

namespace {

// Node that records when it's added, enters the scene, leaves it and is destroyed.
class Diary : public Node {
public:
    static RefPtr<Diary> create(const std::string& name, std::vector<std::string>& lines) {
        auto node = make<Diary>(lines);
        node->setName(name);
        return node;
    }
    // Keeps a reference to the test's list, so the list must be declared before the nodes and
    // outlive them.
    explicit Diary(std::vector<std::string>& all) : lines(all) {}
    ~Diary() override { lines.push_back(name() + " ends"); }

    void setParent(Node* parent) override {
        // The node must already be among its siblings.
        const bool listed = parent && parent->children().back() == this;
        // Written before Node::setParent(), so the line marks the moment of the call, and a node
        // that isn't yet the last child shows up as "joins unlisted".
        lines.push_back(name() + (parent ? listed ? " joins" : " joins unlisted" : " leaves"));
        Node::setParent(parent);
    }
    void onEnter() override {
        // Written before the base class passes the event on to the children, so a parent's line
        // precedes theirs. onExit() does the reverse, and children come first.
        lines.push_back(name() + " enters");
        Node::onEnter();
    }
    void onExit() override {
        Node::onExit();
        lines.push_back(name() + " exits");
    }
    void update(float) override { ++updates; }

    int updates = 0;

private:
    std::vector<std::string>& lines;
};

RefPtr<Node> named(const std::string& name, std::vector<RefPtr<Node>> children = {}) {
    auto node = Node::create();
    node->setName(name);
    for (const auto& child : children)
        node->addChild(child);
    return node;
}

// The step lets the scene start running, so nodes added afterwards enter at once.
RefPtr<Scene> runScene() {
    startTest();
    auto scene = Scene::create();
    showScene(scene);
    step();
    return scene;
}

} // namespace

TEST(Nodes, AreNotifiedOfAddingAndRemovingInOrder) {
    const auto scene = runScene();
    std::vector<std::string> lines;
    {
        const auto parent = Diary::create("parent", lines);
        parent->addChild(Diary::create("child", lines));
        // Runs after the whole onExit() has returned, hence after "parent exits" but before
        // "parent leaves".
        parent->setOnExit([&lines] { lines.push_back("told of the exit"); });
        scene->addChild(parent);
        parent->removeFromParent();
    }
    EXPECT_EQ(lines, (std::vector<std::string>{"child joins", "parent joins", "parent enters", "child enters",
                                               "child exits", "parent exits", "told of the exit", "parent leaves",
                                               "parent ends", "child ends"}));
}

TEST(Nodes, CanBeRemovedWhileTheyEnterTheScene) {
    struct Closer : Node {
        void onEnter() override {
            Node::onEnter();
            // Takes the popup out of the scene while the popup is still letting its children
            // enter. The later sibling "last" must not be left running.
            parent()->removeFromParent();
        }
    };
    const auto scene = runScene();
    const auto last = named("last");
    const auto popup = named("popup", {make<Closer>(), last});
    scene->addChild(popup);
    EXPECT_FALSE(popup->isRunning());
    EXPECT_FALSE(last->isRunning());
}

TEST(Nodes, RefuseASecondParentAndCycles) {
    const auto scene = runScene();
    const auto inner = named("inner");
    const auto outer = named("outer", {inner});
    // Each of the four calls must change nothing: inner already has a parent, outer is above
    // inner, a node can't contain itself, and null is no node.
    scene->addChild(inner);
    inner->addChild(outer);
    outer->addChild(outer);
    outer->addChild(nullptr);
    EXPECT_EQ(inner->parent(), outer);
    EXPECT_TRUE(scene->children().empty() && inner->children().empty());
    EXPECT_TRUE(logged("nodes: cannot add"));
}

TEST(Nodes, AreFoundByPatterns) {
    startTest();
    const auto root = named("root", {named("a", {named("coin_2"), named("panel", {named("text")})}), named("coin_1"),
                                     named("panel", {named("other"), named("text")}), named("x.png")});
    // Without "//" a pattern starts at the direct children, with it at any depth. A node's
    // matching children come first, then the search goes down into each child in turn. So "//.*"
    // gives the four children of the root, then everything below "a", then what is below the
    // root's own panel.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"coin_1", {"coin_1"}},
        {"coin_2", {}},
        {"//coin_.*", {"coin_1", "coin_2"}}, // a later child before an earlier grandchild
        {"//coin", {}},                      // the whole name
        {"panel/.*", {"other", "text"}},
        {"//panel/text", {"text", "text"}},
        {"x.png", {"x.png"}},
        {"//(", {}},
        {"//.*", {"a", "coin_1", "panel", "x.png", "coin_2", "panel", "text", "other", "text"}},
    };
    for (const auto& [pattern, names] : cases) {
        std::vector<std::string> found;
        root->find(pattern, [&found](Node* node) {
            found.push_back(node->name());
            // False lets the search go on to the next match.
            return false;
        });
        EXPECT_EQ(found, names) << pattern;
    }
    // The root's own panel is meant, not the one below "a", which has a text as well.
    EXPECT_EQ(root->descendant("panel/text"), root->child("panel")->child("text"));
    EXPECT_EQ(root->descendant("x.png"), root->children().back());
    // descendant() takes names literally, so ".*" matches nothing.
    EXPECT_EQ(root->descendant(".*"), nullptr);

    // The callback may remove the node that it gets.
    root->find("//.*", [](Node* node) {
        node->removeFromParent();
        return false;
    });
    EXPECT_TRUE(root->children().empty());
}

TEST(Nodes, ArePlacedAndRotatedAroundTheirAnchor) {
    startTest();
    const auto parent = named("parent");
    parent->setSize({200, 100});
    const auto node = named("node");
    parent->addChild(node);
    node->setSize({20, 10});
    node->setAnchor({0.5f, 0.5f});
    node->setNormalizedPosition({0.5f, 2});
    // Half of the width 200 and twice the height 100.
    EXPECT_EQ(node->position(), (Vec2{100, 200}));
    parent->setSize({100, 100});
    // The normalized position follows the new size to (50, 200). Half the node's size, (10, 5), is
    // then taken off to get the corner.
    EXPECT_EQ(node->boundingBox(), (Rect{40, 195, 20, 10}));

    // Rotation is clockwise, so the middle of the right edge moves down.
    node->setPosition(0, 0);
    node->setRotation(90);
    // Moved after the node was rotated, so the node's world position must follow a change in its
    // parent alone.
    parent->setPosition(7, 0);
    // This point is 10 to the right of the anchor at (10, 5). Turned clockwise it lies 10 below,
    // and the parent adds 7 to x.
    const Vec2 right = node->toWorld({20, 5});
    EXPECT_NEAR(right.x, 7, 1e-4);
    EXPECT_NEAR(right.y, -10, 1e-4);
    EXPECT_NEAR(node->toLocal(right).x, 20, 1e-4);

    // A layer is rotated and scaled around its anchor, but the anchor doesn't shift it.
    setDesignSize({100, 50});
    const auto layer = Layer::create();
    EXPECT_EQ(layer->boundingBox(), (Rect{0, 0, 100, 50}));
    layer->setScale(0.5f);
    // The anchor is the middle, (50, 25), and half of the scaled size is (25, 12.5).
    EXPECT_EQ(layer->boundingBox(), (Rect{25, 12.5f, 50, 25}));
    layer->setIgnoresAnchor(false);
    // Now the anchor itself lies at the position (0, 0), so the box reaches equally far to both
    // sides of it.
    EXPECT_EQ(layer->boundingBox(), (Rect{-25, -12.5f, 50, 25}));
}

TEST(Nodes, KeepActionsAndTimersIfRemovedWithoutCleanup) {
    const auto scene = runScene();
    std::vector<std::string> lines;
    const auto node = Diary::create("node", lines);
    int ticks = 0;
    node->startUpdates();
    // A second call must not make update() run twice per step. Otherwise, there would be 60
    // updates below, not 30.
    node->startUpdates();
    node->every(0.1f, "tick", [&ticks](float) { ++ticks; });
    node->run(moveTo(1, {60, 0}));
    advance(0.5);
    // Outside a scene, time doesn't count for the node.
    EXPECT_EQ(node->updates, 0);

    scene->addChild(node);
    advance(0.5);
    EXPECT_EQ(node->updates, 30);
    EXPECT_EQ(ticks, 5);
    EXPECT_NEAR(node->position().x, 30, 0.1);

    // Without cleanup, the action and the timer only pause. The half second outside the scene is
    // lost, and the move covers its second half after the node is back.
    node->removeFromParentAndCleanup(false);
    advance(0.5);
    scene->addChild(node);
    advance(0.5);
    EXPECT_EQ(ticks, 10);
    EXPECT_EQ(node->position(), (Vec2{60, 0}));

    node->run(moveTo(1, {0, 0}));
    // This way of removing cleans up, so neither the move nor the timer resumes when the node
    // returns.
    node->removeFromParent();
    scene->addChild(node);
    advance(0.5);
    EXPECT_EQ(node->position(), (Vec2{60, 0}));
    EXPECT_EQ(ticks, 10);
    EXPECT_EQ(node->runningActions(), 0);
}

TEST(Nodes, AreDestroyedOnTheMainThread) {
    startTest();
    std::vector<std::string> lines;
    RefPtr<Node> node = Diary::create("node", lines);
    // The reference is moved, not copied, so the other thread really drops the last one. The node
    // must then wait for the main thread's next step.
    std::thread([held = std::move(node)]() mutable { held = nullptr; }).join();
    EXPECT_TRUE(lines.empty());
    step();
    EXPECT_EQ(lines.size(), 1u);
}

TEST(Nodes, HaveOneComponentOfEachName) {
    struct Part : Component {
        Part() { setName("part"); }
        void onAdd() override { happened += "a"; }
        void onEnter() override { happened += "e"; }
        void onExit() override { happened += "x"; }
        void onRemove() override { happened += "r"; }
        std::string happened;
    };
    const auto scene = runScene();
    const auto part = make<Part>();
    {
        const auto node = named("node");
        EXPECT_TRUE(node->addComponent(part));
        // Refused because of the name, although it's a different object. The first part stays.
        EXPECT_FALSE(node->addComponent(make<Part>()));
        EXPECT_EQ(node->component("part"), part);
        scene->addChild(node);
        node->removeFromParent();
    }
    EXPECT_EQ(part->happened, "aexr");
    // The part outlives its node here, so its pointer to the owner must have been cleared.
    EXPECT_EQ(part->owner(), nullptr);
}
