/*
 * Builds a node from a car picture and a name label below it. create() returns the node only if
 * init() has succeeded, so the label exists in every car that a caller gets from it.
 */
#include "Classes/store/VIPCarWithProfile.h"

#include "Classes/server/ClientInfo.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/text/LocalizationManager.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Text.h"

namespace {

constexpr float nameSize = 15;
// Mirrored, since the car drives to the right.
constexpr engine::Vec2 carScale{-0.5f, 0.5f};
constexpr float nameHeight = -0.15f;

} // namespace

engine::RefPtr<VIPCarWithProfile> VIPCarWithProfile::create(const std::shared_ptr<ClientInfo>& client) {
    const auto car = engine::make<VIPCarWithProfile>();
    return car->init(client) ? car : nullptr;
}

bool VIPCarWithProfile::init(const std::shared_ptr<ClientInfo>& client) {
    const auto car = engine::Sprite::create("csd_resources/ui/vip_items/vip_car.png");
    if (!engine::Node::init() || !client || !car)
        return false;
    setCascadeOpacity(true);
    car->setScale(carScale.x, carScale.y);
    addChild(car);

    // nameV2 takes precedence, and name is used if it is empty.
    const std::string& name = client->nameV2.empty() ? client->name : client->nameV2;
    const auto label = engine::Text::create("", "csd_resources/fonts/Oswald-Medium.ttf", nameSize);
    // Texts with this name aren't translated.
    label->setName("name_label");
    LocalizationManager::getInstance().setFontAndStringForUIText(label, UserNameUtil::shorten(name, true));
    // The car sits at the node's origin. If its box is 100 high, the label's y is -15.
    label->setPosition(0, nameHeight * car->boundingBox().height);
    addChild(label);
    nameLabel = label;
    return true;
}

void VIPCarWithProfile::setNameVisible(bool visible) {
    // Needs no null check, since init() sets the label before create() returns the car.
    nameLabel->setVisible(visible);
}
