#pragma once

// A part of a screen that knows whether an ad may cover it now.
class AdsInterface {
public:
    virtual ~AdsInterface() = default;
    virtual bool canAdsBeShown() = 0;
};
