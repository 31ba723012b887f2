#pragma once

#include "Classes/cards/VadBetActionClass.h"
#include "engine/widgets/Widget.h"

#include <string>

class ZvSprite;
namespace engine {
class Button;
class FillSprite;
class ImageView;
class Label;
class SliceSprite;
class Sprite;
} // namespace engine

// A player's picture with frame, name, chips and badges, for all screens that show players. At a table it also shows
// the player's last action, and a ring that closes during their turn. Setting a value that is already set redraws
// nothing.
class ProfilePicSprite : public engine::Widget {
public:
    using ActionType = VadBetActionClass::ActionType;

    enum class EBottomLabelMode : int32_t { SCORE_ONLY = 0, SCORE_WITH_PREFIX = 1, MONEY_IN_HAND = 2 };
    // Tag and drawing order of a node that a table adds with addExtraNode().
    enum class ELEMENT_TAG : int32_t { BLIND_BADGE = 110 };
    enum class EZOrder : int32_t { BLIND_BADGE = 110 };

    // Shown while another picture loads.
    static constexpr int placeholderPicId = 1500;

    static engine::RefPtr<ProfilePicSprite> create(int builtInPicId);
    bool initWithFile(int builtInPicId, int fallbackPicId, bool isVip);

    // Picture. If several kinds are set, the local file is shown, otherwise the picture from the CDN, then that from
    // the social network, and last the built-in one.
    void setLocalPicPath(const std::string& path);
    void setCdnProfilePicID(const std::string& id);
    void setFacebookProfilePicID(const std::string& id);
    // If there is no picture with this number, number 1 is shown.
    void setBundledProfilePicID(int id);
    void refreshImage();
    void removeCurrentClipper();
    engine::RefPtr<ZvSprite> createCircularOrRectSprite(const std::string& path);
    static std::string getPathForBundlePic(int id);
    // Returns `id` if there is a built-in picture with this number, otherwise the number of a random one.
    static std::string getValidProfilePicId(const std::string& id);

    // Frame and dimming

    void setVIP(bool vip);
    void setOverlayTexture(const std::string& path);
    // Dims the picture of a player who is out of the hand. Their name, chips and last action stay readable.
    void setEnableOverlay(bool dim);
    bool isOverlayEnabled() const;

    // Name and bottom label

    // Shows the name and the last action. An empty name keeps the previous one.
    void setUserNameOrState(const std::string& name, ActionType action);
    void setNameVisible(bool visible);
    // Makes the name larger and golden, to mark one player among many.
    void setNameStandingOut();
    // Keeps the name and the chips legible at a table, where pictures are small. Call this after a change of the scale
    // or of these texts.
    void fitTextsToTable();
    void setScore(int value);
    void setMoneyInHand(int64_t amount);
    // Sets how many of the player's chips are still flying to them. The label doesn't include these yet.
    void setMoneyUnderway(int64_t amount);
    void setMoneyInHandVisible(bool visible);
    void setBottomLabelMode(EBottomLabelMode mode) { bottomLabelMode = mode; }
    void setBottomLabelFontSize(int size);
    void setBottomLabelBGMargin(engine::Size margin) { bottomLabelBGMargin = margin; }
    void setBottomLabelBGMinSize(engine::Size size) { bottomLabelBGMinSize = size; }
    void setBottomLabelBGVisible(bool visible);
    void setBottomLabelBGOpacity(uint8_t opacity);
    void setBottomLabelNormalizedPosition(engine::Vec2 position);
    void updateBottomLabel();
    void setNormalizedPostionForOnStakeLabel(engine::Vec2 position);

    // Badge of the player's fame level, next to the bottom label

    // The second parameter has no effect.
    void setFameBadgeVisible(bool visible, bool = false);
    void setFameBadgeImagePath(const std::string& majorPath, const std::string& minorPath);
    void setFameBadgeScale(float scale);
    void setMinorLevelFameBadgeScale(float scale);
    void repositionFameBadge();

    // Only used at a table

    void addBetActionTags(ActionType action);
    // Starts the ring that closes within this many seconds. They count from `startMicros`, a time of Clock::bootMicros,
    // or from now if it's 0.
    void startTimer(float seconds, int64_t startMicros = 0);
    void stopTimer();
    // Returns the seconds left on the running ring.
    float getSecondsLeft() const;
    // Returns whether so little time is left that the ticking sound plays, if it's the player's own turn.
    bool isTimeShort() const;
    static engine::Color getColorForProgress(float percent);
    void setSeen(bool seen);
    void showSpinnerAnimation();
    void hideSpinnerAnimation();
    void checkAndAddWaveAnimationToHighlight();
    void showWaveAnimForHighliting();
    void hideWaveAnimForHighliting();
    void checkAndAddAllInAnimationToHighlight();
    void showAllInAnimForHighliting();
    void hideAllInAnimForHighliting();
    void showChat(const std::string& text);
    void addExtraNode(const engine::RefPtr<engine::Node>& node, ELEMENT_TAG tag, EZOrder zOrder);
    void setGiftButtonVisible(bool visible);

    // Taps

    void addTouchEventListener(TouchFn fn);
    void addClickListener(ClickFn fn);
    void addGiftClickListener(ClickFn fn);

    void onEnter() override;
    void onExit() override;
    void update(float dt) override;

    int builtInPicId = 1;
    // Shown while another picture loads, or if there is none.
    int fallbackPicId = -1;
    std::string localPicPath;
    std::string cdnPicId;
    std::string facebookPicId;
    std::string userName;
    // Id of the hand of the player at this seat.
    int64_t handId = 0;
    int64_t moneyInHand = -1;
    int64_t moneyUnderway = 0;
    int score = 0;
    EBottomLabelMode bottomLabelMode = EBottomLabelMode::MONEY_IN_HAND;
    // The width to which fitTextsToTable() shrinks longer chips and scores, in units of the screen.
    float widestAmount = 76;
    // Whether the bottom label is centred in the part of its plate that the fame badge leaves free. Otherwise it's in
    // the middle of the plate, so that cards can cover the right end.
    bool isAmountBesideBadge = false;
    engine::Size bottomLabelBGMargin;
    engine::Size bottomLabelBGMinSize;
    ActionType lastBetAction = ActionType::NONE;
    // If true, the last action is shown on a tag. If false, it's written over the picture.
    bool showBetActionTags = true;
    bool isTimerRunning = false;
    int64_t timerStartMicros = 0;
    bool playTickSound = false;
    float tickThresholdPercent = 50;
    bool isVip = false;
    bool isGiftEnabled = true;

    engine::Button* giftButton = nullptr;
    engine::Node* fameBadgeNode = nullptr;
    engine::ImageView* majorFameBadge = nullptr;
    engine::ImageView* minorFameBadge = nullptr;
    engine::Label* onStakeLabel = nullptr;

    ProfilePicSprite();

protected:
    ~ProfilePicSprite() override;

private:
    void addLabels();
    void addButtons();
    void addStamps();
    void addFameBadge();
    void addVIPBadge();
    void sanityCheckBundledProfilePic();
    void showActionText(ActionType action);
    void stopTicking();
    engine::Node* addLoop(const std::string& sceneFile, int z);
    engine::Node* addReadablePlace(int z);
    void addDarkSeat();
    void fitDarkPlate();
    void setNameSize(float size);

    // The number of the built-in picture that was requested. `builtInPicId` is the one that is shown.
    int requestedPicId = -1;
    uint32_t tickSoundId = 0;
    float timerSeconds = 0;
    float smallestNameSize;

    engine::ImageView* frame = nullptr;
    engine::Label* nameLabel = nullptr;
    engine::SliceSprite* bottomLabelBG = nullptr;
    engine::Label* bottomLabel = nullptr;
    engine::FillSprite* timerRing = nullptr;
    engine::Button* touchButton = nullptr;
    engine::ImageView* stateOverlay = nullptr;
    engine::Label* stateLabel = nullptr;
    engine::ImageView* seenStamp = nullptr;
    engine::ImageView* vipBadge = nullptr;
    engine::Node* picture = nullptr;
    engine::Node* spinner = nullptr;
    engine::Node* waveHighlight = nullptr;
    engine::Node* allInHighlight = nullptr;
    engine::ImageView* betActionTag = nullptr;
    // Parents of the parts that stay readable while the picture is dimmed.
    std::vector<engine::Node*> readablePlaces;
    engine::Node* actionPlace = nullptr;
    engine::Node* darkSeat = nullptr;
    engine::SliceSprite* darkPlate = nullptr;
};
