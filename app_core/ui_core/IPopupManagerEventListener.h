#pragma once

class Popup;

// Notified when popups open and close. In onPopupClose() only compare the pointer; don't use the popup.
class IPopupManagerEventListener {
public:
    virtual ~IPopupManagerEventListener() = default;
    virtual void onPopupOpen(Popup* popup) = 0;
    virtual void onPopupClose(Popup* popup) = 0;
};
