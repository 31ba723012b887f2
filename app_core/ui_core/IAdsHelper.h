#pragma once

// What the toolkit asks of the ads.
class IAdsHelper {
public:
    virtual ~IAdsHelper() = default;
    // After popups opened or closed: whether an ad is due now.
    virtual void checkAndShowAds() = 0;
};
