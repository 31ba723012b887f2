#pragma once

class ProfilePicSprite;
namespace engine {
class Node;
class Text;
} // namespace engine

// The player's name and picture at the top left of the lobby. A tap opens their profile.
class LobbyProfile {
public:
    // Create it once the lobby has its top bar.
    explicit LobbyProfile(engine::Node* lobby);

    void update();
    // Returns null if the scene file has no place for the picture.
    ProfilePicSprite* picture() const { return profilePicture; }

private:
    void profilePicClicked();

    engine::Text* nameLabel = nullptr;
    ProfilePicSprite* profilePicture = nullptr;
    engine::Node* profileNotifIcon = nullptr;
};
