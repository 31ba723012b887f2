#include "Classes/server/ServerHttpExecutor.h"

ServerHttpExecutor& ServerHttpExecutor::getInstance() {
    static ServerHttpExecutor instance;
    return instance;
}
