#pragma once

#include <cstdint>
#include <map>
#include <memory>

class UserServerHistory;

// The histories of a server's users. Guarded by the server's lock.
class UserServerHistoryManager {
public:
    // Returns null if there is none.
    std::shared_ptr<UserServerHistory> getUserServerHistory(int64_t userId) const;
    std::shared_ptr<UserServerHistory> createUserServerHistory(int64_t userId);
    std::shared_ptr<UserServerHistory> getOrCreateUserHistory(int64_t userId);
    void onUserJoiningRoom(int64_t userId, int64_t roomId, bool createdNewRoom);

private:
    std::map<int64_t, std::shared_ptr<UserServerHistory>> histories;
};
