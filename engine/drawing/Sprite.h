#pragma once

#include "engine/core/Rect.h"
#include "engine/drawing/Program.h"
#include "engine/drawing/Texture.h"
#include "engine/nodes/Node.h"

#include <array>
#include <span>

namespace engine {

// Corner of a drawn picture, in the sprite's coordinates. The colour isn't premultiplied.
struct Corner {
    Vec2 position;
    Vec2 texture;
    Color color;
};

// Node that shows a picture, at first in the picture's own size.
class Sprite : public Node {
public:
    static RefPtr<Sprite> create();
    // Returns null if the file is missing or unreadable.
    static RefPtr<Sprite> create(const std::string& path);
    static RefPtr<Sprite> create(const RefPtr<Texture>& texture);
    bool init() override;
    virtual bool initWithFile(const std::string& path);

    // Path of the picture, as it was set. If the file is missing, setImage changes nothing and returns false.
    const std::string& image() const { return path; }
    bool setImage(const std::string& path);
    // Like setImage, but if the file is missing and the sprite has no picture yet, it shows a coloured box of this
    // size.
    bool setImageOrBox(const std::string& path, Size boxSize = {64, 64});
    Texture* texture() const { return picture; }
    void setTexture(const RefPtr<Texture>& texture);

    // OpenGL blend factors. The default is GL_ONE, GL_ONE_MINUS_SRC_ALPHA, since pictures are premultiplied.
    void setBlend(uint32_t source, uint32_t destination);
    Program* program() const { return shaders; }
    void setProgram(const RefPtr<Program>& program);
    void setFlippedX(bool flipped);
    bool flippedX() const { return flipX; }
    // Copies the picture, its program and its blend factors, but no other properties of the node.
    virtual void copyPicture(const Sprite& from);

    // For every new picture or texture rect, setTextureRect, setVertexRect, setTextureCoords and setBatchNode are
    // called, in this order. A derived class can override them, and move the corners after setBatchNode.
    virtual void setTextureRect(const Rect& rect);
    virtual void setVertexRect(const Rect& rect);
    virtual void setTextureCoords(const Rect& rect);
    virtual void setBatchNode(Node* batch);
    // The picture's corners, in the order lower left, lower right, upper left, upper right.
    std::array<Corner, 4>& corners() { return quad; }
    // Stretches the picture.
    void setSize(Size size) override;

    Sprite();

    // Returns the size of the visible part of the picture, even if the sprite is stretched.
    Size naturalSize() const { return shownPart.size(); }

protected:
    void draw() override;
    // Visible part of the texture, in pixels from its top left.
    const Rect& textureRect() const { return shownPart; }
    // Draws triangles with this sprite's texture, program and blend factors. Ignores all corners after the 64th.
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
