#pragma once

// A part of a screen that can prevent ads from covering it.
class AdsInterface {
public:
    virtual ~AdsInterface() = default;
    virtual bool canAdsBeShown() = 0;
};
