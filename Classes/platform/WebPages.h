#pragma once

#include <string>

// Pages whose addresses come from the configuration, which a server can replace: any other kind of address is logged
// and not opened.
void openWebPage(const std::string& address);
// The app's page in the phone's store, which has a kind of address of its own.
void openStorePage(const std::string& address);
