#pragma once

#include "engine/core/RefPtr.h"
#include "engine/core/Vec2.h"

#include <string>

class ProfilePicSprite;
namespace engine {
class Node;
}

// Creates the players' pictures on screens other than tables, and the hand that points at something in tutorials.
class UserProfileUIHelper {
public:
    static UserProfileUIHelper& getInstance();
    engine::RefPtr<ProfilePicSprite> createUserProfilePic() const;
    // Adds a picture without name, chips and buttons to the middle of the holder. Returns null if there is no holder.
    static ProfilePicSprite* addPlainPicture(engine::Node* holder, float scale);
    // Shows the picture of the social login if there is one, otherwise the built-in one with this number.
    static void showPicture(ProfilePicSprite* avatar, const std::string& socialId, int number);
    // Shows or hides a hand that points at a place on the target. `place` is a fraction of the target's size. The hand
    // is created when it is first needed, as a child of `ground`.
    static void showPointer(engine::Node*& pointer, bool wanted, engine::Node* ground, const engine::Node* target,
                            engine::Vec2 place);
};
