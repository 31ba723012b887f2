#pragma once

class Popup;

// Hears of popups. In onPopupClose the popup is to be compared, not used.
class IPopupManagerEventListener {
public:
    virtual ~IPopupManagerEventListener() = default;
    virtual void onPopupOpen(Popup* popup) = 0;
    virtual void onPopupClose(Popup* popup) = 0;
};
