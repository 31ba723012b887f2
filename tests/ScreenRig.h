#pragma once

#include "app_core/text/ELanguage.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "tests/PlayerAtScreen.h"

// A device with one screen, for tests that look at it with the player's eyes: a scene with the layers for popups and
// toasts, the popup manager, and a finger. Without a view it is quick, and only pictures need one.
//
// At its end it fails the test when a screen looked for a node that its scene file does not have, unless mayMiss was
// told its name.
class ScreenRig : public PlayerAtScreen {
public:
    struct Options {
        // In pixels; the screen is widened for them like on a device.
        engine::Size screen{1040, 608};
        bool draws = false;
        ELanguage language = ELanguage::ENGLISH;
        // Makes the toast layer of each scene; a plain one without it.
        std::function<engine::RefPtr<ZvLayer>()> toastLayer;
        // Shows a toast that was asked for, on the toast layer; without it toasts are only listed.
        std::function<void(ZvLayer*, const std::string& text, float duration, float delay, EToastStyle, bool standalone,
                           const std::vector<uint16_t>& cardIds, engine::Vec2 position, EToastAnimType)>
            showToast;
        // Makes the game's own scene manager, which then stands in for the rig's with its scenes and toasts.
        std::function<BaseSceneManager*()> sceneManager;
    };

    ScreenRig() : ScreenRig(Options{}) {}
    explicit ScreenRig(Options options);
    ~ScreenRig();

    // In the middle of the screen, below the popups.
    template <typename T>
    T* add(const engine::RefPtr<T>& node) {
        place(node);
        return node;
    }
    // A new scene in place of the old one, as the scene manager does it.
    void changeScene();
    ZvScene* scene() const;
    ZvLayer* popupLayer() const;
    ZvLayer* toastLayer() const;
    engine::Size size() const;

    // All toasts that were asked for through the rig's scene manager.
    const std::vector<std::string>& toasts() const;
    // A file that the app finds under that relative path, like a packaged one. Gives the path back.
    static std::string file(const std::string& path, const std::string& content);

private:
    class Manager;
    void place(const engine::RefPtr<engine::Node>& node);

    std::unique_ptr<Manager> manager;
    BaseSceneManager* scenes = nullptr;
};
