#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class IFacebookHelper;

// The local player's identity: the id from the server, the name and the picture. Registers the player on the server,
// and updates it after every login, logout or change of the name or picture. Main thread only.
class UserDetailManager {
public:
    // Call this once, at launch. The helper may be null, otherwise it must outlive this object.
    static void initSharedInstance(IFacebookHelper* facebookHelper);
    // Null before initSharedInstance.
    static UserDetailManager* inst();

    // Both return -1 until the player is registered. localUserId() can be called before initSharedInstance.
    int64_t getUserId() const;
    static int64_t localUserId();
    // Returns the social login, which may be null.
    IFacebookHelper* getFacebookHelper() const { return facebookHelper; }
    void setUserIdInPreferences(int64_t userId);

    // Returns the name without characters that aren't allowed, or the guest name if no valid name is left.
    std::string getName();
    void setNameInPreferences(const std::string& name);
    // Restores the last name that the player typed. If there is none, picks a random guest name.
    void setGuestName();
    std::string getPreviousGuestName() const;
    void setPreviousGuestName(const std::string& name);
    void setNameFromAppleSignInInfo();

    // Returns the number of the player's built-in picture, or -1 if it was never set.
    int32_t getProfilePicId() const;
    // Returns the social id whose picture is shown, or an empty string if the player uses a built-in picture.
    std::string getFacebookIdForProfilePic() const;

    std::string getReferralCodeFromPlaystore() const;
    void checkAndSetReferralCodeFromPlaystore();

    void createOrUpdateUserInfoOnRestServer();
    // Registers a player without an id, unless a registration is already being sent.
    void registerIfNeeded();
    void createNewUserOnGameStartIfNeeded();
    // Returns whether the server has responded to the latest update.
    bool isKnownToServer() const { return answeredUpdate == latestUpdate; }
    // Returns whether an update has been sent whose call hasn't ended yet.
    bool isBeingUpdated() const { return endedUpdate != latestUpdate; }

private:
    explicit UserDetailManager(IFacebookHelper* helper);

    static std::unique_ptr<UserDetailManager> instance;

    IFacebookHelper* facebookHelper;
    std::vector<ScopedConnection> connections;
    // Updates are numbered, since the response to an earlier one says nothing about the latest.
    int latestUpdate = 0;
    int answeredUpdate = 0;
    // The last update whose call has ended, even without a response.
    int endedUpdate = 0;
};
