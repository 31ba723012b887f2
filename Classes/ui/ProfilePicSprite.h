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

// A player's picture wherever a player is shown, with frame, name, chips and badges; at a table also with his last
// action and the ring that closes while his turn runs. Setting what is there already redraws nothing.
class ProfilePicSprite : public engine::Widget {
public:
    using ActionType = VadBetActionClass::ActionType;

    enum class EBottomLabelMode : int32_t { SCORE_ONLY = 0, SCORE_WITH_PREFIX = 1, MONEY_IN_HAND = 2 };
    // Of nodes that a table adds.
    enum class ELEMENT_TAG : int32_t { BLIND_BADGE = 110 };
    enum class EZOrder : int32_t { BLIND_BADGE = 110 };

    // The picture that shows while another one loads.
    static constexpr int placeholderPicId = 1500;

    static engine::RefPtr<ProfilePicSprite> create(int builtInPicId);
    bool initWithFile(int builtInPicId, int fallbackPicId, bool isVip);

    // The picture: the first of these that is set.
    void setLocalPicPath(const std::string& path);
    void setCdnProfilePicID(const std::string& id);
    void setFacebookProfilePicID(const std::string& id);
    // A number without a picture becomes 1.
    void setBundledProfilePicID(int id);
    void refreshImage();
    void removeCurrentClipper();
    engine::RefPtr<ZvSprite> createCircularOrRectSprite(const std::string& path);
    static std::string getPathForBundlePic(int id);
    // The number, or one by chance when there is no such picture.
    static std::string getValidProfilePicId(const std::string& id);

    // Frame.
    void setVIP(bool vip);
    void setOverlayTexture(const std::string& path);
    // Dims the picture, for who is out of the hand. Name, chips and last action stay readable.
    void setEnableOverlay(bool dim);
    bool isOverlayEnabled() const;

    // Name and bottom label.

    // An empty name keeps the last one.
    void setUserNameOrState(const std::string& name, ActionType action);
    void setNameVisible(bool visible);
    // For the one among many that look alike.
    void setNameStandingOut();
    void setScore(int value);
    void setMoneyInHand(int64_t amount);
    // Part of his chips that he is still to get: they don't show yet.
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

    // Fame badge, on the plate of the bottom label.
    void setFameBadgeVisible(bool visible, bool = false);
    void setFameBadgeImagePath(const std::string& majorPath, const std::string& minorPath);
    void setFameBadgeScale(float scale);
    void setMinorLevelFameBadgeScale(float scale);
    void repositionFameBadge();

    // At a table.
    void addBetActionTags(ActionType action);
    // Closes the ring in that many seconds after that moment of Clock::bootMicros; 0 is now.
    void startTimer(float seconds, int64_t startMicros = 0);
    void stopTimer();
    // Of a running ring.
    float getSecondsLeft() const;
    // From here on the player's own turn ticks.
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

    // Taps.
    void addTouchEventListener(TouchFn fn);
    void addClickListener(ClickFn fn);
    void addGiftClickListener(ClickFn fn);

    void onEnter() override;
    void onExit() override;
    void update(float dt) override;

    int builtInPicId = 1;
    // Shows while another picture loads, or when there is none.
    int fallbackPicId = -1;
    std::string localPicPath;
    std::string cdnPicId;
    std::string facebookPicId;
    std::string userName;
    // Whose seat this is.
    int64_t handId = 0;
    int64_t moneyInHand = -1;
    int64_t moneyUnderway = 0;
    int score = 0;
    EBottomLabelMode bottomLabelMode = EBottomLabelMode::MONEY_IN_HAND;
    engine::Size bottomLabelBGMargin;
    engine::Size bottomLabelBGMinSize;
    ActionType lastBetAction = ActionType::NONE;
    // False: the action is written over the picture instead.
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

    // As it was asked for: builtInPicId is the one that shows.
    int requestedPicId = -1;
    uint32_t tickSoundId = 0;
    float timerSeconds = 0;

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
    // For what stays readable while the picture is dimmed.
    std::vector<engine::Node*> readablePlaces;
    engine::Node* actionPlace = nullptr;
    engine::Node* darkSeat = nullptr;
    engine::SliceSprite* darkPlate = nullptr;
};
