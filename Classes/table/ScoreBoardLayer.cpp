#include "Classes/table/ScoreBoardLayer.h"

void ScoreBoardLayer::visit() {
    clientListPending = false;
    ZvLayer::visit();
}
