#pragma once

#include "Classes/rewards/InGameGift.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/ui_core/CardSprite.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/ImageView.h"
#include "tests/table/TableRig.h"

// An upright rectangle on the screen, to check that things don't overlap.
struct Box {
    std::string name;
    engine::Vec2 low{1e6f, 1e6f};
    engine::Vec2 high{-1e6f, -1e6f};

    void add(const engine::Node* node) {
        const engine::Size size = node->size();
        for (const engine::Vec2 corner :
             {engine::Vec2{0, 0}, {size.width, 0}, {0, size.height}, {size.width, size.height}}) {
            const engine::Vec2 at = node->toWorld(corner);
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
    }
    bool overlaps(const Box& other) const {
        constexpr float tolerance = 1;
        return std::min(high.x, other.high.x) - std::max(low.x, other.low.x) > tolerance &&
               std::min(high.y, other.high.y) - std::max(low.y, other.low.y) > tolerance;
    }
};

// Returns the box around all pictures and texts that are visible on a node.
inline Box boxOfPictures(const std::string& name, const engine::Node* root) {
    Box box{name};
    const auto add = [&box, root](const engine::Node* node) {
        const bool isPicture =
            dynamic_cast<const engine::Sprite*>(node) || dynamic_cast<const engine::ImageView*>(node);
        for (const engine::Node* at = node; at != root; at = at->parent())
            if (!at->visible())
                return false;
        if (node->visible() && node->opacity() > 0 && (isPicture || !PlayerAtScreen::textOn(node).empty()))
            box.add(node);
        return false;
    };
    add(root);
    root->find("//.*", add);
    return box;
}

// Returns the box around all cards of a hand.
inline Box boxOfCards(int64_t handId) {
    Box box{"cards of " + std::to_string(handId)};
    const auto hand = TableRig::table()->currentGameState->getHandById(handId);
    TableRig::scenes().getCardLayer()->find("//.*", [&](const engine::Node* node) {
        const auto* card = dynamic_cast<const CardSprite*>(node);
        if (card && hand->getIndexOfCard(card->getCardId()) >= 0)
            box.add(card);
        return false;
    });
    return box;
}

// Expects that all players' chips are shown as this text, and that no card touches its last character. Opponents' cards
// lie on the upper right corner of the plate with their chips.
inline void expectCardsTouchNoChips(const TableRig& rig, const std::string& chips) {
    constexpr float gap = 1;
    std::vector<const CardSprite*> cards;
    std::vector<engine::Vec2> corners;
    rig.scene()->find("//.*", [&](const engine::Node* node) {
        if (const auto* card = dynamic_cast<const CardSprite*>(node))
            cards.push_back(card);
        if (PlayerAtScreen::textOn(node) == chips)
            corners.push_back(node->toWorld({node->size().width, 0.8f * node->size().height}) + engine::Vec2{gap, 0});
        return false;
    });
    EXPECT_EQ(corners.size(), TableRig::scenes().getCardLayer()->getProfilePics().size());
    // The cards' corners are round.
    for (const engine::Vec2 corner : corners)
        for (const CardSprite* card : cards)
            EXPECT_FALSE((engine::Rect{4, 0, card->size().width, card->size().height}.contains(card->toLocal(corner))))
                << "at " << corner.x << ", " << corner.y;
}

// Returns the name that is shown at a player's picture.
inline const engine::Label* nameAt(const ProfilePicSprite* seat) {
    const engine::Label* name = nullptr;
    seat->find("//.*", [&](const engine::Node* node) {
        const auto* label = dynamic_cast<const engine::Label*>(node);
        if (label && label->string() == UserNameUtil::shorten(seat->userName, false))
            name = label;
        return name != nullptr;
    });
    return name;
}

// Expects that the small letters of all players' names are at least 0.7 mm high on a 4.7" phone, whose screen is 58.5
// mm high.
inline void expectLegibleNames() {
    constexpr float mmPerUnit = 58.5f / 608;
    constexpr float smallLetter = 0.515f;
    for (const ProfilePicSprite* seat : TableRig::scenes().getCardLayer()->getProfilePics()) {
        const engine::Label* name = nameAt(seat);
        ASSERT_TRUE(name);
        EXPECT_GE(name->fontSize() * seat->scale() * smallLetter * mmPerUnit, 0.7f) << name->string();
    }
}

// Gives a gift to everybody, and expects that the pictures cover neither names nor chips nor open cards, nor the node
// with this name.
inline void expectGiftsCoverNothing(TableRig& rig, const char* button = "settings_button") {
    auto& layer = *TableRig::scenes().getCardLayer();
    const auto gift = InGameGift::getGift(3);
    const int64_t me = layer.getOwnHandId();
    layer.onInGameGiftFromServer(gift, me, -1);
    rig.advance(1.5);
    std::vector<Box> boxes{boxOfCards(me), {button}};
    boxes.back().add(rig.node(button));
    for (const ProfilePicSprite* seat : layer.getProfilePics())
        seat->find("//.*", [&boxes](const engine::Node* node) {
            if (const auto* label = dynamic_cast<const engine::Label*>(node); label && !label->string().empty())
                boxes.push_back(boxOfPictures(label->string(), label));
            return false;
        });
    size_t gifts = 0;
    for (const auto& child : layer.children())
        if (const auto* picture = dynamic_cast<const engine::Sprite*>(child.get());
            picture && picture->image() == gift->getImagePath()) {
            ++gifts;
            for (const Box& box : boxes)
                EXPECT_FALSE(box.overlaps(boxOfPictures("", picture))) << "a gift covers " << box.name;
        }
    EXPECT_EQ(gifts, layer.getProfilePics().size());
}

inline void expectApart(const std::vector<Box>& boxes, engine::Size screen) {
    for (size_t i = 0; i < boxes.size(); ++i) {
        EXPECT_TRUE(boxes[i].low.x >= 0 && boxes[i].low.y >= 0 && boxes[i].high.x <= screen.width) << boxes[i].name;
        for (size_t other = i + 1; other < boxes.size(); ++other)
            EXPECT_FALSE(boxes[i].overlaps(boxes[other])) << boxes[i].name << " overlaps " << boxes[other].name;
    }
}
