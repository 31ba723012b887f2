#pragma once

#include <cstdint>

// Decides when to ask the player for feedback, and opens the feedback form in the browser. The player is asked once per
// version of the form. Main thread only.
class FeedbackFormManager {
public:
    static FeedbackFormManager& getInstance();

    bool needFeedbackFromUser() const;
    // Remembers that the player was asked for feedback on this version of the form. Call this when the popup that asks
    // them is shown.
    void onInternalPopupOpen();
    void openForm();

    bool isEnabled() const;
    bool shouldOpenInternalPopup() const;
    void onFeedbackSubmit();
    int64_t getPreviousFeedbackSubmitVersion() const;

private:
    FeedbackFormManager() = default;
};
