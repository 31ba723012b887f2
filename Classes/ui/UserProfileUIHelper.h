#pragma once

#include "engine/core/RefPtr.h"
#include "engine/core/Vec2.h"

#include <string>

class ProfilePicSprite;
namespace engine {
class Node;
}

// The picture of the player himself, outside of tables.
class UserProfileUIHelper {
public:
    static UserProfileUIHelper& getInstance();
    engine::RefPtr<ProfilePicSprite> createUserProfilePic() const;
    // A picture without name, chips and buttons, in the middle of the holder. Null without one.
    static ProfilePicSprite* addPlainPicture(engine::Node* holder, float scale);
    // The picture of the social login when there is one, else the built-in one of that number.
    static void showPicture(ProfilePicSprite* avatar, const std::string& socialId, int number);
    // Shows or hides the hand that points at a place on the target, given as a part of its size. It is made the first
    // time that it is wanted, on the ground.
    static void showPointer(engine::Node*& pointer, bool wanted, engine::Node* ground, const engine::Node* target,
                            engine::Vec2 place);
};
