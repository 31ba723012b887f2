/*
 * Builds a player's round picture with what surrounds it: frame, name, plate with amount or score,
 * badges, stamps, timer ring and highlights. initWithFile() creates the fixed parts once; rarer
 * ones, such as the dark seat or the highlights, are created at first use and then shown or
 * hidden. A change of a picture source leads to refreshImage(), and a change of the amount or
 * score to updateBottomLabel(), which refits the plate and its badge. Between onEnter() and
 * onExit(), update() drives the ring and the ticking from the start time stored by startTimer().
 */
#include "Classes/ui/ProfilePicSprite.h"

#include "app_core/account/UserNameUtil.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/LocalizedPicture.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvSprite.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/actions/Actions.h"
#include "engine/core/Core.h"
#include "engine/drawing/FillSprite.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/SliceSprite.h"
#include "engine/files/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"

namespace {

constexpr const char* plainFrame = "profile_pics/profilepic_bg_v2.png";
constexpr const char* darkDisc = "profile_pics/dark_seat.png";
constexpr const char* goldFrame = "profile_pics/profilepic_bg_gold.png";
constexpr const char* mediumFont = "csd_resources/fonts/Roboto-Medium.ttf";
constexpr const char* regularFont = "csd_resources/fonts/Roboto-Regular.ttf";
constexpr const char* tickSound = "sounds/clock_2_ticks.mp3";
constexpr const char* loopAnimation = "animation0";
// Prefixes of picture paths. They tell the download manager from which server to load a picture.
constexpr const char* cdnPictures = "qorin_profilepic_cdn/";
constexpr const char* socialPictures = "facebook/";
constexpr const char* socialPictureQuery = "/picture?type=large&redirect=false";

constexpr engine::Color yellow{255, 255, 0, 255};
constexpr engine::Color cyan{0, 255, 255, 255};
// Colour of the texts and plates of players who are out of the hand.
constexpr engine::Color outTint{188, 181, 212, 255};
constexpr engine::Color nameEdge{20, 16, 34, 255};
constexpr engine::Color standingOutName{255, 215, 94, 255};
constexpr float usualNameSize = 22;
constexpr float standingOutNameSize = 36;
// Font sizes of names and chips at a table, and the width to which longer names are shrunk. All are in units of the
// screen. With 15 letters, the longest names are shrunk to about 14.5, where an "e" is 0.7 mm high on a 4.7" phone.
constexpr float tableNameSize = 18;
constexpr float widestTableName = 112;
constexpr float tableAmountSize = 19;
constexpr float smallestAmountSize = 12;
constexpr engine::Color spinnerTint{50, 201, 171, 255};

constexpr engine::Size pictureSize{200, 200};
// The diameter of the round picture, as a fraction of `pictureSize`. The frame covers its edge.
constexpr float circleShare = 0.95f;
constexpr float downloadSpinnerSize = 80;
constexpr uint8_t dimmedOpacity = 50;

constexpr engine::Size fameBadgeArea{500, 500};
// The height of the badge, relative to the plate on which it lies.
constexpr float fameBadgeHeight = 1.3f;

constexpr float tagScale = 0.85f;
constexpr float seenScale = 0.8f;

// Drawing order inside the widget.
enum : int {
    allInZ = -10,
    darkSeatZ = -5,
    backgroundZ = 1,
    frameZ = 10,
    spinnerZ = 20,
    stateZ = 30,
    actionTagZ = 40,
    ringZ = 50,
    // The name is above the ring, since its letters reach down to it.
    nameZ = 55,
    giftZ = 60,
    seenZ = 70,
    plateZ = 80,
    bottomLabelZ = 90,
    badgeZ = 100,
};

// Returns whether an id from the social network can be written into a path or a web address. Check it, since ids come
// from other players.
bool isSafeSocialId(const std::string& id) {
    // Letters, digits, underscores and hyphens pass; a dot, slash or question mark doesn't, so an
    // id can't add a path step or a query of its own to the address. An empty id passes too, but
    // refreshImage() doesn't ask about empty ids.
    return std::ranges::all_of(id, [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' || c == '-';
    });
}

// Less strict than isSafeSocialId(), since these ids may contain folders: "a/b.jpg" passes, while
// "/a", "a/../b" and "a?b" don't. The cast keeps bytes above 0x7f from counting as control
// characters where char is signed.
bool isSafeContentId(const std::string& id) {
    return !id.starts_with('/') && id.find("..") == std::string::npos && std::ranges::none_of(id, [](char c) {
        return static_cast<unsigned char>(c) < 0x20 || c == 0x7f ||
               std::string_view("\\?#%").find(c) != std::string::npos;
    });
}

engine::RefPtr<engine::Label> makeLabel(const std::string& text, const char* font, float size, engine::Vec2 position) {
    const auto label = engine::Label::create(text, font, size);
    label->setNormalizedPosition(position);
    return label;
}

engine::RefPtr<engine::ImageView> makeImage(const std::string& path, engine::Vec2 position) {
    const auto image = engine::ImageView::create(path);
    image->setNormalizedPosition(position);
    return image;
}

// Adds the child and returns a plain pointer to it, which is valid as long as the parent keeps the child.
template <typename T>
T* addTo(engine::Node* parent, const engine::RefPtr<T>& child, int z = 0) {
    parent->addChild(child, z);
    return child;
}

// Returns an empty sprite if the picture can't be loaded, since the callers use the plate without
// a null check.
engine::RefPtr<engine::SliceSprite> makePlate() {
    const auto plate = engine::SliceSprite::create(
        "csd_resources/ui/common/tile_italic_black_filled_white_boundary.png", {70, 0, 10, 38});
    return plate ? plate : engine::SliceSprite::create();
}

void showOrHide(engine::Node* node, bool visible) {
    if (node)
        node->setVisible(visible);
}

} // namespace

ProfilePicSprite::ProfilePicSprite() : smallestNameSize(usualNameSize) {}
ProfilePicSprite::~ProfilePicSprite() = default;

engine::RefPtr<ProfilePicSprite> ProfilePicSprite::create(int builtInPicId) {
    const auto widget = engine::make<ProfilePicSprite>();
    if (!widget->initWithFile(builtInPicId, -1, false))
        return nullptr;
    widget->setAnchor({0.5f, 0.5f});
    return widget;
}

bool ProfilePicSprite::initWithFile(int builtIn, int fallback, bool vip) {
    if (!engine::Widget::init())
        return false;
    requestedPicId = builtInPicId = builtIn;
    fallbackPicId = fallback;
    sanityCheckBundledProfilePic();

    const auto back = makeImage("profile_pics/profilepic_bg_transparent.png", {0.5f, 0.5f});
    addChild(back, backgroundZ);
    // The background's size becomes the widget's size. Set it before the parts are added, since
    // the touch button and the readable places copy it.
    setSize(back->size());
    frame = addTo(this, makeImage(plainFrame, {0.5f, 0.5f}), frameZ);

    // Keep this order: addFameBadge() puts the badge on the plate that addLabels() creates.
    addLabels();
    addButtons();
    addStamps();
    addFameBadge();
    setVIP(vip);
    setCascadeOpacity(true);
    refreshImage();
    return true;
}

void ProfilePicSprite::addLabels() {
    nameLabel = addTo(addReadablePlace(nameZ), makeLabel("", mediumFont, usualNameSize, {0.5f, 1.05f}));
    nameLabel->setOutline({nameEdge, 2});

    bottomLabelBG = addTo(this, makePlate(), plateZ);
    bottomLabelBG->setNormalizedPosition({0.5f, -0.1f});
    bottomLabelBG->setCascadeOpacity(true);
    bottomLabelBG->setVisible(false);
    // The text isn't a child of the plate, but lies in a readable place of its own, so it stays
    // bright when setEnableOverlay() dims the plate. Whoever moves one must move the other.
    bottomLabel = addTo(addReadablePlace(bottomLabelZ), makeLabel("", mediumFont, 24, {0.5f, -0.1f}));
    bottomLabel->setColor(yellow);

    onStakeLabel = addTo(this, makeLabel("", regularFont, 30, {0.5f, 1.2f}));
    onStakeLabel->setColor(cyan);

    timerRing =
        addTo(this, engine::FillSprite::create(engine::Sprite::create("profile_pics/profilepic_progress.png")), ringZ);
    timerRing->setNormalizedPosition({0.5f, 0.5f});
}

void ProfilePicSprite::addButtons() {
    touchButton = addTo(this, engine::Button::create("csd_resources/ui/popup/button.png"));
    touchButton->setName("avatar_button");
    touchButton->setSlice({40, 20, 120, 30});
    touchButton->setSize(size());
    touchButton->setOpacity(0);
    touchButton->setNormalizedPosition({0.5f, 0.5f});

    giftButton = addTo(this, engine::Button::create("profile_pics/gift_bg.png"), giftZ);
    giftButton->setScale(0.7f);
    giftButton->setNormalizedPosition({0, 0.5f});
}

void ProfilePicSprite::addStamps() {
    stateOverlay = addTo(this, makeImage("profile_pics/bet_overlay.png", {0.5f, 1}), stateZ);
    stateOverlay->setAnchor({0.5f, 1});
    stateOverlay->setVisible(false);
    stateLabel = addTo(stateOverlay, makeLabel("NONE", mediumFont, 22, {0.5f, 0.8f}));
    stateLabel->setColor(yellow);

    actionPlace = addReadablePlace(actionTagZ);
    seenStamp =
        addTo(addReadablePlace(seenZ), makeImage(getLocalizedPicture("profile_pics/seen_stamp.png"), {1.05f, 0.9f}));
    seenStamp->setScale(seenScale);
    seenStamp->setVisible(false);
}

void ProfilePicSprite::addFameBadge() {
    fameBadgeNode = addTo(bottomLabelBG, engine::Node::create());
    fameBadgeNode->setSize(fameBadgeArea);
    fameBadgeNode->setAnchor({0.45f, 0.45f});
    fameBadgeNode->setCascadeOpacity(true);
    fameBadgeNode->setCascadeColor(true);
    // The badge lies on the plate and not in a place from addReadablePlace(), so it has to be
    // listed here to stay readable on a dimmed seat.
    readablePlaces.push_back(fameBadgeNode);
    minorFameBadge = addTo(fameBadgeNode,
                           makeImage("csd_resources/ui/fame_tier_ui/fame_badge_sublevel_1.png", {0.5f, 0.5f}), badgeZ);
    majorFameBadge = addTo(fameBadgeNode, makeImage("csd_resources/ui/fame_tier_ui/fame_badgev2_1.png", {0.5f, 0.5f}));
    repositionFameBadge();
}

// The picture

std::string ProfilePicSprite::getPathForBundlePic(int id) {
    return "profile_pics/profile_pic" + std::to_string(id) + ".jpg";
}

// Keeps an id from 1 to the number of built-in pictures and replaces others by a random one. With
// 20 pictures, "7" stays "7", while "25" and a random number of 47 give 47 % 20 + 1 = 8. Another
// call may give another picture, so the caller has to keep the result.
std::string ProfilePicSprite::getValidProfilePicId(const std::string& id) {
    const int count = AppConfig::Ins().getNumberOfProfilePics();
    const int number = Utils::stringToInt(id);
    return std::to_string(number >= 1 && number <= count ? number : engine::random31() % count + 1);
}

// Replaces -1 and ids without a file by 1. Picture 1 isn't looked up, so it has to be part of the
// app, as the last resort for both ids.
void ProfilePicSprite::sanityCheckBundledProfilePic() {
    for (int* id : {&fallbackPicId, &builtInPicId})
        if (*id == -1 || (*id != 1 && !engine::files::exists(getPathForBundlePic(*id))))
            *id = 1;
}

// An empty path removes this source, so that refreshImage() moves on to the next one in its order.
// The same holds for the two ids below.
void ProfilePicSprite::setLocalPicPath(const std::string& path) {
    if (localPicPath == path)
        return;
    localPicPath = path;
    refreshImage();
}

void ProfilePicSprite::setCdnProfilePicID(const std::string& id) {
    if (cdnPicId == id)
        return;
    cdnPicId = id;
    refreshImage();
}

void ProfilePicSprite::setFacebookProfilePicID(const std::string& id) {
    if (facebookPicId == id)
        return;
    facebookPicId = id;
    refreshImage();
}

// Compares with the requested id and not with builtInPicId: if picture 30 is missing and 1 is
// shown instead, asking for 30 again changes nothing and doesn't reload the picture.
void ProfilePicSprite::setBundledProfilePicID(int id) {
    if (requestedPicId == id)
        return;
    requestedPicId = builtInPicId = id;
    sanityCheckBundledProfilePic();
    refreshImage();
}

// Picks the source by priority: local file, content server, social network, built-in picture. An
// id that fails its check leads to the fallback picture and not to the next source, so a bad
// content id hides a good social one.
void ProfilePicSprite::refreshImage() {
    sanityCheckBundledProfilePic();
    std::string path = getPathForBundlePic(builtInPicId);
    if (!localPicPath.empty())
        path = localPicPath;
    else if (!cdnPicId.empty())
        path = isSafeContentId(cdnPicId) ? cdnPictures + cdnPicId : getPathForBundlePic(fallbackPicId);
    else if (!facebookPicId.empty())
        path = isSafeSocialId(facebookPicId) ? socialPictures + facebookPicId + socialPictureQuery
                                             : getPathForBundlePic(fallbackPicId);

    removeCurrentClipper();
    const auto next = createCircularOrRectSprite(path);
    addChild(next);
    picture = next;
}

void ProfilePicSprite::removeCurrentClipper() {
    if (picture)
        picture->removeFromParent();
    picture = nullptr;
}

engine::RefPtr<ZvSprite> ProfilePicSprite::createCircularOrRectSprite(const std::string& path) {
    sanityCheckBundledProfilePic();
    const auto sprite =
        ZvSprite::create(path, getPathForBundlePic(fallbackPicId), pictureSize, true, true, circleShare);
    if (!sprite)
        return nullptr;
    sprite->setShowSpinnerIfDownloading(true);
    sprite->setDownloadSpinnerSize(downloadSpinnerSize);
    sprite->setDownloadSpinnerColor(spinnerTint);
    sprite->setNormalizedPosition({0.5f, 0.5f});
    sprite->setCascadeOpacity(true);
    return sprite;
}

// Frame

void ProfilePicSprite::setVIP(bool vip) {
    isVip = vip;
    setOverlayTexture(vip ? goldFrame : plainFrame);
    if (vip && !vipBadge)
        addVIPBadge();
    showOrHide(vipBadge, vip);
}

void ProfilePicSprite::addVIPBadge() {
    vipBadge = addTo(this, makeImage("csd_resources/ui/vip_items/vip_badge.png", {0.85f, 0.8f}), badgeZ);
    vipBadge->setRotation(30);
    vipBadge->setScale(0.2f);
}

void ProfilePicSprite::setOverlayTexture(const std::string& path) {
    if (frame->image() != path)
        frame->setImage(path);
}

void ProfilePicSprite::setEnableOverlay(bool dim) {
    // isOverlayEnabled() recognises a dimmed seat by this exact opacity, so setting another one
    // from elsewhere makes it report false.
    setOpacity(dim ? dimmedOpacity : 255);
    for (engine::Node* readable : readablePlaces) {
        // A place that doesn't cascade its opacity leaves its children at full strength, while the
        // colour still reaches them as a tint. Without this, names would fade to 50 of 255 along
        // with the picture.
        readable->setCascadeOpacity(!dim);
        readable->setColor(dim ? outTint : engine::Color::white);
    }
    if (dim && !darkSeat)
        addDarkSeat();
    showOrHide(darkSeat, dim);
}

bool ProfilePicSprite::isOverlayEnabled() const {
    return opacity() == dimmedOpacity;
}

// Adds an empty layer as large as the widget, whose children setEnableOverlay() keeps from fading.
// Because the sizes match, a normalized position means the same spot here as in the widget itself.
engine::Node* ProfilePicSprite::addReadablePlace(int z) {
    engine::Node* readable = addTo(this, engine::Node::create(), z);
    readable->setSize(size());
    readable->setCascadeOpacity(true);
    readable->setCascadeColor(true);
    readablePlaces.push_back(readable);
    return readable;
}

// Adds dark shapes behind the picture, the gift button and the name plate. They aren't dimmed with the rest, so the
// table doesn't show through a dimmed picture.
void ProfilePicSprite::addDarkSeat() {
    darkSeat = addTo(this, engine::Node::create(), darkSeatZ);
    darkSeat->setSize(size());
    addTo(darkSeat, makeImage(darkDisc, {0.5f, 0.5f}));
    const auto belowGift = addTo(darkSeat, makeImage(darkDisc, giftButton->normalizedPosition()));
    belowGift->setScale(giftButton->boundingBox().width / size().width);
    belowGift->setVisible(giftButton->visible());
    darkPlate = addTo(darkSeat, makePlate());
    darkPlate->setColor(outTint);
    fitDarkPlate();
}

// The dark plate exists only after the seat was first dimmed, so nothing happens before. Later,
// each call copies the visibility, size and position of the real plate.
void ProfilePicSprite::fitDarkPlate() {
    if (!darkPlate)
        return;
    darkPlate->setVisible(bottomLabelBG->visible());
    darkPlate->setSize(bottomLabelBG->size());
    darkPlate->setNormalizedPosition(bottomLabelBG->normalizedPosition());
}

// Name and bottom label

void ProfilePicSprite::setUserNameOrState(const std::string& name, ActionType action) {
    // An empty name keeps the former one, so callers can pass a new action alone.
    if (!name.empty())
        userName = name;
    const std::string cut = UserNameUtil::shorten(userName, false);
    if (nameLabel->string() != cut)
        LocalizationManager::getInstance().setFontAndStringForUILabel(nameLabel, cut);

    if (showBetActionTags)
        addBetActionTags(action);
    else
        showActionText(action);
    // Stored last, since both display methods compare the new action with the former one and start
    // their animation only when it has changed.
    lastBetAction = action;
}

void ProfilePicSprite::showActionText(ActionType action) {
    const std::string word = VadBetActionClass::getDisplayStringForActionType(action);
    if (action == ActionType::NONE || word.empty()) {
        stateOverlay->setVisible(false);
        return;
    }
    if (action == lastBetAction)
        return;
    stateOverlay->setVisible(true);
    stateLabel->setString(word);
    stateOverlay->stopAll();
    stateOverlay->setScaleY(0);
    stateOverlay->run(engine::scaleTo(0.3f, 1, 1));
}

void ProfilePicSprite::setNameVisible(bool visible) {
    nameLabel->setVisible(visible);
}

// Raises the lower limit too, or the next fitTextsToTable() could shrink the name again.
void ProfilePicSprite::setNameStandingOut() {
    smallestNameSize = standingOutNameSize;
    setNameSize(standingOutNameSize);
    nameLabel->setColor(standingOutName);
}

// Chooses text sizes that look alike on screen whatever the widget's scale, which must not be 0.
// getSize() finds the font size at which a text is exactly as wide as allowed, caps it at the
// usual size and divides by the scale. A name 176 wide at size 22 fits into 112 at size 14; on a
// widget scaled to 0.5 that becomes 28, which is above the lower limit of 22 and is used. The
// least width of 1 covers empty texts.
void ProfilePicSprite::fitTextsToTable() {
    const auto getSize = [this](const engine::Label& label, float usual, float widest) {
        return std::min(usual, widest * label.fontSize() / std::max(label.size().width, 1.0f)) / scale();
    };
    setNameSize(std::max(smallestNameSize, getSize(*nameLabel, tableNameSize, widestTableName)));
    const float amountSize =
        std::max(smallestAmountSize / scale(), getSize(*bottomLabel, tableAmountSize, widestAmount));
    // The amount is fitted by the label's scale and not by its font size, which belongs to
    // setBottomLabelFontSize(). A wanted size of 38 with a font of 24 gives a scale of about 1.58.
    const float amountScale = amountSize / bottomLabel->fontSize();
    if (std::abs(bottomLabel->scale() - amountScale) < 0.01f)
        return;
    bottomLabel->setScale(amountScale);
    updateBottomLabel();
}

void ProfilePicSprite::setNameSize(float size) {
    if (std::abs(nameLabel->fontSize() - size) < 0.1f)
        return;
    nameLabel->setFontSize(size);
    // Larger letters are higher, so that they don't cover the picture.
    nameLabel->setNormalizedPosition({0.5f, 1.05f + 0.005f * (size - usualNameSize)});
}

void ProfilePicSprite::setScore(int value) {
    score = value;
    updateBottomLabel();
}

void ProfilePicSprite::setMoneyInHand(int64_t amount) {
    if (moneyInHand == amount)
        return;
    moneyInHand = amount;
    updateBottomLabel();
}

// The plate shows the chips in hand minus those underway: 5,000 and 1,200 give the short form of
// 3,800. The two setters can come in either order, since each one recomputes the difference.
void ProfilePicSprite::setMoneyUnderway(int64_t amount) {
    if (moneyUnderway == amount)
        return;
    moneyUnderway = amount;
    updateBottomLabel();
}

void ProfilePicSprite::setMoneyInHandVisible(bool visible) {
    bottomLabel->setVisible(visible);
}

void ProfilePicSprite::setBottomLabelFontSize(int fontSize) {
    const auto wanted = static_cast<float>(fontSize);
    if (bottomLabel->fontSize() == wanted)
        return;
    bottomLabel->setFontSize(wanted);
    updateBottomLabel();
}

void ProfilePicSprite::setBottomLabelBGVisible(bool visible) {
    bottomLabelBG->setVisible(visible);
}

void ProfilePicSprite::setBottomLabelBGOpacity(uint8_t plateOpacity) {
    bottomLabelBG->setOpacity(plateOpacity);
}

void ProfilePicSprite::setBottomLabelNormalizedPosition(engine::Vec2 position) {
    bottomLabel->setNormalizedPosition(position);
    bottomLabelBG->setNormalizedPosition(position);
}

// Writes the text first, then sizes the plate around it, and then adapts the dark plate and the
// badge, which take their measures from the plate. Modes other than the two score modes show
// chips.
void ProfilePicSprite::updateBottomLabel() {
    switch (bottomLabelMode) {
    case EBottomLabelMode::SCORE_ONLY:
        bottomLabel->setString(std::to_string(score));
        break;
    case EBottomLabelMode::SCORE_WITH_PREFIX:
        bottomLabel->setString(translated("Score: ") + std::to_string(score));
        break;
    default:
        bottomLabel->setString(Ecurrency_amountToShortString(moneyInHand - moneyUnderway, ECurrency::COIN, true));
    }
    // size() doesn't include the label's scale, so multiply by it. With a margin of 20 and a least
    // width of 100, a text 60 wide gets a plate of 100, and one 120 wide gets 140.
    const engine::Size text = bottomLabel->size() * bottomLabel->scale();
    bottomLabelBG->setSize({std::max(text.width + bottomLabelBGMargin.width, bottomLabelBGMinSize.width),
                            std::max(text.height + bottomLabelBGMargin.height, bottomLabelBGMinSize.height)});
    fitDarkPlate();
    repositionFameBadge();
}

void ProfilePicSprite::setNormalizedPostionForOnStakeLabel(engine::Vec2 position) {
    onStakeLabel->setNormalizedPosition(position);
}

// Fame badge

void ProfilePicSprite::setFameBadgeVisible(bool visible, bool) {
    fameBadgeNode->setVisible(visible);
}

void ProfilePicSprite::setFameBadgeImagePath(const std::string& majorPath, const std::string& minorPath) {
    const auto show = [](engine::ImageView* badge, const std::string& path) {
        // An empty path, a missing file or the image that's already shown leaves the badge as it
        // is.
        if (badge->image() != path && !path.empty() && engine::files::exists(path))
            badge->setImage(path);
    };
    show(majorFameBadge, majorPath);
    show(minorFameBadge, minorPath);
}

// Holds until the next repositionFameBadge(), which sets the scale from the plate's height again.
void ProfilePicSprite::setFameBadgeScale(float badgeScale) {
    fameBadgeNode->setScale(badgeScale);
}

void ProfilePicSprite::setMinorLevelFameBadgeScale(float badgeScale) {
    minorFameBadge->setScale(badgeScale);
}

// Scales the badge to 1.3 times the plate's height: on a plate 40 high, a badge 200 high gets 40 *
// 1.3 / 200 = 0.26. If the image has no height, the scale stays and a division by zero is avoided.
void ProfilePicSprite::repositionFameBadge() {
    if (const float badgeHeight = majorFameBadge->size().height; badgeHeight > 0)
        fameBadgeNode->setScale(bottomLabelBG->size().height * fameBadgeHeight / badgeHeight);
    fameBadgeNode->setNormalizedPosition({0, 0.5f});
    if (isAmountBesideBadge) {
        // Centres the amount in the part of the plate right of the badge. If the badge ends 30
        // units into the plate, the middle of the rest is 15 units further right, or 0.075 of a
        // widget 200 wide. Set the badge's scale and position before, since its end is measured
        // through them.
        const engine::Node* badge = majorFameBadge;
        const engine::Vec2 badgeEnd = bottomLabelBG->toLocal(badge->toWorld({badge->size().width, 0}));
        bottomLabel->setNormalizedPosition(bottomLabelBG->normalizedPosition() +
                                           engine::Vec2{badgeEnd.x / 2 / size().width, 0});
    }
}

// At a table

void ProfilePicSprite::addBetActionTags(ActionType action) {
    const std::string path = getLocalizedPicture(VadBetActionClass::getImagePathForActionType(action));
    if (path.empty()) {
        if (betActionTag) {
            betActionTag->stopAll();
            betActionTag->setOpacity(0);
            hideAllInAnimForHighliting();
        }
        return;
    }
    if (action == lastBetAction)
        return;
    if (!betActionTag) {
        betActionTag = addTo(actionPlace, makeImage(path, {0.05f, 0.75f}));
        betActionTag->setName("bet_action_tag");
    } else if (betActionTag->image() != path) {
        betActionTag->setImage(path);
    }
    betActionTag->stopAll();
    betActionTag->setOpacity(255);
    betActionTag->setScale(tagScale / 2);
    betActionTag->run(engine::elasticOut(engine::scaleTo(0.5f, tagScale), 0.7f));
    if (action == ActionType::ALLIN)
        showAllInAnimForHighliting();
    else
        hideAllInAnimForHighliting();
}

// startMicros has to come from the same clock as bootMicros(), and lets a turn that began earlier
// show its true progress. 0 or less means that the turn starts now.
void ProfilePicSprite::startTimer(float seconds, int64_t startMicros) {
    stopTicking();
    timerSeconds = seconds;
    timerStartMicros = startMicros > 0 ? startMicros : engine::clock().bootMicros();
    timerRing->setPercent(0.01f);
    isTimerRunning = true;
    // update() uses waveHighlight without a null check while the timer runs, and this call creates
    // it.
    showWaveAnimForHighliting();
}

void ProfilePicSprite::stopTimer() {
    timerRing->setPercent(0);
    stopTicking();
    isTimerRunning = false;
    hideWaveAnimForHighliting();
}

// Derived from the ring, so it is as fresh as the last update(): 20 seconds at 75 percent leave 5.
// After stopTimer() the ring is at 0, which gives the turn's whole length.
float ProfilePicSprite::getSecondsLeft() const {
    return timerSeconds * (100 - timerRing->percent()) / 100;
}

bool ProfilePicSprite::isTimeShort() const {
    return timerRing->percent() > tickThresholdPercent;
}

void ProfilePicSprite::stopTicking() {
    if (tickSoundId != 0)
        GameSoundManager::getInstance().stopEffect(tickSoundId);
    tickSoundId = 0;
}

// Expects 0 to 100; update() clamps to that range, so the casts can't overflow. At 25 percent, red
// is 127 and green 255; at 50 both are 255; at 75, green has fallen to 127.
engine::Color ProfilePicSprite::getColorForProgress(float percent) {
    // The ring's colour changes from green through yellow to red.
    if (percent < 50)
        return {static_cast<uint8_t>(percent * 255 / 50), 255, 0, 255};
    return {255, static_cast<uint8_t>((100 - percent) * 255 / 50), 0, 255};
}

void ProfilePicSprite::onEnter() {
    engine::Widget::onEnter();
    startUpdates();
}

void ProfilePicSprite::onExit() {
    engine::Widget::onExit();
    stopUpdates();
    // A running timer isn't stopped here, just its sound. When the widget enters again, update()
    // catches up from the clock and resumes the ticking if time is short.
    stopTicking();
}

void ProfilePicSprite::update(float dt) {
    if (isTimerRunning) {
        // Use the clock and not the frames' durations, since the turn continues while the player looks at another app.
        const auto passed = static_cast<float>(engine::clock().bootMicros() - timerStartMicros) / 1e6f;
        // 5 of 20 seconds give 25. The least length of 0.01 seconds avoids a division by zero, and
        // the upper limit keeps a turn that has run over at a full ring.
        const float percent = std::clamp(100 * passed / std::max(timerSeconds, 0.01f), 0.01f, 100.0f);
        timerRing->setPercent(percent);
        const engine::Color color = getColorForProgress(percent);
        timerRing->setColor(color);
        waveHighlight->setColor(color);
        // If the connection is lost, nobody stops the timer when the turn is over.
        if (percent >= 100)
            stopTicking();
        else if (playTickSound && tickSoundId == 0 && isTimeShort())
            tickSoundId = GameSoundManager::getInstance().doPlayEffect(tickSound, true, false);
    }
    engine::Widget::update(dt);
}

void ProfilePicSprite::setSeen(bool seen) {
    // The stamp pops up only when it was hidden, so repeated calls with true don't restart the
    // animation.
    if (seen && !seenStamp->visible()) {
        seenStamp->setScale(0);
        seenStamp->run(engine::sequence(engine::scaleTo(0.5f, 1.1f), engine::scaleTo(0.3f, seenScale)));
    }
    seenStamp->setVisible(seen);
}

void ProfilePicSprite::showSpinnerAnimation() {
    hideSpinnerAnimation();
    const auto turning = makeImage("profile_pics/profile_pic_circle_anim.png", {0.5f, 0.5f});
    turning->run(engine::forever(engine::easeInOut(engine::rotateBy(1, 360), 1.5f)));
    addChild(turning, spinnerZ);
    spinner = turning;
}

void ProfilePicSprite::hideSpinnerAnimation() {
    if (spinner)
        spinner->removeFromParent();
    spinner = nullptr;
}

// If the animation can't be loaded, an empty node takes its place. So callers get a pointer they
// can use, and the next call doesn't try to load the file again.
engine::Node* ProfilePicSprite::addLoop(const std::string& sceneFile, int z) {
    auto loop = ZvUI::getAnimatedNodeFromTessel(sceneFile, loopAnimation, true);
    if (!loop)
        loop = engine::Node::create();
    loop->setNormalizedPosition({0.5f, 0.5f});
    addChild(loop, z);
    return loop;
}

void ProfilePicSprite::checkAndAddWaveAnimationToHighlight() {
    if (!waveHighlight)
        waveHighlight = addLoop("csd_resources/profile_pic_wave_anim.csb", 0);
}

void ProfilePicSprite::showWaveAnimForHighliting() {
    checkAndAddWaveAnimationToHighlight();
    waveHighlight->setVisible(true);
}

void ProfilePicSprite::hideWaveAnimForHighliting() {
    showOrHide(waveHighlight, false);
}

void ProfilePicSprite::checkAndAddAllInAnimationToHighlight() {
    if (!allInHighlight)
        allInHighlight = addLoop("csd_resources/profile_all_in_anim.csb", allInZ);
}

void ProfilePicSprite::showAllInAnimForHighliting() {
    checkAndAddAllInAnimationToHighlight();
    allInHighlight->setVisible(true);
}

void ProfilePicSprite::hideAllInAnimForHighliting() {
    showOrHide(allInHighlight, false);
}

void ProfilePicSprite::showChat(const std::string& text) {
    const auto bubble = ZvSprite::create("profile_pics/chat_bg.png");
    if (!bubble)
        return;
    bubble->setPosition(size().width * 0.5f, size().height * 0.85f);
    bubble->setCascadeOpacity(true);
    addChild(bubble);
    const auto label = makeLabel(text, AppConfig::Ins().getFontName("Arial Rounded MT Bold").c_str(), 25, {0.5f, 0.6f});
    // A box as large as the bubble makes long texts wrap and lets both alignments centre them in
    // it.
    label->setDimensions(bubble->size());
    label->setAlign(engine::EAlign::CENTER);
    label->setVerticalAlign(engine::EVerticalAlign::CENTER);
    label->setColor(engine::Color::black);
    bubble->addChild(label);
    ZvAnimationUtils::fadeInAndOut(bubble, 0.5f, 5);
}

void ProfilePicSprite::addExtraNode(const engine::RefPtr<engine::Node>& node, ELEMENT_TAG elementTag, EZOrder zOrder) {
    if (!node)
        return;
    addChild(node);
    node->setZ(static_cast<int>(zOrder));
    node->setTag(static_cast<int>(elementTag));
}

void ProfilePicSprite::setGiftButtonVisible(bool visible) {
    isGiftEnabled = visible;
    giftButton->setVisible(visible);
}

// Taps

void ProfilePicSprite::addTouchEventListener(TouchFn fn) {
    touchButton->onTouch(std::move(fn));
}

void ProfilePicSprite::addClickListener(ClickFn fn) {
    touchButton->onClick(std::move(fn));
}

void ProfilePicSprite::addGiftClickListener(ClickFn fn) {
    giftButton->onClick(std::move(fn));
}
