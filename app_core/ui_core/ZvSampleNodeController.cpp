/*
 * Defines the node name that getControllerName returns for this class.
 */
#include "app_core/ui_core/ZvSampleNodeController.h"

const std::string ZvSampleNodeController::CONTROLLER_NODE_NAME = "ZvSampleNodeController";
