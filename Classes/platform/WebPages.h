#pragma once

#include <string>

// Opens a web page. Addresses come from the configuration, which a server can replace, so any that don't start with
// "http://" or "https://" are logged and not opened.
void openWebPage(const std::string& address);
// Opens a page in the phone's store. Also accepts addresses that start with "market:".
void openStorePage(const std::string& address);
