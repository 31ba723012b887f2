/*
 * Checks the avatar of a player at a table: where its picture comes from, what is redrawn, how
 * large its texts are, whether it covers the table, and when its timer ticks. The tests set values
 * on a ProfilePicSprite, advance the time if something is animated, and then inspect its child
 * nodes, the recorded sounds or the drawn pixels. The last test checks the pictures of the bots.
 */
#include "Classes/server/BotDetails.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/ui_core/CardSprite.h"
#include "app_core/ui_core/ZvSprite.h"
#include "engine/drawing/ColorLayer.h"
#include "engine/drawing/Label.h"
#include "engine/drawing/SliceSprite.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/widgets/ImageView.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;

namespace {

// Returns the child that shows the picture.
ZvSprite* picture(const ProfilePicSprite& avatar) {
    // Looks at direct children only and takes the first match. The result belongs to the avatar,
    // so it is valid only as long as the avatar keeps that child.
    for (const auto& child : avatar.children())
        if (auto* sprite = dynamic_cast<ZvSprite*>(child.get()))
            return sprite;
    return nullptr;
}

// Counts the looping sounds started so far. Stopped ones stay in the record, so a restart of the
// ticking raises the number.
int ticks() {
    return static_cast<int>(
        std::ranges::count_if(engine::testing::sounds(), [](const auto& sound) { return sound.loop; }));
}

} // namespace

TEST(ProfilePicSprite, DownloadsOnlyPicturesWithValidIds) {
    ScreenRig rig;
    // Every request fails, so the test needs no network. It checks whether a download was started,
    // not what arrives.
    engine::http().setAnswer([](const engine::RefPtr<engine::HttpRequest>& request) {
        return engine::make<engine::HttpResponse>(request, -1);
    });
    // A local file comes before both ids. An id from the content server may contain a folder, as
    // in "new/a_1.jpg", but no "..", leading slash, question mark or percent sign. In a social id,
    // a slash is refused as well.
    const struct {
        const char* what;
        std::string local;
        std::string content;
        std::string social;
        bool downloads;
    } cases[] = {
        {"a number", "", "", "", false},
        {"a file", "profile_pics/profile_pic5.jpg", "a.jpg", "12345", false},
        {"from the content server", "", "new/a_1.jpg", "12345", true},
        {"from the social login", "", "", "12345_x-Y", true},
        {"a way out of the folder", "", "../../secret", "", false},
        {"an absolute path", "", "/etc/passwd", "", false},
        {"another address", "", "a?b=c", "", false},
        {"an encoded slash", "", "%2e%2e/a", "", false},
        {"a path as a social id", "", "", "../x", false},
        {"a query as a social id", "", "", "1?a=b", false},
    };
    for (const auto& each : cases) {
        const auto avatar = ProfilePicSprite::create(2);
        avatar->setLocalPicPath(each.local);
        avatar->setFacebookProfilePicID("");
        avatar->setCdnProfilePicID(each.content);
        avatar->setFacebookProfilePicID(each.social);
        // Even after a refused id, the avatar must still have a picture to show.
        ASSERT_TRUE(picture(*avatar)) << each.what;
        EXPECT_EQ(picture(*avatar)->isDownloading(), each.downloads) << each.what;
    }
}

TEST(ProfilePicSprite, RedrawsOnlyWhatChanges) {
    ScreenRig rig;
    const auto avatar = rig.add(ProfilePicSprite::create(900));
    EXPECT_EQ(avatar->builtInPicId, 1) << "an unknown id must show the first picture";
    // Holds a reference, so that the first sprite outlives its replacement. Otherwise a new sprite
    // could get the same address and the comparison of pointers would prove nothing.
    const engine::RefPtr<ZvSprite> first = picture(*avatar);
    avatar->setBundledProfilePicID(900);
    EXPECT_EQ(picture(*avatar), first.get());
    avatar->setBundledProfilePicID(4);
    EXPECT_NE(picture(*avatar), first.get());

    avatar->setUserNameOrState("Maximiliane Musterfrau", ActionType::CALL);
    // The label shows the first 15 characters, while userName keeps the full name. An empty name,
    // as passed below, changes the action and leaves the name as it is.
    EXPECT_EQ(PlayerAtScreen::textsOn(avatar).front(), "Maximiliane Mus");
    // Lets the animation of the tag end, so that its scale is at rest. The check 0.1 s after the
    // repeated action would catch a new animation in progress.
    rig.advance(1);
    const engine::Node* tag = avatar->descendant("bet_action_tag");
    EXPECT_FLOAT_EQ(tag->scale(), 0.85f);
    avatar->setUserNameOrState("", ActionType::CALL);
    rig.advance(0.1);
    EXPECT_FLOAT_EQ(tag->scale(), 0.85f) << "a repeated action must not be animated again";
    EXPECT_EQ(avatar->userName, "Maximiliane Musterfrau");
    avatar->setUserNameOrState("", ActionType::ALLIN);
    EXPECT_TRUE(rig.shows("ring"));
    avatar->setUserNameOrState("", ActionType::CALL);
    EXPECT_FALSE(rig.shows("ring")) << "the ring must disappear even if the states between two hands were skipped";
    avatar->setUserNameOrState("", ActionType::NONE);
    EXPECT_EQ(tag->opacity(), 0);

    avatar->setVIP(true);
    avatar->setVIP(true);
    // Counts visible badges only, so the avatar may either hide or remove its badge. Setting the
    // status twice must not add a second one.
    const auto badges = [&] {
        return std::ranges::count_if(avatar->children(), [](const auto& child) {
            const auto* image = dynamic_cast<const engine::ImageView*>(child.get());
            return image && image->visible() && image->image().ends_with("vip_badge.png");
        });
    };
    EXPECT_EQ(badges(), 1);
    avatar->setVIP(false);
    EXPECT_EQ(badges(), 0);
}

TEST(ProfilePicSprite, ChipLabelFitsItsText) {
    ScreenRig rig;
    const auto avatar = ProfilePicSprite::create(1);
    avatar->setBottomLabelBGMinSize({150, 0});
    avatar->setBottomLabelBGMargin({100, 30});
    const engine::Node* plate = avatar->fameBadgeNode->parent();
    // One amount for each side of the limit: the short text falls back to the minimum width of
    // 150, the long one takes its own width plus the margin of 100. The minimum height is 0, so
    // the height is that of the text plus 30.
    for (const int64_t amount : {5, 123'456'789}) {
        avatar->setMoneyInHand(amount);
        const engine::Label* label = nullptr;
        avatar->find("//.*", [&label](engine::Node* node) {
            label = dynamic_cast<const engine::Label*>(node);
            return label && label->string().starts_with("$");
        });
        ASSERT_TRUE(label);
        EXPECT_EQ(label->fontSize(), 24);
        EXPECT_EQ(plate->size().width, std::max(150.0f, label->size().width + 100));
        EXPECT_EQ(plate->size().height, label->size().height + 30);
    }
}

// The pictures are smaller at some tables than at others, but the texts must be legible on a phone at all of them.
TEST(ProfilePicSprite, TextsAreEquallyLargeAtAllTables) {
    ScreenRig rig;
    const auto avatar = rig.add(ProfilePicSprite::create(1));
    const auto getLabel = [&avatar](const std::string& text) {
        const engine::Label* label = nullptr;
        avatar->find("//.*", [&](engine::Node* node) {
            label = dynamic_cast<const engine::Label*>(node);
            return label && label->string() == text;
        });
        return label;
    };
    avatar->setMoneyInHand(36'800);
    for (const float scale : {0.45f, 0.5f, 0.6f}) {
        avatar->setScale(scale);
        // The size of a label includes neither its own scale nor that of the avatar, so both are
        // applied to get the width on the table.
        const auto getWidth = [scale](const engine::Label* label) {
            return label->size().width * label->scale() * scale;
        };
        avatar->setUserNameOrState("Quiet Queen", ActionType::NONE);
        avatar->fitTextsToTable();
        const engine::Label* name = getLabel("Quiet Queen");
        const engine::Label* chips = getLabel("$36,800");
        ASSERT_TRUE(name && chips);
        // The font has to grow as the avatar shrinks: for a size of 18 on the table, it must be 40
        // at a scale of 0.45, 36 at 0.5 and 30 at 0.6.
        EXPECT_NEAR(name->fontSize() * scale, 18, 0.1f);
        EXPECT_NEAR(chips->fontSize() * chips->scale() * scale, 19, 0.1f);
        EXPECT_LT(getWidth(chips), 76);
        avatar->setUserNameOrState("Maximiliane Mus", ActionType::NONE);
        avatar->fitTextsToTable();
        // Uses the label found under the previous name, so the avatar must change the text of that
        // label rather than replace it.
        EXPECT_LT(getWidth(name), 113) << "long names must not cover the table";
    }
}

TEST(ProfilePicSprite, FoldedPlayersAndCardsAreNotTransparent) {
    // Drawing has to be switched on, since the test reads pixels back.
    ScreenRig rig({.draws = true});
    rig.scene()->addChild(engine::ColorLayer::create({0, 255, 0, 255}));
    // Returns how green the centre of the screen is. The background is green, so it shows through a transparent
    // picture.
    const auto green = [&rig] {
        rig.advance(0.1);
        const engine::Pixels screen = engine::testing::readPixels();
        // Green counts as far as it exceeds the stronger of red and blue: 255 for the bare
        // background, 0 for grey. The maximum is taken, so a single transparent spot is enough to
        // be noticed.
        int most = 0;
        for (int y = screen.height / 2 - 30; y < screen.height / 2 + 30; ++y)
            for (int x = screen.width / 2 - 30; x < screen.width / 2 + 30; ++x) {
                const uint8_t* color = &screen.data[static_cast<size_t>((y * screen.width + x) * 4)];
                most = std::max(most, color[1] - std::max(color[0], color[2]));
            }
        return most;
    };
    const auto avatar = rig.add(ProfilePicSprite::create(1));
    // At an opacity of 50 out of 255, about four fifths of the background shows through, roughly
    // 205. With the overlay, the opacity stays at 50, but the green must be covered.
    avatar->setOpacity(50);
    EXPECT_GT(green(), 150);
    avatar->setEnableOverlay(true);
    EXPECT_EQ(avatar->opacity(), 50);
    EXPECT_LT(green(), 60);
    // The card is tested at the same spot, so the avatar must not lie there too.
    avatar->removeFromParent();

    const auto card = rig.add(CardSprite::create(1));
    card->setPosition(rig.size().width / 2, rig.size().height / 2);
    card->setOpacity(50);
    EXPECT_LT(green(), 60);
}

TEST(ProfilePicSprite, TimerTicksOnlyForTheLocalPlayer) {
    ScreenRig rig;
    const auto own = ProfilePicSprite::create(1);
    rig.add(own);
    const auto other = rig.add(ProfilePicSprite::create(2));
    own->playTickSound = true;
    own->startTimer(10);
    other->startTimer(10);
    // Stops just before half of the 10 seconds. The next step ends at 9.9 s, just before the timer
    // runs out.
    rig.advance(4.9);
    EXPECT_EQ(ticks(), 0);
    rig.advance(5);
    EXPECT_EQ(ticks(), 1) << "the ticking must start once, in the second half";
    own->removeFromParent();
    rig.scene()->addChild(own);
    rig.advance(0.1);
    EXPECT_EQ(ticks(), 2) << "the ticking stopped outside the scene, so it must start again";
    // Takes the total to 11 s, past the end of the timer. The ticking must have stopped by then,
    // although stopTimer is called only afterwards.
    rig.advance(1);
    EXPECT_TRUE(engine::testing::sounds().back().stopped) << "without a connection, nobody else stops the ticking";
    own->stopTimer();
    EXPECT_FALSE(own->isTimerRunning);

    // Red rises over the first half while green stays full, then green falls to 0. At 25 percent,
    // red is half of 255, which is 127.5 and is cut to 127.
    const std::pair<float, engine::Color> colors[] = {
        {0, {0, 255, 0, 255}}, {25, {127, 255, 0, 255}}, {50, {255, 255, 0, 255}}, {100, {255, 0, 0, 255}}};
    for (const auto& [percent, color] : colors)
        EXPECT_EQ(ProfilePicSprite::getColorForProgress(percent), color) << percent;
}

// A bot without a packaged picture would look like the player with the first one.
TEST(ProfilePicSprite, AllBotsHavePictures) {
    const ScreenRig rig;
    BotDetails& roster = BotDetails::getIns();
    roster.addGuestBots(1, 40, false, true, "BOT-");
    roster.addGuestBots(41, 40, false, false, "Guest");
    // Covers both groups added above, ids 1 to 40 and 41 to 80, so the limit must change along
    // with them.
    for (int64_t id = 1; id <= 80; ++id) {
        const std::string path =
            ProfilePicSprite::getPathForBundlePic(static_cast<int>(roster.getProfilePicIdforId(id)));
        EXPECT_TRUE(engine::files::exists(path)) << path;
    }
}
