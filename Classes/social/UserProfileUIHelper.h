#pragma once

#include "engine/core/RefPtr.h"

class ProfilePicSprite;

// The picture of the player himself, outside of tables.
class UserProfileUIHelper {
public:
    static UserProfileUIHelper& getInstance();
    engine::RefPtr<ProfilePicSprite> createUserProfilePic() const;
};
