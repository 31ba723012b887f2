#pragma once

#include "app_core/text/ELanguage.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "tests/PlayerAtScreen.h"

// A simulated phone with one scene, for tests of popups and widgets. The scene has a popup layer and a toast layer, and
// the popup manager is ready. Nothing is drawn unless the option `draws` is set, which is slow and needed only for
// pictures.
class ScreenRig : public PlayerAtScreen {
public:
    struct Options {
        // In pixels. As in the app, the scene is wider on a long screen.
        engine::Size screen{1040, 608};
        bool draws = false;
        ELanguage language = ELanguage::ENGLISH;
        // Creates the toast layer of each scene. If empty, a plain layer is used.
        std::function<engine::RefPtr<ZvLayer>()> toastLayer;
        // Shows a toast on the toast layer. If empty, toasts are only recorded, see toasts().
        std::function<void(ZvLayer*, const std::string& text, float duration, float delay, EToastStyle, bool standalone,
                           const std::vector<uint16_t>& cardIds, engine::Vec2 position, EToastAnimType)>
            showToast;
        // Creates the game's own scene manager, which then replaces the rig's simple one.
        std::function<BaseSceneManager*()> sceneManager;
    };

    ScreenRig() : ScreenRig(Options{}) {}
    explicit ScreenRig(Options options);
    ~ScreenRig();

    // Adds the node to the scene, in the middle of the screen and below the popups.
    template <typename T>
    T* add(const engine::RefPtr<T>& node) {
        place(node);
        return node;
    }
    // Replaces the scene with a new one, as the game does between two screens.
    void changeScene();
    ZvScene* scene() const;
    ZvLayer* popupLayer() const;
    ZvLayer* toastLayer() const;
    engine::Size size() const;

    // Returns the texts of all toasts so far. Can't be used with the option `sceneManager`.
    const std::vector<std::string>& toasts() const;
    // Saves a file that the app then finds under this relative path, as if it were packaged. Returns the path.
    static std::string file(const std::string& path, const std::string& content);

private:
    class Manager;
    void place(const engine::RefPtr<engine::Node>& node);

    std::unique_ptr<Manager> manager;
    BaseSceneManager* scenes = nullptr;
};
