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

// Draws pictures differently from usual: a trophy that is not won yet, a locked reward. Each program is made once.
class ShaderTesting {
public:
    enum class EShader : int32_t { BRIGHT_SILHOUETTE = 0, GREY_SCALE = 1, COLOR_BURN = 2, PLAIN = 3 };

    static ShaderTesting& getInstance();

    engine::Program* getOrCreateShaderProgram(EShader shader);
    // The pictures of that name; PLAIN brings the usual drawing back.
    void applyShaderToImages(engine::Node* root, const std::string& name, EShader shader, bool allMatches = false);
    void applyShaderOnSprite(engine::Sprite* sprite, EShader shader);
    void applyShaderOnImage(engine::ImageView* image, EShader shader);

    // A popup with a picture in each look.
    void test1();
    void test2();
    void test3();

private:
    std::map<EShader, engine::RefPtr<engine::Program>> programs;
};
