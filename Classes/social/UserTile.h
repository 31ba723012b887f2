#pragma once

#include "Classes/social/EUserProfilePopupType.h"
#include "engine/widgets/Widget.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class ProfilePicSprite;
class User;
namespace engine {
class Button;
class Text;
} // namespace engine

// A player in the friends popup: his picture and his name, which lead to his profile. Derived tiles add what can be
// done with him.
class UserTile : public engine::Widget {
public:
    void setUserDetails(const std::shared_ptr<User>& details) { user = details; }
    // 0 for none.
    int64_t getUserid() const;
    // Derived tiles fill in their own texts first: this version translates them all.
    virtual void refreshUI();
    void showUserInfoPopup();
    // Whether both lists show the same players by the same tiles.
    static bool looksTheSame(const std::vector<std::shared_ptr<User>>& a, const std::vector<std::shared_ptr<User>>& b);

protected:
    explicit UserTile(EUserProfilePopupType type) : profileType(type) {}
    ~UserTile() override;

    using engine::Widget::init;
    // Takes over the widget of the scene file with everything on it, and lies where it lay.
    bool init(const engine::RefPtr<engine::Widget>& content);
    void addPicture(float scale, engine::Vec2 position);
    // Where the tiles of both lists have it.
    void addPictureOfListTile();
    engine::Button* attachButton(const char* name, ClickFn onClick);

    engine::Widget* content = nullptr;
    std::shared_ptr<User> user;

private:
    const EUserProfilePopupType profileType;
    engine::Text* nameLabel = nullptr;
    ProfilePicSprite* picture = nullptr;
};
