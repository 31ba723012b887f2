#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class IFacebookHelper;

// Who the local player is: the id that the server gave, the name, the picture. Registers the player at the first start
// and tells the server whenever a login, a logout, a name or a picture changes that. Main thread only.
class UserDetailManager {
public:
    // Called once, at launch. The helper may be null; the caller keeps it alive.
    static void initSharedInstance(IFacebookHelper* facebookHelper);
    // Null before initSharedInstance.
    static UserDetailManager* inst();

    // -1 while the player is not registered. The static form answers also before initSharedInstance.
    int64_t getUserId() const;
    static int64_t localUserId();
    // The social login. May be null.
    IFacebookHelper* getFacebookHelper() const { return facebookHelper; }
    void setUserIdInPreferences(int64_t userId);

    // Without what is not allowed in a name; when nothing is left of it, the guest name.
    std::string getName();
    void setNameInPreferences(const std::string& name);
    // Back to the last name that the player typed, or that was made up for him.
    void setGuestName();
    std::string getPreviousGuestName() const;
    void setPreviousGuestName(const std::string& name);
    void setNameFromAppleSignInInfo();

    // -1 when it was never set.
    int32_t getProfilePicId() const;
    // Empty while a built-in picture is shown.
    std::string getFacebookIdForProfilePic() const;

    std::string getReferralCodeFromPlaystore() const;
    void checkAndSetReferralCodeFromPlaystore();

    void createOrUpdateUserInfoOnRestServer();
    void createNewUserOnGameStartIfNeeded();

private:
    explicit UserDetailManager(IFacebookHelper* helper);

    static std::unique_ptr<UserDetailManager> instance;

    IFacebookHelper* facebookHelper;
    std::vector<ScopedConnection> connections;
};
