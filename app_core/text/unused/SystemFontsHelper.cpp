/*
 * Maps a font style to a font name; SERIF and unlisted values use the default.
 */
#include "app_core/text/unused/SystemFontsHelper.h"

std::string SystemFontsHelper::getFontName(ESysFont font) {
    switch (font) {
    case ESysFont::MEDIUM:
        return "Roboto-Medium";
    case ESysFont::BOLD:
        return "Roboto-Bold";
    default:
        return "Droid Serif";
    }
}
