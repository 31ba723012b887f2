#pragma once

// Connects the backend's responses to the features that use them: the store, the rankings and the rewards. The code
// that receives the responses can't include these features. Call it once, at launch.
void connectServerAnswers();
