#pragma once

#include "app_core/wallet/ECurrency.h"

#include <functional>

// Tells players that they lack chips or gems, leads to the shop and mentions free gifts.
namespace LowMoneyPopup {

void show(ECurrency missing, std::function<void()> openShop);

} // namespace LowMoneyPopup
