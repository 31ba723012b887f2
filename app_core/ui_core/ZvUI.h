#pragma once

#include "engine/core/RefPtr.h"
#include "engine/core/Size.h"
#include "engine/core/Vec2.h"
#include "engine/widgets/Widget.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {
class Action;
class Button;
class ListView;
class Sprite;
class Text;
class Timeline;
struct TimelineKey;
} // namespace engine

class BaseScrollViewWithSpinner;
class ZvMenuItem;
class ZvSprite;
enum class FontSize : int32_t;

// Helpers with which every screen loads its scene file, finds its nodes, connects its buttons, plays its animations and
// changes its texts and pictures.
//
// Names are regular expressions that must match the whole name of a node. Look-ups return plain pointers; store them,
// since each look-up searches the tree. All functions accept null and then do nothing.
class ZvUI {
public:
    static constexpr float buttonZoom = -0.05f;

    using EventFrameFn = std::function<void(const engine::TimelineKey& key)>;

    // Loading and text fitting.

    // Returns the node tree of a scene file, with a ZvComExtensionData on every node, or null if the file can't be
    // loaded.
    static engine::RefPtr<engine::Node> createNodeFromTessel(const std::string& path);
    static void initComExtensionRecursive(engine::Node* node);
    // Shrinks a text that is wider than designed. With applyMaxScale, a text that fits is reset to its designed scale.
    static void scaleToFitUITextUsingComExtension(engine::Node* node, bool applyMaxScale);
    static void scaleToFitUITextRecursiveUsingComExtension(engine::Node* node, bool applyMaxScale);
    // Translates all texts of a tree and fits them into their space. Call it after changing texts.
    static void translateAndFit(engine::Node* node);

    // Look-ups.
    static engine::Node* findNodeWithName(engine::Node* node, const std::string& name, bool recursive = true);
    static std::vector<engine::Node*> findAllNodesWithName(engine::Node* node, const std::string& name,
                                                           bool recursive = true);
    static void findAndSetNodeVisible(engine::Node* node, const std::string& name, bool visible);
    // Returns the first match if it is a T, otherwise null.
    template <typename T>
    static T* find(engine::Node* node, const std::string& name, bool recursive = true) {
        engine::Node* found = findNodeWithName(node, name, recursive);
        T* wanted = dynamic_cast<T*>(found);
        if (found && !wanted)
            noteMissedLookup(node, name);
        return wanted;
    }

    // Like find(), but for a node that some scene files don't have. If it's missing, missedLookups() doesn't list it.
    template <typename T = engine::Node>
    static T* findOptional(engine::Node* node, const std::string& name, bool recursive = true) {
        const auto found = findAllNodesWithName(node, name, recursive);
        return found.empty() ? nullptr : dynamic_cast<T*>(found.front());
    }

    // A look-up that found no node, or one of another type. The cause is usually a wrong name in the code. Players may
    // not notice it, so a test checks missedLookups().
    struct MissedLookup {
        std::string sceneFile;
        std::string name;
        auto operator<=>(const MissedLookup&) const = default;
    };
    static std::vector<MissedLookup> missedLookups();
    static void noteMissedLookup(const engine::Node* node, const std::string& name);

    // Buttons.

    // Finds a button by its name and sets its callback. Returns null if there is no such button. A negative tag keeps
    // the one from the scene file.
    static engine::Button* findAndAttachTesselButton(engine::Node* node, const std::string& name,
                                                     engine::Widget::ClickFn onClick, float zoom = buttonZoom,
                                                     bool recursive = true, int tag = -1);
    static engine::Button* findAndAttachTesselButtonV2(engine::Node* node, const std::string& name,
                                                       engine::Widget::TouchFn onTouch, float zoom = buttonZoom,
                                                       bool recursive = true, int tag = -1);
    static void attachTesselButton(engine::Button* button, engine::Widget::TouchFn onTouch, float zoom = buttonZoom);

    // Timeline animations.

    // Loads a scene file and starts one of its animations. If the animation exists, `duration` is set to its length in
    // seconds.
    static engine::RefPtr<engine::Node> getAnimatedNodeFromTessel(const std::string& path, const std::string& animation,
                                                                  bool loop = false, bool removeOnEnd = false,
                                                                  std::function<void()> onEnd = nullptr,
                                                                  float* duration = nullptr);
    // Plays the animation onceName once, then loopName in a loop. playOnce and playLoop select which of the two are
    // played. Returns true if onceName was started. onOnceEnd is called after onceName, onLoopEnd after each cycle of
    // loopName. If `reuse` is set and a timeline already runs on the node, that one plays them and keeps its event
    // callback.
    static bool runRepeatOrNonRepeatAnim(engine::Node* node, const std::string& path, bool playOnce, bool playLoop,
                                         const std::string& onceName, const std::string& loopName,
                                         std::function<void()> onOnceEnd = nullptr,
                                         std::function<void()> onLoopEnd = nullptr, bool reuse = false,
                                         EventFrameFn onEvent = nullptr);
    static bool runRepeatOrNonRepeatAnimFuncPtrs(engine::Node* node, const std::string& path, bool playOnce,
                                                 bool playLoop, const std::string& onceName,
                                                 const std::string& loopName,
                                                 const std::shared_ptr<std::function<void()>>& onOnceEnd,
                                                 const std::shared_ptr<std::function<void()>>& onLoopEnd);
    static void preloadAllSoundsInTimeline(engine::Timeline* timeline);
    // Makes the timeline's events play sounds and start or stop particles. onEvent receives the events of the node
    // "event_callback_node".
    static void setCallbacksForSoundEvents(engine::Timeline* timeline, EventFrameFn onEvent = nullptr);
    static engine::Timeline* getExistingTimelineOnNode(engine::Node* node);
    // Changes the look of a node to the state with this number. For a change from 1 to 2, it plays the scene file's
    // animation "transition_from_1_to_2" or "intro_2" once, then "loop_animation_2" in a loop. With `instant`, it
    // prefers "instant_to_2" to the first two. Does nothing unless visualStateEnabled is set in the node's
    // ZvComExtensionData.
    static void changeVisualStateWithAnimation(engine::Node* node, const std::string& path, int newState,
                                               bool instant = false);
    static void createAnimationTimelineInZvComExtension(engine::Node* node, const std::string& path);
    // Emits the particles of the node called `particle`. The scene file's animation "animation_<particle>" only sets
    // the frames in which they start and stop. If they accompany another animation that starts now, pass its name as
    // referenceAnimation. Without stopAtEnd, they don't stop.
    static void runParticleNodeFromTimeLine(engine::Node* root, const std::string& path, const std::string& particle,
                                            const std::string& referenceAnimation = "", float framesPerSecond = 60,
                                            bool stopAtEnd = true);
    static void hideParticleRecursive(engine::Node* node, const std::string& name);
    // A node called "FileNode_coin" embeds the scene file coin.csb. These functions play an animation of such an
    // embedded file. `path` is the scene file that contains the node.
    static void runInnerLoopActionAnimationOnFileNode(engine::Node* node, const std::string& path,
                                                      const std::string& animation);
    static void runInnerNonLoopActionOnFileNode(engine::Node* node, const std::string& path,
                                                const std::string& animation);
    static void runInnerLoopActionAnimationOnFileNodeChildren(engine::Node* node, const std::string& path,
                                                              const std::string& animation);
    static void runInnerNonLoopActionOnFileNodeChildren(engine::Node* node, const std::string& path,
                                                        const std::string& animation);
    // Replace the position or skew in all keyframes from firstFrame to lastFrame, both included. namePrefix limits the
    // change to nodes whose names start with it. Call these functions before the animation plays.
    static void setPositionInTimeline(engine::Timeline* timeline, int firstFrame, int lastFrame, engine::Vec2 position,
                                      const std::string& namePrefix = "");
    static void setSkewInTimeline(engine::Timeline* timeline, int firstFrame, int lastFrame, float skewX, float skewY);

    // Texts.
    static void fitUITextWithScaling(engine::Text* text, engine::Size box);
    // With keepSize, the new text shrinks until it's as small as the old one was on the screen. It never grows again,
    // so don't use this for a text that changes repeatedly.
    static void setuiTextRecursive(engine::Node* node, const std::string& name, const std::string& text,
                                   bool keepSize = false, bool allMatches = false);
    static void addRichTextInPlaceOfUIText(engine::Text* text, const std::string& xml);

    // Pictures. Without allMatches, only the first node of the right type is changed.
    static void setuiImageTextureRecursive(engine::Node* node, const std::string& name, const std::string& image,
                                           bool allMatches = false);
    static void setuiImageTextureByFilePathRecursive(engine::Node* node, const std::string& oldImage,
                                                     const std::string& newImage, bool allMatches = false);
    static void setSpriteTextureRecursive(engine::Node* node, const std::string& name, const std::string& image,
                                          bool allMatches = false);
    static void setSpriteTextureByFilePathRecursive(engine::Node* node, const std::string& oldImage,
                                                    const std::string& newImage, bool allMatches = false);
    static void setuiImageGrayScaleMode(engine::Node* node, const std::string& name, bool grey,
                                        bool allMatches = false);
    static void setuiImageGrayScaleModeRecursive(engine::Node* node, bool grey);
    // Replaces a sprite of a scene file with one that can show a downloaded picture. Until `image` has arrived, it
    // shows the packaged picture `fallback`.
    static ZvSprite* replaceTesselSpriteWithZvSprite(engine::Sprite* sprite, const std::string& image,
                                                     const std::string& fallback);

    // Positions and sizes.
    static void alignNodeToFullScreenTopRight(engine::Node* node, engine::Size designSize, engine::Size screenSize);
    static void alignNodeToFullScreenRight(engine::Node* node, engine::Size screenSize);
    static void alignNodeToFullScreenLeft(engine::Node* node, engine::Size screenSize);
    // Arranges the visible children on both sides of the one at anchorIndex, which doesn't move. gaps[i] is the
    // distance between children i and i + 1.
    static void arrangeItemsHorizontallyWithPadding(engine::Node* parent, const std::vector<float>& gaps,
                                                    int anchorIndex = 0);
    static void arrangeItemsVerticallyWithPadding(engine::Node* node, float padding);
    static void adjustListViewSizeToFitChildren(engine::ListView* list);
    static void adjustAllListViewsSizeWithPrefix(engine::Node* node, const std::string& name);
    static void fitHorizontalScrollviewToFullScreen(BaseScrollViewWithSpinner* holder, engine::Node* centeringNode,
                                                    engine::Size screenSize);
    static void EqualizeSizes(const std::vector<engine::Button*>& buttons);
    // Shows the node named `content` only inside the shape of its descendant named `stencil`.
    static void findAndReplaceClipper(engine::Node* root, const std::string& content, const std::string& stencil);
    static void copyWidgetProperties(engine::Widget* from, engine::Widget* to);
    static void addBoundary(engine::Node* node);

    // Buttons and actions made in code.
    static engine::RefPtr<ZvMenuItem> getButton(const std::string& image);
    static engine::RefPtr<ZvMenuItem> getButtonWithText(const std::string& title, const std::string& font,
                                                        FontSize size);
    static engine::RefPtr<ZvMenuItem> getButtonWithText(const std::string& title, const std::string& image,
                                                        const std::string& font, FontSize size);
    static engine::RefPtr<engine::Action> getTintAndFadeoutAction(float tintSeconds, float fadeSeconds);
};
