/*
 * Returns 1, since a vector with one element isn't empty.
 */
#include <SDL2/SDL.h>
int x() { return std::vector<int>{1}.size() > 0; }
