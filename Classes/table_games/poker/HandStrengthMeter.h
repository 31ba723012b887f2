#pragma once

#include <functional>
#include <memory>
#include <string>

class VADGameStateClass;
class VADHandClass;
namespace engine {
class FillSprite;
class ImageView;
class Node;
class Text;
} // namespace engine

// The meter next to the player's cards: the strength of their hand, and its name.
class HandStrengthMeter {
public:
    // `hud` contains the meter's nodes. A tap on the meter calls `showInfo`.
    HandStrengthMeter(engine::Node* hud, std::function<void()> showInfo);

    // Shows the strength of a hand with cards. Call it once all cards that affect the strength are face up. Returns
    // true if the meter was hidden and the hand is strong.
    bool refreshHandStrength(const std::shared_ptr<VADGameStateClass>& state, const VADHandClass& own);
    void hide();

private:
    void setHandStrengthText(const std::shared_ptr<VADGameStateClass>& state, const VADHandClass& own);

    engine::Node* handStrengthNode = nullptr;
    engine::FillSprite* strengthProgress = nullptr;
    engine::ImageView* handNameImage = nullptr;
    // The name as a text. It stays hidden, since the picture shows it.
    engine::Text* strengthLabel = nullptr;
    float lastStrengthPercent = 0;
    std::string lastShownHandName;
};
