#pragma once

// Passes the backend's responses to the store, the rankings and the rewards, which app_core can't include. Call it
// once, at launch.
void connectServerAnswers();
