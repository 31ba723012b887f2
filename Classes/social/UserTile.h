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

// A player in the friends popup, with their picture and name. A tap opens their profile. Derived classes add buttons.
class UserTile : public engine::Widget {
public:
    void setUserDetails(const std::shared_ptr<User>& details) { user = details; }
    // Returns 0 if there is no player.
    int64_t getUserid() const;
    // Derived classes must set their texts before calling this version, because it translates them.
    virtual void refreshUI();
    void showUserInfoPopup();
    // Returns whether tiles for the two lists would look the same.
    static bool looksTheSame(const std::vector<std::shared_ptr<User>>& a, const std::vector<std::shared_ptr<User>>& b);

protected:
    explicit UserTile(EUserProfilePopupType type) : profileType(type) {}
    ~UserTile() override;

    using engine::Widget::init;
    // Adds a widget from the scene file to this tile. The tile gets its size and position.
    bool init(const engine::RefPtr<engine::Widget>& content);
    void addPicture(float scale, engine::Vec2 position);
    // Adds the picture where the tiles in the lists of friends and requests have it.
    void addPictureOfListTile();
    engine::Button* attachButton(const char* name, ClickFn onClick);

    engine::Widget* content = nullptr;
    std::shared_ptr<User> user;

private:
    const EUserProfilePopupType profileType;
    engine::Text* nameLabel = nullptr;
    ProfilePicSprite* picture = nullptr;
};
