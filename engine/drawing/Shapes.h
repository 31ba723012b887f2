/*
 * Declares a node that stores its shapes as a growing list of triangles, which are drawn again in
 * each visit until they are cleared.
 */
#pragma once

#include "engine/nodes/Node.h"

namespace engine {

// Node that shows polygons, lines and circles.
class Shapes : public Node {
public:
    static RefPtr<Shapes> create();

    void polygon(const std::vector<Vec2>& points, Color fill, float border = 0, Color borderColor = {0, 0, 0, 0});
    void rectangle(const Rect& rect, Color fill, float border = 0, Color borderColor = {0, 0, 0, 0});
    void line(Vec2 from, Vec2 to, float width, Color color);
    void circle(Vec2 center, float radius, Color fill);
    void clear();

protected:
    void draw() override;

private:
    // Corners are in the node's coordinates, and the colour isn't premultiplied yet.
    struct Triangle {
        Vec2 a, b, c;
        Color color;
    };
    std::vector<Triangle> triangles;
};

} // namespace engine
