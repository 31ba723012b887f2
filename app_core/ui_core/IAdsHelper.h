#pragma once

// The interface through which the popup manager shows ads.
class IAdsHelper {
public:
    virtual ~IAdsHelper() = default;
    // Called whenever a popup opens or closes. Shows an ad if it is time for one.
    virtual void checkAndShowAds() = 0;
};
