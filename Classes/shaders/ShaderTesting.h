#pragma once

#include "engine/core/RefPtr.h"
#include "engine/drawing/Program.h"

#include <map>
#include <string>

namespace engine {
class ImageView;
class Node;
class Sprite;
} // namespace engine

// Changes how pictures are drawn, for example for a trophy that the player hasn't won yet or for a locked reward. Each
// shader program is created only once.
class ShaderTesting {
public:
    enum class EShader : int32_t { BRIGHT_SILHOUETTE = 0, GREY_SCALE = 1, COLOR_BURN = 2, PLAIN = 3 };

    static ShaderTesting& getInstance();

    engine::Program* getOrCreateShaderProgram(EShader shader);
    // Applies the shader to the first picture with this name, or to all of them. PLAIN restores the usual drawing.
    void applyShaderToImages(engine::Node* root, const std::string& name, EShader shader, bool allMatches = false);
    void applyShaderOnSprite(engine::Sprite* sprite, EShader shader);
    void applyShaderOnImage(engine::ImageView* image, EShader shader);

    // Each test shows a popup with a picture that is drawn by a shader.
    void test1();
    void test2();
    void test3();

private:
    std::map<EShader, engine::RefPtr<engine::Program>> programs;
};
