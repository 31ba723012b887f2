#pragma once

#include <cstdint>

// Decides when to invite the player to a form outside the app, and opens it. Each version of the form asks anew. Main
// thread only.
class FeedbackFormManager {
public:
    static FeedbackFormManager& getInstance();

    bool needFeedbackFromUser() const;
    // The invitation was shown.
    void onInternalPopupOpen();
    void openForm();

    bool isEnabled() const;
    bool shouldOpenInternalPopup() const;
    void onFeedbackSubmit();
    int64_t getPreviousFeedbackSubmitVersion() const;

private:
    FeedbackFormManager() = default;
};
