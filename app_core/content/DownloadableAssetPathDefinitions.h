#pragma once

// Names of the packages whose downloaded pictures replace those of the app, and of the files in them.
struct DownloadableAssetPathDefinitions {
    static constexpr const char* CDN_ASSETS_DIRECTORY = "cdn";
    static constexpr const char* CDN_ASSETS_OTHER_DIRECTORY = "cdn_others";
    static constexpr const char* DASHBOARD_ASSETS_PACKAGE_NAME = "dashboard_assets";
    static constexpr const char* SPINWHEEL_ASSETS_PACKAGE_NAME = "spinwheel_assets";
    static constexpr const char* DASHBOARD_ASSETS_CARD_BACK = "playing_card_back.png";
    static constexpr const char* DASHBOARD_PARTICLE_NAME = "home_screen.plist";
    static constexpr const char* SPINWHEEL_CIRCULARWHEEL_ASSET_NAME = "wheel.png";
    static constexpr const char* SPINWHEEL_WHEEL_CENTER_BG_ASSET_NAME = "wheel_bg_center.png";
};
