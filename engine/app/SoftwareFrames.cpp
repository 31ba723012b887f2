/*
 * Copies finished pixels from the OpenGL buffer straight into SDL's window surface. areUsed()
 * checks that driver and surface allow this, and sets a hint that must come before the first
 * SDL_GetWindowSurface(). show() fetches the surface anew each time, since SDL replaces it after a
 * resize.
 */
#include "engine/app/SoftwareFrames.h"

#include <GLES3/gl3.h>
// Needs the types of the header above.
#include <GLES2/gl2ext.h>
#include <SDL.h>

namespace engine {

namespace {

std::string_view text(GLenum name) {
    // Null without a current context, and a string_view can't be made from null.
    const auto* found = reinterpret_cast<const char*>(glGetString(name));
    return found ? found : "";
}

} // namespace

bool softwareFrames::areUsed(SDL_Window* window) {
    const std::string_view system = SDL_GetCurrentVideoDriver(), driver = text(GL_RENDERER);
    if ((system != "x11" && system != "offscreen") ||
        (!driver.starts_with("llvmpipe") && !driver.starts_with("softpipe")) ||
        text(GL_EXTENSIONS).find("GL_ANGLE_pack_reverse_row_order") == std::string_view::npos)
        return false;
    // Otherwise, SDL would draw the surface with OpenGL.
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    const SDL_Surface* surface = SDL_GetWindowSurface(window);
    // show() writes four bytes per pixel in BGRA order, which fits only this layout.
    return surface && surface->format->format == SDL_PIXELFORMAT_RGB888;
}

void softwareFrames::show(SDL_Window* window, const std::vector<Rect>& areas) {
    const SDL_Surface* surface = SDL_GetWindowSurface(window);
    if (!surface)
        return;
    const SDL_Rect all{0, 0, surface->w, surface->h};
    std::vector<SDL_Rect> parts;
    for (const Rect& area : areas) {
        // Flips y, since SDL counts from the top. With a surface 600 high, an area with top 150
        // and height 50 starts at row 450; glReadPixels() below gets 600 - 450 - 50 = 100 again.
        const SDL_Rect part{static_cast<int>(area.x), surface->h - static_cast<int>(area.top()),
                            static_cast<int>(area.width), static_cast<int>(area.height)};
        if (SDL_Rect inside; SDL_IntersectRect(&part, &all, &inside))
            parts.push_back(inside);
    }
    // Tests `areas`, not `parts`: if all given areas lie outside the window, nothing is copied.
    if (areas.empty())
        parts.push_back(all);

    // The row length is in pixels, so that each row of a part lands one surface row further.
    glPixelStorei(GL_PACK_ROW_LENGTH, surface->pitch / 4);
    glPixelStorei(GL_PACK_REVERSE_ROW_ORDER_ANGLE, GL_TRUE);
    for (const SDL_Rect& part : parts)
        glReadPixels(part.x, surface->h - part.y - part.h, part.w, part.h, GL_BGRA_EXT, GL_UNSIGNED_BYTE,
                     static_cast<uint32_t*>(surface->pixels) + part.y * (surface->pitch / 4) + part.x);
    // These settings belong to the context and would otherwise distort later reads.
    glPixelStorei(GL_PACK_ROW_LENGTH, 0);
    glPixelStorei(GL_PACK_REVERSE_ROW_ORDER_ANGLE, GL_FALSE);
    SDL_UpdateWindowSurfaceRects(window, parts.data(), static_cast<int>(parts.size()));
}

void softwareFrames::resize(SDL_Window* window) {
    // The driver asks for the window's size only after a swap.
    SDL_GL_SwapWindow(window);
}

} // namespace engine
