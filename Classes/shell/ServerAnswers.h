#pragma once

// Hands the backend's answers to the store, the rankings and the rewards, which the core does not know. Called once, at
// launch.
void connectServerAnswers();
