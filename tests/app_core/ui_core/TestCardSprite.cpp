/*
 * Tests how a card picks its picture, moves, turns and answers touches. The fixture puts a card
 * with id 1 at (300, 300) with z-order 3. The tests then set new targets or simulate touches,
 * advance the clock and check the card, often at several moments of one animation.
 */
#include "app_core/ui_core/CardSprite.h"

#include "app_core/events/SignalManager.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

TEST(CardSprite, ReturnsThePictureOfACard) {
    // Thirteen ids per suit, starting at 1: for 27, (27 - 1) / 13 = 2 gives the third suit, c, and
    // the remainder 0 gives rank 1. The ids 0 and 53, just outside 1 to 52, give the joker.
    const std::pair<int, const char*> files[] = {{0, "Joker"}, {1, "d1"},  {13, "d13"}, {14, "h1"},
                                                 {27, "c1"},   {40, "s1"}, {52, "s13"}, {53, "Joker"}};
    for (const auto& [id, name] : files)
        EXPECT_EQ(CardSprite::getCardFileNameFromId(id), std::string("csd_resources/ui/cards/") + name + ".png");
}

class CardSpriteTest : public testing::Test {
protected:
    CardSpriteTest() {
        const auto made = CardSprite::create(1);
        card = rig.add(made);
        card->setfinalScale(1);
        card->finalZOrder = 3;
        card->setFinalPosition({300, 300}, 0, true);
        card->moveToFinalTransformInstantly();
    }
    static size_t sounds() { return engine::testing::sounds().size(); }

    ScreenRig rig;
    CardSprite* card = nullptr;
};

TEST_F(CardSpriteTest, MovesBeforeItTurns) {
    card->finalZOrder = 9;
    card->setFinalPosition({500, 300}, 0.5f);
    card->setfinalFaceUp(true, 0.5f);
    // Both requests have a delay of 0.5 seconds, so at 0.4 nothing has changed, not even the
    // z-order, which switches only once the move has begun.
    rig.advance(0.4);
    EXPECT_EQ(card->position().x, 300);
    EXPECT_EQ(card->z(), 3);
    rig.advance(0.3);
    EXPECT_GT(card->position().x, 300);
    EXPECT_EQ(card->z(), 9);
    EXPECT_FALSE(card->isCurrentlyFaceUp());
    rig.advance(0.4);
    EXPECT_EQ(card->position().x, 500);
    EXPECT_FALSE(card->isCurrentlyFaceUp()) << "the card must not turn before its move ends";
    // 1.5 seconds in all: the turn follows the move, although both were requested with the same
    // delay.
    rig.advance(0.4);
    EXPECT_TRUE(card->isCurrentlyFaceUp());
    EXPECT_EQ(sounds(), 1u) << "a long move must play a sound";

    // A short move makes no sound. If the target changes during a move, the card continues from its current position.
    card->setFinalPosition({580, 300});
    rig.advance(0.2);
    const float onTheWay = card->position().x;
    EXPECT_GT(onTheWay, 500);
    card->setFinalPosition({500, 300});
    rig.advance(0.05);
    EXPECT_NEAR(card->position().x, onTheWay, 25);
    rig.advance(0.6);
    EXPECT_EQ(card->position().x, 500);
    EXPECT_EQ(sounds(), 1u);
}

TEST_F(CardSpriteTest, EndsOnTheLastRequestedSide) {
    // The second request comes 0.02, 0.07, 0.27 or 0.37 seconds after the first, to try different
    // moments of the turn. Each round must end face down, which is where the next one starts.
    for (const double between : {0.0, 0.05, 0.25, 0.35}) {
        card->setfinalFaceUp(true);
        rig.advance(between + 0.02);
        card->setfinalFaceUp(false);
        rig.advance(1);
        EXPECT_FALSE(card->isCurrentlyFaceUp()) << between;
    }
}

TEST_F(CardSpriteTest, ReturnsToItsPlaceAfterADrag) {
    std::string told;
    const ScopedConnection started =
        SignalManager::onCardTouchStarted.connect([&told](CardSprite*, auto*, auto*) { told += "start "; });
    const ScopedConnection ended = SignalManager::onCardTouchEnded.connect(
        [&told](CardSprite*, auto*, auto*, bool moved) { told += moved ? "moved " : "tapped "; });
    card->touchSignalsEnabled = true;
    // A shift of 10 still counts as a tap, and 11 as a move. A cancelled touch sends no end
    // signal, so the third round adds only "start".
    for (const auto& [way, cancelled] : {std::pair{10.f, false}, {11.f, false}, {40.f, true}}) {
        engine::testing::press(0, {300, 300});
        engine::testing::move(0, {300 + way, 300});
        EXPECT_EQ(card->z(), card->dragZOrder);
        card->setPosition(300 + way, 300);
        if (cancelled)
            engine::testing::cancel(0);
        else
            engine::testing::lift(0, {300 + way, 300});
        EXPECT_EQ(card->z(), 3);
        rig.advance(1);
        EXPECT_EQ(card->position().x, 300);
    }
    engine::testing::press(0, {600, 300});
    EXPECT_EQ(told, "start tapped start moved start ") << "cancelled touches and those next to the card must not count";
}

TEST_F(CardSpriteTest, CallsItsTargetWithoutKeepingItAlive) {
    struct Table : engine::Node {
        void onCard(CardSprite* card) { touched = card; }
        CardSprite* touched = nullptr;
    };
    const auto table = engine::make<Table>();
    // Keeps the card alive while it has no parent.
    const engine::RefPtr<CardSprite> held = card;
    card->removeFromParentAndCleanup(false);
    table->addChild(held);
    card->setTarget(table.get(), &Table::onCard);
    rig.scene()->addChild(table);
    engine::testing::press(0, {300, 300});
    engine::testing::lift(0, {300, 300});
    EXPECT_EQ(table->touched, card);
    table->removeFromParent();
    // Only the local pointer is left. A counted reference from the card to its parent would form a
    // cycle and keep both alive.
    EXPECT_EQ(table->referenceCount(), 1);
}

} // namespace
