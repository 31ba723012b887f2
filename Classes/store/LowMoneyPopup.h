#pragma once

#include "app_core/wallet/ECurrency.h"

#include <functional>

// Tells that chips or gems are missing and leads to the shop, or to those that cost nothing.
namespace LowMoneyPopup {

void show(ECurrency missing, std::function<void()> openShop);

} // namespace LowMoneyPopup
