#pragma once

#include "app_core/ui_core/Popup.h"

#include <memory>
#include <string>

class VADClientListClass;
class VADGameStateClass;
class VADHandClass;

namespace engine {
class ImageView;
class ScrollView;
} // namespace engine

// How the last hand of poker ended: the board, and a row for each player with his cards and what he won.
class PreviousGameOverviewPopup : public Popup {
public:
    enum class EPotName : int32_t { NONE = 0, MAIN = 1, SIDE = 2, MAIN_AND_SIDE = 3 };

    // Null when it cannot be built.
    static engine::RefPtr<PreviousGameOverviewPopup> create(const std::shared_ptr<VADGameStateClass>& state,
                                                            const VADClientListClass& clients);
    static engine::RefPtr<PreviousGameOverviewPopup> show(const std::shared_ptr<VADGameStateClass>& state,
                                                          const VADClientListClass& clients);
    static std::string EPotNameToString(EPotName name);

    using Popup::init;
    virtual bool init(const std::shared_ptr<VADGameStateClass>& state, const VADClientListClass& clients);
    void onExit() override;

private:
    void populateTableCards(const std::shared_ptr<VADGameStateClass>& state);
    void populateScrollViewIfNeeded(const std::shared_ptr<VADGameStateClass>& state, const VADClientListClass& clients);

    engine::Node* contentNode = nullptr;
    engine::RefPtr<engine::ImageView> tileTemplate;
    engine::ScrollView* playersScrollView = nullptr;
    engine::Node* communityCardsLabel = nullptr;
};
