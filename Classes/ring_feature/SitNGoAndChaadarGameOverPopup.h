#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>

enum class EGameId : int32_t;

// The end of a tournament: the player's place and what it pays.
class SitNGoAndChaadarGameOverPopup : public SlideInPopup {
public:
    static engine::RefPtr<SitNGoAndChaadarGameOverPopup> show(EGameId game, int64_t buyIn, int rank, int64_t chipsWon,
                                                              int64_t gemsWon);
};
