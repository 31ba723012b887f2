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

// How every screen loads its scene file, finds its nodes, wires its buttons, plays its animations and changes its texts
// and pictures. Names are patterns for the whole name of a node. Look-ups give plain pointers; keep them, since each
// look-up walks the tree. Null is always allowed and does nothing.
class ZvUI {
public:
    static constexpr float buttonZoom = -0.05f;

    using EventFrameFn = std::function<void(const engine::TimelineKey& key)>;

    // Loading and text fitting.

    // The tree of a scene file, with a ZvComExtensionData on every node; null when it cannot be loaded.
    static engine::RefPtr<engine::Node> createNodeFromTessel(const std::string& path);
    static void initComExtensionRecursive(engine::Node* node);
    // Shrinks a text that is shown wider than it was designed. With the flag, one that fits goes back to its design
    // scale.
    static void scaleToFitUITextUsingComExtension(engine::Node* node, bool applyMaxScale);
    static void scaleToFitUITextRecursiveUsingComExtension(engine::Node* node, bool applyMaxScale);
    // After texts of a tree were changed: into the player's language, then into their places.
    static void translateAndFit(engine::Node* node);

    // Look-ups.
    static engine::Node* findNodeWithName(engine::Node* node, const std::string& name, bool recursive = true);
    static std::vector<engine::Node*> findAllNodesWithName(engine::Node* node, const std::string& name,
                                                           bool recursive = true);
    static void findAndSetNodeVisible(engine::Node* node, const std::string& name, bool visible);
    // The first match, when it is a T.
    template <typename T>
    static T* find(engine::Node* node, const std::string& name, bool recursive = true) {
        engine::Node* found = findNodeWithName(node, name, recursive);
        T* wanted = dynamic_cast<T*>(found);
        if (found && !wanted)
            noteMissedLookup(node, name);
        return wanted;
    }

    // For nodes that a file may do without: missing ones are not noted.
    template <typename T = engine::Node>
    static T* findOptional(engine::Node* node, const std::string& name, bool recursive = true) {
        const auto found = findAllNodesWithName(node, name, recursive);
        return found.empty() ? nullptr : dynamic_cast<T*>(found.front());
    }

    // A look-up that found nothing, or a node of another kind. The player sees nothing of it, a test does.
    struct MissedLookup {
        std::string sceneFile;
        std::string name;
        auto operator<=>(const MissedLookup&) const = default;
    };
    static std::vector<MissedLookup> missedLookups();
    static void noteMissedLookup(const engine::Node* node, const std::string& name);

    // Buttons.

    // A tag below 0 leaves the scene file's. Null when the name matches nothing or no button.
    static engine::Button* findAndAttachTesselButton(engine::Node* node, const std::string& name,
                                                     engine::Widget::ClickFn onClick, float zoom = buttonZoom,
                                                     bool recursive = true, int tag = -1);
    static engine::Button* findAndAttachTesselButtonV2(engine::Node* node, const std::string& name,
                                                       engine::Widget::TouchFn onTouch, float zoom = buttonZoom,
                                                       bool recursive = true, int tag = -1);
    static void attachTesselButton(engine::Button* button, engine::Widget::TouchFn onTouch, float zoom = buttonZoom);

    // Timeline animations.

    // A new tree with one animation started on it. The duration is written when the animation exists.
    static engine::RefPtr<engine::Node> getAnimatedNodeFromTessel(const std::string& path, const std::string& animation,
                                                                  bool loop = false, bool removeOnEnd = false,
                                                                  std::function<void()> onEnd = nullptr,
                                                                  float* duration = nullptr);
    // Plays one animation once, then another in a loop; true when the first was started. Its end is called once, the
    // loop's end at every cycle. With reuse a timeline that runs on the node already is taken, and keeps its event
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
    // Sounds, particles and the caller's callback for "event_callback_node".
    static void setCallbacksForSoundEvents(engine::Timeline* timeline, EventFrameFn onEvent = nullptr);
    static engine::Timeline* getExistingTimelineOnNode(engine::Node* node);
    // Moves a node whose visualStateEnabled is set to another numbered state, with the animations that its file has.
    static void changeVisualStateWithAnimation(engine::Node* node, const std::string& path, int newState,
                                               bool instant = false);
    static void createAnimationTimelineInZvComExtension(engine::Node* node, const std::string& path);
    // Emits for as long as the file's animation "animation_<particle name>" lasts.
    static void runParticleNodeFromTimeLine(engine::Node* root, const std::string& path, const std::string& particle,
                                            const std::string& referenceAnimation = "", float framesPerSecond = 60,
                                            bool stopAtEnd = true);
    static void hideParticleRecursive(engine::Node* node, const std::string& name);
    // Animations of the file that a node "FileNode_<file>" embeds.
    static void runInnerLoopActionAnimationOnFileNode(engine::Node* node, const std::string& path,
                                                      const std::string& animation);
    static void runInnerNonLoopActionOnFileNode(engine::Node* node, const std::string& path,
                                                const std::string& animation);
    static void runInnerLoopActionAnimationOnFileNodeChildren(engine::Node* node, const std::string& path,
                                                              const std::string& animation);
    static void runInnerNonLoopActionOnFileNodeChildren(engine::Node* node, const std::string& path,
                                                        const std::string& animation);
    // Rewrite keys between two frames, both included, before they play.
    static void setPositionInTimeline(engine::Timeline* timeline, int firstFrame, int lastFrame, engine::Vec2 position,
                                      const std::string& namePrefix = "");
    static void setSkewInTimeline(engine::Timeline* timeline, int firstFrame, int lastFrame, float skewX, float skewY);

    // Texts.
    static void fitUITextWithScaling(engine::Text* text, engine::Size box);
    // With keepSize the text shrinks until it fits into the place of the one before it, so one that is written again
    // and again shrinks for good.
    static void setuiTextRecursive(engine::Node* node, const std::string& name, const std::string& text,
                                   bool keepSize = false, bool allMatches = false);
    static void addRichTextInPlaceOfUIText(engine::Text* text, const std::string& xml);

    // Pictures. Without allMatches the first node of the right kind is the only one, even when nothing changed.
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
    // A sprite that may still be downloading, in the place of one from a scene file.
    static ZvSprite* replaceTesselSpriteWithZvSprite(engine::Sprite* sprite, const std::string& image,
                                                     const std::string& fallback);

    // Places and sizes.
    static void alignNodeToFullScreenTopRight(engine::Node* node, engine::Size designSize, engine::Size screenSize);
    static void alignNodeToFullScreenRight(engine::Node* node, engine::Size screenSize);
    static void alignNodeToFullScreenLeft(engine::Node* node, engine::Size screenSize);
    // Lines the visible children up to both sides of the one that stays; gaps[i] lies between children i and i + 1.
    static void arrangeItemsHorizontallyWithPadding(engine::Node* parent, const std::vector<float>& gaps,
                                                    int anchorIndex = 0);
    static void arrangeItemsVerticallyWithPadding(engine::Node* node, float padding);
    static void adjustListViewSizeToFitChildren(engine::ListView* list);
    static void adjustAllListViewsSizeWithPrefix(engine::Node* node, const std::string& name);
    static void fitHorizontalScrollviewToFullScreen(BaseScrollViewWithSpinner* holder, engine::Node* centeringNode,
                                                    engine::Size screenSize);
    static void EqualizeSizes(const std::vector<engine::Button*>& buttons);
    // Shows the content only where its own inner node draws.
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
