/*
 * Turns the setting platform.services into one of three answers and throws on any other text, an
 * empty one included.
 */
#include "common/device/StandIn.h"

#include "engine/files/Settings.h"

#include <stdexcept>

StandIn::Answer StandIn::Get()
{
    const std::string answer = Settings::Text("platform.services");
    if (answer == "succeed") return Succeeds;
    if (answer == "refuse") return Refuses;
    if (answer == "silent") return Silent;
    throw std::runtime_error("platform.services is succeed, refuse or silent");
}
