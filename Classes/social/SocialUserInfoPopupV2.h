#pragma once

#include "Classes/social/EUserProfilePopupType.h"
#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>
#include <memory>

class ClientInfo;
class User;
class ZvScrollViewControllerNode;
enum class ECollectableTypeV2 : int32_t;

// A player's profile. The upper half shows who they are, with buttons such as "add friend". The lower half shows their
// trophies, in one strip for each kind.
class SocialUserInfoPopupV2 : public SlideInPopup {
public:
    enum class TrophyType : int32_t { SITNGO = 0, CHAADAR = 1, SITNGO_EVENT = 2, MINI_GAME_EVENT = 4 };

    // `user` and `client` may be null.
    static engine::RefPtr<SocialUserInfoPopupV2> show(EUserProfilePopupType type, int64_t userId,
                                                      const std::shared_ptr<User>& user,
                                                      const std::shared_ptr<ClientInfo>& client);

    using SlideInPopup::init;
    bool init(EUserProfilePopupType type, int64_t userId, const std::shared_ptr<User>& user,
              const std::shared_ptr<ClientInfo>& client);
    void click(engine::Widget* sender, engine::ETouchPhase phase) override;
    std::string getCSBFilePath() override { return "csd_resources/SocialUserInfoPopupV2.csb"; }
    AnimationCSBSpecs getSlideInOutAnimPaths() override;
    void extractElementsFromCSB() override;
    // At a table, it closes when it's the player's turn.
    bool closesOnOwnTurn() const override { return type == EUserProfilePopupType::AT_THE_TABLE; }

    int64_t getUserId() const;
    std::vector<int32_t> getTrophyIDs(TrophyType trophies) const;

private:
    std::vector<int32_t> getTrophiesOwned(ECollectableTypeV2 trophies) const;
    void populateTrophyScrollView(const char* stripName, TrophyType trophies);
    void checkDataAndRefreshTrophyScrollView(ZvScrollViewControllerNode* list) const;
    void fillTrophy(engine::Node* tile, int trophyId) const;
    static void finishEventStrip(ZvScrollViewControllerNode* list, bool isEmpty);

    EUserProfilePopupType type = EUserProfilePopupType::SELF;
    int64_t userId = 0;
    std::shared_ptr<User> user;
    std::shared_ptr<ClientInfo> client;
};
