/*
 * Holds what the player tiles have in common. init() wraps a widget from the scene file, derived
 * classes then add a picture and buttons, and refreshUI() writes the stored player into them.
 * init() has to succeed before the other steps, because they work on `content`. The player is set
 * separately, and until then refreshUI() changes nothing.
 */
#include "Classes/social/UserTile.h"

#include "Classes/social/SocialUserInfoPopupV2.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "app_core/account/User.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ZvAnimationUtils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

// Long names get a smaller font until they fit into this box.
constexpr engine::Size nameBox{220, 25};

constexpr float listPictureScale = 0.45f;
// Fractions of the tile's size. In a tile of 200 by 100 the picture is placed at (42, 40).
constexpr engine::Vec2 listPicturePlace{0.21f, 0.4f};

} // namespace

UserTile::~UserTile() = default;

bool UserTile::init(const engine::RefPtr<engine::Widget>& widget) {
    if (!engine::Widget::init() || !widget)
        return false;
    // Do this before changing any text, because it stores the texts' current widths as their maximum.
    ZvUI::initComExtensionRecursive(widget);
    // The tile takes over the widget's size and position, and the widget is then centred inside
    // it. The position must be read before the widget moves: one of 400 by 80 ends up at (200, 40)
    // within the tile.
    setSize(widget->size());
    setAnchor({0.5f, 0.5f});
    setPosition(widget->position());
    widget->setAnchor({0.5f, 0.5f});
    widget->setPosition(size().width / 2, size().height / 2);
    addChild(widget);
    // A plain pointer is enough, since the widget is now a child of this tile.
    content = widget.get();
    nameLabel = ZvUI::find<engine::Text>(content, "name_label");
    ZvUI::findAndAttachTesselButton(content, "tile_button", [this](engine::Widget*) { showUserInfoPopup(); }, 0);
    return true;
}

// Picture 1 is only a start value, which refreshUI() replaces once there is a player. The picture
// gets its own click listener, which opens the same profile as the tile's button.
void UserTile::addPicture(float scale, engine::Vec2 position) {
    const auto sprite = ProfilePicSprite::create(1);
    sprite->setGiftButtonVisible(false);
    sprite->setNameVisible(false);
    sprite->setMoneyInHandVisible(false);
    sprite->setScale(scale);
    sprite->setPosition(position);
    sprite->addClickListener([this](engine::Widget*) { showUserInfoPopup(); });
    content->addChild(sprite);
    picture = sprite.get();
}

void UserTile::addPictureOfListTile() {
    addPicture(listPictureScale, {size().width * listPicturePlace.x, size().height * listPicturePlace.y});
}

engine::Button* UserTile::attachButton(const char* name, ClickFn onClick) {
    return ZvUI::findAndAttachTesselButton(content, name, std::move(onClick));
}

int64_t UserTile::getUserid() const {
    return user ? user->getUserId() : 0;
}

void UserTile::refreshUI() {
    if (!user)
        return;
    // The picture is optional, because a derived class may never have added one.
    if (picture)
        UserProfileUIHelper::showPicture(picture, user->getFacebookId(),
                                         static_cast<int>(user->getFinalProfilePicIDToDisplay()));
    LocalizationManager::getInstance().setFontAndStringForUIText(nameLabel,
                                                                 UserNameUtil::shorten(user->getName(), true));
    // This has to follow the new text, because the font size depends on how long the name is.
    ZvAnimationUtils::changeFontSizeToFitRecursive(nameLabel, nameBox);
    ZvUI::translateAndFit(content);
}

void UserTile::showUserInfoPopup() {
    SocialUserInfoPopupV2::show(profileType, getUserid(), user, nullptr);
}

// The order counts, and lists of different lengths are never the same, while two empty ones are.
// The entries must not be null. The fields compared are the id and those that refreshUI() shows,
// so a field newly shown there must be added here too.
bool UserTile::looksTheSame(const std::vector<std::shared_ptr<User>>& a, const std::vector<std::shared_ptr<User>>& b) {
    return std::ranges::equal(a, b, [](const auto& one, const auto& other) {
        return one->getUserId() == other->getUserId() && one->getName() == other->getName() &&
               one->getFacebookId() == other->getFacebookId() &&
               one->getFinalProfilePicIDToDisplay() == other->getFinalProfilePicIDToDisplay();
    });
}
