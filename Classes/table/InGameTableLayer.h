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

// The table top under the cards. A plain one always lies there, and over it the picture that fits what is played: the
// place of the world tour, the game, its stakes. The answers tell whether a picture was added.
class InGameTableLayer : public engine::Layer {
public:
    static engine::RefPtr<InGameTableLayer> create() { return engine::makeAndInit<InGameTableLayer>(); }

    bool init() override;

    void addDefaultTableImage();
    void addGameSpecificTableImage();
    bool addSagamapTable(int64_t location);
    // Downloaded backgrounds take turns from table to table.
    bool addPokerTableImage(EConnectionMode mode);
    bool addSitNGoTableImage(int64_t buyIn);
    bool addTeenPattiBaseTableImage(EGameVariation variation, EConnectionMode mode);
    // The stakes are those chosen in the lobby, then those of the room's first state.
    bool updateTeenPattiLocationTableImage(bool fromState, const std::shared_ptr<VADGameStateClass>& state);
    bool doAddTableImage(const std::string& path);

private:
    void fitAndAdd(const engine::RefPtr<engine::Sprite>& picture);

    bool locationTakenFromState = false;
};
