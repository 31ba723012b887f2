/*
 * Draws pictures with other fragment shaders, such as a silhouette or grey tones. fragmentShader()
 * wraps a formula in a common frame and create() makes a program of it. getOrCreateShaderProgram()
 * keeps one program for each EShader value, and the apply methods take theirs from there. test2()
 * and test3() create their programs directly, without that store.
 */
#include "Classes/shaders/ShaderTesting.h"

#include "app_core/ui_core/ZvUI.h"
#include "engine/core/Core.h"
#include "engine/drawing/Sprite.h"
#include "engine/widgets/ImageView.h"
#include "zvui/GenericTwoButtonPopupV2.h"

#include <GLES2/gl2.h>

namespace {

// Returns a shader in which the formula sets gl_FragColor. `c` is the picture's colour multiplied by the node's.
std::string fragmentShader(const std::string& formula) {
    // The varyings must have the same names and types as in the vertex shader, or the program
    // can't be linked. The formula is placed inside main(), so it may declare variables of its
    // own.
    return R"(precision mediump float;
varying vec4 tint;
varying vec2 uv;
uniform sampler2D image;
void main() {
    vec4 c = texture2D(image, uv) * tint;
    )" + formula +
           "\n}\n";
}

// Opaque colours end up between 0.9 and 1: a channel of 0 becomes 0.9, and 0.2 becomes 1.1, which
// is capped at 1. Multiplying by alpha keeps transparent parts from turning white.
constexpr const char* brightSilhouette = "gl_FragColor = vec4(min((c.rgb + 0.9) * c.a, 1.0), c.a);";
// Only channels above 0.9 leave a trace: 1.0 becomes 0.1, while 0.5 becomes 0.
constexpr const char* darkSilhouette = "gl_FragColor = vec4(max((c.rgb - 0.9) * c.a, 0.0), c.a);";
// The weights add up to 1, so white stays white and black stays black. Pure green becomes a grey
// of 0.7152.
constexpr const char* greyScale = "gl_FragColor = vec4(vec3(dot(c.rgb, vec3(0.2126, 0.7152, 0.0722))), c.a);";
// A colour burn with (0.5, 0, 0.5), mixed half and half with the original. It leaves no green in the burnt part.
constexpr const char* colorBurn =
    "vec3 burnt = vec3(max(1.0 - (1.0 - c.r) / 0.5, 0.0), 0.0, max(1.0 - (1.0 - c.b) / 0.5, 0.0));"
    "gl_FragColor = vec4(burnt * 0.5 + c.rgb * 0.5, c.a);";

engine::RefPtr<engine::Program> create(const char* formula) {
    return engine::Program::create("", fragmentShader(formula));
}

// `operation` is what tells the calls apart, since the file and line in the message are those of
// this function. glGetError() also clears the error that it returns, so it isn't reported twice.
void logGLError(const char* operation) {
    if (const GLenum error = glGetError())
        engine::log("OpenGL error 0x%04X in %s %s %d\n", error, __FILE__, operation, __LINE__);
}

// Shows a popup with the picture. Returns its sprite, or null if that fails.
engine::RefPtr<engine::Sprite> showPicture(const char* image) {
    const auto popup =
        zvui::GenericTwoButtonPopupV2::show({.title = "title", .text = "text", .left = "YES", .right = "NO"});
    const auto sprite = engine::Sprite::create(image);
    engine::Node* place = popup ? ZvUI::findNodeWithName(popup, "bg2") : nullptr;
    if (!sprite || !place)
        return nullptr;
    // test1() finds the sprite again by this name.
    sprite->setName("shader_testing_spr");
    sprite->setPosition(500, 300);
    place->addChild(sprite);
    return sprite;
}

constexpr const char* trophy1 = "csd_resources/feature_rings/images/collectables/sng_trophy_1001.png";
constexpr const char* trophy2 = "csd_resources/feature_rings/images/collectables/sng_trophy_1002.png";

} // namespace

// Never destroyed, since OpenGL can't be used any more when the process ends.
ShaderTesting& ShaderTesting::getInstance() {
    static auto& testing = *new ShaderTesting;
    return testing;
}

engine::Program* ShaderTesting::getOrCreateShaderProgram(EShader shader) {
    // Adds an empty entry if the shader is new. The entry stays even if its program is null, as
    // for PLAIN, so later calls return that null at once.
    const auto [known, isNew] = programs.try_emplace(shader);
    if (!isNew)
        return known->second;
    switch (shader) {
    case EShader::BRIGHT_SILHOUETTE:
        known->second = create(brightSilhouette);
        break;
    case EShader::GREY_SCALE:
        known->second = create(greyScale);
        break;
    case EShader::COLOR_BURN:
        // With this formula, a red of 0.8 burns to 1 - 0.2 / 0.5 = 0.6 and is mixed to 0.7. A
        // green of 0.8 burns to 0 and is mixed to 0.4.
        known->second = create(colorBurn);
        break;
    case EShader::PLAIN:
        // The program stays null, which selects the engine's default one.
        break;
    }
    // The map keeps the program alive and entries are never removed, so callers may use the plain
    // pointer.
    return known->second;
}

void ShaderTesting::applyShaderToImages(engine::Node* root, const std::string& name, EShader shader, bool allMatches) {
    for (engine::Node* match : ZvUI::findAllNodesWithName(root, name)) {
        auto* image = dynamic_cast<engine::ImageView*>(match);
        auto* sprite = dynamic_cast<engine::Sprite*>(match);
        // A node of another type with the same name doesn't count as the first match, so the
        // search goes on.
        if (!image && !sprite)
            continue;
        getOrCreateShaderProgram(shader);
        logGLError("applyShaderToImages");
        // At least one of the two pointers is usually null here. Both methods accept that and then
        // leave the picture alone.
        applyShaderOnImage(image, shader);
        applyShaderOnSprite(sprite, shader);
        if (!allMatches)
            return;
    }
}

void ShaderTesting::applyShaderOnSprite(engine::Sprite* sprite, EShader shader) {
    engine::Program* program = getOrCreateShaderProgram(shader);
    if (sprite)
        sprite->setProgram(program);
}

void ShaderTesting::applyShaderOnImage(engine::ImageView* image, EShader shader) {
    engine::Program* program = getOrCreateShaderProgram(shader);
    if (image)
        image->setProgram(program);
}

void ShaderTesting::test1() {
    if (const auto sprite = showPicture(trophy1))
        applyShaderToImages(sprite->parent(), "shader_testing_spr", EShader::GREY_SCALE);
}

void ShaderTesting::test2() {
    if (const auto sprite = showPicture(trophy1))
        sprite->setProgram(create(darkSilhouette));
    logGLError("test2");
}

void ShaderTesting::test3() {
    if (const auto sprite = showPicture(trophy2))
        sprite->setProgram(create(colorBurn));
    logGLError("test3");
}
