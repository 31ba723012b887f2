/*
 * Checks what is shown while a picture is missing, damaged or being downloaded: the fallback stays
 * in place until a complete file is there, and a spinner or indicator can tell the player to wait.
 * The tests put files in place themselves, through arrive() or ScreenRig::file(), or let a
 * prepared HTTP answer deliver them. Time has to be advanced between the arrival of a file and the
 * check of a widget that already waits for it, because the widget notices the file as frames pass.
 */
#include "app_core/collectables/CollectableV2.h"
#include "app_core/collectables/UserCollectableManagerV2.h"
#include "app_core/content/DownloadManager.h"
#include "app_core/ui_core/CollectablePicture.h"
#include "app_core/ui_core/ZvMultiImageDownloadIndicatorController.h"
#include "app_core/ui_core/ZvSprite.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"
#include "engine/http/HttpClient.h"
#include "engine/widgets/ImageView.h"
#include "tests/ScreenRig.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* picture = "collectables/trophy.png";
constexpr const char* fallback = "csd_resources/ui/common/album_lock_photo.png";
// The size of a sprite tells which picture it shows: 120 x 120 means the fallback, 64 x 64 the
// coin that arrive() writes. Both must match the image files in the resources.
constexpr engine::Size fallbackSize{120, 120};
constexpr engine::Size pictureSize{64, 64};

// Puts a file where a finished download would have left it. The damaged variant is a short text,
// so the file exists but can't be decoded as an image.
void arrive(const std::string& path, bool damaged = false) {
    ScreenRig::file(path, damaged ? "half a pict" : engine::files::readText("ui/golden_coin.png"));
}

// The picture is missing at first, then damaged, then complete.
TEST(ZvSprite, ShowsItsPictureOnceItIsDownloaded) {
    ScreenRig rig;
    const auto sprite = ZvSprite::create(picture, fallback, true);
    ASSERT_TRUE(sprite);
    rig.add(sprite);
    EXPECT_EQ(sprite->size(), fallbackSize);
    // The spinner has to appear between 1 and 2.1 seconds after the start, so a picture that
    // arrives within the first second is shown without one.
    rig.advance(1);
    EXPECT_TRUE(sprite->children().empty());
    rig.advance(1.1);
    EXPECT_EQ(sprite->children().size(), 1u) << "the spinner must be shown";

    arrive(picture, true);
    rig.advance(2.1);
    // A damaged file must count as not yet downloaded. If the sprite stopped waiting here, it
    // would miss the complete file that arrives next.
    EXPECT_EQ(sprite->size(), fallbackSize);
    EXPECT_TRUE(sprite->isDownloading());
    arrive(picture);
    rig.advance(2.1);
    EXPECT_EQ(sprite->size(), pictureSize);
    EXPECT_TRUE(sprite->children().empty());
}

// After a power cut, a part of a file can be missing, or consist of zeros.
TEST(ZvSprite, DownloadsADamagedPictureAgain) {
    ScreenRig rig;
    const std::string png = engine::files::readText("ui/golden_coin.png");
    const std::string jpeg = engine::files::readText("profile_pics/profile_pic1.jpg");
    std::string answer;
    // Both are atomic because requests may be answered on another thread while the test reads the
    // counter or, near the end, changes the status.
    std::atomic<int64_t> status = 200;
    std::atomic<int> requests = 0;
    engine::http().setAnswer([&](const engine::RefPtr<engine::HttpRequest>& request) {
        ++requests;
        return engine::make<engine::HttpResponse>(request, status, answer);
    });
    // Shows the file in a new sprite and returns whether the picture appeared. It waits until no
    // download is in progress, then gives the sprite five seconds to load the result. The state is
    // read before the sprite is removed, as the scene may hold the last reference to it.
    const auto show = [&](const std::string& path) {
        auto* sprite = rig.add(ZvSprite::create(path, fallback, true));
        EXPECT_TRUE(
            engine::testing::stepUntil([] { return DownloadManager::getinstance().numberUnderProcessing() == 0; }));
        rig.advance(5);
        const bool isShown = !sprite->isDownloading();
        sprite->removeFromParent();
        return isShown;
    };
    // Overwrites `count` bytes with zeros. The JPEG case passes size / 2 + 1 so that the last byte
    // is reached even if the size is odd: of 101 bytes, 50 stay and 51 become zeros.
    const auto zeros = [](std::string text, size_t first, size_t count) {
        return text.replace(first, count, count, '\0');
    };
    const std::pair<std::string, std::string> cases[] = {
        {png, ""},
        {png, png.substr(0, png.size() / 2)},
        {png, zeros(png, png.size() / 2, 500)},
        {jpeg, jpeg.substr(0, jpeg.size() / 2)},
        {jpeg, zeros(jpeg, jpeg.size() / 2, jpeg.size() / 2 + 1)},
    };
    int number = 0;
    for (const auto& [whole, damaged] : cases) {
        answer = whole;
        // A path of its own for each case, "damaged1" to "damaged5", keeps anything remembered
        // about an earlier file out of the next case.
        const std::string path = ScreenRig::file("damaged" + std::to_string(++number), damaged);
        EXPECT_TRUE(show(path)) << number;
        // With the comparison inside EXPECT_TRUE, a failure prints the case number and not the
        // bytes of two pictures.
        EXPECT_TRUE(engine::files::readText(path) == whole) << number;
        // exchange() also resets the counter for the next case.
        EXPECT_EQ(requests.exchange(0), 1) << number;
    }

    // A picture that is damaged on the server, too, isn't downloaded again and again.
    answer = png.substr(0, 100);
    const std::string path = ScreenRig::file("damaged_everywhere", answer);
    // Each round uses a new sprite, so the failed attempt has to be remembered outside the sprite.
    // The three rounds span more than six minutes of rig time and may cause one request in total.
    for (int i = 0; i < 3; ++i) {
        EXPECT_FALSE(show(path));
        rig.advance(120);
    }
    EXPECT_EQ(requests.exchange(0), 1);

    // Without a connection, it's requested again after a pause.
    answer = png;
    status = -1;
    const std::string later = ScreenRig::file("damaged_offline", "");
    const auto* sprite = rig.add(ZvSprite::create(later, fallback, true));
    rig.advance(60);
    EXPECT_TRUE(sprite->isDownloading());
    // The sprite keeps waiting, but its attempts must be spaced out: at most three in a minute.
    EXPECT_LE(requests.load(), 3);
    status = 200;
    // Each check moves the time on by a second, so the pause before the next request passes while
    // stepUntil() waits.
    const auto isShown = [&] {
        rig.advance(1);
        return !sprite->isDownloading();
    };
    EXPECT_TRUE(engine::testing::stepUntil(isShown));
}

TEST(ZvSprite, ReplacesASpriteAtTheSamePlace) {
    ScreenRig rig;
    const auto root = ZvUI::createNodeFromTessel(ScreenRig::file("test.csb", R"({ "root": { "children": [
        { "type": "Sprite", "name": "trophy", "image": "ui/golden_coin.png", "position": [30, 40], "scale": [2, 0.5] } ] } })"));
    // Without a fallback there is nothing to show for a missing picture, so callers must expect
    // null.
    EXPECT_FALSE(ZvSprite::create(picture));
    // The new sprite takes over the name, position and scale of the old one, and the old one
    // leaves the parent, which therefore still has one child.
    const ZvSprite* sprite =
        ZvUI::replaceTesselSpriteWithZvSprite(ZvUI::find<engine::Sprite>(root, "trophy"), picture, fallback);
    ASSERT_TRUE(sprite);
    EXPECT_EQ(root->children().size(), 1u);
    EXPECT_EQ(sprite->name(), "trophy");
    EXPECT_EQ(sprite->position(), (engine::Vec2{30, 40}));
    EXPECT_EQ(sprite->scaleY(), 0.5f);
}

TEST(CollectablePicture, WritesATitleInThePlayersLanguage) {
    ScreenRig rig({.language = ELanguage::GERMAN});
    // The first title has a German translation, the second has none.
    for (const char* json : {R"({"collectableId": 4003, "type": 1020, "name": "Night Owl"})",
                             R"({"collectableId": 4999, "type": 1020, "name": "Untranslated"})"}) {
        rapidjson::Document title;
        title.Parse(json);
        UserCollectableManagerV2::getInstance().addOrUpdateCollectableInVector(
            CollectableV2::createFromJsonObject(title));
    }
    auto* image = rig.add(engine::ImageView::create(fallback));
    CollectablePicture::show(image, 4003, fallback);
    EXPECT_EQ(rig.text("title_words"), "Nachteule");
    // If the title has no translation, the collectable's own picture is shown, which contains the English words.
    CollectablePicture::show(image, 4999, fallback);
    // The same image showed title 4003 before, so its label must also be removed when the image is
    // used again.
    EXPECT_FALSE(image->child("title_words"));
}

TEST(ZvDownloadableImageController, ShowsItsPictureOnceItIsDownloaded) {
    using EState = ZvDownloadableImageController::EState;
    ScreenRig rig;
    const auto image = engine::ImageView::create(fallback);
    // This differs from the sizes of both pictures, so a widget that adopts the size of its
    // picture is noticed below.
    image->setSize({50, 50});
    rig.add(image);
    const auto controller = ZvDownloadableImageController::createAndAddChildToImage(image, picture, fallback);
    EXPECT_EQ(controller->getState(), EState::DOWNLOADING);
    arrive(picture, true);
    rig.advance(2.6);
    EXPECT_EQ(controller->getState(), EState::DOWNLOADING);
    EXPECT_EQ(image->image(), fallback);
    arrive(picture);
    rig.advance(2.6);
    EXPECT_EQ(controller->getState(), EState::SHOWN);
    EXPECT_EQ(image->image(), picture);
    EXPECT_EQ(image->size(), (engine::Size{50, 50})) << "the picture must keep the size that the screen has for it";

    const auto second = ZvDownloadableImageController::createAndAddChildToImage(image, picture, fallback);
    EXPECT_EQ(image->children().size(), 1u);
    // The file is complete by now, so the state is SHOWN at once, without any time passing.
    EXPECT_EQ(second->getState(), EState::SHOWN);
}

TEST(ZvMultiImageDownloadIndicatorController, WaitsForAllPicturesOfATile) {
    ScreenRig rig;
    ScreenRig::file("wait.csb",
                    R"({ "root": { "size": [40, 40] }, "timeline": { "animations": { "animation0": [0, 10] } } })");
    const auto tile =
        ZvUI::createNodeFromTessel(ScreenRig::file("tile.csb", R"({ "root": { "size": [100, 80], "children": [
        { "type": "ImageView", "name": "one", "image": "ui/golden_coin.png" }, { "type": "ImageView", "name": "two", "image": "ui/golden_coin.png" },
        { "name": "collectable_image" } ] } })"));
    rig.add(tile);
    for (const char* name : {"one", "two"})
        ZvDownloadableImageController::createAndAddChildToImage(ZvUI::find<engine::ImageView>(tile, name),
                                                                std::string(name) + ".png", fallback);
    const auto* controller =
        ZvMultiImageDownloadIndicatorController::createUIAndController(tile, "wait.csb", "", "collectable_image");
    // A tile gets one indicator: a second call returns the existing controller, even with another
    // content name.
    EXPECT_EQ(ZvMultiImageDownloadIndicatorController::createUIAndController(tile, "wait.csb", "", ""), controller);
    const engine::Node* indicator = tile->child("multi_download_anim_node");
    ASSERT_TRUE(indicator);
    // The indicator is enlarged until it fills the tile in one direction: 100 / 40 = 2.5 and 80 /
    // 40 = 2, and the smaller factor keeps it inside.
    EXPECT_EQ(indicator->scale(), 2);
    const engine::Node* content = tile->child("collectable_image");

    arrive("one.png");
    rig.advance(5);
    // One picture of two isn't enough: the content stays hidden behind the indicator until
    // "two.png" is there as well.
    EXPECT_TRUE(indicator->visible());
    EXPECT_FALSE(content->visible());
    arrive("two.png");
    rig.advance(5);
    EXPECT_FALSE(indicator->visible());
    EXPECT_TRUE(content->visible());
}

} // namespace
