#pragma once

#include "engine/nodes/Layer.h"

#include <cstdint>
#include <memory>
#include <string>

class VADGameStateClass;
namespace engine {
class Sprite;
}
enum class EConnectionMode : int32_t;
enum class EGameVariation : int32_t;

// The picture of the table below the cards. A default picture is always there. Above it is one for the world tour
// location, the game or its stakes. The functions return whether they have added a picture.
class InGameTableLayer : public engine::Layer {
public:
    static engine::RefPtr<InGameTableLayer> create() { return engine::makeAndInit<InGameTableLayer>(); }

    bool init() override;

    void addDefaultTableImage();
    void addGameSpecificTableImage();
    bool addSagamapTable(int64_t location);
    // Adds one of the downloaded backgrounds. Each new table shows the next one.
    bool addPokerTableImage(EConnectionMode mode);
    bool addSitNGoTableImage(int64_t buyIn);
    bool addTeenPattiBaseTableImage(EGameVariation variation, EConnectionMode mode);
    // Chooses the picture by the stakes: those that were chosen in the lobby or, with `fromState`, those in the room's
    // first state.
    bool updateTeenPattiLocationTableImage(bool fromState, const std::shared_ptr<VADGameStateClass>& state);
    bool doAddTableImage(const std::string& path);

private:
    void fitAndAdd(const engine::RefPtr<engine::Sprite>& picture);

    bool locationTakenFromState = false;
};
