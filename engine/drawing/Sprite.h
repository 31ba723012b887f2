#pragma once

#include "engine/core/Rect.h"
#include "engine/drawing/Program.h"
#include "engine/drawing/Texture.h"
#include "engine/nodes/Node.h"

#include <array>
#include <span>

namespace engine {

// One corner of a drawn picture, in the sprite's own space.
struct Corner {
    Vec2 position;
    Vec2 texture;
    Color color;
};

// A picture. Its size is the picture's size.
class Sprite : public Node {
public:
    static RefPtr<Sprite> create();
    // Null when the file is missing or unreadable.
    static RefPtr<Sprite> create(const std::string& path);
    static RefPtr<Sprite> create(const RefPtr<Texture>& texture);
    bool init() override;
    virtual bool initWithFile(const std::string& path);

    // The path as given; a missing one changes nothing.
    const std::string& image() const { return path; }
    bool setImage(const std::string& path);
    // The same for a sprite that must show something: as long as it has no picture, a missing one gives a plain tinted
    // box of that size.
    bool setImageOrBox(const std::string& path, Size boxSize = {64, 64});
    Texture* texture() const { return picture; }
    void setTexture(const RefPtr<Texture>& texture);

    // OpenGL values; the usual are GL_ONE, GL_ONE_MINUS_SRC_ALPHA, since pictures are premultiplied.
    void setBlend(uint32_t source, uint32_t destination);
    Program* program() const { return shaders; }
    void setProgram(const RefPtr<Program>& program);
    void setFlippedX(bool flipped);
    bool flippedX() const { return flipX; }
    // The picture with its program and blend, not what every node has.
    virtual void copyPicture(const Sprite& from);

    // On every new picture or rectangle, in this order. An override may move the corners after the last one.
    virtual void setTextureRect(const Rect& rect);
    virtual void setVertexRect(const Rect& rect);
    virtual void setTextureCoords(const Rect& rect);
    virtual void setBatchNode(Node* batch);
    // Lower left, lower right, upper left, upper right.
    std::array<Corner, 4>& corners() { return quad; }
    // Stretches the picture.
    void setSize(Size size) override;

    Sprite();

    // Of the picture or the part of it that shows, whatever the sprite's own size.
    Size naturalSize() const { return shownPart.size(); }

protected:
    void draw() override;
    // The part of the texture that shows, in pixels from its top left.
    const Rect& textureRect() const { return shownPart; }
    bool isPlaceholder() const { return placeholder; }
    // With this sprite's texture, program and blend; places in its own space, colours straight.
    void drawCorners(std::span<const Corner> corners, std::span<const uint16_t> indices);

private:
    friend class FillSprite;

    void drawSoft();

    std::string path;
    RefPtr<Texture> picture;
    RefPtr<Program> shaders;
    std::array<Corner, 4> quad{};
    uint32_t blendSource;
    uint32_t blendDestination;
    Rect shownPart;
    bool flipX = false;
    bool placeholder = false;
};

} // namespace engine
