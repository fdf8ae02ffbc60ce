/*
 * Hands http and https addresses to the installed handler and drops all others.
 */
#include "engine/Browser.h"

std::function<void(const std::string&)> Browser::show;

void Browser::Open(const std::string& address)
{
    if (show && (address.starts_with("https://") || address.starts_with("http://"))) show(address);
}
